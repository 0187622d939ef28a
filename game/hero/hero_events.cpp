#include "game/hero/hero_events.h"

#include "engine/random.h"
#include "engine/time/time.h"
#include "game/camera/camera_manager.h"
#include "game/hero/hero_board.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"

COMPONENTS(HeroEvents);

namespace {

constexpr float kPushes = 2 / 3.0f;    // of that shape he keeps once the letter moves
constexpr float kLiftHeight = 0.681f;  // of his body, bent down to a letter,
constexpr vec2 kLiftOffset{0, 0.7f};   // with its middle here

constexpr float kHeadRolls = 17;   // degrees for each unit that he gets on
constexpr float kHopsFrom = 2;     // units a second,
constexpr float kHighestHop = 15;  // and the force that each of them may add

// By material: stone, wood, metal, letter.
constexpr const char* kSteps[] = {"stone", "wood", "metal", "letter"};
constexpr const char* kLandings[] = {"land_stone", "land_wood", "land_metal", "land_letter"};

// Whoever runs for long no longer listens to his feet.
constexpr float kPause = 0.8f;       // seconds without a step, and they are fresh again
constexpr int kStepsUntilUsed = 24;  // to them
constexpr float kUsed = 0.5f;        // how loud they are then
constexpr float kLightest = 0.75f;   // of a step's loudness: no two weigh the same
constexpr float kLanding = 0.18f;    // seconds: his first step would cut it off
constexpr float kLeftFoot = 0.95f;   // its pitch: one hears that he has two,
constexpr float kLoaded = 0.9f;      // and what he carries

// The faster he comes down, the harder he lands. His own jump ends with 16 units a second.
constexpr float kSoftest = 0.35f;
constexpr float kHardest = 20;  // beyond it his knees give way

// The left foot has the first half of them.
std::span<const LoudClip> Of(const std::string& side, std::span<const LoudClip> sounds) {
  size_t left = sounds.size() / 2;
  return side == "left" ? sounds.first(left) : sounds.subspan(left);
}

struct Sounds {
  std::span<const LoudClip> takes;
  float volume = 1;
};
// Ground that brings none of its own along sounds like all of its material.
Sounds On(const Ref<SoundMaterial>& ground, std::vector<LoudClip> SoundMaterial::*own,
          const AudioMixer::Table& usual, std::span<const char* const> names) {
  if (ground && !((*ground).*own).empty()) return {(*ground).*own, AudioMixer::staticMasterVolume};
  return {Named(usual, names[ground ? ground->thisMaterial : SoundMaterial::stone])};
}

void Tread(Ref<AudioSource> feet, const Sounds& sounds, float pitch = 1) {
  if (feet) feet->pitch = pitch;
  AudioMixer::Play(feet, sounds.takes, {.interrupts = false, .volume = sounds.volume});
}

}  // namespace

void HeroEvents::Create() {
  animator_ = object().Get<Animator>();
  hero_ = object().GetAbove<HeroController>();
}

// Whoever leans on a letter or lifts one is bent, as far as his clip shows it.
void HeroEvents::Frame() {
  if (!hero_->heroComplete) return;
  const HeroController::BoxShape& upright = hero_->normalBodyColliderSize;
  HeroController::BoxShape bent = upright;
  float how_far = 0;
  bool pushes = hero_->Does(Hero::Deed::Lean) || hero_->pushLetter();
  bool lifts = hero_->Does(Hero::Deed::Lift);
  if (changePushColliderSize || (hero_->heroIsgrounded && pushes)) {
    vec2 ahead(hero_->heroSprites->local_scale().x, 1);
    bent = {HeroController::bodyColliderPushSize, HeroController::bodyColliderCenter * ahead};
    how_far = pushColliderSizeIndex;
    if (hero_->pushLetter()) how_far = std::max(how_far, kPushes);
  } else if (changeLiftColliderSize || (hero_->heroIsgrounded && lifts)) {
    bent = {{upright.size.x, kLiftHeight}, kLiftOffset};
    how_far = liftColliderSizeIndex;
  }
  hero_->BodyColliderSize(
      {Lerp(upright.size, bent.size, how_far), Lerp(upright.offset, bent.offset, how_far)});
}

