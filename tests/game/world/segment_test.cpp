/*
 * Plays small chapters made of JSON text and checks what a segment builds, keeps and destroys when
 * the hero walks in, walks back or dies. A test hands lists of things to Begin(), goes on with
 * WalkInto() or Die(), lets Frames() pass, since building and clearing take time, and then looks
 * into Segment(i). References held across a death tell whether an object stayed or was made anew,
 * and the text from Tree() tells whether a segment is whole again. The static startSegment of Menu
 * or World has to be set before Begin().
 */
#include "engine/random.h"
#include "game/world/assets.h"
#include "tests/game/world/chapter_stage.h"

namespace {

// Names another thing of its segment. The name is looked up when In() is called, so the component
// can outlive the object that it means and still find the next one of that name.
struct Pointer : Component {
  ThingRef other;
  BOOST_DESCRIBE_CLASS(Pointer, (Component), (other), (), ())
};

// Says what begins in play, and what it sees of the others then.
struct Riser : Component {
  // Tells how many children the segment has at the moment of the first Start. A thing that woke
  // before its neighbours were made would see fewer of them.
  void Start() override {
    Happens(object().name(), " sees ", object().parent()->children().size());
  }
  BOOST_DESCRIBE_CLASS(Riser, (Component), (), (), ())
};
// Makes both types known by name, so that the JSON of the tests can ask for "Pointer" and "Riser".
COMPONENTS(Pointer, Riser);

// One thing of each sort that a death or an entrance treats differently: the pointer is not reset
// and stays, block and rock are made anew, and the door is there when he begins in this segment
// but not when he walks in. The text has no brackets, because Begin() takes it as the inside of a
// list.
constexpr const char* kThings = R"(
  {"name": "pointer", "Pointer": {"other": "block"}, "reset": false},
  {"template": "crate", "name": "block", "position": [3, 0], "words": "up-rise", "Assets": {}},
  {"template": "crate", "name": "rock", "position": [5, 0]},
  {"template": "crate", "name": "door", "beforeTrigger": true})";

struct SegmentTest : ChapterStage {
  // Holds for each test of this fixture: a fault that nobody cleared fails it, even if its own
  // checks went well.
  ~SegmentTest() override { EXPECT_EQ(faults, std::vector<std::string>()); }
  // Looks the name up at each call. After a death this gives the new block, while a reference
  // taken earlier is empty.
  static Ref<Object> Pointed() {
    Ref<Pointer> pointer = ::Find<Pointer>();
    return pointer->other.In(*pointer);
  }
};

TEST_F(SegmentTest, ADeathBringsBackWhatItMay) {
  ASSERT_TRUE(Begin({kThings}));
  WorldTriggers& segment = Segment(0);
  // These references don't keep their objects alive. Once a death has destroyed the first hero and
  // the block they read as false, which is what the checks below rely on.
  Ref<Object> first_hero = World::hero, pointer = segment.Find("pointer"), block = Pointed();
  ASSERT_TRUE(first_hero && block);
  std::string before = Tree(segment.object());
  // A child of the segment, so it would show in the tree and spoil the last comparison if the
  // death didn't take it along.
  World::destroyOnDeathAdditionalGameObjects.push_back(
      MakeObject("made in play", segment.object()));
  World::Instance()->startPoint->SetPosition(vec2(9, 0));  // a checkpoint
  Die();
  Frames(1);
  EXPECT_FALSE(first_hero);
  ASSERT_TRUE(World::hero);
  EXPECT_EQ(World::hero->transform().position().x, 9);
  EXPECT_EQ(segment.Find("pointer"), pointer) << "it stays as it was";
  EXPECT_FALSE(block);
  EXPECT_TRUE(Pointed()) << "whoever means it finds the new one";
  // The list of what answers to words has to be filled again as well, or the word would go on
  // calling the destroyed block.
  EXPECT_EQ(WordCraft::staticWCAssets[0], Pointed());
  EXPECT_EQ(Tree(segment.object()), before);
}

