// What the hero's clips make happen, by these names. It stands on "hero_sprites", below the hero.
#pragma once
#include <string>

#include "engine/animation/animator.h"
#include "engine/object/event.h"
#include "engine/object/object.h"
#include "engine/resources/template.h"

class HeroController;

class HeroEvents : public Component {
 public:
  Loaded<Template> strapParticles, spikeDeathSplatter, doomDeathSplatter, gillotineParticles;

  // ---- animated by his clips
  float pushColliderSizeIndex = 0, liftColliderSizeIndex = 0;  // how much of that shape he has,
  bool changePushColliderSize = false, changeLiftColliderSize = false;  // also without a letter
  float throwLerpIndex = 0;         // how far he has stepped back from a wall
  float heightAdjustmentIndex = 0;  // how far his new feet have lifted him

  // ---- he is held, and free again
  void BlockHorizontalMovement();
  void ResetHorizontalMovement();
  void ResetHorizontalMovementAndJump();
  void ResetAllEasterEggBlocks();
  void ReactivateScrambler();
  void BlockMovement();
  void ResetBlockMovement();
  void RegainHeroMovementAfterBlow();  // while he holds out against one
  void ResetCinematicCamera();
  void CameraFocusToHero();

  // ---- he grows, comes together and dies
  void HeroAssembled();
  void SwitchToBodyAndHead();
  void SwitchToHeadBodyFeet();
  void SwitchToCompleteHero();
  void DisableColliders();
  void DisableHeroSprites();
  void HeroDied();  // the picture fades, and the next one comes
  void InstantiateStrapParticles();
  void InstantiateDoomDeathParticles();
  void InstantiateGillotineParticles();
  void InstantiateDeathSpikesParticles();

  // ---- his head and his leaps, in each frame of a clip
  void RotateHead();         // it rolls with the way he goes
  void AplyVerticalForce();  // the faster he runs, the higher he may hop

  // ---- letters
  void PushLetter();
  void LiftLetter();  // from now on he may, if he leans on one
  void Lifted();
  void ThrowLetter();
  void DropLetter();
  void DropLetterWithForce();
  void ActivateLiftedLetterColliders();
  void ResetThrowAnimation();
  void ThrowingAnimationisRunning();  // he grips nothing meanwhile
  void ThrowingAnimationIsNotRunning() { ResetThrowAnimation(); }

  // ---- ledges
  void JumpOver();
  void MoveToCliffHanging();

  // ---- steps, prints and sounds. A foot or side is "left" or "right".
  void checkGroundParticelsEvent(int foot);  // 0 right, 1 left, 2 both
  void PlayFootStepsAudio_foot(const std::string& foot);
  void PlayLandingSound(float fall);  // in units a second
  void PlayLandingSound();            // as softly as from a hop
  void PlayHopLandingSound();
  void PlayClimbingLadderSound_side(const std::string& side);
  void PlayGrabLetterSound();
  void PlayHeaveSound();
  void PlayThrowSound();
  void PlayIntroBodyFindsAudio(int audioIndex);

  void Create() override;
  void Frame() override;

 private:
  // ---- for clips alone
  void emitGroundParticelsLeft() { checkGroundParticelsEvent(1); }
  void emitGroundParticelsRight() { checkGroundParticelsEvent(0); }
  void emitGroundParticelsBothFeet() { checkGroundParticelsEvent(2); }

  Ref<HeroController> hero_;
  Ref<Animator> animator_;
  double last_step_ = 0, landed_ = -1;
  int steps_ = 0;  // without a pause

  BOOST_DESCRIBE_CLASS(
      HeroEvents, (Component),
      (strapParticles, spikeDeathSplatter, doomDeathSplatter, gillotineParticles,
       pushColliderSizeIndex, liftColliderSizeIndex, changePushColliderSize, changeLiftColliderSize,
       throwLerpIndex, heightAdjustmentIndex, BlockHorizontalMovement, ResetHorizontalMovement,
       ResetHorizontalMovementAndJump, ResetAllEasterEggBlocks, ReactivateScrambler, BlockMovement,
       ResetBlockMovement, ResetCinematicCamera, CameraFocusToHero, HeroAssembled,
       SwitchToBodyAndHead, SwitchToHeadBodyFeet, SwitchToCompleteHero, DisableColliders,
       DisableHeroSprites, HeroDied, InstantiateStrapParticles, InstantiateDoomDeathParticles,
       InstantiateGillotineParticles, InstantiateDeathSpikesParticles, RotateHead,
       AplyVerticalForce, PushLetter, LiftLetter, Lifted, ThrowLetter, DropLetter,
       DropLetterWithForce, ActivateLiftedLetterColliders, ResetThrowAnimation, JumpOver,
       MoveToCliffHanging, checkGroundParticelsEvent, PlayFootStepsAudio_foot,
       (void(float))PlayLandingSound, (void())PlayLandingSound, PlayHopLandingSound,
       PlayClimbingLadderSound_side, PlayGrabLetterSound, PlayHeaveSound, PlayThrowSound,
       PlayIntroBodyFindsAudio),
      (),
      (RegainHeroMovementAfterBlow, ThrowingAnimationisRunning, ThrowingAnimationIsNotRunning,
       emitGroundParticelsLeft, emitGroundParticelsRight, emitGroundParticelsBothFeet))
};
