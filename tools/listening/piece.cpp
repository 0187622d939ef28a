// A piece, as its notes are written.
#include <algorithm>
#include <map>
#include <set>
#include <sstream>

#include "engine/log.h"
#include "tools/listening/judge.h"
#include "tools/render_sound/synthesis.h"

namespace {

constexpr float kGone = 15;  // decibels: so much softer, a note leaves room for others
constexpr const char* kNames[] = {"C", "C#", "D", "Eb", "E", "F", "F#", "G", "G#", "A", "Bb", "B"};

struct Note {
  float at, seconds, gain;
  int pitch;  // semitones; 69 is a4
  const Layer* layer;
  float end() const { return at + seconds; }
  // Takes the fall as even in decibels: a note of -6 that lasts 3 s is at -11 after one second and
  // at -21 when it ends.
  float GainAt(float time) const { return gain - kGone * (time - at) / seconds; }
};

// 69 gives 69 % 12 = 9, an A, and 69 / 12 - 1 = 4, hence "A4".
std::string NameOf(int pitch) { return kNames[pitch % 12] + std::to_string(pitch / 12 - 1); }

// How long an instrument's note is heard; 0 if it is struck, and has none.
class Instruments {
 public:
  explicit Instruments(const Family& family) : family_(family) {}

  // Rendering is slow, so one stroke stands for a whole octave: pitch 60 is in octave 5 and is
  // measured by its a, 69. The key holds the layer's address, so the layers must stay where they
  // are while this object is in use.
  float SecondsOf(const Layer& layer, int pitch) {
    int octave = pitch / 12;
    auto [known, fresh] = seconds_.try_emplace({&layer, octave});
    if (fresh) known->second = Measure(layer, octave * 12 + 9);
    return known->second;
  }

 private:
  float Measure(const Layer& layer, int a) {
    // Strips the layer down to a single stroke with no delay, variation or transposition, so that
    // it sounds at the written pitch that Sings looks for.
    Layer stroke = layer;
    stroke.notes = {"a" + std::to_string(a / 12 - 1)};
    stroke.pitch = {440, 440};
    stroke.at = stroke.gain = stroke.side = 0;
    stroke.vary = {};
    Samples sound = Render({.layers = {stroke}}, family_, "stroke")[0];
    if (!Sings(sound, PitchOf(stroke.notes[0]))) return 0;
    constexpr int kStep = kRate / 20;
    std::vector<float> powers(sound.size() / kStep + 1);
    for (size_t i = 0; i < sound.size(); ++i) powers[i / kStep] += sound[i] * sound[i];
    // 15 dB down is about 0.032 of the strongest slice.
    float least = *std::ranges::max_element(powers) * std::pow(10.0f, -kGone / 10);
    auto last =
        std::find_if(powers.rbegin(), powers.rend(), [&](float power) { return power > least; });
    // Searching from the back finds the last slice that is loud enough. The distance to rend is
    // its index plus one: if it is slice 19 of a twentieth of a second each, the note lasts 1 s.
    return static_cast<float>(powers.rend() - last) * kStep / kRate;
  }

  // Most of a tone lies at its pitch and at what is a multiple of it.
  static bool Sings(Samples sound, float pitch) {
    constexpr int kPiece = 8192;
    // The copy is cut or filled up with silence to the length of a power of two that Spectrum
    // needs.
    sound.resize(kPiece);
    std::vector<float> strengths = Spectrum(sound.data(), kPiece);
    float all = 0, tone = 0;
    for (int i = 0; i < kPiece / 2; ++i) {
      // `partial` counts in multiples of the pitch, and `off` is how far it is from a whole one.
      // With a pitch of 440 Hz, 1333 Hz is 3.03, thus 0.03 off. The margin below is 2 % of the
      // partial plus two bins, since upper partials stray further.
      float partial = static_cast<float>(i) * kRate / kPiece / pitch,
            off = partial - std::round(partial);
      float power = strengths[i] * strengths[i];
      all += power;
      if (partial > 0.5f && std::abs(off) < 0.02f * partial + 2.0f * kRate / kPiece / pitch)
        tone += power;
    }
    // Silence has no power on either side and fails, as the comparison is strict.
    return tone > 0.6f * all;
  }

