// Between two lives: the night falls, the dead hero goes, his segment is mended, the next one
// comes.
#include "engine/graphics/screen.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "engine/ui/gui.h"
#include "game/camera/camera_follow.h"
#include "game/camera/main_camera.h"
#include "game/camera/overlay.h"
#include "game/cinematics/camera_focus.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/hero/hero_controller.h"
#include "game/hero/hero_easter_eggs.h"
#include "game/hints/hint_system.h"
#include "game/input/hud_page.h"
#include "game/play/game_flow.h"
#include "game/play/hero.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/words/word_craft.h"
#include "game/world/chapter.h"
#include "game/world/footing.h"
#include "game/world/world_easter_eggs.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kDusk = 2;           // shares of the way to black, in a second
constexpr float kDawn = 1;           // and back
constexpr float kReadingLight = 6;   // the same, as quickly as a page comes
constexpr float kSceneShows = 0.9f;  // how black it may be then

// A chapter comes out of the empty page that is seen while it is loaded, a new life out of this.
constexpr Color kNight{0, 0, 0};

constexpr float kShoulder = 0.4f;  // units to each side of him
constexpr float kTall = 2.8f;      // units: what lies higher isn't in his way
constexpr float kPile = 5;         // units: no pile of letters is higher
constexpr float kInHisWay = 3;     // units: over what is higher he can't jump
constexpr float kAside = 4;        // units, at most, that he begins beside his place,
constexpr float kStep = 0.5f;      // and so many at a time
constexpr float kLies = 3;         // units, at most, over the ground: the middle of a letter

// Those of the last life can still be felt until this frame is over.
float LettersBelow(vec2 feet, float height) {
  for (const RayHit& hit :
       Physics::RayAll(feet + vec2(0, height), {0, -1}, height, Layers::Only(World::letter)))
    if (!hit.collider->object().dying()) return hit.point.y;
  return feet.y;
}

// How high letters lie there, in his way.
float PileAt(vec2 feet) {
  float top = feet.y;
  for (float aside : {-kShoulder, 0.0f, kShoulder}) {
    vec2 place = feet + vec2(aside, 0);
    if (LettersBelow(place, kTall) > feet.y) top = std::max(top, LettersBelow(place, kPile));
  }
  return top - feet.y;
}

bool IsFreeBeside(vec2 feet, float way) {
  for (float shoulder : {-kShoulder, kShoulder})
    if (!footing::IsAt(feet + vec2(way + shoulder, 0))) return false;
  return PileAt(feet + vec2(way, 0)) == 0 &&
         !Physics::Ray(feet + vec2(0, kTall / 2), {way, 0}, std::abs(way),
                       Layers::Only(World::ground));
}

bool IsBelowRoof(vec2 feet, float height) {
  return bool(Physics::Ray(feet + vec2(0, kTall / 2), {0, 1}, height - kTall / 2,
                           Layers::Only(World::ground)));
}

// Between letters that lie by now where he is to begin he would be stuck. He begins beside them; on
// top of them only where there is no room, or more than he could jump over.
void MakeWayForLetters(Transform& hero) {
  const vec2 feet = hero.position();
  const float pile = PileAt(feet);
  const bool fits_above = !IsBelowRoof(feet, pile + kTall);
  if (pile > 0 && (pile < kInHisWay || !fits_above))
    for (float far = kStep; far <= kAside; far += kStep)
      for (float way : {far, -far})
        if (IsFreeBeside(feet, way)) return hero.Translate({way, 0});
  if (fits_above) hero.Translate({0, pile});
}

}  // namespace

// ---- the night

void Chapter::DrawGui() {
  if (World::hero || World::playingIntro) FadeNight();
  if (night < kSceneShows && !std::exchange(seen_, true) && GameFlow::Instance())
    GameFlow::Instance()->NotifyThatLoadingSceneIsDone();
  first_night_ &= night > 0;
  if (night == 0 || !blackFiller) return;
  const Color& dark = first_night_ ? GameFlow::page : kNight;
  Gui::SetColor({dark.r, dark.g, dark.b, night});
  Gui::Picture({0, 0, static_cast<float>(Screen::width()), static_cast<float>(Screen::height())},
               blackFiller);
}

// In real time, so it goes on while the play stands still. It waits for whoever reads meanwhile.
void Chapter::FadeNight() {
  if (!Gui::painting()) return;
  float speed = HudPage::any_open() ? -kReadingLight : World::death ? kDusk : -kDawn;
  float step = Time::real_delta() * speed;
  night = std::clamp(night + step, 0.0f, 1.0f);
}

