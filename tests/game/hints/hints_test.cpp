/*
 * Plays segments of the game headless and checks what the player is told: the hint that helps
 * where he is, the meaning of its words, and the short lessons for what he tries in vain.
 * LessonsTest begins at a segment and steps time by thirtieths of a second. Do feeds in keys,
 * touches or a pad, while Put and LayLetter place the hero and the letters in the segment's own
 * coordinates. A test that goes through several segments has to end the engine between them and
 * leave one running for the destructor.
 */
#include "engine/animation/animator.h"
#include "engine/input/input.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/flow/places.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/localization.h"
#include "game/hero/hero_controller.h"
#include "game/hints/hint_system.h"
#include "game/hints/hint_table.h"
#include "game/machines/display.h"
#include "game/machines/use_machine.h"
#include "game/monsters/gorge.h"
#include "game/platform/quotation_manager.h"
#include "game/play/menu.h"
#include "game/play/stage.h"
#include "game/play/story.h"
#include "game/play/world.h"
#include "game/ui/hint_menu.h"
#include "game/ui/mobile_manager.h"
#include "game/walkthrough/walkthrough.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/made_letter.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"
#include "game/world/world_triggers.h"
#include "tests/playground.h"

namespace {

using HintTableTest = Playground;

TEST_F(HintTableTest, GermansReadInGermanWhatAWordMeans) {
  using myClasses::Localization;
  // The fields are number, sentence, word, meaning and German meaning; with the language set to
  // German, the last one has to be read.
  Give("text/HintSystem/hints", "10;Say where.;UP;where the sky is;hinauf\n");
  Localization::language() = Localization::GERMAN;
  EXPECT_EQ(Hint::Find(10)->definition, "hinauf");
}

class LessonsTest : public Playground {
 protected:
  LessonsTest() { Resources::SetRoot("content"); }
  // The choice between keys and touch is made before the scene starts, and two seconds pass before
  // the test goes on.
  void Begin(bool mobile, const std::string& segment = "up") {
    DeveloperCfg::mobile = mobile;
    Engine::Begin({.scene = BeginAt(segment), .saves = folder_, .headless = true});
    Play(2);
  }
  // Faults are compared while the engine still runs. The mobile flag outlives the test, so it goes
  // back to true for the next one.
  ~LessonsTest() override {
    EXPECT_EQ(faults, std::vector<std::string>());
    Engine::End();
    DeveloperCfg::mobile = true;
  }
  // The cast drops any part of a frame: Play(0.5f) makes 15 frames, and less than a thirtieth of a
  // second makes none.
  void Play(float seconds) { Frames(static_cast<int>(seconds * 30), 1 / 30.0f); }
  // Only the first line of a deed gets its time here; further lines need their own. Three frames
  // are a tenth of a second, so whatever is due later in the deed needs a Play after it.
  void Do(const std::string& deed) {
    Input::Play("0 " + deed);
    Frames(3, 1 / 30.0f);
  }
  static HeroController& hero() { return *HeroController::Instance(); }
  // Every segment letter of that name goes to the same place, so this suits a name that occurs
  // once.
  static void LayLetter(std::string_view which, vec2 place) {  // in the segment
    for (const Ref<Letter>& letter : WordCraft::segmentLetters)
      if (letter->thisLetter == which)
        letter->letterBehaviour->transform().SetPosition(
            World::segment->transform().ToWorld(vec3(place, 0)));
  }
  // He is put there without walking; the half second lets him settle and lets the things around
  // him notice.
  void Put(vec2 place) {
    hero().transform().SetPosition(World::segment->transform().ToWorld(vec3(place, 0)));
    Play(0.5f);
  }
};

class HintsTest : public LessonsTest {
 protected:
  HintsTest() { Begin(false); }

