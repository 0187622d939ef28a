// Crosses that stretch between the ground and what they hold up ("machines/lever_platform"): the
// higher, the slimmer.
#include "engine/object/object.h"
#include "engine/resources/template.h"
#include "game/machines/lever_platform.h"

namespace {

constexpr float kTallest = 1.95f;  // units: no cross is higher
constexpr float kBeam = 3.1f;      // units: the length of its beams

class Scissors : public Component {
 public:
  Ref<Transform> top;
  Loaded<Template> cross;  // one unit wide and high

  void Start() override {
    Ref<LeverPlarform> lift = object().GetAbove<LeverPlarform>();
    float highest = Height() + (lift ? lift->maxHeightMovement : 0);
    for (int i = 0; i < std::ceil(highest / kTallest); ++i)
      if (Ref<Object> made = Instantiate(cross)) {
        made->SetParent(object(), Keep::LocalPose);
        crosses_.emplace_back(made->transform());
      }
    Stretch();
  }
  void Frame() override {
    if (Height() != height_) Stretch();
  }

 private:
  float Height() const { return top->position().y - transform().position().y; }

  void Stretch() {
    height_ = Height();
    float each = height_ / static_cast<float>(crosses_.size());
    float width = std::sqrt(std::max(1.0f, kBeam * kBeam - each * each));
    for (size_t i = 0; i < crosses_.size(); ++i) {
      crosses_[i]->SetLocalPosition(vec2(0, each * static_cast<float>(i)));
      crosses_[i]->SetLocalScale({width, each, 1});
    }
  }

  std::vector<Ref<Transform>> crosses_;
  float height_ = 0;

  BOOST_DESCRIBE_CLASS(Scissors, (Component), (top, cross), (), ())
};

COMPONENTS(Scissors);

}  // namespace
