// What clips and triggers of a level can ask for.
#include "engine/graphics/camera.h"
#include "game/cinematics/camera_focus.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/play/hero.h"
#include "game/world/additional_objects_to_trigger.h"
#include "game/world/assets.h"
#include "game/world/simple_animation_events.h"
#include "tests/game/hero/hero_stage.h"
#include "tests/game/world/chapter_stage.h"

namespace {

// Begin clears the faults of opening a chapter, so the destructor sees those that came after the
// last Begin. Each test must end without any, even where it does not ask.
struct LevelCallsTest : ChapterStage {
  ~LevelCallsTest() override { EXPECT_EQ(faults, std::vector<std::string>()); }
  // Looks the thing up anew with each call, so after a death it finds the one that took the place
  // of the old.
  static Ref<Object> Thing(const std::string& name) { return Segment(0).Find(name); }
};

TEST_F(LevelCallsTest, AClipSaysHowFarItsThingHasCome) {
  // The clip names itself broken at 0.1, makes the crate and puts the o away at 0.2, and brings
  // the crate to its place at 0.4.
  Give("animations/egg.json",
       R"({"states": {"hatches": {"events": {"0.1": {"SetAnimationName_Name": "broken"},
      "0.2": {"InstantiatePrefabWithoutPosition": null, "DisableReplacedLetter": null}, "0.4": "RepositionNewObject"}, "length": 1}}})");
  ASSERT_TRUE(Begin({R"({"name": "egg", "position": [7, 0], "Animator": {"controller": "egg"},
    "SimpleAnimationEvents": {"prefab": "crate", "letterToReplace": "o"},
    "children": [{"name": "o"}]})"}));
  Ref<SimpleAnimationEvents> egg = Thing("egg")->Get<SimpleAnimationEvents>();
  EXPECT_EQ(egg->GetAnimationName(), "");
  // These frames must end between the events at 0.2 and 0.4, when the crate exists but still waits
  // far away. The next fifteen pass the last event.
  Frames(15);
  EXPECT_EQ(egg->GetAnimationName(), "broken");
  EXPECT_FALSE(Thing("egg")->Child("o")->active());
  EXPECT_EQ(egg->NewObject()->transform().position(), vec3(-1000, 100, 0)) << "out of sight";
  Frames(15);
  EXPECT_EQ(egg->NewObject()->transform().position(), vec3(7, 0, 0));
  // Kept in a reference of its own, which turns false once the crate is destroyed. So the test
  // sees that a death also takes away what a clip has made.
  Ref<Object> hatched = egg->NewObject();
  Die();
  Frames(1);
  EXPECT_FALSE(hatched);
}

// The first word scrambler is shown at length, but not twice.
TEST_F(LevelCallsTest, WhoHasUsedTheScramblerSeesLessOfIt) {
  Give("animations/scene.json", R"({"parameters": {"seen": "trigger"}, "states": {"waits": {"to":
      {"is over": "seen"}}, "is over": {"events": {"0": "ActivateTriggersAfterCinematic"}}}})");
  // The glance starts disabled and the long look enabled. For one who knows the scrambler the two
  // must have changed places, and for one who does not they stay as written.
  for (bool knows_it : {false, true}) {
    Menu::wordScramblerTutButtonTextShownDone = knows_it;
    ASSERT_TRUE(Begin({R"({"name": "platform", "Animator": {"controller": "scene"},
      "CraftPlatformTriggerSetup": {"triggerAfterCinematic": "after",
        "changeCameraFocusScripts": ["glance", "long look"]},
      "children": [{"name": "glance", "ChangeCameraFocus": {"enabled": false}},
        {"name": "long look", "ChangeCameraFocus": {}}, {"name": "after", "active": false}]})"}));
    Ref<Object> platform = Thing("platform");
    EXPECT_EQ(platform->Child("glance")->Get<ChangeCameraFocus>()->enabled(), knows_it);
    EXPECT_EQ(platform->Child("long look")->Get<ChangeCameraFocus>()->enabled(), !knows_it);
    EXPECT_FALSE(platform->Child("after")->active());
    // The trigger leads the animator to "is over", whose event at time 0 wakes the object named in
    // triggerAfterCinematic.
    platform->Get<Animator>()->SetTrigger("seen");
    Frames(3);
    EXPECT_TRUE(platform->Child("after")->active());
  }
  // The flag is static and would reach into the tests that follow.
  Menu::wordScramblerTutButtonTextShownDone = false;
}

