#include "game/words/other_word.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/animation/controller.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/words/letter.h"
#include "game/words/word_craft.h"

COMPONENTS(OtherWord);

namespace {
constexpr float kSettles = 0.7f;  // seconds: letters on their way say many things,
constexpr float kForgets = 0.5f;  // and still shine for the word that they said before
constexpr float kBroken = 0.7f;   // so long unheard, it isn't there any more
}  // namespace

void OtherWord::Start() { WordCraft::Instance()->mWordFoundDelegate.Add(this, &OtherWord::HearOf); }

// At every check, for as long as the word stands.
void OtherWord::HearOf(const std::string& word, bool) {
  if (awaited.find(word) != awaited.npos) return;
  Standing& standing = standing_[word];
  double now = Time::now();
  if (now - standing.heard > kBroken) standing = {.since = now};
  standing.heard = now;
  const double stands = now - standing.since;
  if (stands >= kForgets && !standing.answered)
    standing.answered = Answer(word, stands >= kSettles);
}

void OtherWord::HearBoard(const std::string& row) {
  if (hearsBoard) standing_[row] = {Time::now(), Time::now(), Answer(row, true)};
}

// Says whether that is done: what has driven or shone for a moment needs no other answer.
bool OtherWord::Answer(const std::string& word, bool settled) const {
  auto shows = [this](const Ref<Letter>& letter) {
    return letter->is_in_shown_word() && !(hearsFar && letter->horizontalWCToFarIndex != -1);
  };
  for (int i = 0; WordCraft::DoesIndexStillExist(i); ++i) {
    if (WordCraft::horizontalWordCrafts[i] != word || !Hears(i)) continue;
    if (std::ranges::any_of(WordCraft::horizontalWordsLetters[i], shows)) return true;
    if (settled) Reply(i);
    return settled;
  }
  return false;
}

bool OtherWord::Hears(int word) const {
  return WordCraft::IsInReach(object(), WordCraft::WordCenter(word));
}

void OtherWord::Reply(int word) const {
  Animator& animator = *object().Get<Animator>();
  std::string own = "answer_" + WordCraft::horizontalWordCrafts[word];
  bool has_own = animator.controller && animator.controller->ParameterNamed(own) >= 0;
  animator.SetTrigger(has_own ? own : "answer");
}

void OtherWord::Check(Proof& proof) {
  proof.ExpectParameter(object().Get<Animator>(), "answer", "Animator");
}
