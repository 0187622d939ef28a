// The sounds that are really made: on a loudspeaker, or headless into a WAV file.
//
// There are few voices, so they are lent. One that is given back may sink or ring out; none ever
// clicks.
#pragma once
#include <string>

class AudioClip;

struct Tone {
  const AudioClip* clip;
  double position;  // seconds
  float gain, pitch;
  float side;  // -1: left, 1: right
  bool loop;
  bool echoes;
  float eases;  // seconds in which it sinks where it is cut, and rises where it goes on
};

class Voices {
 public:
  static constexpr int kCount = 64;  // lent at the same time

  static void Open(bool headless, const std::string& recording);
  static void Close();
  static bool open();
  static bool lost();  // somebody pulled the loudspeaker out

  static int Begin(const Tone& tone);
  static void Adjust(int voice, const Tone& tone);
  static void Cut(int voice);
  static void Ease(float seconds);  // those that sink or rise; without time left they are there
  static void RingOut(int voice);   // the clip ends by itself

  static void SetEcho(float seconds, float gain);  // of all that echoes

  static void Record(float seconds);          // headless: what sounds from now on
  static void Forget(const AudioClip& clip);  // unless it is being heard
  static void Renew(const AudioClip& clip);   // its samples are read again, wherever it sounds
};
