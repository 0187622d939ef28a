/*
 * Writes the pixels as a PNG under a name ending in ".part" and renames it once it is whole, so
 * the file's own name does not show half a picture; a fault of either step is logged.
 */
#include "engine/graphics/photo.h"

#include <SDL2/SDL_image.h>

#include <filesystem>

#include "engine/log.h"

void Photo::Save(const std::string& file) const {
  SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormatFrom(
      const_cast<uint8_t*>(pixels.data()), width, height, 24, 3 * width, SDL_PIXELFORMAT_RGB24);
  std::string unfinished = file + ".part";
  std::error_code fault;
  bool saved = IMG_SavePNG(picture, unfinished.c_str()) == 0;
  if (saved) std::filesystem::rename(unfinished, file, fault);
  if (!saved || fault)
    Log::Error("can't save the picture ", file, ": ", saved ? fault.message() : SDL_GetError());
  SDL_FreeSurface(picture);
}
