#include "game/monsters/lie.h"

#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/object_switches.h"
#include "game/foundation/rays.h"
#include "game/hero/hero_controller.h"
#include "game/hints/hint_system.h"
#include "game/monsters/lie_spawner.h"
#include "game/monsters/monster.h"
#include "game/monsters/monster_switches.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

COMPONENTS(Lie);

static const Register<MonsterReactionSwitch::MonsterReaction> stop{{"Stop", {.stops_lies = true}}};

namespace {

constexpr float kBuildUp = 3.3f;        // seconds
constexpr float kSeesHim = 1.9f;        // seconds: from then on it could already run
constexpr float kArms = 0.5f;           // units that his hands reach: he pushes it from there,
constexpr float kKeepsOff = 5;          // and so much faster it goes for each that he is nearer
constexpr float kReactionDistance = 3;  // units: closer he scares it,
constexpr float kSafeDistance = 6;      // and here it calms down
constexpr float kShock = 0.15f;         // seconds before it runs
constexpr float kSpeed = 3;             // units a second; he runs faster,
constexpr float kHurries = 8.5f;        // but not than this, while he is
constexpr float kCrowds = 4;            // so near that both would be one heap of letters,
constexpr float kStride = 0.6f;         // and as high,
constexpr float kDucks = 0.5f;          // and than this while he jumps over it,
constexpr float kJumps = 1;             // units a second: slower, he rides on its back
constexpr float kStuck = 0.3f;          // and slower, it gets no farther
constexpr float kAcceleration = 15;     // units a second, each second
constexpr float kBounce = 8;            // units a second, so that there is room behind it
constexpr float kClimbs = 0.82f;        // units: what is higher is a wall
constexpr float kWallNear = 1.45f;      // units behind its middle: it throws itself off that,
constexpr float kWallInTheWay = 4;      // and isn't even shocked before that
constexpr float kBack = 1.7f;           // units behind its middle, that its l needs,
constexpr float kSidles = 1;            // and units a second, until it has them
constexpr float kSniffs = 4.4f;         // units before a word that it would like it stops,
constexpr float kNose = 0.3f;           // or up to these more: its nose lies on it
constexpr float kPolite = 3.4f;         // so far from him it stays: its nose gets past him,
constexpr float kAfterHim = 6.2f;       // and so far if it only comes along;
constexpr float kPastHim = 2.3f;        // it snaps at what lies so much farther, behind him
constexpr float kEdge = 1.6f;           // units before an edge it stops,
constexpr float kFront = 3;             // and so many before a wall or a row of letters
constexpr float kLeaps = 8;             // units a second, over a lone letter,
constexpr float kHop = 16;              // and upwards,
constexpr float kHops = 0.75f;          // for so many seconds,
constexpr float kHopLands = 6.5f;       // units from where it was
constexpr float kWidth = 0.9f;          // of its circle stands on the ground
constexpr float kFoot = 0.5f;           // units above its soles: from there it feels the ground
constexpr float kGroundReach = 0.8f;    // units down from there
constexpr float kHead = 1.4f;           // units before its middle,
constexpr float kHalfHead = 0.7f;       // and to either side: that may lie on a ledge,
constexpr float kHangs = 0.1f;          // while it falls no faster than this, units a second;
constexpr float kSlipsOff = 3;          // then it slips off, backwards
constexpr float kFallsAtMost = 15;      // units a second: what falls faster
constexpr float kFallsThen = 18;        // falls as fast as this
constexpr float kHopAside = 17;         // units a second, over a word that is laid down

bool IsLoneLetter(const Object& thing) {
  Ref<LetterBehaviour> letter = thing.Get<LetterBehaviour>();
  return letter && !WordCraft::WordOf(*letter->letterScript);
}

}  // namespace

void Lie::Create() {
  body_ = object().Get<Body>();
  animator_ = object().GetBelow<Animator>(Include::Everything);
}

void Lie::Start() {
  voice_ = object().GetBelow<Audio>();
  segment_ = World::segment;
  CheckStartAnimationState();
  VellixAchievement::CreatedLie(Menu::chapterNumber, Menu::segmentNumber);
  // Who has made it asks for something else.
  HintSystem::HearOf("lie", *this, [](const std::string& kind) { return kind == "lie"; });
}

void Lie::CheckStartAnimationState() {
  if (!buildUp) Stand(true);
}

