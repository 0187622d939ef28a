/*
 * Reads a clip from JSON into curves, events and a length. Each curve moves one number and refers
 * to its property by a place in the controller's list, which the clips share and which grows as
 * new properties turn up. Times are multiplied by the controller's unit while reading. What
 * depends on the whole clip, the events' share of its length and the slopes of its curves, comes
 * last.
 */
#include "engine/animation/clip_reader.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/log.h"
#include "engine/resources/limits.h"
#include "engine/resources/moments.h"

namespace {

using Kind = Property::Kind;

class ClipReader {
 public:
  ClipReader(Controller& controller, Clip& clip) : controller_(controller), clip_(clip) {}

  void ReadAll(const Data& data) {
    if (data.Has("loop")) Read(clip_.loop, data["loop"]);
    ForEachIn(data, "curves",
              [this](std::string_view name, const Data& keys) { ReadCurves(name, keys); });
    ForEachMoment(data["events"], [this](float time, const Data& calls) {
      time *= controller_.unit;
      clip_.length = std::max(clip_.length, time);
      if (calls.IsText()) clip_.events.emplace_back(time, calls.Text(), calls.place());
      else ReadCalls(time, calls);
    });
    if (data.Has("length")) {
      // Curves and events have stretched the length to the last of their times, so they must be
      // read before this. If they end at 2 s, a stated length of 1.5 s is reported.
      float last = clip_.length;
      Read(clip_.length, data["length"]);
      clip_.length *= controller_.unit;
      if (clip_.length < last) data["length"].Fail("is shorter than its curves and events");
    }
    if (clip_.loop && clip_.length <= 0) data.Fail("a loop needs a length");
    // A pose with a single moment at 0 would otherwise have no length, and the next line divides
    // by it.
    clip_.length = std::max(clip_.length, Clip::kShortest);
    // Has to wait for the final length: an event at 0.5 s in a clip of 2 s gets 0.25. The keys of
    // curves stay in seconds.
    for (ClipEvent& event : clip_.events) event.time /= clip_.length;
    for (Curve& curve : clip_.curves) curve.Smooth(clip_.loop);
  }

 private:
  // Each method becomes an event of its own. A list gives one value for each entry, null gives
  // none, and anything else is a single value.
  void ReadCalls(float time, const Data& calls) {
    if (!calls.IsObject()) return calls.Expect("a method's name, or methods with their values");
    calls.ForEach([&](std::string_view method, const Data& values) {
      ClipEvent event(time, method, values.place());
      if (values.IsList()) Read(event.values, values);
      else if (!values.json().is_null()) Read(event.values.emplace_back(), values);
      if (event.values.size() > 2) values.Expect("at most two values");
      else clip_.events.push_back(std::move(event));
    });
  }

  // ---- curves

  // One curve for each number that the keys hold.
  void ReadCurves(std::string_view name, const Data& data) {
    Property property;
    int parts = ReadProperty(property, name, data);
    if (parts == 0) return;
    // The curves from here on belong to this name. The first key creates them, so a position given
    // as two numbers moves x and y and leaves z alone.
    size_t first = clip_.curves.size();
    auto add = [&](float time, const Data& value) {
      time *= controller_.unit;
      float numbers[4];
      int count = ReadKey(property, parts, value, numbers);
      for (int i = clip_.curves.size() - first; i < count; ++i) {
        Property part = property;
        part.part += i;
        clip_.curves.push_back({NumberOf(part)});
      }
      if (count != static_cast<int>(clip_.curves.size() - first))
        return value.Expect("as many numbers as at the other times");
      for (int i = 0; i < count; ++i) clip_.curves[first + i].keys.push_back({time, numbers[i]});
      clip_.length = std::max(clip_.length, time);
    };
    // A bare value instead of an object is one key at time 0, which the curve then holds for the
    // whole clip.
    if (!data.IsObject()) return add(0, data);
    ForEachMoment(data, add, "ease");
    if (clip_.curves.size() == first) data.Expect("values by seconds");
    std::string ease = data["ease"].Text();
    if (data.Has("ease") && ease != "linear" && ease != "step")
      data["ease"].Expect("\"linear\" or \"step\"");
    for (size_t i = first; i < clip_.curves.size(); ++i) {
      if (ease == "linear") clip_.curves[i].ease = Curve::Ease::Linear;
      if (ease == "step") clip_.curves[i].ease = Curve::Ease::Step;
    }
  }

