#include <algorithm>

#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kOnTop = 1.85f;  // units above its middle: whatever stands on a letter is there

// A letter that lies on the word, or he himself, would fall into it.
bool Carries(const std::vector<Ref<Letter>>& word) {
  vec2 from = vec2(word.front()->transform().position()) + vec2(0, kOnTop);
  float length = word.back()->transform().position().x - from.x;
  return std::ranges::any_of(Physics::RayAll(from, {1, 0}, length), [&word](const RayHit& hit) {
    if (Ref<Hero> hero = World::myHeroController; hero && hit.collider == hero->bodyCollider)
      return true;
    Ref<LetterBehaviour> letter = hit.collider->object().Get<LetterBehaviour>();
    return letter && std::ranges::find(word, letter->letterScript) == word.end();
  });
}

// Behind the land, where it dissolves in what lies below that.
void GoBehindFloor(const Object& letter) {
  constexpr int kBehindHaze = 40;
  for (const Ref<SpriteRenderer>& part : letter.GetAllBelow<SpriteRenderer>(Include::Everything)) {
    part->sortingLayer = SortingLayer("Asstes_behind_floor");
    part->order -= kBehindHaze;
  }
}

// On a thing that leads on behind its own word: the word then belongs to the scenery, and whoever
// has spelled it walks by before it.
class MakesWay : public Component {
 public:
  float sinks = 0;  // so many units, for a word that is to be gone

  void MakeWay() { Run(OnceHisHandsAreEmpty()); }  // called by a clip

 private:
  Routine OnceHisHandsAreEmpty() {
    auto hands_are_empty = [] {
      Ref<Hero> hero = World::myHeroController;
      return hero && !hero->pullLetter && !hero->letterLifted() && !Hero::heroIsScrambling;
    };
    auto word = [this]() -> const WordCraft::Entry* {
      const WordCraft::Entry* entry = WordCraft::EntryOf(object());
      return entry && entry->number() != -1 ? entry : nullptr;  // or it has been taken apart
    };
    // What a sinking word has done stays, so he may take it apart: it sinks once it is whole again.
    auto is_free = [&] {
      return hands_are_empty() && (word() ? !Carries(word()->letters) : sinks == 0);
    };
    co_await Until(is_free);
    const WordCraft::Entry* entry = word();
    if (!entry) co_return;
    const std::vector<Ref<Letter>> letters = entry->letters;
    for (const Ref<Letter>& letter : letters) {
      LetterBehaviour& body = *letter->letterBehaviour;
      letter->settled = true;
      body.taken = true;
      body.ActivateWcCollider(false);
      body.Settle();
      body.object().SetLayer(World::ignoreCollisions);
    }
    if (sinks > 0) Run(Sink(letters));
  }

  Routine Sink(std::vector<Ref<Letter>> letters) {
    constexpr float kSpeed = 1.5f, kSpeedsUp = 1;  // units a second, and how much faster in each
    for (const Ref<Letter>& letter : letters) {
      letter->letterBehaviour->Take(*this);
      GoBehindFloor(letter->letterBehaviour->object());
    }
    float speed = 0;
    for (float sunk = 0; sunk < sinks; co_await NextFrame()) {
      speed = std::min(speed + kSpeedsUp * Time::delta(), kSpeed);
      sunk += speed * Time::delta();
      for (const Ref<Letter>& letter : letters)
        if (letter) letter->masterTransform->Translate({0, -speed * Time::delta()});
    }
  }

  BOOST_DESCRIBE_CLASS(MakesWay, (Component), (sinks, MakeWay), (), ())
};

COMPONENTS(MakesWay);

}  // namespace
