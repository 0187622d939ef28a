/*
 * Draws a loose letter sideways into a gap in a word. On each frame a gap looks among WordCraft's
 * letters for the nearest that suits it and rests, then shifts and straightens that one a little.
 * Enabled and Disabled keep the shared list of gaps, which OpenBeside searches for an empty one.
 */
#include "game/words/letter_gap.h"

#include <vector>

#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

COMPONENTS(LetterGap);

namespace {

constexpr float kTidies = 2.4f;  // a word that works is only put straight
constexpr float kHeight = 1.5f;  // above the gap's foot: what lies higher lies on something
constexpr float kSlips = 3;      // a second
constexpr float kTurns = 360;    // degrees a second
constexpr float kSettled = 0.02f;

std::vector<const LetterGap*> gaps;  // that are there now

bool Rests(const Letter& letter) {
  Ref<LetterBehaviour> body = letter.letterBehaviour;
  return body && body->letterIsGrounded && !body->taken &&
         letter.masterTransform != World::letterBeingTouched &&
         letter.masterTransform != World::letterLifted;
}

}  // namespace

void LetterGap::Enabled() { gaps.push_back(this); }
void LetterGap::Disabled() { std::erase(gaps, this); }

// Takes the first match in the order the gaps were enabled, not the nearest; a gap that wants one
// certain letter never counts.
std::optional<float> LetterGap::OpenBeside(vec2 place) {
  for (const LetterGap* gap : gaps) {
    vec2 at = gap->transform().position(), by = at - place;
    if (gap->only.empty() && std::abs(by.x) < gap->reach && std::abs(by.y) < kHeight &&
        !gap->Nearest().letter)
      return at.x;
  }
  return std::nullopt;
}

LetterGap::Guest LetterGap::Nearest() const {
  // The way starts as the limit of the search and shrinks with each find: with a reach of 1.3, a
  // letter 0.9 away is taken, then beaten by one at -0.5. Without a find it keeps the limit, so
  // callers must test the letter.
  Guest nearest{.way = only.empty() ? reach : kTidies};
  for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
    if (!letter || !Suits(*letter) || !Rests(*letter)) continue;
    vec2 by = transform().position() - letter->masterTransform->position();
    if (std::abs(by.x) >= std::abs(nearest.way) || -by.y > kHeight) continue;
    nearest = {letter->masterTransform, by.x};
  }
  return nearest;
}

void LetterGap::Frame() {
  Ref<Hero> hero = World::myHeroController;
  if (hero && (hero->pushLetter() || hero->pullLetter)) return;
  auto [letter, way] = Nearest();
  if (!letter) return;
  if (std::abs(way) > kSettled) letter->Translate({MoveTowards(0, way, kSlips * Time::delta()), 0});
  // An "o" that lies askew looks like a face.
  float angle = std::remainder(letter->angle(), 360.0f);
  // The remainder makes 350 degrees -10, so the letter turns the short way.
  if (angle != 0) letter->SetAngle(MoveTowards(angle, 0, kTurns * Time::delta()));
}

bool LetterGap::Suits(const Letter& letter) const {
  return only.empty() || (letter.thisLetter == only && letter.horizontalWCIndex != -1);
}
