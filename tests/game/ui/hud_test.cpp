/*
 * Plays the HUD through scripted keys, touches and pad presses and reads back which pages are open
 * and whether time and sound run. HudTest starts the engine with the hud scene and its own save
 * folder; its tests act through Do() or direct calls, let frames pass where needed, and then look.
 * The tests that put a hero into a scene begin and end the engine themselves, and set
 * World::startSegment before they begin. The one for the credits builds a small scene on the bare
 * Playground.
 */
#include "engine/graphics/sprite_renderer.h"
#include "engine/input/input.h"
#include "engine/resources/scenes.h"
#include "engine/resources/template.h"
#include "engine/sound/loudspeaker.h"
#include "engine/storage/preferences.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/object_tree.h"
#include "game/input/my_input.h"
#include "game/platform/platform_services.h"
#include "game/platform/quotation_manager.h"
#include "game/platform/sdk_bridge.h"
#include "game/platform/sdk_delegate_handler.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/ui/hint_menu.h"
#include "game/ui/mobile_manager.h"
#include "game/ui/screenshot.h"
#include "game/ui/toggle_button.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/simple_animation_events.h"
#include "tests/playground.h"

namespace {

// The HUD as it is played, in its own scene.
class HudTest : public Playground {
 protected:
  HudTest() {
    Engine::Begin({.scene = "hud", .saves = folder_, .headless = true});
    Frames(2);
  }
  ~HudTest() override {
    // Looked at while the engine still runs. A test that expects a fault has to clear the list
    // itself, or it fails here.
    EXPECT_EQ(faults, std::vector<std::string>());
    Engine::End();
  }

  static MobileManager& hud() { return *MobileManager::Instance(); }
  void Do(const std::string& deed) {
    // The 0 is the second at which the deed falls due, counted from this call; longer scripts
    // below use times such as 0.1. The two frames give the HUD time to answer before the test
    // looks.
    Input::Play("0 " + deed);
    Frames(2);
  }
  static Object& Part(const char* path) {
    return *ExtensionMethods::FindDeepChild(hud().object(), path);
  }
  static std::string Say(const char* path) { return Part(path).Get<Text>()->text; }

