#include "game/scrambler/write_back.h"

namespace {

constexpr float kSpacing = 1.7f, kGap = 0.2f;
constexpr float kBesideAnchor = 0.5f, kFromWall = 1;  // of the hero, and of the anchor

// When the ends are crossed, the lower one counts.
float Clamp(float value, float least, float most) {
  if (value < least) return least;
  return value > most ? most : value;
}

}  // namespace

float WriteBack::GetScrambledWidth() const {
  auto next = [this](const BoardLetter& letter) {
    return 2 * (letter.half_size.x - letterDistance);
  };
  float width = kMiddle;
  for (size_t i = 0; i < word.size(); ++i) width += i ? next(word[i]) : 2 * word[i].half_size.x;
  if (!word.empty()) width -= word.back().half_size.x;
  for (size_t i = 0; i < remaining.size(); ++i)
    width += i ? next(remaining[i]) : remaining[i].half_size.x;
  return width;
}

WordPlace WriteBack::ChoosePlace(float anchor, bool heroIsOnRight, const Wall& wall) const {
  float width = GetScrambledWidth(), right = wall(anchor, 1), left = wall(anchor, -1);
  int same_side = heroIsOnRight ? -1 : 1;
  for (int direction : {same_side, -same_side})
    if (width < (direction > 0 ? right : left)) return {anchor, direction};
  float moved = heroIsOnRight
                    ? Clamp(anchor + width - left + kFromWall, anchor, anchor + right - kFromWall)
                    : Clamp(anchor + right - width - kFromWall, anchor - left + kFromWall, anchor);
  return PositionedPlace(moved, same_side, wall);
}

WordPlace WriteBack::PositionedPlace(float anchor, int direction, const Wall& wall) const {
  return {.anchor = anchor,
          .direction = direction,
          .stack = GetScrambledWidth() >= wall(anchor, direction),
          .hero_goes = anchor - kBesideAnchor * static_cast<float>(direction)};
}

std::vector<vec2> WriteBack::RepositionWcLetters(vec2 start, int direction) const {
  std::vector<vec2> places(word.size());
  auto way = static_cast<float>(direction);
  vec2 place = start;
  for (size_t i = 0; i < word.size(); ++i) {
    size_t at = direction > 0 ? i : word.size() - 1 - i;
    if (i == 0) {
      place.x += way * word[at].half_size.x + word[at].centre;
    } else if (direction > 0) {
      place.x += kSpacing + word[at - 1].centre + kGap - letterDistance;
    } else {
      place.x -= kSpacing - word[at + 1].centre - kGap - letterDistance;
    }
    places[at] = place;
  }
  return places;
}

std::vector<PlacedBoardLetter> WriteBack::RepositionRemainingWcLetters(
    const std::vector<vec2>& word_places, int direction, bool stack,
    float remainingLetterValue) const {
  std::vector<PlacedBoardLetter> places(remaining.size());
  if (remaining.empty() || word.empty()) return places;
  vec2 end = direction > 0 ? word_places.back() : word_places.front();
  vec2 place = end + vec2(kMiddle * static_cast<float>(direction), 0);
  float storey = 2 * word.front().half_size.y;

  for (size_t i = 0; i < remaining.size(); ++i) {
    size_t at = direction > 0 ? i : remaining.size() - 1 - i;
    if (stack) {
      // On the left, the one that comes first on the board stands right on the lowest.
      size_t above = direction > 0 ? at : at + 1;
      places[at] = {place, i == 0 ? 0 : storey * static_cast<float>(above)};
      continue;
    }
    if (i > 0) {
      const BoardLetter &next = remaining[at], &last = remaining[direction > 0 ? at - 1 : at + 1];
      float step = direction > 0 ? last.spacing + last.centre + next.spacing + next.centre
                                 : last.spacing - last.centre + next.spacing + next.centre;
      place.x += static_cast<float>(direction) * (step - remainingLetterValue);
    }
    places[at] = {place};
  }
  return places;
}
