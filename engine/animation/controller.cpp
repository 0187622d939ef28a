/*
 * Turns a controller's JSON into states, ways and clips that refer to one another by index. Open
 * reads the text, has ExpandFigure rewrite moves as curves and lets ControllerReader fill the
 * controller. The reader goes by need: the unit of time, then parameters and clips, then the
 * layers that name them. Reading mostly goes on after a fault, so a half-read controller may hold
 * indices that lead nowhere; Open gives it out only while the source is sound.
 */
#include "engine/animation/controller.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/animation/clip_reader.h"
#include "engine/animation/figure.h"
#include "engine/log.h"
#include "engine/number.h"
#include "engine/resources/moments.h"

namespace {

// Takes the words of a condition one by one: "heat>0.5 or !lit".
class Words {
 public:
  explicit Words(std::string_view text) : rest_(text) {}
  std::string_view Next() {
    std::string_view word = Peek();
    rest_.remove_prefix(word.size());
    return word;
  }
  // A word is a run of signs, or of anything but signs and spaces: "heat>0.5" gives "heat", ">"
  // and "0.5". At the end of the text it is empty, which ReadWays takes as the end of the
  // conditions. Words are views, so the text has to outlive them.
  std::string_view Peek() {
    rest_.remove_prefix(std::min(rest_.find_first_not_of(' '), rest_.size()));
    constexpr std::string_view kSigns = "<>=!";
    bool sign = !rest_.empty() && kSigns.find(rest_[0]) != kSigns.npos;
    return rest_.substr(0, sign ? rest_.find_first_not_of(kSigns) : rest_.find_first_of(" <>=!"));
  }

 private:
  std::string_view rest_;
};

class ControllerReader {
 public:
  ControllerReader(Controller& controller) : controller_(controller) {}

  void ReadAll(const Data& data) {
    Allow(data, {"frames", "parameters", "clips", "states", "any", "layers"});
    if (data.Has("frames")) {
      float frames = 0;
      Read(frames, data["frames"]);
      if (frames > 0) controller_.unit = 1 / frames;
      else data["frames"].Expect("how many frames a second has");
    }
    ForEachIn(data, "parameters", [this](std::string_view name, const Data& value) {
      Controller::Parameter parameter{std::string(name)};
      if (value.json().is_boolean()) parameter.value = value.json().get<bool>();
      else if (value.Text() == "trigger") parameter.trigger = true;
      else Read(parameter.value, value);
      // "end" and "at" have their own meaning in ReadCondition, and a name with a space or sign in
      // it, such as "is lit", would come out of Words in pieces.
      if (name == "end" || name == "at" || Words(name).Next() != name)
        value.Fail("is no name that conditions can use");
      controller_.parameters.push_back(std::move(parameter));
    });
    ForEachIn(data, "clips", [this](std::string_view name, const Data& clip) {
      Allow(clip, {"length", "loop", "curves", "events"});
      ReadClip(controller_, name, clip);
    });
    ReadLayer(data);
    Data layers = data["layers"];
    for (int i = 0; i < layers.size(); ++i) {
      Allow(layers[i], {"states", "any", "weight"});
      ReadLayer(layers[i]);
    }
    // Only now is the list of properties complete, since a clip written inside a state may add to
    // it too. curve_of is -1 where this clip has no curve for a property.
    for (Clip& clip : controller_.clips) {
      clip.curve_of.assign(controller_.properties.size(), -1);
      for (size_t i = 0; i < clip.curves.size(); ++i) clip.curve_of[clip.curves[i].property] = i;
    }
  }

 private:
  // ---- states

  void ReadLayer(const Data& data) {
    Data states = data["states"];
    if (!states.IsObject() || states.size() == 0) return states.Expect("states by their names");
    Controller::Layer layer;
    if (data.Has("weight")) Read(layer.weight, data["weight"]);
    // All names come first, so that a way can lead to a state further down, and so that the list
    // doesn't grow while ReadState holds a reference into it.
    states.ForEach(
        [&](std::string_view name, const Data&) { layer.states.emplace_back().name = name; });
    int number = 0;
    states.ForEach([&](std::string_view, const Data& state) {
      ReadState(layer, layer.states[number++], state);
    });
    ReadWays(layer, layer.any, data, "any");
    controller_.layers.push_back(std::move(layer));
  }

  void ReadState(const Controller::Layer& layer, Controller::State& state, const Data& data) {
    if (data.Has("speed")) Read(state.speed, data["speed"]);
    if (data.Has("fade")) Read(state.fade, data["fade"]);
    bool frames = controller_.unit < 1;
    // Tested before the scaling: at 30 frames a second a fade of 0.3 is reported, while 3 becomes
    // 0.1 seconds.
    if (frames && 0 < state.fade && state.fade < 1) data["fade"].Fail("is less than a frame");
    state.fade *= controller_.unit;
    ReadWays(layer, state.ways, data, "to");
    if (data.Has("clip")) {
      Allow(data, {"to", "speed", "fade", "clip"});
      state.clips.push_back({0, ClipNamed(data["clip"])});
    } else if (data.Has("blend")) {
      Allow(data, {"to", "speed", "fade", "blend", "clips"});
      state.parameter = ParameterNamed(data["blend"].Text(), data["blend"]);
      ForEachMoment(data["clips"], [&](float value, const Data& clip) {
        state.clips.push_back({value, ClipNamed(clip)});
      });
      if (state.clips.empty()) data.Fail("has no \"clips\" to blend");
    } else {
      Allow(data, {"to", "speed", "fade", "length", "loop", "curves", "events"});
      state.clips.push_back({0, ReadClip(controller_, state.name, data)});
    }
  }

