// Static fields that say how long they live.
//
//   static inline PerChapter<bool> death = false;
//   static inline PerStory<int> reached = -1;
//
// They are used like the value itself; only a copy names its type, for `auto` would mean the field.
// When the chapter ends, or the player throws away all that he has reached (PerStory), a number or
// flag has the value again that it was declared with, and all else is empty.
#pragma once
#include <type_traits>
#include <utility>

template <class Life>
class Renewed {
 public:
  static void BeginAnew() {
    for (Renewed* field = first_; field; field = field->next_) field->Renew();
  }

 protected:
  Renewed() : next_(std::exchange(first_, this)) {}
  ~Renewed() = default;
  virtual void Renew() = 0;

 private:
  static inline constinit Renewed* first_ = nullptr;
  Renewed* next_;
};

template <class T, class Life>
class RenewedField : public T, Renewed<Life> {
 public:
  RenewedField() = default;
  RenewedField(const RenewedField&) = delete;
  RenewedField& operator=(const RenewedField&) requires(sizeof(T) == 0);  // so that = {} is clear
  RenewedField& operator=(T value) {
    T::operator=(std::move(value));
    return *this;
  }

 private:
  void Renew() override { T::operator=(T()); }
};

template <class T, class Life>
requires std::is_scalar_v<T>
class RenewedField<T, Life> : Renewed<Life> {
 public:
  RenewedField(T first) : first_(first), now_(first) {}
  RenewedField(const RenewedField&) = delete;
  RenewedField& operator=(const RenewedField&) requires(sizeof(T) == 0);
  operator T&() { return now_; }
  operator const T&() const { return now_; }
  RenewedField& operator=(T value) {
    now_ = value;
    return *this;
  }

 private:
  void Renew() override { now_ = first_; }
  const T first_;
  T now_;
};

struct ChapterLife;
template <class T>
using PerChapter = RenewedField<T, ChapterLife>;

struct StoryLife;
template <class T>
using PerStory = RenewedField<T, StoryLife>;
