#include "game/machines/turret.h"

#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/environment/look_at_object.h"
#include "game/foundation/object_tree.h"
#include "game/machines/paper_figure.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/words/own_word.h"
#include "game/words/sonar.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"
#include "game/world/thing.h"

namespace {

constexpr float kBelow = 3;           // units: whoever is less far below it isn't seen
constexpr float kHeart = 0.7f;        // units above the feet of whom it aims at
constexpr float kTargetSpeed = 0.5f;  // of its aim, a second; both parts that turn add to it
constexpr float kBeyond = 3;          // units beyond its reach, in which light is noticed, too
constexpr float kAhead = 2;           // of the distance, that its first part aims beside him,
constexpr float kBehind = 0.2f;       // to its right and to its left

float Towards(float from, float to, float share) {
  float way = FoldDegrees(to - from);
  return from + (way > 180 ? way - 360 : way) * share;
}

// ---- its words are its target, or it overlooks him, or it breaks down

using Words = std::vector<std::string_view>;
const Words kTargets{"prey", "mark", "target"};
const Words kOverlooks{"ignore", "stealth", "evade", "hide", "avoid"};
const Words kBreaks{"error", "irritate", "distract", "glitch", "failure",
                    "jam",   "stall",    "disable",  "damage", "deactivate"};

// They get him nowhere, and are dull beside those that do.
const OwnWord kIdle{.light = -0.5f, .marked = [] { return false; }};
const Register<OwnWord> own_words{{"arm", kIdle}, {"ram", kIdle}};

bool IsOneOf(const Words& words, const std::string& word) {
  return std::find(words.begin(), words.end(), word) != words.end();
}

// Stands on a turret in place of Assets.
class Assets_Shoot : public Assets {
 public:
  Ref<Shoot> shootScript;

  void ActivateAsset(bool condition, const std::string& wordCraft,
                     Ref<Transform> middleLetter) override {
    if (condition) CheckAchivement(wordCraft);
    if (IsOneOf(kTargets, wordCraft)) {
      shootScript->target = condition ? middleLetter : nullptr;  // none: the hero
      VellixAchievement::UnlockTarget();
    } else if (IsOneOf(kOverlooks, wordCraft)) {
      shootScript->ignore = condition;
    } else if (IsOneOf(kBreaks, wordCraft)) {
      shootScript->error = condition;
      SetFlag("error", condition);
      SetFlag(wordCraft, condition);  // its clip may have something for just this one
    } else if (condition) {
      Trigger(wordCraft);  // what it has for others it shows once
    }
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(shootScript), "shootScript", "the turret that its words drive");
    proof.ExpectParameter(myAnimator, "error", "myAnimator");
  }

 private:
  BOOST_DESCRIBE_CLASS(Assets_Shoot, (Assets), (shootScript), (), ())
};
}  // namespace

COMPONENTS(Shoot, Assets_Shoot);

void Shoot::Create() {
  animator_ = myClasses::AnimationManager::GetMainAnimator(object());
  eye_ = object().GetBelow<LookAtObject>();
}

void Shoot::Check(Proof& proof) {
  proof.Expect(rotationAxes[0] && rotationAxes[1], "rotationAxes",
               "two parts that turn, the barrel last");
  proof.Expect(!!shootBarrel, "shootBarrel", "the muzzle");
  proof.Expect(!!idleTarget, "idleTarget", "a place to look at while nobody is there");
  for (const char* flag : {"target_mode", "shoot"})
    proof.ExpectParameter(animator_, flag, "rotationAxes");
}

void Shoot::Frame() {
  if (error || ignore) return;
  // What it hits is to be seen.
  if (WordScrambler::mScramblerActive) return Show("shoot", false);
  Ref<Transform> prey = Prey();
  if (prey && !sees_prey_) target_state_ = 0, Show("shoot", false);  // it had been aiming at paper
  sees_prey_ = !!prey;
  aim_ = prey;
  if (!aim_)
    aim_ = PaperFigure::Near(transform().position(), static_cast<float>(shootDistance), kBelow);
  if (eye_) eye_->activateLookAt = !!(eye_->lookAtTransform = aim_);
  if (!aim_) return Rest();
  Show("target_mode", true);
  Show("right", aim_->position().x > transform().position().x);
  RotateToTarget(*aim_, true);
}

