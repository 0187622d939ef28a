// The sounds of a letter's body.
#include "engine/time/time.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter_behaviour.h"

namespace {

constexpr float kLeastSlide = 0.2f;  // units a second
constexpr float kLoudestSlide = 6.5f;
constexpr float kLeastFall = 0.5f;        // units a second: slower, it lands without a sound
constexpr float kHardFall = 10;           // faster, it drops
constexpr float kBetweenLandings = 0.2f;  // seconds
constexpr float kLeastTouch = 1;          // units a second: slower, they only lean on each other
constexpr float kLoudestTouch = 8;
constexpr float kBetweenTouches = 0.4f;  // seconds
constexpr float kFoot = 0.45f;           // contacts this far below the middle are with the ground
constexpr float kFootOfFallingS = -0.015f;
constexpr float kMiddling = 0.9f;      // half the width of a letter that sounds as it was made
constexpr float kDeeper = 0.35f;       // octaves, for one that is twice as wide
constexpr float kAtOnce = 0.1f;        // seconds: what sounds so soon after another letter
constexpr float kAmongOthers = 0.35f;  // is only so loud
constexpr float kSameFrame = 0.001f;   // seconds: what goes on and on sounds again in the next one

// A row is no louder than a letter: one is heard, and the others only make it broader.
float AmongOthers(double& last, float at_once = kAtOnce) {
  return std::abs(Time::now() - std::exchange(last, Time::now())) < at_once ? kAmongOthers : 1;
}

}  // namespace

// A wide letter is heavy, and sounds deeper than a narrow one.
void LetterBehaviour::FindVoice() {
  float pitch = std::pow(kMiddling / std::max(halfscale.x, 0.1f), kDeeper);
  for (const Ref<AudioSource>& source : audiosources) source->pitch = pitch;
}

void LetterBehaviour::HearGround() {
  if (!letterIsGrounded || !now_.landing_sounded) {
    audiosources[0]->volume = 0;
    now_.placed_on_ground = false;
    if (now_.landings_sound) now_.landing_sounded = false;
    return;
  }
  auto slide = Named(AudioMixer::staticLetterAudio, is_o() ? "roll" : "slide");
  if (!thisRigisbody2D || slide.empty()) return;
  float speed = std::abs(thisRigisbody2D->velocity.x);
  float volume = Lerp(0, slide[0].volume, speed / kLoudestSlide);
  if (speed > kLeastSlide) {
    LoadSlidingClip();
    static double slid = -1;
    volume *= AmongOthers(slid, kSameFrame);
  }
  audiosources[0]->volume = volume;
}

void LetterBehaviour::Land(const Contact& contact) {
  if ((now_.landing_sounded && now_.landings_sound) || now_.falling_velocity >= -kLeastFall ||
      Time::now() - now_.landing_time <= kBetweenLandings)
    return;
  float foot = transform().position().y - (is_falling_s() ? kFootOfFallingS : kFoot);
  if (std::none_of(contact.points.begin(), contact.points.end(),
                   [foot](vec2 point) { return point.y < foot; }))
    return;
  if (!now_.landings_sound || letterInWater) return;
  bool hard = now_.falling_velocity < -kHardFall;
  AudioMixer::Play(audiosources[1], AudioMixer::staticLetterLandAudio, hard ? "drop" : "land",
                   {.interrupts = false});
  now_.landing_sounded = true;
  now_.falling_velocity = 0;
  now_.landing_time = Time::now();
}

// Type meets type. Of the two, the one that came is heard.
void LetterBehaviour::Touch(const Collider& other) {
  Ref<LetterBehaviour> letter = other.object().Get<LetterBehaviour>();
  if (!letter || !now_.landings_sound || Time::now() - now_.touch_time < kBetweenTouches) return;
  float speed = std::abs(now_.speed - letter->now_.speed);
  if (speed < kLeastTouch || std::abs(now_.speed) < std::abs(letter->now_.speed)) return;
  static double touched = -1;
  now_.touch_time = Time::now();
  AudioMixer::Play(
      audiosources[1], AudioMixer::staticLetterCollisionAudio, "touch",
      {.volume = AmongOthers(touched) * std::min(std::sqrt(speed / kLoudestTouch), 1.0f)});
}

// It goes on and on, and is only heard while the letter slides.
void LetterBehaviour::LoadSlidingClip() {
  if (audiosources[0]->playing()) return;
  AudioMixer::Play(audiosources[0], AudioMixer::staticLetterAudio, is_o() ? "roll" : "slide",
                   {.loop = true, .volume = 0});
}

void LetterBehaviour::PlayRespawnSound() {
  static double appeared = -1;
  AudioMixer::Play(audiosources[1], AudioMixer::staticLetterAudio, "appear",
                   {.volume = AmongOthers(appeared)});
}
void LetterBehaviour::PlayDestructionSound() {
  static double broke = -1;
  AudioMixer::Play(audiosources[1], AudioMixer::staticLetterAudio, "break",
                   {.volume = AmongOthers(broke)});
}
void LetterBehaviour::PlayDeathSound() {
  AudioMixer::Play(audiosources[1], AudioMixer::staticHeroDeathAudio, "crushed");
}
