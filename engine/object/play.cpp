/*
 * Runs the life of objects and components, from their entry into the scene to their deletion, on
 * one shared State. Enter and Update lead to Activate, which calls Create and Enabled and leaves
 * the components pending; the next phase starts those and puts them on the sorted lists of their
 * hooks, and Run walks such a list. Leaving only marks list entries as stale, and Destroy only
 * marks its target and queues it. Bury then makes the last calls, sweeps the lists and frees the
 * memory, so what was destroyed in a phase can be read until then.
 */
#include "engine/object/play.h"

#include <algorithm>
#include <unordered_map>

#include "engine/log.h"
#include "engine/time/time.h"

namespace {

constexpr int kLastRounds = 3;

// One phase's components in the order in which they run. An entry whose component has left, or has
// left and come back further down, is skipped until the next sweep.
struct Entry {
  Component* component;
  uint64_t activation;
};
struct Phase {
  Hook hook;
  bool late;
  std::vector<Entry> entries;
};
// Indexes into State::phases, whose initialiser has to keep this order.
enum { kSteps, kFrames, kLates, kGuis, kPhases };

struct Timed {
  double due;
  Ref<Object> object;
  Ref<Component> component;  // only this one, when there is no object
};

struct State {
  std::vector<Object*> roots;
  std::unordered_map<std::string, std::vector<Object*>> tags;
  Phase phases[kPhases] = {
      {kStep, false, {}}, {kFrame, false, {}}, {kLate, true, {}}, {kGui, false, {}}};
  std::vector<Ref<Component>> pending, starting;
  std::vector<Ref<Component>> doubtful;  // pending below what is destroyed, but may be let go yet
  std::vector<Ref<Object>> doomed;
  std::vector<Ref<Component>> doomed_components;
  std::vector<Timed> timed;
  // Goes up by one for each Join and never back, so the first activation is 1 and no two share a
  // number.
  uint64_t activations = 0;
  bool sweep = false;
};
State& state() {
  static State* state = new State;
  return *state;
}

template <class F>
void Walk(Object& object, F&& visit) {
  visit(object);
  for (size_t i = 0; i < object.children().size(); ++i) Walk(*object.children()[i], visit);
}

}  // namespace

const std::vector<Object*>& Play::roots() { return state().roots; }
const std::vector<Object*>& object_search::Roots() { return state().roots; }

const std::vector<Object*>& Play::tagged(std::string_view tag) {
  static const std::vector<Object*> none;
  auto found = state().tags.find(std::string(tag));
  return found == state().tags.end() ? none : found->second;
}

void Play::Retag(Object& object, std::string tag) {
  if (!object.tag_.empty()) std::erase(state().tags[object.tag_], &object);
  object.tag_ = std::move(tag);
  if (!object.tag_.empty()) state().tags[object.tag_].push_back(&object);
}

// ---- entering ------------------------------------------------------------------------------

Object& Play::Make(std::string name, Object* parent, std::shared_ptr<const std::string> file) {
  Object* object = new Object;
  object->name_ = std::move(name);
  object->file_ = std::move(file);
  // The object isn't active yet, so Add calls no hook. Being added here makes the transform the
  // first component.
  object->transform_ = &object->Add<Transform>();
  object->parent_ = parent;
  if (parent) parent->children_.push_back(object);
  return *object;
}

void Play::Enter(const std::vector<Object*>& roots) {
  std::vector<Object*> active;
  for (Object* root : roots) {
    root->entered_ = true;
    ++arrangement_;
    if (!root->parent_) state().roots.push_back(root);
    if (root->own_flag_ && (!root->parent_ || root->parent_->active_)) active.push_back(root);
  }
  Activate(active);
}

void Play::Update(Object& object) {
  // A root has no parent to ask, so entered_ stands in: until Enter or SetParent sets it, a root
  // stays inactive whatever its own flag says.
  bool above = object.parent_ ? object.parent_->active_ : object.entered_;
  bool active = above && object.own_flag_;
  if (active == object.active_) return;
  Object* tree = &object;
  if (active) Activate({&tree, 1});
  else Deactivate(object);
}

namespace {

// A list that keeps its memory for the next one: clips switch things on and off all the time. What
// that sets off may need another one meanwhile.
class Affected {
 public:
  Affected() {
    if (spare_.empty()) return;
    components = std::move(spare_.back());
    spare_.pop_back();
  }
  ~Affected() {
    // Clearing keeps the memory, and a later Affected takes it over. A hook that activates
    // something else meanwhile finds this list still in use and gets another.
    components.clear();
    spare_.push_back(std::move(components));
  }

