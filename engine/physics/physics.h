#pragma once
class Physics {
 public:
  static void Step();  // one step of simulation, then its trigger and contact events
  // Bodies moved by the simulation are drawn between their last two steps.
  static void ShowBetweenSteps(float share);
  static void ShowTruth();
};
