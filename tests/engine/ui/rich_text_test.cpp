/*
 * Parses marked-up strings and writes the resulting spans out as text, so that a whole parse can
 * be compared with one string.
 */
#include "engine/ui/rich_text.h"

#include "tests/playground.h"

namespace {

// Each stretch of a text as "look:words", such as "#ff0000ff:fire" or "picture 1: ".
std::string Describe(const std::string& text) {
  // Two pictures are on hand, so the numbers 0 and 1 are known and 2 isn't.
  RichText rich = RichText::Parse(text, 2);
  std::string all;
  for (size_t i = 0; i < rich.spans.size(); ++i) {
    const RichText::Span& span = rich.spans[i];
    // A span reaches to where the next one begins, the last to the end of the plain text.
    size_t end = i + 1 < rich.spans.size() ? rich.spans[i + 1].begin : rich.plain.size();
    std::string words = rich.plain.substr(span.begin, end - span.begin);
    if (span.picture >= 0) {
      EXPECT_EQ(words, RichText::kPictureRoom);
      words = Log::Join("picture ", span.picture);
    }
    // Room for "#", eight hex digits and the closing zero. Without a colour it stays empty.
    char look[10] = "";
    if (span.colored)
      std::snprintf(look, sizeof look, "#%02x%02x%02x%02x", int(span.color.r * 255),
                    int(span.color.g * 255), int(span.color.b * 255), int(span.color.a * 255));
    all += Log::Join("[", look, words, "]");
  }
  return all;
}

TEST(RichTextTest, TagsBecomeLooks) {
  // Closing a colour brings back the one around it, and six digits mean full alpha. A tag that is
  // unknown, out of range, unfinished or closes nothing stays in the words.
  const char* cases[][2] = {
      {"plain", "[plain]"},
      {"", "[]"},
      {"a<color=#ff0000ff>b</color>c", "[a][#ff0000ffb][c]"},
      {"<color=#00ff0080>a<color=#0000ff>b</color>c</color>",
       "[#00ff0080a][#0000ffffb][#00ff0080c]"},
      {"<color=#ff0000>open to the end", "[#ff0000ffopen to the end]"},
      {"  <sprite=0>  <sprite=1><sprite=0>", "[  ][picture 0][  ][picture 1][picture 0]"},
      {"<color=#ff0000>a<sprite=1>b</color>", "[#ff0000ffa][#ff0000ffpicture 1][#ff0000ffb]"},
      {"1 < 2 <b></color><sprite=2><sprite=x><color=red><color=#12>",
       "[1 < 2 <b></color><sprite=2><sprite=x><color=red><color=#12>]"},
      {"<color=#ff0000", "[<color=#ff0000]"},
  };
  for (auto [text, looks] : cases) EXPECT_EQ(Describe(text), looks);
}

}  // namespace
