#include "engine/graphics/sprite.h"

#include <SDL2/SDL_image.h>
#include <fnmatch.h>

#include <nlohmann/json.hpp>

#include "engine/graphics/page.h"
#include "engine/log.h"

namespace {

constexpr int kLargestShared = 1024;  // pictures beyond this get a page of their own

struct Settings {
  float pixels_per_unit = 64;
  vec2 pivot{0.5f};
  bool repeat = false;
  BOOST_DESCRIBE_CLASS(Settings, (), (pixels_per_unit, pivot, repeat), (), ())
};

// What content/art/sprites.json says, read again when the content changes its place.
struct Exceptions {
  std::string root;
  std::vector<std::pair<std::string, Json>> lines;
};

Settings SettingsOf(const std::string& path) {
  static auto* known = new Exceptions;
  DataSource source("art/sprites.json");
  if (known->root != Resources::root()) {
    *known = {Resources::root(), {}};
    std::string text;
    if (Resources::ReadFile(Resources::FilePath("art", "sprites.json"), text)) {
      Json parsed = ParseJson(text, source);
      for (auto& [pattern, settings] : parsed.items()) known->lines.emplace_back(pattern, settings);
    }
  }
  Settings settings;
  for (const auto& [pattern, line] : known->lines)
    if (fnmatch(pattern.c_str(), path.c_str(), 0) == 0) Read(settings, Data(line, source));
  return settings;
}

// The picture's pixels with its edge drawn out on all sides, premultiplied. Rows go downwards.
std::vector<uint8_t> Premultiply(const SDL_Surface& image, int border, int width, int height) {
  std::vector<uint8_t> pixels(size_t{4} * width * height);
  uint8_t* out = pixels.data();
  for (int y = 0; y < height; ++y) {
    const auto* row = static_cast<const uint8_t*>(image.pixels) +
                      std::clamp(y - border, 0, image.h - 1) * image.pitch;
    for (int x = 0; x < width; ++x, out += 4) {
      const uint8_t* in = row + 4 * std::clamp(x - border, 0, image.w - 1);
      for (int i = 0; i < 3; ++i) out[i] = (in[i] * in[3] + 127) / 255;
      out[3] = in[3];
    }
  }
  return pixels;
}

std::vector<std::weak_ptr<Page>>& SharedPages() {
  static auto* pages = new std::vector<std::weak_ptr<Page>>;
  return *pages;
}

// A shared page with room for so much; a page goes with the last of its pictures.
std::shared_ptr<Page> FindRoom(int width, int height, int& x, int& y) {
  auto& pages = SharedPages();
  std::erase_if(pages, [](const auto& page) { return page.expired(); });
  for (auto& weak : pages)
    if (auto page = weak.lock(); page->Place(width, height, x, y)) return page;
  auto page = std::make_shared<Page>(Page::Kind::Shared, Page::kSize, Page::kSize);
  page->Place(width, height, x, y);
  pages.push_back(page);
  return page;
}

}  // namespace

std::shared_ptr<Sprite> Sprite::Open(const std::string& path) {
  std::string file = Resources::FilePath(kFolder, path, ".png"), bytes;
  if (!Resources::ReadFile(file, bytes)) return nullptr;
  SDL_Surface* loaded =
      IMG_LoadTyped_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1, "PNG");
  SDL_Surface* image =
      loaded ? SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
  SDL_FreeSurface(loaded);
  if (!image) {
    Log::Error("art/", path, ".png is no sound picture: ", SDL_GetError());
    return nullptr;
  }

  Settings settings = SettingsOf(path);
  auto sprite = std::make_shared<Sprite>();
  int w = image->w, h = image->h, x = 0, y = 0;
  sprite->pixels_ = vec2(w, h);
  vec2 size = sprite->pixels_ / std::max(settings.pixels_per_unit, 1e-3f);
  sprite->bounds_ = {-size * settings.pivot, size * (1.0f - settings.pivot)};
  int border = 0;
  if (settings.repeat || std::max(w, h) > kLargestShared) {
    sprite->page_ =
        std::make_shared<Page>(settings.repeat ? Page::Kind::Tile : Page::Kind::Single, w, h);
    sprite->page_->Write(0, 0, w, h, Premultiply(*image, 0, w, h));
  } else {
    border = Page::kBorder;
    // Whole multiples of the border keep every picture in line with the page's smaller copies.
    auto with_border = [border](int length) { return (length + 3 * border - 1) / border * border; };
    int width = with_border(w), height = with_border(h);
    sprite->page_ = FindRoom(width, height, x, y);
    sprite->page_->Write(x, y, width, height, Premultiply(*image, border, width, height));
  }
  SDL_FreeSurface(image);
  vec2 page(sprite->page_->width(), sprite->page_->height());
  vec2 upper_left = vec2(x + border, y + border) / page;
  vec2 extent = sprite->pixels_ / page;
  sprite->patch_.page = sprite->page_.get();
  sprite->patch_.uv = {upper_left + vec2(0, extent.y), upper_left + vec2(extent.x, 0)};
  return sprite;
}
