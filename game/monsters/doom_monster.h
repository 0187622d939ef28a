// The doom: what the word "doom" turns into. Two o's burn in a D, and an M carries it.
//
// It falls in when somebody wakes it, looks for the hero and walks at him. Who comes to its jaws is
// eaten, who jumps before it is drawn there, and what it can't see it forgets; but it turns round
// to whoever has got over it. Its clips tell it when to look and when to walk (doom_events.cpp),
// switches in the level what else there is to do, and stones end it (doom_reactions.cpp). It also
// takes part in the last fight (doom_fight.cpp).
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "game/monsters/arena.h"
#include "game/monsters/monster.h"
#include "game/monsters/monster_switches.h"

class AudioVolumes;
class FallingStones;
class HeroController;

class DoomMonster : public Monster, public EndFightMonsterInterface {
 public:
  // ---- set by the template
  Ref<Animator> animator;
  Ref<Transform> eyes;                  // from where it looks
  Ref<Transform> cinematicHero;         // where it gets hold of him
  Layers lookAtLayerMask;               // all that it can see
  std::vector<Ref<Collider>> triggers;  // that lie before its eyes
  Ref<Object> fallingCollider;          // kills whoever is between it and the wall that it rams
  Loaded<Template> doomJuice;           // what is left of it
  float walkSpeed = 6;
  bool afterGarmrBuildUpDoom = false;  // it stands there from the beginning

  // ---- how it was placed: see DoomConfiguration
  int doomIndex = 0;              // number 2 lets others come closer
  bool walkAfterLanding = false;  // at once, or after a look around
  bool knockoutHero = false;      // its landing throws him over
  float heroKnockoutReactionTime = 0;
  Ref<Object> triggerObject;  // plays its clip when it lands
  Ref<AudioVolumes> doomAmbientAudio;

  // ---- what others see of it
  int direction = 0;           // -1 left, 1 right; 0: towards him, as soon as it comes
  bool stopWalking = false;    // something holds it
  bool doomIsFalling = false;  // it kills whom it falls on
  bool makeKinematicWhenGrounded = false;
  bool smashMonster = false;  // it is dead
  bool IsKillingHero() const override { return mKillingHero; }
  const char* word() const override { return "doom"; }

  // ---- for who wakes it, makes it, ends it, or swallows it
  void Activate();           // it falls in
  void ActivateInstantly();  // it stands there already
  void InstantiationFlip();
  void DefineDirection(const Transform& target);
  void ForceWalk();
  void SmashMonster(Ref<Transform> stone);
  Routine GoToInkularity(float waitTime, float side) override;  // a Lie runs this

  // ---- for its clips
  void ActivateLookAtHero();
  void AttackHero();  // it has seen him
  Routine Scratch();  // now and then at the stone that hides him
  void GetTriggerObject(const std::string& tag) { triggerObject = FindTagged(tag); }
  void ActivateWalk();  // the second call counts, unless it goes at once
  void GoToWalk();
  void GoToIdle();
  void SwallowHero();
  void HitMuseShield();
  void StrikeRocks();  // that hang above it
  void ChangeBreakWallAnimationIndex();
  void Charge(float speed);  // it runs until it has come through
  void EndDoomJump();        // and looks for him again

  // ---- in the last fight
  void OnSpawned(Arena& fight) override;
  void OnTeleporting() override { doomMonsterActive = false; }
  void GoToTeleporter(Transform& target) override;
  void JumpAwayNotAllowed() { jumpAwayAllowed = false; }  // it howls at who is below
  bool JumpedAway() const { return jumpAway; }

  void Create() override;
  void Start() override;
  void Step() override;
  void Frame() override;
  void TriggerEnter(Collider& other) override;

 private:
  // ---- one frame
  void CheckDistance(HeroController& hero);
  void FallIn(const Ref<HeroController>& hero);
  void LookForHero(const Ref<HeroController>& hero);
  void ListenForHero(const HeroController& hero);
  void MeetMonster(const Object& other);
  void GoOnWhenTheWayIsFree();
  bool IsNear(const Object& other, float more) const;
  void ShowGait();