  // The pages that are open, and whether the play goes on.
  static std::string shown() {
    std::string all;
    // The order here is the order in the answer. A page left open below another shows up as a
    // second name and fails the comparison.
    for (const char* page : {"MainMenuButtons", "ResetMenu", "LeaveMenu", "SegmentSelector",
                             "journal", "quotation", "result", "hint"})
      if (Part(page).active()) all += std::string(page) + " ";
    // Time and sound must both run to count as play; if one of them is still held, the answer is
    // "stands still".
    return all + (Time::scale() > 0 && !Loudspeaker::paused() ? "plays" : "stands still");
  }
};

TEST_F(HudTest, PausesNest) {
  // Pauses are counted: two of them and one resume leave 1, and the play still stands. A resume at
  // 0 stays at 0, for a count of -1 would swallow the next pause. ResetPause goes from 2 to 0 at
  // once.
  struct {
    const char* what;
    const char* call;  // as clips do
    int open;
    bool plays;
  } steps[] = {{"resume without a pause", "ResumeGameFromPause", 0, true},
               {"pause", "PauseGame", 1, false},
               {"pause again", "PauseGame", 2, false},
               {"resume one", "ResumeGameFromPause", 1, false},
               {"resume the other", "ResumeGameFromPause", 0, true},
               {"pause", "PauseGame", 1, false},
               {"pause again", "PauseGame", 2, false},
               {"reset", "ResetPause", 0, true},
               {"resume once more", "ResumeGameFromPause", 0, true}};
  for (const auto& step : steps) {
    hud().object().Send(step.call);
    EXPECT_EQ(hud().pauseIndex, step.open) << step.what;
    EXPECT_EQ(Time::scale() > 0, step.plays) << step.what;
    EXPECT_EQ(!Loudspeaker::paused(), step.plays) << step.what;
  }
}

TEST_F(HudTest, EveryPageAnswersToKeysPadAndFinger) {
  // Each row starts from the page that the row before it left open, so rows can't be moved or
  // dropped on their own.
  struct {
    const char *deed, *shown;
    int frames = 0;  // before it
  } steps[] = {
      {"key Escape tap", "MainMenuButtons stands still"},
      {"key Return tap", "plays"},  // "resume" is chosen first
      {"touch 0 tap 52 668", "MainMenuButtons stands still"},
      {"pad Right tap", "plays"},
      {"key Escape tap", "MainMenuButtons stands still"},
      {"key Escape tap", "plays"},
      {"key Escape tap", "MainMenuButtons stands still"},
      {"key V tap", "LeaveMenu stands still"},  // a telephone's back key
      {"key Escape tap", "MainMenuButtons stands still"},
      {"touch 0 tap 200 348", "LeaveMenu stands still", 20},  // the sheet has come down
      {"touch 0 tap 200 500", "LeaveMenu stands still"},      // the sheet itself
      {"touch 0 tap 900 300", "MainMenuButtons stands still"},
      {"pad Start tap", "plays"},
      {"pad Start tap", "MainMenuButtons stands still"},
      {"pad Start tap", "plays"},
      {"key Escape tap", "MainMenuButtons stands still"},
      {"key Down tap", "MainMenuButtons stands still"},
      {"key Down tap", "MainMenuButtons stands still"},
      {"pad Lower tap", "journal stands still"},
      {"key Escape tap", "MainMenuButtons stands still"},
      {"key Up tap", "MainMenuButtons stands still"},  // round to the last one
      {"key Return tap", "ResetMenu stands still"},
      {"pad Right tap", "MainMenuButtons stands still"},
      {"touch 0 tap 200 592", "plays"},
      {"key 1 tap", "quotation stands still"},
      {"key Return tap", "quotation stands still"},  // nobody can have read it
      {"touch 0 tap 1188 84", "quotation stands still"},
      {"key Return tap", "quotation plays", 40},  // while the sheet is drawn up
  };
  for (const auto& step : steps) {
    Frames(step.frames);
    Do(step.deed);
    EXPECT_EQ(shown(), step.shown) << step.deed;
  }
  Frames(30);
  EXPECT_EQ(shown(), "plays");
  Do("key 4 tap");
  EXPECT_EQ(shown(), "result stands still");
  for (const char* deed : {"key Escape tap", "pad Start tap"}) {
    Do(deed);
    EXPECT_EQ(shown(), "result stands still") << deed << ": there is no way back";
  }
  Frames(40);
  Do("pad Lower tap");
  EXPECT_EQ(shown(), "plays");
  Do("key 3 tap");
  Frames(80);
  Do("touch 0 tap 1228 668");
  EXPECT_EQ(shown(), "hint stands still");
  EXPECT_EQ(Say("counter"), "1/2");
  Do("key Return tap");
  EXPECT_EQ(Say("counter"), "2/2");
  Do("key Escape tap");
  EXPECT_EQ(shown(), "plays");
}

TEST_F(HudTest, TheHintLessonLetsKeysGoOn) {
  hud().ShowHintTutorialAnim();
  Hint_Menu::Instance->SetHintMenu(Hint_Menu::tutorial);
  Hint_Menu::Instance->ShowMenu();
  Frames(2);
  Do("key Escape tap");
  EXPECT_EQ(shown(), "hint stands still") << "no menu opens below it";
  Do("key Return tap");
  EXPECT_EQ(shown(), "plays");
  // A pause left over would keep the play still after the next menu: from 1 up to 2, and back to 1
  // only.
  EXPECT_EQ(hud().pauseIndex, 0);
}

TEST_F(HudTest, WhoeverConfirmsTheHintLessonEndsItsOwnPauseAlone) {
  // A pause from elsewhere comes first, so that the lesson's own is the second. Confirming takes
  // off one, and the play goes on only after the resume below.
  hud().PauseGame();
  Hint_Menu::Instance->SetHintMenu(Hint_Menu::tutorial);
  Hint_Menu::Instance->ShowMenu();
  hud().object().Send("ConfirmHintTutorial");
  EXPECT_EQ(shown(), "stands still");
  hud().ResumeGameFromPause();
  EXPECT_EQ(shown(), "plays");
  // SetHintMenu isn't called again, so the confirmation itself must have switched the menu from
  // the lesson to hints.
  Hint_Menu::Instance->ShowMenu();
  EXPECT_TRUE(Part("hint/hint screen").active()) << "a hint comes next";
}

TEST_F(HudTest, AHintIsStillOfferedAfterTheMenu) {
  hud().ShowHintButtonAnim();
  Frames(60);
  Do("key Escape tap");
  Do("key Return tap");
  Frames(6);
  EXPECT_TRUE(Part("Hint_Button/mark/ButtonImage").active());
}

TEST_F(HudTest, TestersPressButtonsInPlaceOfKeys) {
  Do("touch 0 tap 370 30");  // nothing is there yet
  EXPECT_FALSE(Part("frames").active());
  // This one brings out the others and, tapped again further down, takes them away. After that a
  // tap at 370 has to leave the frames as they are.
  Do("touch 0 tap 280 30");
  Do("touch 0 tap 370 30");
  EXPECT_TRUE(Part("frames").active());
  Do("touch 0 tap 490 30");
  EXPECT_TRUE(QuotationManager::IsQuoteFound(7));
  Do("touch 0 tap 610 30");
  EXPECT_FALSE(QuotationManager::IsQuoteFound(7));
  Do("touch 0 tap 280 30");
  Do("touch 0 tap 370 30");
  EXPECT_TRUE(Part("frames").active()) << "its button is gone";
}

TEST_F(HudTest, APageOfControlsComesAndGoes) {
  Ref<Object> page = FindNamed("controls");
  std::string shown;
  for (const char* deed : {"key D tap", "key 7 tap", "touch 0 tap 640 500"}) {
    Do(deed);
    shown += page->Get<Canvas>()->enabled() ? "there " : "gone ";
  }
  EXPECT_EQ(shown, "gone there gone ");
}

TEST_F(HudTest, WhoeverBeginsAnewIsTaughtWhereHeGetsToTheLettersAgain) {
  hud().lesson = Hud::Lesson::AtTheRow;
  Do("key Escape tap");
  hud().RetryPressed();
  EXPECT_EQ(shown(), "plays");
  Frames(80);
  Do("key D tap");
  Frames(80);
  EXPECT_FALSE(Part("scrambler lesson").active());
}

// They can be played before the story, which teaches it all the same.
TEST_F(HudTest, AMiniGameTakesNobodysLessonAway) {
  Menu::mMiniGame = true;
  Frames(2);
  EXPECT_EQ(hud().lesson, Hud::Lesson::ToCome);
  // The flag is static and outlives the fixture, so it is put back for the tests that follow.
  Menu::mMiniGame = false;
}

// Asks whether he wants to leave, and he does.
class Publisher : public PlatformServices {
 public:
  void Call(const std::string& method, const std::vector<std::string>&) override {
    // The answer isn't given within the call but queued until TakeMessages() is asked for it. Only
    // closeGame quits.
    if (method == "exit") messages_.push_back({"OnExitCallBack", "0"});
    if (method == "closeGame") Engine::Quit();
  }
  std::vector<Message> TakeMessages() override { return std::exchange(messages_, {}); }

