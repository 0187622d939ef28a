/*
 * Checks two ways in which a resource is put together from more than one source. A scene's
 * children are merged with those of the template they build on, and a file that was not given is
 * looked for among those the build made.
 */
#include "engine/resources/template.h"
#include "tests/playground.h"

namespace {

using DescriptionTest = Playground;

// The door of "changed" takes its place from the scene and keeps the tag of the template. In
// "more" neither window has a namesake there, so both are added and the door makes three; two new
// children sharing a name are not merged with each other.
TEST_F(DescriptionTest, ChildrenChangeTheirNamesakesOfTheTemplateOnly) {
  Give("templates/house.json", R"({"children": [{"name": "door", "tag": "oak"}]})");
  Give("scenes/street.json", R"({"objects": [
    {"template": "house", "name": "changed", "children": [{"name": "door", "position": [1, 0]}]},
    {"template": "house", "name": "more", "children": [{"name": "window"}, {"name": "window"}]}
  ]})");
  ASSERT_TRUE(Open("street"));
  Ref<Object> door = FindNamed("changed")->Child("door");
  EXPECT_EQ(door->tag(), "oak");
  EXPECT_EQ(door->transform().position().x, 1);
  EXPECT_EQ(FindNamed("changed")->children().size(), 1u);
  EXPECT_EQ(FindNamed("more")->children().size(), 3u);
}

TEST_F(DescriptionTest, WhatTheBuildMadeStandsInForWhatWasNotGiven) {
  // What is made lies beside the content, under build and the name of the content folder.
  std::filesystem::path made = folder_.parent_path() / "build" / folder_.filename() / "art";
  std::filesystem::create_directories(made);
  std::ofstream(made / "crate.png") << "made";
  std::ofstream(made / "lamp.png") << "made";
  Give("art/lamp.png", "given");
  auto read = [](const char* name) {
    std::string text;
    Resources::ReadFile(Resources::FilePath("art", name, ".png"), text);
    return text;
  };
  EXPECT_EQ(read("crate"), "made");
  EXPECT_EQ(read("lamp"), "given");
  // Followed literally, this path would end at the made crate, yet it must give nothing, because
  // it leaves art on the way.
  EXPECT_EQ(read("../art/crate"), "");
  // This lies outside folder_, so the test removes it itself.
  std::filesystem::remove_all(made.parent_path());
}

}  // namespace
