// Hears from the physics library which solid colliders begin and cease to touch, and tells their
// objects once the step is done.
#pragma once
#include <box2d/box2d.h>

#include <vector>

#include "engine/physics/collider.h"

class Touches : public b2ContactListener {
 public:
  void BeginContact(b2Contact* contact) override;
  void EndContact(b2Contact* contact) override;

  void Remember();  // where they touch now, for when they cease to
  void Tell();      // ends, then begins

 private:
  struct Touch {
    b2Contact* contact;
    Collider *a, *b;
    vec2 points[b2_maxManifoldPoints] = {};
    int count = 0;
    bool brief = false;  // ended in the step in which it began

    explicit Touch(b2Contact& contact);
    void Locate();
    bool Hears(unsigned hooks) const { return a->Hears(hooks) || b->Hears(hooks); }
    void TellBegin() const;
    void TellEnd() const;
  };

  std::vector<Touch> lasting_;  // those whose end somebody wants to hear of
  std::vector<Touch> begun_, ended_, told_begun_, told_ended_;
};
