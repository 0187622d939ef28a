/*
 * Sets LANG to several locales and compares the language that Device reports for each.
 */
#include "engine/device.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

TEST(DeviceTest, TheSystemsLanguageIsKnown) {
  constexpr std::pair<const char*, const char*> kCases[] = {
      {"de_AT.UTF-8", "de_AT"}, {"zh_TW.UTF-8", "zh_TW"}, {"fi", "fi"}, {"C", ""}, {"", ""}};
  // The shell's own LANGUAGE could otherwise outrank LANG.
  unsetenv("LANGUAGE");
  for (auto [locale, language] : kCases) {
    setenv("LANG", locale, 1);
    EXPECT_EQ(Device::language(), language) << locale;
  }
}

}  // namespace
