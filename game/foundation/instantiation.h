// Ways to bring templates into a scene.
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/renderer.h"
#include "engine/object/object.h"
#include "engine/resources/template.h"

// Makes its template below its own object when it is told to, under the template's own name.
class Instantiator : public Component {
 public:
  Loaded<Template> prefab;
  float every = 0;  // seconds, after which another one takes its place; 0: only when it is told

  void Execute();
  void Enabled() override;

 private:
  Ref<Object> made_;

  BOOST_DESCRIBE_CLASS(Instantiator, (Component), (prefab, every, Execute), (), ())
};

namespace myClasses::ResourceManager {

// Fills the places of a collection with the series path + name + "_0", "_1" and so on. A place
// whose template is missing stays empty.
void LoadTransforms(const std::string& spriteName, const std::string& spritePath,
                    std::vector<Loaded<Template>>& spriteCollection);

}  // namespace myClasses::ResourceManager

namespace myClasses::ParticleManager {

inline vec3 ParticlesPosition(vec3 basePosition) { return {basePosition.x, basePosition.y, -30}; }

// Makes each preset, a template of the folder particles, at each position; later ones lie in front.
void InstatiatePGParticles(const std::vector<std::string>& particleNames,
                           const std::vector<vec3>& positions, SortingLayer sortingLayer,
                           int sortingOrder);

Routine ChangeParticleSystemLayer(Ref<Renderer> renderer, SortingLayer layer, int layerOrder,
                                  float waitTime);

}  // namespace myClasses::ParticleManager
