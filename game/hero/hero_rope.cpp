// The hero swings on ropes: he slides to the end, leans with the swing, and jumps off with it.
//
// Each push carries him through one swing to its side, the next one if it comes early. So a rough
// rhythm is enough, and a key that is only held isn't.
#include "engine/time/time.h"
#include "game/environment/rope.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/play/how_he_moves.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"

namespace {

constexpr int kHeroLayer = 8;
constexpr float kMeetAgain = 0.8f;        // seconds until he can bump into letters on ropes
constexpr float kLoosens = 0.07f;         // seconds until a letter that hangs there does,
constexpr float kLooksOn = 0.4f;          // and for which he watches it
constexpr float kFliesOff = 0.6f;         // seconds in which he keeps the swing's speed
constexpr float kLetterGivesWay = 0.36f;  // of his slide, when a letter hangs there
constexpr float kHangs = 0.9f;            // of the rope's length: from there he can lean
constexpr float kPush = 0.5f;             // of the way to a side
constexpr float kMiddle = 0.5f;           // units from below its top: there a push is heard,
constexpr float kPushIsHeard = 0.7f;      // as loud as that
constexpr float kLeanIn = 5;              // of the way to that pose, a second
constexpr float kLeanOut = 1;

void Play(Ref<AudioSource> source, std::string_view sound, Playing how = {}) {
  AudioMixer::Play(source, AudioMixer::staticRopeAudio, sound, how);
}

}  // namespace

void HeroController::Swing::TouchRope(Collider& joint) {
  Ref<Object> parent = joint.object().parent();
  Ref<Rope> rope = parent ? parent->GetAbove<Rope>() : nullptr;
  bool same = std::any_of(allRopeJoints.begin(), allRopeJoints.end(),
                          [&](const Ref<Transform>& known) { return known == joint.transform(); });
  if (!rope || rope->ropeJoints.size() < 3 || hero.Is(Way::Rope) || same) return;
  if (hero.deathStarted || hero.liftLetter() || hero.letterLifted() || !hero.heroComplete) return;
  passing = LetsPass() ? &joint : nullptr;
  if (passing) return;

  ropeScript = rope;
  allRopeJoints = rope->ropeJoints;
  ropeGripJointTransform = joint.transform();
  if (ropeGripJointTransform == rope->ropeJoints.back())  // he hangs below a joint
    ropeGripJointTransform = *(rope->ropeJoints.end() - 2);
  ropeLength = rope->ropeLength * kHangs;
  hero.ropeID = rope->ropeID;
  jointBelow = rope->ropeJoints.back();
  jointBelowRigidBody = jointBelow->object().Get<Body>();
  jumpingOutOfRope = false;
  hero.Take(Way::Rope);
  hero.jump = false;
  hero.motion_->jumpHorizontalSpeed = 0;
  // He may have run off an edge just now.
  hero.heroIsgrounded = hero.ground_->physicsGrounding = false;
  hero.lerpIndex = 0;
  pushedTo = 0;
  leftwards = rightwards = false;
  Pushes(MyInput::GetHorizontalAxisValue());
  float push = hero.thisRigidBody->velocity.x * gripRopeForceMultiplyer;
  jointBelowRigidBody->AddForce({push, 0});
  hero.thisRigidBody->StandStill();
  hero.thisRigidBody->drag = 0;
  hero.CancelCalls(&HeroController::MeetRopeLetters);
  Physics::SetLayersMeet(World::rope_letter, kHeroLayer, false);
  hero.animator->SetBool("ropeGrabbed", true);
  Play(hero.Source(0), "grab");
  Play(hero.Source(1), "swing");
  hero.CeroOutHorizontalMovement(true);
}

// Whoever stands there and wants nothing isn't snatched away.
bool HeroController::Swing::LetsPass() const {
  return hero.ground_->physicsGrounding && !hero.jump && !MyInput::HorizontalInput() &&
         !MyInput::ActionKeyPressed();
}

void HeroController::Swing::ForgetRope() {
  ropeGripJointTransform = nullptr;
  allRopeJoints.clear();
  jumpingOutOfRope = false;
}

// ---- on it ---------------------------------------------------------------------------------

void HeroController::Swing::RepositionheroAtRope() {
  if (!ropeScript || !ropeGripJointTransform) return hero.Take(Way::OnFoot);
  Rope& rope = *ropeScript;
  if (hero.lerpIndex > kLetterGivesWay && rope.ropeLetter && rope.ropeLetter->hangingLetter) {
    rope.ropeLetter->DetachFromRope(ropeScript);
    return hero.Take(Way::OnFoot);
  }
  hero.lerpIndex = Clamp01(hero.lerpIndex + ropeSlideSpeed * Time::delta());
  vec2 place = hero.transform().position(), end = rope.ropeEndPosition;
  hero.transform().SetPosition(Lerp(place, end, hero.lerpIndex));
  vec2 up = vec2(ropeGripJointTransform->position()) - end;
  float lean = up == vec2(0) ? 0 : Degrees(std::atan2(-up.x, up.y));
  float angle = hero.transform().angle();
  if (angle > 180) angle -= 360;
  hero.transform().SetAngle(Lerp(angle, lean, hero.lerpIndex));
}

