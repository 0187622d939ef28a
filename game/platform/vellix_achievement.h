// What the player achieves: the rest of the game reports each event here, and this decides which
// achievement or number it touches.
#pragma once
#include <string>

class VellixAchievement {
 public:
  // ---- chapters
  static void UnlockProloge();
  static void UnlockChapter1();
  static void UnlockChapter2();
  static void UnlockChapter3();
  static bool IsChapter3Unlocked();
  static void UnlockEpilog();

  // ---- deeds
  static void UnlockTheUnburned();
  static void UnlockFearFire();
  static void UnlockTarget();
  static void UnlockHypocrite();
  static void UnlockSuitUp();
  static void CreatedLie(int chapter, int segment);
  // The second word that solves a puzzle, and each one after it, counts.
  static void SolvedPuzzle(const std::string& name, int chapter, int segment,
                           const std::string& word);

  // ---- of one play from the beginning to the end
  static void HeroDied();
  static void WorldScramblerUsed();  // where it is taught, he has to
  static void ResetHeroDiedInFireRun();
  static void ResetProgress();

  // ---- what is collected
  static void SetNumberOfCraftedWords(int numberOfWords);
  static int GetNumberOfCraftedWords();
  static void SetNumberOfFoundQuotations(int numberOfWords);
  static inline int NUMBER_OF_EASTEREGGS = 0;  // hidden words that can be found
  static void SetNumberOfCraftedEasterEggsMG01(int value);
  static int GetNumberOfCraftedEasterEggsMG01();
  static void SetNumberOfWordHunterWords(int numberOfWords);
  static void ResetWords();
  static void ResetEverything();

  // ---- leaderboards
  static std::string GetCraftWordsLeaderboardName();
  static std::string GetMg02WordHunterLeaderboardName() { return "MG02WORDHUNTER"; }
  static void RefreshFoundWordsLeaderboard();
  static void RefreshWordHunterLeaderboard();
  // For each of the two: the player's best, his place among all who are in it, and the best of all.
  static int GetPlayerNumberCraftedWords();
  static int GetPlayerRankForNumberCraftedWords();
  static int GetNumberOfEntitiesForNumberCraftedWords();
  static int GetMaxForNumberCraftedWords();
  static int GetPlayerNumberMg02WordHunter();
  static int GetPlayerRankingMg02WordHunter();
  static int GetNumberOfEntitiesMg02WordHunter();
  static int GetMaxForNumberMg02WordHunter();
};
