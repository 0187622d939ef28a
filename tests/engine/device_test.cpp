#include "engine/device.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

TEST(DeviceTest, TheSystemsLanguageIsKnown) {
  constexpr std::pair<const char*, Language> kCases[] = {
      {"de_AT.UTF-8", Language::German},
      {"pt_BR", Language::Portuguese},
      {"zh_CN.UTF-8", Language::ChineseSimplified},
      {"zh_TW.UTF-8", Language::ChineseTraditional},
      {"zh", Language::Chinese},
      {"fi_FI", Language::Other},
      {"C", Language::Other},
      {"", Language::Other},
  };
  unsetenv("LANGUAGE");
  for (auto [locale, language] : kCases) {
    setenv("LANG", locale, 1);
    EXPECT_EQ(Device::language(), language) << locale;
  }
}

}  // namespace
