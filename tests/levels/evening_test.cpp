// An evening with the game: from an empty save folder through the logos into play, to the settings,
// to a chosen segment, out of the game, and back to it, without ever changing the device.
#include <gtest/gtest.h>

#include <filesystem>
#include <random>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/object/play.h"
#include "engine/resources/scenes.h"
#include "engine/storage/preferences.h"
#include "engine/time/time.h"
#include "engine/ui/image.h"
#include "game/flow/places.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/screen_manager.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/platform/game_stats_manager.h"
#include "game/play/game_flow.h"
#include "game/play/world.h"
#include "game/ui/mobile_manager.h"
#include "game/walkthrough/walkthrough.h"
#include "game/walkthrough/ways.h"
#include "game/world/chapter.h"
#include "game/world/world_triggers.h"
#include "tests/empty_folder.h"

namespace {

// Runs whole sessions of the game headless on one save folder and checks after each deed which
// page or segment has been reached. ComeBack ends one session and begins the next in the same
// process, so static state that a new process would start afresh is set by hand. Within a session,
// Do plays an input script and runs frames until Now names the expected place. The later fixtures
// build on the same sessions to compare devices, to play the whole story, and to let chance press
// the buttons.
constexpr float kTick = 1.0f / 30, kPatience = 20;  // seconds

class EveningTest : public testing::Test {
 protected:
  // The engine has to end before its save folder is deleted. The mobile flag is static and
  // outlives the fixture, so it is put back to true for whichever test runs next.
  ~EveningTest() override {
    Leave();
    DeveloperCfg::mobile = true;
    std::filesystem::remove_all(folder_);
  }

  void Come(bool mobile, const std::string& place = "") {
    DeveloperCfg::mobile = mobile;
    Menu::menuIsLoading = false;  // as in a new process
    Menu::menuActive = true;
    // BeginAt runs before Engine::Begin because its result is the scene to begin with. An empty
    // place names no scene, which gives the ordinary start through the logos.
    std::string scene = place.empty() ? "" : BeginAt(place);
    ASSERT_TRUE(Engine::Begin({.scene = scene, .saves = folder_, .headless = true}));
    // A pad is connected in each session, on a phone too, so playing by touch, key or mouse also
    // has to work with one at hand.
    Input::Play("0 pad connect Some Pad");
  }
  void Leave() {
    // std::exchange marks the session as left and tells whether it already was, so leaving twice
    // does nothing the second time. Since left_ starts as true, the first ComeBack doesn't end an
    // engine that was not begun.
    if (std::exchange(left_, true)) return;
    EXPECT_EQ(Log::errors(), 0);
    Engine::End();
    // The loop walks a copy, so that destroying a root cannot disturb the list under it. In front
    // of "::" the lookup passes over functions, so this Play is not the fixture's own method of
    // that name.
    for (Object* kept : std::vector(Play::roots())) Destroy(kept);
    Play::Bury();
  }
  void ComeBack(bool mobile, const std::string& place = "") {
    Leave();
    // Cleared before the start, so that a session which fails to begin is still ended by the next
    // Leave.
    left_ = false;
    Come(mobile, place);
  }

  // Where the player is: a page, or the segment that he plays.
  static std::string Now() {
    static const std::map<GameFlow::SubMenuType, std::string> kPages = {
        {GameFlow::SubMenuType::NONE, "points"},
        {GameFlow::SubMenuType::SETTINGS, "settings"},
        {GameFlow::SubMenuType::BRIGHTNESS, "brightness"},
        {GameFlow::SubMenuType::CHAPTER_SELECTION, "carousel"}};
    Ref<GameFlow> menu = GameFlow::Instance();
    // The checks go from the outermost state inwards, and their order matters: without a menu, or
    // while it loads, none of the later questions has a steady answer.
    if (!menu || Menu::menuIsLoading) return "on the way";
    // The phone's sheet is asked about before Menu::menuActive, so while it is open the answer is
    // "sheet" or "carousel", whatever the menu beneath it says.
    if (MobileManager* hud = MobileManager::Instance().get(); hud && hud->mainMenu->active())
      return hud->isInSegmentSelector() ? "carousel" : "sheet";
    if (Menu::menuActive) {
      // Until the opening is done, the second logo being active is what tells the title from the
      // logos before it.
      if (!menu->BothLogosDrawnAtStart()) return menu->mLogos[1]->active() ? "title" : "logos";
      auto page = kPages.find(menu->subMenuType);
      return page == kPages.end() ? "another page" : page->second;
    }
    // A scene that is loaded but has neither a hero nor an intro, or in which time stands still,
    // counts as being on the way, so Do goes on waiting for it.
    bool there = World::myHeroController || World::playingIntro;
    if (!there || Time::scale() == 0) return "on the way";
    // This is the place in the story, not the segment on the screen. In a mini game it still names
    // the story's segment, for instance "plays down" in the theatre, which is why the tests ask
    // World::segment as well.
    return "plays " + story::Name(Menu::place());
  }

