#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr double kSettles = 0.7;  // seconds: letters on their way say many things

// Where a machine shows what it made of his letters: those that say nothing there shake their
// heads, once.
//
//   {"layer": "zone", "BoxCollider": {"trigger": true, "size": [13, 3]}, "SaysNothing": {}}
class SaysNothing : public Component {
 public:
  void Frame() override {
    const std::optional<int> row = RowHere();
    const std::string says = row ? WordCraft::horizontalWordCrafts[*row] : "";
    if (says != std::exchange(says_, says)) since_ = Time::now(), told_ = false;
    if (says.empty() || told_ || Time::now() - since_ < kSettles) return;
    told_ = true;
    const WordCraft::Letters& letters = WordCraft::horizontalWordsLetters[*row];
    if (letters.front()->is_in_known_word()) return;
    for (const Ref<Letter>& letter : letters)
      if (letter->animator) letter->animator->SetTrigger("refuses");
    WordCraft::Instance()->PlayWordCraftSound("fail", WordCraft::WordCenter(*row));
  }

 private:
  std::optional<int> RowHere() const {
    const Bounds place = object().Get<Collider>()->bounds();
    auto lies_here = [&place](const Ref<Letter>& letter) {
      return letter && !letter->carved() && letter->letterBehaviour->letterIsGrounded &&
             place.Contains(vec2(letter->masterTransform->position()));
    };
    for (int i = 0; WordCraft::DoesIndexStillExist(i); ++i)
      if (std::ranges::all_of(WordCraft::horizontalWordsLetters[i], lies_here)) return i;
    return std::nullopt;
  }

  std::string says_;
  double since_ = 0;
  bool told_ = false;

  BOOST_DESCRIBE_CLASS(SaysNothing, (Component), (), (), ())
};

COMPONENTS(SaysNothing);

}  // namespace
