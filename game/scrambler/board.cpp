/*
 * Keeps the numbers of the letters in two or three rows, with one cursor that is a row and an
 * index in it. Keys come in through SelectLetter and CarryLetter, fingers through Select and then
 * DragTo. A letter that changes its row goes through Move, which keeps the gap between two words
 * and what can be seen of the rows in order. Columns are worked out from the indices whenever they
 * are asked for, so none has to be updated when a row grows, shrinks or scrolls.
 */
#include "game/scrambler/board.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {
// More than half, so that a letter doesn't swing back: after a swap at 0.6 the finger is 0.4 short
// of the new column, too little for the way back.
constexpr float kPasses = 0.6f;  // of the way to its neighbour, a dragged letter changes places
}

// Of ten letters, 0 to 7 begin in the word, and 8 and 9 in the row below it.
Board::Board(int letters, bool has_delete_row) : row_count_(has_delete_row ? 3 : 2) {
  for (int letter = 0; letter < letters; ++letter)
    rows_[letter < maxScrambleLetters ? Word : Remaining].letters.push_back(letter);
}

// ---- places --------------------------------------------------------------------------------

int Board::Seen(const Line& line) const {
  return std::min<int>(line.letters.size(), maxScrambleLetters);
}

// What can be seen is centred on 0: eight letters stand at -3.5 to 3.5. With a gap behind the
// third, the first three move 0.2 to the left and the others 0.2 to the right.
float Board::Column(const Line& line, int index) const {
  float column = static_cast<float>(index - line.first) - static_cast<float>(Seen(line) - 1) / 2;
  int first = &line == &rows_[Word] ? FirstWord() : 0;
  if (first == 0) return column;
  return column + (index < first ? -kGap : kGap) / 2;
}

void Board::Part(int first_word) { first_word_ = first_word; }

// As long as letters are laid aside, the others are one word.
bool Board::IsWhole() const {
  return rows_[Remaining].letters.empty() && rows_[Deleted].letters.empty();
}

int Board::FirstWord() const {
  bool apart = first_word_ > 0 && first_word_ < std::ssize(rows_[Word].letters);
  return IsWhole() && apart ? first_word_ : 0;
}

// Behind the last letter or before the first one it can't be seen, and is there.
bool Board::StandsAtGap(int right) const {
  return CanBeTwo() && right != 0 && scrambleIndex == (right > 0 ? first_word_ - 1 : first_word_);
}

// Letters beyond the left end are passed over, so a newcomer lands among those in sight or right
// behind them.
int Board::PlaceFor(const Line& line, float column) const {
  int place = line.first;
  while (place < line.first + Seen(line) && Column(line, place) < column) ++place;
  return place;
}

// Below where it stood; but what is laid aside letter by letter is spelled in that order.
int Board::PlaceOfCarried(Row to) const {
  const std::vector<int>& aside = rows_[Remaining].letters;
  // If the letter laid aside last has left that row again, the column decides.
  auto last = std::find(aside.begin(), aside.end(), last_aside_);
  if (row_ == Word && to == Remaining && last != aside.end())
    return static_cast<int>(last - aside.begin()) + 1;
  return PlaceFor(rows_[to], Column(rows_[row_], scrambleIndex));
}

int Board::Nearest(const Line& line, float column) const {
  int steps = static_cast<int>(std::lround(column - Column(line, line.first)));
  return line.first + std::clamp(steps, 0, std::max(Seen(line) - 1, 0));
}

Board::Slot Board::SlotOf(int letter) const {
  for (int row = 0; row < row_count_; ++row) {
    const Line& line = rows_[row];
    auto found = std::find(line.letters.begin(), line.letters.end(), letter);
    if (found == line.letters.end()) continue;
    int index = static_cast<int>(found - line.letters.begin());
    // However far off a hidden letter is, it gets the column next to the end: with 0 to 7 in
    // sight, both 8 and 11 stand at 4.5.
    int shown = std::clamp(index, line.first - 1, line.first + Seen(line));
    bool hidden = index < line.first || index >= line.first + Seen(line);
    return {static_cast<Row>(row), Column(line, shown), hidden};
  }
  return {};
}

bool Board::HidesLetters(Row row, int direction) const {
  const Line& line = rows_[row];
  return direction < 0 ? line.first > 0
                       : line.first + maxScrambleLetters < std::ssize(line.letters);
}

int Board::selected() const {
  const std::vector<int>& letters = rows_[row_].letters;
  return scrambleIndex < std::ssize(letters) ? letters[scrambleIndex] : -1;
}

// ---- keys and pads -------------------------------------------------------------------------

