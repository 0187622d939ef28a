// The body of a letter: it falls, slides, rides on what moves, is pushed, carried and thrown, dies
// and comes back.
//
// It runs no state machine. Heroes, words, machines, monsters and water each switch the flags that
// are theirs, and the body goes by what they say. It stands a little above the ground, so that it
// never catches on a seam.
//
// A letter that is destroyed shows how, waits far away, and is replaced by a new one that appears
// where the old one did; that one takes part in words again once it has come in. Whoever keeps a
// reference to a letter has to expect that.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/template.h"
#include "engine/sound/audio_source.h"

class InstantiationValuesManager;
class Letter;
class OriginalValues;
class PressWallsCheck;
class Rope;
class UseMachine;
class WordCraft;
class World;

class LetterBehaviour : public Component {
 public:
  // ---- set by the template
  Asset<Template> strapParticles, inkplosionParticles;
  Ref<Object> letterSprite;         // by default the child "letter_sprite"
  bool hangingLetter = false;       // it hangs on a rope and sways
  bool pivotIsOnGround = false;     // it is placed by its foot, not by its middle
  bool defineSizeManually = false;  // by the two below, not by its collider
  vec2 halfscale{0}, center{0};     // half its size, and where its middle is

  // ---- its parts
  Ref<Letter> letterScript;
  Ref<Body> thisRigisbody2D;  // none while the hero carries it
  Ref<Animator> myAnimator;
  Ref<OriginalValues> originalValues;
  Ref<Transform> originalParent;               // the letter object that it belongs to
  std::vector<Ref<AudioSource>> audiosources;  // 0 slides, 1 plays all else
  Ref<PressWallsCheck> pressWallsCheckScript;
  Ref<UseMachine> useMachineScript;  // the dispenser that made it, if any

  // ---- the ground under it
  bool letterIsGrounded = false;
  std::string groundType;  // its tag; empty in the air
  Ref<Transform> groundTransform;

  // ---- what others do with it
  bool letterGripped = false;            // the hero pushes or pulls it
  bool letterLifted = false;             // the hero carries it
  bool letterThrownNoColliders = false;  // it has just left his hands
  int throwDirection = 0;                // 1: to the right
  bool push = false;                     // it gets a push over an edge, the way of pushDirection
  int pushDirection = 0;
  bool absoluteFixed = false;        // words, scrambler and hero leave it where it is
  bool forceKinematic = false;       // it is held; in some segments nobody can let it go
  bool ignoreAllUpdates = false;     // it is moved by others and does nothing by itself
  bool enableColliders = true;       // it may switch its colliders on again
  bool activateWcCollider = false;   // its word collider stays on after a push
  bool repositionOnTouch = true;     // it corrects its height when it lands
  bool keepOriginalParent = false;   // it refuses to ride on anything
  bool keepAlienParenthood = false;  // it stays with who has taken it
  bool letterIsInAnimationContainer = false;
  bool letterInWater = false;
  bool letterIsPartOfGoo = false;
  bool scaleLetter = false;  // it shrinks by scaleSpeed
  float scaleSpeed = 0;
  bool letterDestroyed = false;
  bool doNotRespawn = false;  // its next destruction is the last one
  bool buildingMonster = false, monsterCraftingLocked = false;
  bool letterIsPartOfLie = false;  // its colliders stay off
  bool inCensorTrigger = false;
  bool fearEffect = false;    // it shows the hero's fear
  vec3 scramblerPosition{0};  // where the word scrambler puts it back

  // ---- recoveries, from 0 to 1: of gravity and drag after a throw, and of standing upright
  float physcisLerpIndex = 1, rotationLerpIndex = 1;
  float startRotation = 0;

  // Prepares it, and takes its place as the one where it will come back, corrected by some height.
  // Whoever makes a letter and can't wait for its start calls this at once.
  void Setup(float respawnVerticalPositionCorrection);

  // ---- letter_body.cpp
  void ParentToMovingGround(Ref<Transform> movingGroundParent, bool reTagLetterO);
  void ResetMovingGroundParenting();
  bool WallHit(std::string_view letterBound) const;  // "left" or "right"
  void BrakeLetter(float thisBrakeSpeed);
  void SetupHorizontalConstrain();  // it keeps its x from now on
  void SwitchToOneCollider();       // a plain box in place of all that it has
  void LerpToDefinedPosition(Ref<Transform> target, float speed);

  // ---- letter_states.cpp
  Ref<Animator> GetAnimator();
  void EnableAnimator(bool condition);
  void GoToJustWord(bool condition);
  void GoToWordCraft(bool condition);
  void GoToFearEffect(bool condition);
  void GoToTelePort(bool condition);
  void GoToSpawnsor();
  void GoToLeapOfFaith();
  void GoToLeapOfFaithIdLe();
  Routine GoToFadeOutDelayed(float _time);
  Routine EnableLetterSprite(bool condition, float waitTime);
  Routine ChangeSortingLayer(std::string layerlayerName, int sortingOrder, float waitTime);

  void MakeKinematic();
  Routine MakeKinematic(float waitTime);
  void MakeDynamic();
  void EnablePhysics();
  Routine EnablePhysicsInSeconds(float seconds);
  void ReconfigureLetterO();
  void AsignOriginalGravityScale();

