// A press that stamps letters ("chapter3/letter_box"). It shows a word on its doors, and the letter
// with which that begins waits behind the first one. Until it is out nobody can lift it, only pull;
// then that door shuts for good, but for a machine that was fed. See direct_activation_trigger.cpp
// for who notices.
#pragma once
#include <vector>

#include "engine/object/object.h"
#include "game/world/thing.h"  // its letter, by name

class Animator;
class LetterChilds;

class PressMachine : public Component {
 public:
  enum Kind { press_machine, feed_machine };  // waits for somebody; or is open from the start
  BOOST_DESCRIBE_NESTED_ENUM(Kind, press_machine, feed_machine)

  Kind machineType = press_machine;
  std::string inputName = "a";
  std::vector<Ref<Animator>> doors;  // from left to right, each with a "plate" for its letter
  ThingRef letter;                   // one of the segment's
  bool theLetterIsOutOfPress = false;

  Ref<LetterChilds> Stamped() const;
  void ActivatePressMachine();
  void OpenRead();         // all doors but the first
  void CloseLetterDoor();  // that one alone
  // Each door shuts, changes its plate, and is as before. What waits behind the first one stays.
  void ChangeInputName(const std::string& word);
  void GetPressLetter(const Ref<Animator>& door) const;
  void ChangeLettersLayerOrder();  // it lay behind the machine's front

  void Start() override;
  void Frame() override;
  void Check(Proof& proof) override;

 private:
  void HoldLetter() const;
  void OpenDoors(size_t first, size_t last) const;

  bool machineActive = false, stayClosed = false;

  BOOST_DESCRIBE_CLASS(PressMachine, (Component),
                       (machineType, inputName, doors, letter, ActivatePressMachine, OpenRead,
                        CloseLetterDoor, ChangeInputName),
                       (), ())
};
