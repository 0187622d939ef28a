// Beside the Letter of a "kinematik_rope_letter", which hangs still until the hero pushes it. Only
// then can anybody take hold of its rope.
#pragma once
#include <vector>

#include "engine/physics/collider.h"

class LetterRopeConnection : public Component {
 public:
  std::vector<Ref<Collider>> ropeTriggers;

  void ActivateRopeTriggers(bool condition) {
    for (const Ref<Collider>& trigger : ropeTriggers) trigger->SetEnabled(condition);
  }

  void Create() override { ActivateRopeTriggers(false); }

 private:
  BOOST_DESCRIBE_CLASS(LetterRopeConnection, (Component), (ropeTriggers, ActivateRopeTriggers), (),
                       ())
};