// ---- he is held, and free again ------------------------------------------------------------

void HeroEvents::BlockHorizontalMovement() {
  hero_->blockHorizontalMovement = hero_->motion_->standsFirm = true;
  hero_->CeroOutHorizontalMovement(true);
}
void HeroEvents::ResetHorizontalMovement() {
  hero_->blockHorizontalMovement = hero_->motion_->standsFirm = false;
}
void HeroEvents::ResetHorizontalMovementAndJump() {
  ResetHorizontalMovement();
  hero_->blockJump = false;
}

void HeroEvents::ResetAllEasterEggBlocks() {
  ReactivateScrambler();
  hero_->object().Send("ResetTransformerReactionsBlend");
  animator_->SetInt("easter_egg_reaction_index", -1);
}

void HeroEvents::ReactivateScrambler() { hero_->board_->scramblerEnabled = true; }

void HeroEvents::BlockMovement() { hero_->blockMovent = true; }
void HeroEvents::ResetBlockMovement() {
  ResetHorizontalMovement();
  hero_->blockMovent = false;
}

void HeroEvents::RegainHeroMovementAfterBlow() {
  const Asker blown(*animator_, "holding_out");
  if (!blown.asks()) return;
  hero_->LetGo(blown);
  hero_->blockMovent = hero_->blockHorizontalMovement = hero_->blockJump = false;
  animator_->SetTrigger("blowToIdle");
}

void HeroEvents::ResetCinematicCamera() { myClasses::CameraManager::ResetCinematicCamera(); }
void HeroEvents::CameraFocusToHero() { myClasses::CameraManager::ChangeFocusToHero(); }

// ---- he grows, comes together and dies -----------------------------------------------------

void HeroEvents::HeroAssembled() {
  hero_->heroAssembling = false;
  animator_->SetBool("heroAssembling", false);
}

void HeroEvents::SwitchToBodyAndHead() {
  animator_->SetBool("head_body", true);
  ResetBlockMovement();
}

void HeroEvents::SwitchToHeadBodyFeet() {
  hero_->blockHorizontalMovement = false;
  animator_->SetBool("head_body_feet", true);
  hero_->CeroOutHorizontalMovement(true);
  CallIn(0.3f, &HeroEvents::ResetBlockMovement);
}

void HeroEvents::SwitchToCompleteHero() {
  Log::Game("Switch to complete Hero");
  ResetBlockMovement();
  hero_->HeroIsCompleted();
  World::hero = hero_->object();
  World::myHeroController = hero_;
}

void HeroEvents::DisableColliders() { hero_->CollidersActive(false); }
void HeroEvents::DisableHeroSprites() { hero_->DisableHeroSprites(); }
void HeroEvents::HeroDied() { World::death = true; }

void HeroEvents::InstantiateStrapParticles() {
  World::MakeForThisLife(strapParticles, hero_->headSprite->position());
}
void HeroEvents::InstantiateDoomDeathParticles() {
  World::MakeForThisLife(doomDeathSplatter, hero_->headSprite->position());
}
void HeroEvents::InstantiateGillotineParticles() {
  World::MakeForThisLife(gillotineParticles, hero_->headSprite->position());
}
void HeroEvents::InstantiateDeathSpikesParticles() {
  World::MakeForThisLife(spikeDeathSplatter, hero_->heroTorso->position());
}

// ---- his head and his leaps ----------------------------------------------------------------

void HeroEvents::RotateHead() {
  Transform& head = *hero_->headSprite;
  head.SetAngle(head.angle() - kHeadRolls * hero_->thisRigidBody->velocity.x * Time::delta());
}

void HeroEvents::AplyVerticalForce() {
  float speed = std::abs(hero_->thisRigidBody->velocity.x);
  if (hero_->heroIsgrounded && speed > kHopsFrom)
    hero_->thisRigidBody->AddForce({0, Whim::Real(speed, speed * kHighestHop)});
}

// ---- letters and ledges --------------------------------------------------------------------

