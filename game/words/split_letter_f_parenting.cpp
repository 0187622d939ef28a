/*
 * Looks only among the direct children of the current segment, and stops at the first split letter
 * whose trigger letter reads "f".
 */
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_links.h"
#include "game/world/world_triggers.h"

namespace {

// Hides the segment's letter "f" below another object.
class SplitLetterFParenting : public Component {
 public:
  Ref<Transform> tempParent;

  void ParentLetterF() {  // for a clip
    if (!World::segment) return;
    for (Ref<Object> thing : World::segment->object().children()) {
      Ref<LetterChilds> halves = thing->Get<LetterChilds>();
      if (!halves || halves->triggerLetter->object().Get<Letter>()->thisLetter != "f") continue;
      // The return below ends the loop as well, so it doesn't walk on over children that this move
      // changes.
      thing->SetParent(tempParent->object());
      return thing->SetActive(false);
    }
  }

 private:
  BOOST_DESCRIBE_CLASS(SplitLetterFParenting, (Component), (tempParent, ParentLetterF), (), ())
};

COMPONENTS(SplitLetterFParenting);

}  // namespace
