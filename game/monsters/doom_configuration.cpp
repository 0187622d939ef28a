// How a doom is placed in a level.
#include "engine/resources/proof.h"
#include "game/monsters/doom_monster.h"
#include "game/sound/audio.h"
#include "game/sound/audio_volumes.h"
#include "game/world/activation_triggers.h"

namespace {

constexpr float kMusicBegins = 0.5f;  // seconds
constexpr float kTrackReturns = 1;    // seconds

// Beside the trigger that wakes it.
class DoomConfiguration : public Component, public ActivationConfiguration {
 public:
  // With 2 it stops 7.5 units from another doom, otherwise 8.5.
  int doomIndex = 0;
  // If false, the doom's first ActivateWalk only sets it there, and the second makes it walk.
  bool walkAfterLanding = false;
  bool screamSky = false;  // before it looks for anybody
  bool knockoutHero = false;
  float heroKnockoutReactionTime = 0;
  int landingIndex = 0;          // 2: it has no time to look about
  int animationIndex = 0;        // 1: it broods until it walks
  std::string triggerObjectTag;  // of what plays its clip when it lands

  // ---- what is heard from then on; the clips stand beside this
  bool playSegmentMusic = false;
  // The second counts only together with the first: without it no ambience is looked up, and the
  // doom gets none.
  bool changeAmbientVolume = false, passDoomAmbientAudio = false;  // the doom may silence the place
  // Used twice: as the clip that PlaySegmentMusic takes from the Audio beside this, and as what
  // BringTrackBack hands to ChangeVolume.
  int segmentMusicIndex = 0;

  // Things that are no doom are passed over. The music starts once, however many dooms there are.
  void Configure(const std::vector<Ref<Object>>& things) override {
    for (const Ref<Object>& thing : things)
      if (Ref<DoomMonster> doom = thing->Get<DoomMonster>()) ConfigureDoom(*doom);
    if (playSegmentMusic) PlaySegmentMusic();
  }

  void Check(Proof& proof) override {
    Ref<Audio> audio = object().Get<Audio>();
    bool has_music = audio && segmentMusicIndex < static_cast<int>(audio->audioClips.size());
    proof.Expect(!playSegmentMusic || has_music, "segmentMusicIndex", "a clip of its own Audio");
    Ref<ActivationTrigger> wakes = object().Get<ActivationTrigger>();
    if (!wakes) return;
    // A name that finds nothing is passed over here; only a thing that is there and has no
    // DoomMonster fails.
    for (const ThingRef& sleeper : wakes->activationObjects)
      if (Ref<Object> thing = sleeper.In(*this))
        proof.Expect(bool(thing->Get<DoomMonster>()), "walkAfterLanding",
                     "a doom to wake, which \"" + sleeper.name() + "\" isn't");
  }

 private:
  void ConfigureDoom(DoomMonster& doom) {
    doom.doomIndex = doomIndex;
    doom.walkAfterLanding = walkAfterLanding;
    doom.knockoutHero = knockoutHero;
    doom.heroKnockoutReactionTime = heroKnockoutReactionTime;
    // Without a tag the doom keeps the triggerObject it has. LandDoom sets "activate" on the
    // Animator below that object.
    if (!triggerObjectTag.empty()) doom.triggerObject = FindTagged(triggerObjectTag);
    doom.animator->SetBool("doom_scream_sky", screamSky);
    doom.animator->SetInt("doom_landing_index", landingIndex);
    doom.animator->SetInt("animation_index", animationIndex);
    Ref<AudioVolumes> place = changeAmbientVolume ? myClasses::Sound::GetAmbientAudio() : nullptr;
    // From this the doom's HitShakeBegin turns the place's tracks down before its first blow.
    if (place && passDoomAmbientAudio) doom.doomAmbientAudio = place;
    if (place) Run(BringTrackBack(place));
  }

  void PlaySegmentMusic() const {
    const Audio& audio = *object().Get<Audio>();
    AudioSource& source = *audio.GetAudiosource(0);
    const LoudClip& music = audio.audioClips.at(segmentMusicIndex);
    // Whatever source 0 was playing ends at once, and the new clip follows half a second later,
    // looped and at its own volume.
    source.Stop();
    source.clip = music.clip;
    source.volume = music.volume;
    source.loop = true;
    source.PlayIn(kMusicBegins);
  }
  // The Ref is taken by value, so the routine has its own while it waits; the place may be gone by
  // then, so it is tested afterwards.
  Routine BringTrackBack(Ref<AudioVolumes> place) {
    co_await Seconds(kTrackReturns);
    if (place) place->ChangeVolume(segmentMusicIndex);
  }

  BOOST_DESCRIBE_CLASS(DoomConfiguration, (Component),
                       (doomIndex, walkAfterLanding, screamSky, knockoutHero,
                        heroKnockoutReactionTime, landingIndex, animationIndex, triggerObjectTag,
                        playSegmentMusic, changeAmbientVolume, passDoomAmbientAudio,
                        segmentMusicIndex),
                       (), ())
};

COMPONENTS(DoomConfiguration);

}  // namespace
