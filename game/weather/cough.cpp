// Who is in the gas coughs, ever sooner: one hears how much breath he has left.
#include "engine/physics/collider.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/sound/audio.h"

namespace {

constexpr float kFirst = 0.8f;    // seconds until he notices
constexpr float kCalm = 2.6f;     // seconds from one to the next, at first,
constexpr float kHurried = 0.7f;  // and when he has no breath left,
constexpr float kBreath = 8;      // after so many seconds

class Cough : public Component {
 public:
  Loaded<Template> coughs;

  void TriggerEnter(Collider& other) override { inside_ += IsHim(other); }
  void TriggerExit(Collider& other) override { inside_ -= IsHim(other); }

  void Frame() override {
    LookWhoItIs();
    if (inside_ <= 0 || !him_ || him_->gasp || Hero::heroDied) {
      since_ = 0;
      next_ = kFirst;
      return;
    }
    since_ += Time::delta();
    if (since_ < next_) return;
    next_ = since_ + Lerp(kCalm, kHurried, since_ / kBreath);
    if (!him_->heroHead) return;
    Ref<Object> cough = Instantiate(coughs, him_->heroHead->position());
    if (Ref<Audio> voice = cough ? cough->Get<Audio>() : nullptr) voice->Sound("cough");
  }

 private:
  bool IsHim(const Collider& other) {
    LookWhoItIs();
    return him_ && other.body() && &other.body()->object() == &him_->object();
  }
  void LookWhoItIs() {  // the last one may have died here
    if (him_ == World::myHeroController) return;
    him_ = World::myHeroController;
    inside_ = 0;
  }

  Ref<Hero> him_;
  int inside_ = 0;  // so many parts of him
  float since_ = 0, next_ = kFirst;

  BOOST_DESCRIBE_CLASS(Cough, (Component), (coughs), (), ())
};

COMPONENTS(Cough);

}  // namespace
