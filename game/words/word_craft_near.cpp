// A word that he lets go nearly beside the carved letters that it lacks slips up to them: that was
// meant.
#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kNearly = 1.3f;   // units from where it belongs; farther away it was taken out
constexpr float kSlips = 3;       // a second
constexpr float kSameRow = 0.4f;  // units up or down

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