 private:
  std::vector<Message> messages_{{"SdkLife", "onCreate"}};
};

TEST_F(HudTest, TheBackKeyLeavesTheGameFromTheMenu) {
  PlatformServices::Set(std::make_unique<Publisher>());
  Frames(2);
  Do("key V tap");
  Do("key V tap");
  Frames(3);
  EXPECT_TRUE(Engine::quitting());
}

TEST_F(HudTest, WhoeverSaysYesLeavesTheGame) {
  for (const char* deed : {"key V tap", "key V tap", "key Down tap"}) Do(deed);
  EXPECT_FALSE(Engine::quitting());
  Do("key Return tap");
  EXPECT_TRUE(Engine::quitting());
}

TEST_F(HudTest, OffersWhatAPublisherDoesOnlyWhereOneIs) {
  hud().ActivateMainMenu();
  EXPECT_TRUE(Part("Sound").active());
  EXPECT_FALSE(Part("Rate").active() || Part("Share").active());
  PlatformServices::Set(std::make_unique<Publisher>());
  EXPECT_EQ(Instantiate(Load<Template>("ui/share"))->Child("text")->Get<Text>()->text,
            LanguageManager::TRANS("menu.picture.share"));
}

TEST(HudOnAPhoneTest, WhateverAThumbIsToHitIsLargeEnough) {
  constexpr float kLeast = 7;                   // millimetres,
  // A screen of 2400 by 1080 has a diagonal of about 2632 dots. Over 6 inches of 25.4 mm that
  // makes some 17.3 dots to the millimetre, so 7 mm are about 121 dots.
  constexpr float kDots = 2632 / 6.0f / 25.4f;  // and dots in one of them, on a screen of 6 inches
  Engine::Begin({.scene = "hud", .headless = true, .width = 2400, .height = 1080});
  Engine::Frame(1 / 30.0f);
  for (const Ref<Button>& button :
       MobileManager::Instance()->object().GetAllBelow<Button>(Include::Everything)) {
    RectTransform& place = *button->object().Get<RectTransform>();
    // Two points one dot apart on the screen lie 1 / (dots per unit) apart in the button's own
    // space, so this is the number of millimetres in one unit. At 1.5 dots to a unit it comes to
    // 0.087, and a button needs 81 units each way.
    float unit = 1 / glm::distance(place.FromScreen({0, 0}), place.FromScreen({1, 0})) / kDots;
    EXPECT_GE(place.rect().width * unit, kLeast) << button->object().path();
    EXPECT_GE(place.rect().height * unit, kLeast) << button->object().path();
  }
  Engine::End();
}

// Nothing of the game's own does, but another scene, or another device, may.
TEST_F(HudTest, AnswersWhateverSomebodyElseAsks) {
  // Static, because a local class can't use the automatic variables of the function around it; the
  // lambdas reach them without a capture, too.
  static bool allowed, retried;
  class Careful : public Publisher {
   public:
    bool Allows(const std::string&) const override { return allowed; }
    void AskFor(const std::string&, std::function<void()> yes) override { allowed = true, yes(); }
  };
  sdkDelegateHandler& handler = MakeObject("handler")->Add<sdkDelegateHandler>();
  // The rows run in order on one HUD: the second lets go what the first pressed, and the fourth
  // closes the menu that the third opened.
  struct {
    const char* what;
    std::function<void()> ask;
    std::function<bool()> answered;
  } cases[] = {
      {"a button in place of the stick", [] { hud().object().Send("RightArrowDown"); },
       [] { return MyInput::GetHorizontalAxisValue() == 1; }},
      {"it is let go", [] { hud().object().Send("RightArrowUp"); },
       [] { return MyInput::GetHorizontalAxisValue() == 0; }},
      {"a hint has nothing to retry", [] { hud().ActivateHintMenu(); },
       [] { return !Part("hint/hint screen/sheet/retry").active(); }},
      {"until somebody says what",
       [] {
         hud().DeactivateHintMenu();
         Hint_Menu::Instance->SetRetryButtonDelegate([] { retried = true; });
         hud().ActivateHintMenu();
         Part("hint/hint screen/sheet/retry").Get<Button>()->Click();
       },
       [] { return retried && Part("hint/hint screen/sheet/retry").active(); }},
      {"the lesson about the board ends",
       [] {
         hud().lesson = Hud::Lesson::SecondPage;
         hud().ConfirmWSTutorial();
       },
       [] { return hud().lesson == Hud::Lesson::Done; }},
      {"a telephone asks before it keeps pictures",
       [] {
         PlatformServices::Set(std::make_unique<Careful>());
         hud().object().Send("CheckPermission");
       },
       [] { return allowed; }},
      {"several hear that the player is known",
       [&] {
         SDKBridge::loginResultDelegate.Add(&handler, &sdkDelegateHandler::getLoginSDKResult);
         hud().object().Child("sdkBridge")->Send("LoginCallBack", std::string("true"));
       },
       [] { return Menu::isLoggedIn; }},
  };
  for (const auto& one : cases) {
    one.ask();
    Frames(2);
    EXPECT_TRUE(one.answered()) << one.what;
  }
}

TEST_F(HudTest, TheSoundButtonHearsOnePressAtATime) {
  std::string heard;
  // The first press mutes, "00"; the one 0.2 s later is ignored and leaves "00"; the one 0.6 s
  // after that counts and gives "11". Volume and saved preference have to agree each time.
  for (float wait : {0.0f, 0.2f, 0.6f}) {
    Frames(static_cast<int>(wait / Time::kStep));
    hud().SoundToggle();
    heard += Log::Join(Loudspeaker::volume(), Preferences::GetFloat("volume"), " ");
  }
  EXPECT_EQ(heard, "00 00 11 ");
}

TEST_F(HudTest, ButtonsReturnWhenNobodyHidesThemAnyMore) {
  const Object& stick = Part("fixedJoysticks");
  EXPECT_TRUE(stick.active());
  Ref<Object> film = MakeObject("film");
  // The film and the hint menu both keep the buttons away. Closing the menu ends one claim, and
  // destroying the film has to end the other with no call to say so.
  Stage::bars.By(film->Add<Canvas>());
  hud().ActivateHintMenu();
  Frames(2);
  EXPECT_FALSE(stick.active());
  hud().DeactivateHintMenu();
  Frames(20);
  EXPECT_FALSE(stick.active()) << "the film goes on";
  Destroy(film);
  Frames(20);
  EXPECT_TRUE(stick.active());
}

TEST_F(HudTest, TheLastPicturesOfAChapterAreSeenWithoutTheMenu) {
  Ref<Object> end = MakeObject("last page");
  end->Add<SimpleAnimationEvents>();
  end->Send("HideMenuButton");
  Frames(2);
  EXPECT_FALSE(hud().menuButton->object().active());
  Destroy(end);
  Frames(2);
  EXPECT_TRUE(hud().menuButton->object().active());
}

TEST_F(HudTest, AFoundSayingIsWrittenDownAndKeptAsAPicture) {
  Do("key 1 tap");
  EXPECT_EQ(Say("quotation/sheet/text"), "");
  Frames(60);
  EXPECT_FALSE(Loudspeaker::paused()) << "the world is heard from below it";
  Text& text = *Part("quotation/sheet/text").Get<Text>();
  EXPECT_TRUE(text.typing());
  hud().ShareQuoteScreenshot();
  // Sharing ends the typing and puts the whole quotation in place at once, for a picture taken
  // halfway would hold only a part of it.
  EXPECT_FALSE(text.typing());
  EXPECT_EQ(text.text, QuotationManager::GetQuotation(4));
  // Any bytes will do as the picture. The unnamed stream closes at the end of the statement, so
  // the file is complete before the next frames run.
  std::ofstream(hud().object().Get<ScreenshotNow>()->GetScreenShotPath()) << "a picture";
  Frames(3);
  EXPECT_TRUE(Say("quotation/glass/share/text").ends_with(folder_.string())) << "a player finds it";
  faults.clear();  // the log says so, too
}

TEST_F(HudTest, TheJournalHidesWhatIsStillToBeFound) {
  QuotationManager::SetQuoteFound(0);
  QuotationManager::SetQuoteFound(2);
  hud().ActivateMainMenu();
  hud().ActivateJournal();
  std::string text = Say("QuotesText2");
  EXPECT_NE(text.find(QuotationManager::GetQuotation(0)), text.npos);
  EXPECT_EQ(text.find(QuotationManager::GetQuotation(1)), text.npos);
  EXPECT_LT(text.find(". . ."), text.find(QuotationManager::GetQuotation(2)));
  Frames(2);
  const RectTransform& page = *Part("QuotesText2").Get<RectTransform>();
  EXPECT_EQ(page.position.y, 0);
  Input::Play("0 key Down down");
  Frames(100);
  EXPECT_GT(page.position.y, 0) << "keys reach the end of it";
}

TEST_F(HudTest, TellsWhatWasAchievedOneAfterTheOtherAndNeverOverAPage) {
  Ref<Object> notice = Instantiate(Load<Template>("ui/achievement"));
  auto told = [&] {
    Ref<Object> slip = notice->Child("slip");
    return slip->active() ? slip->Child("title")->Get<Text>()->text : "";
  };
  hud().ActivateMainMenu();
  VellixAchievement::UnlockTarget();
  VellixAchievement::UnlockTarget();  // once is enough
  VellixAchievement::SetNumberOfCraftedWords(30);
  std::string all;
  for (int frame = 0; frame < 1500; ++frame) {
    if (frame == 100) {
      EXPECT_EQ(told(), "");
      hud().DeactivateMainmenu();
    }
    Frames(1);
    // Notes a title only where it differs from the last one noted. The empty title before the
    // first slip gives the leading line break; later gaps match the break at the end of the text
    // and add nothing.
    if (std::string now = told(); !all.ends_with(now + "\n")) all += now + "\n";
  }
  EXPECT_EQ(all, "\n" + LanguageManager::TRANS("achievement.C03_TARGET") + "\n" +
                     LanguageManager::TRANS("achievement.GEN_CRAFT_1") + "\n");
}

TEST_F(HudTest, WhoeverStopsBeforeHeIsToldOfItFindsItWhenHePlaysOn) {
  VellixAchievement::UnlockChapter3();
  int told = 0;
  for (int run = 0; run < 3; ++run) {
    // Writing the preferences out and opening the folder again stands for leaving the game and
    // coming back. The unlocking is saved before this notice exists, so the first run has to tell
    // of it, and the next two have to know that it was told.
    Preferences::Flush();
    Preferences::Open(folder_);
    Ref<Object> notice = Instantiate(Load<Template>("ui/achievement"));
    bool shown = false;
    for (int frame = 0; frame < 1200; ++frame) {
      Frames(1);
      // Counts the frames in which the slip appears: exchange gives the state before, and shown on
      // the right is already the new one. A slip that stays up for many frames counts once.
      told += !std::exchange(shown, notice->Child("slip")->active()) && shown;
    }
    Destroy(notice);
    EXPECT_EQ(told, 1) << run;
  }
}

// Where nobody plays, a HUD may bring nothing but a way out.
using CreditsTest = Playground;

TEST_F(CreditsTest, WhoeverHasSeenEnoughLeavesThem) {
  Give("scenes/credits.json", R"({"objects": [
    {"name": "hud", "Canvas": {}, "MobileManager": {"isInCreditsScene": true}, "children": [
      {"name": "enough", "Image": {"touchTarget": true},
       "Button": {"click": [{"target": "hud", "method": "RestartGameAftercredits"}]}}]},
    {"name": "fenrir_showdown_cinematic_animation", "RuzizEvents": {"mBlackOverlay": "black"},
     "children": [{"name": "black", "SpriteRenderer": {"color": "#00000000"}}]}]})");
  // The root points to the game's content just while Input::Open runs, and then back to the folder
  // with the test's own scene, or Open("credits") would look in the wrong place.
  Resources::SetRoot("content");  // the game's own axes
  Input::Open("", true);
  Resources::SetRoot(folder_);
  ASSERT_TRUE(Open("credits"));
  const Color& black = FindNamed("black")->Get<SpriteRenderer>()->color;
  Frames(9);
  EXPECT_EQ(black.a, 0);
  Input::Play("0 touch 0 tap 640 360");
  Frames(40);
  EXPECT_GT(black.a, 0.2f);
  Input::Close();
  EXPECT_EQ(faults, std::vector<std::string>());
}

