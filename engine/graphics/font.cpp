#include "engine/graphics/font.h"

#include <SDL2/SDL_ttf.h>

#include "engine/graphics/page.h"
#include "engine/log.h"
#include "engine/utf8.h"

namespace {

struct Typeface {
  const char* name;
  const char* file;
  int index;         // in a file with several
  const char* next;  // is asked for the characters that this one lacks
};
constexpr Typeface kTypefaces[] = {
    {"vollkorn", "/usr/share/fonts/truetype/vollkorn/Vollkorn-Regular.ttf", 0, "chinese"},
    {"vollkorn-italic", "/usr/share/fonts/truetype/vollkorn/Vollkorn-Italic.ttf", 0, "chinese"},
    {"vollkorn-bold", "/usr/share/fonts/truetype/vollkorn/Vollkorn-Bold.ttf", 0, "chinese-bold"},
    {"vollkorn-black", "/usr/share/fonts/truetype/vollkorn/Vollkorn-Black.ttf", 0, "chinese-bold"},
    {"japanese", "/usr/share/fonts/opentype/noto/NotoSerifCJK-Regular.ttc", 0, nullptr},
    {"korean", "/usr/share/fonts/opentype/noto/NotoSerifCJK-Regular.ttc", 1, nullptr},
    {"chinese", "/usr/share/fonts/opentype/noto/NotoSerifCJK-Regular.ttc", 2, nullptr},
    {"taiwanese", "/usr/share/fonts/opentype/noto/NotoSerifCJK-Regular.ttc", 3, nullptr},
    {"japanese-bold", "/usr/share/fonts/opentype/noto/NotoSerifCJK-Bold.ttc", 0, nullptr},
    {"korean-bold", "/usr/share/fonts/opentype/noto/NotoSerifCJK-Bold.ttc", 1, nullptr},
    {"chinese-bold", "/usr/share/fonts/opentype/noto/NotoSerifCJK-Bold.ttc", 2, nullptr},
    {"taiwanese-bold", "/usr/share/fonts/opentype/noto/NotoSerifCJK-Bold.ttc", 3, nullptr},
};

constexpr int kMeasured = 1000;  // the size at which faces are measured: fine enough for any other
constexpr size_t kMostPages = 2;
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
float Limit(float size, float width) {
  constexpr float kSlack = 1e-4f;  // a text fits into the width that was measured for it
  return width > 0 ? width / size + kSlack : std::numeric_limits<float>::max();
}

}  // namespace

struct Font::Face {
  const char* next;
  TTF_Font* measured;
  TTF_Font* drawn;
  int drawn_size;
  std::unordered_map<uint64_t, Glyph> glyphs;  // by size and character

  const Glyph& Draw(char32_t character, int pixels);
};

namespace {

std::vector<std::unique_ptr<Page>>& Pages() {
  static auto* pages = new std::vector<std::unique_ptr<Page>>;
  return *pages;
}

}  // namespace

// ---- faces ---------------------------------------------------------------------------------

std::unordered_map<std::string, Font::Face>& Font::Faces() {
  static auto* faces = new std::unordered_map<std::string, Face>;
  return *faces;
}

Font::Face* Font::OpenFace(std::string_view name) {
  auto [known, fresh] = Faces().try_emplace(std::string(name));
  Face& face = known->second;
  if (!fresh) return face.drawn ? &face : nullptr;
  for (const Typeface& typeface : kTypefaces) {
    if (name != typeface.name) continue;
    if (!TTF_WasInit()) TTF_Init();
    face.next = typeface.next;
    face.measured = TTF_OpenFontIndex(typeface.file, kMeasured, typeface.index);
    face.drawn = TTF_OpenFontIndex(typeface.file, kMeasured, typeface.index);
    if (!face.drawn) Log::Error("the font ", name, " can't be opened: ", TTF_GetError());
    if (!face.drawn) return nullptr;
    TTF_SetFontHinting(face.measured, TTF_HINTING_NONE);
    TTF_SetFontHinting(face.drawn, TTF_HINTING_LIGHT);
    return &face;
  }
  return nullptr;
}

