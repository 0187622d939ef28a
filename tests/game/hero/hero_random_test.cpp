// Whatever is pressed, in whichever order: there is always one hero, within his scene, who can go
// on. VELLIX_RANDOM_MINUTES lets it take longer than usual.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <random>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "game/hero/hero_controller.h"
#include "game/hero/hero_easter_eggs.h"
#include "game/play/world.h"

namespace {

constexpr float kTick = 1.0f / 30;
constexpr const char* kKeys[] = {"A", "D", "D", "W", "S", "Space", "Space", "E", "Q", "Return"};

class HeroRandomTest : public testing::TestWithParam<int> {
 protected:
  HeroRandomTest() : chance_(static_cast<unsigned>(GetParam())) {
    Engine::Begin({.scene = "hero", .saves = folder_, .headless = true});
  }
  ~HeroRandomTest() override {
    Engine::End();
    std::filesystem::remove_all(folder_);
  }

  float Any(float least, float most) {
    return std::uniform_real_distribution<float>(least, most)(chance_);
  }
  static void Set(const char* key, bool down) {
    Input::Play(Log::Join("0 key ", key, down ? " down" : " up"));
    deeds_.push_back(Log::Join(key, down ? " down" : " up"));
  }
  static vec2 place() { return World::hero->transform().position(); }

  bool Frames(float seconds) {
    for (; seconds > 0; seconds -= kTick) {
      Engine::Frame(kTick);
      if (FindAll<HeroController>().size() != 1 || !World::hero) return false;
      if (place().y < 85) World::hero->transform().SetPosition(vec2(Any(-8, 210), 112));  // a gap
      if (!(std::abs(place().x - 100) < 140 && place().y < 125)) return false;
    }
    return true;
  }

  // Any way out counts.
  bool GetsOn() {
    for (const char* key : {"A", "D", "W", "S", "A", "D", "W"}) {
      vec2 from = place();
      Set(key, true);
      Set("W", true);
      Frames(0.2f);
      Set("W", false);
      Frames(1);
      Set(key, false);
      if (glm::distance(from, place()) > 0.5f) return true;
      Frames(2);
    }
    return false;
  }

  std::string Story() const {
    std::string story = Log::Join("at ", place().x, ", ", place().y, " in ",
                                  World::myHeroController->animator->state(), " after");
    for (size_t i = deeds_.size() - std::min<size_t>(deeds_.size(), 30); i < deeds_.size(); ++i)
      story += " / " + deeds_[i];
    return story;
  }

  std::minstd_rand chance_;
  static inline std::vector<std::string> deeds_;
  const std::string folder_ = std::filesystem::temp_directory_path() /
                              Log::Join("vellix_random_", static_cast<int>(getpid()));
};

// What scenes, monsters and machines do to him, in whatever he is just doing.
struct Deed {
  const char* name;
  void (*to)(HeroController& hero);
};
const Deed kDeeds[] = {
    {"knocked out", [](HeroController& hero) { hero.KnockOutHero(9, -1, 1); }},
    {"knocked back", [](HeroController& hero) { hero.KnockBack(-7, 3); }},
    {"unbalanced", [](HeroController& hero) { hero.BalanceOut(); }},
    {"held", [](HeroController& hero) { hero.BlockMovementForSeconds(0.6f, true, true); }},
    {"dropped", [](HeroController& hero) { hero.Run(hero.DeactivateCollidersFor(0.1f)); }},
    {"gasping", [](HeroController& hero) { hero.HeroInGaspBehaviour(vec3(0)); }},
    {"shaken off", [](HeroController& hero) { hero.Run(hero.ForceletgoOfCliffFor(0.3f)); }},
    {"off the ladder", [](HeroController& hero) { hero.ExitLadder(); }},
    {"down the ladder", [](HeroController& hero) { hero.ExitLadderToTheBottom(); }},
    {"down the edge", [](HeroController& hero) { hero.StartClimbDown(); }},
    {"up the edge", [](HeroController& hero) { hero.LerpToCliffTop(); }},
    {"tossed", [](HeroController& hero) { hero.MarioJump(); }},
    {"robbed", [](HeroController& hero) { hero.DropLetter(); }},
    {"at a loss", [](HeroController& hero) { hero.ClearLetter(); }},
    {"at a rope's letter", [](HeroController& hero) { hero.LoosenRopeLetter(); }},
    {"a reader",
     [](HeroController& hero) { hero.object().Get<HeroEasterEggs>()->PlayReaction(5); }},
    {"fat", [](HeroController& hero) { hero.object().Get<HeroEasterEggs>()->TransformHero(0); }},
    {"light", [](HeroController& hero) { hero.object().Get<HeroEasterEggs>()->PlayReaction(1); }}};

TEST_P(HeroRandomTest, LeavesHimWhole) {
  const char* minutes = getenv("VELLIX_RANDOM_MINUTES");
  float left = 60 * (minutes ? std::strtof(minutes, nullptr) : 1);
  Frames(1.5f);
  while (left > 0) {
    World::hero->transform().SetPosition(vec2(Any(-8, 210), 112));
    for (int i = 0; i < 40; ++i) {
      const char* key =
          kKeys[std::uniform_int_distribution<size_t>(0, std::size(kKeys) - 1)(chance_)];
      Set(key, Any(0, 1) < 0.6f);
      if (Any(0, 1) < 0.1f) {
        const Deed& deed =
            kDeeds[std::uniform_int_distribution<size_t>(0, std::size(kDeeds) - 1)(chance_)];
        deeds_.push_back(deed.name);
        deed.to(*HeroController::Instance());
      }
      float seconds = Any(0, 1) < 0.5f ? Any(0.03f, 0.2f) : Any(0.2f, 1.2f);
      ASSERT_TRUE(Frames(seconds)) << Story();
      left -= seconds;
    }
    for (const char* key : kKeys) Set(key, false);
    ASSERT_TRUE(Frames(2.5f)) << Story();
    if (HeroController::heroDied) break;  // nobody brings him back here
    ASSERT_TRUE(GetsOn()) << Story();
    deeds_.clear();
  }
  EXPECT_EQ(Log::errors(), 0);
}

INSTANTIATE_TEST_SUITE_P(Seeds, HeroRandomTest, testing::Range(1, 5));

}  // namespace
