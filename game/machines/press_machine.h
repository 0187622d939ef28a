// A press that stamps letters ("chapter3/letter_box"). It shows a word on its doors, and of its
// letters the one with which that begins waits behind the first one. Until it is out nobody can
// lift it, only pull; then that door shuts for good. See direct_activation_trigger.cpp for who
// notices.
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
  std::vector<ThingRef> letters;     // of its segment, all in one place: one at a time is there
  bool theLetterIsOutOfPress = false;

  Ref<LetterChilds> Stamped() const;
  void ActivatePressMachine();
  void OpenRead();         // all doors but the first
  void CloseLetterDoor();  // that one alone
  // Each door shuts, changes its plate, and is as before. Behind the first one its letter changes,
  // unless he holds it, or it is out.
  void ChangeInputName(const std::string& word);
  void ChangeLetter(const Ref<Animator>& door);
  void ChangeLettersLayerOrder();  // it lay behind the machine's front

  void Start() override;
  void Frame() override;
  void Check(Proof& proof) override;

 private:
  void ShowLetter(const Ref<Animator>& door) const;
  std::vector<Ref<LetterChilds>> Letters() const;
  void HoldLetters();
  void SwitchLetters() const;
  void OpenDoors(size_t first, size_t last) const;

  bool machineActive = false, stayClosed = false;
  vec3 place_{0};  // where its letters wait

  BOOST_DESCRIBE_CLASS(PressMachine, (Component),
                       (machineType, inputName, doors, letters, ActivatePressMachine, OpenRead,
                        CloseLetterDoor, ChangeInputName),
                       (), ())
};
