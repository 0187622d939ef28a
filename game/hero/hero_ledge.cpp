// The hero vaults what is low, and hangs at edges: he climbs over, lets go, or jumps away.
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/play/hud.h"
#include "game/sound/audio_mixer.h"

namespace {

constexpr float kBehindTheFront = 0.15f;          // of what he vaults, there he comes down
constexpr float kVaultAbove = 5, kVaultRay = 10;  // over his head the way down is looked for
constexpr float kRising = 1;                      // who rises faster grabs nothing
constexpr float kBlockedAfterClimb = 0.2f, kInputSettles = 0.05f;  // seconds
constexpr float kAskedBefore = 0.15f;  // whoever presses up a moment too early climbs, too
constexpr float kAtTheBrink = 1;       // this close to an edge he can climb down,
constexpr float kUnderSoles = 0.3f;    // which he feels for below his feet
constexpr float kAirSpeed = 1 / 6.0f;  // of the jump away, that goes on in the air

void ShowClimbingButtons(bool climbs) {
  Hud::SetUpArrorActive(climbs);
  Hud::SetDownArrorActive(climbs);
  Hud::FadeJumpButton(false);  // it takes him up, too
}

}  // namespace

void HeroController::CheckJumpOverHit(const BodyRay& ray) {
  Travel& travel = *travel_;
  RayHit edge = heroComplete ? Feel(jumpOverLayerMask, ray, motion_->collisionDistance) : RayHit();
  travel.jumpOverHit = bool(edge);
  if (!edge) {
    travel.jumpOverTag.clear();
    return;
  }
  Transform& thing = edge.collider->transform();
  bool hangs = thing.object().tag() == "cliff_hanger";
  if (hangs && travel.cliffHangerBlocked) return;
  if (hangs) cliffHanger = thing;
  travel.jumpOverTag = thing.object().tag();
}

void HeroController::StartLedge() {
  Travel& travel = *travel_;
  bool busy = thisRigidBody->kinematic || throwing || throwingAnimationRunning || letterLifted;
  travel.onEdge = travel.grippingAllowed && !busy && !pullLetter && StandsOnEdge();
  if (travel.onEdge && MyInput::GetVerticalAxisValue() < Travel::hangDownInput)
    return StartClimbDown();

  if (!travel.jumpOverHit || !heroComplete) {
    travel.lettingGoCliff = false;
    return;
  }
  if (!travel.grippingAllowed || busy) return;
  if (heroIsgrounded && !jump && travel.jumpOverTag == "jump_over") {
    if (MyInput::HorizontalKeyPressed(facingRight ? "right" : "left"))
      GetJumpOverLerppositions(facingRight ? 1 : -1);
  } else if (travel.jumpOverTag == "cliff_hanger" && !travel.lettingGoCliff &&
             thisRigidBody->velocity.y < kRising) {
    StartCliffHanger();
  }
}

void HeroController::TravelLedge() {
  Travel& travel = *travel_;
  if (travel.cliffHangerBlocked) {
    travel.cliffHangerBlockWaitTime -= Time::delta();
    travel.cliffHangerBlocked = travel.cliffHangerBlockWaitTime > 0;
  }
  if (Is(Way::Vault)) JumpOver();
  else if (Is(Way::Hang)) Hang();
  else if (Is(Way::ClimbOver)) ClimbOverCliff();
  else if (Is(Way::ClimbDown)) ClimbDown();
}

bool HeroController::IsOnLedge() const {
  return Is(Way::Vault) || HeroIsCliffHanging() || travel_->lettingGoCliff;
}

// One glide at a time; true at its end.
bool HeroController::Glide(vec2 from, vec2 to, float speed) {
  lerpIndex = Clamp01(lerpIndex + speed * Time::delta());
  transform().SetPosition(Lerp(from, to, lerpIndex));
  return lerpIndex == 1;
}

// ---- over something low --------------------------------------------------------------------

void HeroController::GetJumpOverLerppositions(float direction) {
  vec2 above{transform().position().x + (motion_->collisionDistance + kBehindTheFront) * direction,
             heroHead->position().y + kVaultAbove};
  RayHit top = Physics::Ray(above, {0, -1}, kVaultRay, jumpOverLayerMask);
  if (!top) return;
  blockMovent.By(Hold::Travel, true);
  travel_->startLerpPosition = transform().position();
  travel_->jumpOverLepPosition = top.point;
  animator->SetBool("jump_over", true);  // its clip lets him go
}

void HeroController::JumpOver() {
  if (lerpIndex == 0) DeactivateAllPhysics();
  if (!Glide(travel_->startLerpPosition, travel_->jumpOverLepPosition, Travel::jumpOverSpeed))
    return;
  way = Way::OnFoot;
  blockMovent.By(Hold::Travel, false);
  lerpIndex = 0;
  animator->SetBool("jump_over", false);
  ActivateAllPhysics();
}

// ---- at an edge ----------------------------------------------------------------------------

void HeroController::StartCliffHanger() {
  Travel& travel = *travel_;
  if (travel.cliffHangerBlocked || !cliffHanger) return;
  travel.jumpingOutClifHanger = false;
  travel.climbs = Time::now() - motion_->jumpAsked < kAskedBefore;
  Take(Way::Hang);
  blockMovent.By(Hold::Travel, true);
  travel.startLerpPosition = transform().position();
  lerpIndex = 0;
  jump = false;
  DeactivateAllPhysics();
  animator->SetBool("cliff_hanger", true);
  AudioMixer::Play(Source(0), AudioMixer::staticHeroGrabCliffAudio, "cliff");
  ShowClimbingButtons(true);
}

