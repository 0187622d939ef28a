#include "engine/object/object.h"
#include "engine/physics/collider.h"
#include "engine/resources/template.h"
#include "engine/sound/audio_source.h"
#include "game/foundation/formulas.h"

namespace {

constexpr float kSoft = 2, kHard = 14;  // speeds: from silent to as loud as it gets

// Makes a fall heard and seen: a sound as loud as the blow, and the dust that it raises.
class Thud : public Component {
 public:
  Loaded<Template> dust;

  void Start() override {
    body_ = object().Get<Body>();
    sound_ = object().Get<AudioSource>();
  }
  void Step() override { speed_ = glm::length(body_->velocity); }
  void ContactBegin(const Contact& contact) override {
    if (speed_ < kSoft) return;
    sound_->volume = Clamp01(MyFormulas::MyMath::MinMaxInterpolation(kSoft, kHard, 0, 1, speed_));
    sound_->Play();
    Instantiate(dust, vec3(contact.points.front(), 0));
  }

 private:
  Ref<Body> body_;
  Ref<AudioSource> sound_;
  float speed_ = 0;  // before the blow that is told of

  BOOST_DESCRIBE_CLASS(Thud, (Component), (dust), (), ())
};

COMPONENTS(Thud);

}  // namespace