// Whether he does so anew.
bool HeroController::Swing::Pushes(float input) {
  int side = input > kPush ? 1 : input < -kPush ? -1 : 0;
  if (std::exchange(pushedTo, side) == side || side == 0) return false;
  (side > 0 ? rightwards : leftwards) = true;
  return true;
}

// To which side, if he does.
float HeroController::Swing::Leans(float speed) {
  if (ropeVelocity > 0 && speed <= 0) rightwards = false;
  if (ropeVelocity < 0 && speed >= 0) leftwards = false;
  if (rightwards && speed >= 0) return 1;
  return leftwards && speed <= 0 ? -1 : 0;
}

void HeroController::Swing::ApplyForceAtRope() {
  if (!jointBelowRigidBody || allRopeJoints.size() < 3) return;
  Transform& top = *allRopeJoints.front();
  float speed = jointBelowRigidBody->velocity.x;
  float way = std::abs(top.position().x - hero.transform().position().x);
  float loud = std::min(way, 2.0f) / 2;
  bool turns = speed * ropeVelocity <= 0 && speed != ropeVelocity && way > 0.1f;
  bool pushes = Pushes(hero.blockMovent ? 0 : MyInput::GetHorizontalAxisValue());
  Ref<AudioSource> fibres = hero.Source(1);
  if (turns && fibres && !fibres->playing())  // it shivers as he grips it
    Play(fibres, way < 4 ? "creak" : "swing", {.volume = loud});
  else if (pushes && way < kMiddle) Play(fibres, "swing", {.volume = kPushIsHeard});

  float leans = Leans(speed);
  if (leans != 0) hero.Flip(leans);
  float swing = hero.animator->GetFloat("swingIndex");
  hero.animator->SetFloat(
      "swingIndex", Lerp(swing, std::abs(leans), Time::kStep * (leans != 0 ? kLeanIn : kLeanOut)));

  float angle = allRopeJoints[1]->local_angle();
  if (angle > 180) angle = 360 - angle;
  bool hangs = glm::distance(vec2(hero.transform().position()), vec2(top.position())) > ropeLength;
  if (leans != 0 && hangs && angle < maxAngleForForce)
    jointBelowRigidBody->AddForce({leans * forceAtRope, 0});
  ropeVelocity = speed;
}

// ---- off it --------------------------------------------------------------------------------

vec2 HeroController::Swing::JumpOffRopeForce() const {
  vec2 force{minJumpOutOfRopeForce, hero.JumpForce(HowHeMoves::Get().ropeJumpHeight)};
  if (jointBelowRigidBody->velocity.x <= -1) force.x = -force.x;
  float swung = jointBelow->position().x - allRopeJoints.front()->position().x;
  return force + vec2(swung * ropeFixedVelocityMultiplicator, 0);
}

void HeroController::Swing::Left() {
  jumpingOutOfRope = true;
  hero.CallIn(kFliesOff, &HeroController::ResetJumpingOutOfRope);
  hero.CallIn(kMeetAgain, &HeroController::MeetRopeLetters);
  hero.lerpIndex = 0;
  hero.transform().SetAngle(0);
  hero.thisRigidBody->kinematic = false;
  hero.thisRigidBody->drag = hero.originalDrag;
  if (jointBelowRigidBody) {
    hero.thisRigidBody->velocity = hero.heroVelocity = jointBelowRigidBody->velocity;
    if (hero.thisRigidBody->velocity.x != 0) hero.Flip(hero.thisRigidBody->velocity.x);
  }
  hero.animator->SetBool("ropeGrabbed", false);
  Play(hero.Source(0), "release");
}

void HeroController::ResetJumpingOutOfRope() {
  if (Is(Way::Rope)) return;
  swing_->jumpingOutOfRope = false;
  motion_->jumpHorizontalSpeed = 0;
  motion_->horizontalSpeedAtJump = thisRigidBody->velocity.x;
}

void HeroController::MeetRopeLetters() {
  Physics::SetLayersMeet(World::rope_letter, kHeroLayer, true);
}

// ---- the letter that hangs there -----------------------------------------------------------

void HeroController::Swing::LoosenRopeLetterAndKillInputs() {
  hero.CallIn(kLoosens, &HeroController::LoosenRopeLetter);
  hero.BlockHorizontalMovementForSeconds(kLooksOn, true, true);
}

void HeroController::LoosenRopeLetter() {
  Ref<Transform> touched = World::letterBeingTouched;
  Ref<LetterBehaviour> letter = touched ? touched->object().Get<LetterBehaviour>() : nullptr;
  if (!letter || !letter->letterScript) return;
  letter->letterScript->specialDescription = LetterPart::none;
  letter->object().SetLayer(World::rope_letter);
  letter->MakeDynamic();
  letter->letterScript->object().SendToAny("ActivateRopeTriggers", true);
}
