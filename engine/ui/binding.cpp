/*
 * Finds methods by name among a target's components, both to call them and to check them while
 * loading. Call and Read choose in the same way between the binding's own value, the finger's
 * number and no argument at all.
 */
#include "engine/ui/binding.h"

#include <algorithm>

#include "engine/log.h"

namespace {

bool Answers(const Object& target, const std::string& method, const Value* value, int count) {
  const auto& components = target.components();
  return std::any_of(components.begin(), components.end(), [&](const Component* component) {
    return component->type().FindMethod(method, value, count);
  });
}

}  // namespace

// Without a value of its own, a method that takes nothing is preferred; the finger's number goes
// out only if no component has such a one.
void Binding::Call(int finger) const {
  const Value argument = value.index() ? value : Value(finger);
  bool alone = !value.index() && Answers(*target, method, nullptr, 0);
  target->Answered(method, target->SendValues(method, &argument, alone ? 0 : 1));
}

void Read(Binding& out, const Data& data) {
  // The template argument picks the general reader; without it this function would call itself.
  Read<Binding>(out, data);
  if (!out.target || !data.source().sound()) return;
  // The 0 stands for the finger's number, which Call hands over as an int too.
  const Value argument = out.value.index() ? out.value : Value(0);
  if (!Answers(*out.target, out.method, &argument, 1) &&
      (out.value.index() || !Answers(*out.target, out.method, nullptr, 0)))
    data.Fail(Log::Join("nothing on \"", out.target->path(), "\" has a method ", out.method,
                        out.value.index() ? " that takes this value" : ""));
}
