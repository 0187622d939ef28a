// How the hero feels, and what of it is seen and heard. Gas poisons him, fear stings him, golden
// light heals.
#pragma once
#include "game/hero/hero_controller.h"

class AudioVolumes;
class Overlay;

struct HeroController::Moods {
  HeroController& hero;

  // ---- gas
  bool inGas = false;
  int gasClouds = 0;    // that some part of him is in
  float energy = 0;     // that it has taken; 1 is death
  Ref<Overlay> paper;   // which darkens
  bool looked = false;  // for it
  void CheckGas();      // each frame in which he is free
  void GasOverlay();

  // ---- fear and gold: each frame, also behind the menu
  void PulseWhileIntoxicated();
  void UpdateIntoxicationEnd();
  void Heal();
  bool InsideOtherGoldenSonar() const;

  // ---- music
  Ref<AudioVolumes> ambientMusicVolumes;
  static bool Incave();
  bool FearAndHateFight();
  void GetAmbientMusicVolumes();
  void CheckAmbientAudio();
  void FadeAmbientMusicVolume(int clipIndex, bool condition);
  void LeadAmbientMusic(int track, int tracks);
  bool TrackFadesIn(int track) const;
  void DrownMusic(bool condition);
  void FadeStingMusicIn(bool stingFromCeiling);
  void FadeGoldenSonarMusicIn();
  void FadeNeutralMusicIn();
  void GotoCleanBubbleAudio();

  void ChangeHeroLight(bool enabled, float positionIndex);
};
