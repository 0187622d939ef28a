/*
 * Leads the game's menu through small scenes made for the purpose and checks the ways from the
 * title into a chapter and back, and what is stored on them. The fixture writes scenes and
 * templates into its own folder, where the preferences lie too. Begin shows the title, Tap presses
 * a key, and Arrive does what a chapter's world would do once it is loaded; without it a chosen
 * chapter stays on its way. Whatever a test wants to find stored or changed in a scene has to be
 * written before Begin. Menu, Preferences and DeveloperCfg are shared by the whole program.
 */
#include "game/play/game_flow.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/graphics/text_mesh.h"
#include "engine/input/input.h"
#include "engine/resources/template.h"
#include "engine/resources/text.h"
#include "engine/storage/preferences.h"
#include "game/camera/parallax.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/preference_storage.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/foundation/screen_manager.h"
#include "game/platform/achievement_engine.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/chapter_end.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "tests/game/play/story_stage.h"

namespace {

constexpr float kFrame = 1.0f / 30;

// A title, an empty scene, and a chapter in which somebody plays.
class MenuTest : public StoryStage {
 protected:
  MenuTest() {
    Preferences::Open(folder_);
    // Has to be written before Project::Open. The scenes and templates can follow later, as none
    // is needed until Begin.
    Give("project.json", R"({"layers": ["main"], "sorting_layers": ["Default"],
      "scenes": ["title"]})");
    Project::Open();
    Give("input.json", "{}");
    Give("templates/menu.json",
         R"({"name": "menu", "tag": "menu", "GameFlow": {}, "PauseGame": {}})");
    Give("scenes/title.json", R"({"objects": [{"name": "camera", "Camera": {"main": true}},
      {"name": "input", "MyInput": {}}, {"name": "start", "MenuSegmentCuts": {"menuPrefab": "menu"}}]})");
    Give("scenes/transit.json", R"({"objects": [{"name": "door", "EmptySceneManager": {}}]})");
    Give("scenes/return.json", R"({"objects": [{"name": "door", "PreLoadMainMenu": {}}]})");
    Give("templates/chapter.json", R"({"name": "input", "MyInput": {}})");
  }
  ~MenuTest() override {
    // Both flags are static, so they are set back whatever Begin or a test has made of them.
    DeveloperCfg::mobile = true;
    DeveloperCfg::mPlayerbuild = false;
  }

  void Begin(bool mobile) {
    DeveloperCfg::mobile = mobile;
    Scenes::Load(0);
    // 180 frames of a thirtieth of a second: six seconds for the title to come up.
    Frames(60 * 3, kFrame);
  }
  void Tap(const std::string& key) {
    Input::Play("0 key " + key + " tap");
    // A few frames, so that the press, the release and what the menu does about them are over when
    // the test goes on.
    Frames(4, kFrame);
  }
  // What a chapter's world does when its picture has come.
  void Arrive(int segment) {
    Frames(20, kFrame);
    // A failure here leaves Arrive alone and not the test that called it, which goes on without
    // the calls below.
    ASSERT_EQ(Scenes::name(), story::SceneOf(Menu::chapterNumber));
    GameFlow::Instance()->MenuAsGameMenu();
    GameFlow::Instance()->UpdateMenu(Menu::chapterNumber, segment);
    GameFlow::Instance()->NotifyThatLoadingSceneIsDone();
  }
  // On a phone, with more behind him than that.
  void GoOnInTheThirdSegment() {
    // Segments count from 0, so 2 is the third. The 6 achieved segments reach beyond it, so he
    // goes on at an earlier place than his furthest. All of it is stored before Begin, which reads
    // it.
    Preferences::SetInt("segment", 2);
    Preferences::SetInt("chapter", 0);
    Preferences::SetInt("achievedSegments", 6);
    Begin(true);
    Tap("Space");
    Arrive(2);
  }
  static int Stored(const char* key) { return SaveGameWrapper::getInstance().GetInt(key); }
};

