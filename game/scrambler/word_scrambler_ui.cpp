#include "game/scrambler/word_scrambler_ui.h"

#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/time/time.h"
#include "game/camera/camera_follow.h"
#include "game/foundation/switches.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/hero.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/scrambler/board_line.h"
#include "game/scrambler/first_use.h"
#include "game/scrambler/word_scrambler.h"

COMPONENTS(WordScramblerUI);

namespace {

constexpr float kColumn = 142;       // of the board's units, from one letter to the next
constexpr float kRow = 172;          // from one row to the next
constexpr float kNarrower = 60;      // is the last of three rows: the keys are below it
constexpr float kAboveFinger = 14;   // or nobody would see the letter that he holds
constexpr float kBetweenRows = -40;  // a finger above this means the word
constexpr float kWeight = 4;         // of a letter on the line
constexpr float kComes = 0.1f;       // seconds until the board is there,
constexpr float kSinks = 0.3f;       // and until its letters are back in the world
constexpr float kFog = 0.85f;        // alpha
constexpr float kLight = 0.9f;       // alpha
constexpr float kNearer = 0.93f;     // of its view the camera has left
constexpr float kGlide = 20;         // of the light: a share of its way, a second
constexpr float kFaded = 0.3f;       // alpha
constexpr float kAside = 0.45f;      // alpha
constexpr float kShowsAgain = 3;     // seconds: each time the chosen letter stays where it is
constexpr float kShowsAfter = 0.8f;  // for so long, and then its shadow sinks
constexpr float kLetsDown = 2;       // times as far as it can, a second
constexpr float kTap = 0.3f;         // seconds at most
constexpr float kSurprised = 1;  // seconds: the first board opens while he still jumps and pushes

}  // namespace

void WordScramblerUI::Show() {
  object().SetActive(true);
  scrambler_ = WordScrambler::mInstanceMe;
  for (const Ref<WsLetter>& old : letters_)
    if (old) Destroy(old->object());
  letters_.clear();
  for (int i = 0; i < std::ssize(scrambler_->characters); ++i)
    letters_.push_back(MakeLetter(i, OnBoard(*scrambler_->PlaceOf(i)), WorldSize()));
  open_ = true;
  opened_ = Time::real_now();
  passed_ = carries_ = keeps_ = refused_ = false;
  presses_ = true;  // what opened it is no tap on a letter
  tap_ends_ = 0;
  held_ = aside_of_ = -1;
  by_keys_ = !MyInput::IsTouchInUse() && Input::touches().empty();
  shown_ = 0;
  if (firstUse) firstUse->Begin();
  ShowAll();
  for (const Ref<WsLetter>& made : letters_) made->Frame();
}

Ref<WsLetter> WordScramblerUI::MakeLetter(int number, vec2 place, float size) const {
  Ref<Object> made = Instantiate(letter);
  made->SetParent(rows->object(), Keep::LocalPose);
  Ref<WsLetter> shown = made->Get<WsLetter>();
  shown->Begin(scrambler_->characters[number], number, place, size);
  return shown;
}

void WordScramblerUI::Hide(bool passed) {
  if (InLesson()) EndLesson();
  open_ = false;
  passed_ = passed;
  held_ = -1;
}

vec2 WordScramblerUI::OnBoard(vec2 world) const {
  Ref<Camera> camera = Camera::Main();
  return camera ? rows->FromScreen(camera->ToScreen(vec3(world, 0))) : vec2(0);
}

// Of a letter there, beside those of the board.
float WordScramblerUI::WorldSize() const {
  return glm::distance(OnBoard({1, 0}), OnBoard({0, 0})) / WsLetter::kUnit;
}

void WordScramblerUI::Frame() {
  shown_ = MoveTowards(shown_, open_ ? 1 : 0, Time::real_delta() / (passed_ ? kSinks : kComes));
  if (open_) {
    if (!Surprised()) HearKeys();
    DragLetters();
    if (InLesson()) TeachLesson();
  }
  ShowAll();
  if (shown_ == 0 && !open_) object().SetActive(false);
}

// Of letters that go back to the world, the fog lifts first.
float WordScramblerUI::veil() const { return passed_ ? Clamp01(3 * shown_ - 2) : shown_; }

void WordScramblerUI::ShowAll() {
  PlaceLetters();
  fog->color.a = kFog * veil();
  line->color.a = veil();
  line->SetLength(veil());
}

// The world draws a breath. Its camera is told its size anew in each frame, so it comes back.
void WordScramblerUI::Late() {
  Ref<Camera> camera = Camera::Main();
  if (camera && CameraFollow::GetInstance()) camera->size *= Lerp(1, kNearer, veil());
}

// ---- keys and pads -------------------------------------------------------------------------

