// Lines of ink, and what else is drawn or coloured by itself.
#include "engine/graphics/line_renderer.h"
#include "engine/object/object.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace {

// Uncovers a line as the mask over it moves to the right.
class InkLine : public Component {
 public:
  Ref<Transform> maskLine;
  float spriteLength = 0;  // of the line, in the mask's units

  void Frame() override {
    if (!maskLine) return;
    float x = maskLine->local_position().x;
    vec3 scale = maskLine->local_scale();
    if (x > last_ && spriteLength > 0) scale.x = Clamp01(1 - x / spriteLength);
    maskLine->SetLocalScale(scale);
    last_ = x;
  }

 private:
  float last_ = 0;

  BOOST_DESCRIBE_CLASS(InkLine, (Component), (maskLine, spriteLength), (), ())
};

// Draws a line that grows to the right.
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
    line_->tiles = end / kTile;  // its picture keeps its size
  }

 private:
  static constexpr float kSpeed = 0.5f, kTile = 5;

  Ref<LineRenderer> line_;

  BOOST_DESCRIBE_CLASS(InkLineRenderer, (Component), (), (), ())
};

// Ties two things together.
class SimpleLineTransforms : public Component {
 public:
  Ref<LineRenderer> lineRenderer;
  Ref<Transform> lineStart, lineEnd;
  SortingLayer sortingLayer;
  int sortingOrder = 0;

  void Create() override {
    if (!lineRenderer) return;
    lineRenderer->inWorld = true;
    lineRenderer->sortingLayer = sortingLayer;
    lineRenderer->order = sortingOrder;
  }
  void Frame() override {
    if (lineRenderer && lineStart && lineEnd)
      lineRenderer->points = {lineStart->position(), lineEnd->position()};
  }

 private:
  BOOST_DESCRIBE_CLASS(SimpleLineTransforms, (Component),
                       (lineRenderer, lineStart, lineEnd, sortingLayer, sortingOrder), (), ())
};

// Lets a picture or text of a canvas flicker in another colour, less and less.
class ColorHighlight : public Component {
 public:
  enum rendererTypes { CANVAS_TEXT, CANVAS_IMAGE };
  rendererTypes rendererType = CANVAS_TEXT;
  Color targetColor;

  void SetHighlight(float thisIntensity, float thisDecay) {
    intensity_ = thisIntensity;
    decay_ = thisDecay;
  }

  void Create() override {
    if (rendererType == CANVAS_TEXT) graphic_ = object().Get<Text>();
    else graphic_ = object().Get<Image>();
    if (graphic_) original_ = graphic_->color;
  }
  void Frame() override {
    if (!graphic_ || intensity_ <= 0) return;
    graphic_->color = Lerp(original_, targetColor, Random::Real(0, 1) * intensity_);
    intensity_ -= decay_ * Time::delta();
  }

 private:
  Ref<Graphic> graphic_;
  Color original_;
  float intensity_ = 0, decay_ = 0.05f;

  BOOST_DESCRIBE_NESTED_ENUM(rendererTypes, CANVAS_TEXT, CANVAS_IMAGE)
  BOOST_DESCRIBE_CLASS(ColorHighlight, (Component), (rendererType, targetColor, SetHighlight), (),
                       ())
};

COMPONENTS(InkLine, InkLineRenderer, SimpleLineTransforms, ColorHighlight);

}  // namespace
