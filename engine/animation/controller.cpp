#include "engine/animation/controller.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/log.h"
#include "engine/resources/moments.h"

namespace {

using Kind = Property::Kind;

void Allow(const Data& data, std::initializer_list<std::string_view> keys) {
  if (!data.IsObject()) return data.Expect("an object");
  data.ForEach([&](std::string_view key, const Data& value) {
    if (std::find(keys.begin(), keys.end(), key) == keys.end()) value.Fail("isn't known here");
  });
}

// Takes the words of a condition one by one: "heat>0.5 or !lit".
class Words {
 public:
  explicit Words(std::string_view text) : rest_(text) {}
  std::string_view Next() {
    std::string_view word = Peek();
    rest_.remove_prefix(word.size());
    return word;
  }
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
    Allow(data, {"parameters", "clips", "states", "any", "layers"});
    data["parameters"].ForEach([this](std::string_view name, const Data& value) {
      Controller::Parameter parameter{std::string(name)};
      if (value.json().is_boolean()) parameter.value = value.json().get<bool>();
      else if (value.Text() == "trigger") parameter.trigger = true;
      else Read(parameter.value, value);
      controller_.parameters.push_back(std::move(parameter));
    });
    data["clips"].ForEach([this](std::string_view name, const Data& clip) {
      Allow(clip, {"length", "loop", "curves", "events"});
      ReadClip(name, clip);
    });
    ReadLayer(data);
    Data layers = data["layers"];
    for (int i = 0; i < layers.size(); ++i) {
      Allow(layers[i], {"states", "any", "weight"});
      ReadLayer(layers[i]);
    }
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
    states.ForEach(
        [&](std::string_view name, const Data&) { layer.states.emplace_back().name = name; });
    int number = 0;
    states.ForEach([&](std::string_view, const Data& state) {
      ReadState(layer, layer.states[number++], state);
    });
    ReadWays(layer, layer.any, data["any"]);
    controller_.layers.push_back(std::move(layer));
  }

  void ReadState(const Controller::Layer& layer, Controller::State& state, const Data& data) {
    Allow(data,
          {"to", "speed", "fade", "clip", "blend", "clips", "length", "loop", "curves", "events"});
    if (data.Has("speed")) Read(state.speed, data["speed"]);
    if (data.Has("fade")) Read(state.fade, data["fade"]);
    ReadWays(layer, state.ways, data["to"]);
    if (data.Has("clip")) {
      state.clips.push_back({0, ClipNamed(data["clip"])});
    } else if (data.Has("blend")) {
      state.parameter = ParameterNamed(data["blend"].Text(), data["blend"]);
      ForEachMoment(data["clips"], [&](float value, const Data& clip) {
        state.clips.push_back({value, ClipNamed(clip)});
      });
    } else if (data.Has("curves") || data.Has("events") || data.Has("length")) {
      state.clips.push_back({0, ReadClip(state.name, data)});
    }
  }

