/*
 * Turns bounds kept relative to a segment into world coordinates and hands them to CameraFollow
 * when a collider enters. The three main change flags are independent, so one entry may alter
 * height, pace and width together.
 */
#include "game/world/camera_bounds.h"

#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/camera/camera_follow.h"
#include "game/world/world_triggers.h"

COMPONENTS(CameraBounds);

void CameraBounds::Start() {
  triggerActive = true;
  if (lerpUpSpeed == 0) lerpUpSpeed = 1;
}

void CameraBounds::Check(Proof& proof) {
  if (changeHorizontalBounds)
    proof.Expect(horizontalMinMaxBounds.x <= horizontalMinMaxBounds.y, "horizontalMinMaxBounds",
                 "the left bound before the right one");
  // What follows concerns the vertical bounds alone, so a place that leaves them as they are is
  // done here.
  if (!changeCameraBounds) return;
  proof.Expect(camMinMaxY.x <= camMinMaxY.y, "camMinMaxY", "the lower bound before the upper one");
  if (Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>())
    proof.Expect(segment->Shows(transform().position(), camMinMaxY), "camMinMaxY",
                 "bounds that show who stands there");
}

void CameraBounds::TriggerEnter(Collider&) {
  if (!triggerActive) return;
  triggerActive = false;
  Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
  // Read on entry, because Chapter::PlaceSegments moves segments. One at height 10 turns bounds of
  // -2 and 6 into 8 and 16; without a segment the numbers count as world coordinates.
  vec2 origin(segment ? segment->transform().position() : vec3(0));
  if (changeCameraBounds) {
    vec2 bounds = camMinMaxY + origin.y;
    CameraFollow::GlideToBoundsYaxe(bounds);
    if (changeRespawnMinMax) CameraFollow::SetRespawnBoundsYaxe(bounds.x, bounds.y);
  }
  if (changeCameraFollowSpeed) CameraFollow::SetPace(cameraFollowSpeed, lerpUpSpeed, lerpDownSpeed);
  if (changeHorizontalBounds)
    CameraFollow::CameraBoundsXaxe(origin.x + horizontalMinMaxBounds.x,
                                   origin.x + horizontalMinMaxBounds.y);
}
