#include "tools/render_sound/synthesis.h"

#include <algorithm>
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

// A string of a piano, struck by felt. A deep one has many partials, a soft touch leaves only the
// lowest, and the higher they are, the sooner they are gone.
Samples StringOf(float pitch, float hammer, float touch) {
  constexpr float kStiff = 0.0003f;     // draws the partials apart
  constexpr float kStruckAt = 0.125f;   // of its length: there the eighth partial stands still
  constexpr float kHighest = 9000;      // felt leaves nothing above
  constexpr int kPress = kRate / 1000;  // samples until the hammer has moved it
  Body strings;
  // The felt gives way: heavy hammers and soft touches stay on the string for longer.
  float hardness = hammer * std::pow(pitch / 440, 0.4f) * std::exp2(touch / 8);
  for (int n = 1;; ++n) {
    float partial = static_cast<float>(n), tone = n * pitch * std::sqrt(1 + kStiff * n * n);
    if (tone > kHighest) break;
    float gain = std::sin(kPi * kStruckAt * partial) / partial / (1 + Square(tone / hardness));
    float seconds = 2.8f / (1 + Square(tone / 1500));
    // Each is two strings, one of which gives its strength away slowly.
    strings.Add(tone, seconds, gain);
    strings.Add(tone * 1.0007f, seconds * 2.5f, gain * 0.3f);
  }
  Samples sound = strings.Ring({1});
  for (int i = 0; i < kPress && !sound.empty(); ++i) sound[i] *= static_cast<float>(i) / kPress;
  return sound;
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
        for (size_t side = 0; side < channels.size(); ++side) {
          float angle = kPi / 4 * (1 + stroke.side),
                share = side ? std::sin(angle) : std::cos(angle);
          Add(sound, static_cast<size_t>(stroke.at * kRate), gain * share, channels[side], loop);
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
      for (; at < layer.until; at += layer.every.At((at - layer.at) / (layer.until - layer.at)))
        strike(at, 1);
    } else {
      strike(at, 1);
    }
    return strokes;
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
    Samples& sound = layer.make == "noise" ? fresh : made_[{&layer, pitch, touch}];
    if (!sound.empty()) return sound;
    if (layer.make == "string") sound = StringOf(pitch * layer.pitch.from, layer.hammer, touch);
    else sound = Make(layer, pitch);
    Color(layer, pitch, sound);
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

  static void Add(const Samples& sound, size_t at, float gain, Samples& channel, size_t loop) {
    if (loop) channel.resize(loop);
    else if (channel.size() < at + sound.size()) channel.resize(at + sound.size());
    for (size_t done = 0; done < sound.size();) {
      if (loop) at %= loop;
      size_t count = std::min(sound.size() - done, channel.size() - at);
      for (size_t i = 0; i < count; ++i) channel[at + i] += gain * sound[done + i];
      done += count;
      at += count;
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
