// Letters that are thrown, kicked, blown up, or hang on a rope.
#include <algorithm>

#include "engine/physics/hinge_joint.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/environment/rope.h"
#include "game/foundation/random_tools.h"
#include "game/foundation/rays.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/words/word_craft.h"
#include "game/world/letter_easter_egg.h"

namespace {

// ---- out of the picture
constexpr float kKickAfter = 0.1f;         // seconds
constexpr float kBehindFloorAfter = 0.5f;  // seconds: it falls out of sight there
constexpr float kStillAfter = 5;           // seconds: by then nobody sees it
constexpr float kSideForce = 2000;
constexpr int kUpForce = 2000;  // at least
constexpr int kUpForceOfO = 4000;
constexpr int kUpForceRange = 1200;  // and by chance so much more
constexpr float kForcePerTorque = 50;
constexpr float kLeastShrinking = 0.2f;  // of its size, a second
constexpr float kMostShrinking = 0.5f;
constexpr float kSmallest = 0.1f;
constexpr const char* kBehindFloor = "Asstes_behind_floor";
constexpr int kBehindFloorOrder = 900;

constexpr float kFlyClear = 0.1f;  // seconds after a throw in which a letter meets nobody
constexpr float kTallest = 1.7f;   // from its middle to its top
constexpr float kFallsOut = 0.5f;  // seconds at most until it has come down out of a ceiling

constexpr float kRisingO = 0.03f;  // a gas finds an "o" that rises slower than this at rest
constexpr float kGasForHero = 1.5f;

}  // namespace

// ---- carried and thrown

bool LetterBehaviour::Lift(Ref<Transform> arm, int direction) {
  if (letterDestroyed || !thisRigisbody2D) return false;
  flying_clear_.Stop();
  LetGoOfRiders(object());
  ResetMovingGroundParenting();
  letterGripped = letterThrownNoColliders = false;
  letterLifted = true;
  Settle();
  if (letterScript) {
    letterScript->WcTriggerEnabled(false);
    letterScript->object().Get<LetterEasterEgg>()->ResetActiveEasterEgg();
  }
  thisRigisbody2D->SetEnabled(false);
  thisRigisbody2D = nullptr;

  LeaveItsThing();
  originalParent->SetPosition(transform().position());
  transform().SetLocalPosition(vec3(0));
  Carry(arm->object(), originalParent->object());
  originalParent->SetLocalScale({static_cast<float>(direction), 1, 1});
  World::letterLifted = &transform();
  on_arm_ = true;
  return true;
}

Ref<LetterBehaviour> LetterBehaviour::HeldUpInto(const Bounds& place) {
  if (!World::letterLifted) return nullptr;
  Ref<LetterBehaviour> held = World::letterLifted->object().Get<LetterBehaviour>();
  bool there = held && held->letterScript && held->letterScript->TriggerBounds().Overlaps(place);
  return there ? held : nullptr;
}

void LetterBehaviour::Release(vec2 velocity, int direction) {
  if (!on_arm_) return;
  LeaveArm();
  thisRigisbody2D->velocity = {velocity.x * static_cast<float>(direction), velocity.y};
  throwDirection = direction;
  startRotation = transform().angle();
  physcisLerpIndex = rotationLerpIndex = 0;
  letterThrownNoColliders = true;
  flying_clear_ = Run(FlyClear());
}

void LetterBehaviour::LeaveArm() {
  on_arm_ = false;
  float angle = transform().angle();
  vec2 place = transform().position();
  Ref<Transform> home = is_falling_s() ? origin.home : world_->spawnParent;
  ResetMovingGroundParenting();  // should others have taken the body meanwhile
  if (!home || !home->dying())   // else all goes
    originalParent->object().SetParent(home ? &home->object() : nullptr);
  originalParent->SetPose({.position = vec3(place, 0)});
  transform().SetLocalPose({.angle = angle});

  thisRigisbody2D = object().Get<Body>();
  thisRigisbody2D->SetEnabled(true);
  MakeDynamic();
  if (letterScript) letterScript->WcTriggerEnabled(true);
  World::letterBeingTouched = World::letterLifted = nullptr;
}

Routine LetterBehaviour::FlyClear() {
  co_await Seconds(kFlyClear);
  for (float left = kFallsOut; left > 0 && IsInCeiling(); left -= Time::delta())
    co_await NextFrame();
  BecomeSolid();
}

// Who jumps with it holds it into one, and there it would hang.
bool LetterBehaviour::IsInCeiling() const {
  return bool(Physics::Ray(transform().position(), {0, 1}, kTallest, World::staticJustGround));
}

