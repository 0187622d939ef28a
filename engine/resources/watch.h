// Notices which files change below some folders. The system tells, so thousands of files cost
// nothing until one of them does.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

class Watch {
 public:
  explicit Watch(const std::vector<std::string>& roots);
  Watch(const Watch&) = delete;
  ~Watch();

  // Those that were written to their end, moved or deleted since the last call, each by its path
  // below its root. A folder that has gone stands for all that was in it.
  std::set<std::string> Changed();

 private:
  struct Folder {
    std::string path, within;  // from here, and below its root
  };
  void Add(const Folder& folder, std::set<std::string>* news);  // with all below it
  void Drop(const std::string& path);

  int watch_;
  std::vector<std::string> roots_;
  std::map<int, Folder> folders_;  // by what the system calls them
};
