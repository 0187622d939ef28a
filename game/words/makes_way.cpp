#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kGetsUp = 6;  // units: so high above his letters he still pulls himself up

// On a thing that leads on behind its own word: the word then belongs to the scenery, and whoever
// has spelled it walks by before it.
class MakesWay : public Component {
 public:
  Ref<Transform> sill;  // of a way that lies higher: from far below, his letters still have to help

  void MakeWay() { Run(OnceHisHandsAreEmpty()); }  // called by a clip

 private:
  Routine OnceHisHandsAreEmpty() {
    auto hands_are_empty = [] {
      Ref<Hero> hero = World::myHeroController;
      return hero && !hero->pullLetter && !hero->letterLifted() && !Hero::heroIsScrambling;
    };
    co_await Until(hands_are_empty);
    const WordCraft::Entry* entry = WordCraft::EntryOf(object());
    if (!entry || entry->number() == -1) co_return;  // it has been taken apart
    if (sill && sill->position().y - entry->letters[0]->transform().position().y > kGetsUp)
      co_return;
    for (const Ref<Letter>& letter : entry->letters) {
      LetterBehaviour& body = *letter->letterBehaviour;
      body.taken = true;
      body.ActivateWcCollider(false);
      body.Settle();
      body.object().SetLayer(World::ignoreCollisions);
    }
  }

  BOOST_DESCRIBE_CLASS(MakesWay, (Component), (sill, MakeWay), (), ())
};

COMPONENTS(MakesWay);

}  // namespace