void Play(float seconds) {
  // Half a second is 15 frames; a part of a frame counts as a whole one, so 0.75 s are 23.
  for (int i = 0; i < seconds * 30; ++i) Engine::Frame(1.0f / 30);
}

// A hero of four letters hears the fingers as well as the workshop's does.
TEST(HudPlayTest, ThumbsMoveTheHero) {
  Engine::Begin({.scene = "hero", .headless = true});
  Instantiate(Load<Template>("hud"));
  Play(3);  // his letters find together
  Ref<Transform> hero = World::hero->transform();
  float x = hero->position().x, y = hero->position().y;
  // The finger goes down on the stick, moves 58 to the right and stays there, so he walks until it
  // is lifted further down.
  Input::Play("0 touch 0 down 112 98\n0.1 touch 0 move 170 98");
  Play(1);
  EXPECT_GT(hero->position().x, x + 3);
  Input::Play("0 touch 1 tap 1188 96");
  Play(0.3f);
  EXPECT_GT(hero->position().y, y + 0.5f);
  Input::Play("0 touch 0 up");
  Play(1.5f);
  x = hero->position().x;
  Play(0.5f);
  EXPECT_NEAR(hero->position().x, x, 0.01f);
  Engine::End();
}

// Beside a loose letter the arrow lifts it. A word that he has built he leaps over, and a letter
// that is carved in stone as well.
TEST(HudPlayTest, WhoeverJumpsOverHisWordLeavesItAlight) {
  enum Case { Loose, Heavy, Carved, Word };
  // The same two taps in four cases: the first takes hold, the second is the jump. Loose, he lifts
  // the letter; Heavy, nothing gives way and the button is faded; Carved or Word, he leaps more
  // than 1 up and lets go.
  for (Case now : {Loose, Heavy, Carved, Word}) {
    SCOPED_TRACE(now);
    World::startSegment = "solid";
    Engine::Begin({.scene = "chapter2", .headless = true});
    Play(2);
    Input::Play("0 touch 0 down 112 98\n0.1 touch 0 move 170 98");
    // Walks until the action button is no longer faded, at the most 5 s; after that letterHit is
    // used without a check.
    for (int i = 0; i < 50 && Hud::Instance->actionButtonfaded; ++i) Play(0.1f);
    const Hero& hero = *World::myHeroController;
    LetterBehaviour& letter = *hero.letterHit->object().Get<LetterBehaviour>();
    if (now == Heavy) letter.letterScript->keptDown = true;
    letter.taken = now == Carved;
    Input::Play("0 touch 1 tap 1068 96");
    Play(0.5f);
    // Still walking with the letter held, he pushes it until "soil" stands, which makes this the
    // case of a built word.
    for (int i = 0; i < 50 && now == Word && WordCraft::GetHWCI("soil") < 0; ++i) Play(0.1f);
    const Image& answer = *FindNamed("jump")->Child("answer")->Get<Image>();
    bool leaps = now == Carved || now == Word;
    EXPECT_EQ(answer.enabled(), leaps) << "one button lifts";
    EXPECT_EQ(Hud::Instance->actionButton2->color.a == 1, now == Loose || now == Word);
    Ref<Object> held = FindNamed("action")->Child("held");
    EXPECT_TRUE(held->active());

    float y = hero.transform().position().y;
    Input::Play("0 touch 1 tap 1188 96");
    Play(0.3f);
    EXPECT_EQ(hero.letterLifted(), now == Loose);
    EXPECT_EQ(hero.transform().position().y > y + 1, leaps);
    EXPECT_EQ(held->active(), !leaps);
    EXPECT_EQ(Hud::Instance->jumpButtonfaded, now == Heavy);
    Play(1.5f);
    // The finger still holds the stick, so a heavy letter is pushed on until it completes "soil";
    // a loose one has been lifted by now and completes nothing. For a carved one nothing is asked.
    if (now != Carved) {
      EXPECT_EQ(WordCraft::GetHWCI("soil") >= 0, now != Loose) << "he pushes a heavy one on";
    }
    Engine::End();
  }
}

