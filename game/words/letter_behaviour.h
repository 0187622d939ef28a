// The body of a letter, and its life:
//
//   it remembers its place, falls, stands, rides and slides     letter_body.cpp
//   others hold it, hide it, and take it for their words        letter_states.cpp
//   he carries and throws it, a doom kicks it, gas blows it up  letter_moves.cpp
//   it is destroyed, and a new one comes in its place           letter_death.cpp
//   all of that is heard                                        letter_sounds.cpp
//
// It runs no state machine. Heroes, words, machines, monsters and water ask for what they need of
// it, and the body goes by what they say, in each frame. It stands a little above the ground, so
// that it never catches on a seam.
//
// A letter that is destroyed shows how, waits far away, and is replaced by a new one that appears
// where the old one did; that one takes part in words again once it has come in. Whoever keeps a
// reference to a letter has to expect that, or hears of the next one from `origin.comesBack`.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/object/event.h"
#include "engine/physics/collider.h"
#include "engine/resources/template.h"
#include "engine/sound/audio_source.h"
#include "game/environment/rider.h"
#include "game/play/hold.h"  // it has some

class Letter;
class LetterBehaviour;
class LevelBoundaries;
class OriginalValues;
class PressWallsCheck;
class Rope;
class UseMachine;
class WordCraft;
class World;

// What becomes of a letter in play. All of it begins anew when the letter is set up.
struct LetterState {
  // ---- the ground under it
  bool letterIsGrounded = false;
  double landed = -1;      // when it came down there
  std::string groundType;  // its tag; empty in the air
  Ref<Transform> groundTransform;
  int slips = 0;  // off an edge that doesn't reach below its middle; 1: to the right
  bool repositionOnTouch = true;  // it corrects its height when it lands
  Ref<Transform> carrier;  // whoever has taken it along; without one it rides on moving ground

  // ---- the hero
  bool letterGripped = false;            // he pushes or pulls it
  bool letterLifted = false;             // he carries it
  bool letterThrownNoColliders = false;  // it has just left his hands
  int throwDirection = 0;                // 1: to the right
  bool push = false;                     // it gets a push over an edge, the way of pushDirection
  int pushDirection = 0;
  bool activateWcCollider = false;  // what closes the gaps in its word stays when he has pushed it

  // ---- what becomes of its word
  vec3 scramblerPosition{0};                  // where the board puts it back
  bool letterIsInAnimationContainer = false;  // a thing has taken that in
  bool buildingMonster = false;               // it comes alive
  bool monsterCraftingLocked = false;         // it never will

  // ---- what takes it
  bool letterInWater = false;
  bool letterIsPartOfGoo = false;
  bool scaleLetter = false;  // it shrinks, by scaleSpeed a second
  float scaleSpeed = 0;
  bool letterDestroyed = false;

  // ---- recoveries, from 0 to 1: of gravity and drag after a throw, and of standing upright
  float physcisLerpIndex = 1, rotationLerpIndex = 1;
  float startRotation = 0;
};

// What a letter is, and where it comes back. The next one takes all of it over.
struct LetterOrigin {
  Loaded<Template> prefab;            // its segment's own; none: a plain letter
  vec3 place{0};                      // some height is added to it
  Ref<Transform> home;                // that it belongs to: its segment, or a trap
  bool thisLifeOnly = false;          // it goes with the hero
  Event<LetterBehaviour&> comesBack;  // whoever keeps it is handed the next one

  BOOST_DESCRIBE_CLASS(LetterOrigin, (), (thisLifeOnly), (), ())
};

class LetterBehaviour : public Component, public LetterState, public Rider {
 public:
  // ---- set by the template
  Loaded<Template> strapParticles, inkplosionParticles;
  Ref<Object> letterSprite;      // by default the child "letter_sprite"
  bool hangingLetter = false;    // it hangs on a rope and sways
  bool loose = false;            // nobody stands on it for long
  vec2 halfscale{0}, center{0};  // half its size, and where its middle is
  LetterOrigin origin;

  // ---- its parts
  Ref<Letter> letterScript;
  Ref<Body> thisRigisbody2D;  // none while the hero carries it
  Ref<Animator> myAnimator;
  Ref<OriginalValues> originalValues;
  Ref<Transform> originalParent;               // the letter object that it belongs to
  std::vector<Ref<AudioSource>> audiosources;  // 0 slides, 1 plays all else
  Ref<PressWallsCheck> pressWallsCheckScript;
  Ref<UseMachine> useMachineScript;  // the dispenser that made it, if any

  // Prepares it, and remembers its place, corrected by some height, as the one where it will come
  // back. Whoever makes a letter and can't wait for its start calls this at once.
  void Setup();

