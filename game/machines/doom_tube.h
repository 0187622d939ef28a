// The row of teleporters through which a tank ("chapter3/tank") is fed. It eats everything but one
// kind of word: a golden one shuts the row for ever, and opens the tank.
#pragma once
#include "game/machines/teleporter_configurator.h"

class TeleportIntoAbsorptionTank;

class TeleporterConfiguratorDoomTube : public TeleporterConfigurator {
 public:
  Ref<TeleportIntoAbsorptionTank> tank;
  Ref<Transform> LettersEndPosition;  // in the tank
  float mTimeToEndPosition = 1;       // seconds that they need to there

  void TeleportFinished() override;

  void Check(Proof& proof) override;

 private:
  Routine MoveDestroyLetters();

  BOOST_DESCRIBE_CLASS(TeleporterConfiguratorDoomTube, (TeleporterConfigurator),
                       (tank, LettersEndPosition, mTimeToEndPosition), (), ())
};