  // Each deed, a script or "tap" and the name of a sign, is done once, and leads to its place in
  // time.
  struct Step {
    std::string deed, then;
  };
  // The leading 1 is the time in seconds after the script is handed over, so it falls within the
  // 1.3 seconds that Do runs for each deed.
  static std::string Tap(vec2 at) { return Log::Join("1 touch 0 tap ", at.x, " ", at.y); }
  void Do(const std::vector<Step>& steps) {
    for (const Step& step : steps) {
      // The name behind "tap " is looked up on the screen when its step comes, not when the list
      // is written, so a sign may first appear through the step before. "tap again" looks for
      // "again".
      Input::Play(step.deed.starts_with("tap ") ? Tap(Walkthrough::OnScreen(step.deed.substr(4)))
                                                : step.deed);
      // Many steps end where they began, such as from "points" to "points". Without these 1.3
      // seconds they would be met at once, before the deed at second 1 was done. An empty deed has
      // nothing to wait for and only watches for its place.
      Frames(step.deed.empty() ? 0 : 1.3f);
      for (float left = kPatience; left > 0 && Now() != step.then; left -= kTick)
        Engine::Frame(kTick);
      // A failed step leaves Do, so the rest of its list isn't played on a wrong page. The calling
      // test itself goes on with its next statement.
      ASSERT_EQ(Now(), step.then) << "after: " << step.deed;
    }
  }
  static void Frames(float seconds) {
    // Counts down in whole ticks: a remainder shorter than a thirtieth of a second still takes a
    // frame, and 0 takes none.
    for (; seconds > 0; seconds -= kTick) Engine::Frame(kTick);
  }

  static void Reach(const char* segment) {
    story::Place place = story::Find(segment).value();
    // Sets his progress through the menu instead of playing up to there, so a test can have any
    // segment behind him within a moment.
    GameFlow::Instance()->UpdateMenu(place.chapter, place.segment);
  }

  // The segments of the chapter that is played, in their order.
  static std::vector<std::string> Segments() {
    std::vector<std::string> names;
    for (const Ref<WorldTriggers>& segment : Chapter::Instance()->worldTriggers)
      names.push_back(segment->object().name());
    return names;
  }
  static std::string Play(const std::string& segment, Walkthrough::Device device) {
    return Walkthrough(device).Play(Way::Find(segment).file);
  }

