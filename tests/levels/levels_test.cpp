// Every segment is played as its walkthroughs say, by every device, and once more after somebody
// has lost his way in it, or died there. VELLIX_RANDOM_MINUTES lets him be lost for longer than a
// minute, VELLIX_SEED throws other dice.
#include <gtest/gtest.h>

#include <filesystem>
#include <random>

#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/resources/scenes.h"
#include "game/foundation/developer_cfg.h"
#include "game/hero/hero_controller.h"
#include "game/input/hud_page.h"
#include "game/platform/game_stats_manager.h"
#include "game/play/hud.h"
#include "game/play/menu.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/ui/result_panel.h"
#include "game/walkthrough/walkthrough.h"
#include "game/walkthrough/ways.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/world_triggers.h"
#include "tests/empty_folder.h"

static void PrintTo(const Way& way, std::ostream* out) { *out << way.file; }

namespace {

constexpr float kTick = Walkthrough::kTick;
constexpr int kMinute = 60 * 30;  // frames

std::string NameOf(const Way& way) {
  std::string name = way.name;
  std::replace(name.begin(), name.end(), '.', '_');
  return name;
}

// A telephone can have a keyboard or a pad, too. Where its pages open and its buttons come and go:
constexpr std::array<std::string_view, 4> kOnATelephone{"ridge", "drain", "feed", "maw"};

struct Playing {
  Way way;
  Walkthrough::Device device;
  bool telephone;
};
void PrintTo(const Playing& playing, std::ostream* out) { *out << playing.way.file; }

std::vector<Playing> EveryWayByEveryDevice() {
  std::map<std::string, bool> has_buttons;  // thumbs can't play without any
  for (const story::Scene& scene : story::ScenesWithSegments())
    has_buttons[scene.name] = scene.hasHud;
  std::vector<Playing> all;
  for (const Way& way : Way::All()) {
    bool both = std::ranges::count(kOnATelephone, way.name) > 0;
    for (auto device : {Walkthrough::Keys, Walkthrough::Pad}) {
      all.push_back({way, device, false});
      if (both) all.push_back({way, device, true});
    }
    if (has_buttons[way.chapter]) all.push_back({way, Walkthrough::Thumbs, true});
  }
  return all;
}

class LevelsTest : public testing::TestWithParam<Playing> {
 protected:
  LevelsTest() {
    World::startSegment = GetParam().way.segment;
    DeveloperCfg::mobile = GetParam().telephone;
    Engine::Begin({.scene = GetParam().way.chapter, .saves = folder_, .headless = true});
    if (const char* seed = getenv("VELLIX_SEED")) Random::Seed(std::strtoul(seed, nullptr, 10));
    Log::Listen([this](Log::Level, std::string_view line) {
      if (line.find(" ended: ") != line.npos) calls_cut_short_ += std::string(line) + "\n";
    });
  }
  ~LevelsTest() override {
    Log::Listen({});
    // The next test has the same screen: a chapter's results would still hang there.
    Ref<Hud> hud = Hud::Instance;
    auto results = hud ? hud->object().Get<ChapterResultPanel>() : nullptr;
    if (results && results->chapterResultPanel->active()) results->ContinueButton();
    Engine::End();
    DeveloperCfg::mobile = true;
    std::filesystem::remove_all(folder_);
  }
  const std::string folder_ = EmptyFolder("level");
  std::string calls_cut_short_;  // by something that was gone
};

TEST_P(LevelsTest, CanBePlayedToItsEnd) {
  const Way& way = GetParam().way;
  EXPECT_EQ(Walkthrough(GetParam().device).Play(way.file), "");
  if (way.name == way.segment && way.chapter != "puzzles")
    EXPECT_EQ(Game_Stats_Manager::GetTotalDeathOfStory(), way.deaths()) << "he dies by chance";
  EXPECT_EQ(Log::errors(), 0);
  EXPECT_EQ(calls_cut_short_, "");
}

std::string NameOf(const Playing& playing) {
  constexpr const char* kDevices[] = {"_keys", "_pad", "_thumbs"};
  bool other = playing.telephone && playing.device != Walkthrough::Thumbs;
  return NameOf(playing.way) + kDevices[playing.device] + (other ? "_on_a_telephone" : "");
}
INSTANTIATE_TEST_SUITE_P(, LevelsTest, testing::ValuesIn(EveryWayByEveryDevice()),
                         [](const auto& info) { return NameOf(info.param); });

// Where he was when the picture had been elsewhere for too long, though he could be steered.
class Lost {
 public:
  void Look() {
    Ref<HeroController> hero = HeroController::Instance();
    Ref<Camera> camera = Camera::Main();
    bool steered = hero && camera && !hero->blockMovent && !Hero::heroDied && !Stage::bars &&
                   !HudPage::any_open();
    vec2 chest = steered ? vec2(hero->transform().position()) + vec2(0, kChest) : vec2(0);
    unseen_ = steered && !camera->view().Contains(chest) ? unseen_ + 1 : 0;
    if (unseen_ != kPatience) return;
    std::string name = World::segment->NameOf(vec3(chest, 0));
    std::filesystem::create_directories("build/stuck");
    Screen::SavePicture("build/stuck/" + name + ".png");
    place += name + " ";
  }
  std::string place;

