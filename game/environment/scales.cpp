// Two planks on one string over the arms of a scale. Whichever carries more sinks and lifts the
// other; when nobody stands on them they stay as they are.
#include "engine/graphics/line_renderer.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/environment/rider.h"

namespace {

class Scales : public Component {
 public:
  Ref<Transform> left, right;
  float low = 0, high = 1;  // between which they move
  float arms = 1;           // how high the string runs
  float knots = 0;          // where it ends, above a plank
  float speed = 2;          // units a second, at most

  void Start() override { Place(); }

  void Frame() override {
    int weight = std::clamp(Weight(*left) - Weight(*right), -1, 1);
    if (weight != weight_) since_ = 0;
    weight_ = weight;
    since_ += Time::delta();
    float wanted = since_ < kHesitates ? 0 : static_cast<float>(weight) * speed;
    bool brakes = wanted * moves_ <= 0 && moves_ != 0;
    if (moves_ == 0 && wanted != 0 && CanSink(wanted)) Creak();
    moves_ = MoveTowards(moves_, wanted, kEager * (brakes ? kBrakes : 1) * Time::delta());
    if (!CanSink(moves_)) moves_ = 0;
    if (moves_ == 0) return;
    sunk_ = std::clamp(sunk_ + moves_ * Time::delta(), 0.0f, high - low);
    Place();
  }

 private:
  static constexpr float kHesitates = 0.25f;  // seconds, so that he can jump on
  static constexpr float kEager = 1.5f;       // units a second, by which it gets faster in each
  static constexpr float kBrakes = 5;         // times as eagerly it stops

  static int Weight(const Transform& plank) {
    int riders = 0;
    for (const Object* one : plank.object().children()) riders += bool(one->Get<Rider>());
    return riders;
  }

  bool CanSink(float way) const { return way < 0 ? sunk_ > 0 : sunk_ < high - low; }

  void Creak() {
    if (Ref<AudioSource> creaks = object().Get<AudioSource>()) creaks->Play();
  }

  void Place() {
    vec2 a(left->local_position().x, high - sunk_), b(right->local_position().x, low + sunk_);
    left->SetLocalPosition(a);
    right->SetLocalPosition(b);
    if (Ref<LineRenderer> string = object().Get<LineRenderer>())
      string->points = {vec3(a.x, a.y + knots, 0), vec3(a.x, arms, 0), vec3(b.x, arms, 0),
                        vec3(b.x, b.y + knots, 0)};
  }

  int weight_ = 0;   // 1: the left one carries more
  float since_ = 0;  // seconds
  float sunk_ = 0;   // how far the left one is below its highest place
  float moves_ = 0;  // units a second, down on the left

  BOOST_DESCRIBE_CLASS(Scales, (Component), (left, right, low, high, arms, knots, speed), (), ())
};

COMPONENTS(Scales);

}  // namespace