// ---- coming to life ------------------------------------------------------------------------

void Lie::GoToBuildUp() {
  buildUp = true;
  born_ = Time::now();
  animator_->SetBool("buildUp", true);
  CallIn(kBuildUp, &Lie::ResetBuildUp);
}

void Lie::ResetBuildUp() {
  buildUp = false;
  animator_->SetBool("buildUp", false);
  animator_->SetBool("idle", true);
}

// ---- whoever runs into it ------------------------------------------------------------------

void Lie::MindHands() {
  Ref<HeroController> hero = HeroController::Instance();
  pushed_ = hero ? PushOf(*hero) : 0;
  if (!hero) return;
  hero->KeepOff(*this, StandsInHisWay(*hero));
  if (pushed_ != 0) hero->drives.By(*this);
  else hero->drives.LetGo(*this);
}

// Units a second: as he goes, and it stays at arm's length.
float Lie::PushOf(const Hero& hero) const {
  if (!hero.heroIsgrounded || !enableColliders || lieDetected || lieDied) return 0;
  const std::optional<Gap> gap = GapTo(hero);
  if (!gap || gap->width > kArms) return 0;
  const float way = static_cast<float>(gap->way);
  if (hero.heroVelocity.x * way <= 0) return 0;
  return hero.heroVelocity.x + way * kKeepsOff * (kArms - gap->width);
}

// While it eats, letters fly through it, and nothing can push it. Whoever stands in it already, or
// jumps, gets past.
int Lie::StandsInHisWay(const Hero& hero) const {
  if (!hero.heroIsgrounded || !lieDetected || enableColliders) return 0;
  const std::optional<Gap> gap = GapTo(hero);
  return gap && std::abs(gap->width) < kArms ? gap->way : 0;
}

std::optional<Lie::Gap> Lie::GapTo(const Hero& hero) const {
  const Bounds his = hero.bodyCollider->bounds(),
               its = justMonsterSprites->Get<Collider>()->bounds();
  if (his.min.y >= its.max.y || its.min.y >= his.max.y) return std::nullopt;
  if (its.center().x < his.center().x) return Gap{-1, his.min.x - its.max.x};
  return Gap{1, its.min.x - his.max.x};
}

Routine Lie::EnableAllColliders(bool condition, float waitTime, bool rigidBodyIsKinematik) {
  co_await Seconds(waitTime);
  if (!condition || lieDied) co_return;
  enableColliders = true;
  if (rigidBodyIsKinematik) MakeKinematic();
  else body_->kinematic = false;
}

// ---- one step ------------------------------------------------------------------------------

void Lie::Step() {
  RayHit ground =
      myClasses::Rays::GroundCheck(at(0, kFoot), kWidth * object().Get<CircleCollider>()->radius,
                                   kGroundReach, World::staticGroundLayer);
  lieIsGrounded = bool(ground);
  animator_->SetBool("grounded", lieIsGrounded);
  if (enableColliders != colliders_on_) {
    colliders_on_ = enableColliders;
    myClasses::ColliderManager::EnableAll2DColliders(object(), enableColliders);
  }
  if (truth_.growing()) {
    // He may jump down to where it is about to lie.
    if (std::ranges::none_of(truth_.letters(), &ThrownWord::Thrown::down)) FindRoom();
    truth_.Grow();
    if (!truth_.growing()) transform().SetPosition(World::inactiveMonstersPosition);
  }
  if (body_->velocity.y < -kFallsAtMost) body_->velocity.y = -kFallsThen;
}

void Lie::Frame() {
  MindHands();
  if (buildUp && pushed_ != 0 && Time::now() - born_ > kSeesHim) {
    ResetBuildUp();
    shocked = true;
    WalkAway();
  }
  if (buildUp || lieDied) {
    body_->velocity.x = pushed_;
  } else if (!lieDetected) {
    Walk();
    LookForWords();
    MindWhoHears();
  } else if (absorbLie) {
    AbsorbLie();
  } else if (absorbing_for_ > 0) {
    ComeDown();
  }
}

