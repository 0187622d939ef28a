#include "engine/sound/audio_source.h"

#include <cmath>
#include <utility>

#include "engine/object/object.h"
#include "engine/resources/limits.h"
#include "engine/sound/loudspeaker.h"
#include "engine/sound/voices.h"
#include "engine/time/time.h"

COMPONENTS(AudioSource);
const Limits<AudioSource> limits{
    {"volume", 0, 1}, {"eases", 0, 1}, {"blend", 0, 1}, {"near", 0, 20000}, {"far", 0, 20000}};

static constexpr int kOver = 4;  // sounds that lie over each other, for the most part

void AudioSource::Head::Cut() {
  if (voice >= 0) Voices::Cut(voice);
  voice = -1;
}

void AudioSource::Head::Rewind() {
  Cut();
  position = 0;
  fresh = true;
}

bool AudioSource::Head::MoveOn(float seconds, float speed, bool loop) {
  position += seconds * std::max(0.0f, speed);
  double length = clip->length();
  if (position < length) return true;
  if (loop && length > 0) {
    position = std::fmod(position, length);
    return true;
  }
  if (voice >= 0) Voices::RingOut(voice);
  voice = -1;
  return false;
}

// The clip is a plain field, so what another one means is made up for as soon as it matters.
void AudioSource::NoticeClip() {
  if (clip == head_.clip) return;
  head_.Rewind();
  head_.clip = clip;
  state_ = State::Stopped;
  wait_ = 0;
}

void AudioSource::Play() {
  // Not active(): in a creation call this one may not have joined the play yet.
  if (!enabled() || !object().active()) return;
  NoticeClip();
  if (!clip) return;
  if (state_ == State::Playing) head_.Rewind();
  state_ = State::Playing;
  wait_ = 0;
  Join();
}

void AudioSource::PlayIn(float seconds) {
  if (seconds <= 0) return Play();
  head_.Rewind();
  state_ = State::Stopped;
  Play();
  wait_ = seconds;
}

void AudioSource::Pause() {
  NoticeClip();
  if (state_ != State::Playing) return;
  state_ = State::Paused;
  head_.Cut();
}

void AudioSource::Stop() {
  Hush();
  over_.clear();
  head_.Rewind();
  state_ = State::Stopped;
}

void AudioSource::Hush() {
  head_.Cut();
  for (Head& head : over_) head.Cut();
}

float AudioSource::position() const {
  return clip == head_.clip ? static_cast<float>(head_.position) : 0;
}

void AudioSource::SetPosition(float seconds) {
  NoticeClip();
  head_.Cut();
  head_.position = clip ? std::clamp(seconds, 0.0f, clip->length()) : 0;
}

void AudioSource::PlayOver(const Loaded<AudioClip>& clip, float volume) {
  if (!clip || !enabled() || !object().active()) return;
  over_.push_back({clip, volume});
  Join();
}

bool AudioSource::MoveOn(float seconds) {
  // A long frame was a stall that came first, so what was begun in this frame has missed it.
  auto passed = [seconds](Head& head) {
    return std::exchange(head.fresh, false) ? std::min(seconds, Time::real_delta()) : seconds;
  };
  if (state_ == State::Playing) {
    if (wait_ > 0) {
      wait_ -= passed(head_);
    } else if (!head_.MoveOn(passed(head_), pitch, loop)) {
      state_ = State::Stopped;
      head_.Rewind();
    }
  }
  std::erase_if(over_, [&](Head& head) { return !head.MoveOn(passed(head), pitch, false); });
  return joined_ = state_ == State::Playing || !over_.empty();
}

void AudioSource::Join() {
  if (!joined_) Loudspeaker::sounding().push_back(this);
  joined_ = true;
}

AudioSource::~AudioSource() {
  Stop();
  if (joined_) std::erase(Loudspeaker::sounding(), this);
}

void AudioSource::Enabled() {
  over_.reserve(kOver);
  if (autoplay) Play();
}
void AudioSource::Disabled() { Stop(); }