  static HintSystem& hints() { return *HintSystem::Instance(); }
  // What can be read, its colours left out, and what the next press does.
  static std::string shown() {
    // The mark counts only while the button can be pressed. A "?" offers more, a "×" puts the hint
    // away, and no mark means that a press would do nothing now.
    return RichText::Parse(hints().wordsOfWisdom->text).plain +
           (hints().hintButton->interactable ? hints().hintMark->text : "");
  }
};

TEST_F(LessonsTest, HelpOnForAsLongAsAnySolutionIsThere) {
  Begin(false, "again");
  // Both are heard as a loss that answers to "lie". With the first destroyed the second still
  // keeps hint 58 up, and only when both are gone does it fall back to 57.
  Ref<Object> first = MakeObject("no"), second = MakeObject("another no");
  for (const Ref<Object>& said : {first, second})
    HintSystem::HearOf("loss", said->transform(), [](auto& kind) { return kind == "lie"; });
  Destroy(first);
  Play(0.1f);
  EXPECT_EQ(HintSystem::Instance()->IdOfCurrentHintArea(), 58);
  Destroy(second);
  Play(0.1f);
  EXPECT_EQ(HintSystem::Instance()->IdOfCurrentHintArea(), 57);
}

constexpr const char *kUp = " SAY WHERE YOU WANT TO END UP, AND BE ON BOARD.",
                     *kDown = " A GAP HAS ONE OPEN SIDE LEFT. LOOK DOWN ON IT.";

TEST_F(HintsTest, ASentenceThenItsWordsAndNothingElsewhere) {
  EXPECT_EQ(shown(), "?");
  Do("key H tap");
  EXPECT_EQ(shown(), std::string(kUp) + "?");
  Do("pad connect Some Pad");
  // This button of the pad does what H does. While the words light up there is no mark, as nothing
  // can be pressed; a second later UP has its colour and the next press brings its meaning.
  Do("pad Left tap");
  EXPECT_EQ(shown(), kUp);
  Play(1);
  const std::string& lit = hints().wordsOfWisdom->text;
  EXPECT_NE(lit.find("> UP</color>, AND"), lit.npos) << lit;
  Do("key H tap");
  EXPECT_EQ(shown(), std::string(kUp) + "\nwhere the sky is×");
  Do("key H tap");
  EXPECT_EQ(shown(), "?") << "it has been put away";

  Put({5, 60});
  EXPECT_EQ(shown(), "") << "no hint helps there";
  Put({5, 1});
  EXPECT_EQ(shown(), "?");
  // Disabled, the system leaves the sign's text as it is but no longer listens to H.
  hints().object().Send("DisableHintSystem");
  Do("key H tap");
  EXPECT_EQ(shown(), "?") << "nobody can see it";
  hints().object().Send("EnableHintSystem");
  hints().object().Send("OnExitHint");
  hints().object().Send("OnEnterHint");
  Do("key H tap");
  EXPECT_EQ(shown(), std::string(kUp) + "?") << "a scene has shown it again";
}

TEST_F(LessonsTest, ASentenceWithoutItsWordsGoesOnToWhatTheyMean) {
  Begin(false, "lamp");
  Play(3);
  // Two presses reach the meaning here. In the test before it takes three, as one of them lights
  // up the words.
  Do("key H tap");
  Do("key H tap");
  EXPECT_TRUE(HintSystem::Instance()->wordsOfWisdom->text.ends_with("to give a quiet light"));
}

TEST_F(HintsTest, OnlyWhoSeesTheSignCanAsk) {
  // With the bars up the press is lost and the sign stays as it was. The round without them comes
  // second, which also leaves Stage::bars false for later tests.
  for (bool film : {true, false}) {
    Stage::bars = film;
    Do("key H tap");
    EXPECT_EQ(shown(), film ? "?" : std::string(kUp) + "?");
  }
}

TEST_F(HintsTest, PlayMovesOnToAnotherHint) {
  Do("key H tap");
  Do("key H tap");
  hints().SetIdOfCurrentHintArea(11, hints());
  Play(0.5f);
  EXPECT_EQ(shown(), "") << "while the first one was still lighting up";
  Play(1);
  EXPECT_EQ(shown(), "?");
  Do("key H tap");
  EXPECT_EQ(shown(), std::string(kDown) + "?");
  // Hint 12 is taken back before a frame has passed, so even four seconds later nothing may be
  // offered.
  hints().SetIdOfCurrentHintArea(12, hints());
  hints().SetIdOfCurrentHintArea(-1, hints());
  Play(4);
  EXPECT_EQ(shown(), "");
}

TEST_F(HintsTest, TheNextHeroMayAskAnew) {
  Do("key H tap");
  // The second hero comes while the wait for the first one's sign is still running. Half a second
  // after each of them the sign has to be away, and a second later it is back.
  for (int life : {1, 2}) {
    hints().OnInstantiateHero();
    Play(0.5f);
    EXPECT_EQ(shown(), "") << life;
  }
  Play(1);
  EXPECT_EQ(shown(), "?");
}

// By the number of the hint that helps where he is.
class LaterHintsTest : public LessonsTest {
 protected:
  // The tenth of a second lets the hint system take in what has just changed. An answer of -1
  // means that no hint is left for this place.
  int Helps() {
    Play(0.1f);
    return HintSystem::Instance()->IdOfCurrentHintArea();
  }
  // The steps go through a file because Walkthrough plays one, and an empty answer means that it
  // got to the end. What it tells on the way lands in faults, where the destructor would object to
  // it, so the list is emptied; anything else told meanwhile goes with it.
  void Walk(const std::string& steps) {
    Give("way.txt", steps);
    EXPECT_EQ(Walkthrough(Walkthrough::Keys).Play(folder_ / "way.txt"), "");
    faults.clear();  // it told its steps
  }
};

TEST_F(LaterHintsTest, AFullMouthNeedsAnotherHint) {
  Begin(false, "gorge");
  EXPECT_EQ(Helps(), 49);
  Put({36, 1});
  EXPECT_EQ(Helps(), 51);
  // The flag is set by hand, which spares the test feeding the mouth: 51 belongs to an active one,
  // 52 to one that is full.
  Gorge& mouth = *World::segment->Find("second mouth")->GetBelow<Gorge>();
  mouth.gorgeActive = false;
  EXPECT_EQ(Helps(), 52);
  mouth.gorgeActive = true;  // a death has brought it back
  EXPECT_EQ(Helps(), 51);
}

TEST_F(LaterHintsTest, StandOnTheSheetOfATelephone) {
  Begin(true, "gorge");
  Put({36, 1});
  Gorge& mouth = *World::segment->Find("second mouth")->GetBelow<Gorge>();
  // Going there and back shows that the sheet takes its text from the present state at each
  // opening and keeps no earlier answer.
  for (bool active : {true, false, true}) {
    mouth.gorgeActive = active;
    Play(0.1f);
    MobileManager::Instance()->ActivateHintMenu();
    EXPECT_EQ(Hint_Menu::Instance->hintText->text,
              LanguageManager::TRANS(active ? "hints.hint51.1" : "hints.hint52.1"));
    MobileManager::Instance()->DeactivateHintMenu();
  }
}

TEST_F(LaterHintsTest, MoveOnThereWithWhatIsSolved) {
  Begin(true, "again");
  // Opens the sheet and closes it at once. The text is read after that, so it has to outlast the
  // closing.
  auto sheet = [this] {
    Play(0.1f);
    MobileManager::Instance()->ActivateHintMenu();
    MobileManager::Instance()->DeactivateHintMenu();
    return Hint_Menu::Instance->hintText->text;
  };
  EXPECT_EQ(sheet(), LanguageManager::TRANS("hints.hint57.1"));
  Ref<Object> said = MakeObject("no");
  HintSystem::HearOf("loss", said->transform(), [](auto& kind) { return kind == "lie"; });
  EXPECT_EQ(sheet(), LanguageManager::TRANS("hints.hint58.1"));
  // Setting -1 on behalf of what was said ends hint 58 too, but only for as long as that object
  // lives.
  HintSystem::SetIdOfCurrentHintArea(-1, said->transform());
  Play(1);
  EXPECT_FALSE(MobileManager::Instance()->hintImg->object().active()) << "there is no more to tell";
  Destroy(said);
  EXPECT_EQ(sheet(), LanguageManager::TRANS("hints.hint57.1")) << "it is to be solved again";
}

TEST_F(LaterHintsTest, TwoMonstersAreToBeSwallowed) {
  Begin(false, "relief");
  HintSystem& hints = *HintSystem::Instance();
  hints.InformThatFearWasAbsorbed();
  EXPECT_EQ(Helps(), 56);
  hints.InformThatHateWasAbsorbed();
  EXPECT_TRUE(hints.BothMonstersAbsorbed());
  EXPECT_EQ(Helps(), -1);
  // A new life takes back part of what was absorbed, so the pair is no longer complete and 56 is
  // due again.
  hints.OnInstantiateHero();
  EXPECT_FALSE(hints.BothMonstersAbsorbed()) << "the second one is back";
  EXPECT_EQ(Helps(), 56);
  Play(1.5f);
  Do("key H tap");
  Play(3);
  Do("key H tap");
  EXPECT_EQ(hints.hintPhase, HintSystem::HintPhase::ALL_VISIBLE) << "nobody offered it anew";
  // Hate alone completes the pair this time, so fear has stayed counted through the new life.
  hints.InformThatHateWasAbsorbed();
  EXPECT_EQ(Helps(), -1);
}

TEST_F(LaterHintsTest, AWordAtAThingEndsItsHint) {
  Begin(false, "door");
  Assets& door = *World::segment->Find("door")->Get<Assets>();
  // The number is set by hand on behalf of the segment. FEED leaves it alone and DOOR ends it.
  HintSystem::Instance()->SetIdOfCurrentHintArea(70, *World::segment);
  for (auto [word, helps] : {std::pair("feed", 70), {"door", -1}}) {
    door.ActivateAsset(true, word, nullptr);
    EXPECT_EQ(Helps(), helps) << word;
  }
  HintSystem::Instance()->SetIdOfCurrentHintArea(70, *HintSystem::Instance());
  door.ActivateAsset(true, "door", nullptr);
  EXPECT_EQ(Helps(), 70) << "it counts once";
}

// Whoever has taken LIE out of RELIEF has done what its hint asks for.
TEST_F(LaterHintsTest, SpeakOfWhatIsInAWordAsLongAsItStands) {
  Begin(false, "relief");
  Assets& wall = *World::segment->Find("wall")->Get<Assets>();
  // The same call with false takes the word away again, and within four seconds 84 gives way to
  // 56.
  for (auto [stands, helps] : {std::pair(true, 84), {false, 56}}) {
    wall.ActivateAsset(stands, "relief", nullptr);
    Play(4);
    EXPECT_EQ(Helps(), helps) << stands;
  }
}

TEST_F(LaterHintsTest, BeginAnewWithTheirPuzzleAndLeaveBehindWhatStaysSolved) {
  // The three numbers are the hint at the start, after the steps, and three seconds after a death.
  // Where the last equals the first, death has brought the puzzle back, as in devil with 39, 40,
  // 39. Where it equals the second, the solution stays, as in catwalk with 13, 74, 74.
  struct Way {
    const char *segment, *steps;
    int first, next, in_his_next_life;
  };
  for (const Way& way :
       {Way{"devil",
            "carry the n to 10\ngo to 13\nspell LIE\nwait 6\ndrive the lie until good is lit", 39,
            40, 39},
        {"mend", "carry the m before END\nwait until the footbridge is whole", 18, 75, 18},
        {"catwalk", "go to 23.3\nspell CLAWAK\nwait 2", 13, 74, 74},
        {"feed", "deal KIND\nwait until the tank is choking", 50, -1, 50},
        {"again",
         "push the first-l until lie is lit\npush the first-s to 33.4\nspell LOSS\n"
         "wait 5\ndrive the lie until gain is lit",
         57, 58, 57},
        {"mark", "push the k to 24.5\nspell MARK\nwait until the wall is down", 47, 68, 68},
        {"mark",
         "go to 25\ncarry the a behind the j\ncarry the m behind the a\n"
         "wait until the turret is silent",
         47, 103, 103},
        {"yes",
         "push the m until move is lit\nwait until the station is waiting\npull the m to 7\n"
         "carry the o behind the l\npush the l until load is lit\nwait until the gun is armed\n"
         "wait 8\nthrow the y to 75\nwait 4\nthrow the s to 75\nwait until the trumpets is beaten\n"
         "wait 3\npull the y to 62\ncarry the second-e before the s",
         54, 55, 55},
        {"door", "push the f until feed is lit\nwait until the box is open", 53, 70, 70}}) {
    SCOPED_TRACE(way.segment);
    Begin(false, way.segment);
    EXPECT_EQ(Helps(), way.first);
    Walk(way.steps);
    EXPECT_EQ(Helps(), way.next);
    Walk("die\nwait 3");
    EXPECT_EQ(Helps(), way.in_his_next_life);
    Engine::End();
  }
  // The loop has ended its last engine, and the destructor ends one too, so one has to be running.
  Begin(false);
}

TEST_F(LaterHintsTest, SpeakOfTheLetterThatStayedOnTheOtherShore) {
  Begin(false, "boat");
  EXPECT_EQ(Helps(), 24);
  Put({88, 1});
  EXPECT_EQ(Helps(), 94) << "the wheel is fast, and he has nothing for it";
  // He does not move here; the s lying at 72 is enough to turn 94 into 88.
  LayLetter("s", {72, 3});
  EXPECT_EQ(Helps(), 88);
  Put({117, 1});
  EXPECT_EQ(Helps(), 95) << "what lies behind him is solved";
}

TEST_F(LaterHintsTest, SpeakOfWhatIsLackingWhereHeIs) {
  Begin(false, "drain");
  EXPECT_EQ(Helps(), 20);
  Put({48, 1});
  EXPECT_EQ(Helps(), 85) << "he has crossed without the t";
  // The t is laid right where he stands, so it is no longer lacking and the next hint takes over.
  LayLetter("t", {48, 1});
  EXPECT_EQ(Helps(), 67) << "it is there, too";
  Put({56, 5});
  EXPECT_EQ(Helps(), -1) << "nothing is left to be solved";
}

TEST_F(LaterHintsTest, HelpsAtTheBottomOfAShaft) {
  Begin(false, "hate");
  // Height matters as well: he is eighteen below the segment's origin, and the hint still has to
  // find him.
  Put({20, -18});
  EXPECT_EQ(Helps(), 27);
}

// The very first one needs none.
class EveryHintTest : public LessonsTest, public testing::WithParamInterface<bool> {};

TEST_P(EveryHintTest, IsOfferedWherePlayBegins) {
  const bool mobile = GetParam();
  for (int number = 1; number < story::Count(); ++number) {
    // Ended at the start of a round and not at its close, so that the last segment still runs when
    // the destructor needs it.
    if (number > 1) Engine::End();
    Begin(mobile, story::Name(story::At(number)));
    // Waits up to twenty seconds for a hero who is there and free to move, then one more for the
    // hint to be offered.
    for (int i = 0; i < 20 && (!HeroController::Instance() || hero().blockMovent); ++i) Play(1);
    Play(1);
    // By touch the offer shows in the animator of a button of its own; with keys the hint system's
    // button is asked.
    EXPECT_TRUE(mobile ? FindNamed("Hint_Button")->Get<Animator>()->GetBool("offered")
                       : HintSystem::Instance()->hintButton->interactable)
        << World::segment->object().name();
  }
}
INSTANTIATE_TEST_SUITE_P(ByThumbs, EveryHintTest, testing::Bool());

TEST_F(LessonsTest, ThePlayWaitsForTheFirstGrip) {
  Begin(true);
  MobileManager& hud = *MobileManager::Instance();
  // The thumb drags the stick to the right until time stands still. Only the tap at 1068 lets it
  // run again and takes hold of the letter; the one at 966 then lifts it, and a second tap at 1068
  // lets it go.
  Do("touch 0 down 112 98");
  Do("touch 0 move 180 98");
  Play(3);
  EXPECT_EQ(Time::scale(), 0);
  Do("touch 0 up");
  Do("touch 0 tap 1068 96");
  Play(0.5f);
  EXPECT_EQ(Time::scale(), 1);
  EXPECT_TRUE(hero().pullLetter);
  Do("touch 0 tap 966 90");
  Play(1);
  EXPECT_TRUE(hero().letterLifted());
  Do("touch 0 tap 1068 96");
  Play(1);
  EXPECT_FALSE(hero().letterLifted());
  EXPECT_EQ(hud.object().Get<Animator>()->state(), "plain");
}

TEST_F(LessonsTest, APlaceGivesHimTheStick) {
  Begin(true);
  Give("templates/gate.json", R"({"name": "gate", "layer": "zone",
      "BoxCollider": {"trigger": true, "size": [4, 40]},
      "TutorialTrigger": {"triggerIndex": 4, "dPadEnabler": true}})");
  Ref<Object> stick = FindNamed("fixedJoysticks");
  // Taken away first, so that it can only come back through the trigger.
  stick->SetActive(false);
  // The template lies in the test's own folder, so the root points there for this one load and
  // goes back at once.
  Resources::SetRoot(folder_);
  Instantiate(Load<Template>("gate"), hero().transform().position());
  Resources::SetRoot("content");
  Play(2.5f);
  EXPECT_FALSE(stick->active());
  Play(1);
  EXPECT_TRUE(stick->active());
}

