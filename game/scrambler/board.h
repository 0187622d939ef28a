// The rows of the scrambler's board and the cursor in them. Letters are known by their numbers;
// this is a matter of places alone.
//
//   Word        d a y l i g h t     what will be laid beside the hero
//   Remaining       l i e           what is left over; 8 can be seen, the others are beyond its
//   ends Deleted                         what will go: in mini games only
#pragma once
#include <array>
#include <vector>

class Board {
 public:
  enum Row { Word, Remaining, Deleted, kRows };
  static constexpr int maxScrambleLetters = 8;  // of a word, and of what can be seen of other rows
  static constexpr float kGap = 0.4f;           // columns between two words

  explicit Board(int letters = 0, bool has_delete_row = false);

  // One step for keys and pads; up is 1. Carrying takes the letter along. Whether anything moved.
  bool SelectLetter(int right, int up);
  bool CarryLetter(int right, int up);

  // Two words can stand in its row. A letter is carried over the gap between them before it passes
  // the next one, so each of them can have it; with all letters on one side there is no gap.
  void Part(int first_word);
  int FirstWord() const;  // so many letters are the first of two words; 0: it is one
  bool CanBeTwo() const { return first_word_ >= 0 && IsWhole(); }

  // A finger holds a letter over that column of a row. A full word takes none.
  void Select(int letter);
  bool DragTo(Row row, float column);

  // Brings a letter that is beyond an end of a row into sight: 1 from the right.
  bool Scroll(Row row, int direction);

  // Where a letter stands: columns are counted from the middle of the board.
  struct Slot {
    Row row = Word;
    float column = 0;
    bool hidden = false;
    friend bool operator==(const Slot&, const Slot&) = default;
  };
  Slot SlotOf(int letter) const;
  bool HidesLetters(Row row, int direction) const;

  const std::vector<int>& row(Row row) const { return rows_[row].letters; }
  int selected() const;                                            // -1 on an empty board
  int place() const { return scrambleIndex - rows_[row_].first; }  // of it, among those in sight
  Row selected_row() const { return row_; }
  bool LaidAside() const { return row_ == Remaining && row_count_ == 2; }  // it can't go further
  void GoOnWithWord();  // at the letter behind the one that he has laid aside

 private:
  struct Line {
    std::vector<int> letters;
    int first = 0;  // that can be seen
  };
  Line& line() { return rows_[row_]; }
  int Seen(const Line& line) const;
  bool IsWhole() const;
  bool StandsAtGap(int right) const;
  float Column(const Line& line, int index) const;
  int PlaceFor(const Line& line, float column) const;  // of a letter that comes in
  int PlaceOfCarried(Row to) const;
  int Nearest(const Line& line, float column) const;
  void Move(Row to, int place);
  void PushOut();
  void Follow();

  std::array<Line, kRows> rows_;
  int row_count_ = 2;
  Row row_ = Word;
  int scrambleIndex = 0;  // the cursor, in its row
  int gap_ = 0;           // in the word, where one was carried away
  int last_aside_ = -1;   // letter that was carried there
  int first_word_ = -1;   // letters before the gap between two words: there never was one
};
