/*
 * Checks what rays hit, in what order and with what point, distance and normal. Tell turns a hit
 * into a line of text, so that a table of rays can be compared row by row. Further tests change
 * the scene and cast again without a frame in between, and read layers by their names from a scene
 * file.
 */
#include "tests/engine/physics/world.h"

namespace {

using RaysTest = Playground;

std::string Tell(const RayHit& hit) {
  if (!hit) return "nothing";
  auto round = [](float value) { return std::round(value * 100) / 100 + 0.0f; };  // never -0
  return Log::Join(hit.collider->object().name(), " at ", round(hit.point.x), " ",
                   round(hit.point.y), " after ", round(hit.distance), " facing ",
                   round(hit.normal.x), " ", round(hit.normal.y));
}

TEST_F(RaysTest, HitTheNearestFromWhereverTheyStart) {
  MakeBox("box", {0, 0}, {2, 2});
  Ref<Object> ball = MakeObject("ball");
  ball->transform().SetPosition(vec2(5, 0));
  ball->Add<CircleCollider>().SetRadius(1);
  Ref<Object> tilted = MakeBox("tilted", {0, 10}, {2, 2});
  tilted->transform().SetAngle(90);
  MakeTrigger("light", {0, -5}, {1, 1})->SetLayer(3);

  // The direction gives only the way, and the length is in units of the world: {7, 0} still hits
  // after 2. A ray that starts inside a collider hits at once, at distance 0, and the normal
  // points back against the ray. With no direction or next to no length the normal is 0 0, and the
  // ray only asks what lies at its start.
  struct {
    vec2 from, direction;
    float length;
    const char* hit;
  } rays[] = {
      {{-3, 0}, {7, 0}, 9, "box at -1 0 after 2 facing -1 0"},
      {{-3, 0}, {1, 0}, 1.9f, "nothing"},
      {{-3, 0}, {-1, 0}, 9, "nothing"},
      {{9, 0}, {-1, 0}, 9, "ball at 6 0 after 3 facing 1 0"},
      {{-3, -3}, {1, 1}, 9, "box at -1 -1 after 2.83 facing -1 0"},
      {{0.5f, 0}, {0, -2}, 9, "box at 0.5 0 after 0 facing 0 1"},
      {{5, 0.5f}, {1, 0}, 9, "ball at 5 0.5 after 0 facing -1 0"},
      {{0.5f, 0}, {0, 0}, 9, "box at 0.5 0 after 0 facing 0 0"},
      {{0.5f, 0}, {1, 0}, 0, "box at 0.5 0 after 0 facing 0 0"},
      {{3, 0}, {0, 0}, 0, "nothing"},
      {{0, 0}, {1, 1}, 1e-30f, "box at 0 0 after 0 facing 0 0"},
      {{0, 8}, {0, 1}, 2, "tilted at 0 9 after 1 facing 0 -1"},
      {{0, -9}, {0, 1}, 9, "light at 0 -5.5 after 3.5 facing 0 -1"},
  };
  for (const auto& ray : rays)
    EXPECT_EQ(Tell(Physics::Ray(ray.from, ray.direction, ray.length)), ray.hit)
        << "row " << &ray - rays;
  EXPECT_EQ(Tell(Physics::Ray({0, -9}, {0, 1}, 9, Layers::Only(0))),
            "box at 0 -1 after 8 facing 0 -1");
}

TEST_F(RaysTest, SeeTheSceneAsItIsNow) {
  Ref<Object> cart = MakeObject("cart"), box = MakeBox("box", {0, 0}, {1, 1}, cart);
  // There is no Frames in this test, so each cast has to find the changes made just before it.
  auto hits = [] {
    std::string names;
    for (const RayHit& hit : Physics::RayAll({-9, 0}, {1, 0}, 18))
      names += Log::Join(hit.collider->object().name(), " ", hit.point.x, ", ");
    return names;
  };
  MakeBody("body", {3, 0});
  EXPECT_EQ(hits(), "box -0.5, body 2.5, ");
  cart->transform().SetPosition(vec2(5, 0));
  EXPECT_EQ(hits(), "body 2.5, box 4.5, ") << "nearest first";
  // The box is now 2 wide around 5, so it begins at 4.
  cart->transform().SetLocalScale(vec2(-2, 2));
  EXPECT_EQ(hits(), "body 2.5, box 4, ");
  // The offset becomes 1 * -2, which puts the centre at 3 and the near side at 2, in front of the
  // body.
  box->Get<BoxCollider>()->SetOffset({1, 0});
  EXPECT_EQ(hits(), "box 2, body 2.5, ") << "an offset is mirrored with its object";
  box->Get<BoxCollider>()->SetEnabled(false);
  EXPECT_EQ(hits(), "body 2.5, ");
  FindNamed("body")->SetActive(false);
  EXPECT_EQ(hits(), "");
}

struct Eye : Component {
  Layers sees;
  // Being described here is what lets the scene file fill the field by its name.
  BOOST_DESCRIBE_CLASS(Eye, (Component), (sees), (), ())
};
COMPONENTS(Eye);

TEST_F(RaysTest, ScenesNameTheLayersThatAreSeen) {
  Give("project.json", R"({"layers": ["main", "ground", "letter"]})");
  Project::Open();
  Give("scenes/room.json",
       R"({"objects": [{"name": "eye", "Eye": {"sees": ["ground", "letter"]}}]})");
  ASSERT_TRUE(Open("room"));
  EXPECT_EQ(FindNamed("eye")->Get<Eye>()->sees, Layers::Only(1) | Layers::Only(2));
  Give("scenes/room.json", R"({"objects": [{"name": "eye", "Eye": {"sees": ["grund"]}}]})");
  // An unknown name has to fail the whole scene, and the fault leads to the file, the object, the
  // field and the place in the list.
  EXPECT_FALSE(Open("room"));
  EXPECT_EQ(faults.at(0), "scenes/room.json: eye: Eye.sees: [0]: there is no layer \"grund\"");
}

}  // namespace
