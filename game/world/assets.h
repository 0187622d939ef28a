// A thing of the level that acts while its word is spelled: a lift, a gate, a rain cloud. What it
// does is its kind (thing_kind.h).
//
// Words drive it through their engine (see word_craft.h). Levers and other things do so, too, but
// without a word.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "game/world/thing_kind.h"

class Assets : public Component {
 public:
  // ---- set by the template
  Entered<ThingKind> assetType{"none"};
  Ref<Animator> myAnimator;         // none: the main one of its object
  bool isActivatedAtStart = false;  // its parameter "activate"
  float defaultStateStartTime = 0;  // how far its first state has come, 0 to 1
  // By number, the states that it goes through forwards, and those that lead back.
  std::vector<std::string> animationStates, reverseAnimationStates;
  std::vector<Ref<Assets>> childAssets;         // they act with it
  std::vector<Ref<Object>> triggerObjects;      // what its kind switches on or needs
  bool activateTriggerObjectsJustOnce = false;  // their particles come the first time only
  Ref<Transform> particlesParent;               // of what its clips let out
  std::string noSolution;                       // a word that moves it, and yet solves nothing

  bool keepActivated = false;  // it goes on when its word breaks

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

  bool ready() const { return ready_; }  // it has begun: words can drive it

  // ---- for its kind
  bool forwards = false;     // it was sent that way last
  bool alreadyDone = false;  // what happens only once has happened
  bool IsOn() const;         // as its animator shows it
  void SetFlag(const std::string& name, bool on) const;
  void SetSpeed(float speed) const;  // of its animator; 0 holds it
  // Forwards or back from wherever it stands. The first time its controller knows the way.
  void Reverse(bool forwards);
  void ReverseUnlessKept(bool forwards);  // its word may have become a plain one,
  void GoOnIfKept();                      // even while it stood reversed
  void SwitchObject(size_t index, bool on) const;
  void TellChildren(bool on, const std::string& word) const;
  void TakeLettersIn(bool forGood);
  void MakeWordPlain() const;  // after a moment, and it goes on without it

  void Start() override;
  void Frame() override;
  void Check(Proof& proof) override;

 protected:
  void CheckAchivement(const std::string& word);   // one of several words has solved the puzzle
  void UpdateHintSystem(const std::string& word);  // and another hint may help now

 private:
  void SetParticlesEmission(bool on);

  bool ready_ = false;
  std::string mName;                         // of its template
  std::vector<std::string> mVersatileWords;  // any of them solves it

  BOOST_DESCRIBE_CLASS(Assets, (Component),
                       (assetType, myAnimator, isActivatedAtStart, defaultStateStartTime,
                        animationStates, reverseAnimationStates, childAssets, triggerObjects,
                        activateTriggerObjectsJustOnce, particlesParent, noSolution, Activate,
                        Trigger, WaterToLow, WaterNotToLow, WaterFillingUp, WaterNotFillingUp,
                        EmitParticles, StopParticlesEmition),
                       (UpdateHintSystem), ())
};
