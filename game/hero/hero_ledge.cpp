// The hero vaults what is low, and hangs at edges: he climbs over, lets go, or jumps away.
#include "engine/time/time.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/play/how_he_moves.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"

namespace {

constexpr float kBehindTheFront = 0.15f;    // of what he vaults, there he comes down
constexpr float kVaultAbove = 5;            // from so far over his head the way down is looked for,
constexpr float kVaultRay = 10;             // so deep
constexpr float kRising = 1;                // who rises faster grabs nothing
constexpr float kBlockedAfterClimb = 0.2f;  // seconds without another grab
constexpr float kInputSettles = 0.05f;      // seconds in which a key for up and one for away meet
constexpr float kAskedBefore = 0.15f;       // seconds: who presses up too early climbs, too
constexpr float kLeansOn = 0.5f;       // seconds: whoever goes on towards the wall wants up there
constexpr float kPushed = 0.7f;        // of a stick
constexpr float kAtTheBrink = 1;       // this close to an edge he can climb down,
constexpr float kUnderSoles = 0.3f;    // which he feels for below his feet
constexpr float kAirSpeed = 1 / 6.0f;  // of the jump away, that goes on in the air

void ShowClimbingButtons(bool climbs) {
  Hud::SetUpArrorActive(climbs);
  Hud::SetDownArrorActive(climbs);
  Hud::FadeJumpButton(false);  // it takes him up, too
}

}  // namespace

void HeroController::Ledge::CheckJumpOverHit(const BodyRay& ray) {
  RayHit edge = hero.heroComplete
                    ? Feelers::Feel(hero.jumpOverLayerMask, ray, hero.feelers_->collisionDistance)
                    : RayHit();
  jumpOverHit = bool(edge);
  if (!edge) {
    jumpOverTag.clear();
    return;
  }
  Transform& thing = edge.collider->transform();
  bool hangs = thing.object().tag() == "cliff_hanger";
  if (hangs && (cliffHangerBlocked || IsCovered(*edge.collider))) return;
  if (hangs) hero.cliffHanger = thing;
  jumpOverTag = thing.object().tag();
}

// A lid closes the way past it.
bool HeroController::Ledge::IsCovered(const Collider& edge) {
  Ref<Object> hang = edge.object().Child(0);
  Bounds reach = edge.bounds();
  return hang && Physics::Ray({hang->transform().position().x, reach.max.y}, {0, -1},
                              reach.size().y, World::staticJustGround);
}

void HeroController::Ledge::StartLedge() {
  bool busy = hero.thisRigidBody->kinematic || hero.throwing() || hero.letterLifted();
  onEdge = grippingAllowed && !busy && !hero.pullLetter && StandsOnEdge();
  if (onEdge && MyInput::GetVerticalAxisValue() < hangDownInput) return hero.StartClimbDown();

  if (!jumpOverHit || !hero.heroComplete) {
    lettingGoCliff = false;
    return;
  }
  if (!grippingAllowed || busy) return;
  // Who stands before it may only want to look at it.
  if (hero.heroIsgrounded && !hero.jump &&
      !MyInput::HorizontalKeyPressed(hero.facingRight ? "right" : "left"))
    return;
  if (hero.heroIsgrounded && !hero.jump && jumpOverTag == "jump_over") {
    GetJumpOverLerppositions(hero.facingRight ? 1 : -1);
  } else if (jumpOverTag == "cliff_hanger" && !lettingGoCliff &&
             hero.thisRigidBody->velocity.y < kRising) {
    StartCliffHanger();
  }
}

void HeroController::Ledge::TravelLedge() {
  if (cliffHangerBlocked) {
    cliffHangerBlockWaitTime -= Time::delta();
    cliffHangerBlocked = cliffHangerBlockWaitTime > 0;
  }
  if (!hero.waits_.asks()) hero.Take(Way::OnFoot);  // a blow has cut its clip short
  if (!Glides()) return;
  if (hero.Is(Way::Vault)) JumpOver();
  else if (hero.Is(Way::Hang)) Hang();
  else if (hero.Is(Way::ClimbOver)) ClimbOverCliff();
  else if (hero.Is(Way::ClimbDown)) ClimbDown();
}

bool HeroController::Ledge::Glides() const { return hero.waits_ == Asker(); }

bool HeroController::Ledge::IsOnLedge() const {
  return ((hero.Is(Way::Vault) || hero.HeroIsCliffHanging()) && Glides()) || lettingGoCliff;
}

