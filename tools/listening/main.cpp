// The program behind tools/listen: renders recipes, and tells what ears would notice.
#include <cstdio>
#include <filesystem>

#include "engine/log.h"
#include "tools/filming/sound_sheet.h"
#include "tools/listening/judge.h"
#include "tools/render_sound/synthesis.h"

namespace fs = std::filesystem;

namespace {

constexpr float kMusic = 10;  // seconds: so long is no sound

// `name` may hold a folder, which is why the parent is made first.
void Draw(const std::string& name, const std::vector<Samples>& channels) {
  fs::path picture = "build/listen/" + name + ".png";
  fs::create_directories(picture.parent_path());
  DrawSound(Hearing(channels)).Save(picture);
}

void Listen(const std::string& folder, const std::string& name, const Recipe& recipe,
            const Family& family) {
  std::vector<std::vector<Samples>> takes;
  // Takes are numbered from 0, as in stone_0 and stone_1, if there are several. Loudness, seam and
  // picture go by the first alone; JudgeSound compares them all.
  for (int take = 0; take < recipe.takes; ++take)
    takes.push_back(Render(recipe, family, recipe.takes > 1 ? Log::Join(name, "_", take) : name));
  std::printf("%s/%s\n", folder.c_str(), name.c_str());
  JudgeLoudness(takes[0]);
  if (recipe.loop > 0) JudgeSeam(takes[0]);
  // What lasts over 10 s is judged as a piece, by its notes, if it is in stereo; a long mono
  // recipe gets neither judgement.
  bool lasts = static_cast<float>(takes[0][0].size()) > kMusic * kRate;
  if (lasts && recipe.stereo) JudgePiece(recipe, family);
  else if (!lasts) JudgeSound(takes);
  Draw(folder + "/" + name, takes[0]);
}

// A family, one of its sounds, one of the parts that it plays, or a recording.
bool Listen(const std::string& name) {
  // A file of that name goes before a family. A recording has no recipe, so just its loudness and
  // picture can be told.
  if (fs::is_regular_file(name)) {
    std::vector<Samples> channels = ReadSound(name);
    if (channels.empty()) return false;
    std::printf("%s\n", name.c_str());
    JudgeLoudness(channels);
    // Keeps the last folder: takes/a.wav is drawn to build/listen/takes/a.png.
    fs::path file = fs::absolute(name).replace_extension();
    Draw(file.parent_path().filename() / file.filename(), channels);
    return true;
  }
  // "steps/stone" gives "steps" and "/stone", whose slash goes next; "steps" leaves `one` empty,
  // which means all.
  std::string folder = name.substr(0, name.find('/')), one = name.substr(folder.size());
  if (!one.empty()) one.erase(0, 1);
  std::string file = "content/sounds/" + folder + ".json";
  if (!fs::exists(file)) return Log::Error("there is no ", file), false;
  Family family;
  if (!ReadFamily(file, family)) return false;
  bool all = one.empty(), found = false;
  for (const auto& [sound, recipe] : family.sounds)
    if (all || sound == one) Listen(folder, sound, recipe, family), found = true;
  // Parts have their turn when no sound matched, so a whole family shows its parts if it has no
  // sounds. Each is wrapped in a recipe of one layer.
  if (!found)
    for (const auto& [part, layers] : family.parts)
      if (all || part == one)
        Listen(folder, part, {.layers = {{.make = part}}}, family), found = true;
  if (!found) Log::Error("there is no ", one, " in ", file);
  return found;
}

}  // namespace

int main(int count, char** names) {
  if (count < 2) return std::fputs("tools/listen NAME...: steps, steps/stone, a.wav\n", stderr), 2;
  bool all = true;
  // `&=` doesn't cut short, so names after a failed one are still heard, and the exit code tells
  // of the failure.
  for (int i = 1; i < count; ++i) all &= Listen(names[i]);
  std::puts("See build/listen");
  return !all;
}
