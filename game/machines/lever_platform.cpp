/*
 * Moves a plank between its starting height and maxHeightMovement above that. During a pull the
 * lever calls Drive or BrakePlatform through its kind, while Frame runs the way home and whatever
 * is left of a run. All of these go through Move, which keeps the plank within its range and
 * answers false when it went nowhere; that ends a run or a return.
 */
#include "game/machines/lever_platform.h"

#include "engine/time/time.h"
#include "game/foundation/part_of.h"
#include "game/machines/lever.h"
#include "game/play/hero.h"

namespace {

constexpr float kMaxSpeed = 3;      // units a second
constexpr float kAcceleration = 3;  // of that, a second
constexpr float kDeceleration = 6;
constexpr float kTooLow = 1;  // units below its top: no letter gets over that, so it goes on

Ref<LeverPlarform> DrivenBy(const Lever& lever) {
  return lever.leverPlatform.In<LeverPlarform>(lever);
}

void Drive(Lever& lever, bool held) {
  if (Ref<LeverPlarform> platform = DrivenBy(lever))
    held ? platform->Drive(lever.forceDirection) : platform->BrakePlatform();
}
void CheckDriven(Lever& lever, Proof& proof) {
  proof.Expect(bool(DrivenBy(lever)), "leverPlatform", "a lever platform");
}

const Register<LeverKind> kind{{"lever_platform", {.drives = Drive, .check = CheckDriven}}};

// Brings the platform above it home for whoever or whatever comes, once nobody drives it.
class LeverPlatformReset : public PartOf<LeverPlarform> {
 public:
  void TriggerEnter(Collider&) override { whole().resetPlatform = true; }

 private:
  BOOST_DESCRIBE_CLASS(LeverPlatformReset, (Component), (), (), ())
};

COMPONENTS(LeverPlarform, LeverPlatformReset);

}  // namespace

void LeverPlarform::Create() {
  // Taken before the plank is raised, so that waitsAbove counts as height above home and a return
  // brings it down.
  startPosition = plank->local_position().y;
  plank->Translate({0, waitsAbove});
  myAudiosources = object().GetAll<AudioSource>();
}

void LeverPlarform::Frame() {
  if (Hero::heroDied) resetPlatform = true;
  // A return asked for during a pull waits until BrakePlatform clears driven_, and then takes the
  // place of running out.
  if (resetPlatform && !driven_) MovePlatform(-1);
  else if (brakePlatform) BrakePlatform();
}

void LeverPlarform::Drive(int direction) {
  if (!std::exchange(driven_, true)) {
    resetPlatform = false;
    // Settled once, in the first frame of a pull: asked again later, IsUp would turn false just
    // below the top and send the plank back up.
    turns_ = allTheWay && direction > 0 && IsUp();
  }
  MovePlatform(turns_ ? -direction : direction);
}

void LeverPlarform::MovePlatform(int direction) {
  brakePlatform = false;
  direction_ = direction;
  actualSpeed = std::min(actualSpeed + kAcceleration * Time::delta(), kMaxSpeed);
  bool moves = Move();
  Sound(moves);
  if (moves) return;
  actualSpeed = 0;
  if (direction < 0) resetPlatform = false;  // it is home
}

void LeverPlarform::BrakePlatform() {
  driven_ = false;
  if (allTheWay) {
    MovePlatform(direction_);
    // Has to follow MovePlatform, which clears the flag. The speed is 0 once an end has stopped
    // the plank.
    brakePlatform = actualSpeed > 0;
    return;
  }
  bool arrives =
      direction_ > 0 && plank->local_position().y > startPosition + maxHeightMovement - kTooLow;
  // Let go at 3 units a second, it stands after half a second, some 0.75 units on. Rising above 14
  // of 15 units it speeds up instead, until Move stops it at the top.
  float change = arrives ? kAcceleration : -kDeceleration;
  actualSpeed = std::clamp(actualSpeed + change * Time::delta(), 0.0f, kMaxSpeed);
  brakePlatform = Move();
  Sound(false);
}

bool LeverPlarform::Move() {
  vec3 place = plank->local_position();
  float way = static_cast<float>(direction_) * actualSpeed * Time::delta();
  float height = std::clamp(place.y + way, startPosition, startPosition + maxHeightMovement);
  bool moves = height != place.y;
  if (moves) plank->SetLocalPosition({place.x, height, place.z});
  Show(moves, (height - startPosition) / maxHeightMovement);
  return moves;
}

// Its clips say where it is, and tip it while it sinks.
void LeverPlarform::Show(bool moves, float height) const {
  Ref<Animator> clips = object().Get<Animator>();
  if (!clips) return;
  clips->SetFloat("height", height);
  clips->SetBool("sinks", moves && direction_ < 0);
}

void LeverPlarform::Sound(bool moves) {
  AudioSource& gears = *myAudiosources[1];
  // BrakePlatform may ask for silence frame after frame; only a change gets past here, so halts
  // isn't started again each time.
  if (moves == gears.playing()) return;
  moves ? gears.Play() : gears.Stop();
  myAudiosources[0]->PlayOver(moves ? begins : halts);
}

void LeverPlarform::Check(Proof& proof) {
  proof.Expect(bool(plank), "plank", "what moves");
  proof.Expect(object().GetAll<AudioSource>().size() == 2, "AudioSource", "two of them");
}
