// Scene objects: a name, a tag, a layer, a transform, components and children.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/component.h"
#include "engine/object/transform.h"

enum class Keep { WorldPose, LocalPose };
enum class Include { Active, Everything };

class Object;

// Takes effect in the frame's destruction phase; until then the target can still be read.
void Destroy(Ref<Object> object);
void Destroy(Ref<Component> component);  // but never a transform
void Destroy(Ref<Object> object, float seconds);
void Destroy(Ref<Component> component, float seconds);

class Object : public Referable {
 public:
  const std::string& name() const { return name_; }
  const std::string& tag() const { return tag_; }
  int layer() const { return layer_; }
  // These write this one object, never what hangs below it.
  void SetName(std::string name) { name_ = std::move(name); }
  void SetTag(std::string tag);
  void SetLayer(int layer);

  bool active() const { return active_; }         // it and all its parents
  bool active_self() const { return own_flag_; }  // its own flag
  void SetActive(bool active);
  bool dying() const;  // destroyed in this frame, but still readable

  Transform& transform() const { return *transform_; }

  // ---- tree
  Ref<Object> parent() const { return parent_; }
  void SetParent(Ref<Object> parent, Keep keep = Keep::WorldPose);  // not below itself
  const std::vector<Object*>& children() const { return children_; }
  Ref<Object> Child(int index) const;
  Ref<Object> Child(std::string_view path) const;  // "arm/hand", also inactive ones
  int place() const;                               // among its siblings
  void SetPlace(int place);
  std::string path() const;         // from the root, for messages
  const std::string& file() const;  // that describes it; "" where nothing does

  // ---- components
  template <class T>
  T& Add() {
    return static_cast<T&>(Add(TypeOf<T>()));
  }
  Component& Add(const Type& type);
  const std::vector<Component*>& components() const { return components_; }

  template <class T>
  Ref<T> Get() const;  // the first of that class, a derived one or an interface
  template <class T>
  std::vector<Ref<T>> GetAll() const;
  template <class T>
  Ref<T> GetBelow(Include include = Include::Active) const;  // itself first, then depth first
  template <class T>
  std::vector<Ref<T>> GetAllBelow(Include include = Include::Active) const;
  template <class T>
  Ref<T> GetAbove() const;  // itself first, then its parents

  // Calls a method by name on every component here that has it. When none has, that is an error,
  // unless it was sent to whoever may listen.
  template <class... A>
  bool Send(std::string_view method, A... arguments) {
    return Answered(method, SendToAny(method, std::move(arguments)...));
  }
  template <class... A>
  bool SendToAny(std::string_view method, A... arguments) {
    const Value values[] = {Value(std::move(arguments))..., Value()};
    return SendValues(method, values, sizeof...(A));
  }
  bool SendValues(std::string_view method, const Value* values, int count);
  bool Answered(std::string_view method, bool answered) const;  // reports when it wasn't

  // Whether any component here overrides one of these hooks.
  bool Hears(unsigned hooks) const { return hooks_ & hooks; }
  // Calls `tell(component)` for each playing component that overrides the hook.
  template <class F>
  void Tell(Hook hook, const char* call, F tell) {
    if (!Hears(hook)) return;
    for (size_t i = 0; i < components_.size(); ++i) {
      Component& component = *components_[i];
      if ((component.type().hooks & hook) && component.playing_ && !component.dying_)
        Guarded(component, call, [&] { tell(component); });
    }
  }

  void KeepAcrossScenes();  // with all below it; it then belongs to no scene
  bool kept() const;

 private:
  friend class Play;
  friend class Transform;
  friend void Destroy(Ref<Object>);
  Object() = default;
  ~Object();
  void TellRearranged() const;

