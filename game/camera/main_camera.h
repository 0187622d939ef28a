// What the main camera feels: it shakes, and it sways while the hero is afraid.
//
//   MainCamera::ShakeCamera(0.05f);
//   if (Ref<MainCamera> eye = MainCamera::Instance()) eye->StartStingEffect();
//
// Its object hangs below one that it may turn, and both below the rig that follows the hero.
#pragma once
#include "engine/object/object.h"
#include "engine/sound/audio_listener.h"

class MainCamera : public Component {
 public:
  static Ref<MainCamera> Instance();  // none in most showrooms

  // The intensity goes down by the decay in every frame. The last call counts.
  static void ShakeCamera(float thisShakeIntensity, float thisShakeDecay = 0.001f);

  // ---- the sting of fear: poison in the air, the camera rolls, letters tremble
  void StartStingEffect();
  void EndStingEffect();    // it fades
  void ResetStingEffect();  // at once; the letters stay as they are
  void ActivateLettersStingEffect(bool condition);
  void ResetFearEffectRotation() { transform().SetLocalPosition(vec3(0)); }
  static bool FearEffectActive() { return stingEffectRotationActive; }
  int stingEffect = -1;                    // 1 while it lasts
  bool stopRotationTriggerPassed = false;  // no sting makes it roll any more

  // ---- the look of an old film
  void ActivatePastEffect(bool condition);
  Routine ActivatePastEffectIn(float seconds, bool condition);

  void AudioListenerActive(bool condition);
  // Boards tell when they open (1) and close (-1). The fog behind them is enough: the picture stays
  // as sharp as it is.
  void ToggleBlurMainCamera(int) {}

  void Create() override;
  void Frame() override;

 private:
  void Shake();
  void Sting();
  void Sway(Transform& holder);
  void Restore(Transform& holder);

  static inline Ref<Transform> thisTransform;
  static inline vec3 originPosition{0};  // before the shake
  static inline quat originRotation{1, 0, 0, 0};
  static inline float shakeDecay = 0, shakeIntensity = 0;
  static inline bool cameraPositionsReseted = true;
  static inline bool stingEffectRotationActive = false;

  float stingEffectIndex = 0;  // how far it has come, 0 to 1
  Ref<AudioListener> audioListener;

  BOOST_DESCRIBE_CLASS(MainCamera, (Component), (ResetFearEffectRotation, ToggleBlurMainCamera), (),
                       ())
};
