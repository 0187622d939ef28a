#include "game/monsters/doom_monster.h"

#include "engine/random.h"
#include "engine/time/time.h"
#include "game/camera/main_camera.h"
#include "game/environment/danger.h"
#include "game/foundation/object_switches.h"
#include "game/foundation/rays.h"
#include "game/hero/hero_controller.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/words/word_monster.h"

COMPONENTS(DoomMonster);

namespace {

// Whom it falls on, or steps on.
bool Falls(const Object& doom) {
  Ref<DoomMonster> monster = doom.Get<DoomMonster>();
  return monster && monster->doomIsFalling;
}
void StandStill(Hero&, Object& foot) {
  if (Ref<DoomMonster> doom = foot.GetAbove<DoomMonster>()) doom->makeKinematicWhenGrounded = true;
}
const Death kUnderfoot{.animation = "trap_death", .body = Death::Sinks, .also = StandStill};
const Register<Death> deaths{
    {"doom_death_trigger", kUnderfoot},
    {"DoomFallingCollider", kUnderfoot},
    {"monster",
     {.animation = "trap_death", .body = Death::Sinks, .kills = Falls, .also = StandStill}},
};

const Register<WordMonster> word{{"doom",
                                  {.figure = "monsters/doom_build_up",
                                   .letter = 1,
                                   .aside = 1,
                                   .above = -1,
                                   .looks_at_hero = true}}};

constexpr float kFallsAfter = 0.5f;  // seconds
constexpr float kCreep = 1;          // units a second, until gravity takes it

constexpr float kHip = 6.5f;            // units above its soles: from there it feels the ground
constexpr float kHalfWidth = 1.65f;     // units, of its feet
constexpr float kGroundReach = 9;       // units down from its hip
constexpr float kLandingShake = 0.05f;  // how strongly the picture shakes
constexpr float kDrops = -12;  // units a second: no step is so high, it has gone over an edge

constexpr float kSight = 100;              // units
constexpr float kBack = 3;                 // units from its middle
constexpr vec2 kHeroMiddle{0.001f, 0.5f};  // what it looks at; the first in its direction
constexpr float kOtherDoom = 8.5f;         // units: it stops so far from another one;
constexpr float kOtherDoomNear = 7.5f;     // units: and so far, if its doomIndex is
constexpr int kComesNearer = 2;            // this

constexpr float kRoarBreath = 0.4f;   // seconds that it draws breath: so long he can land and live
constexpr float kBreathDraws = 0.4f;  // seconds until it has drawn him to its jaws
constexpr float kBite = 0.2f;         // units before its jaws, or behind them
constexpr float kBiteReach = 6;       // units: whoever stands higher, or so far below, is safe
constexpr int kWaysToEat = 2;
constexpr float kKeepsAway = 4.5f;  // units: nobody runs into it
constexpr float kHungry = 10;       // units: its mouth opens a second before it shuts

constexpr float kSwallowed = 1;  // seconds until nothing is left

constexpr float kFeels = 5;           // units: so near its back it knows him, if it can't go on
constexpr float kStands = 0.5f;       // units a second: slower than that it doesn't walk
constexpr float kScratchesAfter = 7;  // seconds, at least
constexpr float kScratchesAtLatest = 10;

bool IsFirmGround(const std::string& tag) {
  return tag == "ground" || tag == "ice" || tag == "letter";
}

}  // namespace

// ---- coming into play ----------------------------------------------------------------------

void DoomMonster::Create() {
  body_ = object().Get<Body>();
  if (fallingCollider) fallingCollider->SetActive(false);
  if (afterGarmrBuildUpDoom) ActivateInstantly();
}

void DoomMonster::Start() {
  body_->gravityScale = activateInstantly ? kNormalGravity : kFallingGravity;
  doomIsFalling = !activateInstantly;
}

void DoomMonster::Activate() {
  doomMonsterActive = true;
  CallIn(kFallsAfter, &DoomMonster::DoomFallingIn);
}

void DoomMonster::ActivateInstantly() {
  activateInstantly = doomMonsterActive = lookAtHero = true;
  doomFallingIn = false;
  direction = 1;
  Flip(-1);
  body_->StandStill();
  animator->SetBool("normal", true);
}

