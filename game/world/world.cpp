/*
 * Lines up a chapter's segments, chooses the one to begin with, and then steers restart, play and
 * music from frame to frame. Create shares the layers, places the segments and leaves the chosen
 * number in Menu::startSegment; Start configures that segment. From then on Frame goes by the
 * alpha of `guiColor`, the darkness of the night. Destroyed renews what is kept per hero and per
 * chapter.
 */
#include "game/world/world.h"

#include "engine/graphics/camera.h"
#include "engine/graphics/light.h"
#include "engine/graphics/sprite.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/environment/level_boundaries.h"
#include "game/environment/sun_light.h"
#include "game/flow/menu.h"
#include "game/foundation/developer_cfg.h"
#include "game/sound/ambient_trigger.h"
#include "game/sound/audio.h"
#include "game/world/world_triggers.h"

COMPONENTS(World);

namespace {
constexpr float kMenuReturns = 0.5f;  // how dark the night may be
constexpr float kFast = 30, kSlow = 0.1f;
constexpr float kSpread = 180;
constexpr int kMiniGameSegment = 1;
constexpr int kRainMusic = 1;  // the second half of the first chapter's opening
constexpr float kRainMusicBefore = 5, kRainMusicFade = 3;  // seconds
}  // namespace

Ref<World> World::Instance() {
  Ref<Object> world = FindTagged("world");
  return world ? world->Get<World>() : nullptr;
}

Ref<LevelBoundaries> World::Boundaries() {
  Ref<Object> world = FindTagged("world");
  Ref<Object> boundaries = world ? world->Child("level boundaries") : nullptr;
  return boundaries ? boundaries->Get<LevelBoundaries>() : nullptr;
}

Loaded<Template> World::LetterPrefab(const std::string& letter) {
  return Load<Template>("letters/" + letter);
}

// ---- the chapter begins

void World::Create() {
  staticGroundLayer = groundLayer;
  staticJustGround = justGround;
  staticWCGround = wCGround;
  staticLieCheckAssets = lieCheckAssets;
  PlaceSegments();
  if (worldTriggers.empty()) return;
  // Needs PlaceSegments before it and a list that isn't empty: without segments `last` would be -1
  // and the clamp's bounds reversed. The next line already reads the number stored here.
  Menu::startSegment = FirstSegment();
  playingIntro = Menu::startSegment == 0 && !Menu::mMiniGame;
  if (chapterIndex != 0 || worldIsDemo) CompleteHeroBools();
  else ChapeterOneSegmentOneBools();
}

void World::PlaceSegments() {
  worldTriggers = FindAll<WorldTriggers>();
  for (size_t i = 0; i < worldTriggers.size(); ++i) {
    worldTriggers[i]->triggerNumber = static_cast<int>(i);
    // The segment before is already in place when its exit is read, so the loop must run upwards.
    // The first one stays where the scene has put it.
    if (i > 0) worldTriggers[i]->transform().SetPosition(worldTriggers[i - 1]->exit_position());
  }
}

int World::FirstSegment() const {
  int last = static_cast<int>(worldTriggers.size()) - 1;
  // With three segments `last` is 2: a menu number of 5 becomes 2, and the mini game gets 1. With
  // a single segment both end at 0.
  if (startSegment.empty())
    return std::clamp(Menu::mMiniGame ? kMiniGameSegment : Menu::startSegment, 0, last);
  // Of two segments with the same name the first wins. An unknown name is logged with all those
  // gathered on the way, and play begins in segment 0.
  std::string names, asked = std::exchange(startSegment, "");  // the next chapter asks the menu
  for (const Ref<WorldTriggers>& one : worldTriggers) {
    if (one->object().name() == asked) return one->triggerNumber;
    names += " " + one->object().name();
  }
  Log::Error("this chapter has no segment \"", asked, "\", only", names);
  return 0;
}

void World::Start() {
  audioSources = object().GetAll<AudioSource>();
  for (const Ref<AudioSource>& source : audioSources) {
    source->blend = 0;
    source->spread = kSpread;
  }
  if (worldTriggers.empty()) return;
  if (Ref<Menu> menu = Menu::Instance()) {
    menu->MenuAsGameMenu();
    menu->DefineGameMenuPoints();
    menu->EnableMusicAudioSources(true);
  }
  // Create has left a number within the list here, so this relies on Create having run.
  worldTriggers[Menu::startSegment]->ConfigureSegment(true);
}

