#include "engine/device.h"

#include <SDL2/SDL.h>
#include <sys/utsname.h>

#include <fstream>
#include <string_view>

#include "engine/log.h"

namespace {

// What stands behind the first mark of this name in a file of "name = value" lines.
std::string ValueIn(const char* file, std::string_view name) {
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line);) {
    if (!line.starts_with(name)) continue;
    size_t begin = line.find_first_not_of("\t :=\"", name.size());
    if (begin == line.npos) return "";
    return line.substr(begin, line.find_last_not_of("\" ") + 1 - begin);
  }
  return "";
}

}  // namespace

std::string Device::language() {
  SDL_Locale* preferred = SDL_GetPreferredLocales();
  if (!preferred) return "";
  std::string first = preferred->language;
  if (preferred->country) first += std::string("_") + preferred->country;
  SDL_free(preferred);
  return first;
}

std::string Device::platform() { return SDL_GetPlatform(); }

std::string Device::system() {
  utsname kernel{};
  uname(&kernel);
  return Log::Join(ValueIn("/etc/os-release", "PRETTY_NAME"), ", ", kernel.sysname, " ",
                   kernel.release);
}

std::string Device::processor() { return ValueIn("/proc/cpuinfo", "model name"); }

int Device::memory() { return SDL_GetSystemRAM(); }

// Only who is connected to a display hears of it. The window is going to need that, too.
bool Device::touchscreen() {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  for (int i = 0; i < SDL_GetNumTouchDevices(); ++i)  // touchpads are among them
    if (SDL_GetTouchDeviceType(SDL_GetTouchDevice(i)) == SDL_TOUCH_DEVICE_DIRECT) return true;
  return false;
}

bool Device::development_build() {
#ifdef NDEBUG
  return false;
#else
  return true;
#endif
}
