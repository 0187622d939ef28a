// Lines that draw themselves, and threads between two things.
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/trail_renderer.h"
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/formulas.h"

namespace {

// Uncovers a line: what lies on it gives way as it moves to the right. Moving back covers nothing.
class InkLine : public Component {
 public:
  Ref<Transform> maskLine;
  float spriteLength = 0;  // of the line, in the units in which the mask moves

  void Frame() override {
    if (!maskLine || spriteLength <= 0) return;
    float x = maskLine->local_position().x;
    vec3 scale = maskLine->local_scale();
    scale.x = Clamp01(MyFormulas::MyMath::MinMaxInterpolation(0, spriteLength, 1, 0, x));
    if (x > std::exchange(last_, x)) maskLine->SetLocalScale(scale);
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(maskLine), "maskLine", "what covers the line");
    proof.Expect(spriteLength > 0, "spriteLength", "how long the line is");
  }

 private:
  float last_ = 0;

  BOOST_DESCRIBE_CLASS(InkLine, (Component), (maskLine, spriteLength), (), ())
};

// Draws the line beside it to the right, from where it stands. Its picture keeps its size.
class InkLineRenderer : public Component {
 public:
  void Create() override {
    line_ = object().Get<LineRenderer>();
    if (line_) line_->points = {vec3(0), vec3(0)};
  }
  void Frame() override {
    if (!line_) return;
    float& end = line_->points[1].x;
    end += kSpeed * Time::delta();
    line_->tiles = end / kTile;
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(object().Get<LineRenderer>()), "enabled", "a LineRenderer beside it");
  }

 private:
  static constexpr float kSpeed = 0.5f;  // units a second
  static constexpr float kTile = 5;      // units of it that its picture covers

  Ref<LineRenderer> line_;

  BOOST_DESCRIBE_CLASS(InkLineRenderer, (Component), (), (), ())
};

// A thread from one thing to another, wherever they go.
class SimpleLineTransforms : public Component {
 public:
  static constexpr int kLateOrder = 50;  // once both have moved

  Ref<LineRenderer> lineRenderer;
  Ref<Transform> lineStart, lineEnd;
  SortingLayer sortingLayer = "Assets";
  int sortingOrder = 0;

  void Create() override {
    if (!lineRenderer) return;
    lineRenderer->inWorld = true;
    lineRenderer->sortingLayer = sortingLayer;
    lineRenderer->order = sortingOrder;
  }
  void Late() override {
    if (lineRenderer && lineStart && lineEnd)
      lineRenderer->points = {lineStart->position(), lineEnd->position()};
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(lineRenderer), "lineRenderer", "the line that it draws");
    proof.Expect(lineStart && lineEnd, "lineStart", "two things, with \"lineEnd\"");
  }

 private:
  BOOST_DESCRIBE_CLASS(SimpleLineTransforms, (Component),
                       (lineRenderer, lineStart, lineEnd, sortingLayer, sortingOrder), (), ())
};

// Whatever the trail beside it says of its picture, that keeps its shape.
class TrailRendererTilingCorrection : public Component {
 public:
  void Create() override {
    if (Ref<TrailRenderer> trail = object().Get<TrailRenderer>()) trail->tiles = 0;
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(object().Get<TrailRenderer>()), "enabled", "a TrailRenderer beside it");
  }

 private:
  BOOST_DESCRIBE_CLASS(TrailRendererTilingCorrection, (Component), (), (), ())
};

COMPONENTS(InkLine, InkLineRenderer, SimpleLineTransforms, TrailRendererTilingCorrection);

}  // namespace
