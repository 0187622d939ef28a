/*
 * Clips hand the manager a string of drip numbers; it picks those drips whose animator shows
 * another state and gives them the new one, at once or after a random wait. Each drip keeps its
 * state in one integer of its Animator, which Start fetches, so before that nothing changes.
 */
#include "game/hero/hero_ink.h"

#include "engine/graphics/sprite_renderer.h"
#include "engine/random.h"
#include "game/play/world.h"

COMPONENTS(HeroInkController, HeroInkManager);

namespace {
constexpr const char* kState = "ink_animation_index";
constexpr float kLongestDelay = 1.5f;  // seconds until a drip follows him
constexpr float kApart = 0.3f;         // seconds, at least, between two of them
}  // namespace

void HeroInkController::Start() {
  inkAnimator = object().Get<Animator>();
  if (!World::completeHero) SetSpriteRendererActive(false);
}

// Without an animator it reports 0, the number that InkStart sets.
int HeroInkController::state() const { return inkAnimator ? inkAnimator->GetInt(kState) : 0; }

void HeroInkController::SetAnimator(int inkAnimationindex) {
  if (inkAnimator) inkAnimator->SetInt(kState, inkAnimationindex);
}

void HeroInkController::SetAnimatorIn(float seconds, int inkAnimationindex) {
  // Only one change may wait for a drip: an older one would otherwise set its state after the
  // newer one.
  change_.Stop();
  change_ = Run(ChangeIn(seconds, inkAnimationindex));
}

Routine HeroInkController::ChangeIn(float seconds, int inkAnimationindex) {
  co_await Seconds(seconds);
  SetAnimator(inkAnimationindex);
}

void HeroInkController::SetSpriteRendererActive(bool enable) {
  for (Ref<SpriteRenderer> picture : object().GetAllBelow<SpriteRenderer>(Include::Everything))
    picture->SetEnabled(enable);
}

// Those of "0-2-5" that are in another state.
std::vector<Ref<HeroInkController>> HeroInkManager::Drips(const std::string& animatorIndexes,
                                                          int state) const {
  std::vector<Ref<HeroInkController>> drips;
  for (char digit : animatorIndexes) {
    // Each character counts alone: "0-2" gives 0 and 2, "12" gives 1 and 2. A '-' lies below '0'
    // and is passed over, as is a number with no drip.
    size_t index = static_cast<size_t>(digit - '0');
    if (digit >= '0' && index < inkController.size() && inkController[index]->state() != state)
      drips.push_back(inkController[index]);
  }
  return drips;
}

void HeroInkManager::Set(const std::string& animatorIndexes, int state) {
  for (const Ref<HeroInkController>& drip : Drips(animatorIndexes, state)) drip->SetAnimator(state);
}

// Each at a time of its own, so that they don't move in step.
void HeroInkManager::SetLater(const std::string& animatorIndexes, int state) {
  for (const Ref<HeroInkController>& drip : Drips(animatorIndexes, state)) {
    float delay = Whim::Real(0, kLongestDelay);
    if (std::abs(delay - lastDelay) < kApart) delay += kApart;
    lastDelay = delay;
    drip->SetAnimatorIn(delay, state);
  }
}
