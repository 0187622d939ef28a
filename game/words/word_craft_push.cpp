// Words that hold together: the hero pushes them like one thing, and they carry him.
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kPull = 10;            // share of the way, a second
constexpr float kSettles = 0.0001f;    // nearer than this a letter is in its place
constexpr float kCarriesAfter = 0.1f;  // seconds that the hero stands on a word
constexpr float kEdge = 0.2f;          // so much of a word's ends carries nobody
constexpr float kHeight = 4.2f;        // above a word: it stands firm before he lands

// He draws it by its end, away from the rest.
bool IsDrawn(const WordCraft::Letters& letters) {
  if (!World::hero) return false;
  const Letter &first = *letters.front(), &last = *letters.back();
  float hero = World::hero->transform().position().x;
  auto speed = [](const Letter& letter) {
    Ref<LetterBehaviour> body = letter.letterBehaviour;
    return body && body->thisRigisbody2D ? body->thisRigisbody2D->velocity.x : 0;
  };
  return (hero > last.masterTransform->position().x && speed(last) > 0) ||
         (hero < first.masterTransform->position().x && speed(first) < 0);
}

// A golden word that has to come along isn't torn by that.
bool Follows(const WordCraft::Letters& letters) {
  return Holds(Rule::word_travels) && letters.front()->goldenIndex != -1 && IsDrawn(letters);
}

// Whether nothing but the hero's push moves these letters, or his pull, if they follow that. Ground
// that is tagged "crush" lets a word fall apart; on "crush_ground" it holds, and carries nobody.
bool StandFreely(const WordCraft::Letters& letters, bool follows) {
  auto free = [](const Ref<Letter>& letter) {
    Ref<LetterBehaviour> body = letter->letterBehaviour;
    return !body || (body->letterIsGrounded && !body->taken && body->groundType != "crush" &&
                     body->object().parent() == &body->originalParent->object());
  };
  auto held = [follows](const Ref<Letter>& letter) {
    return (!follows && letter->masterTransform == World::letterBeingTouched) ||
           letter->masterTransform == World::letterLifted;
  };
  return std::all_of(letters.begin(), letters.end(), free) && !held(letters.front()) &&
         !held(letters.back());
}

bool IsMarked(const Letter& letter) {
  return letter.horizontalWCIndex != -1 || letter.horizontalWCToFarIndex != -1 ||
         letter.goldenIndex != -1 || letter.whiteBubbleIndex != -1;
}

bool CanCarry(const Letter& letter) {
  Ref<LetterBehaviour> body = letter.letterBehaviour;
  return body && IsMarked(letter) && !body->scaleLetter && body->groundType != "crush_ground";
}

// What only letters bump into is on the layer of their triggers.
bool HitsWall(const Letter& letter, int direction) {
  static std::vector<RayHit> ahead;
  const BoxCollider& trigger = *letter.wcTriggers[0];
  Physics::RayAll(letter.transform().position(), {direction, 0},
                  trigger.size.x / 2 - trigger.offset.x,
                  World::staticWCGround | Layers::Only(letter.object().layer()), ahead);
  return std::ranges::any_of(ahead, [](const RayHit& hit) { return !hit.collider->trigger; });
}

float MiddleOf(const WordCraft::Letters& letters) {
  float sum = 0;
  for (const Ref<Letter>& letter : letters) sum += letter->masterTransform->position().y;
  return sum / static_cast<float>(letters.size());
}

bool HeroIsOnTop(const WordCraft::Letters& letters) {
  float middle = MiddleOf(letters);
  const Letter &first = *letters.front(), &last = *letters.back();
  float left = first.masterTransform->position().x - first.triggersHalfSize[0].x + kEdge;
  float right = last.masterTransform->position().x + last.triggersHalfSize[0].x - kEdge;
  vec2 hero = World::hero->transform().position();
  return hero.x >= left && hero.x < right && hero.y >= middle && hero.y < middle + kHeight;
}

