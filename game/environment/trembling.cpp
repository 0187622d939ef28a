// Heavy steps, and what they shake.
#include "engine/graphics/particles.h"
#include "engine/random.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/camera/main_camera.h"
#include "game/foundation/spring.h"
#include "game/play/world.h"

namespace {

constexpr float kStiffness = 70;  // how hard it is pulled back,
constexpr float kDamping = 2.4f;  // and how soon it hangs still
constexpr float kRest = 0.02f;    // degrees, and a second: too little to be seen
constexpr float kLowest = 0.8f;   // of the pitch at which it rattles

// ---- how a step shakes the camera
constexpr float kFelt = 24;       // units from it that the hero still feels it
constexpr float kShake = 0.012f;  // right beside it

// Hangs, and swings when something heavy treads near by. Dust falls from it, if it has any, and it
// rattles as its source of sound does.
class Trembling : public Component {
 public:
  float swing = 2;   // degrees, if the step is right below
  int dust = 3;      // grains that its particles lose
  float feels = 30;  // units from a step that it still feels it

  void Start() override {
    home_ = transform().local_angle();
    grains_ = object().GetBelow<ParticleSystem>();
    rattle_ = object().Get<AudioSource>();
  }

  void Feel(float place, float weight) {
    float strength = weight * (1 - std::abs(transform().position().x - place) / feels);
    if (strength <= 0 || !active()) return;
    float way = Whim::Int(0, 2) ? 1.0f : -1.0f;
    turned_.speed += way * strength * swing * std::sqrt(kStiffness);
    if (grains_) grains_->Emit(static_cast<int>(std::lround(strength * static_cast<float>(dust))));
    if (!rattle_) return;
    rattle_->pitch = Whim::Real(kLowest, 1);
    rattle_->Play();
  }

  void Frame() override {
    if (std::abs(turned_.at) + std::abs(turned_.speed) < kRest) return;
    turned_.Swing(Time::delta(), kStiffness, kDamping);
    transform().SetLocalAngle(home_ + turned_.at);
  }

 private:
  float home_ = 0;  // degrees, as all of it
  Spring turned_;
  Ref<ParticleSystem> grains_;
  Ref<AudioSource> rattle_;

  BOOST_DESCRIBE_CLASS(Trembling, (Component), (swing, dust, feels), (), ())
};

// Beside an animator whose clips set something heavy down.
class Tread : public Component {
 public:
  void Shake(float weight) {  // 1 is a step
    vec2 place(transform().position());
    for (const Ref<Trembling>& thing : FindAll<Trembling>()) thing->Feel(place.x, weight);
    if (!World::hero) return;
    float distance = glm::distance(place, vec2(World::hero->transform().position()));
    if (distance < kFelt) MainCamera::ShakeCamera(kShake * weight * (1 - distance / kFelt));
  }

 private:
  BOOST_DESCRIBE_CLASS(Tread, (Component), (Shake), (), ())
};

COMPONENTS(Trembling, Tread);

}  // namespace
