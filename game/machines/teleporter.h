// One slot of a row of teleporters. Letters that lie on it wait until there are enough for the
// whole row and the hero has let go of all of them; who only stands there with one does so soon.
// Then it draws its letter to its middle, and sends it away together with the others. See
// teleporter_configurator.h.
#pragma once
#include <string>
#include <vector>

#include "engine/object/object.h"

class Animator;
class Audio_Teleporter;
class LetterBehaviour;
class TeleporterConfigurator;
class TeleporterGlass;

class Teleporter : public Component {
 public:
  float teleporterRadius = 1;  // so far to either side a letter counts
  float teleportDuration = 1;  // seconds

  static constexpr float kLetterAboveFloor = 0.85f;  // units: the middle of what comes out

  // ---- for its row
  vec2 beyond{0};  // so much farther to its left and to its right
  Ref<TeleporterConfigurator> teleportWatcher;
  Ref<Transform> teleportPosition;  // where its letter comes out
  bool reconfigureLetterO = false;  // an "o" stands upright from then on
  bool teleporterActive = true;
  bool onTeleportingPosition = false;  // its letter is in the middle
  bool IsFree() const { return lettersInTrigger.empty(); }
  bool AnyLetterTouched() const;
  const std::vector<Ref<LetterBehaviour>>& letters() const { return lettersInTrigger; }
  void StartLetterTelePort();

  // ---- its letter
  std::string GetLetterCharacter() const;  // empty: it has none
  Ref<Object> GetLetter() const;
  Ref<LetterBehaviour> thisLetterBehaviour;  // the last one that it chose, even when that has gone
  void PushLetter();                         // out to the left, and it doesn't choose it again
  void DestroyLetters();                     // all that lie here

  // ---- how it looks
  void EnableTeleporter(bool on);
  void SetTeleporterBusy(bool busy);
  void GoToBusy() { SetTeleporterBusy(true); }
  void GoToNotBusy() { SetTeleporterBusy(false); }
  void GoToTeleport(bool on) const { Show("teleport", on); }
  void GoToTeleportQueue(bool on) const { Show("teleport_queue", on); }

  void Create() override;
  void Frame() override;
  void Late() override;
  void TriggerStay(Collider& other) override;
  void Disabled() override;

 protected:
  virtual void AfterTeleportation() {}

 private:
  void ForgetLetters();
  void WaitForLetter();
  void TakeWhatHeBrings();
  bool DrawLetter();  // to its middle; false: there is none, or it has to wait
  void DefineTeleportLetter();
  void LerpToCenter();
  void OnTeleportingPosition(bool centred);
  Routine TeleportLetter();
  void Arrive();
  void Show(const char* parameter, bool on) const;
  bool IsHere(const LetterBehaviour& letter) const;
  float Away(const LetterBehaviour& letter) const;  // to the side

  Ref<Animator> myAnimator;
  Ref<TeleporterGlass> glass_;  // if it has any
  Ref<Audio_Teleporter> voice_;
  std::vector<Ref<LetterBehaviour>> lettersInTrigger;  // in the order in which they came
  Ref<LetterBehaviour> teleportLetter, ignoreLetter;
  Ref<LetterBehaviour> drawn_;  // to the middle, from which it is so far away
  float away_ = 0;
  float waits_ = 0;   // seconds, for a letter
  float stands_ = 0;  // seconds that he has stood here with one in his hand
  bool teleporting = false;

  BOOST_DESCRIBE_CLASS(Teleporter, (Component), (teleporterRadius, teleportDuration, PushLetter),
                       (), ())
};
