// Beside a press: what its clips switch while its walls move.
#pragma once
#include "engine/object/object.h"

class TeleporterConfigurator;

class SolidWallsAnimationEvents : public Component {
 public:
  void HeavyActivated(bool condition) { heavyActivated = condition; }  // a heavy word lies there

  // ---- the row tagged "teleporter_steel", if there is one
  void ActivateTeleporters();
  void DeactivateTeleporters();

  // ---- his board: nobody rewrites a word between the walls
  void ActivateScrambler() { TellHero("ReActivateScrambler"); }
  void DeactivateScrambler() { TellHero("DeactivateScrambler"); }

  void Create() override;
  void Destroyed() override;

 private:
  void TellHero(const char* call);

  Ref<TeleporterConfigurator> myTeleporterConfig;
  bool heavyActivated = false;
  bool board_is_off_ = false;

  BOOST_DESCRIBE_CLASS(SolidWallsAnimationEvents, (Component),
                       (HeavyActivated, ActivateTeleporters, DeactivateTeleporters,
                        ActivateScrambler, DeactivateScrambler),
                       (), ())
};
