#include "game/camera/camera_follow.h"

#include <optional>

#include "engine/log.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/hud.h"
#include "game/play/stage.h"
#include "game/play/world.h"

COMPONENTS(CameraFollow);

namespace {

constexpr float kThumbs = 0.18f;         // of half the picture's height, which thumbs cover
constexpr vec2 kHeights{106, 120};       // between which it stays until a segment says otherwise
constexpr float kFarAway = 20000;        // to both sides: no bound at all
constexpr float kEpilogueHeight = 1000;  // the same up and down
constexpr float kReturns = 3;            // of the way to him, a second, after a shot
constexpr float kWalkingSpeed = 1;       // units a second; who is slower stands,
constexpr float kInVain = 0.3f;          // and who has got nowhere for so many seconds
constexpr float kSeen = 0.9f;    // of half the picture's width from its middle things are seen;
constexpr float kAside = 0.65f;  // so far it goes aside for them,
constexpr float kShares = 0.5f;  // so far what is shown elsewhere leaves the middle for him
constexpr float kFound = 0.7f;   // of half the picture's width: he is well within it again
constexpr float kGathers = 60;   // units a second, downwards, in a second
constexpr float kPaceTurns = 4;  // times as fast as it follows: no jolt, and it never swings beyond

// Lower bounds win where they lie above the upper ones.
float Clamp(float value, float least, float most) {
  return value < least ? least : std::min(value, std::max(least, most));
}

// What happens beside him stays in the picture with him, for as long as there is room for both.
std::optional<float> MiddleWithWhatHappens(float reach) {
  if (!Stage::beside || !World::hero) return std::nullopt;
  float him = World::hero->transform().position().x, way = Stage::beside.wish().x - him;
  float beyond = std::abs(way) - kSeen * reach;
  if (beyond < 0 || beyond > kAside * reach) return std::nullopt;
  return him + std::copysign(beyond, way);
}

// And he stays in it with what is shown elsewhere: somebody steers him. Only a glance at what is
// too far away for both does without him.
float MiddleWithHim(float shown, float reach, bool is_glance) {
  if (Stage::bars || !World::hero) return shown;
  float way = World::hero->transform().position().x - shown;
  float beyond = std::abs(way) - kSeen * reach;
  if (beyond < 0 || (is_glance && beyond > kShares * reach)) return shown;
  return shown + std::copysign(beyond, way);
}

}  // namespace

void CameraFollow::CameraBoundsYaxe(float minY, float maxY) {
  minXAndY.y = minY;
  maxXAndY.y = maxY;
}

void CameraFollow::GlideToBoundsYaxe(vec2 lowest_highest) {
  oldminY = minXAndY.y;
  oldmaxY = maxXAndY.y;
  newminY = lowest_highest.x;
  newmaxY = lowest_highest.y;
  CameraBoundsYaxe(newminY, newmaxY);
}

void CameraFollow::SetPace(vec2 smooth, float up, float down) {
  xSmooth = smooth.x;
  ySmooth = smooth.y;
  lerpUpSpeed = up;
  lerpDownSpeed = down;
}

void CameraFollow::CameraBoundsXaxe(float minX, float maxX) {
  minXAndY.x = minX;
  maxXAndY.x = maxX;
}

void CameraFollow::Create() {
  Log::Game("Follow camera on");
  if (Ref<Camera> camera = Camera::Main()) cameraStartZoom = camera->size;
  // Before the first segment has spoken, the camera sees as much as the scene gave it.
  if (cameraZoom == vec2(0)) cameraZoom = vec2(cameraStartZoom);
  if (!epilogueCamera && startZoomPositionA && startZoomPositionB)
    zoomPositions = {startZoomPositionA->position().x, startZoomPositionB->position().x};
}

void CameraFollow::Start() {
  Stage::shot = false;  // whoever left the last scene may have left in the middle of one
  cinematicSpeedFactor = 1;
  thisTransform = transform();
  myCamera = Camera::Main();
  if (myCamera) size_ = myCamera->size;
  Ref<Object> start = FindTagged("start_point");
  startPoint = start ? &start->transform() : nullptr;

  respawncamMinMaxY = kHeights;
  CameraBoundsYaxe(kHeights.x, kHeights.y);
  CameraBoundsXaxe(-kFarAway, kFarAway);

  newminY = newmaxY = oldminY = oldmaxY = 0;
  if (epilogueCamera) {
    newminY = -kEpilogueHeight;
    newmaxY = kEpilogueHeight;
    CameraBoundsYaxe(newminY, newmaxY);
    xSmooth = 0.7f;
    ySmooth = 0.3f;
  }
  resetCamera = true;
  scriptInstance = this;

  OnQualityChanged();
  Hud::OnQualityChanged.Add(this, &CameraFollow::OnQualityChanged);
}

