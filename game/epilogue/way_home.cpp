// The clip of that one day calls out its hours, and what he does in them.
#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "game/camera/moods.h"

namespace {

class WayHome : public Component {
 public:
  Ref<Animator> him;

  void Light(const std::string& hour) {
    Ref<Moods> moods = Find<Moods>();
    const SegmentMood* mood = moods ? moods->moods.For(hour) : nullptr;
    if (mood) moods->TurnTo(*mood);
    else
      Log::Error(object().file(), ": ", object().path(),
                 ": expected the name of one of the moods, found \"", hour, "\"");
  }
  void He(const std::string& does) { him->SetTrigger(does); }

  void Check(Proof& proof) override { proof.Expect(bool(him), "him", "who walks home"); }

 private:
  BOOST_DESCRIBE_CLASS(WayHome, (Component), (him, Light, He), (), ())
};

COMPONENTS(WayHome);

}  // namespace
