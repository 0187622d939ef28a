/*
 * Keeps track of the cameras, turns the pose and settings of each enabled one into a view for the
 * batch, and converts places between the world, the viewport and pixels. The conversions and the
 * drawing both rest on reach(), half the extent that a camera sees. DrawAll sorts the renderers
 * once, then goes through the enabled cameras by depth: it opens a view, fills it in, lets the
 * lights shine and the renderers draw. That order matters, as what is put in belongs to the view
 * opened last.
 */
#include "engine/graphics/camera.h"

#include "engine/graphics/batch.h"
#include "engine/graphics/enabled.h"
#include "engine/graphics/light.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "engine/object/object.h"
#include "engine/resources/limits.h"

namespace {

constexpr float kShifted = 50;  // units, at most

std::vector<Camera*>& All() {
  static auto* all = new std::vector<Camera*>;
  return *all;
}

}  // namespace

Camera::Camera() { All().push_back(this); }
Camera::~Camera() { std::erase(All(), this); }

void Camera::Enabled() { AllEnabled<Camera>().push_back(this); }
void Camera::Disabled() { std::erase(AllEnabled<Camera>(), this); }

Ref<Camera> Camera::Main() {
  Camera* found = nullptr;
  // The first one made that isn't kept wins; a kept one only holds the place until another turns
  // up. With none that fits the result is null.
  for (Camera* camera : All())
    if (camera->main && camera->enabled() && camera->object().active() &&
        !camera->object().dying() && (!found || found->object().kept()))
      found = camera;
  return found;
}

float Camera::aspect() const {
  return viewport.width * Screen::width() / (viewport.height * Screen::height());
}

vec2 Camera::reach() const {
  float shape = aspect();
  // With size 5, leastAspect 1.6 and a shape of 0.8 the factor is 2 and the reach (8, 10), as wide
  // as at 1.6. The tiny least size keeps later divisions from zero.
  return std::max(size, 1e-3f) * std::max(1.0f, leastAspect / shape) * vec2(shape, 1);
}

Bounds Camera::view() const {
  const Pose& pose = transform().pose();
  vec2 half = reach();
  // The box around a turned view: turned by 90 degrees, a reach of (8, 5) becomes (5, 8).
  vec2 x = abs(Rotate({half.x, 0}, pose.angle)), y = abs(Rotate({0, half.y}, pose.angle));
  return {vec2(pose.position) - x - y, vec2(pose.position) + x + y};
}

vec2 Camera::ToViewport(const vec3& world) const {
  const Pose& pose = transform().pose();
  vec3 seen = glm::conjugate(pose.full_rotation()) * (world - pose.position);
  return vec2(seen) / (2.0f * reach()) + 0.5f;
}

vec2 Camera::ToScreen(const vec3& world) const {
  vec2 within =
      vec2(viewport.x, viewport.y) + ToViewport(world) * vec2(viewport.width, viewport.height);
  return within * vec2(Screen::width(), Screen::height());
}

vec3 Camera::ToWorld(vec2 pixel) const {
  const Pose& pose = transform().pose();
  vec2 within = (pixel / vec2(Screen::width(), Screen::height()) - vec2(viewport.x, viewport.y)) /
                vec2(viewport.width, viewport.height);
  vec2 seen = (within - 0.5f) * 2.0f * reach();
  return vec3(vec2(pose.position) + Rotate(seen, pose.angle), 0);
}

void Camera::DrawAll(Batch& batch) {
  Renderer::Sort();
  std::vector<Camera*>& cameras = AllEnabled<Camera>();
  // Nearly always in order already; equal ones stay as they were enabled.
  for (size_t i = 1; i < cameras.size(); ++i)
    for (size_t j = i; j > 0 && cameras[j]->depth < cameras[j - 1]->depth; --j)
      std::swap(cameras[j], cameras[j - 1]);
  for (const Camera* camera : cameras) {
    const Pose& pose = camera->transform().pose();
    quat turn = glm::conjugate(pose.full_rotation());
    // No depth is left in the view, so nothing is cut off for being too near or too far.
    vec3 scale(1.0f / camera->reach(), 0);
    Batch::View& view = batch.Look();
    view.matrix = glm::mat4(glm::mat3_cast(turn));
    for (int column = 0; column < 3; ++column) view.matrix[column] *= glm::vec4(scale, 1);
    view.matrix[3] = glm::vec4(scale * (turn * -pose.position), 1);
    view.viewport = camera->viewport;
    // Pixels for each unit: a view 1080 pixels high with a reach of 5 gives 540 / 5 = 108.
    view.sharpness = camera->viewport.height * Screen::height() / 2 * scale.y;
    view.clears = camera->clears;
    view.background = camera->background;
    if (view.clears && view.viewport == Rect{0, 0, 1, 1}) batch.Cover();
    // Through a camera that is tilted out of the plane, what lies deeper is seen shifted.
    Bounds seen = camera->view();
    if (pose.tilted) seen = {seen.min - kShifted, seen.max + kShifted};
    Light::Shine(batch, seen);
    Renderer::DrawAll(batch, seen, camera->mask);
  }
}

COMPONENTS(Camera);
const Limits<Camera> limits{{"size", 0.1, 1000}};
