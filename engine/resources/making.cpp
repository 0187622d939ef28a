/*
 * Finds out which parts of a drawing or a sound file have changed, and has a tool make just those
 * again. The constructor puts into known_ the parts whose made files are up to date, then hands
 * each file to Begin, which compares it with known_ and queues a job for what differs. Advance has
 * to be called again and again: it takes in finished tools, starts waiting jobs and returns the
 * files that have none left, each with its fault or an empty text. Only Run works on other
 * threads, and it touches no member.
 */
#include "engine/resources/making.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "engine/log.h"
#include "engine/resources/resources.h"

namespace fs = std::filesystem;

namespace {

constexpr int kHands = 4;  // tools at work at the same time

// Printed without indentation, so that a node's text is found unchanged in the text of the whole
// sheet, where SplitPictures looks for it.
std::string Raw(const pugi::xml_node& node) {
  std::ostringstream text;
  node.print(text, "", pugi::format_raw);
  return std::move(text).str();
}

// A sheet marks its pictures, see tools/draw_picture; any other file is one picture.
bool SplitPictures(const std::string& file, std::map<std::string, std::string>& parts) {
  pugi::xml_document sheet;
  if (!sheet.load_file(file.c_str())) return false;
  std::string rest = Raw(sheet), all = rest;
  for (const auto& found : sheet.select_nodes("//*[@class='picture']")) {
    std::string name = found.node().attribute("id").value(), own = Raw(found.node());
    if (size_t at = rest.find(own); at != rest.npos) rest.erase(at, own.size());
    // Others may be drawn with this one in them.
    if (all.find("#" + name + "\"") != all.npos || all.find("#" + name + ")") != all.npos)
      rest += own;
    parts[name] = std::move(own);
  }
  parts[""] = std::move(rest);
  return true;
}

constexpr const char* kInstruments = "sounds/instruments.json";  // any sound may play them

Json ReadJson(const std::string& file) {
  constexpr bool kThrows = false, kComments = true;
  std::string text;
  Resources::ReadFile(file, text);
  // What can't be parsed gives a discarded value instead of an exception, and is_object() is false
  // for that.
  return Json::parse(text, nullptr, kThrows, kComments);
}

// What these layers say, and all that they play.
void Gather(const Json& layers, const std::vector<Json>& played, std::set<std::string>& known,
            std::string& text) {
  text += layers.dump();
  for (const Json& layer : layers) {
    auto make = layer.is_object() ? layer.find("make") : layer.end();
    // Each thing to play is followed once, so parts that play each other don't go round forever.
    if (make == layer.end() || !known.insert(make->dump()).second) continue;
    for (const Json& parts : played)
      if (make->is_string() && parts.is_object() && parts.contains(*make))
        Gather(parts[make->get<std::string>()], played, known, text);
  }
}

bool SplitSounds(const std::string& file, std::map<std::string, std::string>& parts) {
  Json family = ReadJson(file), band = ReadJson(fs::path(file).parent_path() / "instruments.json");
  if (!family.is_object()) return false;
  // Without "sounds" the whole file is one part, under the empty name.
  if (!family.contains("sounds")) return parts[""] = family.dump(), true;
  std::vector<Json> played = {family.value("parts", Json()),
                              band.is_object() ? band.value("parts", Json()) : Json()};
  for (const auto& [name, sound] : family["sounds"].items()) {
    std::set<std::string> known;
    // A sound's text also takes in the parts that its layers play, so a change to such a part
    // makes again only the sounds that use it.
    parts[name] = sound.dump();
    if (sound.is_object() && sound.contains("layers"))
      Gather(sound["layers"], played, known, parts[name]);
  }
  // Sounds have no common rest as pictures do, so this stays empty and a change to one leaves the
  // others alone.
  parts[""];
  return true;
}

std::string Quoted(std::string word) {
  // For the shell, it's becomes 'it'\''s'. The step of 4 passes over what was just put in, whose
  // quotes would otherwise be found again.
  for (size_t at = 0; (at = word.find('\'', at)) != word.npos; at += 4)
    word.replace(at, 1, "'\\''");
  return "'" + word + "'";
}

// What the tool says is wrong; what it only notes goes to the log.
std::string Run(const std::string& command) {
  // Reads until the tool closes its output, so it takes as long as the tool does and needs a
  // thread of its own. An empty result means that all went well.
  FILE* tool = popen((command + " 2>&1").c_str(), "r");
  if (!tool) return "can't be made: " + command;
  std::string said;
  char part[512];
  while (size_t size = fread(part, 1, sizeof part, tool)) said.append(part, size);
  while (said.ends_with('\n')) said.pop_back();
  for (std::string_view mark : {"error: ", "note: "})  // ours have it already
    if (said.starts_with(mark)) said.erase(0, mark.size());
  if (pclose(tool) != 0) return said.empty() ? "can't be made: " + command : said;
  if (!said.empty()) Log::Note(said);
  return "";
}

}  // namespace

