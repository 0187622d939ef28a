// An ear. Sources fade with the distance to the nearest one that is enabled; when there is none,
// the place of the last one counts.
#pragma once
#include "engine/object/component.h"

class AudioListener : public Component {
 public:
  void Enabled() override;
  void Disabled() override;

 private:
  BOOST_DESCRIBE_CLASS(AudioListener, (Component), (), (), ())
};
