#include "engine/time/time.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"

namespace {

// A button that can't be pressed yet shrinks to a dot, and sinks into the ground: the letter that
// he needs next often lies right behind it.
class FadedDot : public Component {
 public:
  vec2 place{0.5f, 0};  // to which it shrinks, as shares of the button

  void Frame() override {
    bool faded = object().Get<Image>()->color.a < 1;
    size_ = MoveTowards(size_, faded ? kDot : 1, Time::real_delta() * kSpeed);
    object().Get<RectTransform>()->SetAnchor(place * (1 - size_), vec2(size_));
  }

 private:
  static constexpr float kDot = 0.33f;  // of its size
  static constexpr float kSpeed = 6;    // of its size, a second

  float size_ = kDot;

  BOOST_DESCRIBE_CLASS(FadedDot, (Component), (place), (), ())
};

COMPONENTS(FadedDot);

}  // namespace