struct Making::Kind {
  const char *folder, *ending;
  bool (*split)(const std::string& file, Parts& parts);  // false: it is broken
};

const Making::Kind* Making::KindOf(const std::string& file) {
  static constexpr Kind kKinds[] = {{"art/", ".svg", SplitPictures},
                                    {"sounds/", ".json", SplitSounds}};
  for (const Kind& kind : kKinds)
    if (file.starts_with(kind.folder) && file.ends_with(kind.ending)) return &kind;
  return nullptr;
}

Making::Making(std::string texts, std::string made)
    : texts_(std::move(texts)), made_(std::move(made)) {
  std::error_code missing;
  // A folder that isn't there is passed over.
  for (const char* folder : {"art", "sounds"})
    for (const auto& entry : fs::recursive_directory_iterator(texts_ + "/" + folder, missing)) {
      std::string file = entry.path().string().substr(texts_.size() + 1);
      const Kind* kind = KindOf(file);
      if (!kind) continue;
      Parts parts;
      kind->split(entry.path(), parts);
      // Stale parts are taken out, so that Begin finds them new and queues them. The common rest
      // stays when there are others: nothing is made of it, but without it Begin would take every
      // part for changed.
      for (auto part = parts.begin(); part != parts.end();)
        part = (part->first.empty() && parts.size() > 1) || !Stale(file, part->first)
                   ? std::next(part)
                   : parts.erase(part);
      known_[file] = std::move(parts);
      Begin(file);
    }
}

// The files that were made of a part: a sound may have several takes, "wood_0", "wood_1"...
std::vector<std::string> Making::Made(const std::string& file, const std::string& name) const {
  // The drawing art/crate.svg becomes art/crate.png if it is one picture, otherwise its parts lie
  // in the folder art/crate. There "wood_12" is a take of "wood", "wood_b" is not.
  fs::path folder = fs::path(made_ + "/" + file).replace_extension();
  if (name.empty()) return {folder.string() + ".png"};
  std::vector<std::string> all;
  std::error_code missing;
  for (const auto& entry : fs::directory_iterator(folder, missing)) {
    std::string stem = entry.path().stem();
    bool take = stem.starts_with(name + "_") &&
                stem.find_first_not_of("0123456789", name.size() + 1) == stem.npos;
    if (stem == name || take) all.push_back(entry.path());
  }
  return all;
}

bool Making::Stale(const std::string& file, const std::string& name) const {
  std::vector<std::string> made = Made(file, name);
  std::error_code missing;
  auto written = fs::last_write_time(texts_ + "/" + file, missing);
  return made.empty() || std::any_of(made.begin(), made.end(), [&](const std::string& one) {
           // One made file older than the text is enough. A missing one gets the earliest time
           // there is, so it counts as older too.
           return fs::last_write_time(one, missing) < written;
         });
}

void Making::Add(const std::string& file, const std::string& name) {
  // A running job doesn't count, since it may have read an older text; the part is then queued
  // once more.
  bool waits = std::any_of(jobs_.begin(), jobs_.end(), [&](const Job& job) {
    return job.file == file && job.name == name && !job.running.valid();
  });
  if (!waits) jobs_.push_front({file, name, {}});  // somebody waits for the latest
}

