/*
 * A picture in memory on which photos, rectangles, lines and texts are laid one over another.
 * Nothing is kept as a layer, so the order of the calls decides what is on top. Everything but
 * photos goes through Mix, which blends a colour into a pixel and ignores places outside the
 * sheet; Put writes its pixels directly and checks the edges itself. Fonts are opened once for
 * each size and shared by all sheets.
 */
#include "tools/filming/sheet.h"

#include <SDL2/SDL_ttf.h>

#include <map>
#include <memory>

#include "engine/log.h"

namespace {

constexpr const char* kFont = "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc";

struct Close {
  void operator()(TTF_Font* font) const { TTF_CloseFont(font); }
};

TTF_Font* FontOf(int size) {
  static std::map<int, std::unique_ptr<TTF_Font, Close>> fonts;
  if (!TTF_WasInit()) TTF_Init();
  // A font that couldn't be opened stays in the map as null, so its error is logged once for a
  // size, and Write then draws nothing in it.
  auto [font, fresh] = fonts.try_emplace(size);
  if (fresh) font->second.reset(TTF_OpenFont(kFont, size));
  if (fresh && !font->second) Log::Error("can't write on sheets: ", TTF_GetError());
  return font->second.get();
}

int WidthOf(TTF_Font* font, const std::string& text) {
  int width = 0;
  TTF_SizeUTF8(font, text.c_str(), &width, nullptr);
  return width;
}

// Clamped before it is rounded, as a larger value would wrap around in a byte. 0.5 becomes 128.
uint8_t Byte(float value) { return static_cast<uint8_t>(std::lround(Clamp01(value) * 255)); }

}  // namespace

Sheet::Sheet(int width, int height, Color ground) : photo_(width, height) {
  Fill(0, 0, width, height, ground);
}

// The colour's alpha says how much of it covers the old pixel: white at 0.75 on black gives 191.
void Sheet::Mix(int x, int y, Color color) {
  if (x < 0 || y < 0 || x >= width() || y >= height()) return;
  uint8_t* pixel = photo_.at(x, y);
  const float parts[] = {color.r, color.g, color.b};
  for (int i = 0; i < 3; ++i) pixel[i] = Byte(Lerp(pixel[i] / 255.0f, parts[i], color.a));
}

void Sheet::Fill(int x, int y, int width, int height, Color color) {
  for (int row = y; row < y + height; ++row)
    for (int column = x; column < x + width; ++column) Mix(column, row, color);
}

void Sheet::Frame(int x, int y, int width, int height, Color color, int thickness) {
  Fill(x, y, width, thickness, color);
  Fill(x, y + height - thickness, width, thickness, color);
  // The sides leave out the corners, which the bars above and below have covered; a colour that is
  // half transparent would be darker or lighter there if mixed twice.
  Fill(x, y + thickness, thickness, height - 2 * thickness, color);
  Fill(x + width - thickness, y + thickness, thickness, height - 2 * thickness, color);
}

void Sheet::Line(vec2 from, vec2 to, Color color) {
  vec2 way = to - from;
  // One step for each pixel of the longer side leaves no gaps: from (0, 0) to (6, 3) takes 6
  // steps. At least one is needed, or a line without length would divide by zero.
  int steps = std::max(1, static_cast<int>(std::max(std::abs(way.x), std::abs(way.y))));
  for (int i = 0; i <= steps; ++i) {
    vec2 at = from + way * (static_cast<float>(i) / static_cast<float>(steps));
    Mix(static_cast<int>(at.x), static_cast<int>(at.y), color);
  }
}

// Each pixel is the mean of all that it covers.
void Sheet::Put(const Photo& photo, int x, int y, int width, int height) {
  for (int row = 0; row < height; ++row)
    for (int column = 0; column < width; ++column) {
      if (x + column < 0 || y + row < 0 || x + column >= this->width() || y + row >= this->height())
        continue;
      // The part of the photo under this pixel: when 640 columns shrink to 160, column 3 covers 12
      // to 15.
      int left = column * photo.width / width, top = row * photo.height / height;
      // At least one pixel wide and high, so that a photo can be enlarged too and the count below
      // is never zero.
      int right = std::max(left + 1, (column + 1) * photo.width / width);
      int bottom = std::max(top + 1, (row + 1) * photo.height / height);
      int sum[3] = {}, count = (right - left) * (bottom - top);
      for (int v = top; v < bottom; ++v)
        for (int u = left; u < right; ++u)
          for (int i = 0; i < 3; ++i) sum[i] += photo.at(u, v)[i];
      for (int i = 0; i < 3; ++i)
        photo_.at(x + column, y + row)[i] = static_cast<uint8_t>(sum[i] / count);
    }
}

// Gives 0 if nothing could be written.
int Sheet::Write(std::string_view text, int x, int y, int size, Color color, int widest) {
  TTF_Font* font = FontOf(size);
  std::string line(text);
  if (!font || line.empty()) return 0;
  if (WidthOf(font, line) > widest) {
    while (!line.empty() && WidthOf(font, line + "…") > widest) line.pop_back();
    line += "…";
  }
  // Written in white, since just its alpha is used: it tells how far each pixel is covered, and
  // Mix brings in the real colour.
  SDL_Surface* written = TTF_RenderUTF8_Blended(font, line.c_str(), {255, 255, 255, 255});
  if (!written) return 0;
  for (int row = 0; row < written->h; ++row) {
    // Rows are found by the pitch, in bytes, as they may be longer than their pixels.
    const auto* pixel = reinterpret_cast<const uint32_t*>(
        static_cast<const char*>(written->pixels) + row * written->pitch);
    for (int column = 0; column < written->w; ++column) {
      // The text is blended into 32 bits a pixel, with alpha in the highest byte.
      float cover = static_cast<float>(pixel[column] >> 24) / 255;
      if (cover > 0) Mix(x + column, y + row, {color.r, color.g, color.b, color.a * cover});
    }
  }
  // Read before the surface is freed.
  int width = written->w;
  SDL_FreeSurface(written);
  return width;
}

void Sheet::Save(const std::string& file) const { photo_.Save(file); }
