/*
 * Switches a light on when a visitor enters and off only when the count is back at zero, so of two
 * visitors one may leave.
 */
#include "engine/object/object.h"

namespace {

// Lights up while somebody stands in its trigger.
class Lamp : public Component {
 public:
  Ref<Object> light;

  void Start() override { light->SetActive(false); }
  void TriggerEnter(Collider&) override {
    ++visitors_;
    light->SetActive(true);
  }
  void TriggerExit(Collider&) override { light->SetActive(--visitors_ > 0); }

 private:
  int visitors_ = 0;

  BOOST_DESCRIBE_CLASS(Lamp, (Component), (light), (), ())
};

COMPONENTS(Lamp);

}  // namespace
