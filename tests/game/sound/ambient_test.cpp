/*
 * Plays small scenes and writes down which sources sound and how loud, to check how sets of
 * ambience fade, replace one another and obey triggers. The fixture makes the clips and two
 * templates, field and works, which the scenes refer to by name. Most tests open a chapter, send
 * messages or move something, let frames pass and compare the string from Heard. The menu's static
 * values outlast a chapter, so tests that depend on them set them first.
 */
#include "game/sound/audio_volumes.h"

#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/sound/ambient_setup.h"
#include "game/sound/ambient_trigger.h"
#include "tests/game/sound/audio_stage.h"

namespace {

// Ten frames make a second, which is how the frame counts below are to be read.
constexpr float kFrame = 0.1f;

class AmbientTest : public AudioStage {
 protected:
  AmbientTest() {
    for (const char* clip : {"wind", "birds", "hum", "drips", "old", "new"}) MakeClip(clip);
    GiveSet("field", "wind", "birds");
    GiveSet("works", "hum", "drips");
  }

  // A set whose first track is heard from the beginning.
  void GiveSet(const std::string& name, const std::string& first, const std::string& second) {
    Give("templates/" + name + ".json", R"({"name": ")" + name + R"(", "tag": "ambient_audio",
        "AudioVolumes": {"volumeClipsCount": 1, "selectiveFade": true, "tracks": [
          {"audioClip": ")" + first + R"(", "audioVolume": 0.5, "fadeVolumeIn": true,
           "fadeInTimeInSeconds": 4, "fadeOutTimeInSeconds": 4},
          {"audioClip": ")" + second + R"(", "audioVolume": 0.4, "fadeInTimeInSeconds": 1}]}})");
  }

  // All that can be heard now, such as "old 0.5, wind 0.2".
  static std::string Heard() {
    // Names come in the order in which FindAll yields the sources, and the expected strings rely
    // on it. A source that plays at volume 0 is left out.
    std::string heard;
    for (Ref<AudioSource> source : FindAll<AudioSource>())
      if (source->playing() && source->volume > 0)
        heard += Log::Join(heard.empty() ? "" : ", ", source->clip->path(), " ",
                           std::round(source->volume * 100) / 100);
    return heard;
  }
};

TEST_F(AmbientTest, OneSetFadesIntoTheNext) {
  OpenChapter(R"({"name": "world", "tag": "world", "World": {}},
                 {"template": "field"},
                 {"name": "gate", "position": [9, 0], "BoxCollider": {"trigger": true},
                  "AmbientAudioSpawn": {"newAmbientAudioPrefab": "works"}},
                 {"name": "walker", "Body": {"gravityScale": 0}, "BoxCollider": {}})");
  auto listen = [this] {
    for (int seconds = 0; seconds < 3; ++seconds) {
      Frames(10, kFrame);
      Happens(Heard());
    }
  };
  listen();
  FindNamed("walker")->transform().SetPosition(vec2(9, 0));
  listen();
  // One second after the walker enters the gate the sets are level: hum has risen to 0.25 while
  // wind has sunk from 0.5 to 0.25.
  EXPECT_EQ(Take(),
            "wind 0.25\nwind 0.5\nwind 0.5\n"
            "hum 0.25, wind 0.25\nhum 0.5\nhum 0.5\n");
  EXPECT_FALSE(FindNamed("field")) << "it went when it was silent";
  EXPECT_EQ(World::Instance()->ambientAudio, FindNamed("works(Clone)"));
}

TEST_F(AmbientTest, ASetThatNeverFadesGoesAsWell) {
  // The track has a start volume but neither fade times nor fade flags, and its set still has to
  // be removed after it is replaced.
  OpenChapter(R"({"name": "world", "tag": "world", "World": {}},
                 {"name": "field", "tag": "ambient_audio", "AudioVolumes": {"volumeClipsCount": 1,
                   "tracks": [{"audioClip": "wind", "startAudioVolume": 0.5}]}},
                 {"name": "gate", "AmbientAudioSpawn": {"newAmbientAudioPrefab": "works"}})");
  Frames(10, kFrame);
  EXPECT_EQ(Heard(), "wind 0.5");
  FindNamed("gate")->Send("SpawnNewAmbientMusicPrefab");
  Frames(30, kFrame);
  EXPECT_EQ(Heard(), "hum 0.5");
  EXPECT_FALSE(FindNamed("field"));
}

