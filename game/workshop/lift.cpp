#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/sound/audio_source.h"

namespace {

// Swings and sounds when somebody rings it.
class Chime : public Component {
 public:
  void Ring() {
    object().Get<Animator>()->SetTrigger("ring");
    object().Get<AudioSource>()->Play();
  }

 private:
  BOOST_DESCRIBE_CLASS(Chime, (Component), (Ring), (), ())
};

// A lift's way up and down is a clip. Where the clip calls Arrive, a bell tells that it is there.
class Lift : public Component {
 public:
  static constexpr std::array kClipEvents{"Arrive"};

  Ref<Chime> bell;

  void Arrive() { bell->Ring(); }

 private:
  BOOST_DESCRIBE_CLASS(Lift, (Component), (bell, Arrive), (), ())
};

COMPONENTS(Chime, Lift);

}  // namespace
