/*
 * Checks that a carved letter turns faint while another letter lies over it, and is opaque again
 * otherwise.
 */
#include "engine/graphics/sprite_renderer.h"
#include "tests/game/words/letter_stage.h"

namespace {

using HollowTest = LetterStage;

TEST_F(HollowTest, StepsBackFromWhatPassesBeforeItAndNotFromItsNeighbour) {
  Ref<Object> carved = Instantiate(Load<Template>("carved/a"), vec3(10, kAtRest, 0));
  carved->Child("letter_body")->SetLayer(World::ignoreCollisions);
  const SpriteRenderer& picture =
      *carved->Child("letter_body")->Child("letter_sprite")->Get<SpriteRenderer>();
  Ref<LetterBehaviour> g = MakeLetter("g", {12.1f, kAtRest});
  Play(1);
  EXPECT_EQ(picture.materialColor.a, 1);
  // Now 0.4 from the carved letter at 10. Before, it stood 2.1 to the right, and later it is 3 to
  // the left.
  g->transform().SetPosition({10.4f, kAtRest, 0});
  Play(1);
  EXPECT_LT(picture.materialColor.a, 0.5f);
  g->transform().SetPosition({7, kAtRest, 0});
  Play(1);
  EXPECT_EQ(picture.materialColor.a, 1);
}

}  // namespace