  // Clips that move the same property get the same number, by which the animator mixes its layers.
  // New ones go to the end, so numbers already given out stay valid, but a reference into the list
  // may not survive the call.
  int NumberOf(const Property& property) {
    auto& all = controller_.properties;
    auto found = std::find(all.begin(), all.end(), property);
    if (found == all.end()) found = all.insert(found, property);
    return static_cast<int>(found - all.begin());
  }

  // Takes "arm/hand/position.x" apart and gives the number of parts that it has.
  static int ReadProperty(Property& property, std::string_view name, const Data& data) {
    property.place = data.place();
    // The last slash counts: "arm/hand/position.x" gives the path "arm/hand" and leaves
    // "position.x".
    if (size_t slash = name.rfind('/'); slash != name.npos) {
      property.path = name.substr(0, slash);
      name.remove_prefix(slash + 1);
    }
    auto cut = [&name] {
      std::string_view word = name.substr(0, name.find('.'));
      // Takes the dot along with the word. "position.x" leaves "x", while the last word has no dot
      // behind it and leaves nothing, which the minimum takes care of.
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
      // "enabled" may lack a field of its own, since ReadKind then makes it the switch of the
      // component itself.
      if (!property.field && field != "enabled")
        return data.Fail(Log::Join(word, " has no field \"", field, "\"")), 0;
      ReadKind(property, parts);
      if (parts == 4) letters = "rgba";
    }
    // Without a part the name means the whole property, and the keys decide how many curves it
    // gets.
    if (name.empty()) return parts;
    size_t part = letters.find(name);
    // A letter that isn't found gives npos, which is also too large. "z" on a field with two parts
    // has place 2 and is turned down the same way.
    if (parts == 1 || part >= static_cast<size_t>(parts))
      return data.Fail(Log::Join("it has no part \"", name, "\"")), 0;
    property.part = static_cast<int>(part);
    return 1;
  }

  // Sets how the field is read and written, and raises parts for vectors and colours. Other kinds
  // keep the single part that the caller started with.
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
    if (property.field && !KeepsLimits(*property.type, property.field->name, data)) return parts;
    switch (property.kind) {
      case Kind::Active:
      case Kind::Enabled:
      case Kind::Bool: {
        bool on = false;
        Read(on, data);
        // Curves hold numbers only, so on and off become 1 and 0.
        numbers[0] = on;
        return 1;
      }
      case Kind::Thing: {
        auto& things = controller_.properties[NumberOf(property)].things;
        // What isn't a number is stored with the property, and the key holds its place there: the
        // third thing gets 2. Animator::Write uses that number to find it again.
        numbers[0] = static_cast<float>(things.size());
        things.push_back(property.field->Make());
        property.field->read(things.back().get(), data);
        return 1;
      }
      default: break;
    }
    if (parts == 1) return Read(numbers[0], data), 1;
    if (parts == 4) {
      Color color;
      Read(color, data);
      // Relies on the four parts of a colour lying one after another in memory, in the order of
      // "rgba".
      std::copy_n(&color.r, 4, numbers);
      return 4;
    }
    // A single number scales x and y alike. Only two numbers are returned, so z gets no curve from
    // it.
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
  Clip& clip_;
};

}  // namespace

// The clip joins the controller only after it has been read, and its place in the list is
// returned. Its curves hold property numbers and no pointers, so moving it does them no harm.
int ReadClip(Controller& controller, std::string_view name, const Data& data) {
  Clip clip;
  clip.name = name;
  ClipReader(controller, clip).ReadAll(data);
  controller.clips.push_back(std::move(clip));
  return static_cast<int>(controller.clips.size()) - 1;
}

// Reports each key outside the list at its own place, so a misspelt name doesn't pass unnoticed.
void Allow(const Data& data, std::initializer_list<std::string_view> keys) {
  if (!data.IsObject()) return data.Expect("an object");
  data.ForEach([&](std::string_view key, const Data& value) {
    if (std::find(keys.begin(), keys.end(), key) == keys.end()) value.Fail("isn't known here");
  });
}
