#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"

namespace {

constexpr float kFar = 26;        // degrees, at first
constexpr float kRocks = 15;      // radians a second
constexpr float kSettles = 2.5f;  // a second
constexpr float kLasts = 2;       // seconds
constexpr float kAgain = 1.2f;    // seconds, for as long as he pushes

// On the body of a letter that can be had out of a golden word: it rocks on its foot when he comes
// up against it, and its neighbours don't.
class Loose : public Component {
 public:
  // Letters have clips of their own, which don't know of it.
  void Late() override {
    Ref<Hero> hero = World::myHeroController;
    const LetterBehaviour& letter = *object().Get<LetterBehaviour>();
    bool shines = letter.letterScript && letter.letterScript->goldenIndex != -1;
    bool touched = shines && hero && hero->letterHit == &transform();
    since_ += Time::delta();
    if (touched && (!touched_ || (hero->pushLetter() && since_ > kAgain))) since_ = 0;
    touched_ = touched;
    if (since_ > kLasts) return;
    float angle = kFar * std::exp(-kSettles * since_) * std::sin(kRocks * since_);
    letter.letterSprite->transform().SetLocalAngle(-angle);
  }

 private:
  bool touched_ = false;
  float since_ = kLasts;  // he came

  BOOST_DESCRIBE_CLASS(Loose, (Component), (), (), ())
};

COMPONENTS(Loose);

}  // namespace
