/*
 * Takes the hero from the touch, blow or fall that kills him to the moment his death is reported.
 * Trigger contacts are sorted by tag, and for a danger its Death record decides whether it kills,
 * what becomes of his body and what is heard. The routes here call BeginDeath first and then meet
 * in KillHero, which refuses or begins the death, empties his hands, waits until it has been seen
 * and ends in HeroDied. They share deathStarted, heroDied and blockMovent, which tell a first
 * death from a later one.
 */
#include "game/hero/hero_death.h"

#include "engine/graphics/camera.h"
#include "engine/graphics/light.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/time/time.h"
#include "game/camera/camera_follow.h"
#include "game/environment/danger.h"
#include "game/environment/level_boundaries.h"
#include "game/environment/rider.h"
#include "game/hero/hero_events.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_moods.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/machines/display.h"
#include "game/platform/game_stats_manager.h"
#include "game/platform/sdk_bridge.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/hud.h"
#include "game/play/menu.h"
#include "game/play/rules.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/world/chapter.h"
#include "game/world/world_triggers.h"

namespace {

// However he dies, it gets dark as soon as that has been seen: whatever kills him is done with him
// by then, and may jeer at most while the light goes.
constexpr float kSeen = 1.5f;        // seconds
constexpr float kUnseen = 0.8f;      // where there is nothing to look at, or nobody wants to
constexpr float kStillPlays = 0.5f;  // seconds in which a key is meant for the life that is over
constexpr float kPoisonLeaves = 3;   // seconds until the light of the last chapter is its own again

}  // namespace

// ---- what he touches -----------------------------------------------------------------------

void HeroController::TriggerEnter(Collider& other) {
  if (!heroSprites) return;
  const std::string tag = other.object().tag();
  if (tag == "gas") {
    // Counted, because clouds can overlap: a second one makes 2, not merely another true.
    moods_->inGas = ++moods_->gasClouds > 0;
  } else if (tag == "ladder_region") {
    ++ladder_->ladderRegions;
  } else if (tag == "rope") {
    swing_->TouchRope(other);
  } else if (tag == "ladder") {
    ladder_->GrabLadder(other);
  } else if (const Death* death = Danger::Of(other.object())) {
    dying_->DieOf(*death, other.object());
  }
}

void HeroController::Dying::DieOf(const Death& death, Object& danger) {
  if (World::bossFightWon) return;  // nothing kills him any more, so nothing may hold him
  if ((death.kills && !death.kills(danger)) || (death.coverHelps && hero.inCover)) return;
  // Comes before the test for an earlier death, so a danger that holds takes even a hero who is
  // already dead.
  if (death.holds) Carry(danger, hero.object());
  // With deadToo a danger has a flag of its own: it still acts on a dead hero, but one time only.
  // The others stop at heroDied.
  if (death.deadToo ? std::exchange(deathTriggered, true) : heroDied) return;
  hero.BeginDeath(danger.path());
  spikesDeath |= death.body == Death::Freezes;
  hero.keepParentHood |= death.holds || death.body == Death::Drowns;
  if (death.also) death.also(hero, danger);

  // Both are read before Die, because KillHero changes them: it sets deathStarted and drops the
  // letter that breaksLift destroys further down. The test after Die counts on KillHero having run
  // up to its first wait by then.
  const bool first = !hero.deathStarted;
  const Ref<Transform> lifted = hero.liftedLetter;
  Die(death);  // which lets go of that
  if (first && hero.deathStarted && !death.sound.empty()) PlayDeathSound(death.sound, death.chord);
  LeaveBody(death.body);
  if (death.carries && !hero.heroIsgrounded) Carry(danger, hero.object());
  if (death.breaksLift) hero.DestroyLetter(lifted);
  // The number is the wait before his arms vanish; a negative one leaves them alone, while 0 still
  // hides them.
  if (death.arms >= 0) hero.Run(hero.ArmsVisible(death.arms, false));
}

