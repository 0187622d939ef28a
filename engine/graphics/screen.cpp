/*
 * Opens the window and makes a picture of each frame. Draw collects everything in one batch, first
 * the cameras' views, then canvases and GUI. Expose draws the cameras' part into a target of its
 * own, develops that into the window, or into a plain target when headless, and puts the rest on
 * top. A headless run collects frames as well, but opens its context only once somebody wants a
 * picture. All methods share one State, where a null context means that nothing can be drawn.
 */
#include "engine/graphics/screen.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <functional>

#include "engine/graphics/batch.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/effects.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/page.h"
#include "engine/graphics/painter.h"
#include "engine/log.h"
#include "engine/resources/resources.h"
#include "engine/time/time.h"
#include "engine/ui/ui.h"

namespace {

constexpr int kSamples = 4;  // per pixel, for smooth edges
constexpr int kRough = 854;  // pixels across: what cameras see needs no more at low quality

struct State {
  bool open = false, headless = false;
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  // The size is that of the picture, in which the game reckons; the window may be larger, and its
  // pixels finer.
  Screen::Size size{1280, 720}, native{1280, 720};
  Screen::Size most;  // none: as large as the window
  bool full_screen = false;
  int display = 0;
  // 1 at low quality, and then also the sign to draw the world smaller.
  int samples = kSamples;
  Batch batch;
  gpu::Target world, paper;  // what the cameras see; the whole picture, where there is no window
  std::vector<std::string> pictures;  // to be saved
  std::vector<std::function<void(const Photo&)>> looks;
};
State& state() {
  static State* state = new State;
  return *state;
}

// What the system shows of the game among others. It is none of the pictures that are drawn, so no
// page keeps it.
void HangIcon(SDL_Window* window) {
  std::string bytes;
  if (!Resources::ReadFile(Resources::FilePath(Sprite::kFolder, "ui/icon", ".png"), bytes)) return;
  SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  SDL_Surface* icon = IMG_LoadTyped_RW(file, 1, "PNG");
  SDL_SetWindowIcon(window, icon);
  SDL_FreeSurface(icon);
}

// Failures are logged and leave the context null, which callers must check.
void OpenWindow() {
  State& s = state();
  // Has to be set before the video system starts, which picks its driver then.
  if (s.headless) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
    return Log::Error("there is no way to draw: ", SDL_GetError());
  // These count only for windows and contexts created after them.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  s.window = SDL_CreateWindow("Vellix", SDL_WINDOWPOS_CENTERED_DISPLAY(s.display),
                              SDL_WINDOWPOS_CENTERED_DISPLAY(s.display), s.size.width,
                              s.size.height, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
  if (s.window && !s.headless) HangIcon(s.window);
  s.context = s.window ? SDL_GL_CreateContext(s.window) : nullptr;
  if (!s.context) Log::Error("OpenGL ES 3.0 is missing: ", SDL_GetError());
}

// What is drawn for a window of this size.
Screen::Size Within(const Screen::Size& most, const Screen::Size& window) {
  if (most.width <= 0 || most.height <= 0) return window;
  // Shrinks but doesn't enlarge, and keeps the shape: at most 854 by 854, a window of 1920 by 1080
  // gives 854 by 480.
  float scale = std::min({1.0f, static_cast<float>(most.width) / window.width,
                          static_cast<float>(most.height) / window.height});
  return {Round(window.width * scale), Round(window.height * scale)};
}

// Where the picture stands in the window: all of it, as large as it fits.
SDL_Rect Fit(int width, int height) {
  const Screen::Size& size = state().size;
  // The smaller scale leaves bars on two sides: 1280 by 720 in 1600 by 1000 becomes 1600 by 900,
  // 50 above the lower edge.
  float scale =
      std::min(static_cast<float>(width) / size.width, static_cast<float>(height) / size.height);
  int w = Round(size.width * scale), h = Round(size.height * scale);
  return {(width - w) / 2, (height - h) / 2, w, h};
}

// Without alpha: what the cameras left transparent is black on the screen as well.
Photo Read(const SDL_Rect& part) {
  Photo photo(part.w, part.h);
  std::vector<uint8_t> pixels(size_t{4} * part.w * part.h);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  // Reads from the framebuffer that is bound, so it belongs right after Expose. Four channels are
  // asked for because OpenGL ES guarantees that format.
  glReadPixels(part.x, part.y, part.w, part.h, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  const uint8_t* in = pixels.data();
  // OpenGL hands over the lowest row first, while a photo begins with the highest.
  for (int y = part.h - 1; y >= 0; --y)
    for (int x = 0; x < part.w; ++x, in += 4) std::copy_n(in, 3, photo.at(x, y));
  return photo;
}

// Draws all that the batch holds into a part of the window, or of a picture of that size.
void Expose(int cameras, int width, int height, const SDL_Rect& part) {
  State& s = state();
  s.batch.MixWashes();
  s.batch.Upload();
  // Only the world gets smaller at low quality: 1920 by 1080 is drawn at 854 by 480.
  Screen::Size world = s.samples == 1 ? Within({kRough, kRough}, s.size) : s.size;
  s.world.Begin(world.width, world.height, s.samples);
  glViewport(0, 0, world.width, world.height);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  s.batch.Draw(0, cameras, {0, 0, world.width, world.height});
  GLuint seen = s.world.Finish();

  if (s.headless) s.paper.Begin(width, height, 1);
  else glBindFramebuffer(GL_FRAMEBUFFER, 0);
  // A viewport doesn't limit clearing, so the bars beside the part are wiped too.
  glClear(GL_COLOR_BUFFER_BIT);
  glViewport(part.x, part.y, part.w, part.h);
  effects::Develop(seen, s.size.width, s.size.height, s.batch.films(), s.samples == 1);
  // Canvases and GUI skip the world's target and are drawn at the full resolution of the part, so
  // low quality leaves them sharp.
  s.batch.Draw(cameras, s.batch.views(), {part.x, part.y, part.w, part.h});
}

}  // namespace

bool Screen::Open(int width, int height, bool headless) {
  State& s = state();
  s.open = true;
  s.headless = headless;
  s.size = s.native = {width, height};
  if (!headless) OpenWindow();
  // Headless it reports success without having tried; a missing context shows when the first
  // picture is wanted.
  return headless || s.context;
}

void Screen::Draw() {
  State& s = state();
  if (s.window && !s.headless) {
    Size window;
    SDL_GetWindowSize(s.window, &window.width, &window.height);
    // Asked anew each frame, so a window that was resized needs no event to be noticed.
    s.size = Within(s.most, window);
    // A device falls asleep over a paused game, but not over one that a pad plays.
    if (Time::scale() > 0) SDL_DisableScreenSaver();
    else SDL_EnableScreenSaver();
  }

  int width = s.size.width, height = s.size.height;
  // On dense displays a window has more pixels than its size says, perhaps 2560 for 1280. Drawing
  // goes by the pixels, the game by the size.
  if (s.window && !s.headless) SDL_GL_GetDrawableSize(s.window, &width, &height);
  SDL_Rect part = Fit(width, height);

  Font::BeginFrame();
  Sprite::BeginFrame();
  s.batch.Begin(s.samples == 1);
  Camera::DrawAll(s.batch);
  // The number of views so far parts the cameras from the interface; Expose relies on nothing else
  // being drawn before this.
  int cameras = s.batch.views();
  // The scale is pixels per unit of the picture: 2 if 1280 units cover 2560 pixels.
  Painter::Begin(s.batch, static_cast<float>(part.w) / s.size.width);
  Ui::DrawCanvases();
  Ui::DrawGui();
  Painter::End();

  // Headless frames that nobody wants to see stop here, after cameras and interface have run as
  // usual but before any work for the graphics card.
  if (!s.open || (s.headless && s.pictures.empty() && s.looks.empty())) return;
  if (s.headless && !s.context) OpenWindow();
  if (!s.context) return s.pictures.clear();

  if (!s.headless) Page::SendAll();
  Expose(cameras, width, height, part);
  // Photos are read before the swap, after which the contents of the back buffer are undefined.
  for (const auto& look : s.looks) look(Read(part));
  s.looks.clear();
  for (const std::string& file : s.pictures) {
    // An empty name saves nothing, but waits until the graphics card has finished the frame.
    if (file.empty()) glFinish();
    else Read(part).Save(file);
  }
  s.pictures.clear();
  if (!s.headless) SDL_GL_SwapWindow(s.window);
}

void Screen::Close() {
  State& s = state();
  s.open = false;
  s.pictures.clear();
  if (s.headless) return;  // pages outlive it, so another run in this process finds them drawn
  SDL_GL_DeleteContext(s.context);
  SDL_DestroyWindow(s.window);
  // Null again, so that the checks for a window or context in the other methods hold after
  // closing.
  s.context = nullptr;
  s.window = nullptr;
}

void Screen::SavePicture(const std::string& file) { state().pictures.push_back(file); }
void Screen::ShowPicture(std::function<void(const Photo&)> look) {
  state().looks.push_back(std::move(look));
}

// Draws the cameras alone, without canvases and GUI, outside the usual frame. The screen takes on
// the wanted size meanwhile, since Expose reads it from the state, and gets its own back
// afterwards.
Photo Screen::Photograph(int width, int height) {
  State& s = state();
  if (!s.context) OpenWindow();
  if (!s.context) return {};
  Size size = std::exchange(s.size, {width, height});
  s.batch.Begin(s.samples == 1);
  Camera::DrawAll(s.batch);
  Expose(s.batch.views(), width, height, {0, 0, width, height});
  s.size = size;
  return Read({0, 0, width, height});
}

int Screen::draw_calls() {
  state().batch.MixWashes();
  return state().batch.draw_calls();
}
float Screen::layers() {
  state().batch.MixWashes();
  return state().batch.layers() + 1;  // the pass that develops it
}

int Screen::width() { return state().size.width; }
int Screen::height() { return state().size.height; }

// Gives 0 when headless or without a window.
float Screen::dots_per_inch() {
  float dots = 0;
  if (state().window && !state().headless)
    SDL_GetDisplayDPI(state().display, &dots, nullptr, nullptr);
  return dots;
}

vec2 Screen::FromWindow(vec2 point) {
  const State& s = state();
  int width = s.size.width, height = s.size.height;
  if (s.window && !s.headless) SDL_GetWindowSize(s.window, &width, &height);
  SDL_Rect part = Fit(width, height);
  // Window points go down from the top, the picture's go up. With 1280 by 720 shown in a window of
  // 1600 by 1000, the point 400, 275 lies at a quarter and three quarters of the part and becomes
  // 320, 540. Points on the bars come out below 0 or beyond the size.
  vec2 within = (vec2(point.x, height - point.y) - vec2(part.x, part.y)) / vec2(part.w, part.h);
  return within * vec2(s.size.width, s.size.height);
}

// ---- settings ------------------------------------------------------------------------------

void Screen::SetSize(int width, int height) {
  State& s = state();
  // At least 1, as Fit divides by it. With a window, the next Draw replaces it by what the window
  // really got.
  s.size = {std::max(width, 1), std::max(height, 1)};
  if (s.window && !s.headless) SDL_SetWindowSize(s.window, s.size.width, s.size.height);
}
// Takes effect with the next Draw; a width or height of 0 lifts the limit.
void Screen::SetMost(Size size) { state().most = size; }
void Screen::SetFullScreen(bool on) {
  State& s = state();
  s.full_screen = on;
  // The display keeps its own resolution.
  if (s.window && !s.headless)
    SDL_SetWindowFullscreen(s.window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}
bool Screen::full_screen() { return state().full_screen; }

void Screen::SetVsync(bool on) {
  if (state().context) SDL_GL_SetSwapInterval(on);
}
// All levels above 0 are the same. The next picture follows it, since the world's target is begun
// anew each time.
void Screen::SetQuality(int level) { state().samples = level > 0 ? kSamples : 1; }
void Screen::ShowPointer(bool on) {
  if (state().window) SDL_ShowCursor(on);
}
void Screen::LetSleep(bool on) {
  if (!state().window) return;
  if (on) SDL_EnableScreenSaver();
  else SDL_DisableScreenSaver();
}

int Screen::displays() {
  return state().window && !state().headless ? SDL_GetNumVideoDisplays() : 1;
}
int Screen::display() { return state().display; }
void Screen::SetDisplay(int index) {
  State& s = state();
  if (index < 0 || index >= displays()) return;
  s.display = index;
  if (s.window)
    SDL_SetWindowPosition(s.window, SDL_WINDOWPOS_CENTERED_DISPLAY(index),
                          SDL_WINDOWPOS_CENTERED_DISPLAY(index));
}

Screen::Size Screen::native_size() {
  State& s = state();
  SDL_DisplayMode mode;
  // If the display can't be asked, the last known size stands, at first the one given to Open.
  if (s.window && !s.headless && SDL_GetDesktopDisplayMode(s.display, &mode) == 0)
    s.native = {mode.w, mode.h};
  return s.native;
}

std::vector<Screen::Size> Screen::sizes() {
  std::vector<Size> sizes;
  SDL_DisplayMode mode;
  int modes = state().window && !state().headless ? SDL_GetNumDisplayModes(state().display) : 0;
  // SDL sorts modes from the largest down, so going backwards gives the smallest first. Modes that
  // differ only in refresh rate are neighbours, and comparing with the last size drops them.
  for (int i = modes - 1; i >= 0; --i)  // the largest comes first
    if (SDL_GetDisplayMode(state().display, i, &mode) == 0)
      if (Size size{mode.w, mode.h}; sizes.empty() || sizes.back() != size) sizes.push_back(size);
  // The list is never empty, so a menu has something to offer when headless too.
  if (sizes.empty()) sizes.push_back(native_size());
  return sizes;
}
