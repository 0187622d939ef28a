// The pages of the menu, drawn as the flow has left them: lists, settings, and the small ones.
// Those with much to read stand in menu_reading.cpp.
#include "game/ui/menu_pages.h"

#include <utility>

#include "engine/log.h"
#include "engine/time/time.h"
#include "engine/ui/gui.h"
#include "game/foundation/developer_cfg.h"
#include "game/hints/hint_system.h"
#include "game/hints/hint_table.h"
#include "game/input/my_input.h"
#include "game/platform/quotation_manager.h"
#include "game/platform/vellix_achievement.h"
#include "game/ui/menu_paper.h"
#include "game/ui/menu_points.h"

using paper::Ink;
using paper::Say;

namespace {

using Point = GameFlow::MenuPointIndex;
using Sheet = GameFlow::SubMenuType;

constexpr float kTitleLine = 154;   // from which sheets hang below the game's name,
constexpr float kReadingLine = 50;  // and where that makes room for what is read
constexpr vec2 kLying{480, 340};    // sheets, by their shape
constexpr vec2 kList{636, 450};
constexpr vec2 kLeaves{680, 480};

constexpr float kWord = 36;  // sizes of the type
constexpr float kHeadline = 36;
constexpr float kSetting = 27;
constexpr float kRemark = 22;
constexpr float kSmallPrint = 16;

constexpr float kHighestRow = 64;  // a list of few points doesn't fill its sheet
constexpr float kRoomAround = 34;  // a list
constexpr float kMargin = 36;      // of the screen
constexpr float kWeb = 190;        // in the corner, at Halloween
constexpr Color kCandle{1, 0.745f, 0.271f, 1};
constexpr float kAtRest = 60;  // seconds after a sheet was hung up

// ---- settings: a word, and behind it what there is to choose from

// Draws a row piece by piece when it is given a place, and measures it in any case.
class Row {
 public:
  Row(float size, float x, float y, bool draws) : size_(size), x_(x), y_(y), draws_(draws) {}
  void Add(std::string_view text, Ink ink) {
    if (draws_) paper::Word(text, {x_, y_}, size_, ink, Align::MiddleLeft);
    x_ += paper::Width(text, size_);
  }
  void AddStroke(float length, float most, Ink ink) {
    Color color = paper::ColorOf(ink == Ink::Light ? ink : Ink::Plain);
    if (draws_) {
      if (auto volume = paper::HeldAt({x_, y_ - size_ / 2, most, size_}))
        GameFlow::SetVolume(*volume);
      paper::Picture("ui/signs/hairline", {x_, y_ - 1, most, 2}, color);
      paper::Picture("sky/sheet", {x_, y_ - 6, length, 12}, color);
    }
    x_ += most;
  }
  float x() const { return x_; }

