// Feeds the readers of files with what nobody would write. Each test does the same rounds on every
// run. A long search begins somewhere else each time, and also plays the scenes that were found
// sound:
//
//   VELLIX_FUZZ_SECONDS=600 build/sanitize/vellix_tests --gtest_filter='Fuzz*'
//
// What brings it down is the last file in the folder that it leaves behind.
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <random>

#include "engine/resources/project.h"
#include "engine/storage/values.h"
#include "tests/playground.h"

namespace {

class FuzzTest : public Playground {
 protected:
  FuzzTest() {
    const char* seconds = std::getenv("VELLIX_FUZZ_SECONDS");
    long_ = seconds != nullptr;
    if (long_) {
      random_.seed(std::random_device()());
      end_ = Clock::now() + std::chrono::seconds(std::atoi(seconds));
    }
    loud_ = std::exchange(stderr, std::fopen("/dev/null", "w"));
  }
  ~FuzzTest() override {
    alarm(0);
    std::fclose(std::exchange(stderr, loud_));
  }

  // Whether to go on, after so many rounds. An input that takes longer than this has hung the
  // program.
  bool Next(int rounds) {
    alarm(10);
    faults.clear();
    return long_ ? ++rounds_, Clock::now() < end_ : rounds_++ < rounds;
  }
  size_t Below(size_t limit) { return random_() % limit; }
  template <class T>
  const T& One(const std::vector<T>& all) {
    return all[Below(all.size())];
  }

  // Cuts, doubles and changes pieces of a text.
  std::string Damage(std::string text) {
    for (size_t i = Below(4) + 1; i > 0 && !text.empty(); --i) {
      size_t at = Below(text.size()), length = Below(std::min<size_t>(text.size() - at, 40)) + 1;
      switch (Below(4)) {
        case 0: text.erase(at, length); break;
        case 1: text.insert(Below(text.size()), text.substr(at, length)); break;
        case 2: text[at] = static_cast<char>(random_()); break;
        case 3: text.resize(at); break;
      }
    }
    return text;
  }

  std::mt19937 random_{1};
  bool long_;
  int rounds_ = 0;

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point end_;
  FILE* loud_;
};

TEST_F(FuzzTest, ValuesOfAnyText) {
  const std::string sound =
      "\"segment\" int 3\n\"volume\" float 0.75\n\"last\\\"words\" text \"cat\\x0adog\"\nend\n";
  std::string text = sound;
  while (Next(50'000)) {
    text = Below(20) ? Damage(text) : sound;
    Values values, again;
    ReadValues(text, values);
    std::string written = WriteValues(values);
    ASSERT_EQ(ReadValues(written, again), 0) << text;
    ASSERT_EQ(WriteValues(again), written) << text;
  }
}

// All JSON files of a folder.
std::vector<Json> FilesOf(const char* folder) {
  std::vector<Json> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    std::string text;
    DataSource source(entry.path());
    if (Resources::ReadFile(entry.path(), text)) files.push_back(ParseJson(text, source));
  }
  return files;
}

// Objects as scenes hold them: those of the game's content, and one with each component.
std::vector<Json> SoundObjects() {
  std::vector<Json> objects = FilesOf("content/templates");
  for (const Json& scene : FilesOf("content/scenes"))
    for (const Json& object : scene["objects"]) objects.push_back(object);
  for (const Type* type : Type::All())
    objects.push_back({{"name", type->name}, {type->name, Json::object()}});
  return objects;
}

class SceneFuzzTest : public FuzzTest {
 protected:
  SceneFuzzTest() {
    // The game's own content, in a folder in which scenes can be written.
    std::filesystem::copy("content", folder_ / "content", std::filesystem::copy_options::recursive);
    std::filesystem::create_directory_symlink(std::filesystem::absolute("build"),
                                              folder_ / "build");
    Resources::SetRoot(folder_ / "content");
    Project::Open();
    for (const Json& object : objects_) Collect(object);
    for (const Json& controller : controllers_) Collect(controller);
  }

  // All values below this one, and the keys that lead to them.
  void Collect(const Json& value) {
    values_.push_back(value);
    if (!value.is_structured()) return;
    for (const auto& [key, member] : value.items()) {
      if (value.is_object()) keys_.push_back(key);
      Collect(member);
    }
  }

