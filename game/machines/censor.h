// An eye ("machines/censor") that reads along, and strikes out letters: one after the other,
// whoever comes into its sight while it is open. Its beam reaches them, they burn, and come back
// where they began. What the hero carries is taken out of his hands.
//
// What it can see is its collider. Words open and shut it: see the kinds in censor.cpp.
#pragma once
#include <deque>

#include "engine/animation/animator.h"
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"

class LetterBehaviour;
class LookAtObject;

class Censor : public Component {
 public:
  Ref<Transform> eyeAxe;      // where its beam begins
  Ref<SpriteRenderer> sight;  // shows from there to the floor how far it sees
  Ref<LineRenderer> censorBeam;
  bool censorActive = false;  // it is open

  void ActivateCensor(bool active) { censorActive = active; }

  void Create() override;
  void Frame() override;
  void letterCensored(const Ref<LetterBehaviour>& letter);  // somebody else has done it

  void TriggerEnter(Collider& other) override;
  void Check(Proof& proof) override;

 private:
  void ShowSight();
  static Ref<LetterBehaviour> LetterOf(const Collider& other);
  void Choose(LetterBehaviour& letter);
  void LookAt(Ref<Transform> whom);
  bool CastCensorBeam(vec3 at);  // true when it is there
  void RetractBeam();
  void SetBeam(vec3 end);
  Routine DoCensorLetter(Ref<LetterBehaviour> letter);

  Ref<Animator> animator_;
  Ref<LookAtObject> pupil_;
  std::deque<Ref<LetterBehaviour>> letters_;  // that it has chosen
  Running censoring_;                         // one of them
  float beam_ = 0;                            // how much of its way it has made, from 0 to 1
  vec3 end_{0};

  BOOST_DESCRIBE_CLASS(Censor, (Component),
                       (eyeAxe, sight, censorBeam, censorActive, ActivateCensor), (), ())
};
