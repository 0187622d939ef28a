#include "engine/physics/collider.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"

namespace {

// Lets a letter fall that was held up to now, when something comes into its trigger.
class LetterActivation : public Component {
 public:
  Ref<Transform> myLetter;  // the letter object

  void TriggerEnter(Collider&) override {
    Ref<Transform> body = myLetter->object().Get<LetterChilds>()->masterLetter;
    body->object().Get<LetterBehaviour>()->MakeDynamic();
    if (Ref<Body> own = object().Get<Body>()) Destroy(own);
  }

 private:
  BOOST_DESCRIBE_CLASS(LetterActivation, (Component), (myLetter), (), ())
};

COMPONENTS(LetterActivation);

}  // namespace
