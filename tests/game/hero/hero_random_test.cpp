// Whatever is pressed, in whichever order: there is always one hero, within his scene, who can go
// on with all that he can. VELLIX_RANDOM_MINUTES lets it take longer than usual.
#include <gtest/gtest.h>

#include <filesystem>
#include <random>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "game/hero/hero_controller.h"
#include "game/hero/hero_easter_eggs.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"
#include "tests/empty_folder.h"

namespace {

// The remainder of the seed picks the rate, so the same story rules are met with long and with
// short steps: seed 1 runs at 60, seed 2 at 144, seed 3 at 30.
constexpr float kFramesPerSecond[] = {30, 60, 144};
// One entry is drawn at a time. D and Space stand here twice, so each comes up 2 times in 10,
// every other key once.
constexpr const char* kKeys[] = {"A", "D", "D", "W", "S", "Space", "Space", "E", "Q", "Return"};
constexpr vec2 kOpenGround{165, 100};

class HeroRandomTest : public testing::TestWithParam<int> {
 protected:
  // folder_ gets its value where it is declared, so it is ready before the body hands it to the
  // engine.
  HeroRandomTest()
      : chance_(static_cast<unsigned>(GetParam())),
        tick_(1 / kFramesPerSecond[GetParam() % std::size(kFramesPerSecond)]) {
    Engine::Begin({.scene = "hero", .saves = folder_, .headless = true});
  }
  ~HeroRandomTest() override {
    Engine::End();
    std::filesystem::remove_all(folder_);
  }

  float Any(float least, float most) {
    return std::uniform_real_distribution<float>(least, most)(chance_);
  }
  // Whatever is pressed also goes into deeds_, so that Story() can tell what led to a failure.
  static void Set(const char* key, bool down) {
    Input::Play(Log::Join("0 key ", key, down ? " down" : " up"));
    deeds_.push_back(Log::Join(key, down ? " down" : " up"));
  }
  static vec2 place() { return World::hero->transform().position(); }

  // Runs whole ticks until the time is used up, so it can overshoot by a part of one: 0.05 s at 30
  // frames a second takes two. False means that there isn't exactly one hero, or that he is
  // outside x -40 to 240 or at 125 and above.
  bool Frames(float seconds) {
    for (; seconds > 0; seconds -= tick_) {
      Engine::Frame(tick_);
      if (FindAll<HeroController>().size() != 1 || !World::hero) return false;
      // A fall is no failure. He is put back before the bounds are checked, and they are checked
      // at his new place.
      if (place().y < 85) World::hero->transform().SetPosition(vec2(Any(-8, 210), 112));  // a gap
      if (!(std::abs(place().x - 100) < 140 && place().y < 125)) return false;
    }
    return true;
  }

  // Any way out counts.
  bool GetsOn() {
    // Each try holds a key for 1.2 s with a jump at its start, and measures from where that try
    // began. A, D and W come again after S, from wherever S has left him.
    for (const char* key : {"A", "D", "W", "S", "A", "D", "W"}) {
      vec2 from = place();
      Set(key, true);
      Set("W", true);
      Frames(0.2f);
      Set("W", false);
      Frames(1);
      Set(key, false);
      if (glm::distance(from, place()) > 0.5f) return true;
      Frames(2);
    }
    return false;
  }

  static HeroController& hero() { return *HeroController::Instance(); }

  static void ClearLetters() {
    // A letter goes together with its original parent. One that has no such parent, or whose
    // parent is a "still letter", stays in the scene.
    for (Ref<LetterBehaviour> letter : FindAll<LetterBehaviour>())
      if (letter->originalParent && letter->originalParent->object().name() != "still letter")
        Destroy(letter->originalParent->object());
  }
  // Letters at hand, wherever he is.
  void Strew() {
    ClearLetters();
    for (const char* letter : {"letters/u", "letters/o", "letters/n"})
      Instantiate(Load<Template>(letter), vec3(place() + vec2(Any(-4, 4), 2), 0));
  }

