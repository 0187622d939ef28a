// The base of everything that gives a scene object something to do.
#pragma once
#include <array>
#include <boost/describe/class.hpp>
#include <initializer_list>
#include <string_view>
#include <utility>

#include "engine/math.h"
#include "engine/object/ref.h"
#include "engine/object/routine.h"
#include "engine/object/type.h"

class Collider;
class Object;
class Proof;
class Transform;
struct Contact;

class Component : public Referable {
 public:
  // Lower ones come first in creation, start, physics steps and frame steps; the late phase has an
  // order of its own. Equal ones go by activation.
  static constexpr int kOrder = 0, kLateOrder = 0;
  // Clip events without which the component would wait for ever.
  static constexpr std::array<const char*, 0> kClipEvents{};

  Component() = default;
  virtual ~Component() = default;

  // ---- hooks, in the order in which they come; override only what is needed
  virtual void Create() {}   // inside instantiation or scene load, parents first
  virtual void Enabled() {}  // whenever it becomes enabled on an active object
  virtual void Start() {}    // once, before the first step of any kind
  virtual void Step() {}     // before each physics step
  virtual void TriggerEnter(Collider&) {}
  virtual void TriggerStay(Collider&) {}
  virtual void TriggerExit(Collider&) {}
  virtual void ContactBegin(const Contact&) {}
  virtual void ContactEnd(const Contact&) {}
  virtual void PointerDown() {}  // a finger or mouse button on this very object: see ui.h
  virtual void PointerUp() {}    // wherever that press ends
  virtual void Frame() {}
  virtual void Late() {}      // after animators and waits, before drawing
  virtual void DrawGui() {}   // twice a frame: layout and repaint
  virtual void Disabled() {}  // also before destruction
  virtual void Destroyed() {}
  virtual void Moved() {}       // the pose changed; called at most once until the pose is read
  virtual void Rearranged() {}  // the object got another parent or layer, or a parent did
  virtual void Changed() {}     // a clip wrote fields
  virtual void Paused(bool) {}  // the app went to the background, or came back
  virtual void Quit() {}

  // Says what it misses in its surroundings; never called in play. See engine/resources/proof.h.
  virtual void Check(Proof&) {}

  Object& object() const { return *object_; }
  Transform& transform() const;
  const Type& type() const { return *type_; }

  bool enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool active() const { return playing_; }  // enabled, on an object that is active in its tree
  bool dying() const;  // destroyed in this frame, alone or with its object, but still readable
  uint64_t activation() const { return activation_; }  // another one each time that it is enabled

  // Starts a routine that this component owns.
  Running Run(Routine routine) { return routines::Start(*this, std::move(routine)); }
  void StopRoutines() { routines::StopAll(*this); }

  // Calls a method of this component after some seconds of game time: CallIn(2, &Lift::Rise).
  // Ends like a routine.
  template <class C>
  void CallIn(float seconds, void (C::*method)()) {
    CallEvery(seconds, 0, method);
  }
  template <class C>
  void CallEvery(float first, float interval, void (C::*method)()) {
    CallLater(first, interval, static_cast<routines::Method>(method));
  }
  template <class C>
  void CancelCalls(void (C::*method)()) {  // all that are pending of it
    CancelLater(static_cast<routines::Method>(method));
  }

 private:
  friend class Object;
  friend class Play;
  friend void Destroy(Ref<Component>);
  friend Running routines::Start(Component&, Routine);
  friend void routines::StopAll(Component&);
  friend routines::Promise*& routines::Head(Component&);

  void CallLater(float first, float interval, routines::Method method);
  void CancelLater(routines::Method method);

  Object* object_ = nullptr;
  const Type* type_ = nullptr;
  routines::Promise* routines_ = nullptr;
  uint64_t activation_ = 0;
  bool enabled_ = true;
  bool created_ = false, started_ = false;
  bool playing_ = false;  // between Enabled and Disabled
  bool listed_ = false;   // started and on the lists of its hooks
  bool dying_ = false;

  BOOST_DESCRIBE_CLASS(Component, (), (), (), ())
};

#include "engine/object/describe.h"

// The component as one of that class or a derived one; none when it is another.
template <class T>
T* As(Component* component) {
  return component->type().Is(TypeOf<T>()) ? static_cast<T*>(component) : nullptr;
}

// Calls a method of a component by its name; false when it has none that takes these arguments.
bool Call(Component& component, std::string_view method, const Value* values, int count);

// The call that the engine is making, for messages about what came out of it.
class Calling {
 public:
  Calling(const Component& component, const char* call) : component_(component), call_(call) {}
  ~Calling() { now_ = outer_; }
  Calling(const Calling&) = delete;
  Calling& operator=(const Calling&) = delete;
  static std::string Now();  // "hero: Hero.Step"

 private:
  static inline const Calling* now_ = nullptr;
  const Component& component_;
  const char* call_;
  const Calling* outer_ = std::exchange(now_, this);
};

// Whether all of these are numbers. One that is none is reported together with the call that it
// comes from; whoever was handed it goes on without.
bool ReportNumber(const char* what, float number);
inline bool AreNumbers(const char* what, std::initializer_list<float> numbers) {
  for (float number : numbers)
    if (!IsNumber(number)) return ReportNumber(what, number);
  return true;
}

// Runs a call that the engine makes: what it throws ends it here, with one line in the log.
void ReportFault(const Component& component, const char* call);
template <class F>
void Guarded(const Component& component, const char* call, F&& f) {
  Calling here(component, call);
  try {
    f();
  } catch (...) {
    ReportFault(component, call);
  }
}
