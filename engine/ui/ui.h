#pragma once
class Ui {
 public:
  static void DeliverPointers();  // presses reach canvas buttons, else colliders
  static void DrawCanvases();     // after the cameras
  static void DrawGui();          // two passes: layout and repaint
};
