#include "engine/storage/preferences.h"

#include <SDL2/SDL.h>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <future>

#include "engine/log.h"
#include "engine/resources/resources.h"
#include "engine/storage/values.h"
#include "engine/time/time.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* kFile = "/preferences.txt";
constexpr const char* kBefore = "/preferences.before.txt";  // what the last flush replaced
constexpr const char* kNext = "/preferences.next.txt";      // being written
constexpr double kWaits = 3;  // seconds at most, until a change is written that nobody asks for

Values values;
std::string where;      // empty: nothing is kept
bool homeless = false;  // though it should be
bool changed = false;
bool asked = false;        // to write as the frame ends
bool others = false;       // the folder belongs to another game
int held = -1;             // the folder itself: the system lets go of it however this process ends
std::future<int> writing;  // a disk takes longer than a frame
double next = 0;           // real time
int refused = 0;           // why, as it was told last
std::string theirs;        // what the other game had written when this one began

// Where folders can't be held, as on some drives of a network, there is no telling who has it.
void Hold() {
  if (held >= 0) close(held);
  held = open(where.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  others = held >= 0 && flock(held, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

// Once the other game has ended, this one goes on in its place, unless that one has won something
// meanwhile.
void Inherit() {
  Hold();
  std::string left;
  if (!others) Resources::ReadFile(where + kFile, left);
  if (others || left == theirs) return;
  close(std::exchange(held, -1));
  others = true;
}

template <class T>
T Get(std::string_view key, T otherwise) {
  auto found = values.find(key);
  const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

template <class T>
void Set(std::string_view key, T value) {
  auto found = values.find(key);
  if (found == values.end()) found = values.emplace(key, std::string()).first;
  else if (const T* old = std::get_if<T>(&found->second); old && *old == value) return;
  found->second = std::move(value);
  changed = true;
}

// Reads one of the files; a damaged one is set aside, so that nothing ever overwrites it.
bool ReadFile(const std::string& file, Values& read) {
  std::string text;
  if (!Resources::ReadFile(file, text)) return false;
  int bad = ReadValues(text, read);
  if (!bad) return true;
  if (others) return false;  // who has the folder takes care of it
  std::string aside;
  for (int i = 1; aside.empty() || fs::exists(aside); ++i) aside = Log::Join(file, ".damaged", i);
  std::error_code ignored;
  fs::rename(file, aside, ignored);
  Log::Error(file, ": line ", bad, " can't be read; the file was set aside as ", aside);
  return false;
}

bool WriteAndSync(const std::string& file, std::string_view text) {
  int out = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (out < 0) return false;
  while (!text.empty()) {
    ssize_t written = write(out, text.data(), text.size());
    if (written < 0 && errno != EINTR) break;
    text.remove_prefix(std::max<ssize_t>(written, 0));
  }
  bool synced = text.empty() && fsync(out) == 0;
  return close(out) == 0 && synced;
}

bool SyncFolder(const std::string& folder) {
  int directory = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  bool synced = directory >= 0 && fsync(directory) == 0;
  if (directory >= 0) close(directory);
  return synced;
}

// Gives the system's number for what went wrong, or 0. The order matters: whenever this ends early,
// one sound file is left under a name that Open looks for.
int Write(const std::string& folder, const std::string& text) {
  bool kept =
      WriteAndSync(folder + kNext, text) &&
      (std::rename((folder + kFile).c_str(), (folder + kBefore).c_str()) == 0 || errno == ENOENT) &&
      std::rename((folder + kNext).c_str(), (folder + kFile).c_str()) == 0 && SyncFolder(folder);
  return kept ? 0 : errno;
}

bool IsToWrite() {
  next = Time::real_now() + kWaits;
  asked = false;
  if (!changed || where.empty()) return false;
  std::error_code ignored;
  if (fs::create_directories(where, ignored)) Hold();  // somebody has cleared it away
  if (others) Inherit();
  if (others) return false;
  changed = false;
  return true;
}

// What the disk refuses is tried again, and told once.
bool Heard(int error) {
  if (error && error != refused)
    Log::Error(where, ": the preferences can't be written: ", std::strerror(error));
  refused = error;
  changed |= error != 0;
  return error == 0;
}

}  // namespace

void Preferences::Open(const std::string& folder) {
  if (writing.valid()) writing.get();
  where = folder;
  if (where.empty())
    if (char* own = SDL_GetPrefPath("", "vellix")) {
      where = own;
      SDL_free(own);
    }
  homeless = where.empty();
  values.clear();
  changed = asked = others = false;
  refused = 0;
  if (homeless) return Log::Error("settings and progress can't be kept: ", SDL_GetError());
  std::error_code ignored;
  fs::create_directories(where, ignored);
  Hold();
  theirs.clear();
  if (others) {
    Log::Note(where, " belongs to another game that is open: this one keeps nothing");
    Resources::ReadFile(where + kFile, theirs);
  }
  Values now, before;
  bool sound = ReadFile(where + kFile, now);
  // Between its two renames a flush leaves only the copy before it. Without any copy, what could
  // be read of a damaged file is better than nothing.
  bool older = !sound && ReadFile(where + kBefore, before);
  values = std::move(older ? before : now);
  changed = !sound && !values.empty();
}

bool Preferences::taken() { return others; }
bool Preferences::OpenIfLeftUs() {
  if (!others) return false;
  Hold();
  if (!others) Open(std::string(where));
  return !others;
}

void Preferences::FlushSoon() { asked = true; }
void Preferences::EndFrame() {
  if (writing.valid()) {
    if (writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    Heard(writing.get());
  }
  if ((asked || Time::real_now() >= next) && IsToWrite())
    writing = std::async(std::launch::async, Write, where, WriteValues(values));
}

bool Preferences::Flush() {
  if (writing.valid()) Heard(writing.get());
  if (IsToWrite()) return Heard(Write(where, WriteValues(values)));
  return !homeless && !others;
}

const std::string& Preferences::folder() { return where; }

bool Preferences::Has(std::string_view key) { return values.contains(key); }
int Preferences::GetInt(std::string_view key, int otherwise) { return Get(key, otherwise); }
float Preferences::GetFloat(std::string_view key, float otherwise) {
  float value = Get(key, otherwise);
  return std::isnan(value) ? otherwise : value;  // "nan" can be read, and spoils whatever it meets
}
std::string Preferences::GetText(std::string_view key, std::string otherwise) {
  return Get(key, std::move(otherwise));
}
void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetText(std::string_view key, std::string value) { Set(key, std::move(value)); }

void Preferences::Delete(std::string_view key) {
  auto found = values.find(key);
  if (found == values.end()) return;
  values.erase(found);
  changed = true;
}
void Preferences::DeleteAll(bool (*but)(std::string_view key)) {
  changed |= std::erase_if(values, [but](const auto& one) { return !but || !but(one.first); }) > 0;
}
