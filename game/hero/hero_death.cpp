// What kills the hero, and how a death goes. Whoever kills him from elsewhere sets `heroDied`,
// clears `respawn` and runs KillHero.
#include "engine/graphics/camera.h"
#include "engine/graphics/light.h"
#include "engine/input/input.h"
#include "engine/random.h"
#include "game/camera/camera_follow.h"
#include "game/environment/level_boundaries.h"
#include "game/foundation/wait.h"
#include "game/hero/hero_events.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/machines/display.h"
#include "game/machines/strap.h"
#include "game/monsters/doom_monster.h"
#include "game/platform/game_stats_manager.h"
#include "game/platform/sdk_bridge.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/hud.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter_links.h"

namespace {

constexpr int kFallenLetter = 27;
constexpr float kTutorialRetry = 2;
constexpr float kUnseen = 0.8f;     // seconds until the next life
constexpr float kPoisonLeaves = 3;  // seconds until the light of the last chapter is its own again

int Either(int first, int last) { return Random::Int(first, last + 1); }

}  // namespace

// ---- what he touches -----------------------------------------------------------------------

void HeroController::TriggerEnter(Collider& other) {
  if (!heroSprites) return;
  const std::string tag = other.object().tag();
  if (tag == "gas") {
    inGas = ++gas_clouds_ > 0;
  } else if (tag == "ladder_region") {
    blockFeetColliderSwitch = ++ladder_regions_ > 0;
  } else if (tag == "rope") {
    TouchRope(other);
  } else if (tag == "ladder") {
    GrabLadder(other);
  } else {
    DieOf(other.object());
  }
}

void HeroController::DieOf(Object& thing) {
  struct Deadly {
    std::string_view tag;
    void (HeroController::*death)(Object& thing);
  };
  static constexpr Deadly kDeadly[] = {
      {"spikes_death", &HeroController::DieOnSpikes},
      {"firerun", &HeroController::DieOnSpikes},
      {"fire_death", &HeroController::DieOnSpikes},
      {"just_hero_press", &HeroController::DieOnSpikes},
      {"lightning_death", &HeroController::DieByLightning},
      {"spikes_death_WS_Tutorial", &HeroController::DieInTutorial},
      {"glas_trap_death", &HeroController::DieUnderGlass},
      {"trap_death", &HeroController::DieInTrap},
      {"stone_death", &HeroController::DieUnderStone},
      {"gillotine_death", &HeroController::DieByGuillotine},
      {"monster", &HeroController::DieUnderFallingDoom},
      {"doom_death_trigger", &HeroController::DieUnderDoom},
      {"DoomFallingCollider", &HeroController::DieUnderDoom},
      {"water", &HeroController::DieInWater},
  };
  for (const Deadly& deadly : kDeadly)
    if (deadly.tag == thing.tag()) return (this->*deadly.death)(thing);
}

void HeroController::DieOnSpikes(Object&) {
  if (!deathTriggered && !inCover) SpikesDeath(Either(5, 6));
}

void HeroController::DieByLightning(Object&) { SpikesDeath(Either(3, 4)); }

// The scrambler's lesson begins anew by itself.
void HeroController::DieInTutorial(Object&) {
  if (std::exchange(wsTutorialDeath, true)) return;
  if (Ref<Hud> hud = Hud::Instance)
    hud->Run(myClasses::Wait::CallMethod(kTutorialRetry, "RetryPressed", hud->object()));
  animator->SetTrigger("spikes_death");
  Run(PlayDeathAudio(0, Either(5, 6), 0));
  HeroDied("spikes_death");
}

void HeroController::DieUnderGlass(Object&) {
  if (BeginDeath()) Die("", 7);
}

void HeroController::DieInTrap(Object& trap) {
  if (!heroHitByTrap) {
    heroHitByTrap = keepParentHood = true;
    BeginDeath();
    Ref<Object> jaws = trap.parent() ? trap.parent()->parent() : nullptr;
    if (Ref<Strap> strap = jaws ? jaws->Get<Strap>() : nullptr) strap->HeroDied();
    Die("trap_death", Either(0, 2));
    Flip(1);
    RestBody();
    ResetJump();
    DestroyLetter(liftedLetter);
    Run(ArmsVisible(0.15f, false));
  }
  object().SetParent(&trap);
}