// Marks of the edge: where he hangs, and where he stands on top.
vec2 HeroController::EdgeMark(int child) const {
  Ref<Object> mark = cliffHanger ? cliffHanger->object().Child(child) : nullptr;
  return mark ? mark->transform().position() : transform().position();
}

void HeroController::Hang() {
  travel_->climbs |= MyInput::JumpKeyDown();
  if (Glide(travel_->startLerpPosition, EdgeMark(0), Travel::startCliffHangerLerpSpeed))
    HangingInputs();
}

void HeroController::ClimbOverCliff() {
  if (!Glide(EdgeMark(0), EdgeMark(1), Travel::climbOverSpeed)) return;
  ResetCliffHanger();
  thisRigidBody->kinematic = false;
  Travel& travel = *travel_;
  travel.jumpingOutClifHanger = false;
  travel.cliffHangerBlocked = true;
  travel.cliffHangerBlockWaitTime = kBlockedAfterClimb;
}

void HeroController::HangingInputs() {
  float way = MyInput::GetVerticalAxisValue();
  bool down = way < Travel::hangDownInput;
  if (!down) travel_->climbsDownStill = false;
  if (travel_->forceLetGoOffCliff) return LetGoOfCliif();
  if (way > Travel::verticalAxeMinInput || travel_->climbs)
    CallIn(kInputSettles, "CheckJumpInputs");
  else if (down && !travel_->climbsDownStill) LetGoOfCliif();
}

// Up, he climbs; away from the wall, he jumps.
void HeroController::CheckJumpInputs() {
  Travel& travel = *travel_;
  if (travel.jumpingOutClifHanger || !HeroIsCliffHanging()) return;
  bool away = MyInput::HorizontalKeyPressed(facingRight ? "left" : "right");
  bool up = std::exchange(travel.climbs, false) || MyInput::GetRawVerticalAxisValue() > 0 ||
            MyInput::GetVerticalAxisValue() > 0;
  if (!away && up) {
    if (!Is(Way::ClimbOver)) LerpToCliffTop();
  } else if (away && MyInput::JumpKeyPressed()) {
    JumpOutOffCliff(Travel::jumpOutCliffHangerForce);
    ResetCliffHanger();
  }
}

void HeroController::LerpToCliffTop() {
  Take(Way::ClimbOver);
  lerpIndex = 0;
  animator->SetTrigger("climb_over_cliff");
  ShowClimbingButtons(false);
}

void HeroController::JumpOutOffCliff(vec2 force) {
  if (facingRight) force.x = -force.x;
  thisRigidBody->kinematic = false;
  thisRigidBody->velocity = motion_->heroVelocity = force;
  motion_->horizontalSpeedAtJump = motion_->jumpHorizontalSpeed = force.x * kAirSpeed;
  Flip(force.x);
}

void HeroController::ResetCliffHanger() {
  Travel& travel = *travel_;
  if (!HeroIsCliffHanging()) return;
  travel.jumpingOutClifHanger = true;
  way = Way::OnFoot;
  blockMovent.By(Hold::Travel, false);
  lerpIndex = 0;
  animator->SetBool("cliff_hanger", false);
  CollidersActive(true);
  ShowClimbingButtons(false);
}

void HeroController::LetGoOfCliif() {
  ResetCliffHanger();
  travel_->jumpingOutClifHanger = false;
  travel_->lettingGoCliff = true;  // not the same edge at once
  cliffHanger = nullptr;
  thisRigidBody->kinematic = false;
  thisRigidBody->velocity = vec2(0);
}

Routine HeroController::ForceletgoOfCliffFor(float seconds) {
  travel_->forceLetGoOffCliff = true;
  co_await Seconds(seconds);
  travel_->forceLetGoOffCliff = false;
}

// A blow: he falls, and his hands are of no use in this life.
void HeroController::ForceLetGoOffCliff() {
  ResetCliffHanger();
  travel_->grippingAllowed = false;
  thisRigidBody->kinematic = false;
  thisRigidBody->velocity = vec2(0);
  animator->SetTrigger("force_fall");
  ResetParenthood();
}

// ---- down from the top ---------------------------------------------------------------------

// Up there the arrow down is lit, and takes him over the edge whichever way he looks.
bool HeroController::StandsOnEdge() {
  RayHit edge;
  if (heroIsgrounded && heroComplete) {
    vec2 below = vec2(transform().position()) - vec2(kAtTheBrink, kUnderSoles);
    edge = Physics::Ray(below, {1, 0}, 2 * kAtTheBrink, jumpOverLayerMask);
  }
  bool stands = edge && edge.collider->object().tag() == "cliff_hanger";
  if (stands) cliffHanger = edge.collider->transform();
  if (stands != travel_->onEdge) Hud::SetDownArrorActive(stands);
  return stands;
}

void HeroController::StartClimbDown() {
  Travel& travel = *travel_;
  travel.jumpOverHit = travel.climbsDownStill = true;
  blockMovent.By(Hold::Travel, true);
  travel.startLerpPosition = transform().position();
  lerpIndex = 0;
  RestBody();
  Flip(EdgeMark(1).x - EdgeMark(0).x);  // backwards, as one does
  animator->SetTrigger("climb_down");   // its clip lets him go
}

void HeroController::ClimbDown() {
  Travel& travel = *travel_;
  if (!Glide(travel.startLerpPosition, EdgeMark(0), Travel::climbDownSpeed)) return;
  travel.jumpingOutClifHanger = false;
  way = Way::Hang;
  animator->SetBool("cliff_hanger", true);
  ShowClimbingButtons(true);
}