void HeroController::Dying::LeaveBody(int body) {
  switch (body) {
    case Death::Falls: return;
    case Death::Rests: hero.ground_->ResetJump(); return hero.thisRigidBody->StandStill();
    case Death::Freezes:
      hero.SwitchFeetColliders(false, true);
      hero.blockMovent = true;
      return hero.DeactivateAllPhysics();
    // SettleBody looks at this in every frame that he acts: it then brakes his horizontal speed
    // and no longer switches his feet colliders.
    case Death::Drowns: waterTriggerEntered = true; [[fallthrough]];
    case Death::Sinks: return hero.CollidersActive(false);
  }
}

// ---- what others do to him -----------------------------------------------------------------

void HeroController::PressDestroy() {
  DeactivateAllPhysics();
  BeginDeath("press walls");
  // Forced, because blockMovent may be set already, at a ledge for instance, and KillHero would
  // turn back.
  Run(KillHero({.deathType = "press_walls", .forceKill = true}));
  blockHorizontalMovement = blockJump = true;
  Run(ArmsVisible(0.1f, false));
  // Matters when KillHero has turned back, as after a won boss fight: it has then dropped nothing.
  if (letterLifted()) DropLetter(vec3(0), true);
}

void HeroController::BulletKill() {
  BlockHorizontalMovement(true, true, true);
  thisRigidBody->velocity = vec2(0);
  BeginDeath("a bullet");
  Run(KillHero({.deathType = "gillotine_death", .forceKill = true}));
  dying_->PlayDeathSound("pierced", "chord_low");
  Run(ArmsVisible(0.15f, false));
}

void HeroController::SwallowDeath() {
  BeginDeath("a gorge");
  Run(KillHero({.deathType = "water", .forceKill = true}));
  dying_->PlayDeathSound("drowned", "chord_high");
  Run(ArmsVisible(0.5f, false));
}

void HeroController::Dying::DieOutsideTheLevel() {
  if (heroDied) return;
  Ref<LevelBoundaries> level = LevelBoundaries::Here();
  // BeginDeath stands last, so it is called only once he is outside, and its answer decides
  // whether he dies of it.
  if (level && level->IsOutside(hero.transform()) && hero.BeginDeath("a fall out of the level")) {
    Die({.animation = "spikes_death", .unseen = true});
    PlayDeathSound("fallen", "chord_low");
  }
}

// ---- a death -------------------------------------------------------------------------------

// What he touches kills him even while something else holds him, but only once.
void HeroController::Dying::Die(const Death& death) {
  // The first death is forced past any hold. For a second one deathStarted is true, so it isn't
  // forced, and the blockMovent that the first has set turns it back.
  hero.Run(hero.KillHero(
      {.deathType = death.animation, .unseen = death.unseen, .forceKill = !hero.deathStarted}));
}

void HeroController::Dying::PlayDeathSound(std::string_view sound, std::string_view chord) {
  AudioMixer::Play(hero.Source(1), AudioMixer::staticHeroDeathAudio, sound);
  AudioMixer::Play(World::audioSources.at(0), AudioMixer::staticDeathChords, chord);
}

Routine HeroController::KillHero(HowHeDies death) {
  Hud::SetUpArrorActive(false);
  Hud::SetDownArrorActive(false);
  Hud::FadeJumpButton(false);
  if (World::bossFightWon || (blockMovent && !death.forceKill)) {
    // The caller has already begun the death, so a refusal has to put heroDied right: it stays
    // true if an earlier death is under way, and otherwise becomes false and he lives on.
    heroDied = deathStarted && !World::bossFightWon;
    co_return;
  }
  ShowXramblerHelper(false);
  // Only if the camera follows him; another target is left as it is.
  if (CameraFollow::hero == thisTransform) CameraFollow::hero = dying_->DeathFollowTransform();
  if (!std::exchange(deathStarted, true)) VellixAchievement::HeroDied();
  if (World::segment && !killed_by.empty())
    Log::Note("He died at ", World::segment->NameOf(transform().position()), " of ", killed_by);
  Ref<Object> fallen = dying_->LetGoOfEverything();
  Stage::hushed.By(*this);
  if (!death.sound.empty()) dying_->PlayDeathSound(death.sound, "chord_low");
  // Has to follow LetGoOfEverything, whose Take lets go of blockMovent.
  blockMovent = true;
  if (!death.deathType.empty()) animator->SetTrigger(death.deathType);
  if (World::heroIsIntoxicated) {
    EndStingEffect();  // the dead fear nothing
    if (Holds(Rule::poison_fades)) Run(DelayedIntoxicationColorReset());
  }

  // Whoever falls out of the picture leaves nothing to look at.
  Ref<Camera> eye = Camera::Main();
  bool seen = !death.unseen && (!eye || heroTop->position().y > eye->view().min.y);
  // The limit is looked up anew in each frame, and a key lowers it from 1.5 to 0.8 seconds.
  // Pressed at 0.3 it is ignored, at 0.6 the wait ends at 0.8, and at 1.0 it ends with the next
  // frame.
  for (float dead = 0; dead < (seen ? kSeen : kUnseen); dead += Time::delta()) {
    seen &= dead < kStillPlays || !Input::any_pressed();
    co_await NextFrame();
  }
  // The letter falls on its own layer only during the wait, then it is an ordinary letter again.
  if (fallen) fallen->SetLayer(World::letter);
  Light::ambient = Menu::GetDefaultChaptersBrightness();
  HeroDied(death.deathType);
}

