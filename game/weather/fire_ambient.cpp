// How a fire sounds from afar: two of its sounds, of which one is slowly drowned by the other, and
// both are the louder, the nearer he comes.
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/sound/play_audio.h"

namespace {

constexpr float kCrossFade = 0.05f;  // of all, in a second
constexpr int kChangesAfter = 40;    // seconds,
constexpr int kAtTheLatest = 60;     // and always before so many

class FireAmbient : public Component {
 public:
  Ref<Audio> audioScript;  // with two sources
  // Between these he comes nearer: at the first it is silent, at the second as loud as can be.
  std::vector<Ref<Transform>> distanceIndexPositions;

  void Enabled() override {
    if (begun_) ChangeLater();
  }

  void Frame() override {
    if (!audioScript || audioScript->audioClips.empty() || distanceIndexPositions.size() < 2)
      return;
    if (World::hero) Approach(World::hero->transform().position().x);
    bool arrived = share_ == (direction_ > 0 ? 1 : 0);
    if (begun_ && (!arrived || (nearness_ > 0 && nearness_ < 1))) CrossFade();
  }

  // The one that can't be heard becomes another, and begins to drown the other.
  void RandomFireAudio() {
    Replace(direction_ < 0 ? 0 : 1);
    direction_ = -direction_;
    ChangeLater();
  }

 private:
  void ChangeLater() {
    CancelCalls(&FireAmbient::RandomFireAudio);
    CallIn(static_cast<float>(Whim::Int(kChangesAfter, kAtTheLatest)),
           &FireAmbient::RandomFireAudio);
  }
  void Approach(float hero) {
    Ref<Transform> first = distanceIndexPositions.at(0), second = distanceIndexPositions.at(1);
    if (!first || !second) return;
    float from = first->position().x, to = second->position().x;
    nearness_ = to > from ? Clamp01((hero - from) / (to - from)) : hero >= to;
    if (std::exchange(begun_, true)) return;
    Replace(0);
    Replace(1);
    CrossFade();
    ChangeLater();
  }

  void CrossFade() {
    share_ = Clamp01(share_ + Time::delta() * kCrossFade * static_cast<float>(direction_));
    Hear(0, share_);
    Hear(1, 1 - share_);
  }
  void Hear(int source, float share) {
    if (Ref<AudioSource> fire = audioScript->GetAudiosource(source))
      fire->volume = nearness_ * share * audioScript->audioClips[clips_[source]].volume;
  }

  // Never the one that sounds already.
  void Replace(int source) {
    int count = static_cast<int>(audioScript->audioClips.size());
    if (count == 0) return;
    int clip = Whim::Int(0, count);
    if (clip == clips_[1 - source]) clip = (clip + 1) % count;
    clips_[source] = clip;
    Ref<AudioSource> fire = audioScript->GetAudiosource(source);
    const LoudClip& sound = audioScript->audioClips[clip];
    myClasses::Sound::ReplaceClipAndPlayAudio(fire, sound.clip, sound.volume, true, 0, true);
    if (fire) fire->volume = 0;  // it comes in by and by
  }

  float share_ = 1;  // of the first source
  int direction_ = 1;
  int clips_[2] = {};
  float nearness_ = 0;
  bool begun_ = false;

  BOOST_DESCRIBE_CLASS(FireAmbient, (Component),
                       (audioScript, distanceIndexPositions, RandomFireAudio), (), ())
};

COMPONENTS(FireAmbient);

}  // namespace
