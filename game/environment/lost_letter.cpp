// Shows what a danger does, before he can meet it: once he has come by, a letter falls into it that
// nobody needs.
//
//   {"template": "lost_letter", "position": [9, 0], "reset": false, "LostLetter": {"letter": "n",
//   "from": [24, 12]}}
#include "engine/object/object.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/words/made_letter.h"

namespace {

constexpr float kLooksUp = 1.2f;  // seconds until he has seen where he is

class LostLetter : public Component {
 public:
  std::string letter;
  Ref<Transform> from;

  void TriggerEnter(Collider& who) override {
    if (who.object().tag() == "Player" && !std::exchange(seen_, true)) Run(LetFall());
  }

  void Check(Proof& proof) override {
    proof.Expect(letter.size() == 1, "letter", "one letter");
    proof.Expect(bool(from), "from", "a place above the danger");
  }

 private:
  Routine LetFall() {
    co_await Seconds(kLooksUp);
    MakeLetter(letter[0], from->position(), true);
  }

  bool seen_ = false;

  BOOST_DESCRIBE_CLASS(LostLetter, (Component), (letter, from), (), ())
};

COMPONENTS(LostLetter);

}  // namespace
