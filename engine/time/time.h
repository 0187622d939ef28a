// The clocks. Game time stands still at scale 0; real time never does. In a headless run both are
// simulated, so the same run gives the same result.
#pragma once

class Time {
 public:
  static constexpr float kStep = 0.02f;  // seconds of game time per physics step

  static float delta() { return delta_; }            // game time since the last frame
  static float real_delta() { return real_delta_; }  // the same in real time
  static double now() { return now_; }               // game time since the program began
  static double real_now() { return real_now_; }
  static double scene_now() { return now_ - scene_began_; }  // since the scene was loaded
  static int frame() { return frame_; }

  static float scale() { return scale_; }
  static void SetScale(float scale);

  // The rate that the game asks for; effects that count frames rely on it.
  static int frame_rate() { return frame_rate_; }
  static void SetFrameRate(int frames_per_second);

 private:
  friend class Engine;
  friend class Scenes;
  static float delta_, real_delta_, scale_;
  static double now_, real_now_, scene_began_;
  static int frame_, frame_rate_;
};
