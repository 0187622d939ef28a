// Checked references to objects and components.
//
// Whatever can be destroyed owns a slot for as long as it lives. A Ref remembers the slot and its
// generation, so it tests false as soon as its target is gone: in fields, lists, closures and
// static state that outlives a scene. Using a missing one throws Missing, which ends the innermost
// call that the engine made and leaves one line in the development log.
#pragma once
#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>

class Missing : public std::runtime_error {
 public:
  Missing(const std::string& what, const void* used) : std::runtime_error(what), used(used) {}
  const void* used;  // the reference that led nowhere: mostly a field of whoever used it
};

class Referable {
 public:
  Referable();
  Referable(const Referable&) = delete;
  Referable& operator=(const Referable&) = delete;

  uint32_t slot() const { return slot_; }
  static uint32_t generation(uint32_t slot) { return generations_[slot]; }

 protected:
  ~Referable();
  void EndReferences();  // every Ref tests false from here on

 private:
  static uint32_t* generations_;
  uint32_t slot_;
  bool ended_ = false;
};

[[noreturn]] void ThrowMissing(const std::type_info& type, const void* used);

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(U* target) : target_(target) {
    if (target) Remember(*target);
  }
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(U& target) : Ref(&target) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other)
      : target_(other.target_), slot_(other.slot_), generation_(other.generation_) {}
  // An interface that a component has; it lives as long as the component.
  Ref(T* interface, const Referable& owner) : target_(interface) { Remember(owner); }

  explicit operator bool() const { return target_ && Referable::generation(slot_) == generation_; }
  T* get() const { return *this ? target_ : nullptr; }
  T* operator->() const {
    if (!*this) ThrowMissing(typeid(T*), this);
    return target_;
  }
  T& operator*() const { return *operator->(); }

  friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }

 private:
  template <class>
  friend class Ref;
  void Remember(const Referable& owner) {
    slot_ = owner.slot();
    generation_ = Referable::generation(slot_);
  }

  T* target_ = nullptr;
  uint32_t slot_ = 0, generation_ = 0;
};
