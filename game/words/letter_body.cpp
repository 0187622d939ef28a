// How a letter's body is set up, stands, rides and is pushed.
#include "engine/graphics/light.h"
#include "engine/time/time.h"
#include "game/environment/level_boundaries.h"
#include "game/foundation/rays.h"
#include "game/machines/press_walls_check.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/sound/play_audio.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/words/word_craft.h"
#include "game/world/respawn_container.h"
#include "game/world/world_triggers.h"

COMPONENTS(LetterBehaviour);

namespace {

constexpr float kTopSpeed = 30;  // up and down
constexpr float kOutsideRespawn = 0.1f;

// ---- standing
constexpr float kBottom = 0.13f;  // the lowest point counts from this far inside the letter's box
constexpr float kBottomOverPivot = 0.07f;
constexpr float kSearchFrom = 1;  // so far above the lowest point begins the search for ground
constexpr float kSearchLength = 1.5f;
constexpr float kAboveGround = 0.08f;   // where the lowest point comes to rest
constexpr float kLanding = 0.2f;        // a letter this near is put there
constexpr float kSettled = 0.03f;       // unless it has come to rest
constexpr float kLowestPushed = -0.5f;  // from the ground, for a letter of a pushed word: lower,
constexpr float kHighestPushed = 1;     // or higher, and it would be torn out of the word
constexpr float kIceDrag = 4;

// ---- at an edge
constexpr float kNearMiddle = 0.2f;  // of its half width: what reaches so near its middle holds it
constexpr float kSlips = 2;          // units a second: else it slips off,
constexpr float kLeans = 0.1f;       // unless something stands so near beside it

// ---- moving
constexpr float kEdgeForce = 8000;     // that pushes it over an edge: so much more each second
constexpr float kMostEdgeForce = 600;  // in one frame, however long that is
constexpr float kEdgeTime = 0.1f;      // seconds
constexpr float kThrownGravity = 5;    // right after a throw; what all letters have comes back
constexpr float kThrownDrag = 1;
constexpr float kPhysicsRecovery = 1;   // shares of that way, a second
constexpr float kRotationRecovery = 4;  // the same for standing upright
constexpr float kWallReach = 0.15f;

constexpr float kBridgeHeight = 0.2f;  // of what lies over the gaps in a word

constexpr float kSettling = 2;  // seconds in which landings are silent

}  // namespace

bool LetterBehaviour::is_o() const { return letterScript && letterScript->thisLetter == "o"; }
bool LetterBehaviour::is_falling_s() const {
  return letterScript && letterScript->specialDescription == LetterPart::falling_s;
}

void LetterBehaviour::Create() {
  audiosources = myClasses::Sound::ConfigureAudioSources(object(), 2, 1, 180, 15, 60);
  pressWallsCheckScript = object().Add<PressWallsCheck>();
  pressWallsCheckScript->assetType = PressWallsCheck::letter;
  // Words bring their light with them; one for every letter would be too many.
  if (Ref<Light> light = object().GetBelow<Light>()) Destroy(light->object());
}

void LetterBehaviour::Start() {
  if (!set_up_) Setup();
}

void LetterBehaviour::Setup() {
  static_cast<LetterState&>(*this) = {};
  now_ = {};
  FindParts();
  FindSize();
  FindVoice();
  FindWorld();

  if (!respawned_) {
    Ref<RespawnContainer> places = WorldTriggers::PlacesFor(object());
    origin.place = places ? places->FixedRespawnPosition(object()) : transform().position();
  } else {
    PlayRespawnSound();
    if (myAnimator) myAnimator->SetBool("respawn", true);
  }
  CancelCalls(&LetterBehaviour::ActivateGroundCollisions);
  CallIn(kSettling, &LetterBehaviour::ActivateGroundCollisions);
  if (hangingLetter) Run(Sway());
  // Carved letters belong to the scenery: nobody moves them.
  if (letterScript && letterScript->carved()) {
    taken = true;
    origin.prefab = nullptr;  // what is smashed out of a wall comes back loose
  }
  if (!set_up_ && thisRigisbody2D && thisRigisbody2D->kinematic) {
    still = true;
    held_by_template_ = !taken;
  }
  Settle();
  set_up_ = true;
}

