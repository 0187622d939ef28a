#include "engine/animation/animator.h"
#include "engine/time/time.h"
#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/sound/ambient_trigger.h"

namespace {

constexpr const char* kContinuous = "continuousBgAnimation";

// Something in a background picture that comes to life when the hero is near: a bird, a machine.
// Tagged as continuous, it leaves its picture and goes its own way until the hero is far off.
class BgAnimations : public Component {
 public:
  int animationIndex = 0;  // 0: whatever its animator does by itself
  vec2 mySpeed{0};         // at which it drifts off
  vec2 activationDistance{0};
  int destroyDistance = 0;
  bool triggerAmbientAudio = false;

  void Start() override {
    if (continuous()) Run(Detach());
  }
  void Frame() override;

 private:
  bool continuous() const { return object().tag() == kContinuous; }
  Routine Detach();
  void Activate();

  bool objectActive = false;

  BOOST_DESCRIBE_CLASS(BgAnimations, (Component),
                       (animationIndex, mySpeed, activationDistance, destroyDistance,
                        triggerAmbientAudio),
                       (), ())
};

COMPONENTS(BgAnimations);

// A tile that comes back with the same picture must not add a second one of those that left it.
Routine BgAnimations::Detach() {
  co_await EndOfFrame();
  Ref<Object> tile = object().parent()->parent();
  bool leaves = tile->children().size() <= 1;
  for (Object* child : tile->children()) {
    if (child->name() == object().name()) break;
    leaves |= child->name().find("background") == std::string::npos;
  }
  if (!leaves) {
    Destroy(object());
    co_return;
  }
  object().SetParent(tile);
  World::backgroundAnimations.push_back(object());
}

void BgAnimations::Frame() {
  if (!World::hero) return;
  vec2 away = glm::abs(vec2(World::hero->transform().position() - transform().position()));
  if (objectActive) {
    if (continuous() && away.x > static_cast<float>(destroyDistance)) {
      World::backgroundAnimations.Remove(object());
      return Destroy(object());
    }
  } else if (away.x < activationDistance.x && away.y < activationDistance.y) {
    Activate();
  }
  if (objectActive && mySpeed != vec2(0)) transform().Translate(mySpeed * Time::delta());
}

void BgAnimations::Activate() {
  objectActive = true;
  if (Ref<Animator> animator = object().Get<Animator>()) {
    if (animationIndex != 0) animator->SetInt("index", animationIndex);
    animator->SetTrigger("activate");
  }
  if (triggerAmbientAudio && Holds(Rule::loud_distance))
    if (Ref<AmbientAudioTrigger> audio = object().Get<AmbientAudioTrigger>()) audio->DoSetup();
}

}  // namespace
