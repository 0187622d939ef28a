/*
 * Holds the list of component types by name and answers questions about them: which type has a
 * name, and which field or method a type or its bases offer. Register fills the list, and lookups
 * walk from a type up through its base pointers. CheckBases compares those pointers with the
 * inheritance that the compiler recorded, and must run after all types are registered, since it
 * takes a class that isn't on the list for one without a description.
 */
#include "engine/object/type.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <memory>

#include "engine/log.h"
#include "engine/object/component.h"

namespace {

// Made on first use, so types can register during static initialisation in whatever order, and
// never freed, so it outlasts static destructors. std::less<> lets a string_view be looked up
// without making a string.
std::map<std::string, const Type*, std::less<>>& types() {
  static auto* types = new std::map<std::string, const Type*, std::less<>>;
  return *types;
}

// Holds only while ValueKind lists its kinds in the order of Value's alternatives; change both
// together.
ValueKind KindOf(const Value& value) { return static_cast<ValueKind>(value.index()); }

}  // namespace

void Type::SetTables(const Field* all_fields, size_t field_count, const Method* all_methods,
                     size_t method_count) {
  fields = {all_fields, field_count};
  methods = {all_methods, method_count};
}

const Type* Type::Named(std::string_view name) {
  auto found = types().find(name);
  return found == types().end() ? nullptr : found->second;
}

std::vector<const Type*> Type::All() {
  std::vector<const Type*> all;
  for (const auto& [name, type] : types()) all.push_back(type);
  return all;
}

void Type::Register(Type& type) {
  // The name is a view of the map's own key, which stays put as the map grows. Of two classes with
  // one name, the first keeps the entry and the second can't be found by name.
  auto [known, added] = types().emplace(describe::ClassName(*type.info), &type);
  type.name = known->first;
  if (!added) Log::Error("two component classes are called ", type.name);
}

namespace {

// The class that this one derives from first, as the compiler has it.
const std::type_info* BaseOf(const std::type_info* type) {
  // The C++ ABI has one kind of type info for a class with a single plain base and another for
  // several or virtual bases; a class without bases has neither and gives null.
  if (auto* one = dynamic_cast<const abi::__si_class_type_info*>(type)) return one->__base_type;
  auto* many = dynamic_cast<const abi::__vmi_class_type_info*>(type);
  return many ? many->__base_info[0].__base_type : nullptr;
}

}  // namespace

void Type::CheckBases() {
  for (const Type* type : All()) {
    if (!type->base) continue;
    if (!type->base->info) {
      Log::Error("the base of ", type->name, " is missing in COMPONENTS(...)");
      continue;
    }
    const std::type_info* real = BaseOf(type->info);
    // Climbs past bases that aren't on the list, so an undescribed class between a type and its
    // named base is no error. The lambda holds real by reference and so tests the current one on
    // each pass.
    auto described = [&real](const auto& known) { return *known.second->info == *real; };
    while (real && std::none_of(types().begin(), types().end(), described)) real = BaseOf(real);
    if (real && *real != *type->base->info)
      Log::Error("the description line of ", type->name, " names ", type->base->name,
                 ", but its base is ", describe::ClassName(*real));
  }
}

const Field* Type::FindField(std::string_view name) const {
  // The most derived class comes first, so its field hides one of the same name in a base.
  for (const Type* type = this; type; type = type->base)
    for (const Field& field : type->fields)
      if (name == field.name) return &field;
  return nullptr;
}

const Method* Type::FindMethod(std::string_view name, const Value* values, int count) const {
  // An exact match wins even from further up: given an int, Set(int) in a base beats Set(float) in
  // the derived class. Only if there is none does the first one that fits by conversion count.
  const Method* close = nullptr;
  for (const Type* type = this; type; type = type->base)
    for (const Method& method : type->methods) {
      if (method.count != count || name != method.name) continue;
      bool fits = true, exact = true;
      for (int i = 0; i < count; ++i) {
        ValueKind given = KindOf(values[i]);
        if (given == method.kinds[i]) continue;
        exact = false;
        // Int to float is the only conversion; a float never fits an int.
        fits = fits && given == ValueKind::Int && method.kinds[i] == ValueKind::Float;
      }
      if (exact) return &method;
      if (fits && !close) close = &method;
    }
  return close;
}

Method::Arguments Method::Fit(const Value* values) const {
  // Expects a method that FindMethod chose for these values, at least count of them. Places beyond
  // count stay empty.
  Arguments fitted;
  for (int i = 0; i < count; ++i) {
    const int* whole = kinds[i] == ValueKind::Float ? std::get_if<int>(&values[i]) : nullptr;
    fitted[i] = whole ? Value(static_cast<float>(*whole)) : values[i];
  }
  return fitted;
}

namespace describe {

// "Lift" for (anonymous namespace)::Lift* as well.
std::string ClassName(const std::type_info& type) {
  // The demangled name comes from malloc, hence std::free; if demangling fails, the raw name is
  // used.
  std::unique_ptr<char, void (*)(void*)> full(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
  std::string name = full ? full.get() : type.name();
  if (size_t pointer = name.find_last_not_of("* "); pointer != std::string::npos)
    name.resize(pointer + 1);
  if (size_t scope = name.rfind("::"); scope != std::string::npos) name.erase(0, scope + 2);
  return name;
}

void RunRoutine(Component& component, Routine routine) { component.Run(std::move(routine)); }

}  // namespace describe
