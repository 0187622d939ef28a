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

// Five points on the small sheet share 340 - 68 = 272 and get 54.4 each. Four would get 68 and are
// held to 64.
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
  // x is the left end of the row and y its middle. Pieces are centred on y and follow each other
  // to the right.
  Row(float size, float x, float y, bool draws) : size_(size), x_(x), y_(y), draws_(draws) {}
  // True: somebody presses there.
  bool Add(std::string_view text, Ink ink) {
    float width = paper::Width(text, size_);
    if (draws_) paper::Word(text, {x_, y_}, size_, ink, Align::MiddleLeft);
    x_ += width;
    // x_ has moved on already, so the place pressed is counted back from it. A row that only
    // measures answers false, so measuring sets nothing off.
    return draws_ && paper::PressedAt({x_ - width, y_ - size_ / 2, width, size_});
  }
  // Takes up the room of the full stroke however short the visible one is, so the row keeps its
  // width and its place while the volume changes.
  void AddStroke(float length, float most, Ink ink) {
    Color color = paper::ColorOf(ink == Ink::Light ? ink : Ink::Plain);
    if (draws_) {
      // The test asks whether somebody slides there, not how far. A volume of 0 at the left end is
      // still set.
      if (auto volume = paper::SlidTo({x_, y_ - size_ / 2, most, size_}))
        GameFlow::SetVolume(*volume);
      paper::Picture("ui/signs/hairline", {x_, y_ - 1, most, 2}, color);
      paper::Picture("sky/sheet", {x_, y_ - 6, length, 12}, color);
    }
    x_ += most;
  }
  float x() const { return x_; }

  // DrawList asks for this after drawing. Without it, one press on a choice or on the volume would
  // count as "Return" for the whole row too.
  bool answered = false;  // a part of it has done what somebody means who presses there

 private:
  float size_, x_, y_;
  bool draws_;
};

// Called twice for each row by DrawList: once with draws false to learn the width from x(), then
// with draws true at the place that centres it. Both passes have to add the same pieces, or the
// row stands off centre.
Row SettingRow(Point point, Ink ink, float size, float x, float y, bool draws) {
  constexpr float kStroke = 116, kLouder = 0.1f;
  Row row(size, x, y, draws);
  const MenuPoint& about = MenuPoint::Of(point);
  row.Add(Say(about.text), ink);
  if (point == Point::VOLUME_SETTINGS) {
    // Set even when nothing is pressed: a volume has no "Return" to give, only its minus, its plus
    // and the stroke between them.
    row.answered = true;
    row.Add(Say("language.colon"), ink);
    if (row.Add("  –  ", ink)) GameFlow::SetVolume(Menu::mVolume - kLouder);
    row.AddStroke(kStroke * Menu::mVolume, kStroke, ink);
    if (row.Add("  +  ", ink)) GameFlow::SetVolume(Menu::mVolume + kLouder);
  } else if (about.choice) {
    MenuPoint::Choice choice = about.choice();
    row.Add(Say("language.colon") + "  ", ink);
    // Only the texts that are there count. The loop below takes that many from the front, so a
    // choice has to fill its texts without a gap.
    auto count = static_cast<int>(std::ranges::count_if(choice.texts, std::identity{}));
    for (int i = 0; i < count; ++i) {
      if (i > 0) row.Add(" / ", Ink::Faded);
      if (!row.Add(Say(choice.texts[i]), i == choice.chosen ? ink : Ink::Faded)) continue;
      row.answered = true;
      // The menu's action only steps forward, so a press on another text repeats it until that one
      // is reached, going round at the end. With three texts, from 2 to 0 is one step and from 0
      // to 2 are two. A press on the chosen text takes none. The action is told no point, which is
      // why DrawList selects the row under the pointer before drawing it.
      for (int now = choice.chosen; now != i; now = (now + 1) % count)
        GameFlow::Instance()->SwitchMenuActions();
    }
  }
  return row;
}

