// A row of teleporters. When a letter lies on each of them, and nobody touches one, all go at once,
// and come out somewhere else in the same order:
//
//   {"template": "machines/teleporters", "position": [30, 0],
//    "TeleporterConfigurator": {"count": 4, "apart": 2.9, "exit": [12, 9]}}
//
// `exit` is the floor on which the first letter comes out, as seen from the row; the others follow
// to its right, or to its left with "crossing", so that the word comes out back to front.
//
// What becomes of the word is up to the kind of row: others derive from this one.
#pragma once
#include <vector>

#include "engine/object/object.h"
#include "engine/resources/resources.h"
#include "game/world/activation_triggers.h"  // its base

class LetterBehaviour;
class Template;
class Teleporter;

class TeleporterConfigurator : public Component, public ActivationConfiguration {
 public:
  // ---- set by the template or the segment
  Loaded<Template> slot;
  int count = 4;
  float apart = 2.25f;  // below 0: they are counted from the right
  float beyond = 0;     // its ends: so far out letters count, too, of a word that lies half on it
  vec2 exit{0};
  bool crossing = false;
  std::vector<Ref<Transform>> teleportPositions;  // or a place for each; none: its children
  bool reconfigureLetterO = false;                // an "o" comes out upright, and stays so
  bool deactivatedAtStart = false;

  // ---- switched on and off by other machines, levers and clips
  void EnableTeleporters(bool on);
  Routine EnableTeleportersIn(float waitTime, bool on);
  // A busy row keeps its letters waiting. One that is shut down is so for ever.
  void SetTeleporterBusy();
  void SetTeleporterNotBusy();
  void TeleporterBusy(bool busy);
  Routine AllTeleportersGoToBusy(float waitTime);  // they only look like it
  void AllTeleportersGoToNotBusy();
  bool teleportIsBusy = false, shutDownForever = false;

  // ---- for its slots
  bool allSlotsWithLetters = false;
  void CheckAllSlots();
  bool AnyLetterTouchedFromAllTeleporters() const;
  bool AllTeleportersAreFree() const;  // or any of them
  bool AnyHoldsLetter() const;
  // Words are narrower than the row. Where two letters lie on one slot and none on the next, each
  // slot gets its own all the same, from left to right; none, if there are too few.
  Ref<LetterBehaviour> ShareOf(const Teleporter& slot) const;
  virtual void StartAllLettersTelePort();
  virtual void TeleportFinished() {}

  void GetTeleportPositions();
  void ConfigureTeleporters(const std::vector<Ref<Object>>& slots);
  void Configure(const std::vector<Ref<Object>>& things) override { ConfigureTeleporters(things); }

  void Create() override;
  void Check(Proof& proof) override;

 protected:
  std::vector<Ref<Teleporter>> teleporters;

 private:
  BOOST_DESCRIBE_CLASS(TeleporterConfigurator, (Component),
                       (slot, count, apart, beyond, exit, crossing, teleportPositions,
                        reconfigureLetterO, deactivatedAtStart, EnableTeleporters,
                        EnableTeleportersIn, SetTeleporterBusy, SetTeleporterNotBusy,
                        TeleporterBusy, AllTeleportersGoToBusy, AllTeleportersGoToNotBusy,
                        TeleportFinished),
                       (), ())
};