  // One folder serves all sessions of a test, so what was saved before a ComeBack is found after
  // it.
  const std::string folder_ = EmptyFolder("evening");
  bool left_ = true;
};

TEST_F(EveningTest, IsPlayedByThumbs) {
  ComeBack(true);
  Do({{"", "title"}, {Tap({640, 360}), "plays go"}, {"tap menu", "sheet"}});
  Do({{"tap Sound", "sheet"}, {"tap Sound", "sheet"}, {"tap resume", "plays go"}});

  Reach("down");  // he has come as far as the wall
  Do({{"tap menu", "sheet"}, {"tap segments", "carousel"}});
  // Drawing the pictures 300 pixels to the right brings the one before: he has reached "down", and
  // "tap on" then plays "up".
  Do({{"0.5 touch 0 down 500 360\n0.6 touch 0 move 800 360\n1 touch 0 up", "carousel"}});
  Do({{"tap on", "plays up"}});
  // The new session has to offer "up", which he chose last, and not "down", the farthest he has
  // come.
  ComeBack(true);
  Do({{"", "title"}, {Tap({640, 360}), "plays up"}});
}

TEST_F(EveningTest, BeginsTheOpeningAnewWhenItWasInterrupted) {
  ComeBack(true);
  Do({{"", "title"}, {Tap({640, 360}), "plays go"}});
  // Each round lets the opening run that much longer before he breaks it off and chooses the same
  // segment again. Afterwards the segment is played to its end, which would stick on anything that
  // an interrupted opening had left behind.
  for (float seen : {2.0f, 11.0f, 16.0f, 23.0f}) {
    SCOPED_TRACE(seen);
    Frames(seen);
    Do({{"tap menu", "sheet"}, {"tap segments", "carousel"}, {"tap on", "plays go"}});
  }
  EXPECT_EQ(Play(Segments().front(), Walkthrough::Thumbs), "");
}

TEST_F(EveningTest, GoesOnInTheRainBehindTheResults) {
  ComeBack(true);
  Do({{"", "title"}, {Tap({640, 360}), "plays go"}});
  Reach("leap");
  ComeBack(true);
  Do({{"", "title"}, {Tap({640, 360}), "plays leap"}});
  // The chapter's last segment is played through in earnest, so that the tap after it has to lead
  // out of the chapter and not just to another picture.
  ASSERT_EQ(Play(Segments().back(), Walkthrough::Thumbs), "");
  Do({{"tap on", "plays lamp"}});
}

TEST_F(EveningTest, ComesBackToTheWayHome) {
  ComeBack(true);
  Do({{"", "title"}, {Tap({640, 360}), "plays go"}});
  Reach("maw");
  // Puts him at the epilogue by hand and loads it by way of the empty scene. The session after
  // this one then has to find the place from the save folder alone.
  Menu::chapterNumber = story::kEpilogue;
  Menu::segmentNumber = 0;
  GameFlow::Instance()->LoadEmptyScene();
  Frames(4);
  ASSERT_EQ(Scenes::name(), "epilogue");
  ComeBack(true);
  Do({{"", "title"}});
  // The epilogue is recognised by the name of its scene and not by Now, so the tap is played
  // directly and given four seconds instead of going through Do.
  Input::Play(Tap({640, 360}));
  Frames(4);
  EXPECT_EQ(Scenes::name(), "epilogue");
}

TEST_F(EveningTest, TouchesAMiniGameBesideTheSegments) {
  ComeBack(true);
  Do({{"", "title"}, {Tap({640, 360}), "plays go"}, {"tap menu", "sheet"}});
  EXPECT_FALSE(MobileManager::Instance()->miniGames->active()) << "they are locked";
  Reach("down");
  GameFlow::Instance()->unlockMiniGames();
  // Switches the touch button while he is still in "down". The check of ActionKeyPressed after the
  // change of segment shows whether that state came along.
  MyInput::m_TouchJoyStick->ToogleButtonState();
  Do({{"tap segments", "carousel"}, {"tap theatre", "plays down"}});
  EXPECT_EQ(World::segment->object().name(), "theatre");
  EXPECT_FALSE(MyInput::ActionKeyPressed()) << "what he held has stayed behind";
  Do({{"tap menu", "sheet"}, {"tap again", "plays down"}});
  EXPECT_EQ(World::segment->object().name(), "theatre");
  Do({{"tap menu", "sheet"}, {"tap segments", "carousel"}, {"tap typecase", "plays down"}});
  EXPECT_EQ(World::segment->object().name(), "typecase");
  Frames(4);
  Do({{"tap home", "carousel"}, {Tap({640, 300}), "plays down"}});
  EXPECT_EQ(World::segment->object().name(), "down");

  // Returns from the theatre a second time, now by "on" instead of by a tap on the picture, so
  // both ways out of a mini game are covered.
  Do({{"tap menu", "sheet"}, {"tap segments", "carousel"}, {"tap theatre", "plays down"}});
  Do({{"tap menu", "sheet"}, {"tap segments", "carousel"}, {"tap on", "plays down"}});
  EXPECT_EQ(World::segment->object().name(), "down") << "the story goes on from there, too";
}

// Whatever held the play ends with it: a lesson's pause, a board over the buttons, a drawn picture.
TEST_F(EveningTest, LeavesEverythingBehindThatHeldThePlay) {
  ComeBack(true);
  Do({{"", "title"}, {Tap({640, 360}), "plays go"}});
  GameFlow& menu = *GameFlow::Instance();
  MobileManager& hud = *MobileManager::Instance();
  Reach("down");
  menu.unlockMiniGames();
  hud.PauseGame();  // a lesson waits
  Do({{"tap menu", "sheet"}, {"tap segments", "carousel"}, {"tap typecase", "plays down"}});
  Frames(4);
  Do({{"tap home", "carousel"}, {Tap({640, 300}), "plays down"}});
  Frames(0.5f);
  EXPECT_TRUE(hud.jumpButton->object().active()) << "the case has hidden it";

  Do({{"tap menu", "sheet"}, {"tap segments", "carousel"}, {"tap back", "sheet"}});
  Do({{"tap resume", "plays down"}});
  Reach("ongine");
  Do({{"tap menu", "sheet"}, {"tap segments", "carousel"}});
  // The carousel was last open while "down" was his segment. It has to start from the new one, and
  // a single step to the left has to lead back to "down".
  EXPECT_EQ(story::Name(menu.Chosen()), "ongine");
  Do({{"1 key Left tap", "carousel"}});
  EXPECT_EQ(story::Name(menu.Chosen()), "down")
      << "a finger that has left the pictures still held them";

  Reach("ridge");  // where letters lie
  Do({{"tap back", "sheet"}, {"tap again", "plays ridge"}});
  // The finger is lifted only at second 3, but Do stops after 1.3 since the place already fits.
  // The two seconds of frames that follow carry the drag to its end before the next tap.
  Do({{"0 touch 0 down 112 98\n0.1 touch 0 move 200 98\n3 touch 0 up", "plays ridge"}});
  Frames(2);
  Do({{"0 touch 0 tap 1068 96", "plays ridge"}});
  EXPECT_TRUE(hud.jumpButtonfaded) << "he leans on one";
  Do({{"tap menu", "sheet"}, {"tap again", "plays ridge"}});
  EXPECT_FALSE(hud.jumpButtonfaded);
}

TEST_F(EveningTest, GoesFromTheMenuToBothMiniGamesAndBack) {
  ComeBack(false);
  // Brightness comes up in the first session only. In the second, on the same save folder, Return
  // leads from the title straight to the points.
  Do({{"", "title"}, {"1 key Return tap", "brightness"}, {"1 key Return tap", "points"}});
  Reach("down");
  GameFlow::Instance()->unlockMiniGames();
  ComeBack(false);
  Do({{"", "title"}, {"1 key Return tap", "points"}});
  // Now says "points" for the whole list, so a step down doesn't show which point is chosen. That
  // only comes out in what Return then opens.
  const std::string down = "1 key Down tap", choose = "1 key Return tap";
  Do({{down, "points"}, {down, "points"}, {choose, "another page"}, {choose, "plays down"}});
  EXPECT_EQ(World::segment->object().name(), "theatre");
  Do({{"1 key Escape tap", "points"}});
  for (int i = 0; i < 5; ++i) Do({{down, "points"}});
  Do({{choose, "points"}});
  EXPECT_EQ(story::Name(Menu::place()), "down") << "the story waits where he left it";

  // The same page as before, but Right moves the choice from the theatre to the typecase before
  // Return takes it.
  Do({{down, "points"}, {down, "points"}, {choose, "another page"}});
  Do({{"1 key Right tap", "another page"}, {choose, "plays down"}});
  EXPECT_EQ(World::segment->object().name(), "typecase");
  Frames(70);
  Do({{"1 key Right tap", "plays down"}, {choose, "points"}});
  Do({{choose, "plays down"}});
  EXPECT_EQ(World::segment->object().name(), "down");
}

// Whoever began at a place has the whole menu there, and his own game is as he left it.
TEST_F(EveningTest, LooksInAtAnotherPlaceMeanwhile) {
  ComeBack(false);
  Do({{"", "title"}, {"1 key Return tap", "brightness"}, {"1 key Return tap", "points"}});
  // Chapter 0, segment 4 is "ongine": his own game, which the visits to other places below must
  // leave as it is.
  GameFlow::Instance()->UpdateMenu(0, 4);

  // Static, so it holds over each ComeBack below until it is cleared at the end. It has to be set
  // before the session that begins at a place.
  GameFlow::comesAlong = true;
  ComeBack(true, "ridge");
  Do({{"", "plays ridge"}, {"tap menu", "sheet"}, {"tap segments", "carousel"}});
  Do({{"1 key Left tap", "carousel"}, {"tap on", "plays catwalk"}, {"tap menu", "sheet"}});
  Do({{"tap again", "plays catwalk"}});

  ComeBack(true, "typecase");
  // A mini game has no place in the story, so Now gives the one from his own saved game.
  Do({{"", "plays ongine"}});
  Frames(4);
  Do({{"tap home", "carousel"}, {Tap({640, 300}), "plays ongine"}});
  EXPECT_EQ(World::segment->object().name(), "ongine");

  ComeBack(false, "drain");
  const std::string down = "1 key Down tap", choose = "1 key Return tap";
  Do({{"", "plays drain"},
      {"1 key Escape tap", "points"},
      {down, "points"},
      {choose, "plays drain"}});
  EXPECT_EQ(Menu::chapterNumber, 1);
  // Chapter 1, segment 3 is "drain", where he is only looking in. A count of 7 is written there so
  // that the return to his own game can be seen to leave it alone.
  const std::string deaths = Game_Stats_Manager::GetDeathNameForChSeg(1, 3);
  Preferences::SetInt(deaths, 7);
  Do({{"1 key Escape tap", "points"}});
  for (int i = 0; i < 5; ++i) Do({{down, "points"}});
  Do({{choose, "points"}, {choose, "plays ongine"}});
  EXPECT_EQ(Menu::place(), (story::Place{0, 4}));
  EXPECT_EQ(GameFlow::Instance()->segmentsAchieved, 4);
  EXPECT_EQ(Preferences::GetInt(deaths), 7) << "he has left drain, not got through it";

  ComeBack(true, "theatre");
  Do({{"", "plays ongine"}, {"tap menu", "sheet"}, {"tap again", "plays ongine"}});
  EXPECT_EQ(World::segment->object().name(), "theatre") << "a mini game is none of the story";
  GameFlow::comesAlong = false;
}

// What keys and pads do has the same order, since they see the same pages.
struct Buttons {
  // Each is a whole script rather than the name of a key, because a step with the stick takes two
  // lines: out to -1, and back to 0 a tenth of a second later.
  const char *choose, *menu, *back, *down, *left;
};
class DeskTest : public EveningTest, public testing::WithParamInterface<Buttons> {};

TEST_P(DeskTest, FromTheFirstLogoIntoPlayAndBack) {
  auto [choose, menu, back, down, left] = GetParam();
  ComeBack(false);
  Do({{"", "title"}, {choose, "brightness"}, {choose, "points"}, {choose, "plays go"}});
  Do({{menu, "points"}, {down, "points"}, {down, "points"}, {choose, "settings"}});
  // One level for each press: the first leaves the settings, the second leaves the menu for play.
  Do({{down, "settings"}, {back, "points"}, {back, "plays go"}});

  Reach("down");  // he has come as far as the wall
  Do({{menu, "points"}});
  for (int i = 0; i < 5; ++i) Do({{down, "points"}});
  // The first choice stays within the points and only changes what they offer. It takes a step
  // down and a second choice to open the carousel.
  Do({{choose, "points"}, {down, "points"}, {choose, "carousel"}, {left, "carousel"}});
  Do({{choose, "plays up"}});
  ComeBack(false);
  Do({{"", "title"}, {choose, "points"}, {choose, "plays up"}});
}

// The names go by index, so a third set of buttons would need one of its own: GoogleTest wants the
// names within a suite to differ.
INSTANTIATE_TEST_SUITE_P(
    Devices, DeskTest,
    testing::Values(Buttons{"1 key Return tap", "1 key Escape tap", "1 key Escape tap",
                            "1 key Down tap", "1 key Left tap"},
                    Buttons{"1 pad Lower tap", "1 pad Start tap", "1 pad Right tap",
                            "1 axis LeftY -1\n1.1 axis LeftY 0",
                            "1 axis LeftX -1\n1.1 axis LeftX 0"}),
    [](const auto& desk) { return desk.index == 0 ? "keys" : "pad"; });

TEST_F(EveningTest, FindsItsWayThroughTheMenuByMouse) {
  // The mouse is moved a tenth of a second before the button is tapped, so the pointer already
  // rests on its goal. Both fall within the 1.3 seconds of a step.
  auto click = [](vec2 at) {
    return Log::Join("1 mouse ", at.x, " ", at.y, "\n1.1 key Mouse0 tap");
  };
  const std::string choose = click({100, 68}), back = click({100, 34});
  ComeBack(false);
  Do({{"", "title"}, {click({640, 360}), "brightness"}});
  Do({{click({760, 144}), "brightness"}, {choose, "points"}});
  EXPECT_GT(Menu::gamma, GameFlow::Instance()->mBrightnessMiddle);
  Do({{click({640, 404}), "settings"}});
  // The rows are played in order in one running game, and each expects what the ones before it
  // left. The volume goes 0.5, 0.6, 0.5 and then 1, where it stays while the quality goes from 2
  // to 0 and back. The drag ends at height 249, in the row of the quality, which must still be 2
  // since the finger belongs to the volume until it is lifted.
  const struct {
    const char* what;
    std::string deed;
    float volume;
    int quality;
  } kSettings[] = {
      {"the middle of the volume", click({696, 295}), 0.5f, 2},
      {"plus", click({768, 295}), 0.6f, 2},
      {"minus", click({616, 295}), 0.5f, 2},
      {"drawn past its end, over the next row",
       "1 mouse 700 295\n1.1 key Mouse0 down\n1.2 mouse 900 249\n1.3 key Mouse0 up", 1, 2},
      {"fast", click({592, 249}), 1, 0},
      {"fine, two farther", click({795, 249}), 1, 2},
      {"fine, as it is", click({795, 249}), 1, 2}};
  for (const auto& setting : kSettings) {
    SCOPED_TRACE(setting.what);
    Do({{setting.deed, "settings"}});
    EXPECT_NEAR(Menu::mVolume, setting.volume, 0.02f);
    EXPECT_EQ(ScreenManager::GetInstance()->GetGraphicsSettings(), setting.quality);
  }

  const std::string leave = click({640, 294}), yes = click({520, 266}), no = click({710, 266});
  Do({{back, "points"}, {leave, "another page"}, {no, "points"}, {leave, "another page"}});
  EXPECT_FALSE(Engine::quitting());
  // Saying yes leads to no page that Do could wait for. What tells that it worked is
  // Engine::quitting(), which was still false after the no.
  Input::Play(yes);
  Frames(1.3f);
  EXPECT_TRUE(Engine::quitting());
  ComeBack(false);
  Do({{"", "title"}, {click({640, 360}), "points"}});
  Do({{Tap({640, 466}), "plays go"}});  // a finger does the same

  Reach("down");
  Do({{"1 key Escape tap", "points"}, {click({640, 150}), "points"}});
  Do({{click({640, 440}), "carousel"}, {click({200, 440}), "carousel"}});
  Do({{click({640, 300}), "plays up"}});
}

// All of it, in one go. He dies where his walkthroughs tell him to, and nowhere else.
class WholeGameTest : public EveningTest,
                      public testing::WithParamInterface<Walkthrough::Device> {};

TEST_P(WholeGameTest, FromAnEmptyFolderToTheCreditsAndBack) {
  const Walkthrough::Device device = GetParam();
  const bool thumbs = device == Walkthrough::Thumbs;
  const std::string choose = device == Walkthrough::Pad ? "1 pad Lower tap" : "1 key Return tap";
  ComeBack(thumbs);
  if (thumbs) Do({{"", "title"}, {Tap({640, 360}), "plays go"}});
  else Do({{"", "title"}, {choose, "brightness"}, {choose, "points"}, {choose, "plays go"}});
  // Adds up the deaths that the walkthroughs plan, to be compared with the game's own count after
  // each chapter.
  int deaths = 0;
  for (int chapter = 0; chapter < story::kEpilogue; ++chapter) {
    SCOPED_TRACE(chapter);
    ASSERT_EQ(Menu::chapterNumber, chapter);
    for (const std::string& segment : Segments()) {
      ASSERT_EQ(Play(segment, device), "");
      // The second segment counts as the first, played once more; and the lower number is kept.
      if (segment != "feet") deaths += Way::Find(segment).deaths();
    }
    // With keys or pad the next chapter comes by itself, so the deed is empty, while thumbs have
    // to tap "on". Behind the last chapter lies the epilogue, which Now doesn't report as play.
    bool last = chapter + 1 == story::kEpilogue;
    std::string next = last ? "on the way" : "plays " + story::Segments(chapter + 1).front();
    Do({{thumbs ? "tap on" : "", next}});
    Frames(2);
    int died = Game_Stats_Manager::GetTotalDeathOfStory();
    if (last) EXPECT_GE(died, deaths) << "the last fight may cost him some lives more";
    else EXPECT_EQ(died, deaths);
  }

  auto comes = [](auto what, float seconds) {
    // Stops as soon as the condition holds, and asks once more when the time is up, so a change in
    // the very last frame still counts.
    for (; seconds > 0 && !what(); seconds -= kTick) Engine::Frame(kTick);
    return what();
  };
  ASSERT_TRUE(comes([] { return Scenes::name() == "epilogue"; }, 5));
  Frames(2);
  EXPECT_TRUE(GameFlow::MiniGamesUnlocked());
  EXPECT_EQ(story::Print(Menu::place()), story::Count() - 1) << "whoever leaves comes back here";

  // It has to be pressed twice: nobody ends this by chance.
  Input::Play("0.1 key Space tap");
  Frames(12);
  EXPECT_EQ(Scenes::name(), "epilogue");
  // The single press twelve seconds earlier must not have ended anything. The epilogue now has up
  // to 260 seconds to reach its own end and load the prologue.
  ASSERT_TRUE(comes([] { return Scenes::name() == "prologue"; }, 260));
  Do({{"", "plays go"}});
  EXPECT_EQ(Menu::place(), story::Place{});
}

INSTANTIATE_TEST_SUITE_P(Devices, WholeGameTest,
                         testing::Values(Walkthrough::Keys, Walkthrough::Pad, Walkthrough::Thumbs));

// Whatever is at hand is pressed, tapped and dragged, on any device, and the game is left in the
// middle of anything.
class Child {
 public:
  // The same seed throws the same numbers again, which is what lets a failed run be repeated.
  explicit Child(unsigned seed) : random_(seed) {}