TEST(HudPlayTest, TakesHoldForWhoeverPressesJustBeforeHeIsThere) {
  for (float early : {0.2f, 1.0f}) {
    World::startSegment = "mend";
    Engine::Begin({.scene = "chapter1", .headless = true});
    Play(2);
    const Hero& hero = *World::myHeroController;
    // Here early becomes a distance at 7 units a second. With 0.2 he presses 5.2 units on, 1.4
    // before the point at 6.6; with 1.0 the sum is -0.4, so he presses where he stands.
    float reach = hero.transform().position().x + 6.6f - early * 7;  // the m lies 9 before him
    Input::Play("0 touch 0 down 112 98\n0.1 touch 0 move 170 98");
    for (int i = 0; i < 90 && hero.transform().position().x < reach; ++i) Play(1 / 30.0f);
    // Still out of reach, so the press can't take hold at once and has to be remembered: 0.2 s is
    // short enough for that, 1 s is too long.
    ASSERT_TRUE(Hud::Instance->actionButtonfaded);
    Input::Play("0 touch 1 tap 1068 96");
    Play(1.5f);
    EXPECT_EQ(hero.HoldsOn(), early < 0.5f);
    Engine::End();
  }
}

// The play stands still while a fist points at the button for hints.
TEST(HudPlayTest, WhoeverPlaysOnWantsNoHint) {
  for (const char* press :
       {"touch 0 tap 1188 96", "touch 0 tap 1068 96", "key W tap", "key A down"}) {
    World::startSegment = "up";
    Engine::Begin({.scene = "prologue", .headless = true});
    Play(2);
    MobileManager::Instance()->ShowHintTutorialAnim();
    Play(1.2f);
    EXPECT_EQ(Time::scale(), 0);
    Input::Play(std::string("0 ") + press);
    Play(0.2f);
    EXPECT_EQ(Time::scale(), 1) << press;
    Engine::End();
  }
}