  std::vector<Component*> components;

 private:
  static inline std::vector<std::vector<Component*>> spare_;
};

}  // namespace

// Works in three passes: all flags are raised and all components gathered, then they are created,
// then the enabled ones join. So a Create already sees the whole tree active, and an Enabled comes
// after the Create of its neighbours.
void Play::Activate(std::span<Object* const> trees) {
  Affected affected;
  std::vector<Component*>& joining = affected.components;
  auto raise = [&joining](auto& self, Object& o) -> void {
    o.active_ = true;
    joining.insert(joining.end(), o.components_.begin(), o.components_.end());
    for (Object* child : o.children_)
      if (child->own_flag_) self(self, *child);
  };
  for (Object* tree : trees) raise(raise, *tree);
  auto before = [](const Component* a, const Component* b) {
    return a->type_->order < b->type_->order;
  };
  // The sort has to be stable, so that equal orders keep parents before children. With orders 0, 0
  // and -1 from the top down, the last is created first and the other two keep their sequence.
  if (!std::ranges::is_sorted(joining, before)) std::ranges::stable_sort(joining, before);
  for (Component* component : joining) Create(*component);
  for (Component* component : joining)
    if (component->enabled_) Join(*component);
}

void Play::Create(Component& component) {
  // Tested for each component anew, because an earlier hook of the same Activate may have switched
  // the object off or destroyed it.
  if (component.created_ || component.dying_ || !component.object_->active_ ||
      component.object_->dying())
    return;
  component.created_ = true;
  Begin(component, "Create", &Component::Create);
}

// Where that fails, something is missing without which it would only do harm: it goes, and whoever
// needs it misses it from now on.
void Play::Begin(Component& component, const char* call, void (Component::*begin)()) {
  // Guarded swallows what the call throws; only this flag tells that it came to its end.
  bool begun = false;
  Guarded(component, call, [&] {
    (component.*begin)();
    begun = true;
  });
  if (begun) return;
  Log::Error(component.object_->path(), " has to do without its ", component.type_->name);
  component.StopRoutines();
  // From here on searches and older references miss the component, but its memory stays until
  // Bury, since the callers still hold it. Destroy comes after this, so that the reference it
  // queues isn't ended as well.
  component.EndReferences();
  std::erase(component.object_->components_, &component);
  Destroy(&component);
}

void Play::Join(Component& component) {
  if (component.playing_ || !component.created_ || component.dying_ ||
      !component.object_->active_ || component.object_->dying())
    return;
  component.playing_ = true;
  component.activation_ = ++state().activations;
  Guarded(component, "Enabled", [&] { component.Enabled(); });
  if (component.playing_) state().pending.push_back(&component);
}

// A Start may enable others, which land in pending: they get their own Start in another round,
// still before the phase runs.
void Play::StartPending() {
  State& s = state();
  while (!s.pending.empty()) {
    s.starting.swap(s.pending);
    // The comparison below dereferences, so ended references have to go first.
    std::erase_if(s.starting, [](const auto& component) { return !component; });
    auto before = [](const auto& a, const auto& b) { return a->type_->order < b->type_->order; };
    if (!std::ranges::is_sorted(s.starting, before)) std::ranges::stable_sort(s.starting, before);
    for (size_t i = 0; i < s.starting.size(); ++i) {
      Component* component = s.starting[i].get();
      if (!component || !component->playing_) continue;
      if (component->dying()) {
        // It can't start now, but SetParent may still let it go. It is kept apart, since back in
        // pending it would make this loop run for ever.
        s.doubtful.push_back(component);
        continue;
      }
      if (!component->started_) {
        component->started_ = true;
        Begin(*component, "Start", &Component::Start);
      }
      if (component->playing_) List(*component);
    }
    s.starting.clear();
  }
  s.pending.swap(s.doubtful);
}

void Play::List(Component& component) {
  if (component.listed_) return;
  component.listed_ = true;
  for (Phase& phase : state().phases) {
    if (!(component.type_->hooks & phase.hook)) continue;
    auto order = [&phase](const Component& c) {
      return phase.late ? c.type_->late_order : c.type_->order;
    };
    // The list is sorted by order, then by activation. Among entries with order and activation (0,
    // 3), (0, 7) and (5, 2), a new (0, 5) goes between the first two.
    Entry entry{&component, component.activation_};
    auto at = std::upper_bound(phase.entries.begin(), phase.entries.end(), entry,
                               [&](const Entry& a, const Entry& b) {
                                 int x = order(*a.component), y = order(*b.component);
                                 return x != y ? x < y : a.activation < b.activation;
                               });
    phase.entries.insert(at, entry);
  }
}

