// On a wall that waits for bullets: a RAM that is pushed against it makes it sway, so he sees that
// he is right, and not strong enough.
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/words/letter.h"
#include "game/words/word_craft.h"

namespace {

class Rammed : public Component {
 public:
  Ref<Animator> wall;  // is told "rammed"

  void TriggerEnter(Collider& other) override {
    Ref<Letter> letter = other.object().Get<Letter>();
    std::optional<int> word = letter ? WordCraft::WordOf(*letter) : std::nullopt;
    if (word && WordCraft::horizontalWordCrafts[*word] == "ram") wall->SetTrigger("rammed");
  }
  void Check(Proof& proof) override { proof.ExpectParameter(wall, "rammed", "wall"); }

 private:
  BOOST_DESCRIBE_CLASS(Rammed, (Component), (wall), (), ())
};

COMPONENTS(Rammed);

}  // namespace
