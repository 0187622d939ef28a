// The hero of a chapter: an O with an eye, an E, an H and an R. What others know of him stands in
// game/play/hero.h, here is what he is made of.
//
// hero_controller.cpp is one frame of him, from top to bottom. What he does there stands in files
// of its own, as do the fields that only those know: hero_motion.h, hero_hands.h, hero_travel.h.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/graphics/light.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/list.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/sound/audio_source.h"
#include "game/environment/rider.h"
#include "game/foundation/own.h"
#include "game/foundation/renewed.h"
#include "game/play/hero.h"
#include "game/sound/sound_material.h"  // its values

struct Death;
class Audio;
class AudioVolumes;
class HeroEvents;
class LetterBehaviour;
class MainCamera;
class Rope;

class HeroController : public Hero, public Rider {
 public:
  static Ref<HeroController> Instance();  // the one who plays, if he is whole enough

  // ---- shared by all heroes; most begin anew with each of them
  static inline bool scrambleIsPossible = false;
  static inline PerChapter<int> hateAndFearKillCount = 0;  // the first one stays gone

  // ---- his parts
  Ref<Transform> heroTop, heroBottom, heroTorso, headRayOrigin;
  Ref<Transform> thisTransform, heroSprites;  // the latter's x scale is -1 when he faces left
  Ref<CircleCollider> feetCollider;
  Ref<BoxCollider> bodyCollider;
  Ref<Light> heroLight;
  Ref<MainCamera> mainCameraScript;
  std::vector<Ref<AudioSource>>
      audioSources;  // 0 feet and grip, 1 death and swing, 2 jump, letters

  // ---- his form: it only grows
  void GetBody();
  void GetFeet();
  void ConfigureHero();

  // ---- his measures
  struct BoxShape {
    vec2 size{0}, offset{0};
  };
  BoxShape normalBodyColliderSize, headAndBodyColliderSize{{0.86f, 1.05f}, {0, 2.18f}};
  float originalGravityScale = 0, originalDrag = 0;

  // ---- how he stands and moves
  bool touchedGround = true;  // his landing was noticed
  SoundMaterial::SoundMaterials thisSoundMaterial = SoundMaterial::stone;
  Ref<Transform> masterParent;  // where he hangs while no ground carries him
  bool keepParentHood = false;  // he stays with what killed him
  bool heroSwallowed = false;
  void Flip(float direction) override;  // 0: the way he goes
  static constexpr float verticalJumpForce = 1620;
  void Jump(vec2 jumpForce, bool forceJump) override;
  void MarioJump();  // off a monster's head
  void ResetParenthood();
  void CeroOutHorizontalMovement(bool setWalkRunIndex) override;

  // ---- his body
  bool collidersActive = true;
  void CollidersActive(bool condition);
  void SwitchFeetColliders(bool noFriction, bool friction);
  void ActivateAllPhysics();
  void DeactivateAllPhysics();
  void ChangePhysics(float gravityScale, float linearDrag) override;

  // ---- commands: hero_commands.cpp. Whoever runs a timed one decides whose routine it is.
  bool lerpHero = false;  // he glides there, turns that way, and does that
  float lerpIndex = 0, lerpSpeed = 2;
  vec3 startPosition{0}, lerpToPosition{0};
  float flipDirection = 1;
  std::string lerpFinishAnimation;
  bool virtualWallLeft = false, virtualWallRight = false;

  void BlockHorizontalMovement(bool blockCondition, bool blockHeroJump,
                               bool ceroOutVelocity) override;
  Routine BlockHorizontalMovementForSeconds(bool blockCondition, float waitTime, bool blockJumpHero,
                                            bool ceroOutVelocity);
  void BlockMovementToIdle();
  void AllowMovement();
  void BlockMovementWhenGrounded() override;
  void ResetCinematicBools();
  void ForceRunning();
  void KnockOutHero(float force, float direction, float reactionTimeAfter) override;
  void ReactFromKnockout();
  void KnockBack(float knockbackSpeed, float acceleration) override;
  void BlowHeroAway(float speed, float acceleration) override;
  void BalanceOut() override;
  Routine BalanceOutForSeconds(float seconds) override;
  void GoToScared(int direction);
  void GoToCinematicIdle() override;
  Routine DisableHero();
  void HideHeroSprites(bool condition) override;
  Routine HideHeroSpritesAtEndFrame(bool condition);
  void DisableHeroSprites();

