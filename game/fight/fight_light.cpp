// Each phase of the last fight has a light of its own, and so have the scenes after it.
//
//   "FightLight": {"lights": {"1": {"paper": ...}, "2": ..., "morning": ...}}
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "game/camera/moods.h"
#include "game/fight/fenrir_fight.h"

namespace {

class FightLight : public Component {
 public:
  MoodTable lights;  // by the phase's number, or as a clip calls it

  void ShineAs(const std::string& light) { called_ = light; }

  void Frame() override {
    Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
    if (!air_) air_ = Find<Moods>();
    if (!fight || !air_ || (fight->phase() < 0 && called_.empty())) return;
    std::string now = called_.empty() ? std::to_string(std::max(fight->phase(), 1)) : called_;
    if (const SegmentMood* light = lights.For(now)) air_->TurnTo(*light);
  }

  void Check(Proof& proof) override {
    for (const char* phase : {"1", "2", "3"})
      proof.Expect(lights.For(phase), "lights", std::string("one for phase ") + phase);
  }

 private:
  Ref<Moods> air_;
  std::string called_;

  BOOST_DESCRIBE_CLASS(FightLight, (Component), (lights, ShineAs), (), ())
};

COMPONENTS(FightLight);

}  // namespace
