// The drawers of a dispenser: what is ordered looks out of them, mirrored as lead is, and what has
// been dealt is gone. Each child is a drawer with its letter and its shutter.
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/sprite_renderer.h"

class UseMachineQueuePlatesManager : public Component {
 public:
  void SetPlates(const std::string& usedLetters);  // the first of them will come next

  void Create() override;
  void Frame() override;

 private:
  struct Plate {
    Ref<SpriteRenderer> letter;
    Ref<Transform> shutter;
    bool open = false;
  };
  std::vector<Plate> plates;

  BOOST_DESCRIBE_CLASS(UseMachineQueuePlatesManager, (Component), (), (), ())
};
