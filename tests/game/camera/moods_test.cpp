/*
 * Checks that a mood with a bad colour, an unknown or lacking field or a number out of range fails
 * to load, and that the first fault names the field.
 */
#include "game/camera/moods.h"

#include "engine/resources/template.h"
#include "tests/playground.h"

namespace {

using MoodsTest = Playground;

TEST_F(MoodsTest, ALightThatNobodyWouldSeeSoIsRefused) {
  // Each row holds what is added to an otherwise valid mood and the fault expected first. The
  // misspelt field also leaves the haze out, but the unknown name has to be reported before that.
  constexpr std::pair<const char*, const char*> kCases[] = {
      {R"("haze": "#fff2c4a0")", "up.haze: expected a colour without an alpha"},
      {R"("haze": [1, 1, 1, 0.5])", "up.haze: expected a colour without an alpha"},
      {R"("hase": "#fff2c4")", "up.hase: no such field"},
      {R"("beams": 19)", "up: lacks \"haze\""},
      {R"("haze": "#fff2c4", "beams": 19)", "up.beams: expected a share from 0 to 1, found 19"},
      {R"("haze": "#fff2c4", "fade": -1)", "up.fade: expected 0 or more, found -1"},
  };
  for (const auto& [said, fault] : kCases) {
    faults.clear();
    Give("templates/air.json",
         Log::Join(R"({"Moods": {"moods": {"up": {"paper": "#e2cca1", "veil": "#f4e0b4", )",
                   R"("sun": "#fffef4", )", said, "}}}}"));
    EXPECT_FALSE(Load<Template>("air"));
    ASSERT_FALSE(faults.empty()) << said;
    EXPECT_NE(faults[0].find(fault), std::string::npos) << faults[0];
  }
}

}  // namespace
