// The hero as all others know him: who he is, how he stands, what he holds, and what he can be
// told. There is one at a time, World::myHeroController; every death brings a new one. How he does
// it all stands in game/hero.
//
// Whoever kills him says so first:
//
//   if (hero->BeginDeath(object().path())) hero->Run(hero->KillHero("doom_death"));
#pragma once
#include <string>

#include "engine/animation/animator.h"
#include "engine/physics/body.h"
#include "engine/resources/resources.h"
#include "game/play/hold.h"

class HeroEvents;
class LetterBehaviour;

class Hero : public Component {
 public:
  // ---- shared by all heroes; most begin anew with each of them
  static inline bool heroDied = false;  // a death is under way: nobody acts
  static inline bool respawn = false;   // he has just come back from one
  static inline bool spikesDeath = false, heroHitByTrap = false;
  static inline bool waterToLow = false;        // deadly water is harmless
  static inline bool heroIsScrambling = false;  // the word scrambler is open
  static inline bool inScrambleTutorialCinematic = false;
  static inline bool heroIsUsingDisplay = false;       // of a letter dispenser
  static inline bool m_TouchButtonDown = false;        // a finger is on its touch area
  static inline bool m_PassScrambleFromTouch = false;  // a finger submits the scrambler
  static inline bool fearAndHateFightStarted = false;  // in the last chapter

  // ---- his parts and measures
  Ref<Transform> heroHead, headSprite;
  Ref<Body> thisRigidBody;
  Ref<Animator> animator;
  Ref<HeroEvents> heroEvents;
  float heroHalfWidth = 0, heroHalfHeight = 0;
  float runningSpeed = 7.7f, pushingSpeed = 6.5f;

  // ---- his form: it only grows
  bool bodyAndHead = false, bodyHeadAndFeet = false;
  bool heroComplete = false;    // only this one pushes, lifts, climbs and hangs
  bool heroAssembling = false;  // from his creation until his letters have found together

  // ---- how he stands and gets on: one way at a time
  enum class Way { OnFoot, Vault, Hang, ClimbOver, ClimbDown, Ladder, Rope, Leap };
  Way way = Way::OnFoot;
  bool Is(Way one) const { return way == one; }
  bool HeroIsCliffHanging() const {
    return Is(Way::Hang) || Is(Way::ClimbOver) || Is(Way::ClimbDown);
  }
  bool facingRight = true;
  bool heroIsgrounded = false;
  std::string groundTag;  // of what he stands on; empty in the air
  Ref<Transform> groundTransform;
  bool jump = false;            // he is in the air after a jump
  bool getOutOfLadder = false;  // he has pushed himself off, and flies on a little
  Ref<Transform> cliffHanger;   // the edge that he hangs at or stands on
  std::string ropeID;           // of the rope that he holds, or held last
  bool IsInRangeOff(vec2 position, vec2 range) const {
    vec2 away = glm::abs(vec2(transform().position()) - position);
    return away.x < range.x && away.y < range.y;
  }
  virtual void Jump(vec2 jumpForce, bool forceJump) = 0;
  virtual void Flip(float direction) = 0;  // 0: the way he goes

  // ---- who holds him
  Hold blockMovent, blockHorizontalMovement, blockJump;
  bool forceIdle = false;       // as soon as he stands
  bool brakeHeroSpeed = false;  // these act while he is held
  float groundbrakeSpeed = 0, airBrakeSpeed = 0;
  bool forceRunning = false;
  int forceRunningDirection = 0;
  float forceRunningSpeed = 0;
  bool makeKinematic = false;  // as soon as he stands
  virtual void BlockHorizontalMovement(bool blockCondition, bool blockHeroJump,
                                       bool ceroOutVelocity) = 0;
  virtual void BlockMovementWhenGrounded() = 0;
  virtual void CeroOutHorizontalMovement(bool setWalkRunIndex) = 0;
  virtual void ChangePhysics(float gravityScale, float linearDrag) = 0;

  // ---- what happens to him
  bool inCover = true;    // he stands in a white bubble
  std::string killed_by;  // for whoever wonders: the path of an object, or a word for it
  bool BeginDeath(const std::string& by) {  // false when one is under way
    respawn = false;
    if (std::exchange(heroDied, true)) return false;
    killed_by = by;
    return true;
  }
  virtual Routine KillHero(std::string deathType, float waitTimeForReset = 4,
                           float waitForInputReset = 1, int deathAudioIndex = 0,
                           int deathChordIndex = 0, float waitTimeForAudio = 0,
                           bool forceKill = false) = 0;
  virtual void PlayDeathChord(int dethChordIndex) = 0;  // of the mixer
  virtual void KnockOutHero(float force, float direction, float reactionTimeAfter) = 0;
  virtual void KnockBack(float knockbackSpeed, float acceleration) = 0;
  // Something blows at him, in each frame; its hold on him grows from 0 to 1.
  float movementWithoutInputAccelerationIndex = 0;
  bool firstBlowDone = false;
  virtual void BlowHeroAway(float speed, float acceleration) = 0;
  virtual void BalanceOut() = 0;
  virtual Routine BalanceOutForSeconds(float seconds) = 0;
  virtual void GoToCinematicIdle() = 0;
  virtual void HideHeroSprites(bool condition) = 0;
  bool gasp = false;
  virtual void HeroInGaspBehaviour(vec3 theGaspPosition) = 0;

  // ---- his hands
  Ref<Transform> letterHit;   // the letter in his reach
  bool pushLetter = false;    // he pushes a letter or a word
  Ref<Transform> pullLetter;  // the letter in his grip
  bool liftLetter = false;    // he may lift it now
  bool letterLifted = false;
  Ref<Transform> liftedLetter;     // the letter object that he carries; its first child is the body
  virtual void ClearLetter() = 0;  // lets go of the letter that he touches
  virtual void pushLetterBools(bool condition) = 0;
  virtual void ResetPushLetter() = 0;
  virtual void StartThrowLetter(bool layDown) = 0;
  virtual void DestroyLetter(Ref<Transform> letter) = 0;
  virtual bool IsLetterLifted(const LetterBehaviour& letter) const = 0;
  virtual void DropLetter() = 0;         // something takes it out of his hands
  virtual void ResetLiftedLetter() = 0;  // somebody has taken it

  // ---- at the word scrambler
  bool isInWordScramblerTutorial = false;
  virtual void StartScrambler() = 0;
  virtual void CancelScramble() = 0;

 private:
  BOOST_DESCRIBE_CLASS(Hero, (Component), (heroHead, headSprite), (), ())
};