// One glide at a time; true at its end.
bool HeroController::Ledge::Glide(vec2 from, vec2 to, float speed) {
  hero.lerpIndex = Clamp01(hero.lerpIndex + speed * Time::delta());
  hero.transform().SetPosition(Lerp(from, to, hero.lerpIndex));
  return hero.lerpIndex == 1;
}

// ---- over something low --------------------------------------------------------------------

void HeroController::Ledge::GetJumpOverLerppositions(float direction) {
  vec2 above{hero.transform().position().x +
                 (hero.feelers_->collisionDistance + kBehindTheFront) * direction,
             hero.heroHead->position().y + kVaultAbove};
  RayHit top = Physics::Ray(above, {0, -1}, kVaultRay, hero.jumpOverLayerMask);
  if (!top) return;
  hero.Take(Way::Vault, "vault");
  startLerpPosition = hero.transform().position();
  jumpOverLepPosition = top.point;
  hero.animator->SetBool("jump_over", true);  // its clip lets him go
}

void HeroController::Ledge::JumpOver() {
  if (hero.lerpIndex == 0) hero.DeactivateAllPhysics();
  if (Glide(startLerpPosition, jumpOverLepPosition, jumpOverSpeed)) hero.Take(Way::OnFoot);
}

void HeroController::Ledge::Vaulted() {
  hero.lerpIndex = 0;
  hero.animator->SetBool("jump_over", false);
  hero.ActivateAllPhysics();
}

// ---- at an edge ----------------------------------------------------------------------------

void HeroController::Ledge::StartCliffHanger() {
  if (cliffHangerBlocked || !hero.cliffHanger) return;
  jumpingOutClifHanger = false;
  climbs = Time::now() - hero.ground_->jumpAsked < kAskedBefore;
  hero.Take(Way::Hang);
  startLerpPosition = hero.transform().position();
  hero.lerpIndex = 0;
  hero.jump = false;
  hero.DeactivateAllPhysics();
  hero.animator->SetBool("cliff_hanger", true);
  AudioMixer::Play(hero.Source(0), AudioMixer::staticHeroGrabCliffAudio, "cliff");
  ShowClimbingButtons(true);
}

// Marks of the edge: where he hangs, and where he stands on top.
vec2 HeroController::Ledge::EdgeMark(int child) const {
  Ref<Object> mark = hero.cliffHanger ? hero.cliffHanger->object().Child(child) : nullptr;
  return mark ? mark->transform().position() : hero.transform().position();
}

void HeroController::Ledge::Hang() {
  climbs |= MyInput::JumpKeyDown();
  if (!Glide(startLerpPosition, EdgeMark(0), startCliffHangerLerpSpeed)) return;
  if (forceLetGoOffCliff) LetGoOfCliif();
  else if (IsHeld()) climbs = false;
  else HangingInputs();
}

// By somebody else: an edge holds him, too.
bool HeroController::Ledge::IsHeld() const { return hero.blockMovent.ByOthersThan(hero); }

void HeroController::Ledge::ClimbOverCliff() {
  if (!Glide(EdgeMark(0), EdgeMark(1), climbOverSpeed)) return;
  hero.Take(Way::OnFoot);
  hero.thisRigidBody->kinematic = false;
  jumpingOutClifHanger = false;
  cliffHangerBlocked = true;
  cliffHangerBlockWaitTime = kBlockedAfterClimb;
}

void HeroController::Ledge::HangingInputs() {
  float way = MyInput::GetVerticalAxisValue();
  bool down = way < hangDownInput;
  if (!down) climbsDownStill = false;
  if (way > verticalAxeMinInput || climbs)
    hero.CallIn(kInputSettles, &HeroController::CheckJumpInputs);
  else if (down && !climbsDownStill) LetGoOfCliif();
  else if (LeansOn()) hero.LerpToCliffTop();
}

bool HeroController::Ledge::LeansOn() {
  float push = MyInput::GetHorizontalAxisValue() * (hero.facingRight ? 1 : -1);
  leansOn = push > kPushed ? leansOn + Time::delta() : 0;
  return leansOn > kLeansOn;
}

