#include "engine/resources/scenes.h"

#include <algorithm>
#include <vector>

#include "engine/log.h"
#include "engine/object/play.h"
#include "engine/resources/project.h"
#include "engine/resources/resources.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"

int Scenes::index_ = -1;
std::string Scenes::name_;

namespace {
struct Request {
  std::string name;
  int due;  // the frame at whose end it takes effect
  std::function<void(bool)> finish;
};
std::vector<Request> requests;
}  // namespace

SceneLoad Scenes::Ask(std::string name, int frames) {
  SceneLoad load;
  load.state_ = std::make_shared<SceneLoad::State>();
  auto finish = [state = load.state_](bool built) {
    state->done = true;
    state->failed = !built;
  };
  requests.push_back({std::move(name), Time::frame() + frames, std::move(finish)});
  return load;
}

SceneLoad Scenes::Load(std::string name) { return Ask(std::move(name), 0); }

namespace {
std::string NameOf(int index) {
  const auto& scenes = Project::Get().scenes;
  return index >= 0 && index < static_cast<int>(scenes.size()) ? scenes[index]
                                                               : Log::Join("number ", index);
}
}  // namespace

SceneLoad Scenes::Load(int index) { return Ask(NameOf(index), 0); }
SceneLoad Scenes::LoadLater(int index) { return Ask(NameOf(index), Resources::kFramesPerLoad); }

void Scenes::FinishLoads() {
  // Creation calls may ask for further loads; those wait for the end of the next frame.
  int waiting = static_cast<int>(requests.size());
  while (waiting-- > 0 && requests.front().due <= Time::frame()) {
    Request request = std::move(requests.front());
    requests.erase(requests.begin());
    std::vector<Object*> roots;
    bool built = BuildScene(request.name, roots);
    if (built) {
      Play::LeaveScene();
      const auto& scenes = Project::Get().scenes;
      auto listed = std::find(scenes.begin(), scenes.end(), request.name);
      index_ = listed == scenes.end() ? -1 : static_cast<int>(listed - scenes.begin());
      name_ = request.name;
      Time::scene_began_ = Time::now();
      Play::Enter(roots);
    }
    request.finish(built);
  }
}

bool Scenes::Check(const std::string& name) {
  std::vector<Object*> roots;
  if (!BuildScene(name, roots)) return false;
  for (Object* root : roots) Play::Discard(*root);
  return true;
}
