// How fast the game runs, for developers.
#include <charconv>

#include "engine/object/object.h"
#include "engine/time/time.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"

namespace {

constexpr Color kRed{1, 0, 0, 1}, kYellow{1, 1, 0, 1}, kGreen{0, 1, 0, 1};
constexpr float kSlow = 10, kFast = 30;  // frames a second

// A pointer that wanders along its background, from no frames at all to as many as there should be.
// It stays when scenes change, or goes with the canvas in which it hangs.
class FPSCountVisualization : public Component {
 public:
  Ref<RectTransform> pointer;
  Ref<Image> background;
  float maxFPS = 60;

  void Create() override {
    if (!object().parent()) object().KeepAcrossScenes();
  }
  void Frame() override {
    deltaTime += (Time::real_delta() - deltaTime) * 0.1f;
    float share = Clamp01(1 / deltaTime / maxFPS);
    float width = background->object().Get<RectTransform>()->rect().width;
    pointer->SetPosition({share * width - width / 2, 0});
    background->color = Lerp(kRed, kGreen, share);
  }

 private:
  float deltaTime = 0;  // seconds, smoothed

  BOOST_DESCRIBE_CLASS(FPSCountVisualization, (Component), (pointer, background, maxFPS), (), ())
};

// Writes their number into the text beside it, as they were on average since it did so last. A
// frame in which the time is held counts as none.
class fpsGui : public Component {
 public:
  float updateInterval = 0.5f;  // seconds

  void Start() override {
    text_ = object().Get<Text>();
    if (!text_) SetEnabled(false);
    timeleft = updateInterval;
  }
  void Frame() override {
    timeleft -= Time::real_delta();
    if (Time::scale() > 0 && Time::real_delta() > 0) accum += 1 / Time::real_delta();
    ++frames;
    if (timeleft > 0) return;
    float rate = std::round(accum / static_cast<float>(frames) * 100) / 100;
    char digits[32];
    auto end = std::to_chars(digits, std::end(digits), rate, std::chars_format::fixed, 2).ptr;
    text_->text = std::string(digits, end) + " FPS";
    text_->color = rate < kSlow ? kRed : rate < kFast ? kYellow : kGreen;
    timeleft = updateInterval;
    accum = 0;
    frames = 0;
  }

 private:
  Ref<Text> text_;
  float accum = 0, timeleft = 0;
  int frames = 0;

  BOOST_DESCRIBE_CLASS(fpsGui, (Component), (updateInterval), (), ())
};

COMPONENTS(FPSCountVisualization, fpsGui);

}  // namespace
