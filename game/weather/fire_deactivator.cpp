// A small fire, such as a candle's: rain puts it out, and then one can stand where it was.
#include "engine/graphics/particles.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/weather/flames.h"

namespace {

constexpr float kDampened = 2;  // seconds

class Fire_Deactivator : public Component {
 public:
  std::vector<Ref<ParticleSystem>> particles;
  Ref<Flames> flames;           // sink in that time, if there are any
  Ref<Collider> floorCollider;  // none: nobody could stand there

  void TriggerEnter(Collider& other) override {
    if (other.object().tag() != "rain" || std::exchange(wet_, true)) return;
    CallIn(kDampened, &Fire_Deactivator::KillFire);
  }
  void Frame() override {
    if (wet_ && flames)
      flames->strength = MoveTowards(flames->strength, 0, Time::delta() / kDampened);
  }

  void KillFire() {
    for (const Ref<ParticleSystem>& sparks : particles)
      if (sparks) sparks->Stop();
    if (!floorCollider) return;
    floorCollider->SetTrigger(false);
    floorCollider->object().SetTag(World::groundTag);
    floorCollider->object().SetLayer(World::ground);
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(object().Get<Collider>()), "particles", "a trigger beside it, to feel rain");
  }

 private:
  bool wet_ = false;

  BOOST_DESCRIBE_CLASS(Fire_Deactivator, (Component), (particles, flames, floorCollider, KillFire),
                       (), ())
};

COMPONENTS(Fire_Deactivator);

}  // namespace