TEST_F(LessonsTest, WhoHesitatesBeforeAMachineIsToldOnce) {
  Begin(false, "split");
  Do("key D down");  // or that would be the first thing to tell
  Play(0.5f);
  Do("key D up");
  Ref<Display> board = FindAll<Display>().at(0);
  hero().transform().SetPosition(board->object().Get<Collider>()->bounds().center());
  // An alpha of 0 means that no lesson is to be seen, whatever the text says, so the tests look at
  // both.
  const Text& line = *FindNamed("lessons")->Child("line")->Get<Text>();
  Play(1);
  EXPECT_EQ(line.color.a, 0) << "he may know";
  Play(2);
  EXPECT_EQ(line.color.a, 1);
  EXPECT_EQ(line.text, "Choose letters");
  Do("key Space tap");
  EXPECT_TRUE(Display::open);
  EXPECT_EQ(line.color.a, 0) << "the board has its own keys there";
  Do("key Escape tap");
  // Longer than the three seconds that brought the lesson before, so its absence shows that it is
  // not told twice.
  Play(4);
  EXPECT_FALSE(Display::open);
  EXPECT_EQ(line.color.a, 0);
}

TEST_F(LessonsTest, WhoBumpsIntoAWallIsToldToJumpWhereThatHelps) {
  // He is put at before and pushes with key for a second and a half; helps tells whether "Jump"
  // has to follow. Other lessons may appear at a wall where it does not.
  struct Wall {
    const char *segment, *key;
    vec2 before;
    bool helps;
  };
  for (const Wall& wall : {Wall{"trap", "D", {36, -6}, true},
                           {"ridge", "D", {95.5f, 11}, true},  // he hangs at its edge
                           {"up", "A", {2, 0}, false},
                           {"up", "D", {34.5f, -0.5f}, false},
                           {"solid", "D", {42, 0}, false}}) {  // it presses
    SCOPED_TRACE(wall.segment);
    Begin(false, wall.segment);
    Put(wall.before);
    const Text& line = *FindNamed("lessons")->Child("line")->Get<Text>();
    Do(std::string("key ") + wall.key + " down");
    Play(1.5f);
    Do(std::string("key ") + wall.key + " up");
    Play(1.5f);
    EXPECT_EQ(line.color.a > 0 && line.text == "Jump", wall.helps);
    Engine::End();
  }
  Begin(false);
}