  // Nothing is left of what has happened to him.
  std::string Leftovers() {
    // Every check that fails adds its own line, so one run shows all that is wrong at once; an
    // empty string means he is whole.
    HeroController& he = hero();
    std::string left;
    auto check = [&left](bool holds, const auto&... what) {
      if (!holds) left += Log::Join(what..., "\n");
    };
    check(!he.blockMovent, "held");
    check(!he.blockHorizontalMovement, "held by his legs");
    check(!he.blockJump, "can't jump");
    check(!he.flippingDisabled, "can't turn");
    check(!he.movementWithoutInput && !he.forceMaxSpeed, "shoved");
    check(he.Is(Hero::Way::OnFoot), "way ", static_cast<int>(he.way));
    // Carrying a letter is a fair way to end, so it passes here; the checks of the lifted letter
    // below see to it that he and the letter agree.
    check(he.Does(Hero::Deed::None) || he.Does(Hero::Deed::Carry), "deed ",
          static_cast<int>(he.deed));
    check(he.letterLifted() == bool(he.liftedLetter), "lifted letter");
    check(!he.pullLetter && !World::letterBeingTouched, "grips a letter");
    check(he.bodyCollider->size == he.normalBodyColliderSize.size &&
              he.bodyCollider->offset == he.normalBodyColliderSize.offset,
          "bent: ", he.bodyCollider->size.x, " ", he.bodyCollider->size.y);
    check(he.bodyCollider->enabled() && he.feetCollider->enabled(), "colliders off");
    check(!he.thisRigidBody->kinematic, "kinematic");
    check(he.thisRigidBody->gravityScale == he.originalGravityScale, "weight");
    check(he.thisRigidBody->drag == he.originalDrag, "drag");
    // An angle just short of a full turn counts as upright: 359.5 gives a remainder of -0.5, where
    // a plain comparison would find him aslant.
    check(std::abs(std::remainder(he.transform().angle(), 360.0f)) < 1, "aslant");
    check(he.lerpIndex == 0, "glides");
    check(glm::length(he.thisRigidBody->velocity) < 0.5f, "moves");
    for (const char* flag : {"pushBegin", "pushLetter", "pulling", "throw", "jump_over",
                             "cliff_hanger", "climbLadder", "ropeGrabbed"})
      check(!he.animator->GetBool(flag), "flag ", flag);
    check(he.animator->GetBool("lift") == he.letterLifted(), "flag lift");
    for (Ref<LetterBehaviour> letter : FindAll<LetterBehaviour>()) {
      bool his = he.IsLetterLifted(*letter);
      check(!letter->letterGripped, "gripped ", letter->originalParent->object().name());
      check(letter->letterLifted == his, "a letter thinks it is lifted");
    }
    return left;
  }

  // What he can't do any more, of all that he could on the first day.
  std::string Inability() {
    // He throws first what he still carries, before the letters are cleared away, so that the
    // later steps begin with empty hands.
    if (hero().letterLifted()) {
      Set("Space", true), Frames(0.1f), Set("Space", false);
      Frames(1.5f);
      if (hero().letterLifted()) return "he can't throw what he carries";
    }
    World::hero->transform().SetPosition(kOpenGround);
    ClearLetters();
    Frames(1);
    // D comes last, so his last run is to the right, where the letter to be lifted will appear.
    for (const char* key : {"A", "D"}) {
      float from = place().x;
      Set(key, true), Frames(0.7f), Set(key, false), Frames(0.3f);
      if (std::abs(place().x - from) < 3) return Log::Join("he can't run, ", key);
    }
    float ground = place().y;
    Set("W", true), Frames(0.25f), Set("W", false);
    if (place().y < ground + 1) return "he can't jump";
    Frames(1.5f);
    Instantiate(Load<Template>("letters/u"), vec3(place() + vec2(1.6f, 0.9f), 0));
    Frames(0.5f);
    // Space has to be down already when W is pressed, and stay down until W is up again; this is
    // the lift, while a short Space alone is the throw.
    Set("Space", true), Frames(0.35f), Set("W", true), Frames(0.1f);
    Set("W", false), Set("Space", false), Frames(0.8f);
    if (!hero().letterLifted()) return "he can't lift";
    Set("Space", true), Frames(0.1f), Set("Space", false), Frames(1.5f);
    if (hero().letterLifted()) return "he can't throw";
    return Leftovers();
  }

  std::string Story() const {
    std::string story = Log::Join("at ", place().x, ", ", place().y, " in ",
                                  World::myHeroController->animator->state(), " after");
    // The last 30 deeds are told. The smaller of the two numbers is taken off, so the unsigned
    // index can't wrap: 45 deeds begin at 15, and 12 begin at 0.
    for (size_t i = deeds_.size() - std::min<size_t>(deeds_.size(), 30); i < deeds_.size(); ++i)
      story += " / " + deeds_[i];
    return story;
  }