void Lie::Walk() {
  Ref<Hero> hero = World::myHeroController;
  if (forceWalk) {
    Face(forcedWalkDirection > 0 ? -1 : 1);  // it backs away, whoever comes
    actualSpeed = std::clamp(actualSpeed + forcedWalkDirection * Time::delta(), -kSpeed, kSpeed);
    body_->velocity.x = actualSpeed;
    Stand(false);
  } else if (hero) {
    vec2 place = hero->transform().position();
    float ahead = place.x - transform().position().x;
    if (forceWalkWithHeroDistance && (std::abs(ahead) < heroDistanceToForceWalk || ahead > 0)) {
      forceWalkWithHeroDistance = false;
      forceWalk = true;
    } else {
      MindHero(place);
    }
  }
}

void Lie::MindHero(vec2 hero) {
  if (HangsByItsHead()) return void(body_->velocity.x = -kSlipsOff * side());
  if (walkAway) return Flee(hero);
  if (!lieIsGrounded) return;
  if (glm::distance(hero, vec2(transform().position())) >= kReactionDistance) {
    BeAtEase(hero);
  } else if (!std::exchange(shocked, true)) {
    Face(hero.x < transform().position().x ? -1 : 1);
    bool cornered = ObstacleIsInSight(kWallInTheWay);
    if (!cornered) animator_->SetTrigger("shocked");
    CallIn(cornered ? 0 : kShock, &Lie::WalkAway);
  }
}

// On what it was pushed off, or has come down beside.
bool Lie::HangsByItsHead() const {
  return !lieIsGrounded && std::abs(body_->velocity.y) < kHangs &&
         myClasses::Rays::GroundCheck(at(kHead, kClimbs), kHalfHead, kGroundReach,
                                      World::staticGroundLayer);
}

// Not with its l in a wall.
void Lie::BeAtEase(vec2 hero) {
  if (!IsChewing()) {
    PointAtWords();
    TryScraps();
  }
  animator_->SetBool("chewing", IsChewing());
  if (IsChewing()) {
    body_->velocity.x = 0;
    return Stand(true);
  }
  animator_->SetBool("touching", IsTempted(hero));
  animator_->SetBool("below", word_ahead_ > 0 && !tempting_ && !GroundGoesOn(kEdge));
  const bool leaps = Time::now() < leaps_until_, drawn = !leaps && IsDrawn(hero);
  body_->velocity.x = leaps   ? kLeaps * side()
                      : drawn ? (IsTemptedByHisWord() ? trots : kSpeed) * side()
                      : IsWallWithin(-side() * kBack) ? kSidles * side()
                                                      : 0;
  Stand(!drawn && !leaps);
  if (drawn) unheard_for_ = 0;  // it has found somebody to lie to
  if (!drawn || !WhatIsBefore()) return;
  body_->velocity.y = kHop;
  leaps_until_ = Time::now() + kHops;
}

void Lie::Snap() {
  if (!lieDetected && tempting_) CheckWord(*tempting_);
}

// What lay there before him can wait.
bool Lie::IsTemptedByHisWord() const {
  const std::optional<int> word = tempting_ ? WordCraft::WordOf(*tempting_) : std::nullopt;
  return word && WordCraft::Instance()->IsWordCrafted(WordCraft::LooseWord(*word).first);
}

// Its nose lies on the word, or he stands between them.
bool Lie::IsTempted(vec2 hero) const {
  const float him = (hero.x - transform().position().x) * side();
  const bool between = him > 0 && him < word_ahead_;
  return word_ahead_ > 0 && word_ahead_ < kSniffs + kNose + (between ? kPastHim : 0);
}

// To the word before it, unless he is in its way.
bool Lie::IsDrawn(vec2 hero) const {
  const float him = (hero.x - transform().position().x) * side();
  const RayHit in_its_way = WhatIsBefore();
  const float room = !tempting_ ? kAfterHim : in_its_way ? kHopLands + kPolite : kPolite;
  const bool as_high = std::abs(hero.y - transform().position().y) < kReactionDistance;
  if (word_ahead_ <= kSniffs || (as_high && him > 0 && him < room)) return false;
  return (!in_its_way || IsLoneLetter(in_its_way.collider->object())) &&
         GroundGoesOn(in_its_way ? kHopLands : kEdge);
}

bool Lie::GroundGoesOn(float ahead) const {
  return bool(Physics::Ray(at(ahead, kFoot), {0, -1}, kGroundReach, World::staticGroundLayer));
}

