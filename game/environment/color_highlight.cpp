/*
 * Blends a random share of another colour into a text or image, anew in each frame, which makes it
 * flicker. SetHighlight gives it strength; Frame spends that strength until nothing is left and
 * then leaves the colour alone.
 */
#include "engine/object/object.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace {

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
    graphic_->color = Lerp(original_, targetColor, Whim::Real(0, 1) * intensity_);
    // With an intensity of 1 and the usual decay of 0.05 it lasts twenty seconds; a decay of 0
    // lets it flicker on and on.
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

COMPONENTS(ColorHighlight);

}  // namespace
