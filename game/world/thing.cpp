#include "game/world/thing.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/animation/controller.h"
#include "engine/log.h"
#include "game/foundation/text_tools.h"
#include "game/words/letter.h"
#include "game/world/assets.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kOnFloor = 1;    // the middle of a letter
constexpr float kFarApart = 30;  // units

// Of the things of the segment that is being read: they may refer to each other in any order.
std::vector<std::string>* known_names = nullptr;

void CheckNames(const std::vector<SegmentThing>& things, const std::vector<int>& entries,
                const Data& data) {
  for (size_t i = 0; i < things.size(); ++i)
    for (size_t k = 0; k < i; ++k)
      if (!things[i].name.empty() && things[i].name == things[k].name)
        data[entries[i]].Fail("another thing has this name");
}

// Far from each other two things may wait for the same word: each answers from where it hears it.
void CheckWords(const std::vector<SegmentThing>& things, const std::vector<int>& entries,
                const Data& data) {
  for (size_t i = 0; i < things.size(); ++i)
    for (size_t k = 0; k < i; ++k)
      for (std::string_view word : Split(things[i].words, "-")) {
        std::vector<std::string_view> taken = Split(things[k].words, "-");
        if (word.empty() || std::ranges::find(taken, word) == taken.end() ||
            glm::distance(things[i].position, things[k].position) > kFarApart)
          continue;
        data[entries[i]].Fail(Log::Join("another thing waits for \"", word,
                                        "\": hang both on one of kind \"multiple\""));
      }
}

bool IsDriven(std::string_view component) {
  const Type* type = Type::Named(component);
  return type && type->Is(TypeOf<Assets>());
}

// The part of a template that words can drive.
const Json* DrivenPart(const Json& description) {
  if (description.is_object())
    for (const auto& [name, part] : description.items())
      if (IsDriven(name)) return &description;
  if (description.is_structured())
    for (const Json& part : description)
      if (const Json* found = DrivenPart(part)) return found;
  return nullptr;
}

// Of the kind "wcs_as_bools" each word sets a flag of its own.
void CheckAnswers(const SegmentThing& thing, const Data& data) {
  if (thing.words.empty() || !thing.prefab) return;
  const Json* part = DrivenPart(thing.prefab->description());
  if (!part) return data.Fail("nothing here answers to \"" + thing.words + "\": it has no Assets");
  std::string kind = part->value("Assets", Json::object()).value("assetType", "");
  if (kind != "wcs_as_bools" || !part->contains("Animator")) return;
  std::string name = (*part)["Animator"].value("controller", "");
  Loaded<Controller> controller = Load<Controller>(name);
  for (std::string_view word : Split(thing.words, "-"))
    if (controller && controller->ParameterNamed(word) < 0)
      data.Fail(Log::Join("nothing here answers to \"", word, "\": its animator \"", name,
                          "\" has no flag of that name"));
}

void CheckChildren(const Data& data) {
  Object* segment = data.source().Find(".");
  if (!segment) return;
  for (const Ref<Letter>& letter : segment->GetAllBelow<Letter>(Include::Everything))
    data.Fail(
        Log::Join("\"", letter->object().path(), "\" belongs here: no child ever comes back"));
}

// What stands in no segment yet may name any.
bool IsKnown(const std::string& name, const Data& data) {
  if (known_names)
    return std::find(known_names->begin(), known_names->end(), name) != known_names->end();
  Object* reader = data.source().Find(".");
  Ref<WorldTriggers> segment = reader ? reader->GetAbove<WorldTriggers>() : nullptr;
  return !segment || std::any_of(segment->things.begin(), segment->things.end(),
                                 [&name](const SegmentThing& thing) { return thing.name == name; });
}

// {"letters": {"u": 9, "p": [21, 3]}} stands for a thing each, which lies on the floor there or
// begins higher. Where there are two of one letter, the last of its name says which it is:
// "other-u". One that isn't loose has its template's path: "carved/s".
void ReadLetters(std::vector<SegmentThing>& out, const Data& data) {
  if (!data["letters"].IsObject()) return data["letters"].Expect("letters and their places");
  data["letters"].ForEach([&](std::string_view name, const Data& place) {
    if (name.empty()) return place.Fail("expected the name of a letter");
    Json letter = data.json();
    letter.erase("letters");
    bool has_path = name.find('/') != name.npos;  // "carved/s"
    letter["template"] =
        has_path ? std::string(name) : Log::Join("letters/", name.substr(name.size() - 1));
    if (name.size() > 1) letter["name"] = name;
    letter["position"] = place.IsList() ? place.json() : Json{place.json(), kOnFloor};
    Data described(letter, place.source());
    Read(out.emplace_back(), described);
  });
}

}  // namespace

void Read(SegmentThing& out, const Data& data) {
  if (data.IsText()) {
    Read(out.prefab, data);
    return;
  }
  if (!data.IsObject()) return data.Expect("an object");
  Json object = data.json();
  auto take = [&](const char* property, auto& field) {
    if (!data.Has(property)) return;
    Read(field, data[property]);
    object.erase(property);
  };
  take("words", out.words);
  take("reset", out.reset);
  take("beforeTrigger", out.beforeTrigger);
  take("remains", out.remains);
  take("position", out.position);
  take("angle", out.angle);
  if (data.Has("name")) Read(out.name, data["name"]);
  out.prefab = Template::Describe(data, object);
  CheckAnswers(out, data);
}

void Read(std::vector<SegmentThing>& out, const Data& data) {
  if (!data.IsList()) return data.Expect("a list of things");
  std::vector<std::string> names;
  for (int i = 0; i < data.size(); ++i) {
    if (data[i].IsObject() && data[i].Has("name")) names.push_back(data[i]["name"].Text());
    if (data[i].IsObject() && data[i].Has("letters"))
      data[i]["letters"].ForEach(
          [&names](std::string_view name, const Data&) { names.emplace_back(name); });
  }
  auto* outer_names = std::exchange(known_names, &names);
  out.clear();
  std::vector<int> entries;  // of the list, in which each thing stands
  for (int i = 0; i < data.size(); ++i) {
    if (data[i].IsObject() && data[i].Has("letters")) ReadLetters(out, data[i]);
    else Read(out.emplace_back(), data[i]);
    entries.resize(out.size(), i);
  }
  known_names = outer_names;
  CheckNames(out, entries, data);
  CheckWords(out, entries, data);
  CheckChildren(data);
}

void Read(ThingRef& out, const Data& data) {
  Read(out.name_, data);
  if (!IsKnown(out.name_, data))
    data.Fail("no thing of this segment is called \"" + out.name_ + "\"");
}

Ref<Object> ThingRef::In(const Component& asker) const {
  Ref<WorldTriggers> segment = asker.object().GetAbove<WorldTriggers>();
  if (!*this) return nullptr;
  return segment ? segment->Find(name_) : FindNamed(name_);
}
