// The whole way: letters beside the hero, the board, and the letters in their new order.
#include "engine/resources/scenes.h"
#include "engine/sound/loudspeaker.h"
#include "engine/sound/voices.h"
#include "engine/ui/graphic.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/object_tree.h"
#include "game/machines/bullet.h"
#include "game/scrambler/first_use.h"
#include "game/scrambler/word_scrambler_ui.h"
#include "game/scrambler/ws_letter.h"
#include "game/scrambler/ws_positioner_configurator.h"
#include "game/ui/mobile_manager.h"
#include "game/words/carved_word.h"
#include "game/world/assets.h"
#include "game/world/simple_animation_events.h"
#include "tests/game/scrambler/scrambler_stage.h"

namespace {

using ScramblerTest = ScramblerStage;

// The ways run one after the other on the same two letters, so a row starts from the word the row
// before has left: the pad turns the up of the keys back into pu, and Escape leaves the up it
// finds.
TEST_F(ScramblerTest, LettersLieInTheOrderOfTheBoard) {
  LayBeforeHim("pu");
  ASSERT_EQ(Words(), "pu ");
  Give("templates/writing.json", R"({"Canvas": {"referenceSize": [1280, 720]}, "children": [
    {"RectTransform": {"position": [0, 300], "size": [200, 60]}, "TouchButton": {}, "CloseWordScramblerOnTouch": {}}]})");
  // The template was written into the test's folder, so the root points there just for this load.
  Resources::SetRoot(folder_);
  Instantiate(Load<Template>("writing"));
  Resources::SetRoot("content");
  const struct {
    const char* with;
    std::vector<std::string> deeds;
    const char* word;
  } kWays[] = {
      {"keys",
       {"key Return tap", "key Space down", "key D tap", "key Space up", "key Return tap"},
       "up "},
      {"a pad",
       {"pad connect Some Pad", "pad Upper tap", "axis RightTrigger 1", "axis LeftX 1",
        "axis LeftX 0", "axis RightTrigger 0", "pad Lower tap"},
       "pu "},
      {"a finger",
       {"touch 0 tap 1188 320", "touch 0 down 569 420", "touch 0 move 720 430", "touch 0 up",
        "touch 0 tap 1188 84"},
       "up "},
      {"nothing moved", {"key Return tap", "key Return tap"}, "up "},
      {"Escape",
       {"key Return tap", "key Space down", "key D tap", "key Space up", "key Escape tap"},
       "up "},
      {"the pad's way back",
       {"pad Upper tap", "axis LeftX 1", "axis LeftX 0", "pad Right tap"},
       "up "},
      {"the same button again", {"pad Upper tap", "pad Upper tap"}, "up "},
      {"a touch button of the scene",
       {"key Return tap", "key Space down", "key D tap", "key Space up", "touch 0 tap 640 660"},
       "pu "},
      {"it, with nothing moved", {"key Return tap", "touch 0 tap 640 660"}, "pu "},
      {"keys that are only tapped",
       {"key Return tap", "key Space tap", "key D tap", "key Space tap", "key A tap",
        "key Return tap"},
       "up "},
  };
  for (const auto& way : kWays) {
    SCOPED_TRACE(way.with);
    Frames(60);
    for (const std::string& deed : way.deeds) {
      // Compares addresses, so the loop has to go by reference. The board must still be open
      // before the last deed, or an earlier one would have closed it unnoticed.
      if (&deed == &way.deeds.back()) {
        EXPECT_TRUE(WordScrambler::mScramblerActive);
      }
      Do(deed);
    }
    Frames(30);
    EXPECT_TRUE(IsFree());
    EXPECT_EQ(Words(), way.word);
  }
}

