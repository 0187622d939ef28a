// How far the player came, and what is kept of it.
#include "engine/log.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/platform/achievement_engine.h"
#include "game/platform/sdk_bridge.h"
#include "game/play/game_flow.h"

namespace {
constexpr const char *kSegment = "segment", *kChapter = "chapter", *kAchieved = "achievedSegments",
                     *kTrail = "sequentiellProgression";
}  // namespace

// Moves startSegment and segmentNumber together. UpdateMenu, by contrast, moves only
// segmentNumber, so startSegment keeps the place that was last set here.
void GameFlow::GoTo(story::Place place) {
  chapterNumber = place.chapter;
  startSegment = segmentNumber = place.segment;
}

// Clears what is held in memory and leaves the stored keys alone; ResetAllProgress clears the
// store after calling this.
void GameFlow::ForgetProgress() {
  GoTo({});
  visits_ = false;
  saved_ = {};
  segmentsAchieved = saved_achieved_ = 0;
  carousel_.reset();
  mMiniGame = false;
}

void GameFlow::LoadProgress() {
  SaveGameWrapper& saves = SaveGameWrapper::getInstance();
  // All three keys must be there. With one missing, the progress fields stay as they were, but the
  // settings are still loaded below.
  if (saves.HasKey(kSegment) && saves.HasKey(kChapter) && saves.HasKey(kAchieved)) {
    story::Place stored{saves.GetInt(kChapter), saves.GetInt(kSegment)};
    segmentsAchieved = story::FromStoredReach(saves.GetInt(kAchieved));
    GoTo(story::WhereToReturn(story::FromStored(stored)));
    // Taken after WhereToReturn has had its say, so SaveProgress compares with the place returned
    // to and not with the raw stored numbers.
    saved_ = place();
    saved_achieved_ = segmentsAchieved;
  }
  LoadSettings();
  CallSDKTrackStage();
  // Has to follow the loading above, since it looks at segmentsAchieved.
  checkToUnlockMiniGames();
}

void GameFlow::SaveProgress(story::Place played) {
  // While visits_ is set nothing is stored. Otherwise a change of either the place or the reach is
  // enough to write all three keys.
  if (visits_ || (played == saved_ && segmentsAchieved == saved_achieved_)) return;
  SaveGameWrapper& saves = SaveGameWrapper::getInstance();
  story::Place stored = story::Stored(played);
  saves.SetInt(kSegment, stored.segment);
  saves.SetInt(kChapter, stored.chapter);
  saves.SetInt(kAchieved, story::StoredReach(segmentsAchieved));
  saves.SaveGameStorage();
  saved_ = played;
  saved_achieved_ = segmentsAchieved;
}

void GameFlow::SaveNextChapter(int chapter) {
  // The larger number wins, so starting an earlier chapter again doesn't lower the reach.
  segmentsAchieved = std::max(segmentsAchieved, story::NumberOf({chapter, 0}));
  SaveProgress({chapter, 0});
}

// Takes the number as it is, even a lower one. saved_achieved_ is left alone, so the next
// SaveProgress notices a difference and writes the storage, unless visits_ is set.
void GameFlow::SetSegmentsAchieved(int number) {
  segmentsAchieved = number;
  SaveGameWrapper::getInstance().SetInt(kAchieved, story::StoredReach(number));
}

// A service may still count what somebody did on this machine before. Whoever has played on a touch
// screen is new to the menu only.
void GameFlow::CheckToResetStats() {
  if (!SaveGameWrapper::getInstance().HasKey(kAchieved))
    AchievementWrapper::getInstance().ResetOnlyStats();
}

void GameFlow::UpdateMenu(int chapter, int segment) {
  if (mMiniGame) return;
  SaveGameWrapper& saves = SaveGameWrapper::getInstance();
  // Stays empty without a stored trail, which keeps "none yet" apart from a stored 0.
  std::optional<int> trail;
  if (saves.HasKey(kTrail)) trail = saves.GetInt(kTrail);
  if (auto longer = story::Trail(trail, {chapter, segment}); longer && !visits_)
    saves.SetInt(kTrail, *longer);

  story::Place entered = story::WhereToReturn({chapter, segment});
  chapterNumber = entered.chapter;
  segmentNumber = entered.segment;
  segmentsAchieved = std::max(segmentsAchieved, ActualSegmentIndex());
  SaveProgress();
  CallSDKTrackStage();
}

void GameFlow::ResetCurrentChapterAfterGameEnded() {
  // Only the place goes back to the beginning; segmentsAchieved stays, so what was reached remains
  // reached.
  GoTo({});
  SaveProgress();
}

void GameFlow::CallSDKTrackStage() {
  if (chapterNumber == 0 && segmentNumber > 0) Log::Game("Chapter is : ", chapterNumber);
  std::string stage = GetSDKSegment();
  Log::Game("segmentInt: ", stage);
  SDKBridge::TrackStage(stage);
}
