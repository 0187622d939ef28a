#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/particles.h"
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/camera/moods.h"
#include "game/play/world.h"
#include "game/world/world_triggers.h"

namespace {

// A set behind the play of its segment: a wheel that fills the sky, a hall. It stands where the
// level puts it while the camera looks there, goes along with the camera by a share of its way, and
// comes and goes with the segment's light. What belongs to it hangs below it.
class Backdrop : public Component {
 public:
  static constexpr int kLateOrder = Camera::kIsThere;

  std::string mood;        // in a showroom: seen in this one; none: in all
  std::string also;        // a further segment in which it is seen: the one behind its own
  vec2 distance{0.5f, 0};  // shares of the camera's way; 1: as far as the sky
  float eyeLevel = 4.5f;   // how high above it the camera is when it stands in its place
  float fadeTime = 4;      // seconds

  void Start() override {
    home_ = transform().position();
    segment_ = object().GetAbove<WorldTriggers>();
    pictures_ = object().GetAllBelow<Renderer>(Include::Everything);
    particles_ = object().GetAllBelow<ParticleSystem>(Include::Everything);
    shown_ = IsHere() ? 1 : 0;
    Show();
  }

  void Check(Proof& proof) override {
    Ref<Object> air = FindNamed("air");
    if (!mood.empty()) proof.ExpectState(air ? air->Get<Animator>() : nullptr, mood, "mood");
  }

  void Late() override {
    Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    vec2 way = vec2(camera->transform().position()) - home_ - vec2(0, eyeLevel);
    transform().SetPosition(home_ + way * distance);
    float target = IsHere() ? 1 : 0;
    if (shown_ == target) return;
    if (segment_ && target == 0) StayWithSegment();
    shown_ = fadeTime > 0 ? MoveTowards(shown_, target, Time::delta() / fadeTime) : target;
    Show();
  }

 private:
  bool IsHere() const {
    Ref<WorldTriggers> now = World::segment;
    if (segment_) return now == segment_ || (now && now->object().name() == also);
    return mood.empty() || Moods::now == mood;
  }
  // The thing that it came with goes sooner than the light.
  void StayWithSegment() {
    if (object().parent() != &segment_->object()) object().SetParent(segment_->object());
  }
  void Show() {
    for (Object* child : object().children()) child->SetActive(shown_ > 0);
    for (const Ref<Renderer>& picture : pictures_)
      if (picture) picture->shown = shown_;
    for (const Ref<ParticleSystem>& particles : particles_)
      if (particles) particles->emission = IsHere();
  }

  vec2 home_{0};
  Ref<WorldTriggers> segment_;
  float shown_ = 0;
  std::vector<Ref<Renderer>> pictures_;
  std::vector<Ref<ParticleSystem>> particles_;

  BOOST_DESCRIBE_CLASS(Backdrop, (Component), (mood, also, distance, eyeLevel, fadeTime), (), ())
};

COMPONENTS(Backdrop);

}  // namespace