TEST_F(MenuTest, OneTouchLeadsFromTheTitleIntoPlay) {
  Begin(true);
  EXPECT_EQ(Scenes::name(), "title");
  Tap("Space");
  Arrive(0);
  // Reaching a segment stores it twice: as the place to go on from and as the furthest that was
  // achieved.
  GameFlow::Instance()->UpdateMenu(0, 4);
  EXPECT_EQ(Stored("segment"), 4);
  EXPECT_EQ(Stored("achievedSegments"), 4);
  EXPECT_FALSE(Menu::menuActive);
}

TEST_F(MenuTest, APhoneFreesTheOldSceneBeforeItLoadsTheNextOne) {
  Give("text/tale", "once");
  Begin(true);
  Tap("Space");
  for (const char* platform : {"Linux", "Android"}) {
    DeveloperCfg::platform = platform;
    Arrive(0);
    // Builds by hand what a chapter has in its scene, so that it can be seen whether the restart
    // takes it down at once (Android) or leaves it until the next scene is there (Linux).
    Ref<Object> world = MakeObject("world");
    world->SetTag("world");
    world->Add<World>();
    world->Add<BackgroundParallax>();
    MakeObject("Parallax", world);
    GameFlow::Instance()->RestartScene();
    Frames(1, kFrame);
    EXPECT_EQ(Scenes::name(), "prologue") << "it is still seen";
    EXPECT_EQ(bool(FindNamed("Parallax")), DeveloperCfg::IsLinux()) << platform;
    // Loaded while the old scene is still there. Twenty frames later it shows whether the change
    // of scenes has thrown out what nobody holds any more.
    Load<TextFile>("tale");
    Frames(20, kFrame);
    EXPECT_EQ(Resources::LoadedPaths(typeid(TextFile)).contains("tale"), DeveloperCfg::IsLinux());
  }
  // The platform is static and has to be the real one again for other tests.
  DeveloperCfg::platform = Device::platform();
}

TEST_F(MenuTest, OnlyWhoeverTriesOutABuildHasKeysForOtherLists) {
  Give("templates/menu.json",
       R"({"name": "menu", "tag": "menu", "GameFlow": {}, "MenuForDevelopers": {}})");
  // With a brightness stored, the page that asks for it doesn't come between the title and the
  // menu.
  Preferences::SetFloat("gamma", 1);
  Begin(false);
  Tap("Return");
  for (bool tries : {false, true}) {
    DeveloperCfg::mPlayerbuild = tries;
    Tap("N");
    // One comparison for both rounds: the restart must be the last point for whoever tries out a
    // build, and must not be for anybody else.
    EXPECT_EQ(GameFlow::Instance()->menuIndexes.back() == GameFlow::MenuPointIndex::RESTART, tries);
  }
}

TEST_F(MenuTest, AConsoleAsksWhoPlaysAndIsLeftByItsOwnButton) {
  DeveloperCfg::platform = "Xbox One";
  Begin(false);
  // The menu has made its list during Begin, so the platform can be set back before anything is
  // checked.
  DeveloperCfg::platform = Device::platform();
  const auto& points = GameFlow::Instance()->menuIndexes;
  EXPECT_EQ(points.back(), GameFlow::MenuPointIndex::ACCOUNTPICKER);
  EXPECT_EQ(std::ranges::count(points, GameFlow::MenuPointIndex::EXIT), 0);
}

TEST_F(MenuTest, ADemoTeachesTheScramblerASegmentEarlier) {
  Begin(true);
  EXPECT_EQ(Menu::wSTutorialSegmentNumber(), 5);
  // Leaves the first title, so that Begin loads the scene anew with the demo's setting.
  Play::LeaveScene();
  Give("scenes/title.json", R"({"objects": [{"name": "camera", "Camera": {"main": true}},
    {"name": "input", "MyInput": {}},
    {"name": "start", "MenuSegmentCuts": {"menuPrefab": "menu", "worldIsDemo": true}}]})");
  Begin(true);
  // In the whole game the number is 5, as checked above; in the demo segment 4 must do.
  Menu::segmentNumber = 4;
  EXPECT_TRUE(Menu::InScrambleTutSegment());
}

