#include "engine/graphics/screen.h"
#include "engine/object/object.h"
#include "engine/ui/rect_transform.h"

namespace {

constexpr float kLong = 1.95f;  // from this shape on a screen has round corners, and a notch
constexpr float kMargin = 60;   // at either side, in units of the canvas

// Keeps what hangs below it away from the ends of long telephones.
class NotchMargin : public Component {
 public:
  void Create() override {
    if (Screen::width() < kLong * Screen::height()) return;
    RectTransform& element = *object().Get<RectTransform>();
    Rect rect = element.rect();
    element.SetSize({rect.width - 2 * kMargin, rect.height});
  }

 private:
  BOOST_DESCRIBE_CLASS(NotchMargin, (Component), (), (), ())
};

COMPONENTS(NotchMargin);

}  // namespace
