// A bridge that folds out like an accordion: strokes between joints, and a plate on every second
// one. Its clip says how far it is out; while its word stands, the clip runs.
//
//   {"template": "machines/span", "position": [20, 0], "Accordion": {"toTheLeft": true}}
//
// Without its word it folds, too, and goes on from there when that is back. It carries whoever
// stands on it. When it folds, they fall, but not who waits on the shore: until it comes out again,
// nothing of it is in anybody's way.
#pragma once
#include "engine/resources/template.h"
#include "game/machines/spans_platform.h"

class Accordion : public SpansPlatform {
 public:
  // ---- set by the template
  Loaded<Template> plate, stroke;  // held by their joint
  Ref<Transform> signs;            // that it will fold
  bool toTheLeft = false;

  float angle = 49;  // of each stroke; a clip moves it

  void PushObjectsOut() override;
  void CarryAgain() { Carry(true); }

  void Start() override;
  void Frame() override;
  void Check(Proof& proof) override;
  void Changed() override;

 private:
  void Fold() const;
  std::vector<Object*> LetOffAshore() const;  // and says who is over the gap
  void Carry(bool carries) const;
  float left_end() const override;
  float right_end() const override;

  std::vector<Ref<Transform>> plates_, strokes_;
  float asleep_ = 0;  // 1: it has folded, whatever its clip says

  BOOST_DESCRIBE_CLASS(Accordion, (SpansPlatform),
                       (plate, stroke, signs, toTheLeft, angle, CarryAgain), (), ())
};
