#include "game/hero/hero_easter_eggs.h"

#include "engine/time/time.h"
#include "game/hero/hero_controller.h"
#include "game/hero/hero_events.h"

COMPONENTS(HeroEasterEggs);

namespace {
constexpr float kLightRay = 3.4f, kSlit = 2.2f;  // seconds after the word
constexpr float kLongest = 5;                    // seconds that a reaction takes
constexpr int kShapeLayer = 1;                   // of his animator
constexpr float kBlendSpeed = 3;
}  // namespace

Ref<Animator> HeroEasterEggs::animator() const {
  Ref<HeroController> hero = object().Get<HeroController>();
  return hero && hero->animator ? hero->animator : object().GetBelow<Animator>();
}

void HeroEasterEggs::HoldHero() {
  Ref<HeroController> hero = object().Get<HeroController>();
  if (!hero || !hero->heroSprites) return;
  hero->DeactivateScrambler();
  hero->ShowXramblerHelper(false);
  held_.Stop();
  held_ = Run(LetHeroGo());
  hero->HoldLegs(held_);
  hero->heroVelocity.x = 0;
}

// A clip that was cut short never does.
Routine HeroEasterEggs::LetHeroGo() {
  co_await Seconds(kLongest);
  object().Get<HeroController>()->heroEvents->ResetAllEasterEggBlocks();
}

void HeroEasterEggs::PlayReaction(int reactionIndex) {
  HoldHero();
  if (reactionIndex == ASPIRE) {
    InstantiatePrefab(0);
    CallIn(kLightRay, "EndLightRay");
  } else if (reactionIndex == SLIT) {
    Run(InstantiatePrefabIn(kSlit, 1));
  }
  if (Ref<Animator> his = animator()) {
    his->SetTrigger("easter_egg_reaction");
    his->SetInt("easter_egg_reaction_index", reactionIndex);
  }
  if (heroTransformsIndex == FAT) blend_direction_ = -1;
}

// His clip frees him.
void HeroEasterEggs::PlayFirstReaction() {
  HoldHero();
  animator()->SetTrigger("play_transform_reaction");
}

// ---- effects -------------------------------------------------------------------------------

void HeroEasterEggs::InstantiatePrefab(size_t prefabIndex) {
  if (prefabIndex >= justWordsPrefabs.size()) return;
  effect_ = Instantiate(justWordsPrefabs[prefabIndex], transform().position());
  Ref<HeroController> hero = object().Get<HeroController>();
  if (effect_ && hero && !hero->facingRight)
    effect_->transform().SetLocalScale(effect_->transform().local_scale() * vec3(-1, 1, 1));
}

Routine HeroEasterEggs::InstantiatePrefabIn(float seconds, size_t prefabIndex) {
  co_await Seconds(seconds);
  InstantiatePrefab(prefabIndex);
}

void HeroEasterEggs::EndLightRay() {
  Ref<Animator> light = effect_ ? effect_->GetBelow<Animator>() : nullptr;
  if (light) light->SetBool("off", true);
}

// ---- shapes --------------------------------------------------------------------------------

void HeroEasterEggs::TransformHero(int transformIndex) {
  wordPosition.try_emplace(transformIndex, 0);
  animator()->SetInt("transform_index", transformIndex);
  heroTransformsIndex = transformIndex;
  PlayFirstReaction();
}

void HeroEasterEggs::ResetTransform(int transformIndex) {
  if (transformIndex != heroTransformsIndex) return;
  animator()->SetInt("transform_index", -1);
  heroTransformsIndex = -1;
  wordPosition.erase(transformIndex);
}

void HeroEasterEggs::Frame() {
  Ref<Animator> his = animator();
  if (!his) return;
  // Letters that fly apart have to get small.
  float direction = HeroController::heroDied && heroTransformsIndex == FAT ? -1 : blend_direction_;
  float weight = his->weight(kShapeLayer);
  float blended = Clamp01(weight + direction * kBlendSpeed * Time::delta());
  if (blended != weight) his->SetWeight(kShapeLayer, blended);
}