void LetterBehaviour::BecomeSolid() {
  letterThrownNoColliders = letterLifted = false;
  Settle();
}

// It must not fly into a wall, nor up through a ceiling.
void LetterBehaviour::CheckThrowSides() {
  if (IsInCeiling()) {
    thisRigisbody2D->velocity.y = std::min(thisRigisbody2D->velocity.y, 0.0f);
    return;
  }
  vec2 position = transform().position();
  vec2 ahead{static_cast<float>(throwDirection), 0.5f};
  if (!myClasses::Rays::CastRay(position + vec2(0, 0.75f), position + ahead, 2,
                                World::staticGroundLayer, &object()))
    return;
  flying_clear_.Stop();
  BecomeSolid();
}

// ---- kicked out of the picture

void LetterBehaviour::ThrowLetter(int direction) {
  if (scaleLetter) return;
  std::optional<int> word = WordCraft::WordOf(*letterScript);
  if (!word) return KickOutOfScreen(direction);
  for (const Ref<Letter>& letter : WordCraft::Letters(WordCraft::horizontalWordsLetters[*word]))
    if (letter && letter->letterBehaviour) letter->letterBehaviour->KickOutOfScreen(direction);
}

void LetterBehaviour::KickOutOfScreen(int direction) {
  if (!thisRigisbody2D || letterDestroyed) return;  // or the hero carries it
  ActivateWcCollider(false);
  scaleLetter = true;
  scaleSpeed = Random::Real(kLeastShrinking, kMostShrinking);
  letterScript->RemoveFromWCForEver();
  Run(Kick(direction));
}

Routine LetterBehaviour::Kick(int direction) {
  co_await Seconds(kKickAfter);
  if (!thisRigisbody2D || letterDestroyed) co_return;
  passable = true;
  MakeDynamic();
  thisRigisbody2D->velocity = vec2(0);
  physcisLerpIndex = 0;
  Run(ChangeSortingLayer(kBehindFloor, kBehindFloorOrder, kBehindFloorAfter));

  int least = is_o() ? kUpForceOfO : kUpForce;
  auto up = static_cast<float>(Random::Int(least, least + kUpForceRange));
  thisRigisbody2D->AddForce({kSideForce * static_cast<float>(direction), up});
  thisRigisbody2D->fixedAngle = false;
  thisRigisbody2D->AddTorque(up / kForcePerTorque);
  CallIn(kStillAfter, &LetterBehaviour::MakeKinematic);
}

void LetterBehaviour::Shrink() {
  vec3 scale = transform().local_scale() - vec3(scaleSpeed, scaleSpeed, 1) * Time::delta();
  transform().SetLocalScale(glm::clamp(scale, kSmallest, 1.0f));
}

// ---- blown up by gas

void LetterBehaviour::ApplyGasForce(vec2 force) {
  if (!thisRigisbody2D || letterDestroyed) return;
  vec2 velocity = thisRigisbody2D->velocity;
  if (is_o() ? velocity.y < kRisingO : velocity == vec2(0)) {
    MakeDynamic();
    thisRigisbody2D->AddForce(force);
  }
  if (World::letterBeingTouched != &transform()) return;
  if (World::hero) World::hero->Get<Body>()->AddForce({0, force.y * kGasForHero});
  thisRigisbody2D->velocity = vec2(0);
}

// ---- on a rope

Routine LetterBehaviour::Sway() {
  for (;;) {
    co_await Seconds(Random::Int(3, 5));
    if (!hangingLetter) co_return;
    bool left = myClasses::MyRandom::TossACoin();
    int torque = left ? Random::Int(10, 15) : Random::Int(-15, -10);
    if (thisRigisbody2D) thisRigisbody2D->AddTorque(static_cast<float>(torque));
  }
}

Ref<Rope> LetterBehaviour::GetRopeIfLetterIsAttachedToOne() const {
  Ref<Object> holder = originalParent->object().parent();
  Ref<Object> rope = holder ? holder->Child("rope") : nullptr;
  return rope ? rope->Get<Rope>() : nullptr;
}

void LetterBehaviour::DetachFromRope(Ref<Rope> ropeScript) {
  hangingLetter = false;
  object().SetLayer(World::letter);
  if (Ref<HingeJoint> joint = object().Get<HingeJoint>()) Destroy(joint);
  originalValues->aplyRigidBodyValues = true;
  thisRigisbody2D->fixedAngle = true;
  originalValues->ApplyRigidBodyValues();
  rotationLerpIndex = 0;
  Run(ropeScript->ShrinkRope());
  object().SendToAny("ReplaceAsset");  // from now on the segment has it where it fell
}