TEST_F(MenuTest, NothingLeadsPastTheHealthNoticeUntilItWasRead) {
  Give("scenes/title.json", R"({"objects": [{"name": "camera", "Camera": {"main": true}},
    {"name": "input", "MyInput": {}}, {"name": "title"},
    {"name": "notice", "active": false, "ChineseHealthNoticeNotifier": {}},
    {"name": "start", "MenuSegmentCuts": {
      "menuPrefab": "menu", "mOrsavelLogo": "notice", "mVellixLogo": "title"}}]})");
  Begin(true);
  Tap("Space");
  // Two seconds in which a chapter would have been loaded, had the key been taken. After the
  // notice reports its end, the same key leads into play.
  Frames(60, kFrame);
  EXPECT_EQ(Scenes::name(), "title");
  FindNamed("notice")->Send("HealthNoticeOver");
  Frames(10, kFrame);
  Tap("Space");
  Arrive(0);
}

TEST_F(MenuTest, WhateverTouchesARestartPlaysTheSegmentAgain) {
  Give("templates/letter.json", R"({"name": "letter", "Body": {}, "BoxCollider": {}})");
  Give("templates/sheet.json",
       R"({"name": "sheet", "BoxCollider": {"trigger": true, "size": [1, 99]},
    "RestartScene": {"forClimbers": true}})");
  Give("templates/edge.json", R"({"name": "edge", "BoxCollider": {"trigger": true, "size": [1, 99]},
    "RestartScene": {}})");
  GoOnInTheThirdSegment();
  // The three are placed without a position of their own and so overlap. The letter lies in the
  // sheet, which waits for climbers and must not react to it; the edge lacks that condition and
  // must.
  Instantiate(Load<Template>("letter"));
  Instantiate(Load<Template>("sheet"));
  Frames(6, kFrame);
  EXPECT_FALSE(Menu::menuIsLoading) << "nobody has climbed up to it";
  Instantiate(Load<Template>("edge"));
  Frames(6, kFrame);
  EXPECT_TRUE(Menu::menuIsLoading);
  Arrive(2);
  EXPECT_EQ(Menu::startSegment, 2);
}

TEST_F(MenuTest, OnlyANewPlayersNumbersBeginAtNone) {
  for (bool played : {false, true}) {
    Preferences::DeleteAll();
    // A number left over from somewhere else. It must be set to 0 when no achieved segment is
    // stored, and stay 3 when there is one.
    Preferences::SetInt("LIE_STAT", 3);
    if (played) Preferences::SetInt("achievedSegments", 6);
    Begin(false);
    Tap("Return");
    EXPECT_EQ(Stored("LIE_STAT"), played ? 3 : 0);
    Play::LeaveScene();
  }
}

TEST_F(MenuTest, TheNameIsWrittenForWhoeverReadsIt) {
  // The language comes from the environment, so it has to be set before the title is loaded and
  // chooses its logo.
  setenv("LANG", "zh_CN.UTF-8", 1);
  Give("scenes/title.json", R"({"objects": [{"name": "camera", "Camera": {"main": true}},
    {"name": "input", "MyInput": {}}, {"name": "title"}, {"name": "title in Chinese"},
    {"name": "start", "MenuSegmentCuts": {"menuPrefab": "menu", "mVellixLogo": "title",
      "mVellixLogoChinese": "title in Chinese"}}]})");
  Begin(true);
  EXPECT_EQ(GameFlow::Instance()->mLogos[1]->name(), "title in Chinese");
}

