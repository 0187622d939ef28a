// A word of the scenery that lacks one letter. It takes that in when somebody brings it, and
// shines. A lamp that says "glow" then:
//
//   {"template": "carved_word", "CarvedWord": {"word": "g[low]"}, "Gap": {},
//    "Animator": {"controller": "lamp"}}
//
// Its clips hear by their flag "whole" whether the letter is there. Whatever he lays down on the
// word itself slides off it, to the nearer end.
//
// Words that do more build on it: see gasp_trigger.cpp, drain_trigger.cpp and bend_trigger.cpp.
#pragma once
#include "engine/physics/layers.h"
#include "game/world/trigger.h"

class CarvedWord;
class Letter;
class LetterBehaviour;

class Gap : public Trigger {
 public:
  Layers objectMask;  // what keeps the letter from coming, if it lies so far to the right
  float rayLength = 0;
  bool shinesOn = false;  // once it is whole; or else its light goes over to what it lights

  std::vector<Ref<Letter>> wordCraftLetters;  // from left to right; none where one is missing

  // Those that are there shine as if they had been spelled.
  void ActivateWordCraft(bool playWordCraftSound);
  void ResetWordCraftLetters();

  void Start() override;
  void Frame() override;
  void TriggerEnter(Collider& other) override;

 protected:
  // ---- how fast a letter comes to its place
  static constexpr float kCalmly = 1;
  static constexpr float kHurried = 2;

  // The loose letter whose body that is.
  static Ref<LetterBehaviour> LetterIn(const Collider& other);
  bool IsMissing(const LetterBehaviour& letter) const;
  void TakeIn(Ref<LetterBehaviour> letter, float speed);
  virtual void LetOut();  // somebody has taken it, or it was blown away
  bool ObjectIsBetween() const;

  bool shines_ = false;         // without it, too
  Ref<LetterBehaviour> taken_;  // the missing one, when it is there

 private:
  Routine ShineFromTheStart();
  void ClearWord();
  bool HeIsInItsWay(const LetterBehaviour& letter, float side, float end) const;
  float RoomBeside(const LetterBehaviour& other) const;
  Routine MakeWay(Ref<LetterBehaviour> other);

  Ref<CarvedWord> word_;
  float pull_speed_ = kCalmly;
  bool was_there_ = false;  // it has come to its place

  BOOST_DESCRIBE_CLASS(Gap, (Trigger), (objectMask, rayLength, shinesOn, ResetWordCraftLetters), (),
                       ())
};
