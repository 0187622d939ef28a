// What the tests of the physics share: boxes made in one line, and an ear for events.
#pragma once
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "tests/playground.h"

// Has no Body, so nothing moves it but its transform. The other two makers build on it:
// MakeTrigger adds no Body either, and MakeBody adds one with its default values, so what it makes
// falls unless a test says otherwise.
inline Ref<Object> MakeBox(const char* name, vec2 position, vec2 size = vec2(1),
                           Ref<Object> parent = nullptr) {
  Ref<Object> object = MakeObject(name, parent);
  object->transform().SetPosition(position);
  object->Add<BoxCollider>().SetSize(size);
  return object;
}
inline Ref<Object> MakeTrigger(const char* name, vec2 position, vec2 size = vec2(1),
                               Ref<Object> parent = nullptr) {
  Ref<Object> object = MakeBox(name, position, size, parent);
  object->Get<BoxCollider>()->SetTrigger(true);
  return object;
}
inline Ref<Object> MakeBody(const char* name, vec2 position, vec2 size = vec2(1),
                            Ref<Object> parent = nullptr) {
  Ref<Object> object = MakeBox(name, position, size, parent);
  object->Add<Body>();
  return object;
}

// Notes what its object hears of.
struct Ear : Component {
  void Hear(const char* what, Collider& other) {
    // The listener comes first and the other one last: "a + b" is a hearing that b entered. Tests
    // compare these lines letter by letter, blanks included.
    Happens(object().name(), what, other.object().name());
  }
  void TriggerEnter(Collider& other) override { Hear(" + ", other); }
  void TriggerExit(Collider& other) override { Hear(" - ", other); }
  void ContactBegin(const Contact& contact) override { Hear(" touches ", contact.other); }
  void ContactEnd(const Contact& contact) override { Hear(" leaves ", contact.other); }
  BOOST_DESCRIBE_CLASS(Ear, (Component), (), (), ())
};
// Writes a line in each step for as long as the other one is inside. It is apart from Ear, so an
// object with only an Ear logs just the changes.
struct StayEar : Component {
  void TriggerStay(Collider& other) override {
    Happens(object().name(), " = ", other.object().name());
  }
  BOOST_DESCRIBE_CLASS(StayEar, (Component), (), (), ())
};
