// A lever that the hero grips like a letter and pulls over towards himself. There it switches
// things on:
//
//   {"template": "machines/lever", "position": [12, 0],
//    "Lever": {"gateType": "normal", "resetTime": 4, "listLeverAssets": ["shelf"]}}
//
// What follows is its kind:
//
//   "normal"          it springs back after `resetTime`, and they go off; its clock tells when
//   "toggle"          it springs back at once, and they stay on
//   "keep opened"     it stays over, and they stay on; so does a "bossfight"
//   "lever_platform"  it drives its platform for as long as he holds it (lever_platform.cpp)
//   "guillotine"      it stands over from the start, and drops its blade as soon as that sees him.
//                     Pulled or pushed over, it gives him three seconds and a half (blade.cpp)
#pragma once
#include <optional>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/sound/audio_source.h"
#include "game/foundation/register.h"
#include "game/play/hold.h"    // monsters ask it to let them through
#include "game/world/thing.h"  // it names them

class Hero;
class Lever;

// What comes of a lever that he has pulled over. Each kind enters itself, under the name that
// scenes give it, so a new one is a file of its own:
//
//   const Register<LeverKind> kind{
//       {"slow", {.follows = [](Lever& lever) { lever.SpringBack({.after = 60}); }}}};
struct LeverKind {
  static constexpr const char* kWhat = "kind of lever";

  // In each frame that it is over, in place of switching things: does he still hold it?
  void (*drives)(Lever& lever, bool held) = nullptr;
  void (*follows)(Lever& lever) = nullptr;  // its things are on; none: it stays over, and they on
  void (*watches)(Lever& lever) = nullptr;  // in each frame from then on
  void (*stirs)(Lever& lever, bool pushed) = nullptr;  // he pushes it in vain, or no more
  bool beginsOver = false;                             // nobody has pulled it, and nobody can yet
  bool bothWays = false;                               // whoever holds it can push it over, too
  void (*check)(Lever& lever, Proof& proof) = nullptr;
};

class Lever : public Component {
 public:
  // ---- set by the template
  Entered<LeverKind> gateType{"normal"};
  float resetTime = 3;  // seconds
  std::vector<ThingRef> listLeverAssets;
  ThingRef leverPlatform;
  ThingRef myTimeManager;                     // a thing that shows its time where it is needed
  int forceDirection = 1;                     // of the platform: -1 is down
  bool disableCollidersOnActivation = false;  // once pulled it is in nobody's way
  float bladeFalls = 1.5f;                    // with him so near; it trembles at twice that
  Ref<Transform> thisTramsform;               // its arm, which stands up at 180 degrees

  // ---- for the hero's hands
  bool IsPullingAllowed() const { return pullingAllowed; }
  void PullLeverIfPossible() { pullLever = pullLever || pullingAllowed; }

  // ---- for clips
  void PullFor(float seconds);   // somebody else does, to the right
  void ChangeLeverProperties();  // it is but ground, which nobody takes hold of
  void ResetLeverProperties();   // and a lever again
  void ResetLeverForToggle() { ResetLeverProperties(), SpringBack({}); }  // its things stay on
  void BlockHeroMovement(bool blocks);
  void ResetBlockMovement();                // whoever held him, he can go on, to the right
  void StartSoundPlayed(bool played);       // true: the next pull begins without a sound
  void ActivationSoundPlayed(bool played);  // or ends without one

  Hold passable;     // monsters ask for a while
  void BeginOver();  // he has pulled it in an earlier life, and what it did is done

  bool leverMadeKontakt = false;     // it is over, as far as it goes
  bool leverAssetActivated = false;  // what it switches is on

  // ---- for its kind
  struct Return {
    float after = 0;              // seconds for which it stays over
    std::optional<float> things;  // seconds later they go off; none: they stay on
    float hands = 0;              // seconds later it can be pulled again
  };
  void SpringBack(const Return& when) { Run(SpringsBack(when)); }
  void TellTime(float seconds);  // its clock does, from now on
  float secondsOver = 0;         // that it tells
  bool gillotineIsOnTop = true;  // its blade can fall
  float secondsSeen = 0;         // for which that has had him in its light
  void MakeGillotineDeadly() { gillotineIsOnTop = true; }

  void Create() override;
  void Start() override;
  void Frame() override;
  void ContactBegin(const Contact& contact) override;
  void Check(Proof& proof) override;

 private:
  void WaitForHim();
  void HoldHim(const Ref<Hero>& hero, Routine pull);
  Routine LerpLeverAnimation(Ref<Hero> hero, bool moveLeft);
  void LerpToStartPosition();
  bool GivesWay(const Ref<Hero>& hero);
  float Pulls(const Ref<Hero>& hero) const;
  bool IsHeld(const Ref<Hero>& hero) const;
  void LetHimPast(bool lets);
  bool IsInIt(const Ref<Hero>& hero) const;
  void Drive();
  void LetThumbsGo();
  void ActivateLeverAsset();
  void AtivateAsset(bool on);
  Routine SpringsBack(Return when);
  void GoBack();
  void LetHimGoOn();
  void Strike(const char* sound, bool& played);
  void ReactivateLever() { pullingAllowed = true; }
  void Stand(bool over);
  void Creak(bool audible);

  bool pullingAllowed = true, pullLever = false;
  bool solid_ = true;
  bool lets_him_past_ = false;  // he has pulled it flat, or is still within it as it rises again
  bool leaned_on_ = false;
  bool start_sound_played_ = false, activation_sound_played_ = false;  // in this pull
  Running pull_;
  double held_until_ = 0;  // by somebody else
  Ref<AudioSource> strikes_, creaks_;

  BOOST_DESCRIBE_CLASS(Lever, (Component),
                       (gateType, resetTime, listLeverAssets, leverPlatform, forceDirection,
                        disableCollidersOnActivation, bladeFalls, thisTramsform, myTimeManager,
                        PullFor, MakeGillotineDeadly, ReactivateLever, ResetLeverForToggle,
                        ChangeLeverProperties, ResetLeverProperties, BlockHeroMovement,
                        ResetBlockMovement, StartSoundPlayed, ActivationSoundPlayed),
                       (), ())
};
