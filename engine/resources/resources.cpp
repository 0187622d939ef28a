#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <sstream>
#include <typeindex>

#include "engine/log.h"
#include "engine/object/component.h"
#include "engine/resources/resources.h"
#include "engine/resources/text.h"
#include "engine/time/time.h"

namespace {
struct Shelf {
  std::string root = "content";
  std::map<std::type_index, std::map<std::string, std::shared_ptr<Resource>, std::less<>>> known;
  std::vector<std::pair<int, std::function<void()>>> loads;  // by the frame in which they are due
};
Shelf& shelf() {
  static Shelf* shelf = new Shelf;
  return *shelf;
}

// Pictures and sounds are made from texts of the content folder when the game is built.
std::filesystem::path MadeRoot() {
  std::filesystem::path root(Resources::root());
  return root.parent_path() / "build" / root.filename();
}

bool IsFile(const std::string& path) {
  std::error_code ignored;  // a name can be too long, or a folder forbidden
  return std::filesystem::is_regular_file(path, ignored);
}
}  // namespace

void Resources::SetRoot(std::string folder) { shelf().root = std::move(folder); }
const std::string& Resources::root() { return shelf().root; }

std::string Resources::FilePath(std::string_view folder, std::string_view path,
                                std::string_view ending) {
  std::filesystem::path within(path);
  bool leaves =
      within.is_absolute() || path.find('\\') != path.npos || path.find('\0') != path.npos;
  for (const auto& step : within) leaves |= step == "..";
  if (leaves || path.empty()) return "";
  std::string file = Log::Join(folder, "/", path, ending), given = root() + "/" + file;
  if (IsFile(given)) return given;
  std::string made = MadeRoot() / file;
  return IsFile(made) ? made : "";
}

bool Resources::ReadFile(const std::string& file, std::string& text) {
  if (!IsFile(file)) return false;
  std::ifstream stream(file, std::ios::binary);
  std::ostringstream all;
  all << stream.rdbuf();
  text = std::move(all).str();
  return stream.good();
}

std::shared_ptr<Resource> Resources::Cached(const std::type_info& type, std::string_view path) {
  auto& known = shelf().known[type];
  auto found = known.find(path);
  return found == known.end() ? nullptr : found->second;
}

void Resources::Keep(const std::type_info& type, std::string_view path,
                     std::shared_ptr<Resource> resource) {
  resource->path_ = path;
  shelf().known[type][std::string(path)] = std::move(resource);
}

void Resources::Missed(const std::type_info& type, std::string_view path) {
  Log::Note("there is no ", describe::ClassName(type), " ", path);
}

void Resources::UnloadUnused() {
  // What goes may have held others, so look again until nothing went.
  for (size_t gone = 1; gone;) {
    gone = 0;
    for (auto& [type, known] : shelf().known)
      gone += std::erase_if(known, [](const auto& entry) { return entry.second.use_count() == 1; });
  }
}

void Resources::Forget(const std::type_info& type) { shelf().known.erase(type); }

void Resources::Later(std::function<void()> load) {
  shelf().loads.emplace_back(Time::frame() + kFramesPerLoad, std::move(load));
}

void Resources::FinishLoads() {
  auto& loads = shelf().loads;
  while (!loads.empty() && loads.front().first <= Time::frame()) {
    auto load = std::move(loads.front().second);
    loads.erase(loads.begin());
    load();
  }
}

std::shared_ptr<TextFile> TextFile::Open(const std::string& path) {
  auto file = std::make_shared<TextFile>();
  if (!Resources::ReadFile(Resources::FilePath(kFolder, path), file->text) &&
      !Resources::ReadFile(Resources::FilePath(kFolder, path, ".txt"), file->text))
    return nullptr;
  if (file->text.starts_with("\xef\xbb\xbf")) file->text.erase(0, 3);
  return file;
}
