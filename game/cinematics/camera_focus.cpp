#include "game/cinematics/camera_focus.h"

#include <algorithm>

#include "engine/graphics/camera.h"
#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/camera/aspect.h"
#include "game/camera/camera_follow.h"
#include "game/camera/camera_manager.h"
#include "game/input/my_input.h"
#include "game/play/hero.h"
#include "game/play/stage.h"
#include "game/play/world.h"

COMPONENTS(ChangeCameraFocus);

namespace {

// Those that act again and again, in which he stands now: the last one tells where to look.
std::vector<Ref<ChangeCameraFocus>> around_him;

constexpr float kHalfOfHim = 0.5f;  // units, to each side
constexpr float kMissesHim = 0.8f;  // seconds without him in the picture
constexpr float kSteps = 0.3f;      // units: so far he has gone on
constexpr float kStands = 0.5f;     // units a second: any step is faster
constexpr float kRests = 0.8f;      // seconds that he has stood: he has time to look

bool Same(const vec3& a, const vec3& b) { return glm::length(a - b) < 1e-5f; }

bool HeIsUnseen() {
  Ref<Camera> camera = Camera::Main();
  return camera && World::hero && !camera->view().Contains(World::hero->transform().position());
}

// A boat that carries him is no step of his.
vec3 HisPlace() { return World::hero ? World::hero->transform().local_position() : vec3(0); }

bool HeIsSteered() {
  Ref<Hero> hero = World::myHeroController;
  return MyInput::AnyPush() && !(hero && hero->blockMovent);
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
  Ref<BoxCollider> he = World::hero ? World::hero->Get<BoxCollider>() : nullptr;
  if (!zone || !he) return false;
  Bounds area = zone->bounds();
  area.min.x -= beside;
  area.max.x += beside;
  return area.Contains(he->bounds().center());  // his soles may be below it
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
void ChangeCameraFocus::ChangeCameraFocusToHero_Seconds(float seconds) {
  shows_.Stop();
  shows_ = Run(ShowFor(seconds, true));
}

// Nobody steers him unseen: whoever pushes a key has the picture back at once, and whoever was on
// his way already has it after a glance.
Routine ChangeCameraFocus::ShowFor(float seconds, bool once_more) {
  vec3 stood = HisPlace();
  float shown = 0;
  for (bool on_his_way = once_more; shown < seconds; shown += Time::delta()) {
    bool steered = HeIsSteered();
    if (steered || shown > kGlance) on_his_way = false;
    if (on_his_way) stood = HisPlace();
    if (HeIsUnseen() && (steered || glm::distance(HisPlace(), stood) > kSteps)) break;
    co_await NextFrame();
  }
  GoBack();
  if (once_more && shown < std::min(kGlance, seconds))
    shows_ = Run(ShowOnceHeRests(seconds - shown));
}

bool ChangeCameraFocus::HeRests() {
  const vec3 stood = std::exchange(stood_, HisPlace());
  const bool moves = glm::distance(stood_, stood) > kStands * Time::delta();
  const bool pushes = MyInput::LeftKeyPressed() || MyInput::RightKeyPressed();  // at a wall, too
  rests_ = moves || pushes || HeIsSteered() ? 0 : rests_ + Time::delta();
  return rests_ >= kRests;
}

// He was too quick to have seen anything. Within this time nobody wonders what it has to do with
// him.
Routine ChangeCameraFocus::ShowOnceHeRests(float within) {
  const Ref<Transform> seen = CameraFollow::hero;
  for (rests_ = 0; !HeRests(); within -= Time::delta()) {
    if (within < 0 || CameraFollow::hero != seen) co_return;  // or there is something else to see
    co_await NextFrame();
  }
  ChangeFocusToScene();
  shows_ = Run(ShowFor(std::max(kGlance, within), false));
}

// To him, or to the view in which he stands.
void ChangeCameraFocus::GoBack() {
  FocusOnHero();
  Ref<ChangeCameraFocus> view = around_him.empty() ? nullptr : around_him.back();
  if (view && view->HeStandsHere(kHalfOfHim)) view->Focus();
}
