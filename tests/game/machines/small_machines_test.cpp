/*
 * Checks machines that need few tests each: an elevator, a press that spells words on its doors, a
 * dome that catches the hero, a turning stair, and parts wired together in a scene. Some are built
 * here from bare components, others come from templates or from scene text given to the stage. The
 * tests then move time on by frames or seconds and compare positions, animator states and which
 * objects are active. World::hero and World::myHeroController are set by hand where a machine acts
 * on him.
 */
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"
#include "game/machines/elevator.h"
#include "game/machines/glas_dome_trap.h"
#include "game/machines/press_machine.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/world/world_triggers.h"
#include "tests/game/hero/hero_stage.h"

namespace {

using ElevatorTest = Playground;

TEST_F(ElevatorTest, JerksItsWayDownToTheBrake) {
  Ref<Elevator> car = MakeObject("car")->Add<Elevator>();
  car->object().Add<Body>().kinematic = true;
  car->object().Add<BoxCollider>();
  car->direction = -1;
  // Lets one frame of 0.02 seconds go by and returns the speed downwards in it. Each call moves
  // the car, so the checks below follow one another frame by frame.
  auto speed = [&] {
    float before = car->transform().position().y;
    Frames(1, 0.02f);
    return (before - car->transform().position().y) / 0.02f;
  };
  EXPECT_EQ(speed(), 0);
  car->StartMoving();
  // It gains 0.1 with each frame. After BrakeElevator() the next frame runs at 5.1 instead of
  // about 0.3, which is the jerk.
  EXPECT_NEAR(speed(), 0.1f, 0.01f);
  EXPECT_NEAR(speed(), 0.2f, 0.01f);
  car->BrakeElevator();
  EXPECT_NEAR(speed(), 5.1f, 0.01f);

  Ref<Object> brake = MakeObject("brake");
  brake->SetTag("move_brake");
  // Three units below the car, which at over 5 units a second is reached well within the 1.2
  // seconds that follow.
  brake->transform().SetPosition(car->transform().position() - vec3(0, 3, 0));
  brake->Add<BoxCollider>().SetTrigger(true);
  Frames(60, 0.02f);
  EXPECT_EQ(speed(), 0);
  EXPECT_EQ(brake->tag(), "Untagged") << "it works once";
  EXPECT_GT(car->transform().position().y, brake->transform().position().y);
}

struct CrashTest : HeroStage {};

TEST_F(CrashTest, WhoeverHasFoundHisBalanceGoesOn) {
  MakeFloor("ground", {0, 0}, {40, 1});
  World::myHeroController = hero;
  Pass(0.5f);
  Ref<Object> car = MakeObject("car"), brake = MakeObject("brake");
  car->Add<Body>().kinematic = true;
  car->Add<BoxCollider>();
  car->Add<Elevator>();
  brake->SetTag("move_brake");
  brake->Add<BoxCollider>().SetTrigger(true);
  // Car and brake are put in the same place, so they meet without the car having to travel.
  for (const Ref<Object>& thing : {car, brake}) thing->transform().SetPosition(vec2(0, 20));
  Pass(0.2f);
  // He is held from the jolt until his animation has left "balance", and must be free in that very
  // frame.
  EXPECT_TRUE(hero->blockHorizontalMovement);
  while (hero->animator->state() == "balance") Pass(0.02f);
  EXPECT_FALSE(hero->blockHorizontalMovement);
}

struct PressMachineTest : LetterStage {};

TEST_F(PressMachineTest, ChangesItsWordWhileItsFlapsAreShut) {
  Ref<Object> press = Instantiate(Load<Template>("chapter3/letter_box"));
  const PressMachine& machine = *press->Get<PressMachine>();
  // Reads the word off the doors by comparing each plate's sprite with those of the letters a to
  // z. A plate that is switched off adds nothing, so a short word reads without gaps.
  auto shown = [&] {
    std::string word;
    for (const Ref<Animator>& door : machine.doors) {
      SpriteRenderer& plate = *door->object().Child("plate")->Get<SpriteRenderer>();
      for (char letter = 'a'; plate.enabled() && letter <= 'z'; ++letter)
        if (plate.sprite == Load<Sprite>(std::string("letters/") + letter)) word += letter;
    }
    return word;
  };
  Play(1);
  EXPECT_EQ(shown(), "roast");
  press->Send("OpenRead");
  Play(1);
  // The short word comes first, so the longer one has to bring back plates that were switched off.
  for (const char* word : {"tea", "bread"}) {
    press->Send("ChangeInputName", std::string(word));
    // After 0.1 seconds the new word mustn't be readable yet, as the flaps have to close before it
    // changes.
    Play(0.1f);
    EXPECT_NE(shown(), word) << "one would see it happen";
    Play(1);
    EXPECT_EQ(shown(), word);
    for (const Ref<Animator>& door : machine.doors) EXPECT_EQ(door->state(), "open");
  }
}

TEST_F(PressMachineTest, OfItsLettersTheOneThatItsWordBeginsWithWaitsThere) {
  Ref<Object> r = Instantiate(Load<Template>("letters/r"), vec3(1, kAtRest, 0)),
              t = Instantiate(Load<Template>("letters/t"), vec3(1, kAtRest, 0));
  Ref<Object> press = Instantiate(Load<Template>("chapter3/letter_box"));
  WorldTriggers& segment = FindNamed("segment")->Add<WorldTriggers>();
  // Gives both letters the names by which the press refers to them.
  segment.things = {{.name = "r", .object = r}, {.name = "t", .object = t}};
  for (const Ref<Object>& thing : {r, t, press}) thing->SetParent(segment.object());
  PressMachine& machine = *press->Get<PressMachine>();
  machine.letters = {ThingRef("r"), ThingRef("t")};
  Play(1);
  // Names the letters that are active, so "rt" or an empty text would show that there are two or
  // none.
  auto there = [&] { return (r->active() ? "r" : "") + std::string(t->active() ? "t" : ""); };
  EXPECT_EQ(there(), "r") << "for ROAST";
  // Moves the r off its place at x = 1. When it returns in the later cases it must be back at 1,
  // which the check after the loop looks at.
  machine.Stamped()->masterLetter->Translate({0.4f, 0});  // he has pulled at it
  // The rows build on each other. TEA brings the t, and it stays for BREAD because neither letter
  // begins that word. REST can't exchange it while he holds it, and does once he lets go. For
  // TOAST the letter is already out, so the r stays.
  const struct {
    const char *word, *there;
    bool held, out;
  } kCases[] = {{"tea", "t", false, false},
                {"bread", "t", false, false},
                {"rest", "t", true, false},
                {"rest", "r", false, false},
                {"toast", "r", false, true}};
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.word);
    World::letterBeingTouched = c.held ? machine.Stamped()->masterLetter : nullptr;
    machine.theLetterIsOutOfPress = c.out;
    press->Send("ChangeInputName", std::string(c.word));
    Play(1);
    EXPECT_EQ(there(), c.there);
  }
  EXPECT_NEAR(machine.Stamped()->masterLetter->position().x, 1, 0.05f) << "not half out";
  EXPECT_EQ(machine.doors[0]->state(), "closing") << "for good, once its letter is out";
  // Static, so it mustn't point to a letter of this stage afterwards.
  World::letterBeingTouched = nullptr;
}

