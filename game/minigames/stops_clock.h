// A line of full stops, one for each second. They go out one after the other; the last ten are red,
// and tick.
#pragma once
#include <vector>

#include "engine/graphics/sprite_renderer.h"
#include "engine/resources/template.h"

class StopsClock : public Component {
 public:
  // ---- set by the template
  Loaded<Template> stop;
  float width = 28;  // of the line
  Color awake, last, out;

  void Fill(int seconds);
  void Show(float left);  // seconds

  void Check(Proof& proof) override;

 private:
  std::vector<Ref<SpriteRenderer>> stops_;
  int left_ = 0;

  BOOST_DESCRIBE_CLASS(StopsClock, (Component), (stop, width, awake, last, out), (), ())
};
