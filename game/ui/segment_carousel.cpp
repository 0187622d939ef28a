/*
 * Hangs a print for each segment in a row, with the chosen one large, bright and upright, and
 * brings up the menu that goes with it. Start borrows loaded sprites, begins to load the others
 * and runs ConfigureMenuDelayed, which makes a menu or takes over the one there is. StartSetup
 * fills the row from the menu's progress and can run again, so it is called both when the menu is
 * ready and when the prints are. From then on Frame glides the pictures to the places that
 * ConfigureCutTransforms works out from the menu's choice.
 */
#include "game/ui/segment_carousel.h"

#include <filesystem>

#include "engine/log.h"
#include "engine/random.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/platform/sdk_bridge.h"
#include "game/play/game_flow.h"

COMPONENTS(MenuSegmentCuts);

namespace {

constexpr float kDistance = 4;       // units, between neighbours
constexpr float kRoomForChosen = 6;  // units more to both sides of it
constexpr float kSmall = 0.6f;       // the size of all others
constexpr float kLeastTilt = 8;      // degrees
constexpr float kMostTilt = 10;
constexpr float kGlide = 5;  // shares of the way a second
constexpr Color kShade{0.3f, 0.3f, 0.3f, 1};
constexpr Color kLight{1, 1, 1, 1};
constexpr vec3 kMenuPlace{-100, 100, 0};
constexpr vec3 kRowPlace{-400, 300, 0};  // no level comes as far
constexpr float kCameraSize = 10;        // units, half the height of the picture
// The line that the pictures hang from, above the middle: under the title, or under the HUD's.
constexpr float kTitleLine = 5.5f;
constexpr float kHudLine = 8.5f;
constexpr int kCameraDepth = 100;  // over every level's

// A kept carousel of an earlier visit makes way for the scene's own.
void Replace(Ref<MenuSegmentCuts>& old, MenuSegmentCuts& now) {
  // The row is destroyed apart from the component's object. A carousel that is already the menu's
  // own must not destroy itself.
  if (old && old.get() != &now) {
    if (old->allCuts) Destroy(old->allCuts);
    Destroy(old->object());
  }
  old = now;
}

}  // namespace

void MenuSegmentCuts::Start() {
  menu = GameFlow::Instance();
  // This has to come before ConfigureMenuDelayed, where Replace destroys the earlier carousel.
  if (menu && menu->menuSegmentCuts) cutSprites = menu->menuSegmentCuts->cutSprites;  // all loaded
  // It only grows, so that every segment has an entry, if an empty one, for LoadPrints to fill.
  cutSprites.resize(std::max<size_t>(cutSprites.size(), story::Count()));
  if (allCuts) {
    Run(LoadPrints());
    allCuts->transform().SetPosition(kRowPlace);
    Ref<Object> view = MakeObject("view", allCuts);
    m_SegmentCamera = view->Add<Camera>();
    m_SegmentCamera->clears = false;
    m_SegmentCamera->depth = kCameraDepth;
    m_SegmentCamera->size = kCameraSize;
  }
  if (DeveloperCfg::IsMobile()) {
    object().KeepAcrossScenes();
    if (allCuts) allCuts->KeepAcrossScenes();
  }
  EnableCuts(false);
  Run(ConfigureMenuDelayed());
}

// Prints are called like their segments.
void MenuSegmentCuts::Check(Proof& proof) {
  // With the error code a missing folder gives an empty walk instead of an exception.
  std::error_code none;
  for (const auto& file :
       std::filesystem::directory_iterator(Resources::root() + "/art/prints", none))
    proof.Expect(
        story::Find(file.path().stem().string()).has_value(), "cutSprites",
        Log::Join("the name of a segment, found art/prints/", file.path().filename().string()));
}

Routine MenuSegmentCuts::LoadPrints() {
  std::map<int, Loading<Sprite>> prints;
  for (int i = 0; i < story::Count(); ++i)
    if (!cutSprites[i])
      prints[i] = Resources::LoadLater<Sprite>("prints/" + story::Name(story::At(i)));
  // All loads were asked for above, so waiting for them one after another doesn't make them run
  // one after another.
  for (auto& [i, print] : prints) {
    while (!print.done()) co_await NextFrame();
    cutSprites[i] = print.result();
  }
  // Pictures set up before their print was there show the substitute; this run gives them their
  // own.
  StartSetup();
}

Ref<Object> MenuSegmentCuts::Title() const {
  const LanguageManager& language = LanguageManager::GetInstance();
  bool traditional = language.GetLanguage() == "zh_TW";
  Ref<Object> own = traditional            ? mVellixLogoChineseTrad
                    : language.isChinese() ? mVellixLogoChinese
                                           : nullptr;
  // A Chinese title that is not set falls back to the common one.
  return own ? own : mVellixLogo;
}

