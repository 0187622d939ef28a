/*
 * Checks what comes of templates once they are placed: how changes add up, what references find,
 * and when components are made. The tests write small files, open a scene or instantiate a
 * template, and mostly compare the result as the one line that Tree makes of an object and its
 * children. Where the moment matters they read the record that Everything keeps of being made and
 * of playing.
 */
#include "tests/engine/resources/everything.h"
#include "tests/playground.h"

namespace {

using TemplateTest = Playground;

// A tree in one line: names, the counts and words of what is there, and the children.
std::string Tree(const Object& object) {
  std::string line = object.name();
  // Count and word are joined without a space: 1 and "a" give " 1a", and an untouched component
  // gives " 0".
  for (const Ref<Everything>& part : object.GetAll<Everything>())
    line += Log::Join(" ", part->count, part->word);
  if (object.children().empty()) return line;
  line += " (";
  // Children come in their order in the scene, so the line also shows where added ones were put.
  for (const Object* child : object.children())
    line += (child == object.children()[0] ? "" : ", ") + Tree(*child);
  return line + ")";
}

TEST_F(TemplateTest, AChangeSaysOnlyWhatDiffers) {
  Give(
      "templates/crate.json",
      R"({"name": "crate", "tag": "wood", "position": [1, 2], "Everything": {"count": 1, "word": "a"},
           "children": [{"name": "lid", "Everything": {"count": 2}}, {"name": "floor"}]})");
  // Components are matched by their position: the first entry changes the crate's own, 1a to 9a,
  // and the second has no counterpart and is added as 0b. Children are matched by name, so the lid
  // keeps its count and gains a word, while the lock goes behind the floor.
  Give("templates/heavy.json",
       R"({"template": "crate", "name": "heavy", "Everything": [{"count": 9}, {"word": "b"}],
           "children": [{"name": "lid", "Everything": {"word": "c"},
                         "children": [{"template": "crate"}]}, {"name": "lock"}]})");
  // The last object is just a text, which stands for the template of that name without changes.
  Give("scenes/room.json",
       R"({"objects": [{"template": "heavy", "position": [5, 6], "Everything": {"word": "d"}},
                       {"template": "heavy"}, "heavy"]})");
  ASSERT_TRUE(Open("room"));
  ASSERT_EQ(Play::roots().size(), 3u);
  const char* kCrate = "crate 1a (lid 2, floor)";
  // The scene's word replaces the a in 9a and leaves the 9, so three layers add up in one
  // component. The crate inside the lid shows none of the changes that heavy makes.
  EXPECT_EQ(Tree(*Play::roots()[0]), Log::Join("heavy 9d 0b (lid 2c (", kCrate, "), floor, lock)"));
  EXPECT_EQ(Tree(*Play::roots()[1]), Log::Join("heavy 9a 0b (lid 2c (", kCrate, "), floor, lock)"));
  EXPECT_EQ(Tree(*Play::roots()[2]), Tree(*Play::roots()[1]));
  // Handed down from the crate through heavy, neither of which the scene repeats.
  EXPECT_EQ(Play::roots()[0]->tag(), "wood");
  EXPECT_EQ(Play::roots()[0]->transform().position(), vec3(5, 6, 0));
  EXPECT_EQ(Tree(*Instantiate(Load<Template>("crate"))), "crate(Clone) 1a (lid 2, floor)");
}

TEST_F(TemplateTest, ATableHoldsManyTemplates) {
  Give("templates/letter.json",
       R"({"name": "letter", "Everything": {"word": "?"},
           "children": [{"name": "ink", "Everything": [{}, {"word": "!"}]}]})");
  // A column names a component's field, a property of the object, or either of these in a child,
  // with the child's name before a slash. Row a thus sets the word to A, the count of the ink to 1
  // and the name to letter_a.
  Give("templates/letters.json",
       R"({"template": "letter", "columns": ["Everything.word", "ink/Everything.count", "name"],
           "rows": {"a": ["A", 1, "letter_a"], "b": ["B", 2, "letter_b"]}})");
  // The ink has two components, and the column reaches the first, so 0 becomes 1 while 0! stays.
  EXPECT_EQ(Tree(*Instantiate(Load<Template>("letters/a"))), "letter_a(Clone) 0A (ink 1 0!)");
  EXPECT_EQ(Tree(*Instantiate(Load<Template>("letters/b"))), "letter_b(Clone) 0B (ink 2 0!)");
  EXPECT_FALSE(Load<Template>("letters/c"));
}

TEST_F(TemplateTest, AReferenceMeansTheNearestOfThatName) {
  // The lever is the one that refers. Knobs and doors exist more than once, at different distances
  // from it, and their tags tell which was found.
  Give("scenes/room.json", R"({"objects": [
    {"name": "door", "tag": "far"},
    {"name": "lift", "children": [
      {"name": "frame", "children": [{"name": "door", "tag": "deep"}]},
      {"name": "lever", "Everything": {"friend_there": "FRIEND"},
       "children": [{"name": "box", "children": [{"name": "knob", "tag": "own"}]}]},
      {"name": "knob", "tag": "beside"}]},
    {"name": "cellar", "children": [{"name": "lamp", "tag": "below", "Light": {}}]}]})");
  // Kept before the loop, because each round writes over the file and needs the text with FRIEND
  // still in it.
  std::string text;
  ASSERT_TRUE(Resources::ReadFile(folder_ / "scenes/room.json", text));
  // The search begins below the lever and widens from there. "knob" finds the one in its own box
  // before the one beside it, and "door" the one inside the lift before the one at the top. A path
  // such as "lift/knob" picks out the other knob by what holds it.
  constexpr std::pair<const char*, const char*> kCases[] = {
      {"knob", "own"},   {"lift/knob", "beside"},  {"door", "deep"},    {"frame/door", "deep"},
      {"lamp", "below"}, {"cellar/lamp", "below"}, {"box/knob", "own"},
  };
  for (auto [reference, tag] : kCases) {
    std::string scene = text;
    Give("scenes/room.json", scene.replace(scene.find("FRIEND"), 6, reference));
    ASSERT_TRUE(Open("room")) << reference;
    EXPECT_EQ(Find<Everything>()->friend_there->tag(), tag) << reference;
  }
}