 private:
  static constexpr float kChest = 1.35f;
  static constexpr int kPatience = 150;  // frames: to show him something takes less
  int unseen_ = 0;
};

// He presses whatever is at hand.
std::string PlayWithoutAThought(unsigned seed) {
  Lost lost;
  const char* minutes = getenv("VELLIX_RANDOM_MINUTES");
  constexpr const char* kKeys[] = {"D", "D", "D", "A", "W", "W", "S", "Space", "Space", "Return"};
  std::minstd_rand random(seed);
  auto any = [&random](int count) { return static_cast<int>(random() / 7 % count); };
  for (int frame = 0; frame < kMinute * (minutes ? std::atoi(minutes) : 1);) {
    std::string key = kKeys[any(std::size(kKeys))];
    Input::Play("0 key " + key + " down");
    int held = 1 + any(30);
    frame += held;
    while (held-- > 0) Engine::Frame(kTick), lost.Look();
    if (any(3) > 0) Input::Play("0 key " + key + " up");
  }
  for (const char* key : kKeys) Input::Play(std::string("0 key ") + key + " up");
  Engine::Frame(kTick);
  return lost.place;
}

void CloseMenu() {
  for (int tries = 0; tries < 3 && HudPage::any_open(); ++tries) {
    HudPage::Leave();  // Escape would ask whether he wants to leave the game
    for (int i = 0; i < 30; ++i) Engine::Frame(kTick);
  }
}

// Whatever he did: any way on counts, or a death, after which he begins anew.
bool GetsOn() {
  constexpr const char* kWays[] = {"Escape", "A", "D", "S", "W", "Space", "A", "D", "W", "Return"};
  for (int tries = 0; tries < 3; ++tries)
    for (std::string key : kWays) {
      if (!World::hero) return World::death;
      vec2 from(World::hero->transform().position());
      bool jumps = key == "A" || key == "D";
      Input::Play("0 key " + key + " down");
      for (int i = 0; i < 45; ++i) {
        if (jumps && i == 10) Input::Play("0 key W down");
        if (jumps && i == 20) Input::Play("0 key W up");
        Engine::Frame(kTick);
      }
      Input::Play("0 key " + key + " up");
      Engine::Frame(kTick);
      CloseMenu();
      if (!World::hero || glm::distance(from, vec2(World::hero->transform().position())) > 0.5f)
        return true;
    }
  return false;
}

// Letters that hang in the air though nobody has taken them or put them there, that are dark in a
// word that works, or shine outside of one.
std::string OddLetters() {
  std::string odd;
  for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
    if (!letter || letter->carved() || letter->letterIsHanging) continue;
    const LetterBehaviour& body = *letter->letterBehaviour;
    if (body.taken || body.letterLifted) continue;
    bool moved = glm::distance(body.transform().position(), body.origin.place) > 0.1f;
    if (moved && body.still && !body.letterIsGrounded) odd += " " + letter->thisLetter + " hangs";
    if (letter->animator->GetBool("activate") != letter->Applies("activate"))
      odd += " " + letter->thisLetter + " has a wrong light";
  }
  return odd;
}

class WandererTest : public testing::TestWithParam<Way> {
 protected:
  static std::string Picture() {
    std::filesystem::create_directories("build/stuck");
    std::string file = "build/stuck/" + GetParam().name + "_lost.png";
    Screen::SavePicture(file);
    Engine::Frame(kTick);
    return file;
  }
};

// Whoever has lost his way begins the segment anew, and nothing that he did lives on.
TEST_P(WandererTest, CanBeginAnew) {
  const Way& way = GetParam();
  const char* dice = getenv("VELLIX_SEED");
  unsigned first = dice ? std::strtoul(dice, nullptr, 10) : 1;
  for (unsigned seed : {first, first + 1}) {
    SCOPED_TRACE(seed);
    World::startSegment = way.segment;
    Engine::Begin({.scene = way.chapter, .headless = true});
    EXPECT_EQ(PlayWithoutAThought(seed), "") << "there he was out of the picture, see build/stuck";
    EXPECT_TRUE(World::hero || World::death) << "the hero is gone";
    EXPECT_TRUE(GetsOn()) << "he is stuck, see " << Picture();
    CloseMenu();
    std::string odd = "unknown";
    for (int frame = 0; frame < kMinute / 6 && !odd.empty(); ++frame) {  // until they have settled
      Engine::Frame(kTick);
      odd = OddLetters();
    }
    EXPECT_EQ(odd, "") << "see " << Picture();
    EXPECT_EQ(Log::errors(), 0);
    std::string stuck = "not begun";
    for (int tries = 0; tries < 2 && !stuck.empty(); ++tries) {  // he may be clumsy once
      Renewed<StoryLife>::BeginAnew();  // or the last fight goes on where he left it
      World::startSegment = way.segment;
      Scenes::Load(way.chapter);
      for (int i = 0; i < 5; ++i) Engine::Frame(kTick);
      stuck = Walkthrough(Walkthrough::Keys).Play(way.file);
    }
    EXPECT_EQ(stuck, "");
    Engine::End();
  }
}

