/*
 * Draws the scrapbook, the statistics and the credits, each laid out anew whenever it is drawn.
 * All three begin with Hang, which sets the scale by which paper measures and places, so nothing
 * may be measured before it. The scrapbook runs the same layout first to find a size of type and
 * then to draw. The statistics put found words and achievements into one list, and its scroll
 * offset is what that page itself keeps from one draw to the next.
 */
#include <algorithm>
#include <array>
#include <string>

#include "engine/time/time.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/input/my_input.h"
#include "game/platform/achievement_engine.h"
#include "game/platform/game_stats_manager.h"
#include "game/platform/quotation_manager.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/menu.h"
#include "game/ui/menu_pages.h"
#include "game/ui/menu_paper.h"
#include "game/words/lexicon.h"

using paper::Ink;
using paper::Say;

namespace {

constexpr float kLine = 50;         // where the sheet hangs
// The 22 repeats kBelowLine in menu_paper.cpp, by which paper::Sheet places that edge; change both
// together.
constexpr float kTop = kLine + 22;  // its upper edge
constexpr float kWide = 1088;
constexpr float kHigh = 540;
constexpr float kHeadline = 32;  // size of the type

// Begin comes first, since all else uses its scale. The 60 leaves 30 units free at each side on a
// narrow screen: at 1024 by 768 the scale is 1024 / 1148, about 0.89, instead of 768 / 720. The
// line is drawn before the sheet, so that the peg lies over it.
void Hang(std::string_view sheet, std::string_view headline) {
  paper::Begin(kWide + 60);
  paper::Line(kLine);
  paper::Sheet(sheet, kLine, {kWide, kHigh});
  paper::Word(Say(headline), {0, kTop + 40}, kHeadline);
}

// ---- scrapbook: two pages of one running text

constexpr float kPage = 476;    // the width of its text
// Two pages and the gap make 2 * 476 + 44 = 996, which leaves 46 at each edge of the sheet.
constexpr float kBetween = 44;  // from one page to the other
constexpr float kPageTop = kTop + 78;
constexpr float kPageHigh = kHigh - 100;
constexpr float kLargest = 25;  // sizes of the type, of which the largest is taken that fits
constexpr float kSmallest = 11;
constexpr float kLeading = 1.36f;  // from line to line, as a share of that
constexpr Color kFold{0.46f, 0.35f, 0.15f, 0.35f};
constexpr Color kDots{0.46f, 0.35f, 0.15f, 0.6f};  // for words that he hasn't found

// Sets all sayings, one behind the other, and says whether two pages hold them.
bool SetSayings(float size, bool draws) {
  const LanguageManager& language = LanguageManager::GetInstance();
  // Korean puts spaces between words and is broken there like Western text; the other Asian
  // languages may break after any sign.
  bool by_sign = language.IsAsianLanguage() && !language.isKorean();
  float leading = size * kLeading, space = by_sign ? 0 : paper::Width(" ", size);
  // Lines of one page; `line` itself counts on through both. At size 25 a line takes 34, so 440 /
  // 34 gives 12 lines a page.
  int lines = static_cast<int>(kPageHigh / leading), line = 0;
  float x = 0;
  auto at = [&] {
    bool second = line >= lines;
    return vec2((second ? kBetween / 2 : -kPage - kBetween / 2) + x,
                kPageTop + (static_cast<float>(line - (second ? lines : 0)) + 0.5f) * leading);
  };
  for (int i = 0; i < QuotationManager::GetQuotationsCount(); ++i) {
    bool found = QuotationManager::IsQuoteFound(i);
    std::string text = QuotationManager::GetQuotation(i);
    std::replace(text.begin(), text.end(), '\n', ' ');
    // A saying starts only where four sizes are left, so that its opening sign has room for some
    // text behind it: at size 25, not beyond x = 376.
    if (x > kPage - 4 * size) x = 0, ++line;
    // Only drawing depends on `draws` and `found`. x and line move alike in both passes, so a size
    // that fits when measured also fits when drawn.
    if (draws) {
      vec2 mark = at() - vec2(0, size * 0.3f);
      paper::Picture("ui/signs/open", {mark.x, mark.y, size * 0.72f, size * 0.57f},
                     paper::ColorOf(Ink::Plain, found ? 1 : 0.42f));
    }
    x += size;
    for (size_t begin = 0; begin < text.size();) {
      size_t end = begin + 1;
      // In UTF-8 the bytes that continue a sign have 10 as their upper bits; they are taken along
      // so that no sign is cut apart. Otherwise a word reaches to the next space, or to the end if
      // there is none.
      if (by_sign)
        while (end < text.size() && (text[end] & 0xC0) == 0x80) ++end;
      else end = std::min(text.find(' ', begin), text.size());
      std::string_view word(text.data() + begin, end - begin);
      float width = paper::Width(word, size);
      // At the start of a line there is no further break, so a word wider than the page doesn't
      // leave an empty line.
      if (x > 0 && x + width > kPage) x = 0, ++line;
      if (draws && found) paper::Word(word, at(), size, Ink::Plain, Align::MiddleLeft);
      // Dots fill the width of the hidden word, so finding a saying doesn't shift the others. At
      // size 25 a word 50 wide gets five, 10.5 apart.
      if (draws && !found)
        for (float dot = 0; dot < width - 2; dot += size * 0.42f)
          paper::Picture("ui/signs/stop",
                         {at().x + dot, at().y + size * 0.2f, size * 0.13f, size * 0.13f}, kDots);
      x += width + space;
      begin = by_sign ? end : end + 1;
    }
    x += size * 0.5f;
  }
  // `line` is the index of the last one used, so with 12 a page 23 still fits and 24 doesn't.
  return line < 2 * lines;
}

// ---- statistics

constexpr int kColumns = 3;
constexpr float kListTop = kTop + 168;
constexpr float kListHigh = kHigh - 196;
constexpr float kRow = 32;      // from one to the next
constexpr float kScroll = 420;  // units a second

// The rank is part of the label, and both are shrunk together to 230, which keeps neighbours apart
// even at 260 from middle to middle.
void Number(const std::string& number, std::string_view what, float x,
            const std::string& place = "") {
  std::string about = Say(what) + place;
  paper::Word(number, {x, kTop + 92}, 40, Ink::White);
  paper::Word(about, {x, kTop + 130}, paper::Fit(about, 22, 230));
}

// Among all who play, if a service knows them.
std::string Place(int rank, int of) { return of > 1 ? Log::Join("  ", rank, "/", of) : ""; }

// Tests the middle of a row, so rows are shown or left out whole; nothing is clipped.
bool InList(float y) { return y > kListTop && y < kListTop + kListHigh; }

// Those that he has stand in ink, the others are still to be done. Gives the row below them.
float ListAchievements(float y) {
  // y also advances for rows out of sight, since the caller works out the length of the whole list
  // from the result.
  for (const std::string& name : AchievementWrapper::getAllAchievementNames()) {
    bool achieved = AchievementWrapper::getInstance().IsAchievementUnlocked(name);
    const std::string& title = Say("achievement." + name);
    std::string how = Say("achievement." + name + ".description") + "  " +
                      AchievementWrapper::getInstance().Progress(name);
    if (InList(y)) {
      paper::Word(title, {-490, y}, paper::Fit(title, 24, 310), achieved ? Ink::Plain : Ink::Faded,
                  Align::MiddleLeft);
      paper::Word(how, {-160, y}, paper::Fit(how, 22, 640), achieved ? Ink::White : Ink::Faded,
                  Align::MiddleLeft);
    }
    y += kRow;
  }
  return y;
}

// The list of words may have lost one since he spelled it.
SaveGameWrapper::Words FoundWords() {
  SaveGameWrapper::Words known;
  // Words are looked up and kept as ABCOnly gives them, so the page counts and shows just those
  // that the lexicon contains.
  for (const std::string& word : SaveGameWrapper::getInstance().GetDictionary("FoundWords"))
    if (std::string plain = Lexicon::ABCOnly(word); Menu::mLexicon->Contains(plain))
      known.insert(std::move(plain));
  return known;
}

// Goes byte by byte. std::toupper is undefined for negative values other than EOF, hence the cast
// to unsigned char.
std::string Upper(std::string text) {
  for (char& letter : text)
    letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
  return text;
}

}  // namespace