TEST_F(MenuTest, KeysLeadThroughThePagesIntoPlayAndBack) {
  Begin(false);
  Tap("Return");  // ends the title; the brightness is wanted first, and no key leads past it
  Tap("Escape");
  Ref<GameFlow> menu = GameFlow::Instance();
  EXPECT_EQ(menu->subMenuType, GameFlow::SubMenuType::BRIGHTNESS);
  Tap("Return");
  EXPECT_EQ(menu->subMenuType, GameFlow::SubMenuType::NONE);
  Tap("Return");
  Arrive(3);
  // Time shows who is in charge: it runs at 1 in play and stands at 0 while the menu lies over it.
  // Back at the title it has to run again, although the menu is active there.
  EXPECT_EQ(Time::scale(), 1);
  Tap("Escape");
  EXPECT_TRUE(Menu::menuActive);
  EXPECT_EQ(Time::scale(), 0);
  EXPECT_TRUE(Stage::covered) << "hints of the play stand among the menu's words";
  Tap("Escape");
  EXPECT_FALSE(Menu::menuActive);
  EXPECT_EQ(Time::scale(), 1);
  EXPECT_FALSE(Stage::covered);

  Tap("Escape");
  // Five steps down from the first point lead to the one that goes back to the title.
  for (int i = 0; i < 5; ++i) Tap("Down");
  Tap("Return");
  Frames(60, kFrame);
  EXPECT_EQ(Scenes::name(), "title");
  EXPECT_EQ(Time::scale(), 1);
  EXPECT_TRUE(Menu::menuActive);
  EXPECT_EQ(menu->menuIndexes[0], GameFlow::MenuPointIndex::RESUME);
  // The first point is now to resume, and it must lead to segment 3, where he left.
  Tap("Return");
  Arrive(3);
  EXPECT_EQ(Menu::startSegment, 3);
}

TEST_F(MenuTest, WhoeverLeavesTheCarouselGoesOnWhereHeWas) {
  GoOnInTheThirdSegment();
  Ref<GameFlow> menu = GameFlow::Instance();
  menu->ActivateMenu(true);
  Frames(2, kFrame);
  Tap("Right");
  // Just a choice so far. What is saved meanwhile must still be segment 2, and closing the menu
  // must bring the number back to 2.
  EXPECT_EQ(menu->Chosen().segment, 3);
  menu->SaveProgress();  // the night may fall meanwhile
  EXPECT_EQ(Stored("segment"), 2);
  menu->ActivateMenu(false);
  EXPECT_EQ(Menu::segmentNumber, 2);

  menu->ActivateMenu(true);
  Frames(2, kFrame);
  Tap("Right");
  // Confirms the choice. From here on closing the menu no longer takes it back, and segment 3 is
  // loaded.
  menu->TouchMiddleButtonClicked();
  menu->ActivateMenu(false);  // too late to go back
  Arrive(3);
  EXPECT_EQ(Menu::startSegment, 3);
}

// A phone's carousel is the whole of its title.
TEST_F(MenuTest, NoKeyLeadsOutOfTheCarouselButAChoice) {
  GoOnInTheThirdSegment();
  Ref<GameFlow> menu = GameFlow::Instance();
  Input::Play("0 pad connect Some Pad\n0.1 pad Start tap");
  Frames(6, kFrame);
  EXPECT_FALSE(Menu::menuActive) << "in play the HUD has a menu of its own";
  // Back at the title the carousel has to stay open whatever is pressed, until Return chooses
  // segment 2, where he was.
  menu->LoadMainMenu();
  Frames(60, kFrame);
  for (const char* deed : {"0 key Escape tap", "0 pad Start tap", "0 pad Right tap"}) {
    Input::Play(deed);
    Frames(4, kFrame);
    EXPECT_EQ(menu->subMenuType, GameFlow::SubMenuType::CHAPTER_SELECTION) << deed;
  }
  Tap("Return");
  Arrive(2);
}

TEST_F(MenuTest, WhatWasStoredLeadsIntoPlayAndLight) {
  // Brightness and volume are stored as values that are no numbers. Compared with anything they
  // would give false, so the menu has to notice them and fall back to 1.25 and 1.
  Give("preferences.txt",
       "\"segment\" int 4\n\"chapter\" int 2\n\"achievedSegments\" int 23\n"
       "\"gamma\" float nan\n\"volume\" float nan\n\"graphicSettings\" int 0\nend\n");
  // The fixture opened this folder before the text was written, so it has to be read again.
  Preferences::Open(folder_);
  Begin(false);
  EXPECT_EQ(Menu::gamma, 1.25f);
  EXPECT_EQ(Menu::mVolume, 1);
  EXPECT_EQ(ScreenManager::GetInstance()->GetGraphicsSettings(), 0);
  Tap("Return");
  Tap("Return");
  Arrive(4);
  EXPECT_EQ(Menu::startSegment, 4);
  EXPECT_EQ(GameFlow::Instance()->segmentsAchieved, 23);
}