// Serves both the first page and the settings. Each row is selected if pointed at, measured, made
// to fit and then drawn, and the order matters: the ink and the size depend on the selection, the
// place on the measured width.
void DrawList(const GameFlow& menu) {
  HangTitle();
  bool settings = menu.subMenuType == Sheet::SETTINGS;
  int count = static_cast<int>(menu.menuIndexes.size());
  bool small = count <= 5 && !settings;
  vec2 sheet = small ? kLying : kList;
  paper::Sheet(small ? "ui/sheets/lying_shade" : "ui/sheets/list_shade", kTitleLine, sheet);

  float room = sheet.y - 2 * kRoomAround, width = sheet.x - 2 * kRoomAround;
  float height = std::min(kHighestRow, room / static_cast<float>(count));
  // Type shrinks with the rows once they get low. Eight points on the large sheet have 382 / 8 =
  // 47.75 each, which gives 35.3 instead of 36; settings stay at 27 there.
  float size = std::min(settings ? kSetting : kWord, height * 0.74f);
  // The middle of the first row, so that the whole list is centred 22 below the middle of the
  // sheet. Four points on the small one stand at 250, 314, 378 and 442, around 346.
  float y = kTitleLine + 22 + (sheet.y - height * static_cast<float>(count - 1)) / 2;
  for (int i = 0; i < count; ++i, y += height) {
    Rect row{-width / 2, y - height / 2, width, height};
    // The menu is const here, so the selection goes through the instance. It comes before
    // selectionIndex is read below, so that the row is drawn with the selection as it stands after
    // it.
    if (paper::PointedAt(row)) GameFlow::Instance()->Select(i);
    Point point = menu.menuIndexes[i];
    bool chosen = i == menu.selectionIndex;
    Ink ink = chosen ? Ink::Light : Ink::Plain;
    float bigger = size + (chosen ? 2 : 0);
    float needed = SettingRow(point, ink, bigger, 0, y, false).x();
    // A row too wide for the sheet gets smaller type: on the large one there is room for 568, so a
    // row that needs 710 is drawn at 0.8 of its size.
    bigger *= std::min(1.0f, width / needed);
    needed = std::min(needed, width);
    if (!SettingRow(point, ink, bigger, -needed / 2, y, true).answered)
      paper::Answer(row, "Return");
    if (point == Point::RESETPROGRESS)
      paper::Picture("ui/signs/nib", {-needed / 2 - 26, y - 15, 9, 30});
  }
}

// ---- small pages

void DrawBrightness(const GameFlow& menu) {
  HangTitle();
  paper::Sheet("ui/sheets/list_shade", kTitleLine, kList);
  const std::string &headline = Say("menu.adjustbrightness"),
                    &how = Say("menu.adjustbrightness.description");
  paper::Word(headline, {0, 219}, paper::Fit(headline, kHeadline, 560));
  paper::Word(how, {0, 264}, paper::Fit(how, kRemark, 580));
  // Shows what the new value does before it is taken over: the ratio is 1 when tmpGamma is at the
  // middle.
  paper::Picture("ui/shown/dark", {-200, 304, 400, 222}, {},
                 Menu::tmpGamma / menu.mBrightnessMiddle);
  // The slider runs from middle - range to middle + range. Its position from 0 to 1 is turned into
  // tmpGamma here and turned back for the drawing below, so both formulas have to change together.
  // The middle value puts the knob at 0.5. Only tmpGamma is written on this page, not gamma.
  float least = menu.mBrightnessMiddle - menu.mBrightnessRange;
  // The place to slide is 60 high around the line at 576, so it needn't be hit exactly.
  if (auto light = paper::SlidTo({-240, 546, 480, 60}))
    Menu::tmpGamma = least + 2 * menu.mBrightnessRange * *light;
  paper::Slider({0, 576}, 480, (Menu::tmpGamma - least) / (2 * menu.mBrightnessRange));
}