  // ---- his deaths: hero_death.cpp
  bool deathStarted = false;
  // `deathType` is a trigger of his animator and the reason that is reported.
  Routine KillHero(std::string deathType, float waitTimeForReset = 4, float waitForInputReset = 1,
                   int deathAudioIndex = 0, int deathChordIndex = 0, float waitTimeForAudio = 0,
                   bool forceKill = false) override;
  void HeroDied(const std::string& reason);
  void PressDestroy();
  void SwallowDeath();
  void PlayDeathChord(int dethChordIndex) override;  // of the mixer

  // ---- his moods: hero_moods.cpp
  bool isIntoxicated = false, stinging = false;  // by fear
  Ref<Audio> baseMusicAudio;
  void HeroInGaspBehaviour(vec3 theGaspPosition) override;
  void InitiateIntoxicationByFear(bool stingFromCeiling);
  void EndStingEffect();
  bool InsideGoldenSonar() const;

  // ---- his hands: hero_push, hero_carry, hero_throw .cpp
  bool rightLetterHit = false, leftLetterHit = false;
  bool pushBegin = false;  // he leans on a letter
  bool lifting = false;    // it is on its way up
  bool throwing = false, throwingAnimationRunning = false;
  void ClearLetter() override;  // lets go of the letter that he touches
  void pushLetterBools(bool condition) override;
  void ResetPushLetter() override;
  void StartThrowLetter(bool layDown) override;
  void ThrowLetter(vec2 throwForce, bool facingForces);
  void DropLetterWithForce();
  void DropLetter(vec3 force, bool facingForces);
  void DropLetter() override;
  void ResetLiftedLetter() override;
  void ResetThrowAnimation();
  void DestroyLetter(Ref<Transform> letter) override;
  void ActivateLiftedLetterColliders();  // what he carries bumps into things
  bool IsLetterLifted(const LetterBehaviour& letter) const override;

  // ---- the word scrambler and letter displays: hero_scrambling.cpp
  void StartScrambler() override;
  void ActivateScrambler(bool condition, bool passWsLetters);
  void CancelScramble() override;
  void DeactivateScrambler();
  void ReActivateScrambler();
  void ShowXramblerHelper(bool condition);
  void ResetVelocity();

  // ---- his travels: hero_ledge, hero_ladder, hero_rope, hero_leap .cpp
  Routine ForceletgoOfCliffFor(float seconds);
  void ForceLetGoOffCliff();
  void ExitLadder();
  void ConfigureLeapOfFaith(List<Ref<Transform>> passedLOFTransforms);

  // ---- for calls by name
  void CheckJumpInputs();  // at a ledge, a moment after a key
  void ResetJumpingOutOfRope();
  void FadeCleanBubbleOut();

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
  struct Motion;  // hero_motion.h
  struct Hands;   // hero_hands.h
  struct Travel;  // hero_travel.h
  struct Gas;     // hero_moods.cpp
  Own<Motion> motion_;
  Own<Hands> hands_;
  Own<Travel> travel_;
  Own<Gas> gas_;
  struct BodyRay {
    vec2 from, direction;
  };

  // ---- hero_controller.cpp
  Ref<Collider> distanceTrigger;  // what has to be in a white bubble
  vec3 heroSize{0};
  Routine ResetRespawn();
  void TakePart();
  void Act();
  void GoAndTravel();
  void MoveAsTold();
  void SettleBody();
  void RestBody();
  Ref<AudioSource> Source(size_t index) const {
    return index < audioSources.size() ? audioSources[index] : nullptr;
  }

