#include "game/words/word_grouping.h"

#include <tuple>

namespace {

constexpr int kLookAhead = 3;  // letters of other rows that may stand between two that touch

// From left to right. Of letters at the same place the later one comes second, except at the left
// end: there it comes first.
std::vector<int> FromLeftToRight(const std::vector<PlacedLetter>& letters) {
  std::vector<std::tuple<float, int>> places;  // and who comes first at the same one
  places.reserve(letters.size());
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
  std::vector<int> order;
  order.reserve(places.size());
  for (auto [x, turn] : places) order.push_back(std::abs(turn) - 1);
  return order;
}

// A letter joins the row whose last letter is level with it: they stand beside each other, and the
// new one doesn't tower above and below. Most often that is the latest row, else the first that
// will do.
std::vector<int> RowByRow(const std::vector<PlacedLetter>& letters,
                          const std::vector<int>& sorted) {
  struct Height {
    float low, high;
  };
  std::vector<Height> ends;  // of the rows
  std::vector<std::vector<int>> rows;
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
      rows.emplace_back();
    }
    ends[place] = {low, high};
    rows[place].push_back(letter);
  }
  std::vector<int> order;
  order.reserve(letters.size());
  for (const auto& row : rows) order.insert(order.end(), row.begin(), row.end());
  return order;
}

bool Touch(const PlacedLetter& left, const PlacedLetter& right) {
  return left.x <= right.x && left.reach.Overlaps(right.reach);
}

}  // namespace

WordGrouping GroupWords(const std::vector<PlacedLetter>& letters) {
  WordGrouping result{RowByRow(letters, FromLeftToRight(letters))};
  const std::vector<int>& order = result.order;
  std::vector<int>& word_of = result.word_of;
  word_of.assign(letters.size(), -1);

  for (auto left = order.begin(); left != order.end(); ++left) {
    auto last = left + std::min<ptrdiff_t>(kLookAhead, order.end() - left - 1);
    if (left == last || !letters[*left].whole || !letters[left[1]].whole) continue;
    auto touches = [&](int letter) { return Touch(letters[*left], letters[letter]); };
    auto right = std::find_if(left + 1, last + 1, touches);
    if (right > last || !letters[*left].active || !letters[*right].active) continue;
    if (word_of[*left] < 0) {
      word_of[*left] = static_cast<int>(result.words.size());
      result.words.push_back({*left});
    }
    word_of[*right] = word_of[*left];
    result.words[word_of[*left]].push_back(*right);
  }
  return result;
}
