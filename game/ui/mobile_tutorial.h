// The first lessons of thumbs: a fist points at what they can press, until they have pressed it.
//
//   {"template": "thumb_lesson", "position": [12, 0], "TutorialTrigger": {"triggerIndex": 1}}
#pragma once
#include "engine/object/component.h"

class Tutorial_Mobile : public Component {
 public:
  static inline Ref<Tutorial_Mobile> Instance;

  // Steps 1 to 3 teach to hold a letter, to lift it and to lay it down; the last one ends it all.
  void ActivateTutorialStep(int step);
  void StopActiveAnimation();  // he has done it
  void PointAtLaying();        // what he carries belongs beside the letter before him
  void NextTutorialStep() { ++tutorialStep; }
  int GetTutorialStep() const { return tutorialStep; }  // -1: none yet
  bool tutorialFinished = false;                        // ever

  void ActivateSwipeRightAnimation();  // to walk, unless he does
  void StopSwipeRightAnimation();
  bool teaches_walking() const { return teaches_walking_; }
  void ActivateScrambleHighlightAnimation();  // the button of the word scrambler beckons

  void BreakOff();  // it will be given again

  void Create() override;
  void Start() override;
  void Frame() override;

 private:
  Routine StartSwipeRightAnimLater();
  void Tell(const char* trigger) const;

  static constexpr int kAllDone = 5;
  int tutorialStep = -1;  // none yet
  bool holds_ = true;     // while he is taught to lift
  bool points_at_laying_ = false;
  bool teaches_walking_ = false;
  Running walking_lesson_;

  BOOST_DESCRIBE_CLASS(Tutorial_Mobile, (Component),
                       (ActivateTutorialStep, NextTutorialStep, StopActiveAnimation,
                        ActivateSwipeRightAnimation, StopSwipeRightAnimation,
                        ActivateScrambleHighlightAnimation),
                       (), ())
};