void DoomMonster::InstantiationFlip() { Flip(-1); }

void DoomMonster::DefineDirection(const Transform& target) {
  direction = target.position().x < transform().position().x ? -1 : 1;
  Flip(static_cast<float>(-direction));  // it was drawn looking to the left
}

void DoomMonster::ForceWalk() {
  animator->SetTrigger("walk");
  blowStarted = false;
  walk = true;
}

// ---- one frame -----------------------------------------------------------------------------

void DoomMonster::Frame() {
  if (Menu::IsOpen()) return;
  if (!HeroController::heroDied) mKillingHero = false;
  else if (!mKillingHero) GoToIdle();
  Ref<HeroController> hero = HeroController::Instance();
  if (hero) {
    if (doomMonsterActive) CheckDistance(*hero);
    else hero->KeepOff(*this, 0);
    if (jumpAway && myFenrirFight) ComeBackWhenHeIsAbove(*hero);
  }
  if (smashMonster) return FollowStone();
  if (doomFallingIn) return FallIn(hero);
  if (lookAtHero) {
    LookForHero(hero);
    if (hero && !myFenrirFight) ListenForHero(*hero);
    GoOnWhenTheWayIsFree();
    ShowGait();
    if (walk && !HeroController::heroDied) {
      body_->kinematic = false;
      body_->velocity.x = walkSpeed * static_cast<float>(direction);
    }
  }
  if (charge_ > 0) body_->velocity.x = charge_ * static_cast<float>(direction);
}

void DoomMonster::CheckDistance(HeroController& hero) {
  bool seen = lookAtObjectTag == "Player";
  vec2 way = hero.transform().position() - transform().position();
  float distance = glm::length(way);
  bool near = seen && distance < kKeepsAway;
  he_is_near_ = seen && attacking && distance < kHungry;
  hero.KeepOff(*this, near ? (way.x < 0 ? 1 : -1) : 0);
  if (HeroController::heroDied) return;
  bool on_its_head = hero.heroIsgrounded && hero.groundTransform == transform();
  if (on_its_head && !stopWalking && !std::exchange(blowStarted, true)) Run(Roar());
  if (!seen || !attacking) return;

  bool stands = IsFirmGround(hero.groundTag);
  vec2 to_jaws = hero.transform().position() - cinematicHero->position();
  if ((!hero.heroIsgrounded || !stands) && distance < roarDistance && !blowStarted) {
    blowStarted = true;
    Run(Roar());
  } else if (stands && std::abs(to_jaws.x) < kBite && std::abs(to_jaws.y) < kBiteReach) {
    DestroyHero(hero);
  }
}

void DoomMonster::FallIn(const Ref<HeroController>& hero) {
  if (direction == 0 && hero) DefineDirection(hero->transform());
  else if (direction == 0) direction = -1;
  Flip(static_cast<float>(-direction));
  if (doomTouchedGround) return;
  body_->kinematic = false;
  transform().Translate({0, -kCreep * Time::delta()});
}

// It comes so fast that it would be in the ground before anything could stop it.
void DoomMonster::Step() {
  if (falls_to_death_) return Fall();
  if (IsOnItsFeet()) return WatchItsStep();
  if (!doomFallingIn) return;
  RayHit ground = myClasses::Rays::GroundCheck(vec2(transform().position()) + vec2(0, kHip),
                                               kHalfWidth, kGroundReach, World::staticGroundLayer);
  if (!ground) return;
  Land(ground.point);
}

void DoomMonster::WatchItsStep() {
  bool drops = body_->velocity.y < kDrops;
  if (!std::exchange(doomIsFalling, drops) || drops) return;
  MainCamera::ShakeCamera(kLandingShake);
  if (Ref<Audio> voice = animator->object().Get<Audio>()) voice->Sound("land");
}

