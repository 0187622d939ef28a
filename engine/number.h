// Numbers in texts; no locale changes how they are read.
#pragma once
#include <charconv>
#include <cmath>
#include <string_view>
#include <type_traits>

// False unless the whole text is a number of that type; "nan" and "inf" are none.
template <class T>
bool ReadNumber(std::string_view text, T& number) {
  const char* end = text.data() + text.size();
  auto [rest, fault] = std::from_chars(text.data(), end, number);
  if (fault != std::errc() || rest != end) return false;
  if constexpr (std::is_floating_point_v<T>) return std::isfinite(number);
  return true;
}
