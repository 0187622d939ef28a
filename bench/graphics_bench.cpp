// What a frame costs before anything is rasterised: its draw calls, its time, and the allocations
// that a scene at rest makes, of which there should be none.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/graphics/text_mesh.h"
#include "engine/object/play.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/resources/project.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"

namespace {

constexpr float kFrame = 1 / 30.0f;
constexpr int kSprites = 3000, kLetters = 60;

// Letters of the whole alphabet in a field before the camera.
void PlaceLetters(int count) {
  Resources::SetRoot("content");
  Project::Open();
  Camera& camera = MakeObject("camera")->Add<Camera>();
  camera.main = true;
  camera.size = 30;
  for (int i = 0; i < count; ++i) {
    Ref<Object> letter = MakeObject("letter");
    letter->transform().SetPosition(vec2(i % 60 - 30, i / 60 % 50 - 25));
    letter->transform().SetAngle(i % 7);
    letter->Add<SpriteRenderer>().sprite =
        Load<Sprite>(std::string("letters/") + static_cast<char>('a' + i % 26));
  }
}

void Sprites(benchmark::State& state) {
  PlaceLetters(kSprites);
  Engine::Frame(kFrame);
  for (auto _ : state) Screen::Draw();
  state.counters["sprite_draw_calls"] = Screen::draw_calls();
  Play::LeaveScene();
}
BENCHMARK(Sprites);

// Everything that a quiet moment of the game has: letters that lie on the ground, a rope, a sign,
// and the controls.
void IdleFrame(benchmark::State& state) {
  PlaceLetters(kLetters);
  auto& ground = MakeObject("ground")->Add<BoxCollider>();
  ground.size = {100, 1};
  ground.transform().SetPosition(vec2(0, -26));
  for (int i = 0; i < kLetters; ++i) {
    Ref<Object> letter = MakeObject("letter");
    letter->transform().SetPosition(vec2(i - 30, -25));
    letter->Add<Body>();
    letter->Add<BoxCollider>().size = {0.8f, 0.8f};
  }
  MakeObject("rope")->Add<LineRenderer>().points = {vec3(0), vec3(1, -1, 0), vec3(3, -1, 0)};
  auto& sign = MakeObject("sign")->Add<TextMesh>();
  sign.font = Load<Font>("vollkorn");
  sign.text = "Push a \"u\" beside a \"p\" and the lift rises.";
  Ref<Object> canvas = MakeObject("canvas");
  canvas->Add<Canvas>();
  Ref<Object> button = MakeObject("button", canvas);
  button->Add<RectTransform>();
  button->Add<Image>();
  button->Add<Text>().text = "jump";

  for (int i = 0; i < 100; ++i) Engine::Frame(kFrame);  // until all has come to rest
  long before = Allocations();
  int frames = 0;
  for (auto _ : state) {
    Engine::Frame(kFrame);
    ++frames;
  }
  state.counters["idle_frame_allocations"] = static_cast<double>(Allocations() - before) / frames;
  Play::LeaveScene();
}
BENCHMARK(IdleFrame);

}  // namespace
