/*
 * Plays Board without any graphics: letters lie in the rows Word, Remaining and Deleted and are
 * moved by cursor, by finger or by scrolling. Letters are numbers from 0 and keep theirs wherever
 * they go. Do turns a string of keys into moves and Show turns the board back into text, so most
 * cases are a pair of strings.
 */
#include "game/scrambler/board.h"

#include <gtest/gtest.h>

namespace {

// The rows as text, with what is out of sight in brackets; the letter at the cursor is a capital.
std::string Show(const Board& board) {
  std::string shown;
  for (Board::Row row : {Board::Word, Board::Remaining, Board::Deleted}) {
    // The last row is shown only when it has letters, so "ab/" has a single slash while "b//A" has
    // an empty middle row.
    if (row == Board::Deleted && board.row(row).empty()) break;
    if (row != Board::Word) shown += "/";
    for (int letter : board.row(row)) {
      // Letter 0 is "a", 1 is "b" and so on, which works for up to 26.
      char name = static_cast<char>((letter == board.selected() ? 'A' : 'a') + letter);
      shown += board.SlotOf(letter).hidden ? std::string("(") + name + ")" : std::string(1, name);
    }
  }
  return shown;
}

// Arrows move the cursor; after a "*" they carry its letter along.
void Do(Board& board, const std::string& keys) {
  bool carries = false;
  for (char key : keys) {
    // Differences of comparisons give -1, 0 or 1, with up as +1.
    int right = (key == '>') - (key == '<'), up = (key == '^') - (key == 'v');
    if (key == '*') carries = !carries;
    else if (carries) board.CarryLetter(right, up);
    else board.SelectLetter(right, up);
  }
}

TEST(BoardTest, KeysMoveTheCursorAndCarryLetters) {
  struct Case {
    int letters;
    bool mini_game;
    const char *keys, *shown;
  };
  const Case kCases[] = {
      {2, false, "", "Ab/"},
      {2, false, "<", "Ab/"},
      {2, false, ">>", "aB/"},
      {2, false, "*>", "bA/"},
      {2, false, "*>>*<", "Ba/"},
      {3, false, "v", "Abc/"},
      {3, false, ">*v", "ac/B"},
      {3, false, ">*v*^", "aC/b"},
      {3, false, "*v*^*vv", "b/aC"},
      {6, false, ">>*v*^*v*^*v", "abf/cdE"},  // as he takes them out
      {9, false, "v", "abcdefgh/I"},
      {9, false, "v*^", "abcIefgh/d"},  // a full word gives up a neighbour
      {9, false, "*v", "bcdefgh/Ai"},
      {17, false, "", "Abcdefgh/ijklmnop(q)"},
      {17, false, "v>>>>>>>>", "abcdefgh/(i)jklmnopQ"},
      {17, false, "v>>>>>>>*>", "abcdefgh/ijklmnoP(q)"},  // nothing is carried out of sight
      {17, false, "*v", "bcdefgh/Aijklmno(p)(q)"},
      {17, false, ">>>>>>>*v", "abcdefg/ijklmnoH(p)(q)"},
      {2, true, "*vv", "b//A"},
      {2, true, "*vv*^*v", "/B/a"},
      {2, true, "*vv^", "b/A"},
  };
  for (const Case& c : kCases) {
    Board board(c.letters, c.mini_game);
    Do(board, c.keys);
    EXPECT_EQ(Show(board), c.shown) << c.letters << " letters, " << c.keys;
  }
}

TEST(BoardTest, FingersDragLettersPastOthersAndFromRowToRow) {
  Board board(10);
  board.Select(2);
  // Column 5 lies beyond the end of the word, so c becomes its last letter.
  EXPECT_TRUE(board.DragTo(Board::Word, 5));
  EXPECT_EQ(Show(board), "abdefghC/ij");
  board.Select(9);
  EXPECT_FALSE(board.DragTo(Board::Word, 0)) << "the word is full";
  board.Select(0);
  // i and j stand at -0.5 and 0.5, so column 0 puts the a between them. It also frees a place in
  // the word, which j needs next.
  EXPECT_TRUE(board.DragTo(Board::Remaining, 0));
  EXPECT_EQ(Show(board), "bdefghc/iAj");
  board.Select(9);
  EXPECT_TRUE(board.DragTo(Board::Word, -9));
  EXPECT_EQ(Show(board), "Jbdefghc/ia");
  EXPECT_TRUE(board.DragTo(Board::Deleted, 9)) << "far below the last row";
  // J lands at the end of the remaining letters, as this board has no third row to take it.
  EXPECT_EQ(Show(board), "bdefghc/iaJ");
}

// Rows of six letters, with the gap between two words after the third.
TEST(BoardTest, LettersAreCarriedOverTheGapBetweenTwoWords) {
  const struct {
    const char *keys, *shown;
    // How many letters stand before the gap, or 0 if there is just one word. Crossing the gap is a
    // step of its own: ">>*>" leaves the order alone and turns 3 into 2. When the last letter of
    // the second word crosses over, the 6 becomes 0, and one step back gives 5.
    int first_word;
  } kCases[] = {
      {">>*>", "abCdef/", 2},
      {">>*>>", "abdCef/", 2},
      {">>*><", "abCdef/", 3},
      {">>>>>*<<<<", "abFcde/", 4},
      {"*v", "bcdef/A", 0},  // what is left is one word
      {"*v^", "bcAdef/", 2},
      {">>>*<*>*<*>*<", "abcdeF/", 0},
      {">>>*<*>*<*>*<>", "abcdeF/", 5},
  };
  for (const auto& c : kCases) {
    Board board(6);
    board.Part(3);
    Do(board, c.keys);
    EXPECT_EQ(Show(board), c.shown) << c.keys;
    EXPECT_EQ(board.FirstWord(), c.first_word) << c.keys;
  }
  Board board(6);
  board.Part(3);
  board.Select(2);
  float column = board.SlotOf(2).column;
  EXPECT_FALSE(board.DragTo(Board::Word, column + 0.2f));
  // The gap is crossed somewhere between 0.2 and 0.3 of a column. The same column again must
  // change nothing, or the letter would jump to and fro under a resting finger.
  EXPECT_TRUE(board.DragTo(Board::Word, column + 0.3f));
  EXPECT_FALSE(board.DragTo(Board::Word, column + 0.3f)) << "it lies still under a finger";
  EXPECT_EQ(board.FirstWord(), 2);
}

TEST(BoardTest, RowsStandInTheMiddle) {
  Board board(10);
  // Eight letters around 0 run from -3.5 to 3.5, and the two left over stand at -0.5 and 0.5.
  EXPECT_EQ(board.SlotOf(0), (Board::Slot{Board::Word, -3.5f}));
  EXPECT_EQ(board.SlotOf(9), (Board::Slot{Board::Remaining, 0.5f}));
  Board crowded(20);
  EXPECT_TRUE(crowded.HidesLetters(Board::Remaining, 1));
  EXPECT_TRUE(crowded.Scroll(Board::Remaining, 1));
  EXPECT_TRUE(crowded.HidesLetters(Board::Remaining, -1));
  // Twelve letters remain here. Scrolling by one pushes the first from -3.5 to -4.5, out of sight,
  // where it still has a slot.
  EXPECT_EQ(crowded.SlotOf(8), (Board::Slot{Board::Remaining, -4.5f, true}));
}

}  // namespace
