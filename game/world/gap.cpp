#include "game/world/gap.h"

#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

COMPONENTS(Gap);

namespace {
constexpr float kPull = 10;         // of the way that is left, in a second
constexpr float kGives = 0.5f;      // units: drawn out further, it slips from his hand
constexpr float kWordStays = 1.4f;  // seconds that the whole word shines
constexpr float kBeside = 1;        // units up or down
constexpr float kHigh = 3;          // units: above that he stands on something else
constexpr float kMakesWay = 8;      // units a second,
constexpr float kApart = 0.8f;      // until it is no part of the word

const Register<TriggerKind> kind{{"parent_letter", {.begin = Bring<Gap>}}};
}  // namespace

void Gap::Start() {
  Trigger::Start();
  word_ = object().Get<CarvedWord>();
  if (!word_ || word_->word.missing.empty())
    return Log::Error(object().path(),
                      " waits for a letter: it needs a CarvedWord that lacks one, "
                      "such as \"g[low]\"");
  wordCraftLetters = word_->letters;
  if (shines_) Run(ShineFromTheStart());
}
Routine Gap::ShineFromTheStart() {
  co_await EndOfFrame();
  ActivateWordCraft(false);
}

void Gap::ActivateWordCraft(bool playWordCraftSound) {
  Ref<WordCraft> engine = WordCraft::Instance();
  if (!engine) return;
  WordCraft::Letters letters;
  for (const Ref<Letter>& letter : wordCraftLetters)
    if (letter) letters.push_back(letter);
  WordCraft::DefineSpecialLetterWordCraftIndex(letters, WordCraft::specialWcIndex, false);
  engine->AnimateLetters(letters, "activate", 0, false);
  if (playWordCraftSound) engine->PlayWordCraftSound("light", transform().position());
}

void Gap::ResetWordCraftLetters() {
  for (const Ref<Letter>& letter : wordCraftLetters) {
    if (!letter) continue;
    letter->horizontalWCIndex = -1;
    if (letter->animator) letter->animator->SetBool("activate", false);
  }
}

// ---- the letter that it lacks

Ref<LetterBehaviour> Gap::LetterIn(const Collider& other) {
  Ref<LetterBehaviour> letter = other.object().Get<LetterBehaviour>();
  return letter && !letter->taken ? letter : nullptr;
}

bool Gap::IsMissing(const LetterBehaviour& letter) const {
  return word_ && letter.letterScript && letter.letterScript->thisLetter == word_->word.missing;
}

void Gap::TriggerEnter(Collider& other) {
  Ref<LetterBehaviour> letter = LetterIn(other);
  if (!triggerActive || !letter || taken_ || !IsMissing(*letter)) return;
  TakeIn(letter, kHurried);
  if (!shinesOn) CallIn(kWordStays, &Gap::ResetWordCraftLetters);
  if (animator) animator->SetTrigger("activate");  // the word itself may be enough
}

void Gap::TakeIn(Ref<LetterBehaviour> letter, float speed) {
  taken_ = letter;
  pull_speed_ = speed;
  was_there_ = false;
  letter->still.By(*word_->gap);
  word_->MakeRoom(*letter);
  letter->ParentTo(word_->gap);
  for (const Ref<Letter>& other : WordCraft::segmentLetters)
    if (other && other->letterBehaviour) Run(MakeWay(other->letterBehaviour));
  if (Ref<WordCraft> engine = WordCraft::Instance()) engine->AddToCreatedWords(word_->word.whole());
  wordCraftLetters.at(word_->gap_slot()) = letter->letterScript;
  ResetWordCraftLetters();
  ActivateWordCraft(true);
  if (animator) animator->SetBool("whole", true);
}

float Gap::RoomBeside(const LetterBehaviour& other) const {
  vec2 by = glm::abs(vec2(other.transform().position() - word_->gap->position()));
  return by.y < kBeside ? by.x - other.halfscale.x - taken_->halfscale.x : kApart;
}

