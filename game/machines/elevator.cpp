#include "game/machines/elevator.h"

#include "engine/physics/collider.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/foundation/object_tree.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/world/trigger.h"

COMPONENTS(Elevator);

namespace {
constexpr float kMaxSpeed = 10;        // units a second
constexpr float kAcceleration = 0.1f;  // of that, with each frame
constexpr float kBraked = 5;           // what is left of it after a jerk
constexpr float kFirstBrake = 1;       // seconds until the first one,
constexpr float kBrakeLeast = 0.5f;    // and from each to the next
constexpr float kBrakeMost = 1.5f;
constexpr float kMusicDown = 3;  // volume a second

// He steps on it.
void GoDown(Trigger& place) {
  Elevator::ActivateElevator(place.animator);
  if (Ref<Hero> hero = World::myHeroController) hero->blockJump.By(*place.animator);
  place.object().SetLayer(World::main);
  Menu::MusicVolumeUp(false, kMusicDown);
}
const Register<TriggerKind> kind{{"elevator_down", {.guest = "Player", .act = GoDown}}};

}  // namespace

void Elevator::StartMoving() {
  moveElevator = true;
  CallIn(kFirstBrake, &Elevator::BrakeElevator);
}

void Elevator::BrakeElevator() {
  elevatorSpeed = kBraked;
  CallIn(Random::Real(kBrakeLeast, kBrakeMost), &Elevator::BrakeElevator);
}

void Elevator::Frame() {
  if (moveElevator)
    transform().Translate({0, static_cast<float>(direction) * ElevatorSpeed() * Time::delta()});
}

float Elevator::ElevatorSpeed() {
  elevatorSpeed += kAcceleration;
  return std::clamp(elevatorSpeed, 0.0f, kMaxSpeed);
}

void Elevator::TriggerEnter(Collider& other) {
  if (other.object().tag() != "move_brake") return;
  brake_ = other.object();
  brake_->SetTag("Untagged");  // it breaks
  CrashElevator();
}

// The next one finds it whole.
void Elevator::Destroyed() {
  if (brake_) brake_->SetTag("move_brake");
}

void Elevator::CrashElevator() {
  moveElevator = false;
  Ref<Animator> animator = myClasses::AnimationManager::GetMainAnimator(object());
  if (animator) animator->SetTrigger("crash");
  Ref<Hero> hero = World::myHeroController;
  if (!hero) return;
  if (animator) hero->blockJump.LetGo(*animator);  // as he was told when he stepped on it
  hero->BalanceOut();
}
