// What a file in content/sounds says: a family of sounds and how each is made. The README there
// tells it by examples.
#pragma once
#include <boost/describe.hpp>
#include <map>
#include <string>
#include <vector>

#include "engine/resources/data.h"

// A value that may glide while its layer sounds: 440, "a4", or [from, to].
struct Glide {
  float from = 0, to = 0;
  float At(float part) const;  // 0 at the beginning, 1 at the end
};

// A body that rings on when it is struck: [pitch, seconds until it is silent, decibels].
using Mode = std::array<float, 3>;

struct Vary {       // how much one stroke differs from the next
  float pitch = 0;  // semitones
  float gain = 0;   // decibels
  float time = 0;   // seconds
  float side = 0;
};
BOOST_DESCRIBE_STRUCT(Vary, (), (pitch, gain, time, side))

struct Layer {
  // "noise", "sine", "click" (the higher its pitch, the harder), "string", "bowed", or an
  // instrument.
  std::string make;
  Glide pitch{440, 440};  // an instrument is written as it sounds at 440
  bool fixed = false;     // sounds as written, whatever note is played
  float hammer = 800;     // what strikes or bows a string: the higher, the harder
  float gain = 0;         // decibels below full, for its loudest moment
  float side = 0;         // -1: left, 1: right

  float at = 0;                              // seconds from the beginning of the sound
  float rise = 0.001, hold = 0, fade = 0.1;  // seconds
  bool swell = false;                        // rises and fades evenly, as breath does

  std::vector<Mode> ring;
  Glide low, high, band;  // what passes: all below, all above, all around that pitch
  float width = 1;        // of the band, in octaves

  Glide every;                     // seconds between strokes
  float until = 0;                 // no more strokes after that
  std::vector<std::string> notes;  // all pitches move along, written as they sound on "a4"
  float beat = 0.5;                // seconds
  float pedal = 0;                 // after so many seconds all that rings is damped; 0: never
  Vary vary;
  std::vector<int> rounds;  // of a loop in which it plays, from 1; none: all of them
};
BOOST_DESCRIBE_STRUCT(Layer, (),
                      (make, pitch, fixed, hammer, gain, side, at, rise, hold, fade, swell, ring,
                       low, high, band, width, every, until, notes, beat, pedal, vary, rounds))

struct Room {
  float seconds = 0;  // until an echo is silent
  float gain = -12;   // of the echo, decibels
  float low = 4000;   // only what is below comes back from the walls
};
BOOST_DESCRIBE_STRUCT(Room, (), (seconds, gain, low))

struct Recipe {
  std::vector<std::string> about;  // for whoever writes on
  std::vector<Layer> layers;
  int takes = 1;         // so many that differ by chance, called name_0, name_1...
  float loudness = -20;  // of its loudest tenth of a second, decibels
  float loop = 0;        // seconds; what sounds longer goes on at the beginning
  int rounds = 1;        // of the loop, each in another way, until it repeats itself
  bool stereo = false;   // a sound with a place in the world can't be
  Room room;
};
BOOST_DESCRIBE_STRUCT(Recipe, (), (about, layers, takes, loudness, loop, rounds, stereo, room))

struct Family {
  std::map<std::string, std::vector<Layer>> parts;  // its own, and the instruments
  std::map<std::string, Recipe> sounds;
};
BOOST_DESCRIBE_STRUCT(Family, (), (parts, sounds))

float PitchOf(std::string_view note);  // "a4" is 440, "c#3", "eb5"; 0 for anything else
// Takes the "-" off the end of a note, each of which makes it softer; gives the decibels.
float TakeSoftness(std::string& note);

// With the instruments that lie beside it. What is wrong is reported with its place.
bool ReadFamily(const std::string& file, Family& family);