const Font::Glyph& Font::Face::Draw(char32_t character, int pixels) {
  auto [known, fresh] = glyphs.try_emplace(uint64_t{character} << 32 | pixels);
  Glyph& glyph = known->second;
  if (!fresh) return glyph;
  if (drawn_size != pixels) TTF_SetFontSize(drawn, drawn_size = pixels);
  int left, right, bottom, top;
  TTF_GlyphMetrics32(drawn, character, &left, &right, &bottom, &top, nullptr);
  int width = right - left, height = top - bottom;
  if (width <= 0 || height <= 0) return glyph;
  SDL_Surface* surface = TTF_RenderGlyph32_Blended(drawn, character, {255, 255, 255, 255});
  if (!surface) return glyph;

  // A pixel of nothing all around, so that edges stay smooth when the text is turned or scaled.
  int w = width + 2, h = height + 2, x, y;
  std::vector<uint8_t> coverage(w * h);
  int column = std::max(left, 0), row = std::max(TTF_FontAscent(drawn) - top, 0);
  for (int v = 0; v < std::min(height, surface->h - row); ++v) {
    const auto* line = reinterpret_cast<const uint32_t*>(static_cast<const char*>(surface->pixels) +
                                                         (row + v) * surface->pitch);
    for (int u = 0; u < std::min(width, surface->w - column); ++u)
      coverage[(v + 1) * w + u + 1] = line[column + u] >> 24;
  }
  SDL_FreeSurface(surface);

  if (Pages().empty() || !Pages().back()->Place(w, h, x, y)) {
    Pages().push_back(std::make_unique<Page>(Page::Kind::Glyphs, Page::kSize, Page::kSize, true));
    Pages().back()->Place(w, h, x, y);
  }
  Pages().back()->Write(x, y, w, h, std::move(coverage));
  glyph.patch = {Pages().back().get(),
                 {vec2(x, y + h) / float{Page::kSize}, vec2(x + w, y) / float{Page::kSize}}};
  glyph.box = {vec2(left - 1, bottom - 1), vec2(right + 1, top + 1)};
  return glyph;
}

void Font::BeginFrame() {
  if (Pages().size() <= kMostPages) return;
  // Sizes that nobody shows any more fill them in the end; what is needed is soon drawn again.
  for (auto& [name, face] : Faces()) face.glyphs.clear();
  Pages().clear();
}

// ---- fonts ---------------------------------------------------------------------------------

std::shared_ptr<Font> Font::Open(const std::string& name) {
  Face* face = OpenFace(name);
  if (!face) return nullptr;
  auto font = std::make_shared<Font>();
  font->face_ = face;
  font->ascent_ = static_cast<float>(TTF_FontAscent(face->measured)) / kMeasured;
  font->height_ = static_cast<float>(TTF_FontLineSkip(face->measured)) / kMeasured;
  return font;
}

Font& Font::House() {
  static auto* house = new Loaded<Font>(Load<Font>("vollkorn"));
  return **house;
}

Font::Character& Font::Find(char32_t character) {
  auto [known, fresh] = characters_.try_emplace(character);
  if (!fresh || character < ' ') return known->second;
  Face* face = face_;
  while (!TTF_GlyphIsProvided32(face->measured, character)) {
    Face* next = face->next ? OpenFace(face->next) : nullptr;
    face = next ? next : face_;  // the first one has a sign for what is missing
    if (!next) break;
  }
  int left, right, advance;
  TTF_GlyphMetrics32(face->measured, character, &left, &right, nullptr, nullptr, &advance);
  constexpr float unit = 1.0f / kMeasured;
  return known->second = {face, advance * unit, left * unit, right * unit};
}

