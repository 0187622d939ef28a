/*
 * Lays a rectangle on the joystick's canvas over a thing of the world, anew each frame, and asks
 * the joystick what the first finger did there. Create and Start settle the camera, the collider
 * and the offset, and switch the component off on a desktop or when there is nothing to measure.
 * Frame then tells its listeners of clicks, presses and releases. PointerDown and PointerUp work
 * apart from that, for letter dispensers.
 */
#include "game/input/touch_button_world.h"

#include "engine/graphics/screen.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/camera/aspect.h"
#include "game/foundation/developer_cfg.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/machines/display.h"
#include "game/play/hero.h"

COMPONENTS(TouchButtonWorld);

namespace {
// In units of the canvas, in a square picture: wider ones show more of the world.
constexpr vec2 kLetterSize{82.5f, 110};
}  // namespace

void TouchButtonWorld::Create() {
  float screen = static_cast<float>(Screen::width()) / static_cast<float>(Screen::height());
  float shape = AspectUtility::wantedAspectRatio;
  // The wanted shape counts if it is set, else the screen's. At 1.5 the area becomes 55 by about
  // 73 units. A size from the scene is replaced.
  if (!isUseMachineTrigger) altLetterTouchSize = kLetterSize / (shape > 0 ? shape : screen);
  if (!DeveloperCfg::IsMobile()) return SetEnabled(false);
  sprite_ = object().Get<SpriteRenderer>();
  if (!m_BoxCollider) m_BoxCollider = object().Get<BoxCollider>();
  if (!m_Camera) m_Camera = Camera::Main();
}

void TouchButtonWorld::Start() {
  if (!m_BoxCollider && !sprite_) return SetEnabled(false);
  if (isUseMachineTrigger) display_ = object().parent()->GetBelow<Display>();
  m_OffsetPosition = m_BoxCollider ? vec3(m_BoxCollider->offset, 0) : vec3(0);
}

vec2 TouchButtonWorld::SpriteSize() const {
  return sprite_->sprite->bounds().max * sprite_->sprite->pixels();
}

// By way of the screen, since the picture need not fill it.
vec2 TouchButtonWorld::OnSheet(const vec3& place) const {
  const RectTransform& sheet = MyInput::m_TouchJoyStick->canvas();
  return sheet.FromScreen(m_Camera->ToScreen(place)) - vec2(sheet.rect().x, sheet.rect().y);
}

vec2 TouchButtonWorld::ThingSize() const {
  if (!m_BoxCollider) return SpriteSize();
  vec3 corner = m_BoxCollider->transform().position() + vec3(m_BoxCollider->offset, 0);
  // Subtracting two mapped points cancels where the collider lies and leaves its size as the
  // camera shows it.
  return OnSheet(corner + vec3(m_BoxCollider->size, 0)) - OnSheet(corner);
}

void TouchButtonWorld::Frame() {
  const Ref<TouchJoystick>& touch = MyInput::m_TouchJoyStick;
  if (!touch) return;
  // seen_ is set only below the pause check, so paused frames before that go on measuring the
  // thing itself.
  vec2 size = seen_ ? altLetterTouchSize : ThingSize();
  if (m_DynamicScale && !m_BoxCollider) {
    size = SpriteSize() / 4.0f;
    m_OffsetPosition = vec3(0);
  }
  vec2 middle = OnSheet(transform().position() + m_OffsetPosition);
  Rect area{middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
  if (DeveloperCfg::mTestMode) ShowArea(middle, size);
  if (Time::scale() <= 0) return;

  seen_ = true;
  if (!m_ClickDelegate.empty() && touch->SteadyTouchDown(area, 0, false)) Tell(m_ClickDelegate);
  if (touch->OnTouchDown(area, 0)) {
    Tell(m_TouchDownDelegate);
    touched_ = true;
  } else if (touched_ && touch->OnTouchUp(0)) {
    Tell(m_TouchUpDelegate);
    touched_ = false;
  }
}

void TouchButtonWorld::Tell(OnClick& owner) {
  if (owner.empty()) return;
  Log::Game("Click-Action activated in TouchButtonWorld");
  owner(*this);
}

void TouchButtonWorld::ShowArea(vec2 middle, vec2 size) {
  if (!marker_) {
    marker_ = MakeObject("touch area", MyInput::m_TouchJoyStick->canvas().object())->Add<Image>();
    marker_->color = {Random::Real(0, 1), Random::Real(0, 1), Random::Real(0, 1)};
    // Anchored at the lower left corner, the marker can take what OnSheet returns as it is.
    marker_->object().Get<RectTransform>()->SetAnchor(vec2(0));
  }
  Ref<RectTransform> place = marker_->object().Get<RectTransform>();
  place->SetPosition(middle);
  place->SetSize(size);
}

// The finger reaches a dispenser's collider even while touches of the canvas are not heard of.
void TouchButtonWorld::PointerDown() {
  if (!isUseMachineTrigger || Time::scale() <= 0) return;
  if (display_->displayOn) Hero::m_TouchButtonDown = true;
  else display_->PressInVain();
}
// Asks for no condition, so a release during a pause also clears the flag.
void TouchButtonWorld::PointerUp() { Hero::m_TouchButtonDown = false; }

void TouchButtonWorld::Destroyed() {
  // The marker hangs on the joystick's canvas, not under this object, so it has to be removed
  // separately.
  if (marker_) Destroy(marker_->object());
}
