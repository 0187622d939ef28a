// The story as it was first published, with nothing in its segments: for whoever only asks where
// somebody is. Later segments don't change it.
#pragma once
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "game/play/story.h"
#include "tests/playground.h"

struct StoryStage : Playground {
  StoryStage() {
    constexpr int kEnds[] = {9, 19, 35, 48, 48};  // of the chapters, by stored numbers
    std::string text;
    Resources::ReadFile("content/segment_numbers.json", text);
    std::map<int, std::string> segments;
    const Json numbers = Json::parse(text, nullptr, true, true);
    for (const auto& [name, number] : numbers.items())
      if (number < kEnds[4]) segments[number] = name;

    Give("segment_numbers.json", text);
    Give("templates/chapter.json", "{}");
    for (int chapter = 0; chapter <= story::kEpilogue; ++chapter) {
      std::vector<std::string> its;
      while (!segments.empty() && segments.begin()->first < kEnds[chapter]) {
        its.push_back(segments.begin()->second);
        segments.erase(segments.begin());
      }
      Tell(story::SceneOf(chapter), its);
    }
  }

  void Tell(const std::string& chapter, const std::vector<std::string>& segments) {
    std::string all = R"("chapter")";
    for (const std::string& name : segments) {
      const std::string path = chapter + "/" + name;
      Give("templates/" + path + ".json", "{}");
      all += ", \"" + path + "\"";
    }
    Give("scenes/" + chapter + ".json", R"({"objects": [)" + all + "]}");
  }
};
