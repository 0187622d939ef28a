// How keys and pads choose on the board of a letter machine. The selection stands on a letter that
// is offered, on one that is ordered, or on the sign that deals. What is ordered is counted from
// the right, so there "right" leads to entry 0.
#include "engine/input/input.h"
#include "engine/time/time.h"
#include "game/input/my_input.h"
#include "game/machines/display.h"
#include "game/machines/use_machine.h"

namespace {

constexpr double kSwitching = 0.13;  // seconds that a letter needs to change its place

bool Right() { return MyInput::DiferentialRightKeyDown(); }
bool Left() { return MyInput::DiferentialLeftKeyDown(); }
bool Up() { return MyInput::DiferentialUpKeyDown(); }
bool Down() { return MyInput::DiferentialDownKeyDown(); }

}  // namespace

void Display::SelectLettersWithKeys() {
  if (!Input::touches().empty()) {  // a swipe would count as a key
    by_keys_ = false;
    return;
  }
  if (MyInput::CancelSpawnsorKeyDown()) return TouchOnAbort();
  if (MyInput::ApplySpawnsorKeyDown()) return TouchOnCommit();
  by_keys_ |= !MyInput::IsTouchInUse();
  if (MyInput::TakeBackSpawnsorLetterDown()) return TakeLastBack();
  if (mCommitButtonSelected) CommitButtonSelected();
  else if (inQueueArray) QueueManagment();
  else AllowedLettersSelection();
}

void Display::CommitButtonSelected() {
  if (Left()) mCommitButtonSelected = false;
  else if (MyInput::PassSpawnsorLetterDown()) TouchOnCommit();
}

// ---- among what is ordered

void Display::GoToQueue(int index) {
  inQueueArray = true;
  pressed_here_ = false;
  selectionIndex = index;
}

void Display::QueueManagment() {
  if (QueueIsEmpty()) return GoToSelectionArray();
  selectionIndex = std::min(selectionIndex, ordered() - 1);  // others take letters back, too
  grabbed_ = MyInput::ActionKeyPressed();
  if (grabbed_) SwitchLettersInQueue();
  else SelectLettersInQueue();
  if (inQueueArray && !mCommitButtonSelected) RemoveSelected();
}

void Display::SelectLettersInQueue() {
  if (Right()) {
    if (selectionIndex == 0) mCommitButtonSelected = true;
    else --selectionIndex;
  } else if (Left()) {
    selectionIndex = std::min(selectionIndex + 1, ordered() - 1);
  } else if (Up() && !SelectionQueueFull()) {
    GoToSelectionArray();
  }
}

void Display::SwitchLettersInQueue() {
  if (!SwitchingLetters()) {
    if (Right() && selectionIndex > 0) SwitchLetters(-1);
    else if (Left() && selectionIndex < ordered() - 1) SwitchLetters(1);
  }
  if (Up() && !SelectionQueueFull()) GoToSelectionArray();
}

void Display::SwitchLetters(int direction) {
  mQueueLetterHasBeenMoved = true;
  letterSwitchTime = Time::now();
  char moved = useMachine->instantiationStrings()[selectionIndex];
  useMachine->RemoveFromInstantiation(selectionIndex);
  useMachine->AddToInstantiation(selectionIndex + direction, moved);
  selectionIndex += direction;
}

bool Display::SwitchingLetters() const { return Time::now() - letterSwitchTime < kSwitching; }

// The key that takes a letter back is the one that holds it while it is moved. It may still be down
// from somewhere else.
void Display::RemoveSelected() {
  if (Input::Pressed(Key::Space)) pressed_here_ = true;
  bool tapped =
      MyInput::RemoveSpawnsorLetterBoardKeyTapped() && pressed_here_ && !SwitchingLetters();
  if (!tapped && !MyInput::RemoveSpawnsorLetterJoyKeyDown()) return;
  if (std::exchange(mQueueLetterHasBeenMoved, false)) return;
  RemoveLetterFromCue(selectionIndex);
  if (QueueIsEmpty()) {
    inQueueArray = false;
    selectionIndex = offered() - 1;
  } else {
    selectionIndex = std::max(selectionIndex - 1, 0);
  }
}

// As on any typewriter; then he chooses another one.
void Display::TakeLastBack() {
  if (QueueIsEmpty()) return;
  RemoveLetterFromCue(0);
  mCommitButtonSelected = mQueueLetterHasBeenMoved = false;
  if (inQueueArray) GoToSelectionArray();
}

void Display::GoToSelectionArray() {
  grabbed_ = inQueueArray = false;
  selectionIndex = IndexConversionToAllowedLetters();
}

// ---- among what is offered

void Display::AllowedLettersSelection() {
  if (Right()) {  // from the end of a row to the next one, as one reads
    if (selectionIndex + 1 == offered()) mCommitButtonSelected = true;
    else ++selectionIndex;
  } else if (Left()) {
    selectionIndex = std::max(selectionIndex - 1, 0);
  } else if (MyInput::PassSpawnsorLetterDown()) {
    TouchOnCreate(selectionIndex);
    if (SelectionQueueFull()) GoToQueue(0);  // nothing is left to do up here
  } else if (Down()) {
    bool first_of_two = offered() > maxPerRow && selectionIndex < maxPerRow;
    if (first_of_two) {
      selectionIndex = std::min(selectionIndex + maxPerRow, offered() - 1);
    } else if (!QueueIsEmpty()) {
      GoToQueue(IndexConversionToQueue());
    }
  } else if (Up() && selectionIndex >= maxPerRow) {
    selectionIndex -= maxPerRow;
  }
}

// The letter above or below, about.
int Display::IndexConversionToQueue() const {
  return std::clamp(maxPerRow + useMachine->letterSelectionCount - selectionIndex - 2, 0,
                    ordered() - 1);
}
int Display::IndexConversionToAllowedLetters() const {
  return std::clamp(useMachine->letterSelectionCount + maxPerRow - selectionIndex - 2, 0,
                    offered() - 1);
}
