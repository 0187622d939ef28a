/*
 * Turns a request for a sound, given as a name or an index string, into a clip on one of the
 * object's sources. Names go through Find and a pick among the clips that share the name; index
 * strings are split into numbers, which Has checks before a clip is touched. Both ways end in
 * Play. Frame carries out the one fade that a voice can have under way.
 */
#include "game/sound/audio.h"

#include "engine/animation/animators.h"
#include "engine/animation/clip.h"
#include "engine/number.h"
#include "engine/object/object.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/play/rules.h"
#include "game/sound/audio_mixer.h"
#include "game/sound/play_audio.h"
#include "game/sound/recorded_pitches.h"

COMPONENTS(Audio, Audio_Teleporter);

namespace {

constexpr float kFadeSpeed = 2;  // volume a second
// These lie 0.05 apart, so a pitch raised by kOtherPitch is the next in the row, and 1.05 becomes
// 1.1.
constexpr std::array kPitches = {0.9f, 0.95f, 1.0f, 1.05f};
constexpr float kOtherPitch = 0.05f;  // higher than the one that it must not be

int NumberOf(std::string_view text) {
  // In a text of blanks alone the search gives npos: the min keeps remove_prefix within bounds,
  // and below npos + 1 wraps to 0, which leaves the text empty.
  text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
  text = text.substr(0, text.find_last_not_of(' ') + 1);
  int number = 0;
  return ReadNumber(text, number) ? number : 0;
}

// The numbers between the dashes of an index string. What is no number counts as 0.
struct Indexes {
  explicit Indexes(std::string_view text) {
    // "1-1-4" gives 1, 1 and 4 with a count of 3. Numbers after the third are counted but not
    // kept, so a caller can still tell that there were too many.
    for (size_t dash = 0; dash != text.npos; ++count) {
      dash = text.find('-');
      if (count < std::ssize(values)) values[count] = NumberOf(text.substr(0, dash));
      text.remove_prefix(dash + 1);  // after the last one that is nothing
    }
  }
  int count = 0;
  std::array<int, 3> values{};
};

// Index strings begin with a number, and have another one behind a dash.
bool IsName(std::string_view text) {
  // Digits alone, such as "20", are no name either: they make one index, too few to play anything.
  return text.find('-') == text.npos && text.find_first_not_of(" 0123456789") != text.npos;
}

std::string Lacks(const Audio& voice, std::string_view name) {
  return Log::Join("there is no sound \"", name, "\"; there is ", NamesOf(voice.audioClips));
}

// A clip that asks a voice for what it can't say.
std::string CheckSound(const Object& object, const ClipEvent& event) {
  Ref<Audio> voice = object.Get<Audio>();
  bool sounds = event.method == "Sound" || event.method == "ChangeMusic" ||
                event.method == "PlayAudio_Source_Audio";
  const std::string* name = voice && sounds && !event.values.empty()
                                ? std::get_if<std::string>(&event.values[0])
                                : nullptr;
  return name && IsName(*name) && Named(voice->audioClips, *name).empty() ? Lacks(*voice, *name)
                                                                          : "";
}
const bool checked = Animators::CheckEvents(CheckSound);

}  // namespace

void Audio::Create() {
  if (audioSources.empty()) audioSources = object().GetAll<AudioSource>();
}

void Audio::Frame() {
  Ref<AudioSource> fading = GetAudiosource(fading_source_);
  if (!fading) return;
  fading->volume = MoveTowards(fading->volume, 0, kFadeSpeed * Time::delta());
  // The source isn't stopped here; it only stays at volume 0.
  if (fading->volume == 0) fading_source_ = -1;
}

bool Audio::Has(int source, int clip) const {
  return GetAudiosource(source) && clip >= 0 && clip < std::ssize(audioClips);
}

void Audio::Play(int source, const LoudClip& sound) {
  if (Ref<AudioSource> voice = GetAudiosource(source))
    myClasses::Sound::ReplaceClipAndPlayAudio(voice, sound.clip, sound.volume);
}

