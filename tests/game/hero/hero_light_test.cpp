/*
 * Moves the hero past two brightness marks at x 10 and 20 and checks that the sun brightens as his
 * own light fades.
 */
#include "engine/graphics/light.h"
#include "game/environment/sun_light.h"
#include "tests/game/hero/hero_stage.h"

namespace {

struct HeroLightTest : HeroStage {};

TEST_F(HeroLightTest, IsCarriedThroughTheDark) {
  Ref<Object> marks = MakeObject("marks");
  marks->SetTag("brightness_points");
  for (float x : {10.0f, 20.0f}) MakeObject("mark", marks)->transform().SetPosition(vec2(x, 0));
  Light& sun = MakeObject("sun")->Add<Light>();
  sun.intensity = 2;
  sun.object().Add<SunLight>();
  hero->heroLight = hero->object().Add<Light>();
  // Halfway, at 15, he has half of his 3 and the sun half of its 2; at 11 a tenth of 2 would be
  // 0.2, but the sun is expected no lower than 0.5.
  struct {
    float x, sun, his;
  } places[] = {{5, 0.5f, 3}, {11, 0.5f, 2.7f}, {15, 1, 1.5f}, {20, 2, 0}, {30, 2, 0}};
  for (const auto& place : places) {
    hero->transform().SetPosition(vec2(place.x, 0));
    hero->object().Send("ChangeRenderBrightness");
    EXPECT_FLOAT_EQ(sun.intensity, place.sun) << place.x;
    EXPECT_NEAR(hero->heroLight->intensity, place.his, 1e-5f) << place.x;
    EXPECT_EQ(hero->heroLight->enabled(), place.his > 0) << place.x;
  }
}

}  // namespace
