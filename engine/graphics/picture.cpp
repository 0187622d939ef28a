/*
 * Turns PNG files into pixels that a page can take, on whichever thread asks. Prepare and Take
 * both go through ReadPicture, which decodes the file, looks up its settings and derives border,
 * coverage, strips and soft copy from them. Prepared pictures and the lines of settings are shared
 * under one lock that is not recursive: SettingsOf takes it itself, so nobody may call it while
 * holding the lock. Pictures are decoded outside the lock, so that several can be read side by
 * side.
 */
#include "engine/graphics/picture.h"

#include <SDL2/SDL_image.h>
#include <fnmatch.h>

#include <algorithm>
#include <map>
#include <mutex>
#include <nlohmann/json.hpp>
#include <utility>

#include "engine/graphics/page.h"
#include "engine/log.h"
#include "engine/resources/resources.h"

BOOST_DESCRIBE_ENUM(Picture::Settings::Soft, never, rough, always)
BOOST_DESCRIBE_STRUCT(Picture::Settings, (), (pixels_per_unit, pivot, repeat, soft, colored))

namespace {

constexpr const char* kFolder = "art";
constexpr int kLargestShared = 1024;  // pictures beyond this get a page of their own,
constexpr int kLargest = 16384;       // and beyond this no graphics card shows them

// What several threads use.
struct Shared {
  std::mutex in_use;
  // Weak, so that the map keeps no pixels alive: a prepared picture whose last holder lets go is
  // gone, and its entry counts as not found.
  std::map<std::string, std::weak_ptr<Picture>, std::less<>> prepared;  // by path
  // What content/art/sprites.json says, read again when the content changes its place.
  std::string root;
  std::vector<std::pair<std::string, Json>> lines;
};
Shared& shared() {
  static Shared* shared = new Shared;
  return *shared;
}

// The caller holds the lock. A file that is missing or can't be parsed leaves the lines as they
// were, so a slip while editing doesn't wipe out the settings in use.
void ReadSettings(Shared& s, DataSource& source) {
  std::string text;
  if (!Resources::ReadFile(Resources::FilePath(kFolder, "sprites.json"), text)) return;
  Json parsed = ParseJson(text, source);
  if (!source.sound()) return;
  s.lines.clear();
  for (auto& [pattern, settings] : parsed.items()) s.lines.emplace_back(pattern, settings);
}

Picture::Settings SettingsOf(const std::string& path) {
  Shared& s = shared();
  std::lock_guard lock(s.in_use);
  DataSource source("art/sprites.json");
  if (s.root != Resources::root()) {
    // Noted before reading, so that a missing file is not looked for again with every picture.
    s.root = Resources::root();
    s.lines.clear();
    ReadSettings(s, source);
  }
  Picture::Settings settings;
  for (const auto& [pattern, line] : s.lines)
    if (fnmatch(pattern.c_str(), path.c_str(), 0) == 0) Read(settings, Data(line, source));
  return settings;
}

// Pixels that can't be seen don't count, whatever colour they hold. The three channels joined by &
// give 255 only if each of them is 255.
bool IsWhite(const SDL_Surface& image) {
  for (int y = 0; y < image.h; ++y) {
    const auto* pixel = static_cast<const uint8_t*>(image.pixels) + y * image.pitch;
    for (int x = 0; x < image.w; ++x, pixel += 4)
      if (pixel[3] && (pixel[0] & pixel[1] & pixel[2]) != 255) return false;
  }
  return true;
}

// The picture's pixels with its edge drawn out on all sides, premultiplied; of a white one only the
// coverage. Rows go downwards.
std::vector<uint8_t> Premultiply(const SDL_Surface& image, bool white, int border, int width,
                                 int height) {
  // One byte for each pixel of a white picture, four for others.
  std::vector<uint8_t> pixels(size_t{white ? 1u : 4u} * width * height);
  uint8_t* out = pixels.data();
  for (int y = 0; y < height; ++y) {
    // Clamping repeats the outermost pixels: with a border of 4, the columns 0 to 4 all read the
    // picture's column 0.
    const auto* row = static_cast<const uint8_t*>(image.pixels) +
                      std::clamp(y - border, 0, image.h - 1) * image.pitch;
    for (int x = 0; x < width; ++x) {
      const uint8_t* in = row + 4 * std::clamp(x - border, 0, image.w - 1);
      // Adding 127 rounds to the nearest: 100 with an alpha of 201 is 78.8 and becomes 79 instead
      // of 78.
      for (int i = 0; i < 3 && !white; ++i) *out++ = (in[i] * in[3] + 127) / 255;
      *out++ = in[3];
    }
  }
  return pixels;
}

bool IsOpaque(const SDL_Surface& image) {
  for (int y = 0; y < image.h; ++y) {
    const auto* row = static_cast<const uint8_t*>(image.pixels) + y * image.pitch;
    for (int x = 0; x < image.w; ++x)
      if (row[4 * x + 3] != 255) return false;
  }
  return true;
}

// Land and towers leave most of their picture empty, and empty pixels take as long as others.
std::vector<Bounds> FindStrips(const SDL_Surface& image) {
  constexpr int kWorthwhile = 256;  // pixels; what is smaller is drawn as a whole
  constexpr int kStrips = 20;       // side by side; each costs two triangles
  constexpr int kRoom = 6;          // pixels around what can be seen, for smaller copies of it
  std::vector<Bounds> strips;
  if (std::min(image.w, image.h) < kWorthwhile) return strips;
  for (int i = 0; i < kStrips; ++i) {
    // One strip's right is the next one's left, computed by the same division, so no column is
    // lost or drawn twice: at 256 pixels they run 0 to 12, 12 to 25 and so on.
    int left = i * image.w / kStrips, right = (i + 1) * image.w / kStrips;
    auto empty = [&](int y) {
      const auto* row = static_cast<const uint8_t*>(image.pixels) + y * image.pitch;
      for (int x = std::max(left - kRoom, 0); x < std::min(right + kRoom, image.w); ++x)
        if (row[4 * x + 3]) return false;
      return true;
    };
    // Rows count from above here. If nothing in the strip can be seen, both meet and it is left
    // out.
    int top = 0, bottom = image.h;
    while (top < bottom && empty(top)) ++top;
    while (top < bottom && empty(bottom - 1)) --bottom;
    if (top == bottom) continue;
    top = std::max(top - kRoom, 0);
    bottom = std::min(bottom + kRoom, image.h);
    vec2 size(image.w, image.h);
    // Bounds are fractions with y going up, so top and bottom change places: rows 100 to 300 of
    // 400 become 0.25 to 0.75.
    Bounds strip{vec2(left, image.h - bottom) / size, vec2(right, image.h - top) / size};
    Bounds* last = strips.empty() ? nullptr : &strips.back();
    // Comparing reals exactly works here, as equal edges come from the same whole numbers divided
    // by the same size.
    bool goes_on =
        last && last->max == vec2(strip.min.x, strip.max.y) && last->min.y == strip.min.y;
    if (goes_on) last->max.x = strip.max.x;  // what is one can't have a crack
    else strips.push_back(strip);
  }
  return strips;
}

std::shared_ptr<Picture> ReadPicture(const std::string& path) {
  std::string bytes;
  if (!Resources::ReadFile(Resources::FilePath(kFolder, path, ".png"), bytes)) return nullptr;
  // The stream reads straight from bytes, which must outlive the decoding; the 1 has it closed by
  // the loader.
  SDL_Surface* image =
      IMG_LoadTyped_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1, "PNG");
  // The loops above count on four bytes per pixel in the order red, green, blue, alpha.
  if (image && image->format->format != SDL_PIXELFORMAT_RGBA32) {  // most are, and need no copy
    SDL_Surface* loaded = std::exchange(image, nullptr);
    image = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(loaded);
  }
  if (!image) {
    Log::Error("art/", path, ".png is no sound picture: ", SDL_GetError());
    return nullptr;
  }
  if (std::max(image->w, image->h) > kLargest) {
    Log::Error("art/", path, ".png is wider or higher than ", kLargest, " pixels");
    SDL_FreeSurface(image);
    return nullptr;
  }
  auto picture = std::make_shared<Picture>();
  picture->settings = SettingsOf(path);
  // The order counts from here on: the outer size needs width, height and border, and Premultiply
  // needs to know whether the picture is white.
  picture->width = image->w;
  picture->height = image->h;
  if (!picture->settings.repeat && std::max(image->w, image->h) <= kLargestShared)
    picture->border = Page::kBorder;
  picture->white = !picture->settings.colored && IsWhite(*image);
  picture->opaque = IsOpaque(*image);
  picture->pixels = Premultiply(*image, picture->white, picture->border, picture->outer_width(),
                                picture->outer_height());
  if (!picture->settings.repeat) picture->strips = FindStrips(*image);
  // The soft copy is made from all four channels without a border, even where the page gets the
  // coverage alone.
  if (picture->settings.soft != Picture::Settings::Soft::never)
    picture->soft = std::make_shared<SoftPicture>(Premultiply(*image, false, 0, image->w, image->h),
                                                  image->w, image->h);
  SDL_FreeSurface(image);
  return picture;
}

