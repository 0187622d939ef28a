// The hero climbs ladders. He takes hold as soon as he touches one with empty hands, unless he runs
// past it, or pushes up at arm's length from one; and leaves it at its ends or to a free side.
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/intersections.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/how_he_moves.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/world/footing.h"

namespace {

constexpr float kBeside = 0.3f;  // from its middle he hangs
constexpr float kArm = 1.6f;     // from his middle to where he takes hold
constexpr float kDraw = 10;      // how fast he comes there, and comes to a stop
constexpr float kSideWall = 2;   // no nearer: he would fall down between the wall and the ladder
constexpr float kPushOutAirSpeed = 0.25f;  // of the push with which he leaves, that goes on
constexpr float kStepsOff = 2;             // units a second, up
constexpr float kTriesToLeave = 0.4f;      // seconds
constexpr float kLeaves = 0.05f;           // seconds until he moves by himself again
constexpr float kLastRung = 0.3f;          // below its top he has come up
constexpr float kLedge = 1;                // above his soles: from its end he still gets up there,
constexpr float kSill = 0.3f;              // and from anywhere onto this
constexpr float kBesideEnd = 1.5f;         // from its middle lies the ledge to which it leads,
constexpr float kHighestLedge = 0.3f;      // no higher above its end
constexpr float kDeepPit = 20;             // is no ledge
constexpr float kPushed = 0.7f;            // of a stick: a new push leaves the ladder
constexpr float kFliesBy = 4;              // units a second, to the side
constexpr float kClimbsOn = 0.3f;          // seconds at its top: he wants to get up onto the ledge
constexpr float kWalksBy = 0.2f;  // seconds of a push at its foot: he doesn't want to climb
constexpr float kInsists = 0.8f;  // and anywhere: he wants to get off

class LadderSetup : public Component {
 public:
  int grippSide = -1;      // on which he hangs: -1 or 1
  bool fromBelow = false;  // it only holds who jumps up to it, not who flies by
  bool aside = false;      // it leads off the road: whoever pushes on doesn't mean it

  void Check(Proof& proof) override {
    Ref<Collider> rungs = object().Get<Collider>();
    if (!rungs || fromBelow) return;
    vec2 end{transform().position().x, rungs->bounds().max.y};
    for (float side : {-kBesideEnd, kBesideEnd}) {
      float ledge = footing::kHero - footing::Below(end + vec2(side, footing::kHero), kDeepPit);
      proof.Expect(ledge <= kHighestLedge || ledge == footing::kHero, "end",
                   "one at least as high as the ledge beside it: else nobody gets up there");
    }
  }

 private:
  BOOST_DESCRIBE_CLASS(LadderSetup, (Component), (grippSide, fromBelow, aside), (), ())
};

// Below a ladder that hangs above whoever runs past: who pushes up hops to it.
class LadderFoot : public Component {
 public:
  void TriggerStay(Collider& other) override {
    Ref<HeroController> hero = other.object().Get<HeroController>();
    bool free = hero && hero->heroIsgrounded && !hero->letterLifted() && !hero->pullLetter;
    if (free && MyInput::GetVerticalAxisValue() > kPushed)
      hero->Jump({0, hero->verticalJumpForce()}, true);
  }

 private:
  BOOST_DESCRIBE_CLASS(LadderFoot, (Component), (), (), ())
};

COMPONENTS(LadderSetup, LadderFoot);

void ShowLadderButtons(bool climbs) {
  Hud::SetUpArrorActive(climbs);
  Hud::SetDownArrorActive(climbs);
  Hud::FadeJumpButton(climbs);
}

// A key that has only gone down counts, too.
bool PushesUp() {
  float up = MyInput::GetVerticalAxisValue();
  return up > kPushed || (up > 0 && MyInput::JumpKeyDown());
}

float Share(float rate) { return 1 - std::exp(-rate * Time::delta()); }

}  // namespace

