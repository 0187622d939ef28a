// What both interfaces cost in a frame that is not rasterised: a canvas full of buttons at rest,
// and a page of the immediate-mode GUI.
#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/object/play.h"
#include "engine/ui/canvas.h"
#include "engine/ui/gui.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"

namespace {

// Fills a scene with 100 buttons or labels, measures it at rest, and does the same with 400, first
// for the canvas and then for the immediate-mode GUI. The small scene gives the cost per hundred
// and the large one, divided by it, the growth. One allocation count runs through all four
// measurements.
constexpr int kElements = 100, kFrames = 300;

class Page : public Component {
 public:
  int labels = 0;
  void DrawGui() override {
    for (int i = 0; i < labels; ++i) Gui::Label({0, i * 25.0f, 400, 25}, "A found word", style_);
  }

 private:
  // Made once with the component, so that the font isn't looked up again in every frame that is
  // measured.
  TextStyle style_{Load<Font>("vollkorn"), 20};
  BOOST_DESCRIBE_CLASS(Page, (Component), (labels), (), ())
};
COMPONENTS(Page);

void AddButtons(int count) {
  Ref<Object> canvas = MakeObject("canvas");
  canvas->Add<Canvas>();
  for (int i = 0; i < count; ++i) {
    Ref<Object> button = MakeObject("button", canvas);
    button->Add<Image>();
    button->Get<RectTransform>()->SetPosition({0, i * 3.0f});
    auto& text = MakeObject("sign", button)->Add<Text>();
    text.font = Load<Font>("vollkorn");
    text.text = "Jump <color=#ff0000>now</color>";
  }
}

// Microseconds of a frame once all stands still; counts its allocations.
double Resting(long& allocations) {
  // Ten frames take the first layout and drawing of the new elements out of the measurement.
  for (int i = 0; i < 10; ++i) Engine::Frame(1 / 30.0f);
  long before = Allocations();
  auto began = std::chrono::steady_clock::now();
  for (int i = 0; i < kFrames; ++i) Engine::Frame(1 / 30.0f);
  std::chrono::duration<double, std::micro> taken = std::chrono::steady_clock::now() - began;
  // Adds to the caller's number instead of replacing it, so the caller has to start it at zero.
  allocations += Allocations() - before;
  // The scene is cleared here, so each call needs its elements built anew just before it.
  Play::LeaveScene();
  return taken.count() / kFrames;
}

void Interfaces(benchmark::State& state) {
  long allocations = 0;
  for (auto _ : state) {
    AddButtons(kElements);
    double canvas = Resting(allocations);
    AddButtons(4 * kElements);
    // Near 4 if the cost is proportional to the buttons; well above it, something grows faster
    // than their number.
    state.counters["canvas_growth"] = Resting(allocations) / canvas;
    state.counters["canvas_us_per_100_buttons"] = canvas;
    MakeObject("page")->Add<Page>().labels = kElements;
    double page = Resting(allocations);
    MakeObject("page")->Add<Page>().labels = 4 * kElements;
    state.counters["gui_growth"] = Resting(allocations) / page;
    state.counters["gui_us_per_100_labels"] = page;
  }
  state.counters["interface_allocations"] = static_cast<double>(allocations);
}
BENCHMARK(Interfaces)->Iterations(1);

}  // namespace
