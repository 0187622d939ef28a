// Counts how often the hero dies in the segment that is being played, and keeps the lowest count of
// every segment. The end of a chapter shows their sum.
#pragma once
#include <string>

#include "engine/object/component.h"

class Game_Stats_Manager : public Component {
 public:
  void Start() override { CreateDeathCounterPrefs(); }

  void AddDeathCounter();
  void NewSegmentWasEntered();  // when the menu knows its numbers
  void CheckDeathCounterInChapterResultPanel() { RecordCurrentSegment(); }
  int GetTotalDeathOfCurrentChapter() const;
  void ResetDeathValues();

  static std::string GetDeathNameForChSeg(int chapter, int segment);

 private:
  static void CreateDeathCounterPrefs();
  static void RecordCurrentSegment();

  BOOST_DESCRIBE_CLASS(Game_Stats_Manager, (Component), (), (), ())
};