// Its feet may hang over an edge: what counts is the ground below its middle, if there is any.
void DoomMonster::Land(vec2 ground) {
  vec2 place(transform().position());
  if (RayHit below =
          Physics::Ray(place + vec2(0, kHip), {0, -1}, kGroundReach, World::staticGroundLayer))
    ground = below.point;
  transform().SetPosition({place.x, ground.y, 0});
  doomTouchedGround = true;
  doomIsFalling = false;
  body_->velocity = vec2(0);
  body_->gravityScale = kNormalGravity;
  if (makeKinematicWhenGrounded) body_->StandStill();
  MainCamera::ShakeCamera(kLandingShake);
  animator->SetTrigger("doom_landing");
}

// Where there is nobody it looks ahead.
void DoomMonster::LookForHero(const Ref<HeroController>& hero) {
  for (const Ref<Collider>& trigger : triggers) trigger->SetEnabled(false);
  vec2 from(eyes->position()), to = from + vec2(direction, 0);
  if (hero) to = vec2(hero->transform().position()) + kHeroMiddle * vec2(direction, 1);
  RayHit seen = Physics::Ray(from, to - from, kSight, lookAtLayerMask);
  for (const Ref<Collider>& trigger : triggers) trigger->SetEnabled(true);
  if (!seen) return;

  const Object& thing = seen.collider->object();
  bool behind_it = seen.collider->body() == body_;
  lookAtObjectTag = behind_it ? "" : thing.tag();
  if (lookAtObjectTag == "Player") {
    AttackHero();
  } else if (lookAtObjectTag == "monster" && !myFenrirFight) {
    MeetMonster(thing);
  } else if (lookAtObjectTag == "stone" && attacking) {
    GoToIdle();
  }
}

// Whoever has got over it is heard once he has come down, unless something stands between them. So
// is he who comes up to its back while something stops it.
void DoomMonster::ListenForHero(const HeroController& hero) {
  if (!hero.heroIsgrounded || hero.groundTransform == transform()) return;
  vec2 he = vec2(hero.transform().position()) + kHeroMiddle, here = transform().position();
  int side = he.x < here.x ? -1 : 1;
  if (std::exchange(his_side_, side) == -side) got_past_ = true;
  bool is_stuck = walk && !animator->GetBool("walking");
  got_past_ |= is_stuck && std::abs(he.x - here.x) < kFeels;
  got_past_ &= side != direction;
  if (!got_past_ || turning_) return;
  vec2 back{here.x + kBack * static_cast<float>(side), eyes->position().y};
  RayHit heard = Physics::Ray(back, he - back, kSight, lookAtLayerMask);
  if (!heard || heard.collider->object().tag() != "Player") return;
  attacking = false;
  turning_ = Run(TurnRound(true));
}

// They don't push each other: it waits until the other one has gone on, or is no more.
void DoomMonster::MeetMonster(const Object& other) {
  if (!walk || !IsNear(other, 0)) return;
  StopWalking();
  Ref<DoomMonster> doom = other.GetAbove<DoomMonster>();
  in_its_way_ = doom ? &doom->object() : &other;
  stopWalking = doom && doom->stopWalking;
  animator->SetBool(stopWalking ? "agro_idles" : "doom_to_doom_walk_reaction", true);
}

void DoomMonster::GoOnWhenTheWayIsFree() {
  if (walk || (in_its_way_ && in_its_way_->active() && IsNear(*in_its_way_, 1))) return;
  for (const char* wait : {"agro_idles", "doom_to_doom_walk_reaction"}) {
    if (!animator->GetBool(wait)) continue;
    animator->SetBool(wait, false);
    stopWalking = false;
  }
}

bool DoomMonster::IsNear(const Object& other, float more) const {
  float nearest = doomIndex == kComesNearer ? kOtherDoomNear : kOtherDoom;
  return glm::distance(other.transform().position(), transform().position()) < nearest + more;
}

// Whatever stands in its way also stops its legs.
void DoomMonster::ShowGait() {
  animator->SetBool("walking", walk && std::abs(body_->velocity.x) > kStands);
  if (!HeroController::heroDied) animator->SetBool("hunting", attacking);
  animator->SetBool("hungry", walk && he_is_near_ && !HeroController::heroDied);
}

// ---- for its clips -------------------------------------------------------------------------

void DoomMonster::ActivateLookAtHero() {
  doomFallingIn = false;
  lookAtHero = true;
  if (!scratching_) scratching_ = Run(Scratch());
}

