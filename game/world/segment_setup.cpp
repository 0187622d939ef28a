// What the others hear when the hero comes into a segment: camera, paper, music, menu, statistics.
#include <optional>

#include "engine/log.h"
#include "engine/physics/physics.h"
#include "game/camera/camera_follow.h"
#include "game/camera/main_camera.h"
#include "game/camera/moods.h"
#include "game/camera/overlay.h"
#include "game/hero/hero_controller.h"
#include "game/land/earth.h"
#include "game/platform/game_stats_manager.h"
#include "game/play/game_flow.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/sound/audio_mixer.h"
#include "game/sound/audio_volumes.h"
#include "game/sound/reverb_zones_manager.h"
#include "game/world/camera_bounds.h"
#include "game/world/chapter.h"
#include "game/world/world_triggers.h"

namespace {
constexpr float kZoomWay = 12;        // units on which the camera takes over a new segment's zooms
constexpr float kMusicFade = 3;       // seconds
constexpr float kHigh = 20;           // units above all ground
constexpr float kDeepest = 200;       // units below that
constexpr float kStride = 0.5f;       // units, on the way to a place in the middle,
constexpr float kClimbs = 4;          // and up to an edge there
constexpr float kRoom = 2.6f;         // units that he needs above a floor
constexpr vec2 kAnywhere{-200, 200};  // his floor alone says how low the camera may be

// What a segment leaves open stays as the last one before it said. Whoever begins play here finds
// it as if he had walked in.
template <class Says>
const WorldTriggers& WhoSays(const WorldTriggers& here, bool begins, Says says) {
  const std::vector<Ref<WorldTriggers>>& all = Chapter::Instance()->worldTriggers;
  for (int i = here.triggerNumber; begins && i >= 0; --i)
    if (says(*all[i])) return *all[i];
  return here;
}

// The highest floor that somebody gets to from this height; or else the next one above him.
std::optional<float> FloorAt(float x, float from, float sky) {
  std::optional<float> floor;
  for (const RayHit& hit : Physics::RayAll({x, sky}, {0, -1}, kDeepest, World::staticJustGround)) {
    if (Physics::Ray(hit.point + vec2(0, 0.1f), {0, 1}, kRoom, World::staticJustGround)) continue;
    floor = hit.point.y;
    if (floor <= from + kClimbs) break;
  }
  return floor;
}

}  // namespace

void WorldTriggers::SetUpRest() {
  int chapter = Chapter::Instance()->chapterIndex;
  if (!Menu::mMiniGame) {  // the story waits where he left it
    Menu::chapterNumber = chapter;
    Menu::segmentNumber = triggerNumber;
  }
  if (Ref<GameFlow> menu = GameFlow::Instance()) menu->UpdateMenu(chapter, triggerNumber);
  if (Menu::InScrambleTutSegment()) Menu::ScramblerTutorialDone(false);
  Game_Stats_Manager::NewSegmentWasEntered();
  SetUpCamera();
  SetUpLight();
  SetUpMusic();
  World::fearEffectWasActive = checkFearEffect && MainCamera::FearEffectActive();
  if (Ref<HeroController> hero = HeroController::Instance();
      hero && hero->isIntoxicated && !checkFearEffect)
    hero->EndStingEffect();  // what he was afraid of lies behind him
}

// ---- a place in the middle

// He would have come there on foot: below a roof, not on top of it.
void WorldTriggers::BeginAt(float x) {
  vec2 from(transform().ToWorld(vec3(newStartPoint, 0))), to(transform().ToWorld({x, 0, 0}));
  float sky = transform().position().y + camMinMaxY.y + kHigh;
  if (!FloorAt(to.x, from.y, sky)) return Log::Error(object().name(), " has no ground at ", x);
  for (; from.x < to.x - kStride; from.x += kStride)
    from.y = FloorAt(from.x, from.y, sky).value_or(from.y);
  newStartPoint = transform().ToLocal({to.x, *FloorAt(to.x, from.y, sky), 0});
  // He would have come by the last view before it.
  float last = 0;
  for (const Ref<CameraBounds>& view : object().GetAllBelow<CameraBounds>()) {
    float there = transform().ToLocal(view->transform().position()).x;
    if (!view->changeCameraBounds || there > x || there < last) continue;
    last = there;
    camMinMaxY = view->camMinMaxY;
  }
}