TEST_F(ScramblerTest, TwoWordsStayTwoUntilHeMakesOneOfThem) {
  // Letters count from the first, without the gap: 4 in caw alk is l. The gap takes a step of its
  // own, so AAAA carries l over a, the gap, w and a, which gives claw ak, while AAA ends in calw
  // ak.
  const struct {
    const char *first, *second;
    int letter;         // is carried along
    const char* steps;  // with these keys
    const char* then;
  } kRows[] = {{"caw", "alk", 4, "AAAA", "claw ak "},  // one of them is over the gap
               {"caw", "alk", 5, "A", "caw akl "},
               {"caw", "alk", 4, "AAA", "calw ak "},  // CA is worth no gap
               {"caw", "alk", 2, "D", "ca walk "},
               {"pu", "on", 1, "A", "upon "}};
  for (const auto& row : kRows) {
    // True for the first row, as kRows decays to the address of its first element: there Space is
    // still down when Return writes, and comes up afterwards.
    const bool holds_on = &row == kRows;  // while he writes it
    SCOPED_TRACE(row.then);
    Begin(0);
    Block({-20, -3}, {20, 0});
    // Lay returns the end with its gap of 0.2, so the words stand 1.3 apart.
    Lay(row.second, Lay(row.first, 1) + 1.1f);
    Frames(60);
    Do("key Return tap");
    // FirstWord counts the letters before the gap, 3 for caw alk; the gap must be on the board
    // before a letter moves.
    EXPECT_EQ(WordScrambler::mInstanceMe->board.FirstWord(), std::string_view(row.first).size())
        << "the board shows what lies there";
    // The choice starts on the first letter, so as many taps to the right as the index says reach
    // the letter.
    for (int i = 0; i < row.letter; ++i) Do("key D tap");
    Do("key Space down");
    for (const char* step = row.steps; *step; ++step) Do(std::string("key ") + *step + " tap");
    if (!holds_on) Do("key Space up");
    Do("key Return tap");
    if (holds_on) Do("key Space up");
    Frames(30);
    EXPECT_EQ(Words(), row.then);
  }
}

// So nobody writes in vain, before the cat of CATWALK or elsewhere.
TEST_F(ScramblerTest, WhoeverReadsTheBoardAnswersToNonsenseAsWell) {
  LayBeforeHim("nox");
  // The answer is read from the state: nods is long enough to be still there when the test looks,
  // while shakes its head goes back to reads by itself, so the second answer starts from reads
  // again.
  Give("animations/reader.json", R"({"parameters": {"answer": "trigger", "answer_on": "trigger"},
    "states": {"reads": {"to": {"nods": "answer_on", "shakes its head": "answer"}},
               "nods": {"length": 9}, "shakes its head": {"length": 0.5, "to": {"reads": "end"}}}})");
  Give("templates/reader.json",
       R"({"OtherWord": {"hearsBoard": true}, "Animator": {"controller": "reader"}})");
  Resources::SetRoot(folder_);
  Ref<Object> reader = Instantiate(Load<Template>("reader"), vec3(kPlace, 0));
  Resources::SetRoot("content");
  const Animator& answers = *reader->Get<Animator>();
  auto write = [this](const std::vector<std::string>& deeds) {
    for (const std::string& deed : deeds) Do(deed);
    Frames(20);
  };
  // Moves n behind o: nox becomes onx, which is no word.
  write({"key Return tap", "key Space down", "key D tap", "key Space up", "key Return tap"});
  EXPECT_EQ(Words(), "onx ");
  EXPECT_EQ(answers.state(), "shakes its head");
  Frames(60);
  EXPECT_EQ(answers.state(), "reads") << "once";
  // Two steps lead to x, which S lays aside, so on is left, a word to nod at.
  write(
      {"key Return tap", "key D tap", "key D tap", "key Space tap", "key S tap", "key Return tap"});
  EXPECT_EQ(answers.state(), "nods");
}

// Without a key more for each: after the first one he is back in the word. And whoever spells what
// he takes out has spelled it.
TEST_F(ScramblerTest, LaysLettersAsideOneAfterTheOther) {
  LayBeforeHim("xyup");
  // x goes first, then y without a step between: if the choice didn't come back into the word, the
  // second Space and S would not reach y.
  for (const char* deed : {"key Return tap", "key Space tap", "key S tap", "key Space tap",
                           "key S tap", "key Return tap"})
    Do(deed);
  Frames(30);
  EXPECT_EQ(Words(), "xy up ");
}