// What it could eat is no wall.
RayHit Lie::WhatIsBefore() const {
  const RayHit hit = Physics::Ray(at(0, kClimbs), {side(), 0}, kFront, World::staticGroundLayer);
  return hit && hit.collider->object().GetAbove<Monster>() ? RayHit() : hit;
}

void Lie::WalkAway() {
  walkAway = true;
  Stand(false);
}

void Lie::Flee(vec2 hero) {
  float x = transform().position().x;
  TurnOnTheSpot(hero.x < x ? -1 : 1);
  if (!lieIsGrounded) return;
  const float distance = glm::distance(hero, vec2(transform().position()));
  const bool stuck = !bounce && std::abs(body_->velocity.x) < kStuck;
  if (stuck && distance >= kReactionDistance && UntriedScrap()) return CalmDown();
  if (ObstacleIsInSight(kWallNear)) return Bounce();
  if (bounce) {
    if (bouncingInTheAir) Bounce();
    else body_->velocity.x = 0;
    return;
  }
  float away = hero.x > x ? -kAcceleration : kAcceleration;
  bool crowded =
      std::abs(hero.x - x) < kCrowds && std::abs(hero.y - transform().position().y) < kStride;
  bool jumps = std::abs(hero.x - x) < kCrowds &&
               World::myHeroController->thisRigidBody->velocity.y > kJumps &&
               GroundGoesOn(-kFront);  // or he drives it over the edge
  float fastest = jumps ? kDucks : crowded ? kHurries : kSpeed;
  if (std::abs(actualSpeed) < std::abs(pushed_)) actualSpeed = pushed_;
  actualSpeed = std::clamp(actualSpeed + away * Time::delta(), -fastest, fastest);
  body_->velocity.x = actualSpeed;
  Stand(false);
  if (distance > kSafeDistance) CalmDown();
}

void Lie::CalmDown() {
  walkAway = shocked = false;
  Stand(true);
}

// It throws itself off the wall, back at him.
void Lie::Bounce() {
  if (!std::exchange(bounce, true)) {
    bouncingInTheAir = true;
    actualSpeed = 0;
    animator_->SetTrigger("bounce");
  }
  body_->velocity.x = bouncingInTheAir ? kBounce * side() : 0;
}

void Lie::Stand(bool still) { animator_->SetBool("idle", still); }

float Lie::side() const { return justMonsterSprites->transform().local_scale().x < 0 ? -1 : 1; }
void Lie::Face(float side) {
  if (side != this->side()) justMonsterSprites->transform().SetLocalScale(vec3(side, 1, 1));
}
// Its nose would push back whoever leans on it.
void Lie::TurnOnTheSpot(float side) {
  if (side == this->side()) return;
  const float middle = justMonsterSprites->Get<Collider>()->bounds().center().x;
  Face(side);
  if (pushed_ != 0) transform().Translate({2 * (middle - transform().position().x), 0});
}
vec2 Lie::at(float ahead, float above) const {
  return vec2(transform().position()) + vec2(ahead * side(), above);
}

bool Lie::ObstacleIsInSight(float distance) const { return IsWallWithin(-side() * distance); }
bool Lie::IsWallWithin(float way) const {
  return bool(
      Physics::Ray(at(0, kClimbs), {way < 0 ? -1 : 1, 0}, std::abs(way), World::staticJustGround));
}

// ---- what happens to it --------------------------------------------------------------------

void Lie::TriggerEnter(Collider& other) {
  if (other.object().tag() != "monster_reaction") return;
  Ref<MonsterReactionSwitch> reaction = other.object().Get<MonsterReactionSwitch>();
  if (!reaction || !reaction->monsterReaction->stops_lies) return;
  forceWalk = false;
  body_->velocity.x = actualSpeed = 0;
  Stand(true);
  other.SetEnabled(false);  // it stops one Lie
}

// Each letter that wants its place says so.
void Lie::RearrangeLieDueToWordScrambler() { body_->velocity.y = kHopAside; }

void Lie::Destroyed() {
  if (mLieSpawner) mLieSpawner->SpawnNewLie();
}

void Lie::Check(Proof& proof) {
  proof.Expect(bool(object().Get<CircleCollider>()), "object",
               "one with a CircleCollider and a Body");
  proof.Expect(bool(justMonsterSprites), "justMonsterSprites", "its figure, which turns");
  proof.Expect(bool(wordCraftDistanceTrigger), "wordCraftDistanceTrigger",
               "what golden light finds");
}
