/*
 * Keeps a sheet centred on the camera, swells it in two waves, and draws its tint towards a target
 * colour unless somebody else is tinting it. ChangeOverlayColor only sets the target and the
 * speed; Frame does the rest. placeColor is kept apart, so that ReturnToPlace can undo what was
 * laid over it.
 */
#include "game/camera/overlay.h"

#include "engine/graphics/light.h"
#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/play/menu.h"
#include "game/play/world.h"

namespace {

constexpr float kGlide = 0.1f;             // seconds
constexpr float kLeastDifference = 0.04f;  // of the two speeds of its breath: else it would pulse

// Tints the paper overlay whenever somebody comes in, until another place or segment does.
class PaperOverlayTrigger : public Component {
 public:
  int colorIndex = 0, opacityIndex = 0;
  float colorChangeSpeed = 0;

  void TriggerEnter(Collider&) override {
    myClasses::ColorManager::ChangeOverlayColor(colorIndex, opacityIndex, colorChangeSpeed);
    // Comes after the change, which has just set overlayColor: from now on ReturnToPlace leads
    // back to this tint.
    if (Ref<Overlay> paper = Overlay::Instance()) paper->placeColor = paper->overlayColor;
  }

 private:
  BOOST_DESCRIBE_CLASS(PaperOverlayTrigger, (Component),
                       (colorIndex, opacityIndex, colorChangeSpeed), (), ())
};

COMPONENTS(Overlay, PaperOverlayTrigger);

}  // namespace

Ref<Overlay> Overlay::Instance() {
  Ref<Object> sheet = FindTagged("paper_overlay");
  return sheet ? sheet->GetBelow<Overlay>() : nullptr;
}

void Overlay::Start() {
  if (Ref<Object> rig = object().parent()) myCamera = rig->GetBelow<Camera>(Include::Everything);
  horizontalSpeed = Random::Real(speedRange.x, speedRange.y);
  verticalSpeed = Random::Real(speedRange.x, speedRange.y);
  lerpToCero = false;
  lerpIndex = 0;
  cinematicColorChangeSpeed = 2;
  placeColor = effectSpriteRenderer->color;
  ReturnToPlace();
}

void Overlay::ReturnToPlace() {
  outsideScriptIsChangingColor = false;
  overlayColor = effectSpriteRenderer->color = placeColor;
}

void Overlay::Frame() {
  if (lerpToCero) Glide();
  else transform().SetPosition(vec3(vec2(myCamera->transform().position()), 0));
  Color& tint = effectSpriteRenderer->color;
  // Covers a share of what is left: at a speed of 2, a frame of 0.02 seconds takes 4 percent, so
  // the change begins fast and slows down.
  if (!outsideScriptIsChangingColor)
    tint = Lerp(tint, overlayColor, Time::delta() * colorLerpSpeed);
  Breathe();
  if (endPoisonColorEffect) FadePoison();
}

void Overlay::Glide() {
  // The start is taken only at an index of 0, so another glide needs it set back to 0 first.
  if (lerpIndex == 0) lerpStartPosition = transform().local_position();
  lerpIndex = Clamp01(lerpIndex + Time::delta() / kGlide);
  transform().SetLocalPosition(Lerp(lerpStartPosition, vec2(0), lerpIndex));
  lerpToCero = lerpIndex < 1;
}

// Ten units of the view are one of the sheet, which is large enough for every screen.
void Overlay::Breathe() {
  auto time = static_cast<float>(Time::now());
  // At a camera size of 7, x runs from 9 to 11 and y from 7.5 to 10.5: scales of 0.9 to 1.1 and
  // 0.75 to 1.05.
  float x = myCamera->size + 3 + std::sin(time * horizontalSpeed);
  float y = myCamera->size + 2 + 1.5f * std::cos(time * verticalSpeed);
  transform().SetLocalScale(vec3(x / 10, y / 10, 1));
}

void Overlay::EndPoisonColorEffect() {
  endPoisonColorEffect = true;
  endPosionStartTime = 0;
  endPoisonStartColor = Light::ambient;
}

void Overlay::FadePoison() {
  endPosionStartTime += Time::delta();
  Light::ambient =
      Lerp(endPoisonStartColor, Menu::GetDefaultChaptersBrightness(), endPosionStartTime);
  if (endPosionStartTime <= 1) return;
  endPoisonColorEffect = false;
  World::poisonColorEffectActive = false;
}

void Overlay::RandomizePOSpeeds() {
  horizontalSpeed = Random::Real(speedRange.x, speedRange.y);
  verticalSpeed = Random::Real(speedRange.x, speedRange.y);
  // Speeds too close together are parted by sending the vertical one to the farther end: 0.42 and
  // 0.44 become 0.42 and 0.3.
  if (std::abs(horizontalSpeed - verticalSpeed) >= kLeastDifference) return;
  float middle = (speedRange.x + speedRange.y) / 2;
  verticalSpeed = verticalSpeed >= middle ? speedRange.x : speedRange.y;
}

namespace myClasses::ColorManager {

void ChangeOverlayColor(int colorIndex, int opacityIndex, float colorChangeSpeed) {
  Ref<Overlay> overlay = Overlay::Instance();
  Log::Game("Change Color Overlay");
  if (!overlay) return Log::Game("there is no overlay to change");
  Color& color = overlay->predefinedColors.at(colorIndex);
  overlay->overlayColor = color;
  overlay->colorLerpSpeed = colorChangeSpeed;
  // An index of 0 leaves the alpha alone. The colour is a reference into the palette, and
  // overlayColor has its copy already.
  if (opacityIndex != 0) color.a = Clamp01(static_cast<float>(opacityIndex) / 255);
}

}  // namespace myClasses::ColorManager