TEST_F(LessonsTest, WhoLeansOnWhatHeHasCompletedIsToldToJumpThoughHeKnowsHow) {
  Begin(false, "mend");
  Play(4);
  const Text& line = *FindNamed("lessons")->Child("line")->Get<Text>();
  Do("key W tap");
  // The m is moved by its originalParent into the gap, which completes the word without his
  // carrying it.
  for (const Ref<LetterBehaviour>& letter : FindAll<LetterBehaviour>())
    if (letter->letterScript && letter->letterScript->thisLetter == "m")
      letter->originalParent->SetPosition(FindNamed("gap")->transform().position());
  Put({15, 0});
  Play(5);  // it shines, and he is shown what it has brought
  Do("key D down");
  Play(3);
  EXPECT_EQ(line.color.a, 1);
  EXPECT_EQ(line.text, "Jump");
  Do("key W tap");
  Play(1);
  EXPECT_EQ(line.color.a, 0);
}

TEST_F(LessonsTest, WhoOnlyTapsIsToldToHoldUntilHeHasMovedALetter) {
  Begin(false);
  const Text& line = *FindNamed("lessons")->Child("line")->Get<Text>();
  Do("key D down");
  Play(5);
  EXPECT_EQ(line.text, "Hold and walk");
  // D stays down through the whole test. A tap grips too briefly to move the letter and the lesson
  // remains; Space held for a second and a half moves it, and the lesson goes.
  Do("key Space tap");
  Play(1);
  EXPECT_EQ(line.color.a, 1);
  Do("key Space down");
  Play(1.5f);
  Do("key Space up");
  Play(1);
  EXPECT_EQ(line.color.a, 0);
}

