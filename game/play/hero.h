// The hero as all others know him: who he is, how he stands, what he holds, and what he can be
// told. There is one at a time, World::myHeroController; every death brings a new one. How he does
// it all stands in game/hero, and begins with hero_controller.h.
//
// Whoever kills him says so first:
//
//   if (hero->BeginDeath(object().path())) hero->Run(hero->KillHero({.deathType = "crush_death"}));
#pragma once
#include <string>

#include "engine/animation/animator.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/resources/resources.h"
#include "game/play/form.h"
#include "game/play/hold.h"

class HeroEvents;
class LetterBehaviour;

struct HowHeDies {
  std::string deathType;   // a trigger of his animator, and the reason that is reported
  bool unseen = false;     // there is nothing to look at, so the next life comes sooner
  std::string sound;       // of the mixer's heroDeathAudio; none: it is heard elsewhere
  bool forceKill = false;  // even while something holds him
};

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

  // ---- his form
  Form form = Form::Head;
  FormFlag bodyAndHead{form, Form::Body}, bodyHeadAndFeet{form, Form::Legs};
  FormFlag heroComplete{form, Form::Whole};  // only this one pushes, lifts, climbs and hangs
  bool heroAssembling = false;  // from his creation until his letters have found together

  // ---- his body: hero_form.cpp
  Ref<Transform> heroSprites;  // its x scale is -1 when he faces left
  Ref<Transform> heroHead, headSprite;
  Ref<Animator> animator;
  Ref<HeroEvents> heroEvents;
  Ref<Body> thisRigidBody;
  Ref<CircleCollider> feetCollider;
  Ref<BoxCollider> bodyCollider;
  float heroHalfWidth = 0, heroHalfHeight = 0;
  bool collidersActive = true;
  void CollidersActive(bool condition);
  void SwitchFeetColliders(bool noFriction, bool friction);
  void ActivateAllPhysics();
  void DeactivateAllPhysics();
  void ChangePhysics(float gravityScale, float linearDrag);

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
  float runningSpeed() const, pushingSpeed() const;  // how_he_moves.h
  vec2 heroVelocity{0};  // what all of this comes to: his body has it in each frame
  virtual void Jump(vec2 jumpForce, bool forceJump) = 0;
  virtual void Flip(float direction) = 0;  // 0: the way he goes
  virtual void CeroOutHorizontalMovement(bool setWalkRunIndex) = 0;

  // ---- who holds him, and for how long: hero_commands.cpp
  struct Errand {        // what he does meanwhile; without one his own speed carries him to rest
    float runs = 0;      // so fast, to the left when it is below 0
    bool rests = false;  // he brakes, and stands
    vec2 brakes{0};      // how hard, on the ground and in the air; none: at once on the ground
    bool operator==(const Errand&) const = default;
  };
  Asked<Errand> blockMovent;
  Hold blockHorizontalMovement, blockJump;
  Errand errand() const { return blockMovent.wish(); }
  void BlockMovement(bool blockCondition, bool blockHeroJump, bool ceroOutVelocity);
  void BlockMovementForSeconds(float waitTime, bool blockJumpHero, bool ceroOutVelocity);
  void BlockHorizontalMovement(bool blockCondition, bool blockHeroJump, bool ceroOutVelocity);
  void BlockHorizontalMovementForSeconds(float waitTime, bool blockJumpHero, bool ceroOutVelocity);
  void BlockMovementToIdle();
  void AllowMovement();
  void HoldLegs(const Asker& who);  // he neither goes nor jumps
  void LetGo(const Asker& who);     // of all that it holds of him
  void DeactivateAllInputs();
  Routine DeactivateCollidersFor(float waitTime);
  Hold flippingDisabled;         // he goes on looking where he looks
  bool blowingHeroAway = false;  // by a monster's breath: his legs are of no use

  // ---- what moves him meanwhile
  struct Shove {
    float speed = 0, acceleration = 0;
    bool operator==(const Shove&) const = default;
  };
  Asked<Shove> movementWithoutInput;  // while his legs are held
  void MovementWithoutInput(bool condition, float speed, float acceleration);
  float movementWithoutInputAccelerationIndex = 0;  // how much of it has hold of him, 0 to 1
  Hold forceMaxSpeed;                               // he can't slow down
  void RunErrand(float speed);
  void BlowHeroAway(float speed, float acceleration);  // in each frame
  void KnockOutHero(float force, float direction, float reactionTimeAfter);
  void ReactFromKnockout();
  void KnockBack(float knockbackSpeed, float acceleration);

  // ---- his gestures
  void BalanceOut();
  void GoToScared(int direction);
  Routine GoToScared(float waitTime, int direction);
  void GoToCinematicIdle();
  void HideHeroSprites(bool condition);
  Routine HideHeroSpritesAtEndFrame(bool condition);
  void DisableHeroSprites();
  Routine DisableHero();

  // ---- what happens to him
  std::string killed_by;                    // for whoever wonders: an object's path, or a word
  bool BeginDeath(const std::string& by) {  // false when one is under way
    respawn = false;
    if (std::exchange(heroDied, true)) return false;
    killed_by = by;
    return true;
  }
  virtual Routine KillHero(HowHeDies death) = 0;
  virtual void BulletKill() = 0;
  virtual void PlayDeathChord(int dethChordIndex) = 0;  // of the mixer
  bool inCover = true;                                  // he stands in a white bubble
  bool gasp = false;
  virtual void HeroInGaspBehaviour() = 0;

  // ---- his hands: one deed at a time. Recover: the letter has gone, and his arms come back.
  enum class Deed { None, Lean, Push, Lift, Carry, Throw, LayDown, Recover };
  Deed deed = Deed::None;
  bool Does(Deed one) const { return deed == one; }
  bool pushLetter() const { return Does(Deed::Push); }  // or a word, or a lever
  bool liftLetter() const {                             // he may lift it now
    return pushLetter() && pullLetter && !inScrambleTutorialCinematic;
  }
  Hold drives;  // somebody who is in his way, with his hands
  bool letterLifted() const { return Deed::Lift <= deed && deed <= Deed::LayDown; }
  bool throwing() const { return Deed::Throw <= deed; }
  bool HoldsOn() const { return !heroDied && deed != Deed::None && deed != Deed::Recover; }
  Ref<Transform> letterHit;        // the letter in his reach
  Ref<Transform> pullLetter;       // the letter in his grip
  Ref<Transform> liftedLetter;     // the letter object that he carries; its first child is the body
  virtual void ClearLetter() = 0;  // lets go of the letter that he touches
  virtual void LetGoOfLetter() = 0;  // and takes hold again when he is told so anew
  virtual void LetGoAndJump() = 0;
  virtual void ResetPushLetter() = 0;
  virtual void StartThrowLetter(bool layDown) = 0;
  virtual bool CanLayDown() const = 0;  // what he carries, and not onto another letter
  virtual void DestroyLetter(Ref<Transform> letter) = 0;
  virtual bool IsLetterLifted(const LetterBehaviour& letter) const = 0;
  virtual void DropLetter() = 0;         // something takes it out of his hands
  virtual void ResetLiftedLetter() = 0;  // somebody has taken it

  // ---- at the word scrambler
  virtual bool CanScramble() const = 0;
  virtual void StartScrambler() = 0;
  virtual void CancelScramble() = 0;

 private:
  BOOST_DESCRIBE_CLASS(Hero, (Component),
                       (heroHead, headSprite, BlockMovement, MovementWithoutInput,
                        BlockMovementToIdle, AllowMovement, DeactivateAllInputs, ReactFromKnockout,
                        (void(int))GoToScared, (Routine(float, int))GoToScared),
                       (), ())
};
