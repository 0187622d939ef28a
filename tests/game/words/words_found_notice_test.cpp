/*
 * Plays a small room with a WordsFoundManager and four labels, and checks which words are told,
 * where, and when. Words reach it in three ways: straight through ShowNewWord, through WordCraft's
 * mWordFoundDelegate, or through AddToCreatedWords, where horizontalWordCrafts stands for the
 * words still lying there. The tests then let time pass in frames and compare each label's text,
 * place and animation state.
 */
#include "game/words/words_found_notice.h"

#include "engine/graphics/camera.h"
#include "engine/physics/collider.h"
#include "game/play/stage.h"
#include "game/words/word_craft.h"
#include "tests/playground.h"

namespace {

struct NoticeTest : Playground {
  NoticeTest() {
    Give("text/Dictionary/Translations/translation.english", "game.wordfound = New word");
    // Nothing leads back to "empty", so a label found in that state has not been shown at all
    // since the room opened.
    Give("animations/label.json", R"({
      "parameters": {"found_word": "trigger", "hide_word": "trigger"},
      "any": {"shown": "found_word", "hidden": "hide_word"},
      "states": {"empty": {}, "shown": {}, "hidden": {}}})");
    // The manager names its places and its heading by object: words come in at "word" (1, 2),
    // while the heading belongs at "top" (0, 9).
    Give("scenes/room.json", R"({"objects": [{"tag": "world", "WordCraft": {}}, {
      "name": "notice",
      "WordsFoundManager": {"startPosition": "word", "startPosition_FoundWords": "top",
                            "mFoundWordLabel": "heading"},
      "children": [
        {"name": "top", "position": [0, 9]}, {"name": "word", "position": [1, 2]},
        {"template": "label", "name": "a"}, {"template": "label", "name": "heading"},
        {"template": "label", "name": "b"}, {"template": "label", "name": "c"},
        {"template": "label", "name": "d"}]}]})");
    Give("templates/label.json",
         R"({"name": "label", "Animator": {"controller": "label", "realTime": true},
      "Text": {}, "WordsFound_Text": {"myText": "."}})");
  }
  // Gives text, x, y and state in one string. An unused label has no text, so its string begins
  // with the space: " 0 0 empty".
  std::string Tell(const char* name) {
    Ref<Object> label = FindNamed(name);
    vec2 at = label->transform().position();
    return Log::Join(label->Get<Text>()->text, " ", at.x, " ", at.y, " ",
                     label->Get<Animator>()->state());
  }
};

TEST_F(NoticeTest, NewWordsPushTheOldOnesUp) {
  ASSERT_TRUE(Open("room"));
  for (const char* word : {"up", "down", "on", "sky"}) WordsFoundManager::ShowNewWord(word);
  Frames(15);
  // Each newer word pushes the older ones up by 48, so after three more UP is at 2 + 3 * 48 = 146.
  EXPECT_EQ(Tell("a"), "UP 1 146 shown");
  EXPECT_EQ(Tell("d"), "SKY 1 2 shown");
  EXPECT_EQ(Tell("heading"), "New word 0 9 shown");

  // With the scale at 0 the heading still has to run out, so its time must not depend on the
  // game's. The second word comes after 3 seconds; 3 seconds later the heading is still on, and
  // 0.3 seconds after that it is gone.
  Time::SetScale(0);
  Frames(100, 0.03f);
  WordsFoundManager::ShowNewWord("lift");
  Frames(100, 0.03f);
  EXPECT_EQ(Tell("heading"), "New word 0 9 shown") << "it stays on for the second word";
  Frames(10, 0.03f);
  EXPECT_EQ(Tell("heading"), "New word 0 9 hidden");
  Time::SetScale(1);
  Frames(15);
  // There are only four labels, so the fifth word takes over the one with the oldest, UP.
  EXPECT_EQ(Tell("a"), "LIFT 1 2 shown");
  EXPECT_EQ(Tell("b"), "DOWN 1 146 shown");
  EXPECT_EQ(Tell("d"), "SKY 1 50 shown");
}

TEST_F(NoticeTest, AFoundWordIsToldBehindTheSceneThatItBegins) {
  Give("text/GoldenWords/goldenWords", "not");
  ASSERT_TRUE(Open("room"));
  Frames(1);
  WordCraft::Instance()->mWordFoundDelegate("not", true);
  Frames(10, 0.1f);
  Stage::bars = true;
  Frames(100, 0.1f);
  EXPECT_EQ(Tell("a"), " 0 0 empty");
  Stage::bars = false;
  Frames(15);
  EXPECT_EQ(Tell("a"), "NOT 1 2 shown");
}

