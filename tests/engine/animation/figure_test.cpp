/*
 * Checks how a controller written as poses becomes curves, and what is said of one that can't be
 * read. Read writes the text to one file and loads it anew; At looks up the curve of one property
 * in one clip and gives its value at a frame. The first test compares such values with what the
 * poses ask for, the second compares the messages.
 */
#include "engine/animation/controller.h"
#include "tests/playground.h"

namespace {

constexpr const char* kParts = R"("frames": 30,
  "parts": {"E": "chest", "O": "chest/head", "S": ["rear", "front"]})";
// One number turns a part, two place it, three do both, and x scales it. S stands for two parts,
// each with a value of its own, and ^ lifts: "14^.1" turns the front by 14 and raises it by 0.1.
constexpr const char* kPoses = R"("poses": {
    "stand": "E 0 1 -3 x1, O .05 .9 -5, S 0^.5 0^.5",
    "step": "E .1 .9, S -15 14^.1, O 10",
    "duck": "E 0 .5 0 x1.2 .8"})";

class FigureTest : public Playground {
 protected:
  bool Read(const std::string& controller) {
    Give("animations/man.json", controller);
    // The file's name stays the same, so a controller loaded earlier has to be forgotten, or it
    // might be given again.
    Resources::Forget(typeid(Controller));
    return bool(man_ = Resources::Load<Controller>("man"));
  }
  // What a clip makes of "chest/scale.y" after so many frames.
  float At(const std::string& clip_name, const std::string& name, float frame) {
    using Kind = Property::Kind;
    // The name needs a slash; the last one ends the path, so "chest/head/angle" is the angle of
    // "chest/head".
    size_t slash = name.rfind('/');
    std::string path = name.substr(0, slash), what = name.substr(slash + 1);
    Kind kind = what == "angle" ? Kind::Angle : what[0] == 's' ? Kind::Scale : Kind::Position;
    for (const Clip& clip : man_->clips) {
      if (clip.name != clip_name) continue;
      for (const Curve& curve : clip.curves) {
        const Property& property = man_->properties[curve.property];
        // A part is 0 for x and 1 for y, which is just what the comparison with 'y' gives; an
        // angle counts as 0.
        if (property.path == path && property.kind == kind && property.part == (what.back() == 'y'))
          return curve.At(frame / 30);
      }
    }
    ADD_FAILURE() << clip_name << " doesn't move " << name;
    return 0;
  }

  Loaded<Controller> man_;
};

TEST_F(FigureTest, PosesAreReachedWhenTheMoveSaysSo) {
  // "duck ~ step 12-18 by 2" takes turns: duck at 12, step at 14, duck at 16. In "late" the chest
  // comes 10 frames after the move, so its duck is at 19, which is frame 1 when the loop is 18
  // long.
  ASSERT_TRUE(Read(Log::Join("{", kParts, ",", kPoses, R"(, "states": {
    "walk": "step 0, stand 4, step 9 (S 14 -15^.2, O -8), loop 18",
    "hide": {"move": "stand 0, duck 3-9, duck ~ step 12-18 by 2, stand 20",
             "curves": {"chest/head/angle": 7}},
    "late": {"move": "step 0, stand 4, duck 9, loop 18", "late": {"E": 10}},
    "last": {"move": "stand 0, duck 10, step 20", "late": {"E": 4, "O": -4}} },
    "layers": [{"parts": {"e": "eye"}, "poses": {"a": "e x1", "b": "e x2"},
                "states": {"breathes": "a 0, b 10, loop 20"}}]})")));
  struct Case {
    const char *clip, *property;
    float frame, value;
  } cases[] = {
      {"walk", "chest/position.x", 0, 0.1f},  // where the pose puts it
      {"walk", "chest/angle", 0, -3},         // as in the first pose
      {"walk", "front/position.y", 0, 0.6f},  // lifted above its place there
      {"walk", "rear/position.y", 9, 0.5f},   // a change says all of its part
      {"walk", "front/position.y", 9, 0.7f},  //
      {"walk", "chest/head/angle", 9, -8},    //
      {"walk", "chest/head/position.y", 9, 0.9f},
      {"walk", "chest/head/angle", 18, 10},    // round again
      {"hide", "chest/scale.y", 6, 0.8f},      // held
      {"hide", "chest/scale.y", 14, 1},        // trembles: that is a step
      {"hide", "chest/scale.y", 16, 0.8f},     //
      {"hide", "chest/head/angle", 14, 7},     // the curve knows better
      {"late", "chest/position.y", 1, 0.5f},   // from the round before
      {"late", "chest/position.y", 10, 0.9f},  //
      {"late", "chest/head/angle", 0, 10},     // only the chest is late
      {"last", "chest/position.y", 4, 1},      // begins late...
      {"last", "chest/position.y", 20, 0.9f},  // ...and ends in time
      {"breathes", "eye/scale.y", 10, 2},
      {"last", "chest/head/angle", 16, 10},  // is there first
  };
  for (const Case& c : cases)
    EXPECT_NEAR(At(c.clip, c.property, c.frame), c.value, 1e-4f)
        << c.clip << " " << c.property << " " << c.frame;
  EXPECT_EQ(man_->clips.back().curves.size(), 2u);  // the eye's layer leaves the rest alone
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(FigureTest, WhatCannotBeReadIsToldWithItsPlace) {
  // A later pose can't place a part that the first pose only turns, and a part can't be later than
  // the move is long, such as by 9 in a move of 4.
  struct Case {
    std::string figure, fault;
  } cases[] = {
      {R"("poses": {"stand": "Q 3"}, "states": {"a": "stand"})", "poses.stand: there is no part"},
      {R"("poses": {"stand": "E 1 2 3 4"}, "states": {"a": "stand"})",
       "poses.stand: \"E\" expects"},
      {R"("poses": {"stand": 3, "up": "E 1"}, "states": {"a": "stand 0, up 2"})",
       "poses.stand: expected a text"},
      {R"("poses": {"stand": "E 1", "up": "E 1 2"}, "states": {"a": "up"})",
       "poses.up: the first pose"},
      {R"("poses": {"stand": "E 1"}, "states": {"a": "stand 0, fly 3"})",
       "states.a.move: there is no such pose: \"fly 3\""},
      {R"("poses": {"stand": "E 1"}, "states": {"a": "stand 4, stand 2"})", "comes too early"},
      {R"("poses": {"stand": "E 1"}, "states": {"a": "stand 1-3.4e38 by 3.4e38"})",
       "too many steps"},
      {R"("poses": {"stand": "E 1"}, "states": {"a": "stand 4, loop 2"})", "loops before"},
      {R"("poses": {"stand": "E 1"}, "states": {"a": {"move": "stand 0-4", "late": {"E": 9}}})",
       "states.a.late.E"},
      {R"("poses": {"stand": "E 1"}, "states": {"a": {"move": ""}})",
       "states.a.move: expected poses"},
  };
  for (const Case& c : cases) {
    faults.clear();
    EXPECT_FALSE(Read(Log::Join("{", kParts, ",", c.figure, "}"))) << c.figure;
    ASSERT_FALSE(faults.empty()) << c.figure;
    EXPECT_NE(faults[0].find(c.fault), std::string::npos) << faults[0];
  }
}

}  // namespace
