#include "engine/graphics/light.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"
#include "game/words/word_craft.h"

namespace {

// What kills is neither deadly nor to be seen while a white bubble covers it.
class DeathTriggerDeactivation : public Component {
 public:
  Ref<Collider> myCollider;
  Ref<SpriteRenderer> mySpriterenderer;
  Ref<Light> myLight;

  void Frame() override {
    bool deadly = !WordCraft::WhiteBubblesIntersectWithCollider(*myCollider);
    if (deadly == myCollider->enabled()) return;
    myCollider->SetEnabled(deadly);
    if (mySpriterenderer) mySpriterenderer->SetEnabled(deadly);
    if (myLight) myLight->SetEnabled(deadly);
  }

 private:
  BOOST_DESCRIBE_CLASS(DeathTriggerDeactivation, (Component),
                       (myCollider, mySpriterenderer, myLight), (), ())
};

COMPONENTS(DeathTriggerDeactivation);

}  // namespace