TEST_F(LessonsTest, WhoPullsALetterToAnEdgeIsToldToLiftItThoughHeKnowsHow) {
  Begin(false, "lamp");
  Play(4);  // he arrives
  const Text& line = *FindNamed("lessons")->Child("line")->Get<Text>();
  // He stands to the right of the g and first steps up to it, so that D later pulls it along
  // behind him.
  LayLetter("g", {33.8f, 1});
  Put({35.1f, 0});
  Do("key A down");
  Play(0.3f);
  Do("key A up");
  // Lifting the letter once and laying it down shows that he knows how, so merely holding it
  // brings no lesson. Pulling it to the edge does all the same.
  Do("key Space down");
  Play(0.5f);
  Do("key W tap");
  Play(1.5f);
  ASSERT_TRUE(hero().letterLifted());
  Do("key Space up");
  Do("key S tap");
  Play(2);
  Do("key Space down");
  Play(2);
  EXPECT_EQ(line.color.a, 0) << "he knows";
  Do("key D down");
  Play(3);
  EXPECT_EQ(line.color.a, 1);
  EXPECT_EQ(line.text, "Lift");
}

TEST_F(LessonsTest, WhoWroteAWrongWordIsToldToOrderTheLettersUntilOneActs) {
  Begin(false, "catwalk");
  const Text& line = *FindNamed("lessons")->Child("line")->Get<Text>();
  Do("key D down");
  Play(2);
  Do("key D up");
  auto write = [this](int right, int left) {  // this letter, so far back
    Do("key Return tap");
    Play(1);
    // The steps to the right choose a letter, and with Space held the steps to the left carry it
    // back. From CAWALK, write(5, 1) takes the K past the L and gives CAWAKL.
    for (int i = 0; i < right; ++i) Do("key D tap"), Play(0.2f);
    Do("key Space down");
    for (int i = 0; i < left; ++i) Do("key A tap"), Play(0.2f);
    Do("key Space up");
    Do("key Return tap");
    Play(4);
  };
  write(5, 1);  // CAWAKL
  EXPECT_EQ(line.color.a, 1);
  EXPECT_EQ(line.text, "Reorder the letters");
  write(5, 5);  // CLAW AK: one step is over the gap
  // Makes sure that CLAW was really found; otherwise a silent line would prove nothing.
  ASSERT_GE(WordCraft::GetHWCI("claw"), 0);
  EXPECT_EQ(line.color.a, 0);
}

