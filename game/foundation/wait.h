// Routines that put off a single call. The component that runs one owns it: the call is dropped
// when that component goes or its object is deactivated, whatever becomes of the receiver.
//
//   Run(myClasses::Wait::CallMethod(0.5f, this, &Letter::MakeKinematik));
//
// Names are for what data and clips call.
#pragma once
#include <functional>
#include <string>
#include <type_traits>

#include "engine/object/object.h"

namespace myClasses::Wait {

using Callback = std::function<void()>;

// A call to one component, checked by the compiler and dropped when that component has gone:
//
//   Run(CallMethod(0.2f, &lift, &Lift::Activate));
template <class C, class R, class B, class... A>
Callback CallTo(Ref<C> receiver, R (B::*method)(A...), std::type_identity_t<A>... arguments) {
  return [=] {
    if (!receiver || receiver->dying()) return;
    if constexpr (std::is_same_v<R, Routine>) receiver->Run(((*receiver).*method)(arguments...));
    else ((*receiver).*method)(arguments...);
  };
}

// After some seconds of game time, so never while the game is paused.
Routine CallMethod(float waitTime, std::string methodName, Ref<Object> caller);
Routine CallMethod(float waitTime, Callback callback);
template <class C, class R, class B, class... A>
Routine CallMethod(float waitTime, C* receiver, R (B::*method)(A...),
                   std::type_identity_t<A>... arguments) {
  return CallMethod(waitTime, CallTo(Ref<C>(receiver), method, std::move(arguments)...));
}
template <class C, class R, class B, class... A>
Routine CallMethod(float waitTime, Ref<C> receiver, R (B::*method)(A...),
                   std::type_identity_t<A>... arguments) {
  return CallMethod(waitTime, CallTo(receiver, method, std::move(arguments)...));
}

// Once this frame is drawn.
Routine CallMethodAtEndFrame(std::string methodName, Ref<Object> caller);
Routine CallMethodAtEndFrame(Callback callback);

Routine CallMethodAtNextFixedUpdate(Callback callback);  // after the next physics step

// Tested at once, then after every physics step. The argument is taken when the routine is built;
// of a List that means the shared one.
template <class T>
Routine UntilCondition(T argument, std::type_identity_t<std::function<bool(const T&)>> condition,
                       Callback callback) {
  auto holds = [&] { return condition(argument); };
  co_await Until(holds);
  callback();
}

// For a load of a resource or a scene: whatever can say that it is done.
template <class Request>
Routine UntilResourceRequestIsDone(Request request, Callback callback) {
  return UntilCondition(
      request, [](const Request& load) { return load.done(); }, std::move(callback));
}

}  // namespace myClasses::Wait

namespace myClasses::MyCoroutines {

// Moves the target in equal steps, one per frame, the first of them at its own place. When the
// steps don't add up to 100 % it stops short of the destination.
Routine LerpToPosition(vec3 destination, Ref<Object> target, int speedInPercent);

}  // namespace myClasses::MyCoroutines
