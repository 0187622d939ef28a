/*
 * Splits text with colour and sprite tags into plain text and spans; a span's look holds from its
 * beginning to that of the next. One pass from left to right does it, with a stack of looks for
 * nested colours. What isn't a tag it can use stays in the text.
 */
#include "engine/ui/rich_text.h"

#include <charconv>

#include "engine/resources/data.h"

namespace {

// What stands between these two at the beginning of the text; empty when it doesn't begin so.
std::string_view Between(std::string_view text, std::string_view open, char close) {
  size_t end = text.starts_with(open) ? text.find(close, open.size()) : text.npos;
  return end == text.npos ? "" : text.substr(open.size(), end - open.size());
}

}  // namespace

RichText RichText::Parse(std::string_view text, int pictures) {
  RichText rich;
  // There is a span from the start, so there is always a current look.
  rich.spans.emplace_back();
  std::vector<Span> around;  // the looks to which closing tags return
  auto begin = [&rich](Span look) {
    look.begin = rich.plain.size();
    // A look that covers no text yet is replaced, so two colour tags in a row leave one span.
    if (rich.spans.back().begin == look.begin) rich.spans.back() = look;
    else rich.spans.push_back(look);
  };
  while (!text.empty()) {
    size_t tag = text.find('<');
    rich.plain += text.substr(0, tag);
    if (tag == text.npos) break;
    text.remove_prefix(tag);

    constexpr std::string_view kColor = "<color=", kSprite = "<sprite=", kEnd = "</color>";
    Span now = rich.spans.back(), next = now;
    std::string_view color = Between(text, kColor, '>'), sprite = Between(text, kSprite, '>');
    // Stays -1 when no number follows, which fails the range test below.
    int picture = -1;
    std::from_chars(sprite.data(), sprite.data() + sprite.size(), picture);
    if (ParseColor(color, next.color)) {
      text.remove_prefix(kColor.size() + color.size() + 1);
      around.push_back(now);
      next.colored = true;
      begin(next);
    } else if (text.starts_with(kEnd) && !around.empty()) {
      text.remove_prefix(kEnd.size());
      begin(around.back());
      around.pop_back();
    } else if (picture >= 0 && picture < pictures) {
      text.remove_prefix(kSprite.size() + sprite.size() + 1);
      next.picture = picture;
      begin(next);
      // The picture's span covers just this room; then the look before it returns.
      rich.plain += kPictureRoom;
      begin(now);
    } else {
      // Takes the bracket alone, so the loop moves on and a tag right behind it is still found:
      // `a<b` stays `a<b`.
      rich.plain += '<';
      text.remove_prefix(1);
    }
  }
  // A closing tag at the very end leaves a span without text. The first span stays even when the
  // text is empty.
  if (rich.spans.size() > 1 && rich.spans.back().begin == rich.plain.size()) rich.spans.pop_back();
  return rich;
}