 private:
  float size_, x_, y_;
  bool draws_;
};

float SettingRow(Point point, Ink ink, float size, float x, float y, bool draws) {
  constexpr float kStroke = 116;
  Row row(size, x, y, draws);
  const MenuPoint& about = MenuPoint::Of(point);
  row.Add(Say(about.text), ink);
  if (point == Point::VOLUME_SETTINGS) {
    row.Add(":  –  ", ink);
    row.AddStroke(kStroke * Menu::mVolume, kStroke, ink);
    row.Add("  +", ink);
  } else if (about.choice) {
    MenuPoint::Choice choice = about.choice();
    row.Add(":  ", ink);
    for (int i = 0; i < std::ssize(choice.texts) && choice.texts[i]; ++i) {
      if (i > 0) row.Add(" / ", Ink::Faded);
      row.Add(Say(choice.texts[i]), i == choice.chosen ? ink : Ink::Faded);
    }
  }
  return row.x() - x;
}

void DrawPoints(const GameFlow& menu, bool settings) {
  HangTitle();
  int count = static_cast<int>(menu.menuIndexes.size());
  bool small = count <= 5 && !settings;
  vec2 sheet = small ? kLying : kList;
  paper::Sheet(small ? "ui/sheets/lying_shade" : "ui/sheets/list_shade", kTitleLine, sheet);

  float room = sheet.y - 2 * kRoomAround, width = sheet.x - 2 * kRoomAround;
  float height = std::min(kHighestRow, room / static_cast<float>(count));
  float size = std::min(settings ? kSetting : kWord, height * 0.74f);
  float y = kTitleLine + 22 + (sheet.y - height * static_cast<float>(count - 1)) / 2;
  for (int i = 0; i < count; ++i, y += height) {
    Rect row{-width / 2, y - height / 2, width, height};
    if (paper::PointedAt(row)) GameFlow::Instance()->Select(i);
    paper::Answer(row, "Return");
    Point point = menu.menuIndexes[i];
    bool chosen = i == menu.selectionIndex;
    Ink ink = chosen ? Ink::Light : Ink::Plain;
    float bigger = size + (chosen ? 2 : 0);
    float needed = SettingRow(point, ink, bigger, 0, y, false);
    bigger *= std::min(1.0f, width / needed);
    needed = std::min(needed, width);
    SettingRow(point, ink, bigger, -needed / 2, y, true);
    if (point == Point::RESETPROGRESS)
      paper::Picture("ui/signs/nib", {-needed / 2 - 26, y - 15, 9, 30});
  }
}

void DrawList(const GameFlow& menu) {
  DrawPoints(menu, false);
  std::string version = DeveloperCfg::GetBuildVersion() + DeveloperCfg::GetBuildKind();
  float right = -paper::left() - kMargin;
  paper::Word(version, {right - paper::Width(version, kSmallPrint), 686}, kSmallPrint, Ink::White,
              Align::MiddleLeft);
}
void DrawSettings(const GameFlow& menu) { DrawPoints(menu, true); }

// ---- small pages

void DrawBrightness(const GameFlow& menu) {
  HangTitle();
  paper::Sheet("ui/sheets/list_shade", kTitleLine, kList);
  const std::string &headline = Say("menu.adjustbrightness"),
                    &how = Say("menu.adjustbrightness.description");
  paper::Word(headline, {0, 219}, paper::Fit(headline, kHeadline, 560));
  paper::Word(how, {0, 264}, paper::Fit(how, kRemark, 580));
  paper::Picture("ui/shown/dark", {-200, 304, 400, 222}, {},
                 Menu::tmpGamma / menu.mBrightnessMiddle);
  float least = menu.mBrightnessMiddle - menu.mBrightnessRange;
  if (auto held = paper::HeldAt({-240, 546, 480, 60}))
    Menu::tmpGamma = least + 2 * menu.mBrightnessRange * *held;
  paper::Slider({0, 576}, 480, (Menu::tmpGamma - least) / (2 * menu.mBrightnessRange));
}

void DrawSentence(std::string_view key, bool dangerous) {
  HangTitle();
  paper::Sheet("ui/sheets/lying_shade", kTitleLine, kLying);
  if (dangerous) paper::Picture("ui/signs/nib", {-10, 206, 20, 70});
  else paper::Answer({-kLying.x / 2, kTitleLine, kLying.x, kLying.y}, "Return");
  paper::Text(Say(key), {-200, dangerous ? 296.0f : 216.0f, 400, dangerous ? 200.0f : 260.0f}, 30,
              Ink::White, Align::MiddleCenter);
}
void DrawReset(const GameFlow&) { DrawSentence("menu.resetallprogress.question", true); }
void DrawWeakSystem(const GameFlow&) { DrawSentence("menu.weaksystem", false); }
void DrawRestart(const GameFlow&) { DrawSentence("menu.displaytoggle.message", false); }

// The words that solve the place stand below its sentence, once they were asked for.
void DrawHint(const GameFlow&) {
  HangTitle();
  paper::Sheet("ui/sheets/lying_light", kTitleLine, kLying);
  Ref<HintSystem> hints = HintSystem::Instance();
  const Hint* hint = hints->HeroIsInHintArea() ? hints->CurrentHint() : nullptr;
  paper::Text(hint ? hint->wordsOfWisdom : Say("hints.none"), {-210, 200, 420, 190}, 30, Ink::Plain,
              Align::MiddleCenter);
  if (!hint || hints->hintPhase != HintSystem::HintPhase::ALL_VISIBLE) return;
  std::string words = hint->answer;
  for (const std::string& word : hint->solutions) words += (words.empty() ? "" : "  ") + word;
  paper::Word(words, {0, 446}, paper::Fit(words, kHeadline, 420), Ink::Brown);
}

// The pictures hang in the world. On the chosen one stands where it leads.
void DrawChapter(const GameFlow& menu) {
  constexpr float kPrint = 300;  // the width of the chosen one
  int number = menu.Chosen().chapter;
  HangTitle();
  std::string chapter = Say("menu.prologue");
  if (number > 0) chapter = Say("menu.chapter") + " " + std::to_string(number);
  bool home = number == story::kEpilogue;
  if (home) chapter = Say("menu.showcredits");
  paper::Word(chapter, {0, 234}, paper::Fit(chapter, kHeadline, 250));
  std::string name = Say("chapter." + std::to_string(number));
  if (int all = QuotationManager::GetNumberOfQuotationsForChapter(number); all > 0)
    name += Log::Join("   “ ", QuotationManager::GetNumberOfQuotationsFoundForChapter(number), "/",
                      all);
  paper::Word(name, {0, 272}, paper::Fit(name, kRemark, 250), Ink::Brown);
  if (DeveloperCfg::IsMobile()) return;  // a finger draws them
  paper::Answer({-kPrint / 2, 176, kPrint, 430}, "Return");
  paper::Answer({paper::left(), 154, -paper::left() - kPrint / 2, 280}, "Left");
  paper::Answer({kPrint / 2, 154, -paper::left() - kPrint / 2, 280}, "Right");
}

void DrawMiniGames(const GameFlow&) {
  struct Game {
    std::string_view print, name, about;
  };
  static constexpr std::array<Game, 2> kGames{
      {{"ui/shown/theatre", "menu.minigame.antonymizer", "menu.minigame.antonymizer.description"},
       {"ui/shown/typecase", "menu.minigame.wordhunter", "menu.minigame.wordhunter.description"}}};
  constexpr float kPrint = 190, kApart = 130;

  HangTitle();
  paper::Sheet("ui/sheets/leaves_deep", kTitleLine, {680, 450});
  const std::string& headline = Say("menu.minigames");
  paper::Word(headline, {0, 216}, paper::Fit(headline, kHeadline, 560), Ink::White);
  bool open = GameFlow::MiniGamesUnlocked();
  for (int i = 0; i < std::ssize(kGames); ++i) {
    bool chosen = i == Menu::mMiniGameSceneIndex;
    float x = (i == 0 ? -1 : 1) * kApart, side = kPrint + (chosen ? 14 : 0);
    Rect place{x - side / 2, 350 - side / 2, side, side};
    paper::Answer(place, chosen ? "Return" : i == 0 ? "Left" : "Right");
    if (chosen)
      paper::Picture("sky/glow", {x - side, 350 - side, 2 * side, 2 * side},
                     {1, 0.937f, 0.722f, 0.7f});
    float light = chosen ? 1 : 0.5f;
    paper::Picture(open ? kGames[i].print : "ui/shown/unprinted", place, {light, light, light, 1});
  }
  const Game& game = kGames[Menu::mMiniGameSceneIndex];
  std::string name = Say(game.name);
  if (!open) name += " (" + Say("menu.minigame.locked") + ")";
  else if (Menu::mMiniGameSceneIndex == 0) {
    int found = VellixAchievement::GetNumberOfCraftedEasterEggsMG01();
    name += " (" + std::to_string(found) + "/" +
            std::to_string(VellixAchievement::NUMBER_OF_EASTEREGGS) + ")";
  }
  paper::Word(name, {0, 494}, paper::Fit(name, 30, 600), Ink::White);
  paper::Text(Say(open ? game.about : "menu.minigame.locked.description"), {-300, 522, 600, 90},
              kRemark, Ink::White);
}

// ---- how to play

void DrawControls(const GameFlow&) {
  struct Control {
    std::string_view keys, pad, what;
  };
  static constexpr std::array<Control, 4> kControls{
      {{"prompts/walk_keys", "prompts/walk_pad", "controls.walk"},
       {"prompts/jump_keys", "prompts/jump_pad", "controls.jump"},
       {"prompts/hold_keys", "prompts/hold_pad", "controls.hold"},
       {"prompts/drop_keys", "prompts/drop_pad", "controls.scramble"}}};
  paper::Line(kReadingLine);
  paper::Sheet("ui/sheets/leaves_light", kReadingLine, kLeaves);
  const std::string& headline = Say("menu.showcontrols");
  paper::Word(headline, {0, 128}, paper::Fit(headline, kHeadline, 560));
  float y = 212;
  for (const Control& control : kControls) {
    std::string_view sign = MyInput::IsKeyboardInUse() ? control.keys : control.pad;
    vec2 size = Load<Sprite>(sign)->pixels();
    paper::Picture(sign, {-180 - size.x / 2, y - size.y / 2, size.x, size.y},
                   paper::ColorOf(Ink::Plain));
    const std::string& what = Say(control.what);
    paper::Word(what, {-70, y}, paper::Fit(what, 28, 370), Ink::Plain, Align::MiddleLeft);
    y += 88;
  }
}

void DrawHelp(const GameFlow&) {
  paper::Line(kReadingLine);
  paper::Sheet("ui/sheets/leaves_light", kReadingLine, kLeaves);
  const std::string& headline = Say("menu.help");
  paper::Word(headline, {0, 140}, paper::Fit(headline, kHeadline, 560));
  paper::Text(Say("menu.help.text"), {-290, 170, 580, 350}, 32, Ink::Plain, Align::MiddleCenter);
}

struct MenuPage {
  Sheet sheet;
  void (*draw)(const GameFlow&);
  bool only_read = false;  // there is nothing to choose
};
constexpr std::array<MenuPage, 14> kPages{{{Sheet::NONE, DrawList},
                                           {Sheet::CHAPTER_SELECTION, DrawChapter},
                                           {Sheet::MINI_GAMES, DrawMiniGames},
                                           {Sheet::HELP, DrawHelp, true},
                                           {Sheet::STATS, DrawStatisticsPage, true},
                                           {Sheet::SCRAPBOOK, DrawScrapbookPage, true},
                                           {Sheet::HINT, DrawHint},
                                           {Sheet::SETTINGS, DrawSettings},
                                           {Sheet::CONTROLS, DrawControls, true},
                                           {Sheet::BRIGHTNESS, DrawBrightness},
                                           {Sheet::RESET_ALL_PROGRESS, DrawReset},
                                           {Sheet::CREDITS, DrawCreditsPage, true},
                                           {Sheet::LOW_SYSTEM_MESSAGE, DrawWeakSystem},
                                           {Sheet::RESTART_MESSAGE, DrawRestart}}};

// What to press, in the soil.
void Prompt(std::string_view key, std::string_view keys, std::string_view pad,
            std::string_view what, float y) {
  std::string_view sign = MyInput::IsKeyboardInUse() ? keys : pad;
  float x = paper::left() + 92;
  paper::Answer({x, y - 17, 38 + paper::Width(Say(what), kRemark), 34}, key);
  paper::Picture(sign, {x, y - 13, 26, 26}, paper::ColorOf(Ink::White));
  paper::Word(Say(what), {x + 38, y}, kRemark, Ink::White, Align::MiddleLeft);
}

}  // namespace

