#include "tools/print_segment/inks.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr vec3 Ink(int rgb) { return vec3(rgb >> 16, rgb >> 8 & 255, rgb & 255) / 255.0f; }

// A tone covers all that is brighter than so much of the paper.
struct Tone {
  float from;
  vec3 color;
} const kTones[] = {{0, Ink(0x1b1a15)},     {0.36f, Ink(0x8a6a35)}, {0.5f, Ink(0xc39c58)},
                    {0.68f, Ink(0xe4c583)}, {0.81f, Ink(0xf5e2ad)}, {0.93f, Ink(0xfdf4d6)}};
const vec3 kGold = Ink(0xf0a830), kRed = Ink(0xc23a1e);
constexpr float kInk = 0.1f;     // how bright the game's own ink is, lit by lamps
constexpr float kPaper = 0.97f;  // of all places are darker than the paper
// The menu writes into the sky, which is therefore always light: there lies mist.
constexpr float kMist = 0.34f, kMistEdge = 0.08f, kThick = 0.74f, kWaves = 8;
constexpr int kGrain = 2;       // pixels
constexpr float kSoft = 0.04f;  // an edge from one tone to the next

float Ramp(float value, float from, float width) {
  constexpr float kSteps = 4;  // few colours make small files
  return std::round(kSteps * Clamp01((value - from) / width + 0.5f)) / kSteps;
}

// How bright it is around a pixel where there is no ink. That takes the grain out of the paper, so
// that its tones have calm edges.
float Around(const std::vector<float>& bright, const Sheet& sheet, int x, int y) {
  float sum = 0, count = 0;
  for (int v = std::max(y - kGrain, 0); v <= std::min(y + kGrain, sheet.height - 1); ++v)
    for (int u = std::max(x - kGrain, 0); u <= std::min(x + kGrain, sheet.width - 1); ++u) {
      float one = bright[v * sheet.width + u];
      if (one > kTones[1].from) sum += one, ++count;
    }
  return count > 0 ? sum / count : 0;
}

// From -1 to 1, the same for the same number.
float Chance(int number) {
  unsigned bits = static_cast<unsigned>(number) * 2654435761u;
  return static_cast<float>((bits ^ bits >> 15) % 2001) / 1000 - 1;
}
// A line that wanders by up to one.
float Wander(int along, int seed) {
  constexpr int kStep = 9;
  float part = static_cast<float>(along % kStep) / kStep;
  return glm::mix(Chance(along / kStep + seed), Chance(along / kStep + 1 + seed), part);
}

}  // namespace

Sheet Print(Sheet picture) {
  std::vector<float> bright, sorted;
  for (const vec3& pixel : picture.pixels)
    bright.push_back(glm::dot(pixel, vec3(0.3f, 0.59f, 0.11f)) - kInk);
  sorted = bright;
  auto paper = sorted.begin() + static_cast<long>(kPaper * sorted.size());
  std::nth_element(sorted.begin(), paper, sorted.end());
  for (size_t i = 0; i < bright.size(); ++i) {
    int x = static_cast<int>(i) % picture.width, y = static_cast<int>(i) / picture.width;
    float height = (y + kWaves * Wander(x / 4, 900)) / picture.height;
    float mist = Clamp01((kMist - height) / kMistEdge);
    bright[i] = std::max(bright[i] / *paper, kThick * mist);
  }
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x) {
      vec3& pixel = picture.At(x, y);
      float around = Around(bright, picture, x, y);
      vec3 print = kTones[1].color;
      for (const Tone& tone : kTones)
        if (&tone > &kTones[1]) print = glm::mix(print, tone.color, Ramp(around, tone.from, kSoft));
      float gold = Ramp(pixel.r - pixel.b, 0.6f, 0.1f) * Ramp(pixel.r, 0.77f, 0.1f);
      float red = Ramp(pixel.r - 1.9f * pixel.g, 0.14f, 0.08f) * Ramp(pixel.r, 0.6f, 0.1f);
      float ink = 1 - Ramp(bright[y * picture.width + x], kTones[1].from, 0.2f);
      pixel = glm::mix(glm::mix(glm::mix(print, kGold, gold), kTones[0].color, ink), kRed, red);
    }
  return picture;
}

float Pressed(const Sheet& print, int x, int y) {
  float left = x + Wander(y, 100), right = print.width - 1 - x + Wander(y, 300);
  float top = y + Wander(x, 500), bottom = print.height - 1 - y + Wander(x, 700);
  return Clamp01(std::min({left, right, top, bottom}));
}
