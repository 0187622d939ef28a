#include "game/input/fixed_joystick.h"

#include <algorithm>

#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/object/object.h"
#include "game/play/hero.h"
#include "game/play/hud.h"
#include "game/play/world.h"

COMPONENTS(Fixed_Joystick);

namespace {

constexpr float kDeadZone = 15;  // units of the canvas
constexpr float kWaits = 2;      // times as far away as the knob goes

bool MayClimb() {
  const Hero* hero = World::myHeroController.get();
  return hero && (hero->Is(Hero::Way::Ladder) || hero->cliffHanger);
}

}  // namespace

void Fixed_Joystick::Start() {
  Input::SetMultiTouch(true);
  knob_ = joystickImage->object().Get<RectTransform>();
  area_ = joystickImage->object().parent()->Get<RectTransform>();
  rest_ = knob_->position;
}

void Fixed_Joystick::TouchStart(int finger) {
  if (finger_ >= 0) return;
  Log::Game("Touch Start");
  finger_ = finger;
}

void Fixed_Joystick::TouchEnd2() {
  finger_ = -1;
  ResetJoystick();
  Hold(nullptr);
}

// A thumb that has waited there while it was hidden holds it again, as a key would still be held.
void Fixed_Joystick::Enabled() {
  if (!area_) return;
  for (const Touch& touch : Input::touches()) {
    vec2 away = glm::abs(area_->FromScreen(touch.position) - rest_);
    if (!touch.over() && std::max(away.x, away.y) < kWaits * clampJoystickValue)
      return TouchStart(touch.finger);
  }
}

// Whoever hides it takes it out of the player's hand.
void Fixed_Joystick::Disabled() {
  if (finger_ >= 0) TouchEnd2();
}

void Fixed_Joystick::Frame() {
  if (finger_ < 0) return;
  const std::vector<Touch>& touches = Input::touches();
  auto touch = std::find_if(touches.begin(), touches.end(),
                            [&](const Touch& touch) { return touch.finger == finger_; });
  if (touch == touches.end() || touch->over()) TouchEnd2();
  else Follow(touch->position);
}

// The knob stays in the dead zone or moves along one axis.
void Fixed_Joystick::Follow(vec2 pixel) {
  vec2 away = glm::clamp(area_->FromScreen(pixel) - rest_, vec2(-clampJoystickValue),
                         vec2(clampJoystickValue));
  float sideways = std::abs(away.x), upright = MayClimb() ? std::abs(away.y) : 0;
  if (std::max(sideways, upright) <= kDeadZone)
    away = glm::clamp(away, vec2(-kDeadZone), vec2(kDeadZone));
  else if (sideways >= upright) away.y = 0;
  else away.x = 0;
  knob_->SetPosition(rest_ + away);

  if (sideways > upright && std::abs(away.x) > kDeadZone)
    Hold(away.x > 0 ? &Hud::rightArrow : &Hud::leftArrow);
  else if (upright > sideways && std::abs(away.y) > kDeadZone)
    Hold(away.y > 0 ? &Hud::upArrow : &Hud::downArrow);
  else Hold(nullptr);
}

void Fixed_Joystick::Hold(Arrow arrow) {
  Hud* hud = Hud::Instance.get();
  if (hud && held_) hud->*held_ = false;
  if (hud && arrow) hud->*arrow = true;
  held_ = arrow;
}
