/*
 * Keeps triggers in a tree of boxes and tells once a step who left, entered or stayed in whom. The
 * two Moved() collect colliders that need another look; Tell() parts their pairs that no longer
 * hold, gathers the stays, then searches the tree and the solid colliders' broad phase for new
 * pairs. A pair stands in the overlapped_ lists of both its colliders. New pairs are sought after
 * the stays are gathered, so a pair isn't told of as entering and staying in one step.
 */
#include "engine/physics/overlaps.h"

#include <algorithm>

#include "engine/physics/numbers.h"
#include "engine/physics/simulation.h"

namespace {

b2AABB Box(const Shape& shape) {
  Bounds bounds = shape.bounds();
  return {To(bounds.min), To(bounds.max)};
}

// Calls `visit(collider)` for all whose box in the tree or broad phase meets this one.
template <class Visit, class Colliders>
struct Search {
  Visit visit;
  Colliders colliders;
  bool QueryCallback(int proxy) {
    visit(colliders(proxy));
    return true;
  }
};
template <class Visit, class Colliders>
Search(Visit, Colliders) -> Search<Visit, Colliders>;

}  // namespace

// ---- the tree ------------------------------------------------------------------------------

void Overlaps::Add(Collider& trigger) {
  trigger.proxy_ = tree_.CreateProxy(Box(trigger.standing_shape()), &trigger);
  // The first trigger of a layer sets its bit and the last one to go clears it, so layer_ must not
  // change between Add and Remove: the wrong count would drop.
  if (++triggers_[trigger.layer_] == 1) layers_.bits |= 1u << trigger.layer_;
}
void Overlaps::Move(Collider& trigger) {
  tree_.MoveProxy(trigger.proxy_, Box(trigger.standing_shape()), {0, 0});
}
void Overlaps::Remove(Collider& trigger) {
  tree_.DestroyProxy(trigger.proxy_);
  trigger.proxy_ = -1;
  if (--triggers_[trigger.layer_] == 0) layers_.bits &= ~(1u << trigger.layer_);
}

void Overlaps::Moved(Collider& collider) {
  if (collider.moved_) return;
  collider.moved_ = true;
  moved_.push_back(&collider);
}
void Overlaps::Moved(Body& body) {
  for (Collider* collider : body.colliders_) {
    Moved(*collider);
    // Only triggers have a proxy in this tree.
    if (collider->proxy_ >= 0) Move(*collider);
  }
}

// ---- pairs ---------------------------------------------------------------------------------

// Whether a pair that was told of goes on. What only lost a body or got the other's stays in, and
// so does a solid collider that was switched off; a trigger that was switched off lets go.
bool Overlaps::GoesOn(const Collider& a, const Collider& b) {
  return a.in_play() && b.in_play() && (a.trigger || b.trigger) && (a.on_ || !a.trigger) &&
         (b.on_ || !b.trigger) && Simulation::Get().meeting(a, b) &&
         a.standing_shape().Overlaps(b.standing_shape());
}

// Stricter than GoesOn: both must be switched on and have different bodies. Two colliders without
// a body have the same one here, null, and so begin no pair.
bool Overlaps::Begins(const Collider& a, const Collider& b) {
  return a.on_ && b.on_ && a.body_ != b.body_ && Simulation::Get().meeting(a, b) &&
         a.standing_shape().Overlaps(b.standing_shape());
}

void Overlaps::Join(Collider& a, Collider& b) {
  for (Collider* one : {&a, &b})
    if (!one->paired_) {
      one->paired_ = true;
      paired_.push_back(one);
    }
  a.overlapped_.push_back(&b);
  b.overlapped_.push_back(&a);
  enters_.emplace_back(a, b);
}
void Overlaps::Part(Collider& a, Collider& b) {
  std::erase(a.overlapped_, &b);
  std::erase(b.overlapped_, &a);
}

void Overlaps::FindExits() {
  for (Collider* one : moved_)
    for (size_t i = one->overlapped_.size(); i-- > 0;) {
      // The walk goes backwards because Part erases from this very list: what then shifts has
      // already been looked at. Part also clears the other's list, so the exit isn't found twice
      // when both moved.
      Collider* other = one->overlapped_[i];
      if (GoesOn(*one, *other)) continue;
      Part(*one, *other);
      exits_.emplace_back(*one, *other);
    }
}