void HeroController::Ladder::GrabLadder(Collider& ladder) {
  if (hero.Is(Way::Ladder) || hero.letterLifted() || hero.pullLetter || !hero.heroComplete ||
      heroDied)
    return;
  Ref<LadderSetup> setup = ladder.object().Get<LadderSetup>();
  ladderPosition = vec3(ladder.transform().position().x, ladder.bounds().max.y, 0);
  passed = RunsPast() || (setup && setup->fromBelow && FliesBy()) ? &ladder : nullptr;
  if (passed) return;
  laddergrippSide = setup ? setup->grippSide : -1;
  pushOutLadderForce = vec2(0);
  pushesAside = Time::delta();
  hero.motion_->horizontalInput = hero.motion_->horizontalSpeedAtJump =
      hero.motion_->jumpHorizontalSpeed = 0;
  MyInput::horizontalInputDownAlready = true;
  hero.Take(Way::Ladder);
  hero.jump = false;
  hero.thisRigidBody->gravityScale = 0;
  hero.animator->SetBool("climbLadder", true);
  AudioMixer::Play(hero.Source(1), AudioMixer::staticClimbingLadderAudio, "ladder");
  ShowLadderButtons(true);
}

// Who pushes up and won't get over the ledge to which it leads means to get hold of it, as soon as
// he touches it or while he still does.
bool HeroController::Ladder::FliesBy() const {
  vec2 speed = hero.thisRigidBody->velocity;
  bool jumps_up = speed.y > 0 && std::abs(speed.x) <= kFliesBy;
  if (jumps_up || hero.heroIsgrounded) return !PushesUp() && (passed || !jumps_up);
  float pull = -2 * Physics::kGravity * hero.thisRigidBody->gravityScale;
  float rises = speed.y > 0 && pull > 0 ? speed.y * speed.y / pull : 0;
  vec2 over_ledge = vec2(ladderPosition) + vec2(std::copysign(kBesideEnd, speed.x), 0);
  float falls_to = over_ledge.y - hero.heroBottom->position().y - rises;
  return !PushesUp() || falls_to <= 0 ||
         !Physics::Ray(over_ledge, {0, -1}, falls_to, World::staticJustGround);
}

// At arm's length, nothing between them, and it leads on above him: he would only jump beside it.
bool HeroController::Ladder::TakesOneBeside() {
  const float push = MyInput::GetHorizontalAxisValue();
  const bool pushes = std::abs(push) > kPushed;
  const bool at_wall = push > 0 ? hero.feelers_->rightCollision : hero.feelers_->leftCollision;
  if (!PushesUp() || !hero.heroIsgrounded || !hero.Is(Way::OnFoot) || (pushes && !at_wall))
    return false;
  vec2 chest = vec2(hero.transform().position()) + vec2(0, hero.heroHalfHeight);
  for (float side : {-1, 1}) {
    for (const RayHit& hit : Physics::RayAll(chest, {side, 0}, kArm)) {
      bool rungs = hit.collider->object().tag() == "ladder";
      Ref<LadderSetup> setup = hit.collider->object().Get<LadderSetup>();
      if (rungs && pushes && setup && setup->aside) break;  // he means the wall
      if (rungs && hit.collider->bounds().max.y > chest.y + hero.heroSize.y) {
        GrabLadder(*hit.collider);
        return hero.Is(Way::Ladder);
      }
      if (!hit.collider->trigger && hit.collider->object().layer() != hero.object().layer()) break;
    }
  }
  return false;
}

// The road leads on behind it, and so does he, until he stops there or pushes up.
bool HeroController::Ladder::RunsPast() const {
  float push = MyInput::GetHorizontalAxisValue();
  return hero.heroIsgrounded && std::abs(push) > kPushed && MyInput::GetVerticalAxisValue() == 0 &&
         std::abs(LedgeBeside(push, kSill)) < kSill;
}

// His feet leave it later than his chest, and only that counts.
void HeroController::Ladder::LeaveLadder(Collider& ladder) {
  if (passed.get() == &ladder) passed = nullptr;
  bool holds = ladder.active() && MyObjectManager::MyIntersections::ZindependentIntersection(
                                      ladder.bounds(), hero.bodyCollider->bounds());
  if (!hero.heroComplete || !hero.Is(Way::Ladder) || holds) return;
  hero.Take(Way::OnFoot);
  hero.getOutOfLadder = true;
  hero.Run(hero.DelayedResetGetOutOfLadder());
}