// At its end, so that nobody who is created before the next world comes too early.
void World::Destroyed() {
  Renewed<HeroLife>::BeginAnew();
  Renewed<ChapterLife>::BeginAnew();
}

void World::CompleteHeroBools() {
  // Clears all three forms first, so that `completeHero` is the only one left true.
  ChapeterOneSegmentOneBools();
  completeHero = true;
}
void World::ChapeterOneSegmentOneBools() {
  for (PerChapter<bool>* form : {&bodyAndHead, &headBodyAndFeet, &completeHero}) *form = false;
}
void World::DebugHeroInstantiation() {
  completeHero = true;
  debugHeroConfig = true;
  playingIntro = false;
}

// ---- it goes on

void World::Frame() {
  if (!heroPrefab) return;  // the scene has its own
  // Between the two limits neither runs: at 0.7 the night merely goes on. `guiColor` starts with
  // alpha 1.
  if (guiColor.a == 1) Restart();
  else if (guiColor.a < kMenuReturns) BeginPlay();
  SwitchOpeningMusic();
  if (!DeveloperCfg::mPlayerbuild) return;
  if (Input::Pressed(Key::T)) SwitchTime(kFast);
  if (Input::Pressed(Key::Z)) SwitchTime(kSlow);
}

void World::BeginPlay() {
  firstInstantiationLoop = night_served_ = false;
  // BeginPlay runs in every bright frame, but the exchange lets only the first one through while
  // `menu_allowed_` stays true. Whoever forbids the menu later is not overruled.
  if (!std::exchange(menu_allowed_, true)) Menu::menuNotAllowed = false;
  if (!Menu::playingMusic && !Menu::menuActive && Menu::segmentNumber != 0) PlayMusicDeaf();
}

// Any scale but 1 goes back to 1 first: at 30, the key for 0.1 gives 1, and only the next press
// gives 0.1.
void World::SwitchTime(float scale) { Time::SetScale(Time::scale() == 1 ? scale : 1); }

// ---- music and light

void World::SpawnAmbientAudio() {
  // The old set has to go before the assignment below overwrites the reference to it.
  if (ambientAudio) Destroy(ambientAudio);
  ambientAudio = Instantiate(ambientAudioPrefab);
  if (ambientAudio) ambientAudio->SetParent(&object());
}

void World::SwitchMusicClip(int newMusicIndex, float crossFadeTimeInSeconds) {
  Ref<AmbientAudioTrigger> switcher = object().Get<AmbientAudioTrigger>();
  if (!switcher) return;
  // CrossFadeMainAudio takes no arguments, so both values are stored in the switcher before the
  // call.
  switcher->newMusicIndex = newMusicIndex;
  switcher->crossFadeTimeInSeconds = crossFadeTimeInSeconds;
  switcher->CrossFadeMainAudio();
}

// The first chapter's opening has a music of its own, which leads into the next one.
void World::SwitchOpeningMusic() {
  if (worldIsDemo || !Menu::IsIn(1, 0) || !baseMusicAudio || baseMusicAudio->audioClips.empty())
    return;
  const Loaded<AudioClip>& opening = baseMusicAudio->audioClips[0].clip;
  // For an opening of 60 seconds this holds from just after 55 on, and again in each frame while
  // that clip still counts as playing.
  if (opening && Menu::MusicIsPlaying(opening) &&
      Menu::MusicPlayTime() > opening->length() - kRainMusicBefore)
    SwitchMusicClip(kRainMusic, kRainMusicFade);
}

void World::PlayMusicDeaf() { Menu::PlayMusicDeaf(); }

void World::ChangeRenderColor(const Color& newColor, float sunLightMultiplicator) {
  SunLight::ChangeLightIntensity(sunLightMultiplicator);
  // The sun has been changed by now in any case. The ambient light stays as it is during
  // intoxication or the poison effect.
  if (newColor == Light::ambient || heroIsIntoxicated || poisonColorEffectActive) return;
  Light::ambient = Menu::GetDefaultChaptersBrightness();
}
