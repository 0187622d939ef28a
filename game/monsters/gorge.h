// The gorge: a word in the road that is a mouth. It snatches whatever comes over its lips, the hero
// or a letter, and chews; meanwhile its lips are the road again.
//
//   {"template": "monsters/gorge", "name": "mouth", "position": [30, 0]}
//
// lies in a pit of 9; a "monsters/sleeping_gorge" sleeps until he comes near. Only a d ends it: it
// is gorged, and never stirs again.
#pragma once
#include "engine/animation/animator.h"
#include "engine/object/list.h"
#include "engine/physics/collider.h"
#include "engine/resources/template.h"

class HeroController;
class LetterBehaviour;

class Gorge : public Component {
 public:
  // ---- set by the template
  Ref<Transform> tongue;
  List<Ref<Collider>> eatTriggers;       // middle, left, right; the last one wakes it
  Ref<Collider> lips;                    // shut, they carry him
  Loaded<Template> unhiddenGorgePrefab;  // a death brings this one, once it has eaten
  bool asleep = false;

  bool gorgeActive = true;  // it isn't gorged yet

  void TriggerIntroSleep();  // until he comes near

  // ---- for its triggers
  void Catch(const Collider& way_in, Collider& other);
  void Lick(const Collider& other);  // its tongue has reached something

  // ---- for its clips, by way of gorge_events.cpp
  void EnableEatTriggers(bool condition);  // and opens its lips, or shuts them
  void StomachReactions();                 // what it has caught is in its stomach
  void RiseToCatch(float way);             // 0: it lies where it was put

  void Start() override;
  void Frame() override;
  void Check(Proof& proof) override;

 private:
  void WakeUp();
  void CatchHero(HeroController& hero);
  void CatchLetter(LetterBehaviour& letter);
  void ReplaceGorgePrefab();

  Ref<Animator> animator_;
  vec3 gorgeStartPosition{0}, gorgeSnatchPosition{0};
  Ref<Transform> swallowedObject;
  vec3 swallowedObjectStartPosition{0};
  float lerpToTongueIndex = 0;
  bool killingHero = false;

  BOOST_DESCRIBE_CLASS(Gorge, (Component), (tongue, eatTriggers, lips, unhiddenGorgePrefab, asleep),
                       (), ())
};