void HeroController::DieUnderStone(Object& stone) {
  if (!BeginDeath()) return;
  Die("crush_death");
  thisRigidBody->velocity = vec2(0);
  CameraFollow::hero = nullptr;
  if (!heroIsgrounded) object().SetParent(&stone);
  Run(ArmsVisible(0.15f, false));
  DestroyLetter(liftedLetter);
}

void HeroController::DieByGuillotine(Object&) {
  if (!BeginDeath()) return;
  Die("gillotine_death", 8);
  RestBody();
  Run(ArmsVisible(0.15f, false));
}

void HeroController::DieUnderFallingDoom(Object& monster) {
  Ref<DoomMonster> doom = monster.Get<DoomMonster>();
  if (!doom || !doom->doomIsFalling || heroDied) return;
  doom->makeKinematicWhenGrounded = true;
  DieUnderDoom(monster);
}

void HeroController::DieUnderDoom(Object& thing) {
  if (!BeginDeath()) return;
  if (Ref<DoomMonster> doom = thing.GetAbove<DoomMonster>()) doom->makeKinematicWhenGrounded = true;
  Die("trap_death");
  CollidersActive(false);
  Run(ArmsVisible(0.15f, false));
}

void HeroController::DieInWater(Object& water) {
  if (deathTriggered || waterToLow) return;
  ResetLiftedLetterBools();
  World::letterBeingTouched = World::letterLifted = nullptr;
  deathTriggered = keepParentHood = true;
  BeginDeath();
  Die("water", Either(9, 10), 1);
  CollidersActive(false);
  waterTriggerEntered = true;
  if (!heroIsgrounded) object().SetParent(&water);
  Run(ArmsVisible(0, false));
}

// ---- what others do to him -----------------------------------------------------------------

void HeroController::SpikesDeath(int deathAudioIndex) {
  deathTriggered = spikesDeath = true;
  BeginDeath();
  Die("spikes_death", deathAudioIndex);
  SwitchFeetColliders(false, true);
  blockMovent = true;
  Run(ArmsVisible(0.2f, false));
  DeactivateAllPhysics();
}

void HeroController::PressDestroy() {
  DeactivateAllPhysics();
  BeginDeath();
  Run(KillHero("press_walls", 4, 1, 0, 0, 0, true));
  blockHorizontalMovement = blockJump = true;
  Run(ArmsVisible(0.1f, false));
  if (letterLifted) DropLetter(vec3(0), true);
}

void HeroController::BulletKill() {
  blockHorizontalMovement = blockJump = true;
  motion_->heroVelocity.x = 0;
  thisRigidBody->velocity = vec2(0);
  Run(KillHero("gillotine_death", 4, 1, 0, 0, 0, true));
  BeginDeath();
  Run(ArmsVisible(0.15f, false));
}

void HeroController::SwallowDeath() {
  BeginDeath();
  Run(KillHero("water", 4, 1, Either(9, 10), 1, 0, true));
  Run(ArmsVisible(0.5f, false));
}

void HeroController::DieOutsideTheLevel() {
  if (heroDied) return;
  Ref<LevelBoundaries> level = LevelBoundaries::Here();
  if (level && level->IsOutside(transform()) && BeginDeath()) Die("spikes_death", 7);
}

// ---- a death -------------------------------------------------------------------------------

bool HeroController::BeginDeath() {
  respawn = false;
  return !std::exchange(heroDied, true);
}

// What he touches kills him even while something else holds him, but only once.
void HeroController::Die(const char* deathType, int deathAudioIndex, int deathChordIndex) {
  Run(KillHero(deathType, 4, 1, deathAudioIndex, deathChordIndex, 0, !deathStarted));
}