TEST(HudPlayTest, ANewSceneFindsHisHandsFree) {
  World::startSegment = "hope";
  Engine::Begin({.scene = "chapter2", .headless = true});
  Play(2);
  Input::Play("0 touch 0 down 112 98\n0.1 touch 0 move 170 98");
  const Hud& hud = *Hud::Instance;
  for (int i = 0; i < 50 && hud.actionButtonfaded; ++i) Play(0.1f);
  // Takes hold at 0, lifts at 0.5, and taps the same button again at 0.65. By then it offers the
  // throw, so the quick second tap has to be ignored.
  Input::Play("0 touch 0 up\n0 touch 1 tap 1068 96\n0.5 touch 1 tap 966 90");
  Input::Play("0.65 touch 1 tap 966 90");
  Play(2);
  EXPECT_TRUE(World::myHeroController->letterLifted()) << "whoever taps twice throws nothing";
  EXPECT_EQ(hud.actionButton2->sprite, hud.throwSprite);
  World::startSegment = "hope";
  Scenes::Load("chapter2");
  // The same reference is used on after the load, so the HUD has to outlive it, and its buttons
  // have to forget the letter that he carried before.
  for (int i = 0; i < 80 && !hud.actionButtonfaded; ++i) Play(0.1f);
  EXPECT_TRUE(hud.actionButtonfaded);
  EXPECT_EQ(hud.actionButton2->sprite, hud.liftSprite);
  Engine::End();
}