  // ---- hero_form.cpp
  static constexpr vec2 bodyColliderPushSize{1.086f, 0.8f}, bodyColliderCenter{0.121f, 0.84f};
  bool blockFeetColliderSwitch = false;
  static constexpr float letterHitPushDistance = 1.2f;
  std::vector<Ref<Transform>> armSprites;
  std::vector<Ref<Transform>> allGroundChecks;  // 0 with feet, 1 without
  void GetGroundCheckPosition();
  Routine ArmsVisible(float waitTime, bool condition);
  void ChangeFeetColliderHeight(float height);
  void BodyColliderSize(const BoxShape& shape);
  void EnableBodyCollider(bool condition);
  void Grow();

  // ---- hero_motion.cpp
  void FlipHeroSprite();
  void BrakeHeroSpeed(float groundBreakSpeed, float airBrakeSpeed);
  void BreakAllHorizontalSpeeds(float groundBrakeIndex, float airBrakeIndex);
  bool inGas = false;
  float HorizontalInput();
  void MoveCharacter(float thisHorizontalInput);
  void StepOnGround();
  void StepInAir();
  void FlipByKeys();
  float HeroMaxSpeed() const;
  void DefineHeroVelocity(float input);
  void SteerJump();
  float JumpHorizontalSpeed();
  void ResetJumpHorizontalSpeedIndex();
  void MoveWithoutInput();
  bool FacingCollisions(float input) const;
  void ChangeFeetPhysics(float input);
  void BrakeHorizontalSpeed(float brakeSpeed);
  void CeroOutHorizontalSpeed(float brakeIndex);
  void StopHero();
  void ForceIdle();
  void SetAnimatorValues();

  // ---- hero_ground.cpp
  Ref<Transform> usedGroundCheck;
  Ref<Object> footprintsLeft, footprintsRight;
  Ref<Transform> footprintsLeftPos, footprintsRightPos;
  void checkGroundParticels(int foot);  // 0 right, 1 left, 2 both leave a print
  void FindGround();
  void RememberJump();  // each frame
  void StepOverKerb();  // these two in each physics step
  void SlipByCorner();
  bool PhysicsGrounding();
  bool SidesGrounding() const;
  void RepositionOnGround();
  void GroundingJumpTimer();
  void ResetGroundingJumpTimer();
  void CheckIfGroundMoves();
  bool GroundCarries() const;
  bool HeroInMovingGroundBounds();
  void ResetMovingGroundsParenting();
  void LeaveGround();
  void GetOff() override;
  void Land(const Object& ground);
  bool JumpIsAsked() const;
  void ResetJump();
  bool GroundOnTop() const;
  void PlayJumpSound();
  void PrepareFootprints();
  void CountDownFootprints();
  void SpawnGroundParticels(Ref<Object> prints, Ref<Transform> place, float life);

  // ---- hero_rays.cpp
  void BodyRays();
  static bool TransformIgnoresHit(const std::string& transformTag);
  static RayHit Feel(Layers layers, const BodyRay& ray, float distance);
  static bool BodyHit(Layers layers, const BodyRay& ray, float distance);
  static bool BodyHitWithHitPoint(Layers layers, const BodyRay& ray, float distance,
                                  vec2& hitPoint);
  static bool FindWall(const BodyRay& ray, vec2& wallCollisionPosition);
  int gas_clouds_ = 0, ladder_regions_ = 0;  // that some part of him is in

  // ---- hero_commands.cpp
  void HeroIsCompleted();
  Routine BrakeHero();
  void MovementWithoutInput(bool condition, float speed, float acceleration);
  Routine MovementWithoutInputFor(float waitTime, float speed, float acceleration);
  Routine ForceMaxSpeedForSeconds(float seconds);
  void LerpHero();

