/*
 * Follows folders with inotify, which watches single folders and not what lies below them. Add()
 * therefore descends and sets a watch on each, and folders_ leads from a watch back to its path.
 * Changed() drains the waiting events without blocking, turns them into paths below the roots, and
 * adds or drops watches as folders come and go.
 */
#include "engine/resources/watch.h"

#include <sys/inotify.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>

#include "engine/log.h"

namespace fs = std::filesystem;

Watch::Watch(const std::vector<std::string>& roots)
    : watch_(inotify_init1(IN_NONBLOCK | IN_CLOEXEC)), roots_(roots) {
  if (watch_ < 0) Log::Error("changed files can't be noticed: ", std::strerror(errno));
  // Without a set for news: what is there at the start hasn't changed.
  for (const std::string& root : roots) Add({root, ""}, nullptr);
}

Watch::~Watch() { close(watch_); }

void Watch::Add(const Folder& folder, std::set<std::string>* news) {
  constexpr uint32_t kEvents =
      IN_CLOSE_WRITE | IN_MOVED_TO | IN_MOVED_FROM | IN_DELETE | IN_CREATE | IN_ONLYDIR;
  int known = inotify_add_watch(watch_, folder.path.c_str(), kEvents);
  if (known < 0) return;  // there is none, or it has just gone
  folders_[known] = folder;
  std::error_code gone;
  // Listed after the watch is set, so a file that arrives in between isn't missed; the set
  // swallows what is told twice.
  for (const auto& entry : fs::directory_iterator(folder.path, gone)) {
    Folder below{entry.path(), folder.within + entry.path().filename().string()};
    if (entry.is_directory(gone)) Add({below.path, below.within + "/"}, news);
    else if (news) news->insert(below.within);
  }
}

void Watch::Drop(const std::string& path) {
  // The slashes keep "a/b" from matching "a/bc". The entries stay for now: removing a watch brings
  // an IN_IGNORED event, and Changed() erases them then.
  for (const auto& [known, folder] : folders_)
    if ((folder.path + "/").starts_with(path + "/")) inotify_rm_watch(watch_, known);
}

std::set<std::string> Watch::Changed() {
  std::set<std::string> changed;
  alignas(inotify_event) char events[16384];
  for (ssize_t size; (size = read(watch_, events, sizeof events)) > 0;)
    for (const char* at = events; at < events + size;) {
      const auto& event = *reinterpret_cast<const inotify_event*>(at);
      at += sizeof event + event.len;
      if (event.mask & IN_Q_OVERFLOW)  // so many that some were lost
        for (const std::string& root : roots_) Add({root, ""}, &changed);
      auto folder = folders_.find(event.wd);
      if (folder == folders_.end()) continue;
      if (event.mask & IN_IGNORED) {
        folders_.erase(folder);
        continue;
      }
      auto [path, within] = folder->second;
      path += Log::Join("/", event.name);
      within += event.name;
      bool is_folder = event.mask & IN_ISDIR, came = event.mask & (IN_CREATE | IN_MOVED_TO);
      if (is_folder && !came) Drop(path);
      if (is_folder && came) Add({path, within + "/"}, &changed);
      else if (is_folder || !(event.mask & IN_CREATE)) changed.insert(within);  // else it follows
    }
  return changed;
}
