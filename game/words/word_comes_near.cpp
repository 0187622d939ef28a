#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "game/words/word_craft.h"

namespace {

// Lets a thing answer its word before that is in reach: its animator is told as "far" how many
// units away the word stands, 1000 while there is none.
class WordComesNear : public Component {
 public:
  void Frame() override {
    const WordCraft::Entry* entry = WordCraft::EntryOf(object());
    int word = entry ? entry->number() : -1;
    object().Get<Animator>()->SetFloat(
        "far",
        word < 0 ? 1000 : glm::distance(WordCraft::WordCenter(word), transform().position()));
  }
  void Check(Proof& proof) override {
    proof.ExpectParameter(object().Get<Animator>(), "far", "Animator");
  }

 private:
  BOOST_DESCRIBE_CLASS(WordComesNear, (Component), (), (), ())
};

COMPONENTS(WordComesNear);

}  // namespace