TEST_F(MenuTest, ItsTemplateSaysHowBrightThePictureMayBe) {
  // A middle of 1 and a range of 0.25 allow at most 1.25. With nothing stored the middle holds,
  // and the 1.6 stored below is cut down to 1.25.
  Give("templates/menu.json", R"({"name": "menu", "tag": "menu",
      "GameFlow": {"mBrightnessMiddle": 1, "mBrightnessRange": 0.25}})");
  Begin(false);
  EXPECT_EQ(Menu::gamma, 1) << "as it was drawn";
  Preferences::SetFloat("gamma", 1.6f);
  GameFlow::Instance()->LoadProgress();
  EXPECT_EQ(Menu::gamma, 1.25f);
}

TEST_F(MenuTest, TheStoredQualityHoldsInAnySceneThatIsPlayedFirst) {
  // No scene is loaded here: asking for the ScreenManager must be enough to make the stored
  // quality hold.
  Preferences::SetInt("graphicSettings", 0);
  DeveloperCfg::mobile = false;
  EXPECT_EQ(ScreenManager::GetInstance()->GetGraphicsSettings(), 0);
}

TEST_F(MenuTest, TheFirstStartTriesHowFineAPictureTheMachineCanDraw) {
  struct Machine {
    const char* what;
    float loads, draws;   // seconds for a frame
    int chosen, quality;  // what the player has set meanwhile, and what holds
  };
  constexpr int kNothing = -1, kLow = 0, kMedium = 1, kHigh = 2;
  // The first machine is slow at loading and quick at drawing, the others the other way round. So
  // the frames that load must not decide about the quality, or the first would come out low and
  // the second high.
  constexpr Machine kMachines[] = {
      {"fast, with a slow disk", 0.09f, 0.016f, kNothing, kHigh},
      {"slow", 0.016f, 0.025f, kNothing, kLow},
      {"slow, and the player knows", 0.016f, 0.025f, kMedium, kMedium}};
  constexpr int kStall = 4;  // every so many frames
  DeveloperCfg::mobile = false;
  // Switched on for this test and off again at its end, since it is static.
  ScreenManager::triesMachine = true;
  Give("text/print", "");
  Ref<ScreenManager> screen = ScreenManager::GetInstance();
  for (const Machine& machine : kMachines) {
    Preferences::DeleteAll();
    screen->SetGraphicQualitySettings();
    // Three seconds in which every frame has something to load.
    for (float now = 0; now < 3; now += machine.loads) {
      Resources::LoadLater<TextFile>("print");
      Frames(1, machine.loads);
    }
    // The player chooses while the trial is still running. The choice must hold, though the frames
    // that follow are as slow as those of the machine before.
    if (machine.chosen == kMedium) {
      SaveGameWrapper::getInstance().SetInt("graphicSettings", kMedium);
      screen->SetToMed();
    }
    // Every fourth frame stalls for 0.05 s. For the fast machine that makes (0.05 + 3 * 0.016) / 4
    // = 0.0245 s on average, nearly the 0.025 s of the slow one's plain frames, and it must still
    // come out high.
    for (int i = 0; i < 120; ++i) Frames(1, i % kStall == 0 ? 0.05f : machine.draws);
    EXPECT_EQ(screen->GetGraphicsSettings(), machine.quality) << machine.what;
    EXPECT_EQ(Stored("graphicSettings"), machine.quality) << machine.what;
    EXPECT_EQ(ScreenManager::qualitiyFirstInitToLow, machine.quality == kLow) << machine.what;
    EXPECT_EQ(Time::frame_rate(), 30);
  }
  ScreenManager::triesMachine = false;
}