Routine MenuSegmentCuts::ConfigureMenuDelayed() {
  // Must be read before the menu is made below, as the later steps still depend on it.
  bool first = !menu;
  if (first) {
    SDKBridge::SetSdkOnCreateDelegate([] {
      // Login waits until SdkInit reports success; otherwise the result is only logged.
      SDKBridge::SdkInit([](bool ready) {
        SDKBridge::QebLog(ready ? " SdkInit:True" : " SdkInit:False");
        if (ready) SDKBridge::Login();
      });
    });
    Ref<Object> made = Instantiate(menuPrefab, kMenuPlace);
    menu = made->Get<GameFlow>();
    // The world can turn the demo on, but can't turn off what the prefab has set.
    menu->isDemoMenu |= worldIsDemo;
    bool notice = healthNotice && LanguageManager::GetInstance().isChinese();
    menu->mLogos = {notice ? healthNotice : mOrsavelLogo, Title()};
  }
  Replace(menu->menuSegmentCuts, *this);
  if (menu->MenuIsGameMenu()) {  // play has begun at a place
    mEveryThingConfigured = true;
    co_return StartSetup();
  }
  menu->menuType = GameFlow::MAIN_MENU;
  if (first) {
    // InitMenu must not run before the saved game is ready; at least one end of frame passes even
    // if it is already.
    do co_await EndOfFrame();
    while (!SaveGameWrapper::getInstance().IsInitialized());
    menu->InitMenu();
  } else {
    menu->ReturnToMainMenu();
  }
  CallIn(1, &MenuSegmentCuts::SceneLoadingIsDone);
  StartSetup();
  mEveryThingConfigured = true;
}

void MenuSegmentCuts::SceneLoadingIsDone() {
  menu->NotifyThatLoadingSceneIsDone();
  menu->drawMenuPoints = menu->BothLogosDrawnAtStart();
}

void MenuSegmentCuts::StartSetup() {
  if (menuFogs && menu) menuFogs->Child(menu->ThemeIsHalloween() ? 1 : 0)->SetActive(true);
  if (!allCuts || !menu) return;
  int chosen = story::Print(menu->Chosen());
  for (int i = 0; i < std::ssize(cutSprites); ++i) {
    // Later runs use the pictures again and add only those that are still lacking.
    if (i >= std::ssize(cuts_)) {
      Ref<Object> cut = MakeObject("cut", allCuts);
      cut->SetLayer(allCuts->layer());
      cuts_.push_back({cut->transform(), cut->Add<SpriteRenderer>()});
    }
    Cut& cut = cuts_[i];
    // A segment that is reached but has no sprite yet counts as not reached here.
    bool reached = i <= menu->segmentsAchieved && cutSprites[i];
    cut.picture->sprite = reached ? cutSprites[i] : notAchievedCutSprite;
    cut.picture->order = i == chosen ? 1 : reached ? 0 : -1;
    // Neighbours lean to opposite sides: even ones by 8 to 10 degrees, odd ones by -8 to -10.
    cut.tilt = (i % 2 ? -1.0f : 1.0f) * Whim::Real(kLeastTilt, kMostTilt);
  }
  // A share of 1 puts everything in place at once, without a glide.
  ConfigureCutTransforms(1);
}

void MenuSegmentCuts::Frame() {
  if (mEveryThingConfigured && allCuts && allCuts->active())
    ConfigureCutTransforms(std::min(1.0f, kGlide * Time::real_delta()));
}

void MenuSegmentCuts::ConfigureCutTransforms(float part) {
  int chosen = story::Print(menu->Chosen());
  for (int i = 0; i < std::ssize(cuts_); ++i) {
    Cut& cut = cuts_[i];
    // A segment that nobody returns to is never chosen: its picture hides behind the one before.
    int place = story::NumberOf(story::WhereToReturn(story::At(i)));
    int side = place < chosen ? -1 : place > chosen;
    bool here = i == chosen;
    // Before m_Offset is taken off, the chosen one hangs at 0, its neighbours at 10 and -10 (4 +
    // 6), the next at 14 and -14.
    vec3 goal = vec3(static_cast<float>(place - chosen) * kDistance +
                         static_cast<float>(side) * kRoomForChosen,
                     menu->MenuIsMainMenu() ? kTitleLine : kHudLine, 0) -
                m_Offset;
    cut.picture->color = here ? kLight : kShade;
    // The former choice drops from 1 to 0, a segment not yet reached keeps its -1, and one that
    // shares another's place goes below both.
    cut.picture->order = here ? 1 : i != place ? -2 : std::min(cut.picture->order, 0);
    Transform& at = *cut.transform;
    at.SetLocalPosition(glm::mix(at.local_position(), goal, part));
    at.SetLocalScale(glm::mix(at.local_scale(), vec3(vec2(here ? 1 : kSmall), 1), part));
    cut.angle = Lerp(cut.angle, here ? 0 : cut.tilt, part);
    at.SetLocalAngle(cut.angle);
  }
}

void MenuSegmentCuts::EnableCuts(bool show) {
  if (allCuts) allCuts->SetActive(show);
}