// Whole multiples of the border keep every picture in line with the page's smaller copies.
int WithBorder(int length, int border) {
  // Rounds the length plus two borders up to a multiple of the border: 100 with a border of 8
  // needs 116 and gets 120. What is added beyond the border lies at the far end, filled by the
  // clamping in Premultiply.
  return border ? (length + 3 * border - 1) / border * border : length;
}

}  // namespace

// Compares what SettingsOf says before and after reading the file again. The block in between ends
// the lock before SettingsOf takes it once more.
std::vector<std::string> Picture::RenewSettings(const std::set<std::string, std::less<>>& paths) {
  std::vector<std::string> changed;
  std::map<std::string, Settings> before;
  for (const std::string& path : paths) before[path] = SettingsOf(path);
  {
    DataSource source("art/sprites.json");
    std::lock_guard lock(shared().in_use);
    ReadSettings(shared(), source);
  }
  for (const std::string& path : paths)
    if (!(SettingsOf(path) == before[path])) changed.push_back(path);
  return changed;
}

int Picture::outer_width() const { return WithBorder(width, border); }
int Picture::outer_height() const { return WithBorder(height, border); }

std::shared_ptr<Picture> Picture::Take(const std::string& path) {
  Shared& s = shared();
  std::shared_ptr<Picture> picture;
  {
    std::lock_guard lock(s.in_use);
    if (auto found = s.prepared.find(path); found != s.prepared.end()) {
      picture = found->second.lock();
      // Erased even if its picture is gone already. A second Take of the same path reads the file
      // afresh.
      s.prepared.erase(found);  // whoever takes it may take its pixels away
    }
  }
  return picture ? picture : ReadPicture(path);
}

std::shared_ptr<Picture> Picture::Prepare(const std::string& path) {
  Shared& s = shared();
  {
    std::lock_guard lock(s.in_use);
    if (auto found = s.prepared.find(path); found != s.prepared.end())
      if (auto picture = found->second.lock()) return picture;
  }
  // Two threads that ask for the same path at once may both read it; the later entry replaces the
  // earlier, and both pictures stay good for their holders.
  std::shared_ptr<Picture> picture = ReadPicture(path);
  if (!picture) return nullptr;
  std::lock_guard lock(s.in_use);
  s.prepared[path] = picture;
  return picture;
}
