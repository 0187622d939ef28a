/*
 * Moves an object along the line between two points, its place kept as a share from 0 to 1.
 * Starting reads both points and stands still; each frame the state then picks a direction, and
 * Move gains speed, shifts the share and stops or turns back at an end.
 */
#include "game/environment/lerp_move.h"

#include "engine/log.h"
#include "engine/time/time.h"

COMPONENTS(LerpMove);

void LerpMove::LerpMoveStart() {
  GetPositions();
  StopMovement();
}

void LerpMove::GetPositions() {
  if (!positionsHolder || positionsHolder->object().children().size() < 2)
    return Log::Error(object().path(),
                      " needs a positionsHolder with a child at its start and one at its end");
  for (int i = 0; i < 2; ++i)
    positions[i] = positionsHolder->object().Child(i)->transform().position();
  Destroy(positionsHolder->object());
}

void LerpMove::StopMovement() {
  moveState = STOP;
  actualSpeed = 0;
}

void LerpMove::LerpMoveUpdate() {
  if (MovingForward()) Move(1, moveForwardSpeed);
  else if (MovingBackWard()) Move(-1, moveBackWardSpeed);
}

void LerpMove::Move(float direction, float speed) {
  float end = direction > 0 ? 1 : 0;
  if (lerpIndex == end) return;
  actualSpeed = std::clamp(actualSpeed + acceleration * Time::delta(), 0.0f, speed);
  float distance = glm::distance(positions[0], positions[1]);
  // Dividing by the distance turns units into a share: speed 2 over 10 units adds 0.02 in 0.1
  // seconds. Equal places would divide by zero, so it arrives at once.
  lerpIndex =
      distance > 0 ? Clamp01(lerpIndex + actualSpeed * Time::delta() * direction / distance) : end;
  if (movingParent) movingParent->SetPosition(Lerp(positions[0], positions[1], lerpIndex));
  if (lerpIndex != end) return;
  if (direction < 0) StopMovement();
  else if (pingPongToStart) StartBackwardMove();
}
