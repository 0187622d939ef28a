#include "engine/graphics/camera.h"

#include "engine/graphics/screen.h"
#include "engine/object/object.h"

Ref<Camera> Camera::Main() { return nullptr; }
float Camera::aspect() const {
  return viewport.width * Screen::width() / (viewport.height * Screen::height());
}
Bounds Camera::view() const { return {}; }
vec3 Camera::ToWorld(vec2) const { return {}; }
vec2 Camera::ToScreen(const vec3&) const { return {}; }
vec2 Camera::ToViewport(const vec3&) const { return {}; }
void Camera::Enabled() {}
void Camera::Disabled() {}

COMPONENTS(Camera);