TEST_F(SegmentTest, HeBeginsBesideLettersThatLieThereOrOnTopOfThem) {
  ASSERT_TRUE(Begin({""}));
  Ref<Object> ground = MakeObject("ground");
  ground->SetLayer(World::ground);
  ground->transform().SetPosition(vec2(9, -0.5f));
  ground->Add<BoxCollider>().SetSize({40, 1});
  Ref<Object> letter = MakeObject("letter");
  letter->SetLayer(World::letter);
  BoxCollider& box = letter->Add<BoxCollider>();
  Ref<Object> roof = MakeObject("roof");
  roof->SetLayer(World::ground);
  roof->transform().SetPosition(vec2(9.4f, 5));
  roof->Add<BoxCollider>().SetSize({4, 1});
  // The letter is centred at 9.4, and the top of the ground is at 0. A width of 1 covers 8.9 to
  // 9.9: from 9 he is moved back to 8, from 9.4 on to 10.4. A width of 12 covers 3.4 to 15.4 and
  // leaves no room beside it, so he stands on top, at 2. The underside of the roof is at 4.5,
  // which leaves half a unit above a letter of height 4: too little to stand in.
  struct {
    const char* where;
    vec2 size;
    float begins;
    vec2 place;
    bool low = false;  // there is a roof above them
  } cases[] = {{"nothing lies there", {1, 2}, 7, {7, 0}},
               {"beside it", {1, 2}, 9, {8, 0}},
               {"on the side of his way on", {1, 2}, 9.4f, {10.4f, 0}},
               {"there is no room", {12, 2}, 9.4f, {9.4f, 2}},
               {"he couldn't jump over it", {1, 4}, 9.4f, {9.4f, 4}},
               {"nor stand on it", {1, 4}, 9.4f, {10.4f, 0}, true},
               {"nor is there any room", {12, 4}, 9.4f, {9.4f, 0}, true}};
  for (const auto& [where, size, begins, place, low] : cases) {
    roof->SetActive(low);
    box.SetSize(size);
    // Half its height up, so that a letter of each size rests on the ground at 0.
    letter->transform().SetPosition(vec2(9.4f, size.y / 2));
    World::Instance()->startPoint->SetPosition(vec2(begins, 0));
    Die();
    Frames(1);
    ASSERT_TRUE(World::hero);
    EXPECT_NEAR(World::hero->transform().position().x, place.x, 0.1f) << where;
    EXPECT_NEAR(World::hero->transform().position().y, place.y, 0.6f) << where;
  }
  // On this list the letter is destroyed by the death. It still has the size 12 by 4 of the last
  // case and would be in his way at 9, so a height of 0 shows that it was gone before his place
  // was chosen.
  World::destroyOnDeathAdditionalGameObjects.push_back(letter);
  World::Instance()->startPoint->SetPosition(vec2(9, 0));
  Die();
  Frames(1);
  EXPECT_NEAR(World::hero->transform().position().y, 0, 0.5f) << "that one went with his last life";
}

TEST_F(SegmentTest, ALetterThatIsNamedWithItsPathIsNoLooseOne) {
  // Two files for the same letter, told apart by the name of their child. The plain name has to
  // lead to the folder of loose letters and the name with a path to the other one.
  Give("templates/letters/s.json", R"({"children": [{"name": "loose"}]})");
  Give("templates/carved/s.json", R"({"children": [{"name": "in stone"}]})");
  ASSERT_TRUE(Begin({R"({"letters": {"s": 3, "carved/s": [5, 0.75]}})"}));
  const auto& things = Segment(0).things;
  ASSERT_EQ(things.size(), 2);
  EXPECT_EQ(things[0].object->Child(0)->name(), "loose");
  EXPECT_EQ(things[1].object->Child(0)->name(), "in stone");
}