  // A number from 0 to count - 1. The count has to be at least 1, as the remainder by 0 is
  // undefined.
  int Any(int count) { return static_cast<int>(random_() / 7 % count); }

  // What he does next, and for how many seconds.
  std::pair<std::string, float> Deed() {
    // Whatever is listed more than once is pressed more often: D fills three of the seventeen
    // places, Escape one.
    constexpr const char* kKeys[] = {"D",  "D",     "D",     "A",      "W",      "W",
                                     "S",  "Space", "Space", "Return", "Return", "H",
                                     "Up", "Down",  "Left",  "Right",  "Escape"};
    constexpr const char* kButtons[] = {"Lower", "Lower", "Right",   "Left",      "Upper",
                                        "Start", "Back",  "ArrowUp", "ArrowDown", "LeftShoulder"};
    // From one to thirty ticks, so a button is held for a second at most.
    const float held = static_cast<float>(1 + Any(30)) * kTick;
    auto press = [held](const char* kind, const char* which) {
      return Log::Join("0 ", kind, " ", which, " down\n", held, " ", kind, " ", which, " up");
    };
    // Of twelve equal throws one pushes the stick, one presses the pad, three draw a finger, one
    // is for waiting or a pause, and the other six press a key.
    switch (Any(12)) {
      // Each axis gets -1, 0 or 1. Unlike the other deeds this one doesn't let go at its end: the
      // stick stays where it is put until something else moves it.
      case 0: return {Log::Join("0 axis LeftX ", Any(3) - 1, "\n0 axis LeftY ", Any(3) - 1), held};
      case 1: return {press("pad", kButtons[Any(std::size(kButtons))]), held};
      case 2:
      case 3:
      case 4: return {Drag(held), held};
      case 5: return {Any(8) ? "" : "0 pause\n2 resume", 2 * held};
      default: return {press("key", kKeys[Any(std::size(kKeys))]), held};
    }
  }

