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
//   "lever_platform"  it drives its platform for as long as he holds it
//   "guillotine"      it stands over from the start, and drops its blade on him when he comes near.
//                     Pulled again, it gives him three seconds and a half
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/sound/audio_source.h"
#include "game/world/thing.h"  // it names them

class Assets;
class Hero;

class Lever : public Component {
 public:
  // ---- set by the template
  std::string gateType = "normal";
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
  void PullFor(float seconds);         // somebody else does, to the right
  void ChangeLeverProperties();        // it is but ground, which nobody takes hold of
  void ResetLeverProperties();         // and a lever again
  void EnableColliders(bool enabled);  // or nothing at all
  void BlockHeroMovement(bool blocks);
  void ResetBlockMovement();                // whoever held him, he can go on, to the right
  void StartSoundPlayed(bool played);       // true: the next pull begins without a sound
  void ActivationSoundPlayed(bool played);  // or ends without one

  void BeginOver();  // he has pulled it in an earlier life, and what it did is done

  bool leverMadeKontakt = false;     // it is over, as far as it goes
  bool leverAssetActivated = false;  // what it switches is on
  float SecondsOver() const;         // for its clock

  void Create() override;
  void Start() override;
  void Frame() override;
  void Check(Proof& proof) override;

 private:
  bool Is(std::string_view kind) const { return gateType == kind; }
  Routine LerpLeverAnimation(Ref<Hero> hero, bool moveLeft);
  void LerpToStartPosition();
  bool GivesWay(const Ref<Hero>& hero);
  bool IsHeld(const Ref<Hero>& hero) const;
  void DrivePlatform();
  void ActivateLeverAsset();
  Ref<Assets> Switched(const ThingRef& thing) const;
  void AtivateAsset(bool on);
  Routine DeactivateAsset(float wait, float waitForAssets, float waitForHands);
  void ResetLeverForToggle();
  void LetHimGoOn();
  void Strike(const char* sound, bool& played);
  void ReactivateLever() { pullingAllowed = true; }
  void MakeGillotineDeadly() { gillotineIsOnTop = true; }
  void DropBladeOnWhoIsBelow();
  void Stand(bool over);
  void Creak(bool audible);

  bool pullingAllowed = true, pullLever = false;
  bool leaned_on_ = false;
  bool start_sound_played_ = false, activation_sound_played_ = false;  // in this pull
  bool startActivation = false;  // nobody has pulled it over: it began like that
  bool gillotineIsOnTop = true;
  Running pull_;
  double held_until_ = 0;  // by somebody else
  Ref<AudioSource> strikes_, creaks_;

  BOOST_DESCRIBE_CLASS(Lever, (Component),
                       (gateType, resetTime, listLeverAssets, leverPlatform, forceDirection,
                        disableCollidersOnActivation, bladeFalls, thisTramsform, myTimeManager,
                        PullFor, ChangeLeverProperties, ResetLeverProperties, EnableColliders,
                        BlockHeroMovement, ResetBlockMovement, StartSoundPlayed,
                        ActivationSoundPlayed),
                       (), (LetHimGoOn, ResetLeverForToggle, ReactivateLever, MakeGillotineDeadly))
};