void DoomMonster::AttackHero() { attacking = !HeroController::heroDied; }

Routine DoomMonster::Scratch() {
  for (;;) {
    co_await Seconds(Whim::Real(kScratchesAfter, kScratchesAtLatest));
    bool is_stuck = walk && !animator->GetBool("walking");
    if (!attacking && is_stuck && lookAtObjectTag == "stone") animator->SetTrigger("scratch");
  }
}

void DoomMonster::ActivateWalk() {
  if (HeroController::heroDied || jumpAway) return;
  if (!walkAfterLanding) {
    walkAfterLanding = true;
  } else {
    walk = true;
    blowStarted = false;
  }
}

void DoomMonster::GoToWalk() {
  if (!blowStarted && !stopWalking) walk = true;
}

void DoomMonster::GoToIdle() {
  if (!stopWalking) {
    walk = attacking = false;
    body_->velocity = {0, doomFallingIn ? body_->velocity.y : 0};
  }
}

// He has nothing to fear from it any more.
void DoomMonster::LoseHim() {
  doomMonsterActive = attacking = false;
  animator->SetBool("hunting", false);
}

void DoomMonster::StopWalking() {
  walk = false;
  body_->velocity.x = 0;
}

// ---- his deaths ----------------------------------------------------------------------------

// Whoever hangs at an edge only loses his hold. Anybody else is drawn in with its next breath, and
// eaten as if he had stood there.
Routine DoomMonster::Roar() {
  StopWalking();
  animator->SetTrigger("roar_begin");
  co_await Seconds(kRoarBreath);
  Ref<HeroController> hero = HeroController::Instance();
  if (HeroController::heroDied || !hero || !doomMonsterActive) {
    blowStarted = false;  // who has lost his victim may roar again
    co_return;
  }
  animator->SetTrigger("roar");
  if (hero->HeroIsCliffHanging()) {
    hero->ForceLetGoOffCliff();
  } else if (KillHero(*hero, "doom_death")) {
    hero->blowingHeroAway = true;
    hero->thisRigidBody->StandStill();
    const vec3 from = hero->transform().position();
    for (float way = 0; hero && way < 1; co_await NextFrame()) {
      way = Clamp01(way + Time::delta() / kBreathDraws);
      hero->transform().SetPosition(Lerp(from, cinematicHero->position(), way * way));
    }
    if (hero) Bite(*hero);
  }
}

void DoomMonster::DestroyHero(HeroController& hero) {
  if (KillHero(hero, "idle")) Bite(hero);
}

void DoomMonster::Bite(HeroController& hero) {
  animator->SetInt("destroy_hero_index", Whim::Int(0, kWaysToEat));
  animator->SetTrigger("destroy_hero");
  hero.transform().SetPosition(cinematicHero->position());
}

// Its jaws have shut over him.
void DoomMonster::SwallowHero() {
  Ref<HeroController> hero = HeroController::Instance();
  if (hero && mKillingHero) hero->Run(hero->HideHeroSpritesAtEndFrame(true));
}

// He dies by himself from here on, so another life follows whatever becomes of it.
bool DoomMonster::KillHero(HeroController& hero, const char* deathType) {
  if (Hero::heroDied || World::bossFightWon) return false;
  hero.BeginDeath(object().path());
  hero.Run(hero.KillHero({.deathType = deathType, .forceKill = true}));
  mKillingHero = true;
  hero.Flip(static_cast<float>(-direction));
  GoToIdle();
  body_->StandStill();
  return true;
}

Routine DoomMonster::GoToInkularity(float waitTime, float side) {
  GoToIdle();
  LoseHim();
  Hold();
  animator->SetTrigger("roar_begin");
  co_await Seconds(std::max(waitTime, kRoarBreath));
  animator->SetFloat("inkularity_side", side);
  animator->SetTrigger("inkularity");
  body_->StandStill();
  myClasses::ColliderManager::EnableAll2DColliders(object(), false);
  co_await Seconds(kSwallowed);
  transform().SetPosition(World::inactiveMonstersPosition);
  object().SetActive(false);
}
