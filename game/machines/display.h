// The board of a letter machine ("machines/desk"). It is on while the hero stands before it, and
// then he opens it: the letters that the machine offers hang over the play, and what he orders
// stands on the line below them. Closed, it leaves the order to the machine.
//
//                 keys              pad                 finger
//   open          Space             right trigger       taps the machine
//   choose        arrows, W A S D   stick               -
//   order         Space             lower               taps a letter above
//   move          Space and arrows  trigger and stick   -
//   take back     Space             lower               taps a letter below
//                 Backspace: the last one, from anywhere
//   deal          Return            upper               right corner
//   leave         Escape            right               the corner above it: all is as it was
//
// Where the letters stand on the board is told in its own units, as seen from its middle.
#pragma once
#include <string>
#include <vector>

#include "engine/object/event.h"
#include "engine/object/object.h"
#include "engine/resources/resources.h"
#include "game/foundation/renewed.h"

class Audio;
class Collider;
class DisplayCamera;
class DisplayLetter;
class Template;
class UseMachine;

class Display : public Component {
 public:
  static inline PerChapter<Ref<Display>> here;  // the one that is on
  static inline PerChapter<Ref<Display>> open;  // the one that he uses

  static constexpr int maxPerRow = 6;

  // ---- set by the template
  Loaded<Template> letter;  // on offer, or ordered
  bool usingTimer = false;
  bool mDisplayIsWorking = true;  // or nobody can open it, until somebody sees to that

  // ---- on and off
  bool displayOn = false;  // somebody stands before it
  void ActivateDisplay(bool condition);
  void ActivateDisplayUse();                 // the hero opens it
  void ActivateDisplayAfter(float seconds);  // for clips: it opens by itself, once he is free
  Routine CancelDisplayUse(bool cancle);  // at the end of the frame; true: all is as it was before
  void Close();                           // a game's board, which he can't leave
  void SetDisplayIsWorking(bool working) { mDisplayIsWorking = working; }
  void PressInVain();      // he does, while it is off
  Event<> mPressedInVain;  // ... and hears a dull click
  bool GetDisplayIsWorking() const { return mDisplayIsWorking; }

  // ---- what is on it. The queue is its machine's.
  void GetLetters(const std::string& allowedLetters);  // it begins anew with these
  void AddLetterToQueue(char letter);
  void RemoveLetterFromCue(int queueIndex);
  void RemoveAllLettersFromCue();
  bool SelectionQueueFull() const;
  bool QueueIsEmpty() const;
  bool startReconfigurationAnimation = false;  // the machine's sign is being changed

  // ---- for whoever plays by himself
  int NumberOf(char letter) const;  // among those on offer; -1: it isn't
  Ref<DisplayLetter> Offered(int index) const { return allowedLetters_[index]; }
  int selected() const { return selectionIndex; }
  Ref<DisplayLetter> newest() const { return queue_.empty() ? nullptr : queue_.front(); }

  // ---- fingers
  void TouchOnCreate(int index);
  void TouchOnRemove(DisplayLetter& letter);
  void TouchOnCommit();
  void TouchOnAbort();

  void Create() override;
  void Frame() override;
  void TriggerEnter(Collider& other) override;
  void TriggerExit(Collider& other) override;
  void Disabled() override;
  void Check(Proof& proof) override;

 private:
  bool IsGame() const;
  bool CanBeUsed() const;
  void CallHim() { calls_him_ = true; }
  void OpenForHim();
  void ScaleAllLetters();
  int offered() const { return static_cast<int>(allowedLetters_.size()); }
  int ordered() const;

  // ---- what is seen
  Ref<DisplayLetter> NewLetter(char letter, bool ordered);
  void DrawQueue();
  void PlaceLetters();
  static vec2 PlaceOnOffer(int index, int count);
  static vec2 PlaceInQueue(int index);

  // ---- keys and pads: display_keys.cpp
  void SelectLettersWithKeys();
  void CommitButtonSelected();
  void GoToQueue(int index);
  void QueueManagment();
  void SelectLettersInQueue();
  void SwitchLettersInQueue();
  void SwitchLetters(int direction);
  void RemoveSelected();
  void TakeLastBack();
  void AllowedLettersSelection();
  void GoToSelectionArray();
  bool SwitchingLetters() const;
  int IndexConversionToQueue() const;
  int IndexConversionToAllowedLetters() const;

  Ref<UseMachine> useMachine;
  Ref<DisplayCamera> screen_;
  Ref<Audio> audio_;
  std::vector<Ref<Collider>> before_it_;  // of the hero
  bool calls_him_ = false;                // and he need not stand before it

  std::vector<Ref<DisplayLetter>> allowedLetters_;
  std::vector<Ref<DisplayLetter>> queue_;  // the picture of each entry, as it was last drawn
  std::string original_;                   // the queue as it was when he opened the board

  // ---- the selection of keys and pads
  int opened_ = 0;  // in that frame; its key means nothing else
  bool by_keys_ = false;
  int selectionIndex = 0;
  bool inQueueArray = false, mCommitButtonSelected = false;
  bool grabbed_ = false, mQueueLetterHasBeenMoved = false;
  bool pressed_here_ = false;  // the key went down while the selection was there
  double letterSwitchTime = -1;

  float lerpIndex = 1;  // of the sign: 0 is folded
  int scaleDirection = -1;

  BOOST_DESCRIBE_CLASS(Display, (Component),
                       (letter, usingTimer, mDisplayIsWorking, ActivateDisplayAfter), (), ())
};
