// What a test needs to play: content of its own, frames of simulated time, and a log to compare.
#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "engine/log.h"
#include "engine/object/play.h"
#include "engine/resources/project.h"
#include "engine/resources/resources.h"
#include "engine/resources/scenes.h"
#include "engine/storage/preferences.h"
#include "engine/time/time.h"
#include "tests/empty_folder.h"

// What happened, in order; cleared by Take.
inline std::vector<std::string> happened;
template <class... Parts>
void Happens(const Parts&... parts) {
  happened.push_back(Log::Join(parts...));
}
inline std::string Take() {
  std::string all;
  for (const std::string& line : happened) all += line + "\n";
  happened.clear();
  return all;
}

// For components that only scenes know by their names.
template <class T>
T& FieldOf(Component& component, const char* name) {
  return *static_cast<T*>(component.type().FindField(name)->at(component));
}

class Playground : public testing::Test {
 protected:
  Playground() {
    static int count = 0;
    folder_ = EmptyFolder(Log::Join("test_", ++count).c_str());
    Resources::SetRoot(folder_);
    Log::Listen([this](Log::Level level, std::string_view line) {
      if (level != Log::Level::Game) faults.push_back(std::string(line));
    });
  }
  ~Playground() override {
    Play::End();
    Resources::UnloadUnused();
    happened.clear();
    Time::SetScale(1);
    Log::Listen({});
    Preferences::Flush();  // they may still be written, aside
    std::filesystem::remove_all(folder_);
  }

  // Puts a file into the content folder, such as ("scenes/room.json", "{...}").
  void Give(const std::string& file, const std::string& text) {
    std::filesystem::create_directories((folder_ / file).parent_path());
    std::ofstream(folder_ / file, std::ios::binary) << text;
  }
  bool Open(const std::string& scene) {
    SceneLoad load = Scenes::Load(scene);
    Scenes::FinishLoads();
    return load.done() && !load.failed();
  }
  void Frames(int count, float seconds = Time::kStep) {
    while (count-- > 0) Engine::Frame(seconds);
  }

  std::vector<std::string> faults;  // what the development log said
  std::filesystem::path folder_;
};
