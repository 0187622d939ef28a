/*
 * Runs a letter board from the hero's approach to the finished order. Frame() settles whether the
 * board is on, which a game's board skips, and while it is open reads the keys and places the
 * pictures anew. The order is a string in the UseMachine with the newest letter at entry 0; queue_
 * holds its pictures, and DrawQueue() brings them into line. ActivateDisplayUse() and Close() are
 * a pair: what the one takes from the hero, the menu, the hints and the camera, the other gives
 * back.
 */
#include "game/machines/display.h"

#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "engine/ui/rect_transform.h"
#include "game/camera/main_camera.h"
#include "game/hints/hint_system.h"
#include "game/input/my_input.h"
#include "game/machines/display_camera.h"
#include "game/machines/display_letter.h"
#include "game/machines/use_machine.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/sound/audio.h"

COMPONENTS(Display);

namespace {

// Places on the board.
constexpr float kFirstColumn = -3.92f;
constexpr float kColumn = 1.57f;               // from one letter on offer to the next
constexpr float kRows[] = {2, 0.29f};          // their heights
constexpr vec2 firstQueuePosition{3.93f, -2};  // of what is ordered, the last letter
constexpr float queuePlatesSeparation = 1.3f;  // from there to the left

constexpr const char* kChord[] = {"first", "second", "third", "fourth"};  // as he orders them

// At 5 a second the sign needs 0.2 seconds to fold and as long to unfold.
constexpr float kFoldingSpeed = 5;    // of the sign's way, a second
constexpr float kFoldedWidth = 0.5f;  // of its width, while it has no height

}  // namespace

void Display::Create() {
  useMachine = object().GetAbove<UseMachine>();
  screen_ = object().GetBelow<DisplayCamera>(Include::Everything);
  audio_ = object().Get<Audio>();
}

// ---- the hero before it

void Display::TriggerEnter(Collider& other) {
  // One entry for each of his colliders, so the board stays on until the last of them has left.
  if (other.object().tag() == "Player") before_it_.push_back(other);
}
void Display::TriggerExit(Collider& other) { std::erase(before_it_, Ref<Collider>(other)); }

bool Display::IsGame() const { return useMachine->machineType == UseMachine::MiniGame02; }
bool Display::CanBeUsed() const {
  return useMachine->machineActive && GetDisplayIsWorking() && !useMachine->noInput &&
         !allowedLetters_.empty();
}

void Display::ActivateDisplay(bool condition) {
  if (condition == displayOn) return;
  // Set before Close(), which reads it for the machine's light.
  displayOn = condition;
  if (condition) here = this;
  else if (here == this) here = nullptr;
  if (open == this) Close();
  useMachine->SetHighlightColors(condition);
  useMachine->ActivateDisplayLight(condition);
  if (condition && audio_) audio_->Sound("on");
}

void Display::Frame() {
  if (startReconfigurationAnimation) ScaleAllLetters();
  if (!IsGame()) {
    std::erase_if(before_it_, [](const Ref<Collider>& collider) { return !collider; });
    // Asked each frame, so a machine that stops being usable also shuts a board that is open.
    ActivateDisplay((calls_him_ || !before_it_.empty()) && CanBeUsed());
    if (calls_him_) OpenForHim();
    if (!displayOn && !MyInput::IsTouchInUse() && MyInput::ActionKeyDown()) PressInVain();
  }
  if (open != this) return;
  if (!Hero::heroIsUsingDisplay) return Close();  // a new hero knows nothing of it
  if (!Menu::menuWasActive && Time::frame() != opened_) SelectLettersWithKeys();
  PlaceLetters();
}

void Display::PressInVain() {
  if (before_it_.empty() || CanBeUsed() || Hero::heroDied) return;
  if (audio_) audio_->Sound("dull");
  useMachine->Refuse();
  mPressedInVain();
}

// ---- open and closed

void Display::ActivateDisplayAfter(float seconds) { CallIn(seconds, &Display::CallHim); }

// The call stays set until Close(), so Frame() tries again until he stands on the ground, can move
// and holds no letter.
void Display::OpenForHim() {
  Ref<Hero> hero = World::myHeroController;
  if (!displayOn || !hero || !hero->heroIsgrounded || hero->blockMovent || hero->letterLifted() ||
      Hero::heroIsScrambling || Hero::heroDied)
    return;
  hero->ClearLetter();
  hero->CeroOutHorizontalMovement(true);
  ActivateDisplayUse();
}

