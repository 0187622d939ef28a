// A thing of the level that acts while its word is spelled: a lift, a gate, a rain cloud. What it
// does is its kind; asset_kinds.cpp has one row for each.
//
// Words drive it through their engine (see word_craft.h). Levers and other things do so, too, but
// without a word.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/object/object.h"

class Letter;

class Assets : public Component {
 public:
  // clang-format off
  enum AssetType {
    none, empty, simple, simple_Cinematic_Camera, bossfight, reverse_electricity, reverse,
    animator_speed, rotor, reverse_with_continue, ping_pong_reverse, drain, escape, toggle,
    toggle_censor, censor, spans, double_spans, multiple, gas_cloud, feed_mashine, shoot_machine,
    load_machine, crush_chapter_2, split_machine, animation_container, door, solid_wall, past_pillar,
    moving_cut_lift, wcs_as_bools, CutRope, Boss_Fight
  };
  // clang-format on

  // ---- set by the template
  AssetType assetType = none;
  Ref<Animator> myAnimator;         // none: the main one of its object
  bool isActivatedAtStart = false;  // its parameter "activate"
  float defaultStateStartTime = 0;  // how far its first state has come, 0 to 1
  // By number, the states that it goes through forwards, and those that lead back.
  std::vector<std::string> animationStates, reverseAnimationStates;
  std::vector<Ref<Assets>> childAssets;         // they act with it
  std::vector<Ref<Object>> triggerObjects;      // what its kind switches on or needs
  bool activateTriggerObjectsJustOnce = false;  // their particles come the first time only
  Ref<Transform> particlesParent;               // of what its clips let out

  bool keepActivated = false;  // it goes on when its word breaks

  // ---- notes of the word-crafting engine
  std::vector<std::string> wordCraftWords;  // that drive it, the last one used first
  std::string usedWcWord;                   // the one that drives it now, if any
  std::string activationWordCraft;          // the same, kept for the call that stops it
  int hWcI = -1;                            // number of that word in the last check
  Ref<Letter> firstWCLetter;                // of that word
  float distanceToWcWord = 10000;           // how far to the side it was spelled

  // Its segment tells what it was made from, and the words that it waits for: "up-rise".
  void SetWCList(const std::string& assetName, const std::string& words);

  // Begins or stops to act. The letter is the body in the middle of the word; none when the word
  // fell apart, or when something else than a word calls.
  virtual void ActivateAsset(bool condition, const std::string& wordCraft,
                             Ref<Transform> centerWcLetter);

  // ---- for clips
  void Activate(bool condition);
  void Trigger(const std::string& animationState);
  void WaterToLow();
  void WaterNotToLow();
  void WaterFillingUp();
  void WaterNotFillingUp();
  void EmitParticles();
  void StopParticlesEmition();

  void Start() override;
  void Frame() override;

 protected:
  void CheckAchivement(const std::string& word);  // one of several words has solved the puzzle

 private:
  struct Kinds;  // asset_kinds.cpp
  void BeginKind();
  void ActAsKind(bool on, const std::string& word);
  void ContinueKind();
  void SetParticlesEmission(bool on);

  std::string mName;                         // of its template
  std::vector<std::string> mVersatileWords;  // any of them solves it
  bool assetActivated = false;               // it goes forwards, not back
  bool alreadyDone = false;                  // what happens only once has happened
  float rain_speed_ = 0;                     // of a drain: how the rain gets louder, a second

  BOOST_DESCRIBE_NESTED_ENUM(AssetType, none, empty, simple, simple_Cinematic_Camera, bossfight,
                             reverse_electricity, reverse, animator_speed, rotor,
                             reverse_with_continue, ping_pong_reverse, drain, escape, toggle,
                             toggle_censor, censor, spans, double_spans, multiple, gas_cloud,
                             feed_mashine, shoot_machine, load_machine, crush_chapter_2,
                             split_machine, animation_container, door, solid_wall, past_pillar,
                             moving_cut_lift, wcs_as_bools, CutRope, Boss_Fight)
  BOOST_DESCRIBE_CLASS(Assets, (Component),
                       (assetType, myAnimator, isActivatedAtStart, defaultStateStartTime,
                        animationStates, reverseAnimationStates, childAssets, triggerObjects,
                        activateTriggerObjectsJustOnce, particlesParent, Activate, Trigger,
                        WaterToLow, WaterNotToLow, WaterFillingUp, WaterNotFillingUp, EmitParticles,
                        StopParticlesEmition),
                       (), ())
};
