#include "engine/graphics/renderer.h"

#include "engine/log.h"
#include "engine/resources/project.h"

SortingLayer::SortingLayer(std::string_view name) : index_(Project::Get().SortingLayerNamed(name)) {
  if (index_ < 0) Log::Note("the project has no sorting layer ", name);
}
int SortingLayer::index() const {
  return index_ >= 0 ? index_ : std::max(Project::Get().SortingLayerNamed("Default"), 0);
}
const std::string& SortingLayer::name() const {
  static const std::string none;
  const auto& names = Project::Get().sorting_layers;
  return names.empty() ? none : names[index()];
}
void Read(SortingLayer& out, const Data& data) {
  if (Project::Get().SortingLayerNamed(data.Text()) < 0)
    return data.Expect("a sorting layer of the project");
  out = SortingLayer(data.Text());
}

void Renderer::Enabled() {}
void Renderer::Disabled() {}

COMPONENTS(Renderer);