  // ---- who holds it, and for how long: letter_states.cpp
  Hold still;                    // it stands; he may still take it
  Hold taken;                    // it stands, and words, board, hero and gorge leave it alone
  Hold passable;                 // nothing meets it
  Hold ignoreAllUpdates;         // it does nothing by itself
  Hold keepOriginalParent;       // it rides with nobody
  void Take(const Asker& who);   // it is taken, passable and idle: he moves it
  void LetGo(const Asker& who);  // of all that he holds of it
  void Settle();                 // at once, and not only with its next frame
  void MakeKinematic() { still = true, Settle(); }
  void MakeDynamic() { still = false, Settle(); }  // unless somebody else holds it
  void ComeLoose();                                // a word has it, and its template lets go
  void EnablePhysics();                            // the board has laid it down
  void enableColliders(bool condition) { passable = !condition; }
  void CollidersEnabled(bool condition) { enableColliders(condition), Settle(); }
  void letterIsPartOfLie(bool condition) { taken = passable = condition; }

  // ---- with whom it rides, and how it gets on: letter_body.cpp
  void ParentTo(Ref<Transform> parent);      // with him, until he lets go of it
  void keepAlienParenthood(bool condition);  // with whom it rides now, whatever lies below it
  void ParentToMovingGround(Ref<Transform> movingGroundParent, bool reTagLetterO);
  void ParentToOriginalParent(bool keepOriginalParenthood);  // with nobody, and whether for good
  void ResetMovingGroundParenting();                         // with nobody, whoever has taken it
  void GetOff() override;
  bool WallHit(int direction) const;  // 1: on its right, -1: on its left
  void BrakeLetter(float thisBrakeSpeed);
  void ReconfigureLetterO();  // it stands upright, and falls like all others
  void AsignOriginalGravityScale();
  void SetupHorizontalConstrain();  // it keeps its x from now on
  void SwitchToOneCollider();       // a plain box in place of all that it has
  void LerpToDefinedPosition(Ref<Transform> target, float speed);

  // ---- who carries, throws and kicks it: letter_moves.cpp
  // Hangs the letter on an arm. Its bearer moves `originalParent`, the letter object; he looks to
  // the right (1) or to the left (-1). False when it can't be had, because it dies or somebody
  // carries it already.
  bool Lift(Ref<Transform> arm, int direction);
  // The one above his head, if it reaches into this place. It has no body, so no zone feels it.
  static Ref<LetterBehaviour> HeldUpInto(const Bounds& place);
  // It leaves the arm with this velocity, which is meant for a throw to the right. For a moment
  // nothing meets it, unless there is a wall ahead.
  void Release(vec2 velocity, int direction);
  void BecomeSolid();                          // before that moment is over, or even on the arm
  void ThrowLetterRight() { ThrowLetter(1); }  // out of the picture, with its whole word
  void ThrowLetterLeft() { ThrowLetter(-1); }
  void KickOutOfScreen(int direction);
  void ApplyGasForce(vec2 force);
  Ref<Rope> GetRopeIfLetterIsAttachedToOne() const;
  void DetachFromRope(Ref<Rope> ropeScript);

  // ---- whom it meets, and who has it: letter_states.cpp
  void ActivateWcCollider(bool condition);  // the one that carries him over the gaps in a word
  void ChangeWcColliderLayer(int layerIndex);
  void IgnoreHero();
  void SwitchToFixedground();
  void PutLetterInScramblerPosition();
  void DeactivateLetter();  // a Lie has swallowed it
  void SetBuildingLieFailed(bool value) { lie_failed_ = value; }
  void SetShouldBePartOfLie(bool value) { meant_for_lie_ = value; }
  bool GetBuildingLieFailed() const { return lie_failed_ && meant_for_lie_; }

  // ---- its looks
  bool fearEffect = false;  // it shows the hero's fear
  Ref<Animator> GetAnimator();
  void EnableAnimator(bool condition);
  void GoToFearEffect(bool condition);
  void GoToTelePort(bool condition);
  void GoToSpawnsor();
  void GoToLeapOfFaith();
  void GoToLeapOfFaithIdLe();
  void GoToFadeOutDelayed(float seconds);
  Routine EnableLetterSprite(bool condition, float waitTime);
  void Lean(float degrees) const;  // late in each frame: its clips don't know of it
  void ActivateGroundCollisions() { now_.landings_sound = true; }  // and its sounds