// ---- the phases ----------------------------------------------------------------------------

void Play::Run(int which, const char* call, void (*step)(Component&)) {
  StartPending();
  if (state().sweep) Sweep();
  const std::vector<Entry>& entries = state().phases[which].entries;
  for (size_t i = 0; i < entries.size(); ++i) {
    Component& component = *entries[i].component;
    // A component that left and came back has a newer number: an entry from activation 4 doesn't
    // match a component that is now at 9, so it can't run twice in a phase.
    if (!component.listed_ || component.activation_ != entries[i].activation) continue;
    if (component.dying_) continue;
    if (!state().doomed.empty() && component.object_->dying()) continue;
    Guarded(component, call, [&] { step(component); });
  }
}

void Play::Step() {
  Run(kSteps, "Step", [](Component& c) { c.Step(); });
}
void Play::Frame() {
  Run(kFrames, "Frame", [](Component& c) { c.Frame(); });
}
void Play::Late() {
  Run(kLates, "Late", [](Component& c) { c.Late(); });
}
void Play::DrawGui(void (*draw)(Component&)) { Run(kGuis, "DrawGui", draw); }

void Play::Tell(Hook hook, const char* call, void (*tell)(Component&)) {
  // This is a copy, because a call may add or move roots.
  std::vector<Object*> roots = state().roots;
  for (Object* root : roots) Walk(*root, [&](Object& object) { object.Tell(hook, call, tell); });
}

// ---- leaving -------------------------------------------------------------------------------

void Play::Deactivate(Object& object) {
  Affected affected;
  std::vector<Component*>& leaving = affected.components;
  auto lower = [&leaving](auto& self, Object& o) -> void {
    // Below an inactive object nothing is active, so the branch ends here.
    if (!o.active_) return;
    o.active_ = false;
    leaving.insert(leaving.end(), o.components_.begin(), o.components_.end());
    for (Object* child : o.children_) self(self, *child);
  };
  lower(lower, object);
  for (Component* component : leaving) {
    // An earlier one's last call may have let this one go: it plays on.
    if (component->object_->active_ && !component->object_->dying()) continue;
    // This stands outside Leave, which returns at once for a component that isn't playing, though
    // that may still have routines.
    component->StopRoutines();
    Leave(*component);
  }
}

void Play::Leave(Component& component) {
  if (!component.playing_) return;
  // Cleared before the call, so that a Disabled that leads back here isn't called again. The list
  // entry is only marked as stale, because Run may be walking that list right now.
  component.playing_ = false;
  if (component.listed_) {
    component.listed_ = false;
    state().sweep = true;
  }
  Guarded(component, "Disabled", [&] { component.Disabled(); });
}

void Play::Sweep() {
  state().sweep = false;
  for (Phase& phase : state().phases)
    std::erase_if(phase.entries, [](const Entry& entry) {
      return !entry.component->listed_ || entry.component->activation_ != entry.activation;
    });
}

void Destroy(Ref<Object> object) {
  if (!object || object->dying_) return;
  object->dying_ = true;
  state().doomed.push_back(object);
}
void Destroy(Ref<Component> component) {
  if (!component || component->dying_) return;
  if (component->type_ == &TypeOf<Transform>())
    return Log::Error(component->object_->path(), " can't be without its transform");
  component->dying_ = true;
  state().doomed_components.push_back(component);
}
void Destroy(Ref<Object> object, float seconds) {
  if (object && AreNumbers("the time to a destruction", {seconds}))
    state().timed.push_back({Time::now() + seconds, object, nullptr});
}
void Destroy(Ref<Component> component, float seconds) {
  if (component && AreNumbers("the time to a destruction", {seconds}))
    state().timed.push_back({Time::now() + seconds, nullptr, component});
}

void Play::Bury() {
  State& s = state();
  std::erase_if(s.timed, [](const Timed& timed) {
    if (timed.due > Time::now()) return false;
    // Where the target is gone by now, both references are empty and Destroy ignores them.
    if (timed.object) Destroy(timed.object);
    else Destroy(timed.component);
    return true;
  });
  // Last calls may destroy others.
  while (!s.doomed.empty() || !s.doomed_components.empty()) {
    BuryComponents();
    BuryObjects();
  }
}