  void ReadWays(const Controller::Layer& layer, std::vector<Controller::Way>& ways,
                const Data& data) {
    data.ForEach([&](std::string_view target, const Data& condition) {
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
      if (word == "end") {
        way.at = 1;
      } else if (word == "at") {
        if (!ReadNumber(words.Next(), way.at)) data.Expect("a number after \"at\"");
      } else {
        Controller::Condition condition;
        if (word == "!") condition.test = Test::Unset, word = words.Next();
        condition.parameter = ParameterNamed(word, data);
        for (auto [sign, test] : kTests) {
          if (words.Peek() != sign) continue;
          condition.test = test;
          words.Next();
          if (!ReadNumber(words.Next(), condition.value)) data.Expect("a number to compare with");
          break;
        }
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

  // ---- clips

  int ClipNamed(const Data& data) {
    for (size_t i = 0; i < controller_.clips.size(); ++i)
      if (controller_.clips[i].name == data.Text()) return static_cast<int>(i);
    data.Fail("there is no such clip");
    return 0;
  }

  int ReadClip(std::string_view name, const Data& data) {
    Clip clip;
    clip.name = name;
    if (data.Has("loop")) Read(clip.loop, data["loop"]);
    data["curves"].ForEach(
        [&](std::string_view name, const Data& keys) { ReadCurves(clip, name, keys); });
    ForEachMoment(data["events"], [&](float time, const Data& calls) {
      clip.length = std::max(clip.length, time);
      if (calls.IsText()) clip.events.emplace_back(time, calls.Text(), calls.place());
      else ReadCalls(clip, time, calls);
    });
    if (data.Has("length")) {
      float last = clip.length;
      Read(clip.length, data["length"]);
      if (clip.length < last) data["length"].Fail("is shorter than its curves and events");
    }
    if (clip.loop && clip.length <= 0) data.Fail("a loop needs a length");
    clip.length = std::max(clip.length, Clip::kShortest);
    for (ClipEvent& event : clip.events) event.time /= clip.length;
    for (Curve& curve : clip.curves) curve.Smooth(clip.loop);
    controller_.clips.push_back(std::move(clip));
    return static_cast<int>(controller_.clips.size()) - 1;
  }

  void ReadCalls(Clip& clip, float time, const Data& calls) {
    if (!calls.IsObject()) return calls.Expect("a method's name, or methods with their values");
    calls.ForEach([&](std::string_view method, const Data& values) {
      ClipEvent event(time, method, values.place());
      if (values.IsList()) Read(event.values, values);
      else if (!values.json().is_null()) Read(event.values.emplace_back(), values);
      if (event.values.size() > 2) values.Expect("at most two values");
      else clip.events.push_back(std::move(event));
    });
  }

  // ---- curves

  // One curve for each number that the keys hold.
  void ReadCurves(Clip& clip, std::string_view name, const Data& data) {
    Property property;
    int parts = ReadProperty(property, name, data);
    if (parts == 0) return;
    size_t first = clip.curves.size();
    auto add = [&](float time, const Data& value) {
      float numbers[4];
      int count = ReadKey(property, parts, value, numbers);
      for (int i = clip.curves.size() - first; i < count; ++i) {
        Property part = property;
        part.part += i;
        clip.curves.push_back({NumberOf(part)});
      }
      if (count != static_cast<int>(clip.curves.size() - first))
        return value.Expect("as many numbers as at the other times");
      for (int i = 0; i < count; ++i) clip.curves[first + i].keys.push_back({time, numbers[i]});
      clip.length = std::max(clip.length, time);
    };
    if (!data.IsObject()) return add(0, data);
    ForEachMoment(data, add);
    if (clip.curves.size() == first) data.Expect("values by seconds");
    std::string ease = data["ease"].Text();
    if (data.Has("ease") && ease != "linear" && ease != "step")
      data["ease"].Expect("\"linear\" or \"step\"");
    for (size_t i = first; i < clip.curves.size(); ++i) {
      if (ease == "linear") clip.curves[i].ease = Curve::Ease::Linear;
      if (ease == "step") clip.curves[i].ease = Curve::Ease::Step;
    }
  }

  int NumberOf(const Property& property) {
    auto& all = controller_.properties;
    auto found = std::find(all.begin(), all.end(), property);
    if (found == all.end()) found = all.insert(found, property);
    return static_cast<int>(found - all.begin());
  }

  // Takes "arm/hand/position.x" apart and gives the number of parts that it has.
  static int ReadProperty(Property& property, std::string_view name, const Data& data) {
    property.place = data.place();
    if (size_t slash = name.rfind('/'); slash != name.npos) {
      property.path = name.substr(0, slash);
      name.remove_prefix(slash + 1);
    }
    auto cut = [&name] {
      std::string_view word = name.substr(0, name.find('.'));
      name.remove_prefix(std::min(word.size() + 1, name.size()));
      return word;
    };
    std::string_view word = cut(), letters = "xyz";
    int parts = 1;
    if (word == "position") property.kind = Kind::Position, parts = 3;
    else if (word == "scale") property.kind = Kind::Scale, parts = 3;
    else if (word == "angle") property.kind = Kind::Angle;
    else if (word == "active") property.kind = Kind::Active;
    else if (!(property.type = Type::Named(word))) return data.Fail("there is no such property"), 0;
    if (property.type) {
      std::string_view field = cut();
      property.field = property.type->FindField(field);
      if (!property.field && field != "enabled")
        return data.Fail(Log::Join(word, " has no field \"", field, "\"")), 0;
      ReadKind(property, parts);
      if (parts == 4) letters = "rgba";
    }
    if (name.empty()) return parts;
    size_t part = letters.find(name);
    if (parts == 1 || part >= static_cast<size_t>(parts))
      return data.Fail(Log::Join("it has no part \"", name, "\"")), 0;
    property.part = static_cast<int>(part);
    return 1;
  }

  static void ReadKind(Property& property, int& parts) {
    if (!property.field) {
      property.kind = Kind::Enabled;
      return;
    }
    property.kind = Kind::Float;
    switch (property.field->kind) {
      case FieldKind::Float: break;
      case FieldKind::Vec2: parts = 2; break;
      case FieldKind::Vec3: parts = 3; break;
      case FieldKind::Color: parts = 4; break;
      case FieldKind::Int: property.kind = Kind::Int; break;
      case FieldKind::Bool: property.kind = Kind::Bool; break;
      case FieldKind::Other: property.kind = Kind::Thing; break;
    }
  }

  int ReadKey(const Property& property, int parts, const Data& data, float* numbers) {
    switch (property.kind) {
      case Kind::Active:
      case Kind::Enabled:
      case Kind::Bool: {
        bool on = false;
        Read(on, data);
        numbers[0] = on;
        return 1;
      }
      case Kind::Thing: {
        auto& things = controller_.properties[NumberOf(property)].things;
        numbers[0] = static_cast<float>(things.size());
        things.push_back(property.field->make());
        property.field->read(things.back().get(), data);
        return 1;
      }
      default: break;
    }
    if (parts == 1) return Read(numbers[0], data), 1;
    if (parts == 4) {
      Color color;
      Read(color, data);
      std::copy_n(&color.r, 4, numbers);
      return 4;
    }
    if (property.kind == Kind::Scale && data.json().is_number()) {
      Read(numbers[0], data);
      numbers[1] = numbers[0];
      return 2;
    }
    if (!data.IsList() || data.size() < 2 || data.size() > parts)
      return data.Expect("a list of numbers"), parts;
    for (int i = 0; i < data.size(); ++i) Read(numbers[i], data[i]);
    return data.size();
  }

  Controller& controller_;
};

}  // namespace

int Controller::ParameterNamed(std::string_view name) const {
  for (size_t i = 0; i < parameters.size(); ++i)
    if (parameters[i].name == name) return static_cast<int>(i);
  return -1;
}

std::shared_ptr<Controller> Controller::Open(const std::string& path) {
  std::string text;
  if (!Resources::ReadFile(Resources::FilePath(kFolder, path, ".json"), text)) return nullptr;
  DataSource source(Log::Join(kFolder, "/", path, ".json"));
  Json parsed = ParseJson(text, source);
  if (!source.sound()) return nullptr;
  auto controller = std::make_shared<Controller>();
  ControllerReader(*controller).ReadAll(Data(parsed, source));
  return source.sound() ? controller : nullptr;
}
