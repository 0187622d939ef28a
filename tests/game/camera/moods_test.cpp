#include "game/camera/moods.h"

#include "engine/resources/template.h"
#include "tests/playground.h"

namespace {

using MoodsTest = Playground;

TEST_F(MoodsTest, AnAlphaIsNoStrength) {
  Give("templates/air.json", R"({"Moods": {"moods": {"up": {"haze": "#fff2c4a0"}}}})");
  EXPECT_FALSE(Load<Template>("air"));
  ASSERT_FALSE(faults.empty());
  EXPECT_NE(faults[0].find("up.haze: expected a colour without an alpha"), std::string::npos)
      << faults[0];
}

}  // namespace