TEST_F(LessonsTest, WhoHangsOnARopeIsToldToSwingUntilHePushesToAndFro) {
  Begin(false, "drain");
  const Text& line = *FindNamed("lessons")->Child("line")->Get<Text>();
  Do("key D down");  // or that would be the first thing to tell
  Play(0.5f);
  Do("key D up");
  Put({15.4f, 5});
  ASSERT_TRUE(hero().Is(Hero::Way::Rope));
  Play(2);
  EXPECT_EQ(line.color.a, 1);
  EXPECT_EQ(line.text, "Swing");
  Do("key D down");
  Play(3);
  EXPECT_EQ(line.color.a, 1) << "a held key moves him little";
  Do("key D up");
  // A push lasts 0.4 seconds: Do plays the first tenth, and the key goes up during the Play that
  // follows. One push to each side is enough to end the lesson.
  for (const char* push : {"key A down\n0.4 key A up", "key D down\n0.4 key D up"}) {
    Do(push);
    Play(0.6f);
  }
  EXPECT_EQ(line.color.a, 0);
}

TEST_F(LessonsTest, WhoLingersBesideAWordThatTravelsIsToldToTakeHoldOfIt) {
  Begin(false, "ridge");
  // The segment's own letters go, so that the word laid out below is the only one he can linger
  // beside.
  for (const Ref<LetterBehaviour>& own : FindAll<LetterBehaviour>())
    Destroy(own->originalParent->object());
  vec3 at = World::segment->transform().ToWorld({14, 1, 0});
  for (char character : std::string("bridge")) {
    // at.x is the left edge of the next letter, so each is moved right by half its width. With a
    // halfscale.x of 0.5 the centre lies 0.5 further on and the next edge 1.04 further, which
    // leaves a gap of 0.04.
    Ref<LetterBehaviour> letter = ::MakeLetter(character, at, true);
    letter->transform().Translate({letter->halfscale.x, 0});
    at.x += 2 * letter->halfscale.x + 0.04f;
  }
  const Text& line = *FindNamed("lessons")->Child("line")->Get<Text>();
  Put({13, 0});
  Do("key D down");
  Play(0.6f);
  Do("key D up");
  Play(1.5f);
  EXPECT_EQ(line.color.a, 0) << "he may know";
  Play(2);
  EXPECT_EQ(line.color.a, 1);
  EXPECT_EQ(line.text, "Hold and walk");
  Do("key Space down");
  Do("key D down");
  Play(1);
  Do("key D up");
  Do("key Space up");
  Play(4);
  // Another lesson may be due by now; only this one must not come again.
  EXPECT_TRUE(line.color.a == 0 || line.text != "Hold and walk") << "he knows";
}