TEST_F(AmbientTest, TriggersDoWhatTheyAreTold) {
  // The text in told goes into the trigger's JSON as it stands. After a wait of 1.8 seconds, a
  // fade of 1 a second has 0.2 left, so old sinks from 0.5 to 0.3. A cross-fade of 4 seconds is
  // half done after two, with new at 0.5 and old at 0. Birds gains 0.1 a frame and gets a single
  // frame after the passed time of 4.85.
  struct {
    const char* told;
    const char* heard;  // two seconds later
  } cases[] = {
      {"", "old 0.5, wind 0.5"},
      {R"("changeVolumeFades": true, "volumeFades": [false, true], "startPlayWithRange": true,
          "playMinIndex": 0, "playMaxIndex": 1)",
       "old 0.5, birds 0.4"},
      {R"("fadeMusicIn": true, "fadeMusicOut": true)", "old 0.2, wind 0.5"},
      {R"("fadeMusicOut": true, "musicFadeSpeed": 1, "waitSeconds": 1.8)", "old 0.3, wind 0.5"},
      {R"("stopMusic": true)", "wind 0.5"},
      {R"("playMusicDeaf": true)", "old 0.3, wind 0.5"},
      {R"("passNewMusicClipToMenu": true, "newMusicIndex": 1, "fadeMusicIn": true)",
       "new 0.3, wind 0.5"},
      {R"("crossFadeMainAudio": true, "newMusicIndex": 1, "crossFadeTimeInSeconds": 4)",
       "new 0.5, wind 0.5"},
      {R"("crossFadeMainAudio": true, "newMusicIndex": 0, "crossFadeTimeInSeconds": 4)",
       "old 0.5, wind 0.5"},
      {R"("fadeInAfterClip": true, "secondClipIndex": 1, "passedTimeToFadeIn": 4.85)",
       "old 0.5, wind 0.5, birds 0.1"},
      {R"("spawnNewAmbientAudio": true)", "old 0.5, hum 0.5"},
      {R"("playSelfAudio": true, "audioClip": 1)", "old 0.5, wind 0.5, new 1"},
      {R"("fadeSpecialMusicUp": true, "specialMusicFadeSpeed": 0.1, "specialMusicVolumeIndex": 1)",
       "old 0.5, wind 0.5"},
  };
  for (const auto& [told, heard] : cases) {
    OpenChapter(Log::Join(R"(
        {"name": "world", "tag": "world", "World": {}}, {"template": "field"},
        {"name": "mixer", "AudioMixer": {"gameMusic": [{"clip": "old", "volume": 0.5}, "new"]}},
        {"name": "music", "tag": "base_music", "Audio": {"audioClips": ["old", "new"]},
         "AudioSource": {}},
        {"name": "gate", "AudioSource": {}, "Audio": {"audioClips": ["old", "new"]},
         "AmbientAudioSpawn": {"newAmbientAudioPrefab": "works"}, "AmbientAudioTrigger": {)",
                          told, "}}"));
    Frames(1, kFrame);
    // This speed is static, so one left by the case before has to be cleared before the music
    // starts.
    Menu::volumeChangeSpeed = 0;
    Menu::LoadMainMusicAudio(false);
    Menu::PlayMusic(false);
    // Three seconds bring wind to its 0.5, so the trigger finds "old 0.5, wind 0.5" in each case.
    Frames(30, kFrame);
    // It is sent twice, so the expected volumes also have to hold when a trigger is set off again
    // at once.
    for (int times = 0; times < 2; ++times) FindNamed("gate")->Send("DoSetup");
    Frames(20, kFrame);
    EXPECT_EQ(Heard(), heard) << told;
  }
}

TEST_F(AmbientTest, ClipsPlayItsTracks) {
  // In one second a fade of 4 seconds moves wind by 0.25: down from 0.5 when PlayClipsAndFade is
  // told false, and up from 0 when PlayAudioSourceDeaf starts it afresh.
  struct {
    const char* name;
    std::vector<Value> told;
    const char* heard;  // a second later
  } cases[] = {
      {"PlayClipsAndFade", {true, 0, 1}, "wind 0.5, birds 0.4"},
      {"PlayClipsAndFade", {false, 0, 0}, "wind 0.25"},
      {"StopAudioClips", {2}, ""},
      {"PlayAudioSource", {1}, "wind 0.5, birds 0.4"},
      {"PlayAudioSourceDeaf", {0}, "wind 0.25"},
  };
  for (const auto& [name, told, heard] : cases) {
    OpenChapter(R"({"template": "field"})");
    Frames(30, kFrame);
    // The cases with one argument let birds fade in by its own flag; at 0.1 a frame it reaches its
    // 0.4 within the second.
    FindNamed("field")->Get<AudioVolumes>()->tracks[1].fadeVolumeIn = told.size() == 1;
    FindNamed("field")->SendValues(name, told.data(), static_cast<int>(told.size()));
    Frames(10, kFrame);
    EXPECT_EQ(Heard(), heard) << name;
  }
}