TEST_F(SegmentTest, AClipHidesTheLetterF) {
  for (std::string letter : {"e", "f"})
    Give("templates/letters/" + letter + ".json", R"({"LetterChilds": {"triggerLetter": "says"},
      "children": [{"name": "says", "BoxCollider": {}, "Letter": {"addLetterToWc": false, "thisLetter": ")" +
                                                      letter + R"("}}]})");
  ASSERT_TRUE(
      Begin({R"({"letters": {"e": 3, "f": 5}}, {"name": "leaf", "children": [{"name": "fold"}],
    "SplitLetterFParenting": {"tempParent": "fold"}})"}));
  // Things keep the order in which they are listed, so index 1 is the f. The e before it is there
  // as a letter that could be taken by mistake.
  Ref<Object> f = Segment(0).things[1].object, leaf = Segment(0).Find("leaf");
  leaf->Send("ParentLetterF");
  EXPECT_EQ(f->parent(), leaf->Child("fold"));
  EXPECT_FALSE(f->active());
}

TEST_F(SegmentTest, WhoWalksBackFindsNothingNew) {
  // He begins in the second segment, so the first was never built. Going back must neither build
  // it nor make it the current one: triggerNumber stays 1.
  Menu::startSegment = 1;
  ASSERT_TRUE(Begin({kThings, ""}));
  WalkInto(0);
  Frames(9);
  EXPECT_EQ(World::segment->triggerNumber, 1);
  EXPECT_FALSE(Segment(0).Find("block"));
}

// He may have come by there, or begun further on.
TEST_F(SegmentTest, WhoWalksBackFindsWhatRemains) {
  // Beginning at 0 he has the rock and the ladder, and leaving clears the rock away. Beginning at
  // 1 the first segment is passed over, and the ladder has to be made all the same. Both ways must
  // end alike.
  for (int begins : {0, 1}) {
    Menu::startSegment = begins;
    ASSERT_TRUE(Begin({R"({"name": "rock"}, {"name": "ladder", "remains": true})", ""}));
    WalkInto(1);
    Frames(45);
    EXPECT_TRUE(Segment(0).Find("ladder") && Segment(0).Find("ladder")->active());
    EXPECT_FALSE(Segment(0).Find("rock"));
  }
}

// What would help him on from there is gone.
TEST_F(SegmentTest, WhoWalksBackPassesNoCheckpoint) {
  Menu::startSegment = 1;
  ASSERT_TRUE(Begin({R"({"name": "check", "position": [20, 0], "remains": true,
    "BoxCollider": {"trigger": true}, "HeroSpawnPosition": {}})",
                     ""}));
  const vec3 start = World::Instance()->startPoint->position();
  // Set right into the checkpoint's zone and kept there for two frames, which is how a checkpoint
  // is passed in a segment that he walks into forwards.
  World::hero->transform().SetPosition(vec2(Segment(0).Find("check")->transform().position()));
  Frames(2);
  EXPECT_EQ(World::Instance()->startPoint->position(), start);
}

TEST_F(SegmentTest, ASetGoesWithTheLightAndNotWithItsThing) {
  ASSERT_TRUE(
      Begin({R"({"name": "engine", "children": [{"name": "wheel", "Backdrop": {}}]})", ""}));
  MakeObject("camera")->Add<Camera>().main = true;
  WalkInto(1);
  Frames(45);
  EXPECT_FALSE(Segment(0).Find("engine"));
  // Looked for directly below the segment: the wheel has to be taken out of the engine before that
  // is destroyed, or it would go with its parent.
  EXPECT_TRUE(Segment(0).object().Child("wheel"));
}

