// Before a dark sky nobody would see where ink ends: there its edge catches a little light. Lies
// behind a picture, as its child, and takes its shape. By day there is none.
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "game/camera/moods.h"

namespace {

constexpr float kDark = 0.25f, kDay = 0.5f;  // how bright the paper is
constexpr Color kLight{1, 0.86f, 0.6f};

class Rim : public Component {
 public:
  void Start() override {
    picture_ = object().parent()->Get<SpriteRenderer>();
    rim_ = object().Get<SpriteRenderer>();
    moods_ = Find<Moods>();
  }

  void Frame() override {
    if (!moods_ || !picture_ || !rim_) return;
    const Color& paper = moods_->light().paper;
    float bright = 0.3f * paper.r + 0.59f * paper.g + 0.11f * paper.b;
    float shown = Clamp01((kDay - bright) / (kDay - kDark)) * picture_->color.a;
    rim_->SetEnabled(shown > 0 && picture_->enabled());
    if (shown <= 0) return;
    rim_->sprite = picture_->sprite;
    rim_->color = {kLight.r, kLight.g, kLight.b, shown};
  }

 private:
  Ref<SpriteRenderer> picture_, rim_;
  Ref<Moods> moods_;

  BOOST_DESCRIBE_CLASS(Rim, (Component), (), (), ())
};

COMPONENTS(Rim);

}  // namespace
