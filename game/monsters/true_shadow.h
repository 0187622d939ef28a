// A wall on which the shadow of what a Lie swallows can be seen. A shadow can't lie: it says the
// opposite, before the Lie does.
//
//   {"template": "monsters/true_shadow", "position": [0, 5]}    so high on the wall
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/text_mesh.h"

class TrueShadow : public Component {
 public:
  // On the wall behind that place, if there is one.
  static void Cast(const std::string& truth, float x);

  void Start() override;
  void Frame() override;

 private:
  void Show(float strength);

  struct Pane {  // many faint ones, a little apart, have soft edges
    Ref<TextMesh> text;
    float alpha;
  };
  std::vector<Pane> panes_;
  float wall_ = 0;       // its middle
  float seen_for_ = -1;  // seconds; below 0: there is none

  BOOST_DESCRIBE_CLASS(TrueShadow, (Component), (), (), ())
};
