// The board on which the hero puts the letters beside him into another order.
#pragma once
#include "engine/object/component.h"

class WordScrambler : public Component {
 public:
  static inline bool tearAnimationRunning =
      false;                                    // the level shows a tear; letters come back late
  static inline bool mScramblerActive = false;  // it is open
  static inline Ref<WordScrambler> mInstanceMe;
  void ResetLetterSpacing() {}

  void Create() override { mInstanceMe = this; }

  static inline bool checkingTutorialWord = false;  // the first use is guided
  static void ResetScramblerTutorial();             // the segment that guides it begins again

 private:
  BOOST_DESCRIBE_CLASS(WordScrambler, (Component), (), (), ())
};
