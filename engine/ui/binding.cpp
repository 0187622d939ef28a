#include "engine/ui/binding.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/log.h"

namespace {

template <class F>
bool AnyOf(const Object& target, F answers) {
  const auto& components = target.components();
  return std::any_of(components.begin(), components.end(),
                     [&](const Component* component) { return answers(component->type()); });
}

void ReadValue(Value& out, const Data& data) {
  const Json& json = data.json();
  if (json.is_boolean()) out = json.get<bool>();
  else if (json.is_number_integer()) out = json.get<int>();
  else if (json.is_number()) out = json.get<float>();
  else if (json.is_string()) out = json.get<std::string>();
  else data.Expect("true, false, a number or a text");
}

}  // namespace

void Binding::Call(const Value& extra) const {
  const Value& argument = value.index() ? value : extra;
  bool alone = !argument.index() || (!value.index() && AnyOf(*target, [&](const Type& type) {
    return type.FindMethod(method, nullptr, 0);
  }));
  target->SendValues(method, &argument, alone ? 0 : 1);
}

void Read(Binding& out, const Data& data) {
  if (!data.IsObject()) return data.Expect("an object with a target and its method");
  data.ForEach([&](std::string_view key, const Data& member) {
    if (key == "target") Read(out.target, member);
    else if (key == "method") Read(out.method, member);
    else if (key == "value") ReadValue(out.value, member);
    else member.Fail("no such field");
  });
  if (!out.target) return data.source().sound() ? data.Fail("lacks a target") : void();
  if (!AnyOf(*out.target, [&](const Type& type) { return type.HasMethod(out.method); }))
    data.Fail(Log::Join("nothing on \"", out.target->path(), "\" has a method ", out.method));
}
