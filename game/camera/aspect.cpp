#include "game/camera/aspect.h"

#include <limits>

#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "engine/ui/canvas.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/screen_manager.h"

COMPONENTS(AspectUtility, WindowShape, AspectCanvas);

namespace {

constexpr float kReference = 1.777778f;
constexpr float kMostCutOff = 0.2f;  // of the ratio; what is further off gets bars instead
constexpr Rect kWholeScreen{0, 0, 1, 1};
constexpr double kRests = 0.3;  // seconds without another size

vec2 ScreenSize() { return {Screen::width(), Screen::height()}; }

// Two shapes that differ only from the third decimal on count as one.
int Hundredths(float ratio) { return static_cast<int>(ratio * 100); }

}  // namespace

float AspectUtility::ScreenRatio() { return ScreenSize().x / ScreenSize().y; }

void AspectUtility::Measure() {
  float ratio = wantedAspectRatio = ScreenRatio();
  isTabletAspect |= IsTablet(ratio);
  is16to10Aspect |= ratio > 1.55f && ratio <= 1.65f;
  is16to9Aspect |= ratio > 1.68f && ratio <= 1.88f;
  is2to1Aspect |= ratio > 1.9f && ratio <= 2.25f;
  SetCamera();
}

void AspectUtility::Create() {
  if (!registerdCallback) {
    ScreenManager::GetInstance()->OnResoultionChange.Add(this, &AspectUtility::OnChangeResolution);
    registerdCallback = true;
  }
  Measure();
  if (m_ScaleCameraOrthByReferenceAspect && cam) cam->size *= kReference / wantedAspectRatio;
}

void AspectUtility::Destroyed() {
  if (Ref<ScreenManager> screen = ScreenManager::GetInstance())
    screen->OnResoultionChange.Remove(this, &AspectUtility::OnChangeResolution);
}

void AspectUtility::SetCamera() {
  cam = object().Get<Camera>();
  if (!cam) cam = Camera::Main();
  if (!cam) return;
  mMainCamera |= cam == Camera::Main();

  auto lying = [this](float shape) { return shape < 1 && landscapeModeOnly ? 1 / shape : shape; };
  float ratio = lying(ScreenRatio()), wanted = lying(wantedAspectRatio);
  if (Hundredths(ratio) == Hundredths(wanted)) {
    cam->viewport = kWholeScreen;
    if (!mMainCamera) return;
    ScreenRect = WorldTransformRect = kWholeScreen;
    return RemoveBars();
  }
  float inset = 1 - std::min(ratio, wanted) / std::max(ratio, wanted);
  bool cut_off = ratio < wanted && wanted - ratio < kMostCutOff;
  if (ratio > wanted) cam->viewport = {inset / 2, 0, 1 - inset, 1};
  else if (cut_off) cam->viewport = {0, -inset / 2, 1, 1 + inset};
  else cam->viewport = {0, inset / 2, 1, 1 - inset};
  if (!mMainCamera) return;

  WorldTransformRect = cam->viewport;
  ScreenRect = cut_off ? kWholeScreen : cam->viewport;
  mCutOff |= cut_off;
  if (!backgroundCam) PaintBars();
  else if (cut_off) RemoveBars();
}

void AspectUtility::OnChangeResolution() {
  if (mMainCamera) RemoveBars();
  SetCamera();
}

void AspectUtility::PaintBars() {
  backgroundCam = MakeObject("BackgroundCam")->Add<Camera>();
  backgroundCam->depth = std::numeric_limits<int>::min();
  backgroundCam->mask = {};
}

void AspectUtility::RemoveBars() {
  if (backgroundCam) Destroy(backgroundCam->object());
  backgroundCam = nullptr;
}

float AspectUtility::GetRatio() { return ScreenRatio() / kReference; }

int AspectUtility::screenWidth() { return static_cast<int>(screenRect().width); }
int AspectUtility::screenHeight() { return static_cast<int>(screenRect().height); }
int AspectUtility::xOffset() { return static_cast<int>(screenRect().x); }
int AspectUtility::yOffset() { return static_cast<int>(screenRect().y); }

int AspectUtility::WorldWidth() {
  return static_cast<int>(ScreenSize().x * WorldTransformRect.width);
}
int AspectUtility::WorldHeight() {
  return static_cast<int>(ScreenSize().y * WorldTransformRect.height);
}

Rect AspectUtility::screenRect() {
  vec2 size = ScreenSize();
  return {ScreenRect.x * size.x, ScreenRect.y * size.y, ScreenRect.width * size.x,
          ScreenRect.height * size.y};
}

vec2 AspectUtility::mousePosition() { return Input::mouse() - vec2(xOffset(), yOffset()); }

vec2 AspectUtility::guiMousePosition() {
  vec2 mouse(Input::mouse().x, ScreenSize().y - Input::mouse().y);
  Rect seen = screenRect();
  vec2 corner(seen.x, seen.y);
  return glm::clamp(mouse, corner, corner + vec2(seen.width, seen.height));
}

void WindowShape::Frame() {
  if (std::exchange(seen_, ScreenSize()) != seen_) since_ = Time::real_now();
  if (AspectUtility::wantedAspectRatio == AspectUtility::ScreenRatio() ||
      Time::real_now() - since_ < kRests)
    return;
  object().Get<AspectUtility>()->Measure();
  OnNewShape();
}

void AspectCanvas::Create() {
  drawn_ = object().Get<Canvas>()->referenceSize;
  Widen();
  WindowShape::OnNewShape.Add(this, &AspectCanvas::Widen);
}

void AspectCanvas::Widen() {
  vec2 size = drawn_;
  if (AspectUtility::IsCutoff()) size.x *= ScreenSize().y / AspectUtility::WorldHeight();
  else if (DeveloperCfg::IsMobile()) size.x *= kReference / AspectUtility::ScreenRatio();
  object().Get<Canvas>()->SetReferenceSize(size);
}