// Each place has its note, so a word that is laid out can be heard.
TEST_F(ScramblerTest, SoundsByThePlaceOfALetter) {
  LayBeforeHim("pun");
  std::string heard;
  Loudspeaker::Open(true, folder_ / "heard.wav");
  // Captures heard by reference, so it is taken off at the end of the test, before heard goes.
  Loudspeaker::Listen([&](const Tone& tone) {
    // Cuts off the six characters of board/, so board/pass_1 is noted as pass_1; other sounds are
    // ignored.
    if (tone.clip->path().starts_with("board/")) heard += tone.clip->path().substr(6) + " ";
  });
  const struct {
    const char *deed, *sound;
  } kDeeds[] = {
      {"key Return tap", "open "},   {"key A tap", ""},  // there is nothing on that side
      {"key D tap", "pass_1 "},      {"key Space down", "take_1 "},
      {"key D tap", "pass_2 "},      {"key Space up", "set_2 "},
      {"key Space down", "take_2 "}, {"key S tap", "pass_0 "},
      {"key Space up", "hang"},      {"touch 0 down 569 420", "take_0 "},
      {"touch 0 up", "set_0 "},      {"key Return tap", "write_2 "},
  };
  for (const auto& [deed, sound] : kDeeds) {
    heard.clear();
    Do(deed);
    // Of a sound that starts with hang the rest isn't compared.
    EXPECT_EQ(heard.starts_with("hang") ? "hang" : heard, sound) << deed;
  }
  Loudspeaker::Listen({});
}

TEST_F(ScramblerTest, JoinsLettersBetweenWhichHeStandsThoughTheirOrderIsRight) {
  Begin(0);
  Block({-20, -3}, {20, 0});
  // He is at 0, between the two. They lie too far apart to be read as a word, which the assertion
  // below makes sure of.
  Lay("u", -3);
  Lay("p", 1);
  Frames(60);
  ASSERT_EQ(Words(), "");
  // Opened and written with no letter moved: up is what the board shows, but not yet what lies
  // there.
  Do("key Return tap");
  Do("key Return tap");
  Frames(30);
  EXPECT_EQ(Words(), "up ");
}

TEST_F(ScramblerTest, LeavesAWordAloneThatWorksAndStandsApart) {
  Begin(0);
  Block({-20, -3}, {20, 0});
  const float end = Lay("eys", 1);
  Lay("up", end + 1);
  for (bool works : {false, true}) {
    // Both passes have a lift; they differ in whether the segment is told of it and its word. If
    // up works, just the three letters of eys count, otherwise all five.
    Ref<Object> lift = blocks_.emplace_back(MakeObject("lift"));
    lift->transform().SetPosition(kPlace);
    lift->Add<Assets>().SetWCList("lift", "up");
    if (works) WordCraft::ConfigureSegment({"up"}, {lift}, {});
    else WordCraft::ConfigureSegment({}, {}, {});
    Frames(60);
    EXPECT_EQ(WordScrambler::mInstanceMe->CountLettersBeside(hero()), works ? 3 : 5);
  }
}

// He stands close before them, and carved letters stop nobody.
TEST_F(ScramblerTest, LaysNothingOverCarvedLettersThatLackIt) {
  Begin(0);
  Block({-20, -3}, {20, 0});
  Lay("ux", -4.2f);
  // Made inactive, so that its word is set before it wakes.
  Ref<Object> p = blocks_.emplace_back(
      InstantiateInactive(Load<Template>("carved_word"), vec3(kPlace + vec2(2.2f, 0), 0)));
  p->Get<CarvedWord>()->word = {.carved = "p", .missing = "u", .missing_first = true};
  p->SetActive(true);
  Frames(60);
  for (const char* deed :
       {"key Return tap", "key Space down", "key D tap", "key Space up", "key Return tap"})
    Do(deed);
  Frames(60);
  // He has moved u behind x, next to the carved p that lacks it. Still the middles of both loose
  // letters must stay to the left of the carved one's edge.
  const float edge = p->GetBelow<Letter>()->TriggerBounds().min.x;
  for (const Ref<Object>& letter : letters_)
    EXPECT_LT(letter->GetBelow<Letter>()->TriggerBounds().center().x, edge);
}

