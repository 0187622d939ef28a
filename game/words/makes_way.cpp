#include <algorithm>

#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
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

// What he has brought beside a letter in a block of type is set in that from now on, and looks it.
void WidenBlock(const Letter& carved, const Letter& loose) {
  constexpr float kEdge = 0.09f;
  Ref<Object> block = carved.masterTransform->object().Child("letter_sprite/block");
  if (!block || !block->active() || loose.carved()) return;
  vec2 middle(block->transform().position()), half(block->transform().local_scale() * 0.5f);
  Bounds whole{middle - half, middle + half};
  Bounds letter = loose.letterBehaviour->object().Get<Collider>()->bounds();
  whole.Include({letter.min.x - kEdge, middle.y});
  whole.Include({letter.max.x + kEdge, middle.y});
  block->transform().SetPosition(whole.center());
  block->transform().SetLocalScale(whole.size());
}

// On a thing that leads on behind its own word: the word then belongs to the scenery, and whoever
// has spelled it walks by before it.
class MakesWay : public Component {
 public:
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
    auto is_free = [&] { return hands_are_empty() && !(word() && Carries(word()->letters)); };
    co_await Until(is_free);
    const WordCraft::Entry* entry = word();
    if (!entry) co_return;
    for (size_t i = 1; i < entry->letters.size(); ++i) {
      WidenBlock(*entry->letters[i], *entry->letters[i - 1]);
      WidenBlock(*entry->letters[i - 1], *entry->letters[i]);
    }
    for (const Ref<Letter>& letter : entry->letters) {
      LetterBehaviour& body = *letter->letterBehaviour;
      letter->settled = true;
      body.taken = true;
      body.ActivateWcCollider(false);
      body.Settle();
      body.object().SetLayer(World::ignoreCollisions);
    }
  }

  BOOST_DESCRIBE_CLASS(MakesWay, (Component), (MakeWay), (), ())
};

COMPONENTS(MakesWay);

}  // namespace
