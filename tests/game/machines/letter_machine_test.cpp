/*
 * Orders letters at a machine's board and compares the queue, the letters made from it and whether
 * the board is open. MakeMachine sets a machine up, ComeUp brings the hero to its desk and Tap
 * plays his keys; tests may also fill the queue directly. Choices stay in the queue between steps,
 * so a step often starts from what the last one left. Open boards and the hero's use of them are
 * kept in statics that outlive a machine, which is why they are checked after it closes or goes.
 */
#include <functional>
#include <random>

#include "engine/animation/animator.h"
#include "game/input/hud_page.h"
#include "game/machines/display.h"
#include "game/machines/display_letter.h"
#include "game/machines/use_machine.h"
#include "game/machines/use_machine_configuration.h"
#include "game/play/menu.h"
#include "game/play/stage.h"
#include "tests/game/hero/hero_stage.h"

namespace {

struct LetterMachineTest : HeroStage {
  void MakeMachine(const char* kind, const std::string& words, int most) {
    // Stays inactive until its words and its limit are set, so that it starts with these and not
    // with the template's.
    Ref<Object> made = InstantiateInactive(Load<Template>(kind), {14, 0, 0});
    machine = made->Get<UseMachine>();
    machine->allowedWords = words;
    machine->letterSelectionCount = most;
    made->SetActive(true);
    board = made->GetBelow<Display>();
    Pass(0.1f);
  }
  // He stands before its desk.
  void ComeUp() {
    hero->transform().SetPosition(board->object().Get<Collider>()->bounds().center() -
                                  vec2(0, 1.2f));
    Pass(0.3f);
  }
  void Tap(const std::string& keys) {
    // Splits the keys at spaces. The time passes after each tap, so that the same key twice in a
    // row counts as two strokes.
    std::istringstream all(keys);
    for (std::string key; all >> key; Pass(0.2f)) Input::Play("0 key " + key + " tap");
  }
  const std::string& queue() const { return machine->instantiationStrings(); }

  // What machines have made, from the left.
  static std::string Made() {
    // Pairs sort by their x first, which puts the letters in reading order. Those that a test laid
    // there itself have no machine and are left out.
    std::vector<std::pair<float, std::string>> letters;
    for (const Ref<Letter>& letter : FindAll<Letter>())
      if (letter->letterBehaviour->useMachineScript)
        letters.emplace_back(letter->transform().position().x, letter->thisLetter);
    std::sort(letters.begin(), letters.end());
    std::string all;
    for (const auto& [x, letter] : letters) all += letter;
    return all;
  }

