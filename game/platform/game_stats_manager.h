// Counts how often the hero dies in the segment that is being played, and keeps the lowest count of
// every segment. The end of a chapter shows their sum.
#pragma once
#include <string>

#include "engine/object/component.h"

class Text;

class Game_Stats_Manager : public Component {
 public:
  static void CreateDeathCounterPrefs();  // as every run begins: no segment is counted yet
  static void AddDeathCounter();
  static void NewSegmentWasEntered();  // when the menu knows its numbers
  static void CheckDeathCounterInChapterResultPanel();
  static int GetTotalDeathOfCurrentChapter();
  static int GetTotalDeathOfStory();  // with those of a segment that he is still in
  static void ResetDeathValues();

  static std::string GetDeathNameForChSeg(int chapter, int segment);

  // ---- for developers, who have one in their console
  Ref<Text> debugDeathInfo;
  void ShowDeathStats();
  void PrintAllDeathValues();  // into the log

 private:
  BOOST_DESCRIBE_CLASS(Game_Stats_Manager, (Component),
                       (debugDeathInfo, ShowDeathStats, PrintAllDeathValues), (), ())
};