// A letter that lies on a kerb is out of line with the others.
TEST_F(ScramblerTest, AWordAtAKerbStaysOnTheRoad) {
  Begin(0.7f);
  Block({-20, -3}, {20, 0});
  float end = Lay("ags", 1);
  // The kerb begins where the last letter ends, as end counts the gap of 0.2 behind it, and it is
  // 0.6 high.
  Block({end - 0.2f, 0}, {end + 1.5f, 0.6f});
  Frames(60);
  for (const char* deed :
       {"key Return tap", "key Space down", "key D tap", "key Space up", "key Return tap"})
    Do(deed);
  Frames(60);
  EXPECT_EQ(Words(), "gas ");
  // Lay puts a letter 0.85 above its ground; on the kerb that would be about 1.45, so a limit of 1
  // tells the two apart.
  for (const Ref<Object>& letter : letters_)
    EXPECT_LT(letter->GetBelow<LetterBehaviour>()->transform().position().y, kPlace.y + 1);
}

// What is laid aside would have more room on the quay.
TEST_F(ScramblerTest, WhatStandsOnABoatStaysOnBoard) {
  Begin(0);
  Block({-20, -3}, {-3, 0});
  // The tag alone makes it moving ground; it is given no Body here. It reaches from -3 to 15, and
  // the letters are laid from 1 on.
  Block({-3, -1}, {15, 0})->SetTag(World::movingGroundTag);
  Lay("xup", 1);
  Frames(60);
  for (const char* deed : {"key Return tap", "key Space tap", "key S tap", "key Return tap"})
    Do(deed);
  Frames(60);
  EXPECT_EQ(Words(), "up ");
  // The x laid aside counts too: its middle must not be beyond the edge at -3, though there is
  // ground on that side as well.
  for (const Ref<Object>& letter : letters_)
    EXPECT_GT(letter->GetBelow<Letter>()->TriggerBounds().center().x, kPlace.x - 3);
}

TEST_F(ScramblerTest, LettersBeginWhereThePartInWhichHeStandsSays) {
  Begin(0);
  Block({-20, -3}, {20, 0});
  Lay("pu", 1);
  // The boxes are 14 wide, so they span -16 to -2 and -1 to 13. He stands at 0, in the second,
  // whose middle at 6 is the line the letters must lie beyond.
  for (float place : {-9.0f, 6.0f}) {
    Ref<Object> part = blocks_.emplace_back(MakeObject("part"));
    part->transform().SetPosition(kPlace + vec2(place, 0));
    auto& box = part->Add<BoxCollider>();
    box.trigger = true;
    box.SetSize({14, 8});
    auto& begins = part->Add<WSPositionerConfigurator>();
    begins.positioningDirection = WSPositionerConfigurator::RIGHT;
    begins.useBoundingBox = true;
  }
  Frames(60);
  for (const char* deed :
       {"key Return tap", "key Space down", "key D tap", "key Space up", "key Return tap"})
    Do(deed);
  Frames(60);
  EXPECT_EQ(Words(), "up ");
  for (const Ref<Object>& letter : letters_)
    EXPECT_GT(letter->GetBelow<LetterBehaviour>()->transform().position().x, kPlace.x + 6);
}

// While a lesson points at the board, its clip takes the letters away.
TEST_F(ScramblerTest, ALessonHidesItsLettersForAWhile) {
  LayBeforeHim("pu");
  Do("key Return tap");
  Ref<Object> lesson = MakeObject("lesson");
  lesson->Add<SimpleAnimationEvents>();
  for (bool shown : {false, true}) {
    lesson->Send(shown ? "ShowLettersInTutorial" : "HideLettersInTutorial");
    Frames(9);
    auto letters = FindAll<WsLetter>();
    // Hidden letters must still exist, so the count is checked in both passes.
    ASSERT_EQ(letters.size(), 2u);
    for (const Ref<WsLetter>& letter : letters) EXPECT_EQ(letter->picture->enabled(), shown);
  }
  Do("key Escape tap");
  Frames(30);
  Destroy(lesson);
}

