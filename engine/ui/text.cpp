#include "engine/ui/text.h"

#include <algorithm>
#include <tuple>

#include "engine/graphics/painter.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "engine/ui/rect_transform.h"
#include "engine/utf8.h"

namespace {

constexpr double kTyped = 25;       // characters a second
constexpr float kCapitals = 0.66f;  // their height, as a share of the text's size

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

size_t Text::shown() const {
  if (!typing()) return rich_.plain.size();
  std::string_view rest = rich_.plain;
  int characters = static_cast<int>((Time::real_now() - typed_from_) * kTyped);
  while (!rest.empty() && characters-- > 0) TakeCharacter(rest);
  return rich_.plain.size() - rest.size();
}

// ---- layout --------------------------------------------------------------------------------

float Text::BestSize(TextStyle style, const Rect& rect) const {
  auto fits = [&] {
    vec2 room = Measure(rich_.plain, style, rect.width);
    bool whole = !wrap || rich_.plain.empty() || CountLines(rich_.plain, style, rect.width) > 0;
    return whole && room.x <= rect.width && room.y <= rect.height;
  };
  constexpr float kWhole = 0.7f;  // times as large is better than to tear a word
  float torn = 0;
  for (style.size = largestSize; style.size > std::max(smallestSize, kWhole * torn); --style.size) {
    if (!fits()) continue;
    if (!TearsWord(rich_.plain, style, rect.width)) return style.size;
    torn = std::max(torn, style.size);
  }
  return torn > 0 ? torn : std::min(smallestSize, largestSize);
}

void Text::LayOut(const Rect& rect) {
  rich_ = RichText::Parse(text, static_cast<int>(sprites.size()));
  TextStyle style{font, size, color, align, wrap};
  if (bestFit) style.size = BestSize(style, rect);
  size_ = style.size;
  height_ = Measure(rich_.plain, style, rect.width).y;

  pieces_.clear();
  const char* plain = rich_.plain.data();
  auto look = rich_.spans.begin(), last = rich_.spans.end() - 1;
  SetLines(rich_.plain, rect, style, [&](std::string_view line, vec2 at) {
    for (size_t done = 0; done < line.size();) {
      size_t begin = line.data() + done - plain;
      while (look != last && (look + 1)->begin <= begin) ++look;
      size_t length = look == last ? line.npos : (look + 1)->begin - begin;
      vec2 pen = at + vec2(style.face().Width(line.substr(0, done), size_), 0);
      pieces_.push_back({line.substr(done, length), pen, &*look});
      done += pieces_.back().text.size();
    }
  });
}

void Text::Draw(const Rect& given) {
  Rect rect = given;
  auto prepare = [&] {
    auto cause =
        std::tie(text, font, size, align, wrap, bestFit, smallestSize, largestSize, sprites, rect);
    if (cause == cause_) return;
    cause_ = cause;
    LayOut(rect);
  };
  prepare();
  if (fitHeight && height_ != rect.height) {
    Ref<RectTransform> element = object().Get<RectTransform>();
    element->SetSize({rect.width, height_});
    rect = element->rect();
    prepare();
  }

  TextStyle style{font, size_};
  const char* end = rich_.plain.data() + shown();
  for (const Piece& piece : pieces_) {
    if (piece.text.data() >= end) break;
    style.color = piece.look->colored ? piece.look->color : color;
    if (piece.look->picture < 0) {
      Painter::Line(piece.text.substr(0, end - piece.text.data()), piece.at, style);
    } else if (const Loaded<Sprite>& sprite = sprites[piece.look->picture]) {
      // As large as fits into a letter's square, level with the capitals.
      vec2 room = sprite->pixels() * size_ / std::max(sprite->pixels().x, sprite->pixels().y);
      vec2 low = piece.at + vec2(size_, size_ * kCapitals) * 0.5f - room * 0.5f;
      Painter::Picture(sprite, {low.x, low.y, room.x, room.y}, style.color);
    }
  }
}

COMPONENTS(Text);
