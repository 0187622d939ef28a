// What the doom does with the things in its way, what a level tells it to do, and its end.
#include "engine/log.h"
#include "engine/physics/physics.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/camera/main_camera.h"
#include "game/environment/level_boundaries.h"
#include "game/foundation/object_switches.h"
#include "game/machines/lever.h"
#include "game/monsters/doom_monster.h"
#include "game/play/world.h"
#include "game/weather/lightning.h"
#include "game/words/letter_behaviour.h"
#include "game/world/falling_stones.h"

namespace {

constexpr float kLeverReturns = 2;  // seconds until it can be pulled again
constexpr float kInactiveLeverReturns = 1;

constexpr float kHitShake = 0.02f;           // how strongly the picture shakes,
constexpr float kHitShakeEnds = 0.0005f;     // and how much less each frame
constexpr float kShieldRises = 1.5f;         // seconds
constexpr float kRisesBright = 4;            // how strong its lightning is,
constexpr float kHitBright = 3;              // and when it is hit
constexpr float kFlashFades = 0.1f;          // of that, each step
constexpr int kStrikes = 3;                  // the next one brings the stones down
constexpr int kDustFrom[] = {8, 9, 11, 24};  // places among the stones

constexpr float kPeers = 1.2f;     // seconds before it turns to where nobody is,
constexpr float kStartled = 0.3f;  // and to whoever is behind it
constexpr float kFolds = 0.14f;    // seconds until it is as thin as paper, and back
constexpr float kThinnest = 0.1f;  // of its width

constexpr float kDeadlyDepth = 3;  // units: a lower step it survives
constexpr float kFalls = -5;       // units a second: until then it stumbles on
constexpr float kLies = -0.5f;     // units a second: slower, it has come to lie
constexpr float kCrashShake = 0.06f;

constexpr float kFollowsStone = 10;   // of the way to its middle, a second
constexpr float kInkComes = 0.5f;     // seconds after the stone
constexpr float kIsGone = 2;          // seconds
constexpr vec3 kParking{0, -100, 0};  // where nobody meets it

}  // namespace

// ---- what lies in its way ------------------------------------------------------------------

void DoomMonster::TriggerEnter(Collider& other) {
  if (smashMonster) return;
  const std::string& tag = other.object().tag();
  if (Ref<Lever> lever = other.object().Get<Lever>())
    lever->passable.By(Seconds(tag == "letter" ? kLeverReturns : kInactiveLeverReturns));
  else if (tag == "letter") KickLetter(other.object());
  else if (tag == "monster_reaction")
    if (Ref<MonsterReactionSwitch> reaction = other.object().Get<MonsterReactionSwitch>())
      SwitchDoomReaction(*reaction);
}

void DoomMonster::KickLetter(Object& letter) {
  Ref<LetterBehaviour> body = letter.Get<LetterBehaviour>();
  if (!body || !IsOnItsFeet() || !Reaches(letter.transform().position())) return;
  if (direction < 0) body->ThrowLetterLeft();
  else body->ThrowLetterRight();
}

// Stone stops its feet, too, and so do the bars of a cage.
bool DoomMonster::Reaches(vec2 letter) const {
  vec2 way{letter.x - transform().position().x, 0};
  vec2 from{transform().position().x, letter.y};
  RayHit hit = Physics::Ray(from, way, std::abs(way.x), World::staticJustGround);
  return !hit || hit.collider->object().tag() != "stone";
}

// ---- what switches tell it -----------------------------------------------------------------

const Register<MonsterReactionSwitch::MonsterReaction> DoomMonster::reactions{
    {"Flip", {.doom = &DoomMonster::TurnBack}},
    {"Doom_Jumpaway", {.doom = &DoomMonster::JumpAway}},
    {"Doom_Fall", {.doom = &DoomMonster::BeginToFall}},
    {"Doom_BreakWall_Reaction", {.doom = &DoomMonster::BreakThrough}},
    {"Doom_MuseShield", {.doom = &DoomMonster::AttackMuse, .brings = true}},
    {"Doom_Boss_Reactions", {.doom = &DoomMonster::MeetHeroInTheFight, .one_way = true}},
    {"Doom_Ram_Reaction", {.doom = &DoomMonster::Ram, .one_way = true}},
    {"Doom_Agro_Reaction", {.doom = &DoomMonster::Ram, .one_way = true, .rages = true}},
};