TEST_F(SegmentTest, ACheckpointChangesWhatADeathBrings) {
  ASSERT_TRUE(
      Begin({R"({"name": "crate", "template": "crate"}, {"name": "check", "position": [20, 0],
    "BoxCollider": {"trigger": true}, "HeroSpawnPosition": {"newStartPoint": [3, 1]},
    "ReplaceInstantiationAsset": {"thing": "crate", "prefab": "boulder"}})"}));
  // A death before the checkpoint still brings him back to 0 and keeps the crate; the change comes
  // with the touch at 20.
  Die();
  Frames(1);
  EXPECT_EQ(vec2(World::hero->transform().position()), vec2(0));
  World::hero->transform().SetPosition(vec2(20, 0));
  Frames(2);
  World::hero->transform().SetPosition(vec2(0, 0));
  // The first touch sets the start to the checkpoint's 20, 0 plus 3, 1, which is 23, 1. This
  // raises it to 23, 3. If the second touch counted, it would be put back to 23, 1.
  World::Instance()->startPoint->Translate({0, 2});  // as the next one has it
  Frames(2);
  World::hero->transform().SetPosition(vec2(20, 0));
  Frames(2);
  Die();
  Frames(1);
  EXPECT_EQ(vec2(World::hero->transform().position()), vec2(23, 3)) << "it counts only once";
  // A thing is found by the name in its entry, which stays crate, while the object made for it now
  // comes from the other prefab.
  EXPECT_EQ(Segment(0).Find("crate")->name(), "boulder(Clone)");
}

// What he leaves behind goes when he comes in, as far as the segment says so.
TEST_F(SegmentTest, WhatHeLeavesBehindGoesAsFarAsItsSuccessorSays) {
  // The words in left stand for what remains, a dash for what is gone. By default all of it goes;
  // with numberOfObsoleteSegments at 1 the first segment is cleared, and the second and the smoke
  // stay.
  struct {
    const char* says;
    const char* left;  // of the first segment, of the second, and of what was made in play
  } cases[] = {
      {R"({})", "- - -"},
      {R"({"destroyObsoleteObjects": false})", "crate crate smoke"},
      {R"({"numberOfObsoleteSegments": 1})", "- crate smoke"},
      {R"({"doNotDestroyAditionalGameObjects": true})", "- - smoke"},
  };
  for (const auto& [says, left] : cases) {
    SCOPED_TRACE(says);
    const char* crate = R"({"template": "crate", "name": "crate"})";
    Give("templates/last.json",
         Log::Join(R"({"template": "segment", "WorldTriggers": )", says, "}"));
    // The second segment destroys nothing when he comes in. Otherwise the first crate would be
    // gone before he reaches the last one, whose setting is the one in question.
    Give("templates/second.json", R"({"template": "segment",
        "WorldTriggers": {"destroyObsoleteObjects": false}})");
    Resources::UnloadUnused();
    ASSERT_TRUE(Begin({crate, crate, ""}, {"segment", "second", "last"}));
    WalkInto(1);
    Frames(3);
    Ref<Object> smoke = MakeObject("smoke");
    World::additionalGameObjects.push_back(smoke);
    WalkInto(2);
    Frames(45);
    std::string there;
    for (int i : {0, 1}) there += Segment(i).object().Child("crate(Clone)") ? "crate " : "- ";
    // The reference to the smoke turns false once the object is destroyed.
    EXPECT_EQ(there + (smoke ? "smoke" : "-"), left);
  }
}

TEST_F(SegmentTest, EachSaysWhichEchoIsHeardInIt) {
  // Each segment has its own copy of the rooms and names the zone by its index there: 0 is the
  // cave and 1 the hall. The zone that isn't chosen has to be inactive.
  Give("templates/rooms.json", R"({"name": "rooms", "ReverbZonesManager": {"reverbZones": ["cave",
      "hall"]}, "children": [{"name": "cave"}, {"name": "hall"}]})");
  for (int room : {0, 1})
    Give(Log::Join("templates/room ", room, ".json"),
         Log::Join(R"({"template": "segment", "children": [{"template": "rooms"}], "WorldTriggers":
           {"myReverbZoneManager": "rooms", "activeReverbZoneIndex": )",
                   room, "}}"));
  ASSERT_TRUE(Begin({"", ""}, {"room 0", "room 1"}));
  EXPECT_FALSE(Segment(0).object().Child("rooms/hall")->active());
  WalkInto(1);
  EXPECT_FALSE(Segment(1).object().Child("rooms/cave")->active());
  EXPECT_TRUE(Segment(1).object().Child("rooms/hall")->active());
}

