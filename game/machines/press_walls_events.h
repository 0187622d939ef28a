// At a press or below it, beside the animator: what its clips do with its walls, and switch while
// those move.
#pragma once
#include "game/foundation/part_of.h"
#include "game/machines/press_walls.h"

class TeleporterConfigurator;

class SolidWallsAnimationEvents : public PartOf<SolidWalls> {
 public:
  void HeavyActivated(bool condition) { heavyActivated = condition; }  // a heavy word lies there

  // ---- its walls
  void InitiateCheckSolid() { whole().InitiateCheckSolid(); }
  void CheckSolid() { whole().CheckSolid(); }
  void ReactivateTrigger() { whole().ReactivateSolidWalls(); }  // they wait for the next one
  void DeactivateSolidWalls() { whole().DeactivateSolidWalls(); }
  void DeparentAndDeactivate() { whole().DeparentAndDeactivate(); }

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
                       (HeavyActivated, InitiateCheckSolid, CheckSolid, ReactivateTrigger,
                        DeactivateSolidWalls, DeparentAndDeactivate, ActivateTeleporters,
                        DeactivateTeleporters, ActivateScrambler, DeactivateScrambler),
                       (), ())
};
