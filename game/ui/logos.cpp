// What is seen before the first page and after the last: the maker's name, the game's own, and the
// fade back to the menu.
#include <cmath>

#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/time/time.h"
#include "engine/ui/gui.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/foundation/switches.h"
#include "game/input/my_input.h"
#include "game/play/game_flow.h"
#include "game/play/stage.h"
#include "game/sound/audio_mixer.h"
#include "game/ui/menu_pages.h"
#include "game/ui/menu_paper.h"

namespace {

constexpr float kBefore = 1;  // seconds, as all these
constexpr float kBetween = 0.1f;
constexpr std::array kSeconds{3.0f, 10.5f};  // that a logo stays when nobody is there,
constexpr float kSkipped = 0.5f;             // and in a build for testers
constexpr float kUntilMenuReturns = 3.5f;
constexpr float kPointerStays = 3;  // while nobody moves it

constexpr float kBreath = 2.4f;  // radians a second, of what asks for a key
constexpr float kInSoil = 660;   // where that stands

}  // namespace

// The first one always lasts its time. The title waits for the player; on a touch screen he plays
// on with the same touch.
Routine GameFlow::DrawLogosFor() {
  co_await Seconds(kBefore);
  for (int i = 0; i < std::ssize(mLogos); ++i) {
    nothing_shown_ = false;
    bool skips = DeveloperCfg::ShouldSkipLogos() && !DeveloperCfg::IsMobile();
    double end = Time::real_now() + (skips ? kSkipped : kSeconds[i]);
    bool waits = i > 0 && (DeveloperCfg::IsMobile() || !DeveloperCfg::mPlayerbuild);
    while (waits || Time::real_now() < end || !chineseHealthNoticeOver) {
      if (i > 0 && chineseHealthNoticeOver && Input::any_held()) break;
      co_await EndOfFrame();
    }
    nothing_shown_ = true;
    if (i == 0) {
      Switch(mLogos[i], false);
      PlayMenuAudio();
    }
    co_await Seconds(kBetween);
    logos_shown_ = i + 1;
  }
  while (!mMenuIsInitialized) co_await EndOfFrame();
  ShowLoading(false);
  drawMenuPoints = true;
  if (DeveloperCfg::IsMobile()) {
    SwitchMenuActions();
    co_return;
  }
  Switch(mLogos[1], false);  // the menu hangs from a name of its own
  if (!SaveGameWrapper::getInstance().HasKey("gamma")) {
    first_startup_ = true;
    CheckToResetStats();
    tmpGamma = gamma;
    subMenuType = SubMenuType::BRIGHTNESS;
  }
}

void GameFlow::DrawLogos() {
  Ref<Object>& logo = mLogos[logos_shown_];
  if (!nothing_shown_ && logo && !logo->active_self()) logo->SetActive(true);
  if (nothing_shown_ || logos_shown_ == 0 || !Gui::painting()) return;
  float breath = std::sin(static_cast<float>(Time::real_now()) * kBreath);
  Gui::SetColor({1, 1, 1, 0.7f + 0.3f * breath});
  paper::Begin();
  paper::Word(LanguageManager::TRANS(DeveloperCfg::IsMobile() ? "title.touch" : "title.key"),
              {0, kInSoil}, 34, paper::Ink::White);
}

void GameFlow::DrawGui() {
  bool finger = DeveloperCfg::IsMobile();  // a mouse is one there, and has to be seen
  if (DeveloperCfg::ShouldHideMouseCursor() && !finger)
    Screen::ShowPointer(Stage::covered && MyInput::MouseRests() < kPointerStays);
  Gui::SetDepth(-1);
  if (!BothLogosDrawnAtStart()) return DrawLogos();
  if (!mMenuIsInitialized) return;
  if (paled_ > 0) PaleIntoPage();
  else if (menuActive) DrawMenu();
  else if (restartmenu) FadeToRestartMenu();
}

// The sheet has gone at once; the game's name pales with the picture.
void GameFlow::PaleIntoPage() const {
  paper::Begin();
  if (!DeveloperCfg::IsMobile()) HangTitle();
  Gui::SetColor({page.r, page.g, page.b, paled_});
  Gui::Picture({0, 0, static_cast<float>(Screen::width()), static_cast<float>(Screen::height())},
               Load<Sprite>("sky/paper"));
}

void GameFlow::FadeToRestartMenu() {
  bool dark = guiColor.a == 1;
  guiColor.a = Clamp01(guiColor.a + menuFadeSpeed * Time::delta() / 2);
  Gui::SetColor(guiColor);
  Gui::Picture({0, 0, static_cast<float>(Screen::width()), static_cast<float>(Screen::height())},
               Load<Sprite>("ui/pulp"));
  if (dark || guiColor.a < 1) return;
  gameStarted = drawMenuPoints = false;
  CallIn(kUntilMenuReturns, &GameFlow::ShowLogo);
}

void GameFlow::ContrastSpritesActive(bool condition) {
  Switch(contrastSprites, contrastSpritesActive = condition);
}

void GameFlow::ShowLogo() {
  AudioMixer::Play(audioSources[kMenuMusic], AudioMixer::staticMenuAudio, "menu", {.loop = true});
  restartmenu = false;
  drawMenuPoints = true;
  ActivateMenu(true);
}
