// How a description line becomes a Type. Included by component.h, which has the hooks.
#pragma once
#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include "engine/math.h"
#include "engine/object/routine.h"
#include "engine/object/type.h"
#include "engine/resources/data.h"

namespace describe {

namespace bd = boost::describe;

template <class T>
constexpr ValueKind KindOfValue() {
  using U = std::remove_cvref_t<T>;
  if constexpr (std::is_same_v<U, bool>) return ValueKind::Bool;
  else if constexpr (std::is_same_v<U, int>) return ValueKind::Int;
  else if constexpr (std::is_same_v<U, float>) return ValueKind::Float;
  else if constexpr (std::is_same_v<U, std::string>) return ValueKind::Text;
  else static_assert(sizeof(U) == 0, "a method called by name takes bool, int, float or text");
}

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

template <class F>
void ReadInto(void* field, const Data& data) {
  if constexpr (requires(F & value) { Read(value, data); }) Read(*static_cast<F*>(field), data);
  else static_assert(sizeof(F) == 0, "a described field needs a type that Read(field, data) knows");
}
template <class F>
std::shared_ptr<void> MakeValue() {
  return std::shared_ptr<void>(new F{});
}
template <class F>
void Assign(void* to, const void* from) {
  *static_cast<F*>(to) = *static_cast<const F*>(from);
}
template <class C, class D>
void* FieldAt(Component& component) {
  return &(static_cast<C&>(component).*D::pointer);
}

void RunRoutine(Component& component, Routine routine);

template <class C, class D, class R, class B, class... A>
Method DescribeMethod(R (B::*)(A...)) {
  static constexpr ValueKind kinds[] = {KindOfValue<A>()..., ValueKind::None};
  return {D::name, sizeof...(A), kinds, [](Component& component, const Value* values) {
            [&]<size_t... I>(std::index_sequence<I...>) {
              auto& self = static_cast<C&>(component);
              if constexpr (std::is_same_v<R, Routine>)
                RunRoutine(component,
                           (self.*D::pointer)(std::get<std::remove_cvref_t<A>>(values[I])...));
              else (self.*D::pointer)(std::get<std::remove_cvref_t<A>>(values[I])...);
            }
            (std::index_sequence_for<A...>{});
          }};
}

template <class C, class D, class R, class B, class... A>
Method DescribeMethod(R (B::*)(A...) const) {
  return DescribeMethod<C, D>(static_cast<R (B::*)(A...)>(nullptr));
}

template <class C, class D>
void AddMember(Type& type, D) {
  if constexpr (std::is_member_function_pointer_v<decltype(D::pointer)>) {
    type.methods.push_back(DescribeMethod<C, D>(D::pointer));
  } else {
    using F = std::remove_reference_t<decltype(std::declval<C&>().*D::pointer)>;
    type.fields.push_back(
        {D::name, KindOfField<F>(), &FieldAt<C, D>, &ReadInto<F>, &MakeValue<F>, &Assign<F>});
  }
}
template <class C, template <class...> class L, class... D>
void AddMembers(Type& type, L<D...>) {
  (AddMember<C>(type, D{}), ...);
}
template <template <class...> class L, class... B>
void LinkBase(Type& type, L<B...>) {
  ((std::is_base_of_v<Component, typename B::type> ? void(type.base = &TypeOf<typename B::type>())
                                                   : void()),
   ...);
}

std::string ClassName(const std::type_info& type);

template <class C>
void Describe() {
  static_assert(bd::has_describe_members<C>::value, "this class lacks its description line");
  Type& type = TypeOf<C>();
  type.name = ClassName(typeid(C));
  type.info = &typeid(C);
  LinkBase(type, bd::describe_bases<C, bd::mod_any_access>{});
  AddMembers<C>(type, bd::describe_members<C, bd::mod_any_access>{});
  AddMembers<C>(type, bd::describe_members<C, bd::mod_any_access | bd::mod_function>{});
  if constexpr (!std::is_abstract_v<C>) type.make = []() -> Component* { return new C; };
  type.order = C::kOrder;
  type.late_order = C::kLateOrder;
  type.clip_events.assign(C::kClipEvents.begin(), C::kClipEvents.end());
  auto hook = [&type](auto member, auto none, unsigned bit) {
    if (!std::is_same_v<decltype(member), decltype(none)>) type.hooks |= bit;
  };
  hook(&C::Step, &Component::Step, kStep);
  hook(&C::Frame, &Component::Frame, kFrame);
  hook(&C::Late, &Component::Late, kLate);
  hook(&C::DrawGui, &Component::DrawGui, kGui);
  hook(&C::Moved, &Component::Moved, kMoved);
  hook(&C::TriggerEnter, &Component::TriggerEnter, kTriggerEnter);
  hook(&C::TriggerStay, &Component::TriggerStay, kTriggerStay);
  hook(&C::TriggerExit, &Component::TriggerExit, kTriggerExit);
  hook(&C::ContactBegin, &Component::ContactBegin, kContactBegin);
  hook(&C::ContactEnd, &Component::ContactEnd, kContactEnd);
  hook(&C::PointerDown, &Component::PointerDown, kPointer);
  hook(&C::PointerUp, &Component::PointerUp, kPointer);
  hook(&C::Paused, &Component::Paused, kPaused);
  hook(&C::Quit, &Component::Quit, kQuit);
  hook(&C::Rearranged, &Component::Rearranged, kRearranged);
  Type::Register(type);
}

template <class... C>
struct Registration {
  Registration() { (Describe<C>(), ...); }
};

}  // namespace describe

// Puts component classes on the engine's list; one line in the source file that holds them.
#define COMPONENTS(...) \
  static const describe::Registration<__VA_ARGS__> components_of_this_file {}