// What to press, or to click.
float PromptWidth(std::string_view what) { return 38 + paper::Width(Say(what), kRemark); }
// Draws a sign of 26, a gap of 12 and the word, with at.x as the left end and at.y as the middle.
// PromptWidth counts the same 38 before the word, and callers place prompts by it. A click stands
// for the key, whichever sign is shown.
void Prompt(std::string_view key, std::string_view keys, std::string_view pad,
            std::string_view what, vec2 at, Ink ink = Ink::White) {
  std::string_view sign = MyInput::IsKeyboardInUse() ? keys : pad;
  paper::Answer({at.x, at.y - 17, PromptWidth(what), 34}, key);
  paper::Picture(sign, {at.x, at.y - 13, 26, 26}, paper::ColorOf(ink));
  paper::Word(Say(what), at + vec2(38, 0), kRemark, ink, Align::MiddleLeft);
}
// The signs are the ones DrawControls explains under other words: there drop_keys belongs to
// scrambling and jump_pad to jumping.
void PromptToAccept(std::string_view what, vec2 at) {
  Prompt("Return", "prompts/drop_keys", "prompts/jump_pad", what, at);
}
void PromptToGoBack(std::string_view what, vec2 at) {
  Prompt("Escape", "prompts/back_keys", "prompts/back_pad", what, at);
}
void PromptToAsk(vec2 at, Ink ink = Ink::White) {
  Prompt("H", "prompts/hint_keys", "prompts/hint_pad", "menu.hint", at, ink);
}

void DrawSentence(std::string_view key) {
  HangTitle();
  paper::Sheet("ui/sheets/lying_shade", kTitleLine, kLying);
  paper::Text(Say(key), {-200, 216, 400, 260}, 30, Ink::White, Align::MiddleCenter);
  // The whole sheet takes the press, as there is nothing to choose on it.
  paper::Answer({-kLying.x / 2, kTitleLine, kLying.x, kLying.y}, "Return");
}
void DrawWeakSystem(const GameFlow&) { DrawSentence("menu.weaksystem"); }
void DrawRestart(const GameFlow&) { DrawSentence("menu.displaytoggle.message"); }

// Both answers stand on the sheet, where somebody with a mouse looks for them.
void DrawQuestion(std::string_view key, float top = 216) {
  // The text ends 24 above the answers, so a lower top leaves it less height: 214 from 216, and
  // 160 from 270.
  constexpr float kAnswers = 454;
  HangTitle();
  paper::Sheet("ui/sheets/lying_shade", kTitleLine, kLying);
  paper::Text(Say(key), {-200, top, 400, kAnswers - 24 - top}, 30, Ink::White, Align::MiddleCenter);
  PromptToAccept("menu.yes", {-140, kAnswers});
  PromptToGoBack("menu.no", {50, kAnswers});
}
void DrawReset(const GameFlow&) {
  // Starts lower than other questions to leave room for the sign drawn from 196 to 266.
  DrawQuestion("menu.resetallprogress.question", 270);
  paper::Picture("ui/signs/nib", {-10, 196, 20, 70});
}
void DrawExit(const GameFlow&) { DrawQuestion("menu.exitgame.question"); }

