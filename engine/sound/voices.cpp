#include "engine/sound/voices.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>
#include <sndfile.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/log.h"
#include "engine/sound/audio_clip.h"

namespace {

constexpr int kRate = 48000;
constexpr float kBelowFull = 0.97f;  // the limiter lets peaks rise to full, where a file clips
// More than are lent, so that those given back have long ended when their turn comes again.
constexpr int kVoices = 2 * Voices::kCount;
constexpr float kSlack = 0.1f;  // seconds that the loudspeaker's clock may differ from ours
// Seconds; such a clip is read while it sounds. To read all of it at once took a third of a frame.
constexpr float kLong = 2;

void Give(ALuint buffer, const AudioClip& clip, const std::vector<short>& samples) {
  alBufferData(buffer, clip.channels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
               static_cast<ALsizei>(samples.size() * sizeof(short)), clip.rate());
}

// A long clip that sounds: what comes next waits in a row of short pieces.
class Stream {
 public:
  Stream(ALuint source, const AudioClip& clip, double position, bool loop)
      : source_(source), clip_(clip), reader_(clip, std::max(0.0, position - kLead)) {
    alGenBuffers(kPieces, pieces_);
    for (ALuint piece : pieces_) Queue(piece, loop);
    // OpenAL begins softly only where something came before.
    alSourcef(source, AL_SEC_OFFSET, static_cast<float>(std::min(position, kLead)));
  }
  ~Stream() {
    alSourceStop(source_);
    alSourcei(source_, AL_BUFFER, 0);
    alDeleteBuffers(kPieces, pieces_);
  }

  void ReadOn(bool loop) {
    ALint heard = 0;
    alGetSourcei(source_, AL_BUFFERS_PROCESSED, &heard);
    for (; heard > 0; --heard) {
      ALuint piece;
      alSourceUnqueueBuffers(source_, 1, &piece);
      Queue(piece, loop);
    }
  }

 private:
  static constexpr int kPieces = 8;
  static constexpr float kSeconds = 0.125f;  // each
  static constexpr double kLead = 0.01;      // seconds

  void Queue(ALuint piece, bool loop) {
    static std::vector<short> samples;
    reader_.Read(samples, std::lround(kSeconds * static_cast<float>(clip_.rate())), loop);
    if (samples.empty()) return;
    Give(piece, clip_, samples);
    alSourceQueueBuffers(source_, 1, &piece);
  }

  ALuint source_;
  const AudioClip& clip_;
  AudioReader reader_;
  ALuint pieces_[kPieces];
};

struct Voice {
  ALuint source = 0;
  const AudioClip* clip = nullptr;
  std::unique_ptr<Stream> stream;  // of a long clip
  bool lent = false;
  float gain = 0, eases = 0;
  float risen = 1;  // so much of its gain is heard
  bool sinks = false;
};

struct Speaker {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  std::array<Voice, kVoices> voices;
  std::vector<int> free;  // the one that was given back first comes first
  std::unordered_map<const AudioClip*, ALuint> buffers;
  ALuint walls = 0, echo = 0;

  SNDFILE* recording = nullptr;
  double owed = 0;  // samples that the recording lacks, a part of one included
  std::vector<float> samples;
};
Speaker& speaker = *new Speaker;  // clips in static fields end after everything else

ALuint BufferOf(const AudioClip& clip) {
  ALuint& buffer = speaker.buffers[&clip];
  if (buffer) return buffer;
  alGenBuffers(1, &buffer);
  Give(buffer, clip, clip.Read());
  return buffer;
}

void SetGain(const Voice& voice) { alSourcef(voice.source, AL_GAIN, voice.gain * voice.risen); }

void PlayFrom(Voice& voice, const Tone& tone) {
  voice.stream.reset();
  if (tone.clip->length() >= kLong) {
    voice.stream = std::make_unique<Stream>(voice.source, *tone.clip, tone.position, tone.loop);
  } else {
    alSourcei(voice.source, AL_BUFFER, static_cast<ALint>(BufferOf(*tone.clip)));
    // OpenAL begins at the start when it is sent to the very end.
    double last = tone.clip->length() - 2.0 / tone.clip->rate();
    alSourcef(voice.source, AL_SEC_OFFSET, static_cast<float>(std::min(tone.position, last)));
  }
  alSourcePlay(voice.source);
}

}  // namespace

bool Voices::open() { return speaker.context; }

bool Voices::lost() {
  ALCint connected = ALC_TRUE;
  if (speaker.context) alcGetIntegerv(speaker.device, ALC_CONNECTED, 1, &connected);
  return !connected;
}

