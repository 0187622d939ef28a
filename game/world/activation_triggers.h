// Where the hero comes by, other things of the segment wake.
//
//   {"template": "wake", "position": [38, 0],
//    "ActivationTrigger": {"assetType": "Doom", "activationObjects": ["doom"]},
//    "DoomConfiguration": {"walkAfterLanding": true}}
//
// What is woken answers to the call "Activate". Some need to be told more before: a component
// beside the trigger that is an ActivationConfiguration does that.
#pragma once
#include "game/foundation/register.h"
#include "game/world/thing.h"

class Animator;

class ActivationConfiguration {
 public:
  virtual ~ActivationConfiguration() = default;
  virtual void Configure(const std::vector<Ref<Object>>& things) = 0;
};

// Whom it wakes, if they are special. Each kind enters itself, as those of a Trigger do.
struct SleeperKind {
  static constexpr const char* kWhat = "kind of sleeper";
  void (*tell)(const std::vector<Ref<Object>>& things) = nullptr;  // before they wake
  bool answers = true;  // to "Activate"; or else that was all they need
};

class ActivationTrigger : public Component {
 public:
  bool TESTING = false;  // it wakes nobody, for as long as somebody tries out the place
  Entered<SleeperKind> assetType{"Simple"};
  std::vector<ThingRef> activationObjects;
  bool justConfiguration = false;  // they are told at once, and wake when he comes
  bool musicVolumeDown = false;
  Loaded<Template> avtiveActivationTrigger;  // a death brings this, once it was set off

  virtual void Activate();

  void Start() override;
  void TriggerEnter(Collider& other) override;
  void Check(Proof& proof) override;

 protected:
  std::vector<Ref<Object>> Things() const;
  virtual void Wake();

 private:
  bool CheckAssetType();  // whether that was all they need to be told

  bool triggerActivated = false;

  BOOST_DESCRIBE_CLASS(ActivationTrigger, (Component),
                       (TESTING, assetType, activationObjects, justConfiguration, musicVolumeDown,
                        avtiveActivationTrigger, Activate),
                       (), ())
};

// Doesn't wait for him: clips that play from the start, each in its own time.
//
//   "ActivationTrigger_Multiple_Generic": {"activationObjects": ["left post", "right post"],
//    "activationOffsets": [0, 2], "animatorSpeeds": [1, 0.5]}
class ActivationTrigger_Multiple_Generic : public ActivationTrigger {
 public:
  std::vector<float> activationOffsets;  // seconds until it begins; none: at once
  std::vector<float> animatorSpeeds;

  void Start() override { Activate(); }
  void Check(Proof& proof) override;

 protected:
  void Wake() override;

 private:
  static Routine ActivateAssetInSeconds(float seconds, Ref<Animator> animator);

  BOOST_DESCRIBE_CLASS(ActivationTrigger_Multiple_Generic, (ActivationTrigger),
                       (activationOffsets, animatorSpeeds), (), ())
};
