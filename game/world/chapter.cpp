/*
 * Lines the segments up end to end, picks the one to begin in and drives play from frame to frame.
 * Create leaves state in World and Menu that Start relies on, above all Menu::startSegment as a
 * valid index into worldTriggers. Frame then goes by the darkness of the night: full black leads
 * to Restart, less than half black to the music. Without segments both Create and Start stop
 * early.
 */
#include "game/world/chapter.h"

#include "engine/graphics/light.h"
#include "engine/graphics/sprite.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/resources/limits.h"
#include "engine/resources/proof.h"
#include "engine/resources/scenes.h"
#include "engine/resources/template.h"
#include "game/environment/level_boundaries.h"
#include "game/environment/sun_light.h"
#include "game/foundation/developer_cfg.h"
#include "game/play/game_flow.h"
#include "game/play/rules.h"
#include "game/play/stage.h"
#include "game/play/story.h"
#include "game/play/world.h"
#include "game/sound/ambient_trigger.h"
#include "game/sound/audio.h"
#include "game/world/world_triggers.h"

COMPONENTS(Chapter);
const Limits<Chapter> limits{{"chapterIndex", 0, story::kEpilogue}};

namespace {
constexpr float kMenuReturns = 0.5f;  // how dark the night may be
constexpr float kFast = 30;           // for testers: times as fast
constexpr float kSlow = 0.1f;
constexpr float kBeyond = 60;          // units around the road that he may fall, or be thrown
constexpr int kRainMusic = 1;          // the second half of the first chapter's opening
constexpr float kRainMusicBefore = 5;  // seconds before the first half ends
constexpr float kRainMusicFade = 3;    // seconds
}  // namespace

Ref<Chapter> Chapter::Instance() {
  Ref<Object> world = FindTagged("world");
  return world ? world->Get<Chapter>() : nullptr;
}

// ---- the chapter begins

void Chapter::Create() {
  world().baseMusicAudio = Audio::OfChapter();
  PlaceSegments();
  if (worldTriggers.empty()) return;
  // Needs the segments numbered already, and turns whatever was asked for into an index that can
  // be used without a further check, here and in Start.
  Menu::startSegment = FirstSegment();
  // Has to come before the question about Rule::opening below, as the first segment's own rules
  // count as well.
  LetHold(rules, worldTriggers[Menu::startSegment]->rules);
  World::playingIntro = Holds(Rule::opening) && !worldIsDemo;
  World::form = World::playingIntro ? Form::Head : Form::Whole;
}

void Chapter::Check(Proof& proof) {
  for (int chapter = 0; chapter <= story::kEpilogue; ++chapter)
    if (story::SceneOf(chapter) == Scenes::name())
      if (!proof.Expect(chapterIndex == chapter, "chapterIndex",
                        Log::Join(chapter, ", found ", chapterIndex)))
        return;
  // What stands in a scene's folder counts as a segment there.
  if (Scenes::name() == story::SceneOf(chapterIndex) &&
      story::Segments(chapterIndex).size() > worldTriggers.size())
    for (const std::string& name : story::Segments(chapterIndex))
      proof.Expect(FindNamed(name) && FindNamed(name)->Get<WorldTriggers>(), "worldTriggers",
                   Log::Join("only segments of ", Scenes::name(), "/, found \"", name, "\""));
  // A scene without segments never gets as far as a hero, so it needs neither template nor
  // startPoint.
  if (worldTriggers.empty()) return;
  proof.Expect(bool(heroPrefab), "heroPrefab", "the hero's template: every life begins with it");
  proof.Expect(bool(world().startPoint), "heroPrefab", "a World with a startPoint beside it");
}

void Chapter::PlaceSegments() {
  worldTriggers = FindAll<WorldTriggers>();
  for (size_t i = 0; i < worldTriggers.size(); ++i) {
    worldTriggers[i]->triggerNumber = static_cast<int>(i);
    // Goes upwards from the second segment, since each exit is read only after its segment has
    // been moved. If the first ends at x 100, the second is set there, and then its own exit
    // places the third.
    if (i > 0) worldTriggers[i]->transform().SetPosition(worldTriggers[i - 1]->exit_position());
  }
  if (!worldTriggers.empty()) SetBoundaries();
}

// Whoever leaves the chapter dies.
void Chapter::SetBoundaries() {
  Ref<LevelBoundaries> boundaries = LevelBoundaries::Here();
  if (!boundaries) return;
  // Exits alone are enough after this first position, because every later segment begins at the
  // exit before it. A chapter from (0, 0) to a single exit at (300, -20) gets the corners (-60,
  // -80) and (360, 60).
  vec2 low = worldTriggers.front()->transform().position(), high = low;
  for (const Ref<WorldTriggers>& segment : worldTriggers) {
    low = glm::min(low, vec2(segment->exit_position()));
    high = glm::max(high, vec2(segment->exit_position()));
  }
  boundaries->area->min->SetPosition(low - kBeyond);
  boundaries->area->max->SetPosition(high + kBeyond);
}