// Every set is silent in the beginning, and each part of the works has tracks of its own.
TEST_F(AmbientTest, TheSegmentWherePlayBeginsChoosesTheTracks) {
  std::string tracks;
  for (int i = 0; i < 9; ++i) {
    MakeClip(std::to_string(i));
    tracks += Log::Join(i ? ", " : "", R"({"audioClip": ")", i, R"("})");
  }
  // The first pair is written out because it fixes the type of the list; the braces after it have
  // none that could be deduced.
  for (auto [rule, plays] : {std::pair(Rule::works_gate, ""),
                             {Rule::works_hammers, "0123"},
                             {Rule::works_depths, "45"},
                             {Rule::works_heart, "678"}}) {
    LetHold({rule});
    // Segment 7 is past 6 but not past 7, so the first object is destroyed and the second stays.
    Menu::segmentNumber = 7;
    OpenChapter(Log::Join(R"(
        {"name": "gate's", "AmbientAudioSetup": {"destroyAfterSegment": 6}},
        {"name": "works'", "AmbientAudioSetup": {"destroyAfterSegment": 7},
         "AmbientAudioSetupIndustrial": {"ambientAudio": "."},
         "AudioVolumes": {"tracks": [)",
                          tracks, "]}}"));
    Frames(2);
    EXPECT_FALSE(FindNamed("gate's"));
    std::string playing;
    // Heard would pass over tracks that play at volume 0, so the sources are asked directly.
    for (const AmbientTrack& track : FindNamed("works'")->Get<AudioVolumes>()->tracks)
      if (track.audioSource->playing()) playing += track.audioClip->path();
    EXPECT_EQ(playing, plays);
  }
  // Put back by hand: segmentNumber is static and would otherwise reach the next test.
  LetHold({});
  Menu::segmentNumber = 0;
}

TEST_F(AmbientTest, ThingsSoundByTheirKind) {
  OpenChapter(R"(
      {"name": "mixer", "AudioMixer": {"environmentAudio": [{"clip": "hum", "name": "bomber"}],
        "rainAudio": [{"clip": "drips", "name": "rain"}, {"clip": "wind", "name": "gush"}]}},
      {"name": "bomber", "AudioSource": {}, "SoundEvents": {"assetType": "bomber_ambient"}},
      {"name": "drain", "AudioSource": [{}, {}], "SoundEvents": {"assetType": "drain"}},
      {"name": "crane", "AudioSource": {}, "SoundEvents": {"assetType": "crane"}})");
  Frames(2);
  EXPECT_EQ(Heard(), "hum 1, drips 1");
  // Index 1 is the drain's second sound, gush. The crane is sent the same message, but this mixer
  // has no sounds for it, so it adds nothing.
  for (const char* thing : {"drain", "crane"}) FindNamed(thing)->Send("PlaySound", 1);
  EXPECT_EQ(Heard(), "hum 1, drips 1, wind 1");
  // Index 0 is the rain, which began by itself. Gush goes on, so the two can be stopped
  // separately.
  FindNamed("drain")->Send("StopSound", 0);
  EXPECT_EQ(Heard(), "hum 1, wind 1");
}

class EchoTest : public Playground {};

TEST_F(EchoTest, ASegmentHasTheEchoThatItNames) {
  Give("scenes/rooms.json", R"({"objects": [{"name": "echoes",
      "ReverbZonesManager": {"reverbZones": ["cave", "hall", "shed"]}, "children": [
        {"name": "cave"}, {"name": "hall"}, {"name": "shed"}]}]})");
  ASSERT_TRUE(Open("rooms"));
  Ref<Object> echoes = FindNamed("echoes");
  // Index 5 lies beyond the three zones and comes while cave is active, so it shows that such an
  // index also switches the last echo off.
  for (auto [index, heard] : {std::pair(2, "shed"), {0, "cave"}, {5, ""}}) {
    echoes->Send("ActivateReverZone", index);
    std::string active;
    for (Object* room : echoes->children())
      if (room->active()) active += room->name();
    EXPECT_EQ(active, heard) << index;
  }
}

}  // namespace