TEST_F(LessonsTest, WhoBringsAnOToACarvedWordIsToldToLayItWhereThatLacksIt) {
  Begin(false, "down");
  const Text& line = *FindNamed("lessons")->Child("line")->Get<Text>();
  LayLetter("o", {19, 1});
  Put({17, 0});
  Do("key D down");
  Play(0.5f);
  Do("key D up");
  // Holding Space and tapping W lifts the letter, and it stays up when Space is let go.
  Do("key Space down");
  Do("key W tap");
  Do("key Space up");
  Play(1);
  ASSERT_TRUE(hero().letterLifted());
  Put({26.5f, 0.8f});
  Play(5);
  EXPECT_EQ(line.color.a, 0) << "before the D it would be wrong";
  // Past the D the word does lack an O, and the advice comes within a second.
  Put({30.4f, 2.42f});
  Play(1);
  EXPECT_EQ(line.color.a, 1);
  EXPECT_EQ(line.text, "Lay down");
}

TEST_F(LessonsTest, NobodyIsToldToThrowWhatHeBringsToALever) {
  Begin(false, "door");
  const Text& line = *FindNamed("lessons")->Child("line")->Get<Text>();
  Put({7, 0});
  Do("key D down");
  Play(0.5f);
  Do("key D up");
  auto lift = [this] {
    Do("key Space down");
    Do("key W tap");
    Do("key Space up");
    Play(1);
    return hero().letterLifted();
  };
  ASSERT_TRUE(lift());
  Do("key S tap");  // he knows how to lay it down
  Play(1.5f);
  ASSERT_TRUE(lift());
  Put({51.2f, 8});
  Play(4);
  EXPECT_TRUE(line.color.a == 0 || line.text != "Throw") << "he could take that for advice";
  // The same four seconds away from the lever do bring the advice, so it was the lever that kept
  // it back.
  Put({28, 0});
  Play(4);
  EXPECT_EQ(line.color.a, 1);
  EXPECT_EQ(line.text, "Throw");
}