void Display::ActivateDisplayUse() {
  if (open || (!displayOn && !IsGame())) return;
  open = this;
  Hero::heroIsUsingDisplay = true;
  if (!IsGame()) Stage::noMenu.By(*this);
  if (Ref<HintSystem> hints = HintSystem::Instance()) hints->hidden.By(*this);
  original_ = useMachine->instantiationStrings();
  useMachine->ResetInstantiationTimer();
  useMachine->StopWholeWordSpawn();
  opened_ = Time::frame();
  selectionIndex = 0;
  // With no room left the selection begins on the newest ordered letter, as nothing can be added.
  inQueueArray = SelectionQueueFull();
  pressed_here_ = false;
  mCommitButtonSelected = grabbed_ = mQueueLetterHasBeenMoved = false;
  by_keys_ = !MyInput::IsTouchInUse();
  useMachine->tutorialIsOver = true;
  int background = useMachine->machineType == UseMachine::useMachine ? 0 : 1;
  useMachine->ActivateDisplayLight(false);
  // Makes this the screen that the static calls mean, so it has to come before EnableCamera().
  screen_->Show();
  DisplayCamera::EnableCamera(true, background, usingTimer);
  if (Ref<MainCamera> eye = MainCamera::Instance()) eye->ToggleBlurMainCamera(1);
  Log::Game("Display activated");
  PlaceLetters();
}

Routine Display::CancelDisplayUse(bool cancle) {
  if (IsGame()) {  // it stays open
    useMachine->mMiniGameStartSpawn |= !QueueIsEmpty();
    co_return;
  }
  // Lets the rest of the frame run on an open board; of two calls in one frame the first closes it
  // and the second stops below.
  co_await EndOfFrame();
  if (open != this) co_return;  // somebody else was quicker
  Close();
  if (!cancle) co_return;
  RemoveAllLettersFromCue();
  // Letters are added at entry 0, so the oldest goes in first: for AB, B and then A gives AB
  // again.
  for (size_t i = original_.size(); i-- > 0;) AddLetterToQueue(original_[i]);
}

// Has no test of its own: the callers here see to it that this board is open, since a second call
// would send the camera another -1.
void Display::Close() {
  open = nullptr;
  // Otherwise Frame() could open it again in the next frame.
  calls_him_ = false;
  Hero::heroIsUsingDisplay = false;
  Stage::noMenu.LetGo(*this);
  if (Ref<HintSystem> hints = HintSystem::Instance()) hints->hidden.LetGo(*this);
  useMachine->ActivateDisplayLight(displayOn);
  DisplayCamera::EnableCamera(false, 0, usingTimer);
  if (Ref<MainCamera> eye = MainCamera::Instance()) eye->ToggleBlurMainCamera(-1);
}

void Display::Check(Proof& proof) {
  proof.Expect(useMachine && screen_, "letter", "a machine above its desk, and a board below");
}

void Display::Disabled() {
  if (open == this) Close();
  if (here == this) here = nullptr;
}

// ---- the queue

void Display::GetLetters(const std::string& allowedLetters) {
  for (const Ref<DisplayLetter>& old : allowedLetters_)
    if (old) Destroy(old->object());
  allowedLetters_.clear();
  selectionIndex = 0;
  inQueueArray = false;
  for (char character : allowedLetters) allowedLetters_.push_back(NewLetter(character, false));
  PlaceLetters();
}

bool Display::SelectionQueueFull() const { return ordered() >= useMachine->letterSelectionCount; }
bool Display::QueueIsEmpty() const { return ordered() == 0; }
int Display::ordered() const { return static_cast<int>(useMachine->instantiationStrings().size()); }

int Display::NumberOf(char character) const {
  size_t found = useMachine->allowedLetterStrings().find(character);
  return found == std::string::npos ? -1 : static_cast<int>(found);
}

void Display::AddLetterToQueue(char letter) { useMachine->AddToInstantiation(0, letter); }
void Display::RemoveLetterFromCue(int index) { useMachine->RemoveFromInstantiation(index); }
void Display::RemoveAllLettersFromCue() { useMachine->ClearInstantiation(); }

// ---- fingers

void Display::TouchOnCreate(int index) {
  if (SelectionQueueFull() || index >= offered()) return;
  allowedLetters_[index]->Use();
  AddLetterToQueue(allowedLetters_[index]->character());
  DrawQueue();
  // DrawQueue() has just made the picture of the new entry 0; it starts from the place above where
  // he took it.
  queue_[0]->Begin(allowedLetters_[index]->place());
  // The count already includes the new letter: the first gives 0, and the fifth (5 - 1) % 4 = 0
  // again.
  if (audio_) audio_->Sound(kChord[(ordered() - 1) % std::size(kChord)]);
}

void Display::TouchOnRemove(DisplayLetter& letter) {
  DrawQueue();  // it may be gone by now
  auto found = std::find(queue_.begin(), queue_.end(), Ref<DisplayLetter>(letter));
  // After the drawing, a place in queue_ is the same as in the machine's string.
  if (found != queue_.end()) RemoveLetterFromCue(static_cast<int>(found - queue_.begin()));
}