void Making::Begin(const std::string& file) {
  const Kind* kind = KindOf(file);
  if (!kind || !fs::exists(texts_ + "/" + file)) return;
  Parts parts;
  // A broken file goes to the tool whole, without a name, so that the tool says what is wrong with
  // it.
  if (!kind->split(texts_ + "/" + file, parts)) return Add(file, "");
  Parts& known = known_[file];
  // A change in the common rest can show in any part, so all are made again.
  bool all = known[""] != parts[""];
  done_[file];  // it is sound until a tool says something else
  for (const auto& [name, own] : parts) {
    if (name.empty() && parts.size() > 1) continue;
    auto before = known.find(name);
    if (all || before == known.end() || before->second != own) {
      Add(file, name.empty() ? fs::path(file).stem().string() : name);
      continue;
    }
    // Saving the file made it newer than everything made of it, also of parts that didn't change,
    // and Stale goes by time.
    std::error_code missing;  // so that the next build leaves it alone
    for (const std::string& made : Made(file, name))
      fs::last_write_time(made, fs::file_time_type::clock::now(), missing);
  }
  known = std::move(parts);
  if (file != kInstruments) return;
  // The other sound files are split again, and only those sounds whose gathered text now differs
  // are queued.
  for (const auto& [other, sounds] : known_)
    if (other != file && other.starts_with("sounds/")) Begin(other);
}

std::string Making::Command(const Job& job) const {
  bool picture = job.file.starts_with("art/");
  // The tools lie beside the running program. For the part "lamp" of art/crate.svg the words are
  // the tool, the text, art/crate.png below made_ and lamp; an empty name is left out.
  fs::path tool = fs::read_symlink("/proc/self/exe")
                      .replace_filename(picture ? "draw_picture" : "render_sound");
  fs::path made = fs::path(made_ + "/" + job.file).replace_extension(picture ? ".png" : ".wav");
  std::string command = Quoted(tool);
  for (const std::string& word : {texts_ + "/" + job.file, made.string(), job.name})
    if (!word.empty()) command += " " + Quoted(word);
  return command;
}

std::map<std::string, std::string> Making::Advance() {
  using namespace std::chrono_literals;
  std::erase_if(jobs_, [this](Job& job) {
    // Waiting for 0 seconds only asks whether the tool is done, so the frame isn't held up.
    if (!job.running.valid() || job.running.wait_for(0s) != std::future_status::ready) return false;
    std::string fault = job.running.get();
    Parts& known = known_[job.file];
    // The job of a file with a single part bears the file's name, while known has that part under
    // the empty one. Without its entry the part looks new to the next Begin.
    if (!fault.empty() && !job.name.empty())  // it is tried again with the next change
      known.erase(known.contains(job.name) ? job.name : "");
    // Any fault is greater than the empty text, so a part that went well can't hide another's
    // fault. Of several faults one is kept.
    done_[job.file] = std::max(done_[job.file], fault);
    return true;
  });
  // Two tools must not write the same file at once, so a newer job for a part waits until the
  // running one is done.
  auto at_work = [this](const Job& job) {
    return std::any_of(jobs_.begin(), jobs_.end(), [&](const Job& other) {
      return other.running.valid() && other.file == job.file && other.name == job.name;
    });
  };
  auto busy =
      std::count_if(jobs_.begin(), jobs_.end(), [](const Job& job) { return job.running.valid(); });
  for (Job& job : jobs_) {
    if (busy == kHands) break;
    if (job.running.valid() || at_work(job)) continue;
    // A future from std::async waits in its destructor, so a job that is dropped while its tool
    // runs would block until the tool ends.
    job.running = std::async(std::launch::async, Run, Command(job));
    ++busy;
  }
  std::map<std::string, std::string> done;
  for (auto file = done_.begin(); file != done_.end();) {
    bool goes_on = std::any_of(jobs_.begin(), jobs_.end(),
                               [&](const Job& job) { return job.file == file->first; });
    if (goes_on) ++file;
    else done.insert(done_.extract(file++));
  }
  return done;
}
