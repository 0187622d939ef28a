#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "engine/time/time.h"

namespace {

// Lets all sprites of a thing appear when it comes.
class FadeVisibilityIn : public Component {
 public:
  float fadeinSpeed = 1;  // of all, in a second

  void Start() override { sprites_ = object().GetAllBelow<SpriteRenderer>(); }
  void Frame() override {
    if (visible_ == 1) return;
    visible_ = Clamp01(visible_ + fadeinSpeed * Time::delta());
    for (const Ref<SpriteRenderer>& sprite : sprites_)
      if (sprite) sprite->color.a = visible_;
  }

 private:
  std::vector<Ref<SpriteRenderer>> sprites_;
  float visible_ = 0;

  BOOST_DESCRIBE_CLASS(FadeVisibilityIn, (Component), (fadeinSpeed), (), ())
};

COMPONENTS(FadeVisibilityIn);

}  // namespace
