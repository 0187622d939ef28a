// Between two lives: the night falls, the dead hero goes, his segment is mended, the next one
// comes.
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/time/time.h"
#include "engine/ui/gui.h"
#include "game/camera/camera_follow.h"
#include "game/camera/camera_tools.h"
#include "game/camera/main_camera.h"
#include "game/camera/overlay.h"
#include "game/cinematics/camera_focus.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/flow/menu.h"
#include "game/hero/hero_controller.h"
#include "game/hero/hero_easter_eggs.h"
#include "game/hints/hint_system.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/words/word_craft.h"
#include "game/world/world.h"
#include "game/world/world_easter_eggs.h"
#include "game/world/world_triggers.h"

namespace {

// At 2 a second the screen is fully black after half a second, while the way back at 1 takes a
// whole second.
constexpr float kDusk = 2, kDawn = 1;  // of the way to black and back, in a second
constexpr float kSceneShows = 0.9f;    // how black it may be then

Ref<MainCamera> Eye() {
  Ref<Camera> camera = Camera::Main();
  return camera ? camera->object().Get<MainCamera>() : nullptr;
}

// A chapter that was opened without the menu plays on.
bool MenuIsOpen() { return Menu::Instance() && Menu::menuActive; }

}  // namespace

// ---- the night

void World::DrawGui() {
  // With neither a hero nor the intro the night stands still. RemoveHero clears death, so without
  // this check the dawn would begin before the next hero is there.
  if (hero || playingIntro) FadeNight();
  if (guiColor.a < kSceneShows && Menu::menuIsLoading && Menu::Instance())
    Menu::Instance()->NotifyThatLoadingSceneIsDone();
  if (guiColor.a == 0 || !blackFiller || Menu::menuIsLoading)
    return;  // the menu shows a picture of its own
  Gui::SetColor(guiColor);
  Gui::Picture({0, 0, static_cast<float>(Screen::width()), static_cast<float>(Screen::height())},
               blackFiller);
}

// In real time, so it goes on while the play stands still.
void World::FadeNight() {
  // The step is worth one frame's time, so only a painting call may take it. Any other call in the
  // same frame would add that time again.
  if (!Gui::painting()) return;
  float step = Time::real_delta() * (death ? kDusk : -kDawn);
  guiColor.a = std::clamp(guiColor.a + step, 0.0f, 1.0f);
}

// When the hero is dead, RemoveHero leaves hero null, and the second block makes the next one in
// the same call. With the menu open it stays null, and a later call makes him.
void World::Restart() {
  if (death && !playingIntro) RemoveHero();
  if (!hero && !playingIntro && !MenuIsOpen()) {
    InstantiateHero();
    // The first hero finds a segment that nobody has played in yet, so only those after him need
    // it mended.
    if (!std::exchange(firstInstantiationLoop, false)) {
      ResetObjects();
      ResetWords();
    }
  }
  // Everything below runs once, until night_served_ is cleared again, however often Restart is
  // called.
  if (std::exchange(night_served_, true)) return;
  Resources::UnloadUnused();
  if (Ref<Menu> menu = Menu::Instance()) menu->SaveProgress();
  Menu::MusicVolumeUp(true, Menu::normalFadeSpeed);
}

// ---- one hero goes, the next one comes

void World::RemoveHero() {
  if (hero) Destroy(hero);
  Renewed<HeroLife>::BeginAnew();
  hero = nullptr;
  myHeroController = nullptr;
  myHeroEasterEggs = nullptr;
  death = false;
  // A listener on the hero goes with him, so the camera has to hear again. InstantiateHero
  // silences it once the new hero brings his own.
  if (Ref<MainCamera> eye = Eye()) eye->AudioListenerActive(true);
  for (const Ref<ChangeCameraFocus>& focus : FindAll<ChangeCameraFocus>()) focus->ResetTrigger();
  if (CameraFollow::cinematicCamera) myClasses::CameraManager::ResetCinematicCamera();
  CinematicOverlayCamera::HideAfterDeath();
  CameraFollow::ResetCamera();
  for (const Ref<Object>& mask : lightningMasks)
    if (mask) mask->Get<SpriteRenderer>()->color = {1, 1, 1, 0};
  if (Menu::SpecialMusicIsPlaying()) Menu::StopSpecialMusic();
}

// The place is where ConfigureSegment of the current segment last put startPoint. If nothing comes
// of it, hero stays null and the rest is skipped.
void World::InstantiateHero() {
  hero = Instantiate(heroPrefab, startPoint->position());
  if (!hero) return;
  myHeroController = hero->Get<HeroController>();
  myHeroEasterEggs = hero->Get<HeroEasterEggs>();
  CameraFollow::hero = hero->transform();
  death = false;
  if (Ref<HintSystem> hints = HintSystem::Instance()) hints->OnInstantiateHero();
  Overlay::RandomizePOSpeeds();
  if (Ref<MainCamera> eye = Eye()) {
    PassFear(*eye);
    eye->ActivatePastEffect(false);
    if (hero->GetBelow<AudioListener>()) eye->AudioListenerActive(false);
  }
}

// Fear outlives the hero in fearEffectWasActive. Both cases are set outright, so the camera keeps
// nothing from the life before.
void World::PassFear(MainCamera& eye) {
  bool afraid = fearEffectWasActive;
  heroIsIntoxicated = afraid;
  if (afraid) eye.StartStingEffect();
  else eye.ResetStingEffect();
  eye.ActivateLettersStingEffect(afraid);
}

// ---- what he left behind

void World::ResetObjects() {
  // The field is emptied before the loop, so whatever is registered while these objects go waits
  // for the next death.
  List<Ref<Object>> made = destroyOnDeathAdditionalGameObjects;
  destroyOnDeathAdditionalGameObjects = {};
  for (const Ref<Object>& object : made) CheckChildrenLettersAndDestroy(object);
  if (segment) segment->Reset();
  if (resetAmbientAudio) SpawnAmbientAudio();
}

// The word engine sits on the same object as the world. The hidden words come last, and their end
// also undoes what they did to letters that survive.
void World::ResetWords() {
  Ref<WordCraft> words = object().Get<WordCraft>();
  if (!words) return;
  words->ResetGoldenSonars();
  words->ResetWhiteBubbleSonars();
  words->ResetBubbleIndexes();
  WordCraft::ResetAllowedWords();
  words->ResetAllWcSonars();
  WordCraft::ResetEasterEggsActivationBools();
  if (WordCraft::worldEasterEggsScript) WordCraft::worldEasterEggsScript->DestroyAllEasterEggs();
}

// Destroying an object takes its children along, so letters that hang on it are first given back
// to their own parents and taken out of the word engine.
void World::CheckChildrenLettersAndDestroy(Ref<Object> object) {
  if (!object) return;
  std::vector<Ref<LetterBehaviour>> letters = object->GetAllBelow<LetterBehaviour>();
  if (Ref<LetterChilds> halves = object->Get<LetterChilds>(); halves && halves->masterLetter)
    letters.push_back(halves->masterLetter->object().Get<LetterBehaviour>());  // he may carry it
  for (const Ref<LetterBehaviour>& letter : letters) {
    letter->keepAlienParenthood = false;
    letter->ParentToOriginalParent(true);
    if (letter->letterScript) letter->letterScript->RemoveFromWCForEver();
  }
  // From here on a search by its old tag passes it over, however long the destroying takes.
  object->SetTag("Untagged");
  Destroy(object);
}