void Play::BuryComponents() {
  std::vector<Ref<Component>> doomed;
  // Taken out first: what the last calls destroy lands in the state's own list and waits for the
  // next round of Bury.
  doomed.swap(state().doomed_components);
  std::erase_if(doomed, [](const auto& component) { return !component; });
  for (const Ref<Component>& component : doomed) {
    component->StopRoutines();
    Leave(*component);
    TellEnd(*component);
  }
  // Sweep reads the components, so it comes before the first delete.
  Sweep();
  for (const Ref<Component>& component : doomed) {
    std::erase(component->object_->components_, component.get());
    delete component.get();
  }
}

// All of them can be read while their last calls run; then every reference to them ends at once.
void Play::BuryObjects() {
  std::vector<Ref<Object>> doomed;
  doomed.swap(state().doomed);
  // If a child is doomed before its parent, both get in here. Freeing the parent frees the child,
  // so the child has to be taken out again or it would be deleted twice.
  std::vector<Object*> ended;
  for (const Ref<Object>& object : doomed) {
    if (!object || object->ended_) continue;  // gone with its parent
    Deactivate(*object);
    TellEnd(*object);
    ended.push_back(object.get());
  }
  // One may have ended before its parent did, and goes with that now.
  std::erase_if(ended, [](Object* object) { return object->parent_ && object->parent_->ended_; });
  Sweep();
  Free(ended);
}

// Until its own turn comes, anything below can still be let go by those above.
void Play::TellEnd(Object& object) {
  // From now on SetParent neither moves this object nor hangs anything on it.
  object.ended_ = true;
  for (size_t i = 0; i < object.components_.size(); ++i) TellEnd(*object.components_[i]);
  // This is a copy, since a Destroyed may move children away; those have another parent_ when
  // their turn comes and are spared.
  std::vector<Object*> children = object.children_;
  for (Object* child : children)
    if (child->parent_ == &object && !child->ended_) TellEnd(*child);
}

void Play::TellEnd(Component& component) {
  // A component that was never created gets no Destroyed; clearing the flag keeps it from getting
  // a second one.
  if (!component.created_) return;
  component.created_ = false;
  Guarded(component, "Destroyed", [&] { component.Destroyed(); });
}

void Play::Free(const std::vector<Object*>& trees) {
  bool tagged = false;
  for (Object* tree : trees)
    Walk(*tree, [&tagged](Object& object) {
      for (Component* component : object.components_) {
        component->StopRoutines();
        component->EndReferences();
      }
      object.EndReferences();
      // TellEnd has already set it, but not for what comes from Discard, and the clearing of the
      // lists below goes by it.
      object.ended_ = true;
      tagged |= !object.tag_.empty();
    });
  auto ended = [](const Object* object) { return object->ended_; };
  if (tagged)
    for (auto& [tag, objects] : state().tags) std::erase_if(objects, ended);
  const std::vector<Object*>* cleared = nullptr;  // those beside each other go in one sweep
  for (Object* tree : trees) {
    std::vector<Object*>& siblings = tree->parent_ ? tree->parent_->children_ : state().roots;
    // For a hundred trees side by side under one parent the list is cleared once, as that takes
    // out all of them together.
    if (&siblings != cleared) std::erase_if(siblings, ended);
    cleared = &siblings;
  }
  ++arrangement_;
  for (Object* tree : trees) delete tree;
}

void Play::Discard(Object& root) { Free({&root}); }

void Play::Unlink(Object& object) {
  ++arrangement_;
  // After this the object is in no list; the caller has to put it into one.
  std::erase(object.parent_ ? object.parent_->children_ : state().roots, &object);
  object.parent_ = nullptr;
}

void Play::PutAtRoot(Object& object) { state().roots.push_back(&object); }

void Play::LeaveScene() {
  // What is made by last calls has to go as well, but could go on like that for ever.
  for (int round = 0; round < kLastRounds; ++round) {
    for (Object* root : state().roots)
      if (!root->kept_) Destroy(root);
    Bury();
  }
}

void Play::End() {
  LeaveScene();
  // LeaveScene passes over kept roots, but once they are doomed its first Bury takes them too, and
  // its later rounds take what their last calls have made.
  const std::vector<Object*> kept = roots();
  for (Object* object : kept) Destroy(object);
  LeaveScene();
}
