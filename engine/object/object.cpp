/*
 * Moves scene objects about the tree, switches them on and off, adds their components and finds
 * them again. A change first writes the object's own fields and then goes to Play, which keeps the
 * roots and the tag lists and makes the calls that follow: SetActive and SetParent lead to
 * Play::Update, Add to Play::Create and Play::Join. The loops that call into components go by
 * index, because a call may add to the list that they walk.
 */
#include "engine/object/object.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/object/play.h"
#include "engine/physics/layers.h"

// Frees the whole tree below without any last calls and without leaving the parent's list;
// Play::Free does the unlinking and ends the references before it deletes a tree.
Object::~Object() {
  for (Object* child : children_) delete child;
  for (Component* component : components_) delete component;
}

void Object::SetTag(std::string tag) {
  // Retag moves the object to the end of its tag's list, so writing the same tag again must not
  // get there: FindTagged could then answer with another object.
  if (tag != tag_) Play::Retag(*this, std::move(tag));
}

void Object::SetLayer(int layer) {
  if (layer == layer_) return;
  if (!Layers::Exists(layer)) return;
  layer_ = layer;
  TellRearranged();
}

// Object::Tell leaves out components that aren't playing; this calls them too.
void Object::TellRearranged() const {
  if (!Hears(kRearranged)) return;
  for (size_t i = 0; i < components_.size(); ++i)
    if (components_[i]->type().hooks & kRearranged)
      Guarded(*components_[i], "Rearranged", [&] { components_[i]->Rearranged(); });
}

void Object::SetActive(bool active) {
  if (own_flag_ == active) return;
  own_flag_ = active;
  Play::Update(*this);
}

bool Object::dying() const {
  for (const Object* o = this; o; o = o->parent_)
    if (o->dying_) return true;
  return false;
}

// ---- tree ----------------------------------------------------------------------------------

void Object::SetParent(Ref<Object> parent, Keep keep) {
  Object* above = parent.get();
  for (const Object* o = above; o; o = o->parent_)
    if (o == this) return Log::Note(path(), " can't hang below itself");
  if (above == parent_) return;
  if (ended_) return;  // whoever lets go of it now comes too late
  if (above && above->ended_)
    return Log::Note(path(), " can't hang on ", above->path(), ", which is destroyed");
  // Has to be asked before Unlink, as has the world pose: both depend on the old parents.
  bool saved = !dying_ && dying();  // its old parents are being destroyed
  Pose world = transform_->pose();
  Play::Unlink(*this);
  parent_ = above;
  if (above) {
    above->children_.push_back(this);
  } else {
    entered_ = true;
    Play::PutAtRoot(*this);
  }
  if (keep == Keep::WorldPose) transform_->SetPose(world);
  transform_->Touch();
  object_search::Walk(*this, Include::Everything, [](const Object& o) {
    o.TellRearranged();
    return false;
  });
  Play::Update(*this);
  // Update does nothing when the object was active before and still is. Components added while its
  // parents were dying have been turned away by Create and Join, so a second round takes them in;
  // those already playing are skipped.
  Object* self = this;
  if (saved && active_) Play::Activate({&self, 1});  // for what couldn't join the play meanwhile
}

Ref<Object> Object::Child(int index) const {
  return index >= 0 && index < static_cast<int>(children_.size()) ? children_[index] : nullptr;
}

Ref<Object> Object::Child(std::string_view path) const {
  size_t slash = path.find('/');
  std::string_view first = path.substr(0, slash);
  // Names may repeat: for "arm/hand" a first arm without a hand is passed over and the next arm is
  // searched.
  for (Object* child : children_) {
    if (child->name_ != first) continue;
    if (slash == std::string_view::npos) return child;
    if (Ref<Object> found = child->Child(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

int Object::place() const {
  const auto& siblings = parent_ ? parent_->children_ : Play::roots();
  return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Object::SetPlace(int place) {
  if (!parent_) return;
  std::vector<Object*>& siblings = parent_->children_;
  siblings.erase(std::find(siblings.begin(), siblings.end(), this));
  // The object is already out of the list, so of three siblings two are left and a place of 5
  // becomes 2, the end.
  siblings.insert(siblings.begin() + std::clamp<int>(place, 0, siblings.size()), this);
  ++Play::arrangement_;
}

std::string Object::path() const { return parent_ ? parent_->path() + "/" + name_ : name_; }

const std::string& Object::file() const {
  static const std::string none;
  for (const Object* o = this; o; o = o->parent_)
    if (o->file_) return *o->file_;
  return none;
}

bool Object::kept() const {
  for (const Object* o = this; o; o = o->parent_)
    if (o->kept_) return true;
  return false;
}

// Goes to the root first, because LeaveScene looks for the flag on roots only.
void Object::KeepAcrossScenes() {
  SetParent(nullptr);
  kept_ = true;
}

// ---- components ----------------------------------------------------------------------------

Component& Object::Add(const Type& type) {
  if (!type.make)
    throw std::logic_error("COMPONENTS(...) lacks a class that is added to " + path());
  Component* component = type.make();
  component->object_ = this;
  component->type_ = &type;
  components_.push_back(component);
  hooks_ |= type.hooks;
  // On an inactive object these calls wait for Play::Activate. A component whose Create throws is
  // marked as dying but not yet freed, so Join turns it away and the returned reference can still
  // be read.
  if (active_) {
    Play::Create(*component);
    if (component->enabled_) Play::Join(*component);
  }
  return *component;
}

bool Object::SendValues(std::string_view method, const Value* values, int count) {
  // There is no short cut: |= makes the call on every component, also after one has answered.
  bool answered = false;
  for (size_t i = 0; i < components_.size(); ++i)
    answered |= Call(*components_[i], method, values, count);
  return answered;
}

bool Object::Answered(std::string_view method, bool answered) const {
  if (!answered) Log::Error(path(), ": nobody answers ", method);
  return answered;
}

// ---- the scene -----------------------------------------------------------------------------

Ref<Object> MakeObject(std::string name, Ref<Object> parent) {
  Object& object = Play::Make(std::move(name), parent.get());
  Play::Enter({&object});
  return object;
}

Ref<Object> FindTagged(std::string_view tag) {
  for (Object* object : Play::tagged(tag))
    if (object->active() && !object->dying()) return object;
  return nullptr;
}

std::vector<Ref<Object>> FindAllTagged(std::string_view tag) {
  std::vector<Ref<Object>> all;
  for (Object* object : Play::tagged(tag))
    if (object->active() && !object->dying()) all.push_back(object);
  return all;
}

// Goes depth first through the roots in their order and stops at the first match.
Ref<Object> FindNamed(std::string_view name) {
  Ref<Object> found;
  for (Object* root : Play::roots())
    if (object_search::Walk(*root, Include::Active, [&](const Object& object) {
          if (object.name() != name || object.dying()) return false;
          found = const_cast<Object*>(&object);
          return true;
        }))
      break;
  return found;
}
