// Carved letters that lack some. What he lets go nearly beside them, or over their first or last
// one, slips to where it belongs: that was meant. The board lays it down between him and them.
#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kNearly = 1.3f;   // units from where it belongs; farther away it was taken out
constexpr float kHides = 0.6f;    // units of a carved letter that it covers
constexpr float kSlips = 3;       // a second,
constexpr float kGlides = 0.1f;   // seconds after which it stands on its own again
constexpr float kSameRow = 0.4f;  // units up or down
constexpr float kBesideHim = 12;  // so near to him the board thinks of them
constexpr float kHands = 0.8f;    // above his feet

bool Rests(const Ref<Letter>& letter) {
  Ref<LetterBehaviour> body = letter ? letter->letterBehaviour : nullptr;
  return body && !letter->carved() && body->letterIsGrounded && !body->taken && !body->letterLifted;
}

std::string Said(const WordCraft::Letters& letters) {
  std::string word;
  for (const Ref<Letter>& letter : letters) word += letter->thisLetter;
  return word;
}

}  // namespace

void WordCraft::FindNearWord() {
  near_ = {.touched = near_.touched};
  if (!near_.touched) return;
  for (size_t i = 0; i < horizontalWordCrafts.size(); ++i) {
    const Letters& row = horizontalWordsLetters[i];
    if (std::ranges::find(row, near_.touched, &Letter::masterTransform) == row.end()) continue;
    Letters loose, carved;
    for (const Ref<Letter>& letter : row) (letter->carved() ? carved : loose).push_back(letter);
    if (loose.empty() || !std::ranges::all_of(loose, Rests)) continue;
    auto draw = [&](const Letters& beside) {
      if (float way = WayBeside(beside, loose); way != 0) near_ = {near_.touched, loose, way};
    };
    if (!carved.empty()) {
      draw(carved);
      // What works already needn't come nearer, but nor may it hide what it lies over.
      const float over = loose.front() == row.front() ? -near_.way : near_.way;
      if (over < kHides && ActsHere(horizontalWordCrafts[i])) near_.way = 0;
      continue;
    }
    for (const Ref<Letter>& one : segmentLetters) {
      if (!one->carved()) continue;
      std::optional<int> word = WordOf(*one);
      if (!word) draw({one});
      else if (one == horizontalWordsLetters[*word].front()) draw(horizontalWordsLetters[*word]);
    }
  }
}

// From where loose letters lie to where they say with carved ones what is waited for; 0: nowhere,
// or it is too far. They may lie over the carved letter beside which they belong, up to its edge,
// and over a thin one as far as over one of their own width.
float WordCraft::WayBeside(const Letters& carved, const Letters& loose) {
  const Bounds first = carved.front()->TriggerBounds(), last = carved.back()->TriggerBounds();
  const Bounds begin = loose.front()->TriggerBounds(), end = loose.back()->TriggerBounds();
  if (std::abs(begin.center().y - first.center().y) > kSameRow) return 0;
  const float before = first.min.x + allowedWordsLetterDistance - end.max.x;
  const float wide = std::max(first.size().x, end.size().x);
  if (before < kNearly && end.center().x < first.min.x + wide &&
      CanComplete(Said(loose), Said(carved), -1))
    return before;
  const float behind = last.max.x - allowedWordsLetterDistance - begin.min.x;
  if (behind > -kNearly &&
      begin.center().x > last.max.x - std::max(last.size().x, begin.size().x) &&
      CanComplete(Said(loose), Said(carved), 1))
    return behind;
  return 0;
}

// On that side of carved ones, alone or with some of its neighbours. What else lies there is left
// over.
bool WordCraft::CanComplete(const std::string& row, const std::string& carved, int side) {
  for (size_t i = 0; i < row.size(); ++i)
    if (DrivesAThing(side < 0 ? row.substr(i) + carved : carved + row.substr(0, i + 1)))
      return true;
  return false;
}

void WordCraft::DrawNearWord() {
  if (World::letterBeingTouched) near_.touched = World::letterBeingTouched;
  if (near_.way == 0 || World::letterBeingTouched) return;
  float way = near_.way - MoveTowards(near_.way, 0, kSlips * Time::delta());
  near_.way -= way;
  for (const Ref<Letter>& letter : near_.letters) {
    if (!letter) continue;
    // He may stand where it belongs, or have carried it over what stops those that he pushes.
    letter->letterBehaviour->ComeDownPastHim();
    letter->letterBehaviour->still.By(Seconds(kGlides));
    letter->masterTransform->Translate({way, 0});
  }
}

std::optional<float> WordCraft::GapFor(const Letter& letter, vec2 feet, float there) {
  const Incomplete lacks = WhatLacks(letter.thisLetter, feet);
  if (lacks.side == 0) return std::nullopt;
  const Bounds own = letter.TriggerBounds();
  const float middle = letter.letterBehaviour->transform().position().x;
  const float gap = lacks.side < 0
                        ? lacks.place.min.x + allowedWordsLetterDistance - (own.max.x - middle)
                        : lacks.place.max.x - allowedWordsLetterDistance + (middle - own.min.x);
  const float over = (there - gap) * static_cast<float>(-lacks.side);
  const bool is_meant =
      over > -kNearly && (over < own.size().x || std::abs(feet.x - gap) < own.size().x);
  return is_meant ? std::optional(gap) : std::nullopt;
}

bool WordCraft::Draws(const LetterBehaviour& letter) const {
  return near_.way != 0 &&
         std::ranges::find(near_.letters, letter.letterScript) != near_.letters.end();
}

int WordCraft::Incomplete::SideOf(vec2 feet) const {
  if (side < 0 && place.min.x > feet.x) return 1;
  return side > 0 && place.max.x < feet.x ? -1 : 0;
}

// Those that he could push it to come first.
WordCraft::Incomplete WordCraft::WhatLacks(const std::string& row, vec2 feet) {
  Incomplete beyond;
  for (const Ref<Letter>& one : segmentLetters) {
    if (!one || !one->carved()) continue;
    std::optional<int> word = WordOf(*one);
    std::string said;
    Incomplete found;
    for (const Ref<Letter>& letter : word ? horizontalWordsLetters[*word] : Letters{one}) {
      if (!letter || !letter->carved()) continue;
      const Bounds own = letter->TriggerBounds();
      found.place.Include(own.min);
      found.place.Include(own.max);
      said += letter->thisLetter;
    }
    float hands = feet.y + kHands;
    if (hands < found.place.min.y || hands > found.place.max.y) continue;
    if (found.place.min.x > feet.x + kBesideHim || found.place.max.x < feet.x - kBesideHim)
      continue;
    for (int side : {-1, 1}) {
      found.side = side;
      if (!CanComplete(row, said, side)) continue;
      if (found.SideOf(feet) != 0) return found;
      if (beyond.side == 0) beyond = found;
    }
  }
  return beyond;
}
