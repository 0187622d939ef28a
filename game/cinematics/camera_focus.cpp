#include "game/cinematics/camera_focus.h"

#include <algorithm>

#include "engine/graphics/camera.h"
#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/camera/aspect.h"
#include "game/camera/camera_follow.h"
#include "game/camera/camera_manager.h"
#include "game/play/stage.h"
#include "game/play/world.h"

COMPONENTS(ChangeCameraFocus);

namespace {

// Those that act again and again, in which he stands now: the last one tells where to look.
std::vector<Ref<ChangeCameraFocus>> around_him;

constexpr float kHalfOfHim = 0.5f;  // units, to each side
constexpr float kMissesHim = 0.8f;  // seconds without him in the picture
constexpr float kSteps = 0.3f;      // units: so far he has gone on

bool Same(const vec3& a, const vec3& b) { return glm::length(a - b) < 1e-5f; }

bool HeIsUnseen() {
  Ref<Camera> camera = Camera::Main();
  return camera && World::hero && !camera->view().Contains(World::hero->transform().position());
}

}  // namespace

void ChangeCameraFocus::Start() {
  CCFStart();
  bool tablet = AspectUtility::IsTabletAspect();
  if (deactivateInTabletScreen && tablet) object().SetActive(false);
  if (useAlternativeValues && tablet) lerpToPosition = altLerpToPosition;
  if (use2to1Values && AspectUtility::Is2to1Aspect()) lerpToPosition = altLerp2to1ToPosition;
}

void ChangeCameraFocus::CCFStart() {
  triggerEntered = lerpDummyHero = false;
  lerpIndex = 0;
}

void ChangeCameraFocus::CCFTriggerEnter() {
  if (noDetectionByTrigger || triggerEntered) return;
  triggerEntered = true;
  if (alwaysTrigger) {
    std::erase_if(around_him, [this](const auto& other) { return other.get() == this; });
    around_him.emplace_back(this);
  }
  if (changeCameraFollowSpeed) {
    CameraFollow::xSmooth = newFollowSpeed.x;
    CameraFollow::ySmooth = newFollowSpeed.y;
    CameraFollow::cinematicSpeedFactor = SpeedFactor();
  }
  Focus();
}

void ChangeCameraFocus::Focus() {
  if (changeFocusToHero) FocusOnHero();
  else ChangeFocusToScene();
}

// Who turns round where two of them meet never left the first, so that acts again.
void ChangeCameraFocus::TriggerExit(Collider&) {
  if (noDetectionByTrigger) return;
  triggerEntered = !alwaysTrigger;
  if (HeStandsHere(0)) return;  // a part of him that leaves isn't he
  // After a death he may be elsewhere.
  std::erase_if(around_him, [this](const auto& other) {
    return !other || (other.get() != this && !other->HeStandsHere(kHalfOfHim));
  });
  bool told = !around_him.empty() && around_him.back().get() == this;
  std::erase_if(around_him, [this](const auto& other) { return other.get() == this; });
  if (told && !around_him.empty()) around_him.back()->Focus();
}

bool ChangeCameraFocus::HeStandsHere(float beside) const {
  Ref<Collider> zone = object().Get<Collider>();
  if (!zone || !World::hero) return false;
  Bounds area = zone->bounds();
  area.min.x -= beside;
  area.max.x += beside;
  return area.Contains(World::hero->transform().position());
}

void ChangeCameraFocus::ResetTrigger() {
  if (triggerEntered) triggerEntered = !alwaysTrigger;
}

void ChangeCameraFocus::FocusOnHero() {
  Stage::bars.LetGo(*this);
  myClasses::CameraManager::ChangeFocusToHero();
  if (focusToSceneResetTrigger) focusToSceneResetTrigger->ResetLerp();
}

void ChangeCameraFocus::ChangeFocusToScene() {
  if (undisturbed) Stage::bars.By(*this);
  CameraFollow::hero = dummyHero;
  if (alwaysTrigger) CameraFollow::view = dummyHero;
  if (lerpSpeed <= 0 || !dummyHero) return;
  CameraFollow::cinematicSpeedFactor = SpeedFactor();
  lerpStartPosition = dummyHero->position();
  lerpIndex = 0;
  lerpDummyHero = true;
}

void ChangeCameraFocus::Frame() {
  FetchHim();
  if (!lerpDummyHero || !dummyHero || !lerpToPosition) return;
  vec3 goal = lerpToPosition->position();
  float step = lerpSpeed * Time::delta();
  if (lerpSpeedLinear) {
    lerpIndex = Clamp01(lerpIndex + step);
    dummyHero->SetPosition(Lerp(lerpStartPosition, goal, lerpIndex));
  } else {
    dummyHero->SetPosition(Lerp(dummyHero->position(), goal, step));
  }
  if (!CameraFollow::thisTransform || !Same(CameraFollow::thisTransform->position(), goal)) return;
  CameraFollow::cinematicSpeedFactor = 1;
  lerpDummyHero = false;
}

// A view belongs to whoever stands there, and he may have left it by ways that nobody thought of.
void ChangeCameraFocus::FetchHim() {
  bool shows = alwaysTrigger && !changeFocusToHero && World::hero && CameraFollow::hero &&
               CameraFollow::hero == dummyHero;
  unseen_for_ = shows && HeIsUnseen() ? unseen_for_ + Time::delta() : 0;
  if (unseen_for_ > kMissesHim) FocusOnHero();
}

void ChangeCameraFocus::ResetLerp() {
  lerpDummyHero = false;
  if (dummyHero) dummyHero->SetLocalPosition(vec3(0));
}

void ChangeCameraFocus::SetLerpToDone() {
  lerpIndex = 1;
  SetDummyHeroToFinalLerp();
}

void ChangeCameraFocus::SetDummyHeroToFinalLerp() {
  if (dummyHero && lerpToPosition) dummyHero->SetPosition(lerpToPosition->position());
}

void ChangeCameraFocus::ChangeCameraHorizontalSpeed(float speed) { CameraFollow::xSmooth = speed; }
void ChangeCameraFocus::ChangeCameraVerticalSpeed(float speed) { CameraFollow::ySmooth = speed; }
void ChangeCameraFocus::ChangeCameraFocusToHero_Seconds(float seconds) { Run(ShowFor(seconds)); }

// Nobody steers him unseen: the picture comes back as soon as he goes on. A boat that carries him
// is no step of his.
Routine ChangeCameraFocus::ShowFor(float seconds) {
  co_await Seconds(std::min(kGlance, seconds));
  auto place = [] { return World::hero ? World::hero->transform().local_position() : vec3(0); };
  const vec3 stood = place();
  for (float left = seconds - kGlance; left > 0; left -= Time::delta()) {
    if (HeIsUnseen() && glm::distance(place(), stood) > kSteps) break;
    co_await NextFrame();
  }
  GoBack();
}

// To him, or to the view in which he stands.
void ChangeCameraFocus::GoBack() {
  FocusOnHero();
  Ref<ChangeCameraFocus> view = around_him.empty() ? nullptr : around_him.back();
  if (view && view->HeStandsHere(kHalfOfHim)) view->Focus();
}
