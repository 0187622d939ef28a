#include "engine/graphics/screen.h"
#include "engine/object/object.h"
#include "engine/ui/rect_transform.h"
#include "game/camera/aspect.h"

namespace {

constexpr float kLong = 1.95f;  // from this shape on a screen has round corners, and a notch
constexpr float kMargin = 60;   // at either side, in units of the canvas

// Keeps what hangs below it away from the ends of long telephones.
class NotchMargin : public Component {
 public:
  void Create() override {
    KeepAway();
    WindowShape::OnNewShape.Add(this, &NotchMargin::KeepAway);
  }

 private:
  void KeepAway() {
    float margin = Screen::width() < kLong * Screen::height() ? 0 : 2 * kMargin;
    RectTransform& element = *object().Get<RectTransform>();
    Rect rect = element.rect();
    element.SetSize({rect.width + std::exchange(margin_, margin) - margin, rect.height});
  }

  float margin_ = 0;  // at both sides

  BOOST_DESCRIBE_CLASS(NotchMargin, (Component), (), (), ())
};

COMPONENTS(NotchMargin);

}  // namespace
