// What a segment makes of a machine that stands in it:
//
//   {"template": "wake", "position": [6, 0],
//    "ActivationTrigger": {"assetType": "UseMachine", "activationObjects": ["dispenser"]},
//    "UseMachineConfiguration": {"allowedWords": "split-tile", "letterSelectionCount": 4}}
#pragma once
#include <string>

#include "engine/object/component.h"
#include "game/words/letter_source.h"        // its base
#include "game/world/activation_triggers.h"  // the same

class UseMachine;

class UseMachineConfiguration : public Component,
                                public ActivationConfiguration,
                                public LetterSource {
 public:
  std::string allowedWords;
  int letterSelectionCount = 0;  // 0: as the machine has it
  bool activeAtStart = true;

  void ConfigureUseMachine(UseMachine& machine);
  // After a moment its sign folds up, and unfolds with the new letters.
  Routine ReconfigureUseMachine(Ref<UseMachine> machine);

  void Configure(const std::vector<Ref<Object>>& things) override;
  std::string letters_to_come() const override;
  void Check(Proof& proof) override;

 private:
  void SetParameters(UseMachine& machine) const;

  BOOST_DESCRIBE_CLASS(UseMachineConfiguration, (Component),
                       (allowedWords, letterSelectionCount, activeAtStart), (), ())
};
