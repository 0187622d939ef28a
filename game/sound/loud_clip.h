// A clip, and how loud it is meant to be. Where it is as loud as it was made, data can give its
// path alone.
#pragma once
#include "engine/sound/audio_clip.h"

struct LoudClip {
  Loaded<AudioClip> clip;
  float volume = 1;
};
BOOST_DESCRIBE_STRUCT(LoudClip, (), (clip, volume))

inline void Read(LoudClip& out, const Data& data) {
  if (data.IsText()) Read(out.clip, data);
  else Read<LoudClip>(out, data);
}
