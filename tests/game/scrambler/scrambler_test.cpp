// The whole way: letters beside the hero, the board, and the letters in their new order.
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "engine/resources/template.h"
#include "game/flow/menu.h"
#include "game/hero/hero_controller.h"
#include "game/scrambler/word_scrambler.h"
#include "game/scrambler/word_scrambler_ui.h"
#include "game/ui/mobile_manager.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/world.h"
#include "tests/stage.h"

namespace {

// A field with the HUD and a hero, far from all else that the scene shows.
class ScramblerTest : public Stage {
 protected:
  ScramblerTest() {
    Engine::Begin({.scene = "hud", .saves = folder_, .headless = true});
    Frames(2);
    for (const Ref<Letter>& letter : FindAll<Letter>()) Destroy(letter->object().parent());
    Menu::segmentNumber = Menu::wSTutorialSegmentNumber + 1;
    Instantiate(Load<Template>("scrambler"));
    MakeFloor(kPlace - 20, kPlace + 20, 0);
    hero().transform().SetPosition(vec2(kPlace, 0.1f));
    Frames(60);
  }
  ~ScramblerTest() override {
    EXPECT_EQ(faults, std::vector<std::string>());
    Menu::segmentNumber = 0;
    Engine::End();
  }

  static constexpr float kPlace = 200;
  static HeroController& hero() { return *World::myHeroController; }

  Ref<Object> MakeFloor(float left, float right, float height) {
    return MakeBlock({left, height - 3}, {right, height});
  }
  static Ref<Object> MakeBlock(vec2 low, vec2 high) {
    Ref<Object> block = MakeObject("block");
    block->SetLayer(World::ground);
    block->SetTag("ground");
    block->transform().SetPosition((low + high) / 2.0f);
    block->Add<BoxCollider>().SetSize(high - low);
    return block;
  }
  // Letters lie side by side, from that place on.
  void Lay(const std::string& word, float x, float floor = 0) {
    for (char character : word) {
      Ref<Object> letter = Instantiate(World::LetterPrefab(std::string(1, character)));
      float half = letter->GetBelow<Letter>()->object().Get<BoxCollider>()->size.x / 2;
      letter->transform().SetPosition(vec2(x + half, floor + 0.9f));
      x += 2 * half + 0.2f;
    }
    Frames(60);
  }
  void Do(const std::string& deed) {
    Input::Play("0 " + deed);
    Frames(2);
  }
  static std::string Words() {
    WordCraft::Instance()->CheckWordCrafts();
    std::string all;
    for (const std::string& word : WordCraft::horizontalWordCrafts) all += word + " ";
    return all;
  }
  static bool IsFree() {
    return !HeroController::heroIsScrambling && !WordCraft::usingScrambler &&
           !hero().thisRigidBody->kinematic && !Menu::menuNotAllowed;
  }
};

TEST_F(ScramblerTest, LettersLieInTheOrderOfTheBoard) {
  Lay("pu", kPlace + 1);
  ASSERT_EQ(Words(), "pu ");
  const struct {
    const char* with;
    std::vector<std::string> deeds;
    const char* word;
  } kWays[] = {
      {"keys",
       {"key Return tap", "key Space down", "key D tap", "key Space up", "key Return tap"},
       "up "},
      {"a pad",
       {"pad connect Some Pad", "pad Upper tap", "axis RightTrigger 1", "axis LeftX 1",
        "axis LeftX 0", "axis RightTrigger 0", "pad Lower tap"},
       "pu "},
      {"a finger",
       {"touch 0 tap 1188 216", "touch 0 down 569 420", "touch 0 move 720 430", "touch 0 up",
        "touch 0 tap 1188 84"},
       "up "},
      {"nothing moved", {"key Return tap", "key Return tap"}, "up "},
      {"Escape",
       {"key Return tap", "key Space down", "key D tap", "key Space up", "key Escape tap"},
       "up "},
      {"the pad's way back",
       {"pad Upper tap", "axis LeftX 1", "axis LeftX 0", "pad Right tap"},
       "up "},
      {"the same button again", {"pad Upper tap", "pad Upper tap"}, "up "},
  };
  for (const auto& way : kWays) {
    SCOPED_TRACE(way.with);
    Frames(60);
    for (const std::string& deed : way.deeds) {
      if (&deed == &way.deeds.back()) {
        EXPECT_TRUE(WordScrambler::mScramblerActive);
      }
      Do(deed);
    }
    Frames(30);
    EXPECT_TRUE(IsFree());
    EXPECT_EQ(Words(), way.word);
  }
}

}  // namespace
