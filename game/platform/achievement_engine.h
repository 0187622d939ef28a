// A service that keeps what the player has achieved: his achievements, the numbers behind them, and
// how he stands among others.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/resources/resources.h"

class Sprite;

class AchievementEngine {
 public:
  virtual ~AchievementEngine() = default;

  // ---- achievements
  virtual void registerAchievement(const std::string& name) = 0;
  virtual bool IsAchievementUnlocked(const std::string& name) const = 0;
  virtual void indicateProcess(const std::string& achievement, const std::string& stat,
                               int max) = 0;  // shows how far he has got
  virtual void resetAllAchievements() = 0;
  virtual std::vector<std::string> getAllAchievementNames() const;
  virtual bool isAchievementAlreadyDone(const std::string& name) const {
    return IsAchievementUnlocked(name);
  }
  virtual Loaded<Sprite> getAchievementImage(const std::string&) const { return nullptr; }
  // One that the player still has to hear of, or "". A service that tells him itself has none.
  virtual std::string GetUntold() const { return ""; }
  virtual void Tell(const std::string&) {}  // he has

  // ---- numbers
  virtual void setStat(const std::string& name, int value, int max) = 0;
  virtual int getStat(const std::string& name) const = 0;
  virtual void resetOnlyStats() = 0;
  virtual void incrementStat(const std::string& name);
  virtual int64_t getGlobalStat(const std::string& name) const { return getStat(name); }  // of all

  // ---- leaderboards
  virtual void UpdateLeaderboard(const std::string& name, int value) = 0;
  virtual void ResetLeaderboard(const std::string& name) = 0;
  virtual void RefreshLeaderboard(const std::string& name) = 0;
  virtual int GetPlayerValueForLeaderboard(const std::string& name) const = 0;  // his best
  virtual int GetMyRankForLeaderboard(const std::string& name) const = 0;       // 0: he has none
  virtual int GetNumberOfEntriesForLeaderboard(const std::string& name) const = 0;
  virtual int GetMaxForLeaderboard(const std::string& name) const = 0;  // the best of all

  // ---- the service itself
  virtual void LaunchUI() {}      // shows all that it keeps, if it has a page of its own
  virtual void ReInitialize() {}  // another player has come
};

// Keeps them with the player's progress, where no other service does: he is first of one.
std::unique_ptr<AchievementEngine> MakeStoredAchievements();
// Whether it keeps something under this key. The progress beside it may be thrown away, but what a
// player has achieved stays so.
bool IsAchievement(std::string_view key);

// The way to that service. Without one achievements are forgotten, numbers are kept with the
// progress, and leaderboards are empty.
class AchievementWrapper {
 public:
  static AchievementWrapper& getInstance();
  static const std::vector<std::string>& getAllAchievementNames();

  std::unique_ptr<AchievementEngine> mAchievementEngine = MakeStoredAchievements();

  void registerAchievement(const std::string& name);
  bool IsAchievementUnlocked(const std::string& name) const;
  std::string GetUntold() const;
  void Tell(const std::string& name);
  std::string Progress(const std::string& name) const;  // "12/30" on the way there, or nothing
  // A number on its way to an achievement.
  void setStatForAchievement(const std::string& nameAchivment, const std::string& nameStat,
                             int newValue, int max, bool showIndicator);
  void setStat(const std::string& name, int value, int max);
  int getStat(const std::string& name) const;
  void ResetEveryThing();
  void ResetOnlyStats();  // what he has achieved stays so

  void UpdateLeaderboard(const std::string& name, int value);
  void ResetLeaderboard(const std::string& name);
  void RefreshLeaderboard(const std::string& name);
  int GetPlayerValueForLeaderboard(const std::string& name) const;
  int GetPlayerRankForLeaderboard(const std::string& name) const;
  int GetNumberOfEntriesForLeaderboard(const std::string& name) const;
  int GetMaxForLeaderboard(const std::string& name) const;

  void LaunchUI();
  void ReInitialize();
};
