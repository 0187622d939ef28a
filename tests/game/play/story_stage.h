// The whole story, with nothing in its segments: for whoever only asks where somebody is.
#pragma once
#include "game/play/story.h"
#include "tests/playground.h"

struct StoryStage : Playground {
  StoryStage() {
    std::filesystem::copy("content/segment_numbers.json", folder_);
    Give("templates/chapter.json", "{}");
    for (int chapter = 0; chapter <= story::kEpilogue; ++chapter) {
      const std::string scene = story::SceneOf(chapter);
      Resources::SetRoot("content");
      const std::vector<std::string> segments = story::Segments(chapter);
      Resources::SetRoot(folder_);
      std::string all = R"("chapter")";
      for (const std::string& segment : segments) {
        const std::string path = scene + "/" + segment;
        Give("templates/" + path + ".json", "{}");
        all += ", \"" + path + "\"";
      }
      Give("scenes/" + scene + ".json", R"({"objects": [)" + all + "]}");
    }
  }
};
