/*
 * Makes land from a few fields and looks at what came of it: the boxes that carry, the pictures
 * that lie inside, and the fault when its kind has no file. The fixture writes two kinds, one with
 * bones and one with a tag of its own. Make puts the fields into a template, and gives a null
 * reference when the land cannot be built.
 */
#include "engine/physics/collider.h"
#include "engine/resources/template.h"
#include "game/land/earth.h"
#include "tests/drawing.h"

namespace {

struct GroundTest : DrawingTest {
  GroundTest() {
    Give("project.json",
         R"({"layers": ["main", "ground"], "sorting_layers": ["Floor", "Default"]})");
    Project::Open();
    GivePicture("bone", {"rrrr", "rrrr"});
    Give("grounds/meadow.json", R"({"holds": [{"pictures": ["bone"], "lit": false, "rows": 1,
         "every": 0.3, "depth": [0, 2], "size": [0.5, 1], "turn": [-90, 90]}]})");
    Give("grounds/ice.json", R"({"tag": "ice"})");
  }
  Ref<Object> Make(const std::string& fields) {
    Give("templates/land.json", R"({"name": "land", "Ground": {)" + fields + "}}");
    return Instantiate(Load<Template>("land"));
  }
};

TEST_F(GroundTest, IsCutWhereAnotherKindBegins) {
  // A floor is given by its right end and its height: up to 0 at height 0, then up to 10 at height
  // 2. The ice from -4 to 3 crosses that step and becomes two boxes, and the ice up to 99 ends
  // with the land at 10.
  Ref<Object> land = Make(R"("from": -10, "floors": [[0, 0], [10, 2]],
                "stretches": [{"from": -4, "to": 3, "kind": "ice"}, {"from": 8, "to": 99, "kind": "ice"}])");
  ASSERT_TRUE(land);
  std::string floors;
  for (const Ref<BoxCollider>& box : land->GetAllBelow<BoxCollider>()) {
    vec2 corner = box->transform().position();
    floors += Log::Join(box->object().tag(), " ", corner.x, " to ", corner.x + box->size.x, " at ",
                        corner.y + box->size.y, "\n");
  }
  EXPECT_EQ(floors,
            "ground -10 to -4 at 0\nice -4 to 0 at 0\nice 0 to 3 at 2\nground 3 to 8 at 2\n"
            "ice 8 to 10 at 2\n");
}

TEST_F(GroundTest, NothingThatLiesInItSticksOut) {
  Ref<Object> land = Make(R"("from": -30, "floors": [[-5, -16], [5, 0], [30, -16]])");
  ASSERT_TRUE(land);
  camera->background = {0, 0, 1, 1};
  Draw();
  int bones = 0;
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) {
      // The background has no red, so any red is bone. The middle floor, from -5 to 5, fills the
      // ten columns 3 to 12 from row 8 on.
      bool red = Pixel(picture_, x, y) >> 24 > 0, inside = x >= 3 && x < 13 && y >= 8;
      bones += red;
      EXPECT_TRUE(inside || !red) << x << ", " << y;
    }
  // Without this an empty picture would pass.
  EXPECT_GT(bones, 20);
}

TEST_F(GroundTest, SaysWhichKindIsMissing) {
  Ref<Object> land = Make(R"("kind": "mudd", "floors": [[10, 0]])");
  EXPECT_FALSE(land);
  ASSERT_FALSE(faults.empty());
  EXPECT_NE(faults[0].find("Ground.kind: grounds/mudd is missing"), std::string::npos) << faults[0];
}

}  // namespace