TEST_F(SegmentTest, AnOpeningIsLeftOutWhereSomebodyWorksAndInADemo) {
  // Either setting alone is enough to leave the opening out. Then the thing with the rule
  // "opening" isn't there, and the hero is complete from the start.
  struct {
    const char *chapter, *segment;
    bool opens;
  } cases[] = {{"{}", "{}", true},
               {"{}", R"({"debuggingLevelSegment": true})", false},
               {R"({"worldIsDemo": true})", "{}", false}};
  for (const auto& [chapter, segment, opens] : cases) {
    SCOPED_TRACE(Log::Join(chapter, segment));
    Give("templates/first.json",
         Log::Join(R"({"template": "segment", "WorldTriggers": )", segment, "}"));
    Give("scenes/edition.json", Log::Join(R"({"objects": [
        {"name": "World", "tag": "world", "WordCraft": {}, "World": {"startPoint": "start"}, "Chapter": )",
                                          chapter, R"(}, {"name": "start"},
        {"template": "first", "WorldTriggers": {"rules": ["opening"],
          "things": [{"template": "crate", "name": "opening", "reset": false}]}}]})"));
    Resources::UnloadUnused();
    ASSERT_TRUE(Open("edition"));
    // Drops what was reported while this bare scene was opened, because the fixture fails on a
    // fault left at its end. What the two frames report still counts.
    faults.clear();
    Frames(2);
    EXPECT_EQ(World::playingIntro, opens);
    EXPECT_EQ(World::completeHero, !opens);
    EXPECT_EQ(bool(Segment(0).Find("opening")), opens);
  }
}

TEST_F(SegmentTest, NightFallsAndEndsInRealTime) {
  ASSERT_TRUE(Begin({""}));
  // Game time stands still from here on, so whatever still moves runs by the real clock.
  Time::SetScale(0);
  Frames(60);
  EXPECT_EQ(Chapter::Instance()->night, 0);
  Ref<Object> hero = World::hero;
  World::death = true;
  // The new life has to come between the 20th and the 27th frame. Up to then the old hero must not
  // be replaced.
  Frames(20);
  EXPECT_EQ(World::hero, hero) << "he lies there while it gets dark";
  Frames(7);
  EXPECT_NE(World::hero, hero);
  EXPECT_FALSE(World::death);
}

TEST_F(SegmentTest, WhoWalksInFindsAllThingsAwakeAtOnce) {
  ASSERT_TRUE(
      Begin({"", R"({"name": "a", "Riser": {}}, {"name": "b"}, {"name": "c", "Riser": {}})"}));
  WalkInto(1);
  // Nothing may have begun right after he walks in. The things are built over the next frames
  // while WORLD_BUILDING_UP is set, and wake together when it is cleared, so a already sees all 3
  // although c comes after it.
  EXPECT_EQ(Take(), "");
  EXPECT_TRUE(WordCraft::WORLD_BUILDING_UP);
  Frames(4);
  EXPECT_EQ(Take(), "a(Clone) sees 3\nc(Clone) sees 3\n");
  EXPECT_FALSE(WordCraft::WORLD_BUILDING_UP);
  EXPECT_EQ(World::Instance()->startPoint->position(), Segment(1).transform().position());
}

