#include "engine/object/object.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

// Letters that a thing has taken in are free again when its clip is over.
class ResetAnimationContainer : public Component {
 public:
  void ResetLetters() {
    for (const Ref<LetterBehaviour>& letter : object().GetAllBelow<LetterBehaviour>()) {
      World::GiveToSegment(letter->originalParent->object());
      letter->LetGo(*WordCraft::Instance());
      letter->letterIsInAnimationContainer = false;
      letter->AsignOriginalGravityScale();
      WordCraft::ResetLetter(*letter->letterScript, "activate");
    }
  }

 private:
  BOOST_DESCRIBE_CLASS(ResetAnimationContainer, (Component), (ResetLetters), (), ())
};

COMPONENTS(ResetAnimationContainer);

}  // namespace
