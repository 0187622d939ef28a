#include "game/scrambler/probe.h"

#include "game/foundation/intersections.h"

namespace {

constexpr vec2 kReach{1.5f, 0.8f};  // from one letter to the next; its height is that of a row
constexpr float kLower = 0.05f;     // boxes that begin at the very same height don't overlap
constexpr float kBelow = 2;         // so far under his row letters are found,
constexpr float kAbove = 2;         // and over it

// A small rectangle feels its way from the hero along his row, then under and over it. It keeps its
// first edge at the letter that it comes from, so its sizes can be negative.
class Walk {
 public:
  Walk(const std::vector<ProbedLetter>& letters, bool just_check, ProbedLetters& found)
      : letters_(letters), just_check_(just_check), found_(found), left_(found.others) {
    for (int i = 0; i < std::ssize(letters); ++i) left_.push_back(i);
  }

  void Go(vec2 hero, float half_width, float half_height) {
    FindAll(hero, half_width, half_height);
    std::erase_if(found_.order, [this](int letter) { return letters_[letter].carved; });
  }

 private:
  void FindAll(vec2 hero, float half_width, float half_height) {
    std::vector<int>& found = found_.order;
    probe_ = {hero.x - half_width, hero.y + half_height - kReach.y / 2, -kReach.x, kReach.y};
    CheckLeftLetters(0);
    if (is_over()) return;
    probe_.x = hero.x + half_width;
    probe_.width = kReach.x;
    CheckRightLetters();
    if (found.empty() || is_over()) return;

    first_ = 0;
    last_ = found.size() - 1;
    CheckBottomLetters(kBelow);
    CheckUpperLetters();
  }

  bool is_over() const { return left_.empty() || (just_check_ && loose_ > 1); }

  bool Touches(int letter) const {
    const ProbedLetter& it = letters_[letter];
    return MyObjectManager::MyIntersections::RectanglesIntersect(
        probe_, {it.bounds.min.x, it.bounds.min.y, it.size.x, it.size.y});
  }
  const Bounds& Found(size_t place) const { return letters_[found_.order[place]].bounds; }

  bool IsLoose(int letter) const { return !letters_[letter].carved; }

  void Take(size_t candidate, size_t place) {
    if (IsLoose(left_[candidate])) ++loose_;
    found_.order.insert(found_.order.begin() + place, left_[candidate]);
    left_.erase(left_.begin() + candidate);
  }

  // The last of the candidates comes first here, and the first one on the right.
  void CheckLeftLetters(size_t place) {
    for (size_t i = left_.size(); i-- > 0;) {
      if (!Touches(left_[i])) continue;
      Take(i, place);
      if (is_over()) return;
      StandAt(Found(place), -1);
      i = left_.size();
    }
  }
  void CheckRightLetters() {
    for (size_t i = 0; i < left_.size();) {
      if (!Touches(left_[i])) {
        ++i;
        continue;
      }
      Take(i, found_.order.size());
      if (is_over()) return;
      StandAt(Found(found_.order.size() - 1), 1);
      i = 0;
    }
  }
  void StandAt(const Bounds& letter, float direction) {
    probe_.x = direction < 0 ? letter.min.x : letter.max.x;
    probe_.y = letter.min.y - kLower;
    probe_.width = kReach.x * direction;
  }

  void SpanRow(float from, float height) {
    float left = Found(first_).min.x;
    probe_ = {left, from, std::abs(left - Found(last_).max.x), height};
  }

  // One letter under the row, and then its neighbours.
  void CheckBottomLetters(float distance) {
    if (is_over()) return;
    SpanRow(Found(first_).max.y, -distance);
    bool taken = false;
    for (size_t i = 0; i < left_.size() && !taken; ++i) {
      if (!IsLoose(left_[i]) || !Touches(left_[i])) continue;
      found_.lowest = left_[i];
      found_.mLettersAbove = taken = true;
      Take(i, found_.order.size());
    }
    probe_.height = kReach.y;
    if (is_over()) return;
    StandAt(Found(found_.order.size() - 1), -1);
    CheckLeftLetters(found_.order.size());
    if (is_over()) return;
    StandAt(Found(found_.order.size() - 1), 1);
    CheckRightLetters();
    if (taken) CheckBottomLetters(distance * 2);
  }

  // All that stand on the row, storey by storey.
  void CheckUpperLetters() {
    for (size_t taken = 1; taken > 0 && !is_over();) {
      taken = 0;
      SpanRow(Found(first_).min.y, probe_.height + kAbove);
      for (size_t i = 0; i < left_.size();)
        if (IsLoose(left_[i]) && Touches(left_[i])) Take(i, taken++);
        else ++i;
      first_ += taken;
      last_ += taken;
      found_.mLettersAbove |= taken > 0;
    }
  }

  const std::vector<ProbedLetter>& letters_;
  const bool just_check_;
  ProbedLetters& found_;
  std::vector<int>& left_;  // not found yet, in their own order
  Rect probe_;
  size_t first_ = 0, last_ = 0;  // of his row
  int loose_ = 0;
};

}  // namespace

void ProbeBeside(vec2 hero, float heroHalfWidth, float heroHalfHeight,
                 const std::vector<ProbedLetter>& letters, bool justCheck, ProbedLetters& found) {
  found.order.clear();
  found.others.clear();
  found.lowest = -1;
  found.mLettersAbove = false;
  if (letters.size() > 1) Walk(letters, justCheck, found).Go(hero, heroHalfWidth, heroHalfHeight);
}
