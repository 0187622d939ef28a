// The shape of the screen. The game is drawn for 16:9 and runs on phones and tablets of many
// shapes: they are told apart here, and the main camera's view is fitted to them.
//
// The screen is measured when a scene's camera is created. Whatever size it gets later, the picture
// keeps that shape: with black bars, or slightly cut off above and below. Only a window that
// somebody has drawn to another shape is measured once more.
#pragma once
#include "engine/graphics/camera.h"
#include "engine/object/event.h"

class AspectUtility : public Component {
 public:
  static constexpr int kOrder = -200;  // canvases are laid out by what it finds

  // ---- the screen's class; once it was of one, it counts as such for good
  static bool IsTabletAspect() { return isTabletAspect; }  // 4:3 to 3:2
  static bool IsAspect_16_10() { return is16to10Aspect; }
  static bool IsAspect_16_9() { return is16to9Aspect; }
  static bool Is2to1Aspect() { return is2to1Aspect; }
  static float GetRatio();  // its shape by that of a 16:9 screen, as it is now
  static inline float wantedAspectRatio = 0;
  static float ScreenRatio();  // its width by its height, as it is now
  static bool IsTablet(float ratio) { return ratio > 1.3f && ratio <= 1.5f; }

  // ---- where the picture can be seen, in pixels from the lower left
  static int screenWidth();
  static int screenHeight();
  static int xOffset();
  static int yOffset();
  static Rect screenRect();
  static vec2 mousePosition();     // from the picture's corner
  static vec2 guiMousePosition();  // kept within it, y down
  // ---- where it is drawn: that is higher where it is cut off
  static int WorldWidth();
  static int WorldHeight();
  static bool IsCutoff() { return mCutOff; }

  void Measure();    // the screen, which gives the picture its shape
  void SetCamera();  // fits it to the screen as it is now
  void OnChangeResolution();

  // ---- of the scene
  bool landscapeModeOnly = true;  // a screen held upright is taken for one on its side
  bool m_ScaleCameraOrthByReferenceAspect = false;  // it sees as much sideways as on 16:9

  void Create() override;
  void Destroyed() override;

 private:
  static void PaintBars();
  static void RemoveBars();

  static inline bool isTabletAspect = false, is2to1Aspect = false;
  static inline bool is16to10Aspect = false, is16to9Aspect = false;
  static inline bool mCutOff = false, registerdCallback = false;
  static inline Rect ScreenRect{0, 0, 1, 1}, WorldTransformRect{0, 0, 1, 1};  // in fractions
  static inline Ref<Camera> cam;
  static inline Ref<Camera> backgroundCam;  // paints the bars

  bool mMainCamera = false;

  BOOST_DESCRIBE_CLASS(AspectUtility, (Component),
                       (landscapeModeOnly, m_ScaleCameraOrthByReferenceAspect), (), ())
};

// Lets whoever draws at the edge of a window see bars only until he rests: then the picture takes
// its new shape, as it does at the start of a scene.
class WindowShape : public Component {
 public:
  static inline Event<> OnNewShape;

  void Create() override { OnNewShape(); }  // it may have changed in a scene without one
  void Frame() override;

 private:
  vec2 seen_{0};
  double since_ = 0;

  BOOST_DESCRIBE_CLASS(WindowShape, (Component), (), (), ())
};

// Widens the sheet of the canvas beside it to the screen.
class AspectCanvas : public Component {
 public:
  static constexpr int kOrder = -90;  // before its elements read their places

  void Create() override;

 private:
  void Widen();

  vec2 drawn_{0};  // its size as a scene says it

  BOOST_DESCRIBE_CLASS(AspectCanvas, (Component), (), (), ())
};
