// What a test needs to compare pictures: a tiny screen, and sprites and screens written as text.
#pragma once
#include <SDL2/SDL_image.h>

#include <map>

#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/sprite_renderer.h"
#include "tests/playground.h"

// Pictures in these tests are written as text: a letter for each pixel. A space is black on the
// screen and nothing at all on a sprite; what is seen as "?" has another colour.
inline const std::map<char, uint32_t> kColors = {
    {'r', 0xff0000ff}, {'g', 0x00ff00ff}, {'b', 0x0000ffff}, {'y', 0xffff00ff},
    {'w', 0xffffffff}, {'m', 0xff00ffff}, {' ', 0x00000000}, {'?', 0x808080ff}};

// A screen of 16 x 16 pixels on which a unit is a pixel; its middle is the world's origin.
class DrawingTest : public Playground {
 protected:
  static constexpr int kSize = 16;

  DrawingTest() {
    Give("project.json", R"({"layers": ["main", "far"], "sorting_layers": ["Back", "Default"]})");
    Project::Open();
    Give("art/sprites.json", R"({"*": {"pixels_per_unit": 1}, "tiles/*": {"repeat": true}})");
    Screen::Open(kSize, kSize, true);
    Screen::SetQuality(0);
    camera = &MakeObject("camera")->Add<Camera>();
    camera->size = kSize / 2;
    camera->background = {0, 0, 0, 1};
    camera->main = true;
  }
  ~DrawingTest() override {
    SDL_FreeSurface(picture_);
    Screen::Close();
  }

  static SDL_Surface* Surface(int width, int height) {
    return SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA8888);
  }
  static void SavePicture(const std::string& file, const std::vector<std::string>& rows) {
    SDL_Surface* picture = Surface(static_cast<int>(rows[0].size()), static_cast<int>(rows.size()));
    for (int y = 0; y < picture->h; ++y)
      for (int x = 0; x < picture->w; ++x) Pixel(picture, x, y) = kColors.at(rows[y][x]);
    IMG_SavePNG(picture, file.c_str());
    SDL_FreeSurface(picture);
  }
  void GivePicture(const std::string& name, const std::vector<std::string>& rows) {
    Give("art/" + name + ".png", "");
    SavePicture(folder_ / "art" / (name + ".png"), rows);
  }
  SpriteRenderer& Put(const std::string& sprite, vec3 position = vec3(0)) {
    Ref<Object> object = MakeObject(sprite);
    object->transform().SetPosition(position);
    auto& renderer = object->Add<SpriteRenderer>();
    renderer.sprite = Load<Sprite>(sprite);
    return renderer;
  }

  void Draw() {
    std::string file = folder_ / "picture.png";
    Screen::SavePicture(file);
    Frames(1);
    SDL_Surface* loaded = IMG_Load(file.c_str());
    ASSERT_TRUE(loaded);
    SDL_FreeSurface(picture_);
    picture_ = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA8888, 0);
    SDL_FreeSurface(loaded);
  }
  // Draws a frame and reads the part of it about the middle, so many pixels to each side.
  std::string Seen(int reach) {
    Draw();
    std::string seen;
    for (int y = kSize / 2 - reach; y < kSize / 2 + reach; ++y) {
      if (!seen.empty()) seen += '/';
      for (int x = kSize / 2 - reach; x < kSize / 2 + reach; ++x)
        seen += Name(Pixel(picture_, x, y));
    }
    return seen;
  }
  // The whole screen. Two texts of that length tell nobody where they differ, two pictures do.
  void ExpectScreen(const std::string& expected) {
    std::string seen = Seen(kSize / 2);
    if (seen == expected) return;
    std::string name =
        std::string("build/drawn/") + testing::UnitTest::GetInstance()->current_test_info()->name();
    std::filesystem::create_directories("build/drawn");
    for (const auto& [end, text] : {std::pair("_expected.png", expected), {"_seen.png", seen}}) {
      std::vector<std::string> rows;
      for (size_t at = 0; at < text.size(); at += kSize + 1) rows.push_back(text.substr(at, kSize));
      SavePicture(name + end, rows);
    }
    ADD_FAILURE() << "compare " << name << "_expected.png and _seen.png";
  }
  static uint32_t& Pixel(SDL_Surface* picture, int x, int y) {
    return reinterpret_cast<uint32_t*>(static_cast<char*>(picture->pixels) + y * picture->pitch)[x];
  }
  static char Name(uint32_t color) {
    for (auto [name, known] : kColors)
      if (color == known) return name;
    return color == 0x000000ff ? ' ' : '?';
  }

  Camera* camera;
  SDL_Surface* picture_ = nullptr;
};
