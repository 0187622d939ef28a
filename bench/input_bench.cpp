// What questions to the player's input cost: dozens of components ask in every frame, so none of
// them may allocate.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/object/play.h"
#include "engine/resources/resources.h"
#include "engine/ui/canvas.h"
#include "game/hero/hero_controller.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/ui/mobile_manager.h"

namespace {

// Puts a table of questions to the input many times in every frame and counts the allocations of
// these frames. A component asks them from within the frame, while a script keeps key, stick and
// finger busy. The script is fed outside the counted stretch, so that its own strings don't show
// in the result.
constexpr int kAskers = 100;

// Plain function pointers, so that calling them allocates nothing by itself. The lambdas capture
// nothing, which lets them stand here too; they wrap the questions that need an argument or yield
// a number.
bool (*const kQuestions[])() = {
    MyInput::JumpKeyDown,
    MyInput::JumpKeyPressed,
    MyInput::LiftKeyPressed,
    MyInput::GamePadLiftKeyDown,
    MyInput::ThrowKeyDown,
    MyInput::LayDownKeyPressed,
    MyInput::ActionKeyDown,
    MyInput::ActionKeyPressed,
    MyInput::ActionKeyUp,
    MyInput::MenuActionKeyDown,
    MyInput::MenuActionKeyPressed,
    MyInput::MenuActivationKeyDown,
    MyInput::MenuBackKeyDown,
    MyInput::StartButtonDown,
    MyInput::PassScrambleKeyDown,
    MyInput::ScrambleDeactivationDown,
    MyInput::PassSpawnsorLetterDown,
    MyInput::RemoveSpawnsorLetterKeyDown,
    MyInput::RemoveSpawnsorLetterJoyKeyDown,
    MyInput::RemoveSpawnsorLetterJoyKeyUp,
    MyInput::RemoveSpawnsorLetterBoardKeyTapped,
    MyInput::ApplySpawnsorKeyDown,
    MyInput::CancelSpawnsorKeyDown,
    MyInput::AnyHorizontalInputPressed,
    MyInput::AnyVerticalInputPressed,
    MyInput::LeftKeyPressed,
    MyInput::RightKeyPressed,
    MyInput::IsControllerAxesPressedThisFrame,
    MyInput::HorizontalInput,
    MyInput::DiferentialRightKeyDown,
    MyInput::DiferentialLeftKeyDown,
    MyInput::DiferentialUpKeyDown,
    MyInput::DiferentialDownKeyDown,
    MyInput::IsKeyboardInUse,
    [] { return MyInput::HorizontalKeyPressed("right"); },
    [] { return MyInput::GetVerticalAxisValue() + MyInput::GetRawHorizontalAxisValue() > 0; },
    [] { return MyInput::GetRawVerticalAxisValue() > 0; },
    [] { return MyInput::m_TouchJoyStick->SwipeUpRecognized(); },
    [] { return MyInput::m_TouchJoyStick->OnTouchUpClick(0); },
    [] { return MyInput::m_TouchJoyStick->OnTouchUp(0); },
    [] { return MyInput::m_TouchJoyStick->GetXWide() > 0; },
};

class CuriousCrowd : public Component {
 public:
  void Frame() override {
    // Forty-one questions from a hundred askers make 4100 calls a frame. Their answers go to
    // DoNotOptimize, or the compiler might drop calls whose result nobody uses.
    for (int i = 0; i < kAskers; ++i)
      for (auto* ask : kQuestions) benchmark::DoNotOptimize(ask());
  }

 private:
  // The last three lists are for public, protected and private members, of which there are none.
  BOOST_DESCRIBE_CLASS(CuriousCrowd, (Component), (), (), ())
};
COMPONENTS(CuriousCrowd);

// A player who holds a key and a stick and draws circles with a finger.
void AskInput(benchmark::State& state) {
  Resources::SetRoot("content");
  Input::Open("", true);
  HeroController::heroIsUsingDisplay = true;
  MakeObject("input")->Add<MyInput>();
  MakeObject("hud")->Add<MobileManager>();
  Ref<Object> sheet = MakeObject("sheet");
  sheet->Add<Canvas>();
  // The last questions of the table go through m_TouchJoyStick, so the joystick is made before the
  // crowd that asks.
  MakeObject("touch", sheet)->Add<TouchJoystick>();
  MakeObject("crowd")->Add<CuriousCrowd>();
  Input::Play("0 pad connect Wireless Controller\n0 key W down\n0 axis LeftX 0.8");
  // The finger goes down in the middle of the circle, and has to be down before the moves that
  // follow.
  Input::Play("0 touch 0 down 400 300");
  // The lambda keeps the angle between calls, which is why it is mutable.
  auto frame = [turn = 0.0f]() mutable {
    // Half a radian a frame, so a circle takes between twelve and thirteen frames, and the finger
    // is somewhere else in each. The first move goes to about (479, 343).
    turn += 0.5f;
    Input::Play(
        Log::Join("0 touch 0 move ", 400 + 90 * std::cos(turn), " ", 300 + 90 * std::sin(turn)));
    // Taken after the move is written and played, so that only the frame itself is counted.
    long before = Allocations();
    Engine::Frame(1 / 30.0f);
    return Allocations() - before;
  };
  // Thirty frames whose counts are thrown away, so that what is allocated once at the start
  // doesn't spoil the mean.
  for (int i = 0; i < 30; ++i) frame();
  long allocations = 0;
  int frames = 0;
  for (auto _ : state) {
    allocations += frame();
    ++frames;
  }
  state.counters["input_allocations"] = static_cast<double>(allocations) / frames;
  Play::LeaveScene();
  Input::Close();
}
BENCHMARK(AskInput);

}  // namespace