TEST_F(LevelCallsTest, AThingForShowNeedsNoWord) {
  Give("animations/wheel.json", R"({"parameters": {"activate": false}, "states": {"stands": {},
      "turns": {"loop": true, "curves": {"angle": {"0": 0, "1": 90}}}}})");
  // Both things are put together from the same pieces, so they differ in their name, their word
  // and the component, Assets or Assets_Demo.
  const char *kThing = R"({"name": ")", *kKind = R"(", "words": ")",
             *kRest = R"(": {"assetType": "rotor", "animationStates": ["turns"]},
             "Animator": {"controller": "wheel"}})";
  ASSERT_TRUE(Begin({Log::Join(kThing, "wheel", kKind, R"(up", "Assets)", kRest, ", ", kThing,
                               "shown", kKind, R"(down", "Assets_Demo)", kRest)}));
  for (const char* name : {"wheel", "shown"}) {
    Thing(name)->Get<Assets>()->ActivateAsset(true, "up", nullptr);
    // A rotor halts when its word breaks, so the wheel keeps its angle over the nine frames. The
    // one for show turns on, though it is told the same, and of a word that is not even its own.
    Thing(name)->Get<Assets>()->ActivateAsset(false, "up", nullptr);
    float angle = Thing(name)->transform().angle();
    Frames(9);
    EXPECT_EQ(Thing(name)->transform().angle() != angle, name == std::string("shown")) << name;
  }
}

// From then on a double acts, before a camera of its own.
TEST_F(LevelCallsTest, AFilmTakesOverFromTheFight) {
  Give("animations/maw.json",
       R"({"states": {"ends": {"events": {"0.2": "SwitchToCinematicFenrir"}}}})");
  Give("animations/double.json", R"({"parameters": {"activate": "trigger"},
      "states": {"waits": {"to": {"acts": "activate"}}, "acts": {}}})");
  ASSERT_TRUE(Begin({R"({"name": "stage", "children": [
    {"name": "maw", "Animator": {"controller": "maw"},
      "FenrirEvents": {"fenrirCinematic": "double", "cinematicCamera": "film", "gamePlayFenrinr": "maw"}},
    {"name": "double", "Animator": {"controller": "double"}},
    {"name": "film", "Camera": {"enabled": false}}]})"}));
  Ref<Object> stage = Thing("stage");
  EXPECT_FALSE(stage->Child("film")->Get<Camera>()->enabled());
  // Long enough to pass the event at 0.2. That one call then has three effects: the camera of the
  // film goes on, the double gets its trigger "activate", and the maw is put to sleep.
  Frames(15);
  EXPECT_TRUE(stage->Child("film")->Get<Camera>()->enabled());
  EXPECT_EQ(stage->Child("double")->Get<Animator>()->state(), "acts");
  EXPECT_FALSE(stage->Child("maw")->active());
}

