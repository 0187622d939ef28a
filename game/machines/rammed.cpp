// On a wall that waits for bullets: what breaks is the RAM that is pushed against it. Its letters
// crumple from its front to its end, and come back where they lay.
#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kNext = 0.18f;   // seconds from one letter to the next
constexpr float kComesBack = 2;  // seconds

class Rammed : public Component {
 public:
  Ref<Animator> wall;  // is told "rammed"

  // It may have been completed there, by a letter that never touches the wall.
  void TriggerStay(Collider& other) override {
    Ref<Letter> front = other.object().Get<Letter>();
    std::optional<int> word = front ? WordCraft::WordOf(*front) : std::nullopt;
    if (!word || WordCraft::horizontalWordCrafts[*word] != "ram") return;
    if (front->letterBehaviour->letterDestroyed) return;
    wall->SetTrigger("rammed");
    Crumple(WordCraft::horizontalWordsLetters[*word]);
  }
  void Check(Proof& proof) override { proof.ExpectParameter(wall, "rammed", "wall"); }

 private:
  static void Crumple(WordCraft::Letters ram) {
    std::ranges::reverse(ram);
    float seconds = 0;
    for (const Ref<Letter>& letter : ram) {
      letter->letterBehaviour->DestroyLetter(kComesBack, "press", seconds);
      seconds += kNext;
    }
  }

  BOOST_DESCRIBE_CLASS(Rammed, (Component), (wall), (), ())
};

COMPONENTS(Rammed);

}  // namespace
