// A part of a component that only some of its source files know. The class names it, a header of
// its own describes it, and it is made on first use, with the component as its first field:
//
//   class HeroController : public Component {
//     struct Hands;  // hero_hands.h: struct HeroController::Hands { HeroController& hero; ... };
//     Own<Hands, HeroController> hands_{*this};
//   };
#pragma once
#include <memory>

template <class T, class Owner>
class Own {
 public:
  explicit Own(Owner& owner) : owner_(owner) {}
  Own(const Own&) = delete;
  Own& operator=(const Own&) = delete;

  T& operator*() const {
    if (!value_) value_ = std::shared_ptr<T>(new T{owner_});
    return *value_;
  }
  T* operator->() const { return &**this; }

 private:
  Owner& owner_;
  mutable std::shared_ptr<T> value_;  // knows how to delete what the class's header can't
};