void Chapter::Restart() {
  if (World::playingIntro) return;
  if (World::death) {
    RemoveHero();
    TakeStock();
  }
  if (World::hero || Menu::IsOpen()) return;
  InstantiateHero();
  Resources::UnloadUnused();  // he has taken what is his: it needn't be read again
  if (first_night_) return;
  ResetObjects();
  ResetWords();
  if (World::hero) MakeWayForLetters(World::hero->transform());
}

// Once in each night.
void Chapter::TakeStock() {
  if (Ref<GameFlow> menu = GameFlow::Instance()) menu->SaveProgress();
  Menu::MusicVolumeUp(true, Menu::normalFadeSpeed);
}

// ---- one hero goes, the next one comes

void Chapter::RemoveHero() {
  if (World::hero) Destroy(World::hero);
  World::hero = nullptr;
  World::myHeroController = nullptr;
  World::myHeroEasterEggs = nullptr;
  World::death = first_night_ = false;
  if (Ref<MainCamera> eye = MainCamera::Instance()) eye->AudioListenerActive(true);
  for (const Ref<ChangeCameraFocus>& focus : FindAll<ChangeCameraFocus>()) focus->ResetTrigger();
  Stage::shot = false;
  CinematicOverlayCamera::HideAfterDeath();
  CameraFollow::ResetCamera();
  for (const Ref<Object>& mask : World::lightningMasks)
    if (mask) mask->Get<SpriteRenderer>()->color = {1, 1, 1, 0};
  if (Menu::SpecialMusicIsPlaying()) Menu::StopSpecialMusic();
}

void Chapter::InstantiateHero() {
  World::hero = Instantiate(heroPrefab, world().startPoint->position());
  if (!World::hero) return;
  World::myHeroController = World::hero->Get<Hero>();
  World::myHeroEasterEggs = World::hero->Get<HeroEasterEggs>();
  CameraFollow::hero = World::hero->transform();
  World::death = false;
  if (Ref<HintSystem> hints = HintSystem::Instance()) hints->OnInstantiateHero();
  Overlay::RandomizePOSpeeds();
  if (Ref<MainCamera> eye = MainCamera::Instance()) {
    PassFear(*eye);
    eye->ActivatePastEffect(false);
    if (World::hero->GetBelow<AudioListener>()) eye->AudioListenerActive(false);
  }
}

void Chapter::PassFear(MainCamera& eye) {
  bool afraid = World::fearEffectWasActive;
  World::heroIsIntoxicated = afraid;
  if (Ref<HeroController> hero = HeroController::Instance()) hero->isIntoxicated = afraid;
  if (!afraid) eye.ResetStingEffect();
  if (Ref<Overlay> paper = Overlay::Instance()) paper->ReturnToPlace();
  if (afraid) eye.StartStingEffect();
  eye.ActivateLettersStingEffect(afraid);
}

// ---- what he left behind

void Chapter::ResetObjects() {
  List<Ref<Object>> made = World::destroyOnDeathAdditionalGameObjects;
  World::destroyOnDeathAdditionalGameObjects = {};
  for (const Ref<Object>& object : made) CheckChildrenLettersAndDestroy(object);
  if (World::segment) World::segment->Reset();
  LayDownAgain();
  if (world().resetAmbientAudio) SpawnAmbientAudio();
}

// Unless what it lay on has moved on since.
void Chapter::LayDownAgain() {
  const auto [letter, place] = std::exchange(taken_back_, {});
  if (!letter || letter->object().dying() || letter->taken ||
      !Physics::Ray(place, {0, -1}, kLies, World::staticJustGround))
    return;
  letter->ResetMovingGroundParenting();
  letter->transform().SetPosition(letter->PlaceBesideOthers(place));
}

void Chapter::ResetWords() {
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

std::vector<Ref<LetterBehaviour>> Chapter::LettersOf(const Object& thing) {
  std::vector<Ref<LetterBehaviour>> letters = thing.GetAllBelow<LetterBehaviour>();
  if (Ref<LetterChilds> halves = thing.Get<LetterChilds>(); halves && halves->masterLetter)
    letters.push_back(halves->masterLetter->object().Get<LetterBehaviour>());  // he may carry it
  return letters;
}

void Chapter::CheckChildrenLettersAndDestroy(Ref<Object> object) {
  if (!object) return;
  for (const Ref<LetterBehaviour>& letter : LettersOf(*object)) {
    letter->ResetMovingGroundParenting();
    if (letter->letterScript) letter->letterScript->RemoveFromWCForEver();
  }
  object->SetTag("Untagged");
  Destroy(object);
}
