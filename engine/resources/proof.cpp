/*
 * Walks through the objects of a scene, lets each component check what it needs, and logs what
 * isn't met. Read goes over the roots and Ask over the tree below one, parents before children.
 * Ask sets asked_ before each Check, and the Expect methods and Mention take the object and type
 * they report from it, so they work only from within a Check. The owners of unique names outlive a
 * Read, so one Proof has to read all the scenes that are to be compared.
 */
#include "engine/resources/proof.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/animation/controller.h"
#include "engine/log.h"
#include "engine/object/play.h"
#include "engine/physics/collider.h"
#include "engine/resources/project.h"

namespace {

// What is made of a template in play is called "lift(Clone)"; its file says "lift".
std::string AsWritten(std::string path) {
  constexpr std::string_view kMark = "(Clone)";
  // Each part of a path can carry the mark: "up(Clone)/lift(Clone)" becomes "up/lift".
  for (size_t at; (at = path.find(kMark)) != path.npos;) path.erase(at, kMark.size());
  return path;
}

}  // namespace

bool Proof::Expect(bool so, const char* field, const std::string& expected) {
  if (!so) Tell(asked_->object(), Log::Join(asked_->type().name, ".", field), expected);
  return so;
}

void Proof::Mention(const char* field, const std::string& what) const {
  Log::Note(file_, ": ", AsWritten(asked_->object().path()), ": ", asked_->type().name, ".", field,
            ": ", what);
}

bool Proof::ExpectOnly(const std::string& name, const char* field) {
  // An entry that exists is left as it is, so the first root to ask for a name stays its owner,
  // and whoever comes later gets that owner back.
  const Owner& owner = owners_.emplace(name, Owner{scene_, file_, root_}).first->second;
  if (owner.root == root_ && owner.scene == scene_) return true;
  // A file that is there twice has all of it twice, and that is one fault.
  if (owner.file == file_ && !twice_.insert(Log::Join(scene_, " ", root_)).second) return false;
  // The first clash of a root whose file is there twice still gets here, since its insert
  // succeeds. Further clashes with the same file return false above without a line in the log.
  return Expect(false, field,
                Log::Join("another than ", name, ", which ", owner.file, " has in the scene \"",
                          owner.scene, "\""));
}

void Proof::ExpectParameter(const Ref<Animator>& animator, const std::string& name,
                            const char* field) {
  // Without a controller there is nothing to search, and the lines below would follow a null
  // pointer.
  if (!Expect(animator && animator->controller, field, "an animator that knows \"" + name + "\""))
    return;
  const Controller& controller = *animator->controller;
  std::string known;
  for (const Controller::Parameter& one : controller.parameters) known += " " + one.name;
  Expect(controller.ParameterNamed(name) >= 0, field,
         Log::Join("a parameter of animations/", controller.path(), ", found \"", name,
                   "\"; it has", known.empty() ? " none" : known));
}

void Proof::ExpectState(const Ref<Animator>& animator, const std::string& name, const char* field) {
  if (!Expect(animator && animator->controller, field,
              "an animator with the state \"" + name + "\""))
    return;
  const Controller& controller = *animator->controller;
  std::string known;
  bool found = false;
  for (const Controller::Layer& layer : controller.layers)
    for (const Controller::State& state : layer.states) {
      known += " " + state.name;
      // The search goes on after a match, because the message lists the states of all layers.
      found |= state.name == name;
    }
  Expect(found, field,
         Log::Join("a state of animations/", controller.path(), ", found \"", name, "\"; it has",
                   known));
}

void Proof::ExpectAnswer(const Ref<Object>& whom, const std::string& call, const char* field,
                         const Value* value) {
  std::string expected = "somebody who answers \"" + call + "\"";
  if (!Expect(bool(whom), field, expected)) return;
  const auto& parts = whom->components();
  bool answers = std::any_of(parts.begin(), parts.end(), [&](const Component* part) {
    // One component that answers is enough. The last argument counts the values handed over: 1
    // with a value, 0 when the pointer is null.
    return part->type().FindMethod(call, value, value ? 1 : 0);
  });
  Expect(answers, field, Log::Join(expected, ", which \"", AsWritten(whom->name()), "\" doesn't"));
}

void Proof::Read(const std::string& scene) {
  scene_ = scene;
  // This vector is the walk's own, so a root that a Check adds isn't visited.
  std::vector<Object*> roots = Play::roots();
  for (root_ = 0; root_ < roots.size(); ++root_) {
    const std::string& file = roots[root_]->file();
    // A root without a file of its own is put down to the file of the scene.
    file_ = file.empty() ? "scenes/" + scene + ".json" : file;
    ended_ = false;
    Ask(*roots[root_]);
  }
}

// What every object has to keep to.
void Proof::AskForSense(const Object& object) {
  const Project& project = Project::Get();
  const std::vector<std::string>& tags = project.tags;
  if (!object.tag().empty() && std::find(tags.begin(), tags.end(), object.tag()) == tags.end())
    Tell(object, "tag", "one of the tags in project.json, found \"" + object.tag() + "\"");
  Ref<Collider> zone = object.Get<Collider>();
  // A mask of 0 means that the layer is apart from all 32, itself included, so the trigger could
  // meet nobody.
  if (object.Hears(kTriggerEnter) && zone && zone->trigger && project.collides[object.layer()] == 0)
    Tell(object, "layer",
         Log::Join("a layer that meets others, found \"", project.layers[object.layer()], "\""));
}

void Proof::Tell(const Object& object, std::string_view field, const std::string& expected) const {
  Log::Error(file_, ": ", AsWritten(object.path()), ": ", field, ": expected ", expected);
}

void Proof::Ask(Object& object) {
  AskForSense(object);
  // The size is read anew in each round and the parts are taken by index, because a Check may add
  // some, and that can invalidate iterators.
  for (size_t i = 0; i < object.components().size() && !ended_; ++i) {
    asked_ = object.components()[i];
    Guarded(*asked_, "Check", [this] { asked_->Check(*this); });
  }
  // Once ended_ is set, the loops of the callers stop as well, so the rest of this root is
  // skipped, siblings included. Read clears it for the next root.
  for (size_t i = 0; i < object.children().size() && !ended_; ++i) Ask(*object.children()[i]);
}