TEST_F(ScramblerTest, WhateverInterruptsItLeavesAllInOrder) {
  auto die = [] {
    // Marked as dead before the coroutine runs; the wait further down goes by this flag.
    HeroController::heroDied = true;
    hero().Run(hero().KillHero({"spikes_death"}));
  };
  // letters_ keeps the order in which they were laid, so 1 is u, wherever the board has moved it.
  auto lose = [this] { Destroy(letters_[1]); };
  auto lose_first = [this] {
    Destroy(letters_[1]);  // where the word begins by now
    // Two frames for the board to take in the loss before the rest is written.
    Frames(2);
    Do("key Return tap");
  };
  // Before the interruption p is moved behind u, so the board says upn. What is submitted ends as
  // upn, what isn't stays pun, except with the fear, which writes the board as it is. A lost u
  // leaves p and n apart, unless they are written as pn.
  const struct {
    const char* what;
    std::function<void()> happens;
    bool submitted;  // just before
    std::string words;
  } kInterruptions[] = {
      {"he dies", die, false, "pun "},
      {"he dies while the letters move", die, true, "upn "},
      {"the segment begins again", [] { MobileManager::Instance()->RetryPressed(); }, false,
       "pun "},
      {"the same while they move", [] { MobileManager::Instance()->RetryPressed(); }, true, "upn "},
      {"a scene takes him over", [] { hero().blockMovent = true; }, false, "pun "},
      {"a letter is lost", lose, false, ""},
      {"a letter is lost on its way", lose, true, "pn "},
      {"the others are written", lose_first, false, "pn "},
      {"a fear stings him", [] { hero().InitiateIntoxicationByFear(false); }, false, "upn "},
  };
  for (const auto& interruption : kInterruptions) {
    SCOPED_TRACE(interruption.what);
    LayBeforeHim("pun");
    Do("key Return tap");
    Do("key Space down");
    Do("key D tap");
    Do("key Space up");
    ASSERT_TRUE(WordScrambler::mScramblerActive);
    if (interruption.submitted) Do("key Return tap");
    interruption.happens();
    Frames(10);
    // He may be gone until he comes back to life, so he is asked for first. The scene that takes
    // him over leaves blockMovent set, and it is cleared here.
    if (World::myHeroController) hero().blockMovent = false;
    if (WordScrambler::mScramblerActive) Do("key Escape tap");
    // At most 400 frames, so a hero who doesn't return fails the test and doesn't hang it.
    for (int i = 0; i < 400 && (!World::myHeroController || HeroController::heroDied); ++i)
      Frames(1);
    Frames(100);
    EXPECT_TRUE(IsFree());
    EXPECT_FALSE(WordScrambler::mInstanceMe->screen->object().active());
    EXPECT_EQ(Words(), interruption.words);
    for (const Ref<Object>& letter : letters_) {
      if (!letter) continue;
      const LetterBehaviour& body = *letter->GetBelow<LetterBehaviour>();
      EXPECT_TRUE(!body.passable && !body.thisRigisbody2D->kinematic);
    }
  }
}

TEST_F(ScramblerTest, WhomAFearStingsBeforeHeHasMovedALetterHasSaidNothing) {
  Begin(0);
  Block({-20, -3}, {20, 0});
  // They lie 1 apart, the 0.2 of Lay and 0.8 more. Unlike in the table above, no letter is moved
  // before the fear, so nothing may be written.
  Lay("p", Lay("u", 1) + 0.8f);
  Frames(60);
  Do("key Return tap");
  ASSERT_TRUE(WordScrambler::mScramblerActive);
  hero().InitiateIntoxicationByFear(false);
  Frames(60);
  EXPECT_TRUE(IsFree());
  EXPECT_EQ(Words(), "") << "they lie apart, as before";
}

