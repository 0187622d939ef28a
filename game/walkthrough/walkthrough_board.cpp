// The walker at the scrambler's board, and at that of a letter machine.
#include <algorithm>

#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/ui/rect_transform.h"
#include "game/hero/hero_controller.h"
#include "game/machines/display.h"
#include "game/machines/display_letter.h"
#include "game/machines/use_machine.h"
#include "game/minigames/mini_game_01.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/scrambler/word_scrambler_ui.h"
#include "game/walkthrough/walkthrough.h"
#include "game/words/lexicon.h"
#include "game/words/word_craft.h"

constexpr int kStuck = 30;  // frames, before letters

static WordScrambler& Scrambler() { return *WordScrambler::mInstanceMe; }

// Opens it beside the letters, moves them into that order, leaves the others over and writes. Where
// the word stands there already he goes away.
void Walkthrough::Spell(std::string word) {
  for (char& letter : word) letter = static_cast<char>(std::tolower(letter));
  const Ref<Hud>& hud = Hud::Instance;
  int stands = 0;  // so many frames
  while (hud ? hud->scrambleButtonfaded : !Scrambler().CheckIfScramblerIsPossible(*hero(), false)) {
    // He goes up to them, or down from them by the nearer end. What leans over him there he draws
    // down.
    bool on_letter = hero()->groundTag == World::letterTag;
    float first = Where(word.substr(0, 1)).center().x, last = Where({word.back()}).center().x;
    int way = on_letter ? (place().x > (first + last) / 2 ? 1 : -1) : first > place().x ? 1 : -1;
    stands = hero()->thisRigidBody->velocity.x == 0 ? stands + 1 : 0;
    if (on_letter) Stride(way);
    else if (stands > kStuck) DrawBack(way);
    else Walk(way), Frame();
  }
  Walk(0);
  while (!WordScrambler::mScramblerActive) Press("scramble", "Return", "Upper");

  auto row = [] { return OpenBoard().row(Board::Word); };
  for (size_t to = 0; to < word.size(); ++to) {
    const std::vector<int> letters = row();
    size_t from = to;
    while (from < letters.size() && Scrambler().characters[letters[from]] != word[to]) ++from;
    if (from >= letters.size()) throw Stuck{"there is no \"" + word.substr(to, 1) + "\" for it"};
    MoveOnBoard(letters[from], letters[to], 0);
  }
  while (row().size() > word.size()) MoveOnBoard(row().back(), row().back(), -1);
  bool writes = !Scrambler().IsWrittenAlready();
  while (WordScrambler::mScramblerActive)
    writes ? Press("on", "Return", "Lower") : Press("back", "Escape", "Right");
  Wait(1);
}

// To be asked anew after each frame: whoever edits the scene takes it from under his hands.
const Board& Walkthrough::OpenBoard() {
  if (!WordScrambler::mScramblerActive) throw Stuck{"the board was closed"};
  return Scrambler().board;
}

void Walkthrough::MoveOnBoard(int letter, int to, int up) {
  if (letter == to && up == 0) return;
  if (device_ == Thumbs) return Drag(letter, to, up);
  auto column = [](int of) { return OpenBoard().SlotOf(of).column; };
  auto step = [&](float goal) { Tap(column(OpenBoard().selected()) < goal ? Right : Left); };
  float there = column(to);
  if (OpenBoard().selected_row() != OpenBoard().SlotOf(letter).row)
    Tap(Rise);  // up from what he laid aside
  while (OpenBoard().selected() != letter) step(column(letter));
  Set(Hold, true);
  Frame();
  while (column(letter) != there) step(there);
  if (up < 0) {
    Input::Play(device_ == Pad ? "0 axis LeftY -1" : "0 key S down");
    Frame();
    Input::Play(device_ == Pad ? "0 axis LeftY 0" : "0 key S up");
  }
  Set(Hold, false);
  Frame();
}

void Walkthrough::Drag(int letter, int to, int up) {
  constexpr float kRow = 170;
  auto place = [](int number, float above) {
    const Object& letter = *Scrambler().screen->rows->object().Child(number + 2);
    float low = letter.Get<RectTransform>()->rect().height / 6;
    return OnScreen(letter, vec2(0, above - low));
  };
  vec2 from = place(letter, 0), goal = place(to, up * kRow);
  Input::Play(Log::Join("0 touch 0 down ", from.x, " ", from.y));
  Frame();
  Input::Play(Log::Join("0 touch 0 move ", goal.x, " ", goal.y));
  Frame();
  Input::Play("0 touch 0 up");
  Wait(0.3f);
}

