/*
 * Shakes the camera, makes it roll after a sting, and switches the effects that belong to the
 * past. A shake moves and turns the camera's own object, while the roll of a sting turns its
 * parent, the holder. Each frame first advances or clears the shake, unless a sting is active, and
 * then lets Sting either sway the holder or bring it back upright. The start and end of a sting
 * only set the state that these steps read, besides the tint and the letters.
 */
#include "game/camera/main_camera.h"

#include "engine/graphics/effects.h"
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/camera/overlay.h"
#include "game/foundation/formulas.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"

namespace {

constexpr float kShakeWidth = 20;   // units, at an intensity of 1; callers use about 0.05
constexpr float kShakeTurn = 0.2f;  // of the rotation's parts, at the same

// Of what is left of the way, a second:
constexpr float kStingIn = 1;
constexpr float kStingOut = 0.5f;
constexpr float kSwayIn = 0.75f;

constexpr float kRoll = 0.5f;        // degrees a frame, at most
constexpr float kRollSeconds = 2;    // from one side to the other
constexpr float kStraightening = 5;  // degrees a second

// Colours of the overlay: see `predefinedColors` in content/templates/camera/rig.json.
constexpr int kUsual = 0;
constexpr int kPoison = 3;

// The second argument is 0 for each change of colour made here.
void TintOverlay(int color) { myClasses::ColorManager::ChangeOverlayColor(color, 0); }

// The colours of the past.
class ColorCorrectionControl : public Component {
 public:
  void ActivateColorCorrection() { Show(true); }
  void DeactivateColorCorrection() { Show(false); }

 private:
  void Show(bool shown) {
    if (Ref<ColorCurves> curves = object().Get<ColorCurves>()) curves->SetEnabled(shown);
  }

  BOOST_DESCRIBE_CLASS(ColorCorrectionControl, (Component),
                       (ActivateColorCorrection, DeactivateColorCorrection), (), ())
};

// Once the hero has passed it, no sting makes the camera roll any more.
class ResetPosionCameraRotation : public Component {
 public:
  void TriggerEnter(Collider& other) override {
    if (other.object().tag() != "Player") return;
    MainCamera::Instance()->stopRotationTriggerPassed = true;
    Destroy(object());
  }

 private:
  BOOST_DESCRIBE_CLASS(ResetPosionCameraRotation, (Component), (), (), ())
};

COMPONENTS(MainCamera, ColorCorrectionControl, ResetPosionCameraRotation);

}  // namespace

Ref<MainCamera> MainCamera::Instance() {
  Ref<Camera> camera = Camera::Main();
  return camera ? camera->object().Get<MainCamera>() : nullptr;
}

void MainCamera::Create() {
  thisTransform = transform();
  transform().SetLocalPosition(vec3(0));
  audioListener = object().Get<AudioListener>();
  cameraPositionsReseted = true;
  shakeIntensity = 0;
  stingEffectRotationActive = false;
}

void MainCamera::Frame() {
  if (!stingEffectRotationActive) {
    // A shake ends when its intensity is used up; the pose is then put back to zero once, and the
    // flag keeps later frames from doing it again.
    if (shakeIntensity > 0) {
      Shake();
    } else if (!cameraPositionsReseted) {
      shakeIntensity = 0;
      transform().SetLocalPosition(vec3(0));
      transform().SetLocalAngle(0);
      cameraPositionsReseted = true;
    }
  }
  // Sway adds its roll per frame and not per second, so without this test the holder could go on
  // turning while time stands still. A shake isn't held up by it.
  if (Time::scale() != 0) Sting();
}

void MainCamera::ShakeCamera(float thisShakeIntensity, float thisShakeDecay) {
  if (!thisTransform) return;
  // The pose at the time of the call is the centre around which Shake scatters; each frame starts
  // from it again, so the offsets don't add up.
  originPosition = thisTransform->local_position();
  originRotation = thisTransform->local_pose().full_rotation();
  shakeIntensity = thisShakeIntensity;
  shakeDecay = thisShakeDecay;
  cameraPositionsReseted = false;
}

void MainCamera::Shake() {
  // At an intensity of 0.05 the random vector is multiplied by 1, and each part of the rotation
  // changes by at most 0.01.
  transform().SetLocalPosition(originPosition + Random::InSphere() * shakeIntensity * kShakeWidth);
  auto turned = [](float part) {
    return part + Random::Real(-shakeIntensity, shakeIntensity) * kShakeTurn;
  };
  quat q = originRotation;
  transform().SetLocalRotation(quat(turned(q.w), turned(q.x), turned(q.y), turned(q.z)));
  // The decay counts frames, not seconds: 0.05 with a decay of 0.001 lasts about 50 frames.
  shakeIntensity -= shakeDecay;
}

