/*
 * Makes copies of templates: Instantiator puts one below its own object, on demand or at
 * intervals, and the particle function places presets by name. Beside them stand the naming of
 * numbered files and a delayed change of layer.
 */
#include "game/foundation/instantiation.h"

COMPONENTS(Instantiator);

void Instantiator::Enabled() {
  // Without this, enabling it again could leave two series of calls running.
  CancelCalls(&Instantiator::Execute);
  if (every > 0) CallEvery(0, every, &Instantiator::Execute);
}

void Instantiator::Execute() {
  constexpr std::string_view kMark = "(Clone)";
  // Only a repeating one replaces its last copy; when it is told to, the copies add up.
  if (every > 0 && made_) Destroy(made_);
  Ref<Object> copy = Instantiate(prefab);
  copy->SetParent(object());
  copy->transform().SetLocalPosition(vec3(0));
  // Cuts the name at the last mark. Without a mark rfind gives npos, and substr then keeps the
  // whole name.
  copy->SetName(copy->name().substr(0, copy->name().rfind(kMark)));
  made_ = copy;
}

namespace myClasses::ResourceManager {

// "leaf", "art/" and 3 give "art/leaf_3"; an empty name gives "art/3".
std::string InSeries(const std::string& name, const std::string& path, size_t number) {
  return path + (name.empty() ? "" : name + "_") + std::to_string(number);
}

}  // namespace myClasses::ResourceManager

namespace myClasses::ParticleManager {

void InstatiatePGParticles(const std::vector<std::string>& particleNames,
                           const std::vector<vec3>& positions, SortingLayer sortingLayer,
                           int sortingOrder) {
  for (vec3 position : positions)
    for (int order = sortingOrder; const std::string& name : particleNames) {
      Ref<Object> made =
          Instantiate(Load<Template>("particles/" + name), ParticlesPosition(position));
      if (!made) continue;  // the others show all the same
      Ref<Renderer> particles = made->Get<Renderer>();
      particles->sortingLayer = sortingLayer;
      // Counts up from sortingOrder anew at each position. A preset that could not be made takes
      // no number.
      particles->order = order++;
    }
}

Routine ChangeParticleSystemLayer(Ref<Renderer> renderer, SortingLayer layer, int layerOrder,
                                  float waitTime) {
  co_await Seconds(waitTime);
  renderer->sortingLayer = layer;
  renderer->order = layerOrder;
}

}  // namespace myClasses::ParticleManager
