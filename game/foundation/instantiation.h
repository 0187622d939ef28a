// Ways to bring templates into a scene.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/graphics/renderer.h"
#include "engine/graphics/sprite.h"
#include "engine/object/object.h"
#include "engine/resources/template.h"
#include "engine/sound/audio_clip.h"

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

// The members of a series are called path + name + "_0", "_1" and so on; without a name they are
// numbers alone.
std::string InSeries(const std::string& name, const std::string& path, size_t number);

// Fills the places of a collection. One whose file is missing stays empty.
template <class T>
void LoadSeries(const std::string& name, const std::string& path,
                std::vector<Loaded<T>>& collection) {
  for (size_t i = 0; i < collection.size(); ++i)
    collection[i] = Resources::Load<T>(InSeries(name, path, i), true);
}
inline constexpr auto LoadTransforms = &LoadSeries<Template>;
inline constexpr auto LoadSprites = &LoadSeries<Sprite>;
inline constexpr auto LoadSound = &LoadSeries<AudioClip>;

// The same while the game goes on, one after the other: whoever waits gets the collection once all
// of its empty places were looked after.
template <class T>
Routine SendLoadRequests(std::string spriteName, std::string spritePath,
                         std::vector<Loaded<T>> spriteCollection,
                         std::function<void(std::vector<Loaded<T>>)> whenDone) {
  std::vector<Loading<T>> requests(spriteCollection.size());
  for (size_t i = 0; i < requests.size(); ++i)
    if (!spriteCollection[i])
      requests[i] = Resources::LoadLater<T>(InSeries(spriteName, spritePath, i));
  for (size_t i = 0; i < requests.size(); ++i) {
    if (spriteCollection[i]) continue;
    while (!requests[i].done()) co_await NextFrame();
    spriteCollection[i] = requests[i].result();
  }
  whenDone(std::move(spriteCollection));
}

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