// The library tells kerning only through the width of whole texts.
float Font::Kerning(char32_t left, char32_t right) {
  if (std::max(left, right) >= kFirstIdeograph) return 0;
  auto [known, fresh] = kernings_.try_emplace(uint64_t{left} << 32 | right);
  if (!fresh) return known->second;
  const Character a = Find(left), b = Find(right);
  if (!a.face || a.face != b.face) return 0;
  const Uint16 pair[] = {static_cast<Uint16>(left), static_cast<Uint16>(right), 0};
  int width = 0;
  if (TTF_SizeUNICODE(a.face->measured, pair, &width, nullptr) != 0) return 0;
  float pen =
      static_cast<float>(width) / kMeasured + std::min(0.0f, a.left) - std::max(b.right, b.advance);
  return known->second = std::clamp(pen - a.advance, -0.3f, 0.3f);
}

template <class F>
float Font::Walk(std::string_view text, F visit) {
  float pen = 0;
  char32_t previous = 0;
  for (std::string_view rest = text; !rest.empty();) {
    size_t begin = text.size() - rest.size();
    char32_t character = TakeCharacter(rest);
    if (previous) pen += Kerning(previous, character);
    if (visit(character, pen, begin, text.size() - rest.size())) break;
    pen += Find(character).advance;
    previous = character;
  }
  return pen;
}

float Font::Width(std::string_view line, float size) {
  return size * Walk(line, [](char32_t, float, size_t, size_t) { return false; });
}

size_t Font::FirstLine(std::string_view text, float size, float width, bool* breaks_word) {
  float limit = Limit(size, width);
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
            TakeBreath(std::span(lines).subspan(first, last + 1 - first), Limit(size, width));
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

const std::vector<Font::Glyph>& Font::Set(std::string_view line, int pixels) {
  static std::vector<Glyph> glyphs;
  glyphs.clear();
  Walk(line, [&](char32_t character, float pen, size_t, size_t) {
    if (Face* face = Find(character).face) {
      glyphs.push_back(face->Draw(character, std::clamp(pixels, 4, kHuge)));
      glyphs.back().pen = pen;
    }
    return false;
  });
  return glyphs;
}

int Font::PixelsFor(float size) {
  float step = std::ceil(2 * std::log2(std::clamp(size, 16.0f, float{kHuge})));
  return static_cast<int>(std::exp2(step / 2));
}

const std::vector<Bounds>& Font::Ink(char32_t character) {
  constexpr int kSize = 120;  // pixels in which it is looked at,
  constexpr int kRows = 8;    // so many of them in one row of boxes,
  constexpr int kEdge = 2;    // and as many more around it: smooth edges reach beyond
  Character& known = Find(character);
  if (!known.ink.empty() || !known.face) return known.ink;
  TTF_SetFontSize(known.face->drawn, known.face->drawn_size = kSize);
  int left, top;
  TTF_GlyphMetrics32(known.face->drawn, character, &left, nullptr, nullptr, &top, nullptr);
  SDL_Surface* picture =
      TTF_RenderGlyph32_Blended(known.face->drawn, character, {255, 255, 255, 255});
  if (!picture) return known.ink;
  int baseline = TTF_FontAscent(known.face->drawn), begin = std::min(left, 0);
  auto inked = [&](int x, int row) {
    for (int y = std::max(row - kEdge, 0); y < std::min(row + kRows + kEdge, picture->h); ++y)
      for (int near = std::max(x - kEdge, 0); near <= std::min(x + kEdge, picture->w - 1); ++near)
        if (reinterpret_cast<const uint32_t*>(static_cast<const char*>(picture->pixels) +
                                              y * picture->pitch)[near] >>
            24)
          return true;
    return false;
  };
  for (int row = (baseline - top) % kRows - kRows; row < picture->h; row += kRows)
    for (int x = -kEdge; x < picture->w + kEdge; ++x) {
      int first = x;
      while (x < picture->w + kEdge && inked(x, row)) ++x;
      if (x > first)
        known.ink.push_back({vec2(first + begin, baseline - row - kRows) / float{kSize},
                             vec2(x + begin, baseline - row) / float{kSize}});
    }
  SDL_FreeSurface(picture);
  return known.ink;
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
