// Plays a clip from the place of its object.
//
// A source knows by itself whether it plays and where in the clip it stands, moved on by real time:
// game code can rely on that whether or not the source is heard, or a loudspeaker is there at all.
#pragma once
#include <vector>

#include "engine/object/component.h"
#include "engine/sound/audio_clip.h"

class AudioSource : public Component {
 public:
  Loaded<AudioClip> clip;  // another clip stops the source, the same one again doesn't
  float volume = 1;        // 0 to 1
  float pitch = 1;         // also the speed
  bool loop = false;
  bool mute = false;      // plays on unheard
  bool autoplay = false;  // plays whenever its object becomes active

  // Music would break off: so many seconds it sinks where it is cut, and rises where it goes on.
  float eases = 0;
  bool clear = false;  // is heard as ever while all else is faint

  float blend = 0;           // 0: as loud everywhere; 1: the distance to the nearest ear counts
  float near = 1, far = 50;  // full up to here, then fading evenly to nothing
  float spread = 0;          // degrees; 0: from where it stands, 180: from all around

  // From the start, also when it plays already; a paused one goes on. One that is disabled, or has
  // no clip, stays silent.
  void Play();
  void PlayIn(float seconds);  // silent until then; a later play replaces it
  void Pause();
  void Stop();
  // Also while it waits for its time, or while all sound is held; not when it is paused itself.
  bool playing() const { return state_ == State::Playing && clip == head_.clip; }

  float position() const;           // seconds from the start of the clip
  void SetPosition(float seconds);  // a stopped source will begin there

  // Sounds once on top of whatever plays here, until this source is stopped.
  void PlayOver(const Loaded<AudioClip>& clip, float volume = 1);

  ~AudioSource() override;
  void Enabled() override;
  void Disabled() override;

 private:
  friend class Loudspeaker;
  enum class State : char { Stopped, Playing, Paused };
  struct Head {  // a clip that sounds, and how far it has come
    Loaded<AudioClip> clip;
    float volume = 1;
    double position = 0;
    int voice = -1;
    bool fresh = true;  // begun in this frame

    bool MoveOn(float seconds, float speed, bool loop);  // false at the end
    void Rewind();
    void Cut();
  };

  void NoticeClip();
  void Hush();  // gives all voices back
  void Join();
  bool MoveOn(float seconds);  // false when nothing sounds any more

  Head head_;
  std::vector<Head> over_;
  float wait_ = 0;  // seconds until it begins
  State state_ = State::Stopped;
  bool joined_ = false;  // moved on in every frame

  BOOST_DESCRIBE_CLASS(AudioSource, (Component),
                       (clip, volume, pitch, loop, mute, autoplay, eases, clear, blend, near, far,
                        spread, Play, Pause, Stop),
                       (), ())
};