  Ref<UseMachine> machine;
  Ref<Display> board;
};

TEST_F(LetterMachineTest, DealsWhatIsOrderedAtItsDesk) {
  MakeMachine("machines/dispenser", "cat-tap", 3);
  // Every letter is offered once, in the order in which it first appears, and the hyphen is
  // dropped.
  EXPECT_EQ(machine->allowedLetterStrings(), "catp");
  Tap("Space");
  EXPECT_FALSE(Display::open) << "nobody stands before it";
  ComeUp();

  // Each row goes on from the one before. The newest letter is put in front, so c, a and t make
  // "tac"; with three of three chosen, Space on the t takes it back and leaves "ac".
  struct Step {
    const char *keys, *queue;
    bool open;
  };
  for (const Step& step : {Step{"Space", "", true},
                           {"Space Right Space Right Space", "tac", true},
                           {"Space", "ac", true},  // full: the key now takes back what it stands on
                           {"Return", "ac", false}}) {
    Tap(step.keys);
    EXPECT_EQ(queue(), step.queue) << step.keys;
    EXPECT_EQ(bool(Display::open), step.open) << step.keys;
  }
  // The front of the queue is dealt first and moves on to the right: from "ac" the a goes ahead of
  // the c, which reads "ca" from the left.
  Pass(4);
  EXPECT_EQ(queue(), "");
  EXPECT_EQ(Made(), "ca");
}

TEST_F(LetterMachineTest, ShowsHowManyLettersStillFit) {
  MakeMachine("machines/dispenser", "cat", 3);
  ComeUp();
  // Free places are objects named "place 0" and so on; one that is filled is no longer found. The
  // selection never moves here, so the same letter is taken three times.
  auto free = [] {
    int count = 0;
    for (int i = 0; i < 8; ++i) count += bool(FindNamed(Log::Join("place ", i)));
    return count;
  };
  for (int left : {3, 2, 1, 0}) {
    Tap("Space");  // the first one opens the board
    EXPECT_EQ(free(), left);
  }
}

TEST_F(LetterMachineTest, ForgetsWhatWasChosenByMistake) {
  MakeMachine("machines/dispenser", "cat", 3);
  ComeUp();
  // Holds back the dealing, or the queue would empty itself between the comparisons.
  machine->StopMachine(true);
  Tap("Space Space Right Space Return");
  EXPECT_EQ(queue(), "ac");
  // Down leads to the chosen letters, and the two strokes take both back. Escape then undoes that,
  // where Return would have kept it.
  Tap("Space Down Space Space Escape");
  EXPECT_EQ(queue(), "ac");
  EXPECT_FALSE(HeroController::heroIsUsingDisplay);

  // As on a typewriter, from wherever he is.
  Tap("Space Backspace Return");
  EXPECT_EQ(queue(), "c");
  Tap("Space Down Backspace Backspace Escape");
  EXPECT_EQ(queue(), "c");
  Tap("Space Right Space Return");
  EXPECT_EQ(queue(), "ac");

  // Keys move what is ordered.
  Tap("Space Down");
  // Held rather than tapped, since Right moves a chosen letter only while this key is down. It
  // carries the a behind the c, from "ac" to "ca".
  Press("Space");
  Pass(0.2f);
  Tap("Right");
  LetGo("Space");
  Pass(0.2f);
  EXPECT_EQ(queue(), "ca");
  Tap("Return");

  machine->StopMachine(false);
  // Half a second is enough for one letter, the c at the front. The a is still queued, so the new
  // configuration has something to clear.
  Pass(0.5f);
  ASSERT_EQ(Made(), "c");

  // Whoever configures it a second time has one board, and an empty queue.
  machine->allowedWords = "dog";
  machine->StartConfiguration();
  EXPECT_EQ(queue(), "");
  EXPECT_TRUE(FindAll<Letter>()[0]->can_be_lifted()) << "the one on the belt is free";
  machine->StopMachine(true);
  Tap("Space Space Return");
  EXPECT_EQ(queue(), "d");
  machine->ActivateSpawnsor(false, false);
  Pass(2.1f);
  EXPECT_EQ(queue(), "") << "it was switched off";
  Tap("Space");
  EXPECT_FALSE(Display::open);
}

// Else the buttons of the touch screen would never come back.
TEST_F(LetterMachineTest, LeavesNoSheetWhenItsBoardClosesAtOnce) {
  MakeMachine("machines/dispenser", "cat", 3);
  ComeUp();
  // Opened and closed with no frame between them, so whatever opening puts off until later has to
  // notice that the board is closed again.
  board->ActivateDisplayUse();
  board->Close();
  Pass(0.5f);
  EXPECT_FALSE(HudPage::any_open());
}

TEST_F(LetterMachineTest, LetsFingersAndKeysTakeBackByTurns) {
  MakeMachine("machines/dispenser", "cat", 3);
  ComeUp();
  machine->StopMachine(true);
  Tap("Space Space Right Space Down");
  ASSERT_EQ(queue(), "ac");
  // The size is asked again for each letter, so touching stops after the first one that is taken
  // back. Whether that was the a or the c doesn't matter: the next Space has to remove the other.
  for (const Ref<DisplayLetter>& letter : FindAll<DisplayLetter>())
    if (queue().size() == 2) board->TouchOnRemove(*letter);
  Tap("Space");
  EXPECT_EQ(queue(), "");
  // With nothing left to take back, the key has to choose letters again. Which one it lands on is
  // left open, so only the number is compared.
  Tap("Space Return");
  EXPECT_EQ(queue().size(), 1u);
}

TEST_F(LetterMachineTest, HidesAWordAmongOtherLetters) {
  MakeMachine("machines/dispenser", "", 4);
  machine->StopMachine(true);
  board->AddLetterToQueue('x');
  machine->object().Send("RandomizeAllowedLetters", std::string("letter-a-sun"));
  ASSERT_EQ(queue().size(), 1u + 8 + 2);
  EXPECT_EQ(queue()[0], 'x') << "what was ordered comes first";
  // Behind the x come l, e, t, t, e, r, a and s in random order, then u and n in theirs. Sorting
  // each part makes the comparison independent of chance.
  std::string word = queue().substr(1, 8), others = queue().substr(9);
  std::ranges::sort(word);
  std::ranges::sort(others);
  EXPECT_EQ(word, "aeelrstt");
  EXPECT_EQ(others, "nu");
  board->RemoveAllLettersFromCue();
  EXPECT_GE(board->NumberOf('u'), 0) << "he can order it, too";
}

TEST_F(LetterMachineTest, HasNoBoardWithoutLetters) {
  MakeMachine("machines/dispenser", "", 3);
  ComeUp();
  Tap("Space Space Return");
  EXPECT_FALSE(Display::open);
  EXPECT_FALSE(HeroController::heroIsUsingDisplay);
}

TEST_F(LetterMachineTest, OpensItsBoardByItselfWhereverHeIs) {
  MakeMachine("machines/dispenser", "cat", 3);
  board->mDisplayIsWorking = false;
  // The request outlasts its half second: it waits while the board is broken, then while he is
  // blocked, and is met once neither holds. He is never brought to the desk.
  board->object().Send("ActivateDisplayAfter", 0.5f);
  Pass(1);
  EXPECT_FALSE(Display::open) << "it is broken";
  board->SetDisplayIsWorking(true);
  hero->blockMovent = true;
  Pass(0.2f);
  EXPECT_FALSE(Display::open) << "he has to do something else";
  hero->blockMovent = false;
  Pass(0.2f);
  EXPECT_TRUE(Display::open);
  // The board is open already, so this Space chooses the c instead of opening it.
  Tap("Space Return");
  EXPECT_EQ(queue(), "c");
  Pass(1);
  EXPECT_FALSE(Display::open) << "once is enough";
  EXPECT_FALSE(Display::here);
}

// Whatever takes him away from the board, nothing of it stays open.
TEST_F(LetterMachineTest, ClosesItsBoardWhenHeHasToGo) {
  MakeMachine("machines/dispenser", "cat", 3);
  // Each way is tried on an open board. Dying comes last, as nothing here brings him back to life.
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"he is thrown away", [this] { hero->transform().SetPosition(vec2(0, 0.1f)); }},
      {"it is switched off", [this] { machine->ActivateSpawnsor(false, false); }},
      {"it goes", [this] { Destroy(machine->object()); }},
      {"he dies", [this] { hero->Run(hero->KillHero({"idle"})); }}};
  for (const auto& [what, happens] : ends) {
    SCOPED_TRACE(what);
    // The round before may have destroyed the machine. One that was merely switched off is kept
    // and switched on again below.
    if (!machine) MakeMachine("machines/dispenser", "cat", 3);
    machine->ActivateSpawnsor(true, false);
    ComeUp();
    Tap("Space Space");
    ASSERT_TRUE(Display::open);
    happens();
    Pass(0.2f);
    EXPECT_FALSE(Display::open);
    EXPECT_FALSE(HeroController::heroIsUsingDisplay || Stage::noMenu);
  }
}