  // ---- how it ends, and comes back: letter_death.cpp
  // The kind of a destruction is a trigger of the letter's animator, such as "smash"; it is fired
  // at once, or after some seconds.
  bool doNotRespawn = false;  // its next destruction is the last one
  void DestroyLetter(float waitTime, const std::string& destroyType, float animationAfter = 0);
  void DestroyLetterAfter(float waitTime, const std::string& destroyType,
                          float animationAfter = 0);  // it stays in sight until then
  void PressDestroy();
  void Disolve();
  static float DynamicRespawnTime();
  void ReSpawnPosition(vec3 myPosition) { origin.place = myPosition; }
  std::optional<vec3> PlaceOnBoard() const;
  vec3 PlaceBesideOthers(vec3 home) const;  // or there, if none lies there by now
  void ComeDownPastHim();                   // or it would lie on his head
  bool HeStandsThere() const;               // within it, until he steps aside
  void ResetSonars();                       // its lights go out
  void ResetRespawn();                      // for the end of the clip in which it comes back
  void InstantiateStrapParticles();

  void Create() override;
  void Start() override;
  void Step() override;
  void Frame() override;
  void TriggerEnter(Collider& other) override;
  void TriggerStay(Collider& other) override;
  void ContactBegin(const Contact& contact) override;

 private:
  Routine ChangeSortingLayer(std::string layerName, int sortingOrder, float waitTime);
  Routine EnablePhysicsInSeconds(float seconds);
  bool is_o() const;
  bool is_falling_s() const;  // of a trap

  // ---- letter_body.cpp
  bool pivotIsOnGround = false;     // it is placed by its foot, not by its middle
  bool defineSizeManually = false;  // by halfscale and center, not by its collider
  void FindParts();
  void FindSize();
  void FindVoice();
  void FindWorld();
  vec2 bottom_point() const;
  void StandOnGround();
  void FindGround();
  int SlipsOffEdge() const;
  void PutLetterOnGround();
  void ClampDistanceToGround();
  void CheckIfGroundMoves();
  void WakeOnIce();
  void ChangePhysicsAccordingToGround();
  void PushOverEdge();
  void RecoverPhysics();
  void RecoverRotation();
  void Glide();

  // ---- letter_death.cpp
  void InstantiateInkplosionParticles();
  void Die(float waitTime, const std::string& destroyType);
  void BeginDestruction(const std::string& destroyType, float animationAfter);
  void ResetConnectedScripts();
  void SwitchOffWord();
  Routine FireTrigger(std::string trigger, float seconds);
  Routine Park(float seconds);
  Routine Respawn(float seconds);
  void Replace();
  Routine LetHimStepAside();
  void LeaveItsThing();
  void FallWithRope();
  Routine DropRope(Ref<Rope> rope);

  // ---- letter_sounds.cpp
  void HearGround();
  void Land(const Contact& contact);
  void Touch(const Collider& other);
  void LoadSlidingClip();
  void PlayRespawnSound();
  void PlayDestructionSound();
  void PlayDeathSound();

  // ---- letter_moves.cpp
  void LeaveArm();
  Routine FlyClear();
  bool IsInCeiling() const;
  void ThrowLetter(int direction);
  void CheckThrowSides();
  void Shrink();
  Routine Kick(int direction);
  Routine Sway();

  Ref<World> world_;
  Ref<WordCraft> word_craft_;
  Ref<LevelBoundaries> boundaries_;
  Ref<BoxCollider> wc_collider_;  // carries the hero over the gaps in a word
  bool set_up_ = false;
  bool held_by_template_ = false;  // until a word has it
  bool respawned_ = false;         // and still on its way in
  bool lie_failed_ = false, meant_for_lie_ = false;
  bool on_arm_ = false;
  Running flying_clear_;  // after a throw

  // The letter's own part of what begins anew.
  struct {
    bool placed_on_ground = false;  // since it landed
    float push_time = 0;
    bool braking = false;
    float brake_speed = 0;
    bool held_in_x = false;
    float held_x = 0;
    bool one_collider = false;

    bool gliding = false;
    vec3 glide_start{0};
    Ref<Transform> glide_target;
    float glide_speed = 0, glide_index = 0;

    bool landings_sound = false;  // not while a scene settles
    bool landing_sounded = true;
    float falling_velocity = 0;  // the lowest since it last landed
    double landing_time = 0;
    float speed = 0;  // to the right, before it ran into anything
    double touch_time = 0;
  } now_;

  BOOST_DESCRIBE_CLASS(LetterBehaviour, (Component),
                       (strapParticles, inkplosionParticles, letterSprite, hangingLetter,
                        pivotIsOnGround, defineSizeManually, halfscale, center, origin,
                        enableColliders, CollidersEnabled, letterIsPartOfLie, keepAlienParenthood,
                        doNotRespawn, MakeKinematic, MakeDynamic, AsignOriginalGravityScale,
                        PutLetterInScramblerPosition, PressDestroy, ResetRespawn,
                        InstantiateStrapParticles, InstantiateInkplosionParticles,
                        ActivateGroundCollisions),
                       (), ())
};
