/*
 * Hands letters and settings to a machine in one of two ways. Configure does it at once and starts
 * the machine anew; ReconfigureUseMachine waits, sets the fields and leaves the change of letters
 * to the display's animation.
 */
#include "game/machines/use_machine_configuration.h"

#include "engine/resources/proof.h"
#include "game/machines/use_machine.h"

COMPONENTS(UseMachineConfiguration);

namespace {
constexpr float kReconfigures = 2;  // seconds after it was told to
}

void UseMachineConfiguration::SetParameters(UseMachine& machine) const {
  machine.activeAtStart = activeAtStart;
  machine.allowedWords = allowedWords;
  if (letterSelectionCount > 0) machine.letterSelectionCount = letterSelectionCount;
}

void UseMachineConfiguration::ConfigureUseMachine(UseMachine& machine) {
  // The values go first, for StartConfiguration reads them.
  SetParameters(machine);
  machine.StartConfiguration();
}

Routine UseMachineConfiguration::ReconfigureUseMachine(Ref<UseMachine> machine) {
  co_await Seconds(kReconfigures);
  if (!machine) co_return;
  SetParameters(*machine);
  machine->StartReconfiguration();
}

void UseMachineConfiguration::Configure(const std::vector<Ref<Object>>& things) {
  for (const Ref<Object>& thing : things)
    if (Ref<UseMachine> machine = thing->Get<UseMachine>()) ConfigureUseMachine(*machine);
}

std::string UseMachineConfiguration::letters_to_come() const {
  std::string letters;
  // "sun-sea" with 2 gives "sunseasunsea": unlike in UseMachine::letters_to_come, a letter counts
  // as often as the words have it.
  for (int i = 0; i < std::max(letterSelectionCount, 1); ++i) letters += allowedWords;
  std::erase(letters, '-');
  return letters;
}

void UseMachineConfiguration::Check(Proof& proof) {
  proof.Expect(!allowedWords.empty(), "allowedWords", "words that its letters spell");
}