void Display::TouchOnCommit() { Run(CancelDisplayUse(false)); }
void Display::TouchOnAbort() { Run(CancelDisplayUse(true)); }

// ---- what is seen

Ref<DisplayLetter> Display::NewLetter(char character, bool ordered) {
  Ref<Object> made = Instantiate(letter);
  made->SetParent(screen_->letters->object(), Keep::LocalPose);
  Ref<DisplayLetter> shown = made->Get<DisplayLetter>();
  shown->Write(*this, screen_->hangers, character, ordered);
  return shown;
}

// What stays glides to its new place; the last one is the oldest.
void Display::DrawQueue() {
  const std::string& letters = useMachine->instantiationStrings();
  auto character = [](const Ref<DisplayLetter>& one) { return one ? one->character() : 0; };
  // A picture that was lost counts as 0 and so forces a new drawing.
  if (std::ranges::equal(queue_, letters, {}, character)) return;
  std::vector<Ref<DisplayLetter>> before = std::exchange(queue_, {});
  queue_.resize(letters.size());
  // Goes from the oldest to the newest, so among equal letters the old pictures keep their places:
  // from AA to AAA, entries 2 and 1 take the two old ones, and entry 0 gets a new one.
  for (size_t i = letters.size(); i-- > 0;) {
    auto known = std::find_if(before.rbegin(), before.rend(), [&](const Ref<DisplayLetter>& one) {
      return character(one) == letters[i];
    });
    // A picture in use leaves null behind, so it can't be taken twice, and what is left over is
    // destroyed below.
    queue_[i] =
        known == before.rend() ? NewLetter(letters[i], true) : std::exchange(*known, nullptr);
  }
  for (const Ref<DisplayLetter>& gone : before)
    if (gone) Destroy(gone->object());
}

// With 9 on offer, index 7 is column 1 of the second row: x is -3.92 + 1.57 = -2.35, y is 0.29.
vec2 Display::PlaceOnOffer(int index, int count) {
  bool second = count > maxPerRow && index >= maxPerRow;
  int column = second ? index - maxPerRow : index;
  return {kFirstColumn + kColumn * static_cast<float>(column), kRows[second]};
}
vec2 Display::PlaceInQueue(int index) {
  return firstQueuePosition - vec2(queuePlatesSeparation * static_cast<float>(index), 0);
}

void Display::PlaceLetters() {
  // Fingers select nothing, so then no letter is marked or pale.
  bool chooses = by_keys_ && !mCommitButtonSelected;
  for (int i = 0; i < offered(); ++i)
    allowedLetters_[i]->Show({.place = PlaceOnOffer(i, offered()),
                              .number = i,
                              .selected = chooses && !inQueueArray && i == selectionIndex,
                              .pale = by_keys_ && (!chooses || inQueueArray || i != selectionIndex),
                              .faint = SelectionQueueFull()});
  // Needed before the loop, which takes it that queue_ has a picture for each entry.
  DrawQueue();
  for (int i = 0; i < ordered(); ++i) {
    bool selected = chooses && inQueueArray && i == selectionIndex;
    queue_[i]->Show(
        {.place = PlaceInQueue(i), .selected = selected, .grabbed = selected && grabbed_});
  }
  screen_->ShowPlaces(ordered(), useMachine->letterSelectionCount);
  std::optional<vec2> chosen;
  if (!mCommitButtonSelected)
    chosen = inQueueArray ? PlaceInQueue(selectionIndex) : PlaceOnOffer(selectionIndex, offered());
  screen_->ShowSelection(by_keys_ && !Menu::IsOpen(), chosen, SelectionQueueFull());
}

// The sign folds up, changes, and unfolds, also while all else stands still.
void Display::ScaleAllLetters() {
  float time = Time::scale() == 0 ? Time::real_delta() : Time::delta();
  lerpIndex = Clamp01(lerpIndex + kFoldingSpeed * static_cast<float>(scaleDirection) * time);
  // The clamp gives exactly 0 and 1 at the ends, so these tests are met. The letters change at 0,
  // while the sign has no height.
  if (lerpIndex == 0) {
    scaleDirection = 1;
    useMachine->ReconfigureLetters();
  } else if (lerpIndex == 1) {
    scaleDirection = -1;
    startReconfigurationAnimation = false;
  }
  // Halfway, at 0.5, it has 0.75 of its width and half its height.
  if (useMachine->signLettersParent)
    useMachine->signLettersParent->SetLocalScale(vec2(Lerp(kFoldedWidth, 1, lerpIndex), lerpIndex));
}