TEST_F(LetterMachineTest, WaitsWhileHeStandsInItsMouth) {
  MakeMachine("machines/dispenser", "cat", 3);
  board->AddLetterToQueue('a');
  hero->transform().SetPosition(vec2(15, 0.1f));
  Pass(2);
  EXPECT_EQ(Made(), "");
  hero->transform().SetPosition(vec2(0, 0.1f));
  Pass(0.5f);
  EXPECT_EQ(Made(), "a");
}

TEST_F(LetterMachineTest, PushesOutWhatGotBehindItsWall) {
  MakeMachine("machines/dispenser", "cat", 3);
  Ref<LetterBehaviour> pulled_in = MakeLetter("t", {15.2f, 0.8f});
  board->AddLetterToQueue('a');
  Pass(4);
  EXPECT_EQ(Made(), "a") << "it waited for ever";
  EXPECT_GT(pulled_in->transform().position().x, machine->pseudoWall->bounds().max.x);
}

TEST_F(LetterMachineTest, LeavesAloneWhatHasLeftIt) {
  MakeMachine("machines/dispenser", "cat", 3);
  board->AddLetterToQueue('a');
  Pass(4);
  Ref<Letter> dealt = Find("a")->letterScript;
  // Shows that it was in the list at first; otherwise finding it there no more at the end would
  // prove nothing.
  ASSERT_EQ(std::ranges::count(WordCraft::segmentLetters, dealt), 1);
  dealt->RemoveFromWCForEver();  // a monster is made of it
  // The second letter makes the machine deal once more, which is when it could put the removed one
  // back.
  board->AddLetterToQueue('c');
  Pass(4);
  EXPECT_EQ(Made(), "ca");
  EXPECT_EQ(std::ranges::count(WordCraft::segmentLetters, dealt), 0)
      << "it would spell its word again";
}