void DrawScrapbookPage(const GameFlow&) {
  Hang("ui/sheets/wide_light", "menu.scrapbook");
  paper::Picture("sky/sheet", {-1, kPageTop, 2, kPageHigh}, kFold);
  // Steps down by one until all fits; the smallest is taken without a test. That can mean fourteen
  // passes that measure before the one that draws, at each draw.
  float size = kLargest;
  while (size > kSmallest && !SetSayings(size, false)) --size;
  SetSayings(size, true);
}

// The list stays where it was left.
void DrawStatisticsPage(const GameFlow&) {
  static float scrolled = 0;
  Hang("ui/sheets/wide_shade", "menu.stats");
  SaveGameWrapper::Words words = FoundWords();
  int hunted = VellixAchievement::GetPlayerNumberMg02WordHunter();
  // Keeps the row centred: four numbers at -390, -130, 130 and 390, or three at -340, 0 and 340.
  float apart = hunted > 0 ? 260 : 340, x = hunted > 0 ? -390 : -340;
  Number(std::to_string(words.size()), "leaderboard.LEA_CRAF_WORD", x,
         Place(VellixAchievement::GetPlayerRankForNumberCraftedWords(),
               VellixAchievement::GetNumberOfEntitiesForNumberCraftedWords()));
  Number(std::to_string(QuotationManager::getNumberOfFoundQuotes()) + "/" +
             std::to_string(QuotationManager::GetQuotationsCount()),
         "result.quotations", x + apart);
  Number(std::to_string(Game_Stats_Manager::GetTotalDeathOfStory()), "result.deaths",
         x + 2 * apart);
  if (hunted > 0)
    Number(std::to_string(hunted), "leaderboard.MG02WORDHUNTER", x + 3 * apart,
           Place(VellixAchievement::GetPlayerRankingMg02WordHunter(),
                 VellixAchievement::GetNumberOfEntitiesMg02WordHunter()));
  paper::Picture("ui/signs/hairline", {-498, kListTop - 12, 996, 3},
                 paper::ColorOf(Ink::Plain, 0.6f));

  float y = kListTop + kRow / 2 - scrolled, column_width = 310;
  int column = 0;
  char initial = 0;
  // A heading is set whenever the first letter changes, so the words have to come in order.
  for (const std::string& word : words) {
    bool begins = word[0] != initial;
    // A new letter leaves a gap of 0.3 rows. If the last row was only begun, it must first be
    // closed, hence 1.3; a full one has already moved y on.
    if (begins && initial) y += kRow * (column > 0 ? 1.3f : 0.3f);
    if (begins) column = 0;
    if (InList(y)) {
      if (begins)
        paper::Word(Upper(word.substr(0, 1)), {-490, y}, 28, Ink::White, Align::MiddleLeft);
      paper::Word(Upper(word), {-440 + column_width * static_cast<float>(column), y}, 24,
                  Ink::Plain, Align::MiddleLeft);
    }
    initial = word[0];
    if (++column == kColumns) column = 0, y += kRow;
  }
  if (column > 0) y += kRow;
  y = ListAchievements(y + kRow);
  // Adding `scrolled` takes the scrolling out again, so the limit doesn't depend on it. If y ends
  // at 700 with 100 scrolled, 700 + 100 + 32 - 584 = 248 can be scrolled.
  float most = std::max(0.0f, y + scrolled + kRow - kListTop - kListHigh);
  if (most > 0) {  // there is more than one sees
    paper::Picture("sky/sheet", {518, kListTop, 2, kListHigh}, paper::ColorOf(Ink::Faded));
    paper::Picture("ui/signs/stop", {512, kListTop + (kListHigh - 14) * scrolled / most, 14, 14},
                   paper::ColorOf(Ink::Plain));
  }
  // DrawnDown remembers the mouse's height from call to call, so it is called even when the list
  // is short.
  float down = MyInput::GetRawVerticalAxisValue() * kScroll * Time::real_delta() +
               paper::DrawnDown({-kWide / 2, kListTop, kWide, kListHigh});
  // Limited only now, when the length is known, and seen at the next draw. What is drawn down
  // uncovers earlier rows, hence the minus. A list that got shorter pulls the offset back.
  scrolled = std::clamp(scrolled - down, 0.0f, most);
}

