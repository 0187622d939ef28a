/*
 * Once a frame Advance lets the sources notice a changed clip, replaces a lost device, shares the
 * voices out and only then moves the sources on in time. Sources and voices stay apart: a source
 * without a voice still advances, and gets one later at the position it has reached by then.
 * Listeners and zones enter and leave the lists here as they are enabled and disabled.
 */
#include "engine/sound/loudspeaker.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/math.h"
#include "engine/object/object.h"
#include "engine/sound/audio_listener.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/reverb_zone.h"
#include "engine/sound/voices.h"
#include "engine/time/time.h"

COMPONENTS(AudioListener, ReverbZone);

namespace {

constexpr float kInaudible = 0.001f;  // 60 dB below full
constexpr float kHold = 1.25f;        // so much louder must another be to take over a voice
constexpr float kMurmur = 0.3f;       // of its volume is left while all is faint
constexpr float kSinks = 1.2f;        // of it, a second
constexpr float kRises = 3;           // sooner: something has happened
constexpr double kLooks = 1;          // seconds until it looks for its loudspeaker again

std::vector<AudioListener*> listeners;
std::vector<vec2> ears{vec2(0)};
std::vector<ReverbZone*> zones;
std::function<void(const Tone&)> listener;

void PlaceEars() {
  // Without a listener the ears stay where they last were, at first the origin, so ears[0] is
  // there for FromNearestEar.
  if (listeners.empty()) return;
  ears.clear();
  for (AudioListener* listener : listeners) ears.push_back(listener->transform().position());
}

vec2 FromNearestEar(vec2 place) {
  vec2 nearest = place - ears[0];
  for (vec2 ear : ears)
    if (glm::length(place - ear) < glm::length(nearest)) nearest = place - ear;
  return nearest;
}

// What the place of a source makes of its sound.
struct Placed {
  float gain = 1, side = 0;
};
Placed Place(const AudioSource& source) {
  if (source.blend <= 0) return {};
  vec2 way = FromNearestEar(source.transform().position());
  float distance = glm::length(way), fading = source.far - source.near;
  // With near 1 and far 50, a distance of 25.5 gives 24.5 / 49 = 0.5. If far isn't beyond near,
  // the sound ends sharply at near and nothing is divided by zero.
  float gain = fading > 0 ? Clamp01((source.far - distance) / fading) : distance <= source.near;
  // Close by it stands for the most part in front of the ear, so passing it is no jump.
  float side = distance > 0 ? way.x / std::max(distance, source.near) : 0;
  side *= source.blend * (1 - source.spread / 180);
  return {Lerp(1, gain, source.blend), std::clamp(side, -1.0f, 1.0f)};
}

void TakeEcho() {
  if (zones.empty()) Voices::SetEcho(0, 0);
  else Voices::SetEcho(zones.back()->seconds, zones.back()->gain);
}

}  // namespace

void AudioListener::Enabled() { listeners.push_back(this); }
void AudioListener::Disabled() { std::erase(listeners, this); }

void ReverbZone::Enabled() {
  zones.push_back(this);
  TakeEcho();
}
void ReverbZone::Disabled() {
  std::erase(zones, this);
  TakeEcho();
}

double Loudspeaker::next_look_ = 0;
bool Loudspeaker::lost_ = false;
float Loudspeaker::volume_ = 1, Loudspeaker::murmur_ = 1;
bool Loudspeaker::paused_ = false, Loudspeaker::faint_ = false;

std::vector<AudioSource*>& Loudspeaker::sounding() {
  // Never deleted, so a source that ends late in the shutdown still finds the list.
  static auto* sounding = new std::vector<AudioSource*>;
  return *sounding;
}

void Loudspeaker::Open(bool headless, const std::string& recording) {
  Voices::Open(headless, recording);
  if (!headless && !Voices::open()) Log::Note("no sound device: the game plays on in silence");
  TakeEcho();
}