// The words that solve the place stand below its sentence, once they were asked for. Until then it
// says there how.
void DrawHint(const GameFlow&) {
  HangTitle();
  paper::Sheet("ui/sheets/lying_light", kTitleLine, kLying);
  Ref<HintSystem> hints = HintSystem::Instance();
  // Outside a hint area, or where there is no current hint, this is null. The page then says so
  // and ends there, without a prompt to ask.
  const Hint* hint = hints->HeroIsInHintArea() ? hints->CurrentHint() : nullptr;
  paper::Text(hint ? hint->wordsOfWisdom : Say("hints.none"), {-210, 200, 420, 190}, 30, Ink::Plain,
              Align::MiddleCenter);
  if (!hint) return;
  // Asking happens elsewhere. This page only looks at the phase, and goes on offering the prompt
  // until everything is visible.
  if (hints->hintPhase != HintSystem::HintPhase::ALL_VISIBLE)
    return PromptToAsk({-PromptWidth("menu.hint") / 2, 446}, Ink::Plain);
  std::string words = hint->answer;
  // Two spaces stand between words, but none in front when the answer is empty: solutions "a" and
  // "b" alone give "a  b".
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
  // Comes after the test for numbered chapters because the epilogue has a number too, and its
  // "Chapter" would otherwise remain.
  bool home = number == story::kEpilogue;
  if (home) chapter = Say("menu.showcredits");
  paper::Word(chapter, {0, 234}, paper::Fit(chapter, kHeadline, 250));
  std::string name = Say("chapter." + std::to_string(number));
  // A chapter without quotations shows its name only, not a count out of 0.
  if (int all = QuotationManager::GetNumberOfQuotationsForChapter(number); all > 0)
    name += Log::Join("   “ ", QuotationManager::GetNumberOfQuotationsFoundForChapter(number), "/",
                      all);
  paper::Word(name, {0, 272}, paper::Fit(name, kRemark, 250), Ink::Brown);
  if (DeveloperCfg::IsMobile()) return;  // a finger draws them
  paper::Answer({-kPrint / 2, 176, kPrint, 430}, "Return");
  // left() is negative and 0 is the middle of the screen. If it is -640, each side place is 640 -
  // 150 = 490 wide and ends where the chosen picture begins.
  paper::Answer({paper::left(), 154, -paper::left() - kPrint / 2, 280}, "Left");
  paper::Answer({kPrint / 2, 154, -paper::left() - kPrint / 2, 280}, "Right");
}

