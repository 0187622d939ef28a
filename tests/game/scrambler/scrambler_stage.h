// The prologue with a hero who knows the scrambler, and a floor of his own high above it.
#pragma once
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/resources/template.h"
#include "game/environment/rider.h"
#include "game/hero/hero_controller.h"
#include "game/play/menu.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "tests/playground.h"

class ScramblerStage : public Playground {
 protected:
  static constexpr vec2 kPlace{200, 45};

  ScramblerStage() {
    Menu::startSegment = 2;
    Engine::Begin({.scene = "prologue", .saves = folder_, .headless = true});
    Frames(3);
    while (!World::hero || hero().heroAssembling) Frames(1);
  }
  ~ScramblerStage() override {
    // A fault noted at some time during the test fails it here. A test that brings one about on
    // purpose has to clear the list before it ends.
    EXPECT_EQ(faults, std::vector<std::string>());
    Engine::End();
    Menu::startSegment = Menu::segmentNumber = 0;
  }

  static HeroController& hero() { return *HeroController::Instance(); }

  // Places are seen from there. All that was there before is gone.
  void Begin(float hero_at) {
    for (const auto& things : {&letters_, &blocks_})
      for (const Ref<Object>& thing : *things) {
        // A test may have destroyed some of them itself.
        if (!thing) continue;
        LetGoOfRiders(*thing);
        Destroy(thing);
      }
    Frames(1);  // they would be in the way of what comes
    blocks_.clear();
    letters_.clear();
    // One past the lesson's segment; tests of the lesson set the number back after this call.
    Menu::segmentNumber = Menu::wSTutorialSegmentNumber() + 1;
    hero().transform().SetPosition(kPlace + vec2(hero_at, 0.1f));
    hero().thisRigidBody->velocity = vec2(0);
  }
  Ref<Object> Block(vec2 low, vec2 high, float angle = 0) {
    Ref<Object> block = MakeObject("block");
    block->SetLayer(World::ground);
    block->SetTag("ground");
    block->transform().SetPosition(kPlace + (low + high) / 2.0f);
    block->transform().SetAngle(angle);
    // low has to be the lower left corner, or the size would be negative.
    block->Add<BoxCollider>().SetSize(high - low);
    blocks_.push_back(block);
    return block;
  }
  // Side by side from x on; returns where they end.
  float Lay(const std::string& word, float x, float height = 0) {
    for (char character : word) {
      Ref<Object> letter = Instantiate(World::LetterPrefab(std::string(1, character)));
      // Half the width of its own collider, so wide and narrow letters get the same gap of 0.2: a
      // half of 0.5 from x = 1 puts the middle at 1.5 and the next letter at 2.2.
      float half = letter->GetBelow<Letter>()->object().Get<BoxCollider>()->size.x / 2;
      letter->transform().SetPosition(kPlace + vec2(x + half, height + 0.85f));
      letters_.push_back(letter);
      x += 2 * half + 0.2f;
    }
    // The last gap is included: a word laid 1.1 further on stands 1.3 away.
    return x;
  }
  void LayBeforeHim(const std::string& word) {
    Begin(0);
    Block({-20, -3}, {20, 0});
    Lay(word, 1);
    Frames(60);
  }
  void Do(const std::string& deed) {
    // The two frames let the game take in the deed before the test looks or goes on.
    Input::Play("0 " + deed);
    Frames(2);
  }

  // What is spelled there, from left to right.
  static std::string Words() {
    // The lists are brought up to date first. Words that begin more than 5 below kPlace are those
    // of the scene beneath and are left out.
    WordCraft::Instance()->CheckWordCrafts();
    std::string all;
    for (size_t i = 0; i < WordCraft::horizontalWordCrafts.size(); ++i)
      if (WordCraft::horizontalWordsLetters[i][0]->transform().position().y > kPlace.y - 5)
        all += WordCraft::horizontalWordCrafts[i] + " ";
    return all;
  }
  static bool IsFree() {
    return !HeroController::heroIsScrambling && !WordCraft::usingScrambler &&
           !WordScrambler::mScramblerActive && !hero().thisRigidBody->kinematic && !Stage::noMenu;
  }

  // blocks_ also takes the lifts, parts and monsters of some tests, so that the next Begin clears
  // them away.
  std::vector<Ref<Object>> blocks_, letters_;
};