  Json Number() { return One<float>({0, 1, -1, 0.001f, -2.5f, 7, 40, -300, 1e-30f}); }
  Json ValueFor(FieldKind kind) {
    switch (kind) {
      case FieldKind::Bool: return Below(2) == 1;
      case FieldKind::Int: return static_cast<int>(Number().get<float>());
      case FieldKind::Float: return Number();
      case FieldKind::Vec2: return {Number(), Number()};
      case FieldKind::Vec3: return {Number(), Number(), Number()};
      case FieldKind::Color: return {Number(), Number(), Number(), Number()};
      case FieldKind::Other: return One(values_);
    }
    return nullptr;
  }
  // Gives a component of the object another value that its field could have.
  void Fill(Json& object) {
    for (auto& [key, part] : object.items()) {
      const Type* type = Type::Named(key);
      if (!type || type->fields.empty() || !part.is_object() || Below(2)) continue;
      const Field& field = type->fields[Below(type->fields.size())];
      part[field.name] = ValueFor(field.kind);
    }
  }

  Json AnyObject() {
    Json object = One(objects_);
    for (size_t i = Below(4); i > 0; --i) Fill(object);
    if (object.contains("Animator") && Below(2)) object["Animator"] = {{"controller", name_}};
    if (Below(4) == 0) Change(object);
    return object.is_object() ? object : Json::object();
  }
  void Write(const char* folder, const Json& file) {
    std::string text = file.dump();
    Give(Log::Join("content/", folder, "/", name_, ".json"), Below(100) ? text : Damage(text));
  }

  // Changes a few places of a tree.
  void Change(Json& tree) {
    std::vector<Json*> places;
    auto walk = [&places](auto& self, Json& value) -> void {
      places.push_back(&value);
      if (value.is_structured())
        for (Json& member : value) self(self, member);
    };
    walk(walk, tree);
    Json& place = *One(places);
    switch (Below(5)) {
      case 0: place = One(values_); break;
      case 1: place = One(kExtremes); break;
      case 2:
        if (place.is_object()) place[One(keys_)] = One(values_);
        else if (place.is_array()) place.push_back(One(values_));
        break;
      case 3:
        if (place.is_structured() && !place.empty())
          place.erase(std::next(place.begin(), Below(place.size())));
        break;
      case 4: place = Json::array({place, place}); break;
    }
  }

  const std::vector<Json> kExtremes = {
      nullptr, true, 0, -1, 1, 0.001, -1e-30, 1e300, "", "..", "a", Json::array(), Json::object()};
  static constexpr const char* kFolders[] = {"animations", "templates", "scenes"};
  const std::vector<Json> objects_ = SoundObjects();
  const std::vector<Json> controllers_ = FilesOf("content/animations");
  std::vector<Json> values_;
  std::vector<std::string> keys_;
  std::string name_;
};

TEST_F(SceneFuzzTest, ScenesTemplatesAndAnimationsOfAnyKind) {
  int sound = 0;
  while (Next(600)) {
    // What is sound stays loaded, so each round has a name of its own.
    for (const char* folder : kFolders)
      std::filesystem::remove(folder_ / "content" / folder / (name_ + ".json"));
    name_ = Log::Join("fuzzed", rounds_);
    if (rounds_ % 10'000 == 0) Resources::UnloadUnused();

    Json controller = One(controllers_);
    for (size_t i = Below(3); i > 0; --i) Change(controller);
    Write(kFolders[0], controller);

    Json base = AnyObject();
    if (Below(8) == 0) {
      base["columns"] = {Log::Join(One(keys_), ".", One(keys_)), One(keys_)};
      base["rows"] = {{"a", {One(values_), One(values_)}}};
    }
    Write(kFolders[1], base);

    Json objects = {AnyObject(), {{"template", base.contains("rows") ? name_ + "/a" : name_}}};
    if (Below(2)) objects[1].update(AnyObject());
    if (Below(2)) Change(objects);
    Write(kFolders[2], {{"objects", objects}});

    sound += Scenes::Check(name_);
    if (long_ && Open(name_)) Frames(3);
  }
  EXPECT_GE(sound, rounds_ / 20) << "too many are refused at the first word";
}

}  // namespace
