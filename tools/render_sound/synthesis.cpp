#include "tools/render_sound/synthesis.h"

#include <algorithm>
#include <limits>
#include <map>
#include <random>
#include <sstream>

#include "tools/render_sound/filters.h"

namespace {

constexpr float kPeak = 0.7f;        // 3 dB below full: others may sound in the same moment
constexpr float kSilence = 0.0001f;  // 80 dB below
constexpr float kHearing = 150;      // what lies lower hardly counts for the loudness
constexpr int kWindow = kRate / 10;  // over which it is measured
constexpr int kTuning = 32;          // samples between two steps of a glide

// Chance that is the same with every compiler.
class Chance {
 public:
  explicit Chance(const std::string& name) {
    std::seed_seq seed(name.begin(), name.end());
    engine_.seed(seed);
  }
  float Around(float most) {  // from -most to most
    return most * (static_cast<float>(engine_() >> 8) / 8388608.0f - 1);
  }

 private:
  std::mt19937 engine_;
};

struct Stroke {
  float at;     // seconds
  float pitch;  // as a factor
  float touch;  // decibels below a firm one
  float gain;
  float side;
};

float PeakOf(const Samples& samples) {
  float peak = 0;
  for (float sample : samples) peak = std::max(peak, std::abs(sample));
  return peak;
}

float ShapeOf(const Layer& layer, float time) {
  if (time < layer.rise) return std::sin(kPi / 2 * time / layer.rise);
  if (time < layer.rise + layer.hold) return 1;
  if (time >= layer.rise + layer.hold + layer.fade) return 0;
  float faded = (time - layer.rise - layer.hold) / layer.fade;
  return layer.swell ? std::cos(kPi / 2 * faded) : (1 - faded) * std::exp(-5 * faded);
}

float Square(float number) { return number * number; }

// The partials that a string is left with by whatever makes it sound. Felt and bows give way: on a
// heavy string, or with a soft touch, they take the highest.
float Hardness(const Layer& layer, float pitch, float touch) {
  return layer.hammer * std::pow(pitch / 440, 0.4f) * std::exp2(touch / 8);
}

// A string of a piano, struck by felt. A deep one has many partials, a soft touch leaves only the
// lowest, and the higher they are, the sooner they are gone.
Samples Struck(const Layer& layer, float pitch, float touch) {
  constexpr float kStiff = 0.0003f;     // draws the partials apart
  constexpr float kStruckAt = 0.125f;   // of its length: there the eighth partial stands still
  constexpr float kHighest = 9000;      // felt leaves nothing above
  constexpr int kPress = kRate / 1000;  // samples until the hammer has moved it
  Body strings;
  float hardness = Hardness(layer, pitch, touch);
  // Seconds. A low one is let go earlier, or all below would run together.
  float sings = 6.5f * pitch / (pitch + 90) / (1 + Square(pitch / 2600));
  for (int n = 1;; ++n) {
    float partial = static_cast<float>(n), tone = n * pitch * std::sqrt(1 + kStiff * n * n);
    if (tone > kHighest) break;
    float gain = std::sin(kPi * kStruckAt * partial) / partial / (1 + Square(tone / hardness));
    float seconds = sings / (1 + Square(tone / 2600));
    // Each is two strings, one of which gives its strength away slowly.
    strings.Add(tone, seconds, gain);
    strings.Add(tone * 1.0004f, seconds * 2, gain * 0.35f);
  }
  Samples sound = strings.Ring({1});
  for (int i = 0; i < kPress && !sound.empty(); ++i) sound[i] *= static_cast<float>(i) / kPress;
  return sound;
}

// What the wood of violins and cellos makes of a tone.
float Wood(float tone) {
  // Pitch, how narrow, how strong.
  constexpr std::array<float, 3> kSings[] = {
      {280, 2, 0.5f}, {520, 2.5f, 0.5f}, {1100, 2, 0.7f}, {2500, 1.2f, 1.4f}};
  float strength = 0.6f;
  for (auto [pitch, narrow, gain] : kSings)
    strength += gain / (1 + Square((tone / pitch - pitch / tone) * narrow));
  return strength;
}

class Player {
 public:
  Player(const Family& family, const std::string& name) : family_(family), chance_(name) {}

  // Adds the layers to the channels. With a loop, what comes after its end sounds at its beginning.
  void Play(const std::vector<Layer>& layers, float pitch, float touch,
            std::vector<Samples>& channels, size_t loop = 0) {
    for (const Layer& layer : layers) {
      for (const Stroke& stroke : Strokes(layer)) {
        Samples fresh;
        const Samples& sound =
            Strike(layer, layer.fixed ? 1 : pitch * stroke.pitch, touch + stroke.touch, fresh);
        float gain = stroke.gain / std::max(PeakOf(sound), kSilence);
        size_t rings = RingsFor(layer, stroke.at);
        for (size_t side = 0; side < channels.size(); ++side) {
          float angle = kPi / 4 * (1 + stroke.side),
                share = side ? std::sin(angle) : std::cos(angle);
          Add(sound, static_cast<size_t>(stroke.at * kRate), rings, gain * share, channels[side],
              loop);
        }
      }
    }
  }

