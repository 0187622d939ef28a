/*
 * Measures characters and draws them as patches on glyph pages. Each typeface is opened twice: one
 * copy stays at a fixed size and answers what has to do with widths, the other changes its size
 * for drawing, so that drawing can't upset the measures. A Font keeps measures of characters and
 * pairs for a size of 1 and scales them; faces, their glyph caches and the pages are shared by all
 * fonts. Set walks a line, finds the face of each character and has that draw what its cache
 * lacks.
 */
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

std::vector<std::unique_ptr<Page>>& Pages() {
  static auto* pages = new std::vector<std::unique_ptr<Page>>;
  return *pages;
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

// ---- faces ---------------------------------------------------------------------------------

std::unordered_map<std::string, Font::Face>& Font::Faces() {
  static auto* faces = new std::unordered_map<std::string, Face>;
  return *faces;
}

// The entry is made even if the name is unknown or the file won't open. Its drawn then stays null,
// so later calls give nullptr at once, without another try or another line in the log. Pointers to
// faces stay good while more are added, since an unordered_map doesn't move its elements.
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
  // The character fills the upper half of the key, the size the lower one. What has no ink, such
  // as a space, is kept as a glyph without a page and isn't tried again.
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
  // The surface begins at the pen, or at the ink where that reaches left of the pen, and its top
  // is the ascent. With an ascent of 20 and a top of 14, the ink begins in row 6.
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
  // Rows on the page run down but the box runs up, so the patch starts at y + h. Ink from 1 to 6
  // across and from -2 to 8 upwards makes a patch of 7 by 12 and a box from (0, -3) to (7, 9).
  glyph.patch = {Pages().back().get(),
                 {vec2(x, y + h) / float{Page::kSize}, vec2(x + w, y) / float{Page::kSize}}};
  glyph.box = {vec2(left - 1, bottom - 1), vec2(right + 1, top + 1)};
  return glyph;
}

// Glyphs point to their pages, so both must go together, and only while nothing that was set
// before still waits to be drawn. Measures stay, as they need no page.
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

// Follows next from face to face until one has the character. Those below a space, such as a line
// feed, keep the empty entry: no face and no advance.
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
  // The width spans from the pen, or ink left of it, to the second letter's advance or ink,
  // whichever reaches further. Taking these off leaves where the second letter starts. A width of
  // 1150, no ink left of the pen and two advances of 0.6 give 1.15 - 0.6 = 0.55, so the kerning is
  // 0.55 - 0.6 = -0.05.
  float pen =
      static_cast<float>(width) / kMeasured + std::min(0.0f, a.left) - std::max(b.right, b.advance);
  return known->second = std::clamp(pen - a.advance, -0.3f, 0.3f);
}

float Font::Width(std::string_view line, float size) {
  return size * Walk(line, [](char32_t, float, size_t, size_t) { return false; });
}

const std::vector<Font::Glyph>& Font::Set(std::string_view line, int pixels) {
  static std::vector<Glyph> glyphs;
  glyphs.clear();
  Walk(line, [&](char32_t character, float pen, size_t, size_t) {
    if (Face* face = Find(character).face) {
      // push_back copies the glyph, so the pen set next belongs to this place in the line and
      // leaves the cached glyph alone.
      glyphs.push_back(face->Draw(character, std::clamp(pixels, 4, kHuge)));
      glyphs.back().pen = pen;
    }
    return false;
  });
  return glyphs;
}

int Font::PixelsFor(float size) {
  // Rounds up to half powers of two, from 16 to 512, which leaves eleven sizes. For 40, twice the
  // logarithm is 10.64, so step is 11 and the result 2^5.5, cut to 45.
  float step = std::ceil(2 * std::log2(std::clamp(size, 16.0f, float{kHuge})));
  return static_cast<int>(std::exp2(step / 2));
}

const std::vector<Bounds>& Font::Ink(char32_t character) {
  constexpr int kSize = 120;  // pixels in which it is looked at,
  constexpr int kRows = 8;    // so many of them in one row of boxes,
  constexpr int kEdge = 2;    // and as many more around it: smooth edges reach beyond
  Character& known = Find(character);
  if (!known.ink.empty() || !known.face) return known.ink;
  // drawn_size has to follow the change, or Draw would take the face to be at its former size
  // still and draw glyphs at this one.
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
  // Starts above the picture, at an offset that makes one row begin just at the ink's top: a
  // baseline of 110 and a top of 85 give -7, and four rows on 25. A run there from x 3 to 20
  // becomes a box from 77 to 85 above the baseline, divided by 120.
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
