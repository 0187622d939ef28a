#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"

namespace {

constexpr Color kInk{0.106f, 0.102f, 0.082f, 1}, kStone{0.7f, 0.71f, 0.69f, 1};
constexpr float kWakes = 3;  // a second
constexpr float kHeard = 3;  // seconds in the same state: what only blinks is silent

// On a letter's body: it is awake only while it lies on ice, and elsewhere a grey stone that says
// nothing.
class SleepsOffIce : public Component {
 public:
  std::vector<Loaded<AudioClip>> sounds;  // as it wakes, and as it falls asleep

  void Start() override {
    body_ = object().Get<LetterBehaviour>();
    if (!body_->letterScript) body_->Setup();
    body_->letterScript->activationRequired = true;
    body_->letterScript->letterActive = false;
    picture_ = body_->letterSprite->Get<SpriteRenderer>();
    picture_->materialColor = kStone;
  }

  void Frame() override {
    bool awake = body_->letterScript->letterActive;
    double now = Time::now();
    if (awake != std::exchange(was_awake_, awake)) {
      if (now - std::exchange(changed_, now) > kHeard && sounds.size() == 2)
        body_->audiosources[1]->PlayOver(sounds[awake ? 0 : 1]);
    }
    float before = std::exchange(ink_, MoveTowards(ink_, awake ? 1 : 0, kWakes * Time::delta()));
    if (ink_ != before) picture_->materialColor = Lerp(kStone, kInk, ink_);
  }

 private:
  Ref<LetterBehaviour> body_;
  Ref<SpriteRenderer> picture_;
  bool was_awake_ = false;
  double changed_ = 0;
  float ink_ = 0;

  BOOST_DESCRIBE_CLASS(SleepsOffIce, (Component), (sounds), (), ())
};

COMPONENTS(SleepsOffIce);

}  // namespace
