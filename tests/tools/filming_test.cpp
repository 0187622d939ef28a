// What a film's warnings rest on.
#include <gtest/gtest.h>

#include <numbers>

#include "tools/filming/eyes.h"
#include "tools/listening/ears.h"

namespace {

// A tone in both ears, and then silence.
Hearing Listen(float frequency, float volume) {
  // The second half stays zero. Averaged in, it would lower the loudness by 3 dB, more than the
  // 0.5 allowed below.
  Samples tone(4 * kRate);
  for (int i = 0; i < 2 * kRate; ++i)
    tone[i] = volume * static_cast<float>(std::sin(2 * M_PI * frequency * i / kRate));
  return Hearing({tone, tone});
}

TEST(FilmingTest, MeasuresLoudnessAsEarsDo) {
  struct Tone {
    float frequency, volume, loudness;
  };
  // A tenth of the volume is 20 dB less; at equal volume the low tones must count for less and the
  // high one for more.
  for (auto [frequency, volume, loudness] :
       {Tone{997, 1, 0}, {997, 0.1f, -20}, {100, 1, -1.9f}, {30, 1, -9.2f}, {8000, 1, 3.3f}}) {
    EXPECT_NEAR(Listen(frequency, volume).Loudness(), loudness, 0.5f) << frequency << " Hz";
  }
  EXPECT_NEAR(Listen(997, 0.5f).peak, -6, 0.1f);
}

TEST(FilmingTest, FindsTheToneInASpectrum) {
  // The tone fits exactly 100 times into the 1024 samples, so its whole strength of 1 belongs at
  // place 100.
  std::vector<float> wave(1024);
  for (int i = 0; i < 1024; ++i)
    wave[i] = std::sin(2 * std::numbers::pi_v<float> * 100 * static_cast<float>(i) / 1024);
  std::vector<float> strengths = Spectrum(wave.data(), 1024);
  EXPECT_NEAR(strengths[100], 1, 0.01f);
  EXPECT_LT(strengths[110], 0.01f);
}

// What is brightest of a stroke is over after a moment.
TEST(FilmingTest, HearsAStrokeFromItsVeryBeginning) {
  Samples early(kRate / 2), late(kRate / 2);
  early[0] = late[kRate / 4] = 1;
  // A window that fades in from zero would lose the click at sample 0 but keep the one in the
  // middle; the two may differ by a fifth at most.
  EXPECT_NEAR(ThirdsOf(early.data(), early.size())[20], ThirdsOf(late.data(), late.size())[20],
              0.2f * ThirdsOf(late.data(), late.size())[20]);
}

TEST(FilmingTest, KnowsWhatATelephoneLeaves) {
  for (auto [frequency, lost] : {std::pair(100, 43), {350, 6}, {2000, 0}}) {
    Samples tone(kRate);
    for (int i = 0; i < kRate; ++i)
      tone[i] = static_cast<float>(std::sin(2 * M_PI * frequency * i / kRate));
    EXPECT_NEAR(LostOnTelephone({tone}), lost, 1) << frequency << " Hz";
  }
}

// A dark box on light paper, and the same where the paper is dark.
TEST(FilmingTest, TellsWhatCanBeRead) {
  auto paint = [](int ink, int paper) {
    Photo photo(20, 20);
    for (int y = 0; y < 20; ++y)
      for (int x = 0; x < 20; ++x)
        std::fill_n(photo.at(x, y), 3, x >= 5 && x < 15 && y >= 5 && y < 15 ? ink : paper);
    return photo;
  };
  // The second picture is the same paper without the box, and both corners belong to the area: 5
  // to 14 is ten pixels each way.
  Look black = LookAt(paint(0, 255), paint(255, 255), {{5, 5}, {14, 14}});
  // White on black gives the greatest contrast there is: (1 + 0.05) / (0 + 0.05) = 21.
  EXPECT_NEAR(black.contrast, 21, 0.01f);
  EXPECT_EQ(black.share, 1);
  EXPECT_EQ(black.ink.r, 0);
  EXPECT_LT(LookAt(paint(30, 60), paint(60, 60), {{5, 5}, {14, 14}}).contrast, 2);
  EXPECT_EQ(LookAt(paint(30, 30), paint(30, 30), {{5, 5}, {14, 14}}).share, 0) << "nothing there";
  // The box covers 10 x 10 of 20 x 20 pixels, a quarter.
  EXPECT_NEAR(DarkShare(paint(0, 255)), 0.25f, 0.001f);
}

}  // namespace
