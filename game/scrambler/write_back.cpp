#include "game/scrambler/write_back.h"

namespace {

constexpr float kBetweenWords = 1.2f;  // of one row: the board still finds both
constexpr float kBesideHero = 0.35f;
constexpr float kPace = 0.5f;    // by which he makes room
constexpr float kAside = 1.5f;   // that he goes rather than be lifted,
constexpr float kCloser = 0.5f;  // and for each letter rather than turn round
constexpr float kFarthest = 30;  // that he goes for it, away from the word
constexpr float kOut = 3;        // towards it
constexpr float kApart[] = {WriteBack::kMiddle, 2, 1};  // so far from the word it isn't part of it
constexpr float kOnTop = 0.02f;

// Lays letters one beside the other, away from where the row begins, as long as there is room.
// Returns how many found a place.
size_t LayRow(const std::vector<vec2>& sizes, std::vector<vec2>& places, float x, float foot,
              int direction, const Room& room, size_t first_word = 0) {
  places.assign(sizes.size(), vec2(0));
  for (size_t i = 0; i < sizes.size(); ++i) {
    size_t at = direction > 0 ? i : sizes.size() - 1 - i;
    float end = x + sizes[at].x * static_cast<float>(direction);
    auto height = room.floor(std::min(x, end), std::max(x, end), foot);
    if (!height) return i;
    foot = *height;
    Bounds body{{std::min(x, end), foot + kOnTop}, {std::max(x, end), foot + sizes[at].y}};
    if (!room.is_free(body)) return i;
    places[at] = {(x + end) / 2, foot};
    bool word_ends = (direction > 0 ? at + 1 : at) == first_word;
    x = end + (word_ends ? kBetweenWords : WriteBack::kGap) * static_cast<float>(direction);
  }
  return sizes.size();
}

// False: there is nothing to stand on.
bool Step(WriteBack::Hero& hero, int way, const Room& room) {
  hero.x += kPace * static_cast<float>(way);
  auto foot = room.floor(hero.x - hero.half_width, hero.x + hero.half_width, hero.foot);
  if (foot) hero.foot = *foot;
  return foot.has_value();
}

bool HasRoom(const WriteBack::Hero& hero, const Room& room) {
  return room.is_free({{hero.x - hero.half_width, hero.foot + kOnTop},
                       {hero.x + hero.half_width, hero.foot + hero.height}});
}

float Edge(const WriteBack::Hero& hero, int direction) {
  return hero.x + (hero.half_width + kBesideHero) * static_cast<float>(direction);
}

// Letters that found no place in line stand on those that did, the farthest from the hero first.
class Tower {
 public:
  void Add(vec2 place, vec2 size) { tops_.push_back({place.x, place.y + size.y, size.x}); }

  vec2 Put(vec2 size, const Room& room) {
    Top* lowest = nullptr;
    for (Top& top : tops_) {
      Bounds body{{top.x - size.x / 2, top.y + kOnTop}, {top.x + size.x / 2, top.y + size.y}};
      if (room.is_free(body) && !MeetsOthers(top, body) && (!lowest || top.y <= lowest->y))
        lowest = &top;
    }
    if (!lowest) return {NAN, NAN};
    vec2 place(lowest->x, lowest->y + kOnTop);
    lowest->y = place.y + size.y;
    lowest->width = size.x;
    return place;
  }

 private:
  struct Top {
    float x, y, width;
  };
  bool MeetsOthers(const Top& own, const Bounds& body) const {
    return std::any_of(tops_.begin(), tops_.end(), [&](const Top& top) {
      return &top != &own && top.y > body.min.y && top.x + top.width / 2 > body.min.x &&
             top.x - top.width / 2 < body.max.x;
    });
  }
  std::vector<Top> tops_;
};

}  // namespace

WriteBack::Plan WriteBack::Lay(const Hero& hero, int direction, const Room& room) const {
  Plan plan{.hero = hero, .direction = direction};
  plan.laid =
      LayRow(word, plan.word, Edge(hero, direction), hero.foot, direction, room, first_word);
  return plan;
}

// He goes that way until the word fits, or as far as he can and may.
WriteBack::Plan WriteBack::MakeRoom(Hero hero, int direction, int way, float farthest,
                                    const Room& room) const {
  Plan best = Lay(hero, direction, room);
  for (float gone = 0; gone < farthest && best.laid < word.size(); gone += kPace) {
    if (!Step(hero, way, room)) break;
    if (!HasRoom(hero, room)) {
      if (way == direction) continue;  // he is still below it
      break;
    }
    Plan plan = Lay(hero, direction, room);
    if (plan.laid > best.laid) best = std::move(plan);
  }
  return best;
}

