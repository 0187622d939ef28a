/*
 * Builds small scenes from JSON and lets real collisions set off breaking, sounds and a change of
 * body type. Bodies mostly start with a fixed velocity and no gravity, so the moment of each blow
 * follows from distance and speed. The results are read from the audio sources and bodies after a
 * set number of frames.
 */
#include "engine/physics/body.h"
#include "game/sound/recorded_pitches.h"
#include "tests/game/sound/audio_stage.h"

namespace {

using CollisionsTest = AudioStage;

// Two flowers, and a letter that is pushed through both.
TEST_F(CollisionsTest, WhatBreaksOneAfterTheOtherPlaysATune) {
  MakeClip("break");
  Give("templates/seeds.json",
       R"({"name": "seeds", "AudioSource": {}, "Audio": {"audioClips": ["break"]}})");
  const std::string flower = R"("BoxCollider": {"trigger": true}, "GameObjectDestroyer": {
    "destroyObject": "star", "destroyTags": ["letter"], "destroyParticles": "seeds",
    "playDestroyParticlesSound": true, "setPitch": "FIXED_ARRAY", "pitchArray": [1, 1.5]},
    "children": [{"name": "star"}])";
  // At 6 units a second the letter meets the flowers at x 2 and 5 one after the other. It carries
  // two colliders, so each flower is touched twice but may break and sound only once.
  Give("scenes/meadow.json",
       R"({"objects": [{"name": "pitches", "RecordedPitches": {}},
    {"name": "first", "position": [2, 0], )" +
           flower + R"(}, {"name": "second", "position": [5, 0], )" + flower +
           R"(}, {"name": "letter", "tag": "letter", "BoxCollider": [{}, {"size": [0.5, 0.5]}],
    "Body": {"gravityScale": 0, "velocity": [6, 0]}}]})");
  ASSERT_TRUE(Open("meadow"));
  Frames(60);
  std::vector<float> pitches;
  for (const Ref<AudioSource>& source : FindAll<AudioSource>()) pitches.push_back(source->pitch);
  // The flowers are separate objects, yet the second takes up the pitch array where the first left
  // off: 1, then 1.5.
  EXPECT_EQ(pitches, (std::vector<float>{1, 1.5f})) << "each breaks once";
  EXPECT_FALSE(FindNamed("star"));
}

// Letters that hit it after 0.1, 0.4 and 1.1 seconds.
TEST_F(CollisionsTest, ABlowIsHeardAtMostTwiceASecond) {
  MakeClip("rattle");
  // The plate's top is at 0.5 and a letter's underside half a unit below its middle, so the one at
  // height 2 falls 2 - 0.5 - 0.5 = 1 unit and hits after 0.1 seconds. Their different x keep the
  // letters from hitting each other.
  Give("scenes/plate.json", R"({"objects": [
    {"name": "plate", "BoxCollider": {"size": [20, 1]}, "Body": {"kinematic": true}, "AudioSource": {},
     "Audio": {"audioClips": ["rattle"]}, "CollisionDetectionForAudio": {"configString": "rattle"}},
    {"tag": "letter", "position": [-5, 2], "BoxCollider": {}, "Body": {"gravityScale": 0, "velocity": [0, -10]}},
    {"tag": "letter", "position": [0, 5], "BoxCollider": {}, "Body": {"gravityScale": 0, "velocity": [0, -10]}},
    {"tag": "letter", "position": [5, 12], "BoxCollider": {}, "Body": {"gravityScale": 0, "velocity": [0, -10]}}]})");
  ASSERT_TRUE(Open("plate"));
  const AudioSource& voice = *FindNamed("plate")->Get<AudioSource>();
  auto wait = [this](float seconds) { Frames(static_cast<int>(seconds * 30), 1 / 30.0f); };
  wait(0.7f);
  EXPECT_TRUE(voice.playing());
  // Started at 0.1, the clip stands at 0.6 after 0.7 seconds. Had the blow at 0.4 restarted it, it
  // would stand at 0.3.
  EXPECT_NEAR(voice.position(), 0.6f, 0.1f) << "the second one came too soon";
  wait(0.7f);
  // At 1.4 seconds the blow at 1.1 has restarted the clip, a full second after the first.
  EXPECT_NEAR(voice.position(), 0.3f, 0.1f);
}

TEST_F(CollisionsTest, WhatHasNoVoiceSoundsLikeALetter) {
  MakeClip("touch");
  // The plank has no clips of its own; the one it plays belongs to the mixer. Of its two sources
  // the second must be used, and the first stay silent.
  OpenChapter(R"({"name": "sounds", "AudioMixer": {"letterCollisionAudio": ["touch"]}},
    {"name": "plank", "BoxCollider": {}, "Body": {"kinematic": true}, "AudioSource": [{}, {}], "AudioMixerPointer": {},
     "CollisionDetectionForAudio": {"pointerString": "PlayLetterHitAudio"}},
    {"tag": "letter", "position": [0, 1.2], "BoxCollider": {}, "Body": {"velocity": [0, -5]}})");
  Frames(10);
  std::vector<Ref<AudioSource>> sources = FindNamed("plank")->GetAll<AudioSource>();
  EXPECT_FALSE(sources[0]->playing());
  EXPECT_TRUE(sources[1]->playing());
}

TEST_F(CollisionsTest, WhatFallsStaysWhereItLands) {
  // The collider and its CollisionEvents sit on the child, while the body that must become
  // kinematic is the parent's.
  Give("scenes/fall.json", R"({"objects": [
    {"name": "ground", "tag": "ground", "position": [0, -3], "BoxCollider": {"size": [20, 1]}},
    {"name": "stone", "Body": {}, "children": [
      {"name": "hull", "BoxCollider": {}, "CollisionEvents": {"makeKinematic": true}}]}]})");
  ASSERT_TRUE(Open("fall"));
  Body& stone = *FindNamed("stone")->Get<Body>();
  EXPECT_FALSE(stone.kinematic);
  Frames(90);
  EXPECT_TRUE(stone.kinematic);
  EXPECT_EQ(stone.velocity, vec2(0));
}

}  // namespace
