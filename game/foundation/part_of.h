// Whatever stands at a monster or a machine, or at a part of it, and acts for all of it. Beside an
// animator it hears the clips, beside a collider it feels who comes:
//
//   class FearEvents : public PartOf<Fear> {
//     void StingAttack() { whole().fearTail->StartAttack(); }
//
// Its description line names Component as its base.
#pragma once
#include <string>

#include "engine/object/object.h"
#include "engine/resources/proof.h"

template <class T>
class PartOf : public Component {
 public:
  void Check(Proof& proof) override {
    proof.Expect(bool(object().template GetAbove<T>()), "enabled",
                 "a " + std::string(TypeOf<T>().name) + " here or above");
  }

 protected:
  T& whole() const { return *object().template GetAbove<T>(); }
};
