#include "engine/physics/collider.h"
#include "game/foundation/intervall.h"
#include "game/words/letter_behaviour.h"

namespace {

// Who comes here can't reach the letters in its Intervall any more: they are lost, and come back.
class Recall : public Component {
 public:
  void TriggerEnter(Collider&) override { CallBack(); }
  void TriggerExit(Collider&) override { CallBack(); }  // by now all has come to rest

 private:
  static constexpr float kReturnAfter = 2;  // seconds

  void CallBack() {
    const Intervall& lost = *object().Get<Intervall>();
    for (const Ref<LetterBehaviour>& letter : FindAll<LetterBehaviour>())
      if (!letter->letterDestroyed && !letter->absoluteFixed &&
          lost.Contains(letter->transform().position()))
        letter->DestroyLetter(kReturnAfter, "destroy");
  }

  BOOST_DESCRIBE_CLASS(Recall, (Component), (), (), ())
};

COMPONENTS(Recall);

}  // namespace
