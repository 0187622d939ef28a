// Beside a carved word: a letter comes that it doesn't lack, and yet something answers. It may lie
// there, fly by, or be held up to it.
//
//   {"template": "carved_word", "CarvedWord": {"word": "d[rain]"},
//    "OtherLetter": {"letter": "t", "answer": "train"}}
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/world/thing.h"

namespace {

class OtherLetter : public Component {
 public:
  std::string letter;
  ThingRef answer;  // its animator is told "answer"

  void TriggerStay(Collider& other) override { Read(other.object().Get<LetterBehaviour>()); }
  void TriggerExit(Collider&) override { heard_ = false; }

  void Frame() override {
    if (!object().Get<CarvedWord>()) return;
    auto held = LetterBehaviour::HeldUpInto(object().Get<Collider>()->bounds());
    if (held) Read(held);
    else if (held_up_) heard_ = false;
    held_up_ = bool(held);
  }

  void Check(Proof& proof) override {
    proof.Expect(letter.size() == 1, "letter", "one letter, found \"" + letter + "\"");
    Ref<Object> there = answer.In(*this);
    if (proof.Expect(bool(there), "answer", "the name of something in its segment"))
      proof.ExpectParameter(there->Get<Animator>(), "answer", "answer");
  }

 private:
  // It has to be up there, in line with the word: one that lies below may touch the place.
  void Read(Ref<LetterBehaviour> comes) {
    if (heard_ || !comes || !comes->letterScript || comes->letterScript->thisLetter != letter)
      return;
    heard_ = comes->transform().position().y > object().Get<Collider>()->bounds().min.y;
    if (!heard_) return;
    if (Ref<Object> there = answer.In(*this)) there->Get<Animator>()->SetTrigger("answer");
  }

  bool heard_ = false, held_up_ = false;

  BOOST_DESCRIBE_CLASS(OtherLetter, (Component), (letter, answer), (), ())
};

COMPONENTS(OtherLetter);

}  // namespace