void DrawCreditsPage(const GameFlow&) {
  struct Credit {
    std::string_view what, who;
  };
  // `what` is a key to be translated, `who` is shown as it stands. Rows start at 240 and are 62
  // apart, so the fourth is at 426, above the closing line at 522.
  static constexpr std::array<Credit, 4> kCredits{
      {{"credits.game", "Orsavel"},
       {"credits.letters", "Vollkorn, Noto Serif"},
       {"credits.tools", "SDL, Box2D, OpenAL, Boost, GLM"},
       {"credits.thanks", "a, e, i, o, u"}}};
  Hang("ui/sheets/wide_light", "menu.showcredits");
  paper::Word(Say("credits.opening"), {0, kTop + 96}, paper::Fit(Say("credits.opening"), 24, 980),
              Ink::Brown);
  float y = kTop + 168;
  for (const Credit& credit : kCredits) {
    float size = paper::Fit(Say(credit.what), 24, 420);
    // Asked for in brown because that ink has a font of its own. The width sets the label's right
    // end at -40, whatever its length.
    float width = paper::Width(Say(credit.what), size, Ink::Brown);
    paper::Word(Say(credit.what), {-40 - width, y}, size, Ink::Brown, Align::MiddleLeft);
    paper::Word(credit.who, {0, y}, 30, Ink::Plain, Align::MiddleLeft);
    y += 62;
  }
  paper::Word(Say("credits.you"), {0, kTop + kHigh - 90}, paper::Fit(Say("credits.you"), 24, 980),
              Ink::Brown);
}
