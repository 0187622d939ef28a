// The hero of a chapter: an O with an eye, an E, an H and an R. What others know of him and can
// tell him stands in game/play/hero.h, here is what he is made of.
//
// hero_controller.cpp is one frame of him, from top to bottom. What he can do there are skills,
// each with its own fields and a header of its own: he asks them, and they know him as `hero`.
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/light.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/list.h"
#include "engine/sound/audio_source.h"
#include "game/environment/rider.h"
#include "game/foundation/renewed.h"
#include "game/hero/own.h"
#include "game/play/hero.h"
#include "game/sound/sound_material.h"  // its values

class HeroEvents;
class MainCamera;

class HeroController : public Hero, public Rider {
 public:
  static Ref<HeroController> Instance();  // the one who plays, if he is whole enough

  // ---- shared by all heroes; most begin anew with each of them
  static inline PerChapter<int> hateAndFearKillCount = 0;  // the first one stays gone

  // ---- his parts
  Ref<Transform> thisTransform;
  Ref<Transform> heroTop, heroBottom, heroTorso, headRayOrigin;
  Ref<Light> heroLight;
  Ref<MainCamera> mainCameraScript;
  std::vector<Ref<AudioSource>> audioSources;  // 0 feet, grip, 1 death, swing, 2 jump, letters

  // ---- his form and its measures: hero_form.cpp
  struct BoxShape {
    vec2 size{0}, offset{0};
  };
  BoxShape normalBodyColliderSize, headAndBodyColliderSize{{0.86f, 1.05f}, {0, 2.18f}};
  float originalGravityScale = 0, originalDrag = 0;
  void GetBody();
  void GetFeet();
  void TakeArm(float direction);  // of the way he looks meanwhile
  void ConfigureHero();

  // ---- how he moves: hero_motion.h
  float verticalJumpForce() const;
  float JumpForce(float height) const;   // that carries him so high
  bool touchedGround = true;             // his landing was noticed
  Ref<SoundMaterial> thisSoundMaterial;  // what he treads on, or trod on last
  Ref<Transform> masterParent;           // where he hangs while no ground carries him
  bool keepParentHood = false;           // he stays with what killed him
  bool heroSwallowed = false;
  Hold virtualWallLeft, virtualWallRight;
  void KeepOff(const Asker& who, int side);  // -1: he can't go left, 0: wherever he likes
  void Jump(vec2 jumpForce, bool forceJump) override;
  void MarioJump();  // off a monster's head
  void Flip(float direction) override;
  void CeroOutHorizontalMovement(bool setWalkRunIndex) override;

  // ---- how he travels: hero_travel.h
  float lerpIndex = 0;     // of whatever glide he is on: whoever ends one leaves it at 0
  void CheckJumpInputs();  // at a ledge, a moment after a key
  bool HeroIsFacingCliff() const;
  void StartClimbDown();  // from the edge that he stands on
  void LerpToCliffTop();  // of the one that he hangs at
  void ResetLettingGoOffCliff();
  void ForceLetGoOffCliff();
  Routine ForceletgoOfCliffFor(float seconds);
  void ExitLadder();  // to a side that is free
  void ExitLadderToTheLeft();
  void ExitLadderToTheRight();
  void ExitLadderToTheBottom();
  void ResetGetOutOfLadder() { getOutOfLadder = false; }
  void ResetJumpingOutOfRope();
  void LoosenRopeLetter();  // the one that he leans on
  void ConfigureLeapOfFaith(List<Ref<Transform>> passedLOFTransforms);

  // ---- his hands: hero_hands.h
  bool rightLetterHit = false, leftLetterHit = false;
  void ClearLetter() override;
  void LetGoOfLetter() override;
  void LetGoAndJump() override;
  void ResetPushLetter() override;
  void StartThrowLetter(bool layDown) override;
  bool CanLayDown() const override;
  void DropLetter(vec3 force, bool facingForces);
  void DropLetter() override;
  void ResetLiftedLetter() override;
  void DestroyLetter(Ref<Transform> letter) override;
  bool IsLetterLifted(const LetterBehaviour& letter) const override;

  // ---- the word scrambler and letter displays: hero_board.h
  bool CanScramble() const override;
  void StartScrambler() override;
  void ActivateScrambler(bool condition, bool passWsLetters);
  void CancelScramble() override;
  void DeactivateScrambler();
  void ReActivateScrambler();
  void ShowXramblerHelper(bool condition);

  // ---- his moods: hero_moods.h
  bool isIntoxicated = false, stinging = false;  // by fear
  void HeroInGaspBehaviour() override;
  void InitiateIntoxicationByFear(bool stingFromCeiling);
  void EndStingEffect();
  bool InsideGoldenSonar() const;
  void FadeCleanBubbleOut();
  void FadeCaveStingAndGoldenOut();