TEST_F(LetterMachineTest, ThrowsAWholeWord) {
  MakeMachine("machines/spawner", "cat", 3);
  for (char letter : {'c', 'a', 't'}) board->AddLetterToQueue(letter);
  Pass(0.5f);
  ComeUp();
  // This opens the board and must not throw the three letters that are already queued; a spawner
  // waits for Return.
  Tap("Space");
  Pass(2);
  EXPECT_EQ(Made(), "") << "he has changed his mind";
  Tap("Return");
  Pass(3.5f);
  EXPECT_EQ(Made(), "cat");
  words->CheckWordCrafts();
  EXPECT_GE(WordCraft::GetHWCI("cat"), 0);

  // The new word's last letter comes down where the last one of "cat" did, so he is put there to
  // be in its way.
  const float below = Find("t")->transform().position().x;
  for (char letter : {'a', 'c', 't'}) board->AddLetterToQueue(letter);
  Tap("Return");
  hero->transform().SetPosition(vec2(below, 0.1f));
  Pass(4);
  words->CheckWordCrafts();
  EXPECT_GE(WordCraft::GetHWCI("act"), 0) << "he has caught the t with his head";
}

TEST_F(LetterMachineTest, KeepsItsBoardOpenInAGame) {
  MakeMachine("machines/spawner", "cat", 3);
  machine->machineType = UseMachine::MiniGame02;
  board->ActivateDisplayUse();
  // The selection stays where the first word left it, on the a. That is why the second round
  // begins with a and goes Left to the c.
  for (const auto& [keys, word] :
       {std::pair("Space Right Space Return", "ca"), {"Space Left Space Return", "ac"}}) {
    Pass(0.1f);
    Tap(keys);
    Pass(3.5f);
    EXPECT_EQ(Made(), word) << "the last word was swept away";
    EXPECT_TRUE(Display::open);
  }
}

struct Fight : Component {
  void Hears(UseMachine& machine) { Happens(machine.object().name(), " has sent it"); }
  BOOST_DESCRIBE_CLASS(Fight, (Component), (), (), ())
};
COMPONENTS(Fight);