TEST_F(TemplateTest, WhoeverPlacesAThingMayNameIt) {
  // The cage refers to its own lift by the name in this file. That lift is renamed twice, by
  // tall_lift and by the scene, and another object now bears the old name, but the reference must
  // still find its own.
  Give("templates/lift.json", R"({"name": "lift", "tag": "own", "children": [
    {"name": "cage", "Everything": {"friend_there": "lift"}}]})");
  Give("templates/tall_lift.json", R"({"template": "lift", "name": "tall lift"})");
  Give("scenes/room.json", R"({"objects": [
    {"name": "lift", "tag": "another"}, {"template": "tall_lift", "name": "first"}]})");
  ASSERT_TRUE(Open("room"));
  EXPECT_EQ(Find<Everything>()->friend_there->tag(), "own");
}

TEST_F(TemplateTest, AnInactiveOneIsCreatedWhenItWakes) {
  // It refers to its own kind, as whatever makes more of itself does.
  Give("templates/seed.json",
       R"({"name": "seed", "Everything": {"mood": "Wild", "other": "seed",
           "waves": [{"height": 1}, {"height": 2, "counts": [3, 4]}]}})");
  // The template names itself in a field, so loading it must not go round forever.
  Ref<Object> seed = InstantiateInactive(Load<Template>("seed"), {1, 2, 3});
  Frames(2);
  // Being placed inactive, it is neither made nor does it play, yet its fields are already filled,
  // as the next checks show.
  EXPECT_EQ(Take(), "");
  Everything& part = *seed->Get<Everything>();
  EXPECT_EQ(part.mood, Mood::Wild);
  EXPECT_EQ(part.waves[1].counts, (std::vector<int>{3, 4}));
  seed->SetActive(true);
  // It is made as soon as it wakes, without waiting for a frame.
  EXPECT_EQ(Take(), "seed(Clone) made\n");
  Frames(1);
  EXPECT_EQ(Take(), "seed(Clone) plays\n");
  Instantiate(part.other);
  EXPECT_EQ(Take(), "seed(Clone) made\n");
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(TemplateTest, AFieldMayDescribeATemplateOnTheSpot) {
  Give("templates/seed.json", R"({"name": "seed", "Everything": {"word": "s"}})");
  // The field holds a changed seed: the word comes from the file, the count and the leaf from
  // here. The reference to the leaf lies inside the description, too, and so must find the leaf of
  // whichever seed is grown. The line with slashes shows that files may hold comments.
  Give("templates/pot.json", R"({
    // A pot grows one seed after the other, all of one kind.
    "name": "pot", "Everything": {"word": "p", "other": {
      "template": "seed", "Everything": {"count": 3, "spot": "leaf"}, "children": [{"name": "leaf"}]
    }}})");
  Ref<Object> pot = Instantiate(Load<Template>("pot"));
  Loaded<Template> seed = pot->Get<Everything>()->other;
  ASSERT_TRUE(seed);
  Ref<Object> grown = Instantiate(seed, {4, 0, 0});
  EXPECT_EQ(Tree(*grown), "seed(Clone) 3s (leaf)");
  EXPECT_EQ(grown->Get<Everything>()->spot->object().name(), "leaf");
  // A second pot gets the very same template, so the description is not made anew for each one.
  EXPECT_EQ(Instantiate(Load<Template>("pot"))->Get<Everything>()->other, seed);
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(TemplateTest, AReferenceToATransformMayHoldAPlace) {
  Give("scenes/room.json", R"({"objects": [
    {"name": "lift", "position": [10, 1], "Everything": {"spot": [2, 5]}}]})");
  ASSERT_TRUE(Open("room"));
  Ref<Transform> spot = Find<Everything>()->spot;
  // The place is relative to the lift: 10 + 2 and 1 + 5. When the lift goes to the origin the spot
  // goes with it.
  EXPECT_EQ(spot->position(), vec3(12, 6, 0));
  Find<Everything>()->transform().SetPosition(vec3(0));
  EXPECT_EQ(spot->position(), vec3(2, 5, 0));
}

TEST_F(TemplateTest, WhatIsForgottenIsReadAgain) {
  Give("templates/crate.json", R"({"name": "crate", "tag": "oak"})");
  Ref<Object> old = Instantiate(Load<Template>("crate"));
  Give("templates/crate.json", R"({"name": "crate", "tag": "elm"})");
  // The file has changed, but the template was kept from the first load. Forgetting affects later
  // loads and leaves what already stands as it was.
  EXPECT_EQ(Instantiate(Load<Template>("crate"))->tag(), "oak");
  Resources::Forget(typeid(Template));
  EXPECT_EQ(Instantiate(Load<Template>("crate"))->tag(), "elm");
  EXPECT_EQ(old->tag(), "oak");
}

}  // namespace
