// Whatever is called at machines, pressed before them or destroyed among them: nothing breaks, and
// he isn't held for ever. A long search begins somewhere else each time:
//
//   VELLIX_FUZZ_SECONDS=600 build/sanitize/vellix_tests --gtest_filter='MachinesAttack*'
#include <chrono>
#include <random>

#include "engine/random.h"
#include "game/machines/display.h"
#include "game/machines/use_machine.h"
#include "tests/game/hero/hero_stage.h"

namespace {

constexpr const char* kMachines[] = {
    "machines/dispenser",   "machines/spawner",       "machines/lever",
    "machines/turret",      "machines/gun",           "machines/trumpets",
    "machines/trap",        "machines/press_walls",   "machines/heavy_press",
    "machines/heavy_floor", "machines/moving_censor", "machines/span",
    "machines/crusher",     "machines/hammer",        "machines/glass_bell",
    "machines/blade",       "machines/teleporters",   "machines/lever_platform",
    "chapter3/letter_box",  "chapter3/tank",          "fight/board"};
constexpr const char* kKeys[] = {"D", "A", "W", "S", "Space", "Return", "Escape", "Backspace"};

struct MachinesAttackTest : HeroStage {
  // The limit must be above zero, so Any() needs a list that isn't empty.
  size_t Below(size_t limit) { return dice() % limit; }
  template <class L>
  auto& Any(L& list) {
    return list[Below(std::size(list))];
  }

  // Puts four random machines between x = -10 and 13 and drops five random letters. The machines
  // are made inactive so that allowedWords is set before they start. One in four of those that
  // take words gets an empty text.
  void MakeMachines() {
    for (int i = 0; i < 4; ++i) {
      float x = static_cast<float>(Below(24)) - 10;
      machines.push_back(InstantiateInactive(Load<Template>(Any(kMachines)), {x, 0, 0}));
      if (Ref<UseMachine> deals = machines.back()->GetBelow<UseMachine>(Include::Everything))
        deals->allowedWords = Below(4) ? "split-tile" : "";
      machines.back()->SetActive(true);
    }
    for (int i = 0; i < 5; ++i)
      MakeLetter(std::string(1, static_cast<char>('a' + Below(26))).c_str(),
                 {static_cast<float>(Below(40)), 2});
  }

  // Calls a random method of a random part with random arguments. A machine may have been
  // destroyed by an earlier frame, and then this frame calls nothing.
  void CallAnything() {
    Ref<Object> machine = Any(machines);
    if (!machine) return;
    std::vector<Ref<Component>> parts = machine->GetAllBelow<Component>(Include::Everything);
    Ref<Component> part = Any(parts);
    if (part->object().GetAbove<Hero>()) return;  // he rides on it
    if (part->type().methods.empty()) return;
    const Method& method = Any(part->type().methods);
    if (method.name == std::string_view("BlockHeroMovement"))
      return;  // it would be right to hold him
    // Room for two arguments, so no method called here may take more.
    Value values[2];
    for (int i = 0; i < method.count; ++i) {
      // From -2 to 6, so negative numbers and zero come up too. As a float that is -0.8 to 2.4,
      // and a bool is true for 3 and above.
      int number = static_cast<int>(Below(9)) - 2;
      switch (method.kinds[i]) {
        case ValueKind::Bool: values[i] = number > 2; break;
        case ValueKind::Int: values[i] = number; break;
        case ValueKind::Float: values[i] = static_cast<float>(number) * 0.4f; break;
        case ValueKind::Text: values[i] = std::string(number > 2 ? "bread" : ""); break;
        case ValueKind::None: break;
      }
    }
    Call(*part, method.name, values, method.count);
  }

  // Every choice of a round is drawn from this one generator, so its seed is enough to play the
  // round again.
  std::mt19937 dice;
  std::vector<Ref<Object>> machines;
};

TEST_F(MachinesAttackTest, BreaksNothingAndLetsHimGoOn) {
  const char* seconds = std::getenv("VELLIX_FUZZ_SECONDS");
  // Without the variables the test runs two seconds from seed 1, the same each time.
  // VELLIX_FUZZ_SEED goes before both other sources.
  unsigned seed = seconds ? std::random_device()() : 1;
  if (const char* again = std::getenv("VELLIX_FUZZ_SEED")) seed = std::strtoul(again, nullptr, 10);
  auto end =
      std::chrono::steady_clock::now() + std::chrono::seconds(seconds ? std::atoi(seconds) : 2);
  while (std::chrono::steady_clock::now() < end) {
    // The seed is raised before use, so the trace names the one before it. A first round runs on 2
    // and reports 1, and starting again with 1 raises it to 2 once more.
    dice.seed(++seed);
    SCOPED_TRACE(Log::Join("VELLIX_FUZZ_SEED=", seed - 1));
    Random::Seed(seed);
    Ref<Object> floor = MakeFloor("ground", {0, 0}, {400, 1});
    World::hero = hero->object();
    World::myHeroController = hero;
    MakeMachines();
    for (int frame = 0; frame < 600; ++frame) {
      CallAnything();
      // Half of the frames leave the keys alone, and the others press or release one with equal
      // chance.
      if (Below(2)) Below(2) ? Press(Any(kKeys)) : LetGo(Any(kKeys));
      if (Below(300) == 0) Destroy(Any(machines));
      if (Below(120) == 0) Time::SetScale(Below(3) ? 1 : 0);
      Frames(1);
    }

    // The round may have ended with time stopped or keys down, and either would spoil the wait
    // below.
    Time::SetScale(1);
    for (const char* key : kKeys) LetGo(key);
    for (const Ref<Object>& machine : machines) Destroy(machine);
    machines.clear();
    for (const Ref<LetterChilds>& letter : FindAll<LetterChilds>()) Destroy(letter->object());
    Pass(13);  // longer than anything holds him
    // Being held counts against the machines just for a hero who lives.
    if (!HeroController::heroDied)
      EXPECT_FALSE(hero->blockMovent || hero->blockHorizontalMovement || hero->blockJump ||
                   hero->flippingDisabled || HeroController::heroIsUsingDisplay || Display::open);
    Destroy(hero->object());
    Destroy(floor);
    Pass(0.1f);
    // heroDied is static, so it has to be cleared before the next round's hero is made.
    HeroController::heroDied = false;
    MakeHero({0, 0});
  }
  faults.clear();  // who calls without sense is told so
}

}  // namespace