TEST_F(ScramblerTest, ABallWaitsForWhoeverReads) {
  LayBeforeHim("pu");
  Frames(30);
  Ref<Object> ball = Instantiate(Load<Template>("machines/bullet"), vec3(0)),
              muzzle = MakeObject("muzzle");
  muzzle->transform().SetPosition(kPlace + vec2(-4, 1));
  muzzle->transform().SetAngle(-90);
  ball->Get<Bullet>()->Fly(muzzle->transform(), 5, nullptr);
  Do("key Return tap");
  // Twice as long as the 60 frames that are enough to kill him once the board is closed, so the
  // ball must really have waited.
  Frames(120);
  EXPECT_TRUE(WordScrambler::mScramblerActive);
  EXPECT_FALSE(Hero::heroDied);
  Do("key Escape tap");
  Frames(60);
  EXPECT_TRUE(Hero::heroDied) << "it was on its way";
  faults.clear();  // a death is noted
}

// As a press does while it closes.
TEST_F(ScramblerTest, ItsButtonGoesWithItAndDoesntWink) {
  auto bright = [] { return Hud::Instance->scrambleButton->color.a == 1; };
  LayBeforeHim("pu");
  Frames(30);
  EXPECT_TRUE(bright() && hero().CanScramble());
  for (int i = 0; i < 20; ++i) {
    // Switched off and on in turn, frame by frame: the button must keep its full alpha throughout,
    // so a switch-off of one frame may not dim it.
    i % 2 == 0 ? hero().DeactivateScrambler() : hero().ReActivateScrambler();
    Frames(1);
    EXPECT_TRUE(bright());
  }
  hero().DeactivateScrambler();
  Frames(30);
  EXPECT_FALSE(bright() || hero().CanScramble());
  hero().ReActivateScrambler();
  Frames(30);
  EXPECT_TRUE(bright());
}

TEST_F(ScramblerTest, ALieHopsAsideWhereLettersComeDown) {
  Begin(0);
  Block({-20, -3}, {20, 0});
  Lay("of", 1);
  Ref<Object> lie = Instantiate(Load<Template>("monsters/lie"), vec3(kPlace + vec2(4, 0.1f), 0));
  lie->SetTag("lie_monster");
  lie->Get<Body>()->kinematic = false;
  blocks_.push_back(lie);
  Frames(30);
  for (const char* deed : {"key Return tap", "key Space down", "key D tap", "key Space up"})
    Do(deed);
  Do("key Return tap");
  // The hop is brief, so its highest point over the 40 frames is kept; the lie starts at about
  // 0.1.
  float highest = 0;
  for (int i = 0; i < 40; ++i) {
    Frames(1);
    highest = std::max(highest, lie->transform().position().y - kPlace.y);
  }
  EXPECT_GT(highest, 1.5f);
}

TEST_F(ScramblerTest, ASceneCanBeLeftWithTheBoardOpen) {
  LayBeforeHim("pu");
  Do("key Return tap");
  ASSERT_TRUE(WordScrambler::mScramblerActive);
  ASSERT_TRUE(Open("prologue"));
  // The flags behind IsFree are partly static and outlive the scene, so leaving it has to reset
  // them.
  Frames(100);
  EXPECT_TRUE(IsFree());
}

// He comes to his first row of letters: it holds him until he has been shown the board.
class ScramblerLessonTest : public ScramblerStage {
 protected:
  ScramblerLessonTest() { ComeToLetters(); }

