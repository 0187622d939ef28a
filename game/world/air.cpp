// What the air of a place sounds like. It belongs to a segment, as its child, comes with him and
// goes with him:
//
//   {"template": "air/gorge"}
//
// A closed place has a ReverbZone beside it, whose echo comes and goes with it.
//
// Beds are even noise in which nothing happens. They swell and sink here, never twice in the same
// way, so nobody hears them begin anew; and now and then something calls. All beds keep one time,
// so a beat that two places share goes on from one into the other. Somebody may play among them: he
// rests whenever the music makes room, and only the rain is left.
#include <numbers>
#include <random>

#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/reverb_zone.h"
#include "engine/time/time.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/sound/loud_clip.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kFade = 4;                     // seconds, as long as the light takes
constexpr float kEases = 0.6f;                 // seconds, where a word or a new scene ends it
constexpr float kRests = 1;                    // seconds, as the music does
constexpr float kGusts[] = {7.3f, 11.9f, 31};  // seconds; together they hardly ever return
constexpr float kFarthest = 0.35f;             // of its loudness, that a call may lack
constexpr vec2 kPitch{0.94f, 1.06f};           // of a call that has no note

struct Bed {
  Loaded<AudioClip> clip;
  float volume = 1;
  float gusts = 0.5f;  // how much of it they take away; 0: it is even
  bool music = false;  // somebody plays it
};
BOOST_DESCRIBE_STRUCT(Bed, (), (clip, volume, gusts, music))

struct Cry {
  std::vector<LoudClip> sounds;  // any one of them
  vec2 every{10, 30};            // seconds from one to the next
  bool tuned = false;            // it has a note, and keeps it
};
BOOST_DESCRIBE_STRUCT(Cry, (), (sounds, every, tuned))

class Air : public Component {
 public:
  std::vector<Bed> beds;
  std::vector<Cry> calls;
  float volume = 1;  // of all of it: a clip may hush it

  void Start() override {
    segment_ = object().GetAbove<WorldTriggers>();
    walls_ = object().Get<ReverbZone>();
    for (const Bed& bed : beds) {
      AudioSource& source = object().Add<AudioSource>();
      source.clip = bed.clip;
      source.loop = true;
      source.eases = kEases;
      beds_.push_back(source);
    }
    for (const Cry& call : calls) {
      voices_.push_back(object().Add<AudioSource>());
      waits_.push_back(Any(call.every));
    }
  }

  void Frame() override {
    bool here = segment_ && World::segment == segment_;
    if (walls_ && walls_->enabled() != here) walls_->SetEnabled(here);
    if (!here && shown_ == 0) return;
    shown_ = MoveTowards(shown_, here ? 1 : 0, Time::delta() / kFade);
    time_ += Time::delta();
    played_ = MoveTowards(played_, Stage::hushed ? 0 : 1,
                          Time::delta() / (Stage::hushed ? kRests : kFade));
    for (size_t i = 0; i < beds.size(); ++i) {
      beds_[i]->volume = shown_ * volume * beds[i].volume * (beds[i].music ? played_ : 1) *
                         (1 - beds[i].gusts * Calm(static_cast<float>(i)));
      if (shown_ == 0) beds_[i]->Stop();
      else if (!beds_[i]->playing()) PlayInTime(*beds_[i]);
    }
    for (size_t i = 0; i < calls.size(); ++i) {
      voices_[i]->volume = shown_ * volume;
      waits_[i] -= Time::delta();
      if (waits_[i] > 0 || !here || calls[i].sounds.empty()) continue;
      waits_[i] = Any(calls[i].every);
      const std::vector<LoudClip>& sounds = calls[i].sounds;
      const LoudClip& sound = sounds[chance_() % sounds.size()];
      voices_[i]->pitch = calls[i].tuned ? 1 : Any(kPitch);
      voices_[i]->PlayOver(sound.clip, sound.volume * Any({1 - kFarthest, 1}));
    }
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(object().GetAbove<WorldTriggers>()), "beds", "to be heard in a segment");
  }

 private:
  static void PlayInTime(AudioSource& bed) {
    bed.Play();
    if (bed.clip)
      bed.SetPosition(static_cast<float>(std::fmod(Time::real_now(), bed.clip->length())));
  }
  // From 0 to 1. Each bed has gusts of its own.
  float Calm(float bed) const {
    float sum = 0;
    for (float seconds : kGusts)
      sum += std::sin(2 * std::numbers::pi_v<float> * time_ / seconds + 2 * bed);
    return 0.5f + sum / 2 / std::size(kGusts);
  }
  float Any(vec2 range) {
    return Lerp(range.x, range.y, static_cast<float>(chance_() % 1000) / 1000);
  }

  Ref<WorldTriggers> segment_;
  Ref<ReverbZone> walls_;
  std::vector<Ref<AudioSource>> beds_, voices_;
  std::vector<float> waits_;  // seconds until the next call
  float shown_ = 0, played_ = 1, time_ = 0;
  std::minstd_rand chance_;  // its own: what he hears changes nothing in the play

  BOOST_DESCRIBE_CLASS(Air, (Component), (beds, calls, volume), (), ())
};

COMPONENTS(Air);

}  // namespace
