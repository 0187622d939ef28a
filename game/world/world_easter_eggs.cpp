#include "game/world/world_easter_eggs.h"

#include "engine/graphics/camera.h"
#include "game/camera/main_camera.h"
#include "game/words/letter.h"
#include "game/world/world.h"

COMPONENTS(WorldEasterEggs);

namespace {
constexpr float kPastBegins = 0.15f, kPastEnds = 0.1f;  // seconds
constexpr vec2 kPastReach{15, 10};                      // from its word to the hero
}  // namespace

void WorldEasterEggs::SwitchEasterEggs(int easterEggIndex, const std::vector<Ref<Letter>>&) {
  switch (easterEggIndex) {
    case PAST:
    case OLD:
    case RETRO: wordPosition[easterEggIndex] = vec2(0); ShowPast(kPastBegins, true);
  }
}

void WorldEasterEggs::ResetEasterEggs(int easterEggIndex) {
  auto past = wordPosition.find(easterEggIndex);
  if (past == wordPosition.end()) return;
  if (World::hero) {
    vec2 away = glm::abs(vec2(World::hero->transform().position()) - past->second);
    if (away.x < kPastReach.x && away.y < kPastReach.y) ShowPast(kPastEnds, false);
  }
  wordPosition.erase(past);
}

void WorldEasterEggs::ShowPast(float seconds, bool condition) {
  Ref<Camera> view = Camera::Main();
  Ref<MainCamera> camera = view ? view->object().Get<MainCamera>() : nullptr;
  if (camera) Run(camera->ActivatePastEffectIn(seconds, condition));
}