void LetterBehaviour::FindParts() {
  thisRigisbody2D = object().Get<Body>();
  originalValues = object().Get<OriginalValues>();
  if (!letterSprite) letterSprite = object().Child("letter_sprite");
  GetAnimator();
  Ref<Object> word_collider = object().Child("wc_Collider");
  wc_collider_ = word_collider ? word_collider->Get<BoxCollider>() : nullptr;

  Ref<Object> letter = object().parent();
  originalParent = &letter->transform();
  Ref<Object> trigger = letter->Child("02_letterTrigger");
  letterScript = trigger ? trigger->Get<Letter>() : nullptr;
  if (letterScript && !letterScript->is_set_up()) letterScript->MyStart();
}

void LetterBehaviour::FindSize() {
  if (wc_collider_ && letterScript)
    wc_collider_->SetSize(
        {letterScript->originalTriggerSize.x + WordCraft::letterWcTriggerSizeDiference * 2,
         kBridgeHeight});
  if (defineSizeManually) return;
  if (letterScript) {
    halfscale = letterScript->originalTriggerSize / 2.0f;
    center = letterScript->originalTriggerOffset;
  } else if (Ref<BoxCollider> box = object().Get<BoxCollider>()) {
    halfscale = box->size / 2.0f;
    center = box->offset;
  }
}

void LetterBehaviour::FindWorld() {
  word_craft_ = WordCraft::Instance();
  world_ = World::Instance();
  Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
  if (!origin.home) origin.home = segment ? &segment->transform() : world_->spawnParent.get();
  boundaries_ = LevelBoundaries::Here();
}

// ---- the course of a step and of a frame

void LetterBehaviour::Step() {
  if (thisRigisbody2D) {
    now_.speed = thisRigisbody2D->velocity.x;
    float& falling = thisRigisbody2D->velocity.y;
    falling = std::clamp(falling, -kTopSpeed, kTopSpeed);
    if (!ignoreAllUpdates) now_.falling_velocity = std::min(now_.falling_velocity, falling);
    bool rests = std::abs(now_.speed) <= kSlips && std::abs(falling) <= kSlips;
    if (slips != 0 && rests) thisRigisbody2D->velocity.x = kSlips * static_cast<float>(slips);
  }
  if (!letterDestroyed && boundaries_ && boundaries_->IsOutside(transform()))
    DestroyLetter(kOutsideRespawn, "destroy");
}

void LetterBehaviour::Frame() {
  Settle();
  if (ignoreAllUpdates) return;
  if (WordCraft::wordcraftCached) StandOnGround();
  ChangePhysicsAccordingToGround();
  HearGround();
  if (push) PushOverEdge();
  RecoverPhysics();
  RecoverRotation();
  if (scaleLetter) Shrink();
  if (now_.gliding && now_.glide_target) Glide();
  if (now_.held_in_x) transform().Translate({now_.held_x - transform().position().x, 0});
}

void LetterBehaviour::ContactBegin(const Contact& contact) {
  const std::string& tag = contact.other.object().tag();
  // A bump sets an "o" rolling, but not the next letter of its own machine: nobody could spell GOO.
  if (is_o() && !letterIsPartOfGoo && !useMachineScript && thisRigisbody2D &&
      letterScript->horizontalWCIndex == -1 && (tag == World::letterTag || tag == "Player"))
    thisRigisbody2D->fixedAngle = false;
  Land(contact);
  Touch(contact.other);
}

// ---- the ground

vec2 LetterBehaviour::bottom_point() const {
  vec2 position = transform().position();
  float above = pivotIsOnGround ? kBottomOverPivot : kBottom - halfscale.y;
  return {position.x + center.x, position.y + above};
}

void LetterBehaviour::StandOnGround() {
  FindGround();
  if (letterIsGrounded && !now_.placed_on_ground && repositionOnTouch && !letterLifted &&
      !on_arm_ && !taken) {
    now_.placed_on_ground = true;
    PutLetterOnGround();
  }
  if (!letterDestroyed) CheckIfGroundMoves();
  if (letterThrownNoColliders) CheckThrowSides();
  if (letterScript && letterScript->horizontalListIndex != -1 && World::myHeroController &&
      World::myHeroController->pushLetter())
    ClampDistanceToGround();

  if (!letterScript) return;
  if (letterScript->activationRequired) WakeOnIce();
  if (letterScript->addLetterToWc) letterScript->AddLetterToWC();
}

