// Where the letters of the scrambler's board go in the world: the new word to one side of the hero,
// what is left over to the other one. Nothing is laid into a wall or over an edge. This is a matter
// of places alone.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/math.h"

// What letters can be laid into.
struct Room {
  // The height on which something can stand that reaches from x to x, when it comes from that
  // height: none where a wall, an edge or another thing is in the way.
  std::function<std::optional<float>(float left, float right, float from)> floor;
  std::function<bool(const Bounds&)> is_free;
};

class WriteBack {
 public:
  static constexpr float kMiddle = 4;    // between him and what is left over, if there is room
  static constexpr float kGap = 0.125f;  // between letters: they hold together, and can be pushed

  std::vector<vec2> word, remaining;  // sizes of the letters, in the order of the board
  size_t first_word = 0;              // so many letters of the word stand apart from its others
  // Where the word will go from there, 1: to the right. What is left over doesn't lie in its way,
  // and he steps back as far as he must rather than turn it round.
  int way_on = 0;

  struct Hero {
    float x = 0, half_width = 0, foot = 0;
    bool is_on_right = false;  // of the letters
    float height = 2.7f;
    friend bool operator==(const Hero&, const Hero&) = default;
  };
  struct Plan {
    Hero hero;          // he makes room when he has to
    int direction = 1;  // the word goes to the right, or with -1 to the left
    // Where each letter stands: the middle of its foot. No number: there is no room for it at all.
    std::vector<vec2> word, remaining;
    size_t laid = 0;  // letters of the word that stand in line; the others stand on them
  };
  Plan ChoosePlace(const Hero& hero, const Room& room) const;
  // The word begins there, whoever stands where: at carved letters that it completes, where it lay
  // below him, or where the segment says.
  Plan PlaceFrom(vec2 end, int direction, const Hero& hero, const Room& room) const;
  bool IsInTheWay(const Plan& plan) const;  // what is left over, where the word will go

 private:
  Plan Lay(const Hero& hero, int direction, const Room& room) const;
  Plan MakeRoom(Hero hero, int direction, int way, float farthest, const Room& room) const;
  bool LayRemaining(Plan& plan, const Room& room) const;
  bool LayBeyond(Plan& plan, const Room& room) const;
  bool StepOn(Plan& plan, const Room& room) const;
  bool LayApart(Plan& plan, vec2 from, int direction, const Room& room) const;
  void Finish(Plan& plan, const Room& room) const;
  float TopBelow(const Hero& hero, const Plan& plan) const;
};