// Returns the body of the letter that he carried: it falls through all but the ground.
Ref<Object> HeroController::Dying::LetGoOfEverything() {
  if (heroIsScrambling) hero.ActivateScrambler(false, false);
  if (Display::open) hero.Run(Display::open->CancelDisplayUse(false));
  if (!hero.Is(Way::Vault)) hero.Take(Way::OnFoot);  // that one would leave him in a wall
  hero.hands_->LetGo();
  if (!hero.liftedLetter) return nullptr;
  Ref<LetterChilds> letter = hero.liftedLetter->object().Get<LetterChilds>();
  // Null if the letter has no master: it is dropped all the same, but its layer stays and the
  // chapter isn't told.
  Ref<Object> fallen = letter && letter->masterLetter ? &letter->masterLetter->object() : nullptr;
  if (fallen) {
    fallen->SetLayer(World::fallen_letter);
    if (Ref<Chapter> chapter = Chapter::Instance())
      chapter->TakeBack(fallen->Get<LetterBehaviour>(), hero.hands_->positionAtStartLift);
  }
  hero.DropLetter(vec3(Hands::dropOnDeathForce, 0), true);
  // Reached only if he carried a letter; with empty hands his colliders are left to LeaveBody.
  hero.CollidersActive(false);
  return fallen;
}

void HeroController::HeroDied(const std::string& reason) {
  // A forced death can pass through KillHero a second time, but it is reported and counted once.
  if (std::exchange(dying_->reported, true)) return;
  SDKBridge::TrackGameOver(Menu::GetSDKSegment(), reason);
  Game_Stats_Manager::AddDeathCounter();
  moods_->CheckAmbientAudio();
  heroEvents->HeroDied();
  World::poisonColorEffectActive = false;
  Light::ambient = Menu::GetDefaultChaptersBrightness();
  m_TouchButtonDown = false;
  if (Hud::Instance) Hud::Instance->ResetValues();
}

Routine HeroController::DelayedIntoxicationColorReset() {
  co_await Seconds(kPoisonLeaves);
  Light::ambient = Menu::GetDefaultChaptersBrightness();
}

void HeroController::PlayDeathChord(int dethChordIndex) {
  AudioMixer::Play(World::audioSources.at(0), AudioMixer::staticDeathChords, dethChordIndex);
}

// The picture stays where he died, whatever carries him away.
Ref<Transform> HeroController::Dying::DeathFollowTransform() {
  constexpr const char* kName = "death_follow_transform";
  // Found by its tag, so one marker serves again and again and is made only if there is none.
  Ref<Object> place = FindTagged(kName);
  if (!place) {
    Ref<World> world = World::Instance();
    place = MakeObject(kName, world ? &world->object() : nullptr);
    place->SetTag(kName);
  }
  // A copy of where he is now. The marker isn't his child, so it stays when he is carried off.
  place->transform().SetPosition(hero.transform().position());
  return place->transform();
}
