// The pages of the menu on which there is much to read.
#pragma once

class Menu;

void DrawScrapbookPage(const Menu& menu);   // all sayings, those not yet found as dots
void DrawStatisticsPage(const Menu& menu);  // the words that were spelled, and how it went
void DrawCreditsPage(const Menu& menu);