 private:
  std::vector<Stroke> Strokes(const Layer& layer) {
    std::vector<Stroke> strokes;
    auto strike = [&](float at, float pitch, float touch = 0) {
      strokes.push_back({std::max(0.0f, at + chance_.Around(layer.vary.time)),
                         pitch * std::exp2(chance_.Around(layer.vary.pitch) / 12), touch,
                         Loud(layer.gain + touch + chance_.Around(layer.vary.gain)),
                         std::clamp(layer.side + chance_.Around(layer.vary.side), -1.0f, 1.0f)});
    };
    float at = layer.at;
    if (!layer.notes.empty()) {
      for (const std::string& bar : layer.notes) {
        std::istringstream beats(bar);
        for (std::string beat, note; beats >> beat; at += layer.beat)
          for (std::istringstream chord(beat); std::getline(chord, note, '+');) {
            float softness = TakeSoftness(note);
            if (note != ".") strike(at, PitchOf(note) / 440, softness);
          }
      }
    } else if (layer.until > layer.at) {
      std::vector<float> row;
      for (; at < layer.until; at += layer.every.At((at - layer.at) / (layer.until - layer.at)))
        row.push_back(at);
      // A sine glides in each of its strokes, all others from the first stroke to the last.
      bool climbs = layer.make != "sine" && row.size() > 1;
      for (float each : row) {
        float part = climbs ? (each - row.front()) / (row.back() - row.front()) : 0;
        strike(each, layer.pitch.At(part) / layer.pitch.from);
      }
    } else {
      strike(at, 1);
    }
    return strokes;
  }

  // Samples until the pedal is lifted. A hand that is a little early means the next one.
  static size_t RingsFor(const Layer& layer, float at) {
    constexpr float kEarly = 0.06f;
    if (layer.pedal <= 0) return std::numeric_limits<size_t>::max();
    float since = std::fmod(at - layer.at + kEarly, layer.pedal);
    return static_cast<size_t>((layer.pedal - since + kEarly) * kRate);
  }

  // A melody returns to its notes: what chance has no part in is made only once.
  const Samples& Strike(const Layer& layer, float pitch, float touch, Samples& fresh) {
    auto part = family_.parts.find(layer.make);
    if (part != family_.parts.end()) {
      std::vector<Samples> channel(1);
      Play(part->second, pitch * layer.pitch.from / 440, touch, channel);
      Color(layer, pitch, channel[0]);
      return fresh = std::move(channel[0]);
    }
    bool by_chance = layer.make == "noise" || layer.make == "bowed";
    Samples& sound = by_chance ? fresh : made_[{&layer, pitch, touch}];
    if (!sound.empty()) return sound;
    if (layer.make == "string") sound = Struck(layer, pitch * layer.pitch.from, touch);
    else if (layer.make == "bowed") sound = Bowed(layer, pitch * layer.pitch.from, touch);
    else sound = Make(layer, pitch);
    Color(layer, pitch, sound);
    return sound;
  }