void WordScramblerUI::HearKeys() {
  if (!Input::touches().empty()) return;  // a swipe would count as a key
  int right = MyInput::DiferentialRightKeyDown() - MyInput::DiferentialLeftKeyDown();
  int up = MyInput::DiferentialUpKeyDown() - MyInput::DiferentialDownKeyDown();
  // The HUD's own button may still hold the letter that he held before.
  Ref<TouchJoystick> thumbs = MyInput::m_TouchJoyStick;
  bool presses = MyInput::ActionKeyPressed() && !(thumbs && thumbs->GetActionButtonState());
  bool moves = right != 0 || up != 0;
  by_keys_ |= presses || moves;
  bool carries = Keeps(presses, moves) || presses;
  Board& board = scrambler_->board;
  if (carries && !carries_) Sound("take");
  if (!carries && carries_) {
    SetDown();
    if (board.LaidAside()) board.GoOnWithWord();
  }
  carries_ = carries;
  if (carries ? board.CarryLetter(right, up) : board.SelectLetter(right, up)) Sound("pass");
  if (carries && up < 0 && board.LaidAside()) keeps_ = false;
}

// Whoever only taps keeps the letter, until he taps again.
bool WordScramblerUI::Keeps(bool presses, bool moves) {
  if (presses && !presses_) tap_ends_ = keeps_ ? 0 : Time::real_now() + kTap;
  if (presses && moves) tap_ends_ = 0;
  if (!presses && presses_) keeps_ = Time::real_now() < tap_ends_;
  presses_ = presses;
  return keeps_;
}

// ---- fingers -------------------------------------------------------------------------------

void WordScramblerUI::TouchDownOnLetter(int letter, int finger) {
  if (!open_ || held_ >= 0) return;
  held_ = letter;
  finger_ = finger;
  by_keys_ = keeps_ = false;
  scrambler_->board.Select(letter);
  Sound("take");
  drops->object().Get<RectTransform>()->SetPosition(letters_[letter]->place());
  drops->SetTrigger("fall");
}

void WordScramblerUI::TouchUpOnLetter(int letter) {
  if (letter == held_) SetDown();
  if (letter == held_) held_ = -1;
  refused_ = false;
}

void WordScramblerUI::DragLetters() {
  if (held_ < 0) return;
  for (const Touch& touch : Input::touches())
    if (touch.finger == finger_) hand_ = rows->FromScreen(touch.position);
  int below = std::max(0, static_cast<int>(std::ceil((kBetweenRows - hand_.y) / kRow)));
  Board& board = scrambler_->board;
  auto row = static_cast<Board::Row>(std::min<int>(below, Board::Deleted));
  bool moved = board.DragTo(row, hand_.x / kColumn);
  if (moved) Sound("pass");
  bool refused = !moved && row == Board::Word && board.selected_row() != Board::Word;
  if (refused && !refused_) scrambler_->PlaySound("full");
  refused_ = refused;
}

// ---- what is heard -------------------------------------------------------------------------

// Each place of a row has a note of its own: whoever lays out a word hears it as a melody.
void WordScramblerUI::Sound(const char* deed) const {
  scrambler_->PlaySound(Log::Join(deed, "_", scrambler_->board.place()));
}

void WordScramblerUI::SetDown() const {
  scrambler_->PartWords();
  if (scrambler_->board.selected_row() == Board::Word) Sound("set");
  else scrambler_->PlaySound("hang");
}

// ---- what is seen --------------------------------------------------------------------------

WsLetter::Look WordScramblerUI::LookOf(int number) const {
  const Board& board = scrambler_->board;
  Board::Slot slot = board.SlotOf(number);
  bool chosen = open_ && number == board.selected();
  if (!scrambler_->PlaceOf(number)) return {.place = letters_[number]->place(), .hidden = true};
  if (!open_ && passed_)  // back to the world
    return {.place = OnBoard(*scrambler_->PlaceOf(number)), .size = WorldSize()};
  bool leaves = slot.row == Board::Deleted;
  if (number == held_)
    return {.place = hand_ + vec2(0, kAboveFinger), .leaves = leaves, .held = true};
  float below = kRow * static_cast<float>(slot.row) - (leaves ? kNarrower : 0);
  return {.place = {slot.column * kColumn, -below},
          .hangs = slot.row != Board::Word,
          .hidden = slot.hidden,
          .chosen = chosen && by_keys_,
          .leaves = leaves,
          .carried = chosen && carries_};
}

