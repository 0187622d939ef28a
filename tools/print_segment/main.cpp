// Makes the print of a segment that the menu hangs up, from the game's own picture:
//   print_segment ridge
// plays the segment's walkthrough up to its line "print the bridge", and keeps what is seen around
// the bridge in content/art/prints, by the segment's number in the story.
#include <SDL_image.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/log.h"
#include "engine/ui/canvas.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/walkthrough/ways.h"
#include "tools/print_segment/inks.h"

namespace {

constexpr int kWidth = 422, kHeight = 608;  // of the print
constexpr int kLeft = 44, kTop = 80;        // where it lies on its sheet
constexpr int kFine = 2;                    // the game is seen so much larger than it is printed
constexpr const char* kBlank = "build/content/art/prints/blank.png";

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
Surface Open(const std::string& file) {
  Surface found(IMG_Load(file.c_str()), SDL_FreeSurface);
  if (!found) return Log::Error(file, ": ", SDL_GetError()), Surface(nullptr, SDL_FreeSurface);
  return {SDL_ConvertSurfaceFormat(found.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface};
}
uint8_t* PixelOf(const Surface& surface, int x, int y) {
  return static_cast<uint8_t*>(surface->pixels) + y * surface->pitch + x * 4;
}

// What is to be seen around a place, which is given in parts of the picture's width.
Sheet Cut(const Surface& seen, float place) {
  Sheet part{kWidth, kHeight, std::vector<vec3>(kWidth * kHeight)};
  int width = kFine * kWidth, left = static_cast<int>(place * seen->w) - width / 2;
  left = std::clamp(left, 0, seen->w - width);
  for (int y = 0; y < kFine * kHeight; ++y)
    for (int x = 0; x < width; ++x) {
      const uint8_t* pixel = PixelOf(seen, left + x, y);
      part.At(x / kFine, y / kFine) +=
          vec3(pixel[0], pixel[1], pixel[2]) / (255.0f * kFine * kFine);
    }
  return part;
}

bool LayOnPaper(Sheet print, const std::string& file) {
  Surface sheet = Open(kBlank);
  if (!sheet) return false;
  for (int y = 0; y < print.height; ++y)
    for (int x = 0; x < print.width; ++x) {
      uint8_t* paper = PixelOf(sheet, kLeft + x, kTop + y);
      float ink = Pressed(print, x, y);
      for (int i = 0; i < 3; ++i)
        paper[i] = static_cast<uint8_t>(std::lround(Lerp(paper[i], 255 * print.At(x, y)[i], ink)));
    }
  std::filesystem::create_directories(std::filesystem::path(file).parent_path());
  if (IMG_SavePNG(sheet.get(), file.c_str()) == 0) return true;
  return Log::Error(file, ": ", SDL_GetError()), false;
}

}  // namespace

int main(int count, char** words) {
  if (count != 2) return Log::Error("usage: print_segment SEGMENT"), 2;
  Way way = Way::Find(words[1]);
  if (way.file.empty()) return Log::Error("there is no walkthrough of ", words[1]), 1;
  World::startSegment = way.segment;
  Options options{.scene = way.chapter, .headless = true};
  options.height = kFine * kHeight;
  options.width = options.height * 16 / 9;
  if (!Engine::Begin(options)) return 1;

  const std::string picture =
      std::filesystem::temp_directory_path() / Log::Join(way.name, "_", getpid(), ".png");
  std::string file;
  float place = 0;
  auto next = [&] {
    for (Ref<Canvas> canvas : FindAll<Canvas>()) canvas->alpha = 0;  // nothing lies over it
    return Walkthrough::Tick() && !std::filesystem::exists(picture);
  };
  Walkthrough walk(Walkthrough::Keys, next);
  walk.print = [&](vec2 middle) {
    place = Camera::Main()->ToViewport(vec3(middle, 0)).x;
    file = Log::Join("content/art/prints/", way.segment, ".png");
    Screen::SavePicture(picture);
  };
  std::string stuck = walk.Play(way.file);
  Engine::End();
  if (file.empty()) {
    Log::Error(stuck.empty() ? way.file + " has no line such as \"print the bridge\"" : stuck);
    return 1;
  }
  Surface seen = Open(picture);
  std::filesystem::remove(picture);
  return seen && LayOnPaper(Print(Cut(seen, place)), file) ? 0 : 1;
}
