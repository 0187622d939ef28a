#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/world/thing.h"

namespace {

constexpr float kNods = 1.6f;                      // seconds
constexpr float kTwice = 2 * 2 * 3.1416f / kNods;  // radians a second: it nods twice in them
constexpr float kDegrees = 20;

// Behind a carved word that lacks its first letter: whoever brings one too far is shown by its last
// letter where he has to go, for as long as the thing that waits for the word hasn't heard it.
//
//   {"layer": "word", "BoxCollider": {"trigger": true}, "Nod": {"word": "ope", "thing": "tails",
//   "waits": "asking"}}
class Nod : public Component {
 public:
  ThingRef word, thing;
  std::string waits;  // the state of that thing until then

  void TriggerEnter(Collider& other) override {
    Ref<LetterBehaviour> comes = other.object().Get<LetterBehaviour>();
    if (comes && !comes->taken && Waits()) left_ = kNods;
  }

  // Its letters have clips of their own, which don't know of it.
  void Late() override {
    if (left_ <= 0) return;
    left_ = std::max(left_ - Time::delta(), 0.0f);
    Ref<Object> there = word.In(*this);
    if (!there) return;
    float lean = kDegrees * std::max(std::sin(kTwice * (kNods - left_)), 0.0f);
    there->Get<CarvedWord>()
        ->letters.back()
        ->masterTransform->object()
        .Child("letter_sprite")
        ->transform()
        .SetLocalAngle(lean);
  }

  void Check(Proof& proof) override {
    Ref<Object> there = word.In(*this);
    proof.Expect(there && there->Get<CarvedWord>(), "word",
                 "the name of a carved word of its segment");
    Ref<Object> asks = thing.In(*this);
    if (proof.Expect(bool(asks), "thing", "the name of what waits for that word"))
      proof.ExpectState(asks->Get<Animator>(), waits, "waits");
  }

 private:
  bool Waits() const {
    Ref<Object> there = thing.In(*this);
    return there && there->Get<Animator>()->state() == waits;
  }

  float left_ = 0;

  BOOST_DESCRIBE_CLASS(Nod, (Component), (word, thing, waits), (), ())
};

COMPONENTS(Nod);

}  // namespace
