#include "engine/graphics/particles.h"
#include "engine/sound/audio_source.h"
#include "game/camera/camera_follow.h"
#include "game/camera/overlay.h"
#include "game/play/menu.h"
#include "game/weather/rain.h"
#include "tests/playground.h"

namespace {

// The gallery as it is delivered: a figure walks through all that steers a camera.
class GalleryTest : public Playground {
 protected:
  ~GalleryTest() override { Engine::End(); }
  void Enter(int width, int height) {
    Engine::Begin(
        {.scene = "gallery", .saves = folder_, .headless = true, .width = width, .height = height});
  }
  void PlayUntil(float seconds, int rate = 30) {
    while (now_ < seconds) {
      Frames(1, 1.0f / rate);
      now_ += 1.0f / rate;
    }
  }
  float now_ = 0;
};

struct Walk {
  int width, height, rate;
  float far_size;  // what the camera sees at the end of the walk
  friend std::ostream& operator<<(std::ostream& out, const Walk& walk) {
    return out << walk.width << "x" << walk.height << "at" << walk.rate;
  }
};
class GalleryWalkTest : public GalleryTest, public testing::WithParamInterface<Walk> {};

TEST_P(GalleryWalkTest, TheCameraGoesAlong) {
  const Walk& walk = GetParam();
  Enter(walk.width, walk.height);
  constexpr float kLow = 0.64f;  // the floor lies so low in whatever it sees
  float wide = 101.5f + kLow * walk.far_size;
  // Where a picture is less wide, more of it lies above and below.
  float more = std::max(16.0f / 9 * walk.height / walk.width, 1.0f) - 1;
  struct {
    float at;
    vec2 camera;
    float zoom;  // the share of the way from the usual size to the far one
    const char* where;
    bool follows = false;  // him, and no floor yet
  } moments[] = {
      {1, {-14.36f, 106}, 0, "the figure is only just ahead"},
      {8, {13.7f, 106}, 0, "on the level"},
      {13.5f, {35.6f, 108.7f}, 0, "on the way to the higher floor", true},
      {20, {61, 109}, 0, "up there"},
      {26.5f, {87.1f, 107.6f}, 0, "on the way down"},
      {30, {101.5f, 107}, 0.53f, "half way between the zoom marks"},
      {38, {114, std::max(107.8f, wide)}, 1, "at the end"},
  };
  for (const auto& moment : moments) {
    PlayUntil(moment.at, walk.rate);
    vec2 camera = CameraFollow::thisTransform->position();
    // Easing goes in frames, so another rate shifts it by a trifle.
    float size = Lerp(7, walk.far_size, moment.zoom);
    EXPECT_NEAR(camera.x, moment.camera.x, 0.25f) << moment.where;
    float higher = moment.follows ? 0 : kLow * more * size;
    EXPECT_NEAR(camera.y, moment.camera.y + higher, 0.15f) << moment.where;
    EXPECT_NEAR(Camera::Main()->size, size, 0.08f) << moment.where;
  }
  EXPECT_EQ(faults, std::vector<std::string>());
}
INSTANTIATE_TEST_SUITE_P(Screens, GalleryWalkTest,
                         testing::Values(Walk{1280, 720, 30, 9.5f}, Walk{1280, 720, 60, 9.5f},
                                         Walk{960, 720, 30, 11.5f}, Walk{1440, 720, 30, 9.5f}),
                         testing::PrintToStringParamName());

TEST_F(GalleryTest, EachMoodHasItsWeatherTintAndMusic) {
  Enter(1280, 720);
  auto mood = [] {
    std::string weather;
    for (const char* name : {"leaves", "ash"})
      if (FindNamed(name)->Get<ParticleSystem>()->emission) weather += name;
    if (Ref<Rain> rain = Find<Rain>(); rain->masked < rain->count) weather += "rain";
    const AudioSource& music = *Menu::audioSources[Menu::kGameMusic];
    return Log::Join(weather, ", ", music.clip->path(), music.volume > 0.1f ? "" : " (silent)");
  };
  Ref<Overlay> overlay = Find<Overlay>();
  auto tint = [&] { return overlay->effectSpriteRenderer->color; };
  PlayUntil(9);
  EXPECT_EQ(mood(), "leaves, music/theme");
  Color morning = tint();
  PlayUntil(20.6f);
  EXPECT_EQ(mood(), "rain, music/deep");
  EXPECT_GT(morning.r, morning.b);
  EXPECT_GT(tint().b, tint().r);
  EXPECT_GT(glm::length(Camera::Main()->transform().local_position()), 0)
      << "what pounds on the hill shakes the camera";
  PlayUntil(32);
  EXPECT_EQ(mood(), "ash, music/theme");
  EXPECT_GT(tint().r, tint().b);
}

}  // namespace