void HangTitle() {
  paper::Line(kTitleLine);
  paper::Name(kTitleLine);
  if (GameFlow::Instance()->ThemeIsHalloween())
    paper::Picture("ui/halloween/face", {171, kTitleLine - 10, 18, 14}, kCandle);
}

void GameFlow::DrawMenu() {
  // Over a chapter the touch controls have pages of their own.
  if (!drawMenuPoints || !Gui::painting() || (DeveloperCfg::IsMobile() && MenuIsGameMenu())) return;
  paper::Begin();
  if (MenuIsGameMenu()) paper::Fog();
  static SubMenuType shown = SubMenuType::NONE;
  static double since = 0;
  if (std::exchange(shown, subMenuType) != subMenuType) since = Time::real_now();
  if (subMenuType != SubMenuType::CHAPTER_SELECTION)  // the pictures there move by themselves
    paper::Swing(static_cast<float>(std::max(Time::real_now() - since, 0.0)));
  const MenuPage& page = *std::ranges::find(kPages, subMenuType, &MenuPage::sheet);
  page.draw(*this);
  paper::Swing(kAtRest);
  if (ThemeIsHalloween() && MenuIsGameMenu())  // the title's scene has one already
    paper::Picture("ui/halloween/web", {-paper::left() - kWeb, 0, kWeb, kWeb},
                   paper::ColorOf(Ink::Plain, 0.7f));
  if (DeveloperCfg::IsMobile()) return;

  paper::Begin();
  if (!page.only_read)
    Prompt("Return", "prompts/drop_keys", "prompts/jump_pad", "menu.commit", 652);
  bool first_page = first_startup_ || (subMenuType == SubMenuType::NONE && !MenuIsGameMenu());
  if (subMenuType == SubMenuType::NONE && HintSystem::Instance())
    Prompt("H", "prompts/hint_keys", "prompts/hint_pad", "menu.hint", 618);
  if (!first_page) Prompt("Escape", "prompts/back_keys", "prompts/back_pad", "menu.abort", 686);
}
