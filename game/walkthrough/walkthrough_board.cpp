// The walker at the scrambler's board.
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/ui/rect_transform.h"
#include "game/hero/hero_controller.h"
#include "game/play/hud.h"
#include "game/scrambler/word_scrambler.h"
#include "game/scrambler/word_scrambler_ui.h"
#include "game/walkthrough/walkthrough.h"

static WordScrambler& Scrambler() { return *WordScrambler::mInstanceMe; }

// Opens it beside the letters, moves them into that order, leaves the others over and writes.
void Walkthrough::Spell(std::string word) {
  for (char& letter : word) letter = static_cast<char>(std::tolower(letter));
  const Ref<Hud>& hud = Hud::Instance;
  while (hud ? hud->scrambleButtonfaded : !Scrambler().CheckIfScramblerIsPossible(*hero(), false)) {
    // He goes up to them.
    Walk(Where(word.substr(0, 1)).center().x > place().x ? 1 : -1);
    Frame();
  }
  Walk(0);
  while (!WordScrambler::mScramblerActive) Press("scramble", "Return", "Upper");
  while (hud && hud->isInWSTutorial) Press("on", "Return", "Lower");

  const std::vector<int>& row = Scrambler().board.row(Board::Word);
  for (size_t to = 0; to < word.size(); ++to) {
    size_t from = to;
    while (from < row.size() && Scrambler().characters[row[from]] != word[to]) ++from;
    if (from == row.size()) throw Stuck{"there is no \"" + word.substr(to, 1) + "\" for it"};
    MoveOnBoard(row[from], row[to], 0);
  }
  while (row.size() > word.size()) MoveOnBoard(row.back(), row.back(), -1);
  Press("on", "Return", "Lower");
  while (WordScrambler::mScramblerActive) Frame();
  Wait(1);
}

void Walkthrough::MoveOnBoard(int letter, int to, int up) {
  const Board& board = Scrambler().board;
  float there = board.SlotOf(to).column;
  if (device_ == Thumbs) {
    if (letter != to || up != 0) Drag(letter, to, up);
    return;
  }
  auto step = [&](float column) {
    Tap(board.SlotOf(board.selected()).column < column ? Right : Left);
  };
  while (board.selected() != letter) step(board.SlotOf(letter).column);
  Set(Hold, true);
  Frame();
  while (board.SlotOf(letter).column != there) step(there);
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
