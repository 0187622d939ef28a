// A sound of a table: a clip, how loud it is meant to be, and what it is called. Where it is as
// loud as it was made, data can give its path alone.
//
// Its name is that of its file: "creak_3" is ropes/creak_3, and "creak" any one of creak_0 to _6. A
// table that holds "ropes/creak" has all of them.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/sound/audio_clip.h"

struct LoudClip {
  Loaded<AudioClip> clip;
  float volume = 1;
  std::string name;  // if it goes by another one than its file
  int source = 0;    // of its object's voice (audio.h)

  mutable int last = -1;  // that AnyOf gave, of those that begin with this one
};
BOOST_DESCRIBE_STRUCT(LoudClip, (), (clip, volume, name, source))

inline void Read(LoudClip& out, const Data& data) {
  if (data.IsText()) Read(out.clip, data);
  else Read<LoudClip>(out, data);
}

void Read(std::vector<LoudClip>& out, const Data& data);

// Those of that name, which follow each other. None: the table has no such sound.
std::span<const LoudClip> Named(const std::vector<LoudClip>& sounds, std::string_view name);
const LoudClip& AnyOf(std::span<const LoudClip> sounds);  // but never one twice running
int IndexOf(const std::vector<LoudClip>& sounds, std::string_view name);  // of the first; or -1
// What it has, for reports: "creak, grab".
std::string NamesOf(const std::vector<LoudClip>& sounds);