  std::minstd_rand chance_;
  const float tick_;
  static inline std::vector<std::string> deeds_;
  const std::string folder_ = EmptyFolder("random");
};

// What scenes, monsters and machines do to him, in whatever he is just doing.
struct Deed {
  const char* name;
  // A plain function pointer is enough, as none of the lambdas below captures anything.
  void (*to)(HeroController& hero);
};
// They are drawn without a look at what he is doing, so he may be told to leave a ladder while he
// stands on the ground. That must do no lasting harm either.
const Deed kDeeds[] = {
    {"knocked out", [](HeroController& hero) { hero.KnockOutHero(9, -1, 1); }},
    {"knocked back", [](HeroController& hero) { hero.KnockBack(-7, 3); }},
    {"unbalanced", [](HeroController& hero) { hero.BalanceOut(); }},
    {"held", [](HeroController& hero) { hero.BlockMovementForSeconds(0.6f, true, true); }},
    {"dropped", [](HeroController& hero) { hero.Run(hero.DeactivateCollidersFor(0.1f)); }},
    {"gasping", [](HeroController& hero) { hero.HeroInGaspBehaviour(); }},
    {"shaken off", [](HeroController& hero) { hero.Run(hero.ForceletgoOfCliffFor(0.3f)); }},
    {"off the ladder", [](HeroController& hero) { hero.ExitLadder(); }},
    {"down the ladder", [](HeroController& hero) { hero.ExitLadderToTheBottom(); }},
    {"down the edge", [](HeroController& hero) { hero.StartClimbDown(); }},
    {"up the edge", [](HeroController& hero) { hero.LerpToCliffTop(); }},
    {"tossed", [](HeroController& hero) { hero.MarioJump(); }},
    {"robbed", [](HeroController& hero) { hero.DropLetter(); }},
    {"at a loss", [](HeroController& hero) { hero.ClearLetter(); }},
    {"at a rope's letter", [](HeroController& hero) { hero.LoosenRopeLetter(); }},
    {"a reader",
     [](HeroController& hero) { hero.object().Get<HeroEasterEggs>()->PlayReaction(5); }},
    {"fat", [](HeroController& hero) { hero.object().Get<HeroEasterEggs>()->TransformHero(0); }},
    {"light", [](HeroController& hero) { hero.object().Get<HeroEasterEggs>()->PlayReaction(1); }}};

TEST_P(HeroRandomTest, LeavesHimWhole) {
  const char* minutes = getenv("VELLIX_RANDOM_MINUTES");
  // Seconds of game time, not of the clock. Only the random steps are taken off; at about 0.26 s
  // each, 40 of them use some 10.5 s, so one minute gives about six rounds.
  float left = 60 * (minutes ? std::strtof(minutes, nullptr) : 1);
  Frames(1.5f);
  while (left > 0) {
    World::hero->transform().SetPosition(vec2(Any(-8, 210), 112));
    Strew();
    for (int i = 0; i < 40; ++i) {
      const char* key =
          kKeys[std::uniform_int_distribution<size_t>(0, std::size(kKeys) - 1)(chance_)];
      // Down is likelier than up, so keys tend to be held together. The key may already be in that
      // state.
      Set(key, Any(0, 1) < 0.6f);
      if (Any(0, 1) < 0.25f) {
        const Deed& deed =
            kDeeds[std::uniform_int_distribution<size_t>(0, std::size(kDeeds) - 1)(chance_)];
        deeds_.push_back(deed.name);
        deed.to(*HeroController::Instance());
      }
      float seconds = Any(0, 1) < 0.5f ? Any(0, 0.15f) : Any(0.1f, 0.8f);
      ASSERT_TRUE(Frames(seconds)) << Story();
      left -= seconds;
    }
    // With all keys up he gets five seconds to end whatever he has begun, before anything is asked
    // of him.
    for (const char* key : kKeys) Set(key, false);
    ASSERT_TRUE(Frames(5)) << Story();
    if (HeroController::heroDied) break;  // nobody brings him back here
    ASSERT_TRUE(GetsOn()) << Story();
    // W takes him off a rope, S is tried for any other hold. Only then is he moved to open ground,
    // where three seconds let him land.
    const char* off = hero().Is(Hero::Way::Rope) ? "W" : "S";
    Set(off, true), Frames(0.2f), Set(off, false);
    World::hero->transform().SetPosition(kOpenGround + vec2(0, 1));
    Frames(3);
    // This comes before Inability(), whose own keys and throws would hide what the story has left
    // behind.
    ASSERT_EQ(Leftovers(), "") << Story();
    ASSERT_EQ(Inability(), "") << Story();
    deeds_.clear();
  }
  EXPECT_EQ(Log::errors(), 0);
}

// The end is excluded, so the seeds are 1 to 9, three for each frame rate.
INSTANTIATE_TEST_SUITE_P(Seeds, HeroRandomTest, testing::Range(1, 10));

}  // namespace
