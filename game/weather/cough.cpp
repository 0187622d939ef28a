// Who is in the gas coughs, ever sooner: one hears how much breath he has left.
#include "engine/physics/collider.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/sound/audio.h"

namespace {

constexpr float kFirst = 0.8f;                  // seconds until he notices
constexpr float kCalm = 2.6f, kHurried = 0.7f;  // from one to the next,
constexpr float kBreath = 8;                    // while his breath goes

class Cough : public Component {
 public:
  Loaded<Template> coughs;

  void TriggerEnter(Collider& other) override { inside_ += IsHim(other); }
  void TriggerExit(Collider& other) override { inside_ -= IsHim(other); }

  void Frame() override {
    Ref<Hero> hero = World::myHeroController;
    if (!hero) inside_ = 0;
    if (inside_ <= 0 || !hero || hero->gasp || Hero::heroDied) {
      since_ = 0;
      next_ = kFirst;
      return;
    }
    since_ += Time::delta();
    if (since_ < next_) return;
    next_ = since_ + Lerp(kCalm, kHurried, since_ / kBreath);
    if (!hero->heroHead) return;
    Ref<Object> cough = Instantiate(coughs, hero->heroHead->position());
    if (Ref<Audio> voice = cough ? cough->Get<Audio>() : nullptr) voice->Sound("cough");
  }

 private:
  static bool IsHim(const Collider& other) {
    return World::hero && other.body() && &other.body()->object() == World::hero.get();
  }

  int inside_ = 0;  // so many parts of him
  float since_ = 0, next_ = kFirst;

  BOOST_DESCRIBE_CLASS(Cough, (Component), (coughs), (), ())
};

COMPONENTS(Cough);

}  // namespace