  // ---- hero_death.cpp
  bool deathTriggered = false;
  bool waterTriggerEntered = false;  // he sinks
  bool resetInputEnabled = false;    // any key begins the next life
  bool death_reported_ = false;
  void DieOf(const Death& death, Object& danger);
  void LeaveBody(int body);
  void LetLettersSlip();
  void PlayDeathSound(std::string_view sound, std::string_view chord);
  void DieOutsideTheLevel();
  void Die(const char* deathType);
  Ref<Object> LetGoOfEverything();
  Routine EnableResetInput(float waitForInputReset, Ref<Object> tempLiftedLetter);
  void RestartEarly();
  Routine DelayedIntoxicationColorReset();
  Routine PlayDeathAudio(float waitTime, int deathAudioIndex, int dethChordIndex);
  Ref<Transform> DeathFollowTransform();

  // ---- hero_moods.cpp
  Ref<AudioVolumes> ambientMusicVolumes;
  void CheckAmbientAudio();
  bool InsideOtherGoldenSonar() const;
  void CheckGas();
  void GasOverlay();
  void PulseWhileIntoxicated();
  void UpdateIntoxicationEnd();
  static bool Incave();
  bool FearAndHateFight();
  void GetAmbientMusicVolumes();
  void FadeAmbientMusicVolume(int clipIndex, bool condition);
  void LeadAmbientMusic(int track, int tracks);
  bool TrackFadesIn(int track) const;
  void FadeStingMusicIn(bool stingFromCeiling);
  void FadeGoldenSonarMusicIn();
  void FadeNeutralMusicIn();
  void FadeCaveStingAndGoldenOut();
  void GotoCleanBubbleAudio();
  void ChangeRenderBrightness();  // for scenes with dark places
  void ChangeHeroLight(bool enabled, float positionIndex);

  // ---- hero_push.cpp
  Layers environmentLayer, letterLayer, jumpOverLayerMask;  // what he feels before him
  bool actionKeyActive = true;                              // it may start a push
  float letterHitDistance = 0.8f;                           // how far he reaches
  bool CheckLetterHits(const BodyRay& ray, float hitDistance);
  RayHit FindFallenLetter(const BodyRay& ray, float hitDistance);
  void ShowWhetherHeCanAct(bool reaches);
  void GripLetter(const RayHit& hit);  // what a ray towards letters found
  void PushLetterBeside(LetterBehaviour& letter);
  void LetGoOfLetter();
  void HandsInput();  // each frame: begins and ends pushes and lifts
  bool PushBegin();
  void PassHeroVelocityToLetter(LetterBehaviour& letter);
  bool LastLetterHitsWall(int rowIndex) const;
  void AllowPullLetter();  // each frame: pulls, or doesn't
  void Pull(LetterBehaviour& letter);
  void PullingBools(bool pulling);
  void ForceLetterOverEdge(LetterBehaviour& letter);
  void ConfigureLetter(Ref<Transform> letter, float mass, float linearDrag, float gravityScale,
                       float angularDrag, bool fixedAngle);
  void GiveLetterItsValues(LetterBehaviour& letter);
  void FixedAngle(bool condition);
  void LerpPushGasPushIndexSwitch();

  // ---- hero_carry.cpp
  Ref<Transform> heroArm;                             // what he carries hangs here
  std::vector<Ref<Transform>> liftedLetterpositions;  // under his arm; 1 is for "i" and "y"
  static bool LiftIsAsked();
  void LiftIfAsked();  // the letter in his grip
  bool LetterCanBeLifted() const;
  void LiftLetter();
  void CarryLetter();  // each frame, whatever becomes of him
  Routine SetLiftLetterinSeconds(float seconds);
  bool HoldsLetter() const;
  Ref<LetterBehaviour> BodyInHands() const;