void LetterBehaviour::FindGround() {
  RayHit ground = myClasses::Rays::GroundCheck(bottom_point() + vec2(0, kSearchFrom), halfscale.x,
                                               kSearchLength, World::staticGroundLayer, &object());
  if (ground && !letterIsGrounded) landed = Time::now();
  letterIsGrounded = static_cast<bool>(ground);
  groundTransform = ground ? &ground.collider->transform() : nullptr;
  if (ground) groundType = ground.collider->object().tag();
  else groundType.clear();
  slips = ground ? SlipsOffEdge() : 0;
}

// A word holds its letters, and he the one that he has taken.
int LetterBehaviour::SlipsOffEdge() const {
  const Body* body = thisRigisbody2D.get();
  if (!body || body->kinematic || letterGripped || hangingLetter || carrier || !letterScript ||
      WordCraft::WordOf(*letterScript))
    return 0;
  auto holds = [&](float side) {
    vec2 from = bottom_point() + vec2(side * halfscale.x, kSearchFrom);
    return Physics::Ray(from, {0, -1}, kSearchLength, World::staticGroundLayer, &object())
               .distance > 0;
  };
  if (holds(0) || holds(-kNearMiddle) || holds(kNearMiddle)) return 0;
  bool left = holds(-1), right = holds(1);
  if (left == right) return 0;
  int way = left ? 1 : -1;
  vec2 middle = vec2(transform().position()) + center;
  bool leans = bool(
      Physics::Ray(middle, {way, 0}, halfscale.x + kLeans, World::staticGroundLayer, &object()));
  return leans ? 0 : way;
}

void LetterBehaviour::PutLetterOnGround() {
  vec2 bottom = bottom_point();
  RayHit ground = Physics::Ray(bottom, {0, -1}, 1, World::staticGroundLayer, &object());
  float up = ground.point.y - bottom.y + kAboveGround;
  if (ground && ground.distance < kLanding && std::abs(up) > kSettled)
    transform().Translate({0, up});
}

void LetterBehaviour::ClampDistanceToGround() {
  RayHit ground = Physics::Ray(bottom_point(), {0, -1}, 1, World::staticGroundLayer, &object());
  if (!ground) return;
  vec2 position = transform().position();
  position.y =
      std::clamp(position.y, ground.point.y + kLowestPushed, ground.point.y + kHighestPushed);
  transform().SetPosition(position);
}

void LetterBehaviour::CheckIfGroundMoves() {
  if (!groundTransform || letterLifted || on_arm_ || carrier || keepOriginalParent) return;
  // What is carved rides with its own ground, whichever loose letters are pushed up to it.
  if (taken && groundTransform->object().Get<LetterBehaviour>()) return;
  bool rides = object().parent() != &originalParent->object();
  if (groundType != World::movingGroundTag && groundType != World::movingLetterTag) {
    if (rides) ResetMovingGroundParenting();
  } else if (groundTransform != World::letterLifted && transform().angle() == 0) {
    ParentToMovingGround(groundTransform, false);
  }
}

void LetterBehaviour::ParentToOriginalParent(bool keepOriginalParenthood) {
  if (!set_up_ || object().parent() == &originalParent->object() || carrier) return;
  ResetMovingGroundParenting();
  keepOriginalParent = keepOriginalParenthood;
}

void LetterBehaviour::ParentTo(Ref<Transform> parent) {
  if (keepOriginalParent || on_arm_ || letterDestroyed) return;
  ResetMovingGroundParenting();
  carrier = parent;
  if (letterIsGrounded) still.By(*carrier);
  Settle();
  Carry(carrier->object(), object());
}

void LetterBehaviour::keepAlienParenthood(bool condition) {
  carrier = condition ? &object().parent()->transform() : nullptr;
}

void LetterBehaviour::ParentToMovingGround(Ref<Transform> movingGroundParent, bool reTagLetterO) {
  if (on_arm_ || letterDestroyed || object().parent() == &movingGroundParent->object()) return;
  Carry(movingGroundParent->object(), object());
  if (!is_o() || reTagLetterO) object().SetTag(World::movingLetterTag);
}

void LetterBehaviour::ResetMovingGroundParenting() {
  if (Ref<Transform> left = std::exchange(carrier, nullptr)) still.LetGo(*left);
  if (!originalParent || originalParent->dying()) return;  // the whole letter goes
  if (object().parent() != &originalParent->object()) {
    object().SetParent(originalParent->object());
    object().SetPlace(0);  // by which others find the body
  }
  object().SetTag(World::letterTag);
}

void LetterBehaviour::GetOff() {
  if (on_arm_) Release(vec2(0), 1);
  else ResetMovingGroundParenting();
}

