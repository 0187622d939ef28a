/*
 * Judges photos pixel by pixel. DarkShare takes a whole photo, while LookAt first finds which
 * pixels belong to a thing, by what changes between a photo with it and one without. Contrast, ink
 * and brightness are then taken from those pixels alone, so the background within the box has no
 * part in them.
 */
#include "tools/filming/eyes.h"

#include <algorithm>

namespace {

constexpr float kDark = 62;      // of 255
constexpr int kDiffers = 10;     // of 255, in any of the three colours
constexpr int kBright = 140;     // of 255, in the strongest of its colours
constexpr float kReadBy = 0.6f;  // so much of a letter may be weaker: its outline is enough

float Brightness(const uint8_t* pixel) {
  return 0.299f * pixel[0] + 0.587f * pixel[1] + 0.114f * pixel[2];
}

// As much light as it sends, from 0 to 1.
float Light(const uint8_t* pixel) {
  // Undoes the sRGB curve, because contrast is a ratio of real light and not of stored values.
  auto linear = [](uint8_t part) {
    float share = static_cast<float>(part) / 255;
    return share <= 0.04045f ? share / 12.92f : std::pow((share + 0.055f) / 1.055f, 2.4f);
  };
  return 0.2126f * linear(pixel[0]) + 0.7152f * linear(pixel[1]) + 0.0722f * linear(pixel[2]);
}

}  // namespace

float DarkShare(const Photo& photo) {
  int dark = 0;
  for (int y = 0; y < photo.height; ++y)
    for (int x = 0; x < photo.width; ++x) dark += Brightness(photo.at(x, y)) < kDark;
  return static_cast<float>(dark) / static_cast<float>(photo.width * photo.height);
}

// Both photos must have the same size and view: one pair of coordinates reads from both, and only
// the first sets the limits.
Look LookAt(const Photo& with, const Photo& without, const Bounds& box) {
  int left = std::max(0, static_cast<int>(box.min.x)),
      top = std::max(0, static_cast<int>(box.min.y));
  int right = std::min(with.width, static_cast<int>(box.max.x) + 1);
  int bottom = std::min(with.height, static_cast<int>(box.max.y) + 1);
  std::vector<float> contrasts;
  std::vector<const uint8_t*> pixels;
  for (int y = top; y < bottom; ++y)
    for (int x = left; x < right; ++x) {
      const uint8_t *a = with.at(x, y), *b = without.at(x, y);
      int differs = 0;
      for (int i = 0; i < 3; ++i) differs = std::max(differs, std::abs(a[i] - b[i]));
      // Smaller differences are taken for background.
      if (differs < kDiffers) continue;
      // The addend of 0.05 is that of the WCAG contrast: white on black gives 1.05 / 0.05 = 21.
      float own = Light(a) + 0.05f, behind = Light(b) + 0.05f;
      contrasts.push_back(std::max(own, behind) / std::min(own, behind));
      pixels.push_back(a);
    }
  Look look;
  // Nothing changed, so the thing is not to be seen: its share is 0 and its contrast 1.
  if (pixels.empty()) return look;
  look.share =
      static_cast<float>(pixels.size()) / static_cast<float>((right - left) * (bottom - top));
  // Of 100 contrasts this is the one at place 60, so 60 are no stronger than the result. Only this
  // place needs to be right, hence no full sort.
  auto weaker = contrasts.begin() + static_cast<long>(kReadBy * contrasts.size());
  std::nth_element(contrasts.begin(), weaker, contrasts.end());
  look.contrast = *weaker;
  auto bright = [](const uint8_t* pixel) { return *std::max_element(pixel, pixel + 3) > kBright; };
  look.bright = static_cast<float>(std::count_if(pixels.begin(), pixels.end(), bright)) /
                static_cast<float>(pixels.size());
  // The median of the darker half: neither its edge nor the white of an eye.
  auto typical = pixels.begin() + static_cast<long>(pixels.size() / 4);
  // Of 100 pixels from dark to bright, this finds the one at place 25.
  std::nth_element(pixels.begin(), typical, pixels.end(), [](const uint8_t* a, const uint8_t* b) {
    return Brightness(a) < Brightness(b);
  });
  const uint8_t* ink = *typical;
  look.ink = {ink[0] / 255.0f, ink[1] / 255.0f, ink[2] / 255.0f, 1};
  return look;
}