TEST_F(PressMachineTest, EatsItsWordPastWhoeverStandsThere) {
  Ref<Object> oven = Instantiate(Load<Template>("chapter3/letter_box"), vec3(20, 0, 0));
  WordCraft::ConfigureSegment({"feed"}, {oven}, {});
  std::vector<Ref<LetterBehaviour>> meal;
  // The letters stand at 8, 9.8, 11.6 and 13.4, well short of the oven at 20, so they have to
  // travel to it.
  float x = 8;
  for (const char* letter : {"f", "e", "e", "d"}) {
    meal.push_back(MakeLetter(letter, {x, kAtRest}));
    x += 1.8f;
  }
  Play(2);
  // Taken letters are passable, so nobody in their way can stop them.
  for (const Ref<LetterBehaviour>& letter : meal) EXPECT_TRUE(letter->taken && letter->passable);
  Play(6);
  EXPECT_EQ(oven->Get<Animator>()->state(), "open");
  EXPECT_TRUE(FindAll<Letter>().empty());
}

struct GlasDomeTest : HeroStage {};

TEST_F(GlasDomeTest, DrawsTheHeroToItsMiddleAndHidesHim) {
  MakeFloor("ground", {0, 0}, {40, 1});
  World::hero = hero->object();
  World::myHeroController = hero;
  Ref<Object> dome = MakeObject("dome");
  dome->transform().SetPosition(vec2(4, 0));
  Ref<GlasDomeTrap> trap = dome->Add<GlasDomeTrap>();
  Pass(0.2f);
  Collider& any = *hero->bodyCollider;
  // The test calls the trigger itself and sets lerpToCenterIndex by hand, so each stage of the
  // catch can be held still and looked at.
  trap->TriggerEnter(any);
  trap->lerpToCenterIndex = 0.5f;
  Pass(0.1f);
  // Halfway from 0 to the middle at 4.25, a little right of the dome's own x of 4.
  EXPECT_NEAR(place().x, 4.25f / 2, 0.05f);
  trap->TriggerEnter(any);
  EXPECT_TRUE(hero->headSprite->object().active()) << "he isn't there yet";
  trap->lerpToCenterIndex = 1;
  Pass(0.1f);
  EXPECT_NEAR(place().x, 4.25f, 0.05f);
  // The same call that did nothing at 0.5 hides him at 1, when he has arrived.
  trap->TriggerEnter(any);
  Pass(0.1f);
  EXPECT_FALSE(hero->headSprite->object().active());
}

