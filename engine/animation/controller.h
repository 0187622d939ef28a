// Controllers: the states of a thing, how one leads to another, and what it does in each. One is
// written in content/animations/<path>.json; it begins in the first of its states.
//
//   { "parameters": {"lit": false, "heat": 0.5, "smash": "trigger"},
//     "any": {"smashed": "smash"},                    leads there from every other state
//     "states": {
//       "dark":    {"to": {"glowing": "lit and heat > 0.1"}},
//       "glowing": {"loop": true,
//                   "fade": 0.3,                      seconds that it mixes with the state before
//                   "curves": {"flame/scale": {"0": [1, 1], "0.4": [1.1, 0.9], "1": [1, 1]},
//                              "flame/SpriteRenderer.color.a": {"0": 1, "0.5": 0.8, "1": 1}},
//                   "to": {"dark": "!lit"}},
//       "smashed": {"curves": {"angle": {"0": 0, "0.3": 90}, "flame/active": false},
//                   "events": {"0.3": "Crumble", "0.4": {"PlayAudio": "0-20"}},
//                   "to": {"dark": "end"}} } }
//
// "to" names states and the conditions that lead there, looked at in this order: a parameter,
// "!lit", "heat > 0.1" (<, <=, >=, = and != too), "end" once the state has played to its end, "at
// 0.5" half way there (a loop can be left there in every round), joined by "and" and "or". A
// trigger is used up by the way that it opens.
//
// "curves" hold values by seconds, for the object itself or one below it: position, angle, scale,
// active, or Component.field and Component.enabled, each with ".x" or ".a" for one part of it. They
// run smoothly through their keys, or as "ease" says: {"0": 0, "2": 360, "ease": "linear"}, "step".
// "events" call methods on the object itself, with no value, one, or a list of two:
// {"0.2": {"Shake": [0.5, 2], "Roar": null}}. A loop may also be given its "length".
//
// A state can use a clip of the list "clips": {"clip": "sway", "speed": 0.5}. It can blend those
// that neighbour a parameter's value; then only the heavier one's events are sent:
//
//   "walking": {"blend": "pace", "clips": {"0": "stand", "0.4": "walk", "1": "run"}}
// {"frames": 30} at the top of a file: all its times are frames, so many a second.
// A figure of many parts has a line for each pose and each move: see engine/animation/figure.h.
// Further "layers", each with "states", "any" and a "weight", are laid over these states.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/clip.h"
#include "engine/resources/resources.h"

class Controller : public Resource {
 public:
  static constexpr const char* kFolder = "animations";
  static std::shared_ptr<Controller> Open(const std::string& path);

  struct Parameter {
    std::string name;
    float value = 0;  // at the beginning
    bool trigger = false;
  };
  struct Condition {
    enum class Test : char { Set, Unset, Less, More, AtMost, AtLeast, Equal, Unequal };
    int parameter;
    Test test = Test::Set;
    float value = 0;
  };
  struct Way {
    int state = 0;  // where it leads
    std::vector<Condition> conditions;
    float at = -1;  // in lengths of the state; below 0: at once
    bool by_trigger = false;
  };
  struct State {
    std::string name;
    struct Choice {
      float value;
      int clip;
    };
    std::vector<Choice> clips;  // one, or those to blend around the parameter's value
    int parameter = -1;
    float speed = 1, fade = 0;
    std::vector<Way> ways;
  };
  struct Layer {
    std::vector<State> states;
    std::vector<Way> any;
    float weight = 1;
  };

  float unit = 1;  // seconds that a time in its file stands for
  std::vector<Parameter> parameters;
  std::vector<Property> properties;  // all that any clip moves
  std::vector<Clip> clips;
  std::vector<Layer> layers;

  int ParameterNamed(std::string_view name) const;  // -1: none
  // Whether a way from every state opens when the parameter has exactly this value.
  bool LeadsSomewhere(std::string_view parameter, float value) const;
};