  // ---- his deaths
  Routine Roar();
  void DestroyHero(HeroController& hero);
  void Bite(HeroController& hero);
  bool KillHero(HeroController& hero, const char* deathType);  // false: he can't die any more

  void Flip(float side) { transform().SetLocalScale(vec3(side, 1, 1)); }
  bool IsOnItsFeet() const { return doomTouchedGround || activateInstantly; }
  void Land(vec2 ground);
  void WatchItsStep();  // it may go over an edge, and fall on somebody
  void LoseHim();
  void StopWalking();

  // ---- what lies in its way
  void KickLetter(Object& letter);
  bool Reaches(vec2 letter) const;

  // ---- what switches tell it
  static const Register<MonsterReactionSwitch::MonsterReaction> reactions;
  void SwitchDoomReaction(const MonsterReactionSwitch& place);
  void Hold();
  void TurnBack();
  Routine TurnRound(bool startled);  // by somebody behind it
  void JumpAway();
  void AttackMuse();
  void ShieldLightning(float intensity, float wait) const;
  void BeginToFall();
  void Fall();
  void BreakThrough();
  void Ram();
  bool Approaches(const MonsterReactionSwitch& reaction) const;
  void BreakWall(bool comes_through);

  // ---- its end
  void Die();
  void FollowStone();
  void InstantiateDoomJuice();
  void RepositionMonster();

  // ---- in the last fight
  void MeetHeroInTheFight();
  Routine Howl();
  bool HeIsBelow() const;
  void ComeBackWhenHeIsAbove(const HeroController& hero);
  void ResetDoomAtPosition(const Transform& target);
  Routine FallInAgain(Ref<Transform> target);

  static constexpr float kNormalGravity = 3;    // of the world's
  static constexpr float kFallingGravity = 60;  // it drops in like a stone
  Ref<Body> body_;
  bool doomMonsterActive = false;  // it may kill
  bool doomFallingIn = false, doomTouchedGround = false, lookAtHero = false;
  bool activateInstantly = false;
  bool walk = false;       // it goes on as long as nothing is in its way
  bool attacking = false;  // it has seen him, and nothing has come between
  bool he_is_near_ = false;
  int his_side_ = 0;  // on which he stood last: -1 left, 1 right
  bool got_past_ = false;
  bool blowStarted = false;  // one roar for each walk
  float roarDistance = 9;
  bool mKillingHero = false;
  Ref<const Object> in_its_way_;  // another monster
  std::string lookAtObjectTag;    // of what it saw last

  Ref<const MonsterReactionSwitch> told_;  // where it was told what to do, last
  Running turning_, scratching_;
  Ref<Object> muse;                  // that it attacks
  Ref<FallingStones> triggerScript;  // above her
  static constexpr int kNoBlow = 2;  // yet; there are two of them
  int mLastAnimationBreakWall = kNoBlow;
  Ref<const MonsterReactionSwitch> rammed_;  // whose wall has fallen
  float charge_ = 0;                         // its speed while it breaks through
  bool falls_to_death_ = false;
  float fell_from_ = 0;
  Ref<Transform> lerpToTransform;  // the stone that hit it
  Ref<Object> remains_;

  Ref<Arena> myFenrirFight;  // none: it is no fight
  Ref<Transform> tube_;      // where it goes then
  bool jumpAway = false, jumpAwayAllowed = true;

  void DoomFallingIn() { doomFallingIn = !doomTouchedGround && !activateInstantly; }
  void DoomMonsterActive() { doomMonsterActive = true; }

  BOOST_DESCRIBE_CLASS(DoomMonster, (Monster),
                       (animator, eyes, cinematicHero, lookAtLayerMask, triggers, fallingCollider,
                        doomJuice, walkSpeed, direction, afterGarmrBuildUpDoom, Activate,
                        ActivateInstantly, InstantiationFlip, ActivateLookAtHero, GoToWalk,
                        GetTriggerObject, JumpAwayNotAllowed),
                       (),
                       (DoomFallingIn, DoomMonsterActive, RepositionMonster, InstantiateDoomJuice))
};
