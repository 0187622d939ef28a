/*
 * Plays the hero's reactions to words and changes his shape, by way of parameters on his animator.
 * Both end in BeginGesture, which stops him and starts a routine that watches the gesture's clip.
 * When the gesture is over, HeroEvents::ResetAllEasterEggBlocks sends
 * ResetTransformerReactionsBlend back here, which stops that routine and lets the shape show
 * again. Frame meanwhile moves the weight of the shape's layer towards whichever side
 * blend_direction_ names.
 */
#include "game/hero/hero_easter_eggs.h"

#include "engine/time/time.h"
#include "game/hero/hero_controller.h"
#include "game/hero/hero_events.h"
#include "game/platform/vellix_achievement.h"

COMPONENTS(HeroEasterEggs);

namespace {
constexpr float kLightRay = 3.4f;  // seconds after the word it ends
constexpr float kSlit = 2.2f;      // seconds after the word it comes
constexpr int kShapeLayer = 1;     // of his animator
constexpr float kBlendSpeed = 3;   // changes of his shape in a second
}  // namespace

Ref<Animator> HeroEasterEggs::animator() const {
  Ref<HeroController> hero = object().Get<HeroController>();
  return hero && hero->animator ? hero->animator : object().GetBelow<Animator>();
}

void HeroEasterEggs::BeginGesture(const char* trigger) {
  Ref<Animator> his = animator();
  if (his) his->SetTrigger(trigger);
  Ref<HeroController> hero = object().Get<HeroController>();
  // The trigger is already set by now: without a complete hero the gesture still plays, but
  // nobody's legs are held.
  if (!his || !hero || !hero->heroSprites) return;
  hero->DeactivateScrambler();
  // An older wait left running could reset the blocks in the middle of the new gesture.
  held_.Stop();
  held_ = Run(LetHeroGo(his, trigger));
  hero->HoldLegs(held_);
  hero->heroVelocity.x = 0;
}

// Its clip says so at its end. One that a blow cuts short never does.
Routine HeroEasterEggs::LetHeroGo(Ref<Animator> his, std::string trigger) {
  while (his->GetBool(trigger)) co_await NextFrame();
  // A trigger stays set until the animator acts on it. Read any earlier, this would be the state
  // that he is leaving.
  const std::string gesture = his->state();
  while (his->state() == gesture) co_await NextFrame();
  object().Get<HeroController>()->heroEvents->ResetAllEasterEggBlocks();
}

void HeroEasterEggs::PlayReaction(int reactionIndex) {
  if (Ref<Animator> his = animator()) {
    // Set ahead of the trigger, so that the animator finds the new index when it changes state.
    his->SetInt("easter_egg_reaction_index", reactionIndex);
    his->SetBool("easter_egg_play_first_reaction", reactionIndex == NOPE || reactionIndex == SLIT);
  }
  BeginGesture("easter_egg_reaction");
  if (reactionIndex == ASPIRE) {
    InstantiatePrefab(0);
    CallIn(kLightRay, &HeroEasterEggs::EndLightRay);
  } else if (reactionIndex == SLIT) {
    Run(InstantiatePrefabIn(kSlit, 1));
  }
  // Only this shape gives way to a reaction; ResetTransformerReactionsBlend turns the direction
  // round again.
  if (heroTransformsIndex == FAT) blend_direction_ = -1;
}

void HeroEasterEggs::PlayFirstReaction() { BeginGesture("play_transform_reaction"); }

// ---- effects -------------------------------------------------------------------------------

void HeroEasterEggs::InstantiatePrefab(size_t prefabIndex) {
  // With a shorter list nothing appears, and effect_ keeps the one before.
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
  animator()->SetInt("transform_index", transformIndex);
  heroTransformsIndex = transformIndex;
  if (transformIndex == HAT) VellixAchievement::UnlockSuitUp();
  PlayFirstReaction();
}

void HeroEasterEggs::ResetTransform(int transformIndex) {
  // Only the shape he wears can be taken off: with HAT (1) on, a reset of FAT (0) changes nothing.
  if (transformIndex != heroTransformsIndex) return;
  animator()->SetInt("transform_index", -1);
  heroTransformsIndex = -1;
}

void HeroEasterEggs::Frame() {
  Ref<Animator> his = animator();
  if (!his) return;
  // Letters that fly apart have to get small.
  float direction = HeroController::heroDied && heroTransformsIndex == FAT ? -1 : blend_direction_;
  float weight = his->weight(kShapeLayer);
  // At 3 a second, a frame of 0.02 seconds moves the weight by 0.06, and the whole way takes a
  // third of a second.
  float blended = Clamp01(weight + direction * kBlendSpeed * Time::delta());
  if (blended != weight) his->SetWeight(kShapeLayer, blended);
}