TEST_F(MenuTest, WhoeverStopsAtTheResultsGoesOnBehindThem) {
  Begin(false);
  Ref<GameFlow> menu = GameFlow::Instance();
  menu->UpdateMenu(1, 9);
  // While the results are shown, the menu still names the chapter that has ended, but what is
  // stored already points to the beginning of the next.
  menu->Run(LoadChapterAfterResults(3, 10));
  EXPECT_EQ(Menu::place(), (story::Place{1, 9})) << "the results are those of its end";
  Preferences::Flush();  // the system is going to end it
  Preferences::Open(folder_);
  // Reads what a new start would find: the third chapter's first segment and not the results
  // again.
  menu->LoadProgress();
  EXPECT_EQ(Menu::place(), (story::Place{2, 0}));
  EXPECT_EQ(menu->segmentsAchieved, 19);
}

TEST_F(MenuTest, WhoeverPlaysNextBeginsWhereHeWas) {
  GoOnInTheThirdSegment();
  // Empties the store and then hands over a new one, as when somebody else takes over. The menu
  // has to notice by itself within three seconds, leave the chapter and forget the progress it
  // held.
  Preferences::DeleteAll();
  SaveGameWrapper::getInstance().SetLocalStorage(std::make_unique<PreferenceStorage>());
  Frames(90, kFrame);
  EXPECT_EQ(Scenes::name(), "title");
  EXPECT_TRUE(Menu::menuActive);
  EXPECT_EQ(GameFlow::Instance()->segmentsAchieved, 0);
  Tap("Return");
  Arrive(0);
  EXPECT_EQ(Menu::startSegment, 0);
}

TEST_F(MenuTest, WhoeverClosesTheOtherGameGoesOnWhereThatOneEnded) {
  Give("scenes/title.json", R"({"objects": [{"name": "camera", "Camera": {"main": true}},
    {"name": "input", "MyInput": {}}, {"name": "start", "MenuSegmentCuts": {"menuPrefab": "menu"}},
    {"name": "open twice", "TextMesh": {"text": "two"}, "OpenTwice": {}}]})");
  Give("both/preferences.txt",
       "\"segment\" int 2\n\"chapter\" int 1\n\"achievedSegments\" int 11\nend");
  std::string both = folder_ / "both";
  // Plays the other game by holding a lock on the folder. Such a lock belongs to the opened file
  // and not to the process, so it shuts out a second opening from here as well.
  int other = open(both.c_str(), O_RDONLY);
  ASSERT_EQ(flock(other, LOCK_EX), 0);
  Preferences::Open(both);
  Begin(false);
  EXPECT_TRUE(FindNamed("open twice")->Get<TextMesh>()->enabled());
  EXPECT_EQ(Menu::place(), (story::Place{1, 2}));

  // The other game stores its progress before it ends, so this has to be written before the lock
  // is given up.
  Give("both/preferences.txt",
       "\"segment\" int 4\n\"chapter\" int 2\n\"achievedSegments\" int 23\nend");
  // Gives up the lock. Within four seconds the notice must vanish and the newer progress be read,
  // chapter 2 and segment 4 instead of 1 and 2.
  close(other);
  Frames(120, kFrame);
  EXPECT_FALSE(FindNamed("open twice")->Get<TextMesh>()->enabled());
  EXPECT_EQ(Menu::place(), (story::Place{2, 4}));
  EXPECT_EQ(GameFlow::Instance()->segmentsAchieved, 23);
}

TEST_F(MenuTest, ANewBeginningLeavesTheVolumeAndWhatWasAchieved) {
  Begin(false);
  Ref<GameFlow> menu = GameFlow::Instance();
  GameFlow::SetVolume(0.25f);
  menu->UpdateMenu(0, 6);
  VellixAchievement::UnlockTarget();
  Menu::mMiniGame = true;
  menu->ResetAllProgress();
  // Written out and opened again, so that the checks see what is stored and not what is still in
  // memory.
  Preferences::Flush();
  Preferences::Open(folder_);
  EXPECT_FALSE(Preferences::Has("segment"));
  EXPECT_EQ(Preferences::GetFloat("volume"), 0.25f);
  EXPECT_TRUE(AchievementWrapper::getInstance().IsAchievementUnlocked("C03_TARGET"));
  EXPECT_EQ(menu->segmentsAchieved, 0);
  EXPECT_FALSE(Menu::mMiniGame) << "it is locked again";
}

}  // namespace
