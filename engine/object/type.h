// What the engine knows about a component class: its fields and methods by name, the hooks that it
// overrides, and how to make one.
//
// A class says it in one line, BOOST_DESCRIBE_CLASS(Lift, (Component), (speed, Activate), (), ()),
// and its source file puts it on the list with COMPONENTS(Lift). Scene data, clips, messages
// and buttons all go by that one description.
#pragma once
#include <array>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>
#include <vector>

class Component;
class Data;

// One argument of a call by name.
using Value = std::variant<std::monostate, bool, int, float, std::string>;
enum class ValueKind : char { None, Bool, Int, Float, Text };
void Read(Value& out, const Data& data);

// What a clip can write to a field of this type.
enum class FieldKind : char { Other, Bool, Int, Float, Vec2, Vec3, Color };

struct Field {
  const char* name;
  FieldKind kind;
  void* (*at)(Component&);
  void (*read)(void* field, const Data&);
  void* (*create)();  // a value of this type
  void (*destroy)(void*);
  void (*assign)(void* to, const void* from);

  std::shared_ptr<void> Make() const { return {create(), destroy}; }
};

struct Method {
  static constexpr size_t kMost = 6;  // arguments
  using Arguments = std::array<Value, kMost>;

  const char* name;
  int count;
  const ValueKind* kinds;
  void (*call)(Component&, const Value*);

  // These arguments as it takes them: a whole number may have to become a float.
  Arguments Fit(const Value* values) const;
};

// The calls that the engine makes only to classes that override them.
enum Hook : unsigned {
  kStep = 1 << 0,
  kFrame = 1 << 1,
  kLate = 1 << 2,
  kGui = 1 << 3,
  kMoved = 1 << 4,
  kTriggerEnter = 1 << 5,
  kTriggerStay = 1 << 6,
  kTriggerExit = 1 << 7,
  kContactBegin = 1 << 8,
  kContactEnd = 1 << 9,
  kPointer = 1 << 10,
  kPaused = 1 << 11,
  kQuit = 1 << 12,
  kRearranged = 1 << 13,
};

struct Type {
  std::string_view name;
  const std::type_info* info = nullptr;
  const Type* base = nullptr;
  std::span<const Field> fields;
  std::span<const Method> methods;
  Component* (*make)() = nullptr;
  unsigned hooks = 0;
  int order = 0, late_order = 0;
  std::span<const char* const> clip_events;  // clips must send these, or the component hangs

  bool Is(const Type& other) const {
    for (const Type* t = this; t; t = t->base)
      if (t == &other) return true;
    return false;
  }
  const Field* FindField(std::string_view name) const;
  // The method that takes these arguments; an int serves where a float is asked for.
  const Method* FindMethod(std::string_view name, const Value* values, int count) const;

  // Compilers take long to turn a table into a span, and hundreds of classes have two.
  void SetTables(const Field* fields, size_t field_count, const Method* methods,
                 size_t method_count);

  static const Type* Named(std::string_view name);  // none: no such component
  static std::vector<const Type*> All();
  static void Register(Type& type);
  // Reports classes whose description line names another base than they have, or one that is on no
  // list: what the real one describes would be missing.
  static void CheckBases();
};

template <class T>
Type& TypeOf() {
  static constinit Type type;
  return type;
}
