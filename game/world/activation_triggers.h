// Where the hero comes by, other things of the segment wake.
//
//   {"template": "wake", "position": [38, 0],
//    "ActivationTrigger": {"assetType": "Doom", "activationObjects": ["doom"]},
//    "DoomConfiguration": {"walkAfterLanding": true}}
//
// What is woken answers to the call "Activate". Some need to be told more before: a component
// beside the trigger that is an ActivationConfiguration does that.
#pragma once
#include <map>

#include "game/world/thing.h"

class Animator;

class ActivationConfiguration {
 public:
  virtual ~ActivationConfiguration() = default;
  virtual void Configure(const std::vector<Ref<Object>>& things) = 0;
};

class ActivationTrigger : public Component {
 public:
  enum AssetType {
    Simple,
    Doom,
    Crush,
    Propaganda,
    UseMachine,
    LetterTeleporter,
    Letter_O,
    Three_Collapsing_Pillars,
    Gorge,
    SpawnMonster,
    Multiple_Generic
  };
  BOOST_DESCRIBE_NESTED_ENUM(AssetType, Simple, Doom, Crush, Propaganda, UseMachine,
                             LetterTeleporter, Letter_O, Three_Collapsing_Pillars, Gorge,
                             SpawnMonster, Multiple_Generic)
  struct Sleeper {  // or its name alone
    ThingRef thing;
    float offset = 0;  // seconds until it begins, and how fast; for "Multiple_Generic"
    float speed = 1;
    BOOST_DESCRIBE_CLASS(Sleeper, (), (thing, offset, speed), (), ())
  };

  AssetType assetType = Simple;
  std::vector<Sleeper> activationObjects;
  bool justConfiguration = false;  // they are told at once, and wake when he comes
  bool musicVolumeDown = false;
  Loaded<Template> avtiveActivationTrigger;  // a death brings this, once it was set off

  virtual void Activate();

  void Start() override;
  void TriggerEnter(Collider& other) override;
  void Check(Proof& proof) override;

 private:
  std::vector<Ref<Object>> Things() const;
  bool CheckAssetType();  // whether that was all they need to be told
  void StartAnimators();
  static Routine ActivateAssetInSeconds(float seconds, Ref<Animator> animator);

  bool triggerActivated = false;

  BOOST_DESCRIBE_CLASS(ActivationTrigger, (Component),
                       (assetType, activationObjects, justConfiguration, musicVolumeDown,
                        avtiveActivationTrigger, Activate),
                       (), ())
};
void Read(ActivationTrigger::Sleeper& out, const Data& data);

// Clips that wait for one special moment of the game, by its name.
class AdditionalObjectsToTrigger {
 public:
  enum dictionaryTypes { TUTORIAL_GATE, FEAR_HATE_GLAS_DOME, SIMPLE, TRIGGER_AT_START };
  BOOST_DESCRIBE_NESTED_ENUM(dictionaryTypes, TUTORIAL_GATE, FEAR_HATE_GLAS_DOME, SIMPLE,
                             TRIGGER_AT_START)

  // The last one that asked for it; it is told "SetAnimationState".
  static void AddAnimationTriggerToDictionary(Object& clip, dictionaryTypes type);
  static void TriggerAnimation(dictionaryTypes type);

 private:
  static inline std::map<dictionaryTypes, Ref<Object>> animationTriggers;
};
