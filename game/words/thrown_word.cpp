#include "game/words/thrown_word.h"

#include "engine/time/time.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/made_letter.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kSmall = 0.1f;  // of its size, in the mouth
constexpr float kNearlyGrown = 0.95f;
constexpr float kGrowth = 3.5f;       // share of what is left, a second
constexpr float kSlide = 4.2f;        // the same for its way to the side
constexpr float kSlidesAfter = 0.2f;  // seconds
constexpr float kFirstForce = 320;    // upwards: they fly one above the other,
constexpr float kLastForce = 430;     // and stay in the picture
constexpr float kHeavyO = 2.8f;       // times as much
constexpr float kBetween = 0.1f;      // two letters: a wider gap makes two words for the eye
constexpr float kFalls = 2;           // seconds, at most

bool IsThere(const Ref<LetterBehaviour>& letter) { return letter && !letter->letterDestroyed; }

// Half of a letter, and how far two of them lie apart.
float Half(const LetterBehaviour& body) {
  const Letter& letter = *body.letterScript;
  return letter.triggersHalfSize[0].x - letter.wcTriggers[0]->offset.x -
         WordCraft::letterWcTriggerSizeDiference;
}

// They are read once all have come down, or else RELIEF would be a LIE before it is whole.
Routine TakePart(Ref<LetterBehaviour> letter, std::vector<ThrownWord::Thrown> word) {
  auto falls = [](const ThrownWord::Thrown& thrown) {
    return IsThere(thrown.letter) && !thrown.letter->letterIsGrounded;
  };
  for (float left = kFalls; left > 0 && std::ranges::any_of(word, falls); left -= Time::delta())
    co_await NextFrame();
  if (IsThere(letter)) letter->letterScript->AddLetterToWC();
}

void FullyGrown(LetterBehaviour& letter, const std::vector<ThrownWord::Thrown>& word) {
  letter.transform().SetLocalScale(vec2(1));
  letter.EnableAnimator(true);
  letter.passable.LetGo(letter);
  letter.MakeDynamic();
  letter.ComeDownPastHim();
  letter.Run(TakePart(&letter, word));
}

float Distance(const LetterBehaviour& left, const LetterBehaviour& right) {
  return Half(left) + Half(right) + kBetween;
}

}  // namespace

void ThrownWord::Throw(const std::string& word, vec3 mouth, float push, float down_to) {
  GrowAtOnce();  // what is left of the word before
  down_to_ = down_to;
  push_ = push;
  time_ = 0;
  for (char character : word) {
    Ref<LetterBehaviour> letter = MakeLetter(character, mouth, false);
    if (!letter) continue;
    letter->GoToSpawnsor();
    letter->EnableAnimator(false);
    letter->transform().SetLocalScale(vec2(kSmall));
    letter->passable.By(*letter);
    float share = static_cast<float>(letters_.size()) / static_cast<float>(word.size());
    float force = Lerp(kFirstForce, kLastForce, share) * (character == 'o' ? kHeavyO : 1);
    letters_.push_back({letter, force, mouth.x});
  }
}

void ThrownWord::LayToTheRight(float first) {
  for (size_t i = 0; i < letters_.size(); ++i)
    letters_[i].x =
        i == 0 ? first : letters_[i - 1].x + Distance(*letters_[i - 1].letter, *letters_[i].letter);
}

void ThrownWord::LayToTheLeft(float last) {
  for (size_t i = letters_.size(); i-- > 0;)
    letters_[i].x =
        i == letters_.size() - 1
            ? last
            : letters_[i + 1].x - Distance(*letters_[i].letter, *letters_[i + 1].letter);
}

void ThrownWord::Move(float aside) {
  for (Thrown& thrown : letters_) thrown.x += aside;
}

// Nothing stops them before they are down: a roof would keep some of them.
void ThrownWord::Grow() {
  time_ += Time::kStep;
  bool all_down = true;
  for (Thrown& thrown : letters_) {
    if (!IsThere(thrown.letter) || thrown.down) continue;
    LetterBehaviour& letter = *thrown.letter;
    float size = Lerp(letter.transform().local_scale().x, 1, kGrowth * Time::kStep);
    letter.transform().SetLocalScale(vec2(size));
    if (time_ >= kSlidesAfter) {
      letter.MakeDynamic();
      float left = thrown.x - letter.transform().position().x;
      letter.transform().Translate({left * kSlide * Time::kStep, 0});
    }
    if (time_ < push_) letter.thisRigisbody2D->AddForce({0, thrown.force});
    thrown.down = size > kNearlyGrown && letter.transform().position().y <= down_to_;
    if (thrown.down) {
      // A quick one is still a little off, and the next would have to lie on top.
      letter.transform().SetPosition(vec2(thrown.x, letter.transform().position().y));
      FullyGrown(letter, letters_);
    } else {
      all_down = false;
    }
  }
  if (all_down) letters_.clear();
}

void ThrownWord::GrowAtOnce() {
  for (const Thrown& thrown : letters_)
    if (IsThere(thrown.letter) && !thrown.down) FullyGrown(*thrown.letter, letters_);
  letters_.clear();
}