// All that he found in it is gone, as no death brings it back, and the ground is written.
void WorldTriggers::SkipOpening() {
  World::playingIntro = false;
  for (SegmentThing& thing : things)
    if (!thing.reset && thing.object) Destroy(std::exchange(thing.object, nullptr));
  for (const Ref<Earth>& earth : object().GetAllBelow<Earth>()) earth->Write(0, INFINITY);
}

// ---- the picture

void WorldTriggers::SetUpCamera() {
  vec2 bounds = (camMinMaxY == vec2(0) ? kAnywhere : camMinMaxY) + transform().position().y;
  CameraFollow::SetRespawnBoundsYaxe(bounds.x, bounds.y);
  CameraFollow::GlideToBoundsYaxe(bounds);
  auto follows = [](const WorldTriggers& segment) { return segment.cameraFollowSpeed != vec2(0); };
  if (const WorldTriggers& pace = WhoSays(*this, from_start_, follows); follows(pace))
    CameraFollow::SetPace(pace.cameraFollowSpeed, pace.lerpUpSpeed, pace.lerpDownSpeed);
  CameraFollow::cameraStartZoom = zoom.At(newStartPoint.x);
  Log::Game("Set Zoom in ConfigureSegment: ", CameraFollow::cameraStartZoom);
  if (from_start_) {
    SetZooms();
    CameraFollow::ResetCamera();
  } else {
    joining_ = Run(JoinZooms());
  }
}

void WorldTriggers::SetUpLight() {
  auto tints = [](const WorldTriggers& segment) { return segment.paperOverlayColor.a > 0; };
  const WorldTriggers& tint = WhoSays(*this, from_start_, tints);
  if (Ref<Overlay> paper = Overlay::Instance(); paper && tints(tint)) {
    paper->placeColor = tint.paperOverlayColor;
    paper->ReturnToPlace();
  }
  if (Ref<Moods> light = ::Find<Moods>()) {
    auto mood = [&light](const WorldTriggers& segment) {
      return light->moods.For(segment.object().name());
    };
    if (const SegmentMood* here = mood(WhoSays(*this, from_start_, mood))) light->TurnTo(*here);
  }
}

void WorldTriggers::SetZooms() {
  joining_.Stop();
  CameraFollow::cameraZoom = zoom.sizes;
  CameraFollow::zoomPositions = zoom.places + transform().position().x;
}

// Who walks in sees no jump: the zoom glides from what the camera shows to what it will show there,
// unless a place on the way gives it another one.
Routine WorldTriggers::JoinZooms() {
  Ref<Camera> camera = Camera::Main();
  if (!camera || !CameraFollow::thisTransform) co_return;
  float from = CameraFollow::thisTransform->position().x, to = from + kZoomWay;
  CameraFollow::cameraZoom = {camera->size, zoom.At(to - transform().position().x)};
  CameraFollow::zoomPositions = {from, to};
  auto given = [] { return std::pair(CameraFollow::cameraZoom, CameraFollow::zoomPositions); };
  const auto glides = given();
  while (CameraFollow::thisTransform && CameraFollow::thisTransform->position().x < to) {
    co_await NextFrame();
    if (given() != glides) co_return;
  }
  joining_ = {};
  SetZooms();
}

// ---- the music

void WorldTriggers::SetUpMusic() {
  Ref<World> world = World::Instance();
  if (ambientMusicPrefab && !world->ambientAudio) {
    world->ambientAudioPrefab = ambientMusicPrefab;
    Chapter::Instance()->SpawnAmbientAudio();
  } else if (!ambientMusicPrefab && world->ambientAudio) {
    std::exchange(world->ambientAudio, nullptr)->Get<AudioVolumes>()->Leave();
  }
  world->resetAmbientAudio = resetAmbientAudio;
  if (myReverbZoneManager) myReverbZoneManager->ActivateReverZone(activeReverbZoneIndex);
  Ref<Audio> chapter = world->baseMusicAudio;
  const std::string& name = WhoSays(*this, from_start_, [](const WorldTriggers& segment) {
                              return !segment.music.empty();
                            }).music;
  int music = chapter && !name.empty() ? chapter->Find(name) : -1;
  if (music < 0) return;
  if (from_start_ || !Menu::playingMusic) {
    AudioMixer::SetMainMusic(chapter->audioClips[music]);
    Menu::LoadMainMusicAudio(from_start_);
  } else if (!Menu::MusicIsPlaying(chapter->audioClips[music].clip)) {
    Chapter::Instance()->SwitchMusicClip(music, kMusicFade);
  } else {
    AudioMixer::SetMainMusic(chapter->audioClips[music]);  // it goes on, nearer or farther off
  }
}
