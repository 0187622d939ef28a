// The tank behind a row of tubes ("chapter3/tank"). Between two words it feeds itself: a shadow
// marches in, and steps back as soon as something lies on the row. What it has in its mouth it
// swallows first.
//
// Its animator hears "red_blinking" when one sets out, or "sickened" when what one reads on it is a
// golden word, and "gives_way" when it steps back; and "wrong_word" or "golden_word" when it is
// fed. The clips say when the next one may come, and when the one that has arrived is swallowed.
// Where its animator is a part of it, that part has a TeleportIntoAbsorptionTankAnimationEvents,
// which passes their calls on.
#pragma once
#include <vector>

#include "engine/object/object.h"
#include "engine/resources/resources.h"

class Animator;
class SpriteRenderer;
class Template;
class TeleporterConfiguratorDoomTube;

class TeleportIntoAbsorptionTank : public Component {
 public:
  std::vector<Loaded<Template>> mMonstersToSpawnIdle;       // in turn, and only their pictures
  std::vector<Loaded<Template>> mMonstersToSpawnAbsoption;  // what is swallowed, if not those
  std::vector<Ref<Transform>> mMonsterSpawnPosition;        // one for each, or for all the others
  std::vector<Ref<Transform>> mMonsterMoveToPosition;
  float mMoveSpeed = 6;                                     // seconds from there to there
  std::vector<Ref<SpriteRenderer>> letterAnimationSprites;  // what it ate last, by slots
  Ref<TeleporterConfiguratorDoomTube> teleporterConfiguratorDoomTube;

  void Activate();  // it is hungry from now on
  void Eat(const std::vector<std::string>& letters, bool golden);

  // ---- for its clips
  void CheckToSpawnMonster();
  void StartAbsorption();
  void AbsorbtionFinished();

  void Create() override;
  void Check(Proof& proof) override;

 private:
  Routine MoveMonster(size_t number);

  Ref<Animator> mDoomTubeAnimator;
  Ref<Object> mSpawnedMonster;
  size_t mMonsterIndex = 0;  // of the next one
  bool mHasBeenActivated = false;

  BOOST_DESCRIBE_CLASS(TeleportIntoAbsorptionTank, (Component),
                       (mMonstersToSpawnIdle, mMonstersToSpawnAbsoption, mMonsterSpawnPosition,
                        mMonsterMoveToPosition, mMoveSpeed, letterAnimationSprites,
                        teleporterConfiguratorDoomTube, Activate, CheckToSpawnMonster,
                        StartAbsorption, AbsorbtionFinished),
                       (), ())
};

class TeleportIntoAbsorptionTankAnimationEvents : public Component {
 public:
  Ref<TeleportIntoAbsorptionTank> teleportIntoAbsorptionTank;

  void SetTeleporterBusy(bool busy);
  void CheckToSpawnMonster() { teleportIntoAbsorptionTank->CheckToSpawnMonster(); }
  void StartAbsorption() { teleportIntoAbsorptionTank->StartAbsorption(); }
  void AbsorbtionFinished() { teleportIntoAbsorptionTank->AbsorbtionFinished(); }

  void Check(Proof& proof) override;

 private:
  BOOST_DESCRIBE_CLASS(TeleportIntoAbsorptionTankAnimationEvents, (Component),
                       (teleportIntoAbsorptionTank, SetTeleporterBusy, CheckToSpawnMonster,
                        StartAbsorption, AbsorbtionFinished),
                       (), ())
};
