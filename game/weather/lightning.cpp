// A storm strikes through the sky now and then. For that moment one reads what the land lacks: the
// masks are letters.
#include "game/weather/lightning.h"

#include "engine/animation/animator.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/environment/water_mirror.h"
#include "game/foundation/random_tools.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/sound/play_audio.h"

namespace {

constexpr float kFirst = 1.5f;      // seconds until the first strike
constexpr int kRest = 10;           // seconds from one to the next,
constexpr int kLongestRest = 20;    // and always less than so many
constexpr float kDecay = 0.06f;     // what a flash loses with each physics step,
constexpr float kFastDecay = 0.1f;  // or as much as that
constexpr float kNear = 75;         // units; he sees none farther away
constexpr float kAnnounced = 1;     // seconds before it strikes the sky begins to glimmer,
constexpr float kGlimmer = 0.16f;   // so bright at last
constexpr float kPitches[] = {0.9f, 0.95f, 1, 1.05f};
constexpr float kAnother = 0.05f;  // higher, where it would be the last one's

class Lightning : public Component, public Strikes {
 public:
  std::vector<Ref<Object>> lightningMasks;
  float lightningIntensity = 1.2f, lightMaskIntensity = 0.9f;
  SortingLayer lightMaskLayer;
  int lightMaskSortingOrder = 0;
  Color color;
  Ref<SpriteRenderer> sky;  // lights up
  bool lightningActive = true;
  Ref<Object> bolt;  // the stroke itself, made of renderers; it stands elsewhere every time
  float boltReach = 0;
  std::vector<Ref<Animator>> places;  // that it may hit; each says so itself: see weather/strike

  void Create() override {
    if (bolt) {
      stroke_ = bolt->GetAllBelow<SpriteRenderer>(Include::Everything);
      home_ = bolt->transform().local_position();
    }
    World::lightningMasks = List<Ref<Object>>(lightningMasks);
    Show(0);
  }
  void Enabled() override {  // also after a drain has held the storm
    StopRoutines();
    RandomLightning(kFirst);
  }
  void Disabled() override {  // in the middle of a flash, perhaps
    intensity_ = gathers_ = 0;
    Show(0);
  }
  void Start() override { GetLigtMasks(); }

  void StartLightning(float waitTime, float thisIntensity, float thisDecay) override {
    Run(Strike(waitTime, thisIntensity, thisDecay));
  }
  void RandomLightning(float waitTime) {
    StartLightning(waitTime, lightningIntensity, Whim::Real(kDecay, kFastDecay));
  }

  void GetLigtMasks() {
    lightningMasks = FindAllTagged("lightning_mask");
    for (const Ref<Object>& mask : lightningMasks)
      if (Ref<SpriteRenderer> letter = mask->Get<SpriteRenderer>()) {
        letter->materialColor = color;
        letter->materialColor.a = 0;
        letter->color = {};
        letter->sortingLayer = lightMaskLayer;
        letter->order = lightMaskSortingOrder;
      }
    World::lightningMasks = List<Ref<Object>>(lightningMasks);
  }

  void Step() override {
    if (intensity_ > 0) MakeLightning();
  }
  // It gathers before it strikes.
  void Frame() override {
    if (intensity_ > 0 || gathers_ <= 0) return;
    gathers_ -= Time::delta();
    float rise = 1 - std::max(gathers_, 0.0f) / kAnnounced;
    Show(gathers_ > 0 ? kGlimmer * rise * (0.5f + 0.5f * std::sin(rise * 40)) : 0);
  }

 private:
  Routine Strike(float wait, float intensity, float decay) {
    co_await Seconds(std::max(wait - kAnnounced, 0.0f));
    if (intensity > 0 && lightningActive && DistanceToHero() < kNear) {
      gathers_ = std::min(wait, kAnnounced);
      if (!places.empty())
        if (Ref<Animator> place = myClasses::MyRandom::RandomElement(places))
          place->SetTrigger("strike");
      if (Ref<Audio> voice = object().Get<Audio>()) voice->Sound("gather");
    }
    co_await Seconds(std::min(wait, kAnnounced));
    if (lightningActive && DistanceToHero() < kNear) {
      intensity_ = intensity;
      decay_ = decay;
      gathers_ = 0;
      if (bolt)
        bolt->transform().SetLocalPosition(home_ + vec3(Whim::Real(-boltReach, boltReach), 0, 0));
    }
    PlayThunderAudio();
    // Where it can hit something, it is a part of the play.
    int rest = places.empty() ? Whim::Int(kRest, kLongestRest) : Random::Int(kRest, kLongestRest);
    RandomLightning(static_cast<float>(rest));
  }

  float DistanceToHero() const {
    return World::hero ? glm::distance(World::hero->transform().position(), transform().position())
                       : kNear;
  }

  void MakeLightning() {
    float bright = std::abs(Whim::InSphere().x) * intensity_;
    intensity_ -= decay_;
    Show(intensity_ > 0 ? bright : 0);
  }
  void Show(float bright) {
    color.a = bright;
    if (sky) sky->materialColor = color;
    WaterMirror::Flash(bright);
    for (const Ref<SpriteRenderer>& stroke : stroke_)
      if (stroke) stroke->materialColor.a = intensity_ > 0 ? Clamp01(bright * 2) : 0;
    for (const Ref<Object>& mask : lightningMasks)
      if (Ref<SpriteRenderer> letter = mask ? mask->Get<SpriteRenderer>() : nullptr) {
        letter->color = {};  // a death has hidden it
        letter->materialColor.a = bright * lightMaskIntensity;
      }
  }

  // Never twice the same.
  void PlayThunderAudio() {
    Ref<Audio> voice = object().Get<Audio>();
    Ref<AudioSource> thunder = voice ? voice->GetAudiosource(0) : nullptr;
    std::span<const LoudClip> claps =
        voice ? Named(voice->audioClips, "thunder") : std::span<const LoudClip>();
    if (!thunder || claps.empty()) return;
    const LoudClip& clap = claps[Whim::Int(0, static_cast<int>(claps.size()))];
    float pitch = kPitches[Whim::Int(0, std::size(kPitches))];
    thunder->pitch = pitch == thunder->pitch ? pitch + kAnother : pitch;
    myClasses::Sound::ReplaceClipAndPlayAudio(thunder, clap.clip, clap.volume);
  }

  std::vector<Ref<SpriteRenderer>> stroke_;
  vec3 home_{0};
  float intensity_ = 0, decay_ = 0;
  float gathers_ = 0;  // seconds until it strikes

  BOOST_DESCRIBE_CLASS(Lightning, (Component),
                       (lightningMasks, lightningIntensity, lightMaskIntensity, lightMaskLayer,
                        lightMaskSortingOrder, color, sky, lightningActive, bolt, boltReach, places,
                        StartLightning, RandomLightning, GetLigtMasks),
                       (), ())
};

// Beside it, for clips: a press that waits for letters begins anew.
class LightningAnimationEvents : public Component {
 public:
  Ref<Object> heavyScript;

  void ResetHeavyScript() {
    if (heavyScript) heavyScript->SendToAny("ResetHeavy");
  }
  void ResetHeavyLights() {}  // its lights go out by themselves, whatever a clip says

 private:
  BOOST_DESCRIBE_CLASS(LightningAnimationEvents, (Component),
                       (heavyScript, ResetHeavyScript, ResetHeavyLights), (), ())
};

COMPONENTS(Lightning, LightningAnimationEvents);

}  // namespace
