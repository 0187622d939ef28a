// Templates: trees of objects that can be made again and again. Scenes are written the same way.
//
//   { "name": "crate", "tag": "crate", "layer": "ground", "position": [0, 2],
//     "Body": {"mass": 2},                           a capital begins the name of a component
//     "BoxCollider": {"size": [1, 1]},
//     "SpriteRenderer": {"sprite": "crate"},
//     "AudioSource": [{"clip": "thud"}, {"clip": "scrape"}],       several of one class
//     "children": [ {"name": "lid", "position": [0, 0.5]} ] }
//
// An object can build on a template and say only what differs. Components are told by their class,
// children by their name; what the template lacks is added:
//
//   { "template": "crate", "name": "heavy crate", "Body": {"mass": 20},
//     "children": [ {"name": "lid", "active": false} ] }
//
// Where nothing differs the template's path will do:  "children": ["crate", "bridge/plank"]
//
// One file can hold many templates that differ in a few fields; this one has "letters/a", ...:
//
//   { "template": "letter",
//     "columns": ["letter_sprite/SpriteRenderer.sprite", "BoxCollider.size"],
//     "rows": { "a": ["letters/a", [1.4, 1.5]], "b": ["letters/b", [1.5, 1.6]] } }
//
// A field that refers to an object or component holds the object's name, or a path such as
// "lift/top": the nearest one is meant, looked for below the object itself, then further out. "."
// is the object itself. One that refers to a transform can hold a place instead, such as [4, 2]: an
// empty child is put there, which moves along. One that takes a template holds its path, or
// describes it on the spot.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/resources/resources.h"

class Template : public Resource {
 public:
  static constexpr const char* kFolder = "templates";
  static std::shared_ptr<Template> Open(const std::string& path);
  // The one that a field describes on the spot. Whoever reads more than the object there hands over
  // what is left of it; faults are reported at the data's place.
  static Loaded<Template> Describe(const Data& data, const Json& object);
  Template();
  ~Template() override;

  const Json& description() const { return *description_; }  // with all that it builds on

 private:
  friend Ref<Object> InstantiateInactive(const Loaded<Template>&, vec3);
  static std::shared_ptr<Template> Make(class Builder&, Json description, const std::string& path);

  std::unique_ptr<Json> description_;
  std::unique_ptr<struct Plan> plan_;
  std::string origin_;  // its file, and its place there if it was described on the spot
};
void Read(Loaded<Template>& out, const Data& data);

// Makes what the template describes; its creation calls run inside. No template, no object.
Ref<Object> Instantiate(const Loaded<Template>& from, vec3 position = vec3(0), float angle = 0);
// The same, but asleep: its creation runs when it is made active for the first time.
Ref<Object> InstantiateInactive(const Loaded<Template>& from, vec3 position = vec3(0));

// Builds the objects of a scene file, none of which has entered the play yet. When anything in it
// is wrong, all of it is reported and nothing is built.
bool BuildScene(const std::string& file, std::vector<Object*>& roots);