TEST_F(NoticeTest, CoversNoMonsterThatComesIn) {
  Give("text/GoldenWords/goldenWords", "not");
  ASSERT_TRUE(Open("room"));
  MakeObject("camera")->Add<Camera>().main = true;
  Ref<Object> fear = MakeObject("fear");
  fear->SetTag("monster");
  fear->Add<BoxCollider>();
  Frames(1);
  // Takes only x from the corner of the view: if its left edge is at -10, the monster stands at
  // (-9.5, 1), just inside. Ten seconds there must not bring the word out; once the monster is at
  // x = 0, it comes.
  fear->transform().SetPosition(Camera::Main()->view().min * vec2(1, 0) + vec2(0.5f, 1));
  WordCraft::Instance()->mWordFoundDelegate("not", true);
  Frames(100, 0.1f);
  EXPECT_EQ(Tell("a"), " 0 0 empty");
  fear->transform().SetPosition({0, 1, 0});
  Frames(15);
  EXPECT_EQ(Tell("a"), "NOT 1 2 shown");
}

TEST_F(NoticeTest, WhatBecameALongerWordIsNoNews) {
  ASSERT_TRUE(Open("room"));
  Frames(1);
  WordCraft& words = *WordCraft::Instance();
  // With the repeated check cancelled, horizontalWordCrafts keeps what the test writes into it.
  words.CancelCalls(&WordCraft::CheckWordCrafts);
  for (const char* word : {"mar", "mark"}) words.AddToCreatedWords(word);
  words.horizontalWordCrafts = {"mark"};
  Frames(30, 0.1f);
  EXPECT_EQ(Tell("a"), "MARK 1 2 shown");
  EXPECT_EQ(Tell("b"), " 0 0 empty");
}

TEST_F(NoticeTest, PraisesOnlyWhatDoesSomething) {
  ASSERT_TRUE(Open("room"));
  Frames(1);
  WordCraft& words = *WordCraft::Instance();
  words.CancelCalls(&WordCraft::CheckWordCrafts);
  WordCraft::ConfigureSegment({"up"}, {}, {});
  // Both words stay where they are, yet "la" gets no label. "up" is just as short but gets one,
  // and the heading too, because the segment asks for it.
  words.horizontalWordCrafts = {"la", "lasso"};
  for (const char* word : {"la", "lasso"}) words.AddToCreatedWords(word);
  Frames(20, 0.1f);
  EXPECT_EQ(Tell("a"), "LASSO 1 2 shown");
  EXPECT_EQ(Tell("heading"), " 0 0 empty");
  words.AddToCreatedWords("up");
  Frames(20, 0.1f);
  EXPECT_EQ(Tell("b"), "UP 1 2 shown") << "short as it is";
  EXPECT_EQ(Tell("heading"), "New word 0 9 shown");
}

TEST_F(NoticeTest, TellsWhatDoesNothingOnlyIfHeLeavesItThere) {
  Give("text/GoldenWords/goldenWords", "warm");
  ASSERT_TRUE(Open("room"));
  Frames(1);
  WordCraft& words = *WordCraft::Instance();
  words.CancelCalls(&WordCraft::CheckWordCrafts);
  WordCraft::ConfigureSegment({"solid"}, {}, {});
  // "old" and "warm" are missing here, as if taken apart again. "old" is therefore not told, but
  // "warm" is, being a golden word; "so" stays and is still left out. That makes three labels,
  // with LID at 2 + 2 * 48 = 98.
  words.horizontalWordCrafts = {"lid", "so", "idol"};
  for (const char* word : {"lid", "old", "so", "idol", "warm"}) words.AddToCreatedWords(word);
  Frames(30, 0.1f);
  EXPECT_EQ(Tell("a"), "LID 1 98 shown") << "though all its letters are those of SOLID";
  EXPECT_EQ(Tell("b"), "IDOL 1 50 shown");
  EXPECT_EQ(Tell("c"), "WARM 1 2 shown") << "what it did is seen";
  EXPECT_TRUE(words.HasFound("old")) << "it counts all the same";
}

}  // namespace
