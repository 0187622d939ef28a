/*
 * Brings the engine's parts up, drives them frame by frame and shuts them down. Run calls Begin
 * once, then Frame until time is up or somebody quits, then End. Within a frame the clocks move
 * first, then input, fixed steps, play, animation, drawing and sound follow, and loads are
 * finished last. The flag quit is shared by Engine::Quit, the waiting loop and Run, and takes
 * effect between frames.
 */
#include "engine/engine.h"

#include <algorithm>
#include <chrono>
#include <optional>
#include <random>
#include <thread>

#include "engine/animation/animators.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/object/play.h"
#include "engine/object/routine.h"
#include "engine/physics/drawn_place.h"
#include "engine/physics/physics.h"
#include "engine/random.h"
#include "engine/resources/editing.h"
#include "engine/resources/preparation.h"
#include "engine/resources/project.h"
#include "engine/resources/resources.h"
#include "engine/resources/scenes.h"
#include "engine/sound/loudspeaker.h"
#include "engine/storage/preferences.h"
#include "engine/time/time.h"
#include "engine/ui/ui.h"

namespace {
constexpr float kLongestFrame = 0.1f;                     // after a stall, play doesn't catch up
constexpr auto kLooksUp = std::chrono::milliseconds(50);  // while it waits in the background
bool quit = false;

// Nobody plays, so nothing moves and nothing is heard, until he comes back.
void WaitInBackground() {
  // Sound that was already paused before the wait stays paused after it.
  bool was_silent = Loudspeaker::paused();
  Loudspeaker::SetPaused(true);
  Loudspeaker::Advance(0);
  while (Input::away() && !quit) {
    std::this_thread::sleep_for(kLooksUp);
    Input::Read();
    if (Input::uncovered()) Screen::Draw();
  }
  Loudspeaker::SetPaused(was_silent);
}
}  // namespace

float Engine::unstepped_ = 0;

void Engine::Quit() { quit = true; }
bool Engine::quitting() { return quit; }

bool Engine::Begin(const Options& options) {
  quit = false;
  // The same play comes out the same, whatever was played before it.
  unstepped_ = 0;
  // Run seeds anew for a real player, but only after the first scene has loaded; headless runs
  // keep this seed.
  Random::Seed(1);
  Whim::Seed(1);
  Type::CheckBases();
  Resources::SetRoot(options.content);
  Preparation::SetPatient(options.headless);
  bool ready = Project::Open();
  Physics::Open();
  Time::SetFrameRate(Project::Get().frame_rate);
  if (!options.headless || !options.saves.empty()) Preferences::Open(options.saves);
  // Screen::Open runs even when the project failed, as &= doesn't cut short; End closes the screen
  // in either case.
  ready &= Screen::Open(options.width, options.height, options.headless);
  Loudspeaker::Open(options.headless, options.sound);
  Input::Open(options.script, options.headless);
  if (!ready || options.edit) return ready;  // then the scene may well be broken
  SceneLoad first = options.scene.empty() ? Scenes::Load(0) : Scenes::Load(options.scene);
  // Completes the load here, so that failed() can be asked before the first frame.
  Scenes::FinishLoads();
  return !first.failed();
}

void Engine::Frame(float seconds) {
  ++Time::frame_;
  // A stall of 2 s at scale 0.5 moves real_now_ by 2 but now_ by only 0.05.
  Time::real_delta_ = std::min(seconds, kLongestFrame);
  Time::real_now_ += seconds;
  Time::delta_ = Time::real_delta_ * Time::scale_;
  Time::now_ += Time::delta_;

  Input::Read();
  Ui::DeliverPointers();

  unstepped_ += Time::delta_;
  // What is left stays below one step and carries over. If a step were 0.02, then 0.05 would give
  // two steps and leave 0.01, a drawn share of 0.5.
  while (unstepped_ >= Time::kStep) {
    unstepped_ -= Time::kStep;
    Play::Step();
    Physics::Step();
    routines::ResumeAfterStep();
  }

  SetDrawnShare(unstepped_ / Time::kStep);

  Play::Frame();
  routines::ResumeDue();
  Play::StartPending();
  Animators::Advance();
  Play::Late();
  Play::Bury();

  // Whatever Late has added gets its start before it is drawn.
  Play::StartPending();
  // The places between steps are for the picture alone, so the true ones come back before any more
  // play code runs.
  Physics::ShowBetweenSteps(unstepped_ / Time::kStep);
  Screen::Draw();
  Physics::ShowTruth();
  Loudspeaker::Advance(seconds);  // a loudspeaker goes on during a stall

  routines::ResumeAtEndOfFrame();
  Resources::FinishLoads();
  Scenes::FinishLoads();
  Preferences::EndFrame();
}

void Engine::End() {
  // Components hear of the end while everything still stands, and what they store then is written
  // by the Flush below.
  Play::Tell(kQuit, "Quit", [](Component& component) { component.Quit(); });
  Resources::DropLoads();
  Scenes::DropLoads();
  Play::End();
  Time::SetScale(1);
  Preferences::Flush();
  Input::Close();
  Loudspeaker::Close();
  Screen::Close();
}

int Engine::Run(const Options& options) {
  using Clock = std::chrono::steady_clock;
  bool ready = Begin(options);
  if (!options.headless) {
    std::random_device dice;
    Random::Seed(dice());
    Whim::Seed(dice());
  }
  std::vector<Options::Picture> pictures = options.pictures;
  std::optional<Editing> editing;
  if (ready && options.edit) editing.emplace(options);
  auto last = Clock::now();
  bool steady = options.headless || options.walker;
  // Whoever edits beside it, or lets it play by itself, looks on.
  bool waits = !steady && !options.edit && options.script.empty();
  auto next = [&] {
    if (!ready || quit || (options.seconds > 0 && Time::real_now() >= options.seconds))
      return false;
    std::chrono::duration<float> frame(1.0f / Time::frame_rate());
    std::erase_if(pictures, [&](const Options::Picture& picture) {
      // A picture is asked for before the frame that reaches its moment: at 50 frames a second,
      // one for second 1 is due once real time is 0.98 or more.
      bool due = picture.at <= Time::real_now() + frame.count();
      if (due) Screen::SavePicture(picture.file);
      return due;
    });
    if (editing) editing->Look();
    if (waits && Input::away()) {
      WaitInBackground();
      // Otherwise the whole absence would count as one frame, in real time and for the
      // loudspeaker.
      last = Clock::now();
    }
    if (!options.headless)
      std::this_thread::sleep_until(last + std::chrono::duration_cast<Clock::duration>(frame));
    auto now = Clock::now();
    Frame(steady ? frame.count() : std::chrono::duration<float>(now - last).count());
    last = now;
    return true;
  };
  if (options.walker) options.walker(next);
  // The walker got equal frames; from here next, which holds steady by reference, measures real
  // ones unless headless.
  steady = options.headless;
  while (next()) {
  }
  for (const Options::Picture& picture : pictures)
    Log::Error(picture.file, ": play ended before second ", picture.at, ", so there is no picture");
  End();
  return Log::errors() > 0;
}
