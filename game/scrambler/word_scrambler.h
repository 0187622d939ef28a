// The board on which the hero puts the letters beside him into another order.
#pragma once
#include "engine/animation/animator.h"

class WordScrambler : public Component {
 public:
  static inline bool tearAnimationRunning =
      false;                                    // the level shows a tear; letters come back late
  static inline bool mScramblerActive = false;  // it is open
  static inline Ref<WordScrambler> mInstanceMe;
  static inline Ref<Animator> freezeAssetAnimator;  // a thing that holds still while it is open
  void ResetLetterSpacing() {}

  void Create() override { mInstanceMe = this; }

  static inline bool checkingTutorialWord = false;  // the first use is guided
  static void ResetScramblerTutorial();             // the segment that guides it begins again

 private:
  BOOST_DESCRIBE_CLASS(WordScrambler, (Component), (), (), ())
};
