/*
 * Queues requests for scenes and carries them out when a frame ends. The Load calls only add a
 * request and hand back a SceneLoad, whose state the request's finish callback shares and fills
 * in. FinishLoads() then takes requests from the front, builds each scene apart from the running
 * one, and swaps them only when the build succeeded.
 */
#include "engine/resources/scenes.h"

#include <deque>
#include <vector>

#include "engine/log.h"
#include "engine/object/play.h"
#include "engine/resources/preparation.h"
#include "engine/resources/project.h"
#include "engine/resources/resources.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"

std::string Scenes::name_;

namespace {
struct Request {
  std::string name;
  int due;  // the frame at whose end it takes effect
  Preparation preparation;
  std::function<void(bool)> finish;
};
std::deque<Request> requests;
}  // namespace

SceneLoad Scenes::Ask(std::string name, bool later) {
  SceneLoad load;
  load.state_ = std::make_shared<SceneLoad::State>();
  auto finish = [state = load.state_](bool built) {
    state->done = true;
    state->failed = !built;
  };
  int due = Time::frame() + (later ? Resources::kFramesPerLoad : 0);
  // Made before the request moves the name away.
  Preparation preparation = later ? Preparation("scenes", name) : Preparation();
  requests.push_back({std::move(name), due, std::move(preparation), std::move(finish)});
  return load;
}

SceneLoad Scenes::Load(std::string name) { return Ask(std::move(name), false); }
SceneLoad Scenes::LoadLater(std::string name) { return Ask(std::move(name), true); }

namespace {
std::string NameOf(int index) {
  const auto& scenes = Project::Get().scenes;
  return index >= 0 && index < static_cast<int>(scenes.size()) ? scenes[index]
                                                               : Log::Join("number ", index);
}
}  // namespace

SceneLoad Scenes::Load(int index) { return Load(NameOf(index)); }

void Scenes::FinishLoads() {
  // Creation calls may ask for further loads; those wait for the end of the next frame.
  int waiting = static_cast<int>(requests.size());
  // Only the front is looked at, so a request that isn't due or prepared holds up those behind it,
  // and the order of asking is kept.
  while (waiting-- > 0 && requests.front().due <= Time::frame() &&
         requests.front().preparation.Advance()) {
    const Request& request = requests.front();  // it stays where it is when others are added
    std::vector<Object*> roots;
    bool built = BuildScene(request.name, roots);
    if (built) {
      // The old scene goes only once the new one is built; a failed build leaves name, time and
      // objects as they were.
      Play::LeaveScene();
      name_ = request.name;
      Time::scene_began_ = Time::now();
      Play::Enter(roots);
    }
    request.finish(built);
    requests.pop_front();
  }
}

void Scenes::DropLoads() { requests.clear(); }
bool Scenes::loading() { return !requests.empty(); }

bool Scenes::Check(const std::string& name) {
  std::vector<Object*> roots;
  if (!BuildScene(name, roots)) return false;
  // The build made real objects that will never enter the play.
  for (Object* root : roots) Play::Discard(*root);
  return true;
}
