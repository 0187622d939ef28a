// What runs after him, such as a burning page: slowly enough for thumbs, and never so far behind
// that he could forget it. Where there is something to read it waits for a look, where he has to
// think it creeps, before an open board and at its end it stays.
#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"

namespace {

constexpr float kLeash = 16;      // units; it is never farther behind him for long,
constexpr float kThinks = 30;     // nor, where he has to think, than this
constexpr float kCatchesUp = 40;  // units a second, from there on: he doesn't see it
constexpr float kCreeps = 0.8f;   // where he has to think

class Chase : public Component {
 public:
  float speed = 4.5f;
  std::vector<float> looks;    // where it waits, and
  float look = 1.5f;           // so many seconds
  std::vector<vec2> thoughts;  // while he is between two such, it creeps, or waits if he is held
  float end = 100;             // all of these places are its parent's
  float beyond = 0;            // units that it runs on: what leans is late below
  Ref<Animator> tells;         // "arrived"

  void Frame() override {
    float x = transform().local_position().x;
    if (x >= end + beyond) return;
    if (WordScrambler::mScramblerActive || (waits_ -= Time::delta()) > 0) return;
    float next = std::min(x + Pace() * Time::delta(), end + beyond);
    if (looked_ < looks.size() && next >= looks[looked_]) {
      ++looked_;
      if (!IsFarBehind()) waits_ = look;
    }
    transform().SetLocalPosition({next, transform().local_position().y});
    if (next >= end && tells) tells->SetBool("arrived", true);
  }

  void Check(Proof& proof) override {
    if (tells) proof.ExpectParameter(tells, "arrived", "tells");
  }

 private:
  float Pace() const {
    if (IsFarBehind()) return kCatchesUp;
    return !Thinks() ? speed : IsShownSomething() ? 0 : kCreeps;
  }
  bool Thinks() const {
    if (!World::hero) return false;
    float his = World::hero->transform().position().x - transform().position().x +
                transform().local_position().x;
    return std::ranges::any_of(thoughts,
                               [his](vec2 thought) { return his > thought.x && his < thought.y; });
  }
  static bool IsShownSomething() {
    return World::myHeroController && World::myHeroController->blockMovent;
  }
  bool IsFarBehind() const {
    return World::hero && World::hero->transform().position().x - transform().position().x >
                              (Thinks() ? kThinks : kLeash);
  }

  size_t looked_ = 0;
  float waits_ = 0;

  BOOST_DESCRIBE_CLASS(Chase, (Component), (speed, looks, look, thoughts, end, beyond, tells), (),
                       ())
};

COMPONENTS(Chase);

}  // namespace