  // Adds a way for each alternative: "lit or heat > 1" makes two that lead to the same state. Each
  // starts from the bare way, so no condition of one gets into the next.
  void ReadWays(const Controller::Layer& layer, std::vector<Controller::Way>& ways,
                const Data& data, std::string_view part) {
    ForEachIn(data, part, [&](std::string_view target, const Data& condition) {
      Controller::Way way;
      for (const Controller::State& state : layer.states)
        if (state.name == target) break;
        else ++way.state;
      if (way.state == static_cast<int>(layer.states.size())) condition.Fail("is no state here");
      std::string text = condition.Text();
      Words words(text);
      for (Controller::Way alternative = way;; alternative = way) {
        std::string_view joint = ReadCondition(alternative, words, condition);
        ways.push_back(std::move(alternative));
        if (joint.empty()) return;
        if (joint != "or") return condition.Expect("\"and\" or \"or\" between conditions");
      }
    });
  }

  // Conditions joined by "and"; gives the word that follows them.
  std::string_view ReadCondition(Controller::Way& way, Words& words, const Data& data) {
    using Test = Controller::Condition::Test;
    static constexpr std::pair<std::string_view, Test> kTests[] = {
        {"<", Test::Less},  {">", Test::More},   {"<=", Test::AtMost}, {">=", Test::AtLeast},
        {"=", Test::Equal}, {"==", Test::Equal}, {"!=", Test::Unequal}};
    std::string_view joint;
    do {
      std::string_view word = words.Next();
      // "end" and "at" set the way's moment instead of adding a condition. If "and" joins several
      // of them, the last one stands.
      if (word == "end") {
        way.at = 1;
      } else if (word == "at") {
        if (!ReadNumber(words.Next(), way.at)) data.Expect("a number after \"at\"");
      } else {
        Controller::Condition condition;
        if (word == "!") condition.test = Test::Unset, word = words.Next();
        condition.parameter = ParameterNamed(word, data);
        // Peek gives the whole run of signs, so "<=" can't be taken for "<", whatever the order of
        // the table. An unknown sign such as "=<" is left over as the joint, which ReadWays
        // reports.
        for (auto [sign, test] : kTests) {
          if (words.Peek() != sign) continue;
          condition.test = test;
          words.Next();
          if (!ReadNumber(words.Next(), condition.value)) data.Expect("a number to compare with");
          break;
        }
        // One condition on a trigger is enough. An unknown parameter is -1 and must not become an
        // index.
        way.by_trigger |=
            condition.parameter >= 0 && controller_.parameters[condition.parameter].trigger;
        way.conditions.push_back(condition);
      }
      joint = words.Next();
    } while (joint == "and");
    return joint;
  }

  int ParameterNamed(std::string_view name, const Data& data) {
    int found = controller_.ParameterNamed(name);
    if (found < 0) data.Fail(Log::Join("there is no parameter \"", name, "\""));
    return found;
  }

  int ClipNamed(const Data& data) {
    for (size_t i = 0; i < controller_.clips.size(); ++i)
      if (controller_.clips[i].name == data.Text()) return static_cast<int>(i);
    data.Fail("there is no such clip");
    return 0;
  }

  Controller& controller_;
};

}  // namespace

int Controller::ParameterNamed(std::string_view name) const {
  for (size_t i = 0; i < parameters.size(); ++i)
    if (parameters[i].name == name) return static_cast<int>(i);
  return -1;
}

// Looks only at the ways in "any" and only at tests for equality: with "pose = 3" there, 3 gives
// true and 3.5 false. The way's other conditions aren't looked at.
bool Controller::LeadsSomewhere(std::string_view parameter, float value) const {
  int named = ParameterNamed(parameter);
  auto opens = [&](const Condition& condition) {
    return condition.parameter == named && condition.test == Condition::Test::Equal &&
           condition.value == value;
  };
  return std::any_of(layers.begin(), layers.end(), [&](const Layer& layer) {
    return std::any_of(layer.any.begin(), layer.any.end(), [&](const Way& way) {
      return std::any_of(way.conditions.begin(), way.conditions.end(), opens);
    });
  });
}

std::shared_ptr<Controller> Controller::Open(const std::string& path) {
  std::string text;
  if (!Resources::ReadFile(Resources::FilePath(kFolder, path, ".json"), text)) return nullptr;
  DataSource source(Log::Join(kFolder, "/", path, ".json"));
  Json parsed = ParseJson(text, source);
  if (!source.sound()) return nullptr;
  // Has to come before the reader, whose lists of allowed members lack "parts", "poses" and
  // "move". Its faults go to the same source, so the last check covers both.
  ExpandFigure(parsed, source);
  auto controller = std::make_shared<Controller>();
  ControllerReader(*controller).ReadAll(Data(parsed, source));
  return source.sound() ? controller : nullptr;
}
