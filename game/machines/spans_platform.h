// A bridge that folds out like an accordion: strokes between joints, and a plate on every second
// one. Its clip says how far it is out; while its word stands, the clip runs.
//
//   {"template": "machines/span", "position": [20, 0], "SpansPlatform": {"toTheLeft": true}}
//
// It carries whoever stands on it. When it folds, they fall, but not who waits on the shore: until
// it comes out again, nothing of it is in anybody's way.
#pragma once
#include <vector>

#include "engine/object/object.h"
#include "engine/resources/template.h"

class Hero;

class SpansPlatform : public Component {
 public:
  // ---- set by the template
  Loaded<Template> plate, stroke;  // held by their joint
  Ref<Transform> signs;            // that it will fold
  bool toTheLeft = false;

  float angle = 49;  // of each stroke; a clip moves it

  void PushObjectsOut();  // whoever it carries, and a hero who is in the air above it
  void CarryAgain() { Carry(true); }
  // How fast somebody is thrown who stands there: he is the faster the nearer to its right end.
  vec2 PushOutForce(float x) const;

  void Start() override;
  void Check(Proof& proof) override;
  void Changed() override;

 private:
  void Fold() const;
  std::vector<Object*> LetOffAshore() const;  // and says who is over the gap
  void PushOut(Object& rider);
  void Carry(bool carries) const;
  Routine Falls(Ref<Hero> hero);
  float left_end() const;
  float right_end() const;

  std::vector<Ref<Transform>> plates_, strokes_;

  BOOST_DESCRIBE_CLASS(SpansPlatform, (Component),
                       (plate, stroke, signs, toTheLeft, angle, PushObjectsOut, CarryAgain), (), ())
};
