// The whole way: letters beside the hero, the board, and the letters in their new order.
#include "game/foundation/developer_cfg.h"
#include "game/scrambler/first_use.h"
#include "game/scrambler/word_scrambler_ui.h"
#include "game/scrambler/ws_letter.h"
#include "game/ui/mobile_manager.h"
#include "game/world/simple_animation_events.h"
#include "tests/game/scrambler/scrambler_stage.h"

namespace {

using ScramblerTest = ScramblerStage;

TEST_F(ScramblerTest, LettersLieInTheOrderOfTheBoard) {
  LayBeforeHim("pu");
  ASSERT_EQ(Words(), "pu ");
  Give("templates/writing.json", R"({"Canvas": {"referenceSize": [1280, 720]}, "children": [
    {"RectTransform": {"position": [0, 300], "size": [200, 60]}, "TouchButton": {}, "CloseWordScramblerOnTouch": {}}]})");
  Resources::SetRoot(folder_);
  Instantiate(Load<Template>("writing"));
  Resources::SetRoot("content");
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
      {"a touch button of the scene",
       {"key Return tap", "key Space down", "key D tap", "key Space up", "touch 0 tap 640 660"},
       "pu "},
      {"it, with nothing moved", {"key Return tap", "touch 0 tap 640 660"}, "pu "},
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

// While a lesson points at the board, its clip takes the letters away.
TEST_F(ScramblerTest, ALessonHidesItsLettersForAWhile) {
  LayBeforeHim("pu");
  Do("key Return tap");
  Ref<Object> lesson = MakeObject("lesson");
  lesson->Add<SimpleAnimationEvents>();
  for (bool shown : {false, true}) {
    lesson->Send(shown ? "ShowLettersInTutorial" : "HideLettersInTutorial");
    Frames(9);
    auto letters = FindAll<WsLetter>();
    ASSERT_EQ(letters.size(), 2u);
    for (const Ref<WsLetter>& letter : letters) EXPECT_EQ(letter->picture->enabled(), shown);
  }
  hero().isInWordScramblerTutorial = false;
  Do("key Escape tap");
  Frames(30);
  Destroy(lesson);
}

TEST_F(ScramblerTest, WhateverInterruptsItLeavesAllInOrder) {
  auto die = [] {
    HeroController::heroDied = true;
    hero().Run(hero().KillHero({"spikes_death"}));
  };
  auto lose = [this] { Destroy(letters_[1]); };
  auto lose_first = [this] {
    Destroy(letters_[1]);  // where the word begins by now
    Frames(2);
    Do("key Return tap");
  };
  const struct {
    const char* what;
    std::function<void()> happens;
    bool submitted;  // just before
    std::string words;
  } kInterruptions[] = {
      {"he dies", die, false, "pun "},
      {"he dies while the letters move", die, true, "upn "},
      {"the segment begins again", [] { MobileManager::Instance()->RetryPressed(); }, false,
       "pun "},
      {"the same while they move", [] { MobileManager::Instance()->RetryPressed(); }, true, "upn "},
      {"a scene takes him over", [] { hero().blockMovent = true; }, false, "pun "},
      {"a letter is lost", lose, false, ""},
      {"a letter is lost on its way", lose, true, "pn "},
      {"the others are written", lose_first, false, "pn "},
  };
  for (const auto& interruption : kInterruptions) {
    SCOPED_TRACE(interruption.what);
    LayBeforeHim("pun");
    Do("key Return tap");
    Do("key Space down");
    Do("key D tap");
    Do("key Space up");
    ASSERT_TRUE(WordScrambler::mScramblerActive);
    if (interruption.submitted) Do("key Return tap");
    interruption.happens();
    Frames(10);
    if (World::myHeroController) hero().blockMovent = false;
    if (WordScrambler::mScramblerActive) Do("key Escape tap");
    for (int i = 0; i < 400 && (!World::myHeroController || HeroController::heroDied); ++i)
      Frames(1);
    Frames(100);
    EXPECT_TRUE(IsFree());
    EXPECT_FALSE(WordScrambler::mInstanceMe->screen->object().active());
    EXPECT_EQ(Words(), interruption.words);
    for (const Ref<Object>& letter : letters_) {
      if (!letter) continue;
      const LetterBehaviour& body = *letter->GetBelow<LetterBehaviour>();
      EXPECT_TRUE(body.enableColliders && !body.thisRigisbody2D->kinematic);
    }
  }
}

TEST_F(ScramblerTest, ALieHopsAsideWhereLettersComeDown) {
  Begin(0);
  Block({-20, -3}, {20, 0});
  Lay("of", 1);
  Ref<Object> lie = Instantiate(Load<Template>("monsters/lie"), vec3(kPlace + vec2(4, 0.1f), 0));
  lie->SetTag("lie_monster");
  lie->Get<Body>()->kinematic = false;
  blocks_.push_back(lie);
  Frames(30);
  for (const char* deed : {"key Return tap", "key Space down", "key D tap", "key Space up"})
    Do(deed);
  Do("key Return tap");
  float highest = 0;
  for (int i = 0; i < 40; ++i) {
    Frames(1);
    highest = std::max(highest, lie->transform().position().y - kPlace.y);
  }
  EXPECT_GT(highest, 1.5f);
}

TEST_F(ScramblerTest, ASceneCanBeLeftWithTheBoardOpen) {
  LayBeforeHim("pu");
  Do("key Return tap");
  ASSERT_TRUE(WordScrambler::mScramblerActive);
  ASSERT_TRUE(Open("prologue"));
  Frames(100);
  EXPECT_TRUE(IsFree());
}

struct Desktop {
  Desktop() { DeveloperCfg::mobile = false; }
  ~Desktop() { DeveloperCfg::mobile = true; }
};
class FirstUseTest : Desktop, public ScramblerStage {};

TEST_F(FirstUseTest, TellsABeginnerWhatTheBoardIsFor) {
  LayBeforeHim("pu");
  Menu::segmentNumber = Menu::wSTutorialSegmentNumber;
  Menu::ScramblerTutorialDone(false);
  for (const char* told : {"first", "second", ""}) {
    Do("key Return tap");
    ASSERT_TRUE(WordScrambler::mScramblerActive);
    for (const Object* sentence : WordScrambler::mInstanceMe->screen->firstUse->object().children())
      EXPECT_EQ(sentence->active(), sentence->name() == told) << told;
  }
  EXPECT_TRUE(Menu::wordScramblerTutButtonTextShownDone);
  WordScrambler::ResetScramblerTutorial();
  EXPECT_FALSE(Menu::wordScramblerTutButtonTextShownDone) << "he hasn't written anything yet";

  Menu::ScramblerTutorialDone(true);
  for (const char* deed : {"key Space down", "key D tap", "key Space up", "key Return tap"})
    Do(deed);
  Frames(30);
  EXPECT_EQ(Words(), "up ");
  WordScrambler::ResetScramblerTutorial();
  EXPECT_TRUE(Menu::wordScramblerTutButtonTextShownDone);
}

}  // namespace