  // ---- his deaths: hero_death.h
  bool deathStarted = false;
  Routine KillHero(HowHeDies death) override;
  void BulletKill() override;
  void HeroDied(const std::string& reason);
  void PressDestroy();
  void SwallowDeath();
  void PlayDeathChord(int dethChordIndex) override;

  void Create() override;
  void Start() override;
  void Step() override;
  void Frame() override;
  void Late() override;
  void ContactBegin(const Contact& contact) override;
  void ContactEnd(const Contact& contact) override;
  void TriggerEnter(Collider& other) override;
  void TriggerStay(Collider& other) override;
  void TriggerExit(Collider& other) override;
  void Destroyed() override;

 private:
  friend class HeroEvents;

  // ---- his skills
  template <class T>
  using Skill = Own<T, HeroController>;
  struct Motion;   // hero_motion.h: runs, slides, steers in the air
  struct Ground;   //                stands, jumps, rides, leaves prints
  struct Feelers;  //                notices what is before him
  struct Ledge;    // hero_travel.h: vaults, hangs at edges, climbs over them
  struct Ladder;
  struct Swing;  //                on ropes
  struct Leap;   //                from letter to letter
  struct Hands;  // hero_hands.h:  push, pull, lift, throw
  struct Board;  // hero_board.h:  puts letters into another order
  struct Moods;  // hero_moods.h:  breathes gas, fears, hears music
  struct Dying;  // hero_death.h
  Skill<Motion> motion_{*this};
  Skill<Ground> ground_{*this};
  Skill<Feelers> feelers_{*this};
  Skill<Ledge> ledge_{*this};
  Skill<Ladder> ladder_{*this};
  Skill<Swing> swing_{*this};
  Skill<Leap> leap_{*this};
  Skill<Hands> hands_{*this};
  Skill<Board> board_{*this};
  Skill<Moods> moods_{*this};
  Skill<Dying> dying_{*this};

  // ---- his frame: hero_controller.cpp
  vec3 heroSize{0};
  Routine ResetRespawn();
  void TakePart();
  bool FindsTogether() const;
  void Act();
  void Take(Way next, std::string_view clip = {});
  Asker waits_;  // the clip with which his way begins, until its event
  void GoAndTravel();
  void Weigh();
  void MoveAsTold();
  void SettleBody();
  void GetOff() override;
  Ref<AudioSource> Source(size_t index) const {
    return index < audioSources.size() ? audioSources[index] : nullptr;
  }

  // ---- what his skills wait for
  void MeetRopeLetters();  // which a grab keeps apart from him
  Routine DelayedResetGetOutOfLadder();
  Routine HoldLadderAgain();
  Routine DelayedIntoxicationColorReset();

  // ---- how he grows: hero_form.cpp
  static constexpr vec2 bodyColliderPushSize{1.086f, 0.8f}, bodyColliderCenter{0.121f, 0.84f};
  void GetGroundCheckPosition();
  void Grow();
  void HeroIsCompleted();
  Routine ArmsVisible(float waitTime, bool condition);
  void ChangeFeetColliderHeight(float height);
  void BodyColliderSize(const BoxShape& shape);

  // ---- what his template gives him
  std::vector<Ref<Transform>> armSprites;
  std::vector<Ref<Transform>> allGroundChecks;  // 0 with feet, 1 without
  Ref<Collider> distanceTrigger;                // what has to be in a white bubble
  Ref<Object> footprintsLeft, footprintsRight;
  Ref<Transform> footprintsLeftPos, footprintsRightPos;
  Layers environmentLayer, letterLayer, jumpOverLayerMask;  // what he feels before him
  Ref<Transform> heroArm;                                   // what he carries hangs here
  std::vector<Ref<Transform>> liftedLetterpositions;        // under his arm; 1 is for "i" and "y"
  Ref<Transform> buttonXTransform;                          // the prompt above him
  std::vector<Loaded<Sprite>> mButtonXSprites;              // for 0 a keyboard, 1 a pad, 2 a finger

  void ChangeRenderBrightness();  // for scenes with dark places, by its name

  BOOST_DESCRIBE_CLASS(HeroController, (Hero),
                       (heroTop, heroBottom, heroTorso, headRayOrigin, heroArm, armSprites,
                        liftedLetterpositions, allGroundChecks, distanceTrigger, heroLight,
                        footprintsLeft, footprintsRight, footprintsLeftPos, footprintsRightPos,
                        environmentLayer, letterLayer, jumpOverLayerMask, buttonXTransform,
                        mButtonXSprites, PressDestroy, BulletKill, DeactivateScrambler,
                        ReActivateScrambler, CheckJumpInputs, StartClimbDown, LerpToCliffTop,
                        ResetLettingGoOffCliff, ResetJumpingOutOfRope, LoosenRopeLetter,
                        FadeCleanBubbleOut, FadeCaveStingAndGoldenOut, ExitLadderToTheLeft,
                        ExitLadderToTheRight, ExitLadderToTheBottom, ResetGetOutOfLadder,
                        ChangeRenderBrightness),
                       (), ())
};
