// A folder for what a test writes. Its name is this process's own, but an earlier one that was
// killed may have had the same number, and left its saves there.
#pragma once
#include <unistd.h>

#include <filesystem>

#include "engine/log.h"

inline std::string EmptyFolder(const char* of) {
  std::string folder = std::filesystem::temp_directory_path() /
                       Log::Join("vellix_", of, "_", static_cast<int>(getpid()));
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  return folder;
}
