#include "engine/ui/text.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/graphics/painter.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "engine/ui/rect_transform.h"
#include "engine/utf8.h"

namespace {

constexpr double kTyped = 25;       // characters a second
constexpr float kCapitals = 0.66f;  // their height, as a share of the text's size

// How many bytes the first characters take.
size_t BytesOf(std::string_view text, int characters) {
  std::string_view rest = text;
  while (!rest.empty() && characters-- > 0) TakeCharacter(rest);
  return text.size() - rest.size();
}

}  // namespace

// ---- typing --------------------------------------------------------------------------------

void Text::Type(std::string whole) {
  RichText rich = RichText::Parse(whole, static_cast<int>(sprites.size()));
  int count = 0;
  for (std::string_view rest = rich.plain; !rest.empty(); ++count) TakeCharacter(rest);
  typed_from_ = Time::real_now();
  typed_until_ = typed_from_ + count / kTyped;
  text = typed_ = std::move(whole);
}

void Text::FinishTyping() { typed_.clear(); }
bool Text::typing() const { return Time::real_now() < typed_until_ && text == typed_; }

// ---- layout --------------------------------------------------------------------------------

bool Text::LaidOut(const Rect& rect) const {
  const Cause& c = cause_;
  return std::tie(text, font, size, align, wrap, bestFit, smallestSize, largestSize, rect) ==
             std::tie(c.text, c.font, c.size, c.align, c.wrap, c.best_fit, c.smallest, c.largest,
                      c.rect) &&
         sprites.size() == c.sprites;
}

bool Text::Break(float size, const Rect& rect) {
  std::string_view rest = rich_.plain;
  bool fits = true;
  lines_.clear();
  size_ = size;
  while (!rest.empty()) {
    size_t begin = rest.data() - rich_.plain.data();
    size_t taken = font->FirstLine(rest, size, wrap ? rect.width : 0);
    std::string_view line = rest.substr(0, taken);
    bool whole = taken == rest.size() || line.back() == ' ' || line.back() == '\n';
    while (!line.empty() && (line.back() == ' ' || line.back() == '\n')) line.remove_suffix(1);
    lines_.push_back({begin, begin + line.size(), font->Width(line, size)});
    fits &= whole && lines_.back().width <= rect.width;
    rest.remove_prefix(taken);
  }
  return fits && lines_.size() * font->line_height(size) <= rect.height;
}

void Text::LayOut(const Rect& rect) {
  cause_ = {text,  font, size,    smallestSize,   largestSize,
            align, wrap, bestFit, sprites.size(), rect};
  rich_ = RichText::Parse(text, static_cast<int>(sprites.size()));
  if (bestFit) {
    float low = std::min(smallestSize, largestSize), high = largestSize;
    while (low < high) {
      float middle = std::ceil((low + high) / 2);
      if (Break(middle, rect)) low = middle;
      else high = middle - 1;
    }
    Break(low, rect);
  } else {
    Break(size, rect);
  }

  float height = font->line_height(size_);
  float aside = static_cast<int>(align) % 3 / 2.0f, down = static_cast<int>(align) / 3 / 2.0f;
  float top = rect.y + rect.height - down * (rect.height - lines_.size() * height);
  pieces_.clear();
  auto look = rich_.spans.begin();
  for (const Line& line : lines_) {
    vec2 at(rect.x + aside * (rect.width - line.width), top - font->ascent(size_));
    top -= height;
    for (size_t begin = line.begin; begin < line.end;) {
      while (look + 1 != rich_.spans.end() && (look + 1)->begin <= begin) ++look;
      size_t end = look + 1 == rich_.spans.end() ? line.end : std::min(line.end, (look + 1)->begin);
      std::string_view before(rich_.plain.data() + line.begin, begin - line.begin);
      pieces_.push_back({begin, end, at + vec2(font->Width(before, size_), 0), &*look});
      begin = end;
    }
  }
}

void Text::Draw(const Rect& given) {
  if (!font) return;
  Rect rect = given;
  if (!LaidOut(rect)) LayOut(rect);
  if (float height = lines_.size() * font->line_height(size_); fitHeight && height != rect.height) {
    Ref<RectTransform> element = object().Get<RectTransform>();
    element->SetSize({rect.width, height});
    LayOut(rect = element->rect());
  }
  size_t shown = rich_.plain.size();
  if (typing())
    shown = BytesOf(rich_.plain, static_cast<int>((Time::real_now() - typed_from_) * kTyped));
  TextStyle style{font, size_};
  for (const Piece& piece : pieces_) {
    if (piece.begin >= shown) break;
    style.color = piece.look->colored ? piece.look->color : color;
    if (piece.look->picture >= 0) {
      DrawPicture(sprites[piece.look->picture], piece.at, style.color);
      continue;
    }
    size_t end = std::min(piece.end, shown);
    Painter::Line({rich_.plain.data() + piece.begin, end - piece.begin}, piece.at, style);
  }
}

// As large as fits into a letter's square, level with the capitals.
void Text::DrawPicture(const Asset<Sprite>& sprite, vec2 at, const Color& ink) const {
  if (!sprite) return;
  vec2 pixels = sprite->pixels(), room = pixels * size_ / std::max(pixels.x, pixels.y);
  vec2 low = at + vec2(size_ / 2, size_ * kCapitals / 2) - room * 0.5f;
  Painter::Picture(sprite, {low.x, low.y, room.x, room.y}, ink);
}

COMPONENTS(Text);
