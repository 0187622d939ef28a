// The hero swings on ropes: he slides to the end, leans with the swing, and jumps off with it.
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/environment/rope.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter_behaviour.h"

namespace {

constexpr int kHeroLayer = 8;
constexpr float kMeetAgain = 0.8f;          // seconds
constexpr float kFliesOff = 0.6f;           // seconds in which he keeps the swing's speed
constexpr float kLetterGivesWay = 0.36f;    // of his slide, when a letter hangs there
constexpr float kHangs = 0.9f;              // of the rope's length: from there he can lean
constexpr float kLeanIn = 5, kLeanOut = 1;  // how fast his pose follows

void Play(Ref<AudioSource> source, std::string_view sound, float volume = 1) {
  AudioMixer::Play(source, AudioMixer::staticRopeAudio, sound, {.volume = volume});
}

}  // namespace

void HeroController::TouchRope(Collider& joint) {
  Travel& travel = *travel_;
  Ref<Object> parent = joint.object().parent();
  Ref<Rope> rope = parent ? parent->GetAbove<Rope>() : nullptr;
  bool same = std::any_of(travel.allRopeJoints.begin(), travel.allRopeJoints.end(),
                          [&](const Ref<Transform>& known) { return known == joint.transform(); });
  if (!rope || rope->ropeJoints.size() < 3 || Is(Way::Rope) || same) return;
  if (deathStarted || lifting || liftLetter || letterLifted || !heroComplete) return;

  travel.ropeScript = rope;
  travel.allRopeJoints = rope->ropeJoints;
  travel.ropeGripJointTransform = joint.transform();
  if (travel.ropeGripJointTransform == rope->ropeJoints.back())  // he hangs below a joint
    travel.ropeGripJointTransform = *(rope->ropeJoints.end() - 2);
  travel.ropeLength = rope->ropeLength * kHangs;
  ropeID = rope->ropeID;
  travel.jointBelow = rope->ropeJoints.back();
  travel.jointBelowRigidBody = travel.jointBelow->object().Get<Body>();
  travel.jumpingOutOfRope = false;
  Take(Way::Rope);
  jump = false;
  motion_->jumpHorizontalSpeed = 0;
  heroIsgrounded = motion_->physicsGrounding = false;  // he may have run off an edge just now
  lerpIndex = 0;
  float push = thisRigidBody->velocity.x * Travel::gripRopeForceMultiplyer;
  travel.jointBelowRigidBody->AddForce({push, 0});
  RestBody();
  thisRigidBody->drag = 0;
  CancelCalls("MeetRopeLetters");
  Physics::SetLayersMeet(World::rope_letter, kHeroLayer, false);
  animator->SetBool("ropeGrabbed", true);
  Play(Source(0), "grab");
  Play(Source(1), "swing");
  CeroOutHorizontalMovement(true);
}

void HeroController::ForgetRope() {
  travel_->ropeGripJointTransform = nullptr;
  travel_->allRopeJoints.clear();
  travel_->jumpingOutOfRope = false;
}

// ---- on it ---------------------------------------------------------------------------------

void HeroController::RepositionheroAtRope() {
  Travel& travel = *travel_;
  if (!travel.ropeScript || !travel.ropeGripJointTransform) return LetGoOffRope();
  Rope& rope = *travel.ropeScript;
  if (lerpIndex > kLetterGivesWay && rope.ropeLetter && rope.ropeLetter->hangingLetter) {
    rope.ropeLetter->DetachFromRope(travel.ropeScript);
    return LetGoOffRope();
  }
  lerpIndex = Clamp01(lerpIndex + Travel::ropeSlideSpeed * Time::delta());
  vec2 place = transform().position(), end = rope.ropeEndPosition;
  transform().SetPosition(Lerp(place, end, lerpIndex));
  vec2 up = vec2(travel.ropeGripJointTransform->position()) - end;
  float lean = up == vec2(0) ? 0 : Degrees(std::atan2(-up.x, up.y));
  float angle = transform().angle();
  if (angle > 180) angle -= 360;
  transform().SetAngle(Lerp(angle, lean, lerpIndex));
}

void HeroController::ApplyForceAtRope() {
  Travel& travel = *travel_;
  if (!travel.jointBelowRigidBody || travel.allRopeJoints.size() < 3) return;
  Transform& top = *travel.allRopeJoints.front();
  float speed = travel.jointBelowRigidBody->velocity.x;
  float way = std::abs(top.position().x - transform().position().x);
  float loud = std::min(way, 2.0f) / 2;
  if (speed * travel.ropeVelocity <= 0 && speed != travel.ropeVelocity && way > 0.1f)
    Play(Source(1), way < 4 ? "creak" : "swing", loud);

  float input = MyInput::GetHorizontalAxisValue();
  bool leans = input * speed > 0;
  if (leans) Flip(input);
  float swing = animator->GetFloat("swingIndex");
  animator->SetFloat("swingIndex", Lerp(swing, leans ? std::abs(input) : 0,
                                        Time::kStep * (leans ? kLeanIn : kLeanOut)));

  float angle = travel.allRopeJoints[1]->local_angle();
  if (angle > 180) angle = 360 - angle;
  bool hangs =
      glm::distance(vec2(transform().position()), vec2(top.position())) > travel.ropeLength;
  if (hangs && angle < Travel::maxAngleForForce && input * speed >= 0)
    travel.jointBelowRigidBody->AddForce({input * Travel::forceAtRope, 0});
  travel.ropeVelocity = speed;
}

// ---- off it --------------------------------------------------------------------------------

vec2 HeroController::JumpOffRopeForce() const {
  const Travel& travel = *travel_;
  vec2 force = Travel::minJumpOutOfRopeForce;
  if (travel.jointBelowRigidBody->velocity.x <= -1) force.x = -force.x;
  float swung = travel.jointBelow->position().x - travel.allRopeJoints.front()->position().x;
  return force + vec2(swung * Travel::ropeFixedVelocityMultiplicator.x, 0);
}

void HeroController::LetGoOffRope() {
  Travel& travel = *travel_;
  way = Way::OnFoot;
  travel.jumpingOutOfRope = true;
  CallIn(kFliesOff, "ResetJumpingOutOfRope");
  CallIn(kMeetAgain, "MeetRopeLetters");
  lerpIndex = 0;
  transform().SetAngle(0);
  thisRigidBody->kinematic = false;
  thisRigidBody->drag = originalDrag;
  if (travel.jointBelowRigidBody) {
    thisRigidBody->velocity = motion_->heroVelocity = travel.jointBelowRigidBody->velocity;
    if (thisRigidBody->velocity.x != 0) Flip(thisRigidBody->velocity.x);
  }
  animator->SetBool("ropeGrabbed", false);
  Play(Source(0), "release");
}

void HeroController::ResetJumpingOutOfRope() {
  if (Is(Way::Rope)) return;
  travel_->jumpingOutOfRope = false;
  motion_->jumpHorizontalSpeed = 0;
  motion_->horizontalSpeedAtJump = thisRigidBody->velocity.x;
}

void HeroController::MeetRopeLetters() {
  Physics::SetLayersMeet(World::rope_letter, kHeroLayer, true);
}
