// Glues a letter to the next one: strands that stretch from it to points of the other.
//
// Its first child holds the strands, its second one the points that it offers to others.
#pragma once
#include <vector>

#include "engine/object/object.h"

class LetterBehaviour;

class GooController : public Component {
 public:
  Ref<LetterBehaviour> myLetterBehaviour;  // none: of the letter above
  std::vector<float> scaleMultiplyers;     // by strand: its scale for each unit of its length

  void SetGoosTargets(std::vector<Ref<Transform>> targets) { targets_ = std::move(targets); }
  std::vector<Ref<Transform>> GetThisTargets() const;
  void Gooify(bool condition);
  Routine GooifyInSeconds(float seconds, bool condition);
  void FixRotation(bool condition);

  void Create() override;
  void Late() override;

 private:
  void Stretch();
  void Retract();

  std::vector<Ref<Transform>> strands_, targets_;
  bool sticks_ = false, visible_ = false;
  float grown_ = 0;  // 0 to 1

  BOOST_DESCRIBE_CLASS(GooController, (Component), (myLetterBehaviour, scaleMultiplyers, Gooify),
                       (), ())
};
