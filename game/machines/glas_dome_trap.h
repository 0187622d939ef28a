// A dome of glass ("machines/glass_bell"): whoever sets it off, the hero is drawn to its middle,
// and then is gone.
#pragma once
#include "engine/object/object.h"

class Collider;

class GlasDomeTrap : public Component {
 public:
  float lerpToCenterIndex = 0;  // of his way there, 0 to 1; for its clip

  void MakeHerokinematic();

  void Create() override;
  void Frame() override;
  void TriggerEnter(Collider&) override;

 private:
  float thisCenter = 0, startPosition = 0;
  bool triggerEntered = false, lerpHeroToCenter = false, centerReached = false;
  Ref<Transform> hero;  // that it has caught

  BOOST_DESCRIBE_CLASS(GlasDomeTrap, (Component), (lerpToCenterIndex, MakeHerokinematic), (), ())
};
