#include "game/words/word_grouping.h"

#include <numeric>
#include <tuple>

namespace {

constexpr int kLookAhead = 3;  // letters of other rows that may stand between two that touch

// Letters swing and fall, and are grouped anew all the time: everything here keeps its memory.
struct Grouping {
  struct Height {
    float low, high;
  };
  std::vector<std::tuple<float, int>> places;  // and who comes first at the same one
  std::vector<int> sorted, row_of, next;
  std::vector<Height> ends;  // of the rows
  std::vector<PlacedLetter> letters;
  WordGrouping result;

  void SortFromLeftToRight();
  void PutInRows();
  void JoinWords();
};

// Of letters at the same place the later one comes second, except at the left end: there it comes
// first.
void Grouping::SortFromLeftToRight() {
  places.clear();
  float leftmost = INFINITY;
  for (const PlacedLetter& letter : letters) {
    int turn = static_cast<int>(places.size()) + 1;
    if (letter.x <= leftmost) {
      leftmost = letter.x;
      turn = -turn;
    }
    places.emplace_back(letter.x, turn);
  }
  std::sort(places.begin(), places.end());
  sorted.clear();
  for (auto [x, turn] : places) sorted.push_back(std::abs(turn) - 1);
}

// A letter joins the row whose last letter is level with it: they stand beside each other, and the
// new one doesn't tower above and below. Most often that is the latest row, else the first that
// will do.
void Grouping::PutInRows() {
  ends.clear();
  next.clear();  // how many are in each row, and then where its next one goes
  row_of.resize(letters.size());
  for (int letter : sorted) {
    float low = letters[letter].reach.min.y, high = letters[letter].reach.max.y;
    auto level = [low, high](const Height& end) {
      bool beside = (end.low <= high) & (low <= end.high);  // asked for every letter and row
      return beside && !(low < end.low && end.high < high);
    };
    auto row = ends.end();
    if (!ends.empty() && level(ends.back())) --row;
    else row = std::find_if(ends.begin(), ends.end(), level);
    size_t place = row - ends.begin();
    if (row == ends.end()) {
      ends.emplace_back();
      next.push_back(0);
    }
    ends[place] = {low, high};
    row_of[letter] = static_cast<int>(place);
    ++next[place];
  }
  std::exclusive_scan(next.begin(), next.end(), next.begin(), 0);
  result.order.resize(letters.size());
  for (int letter : sorted) result.order[next[row_of[letter]]++] = letter;
}

bool Touch(const PlacedLetter& left, const PlacedLetter& right) {
  return left.settled == right.settled && left.x <= right.x && left.reach.Overlaps(right.reach);
}

void Grouping::JoinWords() {
  const std::vector<int>& order = result.order;
  std::vector<int>& word_of = result.word_of;
  word_of.assign(letters.size(), -1);
  size_t words = 0;
  for (auto left = order.begin(); left != order.end(); ++left) {
    auto last = left + std::min<ptrdiff_t>(kLookAhead, order.end() - left - 1);
    if (left == last || !letters[*left].whole || !letters[left[1]].whole) continue;
    auto touches = [&](int letter) { return Touch(letters[*left], letters[letter]); };
    auto right = std::find_if(left + 1, last + 1, touches);
    if (right > last || !letters[*left].active || !letters[*right].active) continue;
    if (word_of[*left] < 0) {
      word_of[*left] = static_cast<int>(words++);
      if (words > result.words.size()) result.words.emplace_back();
      result.words[words - 1].assign(1, *left);
    }
    word_of[*right] = word_of[*left];
    result.words[word_of[*left]].push_back(*right);
  }
  result.words.resize(words);
}

}  // namespace

const WordGrouping& GroupWords(const std::vector<PlacedLetter>& letters) {
  static Grouping grouping;
  if (letters == grouping.letters) return grouping.result;
  grouping.letters = letters;
  grouping.SortFromLeftToRight();
  grouping.PutInRows();
  grouping.JoinWords();
  return grouping.result;
}