 private:
  // Puts a finger down somewhere on the 1280 by 720 screen, in half of the cases moves it level to
  // another x at half time, and lifts it. Held for a second, that may be down at 300 200, a move
  // to 900 200 at 0.5, and up at 1.
  std::string Drag(float held) {
    const int finger = Any(2), x = Any(1280), y = Any(720);
    std::string touch = Log::Join(" touch ", finger, " ");
    std::string moves = Any(2) ? Log::Join(held / 2, touch, "move ", Any(1280), " ", y, "\n") : "";
    return Log::Join("0", touch, "down ", x, " ", y, "\n", moves, held, touch, "up");
  }

  std::minstd_rand random_;
};

// VELLIX_RANDOM_MINUTES lets him play for longer, VELLIX_SEED throws other dice.
TEST_F(EveningTest, SurvivesAChild) {
  constexpr float kBedtime = 4 * 60, kStuck = 120;  // seconds
  const char *dice = getenv("VELLIX_SEED"), *asked = getenv("VELLIX_RANDOM_MINUTES");
  Child child(dice ? std::strtoul(dice, nullptr, 10) : 1);
  std::vector<std::string> places = {"", "theatre", "typecase", "epilogue", "maw"};
  for (int chapter = 0; chapter < story::kEpilogue; ++chapter)
    for (const std::string& segment : story::Segments(chapter)) places.push_back(segment);

  GameFlow::comesAlong = true;
  // Counts the seconds left over all sessions together, 180 unless the environment asks for more.
  // A session's bedtime is 240 seconds, so in a run of ordinary length only quitting or the end of
  // the time closes a session.
  for (float left = 60 * (asked ? std::strtof(asked, nullptr) : 3); left > 0;) {
    const std::string place = places[child.Any(static_cast<int>(places.size()))];
    const bool mobile = child.Any(2) == 0;
    SCOPED_TRACE(Log::Join(left, " s before the end: ", mobile ? "a phone, " : "a desk, ", place));
    // Also closes the session before, and Leave expects that nothing the child did there has
    // logged an error.
    ComeBack(mobile, place);
    Frames(1);
    if (Ref<GameFlow> menu = GameFlow::Instance()) menu->unlockMiniGames();
    std::string seen;
    float since = 0;
    for (float played = 0; played < kBedtime && left > 0 && !Engine::quitting();) {
      auto [deed, seconds] = child.Deed();
      Input::Play(deed);
      Frames(seconds);
      played += seconds, left -= seconds, since += seconds;
      // Without a hero the position stays at 0, so on the pages only a change of page or scene
      // counts as getting on.
      vec3 at = World::hero ? World::hero->transform().position() : vec3(0);
      std::string now = Log::Join(Now(), " in ", Scenes::name(), " at ", std::lround(at.x), ", ",
                                  std::lround(at.y));
      // The position is rounded to whole units, so trembling on the spot hardly counts as moving.
      // Any change of page, scene or rounded position starts the count anew, and 120 seconds
      // without one fail the test.
      if (now != seen) seen = now, since = 0;
      ASSERT_LT(since, kStuck) << "he is stuck: " << now;
    }
  }
  GameFlow::comesAlong = false;
}

}  // namespace
