#include "engine/resources/preparation.h"

#include <chrono>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/graphics/picture.h"
#include "engine/graphics/sprite.h"
#include "engine/resources/template.h"

namespace {

constexpr std::chrono::milliseconds kShare(5);  // of each frame

using Names = std::set<std::string, std::less<>>;

// Follows the names in a file to further files. It need not know which fields name a picture or a
// template: whatever text is the path of one is taken for it.
class Search {
 public:
  explicit Search(Names drawn) : drawn_(std::move(drawn)) {}
  std::vector<std::shared_ptr<Picture>> pictures;
  std::vector<std::string> templates;  // those that others build on come first

  void Follow(const std::string& folder, const std::string& path) {
    if (folder == Sprite::kFolder) return Draw(path);
    std::string text, row;
    if (!Resources::ReadFile(Resources::FilePath(folder, path, ".json"), text)) {
      size_t slash = path.rfind('/');  // it may be a row of a table
      if (slash == path.npos) return;
      row = path.substr(slash + 1);
      if (!Resources::ReadFile(Resources::FilePath(folder, path.substr(0, slash), ".json"), text))
        return;
    }
    // What is wrong in it the load itself will tell.
    constexpr bool kThrows = false, kComments = true;
    Json file = Json::parse(text, nullptr, kThrows, kComments);
    bool is_table = file.is_object() && file.contains("rows");
    if (is_table == row.empty()) return;
    if (is_table) {
      Json rows = std::move(file["rows"]);
      file.erase("rows");
      if (!rows.is_object() || !rows.contains(row)) return;
      Look(rows[row]);
    }
    Look(file);
    if (folder == Template::kFolder) templates.push_back(path);
  }

 private:
  void Look(const Json& value, int depth = 0) {
    if (depth > kDeepestFile) return;
    if (value.is_string()) return Name(value.get_ref<const std::string&>());
    if (value.is_array())
      for (const Json& item : value) Look(item, depth + 1);
    if (value.is_object())
      for (const auto& [key, member] : value.items())
        if (key != "name" && key != "tag" && key != "layer") Look(member, depth + 1);
  }
  void Name(const std::string& name) {
    if (!seen_.insert(name).second) return;
    if (name.ends_with('/')) return Folder(name);
    Draw(name);
    Follow(Template::kFolder, name);
    Follow("animations", name);
  }
  // A folder's name stands for the series of templates that is in it.
  void Folder(const std::string& name) {
    for (const std::filesystem::path root : Resources::Roots()) {
      std::error_code missing;
      for (const auto& file :
           std::filesystem::directory_iterator(root / Template::kFolder / name, missing))
        Name(name + file.path().stem().string());
    }
  }
  void Draw(const std::string& path) {
    if (drawn_.contains(path) || Resources::FilePath(Sprite::kFolder, path, ".png").empty()) return;
    if (auto picture = Picture::Prepare(path)) pictures.push_back(std::move(picture));
  }

  Names drawn_, seen_;
};

}  // namespace

struct Preparation::Found {
  std::vector<std::shared_ptr<Picture>> pictures;
  std::vector<std::string> templates;
  std::vector<Loaded<Template>> tried;
};

Preparation::Preparation() = default;
Preparation::Preparation(Preparation&&) noexcept = default;
Preparation& Preparation::operator=(Preparation&&) noexcept = default;
Preparation::~Preparation() = default;

Preparation::Preparation(const std::string& folder, const std::string& path) {
  auto read = [folder, path, drawn = Resources::LoadedPaths(typeid(Sprite))] {
    static std::mutex one_at_a_time;  // the frames need the other processors
    std::lock_guard lock(one_at_a_time);
    Search search(drawn);
    search.Follow(folder, path);
    return std::make_shared<Found>(
        Found{std::move(search.pictures), std::move(search.templates), {}});
  };
  coming_ = std::async(std::launch::async, read);
}

bool Preparation::Advance() {
  using Clock = std::chrono::steady_clock;
  using namespace std::chrono_literals;
  if (coming_.valid()) {
    if (!patient_ && coming_.wait_for(0s) != std::future_status::ready) return false;
    found_ = coming_.get();
  }
  if (patient_ || !found_ || found_->tried.size() == found_->templates.size()) return true;
  for (auto end = Clock::now() + kShare;
       Clock::now() < end && found_->tried.size() < found_->templates.size();)
    found_->tried.push_back(
        Resources::Load<Template>(found_->templates[found_->tried.size()], true));
  return false;  // the load has a frame of its own
}
