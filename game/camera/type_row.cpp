/*
 * Lays a text out as a row of letters whose size, lean, depth and spacing vary at random, then
 * draws it from that stored layout. Set() does the random part once and repeats when a value that
 * moves letters changes; Draw() takes colours, wind and fading afresh, so these need no new
 * layout. Letters keep pointers to the font's ink boxes, which Draw() turns into bent, shaded
 * quads.
 */
#include "game/camera/type_row.h"

#include <random>

#include "engine/graphics/axes.h"
#include "engine/graphics/batch.h"
#include "engine/time/time.h"
#include "engine/utf8.h"

COMPONENTS(TypeRow);

namespace {

constexpr float kCapital = 0.69f;  // of a letter's size
constexpr int kMost = 500;         // letters, whatever the text's width
constexpr float kWind = 0.7f;      // how fast it goes: radians a second
constexpr float kWave = 0.35f;     // how near its waves are: radians a unit

}  // namespace

void TypeRow::Create() {
  if (!font) font = Load<Font>("vollkorn-black");
  Set();
}

void TypeRow::Set() {
  set_ = layout();
  letters_.clear();
  area_ = Bounds::Empty();
  // Seeded from the text's length and the width alone, so the same row comes out the same whenever
  // it is set again.
  std::minstd_rand random(static_cast<unsigned>(text.size() * 977 + std::lround(width * 64) + 1));
  auto any = [&random](const Range& range) {
    return std::uniform_real_distribution<float>(range.least, range.most)(random);
  };
  float pen = 0;
  // An empty text leaves the pen at 0, which ends the loop; a width of 0 sets the text once. kMost
  // is checked between passes, so the last pass may exceed it.
  do {
    for (std::string_view rest = text; !rest.empty() && (width <= 0 || pen < width);) {
      std::string_view here = rest;
      std::string sign = TakeSign(rest);
      // Capitals 3 units high need a size of 3 / 0.69, about 4.35.
      float size = any(height) / kCapital;
      letters_.push_back({sign,
                          &font->Ink(TakeCharacter(here)),
                          {pen, -any(sunk)},
                          size,
                          std::tan(glm::radians(any(lean)))});
      for (const Bounds& ink : *letters_.back().ink) {
        area_.Include(letters_.back().at + ink.min * size - vec2(size, 0));
        area_.Include(letters_.back().at + ink.max * size + vec2(size, 0));
      }
      pen += font->Width(sign, size) + any(gap);
    }
  } while (pen > 0 && pen < width && std::ssize(letters_) < kMost);
}

Bounds TypeRow::bounds() const { return Axes(transform().pose()).Around(area_); }

void TypeRow::Draw(Batch& batch) {
  if (std::max({color.a, foot.a, alight}) <= 0) return;
  static std::vector<Batch::Corner> corners;
  static std::vector<int> triangles;
  Axes axes(transform().pose());
  // Wrapped as a double over one full turn: the sine doesn't jump, and a long running time costs
  // no precision.
  auto wind = static_cast<float>(std::fmod(Time::now() * kWind, 2 * glm::pi<double>()));
  // A row may be much wider than the picture.
  const glm::mat4& view = batch.view().matrix;
  auto is_seen = [&](const Letter& letter) {
    float reach = 2 * letter.size * glm::length(axes.y) * std::abs(view[0][0]);
    return std::abs((view * glm::vec4(axes.At(letter.at), 1)).x) < 1 + reach;
  };
  for (const Letter& letter : letters_) {
    if (!is_seen(letter)) continue;
    int pixels = Font::PixelsFor(letter.size * glm::length(axes.y) * batch.sharpness());
    const Font::Glyph& glyph = font->Set(letter.sign, pixels).front();
    if (!glyph.patch.page) continue;
    float high = letter.size * kCapital, sway = sways * std::sin(wind - letter.at.x * kWave);
    Color top = color;
    // With alight at 2.5 the first two letters have alpha 1, and the third is halfway between
    // color.a and 1.
    top.a =
        glm::mix(color.a, 1.0f, glm::clamp(alight - float(&letter - letters_.data()), 0.0f, 1.0f));
    corners.clear();
    triangles.clear();
    Bounds inked{glyph.box.min / float(pixels), glyph.box.max / float(pixels)};
    auto add = [&](vec2 ink) {
      ink = glm::clamp(ink, inked.min, inked.max);
      vec2 place = ink * letter.size;
      float up = place.y / high;
      // Sway grows with the square of the height: 0.3 at the top is 0.075 halfway up. The abs
      // keeps the sign, so ink below the baseline bends the other way.
      place.x += place.y * letter.lean + sway * up * std::abs(up);
      Color shade = fades > 0 ? Lerp(foot, top, up / fades) : top;
      corners.push_back({axes.At(letter.at + place), (ink - inked.min) / inked.size(), shade});
    };
    for (const Bounds& ink : *letter.ink) {
      int first = static_cast<int>(corners.size());
      add(ink.min), add({ink.max.x, ink.min.y}), add(ink.max), add({ink.min.x, ink.max.y});
      for (int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
    }
    batch.Triangles(glyph.patch, corners.data(), static_cast<int>(corners.size()), triangles.data(),
                    static_cast<int>(triangles.size()), lit);
  }
}
