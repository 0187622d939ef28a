// Two walls ("machines/press_walls", "machines/heavy_press") that close on whatever stands between
// them. What they press from both sides is lost, but the letters of their word hold them.
//
// They stand as their template says until they press; then they bar the way. One that is "solid" is
// switched on by the hero, and its word lets it press at once. A "heavySolid" one is switched on by
// anybody, kills at the first touch, and stays harmless if its word stands before it presses.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "game/foundation/part_of.h"

class LetterBehaviour;
class TeleporterConfigurator;

class SolidWalls : public Component {
 public:
  enum Presstype { solid_press, heavySolid };
  static constexpr const char* kPressing = "wall_press";  // the tag of a wall that presses

  // ---- set by the template
  Presstype pressType = solid_press;
  float waitTimeforPress = 1;  // seconds from switching on; 0: it waits for its word
  std::vector<Ref<Object>> pressWalls;
  Ref<Collider> pressRoof;  // closes when it is switched on

  bool solid = false;                                        // its word stands
  std::vector<Ref<LetterBehaviour>> letterBehaviourScripts;  // who has come in

  void ActivatePressWalls();
  void Press();
  void Solid(bool condition);   // its word is spelled, or broken
  void ReactivatePressWalls();  // from wherever it is

  // ---- who is let go
  void ResetLetters();     // but for those that the walls hold
  void Deparentletters();  // all of them, for good
  static void ResetHero();

  // ---- for its clips, by way of SolidWallsAnimationEvents
  void InitiateCheckSolid() { checkSolid = true; }  // from now on its word brakes the walls
  void CheckSolid() const;                          // only if it stands now
  void ReactivateSolidWalls();
  void DeactivateSolidWalls();
  void DeparentAndDeactivate();

  void Create() override;
  void TriggerEnter(Collider& other) override;
  void Frame() override;
  void Check(Proof& proof) override;

 private:
  void TakeIn(Collider& other);
  void StepForward(bool presses) const;

  Ref<Animator> myAnimator;
  struct Manner {
    int layer;
    std::string tag;
  };
  std::vector<Manner> at_rest_;  // of each wall
  bool pressWallsActive = true;
  bool timerTriggerEntered = false;  // it is switched on
  bool pressIsPressing = false;
  bool checkSolid = false;

  BOOST_DESCRIBE_NESTED_ENUM(Presstype, solid_press, heavySolid)
  BOOST_DESCRIBE_CLASS(SolidWalls, (Component),
                       (pressType, waitTimeforPress, pressWalls, pressRoof, Press, CheckSolid,
                        Solid, ReactivateSolidWalls),
                       (), ())
};

// Beside its animator: what its clips do with its walls, and switch while those move.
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
