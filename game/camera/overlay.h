// The sheet of paper before the camera: it gives the whole picture its grain and its tint, and
// breathes. Its object or one above it is tagged "paper_overlay".
//
//   myClasses::ColorManager::ChangeOverlayColor(2, 0, 0.5f);   colour 2 of its palette, slowly
#pragma once
#include <vector>

#include "engine/graphics/camera.h"
#include "engine/graphics/sprite_renderer.h"

class Overlay : public Component {
 public:
  static Ref<Overlay> Instance();

  std::vector<Color> predefinedColors;  // 0: where a cinematic's end returns to; 3: poison
  static inline int cinematicColorChangeSpeed = 2;
  Color overlayColor;  // what the sheet turns to
  float colorLerpSpeed = static_cast<float>(cinematicColorChangeSpeed);

  // The tint of a place: of the segment, or of what he has passed in it. Scenes, gas and poison lay
  // theirs over it, and a death ends them.
  Color placeColor;
  void ReturnToPlace();  // at once

  Ref<SpriteRenderer> effectSpriteRenderer;   // that shows the tint
  bool outsideScriptIsChangingColor = false;  // somebody else tints it meanwhile

  Ref<Camera> myCamera;     // that it hangs before
  bool lerpToCero = false;  // it glides to the middle of the camera
  float lerpIndex = 0;      // how far it has come, 0 to 1

  void EndPoisonColorEffect();  // gives the scene its light back within a second
  static void RandomizePOSpeeds();

  void Start() override;
  void Frame() override;

 private:
  void Glide();
  void Breathe();
  void FadePoison();

  static inline vec2 speedRange{0.3f, 0.5f};
  static inline float horizontalSpeed = 0, verticalSpeed = 0;  // of its breath

  vec2 lerpStartPosition{0};
  bool endPoisonColorEffect = false;
  float endPosionStartTime = 0;  // seconds since it began to end
  Color endPoisonStartColor;

  BOOST_DESCRIBE_CLASS(Overlay, (Component), (predefinedColors, effectSpriteRenderer), (), ())
};

namespace myClasses::ColorManager {

// Tints the overlay with a colour of its palette. An opacity from 1 to 255 is kept in the palette:
// it shows from the next change to that colour on.
void ChangeOverlayColor(
    int colorIndex, int opacityIndex,
    float colorChangeSpeed = static_cast<float>(Overlay::cinematicColorChangeSpeed));

}  // namespace myClasses::ColorManager
