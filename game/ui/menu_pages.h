// The pages of the menu on which there is much to read.
#pragma once

class GameFlow;

void HangTitle();  // the game's name on its line, above the short ones

void DrawScrapbookPage(const GameFlow& menu);   // all sayings, those not yet found as dots
void DrawStatisticsPage(const GameFlow& menu);  // the words that were spelled, and how it went
void DrawCreditsPage(const GameFlow& menu);