void HeroController::Ladder::Left() {
  hero.jump = true;
  hero.getOutOfLadder = false;  // or it would go on pushing him when he leaps from it to a rope
  hero.thisRigidBody->gravityScale = hero.originalGravityScale;
  hero.animator->SetBool("climbLadder", false);
  ShowLadderButtons(false);
}

Routine HeroController::DelayedResetGetOutOfLadder() {
  co_await Seconds(kLeaves);
  ResetGetOutOfLadder();
}

// ---- on it ---------------------------------------------------------------------------------

// Up, down, or 0 in between.
float HeroController::Ladder::WayToEnd() const {
  float feet = hero.heroBottom->position().y;
  if (feet > ladderPosition.y - kNearEnd) return 1;
  return Physics::Ray({hero.transform().position().x, feet}, {0, -1}, kNearEnd,
                      World::staticJustGround)
             ? -1
             : 0;
}

// So high above his soles lies the ledge on that side, or NAN: he is near none. It may be so far
// below them, or above.
float HeroController::Ladder::LedgeBeside(float side, float below, float above) const {
  vec2 over{ladderPosition.x + std::copysign(kBesideEnd, side),
            hero.heroBottom->position().y + above};
  RayHit ledge = Physics::Ray(over, {0, -1}, above + below, World::staticJustGround);
  return ledge.distance > 0 ? above - ledge.distance : NAN;
}

float HeroController::Ladder::VerticalMovement() {
  float speed = hero.thisRigidBody->velocity.y;
  if (!hero.Is(Way::Ladder)) return speed;
  hero.animator->SetFloat("climbingSpeedIndex",
                          (speed / HowHeMoves::Get().climbingSpeed + 1) * 0.5f);
  float wanted = MyInput::GetVerticalAxisValue();
  float push = MyInput::GetHorizontalAxisValue();
  // He would hang with his nose at the ledge to which he pushes: he looks over it already.
  if (wanted == 0 && std::abs(push) > kPushed)
    wanted = LedgeBeside(push, kSill, hero.heroSize.y) > 0 ? 1
             : MyInput::IsTouchInUse()                     ? WayToEnd()
                                                           : 0;
  wanted *= HowHeMoves::Get().climbingSpeed;
  // Beyond its end he would only fall back onto it.
  isUp = ladderTopReached || hero.bodyCollider->bounds().min.y > ladderPosition.y - kLastRung;
  hero.animator->SetBool("ladderTop", isUp);
  bool ends = (wanted > 0 && isUp) || (wanted < 0 && hero.heroIsgrounded);
  if (ends) wanted = Lerp(speed, 0.0f, Share(kDraw));
  CarryWhatLiesOnTop(wanted);
  return wanted;
}

// A letter at the ladder's end comes to lie on his head. Its weight would press him down, to where
// the ledge is a wall.
void HeroController::Ladder::CarryWhatLiesOnTop(float speed) const {
  Ref<Body> letter = hero.ground_->WhatLiesOnTop();
  if (!letter) return;
  float falls = Physics::kGravity * letter->gravityScale * std::max(Time::delta(), Time::kStep);
  letter->velocity.y = std::max(letter->velocity.y, speed - falls);
}

