// The hero climbs ladders. He takes hold as soon as he touches one with empty hands, and leaves it
// at its ends or to a free side.
#include "engine/time/time.h"
#include "game/foundation/intersections.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"

namespace {

constexpr float kBeside = 0.3f;  // from its middle he hangs
constexpr float kDraw = 10;      // how fast he comes there, and comes to a stop
constexpr float kSideWall = 2;   // no nearer: he would fall down between the wall and the ladder
constexpr float kPushOutSteering = 30, kPushOutAirSpeed = 0.25f;
constexpr float kTriesToLeave = 0.4f;  // seconds
constexpr float kLeaves = 0.05f;       // seconds until he moves by himself again
constexpr float kLastRung = 0.3f;      // below its top he has come up
constexpr float kNearEnd = 1.2f;  // a thumb's push aside leads him there: who sees the last rung?
constexpr float kPushed = 0.7f;   // of a stick: a new push leaves the ladder
constexpr float kFliesBy = 4;     // units a second, to the side
constexpr float kWalksBy = 0.2f;  // seconds of a push at its foot: he doesn't want to climb

class LadderSetup : public Component {
 public:
  int grippSide = -1;      // on which he hangs: -1 or 1
  bool fromBelow = false;  // it only holds who jumps up to it, not who flies by