  const Family& family_;
  std::map<std::pair<const Layer*, int>, float> seconds_;
};

std::vector<Note> NotesOf(const Recipe& recipe, const Family& family) {
  // Unrolls the rounds into one list with absolute times, on which all judgements below work. The
  // notes point to layers of `recipe`, which has to outlive them.
  Instruments instruments(family);
  std::vector<Note> notes;
  for (int round = 0; round < recipe.rounds; ++round)
    for (const Layer& layer : recipe.layers) {
      // A layer's rounds count from 1; an empty list means that it plays in all of them.
      if (!layer.rounds.empty() && std::ranges::find(layer.rounds, round + 1) == layer.rounds.end())
        continue;
      float at = layer.at + recipe.loop * static_cast<float>(round);
      // A layer tuned to 220 instead of 440 lies 12 semitones lower than written.
      int moved = static_cast<int>(std::lround(12 * std::log2(layer.pitch.from / 440)));
      for (const std::string& bar : layer.notes) {
        std::istringstream beats(bar);
        // Each word in a bar moves the time on by one beat, a rest "." as well. Notes joined by
        // "+" share their moment.
        for (std::string beat, note; beats >> beat; at += layer.beat)
          for (std::istringstream chord(beat); std::getline(chord, note, '+');) {
            float gain = layer.gain + TakeSoftness(note);
            if (note == ".") continue;
            int pitch =
                moved + 69 + static_cast<int>(std::lround(12 * std::log2(PitchOf(note) / 440)));
            // What is struck has 0 seconds and is left out here, so drums neither carry the bass
            // nor rub.
            if (float seconds = instruments.SecondsOf(layer, pitch); seconds > 0)
              notes.push_back({at, seconds, gain, pitch, &layer});
          }
      }
    }
  // Later steps rely on this order: JudgeBass meets the lowest note of a chord first, and FindRubs
  // can stop at the first note that begins too late.
  std::ranges::stable_sort(notes, {},
                           [](const Note& note) { return std::pair(note.at, note.pitch); });
  return notes;
}

std::string Shares(const std::map<std::string, float>& seconds, float whole, float least) {
  std::vector<std::pair<float, std::string>> order;
  // Negative shares make an ascending sort put the greatest first, and equal ones by name.
  for (const auto& [name, time] : seconds) order.emplace_back(-time / whole, name);
  std::ranges::sort(order);
  std::string text;
  for (const auto& [share, name] : order)
    if (-share >= least) text += Log::Join(text.empty() ? "" : ", ", name, " ", Percent(-share));
  return text;
}

// The lowest note, until another one takes its place or nothing is left of it. A piece may stand
// still if it has something to tell.
void JudgeBass(const std::vector<Note>& notes, float whole, float melody) {
  constexpr int kHighest = 64, kAbove = 7;  // semitones: what is a fifth above belongs to it
  constexpr float kMost = 0.7f, kTune = 0.1f;
  constexpr float kRemembered = 4;  // seconds, even if it has rung out
  std::map<std::string, float> carried;
  float all = 0;
  const Note* bass = nullptr;
  auto ends = [&] { return std::max(bass->end(), bass->at + kRemembered); };
  // Credits the current bass with the time until `time`, or until it stops counting if that comes
  // first. A gap after it belongs to nobody, so `all` can be less than the whole.
  auto end = [&](float time) {
    float held = bass ? std::min(time, ends()) - bass->at : 0;
    if (held > 0) carried[kNames[bass->pitch % 12]] += held, all += held;
  };
  for (const Note& note : notes) {
    if (note.pitch > kHighest) continue;
    // A note is passed over if it starts along with the bass, or lies a fifth or more above it
    // while it still counts. With a bass of 40 from 0 to 3 s, a 45 at 2 s takes over, a 47 at 2 s
    // doesn't, and a 47 at 5 s does, since 4 s are over.
    if (bass &&
        (note.at < bass->at + 0.05f || (note.at < ends() && note.pitch >= bass->pitch + kAbove)))
      continue;
    end(note.at);
    bass = &note;
  }
  // The last bass has no successor to end it.
  end(whole);
  Tell("stands on", Shares(carried, all, 0.04f));
  // More than 0.7 of the time can belong to one name at most, so there is one warning or none.
  for (const auto& [name, time] : carried)
    if (time > kMost * all && melody < kTune)
      Warn(Log::Join("it hardly leaves its ", name, ", and has no tune"));
}

void JudgeForm(const Recipe& recipe, const std::vector<Note>& notes, float whole) {
  constexpr float kBar = 2, kSoon = 30, kMostAlike = 0.75f;  // seconds
  float beat = 0;
  for (const Layer& layer : recipe.layers)
    if (!layer.notes.empty()) beat = std::max(beat, layer.beat);
  // The fewest beats that fill 2 s: beats of 0.6 s give 4, or 2.4 s. The 0.01 keeps a rounding
  // error from adding a beat where they fit exactly.
  float length = beat * std::ceil(kBar / beat - 0.01f);
  std::vector<std::set<std::pair<int, int>>> bars(
      static_cast<size_t>(std::ceil(whole / length - 0.01f)));
  for (const Note& note : notes) {
    // Notes past the end wrap round to the start. The millisecond lifts a note that rounding put
    // just before a bar line into the bar that it opens.
    float at = std::fmod(note.at, whole) + 0.001f;
    // A bar is the set of its pitches with their starts in twentieths of a second. Instrument,
    // gain and length don't count, so bars that differ just in these are alike.
    bars[std::min(bars.size() - 1, static_cast<size_t>(at / length))].emplace(
        std::lround(std::fmod(at, length) * 20), note.pitch);
  }
  int alike = 0, played = 0;
  for (size_t i = 0; i < bars.size(); ++i) {
    if (bars[i].empty()) continue;
    ++played;
    // Looks for the same bar among the earlier ones: in A B A A, two of four were heard before.
    alike += std::find(bars.begin(), bars.begin() + i, bars[i]) != bars.begin() + i;
  }
  size_t again = 1;
  // Finds the smallest shift at which the rest of the piece equals its beginning. A B C A B gives
  // 3; if nothing matches, `again` ends at the number of bars and the whole length is told.
  while (again < bars.size() && !std::equal(bars.begin() + again, bars.end(), bars.begin()))
    ++again;
  float after = std::min(whole, static_cast<float>(again) * length);
  Tell("form", Log::Join("comes back after ", std::lround(after), " s; ", alike, " of ", played,
                         " bars were heard before"));
  // A piece without a loop simply ends, so its return doesn't matter.
  if (recipe.loop > 0 && after < kSoon)
    Warn(Log::Join("it comes back after ", std::lround(after), " s"));
  if (static_cast<float>(alike) > kMostAlike * static_cast<float>(played))
    Warn("most of its bars are alike");
}

// A voice that goes by steps, above what accompanies it.
float MelodyOf(const std::vector<Note>& notes) {
  constexpr int kLowest = 60, kStep = 4;
  constexpr float kBreath = 1, kLine = 2.5f, kSoft = 10;  // seconds, decibels
  float loudest = -INFINITY, sings = 0;
  for (const Note& note : notes) loudest = std::max(loudest, note.gain);
  std::map<const Layer*, const Note*> last;
  float until = 0;
  for (const Note& note : notes) {
    if (note.pitch < kLowest || note.gain < loudest - kSoft) continue;
    // Each layer is followed on its own, so that a step is measured within one voice and not
    // between two.
    const Note*& before = last[note.layer];
    int step = before ? std::abs(note.pitch - before->pitch) : 0;
    // A step is 1 to 4 semitones, and must come within a second after the last note ends, or
    // within 2.5 s of its start, whichever is later.
    if (before && note.at < std::max(before->end() + kBreath, before->at + kLine) && step > 0 &&
        step <= kStep) {
      // Counts from the start of the earlier note, but nothing twice: notes from 0 to 1 s and from
      // 1 to 2 s give 2 s, and a third until 3 s adds just one more, whichever layer it is in.
      sings += std::max(0.0f, note.end() - std::max(until, before->at));
      until = std::max(until, note.end());
    }
    // Also after a leap, so that the next step is measured from here.
    before = &note;
  }
  return sings;
}

// Half tones, also across octaves.
void FindRubs(const std::vector<Note>& notes) {
  constexpr float kBeside = 10, kPassing = 0.5f, kLong = 1.2f;  // decibels, seconds
  struct Rub {
    float at = 0, seconds = 0;  // of the longest
  };
  std::map<std::pair<int, int>, Rub> rubs;
  for (size_t i = 0; i < notes.size(); ++i)
    for (size_t k = i + 1; k < notes.size() && notes[k].at < notes[i].end(); ++k) {
      const Note &one = notes[i], &other = notes[k];
      int apart = std::abs(one.pitch - other.pitch);
      bool steps = one.layer == other.layer && one.at < other.at;  // as melodies do
      // 1, 11 and 13 semitones: a half tone, and the same an octave wider, less or more.
      if ((apart != 1 && apart != 11 && apart != 13) || steps) continue;
      // Compares them at the moment when the second begins. A first note of 0 dB that lasts 4 s
      // has fallen to -7.5 after 2 s; against a new one of -3 that is 4.5 apart, and rubs.
      if (std::abs(one.GainAt(other.at) - other.gain) > kBeside) continue;
      float seconds = std::min(one.end(), other.end()) - other.at;
      if (seconds < kPassing) continue;
      // The lower pitch comes first in the key, so a pair is the same whichever note began, and
      // just its longest rub is kept.
      Rub& rub = rubs[std::minmax(one.pitch, other.pitch)];
      if (seconds > rub.seconds) rub = {other.at, seconds};
    }
  std::vector<std::pair<std::pair<int, int>, Rub>> order(rubs.begin(), rubs.end());
  std::ranges::sort(order, std::greater(), [](const auto& rub) { return rub.second.seconds; });
  std::string text;
  for (size_t i = 0; i < std::min<size_t>(order.size(), 4); ++i) {
    const auto& [pair, rub] = order[i];
    text += Log::Join(i ? "; " : "", NameOf(pair.first), " and ", NameOf(pair.second), " for ",
                      std::lround(rub.seconds * 10) / 10.0, " s at ", std::lround(rub.at), " s");
  }
  if (!text.empty()) Tell("half tones", text);
  // Goes from the longest down and returns at the first that is too long, so there is one warning
  // at most.
  for (const auto& [pair, rub] : order)
    if (rub.seconds > kLong && pair.second - pair.first != 11)  // a great seventh is sweet
      return Warn(Log::Join(NameOf(pair.first), " rubs against ", NameOf(pair.second), " for ",
                            std::lround(rub.seconds), " s at ", std::lround(rub.at), " s"));
}

// A word that lights up sounds as D4 A4 D5 F#5, over whatever plays.
void FindRubsWithWords(const std::vector<Note>& notes, float whole) {
  constexpr int kLowest = 48;
  constexpr float kMost = 0.1f;
  std::map<std::string, float> rubs, until;
  for (const Note& note : notes) {
    std::string name = kNames[note.pitch % 12];
    // Each of these four lies a half tone beside a note of the word: Eb by D, F by F#, G# and Bb
    // by A.
    if (note.pitch < kLowest || (name != "Eb" && name != "F" && name != "G#" && name != "Bb"))
      continue;
    // Overlapping notes of one name count once, in whatever octave: 0 to 3 s and 2 to 5 s make 5
    // s, not 6.
    rubs[name] += std::max(0.0f, std::min(whole, note.end()) - std::max(note.at, until[name]));
    until[name] = std::max(until[name], note.end());
  }
  std::string text = Shares(rubs, whole, 0.01f);
  if (text.empty()) return;
  Tell("rubs", "against a word that lights up: " + text + " of the time");
  for (const auto& [name, time] : rubs)
    if (time > kMost * whole) Warn("its " + name + " rubs against words that light up");
}

}  // namespace

void JudgePiece(const Recipe& recipe, const Family& family) {
  std::vector<Note> notes = NotesOf(recipe, family);
  // With nothing but struck sounds there is no piece to judge, and the steps below need at least
  // one note.
  if (notes.empty()) return;
  float whole =
      recipe.loop > 0 ? recipe.loop * static_cast<float>(recipe.rounds) : notes.back().end();
  // Comes before the bass, since JudgeBass forgives a standing bass if there is a tune over it.
  float melody = MelodyOf(notes) / whole;
  JudgeBass(notes, whole, melody);
  JudgeForm(recipe, notes, whole);
  Tell("melody", Percent(melody) + " of the time");
  FindRubs(notes);
  FindRubsWithWords(notes, whole);
}
