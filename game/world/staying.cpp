#include "game/world/staying.h"

#include "engine/graphics/camera.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/camera/camera_follow.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"
#include "game/world/chapter.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kHeights[] = {0.3f, 1.4f, 2.5f};  // of his feet, his belly and his eye
constexpr float kDeepest = 20;                    // units below him that ground still carries him
constexpr float kRises = 8;                       // units by which it may have risen
constexpr float kStep = 0.5f;                     // units at a time, to look for its top

// A segment moves when one before it grows.
vec3 Origin() { return World::segment ? World::segment->transform().position() : vec3(0); }

bool IsGround(const Collider& collider) { return !collider.trigger; }

bool IsFree(vec2 feet) {
  for (float height : kHeights)
    for (const Ref<Collider>& there :
         Physics::AllAt(feet + vec2(0, height), World::staticJustGround))
      if (IsGround(*there)) return false;
  return true;
}

// On top of ground that has risen around him. False: there is none below him any more.
bool FindFooting(vec3& feet) {
  float up = 0;
  while (up < kRises && !IsFree(vec2(feet) + vec2(0, up))) up += kStep;
  vec2 from = vec2(feet) + vec2(0, up + kHeights[0]);
  for (const RayHit& hit : Physics::RayAll(from, {0, -1}, kDeepest, World::staticGroundLayer)) {
    if (!IsGround(*hit.collider)) continue;
    if (up > 0) feet.y = hit.point.y;
    return up < kRises;
  }
  return false;
}

struct Stay {
  Form form = World::form;
  bool alive = false, right = true;
  vec3 feet{0}, camera{0};  // from the segment's place
  float soles = 0;          // below the place of the hero's object
  float view = 0;
};

void ComeBack(const Stay& he) {
  Ref<Chapter> chapter = Chapter::Instance();
  Ref<World> world = World::Instance();
  if (!chapter || !chapter->heroPrefab || !world->startPoint) return;
  if (World::playingIntro) World::segment->SkipOpening();
  World::form = he.form;
  vec3 start = world->startPoint->position(), feet = Origin() + he.feet;
  bool stays = he.alive && FindFooting(feet);
  if (stays) world->startPoint->SetPosition(feet + vec3(0, he.soles, 0));
  chapter->Frame();  // the night brings him
  chapter->night = 0;
  world->startPoint->SetPosition(start);
  Ref<HeroController> hero = HeroController::Instance();
  if (!hero) return;
  hero->heroAssembling = false;
  if (he.form == Form::Whole) hero->animator->Play("stand");
  if (!stays) return;
  if (!he.right) hero->Flip(-1);
  CameraFollow::CutTo(Origin() + he.camera, he.view);
}

}  // namespace

std::function<void()> StayHere() {
  if (World::segment) World::startSegment = World::segment->object().name();
  Ref<HeroController> hero = HeroController::Instance();
  if (!World::Instance() || World::playingIntro || (World::hero && !hero)) return nullptr;
  Stay he;
  Ref<Camera> camera = Camera::Main();
  he.alive = hero && hero->feetCollider && !HeroController::heroDied && camera;
  if (he.alive) {
    he.feet = he.camera = hero->transform().position();
    he.feet.y = hero->feetCollider->bounds().min.y;
    he.soles = he.camera.y - he.feet.y;
    he.feet -= Origin();
    if (CameraFollow::thisTransform) he.camera = CameraFollow::thisTransform->position();
    he.camera -= Origin();
    he.view = camera->size;
    he.right = hero->facingRight;
  }
  return [he] { ComeBack(he); };
}