bool Board::SelectLetter(int right, int up) {
  int before = selected();
  if (right != 0) {
    scrambleIndex = std::clamp(scrambleIndex + right, 0,
                               std::max<int>(static_cast<int>(line().letters.size()) - 1, 0));
    Follow();
  }
  // Empty rows are passed over.
  for (int row = row_ - up; up != 0 && row >= 0 && row < row_count_; row -= up) {
    if (rows_[row].letters.empty()) continue;
    // Taken before row_ changes, as line() is another row afterwards.
    float column = Column(line(), scrambleIndex);
    row_ = static_cast<Row>(row);
    scrambleIndex = Nearest(line(), column);
    break;
  }
  return selected() != before;
}

bool Board::CarryLetter(int right, int up) {
  if (selected() < 0) return false;
  int to = row_ - up;
  if (up != 0 && to >= 0 && to < row_count_) {
    // Once the letter is out, this is the index of the one behind it.
    if (row_ == Word) gap_ = scrambleIndex;
    Move(static_cast<Row>(to), PlaceOfCarried(static_cast<Row>(to)));
    if (row_ == Remaining) last_aside_ = selected();
    PushOut();
    return true;
  }
  if (StandsAtGap(right)) {
    // The letter keeps its index and the gap passes it: with three letters before the gap, the one
    // at 2, carried right, leaves two there and is the first of the second word.
    first_word_ -= right;
    return true;
  }
  int next = scrambleIndex + right;
  // Sideways a letter stays among those in sight; carrying doesn't scroll.
  if (right == 0 || next < line().first || next >= line().first + Seen(line())) return false;
  std::swap(line().letters[scrambleIndex], line().letters[next]);
  scrambleIndex = next;
  return true;
}

void Board::GoOnWithWord() {
  if (rows_[Word].letters.empty()) return;
  row_ = Word;
  scrambleIndex = std::min<int>(gap_, static_cast<int>(line().letters.size()) - 1);
}

// Needs a selected letter and a row other than its own. The gap stays between the same letters: if
// three stand before it and the one at 1 leaves, two do. Put back at 1 it makes them three again,
// but at 2 it joins the second word.
void Board::Move(Row to, int place) {
  int letter = selected();
  if (row_ == Word && scrambleIndex < first_word_) --first_word_;
  if (to == Word && place < first_word_) ++first_word_;
  line().letters.erase(line().letters.begin() + scrambleIndex);
  row_ = to;
  scrambleIndex = place;
  line().letters.insert(line().letters.begin() + place, letter);
  Follow();
}

// A full word gives up a neighbour of the letter that came in: the left one, if there is one.
void Board::PushOut() {
  if (row_ != Word || std::ssize(line().letters) <= maxScrambleLetters) return;
  int carried = selected();
  // last_aside_ isn't touched by this, so the next letter laid aside still looks for the one that
  // he carried down himself.
  scrambleIndex += scrambleIndex > 0 ? -1 : 1;
  Move(Remaining, PlaceFor(rows_[Remaining], Column(line(), scrambleIndex)));
  Select(carried);
}

// The letter at the cursor can always be seen, and no row shows less than it could.
void Board::Follow() {
  // With the cursor at 9, the row has to begin at 2 or later.
  line().first = std::clamp(line().first, std::max(scrambleIndex - maxScrambleLetters + 1, 0),
                            std::max(scrambleIndex, 0));
  // A letter that has left a row may have made it too short for where it was scrolled to.
  for (Line& any : rows_)
    any.first = std::clamp<int>(any.first, 0, static_cast<int>(any.letters.size()) - Seen(any));
}

// ---- fingers -------------------------------------------------------------------------------

void Board::Select(int letter) {
  // An unknown letter leaves the cursor where it is, and nothing scrolls.
  for (int row = 0; row < row_count_; ++row) {
    const std::vector<int>& letters = rows_[row].letters;
    auto found = std::find(letters.begin(), letters.end(), letter);
    if (found == letters.end()) continue;
    row_ = static_cast<Row>(row);
    scrambleIndex = static_cast<int>(found - letters.begin());
  }
}

bool Board::DragTo(Row row, float column) {
  if (selected() < 0) return false;
  row = std::min(row, static_cast<Row>(row_count_ - 1));  // below all of them is still the last one
  if (row != row_) {
    if (row == Word && std::ssize(rows_[Word].letters) >= maxScrambleLetters) return false;
    Move(row, PlaceFor(rows_[row], column));
    return true;
  }
  bool moved = false;
  for (int right : {1, -1}) {
    auto is_beyond = [&] {
      // Measured anew after each step, because the letter's column has changed. Crossing a visible
      // gap moves it 0.4 columns, so more than 0.24 will do.
      float way = (column - Column(line(), scrambleIndex)) * static_cast<float>(right);
      return way > kPasses * (FirstWord() > 0 && StandsAtGap(right) ? kGap : 1);
    };
    while (is_beyond() && CarryLetter(right, 0)) moved = true;
  }
  return moved;
}

bool Board::Scroll(Row row, int direction) {
  if (!HidesLetters(row, direction)) return false;
  // The cursor keeps its letter and may be out of sight until Follow runs again.
  rows_[row].first += direction;
  return true;
}