  void CollidersEnabled(bool condition);  // those of the body itself
  void ActivateWcCollider(bool condition);
  void ChangeWcColliderLayer(int layerIndex);
  void IgnoreHero();
  void SwitchToFixedground();

  void ParentToOriginalParent(bool keepOriginalParenthood);
  void ParentTo(Ref<Transform> parent);
  void DeactivateLetter();
  void PutLetterInScramblerPosition();

  void SetBuildingLieFailed(bool _value) { lie_failed_ = _value; }
  void SetShouldBePartOfLie(bool _value) { meant_for_lie_ = _value; }
  bool GetBuildingLieFailed() const { return lie_failed_ && meant_for_lie_; }

  // ---- letter_death.cpp. The kind of a destruction is a trigger of the letter's animator, such as
  // "smash"; it is fired at once, or after some seconds.
  void DestroyLetter(float waitTime, const std::string& destroyType, float animationAfter = 0);
  void DestroyLetterAfter(float waitTime, const std::string& destroyType,
                          float animationAfter = 0);  // it stays in sight until then
  void PressDestroy();
  void Disolve();
  static float DynamicRespawnTime();
  void ReSpawnPosition(vec3 myPosition) { spawn_position_ = myPosition; }
  void SetResetOnDeathBool(bool reset);
  void SetInstantiationindex(int index);
  void ResetSonars();      // its lights go out
  void ResetSonarsHWcI();  // its lights forget their word
  void ResetRespawn();     // for the end of the clip in which it comes back
  void InstantiateStrapParticles();
  void InstantiateInkplosionParticles();

  // ---- letter_sounds.cpp
  void ActivateGroundCollisions() { landings_sound_ = true; }

  // ---- letter_moves.cpp
  void ThrowLetterRight() { ThrowLetter(1); }  // out of the picture, with its whole word
  void ThrowLetterLeft() { ThrowLetter(-1); }
  void KickOutOfScreen(int direction);
  void ApplyGasForce(vec2 force);
  Ref<Rope> GetRopeIfLetterIsAttachedToOne() const;
  void DetachFromRope(Ref<Rope> ropeScript);

  void Create() override;
  void Start() override;
  void Step() override;
  void Frame() override;
  void Late() override;
  void TriggerEnter(Collider& other) override;
  void ContactBegin(const Contact& contact) override;

 private:
  bool IsO() const;
  bool may_collide() const;

  // ---- letter_body.cpp
  void MeasureSize();
  vec2 BottomPoint() const;
  void FindGround();
  void PutLetterOnGround();
  void ClampDistanceToGround();
  void CheckIfGroundMoves();
  void CheckLetterActivation();
  void ChangePhysicsAccordingToGround();
  void PushOverEdge();
  void Recover();
  void Glide();
  void HoldInSegment();

  // ---- letter_death.cpp
  void BeginDestruction(const std::string& destroyType, float animationAfter);
  void ResetConnectedScripts();
  void SwitchOffWord();
  void DropRope();
  Routine FireDestroyTrigger(std::string destroyType, float seconds);
  Routine Park(float seconds);
  Routine Respawn(float seconds);
  void Replace();

  // ---- letter_sounds.cpp
  void ConfigureAudio();
  void Land(const Contact& contact);
  void LoadSlidingClip();
  void PlaySlidingSound();
  void PlayRespawnSound();
  void PlayDestructionSound();
  void PlayDeathSound();

  // ---- letter_moves.cpp
  void ThrowLetter(int direction);
  void CheckThrowSides();
  void Shrink();
  Routine Kick(int direction);
  Routine Sway();

  Ref<World> world_;
  Ref<WordCraft> word_craft_;
  Ref<InstantiationValuesManager> instantiation_values_;
  Ref<Collider> wc_collider_;
  Ref<Transform> parent_;  // new letters come under it
  vec3 spawn_position_{0};
  bool set_up_ = false;
  bool respawned_ = false;  // and still coming in
  bool lie_failed_ = false, meant_for_lie_ = false;

  bool placed_on_ground_ = false;  // since it landed
  float push_time_ = 0;
  bool braking_ = false;
  float brake_speed_ = 0;
  bool held_in_x_ = false;
  float held_x_ = 0;
  bool one_collider_ = false;
  bool gliding_ = false;
  vec3 glide_start_{0};
  Ref<Transform> glide_target_;
  float glide_speed_ = 0, glide_index_ = 0;

  bool landings_sound_ = false;  // not while a scene settles
  bool landing_sounded_ = true;
  float falling_velocity_ = 0;  // the lowest since it last landed
  double landing_time_ = 0;

  BOOST_DESCRIBE_CLASS(LetterBehaviour, (Component),
                       (strapParticles, inkplosionParticles, letterSprite, hangingLetter,
                        pivotIsOnGround, defineSizeManually, halfscale, center,
                        AsignOriginalGravityScale, PutLetterInScramblerPosition, PressDestroy,
                        ResetRespawn, InstantiateStrapParticles, InstantiateInkplosionParticles,
                        ActivateGroundCollisions),
                       (), ())
};
