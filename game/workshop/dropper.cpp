#include "engine/object/object.h"
#include "engine/random.h"
#include "engine/resources/template.h"
#include "game/input/my_input.h"

namespace {

constexpr float kLeaning = 12;  // degrees, at most: no two fall alike

// Drops things from where it hangs, when the player applies for one. The first ones go when there
// are too many.
class Dropper : public Component {
 public:
  Loaded<Template> thing;
  int most = 6;

  void Frame() override {
    if (MyInput::ApplySpawnsorKeyDown()) Drop();
  }
  void Drop() {
    dropped_.push_back(
        Instantiate(thing, transform().position(), Random::Real(-kLeaning, kLeaning)));
    if (static_cast<int>(dropped_.size()) <= most) return;
    Destroy(dropped_.front());
    dropped_.erase(dropped_.begin());
  }

 private:
  std::vector<Ref<Object>> dropped_;

  BOOST_DESCRIBE_CLASS(Dropper, (Component), (thing, most, Drop), (), ())
};

COMPONENTS(Dropper);

}  // namespace