TEST_F(LetterMachineTest, SendsAFullWordToTheFight) {
  MakeMachine("fight/board", "hope", 4);
  // Four tubes of its own, far enough apart that each letter can be told by its x.
  machine->teleportPositions.clear();
  for (float x : {20.0f, 23.0f, 26.0f, 29.0f}) {
    machine->teleportPositions.emplace_back(MakeObject("tube")->transform());
    machine->teleportPositions.back()->SetPosition(vec2(x, 5));
  }
  Fight& fight = MakeObject("fight")->Add<Fight>();
  // Hears whatever is sent and logs the sender, so an empty log means that no word has gone out.
  machine->mWordSentDelegate.Add(&fight, &Fight::Hears);
  machine->ActivateSpawnsor(false, false);
  machine->FirstBossFightActivation();
  EXPECT_TRUE(machine->IsActivated());
  Pass(0.1f);
  EXPECT_EQ(machine->timer->state(), "hangs");
  machine->ActivateSpawnsor(true, true);  // his time runs
  // Three of four letters must send nothing, even after a second. The fourth sends the word by
  // itself, without Return.
  for (char letter : {'h', 'o', 'p'}) board->AddLetterToQueue(letter);
  Pass(1);
  EXPECT_EQ(Take(), "");
  EXPECT_EQ(machine->timer->state(), "swings");
  board->AddLetterToQueue('e');
  Pass(0.1f);
  EXPECT_EQ(machine->teleporterSpawnsor->state(), "hopping");
  Pass(1.4f);
  EXPECT_EQ(machine->timer->state(), "hangs");
  EXPECT_EQ(Take(), "board(Clone) has sent it\n");
  std::string sent;
  // Goes tube by tube, so the letters are read in the order of the tubes: "epoh" means e at 20 and
  // h at 29. Equality is exact, as a letter in a tube has the same x.
  for (const Ref<Transform>& tube : machine->teleportPositions)
    for (const Ref<Letter>& letter : FindAll<Letter>())
      if (letter->transform().position().x == tube->position().x) sent += letter->thisLetter;
  EXPECT_EQ(sent, "epoh") << "the last one is for the first tube";
  EXPECT_FALSE(machine->machineActive);

  // It gets other letters for the next word.
  UseMachineConfiguration& next = MakeObject("next")->Add<UseMachineConfiguration>();
  next.allowedWords = "love";
  next.Run(next.ReconfigureUseMachine(machine));
  Pass(3);
  EXPECT_EQ(machine->allowedLetterStrings(), "love");
}

// Whoever presses whatever he finds, gets all that he orders, and nothing twice. Time and again a
// letter dies on its way.
TEST_F(LetterMachineTest, LosesAndDoublesNothing) {
  for (const char* kind : {"machines/dispenser", "machines/spawner"}) {
    SCOPED_TRACE(kind);
    MakeMachine(kind, "split-tile", 4);
    ComeUp();
    // A fixed seed makes a failure come again in the same frame. Taking remainders instead of a
    // library distribution keeps the draws the same on every platform.
    std::mt19937 chance(7);
    auto draw = [&chance](auto one, auto... more) {
      const char* all[] = {one, more...};
      return std::string(all[chance() % std::size(all)]);
    };
    // The list may hold entries from before, so counting starts at its present size and only
    // growth counts as dealt.
    int made = World::destroyOnDeathAdditionalGameObjects.size(), dealt = 0;
    size_t before = 0;
    for (int i = 0; i < 15000; ++i) {
      if (chance() % 4 == 0)
        Input::Play(
            "0 key " +
            draw("Space", "Space", "Space", "Return", "Escape", "Left", "Right", "Up", "Down") +
            " " + draw("tap", "tap", "down", "up"));
      if (chance() % 300 == 0 && !machine->instantiatedLetterBehaviourScripts.empty())
        machine->instantiatedLetterBehaviourScripts[0]->DestroyLetter(0, "smash");
      if (chance() % 500 == 0) ComeUp();
      bool was_open = bool(Display::open);
      Pass(frame_);
      // With the board closed before and after a frame, a letter can only pass from the queue to
      // the made ones: 3 queued and 5 made may become 2 and 6, still 8. Frames with an open board
      // are left out, as choosing changes the sum.
      int now = World::destroyOnDeathAdditionalGameObjects.size();
      if (!was_open && !Display::open)
        ASSERT_EQ(queue().size() + now, before + made) << "in frame " << i;
      dealt += now - made;
      made = now;
      before = queue().size();
      ASSERT_LE(before, 4u);
    }
    // Had nothing been dealt, the sums above would have held without proving anything.
    EXPECT_GT(dealt, 10);
    // Goes while letters may still be in its hold; those left over have to be free afterwards.
    Destroy(machine->object());
    Pass(0.1f);
    for (const Ref<LetterBehaviour>& letter : FindAll<LetterBehaviour>())
      EXPECT_FALSE(letter->letterScript->keptDown) << "it is held by nobody";
    EXPECT_FALSE(HeroController::heroIsUsingDisplay);
  }
}

}  // namespace