 private:
  BOOST_DESCRIBE_CLASS(LadderSetup, (Component), (grippSide, fromBelow), (), ())
};

// Below a ladder that hangs above whoever runs past: who pushes up hops to it.
class LadderFoot : public Component {
 public:
  void TriggerStay(Collider& other) override {
    Ref<HeroController> hero = other.object().Get<HeroController>();
    bool free = hero && hero->heroIsgrounded && !hero->letterLifted && !hero->pullLetter;
    if (free && MyInput::GetVerticalAxisValue() > kPushed)
      hero->Jump({0, HeroController::verticalJumpForce}, true);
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

float Share(float rate) { return 1 - std::exp(-rate * Time::delta()); }

}  // namespace

void HeroController::GrabLadder(Collider& ladder) {
  if (Is(Way::Ladder) || letterLifted || lifting || pullLetter || !heroComplete || heroDied) return;
  Travel& travel = *travel_;
  Ref<LadderSetup> setup = ladder.object().Get<LadderSetup>();
  vec2 speed = thisRigidBody->velocity;
  if (setup && setup->fromBelow && (speed.y <= 0 || std::abs(speed.x) > kFliesBy)) return;
  travel.laddergrippSide = setup ? setup->grippSide : -1;
  travel.ladderPosition = vec3(ladder.transform().position().x, ladder.bounds().max.y, 0);
  travel.pushOutLadderForce = vec2(0);
  travel.pushesAside = Time::delta();
  motion_->horizontalInput = motion_->horizontalSpeedAtJump = motion_->jumpHorizontalSpeed = 0;
  MyInput::horizontalInputDownAlready = true;
  Take(Way::Ladder);
  jump = false;
  thisRigidBody->gravityScale = 0;
  animator->SetBool("climbLadder", true);
  AudioMixer::Play(Source(2), AudioMixer::staticClimbingLadderAudio, "ladder");
  ShowLadderButtons(true);
}

// His feet leave it later than his chest, and only that counts.
void HeroController::LeaveLadder(Collider& ladder) {
  bool holds = ladder.active() && MyObjectManager::MyIntersections::ZindependentIntersection(
                                      ladder.bounds(), bodyCollider->bounds());
  if (!heroComplete || !Is(Way::Ladder) || holds) return;
  LetGoOfLadder();
  getOutOfLadder = true;
  Run(DelayedResetGetOutOfLadder());
}

void HeroController::LetGoOfLadder() {
  way = Way::OnFoot;
  jump = true;
  getOutOfLadder = false;  // or it would go on pushing him when he leaps from it to a rope
  thisRigidBody->gravityScale = originalGravityScale;
  animator->SetBool("climbLadder", false);
  ShowLadderButtons(false);
}

Routine HeroController::DelayedResetGetOutOfLadder() {
  co_await Seconds(kLeaves);
  getOutOfLadder = false;
}

// ---- on it ---------------------------------------------------------------------------------

// Up, down, or 0 in between.
float HeroController::WayToEnd() const {
  float feet = heroBottom->position().y;
  if (feet > travel_->ladderPosition.y - kNearEnd) return 1;
  return Physics::Ray({transform().position().x, feet}, {0, -1}, kNearEnd, World::staticJustGround)
             ? -1
             : 0;
}

float HeroController::VerticalMovement() {
  float speed = thisRigidBody->velocity.y;
  if (!Is(Way::Ladder)) return speed;
  animator->SetFloat("climbingSpeedIndex", (speed / Travel::climbingSpeed + 1) * 0.5f);
  float wanted = MyInput::GetVerticalAxisValue();
  bool aside = MyInput::IsTouchInUse() && std::abs(MyInput::GetHorizontalAxisValue()) > kPushed;
  if (wanted == 0 && aside) wanted = WayToEnd();
  wanted *= Travel::climbingSpeed;
  // Beyond its end he would only fall back onto it.
  travel_->isUp = travel_->ladderTopReached ||
                  bodyCollider->bounds().min.y > travel_->ladderPosition.y - kLastRung;
  animator->SetBool("ladderTop", travel_->isUp);
  bool ends = (wanted > 0 && travel_->isUp) || (wanted < 0 && heroIsgrounded);
  return ends ? Lerp(speed, 0.0f, Share(kDraw)) : wanted;
}

void HeroController::ClimbHorizontalBehaviour() {
  Travel& travel = *travel_;
  motion_->heroVelocity.x = 0;
  vec2 place = transform().position();
  float beside = travel.ladderPosition.x + static_cast<float>(travel.laddergrippSide) * kBeside;
  transform().SetPosition(vec2(Lerp(place.x, beside, Share(kDraw)), place.y));
  Flip(static_cast<float>(-travel.laddergrippSide));

  Ref<Hud> hud = Hud::Instance;
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  if (MyInput::HorizontalAxeDown("right", kPushed) && ExitLadderTo(1)) return;
  if (MyInput::HorizontalAxeDown("left", kPushed) && ExitLadderTo(-1)) return;
  // Who arrives at the top with a push held all the while wants to get off there; at its foot a new
  // one is enough, or going on as he came. In between a thumb that climbs is never quite straight.
  float push = MyInput::GetHorizontalAxisValue();
  bool pushes = std::abs(push) > kPushed;
  float held = std::exchange(travel.pushesAside, pushes ? travel.pushesAside + Time::delta() : 0);
  bool walks_by = held > kWalksBy && MyInput::GetVerticalAxisValue() == 0;
  bool leaves = pushes && (travel.isUp || (heroIsgrounded && (held == 0 || walks_by)));
  if (leaves && ExitLadderTo(push > 0 ? 1 : -1)) return;
  int side = hud && hud->rightArrow ? 1 : hud && hud->leftArrow ? -1 : -travel.laddergrippSide;
  Hud::FadeJumpButton(WallsExist(side));
  if (!finger || !finger->IsJumpKeyDown()) return;
  if (travel.ladderTopReached && MyInput::GetHorizontalAxisValue() != 0)
    side = MyInput::GetHorizontalAxisValue() > 0 ? 1 : -1;
  ExitLadderTo(side);
}

// From his soles to his crown nothing stands beside the ladder.
bool HeroController::WallsExist(int direction) const {
  vec2 bottom{transform().position().x, heroBottom->position().y};
  for (float height : {heroSize.y, 0.0f})
    if (Physics::Ray(bottom + vec2(0, height), {direction, 0}, kSideWall, World::staticJustGround))
      return true;
  return false;
}

// ---- off it --------------------------------------------------------------------------------

bool HeroController::ExitLadderTo(int side) {
  if (!Is(Way::Ladder) || getOutOfLadder || WallsExist(side)) return false;
  float push = runningSpeed * static_cast<float>(side);
  float up = MyInput::GetVerticalAxisValue() > 0.2f ? thisRigidBody->velocity.y : 0;
  travel_->pushOutLadderForce = {push, up + Travel::verticalPushOutLadderConstant};
  Motion& motion = *motion_;
  motion.jumpHorizontalSpeedIndex = kPushOutSteering;
  motion.horizontalSpeedAtJump = motion.jumpHorizontalSpeed = push * kPushOutAirSpeed;
  motion.horizontalInput = static_cast<float>(side);
  Flip(push);
  motion.marioJump = true;  // a tap is enough to get to the ground beside it
  jump = getOutOfLadder = true;
  thisRigidBody->gravityScale = originalGravityScale;
  PlayJumpSound();
  Run(HoldLadderAgain());
  return true;
}

// Letters may be in his way. Then he is still there, and free to try the other side.
Routine HeroController::HoldLadderAgain() {
  co_await Seconds(kTriesToLeave);
  if (!Is(Way::Ladder)) co_return;
  jump = getOutOfLadder = false;
  thisRigidBody->gravityScale = 0;
}

void HeroController::ExitLadder() {
  if (!ExitLadderTo(-1)) ExitLadderTo(1);
}