TEST_F(GlasDomeTest, ABellComesDownOverWhoeverStepsUnderItsBait) {
  MakeFloor("ground", {0, 0}, {40, 1});
  World::hero = hero->object();
  World::myHeroController = hero;
  Instantiate(Load<Template>("machines/glass_bell"), {5, 0, 0});
  Pass(0.2f);
  // D is still down when the bell catches him, yet he has to end at its middle, again 0.25 right
  // of its own x.
  Hold("D", 1.7f);  // also over one who walks on
  EXPECT_NEAR(place().x, 5.25f, 0.1f);
  EXPECT_FALSE(hero->headSprite->object().active());
  EXPECT_TRUE(HeroController::heroDied);
}

struct StairTest : HeroStage {
  StairTest() {
    MakeFloor("ground", {0, 0}, {60, 1});
    World::hero = hero->object();
  }
  // The stair stands upright at each quarter of a turn.
  void Turn(float angle) {
    // Turns the wheel alone and leaves time for the stair to settle before he is moved.
    engine->Child("wheel")->transform().SetLocalAngle(angle);
    Pass(0.2f);
  }
  Ref<Object> engine = Instantiate(Load<Template>("prologue/engine"), {0, 0, 0});
};

TEST_F(StairTest, HeRunsUpItAndOutOfItWhenItCameDownOverHim) {
  Turn(0);
  MakeFloor("ground", {20, 7}, {20, 1});  // where it ends
  Hold("D", 1.8f);
  EXPECT_NEAR(place().y, 7, 0.05f);
  // Back on the ground at x = 10, where the stair is above him. It mustn't shut him in on his way
  // to the left.
  hero->transform().SetPosition(vec2(10, 0));
  Pass(0.2f);
  Hold("A", 2);
  EXPECT_LT(place().x, 2);
}

// It hangs before the wall there, so he walks by below.
TEST_F(StairTest, NobodyFallsThroughItWhoRunsOnAsHeLands) {
  Turn(-90);
  // The different starts make him land on different places of the stair.
  for (float from : {-1.0f, -1.7f, -2.4f, -3.1f, -3.7f, -4.2f, -4.7f}) {
    SCOPED_TRACE(from);
    hero->transform().SetPosition(vec2(from, 0));
    Pass(0.2f);
    // A stays down through the jump and the landing, because running on as he lands is the case
    // under test.
    Press("A");
    Hold("W", 0.2f);
    float highest = 0;
    // Takes the greatest height over 1.4 seconds, since he may be lower again at the end.
    for (int i = 0; i < 70; ++i, highest = std::max(highest, place().y)) Frames(1, 0.02f);
    LetGo("A");
    EXPECT_GT(highest, 8);
    Pass(0.5f);
  }
  // The same way without a jump: he gets past -12 and is still on the ground.
  hero->transform().SetPosition(vec2(0));
  Pass(0.2f);
  Hold("A", 2);
  EXPECT_LT(place().x, -12);
  EXPECT_NEAR(place().y, 0, 0.05f);
}

