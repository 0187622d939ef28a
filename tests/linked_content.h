// The game's own content for a test that writes some of its files anew.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

// In the test's folder stands a link to each file and folder, but not to the test's own ones, such
// as "scenes" or "hero/how_he_moves.json": those are left to it.
inline void LinkContent(const std::filesystem::path& test, const std::vector<std::string>& own,
                        const std::filesystem::path& folder = "content") {
  namespace fs = std::filesystem;
  if (folder == "content")
    fs::create_directory_symlink(fs::absolute("build"), test / "build");  // pictures and sounds
  fs::create_directories(test / folder);
  for (const auto& entry : fs::directory_iterator(folder)) {
    const std::string path = fs::relative(entry.path(), "content");
    bool is_own = false, holds_own = false;
    for (const std::string& file : own) {
      is_own |= file == path;
      holds_own |= file.starts_with(path + "/");
    }
    if (holds_own) LinkContent(test, own, entry.path());
    else if (!is_own) fs::create_symlink(fs::absolute(entry.path()), test / entry.path());
  }
}