// One after the other, as clips of the same pillar would call them.
TEST_F(LevelCallsTest, APillarIsStruckUntilItFalls) {
  Give("animations/lamp.json", R"({"parameters": {"resetTrigger": "trigger"},
      "states": {"burns": {"to": {"is out": "resetTrigger"}}, "is out": {}}})");
  // The flag activate starts as true, so that Deactivate has something to change. Both triggers
  // lead out of "stands" alone, so the state tells which of them was let through.
  Give(
      "animations/pillar.json",
      R"({"parameters": {"activate": true, "activate_trigger": "trigger", "left": "trigger"}, "states": {
      "stands": {"to": {"moves on": "left", "trembles": "activate_trigger"}}, "trembles": {}, "moves on": {}}})");
  ASSERT_TRUE(Begin(
      {R"({"name": "pillar", "Animator": {"controller": "pillar"}, "SimpleAnimationEvents": {},
    "Trigger": {"triggerObjects": ["lamp"]}, "SetActiveFromAnimation": {"gameObj": "lamp"},
    "children": [{"name": "lamp", "Animator": {"controller": "lamp"}},
      {"name": "stone", "Body": {"kinematic": true}, "DestroyPillar": {}}]})"}));
  Ref<Object> pillar = Thing("pillar"), lamp = pillar->Child("lamp"),
              stone = pillar->Child("stone");
  Ref<Animator> clips = pillar->Get<Animator>();
  // Waits two frames for triggers to take effect, then tells the state of the pillar and what has
  // become of its parts: "off" when activate is false, the lamp by its state, asleep or gone, and
  // "falls" when the stone is no longer kinematic. Each step below changes one part of the line
  // and leaves the others as they were.
  auto seen = [&] {
    Frames(2);
    return Log::Join(clips->state(), clips->GetBool("activate") ? "" : ", off",
                     !lamp            ? ", no lamp"
                     : lamp->active() ? ", " + lamp->Get<Animator>()->state()
                                      : ", asleep",
                     stone->Get<Body>()->kinematic ? "" : ", falls");
  };
  EXPECT_EQ(seen(), "stands, burns");
  clips->SetTrigger("left");
  // No frame lies between setting the trigger and taking it back, so the animator has no time to
  // follow it.
  pillar->Send("ResetTrigger_Parameter", std::string("left"));
  EXPECT_EQ(seen(), "stands, burns") << "it has changed its mind";
  pillar->Send("ResetTriggerObjectsAnimators");
  EXPECT_EQ(seen(), "stands, is out");
  pillar->Send("Deactivate");
  EXPECT_EQ(seen(), "stands, off, is out");
  pillar->Send("DeactivateGameObject");
  EXPECT_EQ(seen(), "stands, off, asleep");
  // The first strike makes the pillar tremble and leaves the stone in place; the second sets the
  // stone free.
  pillar->Send("StrikeRocksWithStrikeCount", 1);
  EXPECT_EQ(seen(), "trembles, off, asleep");
  pillar->Send("StrikeRocksWithStrikeCount", 1);
  EXPECT_EQ(seen(), "trembles, off, asleep, falls");
  // This comes last, since the steps before it still ask for the lamp. The reference to it is then
  // empty, which seen looks at before it touches the lamp.
  pillar->Send("DestroyTriggerObjects");
  EXPECT_EQ(seen(), "trembles, off, no lamp, falls");
}

