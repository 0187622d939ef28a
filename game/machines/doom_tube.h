// A tank that eats words, and the row of teleporters through which it is fed. It eats everything
// but one kind of word: a golden one shuts the row for ever, and opens the tank.
//
// Its animator is told "wrong_word" and "golden_word"; its clips say when it can't be fed.
#pragma once
#include "game/machines/teleporter_configurator.h"

class Animator;

class TeleporterConfiguratorDoomTube : public TeleporterConfigurator {
 public:
  Ref<Animator> tank;
  Ref<Transform> LettersEndPosition;  // in the tank
  float mTimeToEndPosition = 1;       // seconds that they need to there

  void TeleportFinished() override;

  void Check(Proof& proof) override;

 private:
  Routine MoveDestroyLetters();

  BOOST_DESCRIBE_CLASS(TeleporterConfiguratorDoomTube, (TeleporterConfigurator),
                       (tank, LettersEndPosition, mTimeToEndPosition, SetTeleporterBusy,
                        SetTeleporterNotBusy),
                       (), ())
};
