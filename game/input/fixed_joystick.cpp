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
constexpr float kNear = 2;       // times as far away as the knob goes

bool MayClimb() {
  const Hero* hero = World::myHeroController.get();
  return hero && (hero->Is(Hero::Way::Ladder) || hero->cliffHanger);
}

const Touch* TouchOf(int finger) {
  for (const Touch& touch : Input::touches())
    if (touch.finger == finger && !touch.over()) return &touch;
  return nullptr;
}

}  // namespace

void Fixed_Joystick::Start() {
  Input::SetMultiTouch(true);
  knob_ = joystickImage->object().Get<RectTransform>();
  area_ = joystickImage->object().parent()->Get<RectTransform>();
  rest_ = knob_->position;
}

void Fixed_Joystick::TouchStart(int finger) {
  Log::Game("Touch Start");
  std::erase(fingers_, finger);
  fingers_.push_back(finger);
}

void Fixed_Joystick::TouchEnd2() {
  fingers_.clear();
  ResetJoystick();
  Hold(nullptr);
}

bool Fixed_Joystick::IsNear(vec2 pixel) const {
  vec2 away = glm::abs(area_->FromScreen(pixel) - rest_);
  return std::max(away.x, away.y) < kNear * clampJoystickValue;
}

// Thumbs that have waited there while it was hidden hold it again, as a key would still be held.
void Fixed_Joystick::Enabled() {
  if (!area_) return;
  for (const Touch& touch : Input::touches())
    if (!touch.over() && IsNear(touch.position)) TouchStart(touch.finger);
}

// Whoever hides it takes it out of the player's hand.
void Fixed_Joystick::Disabled() {
  if (!fingers_.empty()) TouchEnd2();
}

void Fixed_Joystick::Frame() {
  // A quick thumb comes down beside it, and slides in.
  for (const Touch& touch : Input::touches()) {
    bool holds = std::find(fingers_.begin(), fingers_.end(), touch.finger) != fingers_.end();
    if (!holds && touch.phase == Touch::Phase::Moved && IsNear(touch.position))
      TouchStart(touch.finger);
  }
  if (fingers_.empty()) return;
  std::erase_if(fingers_, [](int finger) { return !TouchOf(finger); });
  if (fingers_.empty()) TouchEnd2();
  else Follow(TouchOf(fingers_.back())->position);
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
