#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kTidies = 2.4f;  // a word that works is only put straight
constexpr float kHeight = 1.5f;  // above the gap's foot: what lies higher lies on something
constexpr float kSlips = 3;      // a second
constexpr float kTurns = 360;    // degrees a second
constexpr float kSettled = 0.02f;

// Where a carved word lacks a letter: one that he lets go beside it slips in, for in the dark
// nobody can see how well it fits.
class LetterGap : public Component {
 public:
  std::string only;    // this letter, and once its word works; none: any
  float reach = 1.3f;  // to either side: less than from one letter of a word to the next

  void Frame() override {
    Ref<Hero> hero = World::myHeroController;
    if (hero && (hero->pushLetter() || hero->pullLetter)) return;
    Ref<Transform> nearest;  // whichever lies in it keeps the next one out
    float way = only.empty() ? reach : kTidies;
    for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
      if (!letter || !Suits(*letter) || !Rests(*letter)) continue;
      vec2 by = transform().position() - letter->masterTransform->position();
      if (std::abs(by.x) >= std::abs(way) || -by.y > kHeight) continue;
      nearest = letter->masterTransform;
      way = by.x;
    }
    if (!nearest) return;
    if (std::abs(way) > kSettled)
      nearest->Translate({MoveTowards(0, way, kSlips * Time::delta()), 0});
    // An "o" that lies askew looks like a face.
    float angle = std::remainder(nearest->angle(), 360.0f);
    if (angle != 0) nearest->SetAngle(MoveTowards(angle, 0, kTurns * Time::delta()));
  }

 private:
  bool Suits(const Letter& letter) const {
    return only.empty() || (letter.thisLetter == only && letter.horizontalWCIndex != -1);
  }
  static bool Rests(const Letter& letter) {
    Ref<LetterBehaviour> body = letter.letterBehaviour;
    return body && body->letterIsGrounded && !body->taken &&
           letter.masterTransform != World::letterBeingTouched &&
           letter.masterTransform != World::letterLifted;
  }

  BOOST_DESCRIBE_CLASS(LetterGap, (Component), (only, reach), (), ())
};

COMPONENTS(LetterGap);

}  // namespace