int Chapter::FirstSegment() const {
  // Not below zero, as Create returns before this when there are no segments; std::clamp needs
  // that. With five segments, an index of 7 becomes 4.
  int last = static_cast<int>(worldTriggers.size()) - 1;
  if (World::startSegment.empty())
    return std::clamp(Menu::mMiniGame ? Menu::mMiniGameSceneIndex : Menu::startSegment, 0, last);
  // Emptied even if the name turns out to be unknown; then the error lists the names there are,
  // and the chapter begins with its first segment.
  const std::string asked = std::exchange(World::startSegment, "");  // the next one asks the menu
  std::string names;
  for (const Ref<WorldTriggers>& one : worldTriggers) {
    if (one->object().name() == asked) return one->triggerNumber;
    names += " " + one->object().name();
  }
  Log::Error("this chapter has no segment \"", asked, "\", only", names);
  return 0;
}

void Chapter::Start() {
  if (worldTriggers.empty()) return;
  GameFlow::ComeAlong(chapterIndex);
  if (Ref<GameFlow> menu = GameFlow::Instance()) {
    menu->MenuAsGameMenu();
    menu->DefineGameMenuPoints();
    menu->EnableMusicAudioSources(true);
  } else {
    Menu::StartMusic(*MakeObject("music", &object()));
  }
  WorldTriggers& first = *worldTriggers[Menu::startSegment];
  // Taken out as it is used, so the place holds for one beginning only.
  if (World::startPlace) first.BeginAt(*std::exchange(World::startPlace, {}));
  // The segments before the first one are skipped, not played, and are told so here.
  for (int i = 0; i < Menu::startSegment; ++i) worldTriggers[i]->LeaveRemains();
  first.ConfigureSegment(true);
  // Restart takes stock only after a death, so the beginning of the chapter does it here.
  TakeStock();
}

void Chapter::DebugHeroInstantiation() {
  World::completeHero = true;
  // Restart returns at once while the intro plays; with this cleared it can go on to make a hero.
  World::playingIntro = false;
}

// ---- it goes on

void Chapter::Frame() {
  Stage::Settle();
  // The exact comparison works because FadeNight clamps to 1. While it stays black this is called
  // in every frame, and Restart itself decides whether there is anything to do.
  if (night == 1) Restart();
  else if (night < kMenuReturns) BeginPlay();
  SwitchOpeningMusic();
  if (!Menu::Exists()) Menu::FadeMusic();
  if (!DeveloperCfg::mPlayerbuild) return;
  if (Input::Pressed(Key::T)) SwitchTime(kFast);
  if (Input::Pressed(Key::Z)) SwitchTime(kSlow);
}

void Chapter::BeginPlay() {
  // Asked in every frame once it is light enough, so it must do nothing while music plays, the
  // menu is open or a chapter is beginning.
  if (!Menu::playingMusic && !Menu::IsOpen() && !Menu::BeginsChapter()) PlayMusicDeaf();
}

// Any pace other than 1 goes back to 1 first: the slow key pressed at 30 gives 1, and only a
// second press 0.1.
void Chapter::SwitchTime(float scale) { Stage::pace = Stage::pace == 1 ? scale : 1; }

// ---- music and light

void Chapter::SpawnAmbientAudio() {
  // A reference, so the new object replaces the old one in World too, and the next call finds it
  // to destroy.
  Ref<Object>& heard = world().ambientAudio;
  if (heard) Destroy(heard);
  heard = Instantiate(world().ambientAudioPrefab);
  if (heard) heard->SetParent(&object());
}

void Chapter::SwitchMusicClip(int newMusicIndex, float crossFadeTimeInSeconds) {
  Ref<AmbientAudioTrigger> switcher = object().Get<AmbientAudioTrigger>();
  if (!switcher) return;
  switcher->newMusicIndex = newMusicIndex;
  switcher->crossFadeTimeInSeconds = crossFadeTimeInSeconds;
  switcher->CrossFadeMainAudio();
}

// An opening's music may have an end, and leads into the next one.
void Chapter::SwitchOpeningMusic() {
  const Ref<Audio>& music = world().baseMusicAudio;
  if (worldIsDemo || !Holds(Rule::opening_music) || !music || music->audioClips.empty()) return;
  const Loaded<AudioClip>& opening = music->audioClips[0].clip;
  // Asks for the opening clip by itself, so that another clip's play time isn't measured against
  // this length. An opening of 60 seconds starts to fade after 55, which leaves room for the 3
  // seconds of the fade.
  if (opening && Menu::MusicIsPlaying(opening) &&
      Menu::MusicPlayTime() > opening->length() - kRainMusicBefore)
    SwitchMusicClip(kRainMusic, kRainMusicFade);
}

void Chapter::PlayMusicDeaf() { Menu::PlayMusicDeaf(); }

void Chapter::ChangeRenderColor(const Color& newColor, float sunLightMultiplicator) {
  static Color told;  // he asks for it in every frame
  if (std::exchange(told, newColor) != newColor)
    Log::Game("Change render Color ", newColor.r, " ", newColor.g, " ", newColor.b);
  // Stands before the early return, so the sun follows even when the ambient light is left alone.
  SunLight::ChangeLightIntensity(sunLightMultiplicator);
  if (newColor == Light::ambient || World::heroIsIntoxicated || World::poisonColorEffectActive)
    return;
  // The ambient light gets the chapter's default and not newColor, which serves only the log and
  // the test above.
  Color chapters_own = Menu::GetDefaultChaptersBrightness();
  if (std::exchange(Light::ambient, chapters_own) != chapters_own)
    Log::Game("Setting custom Render Color for Chapter 3");
}