void DoomMonster::SwitchDoomReaction(const MonsterReactionSwitch& place) {
  if (stopWalking) return;
  told_ = &place;
  if (auto does = place.monsterReaction->doom) (this->*does)();
}

void DoomMonster::Hold() {
  stopWalking = true;
  lookAtHero = false;
  StopWalking();
  turning_.Stop();
  animator->transform().SetLocalScale(vec3(1));
}

void DoomMonster::TurnBack() {
  if (!turning_) turning_ = Run(TurnRound(false));
}

// Once there is nobody to be seen. So no door is besieged for ever. Its clip lets it go on a little
// later, unless somebody is behind it.
Routine DoomMonster::TurnRound(bool startled) {
  auto has_lost_him = [this] { return !attacking; };
  do {
    co_await Until(has_lost_him);
    StopWalking();
    co_await Seconds(startled ? kStartled : kPeers);
  } while (attacking);
  // Like a sheet of paper.
  Ref<Transform> figure = animator->transform();
  for (float width = 1; width > kThinnest; width -= Time::delta() / kFolds) {
    figure->SetLocalScale(vec3(width, 1, 1));
    co_await NextFrame();
  }
  direction = -direction;
  Flip(static_cast<float>(-direction));
  for (float width = kThinnest; width < 1; width += Time::delta() / kFolds) {
    figure->SetLocalScale(vec3(width, 1, 1));
    co_await NextFrame();
  }
  figure->SetLocalScale(vec3(1));
  if (startled) GoToWalk();
}

void DoomMonster::JumpAway() {
  Hold();
  jumpAway = true;
  LoseHim();
  animator->SetTrigger("jump_away");
  body_->StandStill();
  myClasses::ColliderManager::EnableAll2DColliders(object(), false);
}

// ---- somebody holds a shield before the hero, and above them hang stones

void DoomMonster::AttackMuse() {
  Hold();
  Log::Game("Instantiating Muse");
  muse = World::MakeForThisLife(told_->instantiationObjects.at(0),
                                told_->instantiationPositions.at(0)->position());
  ShieldLightning(kRisesBright, kShieldRises);
  Log::Game("Monster attacks Muse");
  animator->SetBool("attack_muse", true);
  if (Ref<Object> stones = FindTagged("falling_stones")) {
    triggerScript = stones->Child(0)->Get<FallingStones>();
    stones->SetTag("Untagged");
  }
  body_->StandStill();
}

void DoomMonster::HitMuseShield() {
  if (Ref<Animator> shield = muse ? muse->GetBelow<Animator>() : nullptr)
    shield->SetTrigger("shield_hit");
  ShieldLightning(kHitBright, 0);
  MainCamera::ShakeCamera(kHitShake, kHitShakeEnds);
  StrikeRocks();
}

void DoomMonster::ShieldLightning(float intensity, float wait) const {
  Log::Game("Shield Lightning");
  if (Ref<Strikes> shield = muse ? muse->GetBelow<Strikes>() : nullptr)
    shield->StartLightning(wait, intensity, kFlashFades);
}

void DoomMonster::StrikeRocks() {
  if (!triggerScript) return;
  std::vector<vec3> places;
  for (int place : kDustFrom)
    if (Ref<Object> stone = triggerScript->object().Child(place))
      places.push_back(stone->transform().position());
  bool ground_goes = triggerScript->StrikeRocks(kStrikes, "balance", "cinematic_fall",
                                                {"stones_debris", "debris_dust"}, places,
                                                SortingLayer("Foreground_Assets"), 1);
  if (ground_goes) body_->kinematic = false;
}

// ---- walls

// It bursts into the picture, always from the left.
void DoomMonster::BreakThrough() {
  direction = 1;
  Flip(-1);
  walkAfterLanding = knockoutHero = true;
  animator->SetBool("normal", true);
  animator->SetTrigger("walk");
  body_->kinematic = false;
  BreakWall(true);
}

bool DoomMonster::Approaches(const MonsterReactionSwitch& reaction) const {
  float way = reaction.TriggerPositionX() - transform().position().x;
  return direction > 0 ? reaction.TriggerIsOnRight() && way > 0
                       : reaction.TriggerIsOnLeft() && way < 0;
}

