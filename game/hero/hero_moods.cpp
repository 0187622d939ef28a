#include "game/hero/hero_moods.h"

#include "engine/graphics/light.h"
#include "engine/time/time.h"
#include "game/camera/main_camera.h"
#include "game/camera/overlay.h"
#include "game/foundation/formulas.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_travel.h"
#include "game/machines/display.h"
#include "game/play/menu.h"
#include "game/play/rules.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/sound/ambient_setup.h"
#include "game/sound/ambient_trigger.h"
#include "game/sound/audio_volumes.h"
#include "game/words/word_craft.h"
#include "game/world/additional_objects_to_trigger.h"
#include "game/world/chapter.h"

namespace {

using MyFormulas::MyMath::PingPong;

// ---- gas takes his breath, from 0 to 1
constexpr float kPoison = 0.096f;         // a second
constexpr float kThickGas = 1.7f;         // times faster
constexpr float kFirstBreath = 5;         // times faster, at the beginning,
constexpr float kFirstBreathEnds = 0.2f;  // which lasts until he has lost so much
constexpr float kRecovery = 10;           // times faster than poison
constexpr float kFlickers = 1.7f;         // the paper does, once it is so dark: 2 is his death
constexpr float kFlickerSpeed = 100;      // of its darkness, a second
constexpr float kFlickerDepth = 0.5f;     // of its darkness
constexpr float kGasps = 1.4f;            // seconds

constexpr float kHeroLight = 3;                    // brightness of the light that he carries
constexpr Color kFearDark{0.1f, 0.13f, 0.05f, 1};  // of what is lit: ink, but a sick one
constexpr Color kFearBright{0.24f, 0.31f, 0.11f, 1};

// The tracks of the ambience, in the cave and in the last chapter's fight.
enum CaveTrack { kCaveGolden, kCaveSting };
enum FightTrack { kFightNeutral, kFightGolden, kFightSting, kFightBubble };

}  // namespace

// ---- gas -----------------------------------------------------------------------------------

void HeroController::Moods::CheckGas() {
  float speed = inGas && !hero.gasp ? kPoison : -kPoison * kRecovery;
  if (speed > 0 && Holds(Rule::thick_gas)) speed *= kThickGas;
  if (speed > 0 && energy < kFirstBreathEnds) speed *= kFirstBreath;
  energy = Clamp01(energy + speed * Time::delta());
  GasOverlay();
  if (energy == 1 && hero.BeginDeath("gas"))
    hero.Run(hero.KillHero(
        {.deathType = "doom_death", .sound = "choked", .forceKill = !hero.deathStarted}));
  hero.hands_->LerpPushGasPushIndexSwitch();
}

// The paper darkens with every breath, and flickers when it is nearly over.
void HeroController::Moods::GasOverlay() {
  // It may still be as dark as his last life was at its end.
  if (!std::exchange(looked, true) || (energy > 0 && !paper)) paper = Overlay::Instance();
  if (!paper || paper->predefinedColors.size() < 3) return;
  Overlay& overlay = *paper;
  Color clear = overlay.predefinedColors.at(1);
  clear.a = 0;
  if (energy > 0) {
    float depth = 2 * energy;
    bool flickers = depth >= kFlickers && !heroDied;
    float less = flickers ? PingPong(Time::now() * kFlickerSpeed, kFlickerDepth) : 0;
    overlay.outsideScriptIsChangingColor = true;
    overlay.effectSpriteRenderer->color =
        Lerp(clear, overlay.predefinedColors.at(2), Clamp01(depth) - less);
  } else if (overlay.outsideScriptIsChangingColor) {
    overlay.outsideScriptIsChangingColor = false;
    overlay.effectSpriteRenderer->color = overlay.predefinedColors.at(0);
  }
}

void HeroController::HeroInGaspBehaviour() {
  if (heroDied) return;
  gasp = true;
  animator->SetTrigger("gasp");
  BlockHorizontalMovementForSeconds(kGasps, true, true);
  hands_->Stop();  // he may still lay down what makes him gasp
}

// ---- fear ----------------------------------------------------------------------------------

void HeroController::InitiateIntoxicationByFear(bool stingFromCeiling) {
  isIntoxicated = World::heroIsIntoxicated = stinging = true;
  moods_->FadeStingMusicIn(stingFromCeiling);
  if (Display::open) Run(Display::open->CancelDisplayUse(false));
  if (!heroIsScrambling) return;
  // They keep the order that they have by then: it stings again before anybody slow is done. But
  // whoever has moved nothing yet has said nothing.
  Ref<WordScrambler> scrambler = WordScrambler::mInstanceMe;
  if (scrambler && scrambler->IsUntouched()) CancelScramble();
  else ActivateScrambler(false, true);
}

void HeroController::EndStingEffect() {
  isIntoxicated = World::heroIsIntoxicated = false;
  if (mainCameraScript) mainCameraScript->EndStingEffect();
}

void HeroController::Moods::PulseWhileIntoxicated() {
  if (hero.isIntoxicated) Light::ambient = Lerp(kFearDark, kFearBright, PingPong(Time::now(), 1));
}

void HeroController::Moods::UpdateIntoxicationEnd() {
  FearAndHateFight();  // whoever is stung gets out as well
  if (hero.deathStarted && (Incave() || fearAndHateFightStarted))
    return LeadAmbientMusic(-1, 3);  // as all music does
  if (!hero.InsideGoldenSonar() && !InsideOtherGoldenSonar()) return FadeNeutralMusicIn();
  if (hero.isIntoxicated) Heal();
  FadeGoldenSonarMusicIn();
}

