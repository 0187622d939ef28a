#include "engine/resources/editing.h"

#include <set>

#include "engine/log.h"
#include "engine/resources/resources.h"
#include "engine/resources/scenes.h"
#include "engine/time/time.h"

namespace fs = std::filesystem;

namespace {
constexpr double kPause = 0.3;  // seconds of real time between two looks
}

Editing::Editing(const Options& options) : options_(options) {
  if (options.edit) files_ = Files();
}

Editing::Moments Editing::Files() {
  Moments files;
  std::error_code changing;  // a file may go while its folder is read
  for (const std::string& root : Resources::Roots())
    for (fs::recursive_directory_iterator entry(root, changing), end; entry != end;
         entry.increment(changing)) {
      if (entry->is_regular_file(changing))
        files[fs::relative(entry->path(), root, changing)] = entry->last_write_time(changing);
    }
  return files;
}

void Editing::Look() {
  if (Time::real_now() < next_look_) return;
  next_look_ = Time::real_now() + kPause;
  Moments now = Files();
  std::set<std::string> changed;  // folders
  for (const auto& [file, moment] : now)
    if (auto old = files_.find(file); old == files_.end() || old->second != moment)
      changed.insert(file.substr(0, file.find('/')));
  files_ = std::move(now);
  if (changed.empty()) return;
  Resources::Renew(changed, [this] {
    if (options_.before_again) options_.before_again();
    SceneLoad again = Scenes::Load(Scenes::name());
    Scenes::FinishLoads();
    if (again.failed()) Log::Note("the play goes on as it was");
    return again.done() && !again.failed();
  });
}
