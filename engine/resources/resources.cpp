/*
 * Keeps loaded resources in one table, by class and then by path, so that whoever asks for the
 * same path shares one object, and finds and reads the files behind them. Share in the header asks
 * Cached first, makes the resource on a miss and hands it to Keep. Loads for later wait in a queue
 * beside the table, and FinishLoads takes them from its front once they are due and prepared.
 * Broken files are remembered apart from both, and only while a Telling lives.
 */
#include "engine/resources/resources.h"

#include <deque>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <sstream>
#include <typeindex>

#include "engine/log.h"
#include "engine/object/component.h"
#include "engine/resources/holder.h"
#include "engine/resources/preparation.h"
#include "engine/resources/text.h"
#include "engine/time/time.h"

namespace fs = std::filesystem;

namespace {
struct Shelf {
  std::string root = "content";
  struct Row {  // of one class
    std::string folder;
    std::map<std::string, std::shared_ptr<Resource>, std::less<>> known;  // by path
  };
  std::map<std::type_index, Row> rows;
  struct Request {
    int due;  // the frame at whose end it is done
    Preparation preparation;
    std::function<void()> load;
  };
  std::deque<Request> requests;
};
Shelf& shelf() {
  // It is never deleted, so it can still be used while other static objects are destroyed at the
  // end of the program.
  static Shelf* shelf = new Shelf;
  return *shelf;
}

// Pictures and sounds are made from texts of the content folder when the game is built.
fs::path MadeRoot() {
  fs::path root(Resources::root());
  // For the root "games/one/content" this is "games/one/build/content".
  return root.parent_path() / "build" / root.filename();
}

bool IsFile(const std::string& path) {
  std::error_code ignored;  // a name can be too long, or a folder forbidden
  return fs::is_regular_file(path, ignored);
}
}  // namespace

namespace {
std::set<std::pair<std::type_index, std::string>> broken;  // that were told of
}
Telling::~Telling() {
  // Tellings may overlap: only when the last one goes are the broken files forgotten, and from
  // then on a load tries them again.
  if (--listeners == 0) broken.clear();
}
bool Telling::Knows(const std::type_info& type, std::string_view path) {
  return !broken.empty() && broken.contains({type, std::string(path)});
}
void Telling::Remember(const std::type_info& type, std::string_view path) {
  if (listeners > 0) broken.emplace(type, path);
}

void Resources::SetRoot(std::string folder) { shelf().root = std::move(folder); }
const std::string& Resources::root() { return shelf().root; }
std::vector<std::string> Resources::Roots() { return {root(), MadeRoot()}; }

std::string Resources::FilePath(std::string_view folder, std::string_view path,
                                std::string_view ending) {
  fs::path within(path);
  bool leaves =
      within.is_absolute() || path.find('\\') != path.npos || path.find('\0') != path.npos;
  // Whole steps are compared, so "a/../b" is refused while "a..b" is a fair name.
  for (const auto& step : within) leaves |= step == "..";
  if (leaves || path.empty()) return "";
  std::string file = Log::Join(folder, "/", path, ending), given = root() + "/" + file;
  // A file given in the root goes before one of the same name that the build made.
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
  // An empty file sets the fail bit of `all`, not of the stream, and so counts as read. It is
  // false when the file couldn't be opened.
  return stream.good();
}

std::shared_ptr<Resource> Resources::Cached(const std::type_info& type, std::string_view path) {
  auto& known = shelf().rows[type].known;
  auto found = known.find(path);
  if (found == known.end()) return nullptr;
  Holder::Note(found->second);
  return found->second;
}

void Resources::Keep(const std::type_info& type, const char* folder, std::string_view path,
                     std::shared_ptr<Resource> resource) {
  // The resource must not be null; Share calls this only with what was really made.
  resource->path_ = path;
  Holder::Note(resource);
  Shelf::Row& row = shelf().rows[type];
  row.folder = folder;
  row.known[std::string(path)] = std::move(resource);
}

void Resources::Missed(const std::type_info& type, std::string_view path) {
  Log::Note(Calling::Now(), ": there is no ", describe::ClassName(type), " ", path);
}

void Resources::UnloadUnused() {
  // What goes may have held others, so look again until nothing went.
  for (size_t gone = 1; gone;) {
    gone = 0;
    // A count of 1 means that only this table still holds it.
    for (auto& [type, row] : shelf().rows)
      gone +=
          std::erase_if(row.known, [](const auto& entry) { return entry.second.use_count() == 1; });
  }
}

// Whoever holds one of them keeps it; only the table lets go.
void Resources::Forget(const std::type_info& type) { shelf().rows[type].known.clear(); }
void Resources::Forget(const std::type_info& type, const std::string& path) {
  shelf().rows[type].known.erase(path);
}

void Resources::Reopen(std::string_view folder, std::string_view path) {
  for (auto& [type, row] : shelf().rows)
    if (auto known = row.known.find(path); row.folder == folder && known != row.known.end())
      known->second->Reopen();
}

void Resources::Renew(const std::set<std::string>& folders, const std::function<bool()>& attempt) {
  // The copy also keeps the old resources alive during the attempt. If that fails, the whole table
  // goes back, so what the attempt loaded is dropped from it, in other folders too.
  auto before = shelf().rows;
  for (auto& [type, row] : shelf().rows)
    if (folders.contains(row.folder)) row.known.clear();
  if (!attempt()) shelf().rows = std::move(before);
}

std::set<std::string, std::less<>> Resources::LoadedPaths(const std::type_info& type) {
  std::set<std::string, std::less<>> paths;
  for (const auto& [path, resource] : shelf().rows[type].known) paths.insert(path);
  return paths;
}

void Resources::Later(const char* folder, const std::string& path, std::function<void()> load) {
  // Asked for in frame 10, it is due in frame 13 at the earliest. Its Preparation begins to read
  // at once, beside the frames.
  shelf().requests.push_back(
      {Time::frame() + kFramesPerLoad, Preparation(folder, path), std::move(load)});
}

bool Resources::loading() { return !shelf().requests.empty(); }

void Resources::FinishLoads() {
  auto& requests = shelf().requests;
  while (!requests.empty() && requests.front().due <= Time::frame()) {
    // A request that isn't ready holds up those behind it, so loads are done in the order they
    // were asked for.
    if (!requests.front().preparation.Advance()) return;
    // It leaves the queue before it runs, since the load may itself ask for more or drop them all.
    // The local keeps the preparation, and with it what was made ready, until the load is done.
    Shelf::Request request = std::move(requests.front());
    requests.pop_front();
    request.load();
    if (!Preparation::patient()) return;  // one a frame
  }
}

void Resources::DropLoads() { shelf().requests.clear(); }

bool TextFile::Reopen() {
  // Open goes past the table, which would only give back this same object. On failure the old text
  // stays, yet reopened still counts up.
  std::shared_ptr<TextFile> now = Open(path());
  if (now) text = std::move(now->text);
  ++reopened;
  return now != nullptr;
}

std::shared_ptr<TextFile> TextFile::Open(const std::string& path) {
  auto file = std::make_shared<TextFile>();
  if (!Resources::ReadFile(Resources::FilePath(kFolder, path), file->text) &&
      !Resources::ReadFile(Resources::FilePath(kFolder, path, ".txt"), file->text))
    return nullptr;
  // Some editors put a UTF-8 byte order mark in front, which would otherwise be part of the text.
  if (file->text.starts_with("\xef\xbb\xbf")) file->text.erase(0, 3);
  return file;
}