TEST(HudPlayTest, NoButtonsLieOverAFilm) {
  World::startSegment = "up";
  Engine::Begin({.scene = "prologue", .headless = true});
  Input::Play("0 touch 0 down 112 98");
  Play(2);
  const Canvas& thumbs = *FindNamed("thumbs")->Get<Canvas>();
  World::myHeroController->BlockMovementToIdle();
  // The buttons hide only after he has been held for a while: at 0.9 s they are still full, at 1.5
  // s gone. They have to be back within 0.2 s of his being free.
  Play(0.9f);
  EXPECT_EQ(thumbs.alpha, 1) << "he may only have walked through a door";
  Play(0.6f);
  EXPECT_EQ(thumbs.alpha, 0);
  World::myHeroController->AllowMovement();
  Play(0.2f);
  EXPECT_EQ(thumbs.alpha, 1);
  Engine::End();
}

TEST_F(HudTest, TheButtonForThePictureSaysWhatItIsLike) {
  hud().ActivateMainMenu();
  for (const char* look : {"menu.picture.fast", "menu.picture.fine"}) {
    Part("Quality").Get<Button>()->Click();
    EXPECT_EQ(Say("Quality/text"), LanguageManager::TRANS(look));
    EXPECT_EQ(Hud::GetQualityMode() == Hud::LOW, look == std::string("menu.picture.fast"));
  }
}

TEST_F(HudTest, AToggleStepsThroughItsLooks) {
  ToggleButton toggle;
  toggle.m_ButtonImage = MakeObject("picture")->Add<Image>();
  toggle.m_States = {{"", {1, 0, 0}}, {"", {0, 1, 0}}};
  auto green = [&] { return toggle.m_ButtonImage->color.g; };
  // There are two looks, so 5 is past the end and has to land on the second, whose green is 1.
  // From there a click wraps to the first.
  toggle.InitWithState(5);
  EXPECT_EQ(green(), 1);
  toggle.OnClickToggle();
  EXPECT_EQ(green(), 0);
  toggle.OnClickToggle();
  EXPECT_EQ(green(), 1);
}

}  // namespace