  std::string name_, tag_;
  std::shared_ptr<const std::string> file_;  // none: that of its parent
  int layer_ = 0;
  bool own_flag_ = true, active_ = false, dying_ = false, kept_ = false;
  bool entered_ = false;  // of a root: it takes part in the play
  bool ended_ = false;    // it was told of its destruction, and is freed next
  Object* parent_ = nullptr;
  Transform* transform_ = nullptr;
  std::vector<Object*> children_;
  std::vector<Component*> components_;  // the transform is the first
  unsigned hooks_ = 0;                  // of all its components
};

// ---- making and finding -----------------------------------------------------------------------

Ref<Object> MakeObject(std::string name, Ref<Object> parent = nullptr);

// Searches through all scenes see active objects only, and none that is being destroyed.
Ref<Object> FindTagged(std::string_view tag);
std::vector<Ref<Object>> FindAllTagged(std::string_view tag);
Ref<Object> FindNamed(std::string_view name);
template <class T>
Ref<T> Find();
template <class T>
std::vector<Ref<T>> FindAll();

// ---- templates -----------------------------------------------------------------------------

namespace object_search {

template <class T>
Ref<T> RefTo(Component* component) {
  if constexpr (std::is_base_of_v<Component, T>) {
    return As<T>(component);
  } else {
    T* interface = dynamic_cast<T*>(component);
    return interface ? Ref<T>(interface, *component) : Ref<T>();
  }
}
// Visits the object and all below it until `visit` says true.
template <class F>
bool Walk(const Object& object, Include include, F&& visit) {
  if (include == Include::Active && !object.active()) return false;
  if (visit(object)) return true;
  for (size_t i = 0; i < object.children().size(); ++i)
    if (Walk(*object.children()[i], include, visit)) return true;
  return false;
}
const std::vector<Object*>& Roots();

}  // namespace object_search

template <class T>
Ref<T> Object::Get() const {
  for (Component* component : components_)
    if (auto found = object_search::RefTo<T>(component)) return found;
  return nullptr;
}
template <class T>
std::vector<Ref<T>> Object::GetAll() const {
  std::vector<Ref<T>> all;
  for (Component* component : components_)
    if (auto found = object_search::RefTo<T>(component)) all.push_back(found);
  return all;
}
template <class T>
Ref<T> Object::GetBelow(Include include) const {
  Ref<T> found;
  object_search::Walk(*this, include, [&](const Object& o) { return bool(found = o.Get<T>()); });
  return found;
}
template <class T>
std::vector<Ref<T>> Object::GetAllBelow(Include include) const {
  std::vector<Ref<T>> all;
  object_search::Walk(*this, include, [&](const Object& o) {
    for (auto& found : o.GetAll<T>()) all.push_back(found);
    return false;
  });
  return all;
}
template <class T>
Ref<T> Object::GetAbove() const {
  for (const Object* o = this; o; o = o->parent_)
    if (auto found = o->Get<T>()) return found;
  return nullptr;
}
template <class T>
Ref<T> Find() {
  Ref<T> found;
  for (Object* root : object_search::Roots())
    if (object_search::Walk(*root, Include::Active, [&](const Object& o) {
          return !o.dying() && bool(found = o.Get<T>());
        }))
      break;
  return found;
}
template <class T>
std::vector<Ref<T>> FindAll() {
  std::vector<Ref<T>> all;
  for (Object* root : object_search::Roots())
    object_search::Walk(*root, Include::Active, [&](const Object& o) {
      if (!o.dying())
        for (auto& found : o.GetAll<T>()) all.push_back(found);
      return false;
    });
  return all;
}

void Read(Ref<Transform>& out, const Data& data);  // takes a place, too: [x, y]
template <class T>
void Read(Ref<T>& out, const Data& data) {
  out = nullptr;
  Object* target = ReadObject(data);
  if (!target) return;
  if constexpr (std::is_same_v<T, Object>) out = target;
  else if (!(out = target->Get<T>()))
    data.Fail("\"" + target->path() + "\" has no " + describe::ClassName(typeid(T)));
}