TEST_F(LessonsTest, AHintThatHasBeenReadMakesRoomForWhatHeDoesInVain) {
  Begin(false, "drain");
  const Text& line = *FindNamed("lessons")->Child("line")->Get<Text>();
  Put({46, 0});
  Play(1.5f);
  Do("key H tap");
  // A stays down to the end. The lesson waits while the hint can be read, then takes its turn once
  // that has gone without another press.
  Do("key A down");
  Play(3);
  EXPECT_TRUE(HintSystem::Instance()->IsDisplayed());
  EXPECT_EQ(line.color.a, 0);
  Play(5);
  EXPECT_FALSE(HintSystem::Instance()->IsDisplayed());
  EXPECT_EQ(line.color.a, 1);
  EXPECT_EQ(line.text, "Hold and pull");
}

TEST_F(LessonsTest, HintsMakeRoomForTheBoardOfAMachineUntilItGoes) {
  Begin(false, "split");
  Ref<Display> board = FindAll<Display>().at(0);
  hero().transform().SetPosition(vec2(board->object().Get<Collider>()->bounds().center().x, 0));
  Play(1);
  const Animator& hints = *HintSystem::Instance()->object().Get<Animator>();
  EXPECT_TRUE(hints.GetBool("visible")) << "at its desk he may be stuck";
  Do("key Space tap");
  EXPECT_FALSE(hints.GetBool("visible"));
  // The machine goes while its board is still open, so the hints have to come back although nobody
  // has closed it.
  Destroy(board->object().GetAbove<UseMachine>()->object());
  Play(0.5f);
  EXPECT_TRUE(hints.GetBool("visible"));
}

TEST_F(LessonsTest, AFingerShowsThatAMachineCanBeTapped) {
  Begin(true, "split");
  const Animator& finger = *FindNamed("finger")->Get<Animator>();
  EXPECT_EQ(finger.state(), "away");
  Put({11.8f, 0});
  EXPECT_EQ(finger.state(), "tapping");
  Put({4, 0});
  EXPECT_EQ(finger.state(), "away") << "nobody is there to see it";
  Put({11.8f, 0});
  EXPECT_EQ(finger.state(), "tapping");
  // Opening the board once and leaving it is enough: he stands where the finger was tapping a
  // moment ago, and it stays away.
  Display::here->ActivateDisplayUse();
  Play(0.5f);
  Display::open->TouchOnAbort();
  Play(0.5f);
  EXPECT_EQ(finger.state(), "away") << "he knows it now";
}

TEST_F(LessonsTest, ASayingIsReadWhereItHangs) {
  Begin(true);
  Put({24, 4.6f});
  EXPECT_TRUE(QuotationManager::IsQuoteFound(0));
  EXPECT_EQ(Time::scale(), 1) << "it is drawn up first";
  // The saying counts as found as soon as he is there, but time stops only once it has been drawn
  // up, and Return lets it run on.
  Play(2.5f);
  EXPECT_EQ(Time::scale(), 0);
  Do("key Return tap");
  Play(1);
  EXPECT_EQ(Time::scale(), 1);
  Scenes::Load("prologue");
  Play(2);
  EXPECT_FALSE(FindNamed("found saying")) << "nobody finds it twice";
}

}  // namespace
