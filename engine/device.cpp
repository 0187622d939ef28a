#include "engine/device.h"

#include <SDL2/SDL.h>
#include <sys/utsname.h>

#include <algorithm>
#include <fstream>
#include <string_view>

#include "engine/log.h"

namespace {

// What stands behind the first mark of this name in a file of "name=value" lines.
std::string ValueIn(const char* file, std::string_view name) {
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line);) {
    if (!line.starts_with(name)) continue;
    size_t begin = line.find_first_not_of("=\"", name.size());
    if (begin == line.npos) return "";
    return line.substr(begin, line.find_last_not_of('"') + 1 - begin);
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

int Device::memory() { return SDL_GetSystemRAM(); }

// A laptop has keys, whatever its screen can feel. Under Linux, makers of PCs number what they
// make, and those of telephones name it.
bool Device::handheld() {
  if (platform() == "Android" || platform() == "iOS") return true;
  std::string kind;
  for (const char* file : {"/sys/class/dmi/id/chassis_type", "/proc/device-tree/chassis-type"})
    if (std::ifstream(file) >> kind) break;
  constexpr std::string_view kHandhelds[] = {"11", "30", "handset", "tablet"};
  return std::ranges::any_of(kHandhelds, [&](auto name) { return kind.starts_with(name); });
}

bool Device::development_build() {
#ifdef NDEBUG
  return false;
#else
  return true;
#endif
}