// It goes by what lies under its middle: its edges touch the next letter of its word, and the
// shore.
void LetterBehaviour::WakeOnIce() {
  RayHit under = Physics::Ray(bottom_point() + vec2(0, kSearchFrom), {0, -1}, kSearchLength,
                              World::staticGroundLayer, &object());
  bool on_ice = under && under.collider->object().tag() == "ice";
  if (std::exchange(letterScript->letterActive, on_ice) != on_ice) word_craft_->CheckWordCrafts();
}

void LetterBehaviour::ChangePhysicsAccordingToGround() {
  if (!thisRigisbody2D || letterInWater || now_.braking) return;
  if (groundType == "ice") thisRigisbody2D->drag = kIceDrag;
  else if (World::letterBeingTouched != &transform())
    thisRigisbody2D->drag = originalValues->letterLinearDrag;
}

bool LetterBehaviour::WallHit(int direction) const {
  Bounds box = letterScript->TriggerBounds();
  vec2 from = transform().position();
  vec2 to{direction > 0 ? box.max.x : box.min.x, from.y};
  float reach = std::abs(to.x - from.x) - Letter::halftriggerIncrement + kWallReach;
  return static_cast<bool>(myClasses::Rays::CastRay(from, to, reach, World::staticJustGround));
}

// ---- pushes, recoveries and holds

void LetterBehaviour::PushOverEdge() {
  if (!thisRigisbody2D) return;
  now_.push_time += Time::delta();
  float force = std::min(kEdgeForce * Time::delta(), kMostEdgeForce);
  thisRigisbody2D->AddForce({force * static_cast<float>(pushDirection), 0});
  if (now_.push_time <= kEdgeTime) return;
  push = false;
  now_.push_time = 0;
}

void LetterBehaviour::BrakeLetter(float thisBrakeSpeed) {
  now_.braking = true;
  now_.brake_speed = thisBrakeSpeed;
}

void LetterBehaviour::RecoverPhysics() {
  if (now_.braking) {
    if (thisRigisbody2D) thisRigisbody2D->drag += now_.brake_speed * Time::delta();
  } else if (physcisLerpIndex != 1) {
    physcisLerpIndex = Clamp01(physcisLerpIndex + kPhysicsRecovery * Time::delta());
    if (!thisRigisbody2D) return;
    thisRigisbody2D->gravityScale =
        Lerp(kThrownGravity, originalValues->letterGravityScale, physcisLerpIndex);
    thisRigisbody2D->drag = Lerp(kThrownDrag, originalValues->letterLinearDrag, physcisLerpIndex);
  }
}

void LetterBehaviour::RecoverRotation() {
  if (rotationLerpIndex == 1) return;
  rotationLerpIndex = Clamp01(rotationLerpIndex + kRotationRecovery * Time::delta());
  float upright = transform().angle() > 180 ? 360 : 0;
  transform().SetAngle(Lerp(startRotation, upright, rotationLerpIndex));
}

void LetterBehaviour::LerpToDefinedPosition(Ref<Transform> target, float speed) {
  now_.gliding = true;
  now_.glide_start = transform().position();
  now_.glide_target = target;
  now_.glide_speed = speed;
}

// The first glide is a smooth one; from then on a letter is at its target at once.
void LetterBehaviour::Glide() {
  now_.glide_index = Clamp01(now_.glide_index + now_.glide_speed * Time::delta());
  transform().SetPosition(Lerp(now_.glide_start, now_.glide_target->position(), now_.glide_index));
  now_.gliding = now_.glide_index != 1;
}

void LetterBehaviour::ReconfigureLetterO() {
  GiveLetterValues(*thisRigisbody2D);
  thisRigisbody2D->fixedAngle = true;
}
void LetterBehaviour::AsignOriginalGravityScale() {
  if (thisRigisbody2D) thisRigisbody2D->gravityScale = originalValues->letterGravityScale;
}

void LetterBehaviour::SetupHorizontalConstrain() {
  if (now_.held_in_x) return;
  now_.held_in_x = true;
  now_.held_x = transform().position().x;
}

void LetterBehaviour::SwitchToOneCollider() {
  if (now_.one_collider) return;
  now_.one_collider = true;
  for (Ref<Collider> collider : object().GetAll<Collider>()) Destroy(collider);
  if (wc_collider_) Destroy(wc_collider_);
  auto& box = object().Add<BoxCollider>();
  box.SetSize(letterScript->originalTriggerSize);
  box.SetOffset(letterScript->originalTriggerOffset);
}
