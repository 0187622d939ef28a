// The hero of a chapter. There is one at a time; every death brings a new one.
#pragma once
#include "engine/physics/body.h"

class HeroController : public Component {
 public:
  Ref<Body> thisRigidBody;
  bool facingRight = true;
  bool heroIsgrounded = false;
  bool pushLetter = false;  // he pushes a letter or a word
  bool climbLadder = false;
  bool ropeGrabbed = false;
  Ref<Transform> cliffHanger;   // the edge that he hangs at
  Ref<Transform> liftedLetter;  // the letter object that he carries; its first child is the body

  static inline bool heroDied = false;                 // until the next one comes
  static inline bool fearAndHateFightStarted = false;  // in the last chapter
  static inline bool heroIsScrambling = false;         // the word scrambler is open
  static inline bool showingScrambleTutorial = false;
  static inline bool heroIsUsingDisplay = false;  // of a letter dispenser
  static inline bool m_TouchButtonDown = false;   // a finger is on the dispenser's touch area

  void ClearLetter();                       // lets go of the letter that he touches
  void PlayDeathChord(int dethChordIndex);  // of the mixer

 private:
  BOOST_DESCRIBE_CLASS(HeroController, (Component), (), (), ())
};
