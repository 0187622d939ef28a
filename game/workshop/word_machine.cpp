#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/physics/collider.h"

namespace {

// A place for a word: while all of its letters stand there, machines work. They are animators that
// learn from their parameter "works" how things are.
class WordMachine : public Component {
 public:
  int letters = 2;
  std::vector<Ref<Animator>> machines;

  void TriggerEnter(Collider& other) override { Count(other, 1); }
  void TriggerExit(Collider& other) override { Count(other, -1); }

 private:
  void Count(const Collider& other, int change) {
    if (other.object().tag() != "letter") return;
    present_ += change;
    for (Ref<Animator>& machine : machines) machine->SetBool("works", present_ >= letters);
  }

  int present_ = 0;

  BOOST_DESCRIBE_CLASS(WordMachine, (Component), (letters, machines), (), ())
};

COMPONENTS(WordMachine);

}  // namespace