// Up, he climbs; away from the wall, he jumps.
void HeroController::CheckJumpInputs() {
  if (ledge_->jumpingOutClifHanger || !HeroIsCliffHanging() || ledge_->IsHeld()) return;
  bool away = MyInput::HorizontalKeyPressed(facingRight ? "left" : "right");
  bool up = std::exchange(ledge_->climbs, false) || MyInput::GetRawVerticalAxisValue() > 0 ||
            MyInput::GetVerticalAxisValue() > 0;
  if (!away && up) {
    if (!Is(Way::ClimbOver)) LerpToCliffTop();
  } else if (away && MyInput::JumpKeyPressed()) {
    ledge_->JumpOutOffCliff(HowHeMoves::Get().jumpOutCliffHangerForce);
    Take(Way::OnFoot);
  }
}

void HeroController::LerpToCliffTop() {
  if (!HeroIsCliffHanging()) return;
  Take(Way::ClimbOver);
  lerpIndex = 0;
  animator->SetTrigger("climb_over_cliff");
  ShowClimbingButtons(false);
}

void HeroController::Ledge::JumpOutOffCliff(vec2 force) {
  if (hero.facingRight) force.x = -force.x;
  hero.thisRigidBody->kinematic = false;
  hero.thisRigidBody->velocity = hero.heroVelocity = force;
  hero.motion_->horizontalSpeedAtJump = hero.motion_->jumpHorizontalSpeed = force.x * kAirSpeed;
  hero.Flip(force.x);
}

void HeroController::Ledge::Left() {
  jumpingOutClifHanger = true;
  hero.lerpIndex = leansOn = 0;
  for (const char* pose : {"cliff_hanger", "climbing_down"}) hero.animator->SetBool(pose, false);
  hero.CollidersActive(true);
  ShowClimbingButtons(false);
}

void HeroController::Ledge::LetGoOfCliif() {
  hero.Take(Way::OnFoot);
  jumpingOutClifHanger = false;
  lettingGoCliff = true;  // not the same edge at once
  hero.cliffHanger = nullptr;
  hero.thisRigidBody->kinematic = false;
  hero.thisRigidBody->velocity = vec2(0);
}

Routine HeroController::ForceletgoOfCliffFor(float seconds) {
  ledge_->forceLetGoOffCliff = true;
  co_await Seconds(seconds);
  ledge_->forceLetGoOffCliff = false;
}

void HeroController::ResetLettingGoOffCliff() { ledge_->lettingGoCliff = false; }

// A blow: he falls, and his hands are of no use in this life.
void HeroController::ForceLetGoOffCliff() {
  if (HeroIsCliffHanging()) Take(Way::OnFoot);
  ledge_->grippingAllowed = false;
  thisRigidBody->kinematic = false;
  thisRigidBody->velocity = vec2(0);
  animator->SetTrigger("force_fall");
  ground_->ResetParenthood();
}

// ---- down from the top ---------------------------------------------------------------------

// Up there the arrow down is lit, and takes him over the edge whichever way he looks.
bool HeroController::Ledge::StandsOnEdge() {
  RayHit edge;
  if (hero.heroIsgrounded && hero.heroComplete) {
    vec2 below = vec2(hero.transform().position()) - vec2(kAtTheBrink, kUnderSoles);
    edge = Physics::Ray(below, {1, 0}, 2 * kAtTheBrink, hero.jumpOverLayerMask);
  }
  bool stands =
      edge && edge.collider->object().tag() == "cliff_hanger" && !IsCovered(*edge.collider);
  if (stands) hero.cliffHanger = edge.collider->transform();
  if (stands != onEdge) Hud::SetDownArrorActive(stands);
  return stands;
}

bool HeroController::HeroIsFacingCliff() const {
  return groundTransform && groundTransform->scale().x > 0 == facingRight;
}

void HeroController::StartClimbDown() {
  if (!cliffHanger || HeroIsCliffHanging()) return;
  ledge_->jumpOverHit = ledge_->climbsDownStill = true;
  Take(Way::ClimbDown, "climb_down");
  ledge_->startLerpPosition = transform().position();
  lerpIndex = 0;
  thisRigidBody->StandStill();
  Flip(ledge_->EdgeMark(1).x - ledge_->EdgeMark(0).x);  // backwards, as one does
  animator->SetTrigger("climb_down");
  animator->SetBool("climbing_down", true);
}

void HeroController::Ledge::ClimbDown() {
  if (!Glide(startLerpPosition, EdgeMark(0), climbDownSpeed)) return;
  jumpingOutClifHanger = false;
  hero.Take(Way::Hang);
  hero.animator->SetBool("cliff_hanger", true);
  ShowClimbingButtons(true);
}
