/*
 * Shows a queue of letters behind shutters. SetPlates notes which ones should be open and switches
 * the component on; Frame moves them there and switches it off when all have arrived.
 */
#include "game/machines/use_machine_queue_plates_manager.h"

#include "engine/object/object.h"
#include "engine/time/time.h"

COMPONENTS(UseMachineQueuePlatesManager);

namespace {
constexpr float kOpening = 6;       // heights of a shutter, a second
constexpr float kRolledUp = 0.12f;  // of its height, when it is open
constexpr const char* kLetter = "letter";
constexpr const char* kShutter = "shutter";
}  // namespace

void UseMachineQueuePlatesManager::Create() {
  for (const Object* plate : object().children())
    plates.push_back(
        {plate->Child(kLetter)->Get<SpriteRenderer>(), &plate->Child(kShutter)->transform()});
}

void UseMachineQueuePlatesManager::SetPlates(const std::string& usedLetters) {
  for (size_t i = 0; i < plates.size(); ++i) {
    plates[i].open = i < usedLetters.size();
    // A drawer that closes keeps its picture until the shutter has covered it.
    if (plates[i].open)
      plates[i].letter->sprite = Load<Sprite>(std::string("letters/") + usedLetters[i]);
  }
  SetEnabled(true);
}

void UseMachineQueuePlatesManager::Frame() {
  bool still = true;
  for (const Plate& plate : plates) {
    vec3 scale = plate.shutter->local_scale();
    float goal = plate.open ? kRolledUp : 1;
    // Asked before the move, so one more frame follows the last arrival; MoveTowards has to end
    // exactly on the goal.
    still &= scale.y == goal;
    scale.y = MoveTowards(scale.y, goal, kOpening * Time::delta());
    plate.shutter->SetLocalScale(scale);
  }
  if (still) SetEnabled(false);
}
