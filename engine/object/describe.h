// How a description line becomes a Type. Included by component.h, which has the hooks.
#pragma once
#include <boost/describe.hpp>
#include <boost/mp11.hpp>
#include <boost/preprocessor/cat.hpp>

#include "engine/math.h"
#include "engine/object/routine.h"
#include "engine/object/type.h"
#include "engine/resources/data.h"

namespace describe {

namespace bd = boost::describe;

std::string ClassName(const std::type_info& type);

// Const and reference are taken off first, so a parameter of type const std::string& counts as
// Text. The last assert depends on U, so it fires only when a method with some other parameter
// type is described.
template <class T>
constexpr ValueKind KindOfValue() {
  using U = std::remove_cvref_t<T>;
  if constexpr (std::is_same_v<U, bool>) return ValueKind::Bool;
  else if constexpr (std::is_same_v<U, int>) return ValueKind::Int;
  else if constexpr (std::is_same_v<U, float>) return ValueKind::Float;
  else if constexpr (std::is_same_v<U, std::string>) return ValueKind::Text;
  else static_assert(sizeof(U) == 0, "a method called by name takes bool, int, float or text");
}

// Compares the exact type. In contrast to KindOfValue an unknown one is no error: it becomes
// Other, and ReadInto still demands a Read for it.
template <class T>
constexpr FieldKind KindOfField() {
  if constexpr (std::is_same_v<T, bool>) return FieldKind::Bool;
  else if constexpr (std::is_same_v<T, int>) return FieldKind::Int;
  else if constexpr (std::is_same_v<T, float>) return FieldKind::Float;
  else if constexpr (std::is_same_v<T, vec2>) return FieldKind::Vec2;
  else if constexpr (std::is_same_v<T, vec3>) return FieldKind::Vec3;
  else if constexpr (std::is_same_v<T, Color>) return FieldKind::Color;
  else return FieldKind::Other;
}

// Gives the Read of every field type the same void* signature, so that a table can hold it as a
// plain function pointer. The pointer has to lead to an F.
template <class F>
void ReadInto(void* field, const Data& data) {
  if constexpr (requires(F & value) { Read(value, data); }) Read(*static_cast<F*>(field), data);
  else static_assert(sizeof(F) == 0, "a described field needs a type that Read(field, data) knows");
}
template <class F>
void* New() {
  return new F{};
}
template <class F>
void Delete(void* value) {
  delete static_cast<F*>(value);
}
template <class F>
void Assign(void* to, const void* from) {
  *static_cast<F*>(to) = *static_cast<const F*>(from);
}
// The cast is unchecked: the component has to be a C or derived from it. The member pointer is
// part of the type D, so each field gets its own function.
template <class C, class D>
void* FieldAt(Component& component) {
  return &(static_cast<C&>(component).*D::pointer);
}

template <class C, class D>
constexpr Field DescribeField() {
  using F = std::remove_reference_t<decltype(std::declval<C&>().*D::pointer)>;
  return {D::name, KindOfField<F>(), &FieldAt<C, D>, &ReadInto<F>, &New<F>, &Delete<F>, &Assign<F>};
}

void RunRoutine(Component& component, Routine routine);

// The closing None keeps the array from being empty for a method without parameters. One that
// takes (int, const std::string&) gets {Int, Text, None}, while its count stays 2.
template <class... A>
constexpr ValueKind kKinds[] = {KindOfValue<A>()..., ValueKind::None};

template <class C, class D, class R, class B, class... A>
constexpr Method DescribeMethod(R (B::*)(A...)) {
  static_assert(sizeof...(A) <= Method::kMost);
  // The lambda captures nothing, so it becomes a plain function pointer. std::get_if yields null
  // for a value of another kind and is dereferenced at once: the caller has to compare count and
  // kinds with this entry first.
  return {D::name, sizeof...(A), kKinds<A...>, [](Component& component, const Value* values) {
            [&]<size_t... I>(std::index_sequence<I...>) {
              auto& self = static_cast<C&>(component);
              // A routine is handed on together with its component; any other result is dropped.
              if constexpr (std::is_same_v<R, Routine>)
                RunRoutine(component,
                           (self.*D::pointer)(*std::get_if<std::remove_cvref_t<A>>(&values[I])...));
              else (self.*D::pointer)(*std::get_if<std::remove_cvref_t<A>>(&values[I])...);
            }
            (std::index_sequence_for<A...>{});
          }};
}
template <class C, class D, class R, class B, class... A>
constexpr Method DescribeMethod(R (B::*)(A...) const) {
  return DescribeMethod<C, D>(static_cast<R (B::*)(A...)>(nullptr));
}

// What a class describes, as tables that are there before the program runs.
template <class C, template <class...> class L, class... D>
constexpr std::array<Field, sizeof...(D)> FieldsOf(L<D...>) {
  return {DescribeField<C, D>()...};
}
template <class C, template <class...> class L, class... D>
constexpr std::array<Method, sizeof...(D)> MethodsOf(L<D...>) {
  return {DescribeMethod<C, D>(D::pointer)...};
}
// Without mod_inherited only the members of C itself are listed; those of its base are in the
// base's own Type, which LinkBase ties to this one.
template <class C>
constexpr auto kFields = FieldsOf<C>(bd::describe_members<C, bd::mod_any_access>{});
template <class C>
constexpr auto kMethods =
    MethodsOf<C>(bd::describe_members<C, bd::mod_any_access | bd::mod_function>{});

// Bases that aren't components, such as interfaces, are passed over.
template <template <class...> class L, class... B>
void LinkBase(Type& type, L<B...>) {
  ((std::is_base_of_v<Component, typename B::type> ? void(type.base = &TypeOf<typename B::type>())
                                                   : void()),
   ...);
}

// A hook that a class doesn't override is still a member of Component.
template <class Own, class Inherited>
constexpr unsigned Overrides(Own, Inherited, Hook hook) {
  // The type of &C::Step names the class that declares Step. If C inherits it from a Hero that
  // overrides it, the type is void (Hero::*)(), which still differs from Component's, so the bit
  // is set.
  return std::is_same_v<Own, Inherited> ? 0 : hook;
}
// Create, Enabled, Start, Disabled and Destroyed have no bit, because Play calls them without
// asking for one. The two pointer hooks share theirs.
template <class C>
constexpr unsigned HooksOf() {
  return Overrides(&C::Step, &Component::Step, kStep) |
         Overrides(&C::Frame, &Component::Frame, kFrame) |
         Overrides(&C::Late, &Component::Late, kLate) |
         Overrides(&C::DrawGui, &Component::DrawGui, kGui) |
         Overrides(&C::Moved, &Component::Moved, kMoved) |
         Overrides(&C::TriggerEnter, &Component::TriggerEnter, kTriggerEnter) |
         Overrides(&C::TriggerStay, &Component::TriggerStay, kTriggerStay) |
         Overrides(&C::TriggerExit, &Component::TriggerExit, kTriggerExit) |
         Overrides(&C::ContactBegin, &Component::ContactBegin, kContactBegin) |
         Overrides(&C::ContactEnd, &Component::ContactEnd, kContactEnd) |
         Overrides(&C::PointerDown, &Component::PointerDown, kPointer) |
         Overrides(&C::PointerUp, &Component::PointerUp, kPointer) |
         Overrides(&C::Paused, &Component::Paused, kPaused) |
         Overrides(&C::Quit, &Component::Quit, kQuit) |
         Overrides(&C::Rearranged, &Component::Rearranged, kRearranged);
}

template <class C>
void Describe() {
  static_assert(bd::has_describe_members<C>::value, "this class lacks its description line");
  Type& type = TypeOf<C>();
  type.info = &typeid(C);
  LinkBase(type, bd::describe_bases<C, bd::mod_any_access>{});
  type.SetTables(kFields<C>.data(), kFields<C>.size(), kMethods<C>.data(), kMethods<C>.size());
  // An abstract class gets no make here, and Object::Add refuses a type without one.
  if constexpr (!std::is_abstract_v<C>) type.make = []() -> Component* { return new C; };
  constexpr unsigned hooks = HooksOf<C>();
  type.hooks = hooks;
  type.order = C::kOrder;
  type.late_order = C::kLateOrder;
  if constexpr (!C::kClipEvents.empty()) type.clip_events = C::kClipEvents;
  Type::Register(type);
}

// The constructor runs while static objects are set up, and their order across source files is
// open. A base may be described after its derived class, because LinkBase takes only the address
// of the base's Type.
template <class... C>
struct Registration {
  Registration() { (Describe<C>(), ...); }
};

}  // namespace describe

// Puts component classes on the engine's list; one line in the source file that holds them.
#define COMPONENTS(...) \
  static const describe::Registration<__VA_ARGS__> BOOST_PP_CAT(components_, __COUNTER__) {}
