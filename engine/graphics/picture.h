// The pixels of a picture file, as a page takes them. Reading them is most of what a scene's load
// takes, so it can be done beside the frames.
#pragma once
#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/graphics/wash.h"
#include "engine/math.h"

struct Picture {
  struct Settings {  // of content/art/sprites.json
    float pixels_per_unit = 64;
    vec2 pivot{0.5f};
    bool repeat = false;
    enum class Soft { never, rough, always };
    Soft soft = Soft::never;
    bool colored = false;  // though it is white: it goes out with colours
    friend bool operator==(const Settings&, const Settings&) = default;
  };
  Settings settings;
  int width = 0, height = 0;  // of the picture itself
  int border = 0;             // drawn out from its edge on all sides; 0: it needs a page of its own
  bool white = false;         // then only the coverage is kept
  bool opaque = false;        // all of it
  std::vector<uint8_t> pixels;  // colours premultiplied with their alpha, rows from top to bottom
  std::vector<Bounds> strips;   // see Sprite
  std::shared_ptr<const SoftPicture> soft;  // where its settings want it

  // Reads the file of this path, or takes what was prepared. None when it is missing or broken.
  static std::shared_ptr<Picture> Take(const std::string& path);
  // Reads it for a later Take, which finds it for as long as it is held. Safe on any thread.
  static std::shared_ptr<Picture> Prepare(const std::string& path);

  // Reads the settings again, and gives those of these paths for which they say something else now.
  static std::vector<std::string> RenewSettings(const std::set<std::string, std::less<>>& paths);

  int outer_width() const;  // with the border
  int outer_height() const;
};