void Voices::Open(bool headless, const std::string& recording) {
  if (headless && recording.empty()) return;
  if (headless) {
    SF_INFO info{.samplerate = kRate, .channels = 2, .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
    speaker.recording = sf_open(recording.c_str(), SFM_WRITE, &info);
    if (!speaker.recording) return Log::Error(recording, ": ", sf_strerror(nullptr));
    sf_command(speaker.recording, SFC_SET_CLIPPING, nullptr, SF_TRUE);
    speaker.device = alcLoopbackOpenDeviceSOFT(nullptr);
  } else {
    speaker.device = alcOpenDevice(nullptr);
  }
  // The limiter holds down what many sounds at once would clip. In a recording, whole numbers would
  // be dithered, and the headphones' filters depend on the machine.
  const ALCint played[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};
  const ALCint recorded[] = {ALC_OUTPUT_LIMITER_SOFT,
                             ALC_TRUE,
                             ALC_FORMAT_CHANNELS_SOFT,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_FLOAT_SOFT,
                             ALC_FREQUENCY,
                             kRate,
                             ALC_HRTF_SOFT,
                             ALC_FALSE,
                             0};
  if (speaker.device)
    speaker.context = alcCreateContext(speaker.device, headless ? recorded : played);
  if (!speaker.context) return Close();
  alcMakeContextCurrent(speaker.context);
  alDistanceModel(AL_NONE);
  alGenEffects(1, &speaker.echo);
  alEffecti(speaker.echo, AL_EFFECT_TYPE, AL_EFFECT_REVERB);
  alGenAuxiliaryEffectSlots(1, &speaker.walls);
  for (int i = 0; i < kVoices; ++i) {
    alGenSources(1, &speaker.voices[i].source);
    alSourcei(speaker.voices[i].source, AL_SOURCE_RELATIVE, AL_TRUE);
    speaker.free.push_back(i);
  }
}

void Voices::Close() {
  if (speaker.context) {
    for (Voice& voice : speaker.voices) {
      voice.stream.reset();
      alDeleteSources(1, &voice.source);
    }
    for (auto& [clip, buffer] : speaker.buffers) alDeleteBuffers(1, &buffer);
    alDeleteAuxiliaryEffectSlots(1, &speaker.walls);
    alDeleteEffects(1, &speaker.echo);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(speaker.context);
  }
  if (speaker.device) alcCloseDevice(speaker.device);
  sf_close(speaker.recording);
  speaker = {};
}

int Voices::Begin(const Tone& tone) {
  int index = speaker.free.front();
  speaker.free.erase(speaker.free.begin());
  Voice& voice = speaker.voices[index];
  voice.clip = tone.clip;
  voice.lent = true;
  voice.sinks = false;
  voice.eases = tone.eases;
  voice.risen = tone.eases > 0 && tone.position > 0 ? 0 : 1;
  voice.stream.reset();
  alSourceRewind(voice.source);
  alSourcei(voice.source, AL_BUFFER, 0);
  ALint walls = tone.echoes ? static_cast<ALint>(speaker.walls) : AL_EFFECTSLOT_NULL;
  alSource3i(voice.source, AL_AUXILIARY_SEND_FILTER, walls, 0, AL_FILTER_NULL);
  Adjust(index, tone);
  return index;
}

void Voices::Adjust(int index, const Tone& tone) {
  Voice& voice = speaker.voices[index];
  if (voice.stream) voice.stream->ReadOn(tone.loop);
  voice.gain = tone.gain;
  SetGain(voice);
  alSourcef(voice.source, AL_PITCH, tone.pitch);
  alSource3f(voice.source, AL_POSITION, tone.side, 0, -std::sqrt(1 - tone.side * tone.side));
  alSourcei(voice.source, AL_LOOPING, tone.loop && tone.clip->length() < kLong);
  ALint state;
  alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
  if (state == AL_PLAYING) return;
  // It has ended where it should, if the loudspeaker is a little ahead of us.
  if (state == AL_STOPPED && tone.clip->length() - tone.position < kSlack) return;
  PlayFrom(voice, tone);
}

void Voices::RingOut(int index) {
  speaker.voices[index].lent = false;
  alSourcei(speaker.voices[index].source, AL_LOOPING, AL_FALSE);
  speaker.free.push_back(index);
}

void Voices::Cut(int index) {
  Voice& voice = speaker.voices[index];
  voice.sinks = voice.eases > 0;
  if (!voice.sinks) alSourcef(voice.source, AL_GAIN, 0);  // fades within the next few samples
  RingOut(index);
}

// A stream that sinks lives on what waits in its row.
void Voices::Ease(float seconds) {
  for (Voice& voice : speaker.voices) {
    if (!voice.sinks && (!voice.lent || voice.risen == 1)) continue;
    float step = seconds > 0 ? seconds / voice.eases : 1;
    voice.risen = std::clamp(voice.risen + (voice.sinks ? -step : step), 0.0f, 1.0f);
    voice.sinks = voice.sinks && voice.risen > 0;
    SetGain(voice);
  }
}

void Voices::SetEcho(float seconds, float gain) {
  if (!open()) return;
  alEffectf(speaker.echo, AL_REVERB_DECAY_TIME,
            std::clamp(seconds, AL_REVERB_MIN_DECAY_TIME, AL_REVERB_MAX_DECAY_TIME));
  alEffectf(speaker.echo, AL_REVERB_GAIN, std::clamp(gain, 0.0f, 1.0f));
  alAuxiliaryEffectSloti(speaker.walls, AL_EFFECTSLOT_EFFECT, static_cast<ALint>(speaker.echo));
}

void Voices::Record(float seconds) {
  if (!speaker.recording) return;
  speaker.owed += static_cast<double>(seconds) * kRate;
  int count = static_cast<int>(speaker.owed);
  speaker.owed -= count;
  speaker.samples.resize(2 * count);
  alcRenderSamplesSOFT(speaker.device, speaker.samples.data(), count);
  for (float& sample : speaker.samples) sample *= kBelowFull;
  sf_writef_float(speaker.recording, speaker.samples.data(), count);
}

void Voices::Forget(const AudioClip& clip) {
  for (Voice& voice : speaker.voices)
    if (voice.clip == &clip && voice.lent) return;
  Renew(clip);
}

void Voices::Renew(const AudioClip& clip) {
  for (Voice& voice : speaker.voices) {
    if (voice.clip != &clip) continue;
    if (!voice.lent) voice.clip = nullptr;
    voice.stream.reset();
    alSourceStop(voice.source);
    alSourcei(voice.source, AL_BUFFER, 0);
  }
  auto known = speaker.buffers.find(&clip);
  if (known == speaker.buffers.end()) return;
  alDeleteBuffers(1, &known->second);
  speaker.buffers.erase(known);
}
