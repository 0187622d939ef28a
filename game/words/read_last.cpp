#include <algorithm>

#include "engine/resources/proof.h"
#include "game/words/letter.h"
#include "game/words/word_craft.h"
#include "game/world/thing.h"

namespace {

// On a carved letter that others are pushed past: it is read once one of them lies beside the end
// of its gap. Until then their own word stays whole, and shines.
//
//   {"template": "carved/c", "position": [71.6, -5], "ReadLast": {"end": "clover-r"}}
class ReadLast : public Component {
 public:
  ThingRef end;  // a letter to the right

  void Frame() override {
    Ref<Letter> own = object().GetBelow<Letter>(), last = end.In<Letter>(*this);
    if (own && last && own->is_set_up() && last->is_set_up()) own->settled = !IsReached(*last);
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(end.In<Letter>(*this)), "end", "the name of a letter of its segment");
  }

 private:
  static bool IsReached(const Letter& last) {
    return std::ranges::any_of(WordCraft::segmentLetters, [&last](const Ref<Letter>& letter) {
      return letter && letter->is_set_up() &&
             letter->transform().position().x < last.transform().position().x &&
             letter->TriggerBounds().Overlaps(last.TriggerBounds());
    });
  }

  BOOST_DESCRIBE_CLASS(ReadLast, (Component), (end), (), ())
};

COMPONENTS(ReadLast);

}  // namespace
