// Fields of a component that only some of its source files know. The class names the struct, a
// header of its own describes it, and it is made on first use:
//
//   class HeroController : public Component {
//     struct Hands;  // hero_hands.h
//     Own<Hands> hands_;
//   };
#pragma once
#include <memory>

template <class T>
class Own {
 public:
  Own() = default;
  Own(const Own&) = delete;
  Own& operator=(const Own&) = delete;

  T& operator*() const {
    if (!value_) value_ = std::make_shared<T>();
    return *value_;
  }
  T* operator->() const { return &**this; }

 private:
  mutable std::shared_ptr<T> value_;  // knows how to delete what the class's header can't
};
