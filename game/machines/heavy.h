// A floor that weighs words. What letters touch at its far end lies on its scale: a heavy word
// makes it sink, any other one only makes it bob, and the tube above the scale sends such letters
// back. A heavy word makes it sink wherever it touches the floor, and whatever else is laid there
// makes it bob, too.
//
//   {"template": "machines/heavy_floor", "name": "floor", "position": [53, 0], "words": "heavy"}
//
// The scale looks twice. It takes hold of letters half a second after they came, if they still lie
// there. Where they pile up it climbs from row to row; when the last one is full, lightning clears
// them all away, unless there is something heavy among them.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"

class LetterBehaviour;
class SolidWalls;
class TeleporterConfigurator;

class Heavy : public Component {
 public:
  // ---- set by the template
  std::vector<std::string> heavyWords;       // the first two shine, and keep the lightning away
  Ref<Transform> movingGround;               // that sinks: it takes along what is held
  Ref<BoxCollider> heavyTrigger;             // the scale
  std::vector<Ref<Transform>> rayPositions;  // the left end of each row on it, the lowest first
  Ref<TeleporterConfigurator> myTeleporterConfig;
  Ref<SolidWalls> pressWalls;  // that whoever sinks has to pass
  Ref<Animator> lightninCensorAnimator;

  // ---- for clips
  void ReactivatePressWalls();  // whoever is heavy has passed them
  void ResetHeavy();            // the lightning has struck

  void Create() override;
  void Frame() override;
  void Check(Proof& proof) override;

 private:
  struct Weighed {
    Ref<LetterBehaviour> letter;
    float since = 0;  // seconds
    float x = 0;      // where it was in the last frame
    bool held = false;
  };

  // ---- rows
  void CheckRows();
  int LowestEmptyRow() const;
  Routine StartCensor();

  // ---- letters
  void TakeIn();
  void LookAgain();
  void Weigh();
  void FeelLoad();
  void Refuse();
  void SlideOn();
  bool LiesHere(const LetterBehaviour& letter) const;  // it, or a part of its word
  bool Touches(const LetterBehaviour& letter) const;
  bool IsOnFloor(const LetterBehaviour& letter) const;
  Bounds Floor() const;
  void Hold(Weighed& weighed);
  void LetGo(LetterBehaviour& letter);
  static void ActivateWcColliders(bool condition, LetterBehaviour& letter);
  bool HeavyWordCrafted(const std::string& word) const;
  void Shine(int word);

  void GoToHeavyReaction(bool condition);
  void PressWallsActive(bool condition) const;

  Ref<Animator> myAnimator;
  std::vector<Weighed> weighed_;
  int row_ = 0;          // on which the scale is
  float row_since_ = 0;  // seconds for which another one has been the lowest empty one
  std::ptrdiff_t load_ = 0, answered_load_ = 0;  // letters on the floor
  float load_since_ = 0;                         // seconds
  bool bothWordcrafted = false;  // something heavy has lain here since the lowest row was empty
  bool censoringStarted = false, censoringLetters = false;

  BOOST_DESCRIBE_CLASS(Heavy, (Component),
                       (heavyWords, movingGround, heavyTrigger, rayPositions, myTeleporterConfig,
                        pressWalls, lightninCensorAnimator, ReactivatePressWalls, ResetHeavy),
                       (), ())
};
