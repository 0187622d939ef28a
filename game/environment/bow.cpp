#include "engine/object/object.h"
#include "engine/physics/collider.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"

namespace {

// A board that bows under whoever comes onto it, and gives its note. Only its picture does: a step
// would catch the letters that are pushed over it.
class Bow : public Component {
 public:
  Ref<Transform> picture;

  void TriggerEnter(Collider& who) override {
    if (!Weighs(who) || load_++ > 0 || Time::now() < rests_until_) return;
    rests_until_ = Time::now() + kRest;
    if (Ref<AudioSource> note = object().Get<AudioSource>()) note->Play();
  }
  void TriggerExit(Collider& who) override {
    if (Weighs(who) && load_ > 0) --load_;
  }

  void Frame() override {
    float target = load_ > 0 ? kDepth : 0;
    if (depth_ == target) return;
    depth_ = MoveTowards(depth_, target, kSpeed * Time::delta());
    picture->SetLocalPosition({0, -depth_, 0});
  }

 private:
  static constexpr float kDepth = 0.08f;  // units
  static constexpr float kSpeed = 0.6f;   // units a second
  static constexpr double kRest = 0.6;    // seconds between two notes

  static bool Weighs(const Collider& who) {
    const std::string& tag = who.object().tag();
    return tag == "Player" || tag == "letter";
  }

  int load_ = 0;
  float depth_ = 0;
  double rests_until_ = 0;

  BOOST_DESCRIBE_CLASS(Bow, (Component), (picture), (), ())
};

COMPONENTS(Bow);

}  // namespace
