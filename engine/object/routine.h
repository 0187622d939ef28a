// Routines: methods that wait. Calling one builds it, Component::Run starts it.
//
//   Routine Lift::Rise() {
//     co_await Seconds(0.5f);
//     while (transform().position().y < top->position().y) {
//       transform().Translate({0, speed * Time::delta()});
//       co_await NextFrame();
//     }
//   }
//
// Its first stretch runs inside Run. It belongs to the component that runs it, which may be another
// than the one whose method it is; it ends when either of the two is destroyed or the owner's
// object is deactivated, and goes on when only the component is disabled. A stretch that has begun
// is always finished.
#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <type_traits>
#include <utility>

#include "engine/object/ref.h"

class Component;

namespace routines {
struct Promise;
using Method = void (Component::*)();
}  // namespace routines

struct Awaitable {
  enum class Kind : char { Seconds, RealSeconds, NextFrame, EndOfFrame, Step, Condition };
  Kind kind;
  double seconds = 0;
  std::function<bool()> condition = {};

  bool await_ready() const { return kind == Kind::Condition && condition(); }
  void await_suspend(std::coroutine_handle<routines::Promise> routine);
  void await_resume() const {}
};

inline Awaitable Seconds(double seconds) {
  return {Awaitable::Kind::Seconds, seconds};
}  // of game time
inline Awaitable RealSeconds(double seconds) { return {Awaitable::Kind::RealSeconds, seconds}; }
inline Awaitable NextFrame() { return {Awaitable::Kind::NextFrame}; }
inline Awaitable EndOfFrame() { return {Awaitable::Kind::EndOfFrame}; }  // after drawing
inline Awaitable PhysicsStep() { return {Awaitable::Kind::Step}; }
// Tested at once, then after every physics step. What it waits for gets a name on the line before:
// the compiler frees the captures of a closure written inside a co_await expression twice.
template <class F>
Awaitable Until(F& holds) {
  return {Awaitable::Kind::Condition, 0, holds};
}
template <class F>
void Until(F&& holds) = delete;

class [[nodiscard("a routine begins only when it is run: Run(Turn());")]] Routine {
 public:
  using promise_type = routines::Promise;
  using Handle = std::coroutine_handle<routines::Promise>;

  explicit Routine(Handle handle) : handle_(handle) {}
  Routine(Routine && other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  ~Routine() {
    if (handle_) handle_.destroy();  // built but never run
  }
  Handle Take() { return std::exchange(handle_, {}); }

 private:
  Handle handle_;
};

// A routine that was started. It tests false once the routine has ended, however it ended.
class Running {
 public:
  Running() = default;
  explicit Running(routines::Promise& promise);
  explicit operator bool() const { return static_cast<bool>(promise_); }
  void Stop();
  friend bool operator==(const Running&, const Running&) = default;

 private:
  Ref<routines::Promise> promise_;
};

namespace routines {

struct Promise : Referable {
  Promise() = default;
  // A method hands its object to the promise: that is how a routine knows whose method it is.
  template <class C, class... A>
  requires std::is_base_of_v<Component, std::remove_cvref_t<C>>
  explicit Promise(C& self, const A&...) : writer(&self), has_writer(true) {}

  // Machines wait and call all the time: a routine takes the memory of one that has ended.
  static void* operator new(size_t size);
  static void operator delete(void* memory, size_t size);

  Routine get_return_object() { return Routine(Routine::Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception();

  Ref<Component> writer;
  bool has_writer = false;
  bool running = false, stopped = false;
  Component* owner = nullptr;  // unlinked before the owner goes
  Promise* previous = nullptr;
  Promise* next = nullptr;
  const std::function<bool()>* condition = nullptr;
  Method call = nullptr;  // when this is a delayed call
};

Running Start(Component& owner, Routine routine);
void Stop(Promise& promise);
void StopAll(Component& owner);
Promise*& Head(Component& owner);

// The phases of a frame at which waits end.
void ResumeAfterStep();
void ResumeDue();
void ResumeAtEndOfFrame();

template <class First, class... Rest>
constexpr bool Fits() {
  constexpr bool method =
      std::is_reference_v<First> && std::is_base_of_v<Component, std::remove_cvref_t<First>>;
  return (method || !std::is_reference_v<First>)&&(!std::is_reference_v<Rest> && ...);
}

}  // namespace routines

template <class... A>
struct std::coroutine_traits<Routine, A...> {
  static constexpr bool Sound() {
    if constexpr (sizeof...(A) == 0) return true;
    else return routines::Fits<A...>();
  }
  static_assert(Sound(),
                "a routine is a method or a function, never a lambda, and takes values only");
  using promise_type = routines::Promise;
};
