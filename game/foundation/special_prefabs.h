// Templates that the play makes by name, such as the monster that a word turns into. A scene lists
// those that it needs, so that they are ready when their moment comes.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/object/component.h"
#include "engine/resources/holder.h"
#include "engine/resources/template.h"

class SpecialPrefabs : public Component {
 public:
  std::vector<Loaded<Template>> monsterPrefabs, specialPrefabs;

  static Loaded<Template> Named(std::string_view name);  // by the name of the object that it makes

  // By its path; none, if this scene does without it.
  static Loaded<Template> Listed(std::string_view path);

  void Create() override;

 private:
  static void KeepReady(const Loaded<Template>& prefab);

  static inline std::map<std::string, Loaded<Template>, std::less<>> staticSpecialPrefabs;
  static inline Holder needs_;  // their pictures and sounds, and all that they make in turn

  BOOST_DESCRIBE_CLASS(SpecialPrefabs, (Component), (monsterPrefabs, specialPrefabs), (), ())
};