// The word stays on its side if he can help it.
WriteBack::Plan WriteBack::ChoosePlace(const Hero& hero, const Room& room) const {
  int same = hero.is_on_right ? -1 : 1, other = -same;
  float aside = way_on == same ? kFarthest : kCloser * static_cast<float>(word.size());
  const struct {
    int side, way;  // where the word goes, and where he steps for it
    float farthest;
  } kTries[] = {
      {same, other, aside},      // letters that he has pushed together lay closer
      {other, same, 0},          // he needn't move
      {same, other, kFarthest},  // he steps back as far as he must,
      {other, same, kFarthest},  // on either side,
      {same, same, kOut},        // or out from below what hangs too low for it
      {other, other, kOut},
  };
  Plan plan = Lay(hero, same, room);
  for (const auto& next : kTries)
    if (plan.laid < word.size())
      if (Plan better = MakeRoom(hero, next.side, next.way, next.farthest, room);
          better.laid > plan.laid)
        plan = better;
  bool leaves_some = plan.laid == word.size() && !remaining.empty();
  if (leaves_some && way_on == -plan.direction && !LayBeyond(plan, room))  // he turns it round
    if (Plan turned = MakeRoom(hero, way_on, -way_on, kFarthest, room); turned.laid == plan.laid)
      plan = turned;
  Finish(plan, room);
  return plan;
}

// He stays where he is. Letters that come to lie there lift him, unless a step aside will do.
WriteBack::Plan WriteBack::PlaceFrom(vec2 end, int direction, const Hero& hero,
                                     const Room& room) const {
  Hero beside = hero;
  beside.x = end.x - (hero.half_width + kBesideHero) * static_cast<float>(direction);
  beside.foot = end.y;
  Plan plan = Lay(beside, direction, room);
  Finish(plan, room);
  Hero stays = hero;
  stays.foot = std::max(hero.foot, TopBelow(hero, plan));
  bool is_lifted = stays.foot > hero.foot, on_top = hero.foot > end.y + kPace;
  bool steps_aside = is_lifted && !on_top && std::abs(beside.x - hero.x) < kAside;
  if (!steps_aside && (!is_lifted || HasRoom(stays, room))) plan.hero = stays;
  return plan;
}

bool WriteBack::IsInTheWay(const Plan& plan) const {
  if (remaining.empty()) return false;
  return (plan.remaining.front().x - plan.word.front().x) * static_cast<float>(way_on) > 0;
}

float WriteBack::TopBelow(const Hero& hero, const Plan& plan) const {
  float top = -INFINITY;
  auto look = [&](const std::vector<vec2>& sizes, const std::vector<vec2>& places) {
    for (size_t i = 0; i < places.size(); ++i)
      if (std::abs(places[i].x - hero.x) < sizes[i].x / 2 + hero.half_width)
        top = std::max(top, places[i].y + sizes[i].y + kOnTop);
  };
  look(word, plan.word);
  look(remaining, plan.remaining);
  return top;
}

// Behind the hero, where it isn't in the word's way when he pushes that on, or else beyond the
// word. False when it doesn't fit there either.
bool WriteBack::LayRemaining(Plan& plan, const Room& room) const {
  if (way_on == -plan.direction && LayBeyond(plan, room)) return true;
  return LayApart(plan, {Edge(plan.hero, -plan.direction), plan.hero.foot}, -plan.direction,
                  room) ||
         (way_on != plan.direction && LayBeyond(plan, room)) ||
         LayRow(remaining, plan.remaining, Edge(plan.hero, -plan.direction), plan.hero.foot,
                -plan.direction, room) == remaining.size();
}

bool WriteBack::LayBeyond(Plan& plan, const Room& room) const {
  size_t last = plan.direction > 0 ? word.size() - 1 : 0;
  float end = plan.word[last].x + static_cast<float>(plan.direction) * word[last].x / 2;
  return LayApart(plan, {end, plan.word[last].y}, plan.direction, room);
}

// As far from there as it is open, so that nobody takes it for a part of the word.
bool WriteBack::LayApart(Plan& plan, vec2 from, int direction, const Room& room) const {
  auto way = static_cast<float>(direction);
  for (float apart : kApart) {
    float x = from.x, foot = from.y;
    bool open = true;
    for (float gone = 0; gone < apart && open; gone += 1, x += way) {
      auto height = room.floor(std::min(x, x + way), std::max(x, x + way), foot);
      open = height && room.is_free({{std::min(x, x + way), *height + kOnTop},
                                     {std::max(x, x + way), *height + 1}});
      if (height) foot = *height;
    }
    if (open && LayRow(remaining, plan.remaining, x, foot, direction, room) == remaining.size())
      return true;
  }
  return false;
}

// With the word, until there is room behind him for what is left over.
bool WriteBack::StepOn(Plan& plan, const Room& room) const {
  Hero hero = plan.hero;
  for (float gone = 0; gone < kFarthest; gone += kPace) {
    if (!Step(hero, plan.direction, room) || !HasRoom(hero, room)) return false;
    Plan next = Lay(hero, plan.direction, room);
    if (next.laid < word.size()) return false;
    if (!LayRemaining(next, room)) continue;
    plan = std::move(next);
    return true;
  }
  return false;
}

void WriteBack::Finish(Plan& plan, const Room& room) const {
  bool whole = plan.laid == word.size();
  if (whole && (remaining.empty() || LayRemaining(plan, room) || StepOn(plan, room))) return;
  Tower tower;
  auto at = [&](size_t i) { return plan.direction > 0 ? i : word.size() - 1 - i; };
  for (size_t i = 0; i < plan.laid; ++i) tower.Add(plan.word[at(i)], word[at(i)]);
  for (size_t i = plan.laid; i < word.size(); ++i) plan.word[at(i)] = tower.Put(word[at(i)], room);
  plan.remaining.resize(remaining.size());
  for (size_t i = 0; i < remaining.size(); ++i) plan.remaining[i] = tower.Put(remaining[i], room);
}