TEST_F(SegmentTest, WhatComesNextIsThereBeforeHeSeesIt) {
  ASSERT_TRUE(Begin({"", R"({"name": "tree", "position": [9, 0], "SpriteRenderer": {}},
    {"name": "behind him", "position": [-1, 0], "SpriteRenderer": {}}, {"name": "trap", "position": [9, 0]})"}));
  Camera& eye = MakeObject("eye")->Add<Camera>();
  eye.main = true;
  const vec3 entrance = Segment(1).transform().position();
  auto awake = [](const char* name) {
    Ref<Object> thing = Segment(1).Find(name);
    return thing && thing->active();
  };
  // The right edge of the picture is the camera's place plus its reach, here 20 before the
  // entrance. The tree stands 9 behind the entrance, so it is 29 out of sight.
  eye.transform().SetPosition(entrance - vec3(eye.reach().x + 20, 0, 0));
  Frames(9);
  EXPECT_FALSE(Segment(1).Find("tree")) << "he is far away";
  // The edge is now 5 before the entrance and the tree 14 beyond it: still unseen, but near enough
  // to be built.
  eye.transform().Translate({15, 0});
  Frames(9);
  EXPECT_TRUE(awake("tree"));
  // The trap has nothing to show, and the other thing lies before the entrance. Neither is made
  // early, though the latter is even nearer to the picture than the tree.
  EXPECT_FALSE(awake("behind him") || awake("trap")) << "both wait for him";
  Ref<Object> tree = Segment(1).Find("tree");
  WalkInto(1);
  EXPECT_TRUE(awake("tree") && awake("behind him") && awake("trap"));
  // What was built early is taken over when he walks in. A second tree would be another object.
  EXPECT_EQ(Segment(1).Find("tree"), tree);
}

TEST_F(SegmentTest, ADeathWhileItIsBuiltFindsItWhole) {
  ASSERT_TRUE(Begin({"", kThings}));
  WalkInto(1);
  // No frame passes between walking in and dying, so the death meets a segment whose things aren't
  // all there yet. It has to end with pointer, block and rock, each once.
  Die();
  Frames(5);
  EXPECT_EQ(Segment(1).object().children().size(), 3) << "and the door belongs to who begins here";
  EXPECT_TRUE(Pointed()->active());
  EXPECT_FALSE(WordCraft::WORLD_BUILDING_UP);
}

TEST_F(SegmentTest, BeginsWhereItIsToldTo) {
  World::startSegment = "segment 2";
  ASSERT_TRUE(
      Begin({kThings, "", R"({"template": "crate", "name": "door", "beforeTrigger": true})"}));
  EXPECT_EQ(Menu::segmentNumber, 2);
  EXPECT_TRUE(Segment(2).Find("door"));
  EXPECT_EQ(Segment(0).object().children().size(), 0);
  // Two segments lie before this one, and each exit moves the next by 100, 5. The first ones have
  // to count for the place although their things aren't built.
  EXPECT_EQ(World::hero->transform().position(), vec3(200, 10, 0))
      << "each begins at the last exit";
}

TEST_F(SegmentTest, AWordThatWasSwitchedWorksAgainAfterADeath) {
  ASSERT_TRUE(Begin({R"({"template": "crate", "words": "up", "Assets": {}})"}));
  // Replaces the word that the thing answers to. The death has to fill the list from the segment's
  // entry again, or up would stay without effect.
  WordCraft::SwitchAllowedToJustWord("up", "!", false);
  ASSERT_EQ(WordCraft::allowedWords[0], "!");
  Die();
  EXPECT_EQ(WordCraft::allowedWords[0], "up");
}

// The same objects every time, however he died and wherever he went.
TEST_F(SegmentTest, AThousandDeathsAndChangesLeaveNothingBehind) {
  constexpr int kSegments = 4;
  std::vector<std::string> first_time(kSegments);
  size_t objects = 0;
  // Counts deaths and changes over several chapters: each pass begins a new one and plays it to
  // its last segment, until there have been 1000 deeds.
  for (int deeds = 0; deeds < 1000;) {
    ASSERT_TRUE(Begin(std::vector<std::string>(kSegments, kThings)));
    for (int now = 0; now < kSegments; ++deeds) {
      // A different number of frames each time, so that deaths fall before, during and after the
      // building of a segment.
      Frames(Random::Int(0, 6));
      World::additionalGameObjects.push_back(MakeObject("smoke"));
      if (Random::Int(0, 3) > 0) {
        Die();
        continue;
      }
      // One more death before he goes on, so that the tree is always taken from a new life. A
      // segment just walked into has no such history, and the comparison would be uneven.
      Die();
      Frames(45);  // until the last segment has gone, too
      std::string here = Tree(Segment(now).object());
      // The first tree of each segment is the measure for all later passes.
      if (first_time[now].empty()) first_time[now] = here;
      ASSERT_EQ(here, first_time[now]);
      // Nothing in these segments is marked to remain, so the ones behind him have to be empty.
      for (int i = 0; i < now; ++i) ASSERT_EQ(Tree(Segment(i).object()), "");
      if (++now < kSegments) WalkInto(now);
    }
    size_t count = FindAll<Transform>().size();
    if (objects == 0) objects = count;
    ASSERT_NEAR(static_cast<double>(count), static_cast<double>(objects), 1000);
  }
}

// Unlike SegmentTest it doesn't demand an empty list of faults at the end, since its tests are
// there to cause them. The door's animator has a state but no flag, which one of the cases needs.
struct SegmentFaults : ChapterStage {
  SegmentFaults() { Give("animations/door.json", R"({"states": {"shut": {}}})"); }
};

// The children here are no things of the list, but what they name is looked up in it too. The
// first one means the block and is right, so exactly one fault may come.
TEST_F(SegmentFaults, WhatOnlyStandsThereMayNameNothingElseEither) {
  Give("scenes/chapter.json", R"({"objects": [{"name": "segment",
    "WorldTriggers": {"things": [{"name": "block"}]},
    "children": [{"Pointer": {"other": "block"}}, {"Pointer": {"other": "blok"}}]}]})");
  EXPECT_FALSE(Open("chapter"));
  ASSERT_EQ(faults.size(), 1u);
  EXPECT_NE(faults[0].find("no thing of this segment is called \"blok\""), std::string::npos);
}

