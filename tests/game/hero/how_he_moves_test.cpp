/*
 * Checks that the hero's jump follows the numbers in how_he_moves.json while he plays, and that a
 * thrown letter lands where ThrowWidth reckons. EditedMovesTest runs the engine on its own copy of
 * the content, so that Say can rewrite one number and reopen the resource; Jumps then measures the
 * height that comes of it. The throw is played on HeroStage instead.
 */
#include "game/play/how_he_moves.h"

#include <nlohmann/json.hpp>

#include "engine/input/input.h"
#include "tests/game/hero/hero_stage.h"
#include "tests/linked_content.h"

namespace {

namespace fs = std::filesystem;

// He plays in a copy of the content, and somebody edits how he moves.
class EditedMovesTest : public Playground {
 protected:
  EditedMovesTest() {
    LinkContent(folder_, {"hero"});
    // Copied, because Say writes to this file and the shared content has to keep its numbers.
    fs::copy("content/hero", folder_ / "content/hero");
    Engine::Begin({.scene = "hero",
                   .content = folder_ / "content",
                   .saves = folder_ / "saves",
                   .headless = true});
    Frames(60);
    hero_ = FindTagged("Player")->Get<HeroController>();
    start_ = hero_->transform().position();
  }
  ~EditedMovesTest() override { Engine::End(); }

  void Say(const char* what, float number) {
    constexpr const char* kFile = "content/hero/how_he_moves.json";
    // The last two arguments let a syntax error throw and let comments in the file pass.
    auto moves = nlohmann::json::parse(std::ifstream(folder_ / kFile), nullptr, true, true);
    moves[what] = number;
    Give(kFile, moves.dump());
    Resources::Reopen("hero", "how_he_moves");  // as editing does with what was saved
  }
  float Jumps() {  // so high, at a run
    hero_->transform().SetPosition(start_);
    float highest = 0;
    Input::Play("0 key D down\n0.1 key W tap\n0.5 key D up");
    // The highest point within these 90 frames counts, so a jump that is still rising after them
    // would read too low.
    for (int i = 0; i < 90; ++i, Frames(1))
      highest = std::max(highest, hero_->transform().position().y - start_.y);
    return highest;
  }

  Ref<HeroController> hero_;
  vec2 start_{0};
};

TEST_F(EditedMovesTest, AHigherJumpIsFeltAtOnceAndABrokenOneNever) {
  EXPECT_NEAR(Jumps(), HowHeMoves::Get().jumpHeight, 0.01f);
  for (float height : {1.0f, 5.0f}) {
    Say("jumpHeight", height);
    EXPECT_NEAR(Jumps(), height, 0.01f) << "and the same hero plays on";
  }
  Say("gravity", 2);
  EXPECT_NEAR(Jumps(), 5, 0.01f) << "he only takes longer";
  ASSERT_EQ(faults, std::vector<std::string>());
  // A negative height is refused with one fault, and the last good numbers, a height of 5 under a
  // gravity of 2, stay in force.
  Say("jumpHeight", -1);
  EXPECT_EQ(faults.size(), 1u) << "it is told";
  EXPECT_NEAR(Jumps(), 5, 0.01f);
  Resources::UnloadUnused();
  EXPECT_NEAR(Jumps(), 5, 0.01f) << "also where another scene has opened the file again";
}

// Walkthroughs rely on it.
TEST_F(HeroStage, AThrownLetterComesDownWhereItIsReckoned) {
  Ref<LetterBehaviour> u = MakeLetter("u", {1.6f, kAtRest});
  Pass(0.4f);
  Input::Play("0 key Space down\n0.3 key W tap\n0.4 key Space up\n1.2 key Space tap");
  Pass(3.5f);
  EXPECT_FALSE(hero->letterLifted());
  EXPECT_NEAR(u->transform().position().x - place().x, HowHeMoves::Get().ThrowWidth(), 0.4f);
}

}  // namespace