  static MobileManager& hud() { return *MobileManager::Instance(); }
  static bool Shows(const char* part) {
    return ExtensionMethods::FindDeepChild(hud().object(), part)->Get<Graphic>()->active();
  }
  void ComeToLetters() {
    // Comes first, because Begin within it sets the number of a later segment; the lesson's own
    // number is set afterwards. The letters are laid 4 ahead of him, so that he has to walk to
    // them.
    LayBeforeHim("");
    hud().lesson = Hud::Lesson::ToCome;
    hud().wsTutorialLeft = nullptr;
    Menu::segmentNumber = Menu::wSTutorialSegmentNumber();
    Menu::ScramblerTutorialDone(false);
    Lay("alk", Lay("caw", 4) + 1.1f);  // two words, and one row
    Frames(60);
    Do("key D down");
    for (int i = 0; i < 100 && !hud().isInWSTutorial(); ++i) Frames(1);
    Do("key D up");
    Frames(10);
    EXPECT_TRUE(hud().isInWSTutorial() && hero().blockMovent);
  }
  void OpenBoard() {
    // Presses at the very start of the lesson don't open the board; after 80 frames they do.
    Frames(80);
    Do("touch 0 tap 1188 96");
    ASSERT_TRUE(WordScrambler::mScramblerActive);
  }
  void Die() {
    HeroController::heroDied = true;
    hero().Run(hero().KillHero({.deathType = "spikes_death", .forceKill = true}));
    Frames(2);
    EXPECT_FALSE(hud().isInWSTutorial());
    while (!World::myHeroController || HeroController::heroDied || hero().heroAssembling) Frames(1);
  }
};

TEST_F(ScramblerLessonTest, OpensTheBoardWithWhateverHePresses) {
  for (std::string deed : {"key D", "key W", "key Space", "pad Lower", "pad Upper"}) {
    SCOPED_TRACE(deed);
    // The press is held and not tapped: it must not open the board within the first two frames,
    // but has opened it 80 frames later without being pressed anew. pad Upper is left out of the
    // first check, as it is the board's own button.
    Do(deed + " down");
    if (deed != "pad Upper") {
      EXPECT_FALSE(WordScrambler::mScramblerActive) << "he sees where he is first";
    }
    Frames(80);
    EXPECT_TRUE(WordScrambler::mScramblerActive);
    EXPECT_TRUE(Shows("scrambler lesson/first"));
    EXPECT_FALSE(Shows("scrambler lesson/fist")) << "no finger moves letters";
    Do(deed + " up");
    Frames(60);
    Do("key Escape tap");
    Frames(40);
    EXPECT_TRUE(IsFree() && !hero().blockMovent);
    ComeToLetters();
  }
}

// He still jumps and walks when it comes, and his thumbs are right on the corners of the board.
TEST_F(ScramblerLessonTest, IsLearnedByWhoeverHasMovedALetter) {
  OpenBoard();
  // Nine hasty taps right after the opening must neither close the board nor write it.
  for (int i = 0; i < 3; ++i)
    for (const char* deed : {"touch 1 tap 1188 96", "touch 0 tap 100 90", "key Return tap"})
      Do(deed);
  EXPECT_TRUE(WordScrambler::mScramblerActive);
  Frames(60);
  Do("touch 1 tap 1188 96");
  EXPECT_TRUE(WordScrambler::mScramblerActive) << "nothing has moved";
  EXPECT_TRUE(Shows("scrambler lesson/first"));

  // Who doesn't want it may go on, and finds it again as soon as he opens the board himself.
  Do("touch 0 tap 92 84");
  Frames(200);
  EXPECT_TRUE(IsFree() && !hero().blockMovent && hud().lesson != Hud::Lesson::Done);
  EXPECT_FALSE(Shows("scrambler lesson/first"));
  Do("touch 0 tap 1188 320");
  Frames(60);
  EXPECT_TRUE(Shows("scrambler lesson/first"));

  // A letter dragged by a finger counts as moved: the lesson goes on to its second part, and now
  // the corner that refused before writes the board.
  for (const char* deed : {"touch 0 down 258 430", "touch 0 move 640 430", "touch 0 up"}) Do(deed);
  EXPECT_TRUE(Shows("scrambler lesson/second"));
  EXPECT_TRUE(WordScrambler::mScramblerActive);
  Do("touch 0 tap 1188 84");
  Frames(60);
  EXPECT_TRUE(IsFree() && hud().lesson == Hud::Lesson::Done);
  EXPECT_FALSE(Shows("scrambler lesson/second"));
}

