/*
 * Gathers the beginnings and ends of contacts while the library is at work, and tells the
 * colliders' components of them when Simulation::Step calls Tell. BeginContact and EndContact only
 * fill lists, as the library's world is locked while it calls them. Remember has to come after
 * each step: a contact that ceases has no points left, so its end is told with the last ones
 * remembered.
 */
#include "engine/physics/touches.h"

#include <algorithm>

#include "engine/physics/numbers.h"
#include "engine/physics/simulation.h"

Touches::Touch::Touch(b2Contact& contact)
    : contact(&contact),
      a(&ColliderOf(*contact.GetFixtureA())),
      b(&ColliderOf(*contact.GetFixtureB())) {}

void Touches::Touch::Locate() {
  int points_now = contact->GetManifold()->pointCount;
  if (!points_now) return;
  count = points_now;
  b2WorldManifold manifold;
  contact->GetWorldManifold(&manifold);
  for (int i = 0; i < count; ++i) points[i] = From(manifold.points[i]);
}

void Touches::BeginContact(b2Contact* contact) {
  Touch touch(*contact);
  if (!touch.Hears(kContactBegin | kContactEnd)) return;
  touch.Locate();
  begun_.push_back(touch);
  if (touch.Hears(kContactEnd)) lasting_.push_back(touch);
}

// Ends that only a listener for begins would hear are kept too, because Tell needs them to
// recognise a contact made anew.
void Touches::EndContact(b2Contact* contact) {
  Touch touch(*contact);
  auto same = [contact](const Touch& known) { return known.contact == contact; };
  auto known = std::find_if(lasting_.begin(), lasting_.end(), same);
  if (known != lasting_.end()) {
    // The fresh touch has no points, so the remembered one takes its place. Its entry must go at
    // once: the library may free the contact, and Remember would still read it.
    touch = *known;
    lasting_.erase(known);
  } else if (!touch.Hears(kContactBegin | kContactEnd)) {
    return;
  }
  touch.brief = std::any_of(begun_.begin(), begun_.end(), same);
  ended_.push_back(touch);
}

void Touches::Remember() {
  for (Touch& touch : lasting_) touch.Locate();
}

void Touches::Touch::TellBegin() const {
  if (!a->active() || !b->active() || a->object().dying() || b->object().dying()) return;
  std::span<const vec2> all(points, count);
  a->Tell(kContactBegin, "ContactBegin", [&](Component& c) { c.ContactBegin({*a, *b, all}); });
  b->Tell(kContactBegin, "ContactBegin", [&](Component& c) { c.ContactBegin({*b, *a, all}); });
}
void Touches::Touch::TellEnd() const {
  std::span<const vec2> all(points, count);
  a->Tell(kContactEnd, "ContactEnd", [&](Component& c) { c.ContactEnd({*a, *b, all}); });
  b->Tell(kContactEnd, "ContactEnd", [&](Component& c) { c.ContactEnd({*b, *a, all}); });
}

void Touches::Tell() {
  if (begun_.empty() && ended_.empty()) return;
  // A contact that the library made anew, as after a change of a body's kind, never ended.
  for (Touch& end : ended_) {
    // The null contact strikes out both, and keeps one begin from cancelling two ends. If the new
    // contact ended in the same step as well, its brief end is still told, so listeners hear one
    // end and no begin.
    auto again = std::find_if(begun_.begin(), begun_.end(), [&end](const Touch& begin) {
      return !end.brief && begin.contact &&
             ((begin.a == end.a && begin.b == end.b) || (begin.a == end.b && begin.b == end.a));
    });
    if (again != begun_.end()) again->contact = end.contact = nullptr;
  }
  // Whoever is told may change what touches.
  told_begun_.swap(begun_);
  // What listeners set off lands in the emptied begun_ and ended_ and waits for the next Tell, so
  // the loops below run over lists that don't change.
  told_ended_.swap(ended_);
  for (const Touch& touch : told_ended_)
    if (touch.contact && !touch.brief) touch.TellEnd();
  for (const Touch& touch : told_begun_)
    if (touch.contact) touch.TellBegin();
  for (const Touch& touch : told_ended_)
    if (touch.contact && touch.brief) touch.TellEnd();
  told_begun_.clear();
  told_ended_.clear();
}
