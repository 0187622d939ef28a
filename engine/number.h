// Numbers in texts; no locale changes how they are read.
#pragma once
#include <charconv>
#include <string_view>

// False unless the whole text is a number of that type.
template <class T>
bool ReadNumber(std::string_view text, T& number) {
  const char* end = text.data() + text.size();
  auto [rest, fault] = std::from_chars(text.data(), end, number);
  return fault == std::errc() && rest == end;
}