  // ---- hero_throw.cpp
  void SetActionKeyActive(bool value);
  void ReleaseLetter(bool thrown);  // in the moment of the clip: thrown, or laid down
  void ResetLiftedLetterBools();
  bool LetterOnTopHit() const;                // a letter stands at the height of his head
  void CheckLetterThrow(const BodyRay& ray);  // each physics step
  void ThrowIfAsked();                        // each frame in which he is free
  void LerpOutOfWall();                       // each frame of a throw
  float RoomBehind(float distance) const;
  void KeepLetterOutOfGround();
  void LoseLetter(vec2 force);

  // ---- hero_scrambling.cpp
  Ref<Transform> buttonXTransform;              // the prompt above him
  std::vector<Loaded<Sprite>> mButtonXSprites;  // for 0 a keyboard, 1 a pad, 2 a finger
  bool scramblerEnabled = true;
  void PassScramblerToWC();
  void OfferScrambler();  // each frame on the ground
  bool CanScramble() const;
  void ShowScrambleTutorialText();
  void LetGoForBoard();
  void OfferDisplay();
  void UseBoard();            // each frame while the scrambler or a display is open
  void ShowPromptOfDevice();  // each frame

  void Take(Way next);  // hero_controller.cpp

  // ---- hero_ledge.cpp
  void LerpToCliffTop();
  void CheckJumpOverHit(const BodyRay& ray);  // each physics step
  void StartLedge();       // each frame in which he is free: vaults or grabs what is before him
  void TravelLedge();      // each frame: the vault, the hang or the climb that runs
  bool IsOnLedge() const;  // or on his way there or off it
  bool Glide(vec2 from, vec2 to, float speed);
  void GetJumpOverLerppositions(float direction);
  void JumpOver();
  void StartCliffHanger();
  vec2 EdgeMark(int child) const;
  void Hang();
  void ClimbOverCliff();
  bool StandsOnEdge();
  void StartClimbDown();
  void ClimbDown();
  void HangingInputs();
  void JumpOutOffCliff(vec2 force);
  void LetGoOfCliif();
  void ResetCliffHanger();

  // ---- hero_ladder.cpp
  void GrabLadder(Collider& ladder);   // he has touched one
  void LeaveLadder(Collider& ladder);  // a part of him has left one
  void LetGoOfLadder();
  Routine DelayedResetGetOutOfLadder();
  Routine HoldLadderAgain();
  float VerticalMovement();         // each frame
  void ClimbHorizontalBehaviour();  // each frame on a ladder
  float WayToEnd() const;
  bool WallsExist(int direction) const;
  bool ExitLadderTo(int side);

  // ---- hero_rope.cpp
  void LetGoOffRope();
  void TouchRope(Collider& joint);
  void ForgetRope();            // each frame on the ground: he may grab the same one again
  void ApplyForceAtRope();      // each physics step
  void RepositionheroAtRope();  // late in each frame
  vec2 JumpOffRopeForce() const;
  void MeetRopeLetters();  // which a grab keeps apart from him

  // ---- hero_leap.cpp
  List<Ref<Transform>> lOFLetterTransforms;  // the letters that he leaps over
  void LeapOfFaith();                        // each frame of the crossing
  void LandOnLetter(LetterBehaviour& letter);
  void JumpToNextLetter();
  void StartLeapOfFaithMusic();

  BOOST_DESCRIBE_CLASS(HeroController, (Hero),
                       (heroTop, heroBottom, heroTorso, headRayOrigin, heroArm, armSprites,
                        liftedLetterpositions, allGroundChecks, distanceTrigger, heroLight,
                        footprintsLeft, footprintsRight, footprintsLeftPos, footprintsRightPos,
                        environmentLayer, letterLayer, jumpOverLayerMask, buttonXTransform,
                        mButtonXSprites, PressDestroy, BlockMovementToIdle, AllowMovement,
                        ReactFromKnockout, DeactivateScrambler, ReActivateScrambler,
                        CheckJumpInputs, ResetJumpingOutOfRope, MeetRopeLetters, FadeCleanBubbleOut,
                        ChangeRenderBrightness),
                       (), ())
};
