// Paints the user interfaces: whatever it is told while they draw stands over what the cameras saw.
//
// Coordinates are pixels of the screen from its lower left corner, y up, like those of the mouse
// and of touches. Elsewhere than in the drawing of an interface it paints nothing.
#pragma once
#include <string_view>

#include "engine/graphics/font.h"
#include "engine/graphics/sprite.h"
#include "engine/math.h"
#include "engine/object/transform.h"

class Batch;

class Painter {
 public:
  static void Fill(const Rect& rect, const Color& color);
  static void Picture(const Loaded<Sprite>& sprite, const Rect& rect, const Color& color = {});
  // Sets the text in the box as its style says; it may stand over the edges.
  static void Text(std::string_view text, const Rect& box, const TextStyle& style);
  // One line, from the left end of its baseline.
  static void Line(std::string_view line, vec2 at, const TextStyle& style);

  // All of these begin anew with each frame.
  static void SetTint(const Color& tint);  // multiplies the colours of what follows
  static const Color& tint();
  // Turns the coordinates of what follows into pixels: for elements that are turned or scaled.
  static void SetPose(const Pose& pose);
  static void SetGamma(float gamma);  // brightens what follows (above 1) or darkens it
  // Cuts what follows at the edges of a rectangle of the screen, and at those around it.
  static void PushClip(const Rect& rect);
  static void PopClip();

 private:
  friend class Screen;
  static void Begin(Batch& batch, float sharpness);  // pixels of the target for each of the screen
  static void End();
};
