// UTF-8, character by character.
#pragma once
#include <string>
#include <string_view>

// From here on characters are Chinese, Japanese or Korean, and stand in squares.
constexpr char32_t kFirstIdeograph = 0x2e80;

// Takes the first character off a text that isn't empty. Bytes that make no sense count one by one,
// as the replacement character.
inline char32_t TakeCharacter(std::string_view& text) {
  auto byte = [&text](size_t i) { return static_cast<unsigned char>(text[i]); };
  unsigned first = byte(0);
  size_t length = first < 0x80   ? 1
                  : first < 0xc2 ? 0
                  : first < 0xe0 ? 2
                  : first < 0xf0 ? 3
                  : first < 0xf5 ? 4
                                 : 0;
  char32_t character = length < 2 ? first : first & (0x7f >> length);
  bool sound = length > 0 && length <= text.size();
  for (size_t i = 1; sound && i < length; ++i) {
    sound = (byte(i) & 0xc0) == 0x80;
    character = character << 6 | (byte(i) & 0x3f);
  }
  text.remove_prefix(sound ? length : 1);
  return sound ? character : 0xfffd;
}

// The same, as the text that it is: an "é" has two bytes.
inline std::string TakeSign(std::string_view& text) {
  std::string_view before = text;
  TakeCharacter(text);
  return std::string(before.substr(0, before.size() - text.size()));
}