void HeroController::Moods::Heal() {
  hero.EndStingEffect();
  if (hero.deathStarted) return;
  vec2 heart = hero.bodyCollider->bounds().center();
  Instantiate(Load<Template>("monsters/answered_fear"), vec3(heart, 0));
}

// One foot in it is enough.
bool HeroController::InsideGoldenSonar() const {
  Bounds body = bodyCollider->bounds();
  return WordCraft::GoldenLightIntersectsWithPoint({body.min.x, body.center().y}) ||
         WordCraft::GoldenLightIntersectsWithPoint({body.max.x, body.center().y});
}

bool HeroController::Moods::InsideOtherGoldenSonar() const {
  return WordCraft::OtherGoldenLightIntersects(hero.bodyCollider->bounds().center());
}

// ---- music ---------------------------------------------------------------------------------

bool HeroController::Moods::Incave() { return Holds(Rule::cave); }

void HeroController::Moods::GetAmbientMusicVolumes() {
  if (!ambientMusicVolumes) ambientMusicVolumes = myClasses::Sound::GetAmbientAudio();
}

void HeroController::Moods::FadeAmbientMusicVolume(int clipIndex, bool condition) {
  if (ambientMusicVolumes) ambientMusicVolumes->Fade(clipIndex, condition);
}

// Of the first tracks, one fades in, or none; the others fade out.
void HeroController::Moods::LeadAmbientMusic(int track, int tracks) {
  for (int i = 0; i < tracks; ++i) FadeAmbientMusicVolume(i, i == track);
}

// The ambience asks for that, and goes with its place.
void HeroController::Moods::DrownMusic(bool condition) {
  if (!ambientMusicVolumes) return;
  if (condition) Stage::hushed.By(*ambientMusicVolumes);
  else Stage::hushed.LetGo(*ambientMusicVolumes);
}

void HeroController::Moods::FadeStingMusicIn(bool stingFromCeiling) {
  if (Incave()) {
    DrownMusic(stingFromCeiling);
    LeadAmbientMusic(kCaveSting, 2);
  } else if (FearAndHateFight()) {
    LeadAmbientMusic(kFightSting, 3);
  }
}

void HeroController::Moods::FadeGoldenSonarMusicIn() {
  if (Incave()) {
    if (TrackFadesIn(kCaveGolden)) return;
    DrownMusic(true);
    LeadAmbientMusic(kCaveGolden, 2);
  } else if (FearAndHateFight()) {
    LeadAmbientMusic(kFightGolden, 3);
  }
}

void HeroController::Moods::FadeNeutralMusicIn() {
  if (hero.isIntoxicated) return;
  if (Incave()) {
    if (!Stage::hushed) return;
    DrownMusic(false);
    LeadAmbientMusic(-1, 2);
  } else if (FearAndHateFight()) {
    LeadAmbientMusic(kFightNeutral, 3);
  }
}

void HeroController::FadeCaveStingAndGoldenOut() { moods_->LeadAmbientMusic(-1, 2); }

bool HeroController::Moods::TrackFadesIn(int track) const {
  return ambientMusicVolumes && track < std::ssize(ambientMusicVolumes->tracks) &&
         ambientMusicVolumes->tracks[track].fadeVolumeIn;
}

// The fight is over when the Lie has swallowed both of them. Whatever waits for that begins.
bool HeroController::Moods::FearAndHateFight() {
  if (!fearAndHateFightStarted) return false;
  GetAmbientMusicVolumes();
  if (hateAndFearKillCount == 2) {
    fearAndHateFightStarted = false;
    AdditionalObjectsToTrigger::TriggerAnimation(AdditionalObjectsToTrigger::FEAR_HATE_GLAS_DOME);
    GotoCleanBubbleAudio();
  }
  return fearAndHateFightStarted;
}

void HeroController::Moods::GotoCleanBubbleAudio() {
  LeadAmbientMusic(kFightBubble, 4);
  hero.CallIn(1, &HeroController::FadeCleanBubbleOut);
}

void HeroController::FadeCleanBubbleOut() {
  Ref<AudioVolumes> bubble = std::exchange(moods_->ambientMusicVolumes, nullptr);
  if (!bubble) return;
  bubble->Fade(kFightBubble, false);
  bubble->destroyOnCero = true;
  if (Ref<AmbientAudioSpawn> next = bubble->object().Get<AmbientAudioSpawn>())
    next->SpawnNewAmbientMusicPrefab();
  moods_->GetAmbientMusicVolumes();
}

void HeroController::Moods::CheckAmbientAudio() {
  Ref<AudioVolumes> ambience = myClasses::Sound::GetAmbientAudio();
  if (ambience && ambience->ambientAudioSetup) ambience->ambientAudioSetup->SetupIndustrialMusic();
}

// ---- dark places ---------------------------------------------------------------------------

// From the first mark of the level to the second it gets as bright as day, and the light that he
// carries goes out.
void HeroController::ChangeRenderBrightness() {
  Ref<Object> marks = FindTagged("brightness_points");
  if (!marks || marks->children().size() < 2) return;
  float dark = marks->Child(0)->transform().position().x;
  float bright = marks->Child(1)->transform().position().x;
  float way = Clamp01((transform().position().x - dark) / (bright - dark));
  float light = std::max(way, World::mainBrightness), gray = Menu::brightness * light;
  Chapter::ChangeRenderColor({gray, gray, gray, light}, light);
  moods_->ChangeHeroLight(way < 1, 1 - way);
}

void HeroController::Moods::ChangeHeroLight(bool enabled, float positionIndex) {
  if (!hero.heroLight) return;
  hero.heroLight->SetEnabled(enabled);
  hero.heroLight->intensity = kHeroLight * positionIndex;
}
