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
constexpr float kStops = 0.1f;    // units a second
constexpr float kOnTop = 1.5f;    // above its middle, at most
constexpr float kAskew = 11;      // degrees, where it has always stood
constexpr float kMoved = 1;       // units from there: he has had it, and puts it straight

// On the body of a letter that can be had out of a golden word: it stands a little askew there, and
// rocks on its foot when he comes up against it or steps on it. Its neighbours don't.
class Loose : public Component {
 public:
  void Late() override {
    Ref<Hero> hero = World::myHeroController;
    LetterBehaviour& letter = *object().Get<LetterBehaviour>();
    bool shines = letter.letterScript && letter.letterScript->goldenIndex != -1;
    letter.loose = shines;
    bool carries = shines && hero && Carries(letter, *hero);
    // He slides down, and has it before him.
    if (carries && std::abs(hero->heroVelocity.x) < kStops)
      hero->Flip(transform().position().x - hero->transform().position().x);
    bool touched = carries || (shines && hero && hero->letterHit == &transform());
    since_ += Time::delta();
    if (touched && (!touched_ || (hero->pushLetter() && since_ > kAgain))) since_ = 0;
    touched_ = touched;
    bool at_home = std::abs(transform().position().x - letter.origin.place.x) < kMoved;
    float askew = shines && at_home ? kAskew : 0;
    if (since_ > kLasts && askew == 0 && std::exchange(askew_, askew) == 0) return;
    askew_ = askew;
    float angle = kFar * std::exp(-kSettles * since_) * std::sin(kRocks * since_);
    letter.Lean(-angle - askew);
  }

 private:
  static bool Carries(const LetterBehaviour& letter, const Hero& hero) {
    vec2 by = hero.transform().position() - letter.transform().position();
    return hero.heroIsgrounded && by.y > letter.halfscale.y / 2 && by.y < kOnTop &&
           std::abs(by.x) < letter.halfscale.x + hero.heroHalfWidth;
  }

  bool touched_ = false;
  float since_ = kLasts;  // he came
  float askew_ = 0;       // as it was shown last

  BOOST_DESCRIBE_CLASS(Loose, (Component), (), (), ())
};

COMPONENTS(Loose);

}  // namespace