int Audio::Find(std::string_view name) const {
  int first = IndexOf(audioClips, name);
  // A voice without clips may be silent, so a missing name is logged only where there are others
  // to choose from.
  if (first < 0 && !audioClips.empty()) Log::Error(object().path(), ": ", Lacks(*this, name));
  return first;
}

void Audio::Sound(const std::string& name) {
  // Find logs the missing name, and leaving here means that AnyOf has something to pick from.
  if (Find(name) < 0) return;
  const LoudClip& one = AnyOf(Named(audioClips, name));
  Play(one.source, one);
}

void Audio::PlayAudio_Source_Audio(const std::string& source_audio) {
  if (IsName(source_audio)) return Sound(source_audio);
  Indexes indexes(source_audio);
  auto [source, clip, _] = indexes.values;
  // A third number is ignored: "1-1-4" plays clip 1 on source 1.
  if (indexes.count >= 2 && Has(source, clip)) Play(source, audioClips[clip]);
}

void Audio::RandomizeAudio_Source_startIndex_endIndex(
    const std::string& source_startIndex_endIndex) {
  if (IsName(source_startIndex_endIndex)) return Sound(source_startIndex_endIndex);
  Indexes indexes(source_startIndex_endIndex);
  auto [source, first, last] = indexes.values;
  // The last clip is included: "1-1-4" takes 4 - 1 + 1 = 4 clips, from 1 to 4. Without first <=
  // last, "0-4-1" would ask for -2 clips, which as an unsigned size is huge.
  if (indexes.count == 3 && Has(source, first) && Has(source, last) && first <= last)
    Play(source, AnyOf(std::span(audioClips).subspan(first, last - first + 1)));
}

void Audio::PlayWithNoInterruption(int audioSource, int audioClip) {
  if (Has(audioSource, audioClip))
    AudioMixer::Play(audioSources[audioSource], audioClips, audioClip, {.interrupts = false});
}

Ref<AudioSource> Audio::GetAudiosource(int sourceIndex) const {
  bool known = sourceIndex >= 0 && sourceIndex < std::ssize(audioSources);
  return known ? audioSources[sourceIndex] : nullptr;
}

void Audio::StopSound_AudioSource(int audioSource) {
  if (Ref<AudioSource> source = GetAudiosource(audioSource)) source->Stop();
}

void Audio::DoNotLoopAudio(int audioSourceIndex) {
  if (Ref<AudioSource> source = GetAudiosource(audioSourceIndex)) source->loop = false;
}

void Audio::FadeAudioDown_AudioSource(int thisAudioSourceIndex) {
  // A voice fades one source at a time: a second call takes over, and the former source stays at
  // the volume it had reached.
  if (GetAudiosource(thisAudioSourceIndex)) fading_source_ = thisAudioSourceIndex;
}

void Audio::ApplyPitch(Ref<AudioSource> myAudioSource, float pitch) {
  if (myAudioSource) myAudioSource->pitch = pitch;
}

void Audio::ApplyRandomPitch(Ref<AudioSource> myAudioSource, bool compareWithExternPitch,
                             float externPitch, bool savePitch) {
  float pitch = kPitches[Whim::Int(0, kPitches.size())];
  // Half a step of tolerance, since floats that mean the same pitch may differ slightly. A source
  // at 0.95 that draws 0.95 again gets 1.0.
  auto sounds_like = [pitch](float other) { return std::abs(pitch - other) < kOtherPitch / 2; };
  if ((compareWithExternPitch && sounds_like(externPitch)) || sounds_like(myAudioSource->pitch))
    pitch += kOtherPitch;
  ApplyPitch(myAudioSource, pitch);
  if (savePitch) RecordedPitches::RecordPitch(object().name(), pitch);
}

void Audio::PlayLeapOfFaithJumpClip() {
  if (object().parent() && object().parent()->name() == "letter_o") Sound("jump");
}

void Audio::PlayHateScream() {
  if (!Holds(Rule::silent_hate)) Sound("scream");
}

void Audio_Teleporter::PlayTeleportingAudio() {
  if (teleporterIndex == 0) Sound("teleport");
}
