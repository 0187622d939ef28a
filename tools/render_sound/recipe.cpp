/*
 * Parses a recipe as JSON into a Family and reports layers made of anything unknown. ReadFamily
 * first reads the instruments that lie beside the file, then the file itself, into the same
 * Family; the set of known names goes along, so that the second may use what the first defined.
 * Complaints go to each file's DataSource, whose sound() decides the result.
 */
#include "tools/render_sound/recipe.h"

#include <cmath>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <set>
#include <sstream>

static constexpr const char* kInstruments = "instruments.json";  // in the folder of all recipes

float Glide::At(float part) const {
  // Glides by ratio, so equal times give equal intervals: from 220 to 880 it is at 440 halfway.
  // Past the end it stays where it arrived.
  return from == to ? from : from * std::pow(to / from, std::min(part, 1.0f));
}

float PitchOf(std::string_view note) {
  constexpr std::string_view kNotes = "c d ef g a b";  // by semitones
  if (note.size() < 2) return 0;
  size_t semitone = kNotes.find(note[0]);
  int octave = note.back() - '0';
  bool sharp = note[1] == '#', flat = note[1] == 'b';
  // The table has blanks where the black keys are, so a blank must be refused although it is
  // found.
  if (note[0] == ' ' || semitone == kNotes.npos || octave < 0 || octave > 9 ||
      note.size() != (sharp || flat ? 3 : 2))
    return 0;
  // For "c#4" this is 0 + 1 - 9 + 0 = -8 semitones, about 277 Hz.
  int above_a4 = static_cast<int>(semitone) + sharp - flat - 9 + 12 * (octave - 4);
  return 440 * std::exp2(static_cast<float>(above_a4) / 12);
}

float TakeSoftness(std::string& note) {
  constexpr float kTouch = -4;
  float softness = 0;
  for (; note.ends_with('-'); note.pop_back()) softness += kTouch;
  return softness;
}

static void ReadPitch(float& out, const Data& data) {
  out = data.IsText() ? PitchOf(data.Text()) : static_cast<float>(data.Number());
  // A text that is no note gives 0, so this one test catches it too.
  if (out <= 0) data.Expect("a number above 0 or a note such as \"c#4\"");
}

static void Read(Glide& out, const Data& data) {
  bool glides = data.IsList() && data.size() == 2;
  ReadPitch(out.from, glides ? data[0] : data);
  out.to = out.from;
  if (glides) ReadPitch(out.to, data[1]);
}

template <class T>
static void Read(std::map<std::string, T>& out, const Data& data) {
  data.ForEach(
      [&](std::string_view name, const Data& member) { Read(out[std::string(name)], member); });
}

// Layers can play what is written before them, so nothing plays itself.
static void Check(const Data& layers, const std::set<std::string>& known) {
  for (int i = 0; i < layers.size(); ++i) {
    Data layer = layers[i], make = layer["make"], notes = layer["notes"];
    if (!known.contains(make.Text()))
      make.Expect("noise, sine, click, string, an instrument or a part that is written above");
    for (int bar = 0; bar < notes.size(); ++bar) {
      std::istringstream beats(notes[bar].Text());
      for (std::string beat, note; beats >> beat;)
        for (std::istringstream chord(beat); std::getline(chord, note, '+');) {
          // Comes first, since PitchOf refuses a note that still ends in "-".
          TakeSoftness(note);
          if (note != "." && PitchOf(note) <= 0) notes[bar].Fail("\"" + note + "\" is no note");
        }
    }
  }
}

// Adds a file's parts and sounds to the family.
static bool ReadFile(const std::string& file, Family& family, std::set<std::string>& known) {
  std::ostringstream text;
  text << std::ifstream(file).rdbuf();
  DataSource source(file);
  Json json = ParseJson(text.str(), source);
  if (!source.sound()) return false;
  Data data(json, source), parts = data["parts"], sounds = data["sounds"];
  Read(family, data);
  parts.ForEach([&](std::string_view name, const Data& layers) {
    // Before its own name is known, so a part that names itself is reported.
    Check(layers, known);
    if (!known.emplace(name).second) layers.Fail("there is such an instrument already");
  });
  sounds.ForEach([&](std::string_view, const Data& sound) { Check(sound["layers"], known); });
  return source.sound();
}

bool ReadFamily(const std::string& file, Family& family) {
  std::set<std::string> known = {"noise", "sine", "click", "string", "bowed"};
  std::filesystem::path instruments = std::filesystem::path(file).replace_filename(kInstruments);
  // The instruments' own file is read just once, or all its names would seem taken.
  return (instruments == file || ReadFile(instruments, family, known)) &&
         ReadFile(file, family, known);
}