void DrawMiniGames(const GameFlow&) {
  struct Game {
    std::string_view print, name, about;
  };
  // In the order of mMiniGameSceneIndex, which is used as an index here and so has to be 0 or 1.
  // The places and the keys below also count on two games, one to the left and one to the right.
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
    // A press on the game that isn't chosen only moves the choice to it. It takes another one to
    // open it.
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
      {{"prompts/rows_keys", "prompts/walk_pad", "controls.walk"},
       {"prompts/jump_keys", "prompts/jump_pad", "controls.jump"},
       {"prompts/hold_keys", "prompts/hold_pad", "controls.hold"},
       {"prompts/drop_keys", "prompts/drop_pad", "controls.scramble"}}};
  constexpr float kSign = 0.85f;  // of its size: four keys stand side by side
  // Only the line, not HangTitle: this sheet hangs from 50 and covers the height where the name
  // would be.
  paper::Line(kReadingLine);
  paper::Sheet("ui/sheets/leaves_light", kReadingLine, kLeaves);
  const std::string& headline = Say("menu.showcontrols");
  paper::Word(headline, {0, 128}, paper::Fit(headline, kHeadline, 560));
  float y = 212;
  for (const Control& control : kControls) {
    std::string_view sign = MyInput::IsKeyboardInUse() ? control.keys : control.pad;
    // Signs differ in width, so each is centred on -194, while the words begin together at -70.
    vec2 size = Load<Sprite>(sign)->pixels() * kSign;
    paper::Picture(sign, {-194 - size.x / 2, y - size.y / 2, size.x, size.y},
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

// What a page says itself, or has no use for, doesn't stand in the soil.
enum class Prompts { Both, Back, None };
// Ties a sheet to what draws it and to the prompts DrawMenu adds below. Pages that put their own
// answers on the sheet have None, or they would show them twice.
struct MenuPage {
  Sheet sheet;
  void (*draw)(const GameFlow&);
  Prompts prompts = Prompts::Both;
};
// DrawMenu takes what it finds here without asking whether it found anything, so a new sheet needs
// its row before it can be shown. The order doesn't matter.
constexpr std::array<MenuPage, 15> kPages{{{Sheet::NONE, DrawList},
                                           {Sheet::CHAPTER_SELECTION, DrawChapter},
                                           {Sheet::MINI_GAMES, DrawMiniGames},
                                           {Sheet::HELP, DrawHelp, Prompts::Back},
                                           {Sheet::STATS, DrawStatisticsPage, Prompts::Back},
                                           {Sheet::SCRAPBOOK, DrawScrapbookPage, Prompts::Back},
                                           {Sheet::HINT, DrawHint, Prompts::Back},
                                           {Sheet::SETTINGS, DrawList},
                                           {Sheet::CONTROLS, DrawControls, Prompts::Back},
                                           {Sheet::BRIGHTNESS, DrawBrightness},
                                           {Sheet::RESET_ALL_PROGRESS, DrawReset, Prompts::None},
                                           {Sheet::EXIT, DrawExit, Prompts::None},
                                           {Sheet::CREDITS, DrawCreditsPage, Prompts::Back},
                                           {Sheet::LOW_SYSTEM_MESSAGE, DrawWeakSystem},
                                           {Sheet::RESTART_MESSAGE, DrawRestart}}};

void DrawVersion() {
  std::string version = DeveloperCfg::GetBuildVersion() + DeveloperCfg::GetBuildKind();
  float right = -paper::left() - kMargin;
  // Words are placed by their left end, so the width is taken off to let the version end at the
  // margin.
  paper::Word(version, {right - paper::Width(version, kSmallPrint), 686}, kSmallPrint, Ink::White,
              Align::MiddleLeft);
}

}  // namespace

// Stands outside the unnamed namespace because the fade into a chapter in logos.cpp hangs the same
// title. Both callers' paths go through paper::Begin first.
void HangTitle() {
  paper::Line(kTitleLine);
  paper::Name(kTitleLine);
  if (GameFlow::Instance()->ThemeIsHalloween())
    paper::Picture("ui/halloween/face", {171, kTitleLine - 10, 18, 14}, kCandle);
}

// Draws one frame of the open page: the paper is set up, the page is looked up by subMenuType and
// draws itself, and then the prompts follow in the soil. Presses are answered during the drawing,
// so whatever isn't drawn can't be pressed either.
void GameFlow::DrawMenu() {
  // Over a chapter the touch controls have pages of their own.
  if (!drawMenuPoints || !Gui::painting() || (DeveloperCfg::IsMobile() && MenuIsGameMenu())) return;
  bool prints = subMenuType == SubMenuType::CHAPTER_SELECTION;  // they hang in the world
  // The widest sheet and a margin, 680 + 36 = 716, is the width asked for. The chapter page has no
  // sheet and asks for none.
  paper::Begin(prints ? 0 : kLeaves.x + kMargin);
  if (MenuIsGameMenu()) paper::Fog();
  static SubMenuType shown = SubMenuType::NONE;
  static double since = 0;
  // exchange hands back the page of the last frame drawn, so the time is taken only when the page
  // changes. Closing the menu and opening it on the same page doesn't start the swing anew.
  if (std::exchange(shown, subMenuType) != subMenuType) since = Time::real_now();
  if (!prints) paper::Swing(static_cast<float>(std::max(Time::real_now() - since, 0.0)));
  const MenuPage& page = *std::ranges::find(kPages, subMenuType, &MenuPage::sheet);
  page.draw(*this);
  // The page's swing ends here, so that the web in the corner doesn't move with the sheet.
  paper::Swing(kAtRest);
  if (ThemeIsHalloween() && MenuIsGameMenu())  // the title's scene has one already
    paper::Picture("ui/halloween/web", {-paper::left() - kWeb, 0, kWeb, kWeb},
                   paper::ColorOf(Ink::Plain, 0.7f));
  if (DeveloperCfg::IsMobile() || page.prompts == Prompts::None) return;

  // Begins again without the page's width, as these prompts belong to the edges of the screen and
  // not to a sheet.
  paper::Begin();
  float x = paper::left() + kMargin, right = -x;
  if (page.prompts == Prompts::Both) PromptToAccept("menu.commit", {x, 652});
  if (subMenuType == SubMenuType::NONE) DrawVersion();
  // There is nothing to go back to from the title's own list, nor at the first start, when the
  // logos lead straight to the brightness page.
  bool first_page = first_startup_ || (subMenuType == SubMenuType::NONE && !MenuIsGameMenu());
  if (subMenuType == SubMenuType::NONE && HintSystem::Instance())
    PromptToAsk({right - PromptWidth("menu.hint"), 652});
  if (!first_page) PromptToGoBack("menu.abort", {x, 686});
}
