/*
 * The waiting routines let their time pass first and then make one call, by name or through a
 * callback; the last routine moves a target over several frames.
 */
#include "game/foundation/wait.h"

namespace myClasses::Wait {

Routine CallMethod(float waitTime, std::string methodName, Ref<Object> caller) {
  co_await Seconds(waitTime);
  // The receiver may have gone during the wait, so it is tested only now.
  if (caller) caller->Send(methodName);
}

Routine CallMethod(float waitTime, Callback callback) {
  co_await Seconds(waitTime);
  callback();
}

Routine CallMethodAtEndFrame(std::string methodName, Ref<Object> caller) {
  co_await EndOfFrame();
  if (caller) caller->Send(methodName);
}

Routine CallMethodAtEndFrame(Callback callback) {
  co_await EndOfFrame();
  callback();
}

Routine CallMethodAtNextFixedUpdate(Callback callback) {
  co_await PhysicsStep();
  callback();
}

}  // namespace myClasses::Wait

namespace myClasses::MyCoroutines {

Routine LerpToPosition(vec3 destination, Ref<Object> target, int speedInPercent) {
  vec3 from = target->transform().position();
  float speed = static_cast<float>(speedInPercent) * 0.01f;
  // With 30 percent, t is 0, 0.3, 0.6 and 0.9, so he stops at nine tenths of the way. The
  // percentage must be above 0, or the loop never ends.
  for (float t = 0; t <= 1; t += speed) {
    target->transform().SetPosition(Lerp(from, destination, t));
    co_await EndOfFrame();
  }
}

}  // namespace myClasses::MyCoroutines