// Draws the letters after one another, until their triggers overlap as they should.
void PullTogether(const WordCraft::Letters& letters, bool toTheRight) {
  auto is_left_of = [](const Ref<Letter>& one, const Ref<Letter>& other) {
    return one->masterTransform->position().x < other->masterTransform->position().x;
  };
  // Crossing tubes have turned them round since they were read.
  if (!std::is_sorted(letters.begin(), letters.end(), is_left_of)) return;
  auto pull = [](const Letter& letter, float way) {
    if (std::abs(way) > kSettles)
      letter.masterTransform->Translate({way * Clamp01(kPull * Time::delta()), 0});
  };
  constexpr float kOverlap = WordCraft::allowedWordsLetterDistance;
  if (toTheRight) {
    for (size_t i = 1; i < letters.size(); ++i)
      pull(*letters[i],
           letters[i - 1]->TriggerBounds().max.x - kOverlap - letters[i]->TriggerBounds().min.x);
  } else {
    for (size_t i = letters.size() - 1; i > 0; --i)
      pull(*letters[i - 1],
           letters[i]->TriggerBounds().min.x + kOverlap - letters[i - 1]->TriggerBounds().max.x);
  }
}

}  // namespace

void WordCraft::HoldTogether(const Letters& letters) {
  if (held_count_ == held_together_.size()) held_together_.emplace_back();
  held_together_[held_count_++] = letters;
}

void WordCraft::KeepWordsTogether() {
  const Letters* below = nullptr;  // him: the upper one, where two lie on top of each other
  for (const Letters& letters : std::span(held_together_).first(held_count_)) {
    if (std::find(letters.begin(), letters.end(), nullptr) != letters.end() ||
        !StandFreely(letters, Follows(letters)) || World::playingIntro || !World::hero)
      continue;
    float hero = World::hero->transform().position().x;
    bool onTop = HeroIsOnTop(letters);
    bool before = onTop || hero < letters.front()->masterTransform->position().x;
    bool behind = onTop || hero > letters.back()->masterTransform->position().x;
    if (!before && !behind) continue;
    // Away from the hero, unless a wall stands there.
    bool toTheRight =
        (before && !HitsWall(*letters.back(), 1)) || (behind && HitsWall(*letters.front(), -1));
    PullTogether(letters, toTheRight);
    if (onTop && (!below || MiddleOf(letters) > MiddleOf(*below))) below = &letters;
  }
  CarryHimOn(below);
}

void WordCraft::DrawAlong(const Letters& letters) {
  if (usingScrambler || !IsDrawn(letters) || !StandFreely(letters, true)) return;
  PullTogether(letters, World::hero->transform().position().x <
                            letters.front()->masterTransform->position().x);
}

void WordCraft::CarryHimOn(const Letters* word) {
  static std::vector<Ref<LetterBehaviour>> firm;  // keeps its memory
  firm.clear();
  Ref<Letter> carrying = word ? word->front() : nullptr;
  if (std::exchange(carrying_, carrying) != carrying) carries_since_ = Time::now();
  if (carrying && Time::now() - carries_since_ >= kCarriesAfter && !Holds(Rule::heavy_words))
    for (const Ref<Letter>& letter : *word) {
      if (!CanCarry(*letter)) continue;
      LetterBehaviour& body = *firm.emplace_back(letter->letterBehaviour);
      // It closes the gaps between the letters, and must not stand out at the word's ends.
      bool inside = letter != word->front() && letter != word->back();
      body.ActivateWcCollider(inside || body.activateWcCollider);
    }
  StandFirm(firm);
}

// Those that carry him no more are let go, whatever their word has become.
void WordCraft::StandFirm(std::vector<Ref<LetterBehaviour>>& letters) {
  for (const Ref<LetterBehaviour>& letter : firm_) {
    if (!letter || std::ranges::find(letters, letter) != letters.end()) continue;
    if (letter->taken && !letter->letterDestroyed) {  // by a press: he stands there all the same
      letters.push_back(letter);
      continue;
    }
    letter->still.LetGo(*this);
    letter->Settle();
    letter->ActivateWcCollider(false);
  }
  for (const Ref<LetterBehaviour>& letter : letters) {
    letter->still.By(*this);
    letter->Settle();
  }
  std::swap(firm_, letters);
}

void WordCraft::BrakePushedWord() {
  Ref<Transform> touched = World::letterBeingTouched;
  Ref<Object> owner = touched ? touched->object().parent() : nullptr;
  if (Ref<Letter> letter = owner ? owner->GetBelow<Letter>() : nullptr) BrakeWord(*letter, 0);
}

void WordCraft::BrakeWord(const Letter& letter, float speed) {
  std::optional<int> word = WordOf(letter);
  if (!word) return;
  float most = std::abs(speed);
  for (const Ref<Letter>& other : horizontalWordsLetters[*word])
    if (other && other->letterBehaviour && other->letterBehaviour->thisRigisbody2D) {
      float& along = other->letterBehaviour->thisRigisbody2D->velocity.x;
      along = std::clamp(along, -most, most);
    }
}