// Of machines that a scene puts together from its own parts.
struct MachinePartsTest : Playground {
  // Leaves no pointer to an object of this scene behind for the next test, and lets no fault of
  // the scene go unnoticed.
  ~MachinePartsTest() override {
    World::hero = nullptr;
    EXPECT_EQ(faults, std::vector<std::string>());
  }
};

TEST_F(MachinePartsTest, ACableReachesUpToWhatMoves) {
  Give("scenes/hoist.json", R"({"objects": [
    {"name": "cable", "position": [0, 1], "CableScaleAnimation": {"topTransform": "top", "scaleFactor": 0.5}},
    {"name": "top", "position": [0, 5]}]})");
  ASSERT_TRUE(Open("hoist"));
  // With a top at 9 the distance is 8, and half of it gives a scale of 4. At -1 the scale is -1,
  // as the cable then points down.
  for (float height : {5.0f, 9.0f, -1.0f}) {
    FindNamed("top")->transform().SetPosition(vec2(0, height));
    Frames(1);
    EXPECT_EQ(FindNamed("cable")->transform().local_scale().y, (height - 1) / 2);
  }
}

// Letters lie in it, float, and are kicked out as heavy as they were.
TEST_F(MachinePartsTest, AMachineLetsItsLettersFloatAndFall) {
  Give("scenes/mincer.json", R"({"objects": [
    {"name": "machine", "OblivionMachine": {"letterDump": "dump", "bodyWork": "work", "headDummy": "head"}, "children": [
      {"name": "work"}, {"name": "head"}, {"name": "dump", "children": [
        {"name": "letter", "Body": {"gravityScale": 3, "drag": 0}, "BoxCollider": [{"size": [1, 1]}, {"size": [1, 1], "enabled": false}]}]}]}]})");
  ASSERT_TRUE(Open("mincer"));
  EXPECT_TRUE(World::hero == FindNamed("head")) << "somebody has to be looked at";
  Object& machine = *FindNamed("machine");
  Ref<Object> letter = FindNamed("letter");
  // The letter has two colliders, and the scene switches the second off. Floating turns it on, and
  // falling turns it off again.
  auto holds = [&] { return letter->GetAll<Collider>().back()->enabled(); };
  machine.Send("AiryLetters", true);
  EXPECT_EQ(letter->Get<Body>()->gravityScale, 1);
  EXPECT_TRUE(holds());
  machine.Send("AiryLetters", false);
  EXPECT_EQ(letter->Get<Body>()->gravityScale, 3);
  EXPECT_FALSE(holds());
  // The kick shows as a speed to the left within three frames of the letters turning heavy.
  Frames(3);
  EXPECT_LT(letter->Get<Body>()->velocity.x, 0);

  // While the rest shakes they can be held still.
  auto shakes = [this](const char* part) {
    vec3 before = FindNamed(part)->transform().position();
    Frames(3);
    return FindNamed(part)->transform().position() - before;
  };
  // An open menu stops the shaking, so the same measurement gives zero first and a movement once
  // it is closed.
  Menu::menuActive = true;
  EXPECT_EQ(shakes("work"), vec3(0)) << "nobody plays";
  Menu::menuActive = false;
  EXPECT_NE(shakes("work"), vec3(0));
  EXPECT_EQ(shakes("dump"), vec3(0)) << "along with it";
  // Until now the dump was kept in place against the shaking, and this message ends that.
  machine.Send("StopLitterShiverAnimationEvent");
  EXPECT_NE(shakes("dump"), vec3(0));
}

}  // namespace