void WordScramblerUI::PlaceLetters() {
  std::optional<vec2> lit;
  for (int i = 0; i < std::ssize(letters_); ++i) {
    WsLetter& letter = *letters_[i];
    WsLetter::Look look = LookOf(i);
    letter.Show(look);
    letter.SetOpacity(passed_ ? Clamp01(3 * shown_) : shown_);
    if (open_ && !look.hangs && !look.held && !look.carried) line->Load(letter.place().x, kWeight);
    if (look.held || look.chosen) lit = look.place + vec2(0, letter.height() / 2);
  }
  ShowLight(lit);
  ShowAside();
  ShowMore(left, Board::Remaining, -1);
  ShowMore(right, Board::Remaining, 1);
  ShowMore(leftDeleted, Board::Deleted, -1);
  ShowMore(rightDeleted, Board::Deleted, 1);
  SetAlpha(write, WaitsForLetter() ? kFaded : 1);
  if (alert) alert->color.a = refused_ ? 1 : 0;
  Switch(prompts, by_keys_ && open_);
}

void WordScramblerUI::ShowMore(const Ref<Image>& arrow, Board::Row row, int direction) const {
  Switch(arrow, scrambler_->board.HidesLetters(row, direction));
  SetAlpha(arrow, shown_);
}

// Nobody would guess that letters can be laid aside. As long as none is, the chosen one lets down
// its shadow again and again, and the one in his hand shows all the time where it could hang.
void WordScramblerUI::ShowAside() {
  const Board& board = scrambler_->board;
  if (std::exchange(aside_of_, board.selected()) != board.selected()) {
    if (aside_) Destroy(std::exchange(aside_, nullptr)->object());
    aside_since_ = Time::real_now();
  }
  bool in_hand = held_ >= 0 || carries_;
  auto since = static_cast<float>(std::fmod(Time::real_now() - aside_since_, kShowsAgain));
  float sunk = in_hand ? 1 : Clamp01((since - kShowsAfter) * kLetsDown);
  float fades = in_hand ? 1 : Clamp01((kShowsAgain - since) * kLetsDown);
  bool shown = open_ && sunk > 0 && (in_hand || !InLesson()) &&
               board.selected_row() == Board::Word && board.row(Board::Remaining).empty();
  if (!shown && aside_) Destroy(std::exchange(aside_, nullptr)->object());
  if (!shown) return;
  const float x = board.SlotOf(aside_of_).column * kColumn;
  bool comes = !aside_;
  if (comes) {
    aside_ = MakeLetter(aside_of_, {x, 0}, 1);
    aside_->object().Get<Image>()->touchTarget = false;
  }
  aside_->Show({.place = {x, -kRow * sunk}, .hangs = true});
  aside_->SetOpacity(kAside * sunk * fades);
  if (comes) aside_->Frame();  // or it would lie over the middle of the word first
}

void WordScramblerUI::ShowLight(std::optional<vec2> place) {
  float share = shown_ == 0 ? 1 : 1 - std::exp(-kGlide * Time::real_delta());
  light->color.a = Lerp(light->color.a, place ? kLight * veil() : 0, share);
  Ref<RectTransform> rect = light->object().Get<RectTransform>();
  if (place) rect->SetPosition(Lerp(rect->position, *place, share));
}

// ---- buttons -------------------------------------------------------------------------------

bool WordScramblerUI::InLesson() const {
  return (Hud::Instance && Hud::Instance->isInWSTutorial()) ||
         (firstUse && firstUse->showingScrambleTutorial());
}

bool WordScramblerUI::WaitsForLetter() const {
  return (Hud::Instance && Hud::Instance->lesson == Hud::Lesson::FirstPage) ||
         (firstUse && firstUse->waits_for_letter());
}

// First he is to move a letter, then to accept.
void WordScramblerUI::TeachLesson() {
  if (!WaitsForLetter() || scrambler_->ScramblerContentNotChanged()) return;
  if (firstUse) firstUse->GoOn();
  if (Hud::Instance) Hud::Instance->ConfirmWSTutorial();
}

// Whoever hasn't moved a letter hasn't learned it, and is taught again.
void WordScramblerUI::EndLesson() {
  Log::Game("scrambler tutorial ended");
  if (firstUse) firstUse->End();
  Hud* hud = Hud::Instance.get();
  if (!hud || !hud->isInWSTutorial()) return;
  if (hud->lesson == Hud::Lesson::SecondPage) hud->ConfirmWSTutorial();
  else hud->LeaveWSTutorial();
}

bool WordScramblerUI::Surprised() const {
  bool unasked = Hud::Instance && Hud::Instance->isInWSTutorial();
  return unasked && Time::real_now() - opened_ < kSurprised;
}

void WordScramblerUI::CancleWorldScrambler() {
  if (Surprised()) return;
  if (World::myHeroController) World::myHeroController->CancelScramble();
  else if (scrambler_) scrambler_->CancelScramble();
}

void WordScramblerUI::SubmitWorldScrambler() {
  if (open_ && !WaitsForLetter()) Hero::m_PassScrambleFromTouch = true;
}

void WordScramblerUI::Scroll(Board::Row row, int direction) {
  if (scrambler_->board.Scroll(row, direction))
    scrambler_->PlaySound(direction < 0 ? "pass_0" : "pass_7");
}
