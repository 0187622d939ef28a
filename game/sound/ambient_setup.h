// Fits the ambience to the segment in which the play begins.
#pragma once
#include "engine/object/object.h"
#include "game/sound/audio_volumes.h"

// Removes a set that belongs to earlier segments.
class AmbientAudioSetup : public Component {
 public:
  int destroyAfterSegment = 0;

  void Create() override;

 private:
  BOOST_DESCRIBE_CLASS(AmbientAudioSetup, (Component), (destroyAfterSegment), (), ())
};

// Begins those of the industrial chapter's nine tracks that belong to the segment.
class AmbientAudioSetupIndustrial : public Component {
 public:
  enum GameState { start, splitWordCrafted };

  GameState gameState = start;
  Ref<AudioVolumes> ambientAudio;

  void SetupIndustrialMusic();
  void SplitWordCrafted() { gameState = splitWordCrafted; }

  void Start() override;

 private:
  BOOST_DESCRIBE_NESTED_ENUM(GameState, start, splitWordCrafted)
  BOOST_DESCRIBE_CLASS(AmbientAudioSetupIndustrial, (Component),
                       (gameState, ambientAudio, SetupIndustrialMusic, SplitWordCrafted), (), ())
};