void Walkthrough::Press(const char* sign, const char* key, const char* button) {
  if (device_ == Thumbs) Tap(sign);
  else
    Input::Play(device_ == Keys ? Log::Join("0 key ", key, " tap")
                                : Log::Join("0 pad ", button, " tap"));
  Wait(0.2f);
}

// ---- at a letter machine

// At the nearest one. It makes the last letter first, so all can be read when they are there.
void Walkthrough::Deal(std::string word) {
  if (word == "asked word") word = AskedWord();
  Ref<Display> board;
  auto away = [](const Ref<Display>& one) {
    return std::abs(one->object().Get<Collider>()->bounds().center().x - place().x);
  };
  for (const Ref<Display>& other : FindAll<Display>())
    if (!board || away(other) < away(board)) board = other;
  if (!board) throw Stuck{"there is no letter machine"};
  if (!Display::open) Go(board->object().Get<Collider>()->bounds().center().x);

  Ref<UseMachine> machine = board->object().GetAbove<UseMachine>();
  while (!Display::open) {
    if (device_ == Thumbs) Tap("action");
    else Tap(Hold);
    Wait(0.2f);
  }
  if (word == "word" || word == "same word") word = WordToDeal(word);
  for (char letter : word) ChooseLetter(static_cast<char>(std::tolower(letter)));
  Press("deal", "Return", "Upper");
  while (machine->IsBusy()) Frame();
  Wait(0.5f);
}

// Which letters there are is chance, so a walkthrough of a mini game can't name its words.
std::string Walkthrough::WordToDeal(const std::string& which) {
  if (which == "same word") return dealt_;
  const std::string letters =
      Display::open->object().GetAbove<UseMachine>()->allowedLetterStrings();
  const Lexicon& words = *WordCraft::Instance()->mLexicon;
  for (char a : letters)
    for (char b : letters)
      for (char c : letters)
        if (std::string word{a, b, c}; words.Contains(word) && !dealt_before_.contains(word)) {
          dealt_before_.insert(word);
          return dealt_ = word;
        }
  throw Stuck{"no word is left in " + letters};
}

// He passes on to another one until there are letters for it.
std::string Walkthrough::AskedWord() {
  Ref<MiniGame01> game = ::Find<MiniGame01>();
  if (!game) throw Stuck{"nobody asks for a word"};
  // Until its sign has unfolded, the machine may still offer the letters for the last word.
  Ref<Display> sign = game->mUsemachine->object().GetBelow<Display>();
  while (sign->startReconfigurationAnimation) Frame();
  auto has = [&game](char letter) {
    return game->mUsemachine->allowedLetterStrings().find(letter) != std::string::npos;
  };
  while (!std::ranges::all_of(game->searchWord(), has)) {
    TouchThing("cloth");
    Wait(1.5f);
  }
  return game->searchWord();
}

void Walkthrough::TouchThing(const std::string& what) {
  if (Find(what)->Get<RectTransform>()) return Press(what.c_str(), "Return", "Lower");
  if (device_ != Thumbs) return Press("", "N", "Left");
  vec2 at = Camera::Main()->ToScreen(vec3(Where(what).center(), 0));
  Input::Play(Log::Join("0 touch 1 tap ", at.x, " ", at.y));
  Wait(0.2f);
}

void Walkthrough::ChooseLetter(char letter) {
  const Ref<Display> board = Display::open;
  int there = board->NumberOf(letter);
  if (there < 0) throw Stuck{std::string("it has no \"") + letter + "\""};
  if (device_ == Thumbs) {
    vec2 at = OnScreen(board->Offered(there)->object());
    Input::Play(Log::Join("0 touch 1 tap ", at.x, " ", at.y));
    return Wait(0.2f);
  }
  constexpr int kRow = Display::maxPerRow;
  auto row = [](int number) { return number < kRow ? 0 : 1; };
  while (row(board->selected()) != row(there)) Tap(row(there) == 1 ? Sink : Rise);
  while (board->selected() != there) Tap(board->selected() < there ? Right : Left);
  Press("", "Space", "Lower");
}