void HeroEvents::PushLetter() {
  if (hero_->letterLifted()) return;
  hero_->hands_->Begin(Hero::Deed::Push);
  AudioMixer::Play(hero_->Source(2), AudioMixer::staticGrabLetterAudio, "hands");
}
void HeroEvents::LiftLetter() {
  if (hero_->pullLetter && hero_->Does(Hero::Deed::Lean)) hero_->hands_->Begin(Hero::Deed::Push);
}
void HeroEvents::Lifted() {
  if (hero_->Does(Hero::Deed::Lift)) hero_->hands_->Begin(Hero::Deed::Carry);
}
void HeroEvents::ThrowLetter() { hero_->hands_->ReleaseLetter(true); }
void HeroEvents::DropLetter() { hero_->hands_->ReleaseLetter(false); }
void HeroEvents::DropLetterWithForce() { hero_->hands_->DropLetterWithForce(); }
void HeroEvents::ActivateLiftedLetterColliders() {
  if (hero_->hands_->LetterOnTopHit()) hero_->hands_->ActivateLiftedLetterColliders();
}
void HeroEvents::ThrowingAnimationisRunning() {
  if (!hero_->letterLifted()) hero_->hands_->Begin(Hero::Deed::Recover);
}
void HeroEvents::ResetThrowAnimation() { hero_->hands_->ResetThrowAnimation(); }

void HeroEvents::JumpOver() { hero_->waits_ = Asker(); }
void HeroEvents::MoveToCliffHanging() {
  hero_->waits_ = Asker();
  hero_->CollidersActive(false);
}

// ---- steps, prints and sounds --------------------------------------------------------------

void HeroEvents::checkGroundParticelsEvent(int foot) { hero_->ground_->checkGroundParticels(foot); }

void HeroEvents::PlayFootStepsAudio_foot(const std::string& foot) {
  if (hero_->jump || Time::now() - landed_ < kLanding) return;
  steps_ = Time::now() - last_step_ > kPause ? 0 : std::min(steps_ + 1, kStepsUntilUsed);
  last_step_ = Time::now();
  float used = Lerp(1, kUsed, static_cast<float>(steps_) / kStepsUntilUsed);
  float volume = used * Whim::Real(kLightest, 1);
  Sounds steps =
      On(hero_->thisSoundMaterial, &SoundMaterial::steps, AudioMixer::staticFootStepsAudio, kSteps);
  float pitch = (foot == "left" ? kLeftFoot : 1) * (hero_->letterLifted() ? kLoaded : 1);
  Tread(hero_->Source(0), {Of(foot, steps.takes), steps.volume * volume}, pitch);
}
void HeroEvents::PlayLandingSound(float fall) {
  landed_ = Time::now();
  Sounds landings = On(hero_->thisSoundMaterial, &SoundMaterial::landings,
                       AudioMixer::staticHeroLandAudio, kLandings);
  float hard = Lerp(kSoftest, 1, Clamp01(fall / kHardest));
  Tread(hero_->Source(0), {landings.takes, landings.volume * hard});
  if (fall > kHardest)
    AudioMixer::Play(hero_->Source(1), AudioMixer::staticHeroLandAudio, "fall", {.volume = hard});
}
void HeroEvents::PlayLandingSound() { PlayLandingSound(0); }
void HeroEvents::PlayHopLandingSound() {
  AudioMixer::Play(hero_->Source(0), AudioMixer::staticHeroLandAudio, "hop", {.interrupts = false});
}
void HeroEvents::PlayClimbingLadderSound_side(const std::string& side) {
  if (!hero_->getOutOfLadder)
    AudioMixer::Play(hero_->Source(1), Of(side, AudioMixer::staticClimbingLadderAudio));
}
void HeroEvents::PlayGrabLetterSound() {
  AudioMixer::Play(hero_->Source(2), AudioMixer::staticGrabLetterAudio, "grab");
}
void HeroEvents::PlayHeaveSound() {
  AudioMixer::Play(hero_->Source(2), AudioMixer::staticHeroGrabCliffAudio, "heave");
}
void HeroEvents::PlayThrowSound() {
  AudioMixer::Play(hero_->Source(2), AudioMixer::staticHeroThrowAudio);
}
void HeroEvents::PlayIntroBodyFindsAudio(int audioIndex) {
  AudioMixer::Play(hero_->Source(2), AudioMixer::staticIntroBodyFindsAudio, audioIndex);
}