  // A few players who bow the same note. None is quite in tune or in time, and each has a hand that
  // trembles in its own way: that is what makes them many.
  Samples Bowed(const Layer& layer, float pitch, float touch) {
    constexpr int kPlayers = 4, kPartials = 24;
    constexpr float kHighest = 9000;
    constexpr float kCent = 0.00058f, kUntuned = 5 * kCent, kTrembles = 9 * kCent;
    constexpr float kTremble = 5.4f, kFirst = 0.5f;  // a second; seconds until the hand begins
    constexpr float kLate = 0.05f;                   // seconds
    constexpr int kAtOnce = 4;  // samples: side by side they take hardly longer than one alone
    using Each = float __attribute__((vector_size(kPlayers * sizeof(float))));  // of the players
    using Exact = double __attribute__((vector_size(kPlayers * sizeof(double))));
    float hardness = Hardness(layer, pitch, touch);
    std::vector<float> partials;
    for (int n = 1; n <= kPartials && n * pitch < kHighest; ++n)
      partials.push_back(Wood(n * pitch) / std::pow(static_cast<float>(n), 0.8f) /
                         (1 + Square(n * pitch / hardness)));
    // Silent until the last of them begins, and after the first has ended.
    constexpr int kMostLate = static_cast<int>(2 * kLate * kRate) + 1;
    float lasts = layer.rise + layer.hold + layer.fade;
    int length = static_cast<int>((lasts + 2 * kLate) * kRate) + 1;
    Samples shape(kMostLate + length + kTuning);
    for (int i = 0; i < static_cast<int>(lasts * kRate) + 1; ++i)
      shape[kMostLate + i] = ShapeOf(layer, static_cast<float>(i) / kRate);
    const float* shapes[kPlayers];
    float late[kPlayers], speed[kPlayers], tremble[kPlayers], from[kPlayers];
    Exact cos, sin, turns_cos{}, turns_sin{};  // where their waves stand, and how far they turn
    for (int k = 0; k < kPlayers; ++k) {
      late[k] = std::ceil((kLate + chance_.Around(kLate)) * kRate);
      shapes[k] = &shape[kMostLate - static_cast<int>(late[k])];
      speed[k] = 2 * kPi * pitch * (1 + chance_.Around(kUntuned)) / kRate;
      tremble[k] = 2 * kPi * (kTremble + chance_.Around(0.7f));
      from[k] = chance_.Around(kPi);
      double begins = 2 * M_PI * chance_.Around(0.5f) - double(speed[k]) * late[k];
      cos[k] = std::cos(begins), sin[k] = std::sin(begins);
    }
    // The first leads, or all would swell and sink.
    constexpr Each kLeads = {1, 1 / 2.6f, 1 / 4.2f, 1 / 5.8f};
    Samples sound(length + kTuning);
    for (int begin = 0; begin < length; begin += kTuning) {
      for (int k = 0; k < kPlayers; ++k) {
        float time = (static_cast<float>(begin) - late[k]) / kRate;
        float steady = std::clamp(time / kFirst, 0.0f, 1.0f);
        float shakes = kTrembles * steady * std::sin(tremble[k] * time + from[k]);
        double turns = speed[k] * (1 + shakes);
        turns_cos[k] = std::cos(turns), turns_sin[k] = std::sin(turns);
      }
      for (int i = begin; i < begin + kTuning; i += kAtOnce) {
        Each strength[kAtOnce], twice[kAtOnce], square[kAtOnce], sum[kAtOnce]{}, last[kAtOnce]{};
        for (int k = 0; k < kAtOnce; ++k) {
          Exact before = cos;
          cos = before * turns_cos - sin * turns_sin;
          sin = before * turns_sin + sin * turns_cos;
          Each bows = {shapes[0][i + k], shapes[1][i + k], shapes[2][i + k], shapes[3][i + k]};
          // One that has hardly begun, or is about to leave, lets only the lowest sound.
          Each presses = 0.7f + 0.3f * bows;
          strength[k] = kLeads * bows * __builtin_convertvector(sin, Each);
          twice[k] = 2 * presses * __builtin_convertvector(cos, Each);
          square[k] = presses * presses;
        }
        // From the highest down, each partial takes in what is above it: none needs its own wave.
        for (size_t n = partials.size(); n-- > 0;)
          for (int k = 0; k < kAtOnce; ++k)
            last[k] = std::exchange(sum[k], partials[n] - square[k] * last[k] + twice[k] * sum[k]);
        for (int k = 0; k < kAtOnce; ++k) {
          Each heard = strength[k] * sum[k];
          sound[i + k] = (heard[0] + heard[1]) + (heard[2] + heard[3]);
        }
      }
    }
    sound.resize(length);
    return sound;
  }

  Samples Make(const Layer& layer, float pitch) {
    float length = layer.rise + layer.hold + layer.fade;
    if (layer.make == "click") length = 1 / (layer.pitch.from * pitch);
    Samples sound(static_cast<size_t>(length * kRate) + 1);
    float turn = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
      float time = static_cast<float>(i) / kRate, part = time / length;
      if (layer.make == "click") {
        sound[i] = 1 - std::cos(2 * kPi * part);
        continue;
      }
      turn += layer.pitch.At(part) * pitch / kRate;
      turn -= std::floor(turn);
      float wave = layer.make == "noise" ? chance_.Around(1) : std::sin(2 * kPi * turn);
      sound[i] = wave * ShapeOf(layer, time);
    }
    return sound;
  }

  void Color(const Layer& layer, float pitch, Samples& sound) {
    size_t length = sound.size();
    struct {
      const Glide& glide;
      Filter::Kind kind;
      float octaves;
    } filters[] = {{layer.low, Filter::Low, 1.9f},
                   {layer.high, Filter::High, 1.9f},
                   {layer.band, Filter::Band, layer.width}};
    for (const auto& [glide, kind, octaves] : filters) {
      if (glide.from <= 0) continue;
      Filter filter;
      for (size_t i = 0; i < sound.size(); ++i) {
        if (i % kTuning == 0) filter.Tune(pitch * glide.At(float(i) / length), octaves);
        sound[i] = filter.Pass(sound[i], kind);
      }
    }
    if (layer.ring.empty()) return;
    Body body;
    for (const auto& [note, seconds, gain] : layer.ring)
      body.Add(note * pitch, seconds, Loud(gain));
    sound = body.Ring(sound);
  }

