/*
 * Turns a table of sounds into a flat list in which the takes of a clip lie side by side, then
 * finds sounds in it by name. Read expands the clips, Named cuts out the run that answers to a
 * name, and AnyOf picks from that run. A run ends at the first entry with another name, so sounds
 * that share one must be neighbours.
 */
#include "game/sound/loud_clip.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/random.h"

namespace {

std::string_view FileOf(const LoudClip& sound) {
  std::string_view file = sound.clip ? std::string_view(sound.clip->path()) : "";
  return file.substr(file.rfind('/') + 1);
}

// An own name wins. Otherwise a number after an underscore is cut off: in "creak_3" the last
// non-digit is the underscore at 5, which leaves "creak". "creak3", "creak_" and "_3" stay whole.
std::string_view NameOf(const LoudClip& sound) {
  if (!sound.name.empty()) return sound.name;
  std::string_view file = FileOf(sound);
  size_t last = file.find_last_not_of("0123456789");
  bool numbered = last != file.npos && last > 0 && last + 1 < file.size() && file[last] == '_';
  return numbered ? file.substr(0, last) : file;
}

bool IsCalled(const LoudClip& sound, std::string_view name) {
  return NameOf(sound) == name || (sound.name.empty() && FileOf(sound) == name);
}

}  // namespace

void Read(std::vector<LoudClip>& out, const Data& data) {
  if (!data.IsList()) return data.Expect("a list of sounds");
  out.clear();
  for (int i = 0; i < data.size(); ++i) {
    LoudClip sound;
    Read(sound, data[i]);
    int takes = sound.clip ? sound.clip->takes() : 0;
    if (takes == 0) out.push_back(sound);
    for (int take = 0; take < takes; ++take) {
      out.push_back(sound);
      // Each take keeps the volume, name and source of its entry; only the clip differs.
      out.back().clip = Load<AudioClip>(Log::Join(sound.clip->path(), "_", take));
    }
  }
}

std::span<const LoudClip> Named(const std::vector<LoudClip>& sounds, std::string_view name) {
  auto is_it = [name](const LoudClip& sound) { return IsCalled(sound, name); };
  auto first = std::find_if(sounds.begin(), sounds.end(), is_it);
  return {first, std::find_if_not(first, sounds.end(), is_it)};
}

// The span must not be empty. Its first sound remembers the last pick for the whole run. With 5
// sounds and a last pick of 2, the draw is from 0 to 3, and 2 or 3 moves up by one, so 2 can't
// come again.
const LoudClip& AnyOf(std::span<const LoudClip> sounds) {
  int count = static_cast<int>(sounds.size()), &last = sounds[0].last;
  int one = Whim::Int(0, last < 0 || count == 1 ? count : count - 1);
  if (last >= 0 && one >= last && count > 1) ++one;
  return sounds[last = one];
}

int IndexOf(const std::vector<LoudClip>& sounds, std::string_view name) {
  auto named = Named(sounds, name);
  return named.empty() ? -1 : static_cast<int>(named.data() - sounds.data());
}

std::string NamesOf(const std::vector<LoudClip>& sounds) {
  std::string names;
  std::string_view last;
  for (const LoudClip& sound : sounds) {
    std::string_view name = NameOf(sound);
    // Takes of one name follow each other, so comparing with the one before lists them once.
    if (name != last) names.append(names.empty() ? "" : ", ").append(name);
    last = name;
  }
  return names.empty() ? "nothing" : names;
}