TEST_F(LevelCallsTest, ADeathBringsWhatWasThereWhenItBegan) {
  ASSERT_TRUE(Begin({R"({"name": "crate", "template": "crate"}, {"name": "lever", "reset": false,
    "ChangeResets": {"changes": [{"thing": "crate", "position": [5, 0]}]}})"}));
  // The round in which the change is refused comes first, so that it starts from a crate whose
  // reset nobody has changed: it returns to 0. In the second round the change is taken, and the
  // crate returns to 5.
  for (bool dead : {true, false}) {
    Hero::heroDied = dead;
    Thing("lever")->Send("ChangeResetIfHeroNotDead");
    // Put back before the death that follows, so that the flag counts for the one call above and
    // does not stay for other tests.
    Hero::heroDied = false;
    Die();
    Frames(1);
    EXPECT_EQ(Thing("crate")->transform().position().x, dead ? 0 : 5);
  }
}

// What no place of the game needs yet, all in one segment.
TEST_F(LevelCallsTest, ThingsSayMoreThanTheirWord) {
  Give("animations/lamps.json",
       R"({"parameters": {"left": false, "right": false}, "states": {"dark": {}}})");
  ASSERT_TRUE(Begin({R"(
    {"name": "a", "template": "crate"}, {"name": "b", "template": "crate"},
    {"name": "rope", "Assets": {"assetType": "CutRope"}, "ReplaceInstantiationAsset": [
      {"thing": "a", "prefab": "boulder"}, {"thing": "b", "prefab": "boulder"}]},
    {"name": "gate", "words": "close-open", "Assets": {"assetType": "simple", "noSolution": "close"}},
    {"name": "lamps", "Animator": {"controller": "lamps"}, "TriggerAnimation": [
      {"dictionaryType": "TUTORIAL_GATE", "parfametertype": "BOOLEAN", "booleanCondition": true,
       "animatorParameterName": "left"},
      {"parfametertype": "BOOLEAN", "booleanCondition": true, "animatorParameterName": "right"}]},
    {"name": "grate", "BoxCollider3D": {"trigger": true}, "DestroyObjectOnTrigger": {}},
    {"name": "leaf", "BoxCollider3D": {}})"}));

  // Two animations wait on the lamps, and the call names the type of the first. The second has no
  // type in its text and must leave "right" as it was.
  AdditionalObjectsToTrigger::TriggerAnimation(AdditionalObjectsToTrigger::TUTORIAL_GATE);
  Frames(2);
  const Animator& lamps = *Thing("lamps")->Get<Animator>();
  EXPECT_TRUE(lamps.GetBool("left") && !lamps.GetBool("right")) << "only one waits for it";
  // Neither is given a position, so the leaf lies in the grate from the start and is gone after
  // these two frames.
  EXPECT_TRUE(Thing("grate") && !Thing("leaf")) << "it floated in";

  // The chapter is part of the key under which the gate keeps its word, hence the 7 in
  // "gate(Clone)_7_0".
  Menu::chapterNumber = 7;
  for (const char* word : {"close", "open"})
    Thing("gate")->Get<Assets>()->ActivateAsset(true, word, nullptr);
  // The gate hears close and then open, and must have kept open, not the word that noSolution
  // names.
  EXPECT_EQ(SaveGameWrapper::getInstance().GetString("gate(Clone)_7_0"), "open");

  // The cut itself replaces nothing that is looked at here; the crates are compared after the
  // death, when they are made from the boulder. They are still found as "a" and "b", though the
  // objects themselves now bear the name of the new template.
  Thing("rope")->Get<Assets>()->ActivateAsset(true, "cut", nullptr);
  Die();
  Frames(1);
  for (const char* crate : {"a", "b"}) EXPECT_EQ(Thing(crate)->name(), "boulder(Clone)");
}

using HeroCallsTest = HeroStage;

TEST_F(HeroCallsTest, AClipHoldsLettersAndHisJumps) {
  // The calls below carry a number and no hero, so he is made known to the world first.
  World::hero = hero->object();
  World::myHeroController = hero;
  Ref<Object> shelf = MakeObject("shelf");
  Ref<LetterBehaviour> letter = MakeLetter("a", {20, 3});
  Pass(0.1f);
  shelf->Add<SimpleAnimationEvents>();
  // The calls go to the shelf, so the letter has to hang from it to be reached.
  letter->ParentTo(shelf->transform());
  // First held, then let go, so that each call is also seen to undo itself. The calls take 1 for
  // on and 0 for off, and the letter must be taken and kinematic together.
  for (bool held : {true, false}) {
    shelf->Send("SetAllParentedLettersKinematic_bitCondition", held ? 1 : 0);
    shelf->Send("BlockHeroJump_BitCondition", held ? 1 : 0);
    EXPECT_EQ(letter->taken, held);
    EXPECT_EQ(letter->thisRigisbody2D->kinematic, held);
    EXPECT_EQ(bool(hero->blockJump), held);
  }
}

}  // namespace
