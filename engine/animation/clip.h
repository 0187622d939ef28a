// A stretch of movement: curves through the values of properties, and calls at their moments.
#pragma once
#include <deque>
#include <string>
#include <vector>

#include "engine/animation/property.h"

struct Curve {
  enum class Ease : char { Smooth, Linear, Step };
  struct Key {
    float time, value;
    float slope = 0;
  };
  int property;  // number among the controller's
  Ease ease = Ease::Smooth;
  std::vector<Key> keys;  // at least one

  float At(float time) const;
  void Smooth(bool loop);  // finds slopes that pass the keys without overshooting them
};

// A call by name on the animator's object. Which methods it means is looked up once for each class
// of components.
class ClipEvent {
 public:
  ClipEvent(float time, std::string_view method, std::string place)
      : time(time), method(method), place(std::move(place)) {}

  float time;  // in lengths of the clip
  std::string method;
  std::vector<Value> values;
  std::string place;  // in the file, for reports

  bool AnsweredBy(const Type& type) { return AnswerOf(type).method; }
  bool Send(Object& object);  // whether anybody answered

 private:
  struct Answer {
    const Type* type;
    const Method* method;  // none: it has no such method
    Method::Arguments values;
  };
  const Answer& AnswerOf(const Type& type);
  std::deque<Answer> answers_;  // which stay where they are while a call adds another
};

struct Clip {
  static constexpr float kShortest = 0.01f;  // seconds; a pose without movement lasts as long

  std::string name;
  float length = 0;  // seconds
  bool loop = false;
  std::vector<Curve> curves;
  std::vector<int> curve_of;      // by property; -1: it doesn't move that one
  std::vector<ClipEvent> events;  // by time

  const Curve* CurveOf(int property) const {
    return curve_of[property] < 0 ? nullptr : &curves[curve_of[property]];
  }
};
