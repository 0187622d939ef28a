#include "engine/animation/animator.h"
#include "engine/sound/audio_source.h"
#include "engine/storage/preferences.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "game/foundation/language_manager.h"
#include "game/platform/platform_services.h"
#include "game/ui/screenshot.h"

namespace {

// The user's own folder goes by the short name that he knows.
std::string Short(std::string folder) {
  while (folder.ends_with('/')) folder.pop_back();
  const char* home = std::getenv("HOME");
  if (home && *home && folder.starts_with(std::string(home) + "/"))
    folder.replace(0, std::string_view(home).size(), "~");
  return folder;
}

// Hangs beside what is worth a picture. Where no publisher is there to share it, it is the
// player's own, and here he reads where it lies. Nothing on its canvas is in the picture.
class ShareSlip : public Component {
 public:
  Ref<Text> says;

  void Enabled() override {
    says->text = LanguageManager::TRANS(shared() ? "menu.picture.share" : "menu.picture.save");
    ScreenshotNow::OnTaken.Add(this, &ShareSlip::TellWhere);
  }
  void Disabled() override {
    ScreenshotNow::OnTaken.Remove(this, &ShareSlip::TellWhere);
    Show(true);
  }
  void Leave() { object().Get<Animator>()->SetTrigger("goes"); }  // with its sheet
  void Frame() override { Show(!ScreenshotNow::taking); }

 private:
  void Show(bool shown) { object().GetAbove<Canvas>()->alpha = shown ? 1 : 0; }
  static bool shared() { return PlatformServices::anybody_there(); }
  void TellWhere() {
    object().Get<AudioSource>()->Play();
    if (shared()) return;
    says->text = LanguageManager::TRANS("menu.picture.saved") + "\n" + Short(Preferences::folder());
  }

  BOOST_DESCRIBE_CLASS(ShareSlip, (Component), (says, Leave), (), ())
};

COMPONENTS(ShareSlip);

}  // namespace
