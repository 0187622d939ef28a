/*
 * Runs a whole scene headless and waits for a series of events, each looked for only after the one
 * before it has happened. The engine begins in the constructor and ends in the destructor, so each
 * pace gets its own run. The paces are 30, 60 and 144 frames per second, and the same events must
 * come in the same order at each of them.
 */
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "tests/playground.h"

namespace {

// The scene of letters directs itself by physics and words alone, so it must do so at any pace.
class LettersSceneTest : public Playground, public testing::WithParamInterface<int> {
 protected:
  LettersSceneTest() { Engine::Begin({.scene = "letters", .saves = folder_, .headless = true}); }
  ~LettersSceneTest() override { Engine::End(); }

  static bool AnyLetter(bool (*test)(const Letter&)) {
    std::vector<Ref<Letter>> letters = FindAll<Letter>();
    return std::any_of(letters.begin(), letters.end(),
                       [test](const Ref<Letter>& letter) { return test(*letter); });
  }
};

TEST_P(LettersSceneTest, TellsItsStoryInOrder) {
  const std::pair<const char*, bool (*)()> kStory[] = {
      {"\"up\" works",
       [] {
         return AnyLetter([](const Letter& letter) { return letter.horizontalWCIndex == 0; });
       }},
      {"the lift is above",
       [] { return FindNamed("lift")->Child("cage")->transform().local_position().y > 4.3f; }},
      {"a letter dies",
       [] {
         return AnyLetter(
             [](const Letter& letter) { return letter.letterBehaviour->letterDestroyed; });
       }},
      {"\"up\" is broken", [] { return WordCraft::GetHWCI("up") == -1; }},
      {"the letter is back", [] { return WordCraft::GetHWCI("up") != -1; }},
      {"\"love\" shines",
       [] { return AnyLetter([](const Letter& letter) { return letter.goldenIndex != -1; }); }},
      {"\"far\" is too far away",
       [] {
         return AnyLetter([](const Letter& letter) { return letter.horizontalWCToFarIndex == 1; });
       }},
      {"\"lie\" comes to life", [] { return static_cast<bool>(FindTagged("lie_monster")); }},
      {"it begins anew", [] { return Time::scene_now() < 1; }},
  };
  auto next = std::begin(kStory);
  // Allows 42 seconds of simulated time at any pace: at 60 frames per second these are 2520 frames
  // of 1/60 each.
  for (int frame = 0; frame < 42 * GetParam() && next != std::end(kStory); ++frame) {
    Frames(1, 1.0f / static_cast<float>(GetParam()));
    // At most one event is ticked off per frame, and one that is over before its turn comes is
    // missed.
    if (next->second()) ++next;
  }
  // The message is built only on failure, when next is not the end, so it can be read there.
  EXPECT_EQ(next, std::end(kStory)) << "it waits for this: " << next->first;
  EXPECT_EQ(faults, std::vector<std::string>());
}

INSTANTIATE_TEST_SUITE_P(FramesPerSecond, LettersSceneTest, testing::Values(30, 60, 144));

}  // namespace
