// All that is heard: moves the sources on, and lends the loudest of them a voice.
#pragma once
#include <functional>
#include <string>
#include <vector>

class AudioSource;
struct Tone;

class Loudspeaker {
 public:
  // A headless run has no loudspeaker, but can write what would be heard to a WAV file. Without
  // either, the sources play on in silence.
  static void Open(bool headless, const std::string& recording = "");
  static void Advance(float seconds);  // of real time
  static void Close();

  static float volume() { return volume_; }  // of everything, 0 to 1
  static void SetVolume(float volume) { volume_ = volume; }

  // Holds every source where it is. What is started meanwhile begins when the sound goes on.
  static bool paused() { return paused_; }
  static void SetPaused(bool paused) { paused_ = paused; }

  // Everything sinks to a murmur, and comes back.
  static void SetFaint(bool faint) { faint_ = faint; }

  // Tells somebody of every sound that begins to be heard; an empty one ends that.
  static void Listen(std::function<void(const Tone&)> listener);

 private:
  friend class AudioSource;
  static std::vector<AudioSource*>& sounding();
  static void LendVoices();
  static void LookForAnother();  // when it was pulled out

  static double next_look_;
  static bool lost_;
  static float volume_, murmur_;
  static bool paused_, faint_;
};