std::string LooseLetters() {
  std::string letters;
  for (const Ref<LetterBehaviour>& letter : FindAll<LetterBehaviour>())
    if (const Ref<Letter>& says = letter->letterScript;
        says && !says->carved() && says->specialDescription != LetterPart::falling_s &&
        !WorldTriggers::LiesAhead(letter->object()))
      letters += says->thisLetter;
  std::ranges::sort(letters);
  return letters;
}

// Things that a death leaves alone.
size_t Kept(const WorldTriggers& segment) {
  return std::ranges::count(segment.things, false, &SegmentThing::reset);
}

void SmashALetter(unsigned dice) {
  std::vector<Ref<LetterBehaviour>> loose;
  for (const Ref<Letter>& letter : WordCraft::segmentLetters)
    if (letter && !letter->letterBehaviour->taken) loose.push_back(letter->letterBehaviour);
  if (!loose.empty()) loose[dice % loose.size()]->DestroyLetter(1, "smash");
}

void Pass(int frames) {
  while (frames-- > 0) Engine::Frame(kTick);
}

void LiveAnew(const Ref<HeroController>& hero) {
  hero->Run(hero->KillHero({"idle"}));
  for (int i = 0; i < kMinute && (hero || !World::hero); ++i) Pass(1);
  Pass(240);
}

// Whatever he made, and whatever was smashed before he died.
TEST_P(WandererTest, FindsTheSameLettersInHisNextLife) {
  const Way& way = GetParam();
  const char* dice = getenv("VELLIX_SEED");
  std::minstd_rand random(dice ? std::strtoul(dice, nullptr, 10) : 1);
  World::startSegment = way.segment;
  Engine::Begin({.scene = way.chapter, .headless = true});
  Pass(240);
  const std::string letters = LooseLetters();
  const Ref<WorldTriggers> segment = World::segment;
  const size_t kept = Kept(*segment);
  const vec3 start = World::Instance()->startPoint->position();

  struct Enough {};
  int left = 200 + static_cast<int>(random() / 7 % 1000);
  auto play = [&] {
    Pass(1);
    if (left % 150 == 0) SmashALetter(random() / 7);
    return --left > 0 ? true : throw Enough();
  };
  try {
    Walkthrough(Walkthrough::Keys, play).Play(way.file);
  } catch (const Enough&) {
    for (const char* key : {"A", "D", "W", "S", "Space", "Return"})
      Input::Play(std::string("0 key ") + key + " up");
  }
  Ref<HeroController> hero = HeroController::Instance();
  bool begins_anew = hero && !Menu::mMiniGame && World::segment == segment &&
                     World::Instance()->startPoint->position() == start &&
                     Kept(*segment) == kept &&  // and what he has won would stay
                     hero->BeginDeath("a test");
  if (begins_anew) {
    LiveAnew(hero);
    EXPECT_EQ(LooseLetters(), letters);
  }
  Engine::End();
}

// Its thing brings another one.
TEST(CarriedLetterTest, OfAThingGoesWithHisLife) {
  World::startSegment = "cut";
  Engine::Begin({.scene = "chapter1", .headless = true});
  Pass(240);
  const std::string letters = LooseLetters();
  Ref<LetterBehaviour> body = World::segment->Find("rope")->GetBelow<LetterBehaviour>();
  ASSERT_TRUE(body->Lift(World::hero->transform(), 1));
  body->Release(vec2(0), 1);
  Ref<HeroController> hero = HeroController::Instance();
  ASSERT_TRUE(hero->BeginDeath("a test"));
  LiveAnew(hero);
  EXPECT_EQ(LooseLetters(), letters);
  Engine::End();
}

// Mistakes are no way to the end.
std::vector<Way> StraightWays() {
  std::vector<Way> ways = Way::All();
  std::erase_if(ways, [](const Way& way) { return way.name.ends_with(".by_mistake"); });
  return ways;
}

INSTANTIATE_TEST_SUITE_P(, WandererTest, testing::ValuesIn(StraightWays()),
                         [](const auto& info) { return NameOf(info.param); });

}  // namespace