// What lies in the place of the missing letter would be pressed into the ground by it.
Routine Gap::MakeWay(Ref<LetterBehaviour> other) {
  constexpr float kAtMost = 1;  // seconds: a wall may stand there
  if (other->taken || other == taken_ || RoomBeside(*other) >= 0) co_return;
  const float side = word_->word.missing_first ? -kMakesWay : kMakesWay;
  for (float time = 0; time < kAtMost; time += Time::delta()) {
    if (!other || !taken_ || other->letterGripped || other->letterLifted) co_return;
    if (RoomBeside(*other) >= kApart) co_return;
    other->transform().Translate({side * Time::delta(), 0});
    co_await NextFrame();
  }
}

void Gap::LetOut() {
  Ref<LetterBehaviour> letter = std::exchange(taken_, nullptr);
  if (animator) animator->SetBool("whole", false);
  ResetWordCraftLetters();
  wordCraftLetters.at(word_->gap_slot()) = nullptr;
  if (shines_) ActivateWordCraft(true);
  if (letter) letter->LetGo(*word_->gap);
}

// It glides in under the hands of who pushes it, waits for who draws it there, and is let go when
// he has lifted it away.
void Gap::Frame() {
  if (!taken_) return ClearWord();
  if (taken_->letterLifted || taken_->letterDestroyed) return LetOut();
  if (ObjectIsBetween()) return;
  Transform& place = taken_->transform();
  bool is_there = std::abs(place.position().x - word_->gap->position().x) < kGives;
  was_there_ = was_there_ || is_there;
  bool held = World::letterBeingTouched == Ref<Transform>(place);
  const float way = word_->gap->position().x - place.position().x;
  const bool draws =
      World::hero && (World::hero->transform().position().x - place.position().x) * way > 0;
  if (held && (is_there || (!was_there_ && draws))) return;
  float t = Time::delta() * kPull * pull_speed_;
  place.SetPosition(Lerp(place.position(), word_->gap->position(), t));
  place.SetAngle(Lerp(std::remainder(place.angle(), 360.0f), 0, t));
}

// Letters pass through what is carved, so he may lay one down in the midst of it, where neither can
// be read. In the half beside the gap, the missing one was meant for that.
void Gap::ClearWord() {
  if (!word_ || !word_->gap) return;
  const vec2 gap(word_->gap->position() - transform().position());
  for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
    Ref<LetterBehaviour> body = letter ? letter->letterBehaviour : nullptr;
    if (!body || letter->carved() || body->taken || !body->letterIsGrounded ||
        body->letterGripped || body->letterLifted)
      continue;
    const vec2 lies(body->transform().position() - transform().position());
    if (std::abs(lies.y - gap.y) >= kBeside || std::abs(lies.x) >= std::abs(gap.x)) continue;
    if (IsMissing(*body) && lies.x * gap.x > 0)
      return TriggerEnter(*body->object().Get<Collider>());
    const float side = lies.x < 0 ? -1.0f : 1.0f;
    if (World::letterBeingTouched == Ref<Transform>(body->transform()) ||
        HeIsInItsWay(*body, side, std::abs(gap.x)))
      continue;
    body->ComeDownPastHim();
    body->transform().Translate({side * kMakesWay * Time::delta(), 0});
  }
}

// It waits for him: who has just laid it down before his feet wants to find it there.
bool Gap::HeIsInItsWay(const LetterBehaviour& letter, float side, float end) const {
  if (!World::hero) return false;
  const vec2 him(World::hero->transform().position());
  const float ahead = (him.x - letter.transform().position().x) * side;
  const float beyond_end = (him.x - transform().position().x) * side - end;
  return std::abs(him.y - transform().position().y) < kHigh && ahead > 0 &&
         beyond_end < letter.halfscale.x + kApart;
}

bool Gap::ObjectIsBetween() const {
  return rayLength > 0 && Physics::Ray(transform().position(), {1, 0}, rayLength, objectMask);
}