void DoomMonster::Ram() {
  if (told_ == rammed_ || !Approaches(*told_)) return;
  rammed_ = told_;
  BreakWall(false);
}

// Either it comes through at once, or it rams the wall until something ends it.
void DoomMonster::BreakWall(bool comes_through) {
  Hold();
  doomMonsterActive = false;
  if (fallingCollider) fallingCollider->SetActive(true);
  animator->SetBool("idleAfterRam", comes_through);
  animator->SetInt("breakWallAnimation", 0);
  animator->SetTrigger("breakWall");
}

// No blow is like the one before, unless it is beside itself.
void DoomMonster::ChangeBreakWallAnimationIndex() {
  bool first = mLastAnimationBreakWall == kNoBlow;
  int blow = first ? Random::Int(0, kNoBlow) : 1 - mLastAnimationBreakWall;
  if (told_ && told_->monsterReaction->rages) blow = 1;
  mLastAnimationBreakWall = blow;
  animator->SetInt("breakWallAnimation", blow);
}

void DoomMonster::Charge(float speed) {
  charge_ = speed;
  if (speed == 0) body_->velocity.x = 0;
}

void DoomMonster::EndDoomJump() {
  if (smashMonster) return;
  charge_ = 0;
  doomIsFalling = stopWalking = doomFallingIn = false;
  if (fallingCollider) fallingCollider->SetActive(false);
  animator->ResetTrigger("breakWall");
  animator->SetInt("breakWallAnimation", -1);
  doomMonsterActive = lookAtHero = true;
}

// ---- its end -------------------------------------------------------------------------------

// It stumbles on until there is no ground any more.
void DoomMonster::BeginToFall() {
  Hold();
  LoseHim();
  falls_to_death_ = true;
  fell_from_ = transform().position().y;
  animator->SetTrigger("death_fall");
  body_->kinematic = false;
  body_->drag = 0;
}

void DoomMonster::Fall() {
  float depth = fell_from_ - transform().position().y;
  if (depth < kDeadlyDepth) {
    if (body_->velocity.y > kFalls) body_->velocity.x = walkSpeed * static_cast<float>(direction);
  } else if (body_->velocity.y > kLies) {
    MainCamera::ShakeCamera(kCrashShake);
    Die();
  } else if (Ref<LevelBoundaries> level = LevelBoundaries::Here();
             level && level->IsOutside(transform())) {
    object().SetActive(false);
  }
}

// Nothing hits it in the air.
void DoomMonster::SmashMonster(Ref<Transform> stone) {
  if (smashMonster || !IsOnItsFeet()) return;
  lerpToTransform = stone;
  Die();
  CallIn(kInkComes, &DoomMonster::InstantiateDoomJuice);
  CallIn(kIsGone, &DoomMonster::RepositionMonster);
  // What it kept shut is open.
  for (const Ref<Object>& sleeper : FindAllTagged("inactive_trigger")) {
    sleeper->SetTag("Untagged");
    if (Ref<Collider> trigger = sleeper->Get<Collider>()) trigger->SetEnabled(true);
  }
}

void DoomMonster::Die() {
  Hold();
  LoseHim();
  smashMonster = true;
  doomFallingIn = doomIsFalling = falls_to_death_ = false;
  charge_ = 0;
  animator->SetTrigger("smash");
  if (Ref<InkularityCheck> taste = object().Get<InkularityCheck>())
    taste->SetInkularityPossible(false);
  body_->StandStill();
  myClasses::ColliderManager::EnableAll2DColliders(object(), false);
}

void DoomMonster::FollowStone() {
  if (!lerpToTransform) return;
  vec3 place = transform().position();
  place.x = Lerp(place.x, lerpToTransform->position().x, kFollowsStone * Time::delta());
  transform().SetPosition(place);
}

void DoomMonster::InstantiateDoomJuice() {
  float x = lerpToTransform ? lerpToTransform->position().x : transform().position().x;
  remains_ = World::MakeForThisLife(doomJuice, {x, transform().position().y, 0});
  if (remains_) remains_->SetParent(object().parent());
}

// Its letters stay where they fell.
void DoomMonster::RepositionMonster() {
  if (remains_) animator->object().SetParent(remains_);
  lerpToTransform = nullptr;
  transform().SetPosition(kParking);
}