Routine HeroController::KillHero(std::string deathType, float waitTimeForReset,
                                 float waitForInputReset, int deathAudioIndex, int deathChordIndex,
                                 float waitTimeForAudio, bool forceKill) {
  VellixAchievement::HeroDied();
  Hud::SetUpArrorActive(false);
  Hud::SetDownArrorActive(false);
  Hud::FadeJumpButton(false);
  if (World::bossFightWon || (blockMovent && !forceKill)) {
    heroDied = deathStarted && !World::bossFightWon;
    co_return;
  }
  ShowXramblerHelper(false);
  if (CameraFollow::hero == thisTransform) CameraFollow::hero = DeathFollowTransform();
  throwing = false;
  deathStarted = true;
  Ref<Object> fallen = LetGoOfEverything();
  Menu::MusicVolumeUp(false, 1);
  if (deathAudioIndex > 0) Run(PlayDeathAudio(waitTimeForAudio, deathAudioIndex, deathChordIndex));
  blockMovent = true;
  if (!deathType.empty()) animator->SetTrigger(deathType);
  if (World::heroIsIntoxicated) {
    World::heroIsIntoxicated = isIntoxicated = false;
    if (Menu::chapterNumber == 3) Run(DelayedIntoxicationColorReset());
  }
  Run(EnableResetInput(waitForInputReset, fallen));

  // Whoever falls out of the picture leaves nothing to look at.
  Ref<Camera> eye = Camera::Main();
  bool seen = !eye || heroTop->position().y > eye->view().min.y;
  co_await Seconds(seen ? waitTimeForReset : std::min(waitTimeForReset, kUnseen));
  Light::ambient = Menu::GetDefaultChaptersBrightness();
  HeroDied(deathType);
}

// Returns the body of the letter that he carried: it falls through all but the ground.
Ref<Object> HeroController::LetGoOfEverything() {
  if (heroIsScrambling) ActivateScrambler(false, false);
  if (heroIsUsingDisplay)
    if (Ref<Display> display = Find<Display>()) Run(display->CancelDisplayUse(false));
  if (Is(Way::Rope)) LetGoOffRope();
  if (!liftedLetter) return nullptr;
  Ref<LetterChilds> letter = liftedLetter->object().Get<LetterChilds>();
  Ref<Object> fallen = letter && letter->masterLetter ? &letter->masterLetter->object() : nullptr;
  if (fallen) fallen->SetLayer(kFallenLetter);
  DropLetter(vec3(Hands::dropOnDeathForce, 0), true);
  makeKinematic = true;
  CollidersActive(false);
  return fallen;
}

void HeroController::HeroDied(const std::string& reason) {
  if (std::exchange(death_reported_, true)) return;
  SDKBridge::TrackGameOver(
      Game_Stats_Manager::GetDeathNameForChSeg(Menu::chapterNumber, Menu::segmentNumber), reason);
  if (Incave()) FadeCaveStingAndGoldenOut();
  if (Ref<Hud> hud = Hud::Instance)
    if (Ref<Game_Stats_Manager> stats = hud->object().Get<Game_Stats_Manager>())
      stats->AddDeathCounter();
  CheckAmbientAudio();
  heroEvents->HeroDied();
  World::poisonColorEffectActive = false;
  Light::ambient = Menu::GetDefaultChaptersBrightness();
  m_TouchButtonDown = false;
  if (Hud::Instance) Hud::Instance->ResetValues();
}

// Who is impatient need not watch: any key brings the next life.
Routine HeroController::EnableResetInput(float waitForInputReset, Ref<Object> tempLiftedLetter) {
  co_await Seconds(waitForInputReset);
  if (tempLiftedLetter) tempLiftedLetter->SetLayer(World::letter);
  resetInputEnabled = true;
}

void HeroController::RestartEarly() {
  if (!resetInputEnabled || !Input::any_pressed()) return;
  resetInputEnabled = false;
  HeroDied("");
}

Routine HeroController::DelayedIntoxicationColorReset() {
  co_await Seconds(kPoisonLeaves);
  Light::ambient = Menu::GetDefaultChaptersBrightness();
}

Routine HeroController::PlayDeathAudio(float waitTime, int deathAudioIndex, int dethChordIndex) {
  if (waitTime > 0) co_await Seconds(waitTime);
  AudioMixer::Play(Source(1), AudioMixer::staticHeroDeathAudio, deathAudioIndex);
  PlayDeathChord(dethChordIndex);
}

void HeroController::PlayDeathChord(int dethChordIndex) {
  AudioMixer::Play(World::audioSources.at(0), AudioMixer::staticDeathChords, dethChordIndex);
}

// The picture stays where he died, whatever carries him away.
Ref<Transform> HeroController::DeathFollowTransform() {
  constexpr const char* kName = "death_follow_transform";
  Ref<Object> place = FindTagged(kName);
  if (!place) {
    Ref<World> world = World::Instance();
    place = MakeObject(kName, world ? &world->object() : nullptr);
    place->SetTag(kName);
  }
  place->transform().SetPosition(transform().position());
  return place->transform();
}