void Overlaps::FindStays() {
  // The flag is written along with the test, so a collider that leaves the list can be listed
  // again by Join.
  std::erase_if(paired_, [](Collider* one) { return !(one->paired_ = !one->overlapped_.empty()); });
  for (Collider* one : paired_) {
    if (!one->on_) continue;
    bool heard = one->Hears(kTriggerStay);
    // Both colliders list the pair, and only the older one's turn takes it: of numbers 3 and 7, it
    // is found from 3.
    for (Collider* other : one->overlapped_)
      if (one->number_ < other->number_ && other->on_ && one->body_ != other->body_ &&
          (heard || other->Hears(kTriggerStay)))
        stays_.emplace_back(*one, *other);
  }
}

void Overlaps::FindEnters() {
  const Simulation& simulation = Simulation::Get();
  for (Collider* one : moved_) {
    one->moved_ = false;
    if (!one->on_ || !one->in_play()) continue;
    auto meet = [&](Collider& other) {
      const auto& known = one->overlapped_;
      // When both moved, the second search finds the pair already known. A trigger also finds
      // itself in the tree, and Begins turns that down because the body is the same.
      if (std::find(known.begin(), known.end(), &other) == known.end() && Begins(*one, other))
        Join(*one, other);
    };
    b2AABB box = Box(one->standing_shape());
    Search triggers{meet, [&](int proxy) -> Collider& { return trigger(proxy); }};
    tree_.Query(&triggers, box);
    // A solid collider needs only triggers to meet; a trigger looks among the solid ones too.
    if (!one->trigger) continue;
    Search others{meet, [&](int proxy) -> Collider& { return simulation.solid(proxy); }};
    simulation.solids().Query(&others, box);
  }
  moved_.clear();
}

// ---- telling -------------------------------------------------------------------------------

Overlaps::Pair::Pair(Collider& one, Collider& other) : a(&one), b(&other) {
  if (b->number_ < a->number_) std::swap(a, b);
}
bool Overlaps::Pair::operator<(const Pair& o) const {
  return a != o.a ? a->number_ < o.a->number_ : b->number_ < o.b->number_;
}

void Overlaps::TellExit(Collider& a, Collider& b) {
  a.Tell(kTriggerExit, "TriggerExit", [&](Component& c) { c.TriggerExit(b); });
  b.Tell(kTriggerExit, "TriggerExit", [&](Component& c) { c.TriggerExit(a); });
}

namespace {

// What was switched off or destroyed by an earlier event of this step isn't met any more.
bool StillThere(const Collider& collider) {
  return collider.active() && !collider.object().dying();
}

}  // namespace

void Overlaps::Tell() {
  FindExits();
  FindStays();
  FindEnters();
  // The searches find pairs in no useful order; sorting by the colliders' numbers makes the order
  // of events independent of it.
  std::sort(exits_.begin(), exits_.end());
  std::sort(enters_.begin(), enters_.end());
  std::sort(stays_.begin(), stays_.end());
  for (const Pair& pair : exits_) TellExit(*pair.a, *pair.b);
  for (const Pair& pair : enters_) {
    Collider &a = *pair.a, &b = *pair.b;
    if (!StillThere(a) || !StillThere(b)) {
      // Nobody heard of this pair, so it is undone here; otherwise an exit would be told later
      // without an enter.
      Part(a, b);
      continue;
    }
    a.Tell(kTriggerEnter, "TriggerEnter", [&](Component& c) { c.TriggerEnter(b); });
    b.Tell(kTriggerEnter, "TriggerEnter", [&](Component& c) { c.TriggerEnter(a); });
  }
  for (const Pair& pair : stays_) {
    Collider &a = *pair.a, &b = *pair.b;
    if (!StillThere(a) || !StillThere(b)) continue;
    a.Tell(kTriggerStay, "TriggerStay", [&](Component& c) { c.TriggerStay(b); });
    b.Tell(kTriggerStay, "TriggerStay", [&](Component& c) { c.TriggerStay(a); });
  }
  exits_.clear();
  enters_.clear();
  stays_.clear();
}

void Overlaps::Forget(Collider& collider) {
  std::vector<Collider*> others;
  // The collider's list is emptied before the first event, and each partner's entry goes before
  // its own exit is told, so handlers don't find a pair that has ended.
  others.swap(collider.overlapped_);
  std::sort(others.begin(), others.end(),
            [](const Collider* a, const Collider* b) { return a->number_ < b->number_; });
  for (Collider* other : others) {
    std::erase(other->overlapped_, &collider);
    TellExit(collider, *other);
  }
  if (collider.moved_) std::erase(moved_, &collider);
  if (collider.paired_) std::erase(paired_, &collider);
}
