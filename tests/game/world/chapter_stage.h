// A small chapter: the hero is a box, and each segment is written down by the test.
#pragma once
#include "engine/physics/physics.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"
#include "game/world/chapter.h"
#include "game/world/world_triggers.h"
#include "tests/playground.h"

struct ChapterStage : Playground {
  ChapterStage() {
    Give("project.json",
         R"({"layers": ["main", "", "", "", "", "", "", "", "hero", "ground", "letter",
      "word", "zone", "ignoreCollisions"], "sorting_layers": ["Default"]})");
    Project::Open();
    Physics::Open();
    Give("templates/hero.json", R"({"name": "hero", "tag": "Player", "layer": "hero",
      "Body": {"gravityScale": 0}, "BoxCollider": {}})");
    Give("templates/crate.json", R"({"name": "crate"})");
    Give("templates/boulder.json", R"({"name": "boulder"})");
    Give("templates/segment.json", R"({"name": "segment", "layer": "zone",
      "BoxCollider": {"trigger": true, "offset": [1, 0]}, "WorldTriggers": {"exit": [100, 5]}})");
    Menu::startSegment = 0;
    World::startSegment = "";
  }

  // Segments are given as the lists of their things, and may have templates of their own.
  bool Begin(const std::vector<std::string>& segments, std::vector<std::string> templates = {}) {
    templates.resize(segments.size(), "segment");
    std::string all;
    for (size_t i = 0; i < segments.size(); ++i)
      all += Log::Join(R"(, {"template": ")", templates[i], R"(", "name": "segment )", i,
                       R"(", "WorldTriggers": {"things": [)", segments[i], "]}}");
    Give("scenes/chapter.json", R"({"objects": [{"name": "World", "tag": "world", "WordCraft": {},
      "World": {"startPoint": "start"}, "Chapter": {"heroPrefab": "hero"}}, {"name": "start", "tag": "start_point"})" +
                                    all + "]}");
    if (!Open("chapter")) return false;
    faults.clear();  // the lists of words are missing here
    Frames(2);
    return true;
  }
  static WorldTriggers& Segment(int number) {
    return *Chapter::Instance()->worldTriggers.at(number);
  }

  void Die() {
    World::death = true;
    Chapter::Instance()->night = 1;
    Frames(1);
  }
  void WalkInto(int number) {
    World::hero->transform().SetPosition(Segment(number).transform().position() + vec3(1, 0, 0));
    Frames(2);
  }

  // All that hangs below the object, in a line each.
  static std::string Tree(const Object& object, const std::string& above = "") {
    std::string tree;
    for (const Object* child : object.children()) {
      if (child->dying()) continue;
      std::string path = above + child->name();
      tree += path + (child->active() ? "" : " (asleep)") + "\n" + Tree(*child, path + "/");
    }
    return tree;
  }
};
