// The two user interfaces as the frame sees them, and the pointers that reach them.
//
// A press goes to the topmost element of a canvas that takes touches: to the components of its
// object that have PointerDown, or else of the nearest parent that has such. Where no element is
// hit, it goes to every collider there in the main camera's view, and only to components on that
// collider's own object. The release goes to whoever got the press, wherever it ends.
#pragma once
#include "engine/object/object.h"

class Ui {
 public:
  // What a finger does, done by code: to the components of this very object.
  static void PointerDown(const Ref<Object>& element, int finger = 0);
  static void PointerUp(const Ref<Object>& element, int finger = 0);
  static void Click(const Ref<Object>& element);
  static int finger();  // whose press or release is being heard

  // ---- for the frame
  static void DeliverPointers();
  static void DrawCanvases();  // after the cameras
  static void DrawGui();       // two passes: layout and repaint
};
