/*
 * Brings changed files into the running game. Look drives it once a frame: Show reopens what was
 * loaded from a changed file and notes in changed_ what scenes are made of, and the results of the
 * tools come from making_. Once the files have been quiet for a moment and no scene is loading,
 * BuildAnew checks what was noted and loads the scene again. Faults from these steps go to Tell,
 * which keeps them in faults_ by file and makes the page from that.
 */
#include "engine/resources/editing.h"

#include <algorithm>
#include <filesystem>

#include "engine/graphics/painter.h"
#include "engine/graphics/picture.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/sprite.h"
#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/object/play.h"
#include "engine/resources/content_check.h"
#include "engine/resources/project.h"
#include "engine/resources/resources.h"
#include "engine/resources/scenes.h"
#include "engine/time/time.h"
#include "engine/ui/gui.h"

namespace fs = std::filesystem;

namespace {

constexpr double kQuiet = 0.05;  // seconds: many files may be written together

// What is wrong in the content, over the picture.
class FaultsPage : public Component {
 public:
  std::string text;

  void DrawGui() override {
    constexpr int kOnTop = -1000;
    constexpr float kLines = 36;  // would fill the screen
    // The text grows with the screen: a height of 720 gives a size of 20, and a width of 1280 then
    // leaves 1240 for the lines.
    float height = static_cast<float>(Screen::height()), size = height / kLines;
    float width = static_cast<float>(Screen::width()), room = width - 2 * size;
    TextStyle style{.size = size, .color = {1, 0.8f, 0.75f, 1}, .wrap = true};
    float lines = Measure(text, style, room).y;
    Painter::SetPose(Pose());
    Painter::SetTint(Color());
    if (Gui::painting())
      Painter::Fill({0, height - lines - 2 * size, width, lines + 2 * size}, {0, 0, 0, 0.8f});
    Gui::SetDepth(kOnTop);
    Gui::Label({size, size, room, lines}, text, style);
  }

 private:
  BOOST_DESCRIBE_CLASS(FaultsPage, (Component), (text), (), ())
};
COMPONENTS(FaultsPage);

// What is reported on the way.
template <class F>
std::vector<std::string> FaultsOf(F act) {
  Log::Aside aside;
  act();
  return std::move(aside.errors);
}

bool IsThere(const std::string& file) { return fs::exists(Resources::root() + "/" + file); }

// Whether scenes are made of it; what has no ending may have been a folder.
bool IsBuiltIn(const std::string& folder, const std::string& file) {
  std::string ending = fs::path(file).extension();
  return (folder == "scenes" || folder == "templates" || folder == "animations") &&
         (ending == ".json" || ending.empty());
}

// Editors keep files of their own beside what they write.
bool IsOfEditor(const std::string& file) {
  // The empty name is asked for first, since back() needs a character.
  std::string name = fs::path(file).filename();
  return name.empty() || name[0] == '.' || name[0] == '#' || name.back() == '~';
}

}  // namespace

// Texts are read from the first root and made files lie in the last, so there must be a root. The
// options are kept by reference and have to outlive this.
Editing::Editing(const Options& options)
    : options_(options),
      watch_(Resources::Roots()),
      making_(Resources::Roots().front(), Resources::Roots().back()) {}

Editing::~Editing() {
  if (page_) Destroy(page_);
}

void Editing::Look() {
  for (const std::string& file : watch_.Changed())
    if (!IsOfEditor(file)) Show(file);
  for (const auto& [file, fault] : making_.Advance())
    Tell(file, fault.empty() ? std::vector<std::string>() : std::vector{fault});
  // waits_ starts out true and quiet_at_ at 0, so the scene is also built at the first Look that
  // finds none loading.
  if (waits_ && Time::real_now() >= quiet_at_ && !Scenes::loading()) BuildAnew();
}

void Editing::Show(const std::string& file) {
  // "templates/town/lamp.json" gives the folder "templates" and the path "town/lamp.json". It is
  // reopened under that path and as "town/lamp", without its ending.
  std::string folder = file.substr(0, file.find('/')),
              path = fs::path(file).lexically_relative(folder);
  making_.Begin(file);
  std::vector<std::string> faults = FaultsOf([&] {
    if (file == "art/sprites.json")
      for (const std::string& one : Picture::RenewSettings(Resources::LoadedPaths(typeid(Sprite))))
        Resources::Reopen(folder, one);
    Resources::Reopen(folder, path);
    Resources::Reopen(folder, fs::path(path).replace_extension().string());
  });
  // What a tool makes is told in Look, when the tool is done. An empty list from here would wipe
  // out its fault too early.
  if (!Making::Makes(file)) Tell(file, faults);
  bool built_in = folder == "text"
                      ? IsThere(file) && !(options_.show_text && options_.show_text(path))
                      : IsBuiltIn(folder, file);
  if (built_in) changed_.insert(file);
  // What was refused may have lacked just this.
  if (!built_in && faults_.empty()) return;
  waits_ = true;
  // Each change moves the moment on: after changes at 10.00 and 10.03 nothing is built before
  // 10.08.
  quiet_at_ = Time::real_now() + kQuiet;
}

// True if at least one file has no fault, or if there is none to check. A file that is gone has
// none, so Tell drops what was held against it.
bool Editing::Sound(const std::set<std::string>& files) {
  bool any = files.empty();
  for (const std::string& file : files) {
    std::vector<std::string> faults = FaultsOf([&file] {
      if (IsThere(file)) CheckFile(file);
    });
    any |= faults.empty();
    Tell(file, faults);
  }
  return any;
}

void Editing::BuildAnew() {
  // Cleared first, so that a build that fails isn't tried again each frame but waits for the next
  // change.
  waits_ = false;
  std::string scene = Scenes::name().empty() ? options_.scene : Scenes::name();
  if (scene.empty() && !Project::Get().scenes.empty()) scene = Project::Get().scenes[0];
  Resources::Renew({"templates", "animations"}, [&] {
    Telling telling;
    // Files that were refused are checked again, as another file may have mended them. They are
    // gathered before Sound runs, because Tell takes entries out of faults_.
    for (const auto& [file, faults] : faults_)
      if (IsBuiltIn(file.substr(0, file.find('/')), file)) changed_.insert(file);
    if (!Sound(std::exchange(changed_, {}))) return false;
    // Asked for while the old scene still stands, and called when the new one has started.
    std::function<void()> back = options_.stay ? options_.stay() : nullptr;
    SceneLoad again = Scenes::Load(scene);
    // The scene's own faults stand under the empty name, and a load without any clears them.
    Tell("", FaultsOf(Scenes::FinishLoads));
    if (again.failed()) return false;
    Play::StartPending();
    if (back) back();
    return true;
  });
}

// Each fault is said once in the log, and stands in the picture for as long as it holds.
void Editing::Tell(const std::string& file, const std::vector<std::string>& faults) {
  std::vector<std::string> before = std::exchange(faults_[file], faults);
  // Only files with faults stay in the map, so an empty map means that there is nothing to show.
  if (faults.empty()) faults_.erase(file);
  if (before == faults) return;
  // If a file had faults a and b and now has b and c, only c is logged, while the page shows b and
  // c.
  for (const std::string& fault : faults)
    if (std::find(before.begin(), before.end(), fault) == before.end()) Log::Error(fault);
  if (page_) Destroy(page_);
  page_ = nullptr;
  if (faults_.empty()) return;
  page_ = MakeObject("faults");
  page_->KeepAcrossScenes();
  std::string& text = page_->Add<FaultsPage>().text;
  for (const auto& [of, lines] : faults_)
    for (const std::string& line : lines) text += line + "\n";
}