TEST_F(SegmentFaults, AreReportedWithTheirPlace) {
  struct {
    const char *things, *fault;
  } cases[] = {
      {R"({"name": "a"}, {"name": "a"})", "another thing has this name"},
      {R"({"words": "up-lift", "Assets": {}}, {"words": "key-up", "Assets": {}})",
       "[1]: another thing waits for \"up\": hang both on one of kind \"multiple\""},
      {R"({"name": "a", "Pointer": {"other": "dom"}})",
       "no thing of this segment is called \"dom\""},
      {R"({"words": "up"})", "nothing here answers to \"up\": it has no Assets"},
      {R"({"words": "up", "Assets": {"assetType": "wcs_as_bools"}, "Animator": {"controller": "door"}})",
       "nothing here answers to \"up\": its animator \"door\" has no flag of that name"},
      {R"({"CarvedWord": {"word": "glow"}})",
       "expected a carved word and the letter that it lacks, such as \"g[low]\", found \"glow\""},
      {R"({"template": "things[0]: template: expected a template that can be read, found \"cart\""})",
       "things[0]: template: expected a template that can be read, found \"cart\""},
  };
  // The fixture lives through all cases, so the list is emptied for each. The first fault is the
  // one compared, because others may follow from it.
  for (const auto& [things, fault] : cases) {
    faults.clear();
    EXPECT_FALSE(Begin({things}));
    ASSERT_FALSE(faults.empty()) << things;
    EXPECT_NE(faults[0].find(fault), std::string::npos) << faults[0];
  }
}

}  // namespace
