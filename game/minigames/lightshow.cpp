/*
 * Triggers a row of animators one by one from a coroutine, whose handle keeps a second run from
 * starting meanwhile.
 */
#include "game/minigames/lightshow.h"

#include "engine/object/object.h"

COMPONENTS(Lightshow);

namespace {
constexpr float kNext = 0.1f;  // seconds from one light to the next
}

void Lightshow::Start() {
  if (mLights.empty()) mLights = object().GetAllBelow<Animator>();
}

void Lightshow::StartLightShow() {
  if (!mLightCoroutine) mLightCoroutine = Run(Flash());
}

Routine Lightshow::Flash() {
  for (const Ref<Animator>& light : mLights) {
    // A missing light still costs its pause.
    if (light) light->SetTrigger("action");
    co_await Seconds(kNext);
  }
}
