#include "engine/resources/proof.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

// On a thing that drives off at its word: whatever letter he laid there goes with it, or the word
// would lose it. Its clip says when.
class TakesWordAlong : public Component {
 public:
  Ref<Transform> vehicle;

  void TakeWordAlong() {
    const WordCraft::Entry* word = WordCraft::EntryOf(object());
    if (!word || word->number() < 0) return;
    for (const Ref<Letter>& letter : WordCraft::horizontalWordsLetters.at(word->number()))
      if (letter && !letter->carved()) letter->letterBehaviour->ParentTo(vehicle);
  }

  void Check(Proof& proof) override { proof.Expect(bool(vehicle), "vehicle", "what drives off"); }

 private:
  BOOST_DESCRIBE_CLASS(TakesWordAlong, (Component), (vehicle, TakeWordAlong), (), ())
};

COMPONENTS(TakesWordAlong);

}  // namespace