void MainCamera::StartStingEffect() {
  stingEffectRotationActive = true;
  stingEffect = 1;
  TintOverlay(kPoison);
  ActivateLettersStingEffect(true);
  World::poisonColorEffectActive = true;
}

// The holder keeps its roll here; Restore then turns it back little by little.
void MainCamera::EndStingEffect() {
  Log::Game("End sting effect");
  stingEffectRotationActive = false;
  stingEffect = -1;
  TintOverlay(kUsual);
  ActivateLettersStingEffect(false);
  transform().SetLocalPosition(vec3(0));
  if (Ref<Overlay> overlay = Overlay::Instance()) overlay->EndPoisonColorEffect();
}

void MainCamera::ResetStingEffect() {
  stingEffectRotationActive = false;
  // An index of 0 means that Sting has let the last effect fade out, so there is nothing to undo.
  // Otherwise the holder is straightened at once, unlike in EndStingEffect.
  if (stingEffectIndex == 0) return;
  stingEffect = -1;
  transform().SetLocalPosition(vec3(0));
  transform().SetLocalAngle(0);
  if (Ref<Object> holder = object().parent()) holder->transform().SetLocalAngle(0);
  TintOverlay(kUsual);
}

void MainCamera::ActivateLettersStingEffect(bool condition) {
  for (const Ref<LetterBehaviour>& letter : FindAll<LetterBehaviour>())
    letter->GoToFearEffect(condition);
}

void MainCamera::Sting() {
  float target = stingEffect == 1 ? 1.0f : 0.0f;
  stingEffectIndex = Lerp(stingEffectIndex, target, Time::delta() * kStingIn);
  // Such a blend only comes near 0, so the rest is cut off for the test in ResetStingEffect. From
  // 1 down to 0.01 takes about 4.6 seconds.
  if (stingEffect != 1 && stingEffectIndex <= 0.01f) stingEffectIndex = 0;

  Ref<Object> holder = object().parent();
  if (!holder) return;
  // Once the trigger has been passed, even a sting that is still active gets its roll taken back,
  // though its tint and its effect on the letters stay.
  if (stingEffect == 1 && !stopRotationTriggerPassed) Sway(holder->transform());
  else Restore(holder->transform());
}

void MainCamera::Sway(Transform& holder) {
  transform().SetLocalPosition(
      Lerp(transform().local_position(), vec3(0), Time::delta() * kSwayIn));
  // What swings is the speed of the turn, not the angle: it goes from -0.5 degrees a frame through
  // 0 to 0.5 within two seconds, and back in the next two.
  holder.SetAngle(holder.angle() +
                  Lerp(-kRoll, kRoll, MyFormulas::MyMath::PingPong(Time::now() / kRollSeconds, 1)));
}

void MainCamera::Restore(Transform& holder) {
  float roll = holder.local_angle();
  if (roll == 0) return;
  transform().SetLocalPosition(
      Lerp(transform().local_position(), vec3(0), Time::delta() * kStingOut));
  // Takes the shorter way round: 10 degrees go down to 0 and 350 up to 360, each in two seconds.
  holder.SetLocalAngle(MoveTowards(roll, roll <= 180 ? 0 : 360, Time::delta() * kStraightening));
  if (std::abs(transform().local_position().x) < 0.01f) shakeIntensity = 0;
}

void MainCamera::ActivatePastEffect(bool condition) {
  if (Ref<FilmNoise> noise = object().Get<FilmNoise>()) noise->SetEnabled(condition);
  // These strings are the names of methods of ColorCorrectionControl, so renaming one there means
  // changing it here too.
  object().SendToAny(condition ? "ActivateColorCorrection" : "DeactivateColorCorrection");
}

Routine MainCamera::ActivatePastEffectIn(float seconds, bool condition) {
  co_await Seconds(seconds);
  ActivatePastEffect(condition);
}

void MainCamera::AudioListenerActive(bool condition) {
  // Looks again if Create found no listener, and does nothing if there still is none.
  if (!audioListener) audioListener = object().Get<AudioListener>();
  if (audioListener) audioListener->SetEnabled(condition);
}
