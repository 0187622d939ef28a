// Carved letters that lack some. A word that he lets go nearly beside them slips up to them: that
// was meant. The board lays it down between him and them.
#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kNearly = 1.3f;   // units from where it belongs; farther away it was taken out
constexpr float kSlips = 3;       // a second
constexpr float kSameRow = 0.4f;  // units up or down
constexpr float kBesideHim = 12;  // so near to him the board thinks of them
constexpr float kHands = 0.8f;    // above his feet

bool Rests(const Ref<Letter>& letter) {
  Ref<LetterBehaviour> body = letter ? letter->letterBehaviour : nullptr;
  return body && !letter->carved() && body->letterIsGrounded && !body->taken && !body->letterLifted;
}

}  // namespace

void WordCraft::FindNearWord() {
  near_ = {.touched = near_.touched};
  for (size_t i = 0; i < horizontalWordCrafts.size(); ++i) {
    const Letters& letters = horizontalWordsLetters[i];
    auto he_let_go = [this](const Ref<Letter>& letter) {
      return letter && near_.touched && letter->masterTransform == near_.touched;
    };
    if (letters.size() < 2 || std::ranges::none_of(letters, he_let_go) ||
        !std::ranges::all_of(letters, Rests))
      continue;
    for (const Ref<Letter>& carved : segmentLetters) {
      if (!carved->carved()) continue;
      std::optional<int> word = WordOf(*carved);
      const Letters beside = word ? horizontalWordsLetters[*word] : Letters{carved};
      const std::string said = word ? horizontalWordCrafts[*word] : carved->thisLetter;
      const Bounds own = letters.front()->TriggerBounds(), end = letters.back()->TriggerBounds();
      if (std::abs(own.center().y - carved->TriggerBounds().center().y) > kSameRow) continue;
      float right = carved->TriggerBounds().min.x + allowedWordsLetterDistance - end.max.x;
      float left = carved->TriggerBounds().max.x - allowedWordsLetterDistance - own.min.x;
      bool before = carved == beside.front() && right > 0 && right < kNearly &&
                    DrivesAThing(horizontalWordCrafts[i] + said);
      bool behind = carved == beside.back() && left < 0 && left > -kNearly &&
                    DrivesAThing(said + horizontalWordCrafts[i]);
      if (before || behind) near_ = {near_.touched, letters, before ? right : left};
    }
  }
}

void WordCraft::DrawNearWord() {
  if (World::letterBeingTouched) near_.touched = World::letterBeingTouched;
  if (near_.way == 0 || World::letterBeingTouched) return;
  float way = near_.way - MoveTowards(near_.way, 0, kSlips * Time::delta());
  near_.way -= way;
  for (const Ref<Letter>& letter : near_.letters)
    if (letter) letter->masterTransform->Translate({way, 0});
}

int WordCraft::SideOfWhatLacks(const std::string& row, vec2 feet) {
  for (const Ref<Letter>& one : segmentLetters) {
    if (!one || !one->carved()) continue;
    std::optional<int> word = WordOf(*one);
    std::string said;
    Bounds place = Bounds::Empty();
    for (const Ref<Letter>& letter : word ? horizontalWordsLetters[*word] : Letters{one}) {
      if (!letter || !letter->carved()) continue;
      const Bounds own = letter->TriggerBounds();
      place.Include(own.min);
      place.Include(own.max);
      said += letter->thisLetter;
    }
    float hands = feet.y + kHands;
    if (hands < place.min.y || hands > place.max.y) continue;
    bool right = place.min.x > feet.x && place.min.x < feet.x + kBesideHim;
    bool left = place.max.x < feet.x && place.max.x > feet.x - kBesideHim;
    for (size_t i = 0; i < row.size(); ++i) {
      if (right && DrivesAThing(row.substr(i) + said)) return 1;
      if (left && DrivesAThing(said + row.substr(0, i + 1))) return -1;
    }
  }
  return 0;
}
