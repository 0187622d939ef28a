// Whoever only runs, jumps and climbs gets through no segment that waits for a word: not by a
// run-up, not from the other side, not with patience, and not over the letters that lie about.
#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>
#include <random>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/physics/physics.h"
#include "engine/resources/resources.h"
#include "game/hero/hero_controller.h"
#include "game/input/hud_page.h"
#include "game/play/world.h"
#include "game/words/carved_word.h"
#include "game/words/word_craft.h"
#include "game/world/chapter.h"
#include "game/world/world_triggers.h"

namespace {

struct Place {
  std::string chapter, segment;
};
void PrintTo(const Place& place, std::ostream* out) { *out << place.segment; }

// The segments that the chapters' scenes list, as "prologue/up" in scenes/prologue.json.
std::vector<Place> AllSegments() {
  std::vector<Place> all;
  for (const auto& file : std::filesystem::directory_iterator("content/scenes")) {
    std::string chapter = file.path().stem(), text, segment;
    Resources::ReadFile(file.path(), text);
    DataSource source(chapter);
    const Json scene = ParseJson(text, source);
    for (const Json& object : scene["objects"]) {
      std::string path = object.is_string() ? object : object.value("template", Json(""));
      if (!path.starts_with(chapter + "/") ||
          !Resources::ReadFile("content/templates/" + path + ".json", segment))
        continue;  // or it is still to be written
      const Json described = ParseJson(segment, source);
      if (described.value("template", "") == "segment")
        all.push_back({chapter, path.substr(chapter.size() + 1)});
    }
  }
  return all;
}

// Runs on, and jumps at whatever stops him. What he does about it is left to chance.
class Stubborn {
 public:
  static constexpr float kTick = 1.0f / 30;
  static constexpr float kPatience = 90;  // seconds

  explicit Stubborn(unsigned seed) : random_(seed) {}
  ~Stubborn() {
    for (const auto& [key, down] : down_) Input::Play("0 key " + key + " up");
    Engine::Frame(kTick);
  }

  // Where he set out on the leap that took him through; empty when he gave up, or said a word.
  std::string Try() {
    while (!IsHis() && now_ < kPatience) Frame();
    int number = World::segment->triggerNumber;
    for (float end = now_ + kPatience; now_ < end;) {
      Frame();
      if (!World::Instance() || !World::hero || !IsHis()) continue;  // dead, or begins anew
      const WorldTriggers& segment = *Chapter::Instance()->worldTriggers[number];
      vec2 place(World::hero->transform().position());
      if (SaysAWord(segment)) break;
      if (place.x > segment.exit_position().x) return from_;
      Act(place, segment);
    }
    return "";
  }

 private:
  enum Way { Runs, Bounces, GoesBack, Waits, kWays };

  static bool IsHis() {
    Ref<HeroController> hero = HeroController::Instance();
    return hero && !hero->heroAssembling && !hero->blockMovent;
  }
  static bool SaysAWord(const WorldTriggers& segment) {
    auto carved = segment.object().GetAllBelow<CarvedWord>();
    for (const SegmentThing& thing : segment.things)
      for (std::string_view word : Split(thing.words, "-"))
        if (!word.empty() && WordCraft::GetHWCI(std::string(word)) >= 0) return true;
    return std::any_of(carved.begin(), carved.end(), [](const Ref<CarvedWord>& word) {
      return WordCraft::GetHWCI(word->word.whole()) >= 0;
    });
  }

  void Act(vec2 place, const WorldTriggers& segment) {
    HeroController& hero = *HeroController::Instance();
    if (now_ > next_) {
      way_ = static_cast<Way>(Any(kWays + 2) % kWays);  // most of all he goes on
      next_ = now_ + 1 + static_cast<float>(Any(way_ == Runs ? 8 : 4));
    }
    bool climbs =
        hero.Is(Hero::Way::Ladder) || hero.HeroIsCliffHanging() || hero.Is(Hero::Way::Rope);
    int to = way_ == GoesBack ? -1 : way_ == Waits ? 0 : 1;
    Hold("D", to > 0 && !(climbs && Any(30) > 0));
    Hold("A", to < 0 && !climbs);
    auto ahead = static_cast<float>(to);
    bool wall(Physics::Ray(place + vec2(0, 0.4f), {ahead, 0}, 1.8f, World::staticGroundLayer));
    bool gap =
        !Physics::Ray(place + vec2(ahead * 0.4f, 0.5f), {0, -1}, 3.2f, World::staticGroundLayer);
    bool jumps = hero.heroIsgrounded && to != 0 && (way_ == Bounces || wall || gap);
    Hold("W", climbs ? Any(20) > 0 : jumps && !down_["W"]);
    if (hero.heroIsgrounded)
      from_ = Log::Join("from ", place.x - segment.transform().position().x, ", ",
                        place.y - segment.transform().position().y);
  }

  void Hold(const char* key, bool down) {
    if (std::exchange(down_[key], down) != down)
      Input::Play(Log::Join("0 key ", key, down ? " down" : " up"));
  }
  void Frame() {
    if (HudPage::any_open() && Any(30) == 0) HudPage::Leave();  // a hint, or a saying
    Engine::Frame(kTick);
    now_ += kTick;
  }
  int Any(int count) { return static_cast<int>(random_() / 7 % count); }

  std::minstd_rand random_;
  std::map<std::string, bool> down_;
  std::string from_;
  Way way_ = Runs;
  float now_ = 0, next_ = 0;
};

bool HasWords(const WorldTriggers& segment) {
  return segment.object().GetBelow<CarvedWord>() ||
         std::any_of(segment.things.begin(), segment.things.end(),
                     [](const SegmentThing& thing) { return !thing.words.empty(); });
}

class NoWayRoundTest : public testing::TestWithParam<Place> {};

TEST_P(NoWayRoundTest, LeadsToTheExit) {
  for (unsigned seed : {1, 2, 3, 4}) {
    World::startSegment = GetParam().segment;
    Time::SetScale(1);
    Engine::Begin({.scene = GetParam().chapter, .headless = true});
    Engine::Frame(0);
    bool tries = World::segment->needsWords && HasWords(*World::segment);
    std::string through = tries ? Stubborn(seed).Try() : "";
    EXPECT_EQ(through, "") << "he got through without a word, try " << seed;
    Engine::End();
    if (!tries || !through.empty()) break;
  }
}

INSTANTIATE_TEST_SUITE_P(, NoWayRoundTest, testing::ValuesIn(AllSegments()),
                         [](const auto& info) { return info.param.segment; });

}  // namespace