void CameraFollow::Destroyed() {
  Hud::OnQualityChanged.Remove(this, &CameraFollow::OnQualityChanged);
}

void CameraFollow::Late() {
  if (Stage::shot) Film(Stage::shot.wish());
  else if (hero) FollowHim();
  Show(size_);
  if (transform().local_scale().x != 1) transform().SetLocalScale(vec3(1));
}

// A shot may have left the bounds, and have shown more: all of that is still to be seen at first.
void CameraFollow::FollowHim() {
  vec2 last(transform().position().y, size_);
  transform().Translate({0, -returns_.x});
  size_ -= returns_.y;
  Follow();
  if (!epilogueCamera) Zoom();
  if (std::exchange(filmed_, false)) returns_ = last - vec2(transform().position().y, size_);
  returns_ = Lerp(returns_, vec2(0), kReturns * Time::delta());
  transform().Translate({0, returns_.x});
  size_ += returns_.y;
  SinkSoftly(last.x);
}

// What held the picture up gives way at once, but it doesn't jerk down to where that lets it go.
void CameraFollow::SinkSoftly(float last) {
  float time = Time::delta(), height = transform().position().y;
  if (time == 0) return;
  float speed = (height - last) / time;
  if (!std::exchange(cut_, false) && !floor_.arrives())
    speed = std::max(speed, std::min(speed_, 0.0f) - kGathers * time);
  speed_ = speed;
  transform().Translate({0, last + speed * time - height});
}

void CameraFollow::Follow() {
  // Thumbs lie on the ground. Where there are buttons for them it stands higher in the picture.
  // Screens that are less wide see more above and below.
  vec2 reach = myCamera ? myCamera->reach() * (size_ / myCamera->size) : vec2(size_);
  vec2 thumbs(0, Hud::Instance ? kThumbs * reach.y : 0);
  vec2 camera = vec2(transform().position()) + thumbs, target = hero->position(), to = camera;
  MeetHero();
  bool is_he = World::hero == Ref<Object>(hero->object());
  FindHim(std::abs(target.x - camera.x), reach.x);
  bool gets_on = std::abs(target.x - he_was_at_) > kWalkingSpeed * Time::delta();
  in_vain_ = gets_on || !is_he ? 0 : in_vain_ + Time::delta();
  he_was_at_ = target.x;
  target.x = first_.Middle(target.x, is_he, reach.x);
  if (!is_he) target.x = MiddleWithHim(target.x, reach.x, hero != view);
  target.x = MiddleWithWhatHappens(reach.x).value_or(target.x);
  bool always =
      lost_ || !HeroWalks() || !is_he || (heroController && heroController->Is(Hero::Way::Ladder));
  float time = Time::delta() * cinematicSpeedFactor;
  if (HeroLeavesMargin() || always) to.x = Lerp(camera.x, target.x, xSmooth * time);
  if (camera.x != left_at_) pace_ = 0;  // somebody else has put it there
  pace_ = Lerp(pace_, to.x - camera.x, kPaceTurns * xSmooth * time);
  to.x = camera.x + (time > 0 ? pace_ : 0);  // while play stands still, so does its picture
  if (std::abs(camera.y - target.y) > yMargin || always)
    to.y = Lerp(camera.y, target.y, ySmooth * time);

  GlideBounds(camera.y);
  if (is_he) floor_.Stand(target, !heroController || heroController->heroIsgrounded);
  floor_.Settle(reach.y);
  // Whoever walks back to a deeper land takes the picture along.
  float least = std::max(std::min(minXAndY.y, floor_.most()), floor_.least());
  float most = std::min(maxXAndY.y, floor_.highest());
  transform().SetPosition(vec2(Clamp(to.x, minXAndY.x, maxXAndY.x), Clamp(to.y, least, most)) -
                          thumbs);
  left_at_ = transform().position().x;
}

// Whoever is beyond them already isn't thrown back: the picture glides there.
void CameraFollow::GlideBounds(float height) {
  if (height < newminY && newminY > oldminY)
    minXAndY.y = oldminY = Lerp(height, newminY, Time::delta() * lerpUpSpeed);
  if (height > newmaxY && newmaxY < oldmaxY)
    maxXAndY.y = oldmaxY = Lerp(height, newmaxY, Time::delta() * lerpDownSpeed);
}

