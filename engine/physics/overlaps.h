// Which colliders stand in which triggers.
//
// The physics library tells nothing of two triggers, of what rests, or of what is moved by its
// transform, so triggers live in a tree of their own. Once a step, what moved or was switched is
// looked at again, and the difference is told.
#pragma once
#include <box2d/b2_dynamic_tree.h>

#include <vector>

#include "engine/physics/collider.h"
#include "engine/physics/layers.h"

class Overlaps {
 public:
  void Add(Collider& trigger);
  void Move(Collider& trigger);
  void Remove(Collider& trigger);

  // These will be looked at.
  void Moved(Collider& collider);
  void Moved(Body& body);

  void Tell();                      // exits, enters, then stays; the oldest colliders first
  void Forget(Collider& collider);  // tells the exits of what is about to be freed

  const b2DynamicTree& tree() const { return tree_; }
  Collider& trigger(int proxy) const { return *static_cast<Collider*>(tree_.GetUserData(proxy)); }
  Layers layers() const { return layers_; }  // where there are triggers

 private:
  struct Pair {
    Collider *a, *b;  // the older one first
    Pair(Collider& one, Collider& other);
    bool operator<(const Pair& o) const;
  };

  static bool Begins(const Collider& a, const Collider& b);
  static bool GoesOn(const Collider& a, const Collider& b);
  void Join(Collider& a, Collider& b);
  static void Part(Collider& a, Collider& b);
  static void TellExit(Collider& a, Collider& b);
  void FindExits();
  void FindStays();
  void FindEnters();

  b2DynamicTree tree_;
  int triggers_[32] = {};  // per layer
  Layers layers_;
  std::vector<Collider*> moved_;
  std::vector<Collider*> paired_;  // with pairs that were told of, or had some a step ago
  std::vector<Pair> exits_, enters_, stays_;
};