void Loudspeaker::Close() {
  // Voice numbers mean nothing once the voices are closed, so the sources give them back first.
  for (AudioSource* source : sounding()) source->Hush();
  Voices::Close();
  lost_ = false;
}

void Loudspeaker::LookForAnother() {
  if (Time::real_now() < next_look_) return;
  next_look_ = Time::real_now() + kLooks;
  // After a failed reopening Voices::lost() says false, as there is no device to ask; lost_ keeps
  // the search going. Close() clears it, so it is set last.
  if (!lost_ && !Voices::lost()) return;
  Close();
  Voices::Open(false, "");
  TakeEcho();
  lost_ = !Voices::open();
}

void Loudspeaker::Listen(std::function<void(const Tone&)> new_listener) {
  listener = std::move(new_listener);
}

void Loudspeaker::Advance(float seconds) {
  for (AudioSource* source : sounding()) source->NoticeClip();
  LookForAnother();
  murmur_ = MoveTowards(murmur_, faint_ ? kMurmur : 1, (faint_ ? kSinks : kRises) * seconds);
  if (Voices::open()) LendVoices();
  Voices::Ease(seconds);
  Voices::Record(seconds);
  // LendVoices has already hushed every source by now; none moves on, so each resumes where it
  // stood.
  if (paused_) return;
  std::erase_if(sounding(), [seconds](AudioSource* source) { return !source->MoveOn(seconds); });
}

void Loudspeaker::LendVoices() {
  struct Candidate {
    AudioSource::Head* head;
    Tone tone;
    float rank;
  };
  // Kept between frames for its memory only. The heads may lie in over_, so that must not grow or
  // shrink until the last loop is done.
  static auto& candidates = *new std::vector<Candidate>;
  candidates.clear();
  PlaceEars();

  for (AudioSource* source : sounding()) {
    float gain = volume_ * (source->clear ? 1 : murmur_) * source->volume;
    // What scrapes or rolls somewhere stands still with the time; music goes on.
    bool stands = source->loop && source->blend > 0 && Time::scale() == 0;
    // The negated comparisons also catch NaN, which would upset the ranking.
    if (paused_ || stands || source->mute || !(source->pitch > 0) || !(gain > kInaudible)) {
      source->Hush();
      continue;
    }
    Placed placed = Place(*source);
    auto consider = [&](AudioSource::Head& head, float gain, bool loop) {
      if (!(gain > kInaudible)) return head.Cut();
      Tone tone{head.clip.get(),   head.position, gain, source->pitch, placed.side, loop,
                source->blend > 0, source->eases};
      // A held voice at gain 0.4 ranks as 0.5: a newcomer at 0.45 doesn't get it, one at 0.51
      // does. Otherwise two equally loud sounds could swap a voice every frame.
      candidates.push_back({&head, tone, head.voice < 0 ? gain : gain * kHold});
    };
    if (source->playing() && source->wait_ <= 0)
      consider(source->head_, gain * placed.gain, source->loop);
    for (auto& head : source->over_) consider(head, gain * placed.gain * head.volume, false);
  }

  size_t lent = std::min<size_t>(candidates.size(), Voices::kCount);
  // Only who is among the loudest matters, not their order, so a full sort isn't needed.
  std::nth_element(candidates.begin(), candidates.begin() + lent, candidates.end(),
                   [](const Candidate& a, const Candidate& b) { return a.rank > b.rank; });
  for (size_t i = lent; i < candidates.size(); ++i) candidates[i].head->Cut();
  for (size_t i = 0; i < lent; ++i) {
    AudioSource::Head& head = *candidates[i].head;
    // Told only if it gets a voice in the frame it begins; one that becomes audible later isn't
    // reported.
    if (listener && head.fresh) listener(candidates[i].tone);
    if (head.voice < 0) head.voice = Voices::Begin(candidates[i].tone);
    else Voices::Adjust(head.voice, candidates[i].tone);
  }
}