// Each life has a body and a controller of its own.
void CameraFollow::MeetHero() {
  if (heroController && heroRigidBody) return;
  const Object& target = hero->object();
  if (Ref<Hero> controller = target.Get<Hero>()) {
    heroController = controller;
    heroRigidBody = target.Get<Body>();
  } else if (!heroRigidBody && target.tag() == "Player") {
    heroRigidBody = target.Get<Body>();  // his head, before he has found the rest
  }
}

bool CameraFollow::HeroLeavesMargin() const {
  if (!heroRigidBody) return false;
  float ahead = hero->position().x - transform().position().x;
  float speed = heroRigidBody->velocity.x;
  bool swings = heroController && heroController->Is(Hero::Way::Rope);
  return (ahead > xMargin && (speed > 0 || swings)) ||
         (ahead < -xMargin && (speed < 0 || swings)) || World::playingIntro;
}

// Something far away was shown, and he walks towards it: nobody sees him unless he is fetched.
void CameraFollow::FindHim(float away, float edge) {
  if (away > edge) lost_ = true;
  if (away < edge * kFound) lost_ = false;
}

bool CameraFollow::HeroWalks() const {
  if (!heroController || !heroRigidBody || in_vain_ > kInVain) return false;
  float speed = heroRigidBody->velocity.x;
  return heroController->facingRight ? speed > kWalkingSpeed : speed < -kWalkingSpeed;
}

void CameraFollow::Zoom() {
  float way = zoomPositions.y - zoomPositions.x;
  float t = way == 0 ? 0 : (transform().position().x - zoomPositions.x) / way;
  size_ = Lerp(cameraZoom.x, cameraZoom.y, t);
}

void CameraFollow::Film(const Shot& shot) {
  if (!std::exchange(filmed_, true)) hurry_ = 0;
  float way = Clamp01((shot.follows + hurry_) * Time::delta());
  if (shot.follows == 0 && shot.hurries == 0) way = 1;
  hurry_ = shot.hurries == 0 ? 0 : hurry_ + shot.hurries * Time::delta();
  transform().SetPosition(Lerp(vec2(transform().position()), shot.place, way));
  if (shot.size > 0) size_ = Lerp(size_, shot.size, way);
  returns_ = vec2(0);
  speed_ = 0;
}

void CameraFollow::Show(float size) {
  size_ = size;
  if (myCamera) myCamera->size = size;
}

void CameraFollow::ZoomToInTime(float zoomSize, float time) {
  mZoomToInTimeRoutine.Stop();
  mZoomToInTimeRoutine = Run(ZoomOverTime(zoomSize, time));
}

Routine CameraFollow::ZoomOverTime(float zoomSize, float time) {
  Log::Game("Zoom to Intime");
  float start = size_, way = zoomSize - start, elapsed = 0;
  cameraStartZoom = zoomSize;
  cameraZoom = vec2(zoomSize);
  if (time <= 0) Show(zoomSize);
  bool there = size_ == zoomSize;
  co_await EndOfFrame();
  while (!there) {
    elapsed += Time::delta();
    Show(start + elapsed * way / time);
    bool beyond = way > 0 ? size_ > zoomSize : size_ < zoomSize;
    co_await EndOfFrame();
    there = beyond || size_ == zoomSize;
  }
  Show(zoomSize);
}

void CameraFollow::CutTo(vec2 place, float size) {
  if (thisTransform) thisTransform->SetPosition(place);
  if (!scriptInstance) return;
  scriptInstance->Show(size);
  scriptInstance->returns_ = vec2(0);
  scriptInstance->cut_ = true;
  scriptInstance->filmed_ = false;
}

void CameraFollow::ResetCamera() {
  if (!resetCamera) return;
  Log::Game("Reset Camera. OrthSize: ", cameraStartZoom);
  FloorInView::AsEver();
  if (scriptInstance) {
    scriptInstance->floor_.Arrive();
    scriptInstance->first_.Arrive();
  }
  if (Ref<Transform> place = startPoint ? startPoint : thisTransform)
    CutTo(place->position(), cameraStartZoom);
  CameraBoundsYaxe(respawncamMinMaxY.x, respawncamMinMaxY.y);
  newmaxY = newminY = oldmaxY = oldminY = 0;
}