void Shoot::ReplaceTargetWith(const std::string& thing) {
  Ref<Object> there = ThingRef(thing).In(*this);
  target = there ? &there->transform() : nullptr;
}

bool Shoot::IsHero(const Transform& one) {
  return World::hero && &World::hero->transform() == &one;
}

bool Shoot::Sees(const Transform& one) const {
  vec3 here = transform().position(), there = one.position();
  return there.y < here.y - kBelow &&
         (std::abs(here.x - there.x) < static_cast<float>(shootDistance) || !IsHero(one));
}

// A letter that a word has put up is seen from anywhere.
Ref<Transform> Shoot::Prey() const {
  Ref<Hero> hero = World::myHeroController;
  Ref<Transform> prey = target ? target : hero ? Ref<Transform>(hero->transform()) : nullptr;
  bool covered = hero && hero->inCover && !stubborn;
  return prey && !covered && !Hero::heroDied && Sees(*prey) ? prey : nullptr;
}

void Shoot::Rest() {
  target_state_ = 0;
  RotateToTarget(*idleTarget, false);
  Show("shoot", false);
  Show("target_mode", false);
  Show("right", false);
  WhiteBubbleInFrontOfShoot();
}

void Shoot::RotateToTarget(const Transform& thisTarget, bool checkHeroHit) {
  RotationAxeLookAtTarget(0, DynamicOffset(), thisTarget, false);
  RotationAxeLookAtTarget(1, 0, thisTarget, checkHeroHit);
}

void Shoot::RotationAxeLookAtTarget(size_t axeIndex, float distanceOffset,
                                    const Transform& thisTarget, bool checkHeroHit) {
  Transform& axe = *rotationAxes[axeIndex];
  vec3 at = thisTarget.position() + vec3(distanceOffset, kHeart, 0);
  if (axeIndex == 0 && debugSphere) debugSphere->SetPosition(at);
  vec2 away(axe.position() - at);
  float angle = Degrees(std::atan2(away.y, away.x));
  bool sheltered =
      checkHeroHit && target_state_ == 1 && IsHero(thisTarget) && WhiteBubbleInFrontOfShoot();
  if (checkHeroHit && target_state_ == 1 && (!sheltered || stubborn)) {
    axe.SetAngle(angle);
    return Show("shoot", true);
  }
  target_state_ = Clamp01(target_state_ + Time::delta() * kTargetSpeed);
  axe.SetAngle(Towards(axe.angle(), angle, target_state_));
}

// The first one never turns over: whoever is to the right of it is mirrored to its left.
float Shoot::DynamicOffset() const {
  if (!aim_) return 0;
  float away = transform().position().x - aim_->position().x;
  return away * (away < 0 ? kAhead : kBehind);
}

// Light between the barrel and the hero is a solution, too, and is noted as one.
bool Shoot::WhiteBubbleInFrontOfShoot() {
  Ref<Sonar> light = LightBeforeHero();
  if (light && light != light_)
    VellixAchievement::SolvedPuzzle("Shoot", Menu::chapterNumber, Menu::segmentNumber,
                                    WordCraft::horizontalWordCrafts[light->hWcI]);
  light_ = light;
  return bool(light);
}

Ref<Sonar> Shoot::LightBeforeHero() const {
  if (!World::hero) return nullptr;
  vec2 muzzle(shootBarrel->position()), way = vec2(World::hero->transform().position()) - muzzle;
  float reach = static_cast<float>(shootDistance) + kBeyond;
  if (std::abs(way.x) > reach) return nullptr;
  for (const RayHit& hit : Physics::RayAll(muzzle, way, reach, targetLayerMask)) {
    if (hit.collider->object().tag() != "white_bubble_sonar") continue;
    Ref<Object> owner = hit.collider->object().parent();
    Ref<Sonar> light = owner ? owner->Get<Sonar>() : nullptr;
    bool shines = light && light->hWcI != -1 && WordCraft::DoesIndexStillExist(light->hWcI);
    return shines ? light : nullptr;
  }
  return nullptr;
}

void Shoot::Show(const char* flag, bool on) {
  if (animator_) animator_->SetBool(flag, on);
}
