// What the player achieves: the rest of the game reports each event here. Where no achievement
// service is attached, nothing is recorded.
#pragma once

class VellixAchievement {
 public:
  static void SetNumberOfCraftedWords(int numberOfWords);
  static void UnlockSuitUp();
  static void HeroDied();
  static void WorldScramblerUsed();
};