TEST_F(ScramblerLessonTest, HoldsNobodyWhoseLettersHaveGone) {
  // The references stay in letters_ and turn empty, which Begin skips.
  for (const Ref<Object>& letter : letters_) Destroy(letter);
  Frames(80);
  Do("touch 0 tap 1188 96");
  Frames(10);
  EXPECT_TRUE(IsFree() && !hero().blockMovent && !hud().isInWSTutorial());

  // And his thumbs press buttons, and nothing behind them.
  float x = hero().transform().position().x;
  // The thumb goes down on one button, slides to the next and stays down; he must not walk because
  // of it.
  for (const char* deed : {"touch 0 down 1068 96", "touch 0 move 1188 96"}) Do(deed);
  Frames(20);
  EXPECT_NEAR(hero().transform().position().x, x, 0.1f);
}

TEST_F(ScramblerLessonTest, LetsHimHoldNothingAndGoesWithTheMenu) {
  Do("touch 0 tap 1068 96");
  EXPECT_FALSE(ExtensionMethods::FindDeepChild(hud().object(), "action/held")->active());
  // The menu is opened over the lesson and the segment begun again from there; neither may leave
  // him held.
  hud().ActivateMainMenu();
  hud().RetryPressed();
  Frames(10);
  EXPECT_TRUE(IsFree() && !hero().blockMovent);

  EXPECT_FALSE(hud().scrambleButtonfaded);
  Scenes::Load("prologue");
  Frames(60);
  EXPECT_TRUE(hud().scrambleButtonfaded) << "there are no letters beside him now";
}

TEST_F(ScramblerLessonTest, IsGivenAgainAfterADeath) {
  Die();
  // The check is within: ComeToLetters expects the lesson to take hold of him.
  ComeToLetters();
}

TEST_F(ScramblerLessonTest, WaitsOnTheNextBoardForWhoeverHasLeftIt) {
  OpenBoard();
  Frames(60);
  Do("touch 0 tap 92 84");
  Frames(60);
  // Moved on before he dies, so he comes back past the lesson's own segment, and the lesson has to
  // appear on an ordinary board.
  Menu::segmentNumber = Menu::wSTutorialSegmentNumber() + 1;
  Die();
  LayBeforeHim("pu");
  Do("key Return tap");
  EXPECT_TRUE(Shows("scrambler lesson/first"));
}

struct Desktop {
  Desktop() { DeveloperCfg::mobile = false; }
  ~Desktop() { DeveloperCfg::mobile = true; }
};
// Desktop is listed before the stage, so mobile is off before the engine begins, and on again
// after it has ended, as bases are destroyed in reverse order.
class FirstUseTest : Desktop, public ScramblerStage {};

TEST_F(FirstUseTest, TellsABeginnerWhatTheBoardIsFor) {
  LayBeforeHim("pu");
  Menu::segmentNumber = Menu::wSTutorialSegmentNumber();
  Menu::ScramblerTutorialDone(false);
  // Joins the names of the active sentences, so two at once would show as firstsecond.
  auto told = [] {
    std::string all;
    for (const Object* sentence : WordScrambler::mInstanceMe->screen->firstUse->object().children())
      if (sentence->active()) all += sentence->name();
    return all;
  };
  Do("key Return tap");
  EXPECT_EQ(told(), "first");
  // Return neither writes nor closes while nothing has moved. Escape does let him go, and the
  // tutorial stays undone.
  Do("key Return tap");
  EXPECT_EQ(told(), "first") << "he hasn't moved a letter yet";
  EXPECT_TRUE(WordScrambler::mScramblerActive);
  Do("key Escape tap");
  Frames(30);
  EXPECT_FALSE(Menu::wordScramblerTutButtonTextShownDone);
  // p goes behind u; this move marks the tutorial as done, before anything is written.
  for (const char* deed : {"key Return tap", "key Space down", "key D tap", "key Space up"})
    Do(deed);
  EXPECT_EQ(told(), "second");
  EXPECT_TRUE(Menu::wordScramblerTutButtonTextShownDone);
  Do("key Return tap");
  Frames(30);
  EXPECT_EQ(Words(), "up ");
}

}  // namespace