  // After so many samples felt comes down on it.
  static void Add(const Samples& sound, size_t at, size_t rings, float gain, Samples& channel,
                  size_t loop) {
    constexpr size_t kDamps = kRate / 4;
    size_t length = std::min(sound.size(), rings > sound.size() ? rings : rings + kDamps);
    if (loop) channel.resize(loop);
    else if (channel.size() < at + length) channel.resize(at + length);
    for (size_t i = 0; i < length;) {
      if (loop) at %= loop;
      size_t end = std::min(length, i + channel.size() - at);
      for (; i < std::min(end, rings); ++i) channel[at++] += gain * sound[i];
      for (; i < end; ++i)
        channel[at++] += gain * Square(1 - static_cast<float>(i - rings) / kDamps) * sound[i];
    }
  }

  const Family& family_;
  Chance chance_;
  std::map<std::tuple<const Layer*, float, float>, Samples> made_;
};

// Puts the sound into its room, and takes out what could only be felt. The end of a loop runs
// through twice, so that its beginning has the echo of it.
void Surround(const Room& room, bool loop, std::vector<Samples>& channels) {
  Walls walls(room.seconds, room.low);
  std::vector<Filter> floors(channels.size());
  for (Filter& floor : floors) floor.Tune(25);
  auto echo = static_cast<size_t>(room.seconds * kRate);
  size_t length = channels[0].size() + (loop ? 0 : echo);
  for (Samples& channel : channels) channel.resize(length);
  std::vector<Samples> heard = channels;
  float gain = Loud(room.gain);
  for (int round = loop ? 0 : 1; round < 2; ++round) {
    // The filters need a moment, too.
    for (size_t i = round == 0 ? length - std::min(length, echo + kRate) : 0; i < length; ++i) {
      auto back = walls.Pass(channels.front()[i], channels.back()[i]);
      for (size_t c = 0; c < channels.size(); ++c)
        heard[c][i] = floors[c].Pass(channels[c][i] + gain * back[c], Filter::High);
    }
  }
  channels = std::move(heard);
}

float LoudnessOf(const std::vector<Samples>& channels) {
  std::vector<float> windows(channels[0].size() / kWindow + 1);
  for (const Samples& channel : channels) {
    Filter ear;
    ear.Tune(kHearing);
    for (size_t i = 0; i < channel.size(); ++i) {
      float heard = ear.Pass(channel[i], Filter::High);
      windows[i / kWindow] += heard * heard / (kWindow * channels.size());
    }
  }
  return std::sqrt(*std::max_element(windows.begin(), windows.end()));
}

// Cuts the silence at the end and lets the sound reach it smoothly.
void Trim(std::vector<Samples>& channels) {
  size_t end = 1;
  for (const Samples& channel : channels)
    for (size_t i = end; i < channel.size(); ++i)
      if (std::abs(channel[i]) > kSilence) end = i + 1;
  size_t fade = std::min<size_t>(end, kRate / 100);
  for (Samples& channel : channels) {
    channel.resize(end);
    for (size_t i = 0; i < fade; ++i) channel[end - 1 - i] *= static_cast<float>(i) / fade;
  }
}

}  // namespace

std::vector<Samples> Render(const Recipe& recipe, const Family& family, const std::string& name) {
  std::vector<Samples> channels(recipe.stereo ? 2 : 1);
  std::vector<Layer> layers;
  for (int round = 1; round <= recipe.rounds; ++round)
    for (Layer layer : recipe.layers) {
      const std::vector<int>& plays = layer.rounds;
      if (!plays.empty() && std::find(plays.begin(), plays.end(), round) == plays.end()) continue;
      float begin = recipe.loop * static_cast<float>(round - 1);
      layer.at += begin;
      if (layer.until > 0) layer.until += begin;
      layers.push_back(std::move(layer));
    }
  auto loop = static_cast<size_t>(recipe.loop * static_cast<float>(recipe.rounds) * kRate);
  Player(family, name).Play(layers, 1, 0, channels, loop);
  Surround(recipe.room, recipe.loop > 0, channels);
  float peak = kSilence;
  for (const Samples& channel : channels) peak = std::max(peak, PeakOf(channel));
  float gain =
      std::min(Loud(recipe.loudness) / std::max(LoudnessOf(channels), kSilence), kPeak / peak);
  for (Samples& channel : channels)
    for (float& sample : channel) sample *= gain;
  if (recipe.loop <= 0) Trim(channels);
  return channels;
}