void HeroController::Ladder::ClimbHorizontalBehaviour() {
  hero.heroVelocity.x = 0;
  vec2 place = hero.transform().position();
  float beside = ladderPosition.x + static_cast<float>(laddergrippSide) * kBeside;
  hero.transform().SetPosition(vec2(Lerp(place.x, beside, Share(kDraw)), place.y));
  hero.Flip(static_cast<float>(-laddergrippSide));

  Ref<Hud> hud = Hud::Instance;
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  if (MyInput::HorizontalAxeDown("right", kPushed) && ExitLadderTo(1)) return;
  if (MyInput::HorizontalAxeDown("left", kPushed) && ExitLadderTo(-1)) return;
  // Who arrives at the top with a push held all the while wants to get off there; at its foot a new
  // one is enough, or going on as he came. In between a thumb that climbs is never quite straight.
  float push = MyInput::GetHorizontalAxisValue();
  bool pushes = std::abs(push) > kPushed;
  bool under_way = pushes || MyInput::horizontalInputDownAlready;
  float held = std::exchange(pushesAside, under_way ? pushesAside + Time::delta() : 0);
  bool walks_by = held > kWalksBy && MyInput::GetVerticalAxisValue() == 0;
  bool stands = hero.heroIsgrounded || LedgeBeside(push, kSill) <= 0;
  bool insists = held > kInsists && MyInput::GetVerticalAxisValue() == 0;
  bool leaves = pushes && (isUp || insists || (stands && (held == 0 || walks_by)));
  if (leaves && ExitLadderTo(push > 0 ? 1 : -1)) return;
  // Who only climbs on gets onto the one ledge that is there.
  bool climbs_on = isUp && MyInput::GetVerticalAxisValue() > kPushed;
  climbsOn = climbs_on ? climbsOn + Time::delta() : 0;
  if (climbsOn > kClimbsOn) {
    bool left = !std::isnan(LedgeBeside(-1, kLedge)), right = !std::isnan(LedgeBeside(1, kLedge));
    if (left != right && ExitLadderTo(right ? 1 : -1)) return;
  }
  int side = hud && hud->rightArrow ? 1 : hud && hud->leftArrow ? -1 : -laddergrippSide;
  Hud::FadeJumpButton(WallsExist(side));
  if (!finger || !finger->IsJumpKeyDown()) return;
  if (ladderTopReached && MyInput::GetHorizontalAxisValue() != 0)
    side = MyInput::GetHorizontalAxisValue() > 0 ? 1 : -1;
  ExitLadderTo(side);
}

// From his soles to his crown nothing stands beside the ladder. A ledge that he gets onto is no
// wall.
bool HeroController::Ladder::WallsExist(int direction) const {
  vec2 bottom{hero.transform().position().x, hero.heroBottom->position().y};
  for (float height : {hero.heroSize.y, isUp ? kLedge : kSill})
    if (Physics::Ray(bottom + vec2(0, height), {direction, 0}, kSideWall, World::staticJustGround))
      return true;
  return false;
}

// ---- off it --------------------------------------------------------------------------------

// Who has come up to a ledge only steps onto it. Anywhere else he leaps, and farther if he climbs.
float HeroController::Ladder::HopOffTo(int side) const {
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  bool jumps = finger && finger->IsJumpKeyDown();
  if (!jumps && LedgeBeside(static_cast<float>(side), kLedge) <= 0) return kStepsOff;
  float climbs = MyInput::GetVerticalAxisValue() > 0.2f ? hero.thisRigidBody->velocity.y : 0;
  return climbs + verticalPushOutLadderConstant;
}

bool HeroController::Ladder::ExitLadderTo(int side) {
  if (!hero.Is(Way::Ladder) || hero.getOutOfLadder || WallsExist(side)) return false;
  float push = hero.runningSpeed() * static_cast<float>(side);
  pushOutLadderForce = {push, HopOffTo(side)};
  hero.motion_->jumpHorizontalSpeedIndex = steeringOffLadder;
  hero.motion_->horizontalSpeedAtJump = hero.motion_->jumpHorizontalSpeed = push * kPushOutAirSpeed;
  hero.motion_->horizontalInput = static_cast<float>(side);
  hero.Flip(push);
  hero.motion_->marioJump = true;  // a tap is enough to get to the ground beside it
  hero.jump = hero.getOutOfLadder = true;
  hero.thisRigidBody->gravityScale = hero.originalGravityScale;
  CarryWhatLiesOnTop(pushOutLadderForce.y);
  hero.ground_->PlayJumpSound();
  hero.Run(hero.HoldLadderAgain());
  return true;
}

// Letters may be in his way. Then he is still there, and free to try the other side.
Routine HeroController::HoldLadderAgain() {
  co_await Seconds(kTriesToLeave);
  if (!Is(Way::Ladder)) co_return;
  jump = getOutOfLadder = false;
  thisRigidBody->gravityScale = 0;
}

void HeroController::ExitLadderToTheLeft() { ladder_->ExitLadderTo(-1); }
void HeroController::ExitLadderToTheRight() { ladder_->ExitLadderTo(1); }

void HeroController::ExitLadderToTheBottom() {
  if (Is(Way::Ladder)) Take(Way::OnFoot);
}

void HeroController::ExitLadder() {
  if (!ladder_->ExitLadderTo(-1)) ladder_->ExitLadderTo(1);
}
