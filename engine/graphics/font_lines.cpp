// Where the lines of a text end.
#include "engine/graphics/font.h"
#include "engine/utf8.h"

namespace {

constexpr size_t kSentence = 6;  // lines at most; whatever has more is a page

// Breaking a line before these, or behind those, looks wrong in every language that has them.
constexpr std::u32string_view kNeverFirst = U"、。，．！？：；）」』】〉》…ーっゃゅょッャュョ々";
constexpr std::u32string_view kNeverLast = U"（「『【〈《";
constexpr char32_t kFirstHangul = 0xac00, kLastHangul = 0xd7a3;

// Chinese and Japanese know no spaces; Korean has them, and keeps its words whole.
bool StandsAlone(char32_t c) {
  return c >= kFirstIdeograph && (c < kFirstHangul || c > kLastHangul);
}
bool LineMayEndBetween(char32_t c, char32_t next) {
  if (c == ' ' || c == '-') return true;
  return (StandsAlone(c) || StandsAlone(next)) && kNeverLast.find(c) == kNeverLast.npos &&
         kNeverFirst.find(next) == kNeverFirst.npos;
}

// How much it disturbs a reader when a line ends between these two: not at all where he takes
// breath, hardly between two words, and much within one. Chinese and Japanese have spaces only
// where breath is taken; a Japanese word mostly begins with another sign than hiragana.
constexpr float kBetweenWords = 0.1f;
constexpr float kWithinWord = 0.5f;
float Disturbs(char32_t last, char32_t next, bool space) {
  constexpr std::u32string_view kPauses = U",.;:!?、。，！？：；",
                                kClings = U"的了着著過过們们吧吗嗎呢";
  auto hiragana = [](char32_t sign) { return sign >= 0x3041 && sign <= 0x309f; };
  bool breath = space && StandsAlone(next);
  if (breath || kPauses.find(last) != kPauses.npos) return 0;
  if (!StandsAlone(next) || (hiragana(last) && !hiragana(next))) return kBetweenWords;
  return kClings.find(next) == kClings.npos ? kWithinWord : 2 * kWithinWord;
}

// How wide a line may be, for a size of 1.
float Widest(float size, float width) {
  constexpr float kSlack = 1e-4f;  // a text fits into the width that was measured for it
  return width > 0 ? width / size + kSlack : std::numeric_limits<float>::max();
}

}  // namespace

size_t Font::FirstLine(std::string_view text, float size, float width, bool* breaks_word) {
  float limit = Widest(size, width);
  size_t line = text.size(), possible = 0;
  char32_t previous = 0;
  Walk(text, [&](char32_t c, float pen, size_t begin, size_t end) {
    if (c == '\n') {
      line = end;
      return true;
    }
    if (c != ' ' && begin > 0) {
      if (LineMayEndBetween(previous, c)) possible = begin;
      if (pen + Find(c).advance > limit) {
        line = possible ? possible : begin;
        if (!possible && breaks_word) *breaks_word = true;
        return true;
      }
    }
    previous = c;
    return false;
  });
  return line;
}

const std::vector<std::string_view>& Font::Lines(std::string_view text, float size, float width,
                                                 bool* tears_word) {
  static std::vector<std::string_view> lines;
  lines.clear();
  bool breaks_word = false;
  for (std::string_view rest = text; !rest.empty();) {
    lines.push_back(rest.substr(0, FirstLine(rest, size, width, &breaks_word)));
    rest.remove_prefix(lines.back().size());
  }
  if (width > 0 && !breaks_word && lines.size() <= kSentence)
    for (size_t first = 0, last = 0; last < lines.size(); ++last)
      if (last + 1 == lines.size() || lines[last].back() == '\n') {
        bool torn =
            TakeBreath(std::span(lines).subspan(first, last + 1 - first), Widest(size, width));
        if (torn && tears_word) *tears_word = true;
        first = last + 1;
      }
  // The last one keeps its spaces: whoever sets piece after piece needs to know how wide they are.
  for (std::string_view& line : lines)
    line = line.substr(0, line.find_last_not_of(&line == &lines.back() ? "\n" : " \n") + 1);
  return lines;
}

bool Font::TakeBreath(std::span<std::string_view> lines, float limit) {
  constexpr float kRounding = 1e-5f;  // of a line that was found to fit just so
  struct Way {
    float cost = std::numeric_limits<float>::max();
    size_t from = 0;  // where the last of its lines begins
  };
  struct Place {  // where a line may end, and the next one begin
    size_t at = 0;
    float end = 0, begin = 0;  // the pen behind the last letter before it, and at the next one
    float disturbs = 0;
    std::array<Way, kSentence + 1> ways;  // the best one up to there, by the number of its lines
  };
  static std::vector<Place> places;
  if (lines.size() < 2) return false;
  std::string_view text(lines[0].data(),
                        lines.back().data() + lines.back().size() - lines[0].data());
  places.assign(1, {});
  places[0].ways[0].cost = 0;
  char32_t previous = 0, letter = 0;
  float end = 0;
  Walk(text, [&](char32_t c, float pen, size_t begin, size_t) {
    if (c == ' ' || c == '\n') return previous = c, false;
    if (begin > 0 && LineMayEndBetween(previous, c))
      places.push_back({begin, end, pen, Disturbs(letter, c, previous == ' ')});
    end = pen + Find(c).advance;
    return previous = letter = c, false;
  });
  places.push_back({text.size(), end});

  for (size_t line = 1; line <= lines.size(); ++line)
    for (size_t to = line; to < places.size(); ++to)
      for (size_t from = to; from-- > line - 1;) {
        float empty = (limit - places[to].end + places[from].begin) / limit;
        if (empty < -kRounding) break;
        float cost = places[from].ways[line - 1].cost + empty * empty + places[to].disturbs;
        if (Way& way = places[to].ways[line]; cost < way.cost) way = {cost, from};
      }
  bool torn = false;
  for (size_t line = lines.size(), to = places.size() - 1; line > 0; --line) {
    torn |= places[to].disturbs >= kWithinWord;
    size_t from = places[to].ways[line].from;
    lines[line - 1] = text.substr(places[from].at, places[to].at - places[from].at);
    to = from;
  }
  return torn;
}

vec2 Measure(std::string_view text, const TextStyle& style, float width) {
  if (text.empty()) return vec2(0);
  Font& font = style.face();
  vec2 size(0);
  for (std::string_view line : font.Lines(text, style.size, style.wrap ? width : 0)) {
    size.x = std::max(size.x, font.Width(line, style.size));
    size.y += font.line_height(style.size);
  }
  return size;
}

bool TearsWord(std::string_view text, const TextStyle& style, float width) {
  bool torn = false;
  style.face().Lines(text, style.size, style.wrap ? width : 0, &torn);
  return torn;
}

int CountLines(std::string_view text, const TextStyle& style, float width) {
  int lines = 0;
  bool breaks_word = false;
  for (; !text.empty() && !breaks_word; ++lines)
    text.remove_prefix(style.face().FirstLine(text, style.size, width, &breaks_word));
  return breaks_word ? 0 : lines;
}
