// What weather does to the play: rain that comes, thins and puts fires out, lightning, and gas.
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"
#include "game/play/world.h"
#include "game/weather/rain.h"
#include "tests/game/sound/audio_stage.h"

namespace {

constexpr float kFrame = 0.05f;

// Each test writes a small scene as JSON, opens it and lets time pass in steps of kFrame. The hero
// is a bare object without a controller: the weather asks where he is, and the tests put him
// there.
class WeatherTest : public AudioStage {
 protected:
  WeatherTest() {
    // The empty names matter: they put hero at index 8 and ground at index 9. The file has to be
    // there before the project is opened.
    Give("project.json", R"({"layers": ["main", "", "", "", "", "", "", "", "hero", "ground"]})");
    Project::Open();
    Give("templates/rain.json", R"({"name": "rain", "Rain": {"count": 500}})");
    World::hero = MakeObject("hero");
  }
  // This runs before the base class is taken down, so nothing finds an old hero there.
  ~WeatherTest() override { World::hero = nullptr; }

  // The objects are put behind a comma into a JSON list, so there must be at least one, and
  // several need commas between them.
  void Set(const std::string& objects) {
    Give("scenes/weather.json", R"({"objects": [{"name": "camera", "Camera": {"main": true}},
      {"name": "world", "tag": "world", "World": {}}, )" +
                                    objects + "]}");
    ASSERT_TRUE(Open("weather"));
    World::hero = MakeObject("hero");
  }
  // Rounded, because the quotient may come out just below a whole number: 0.9 seconds should be 18
  // frames and not 17.
  void Play(float seconds) { Frames(Round(seconds / kFrame), kFrame); }
  static vec2 Place(const char* name) { return FindNamed(name)->transform().position(); }
};

// ---- rain ----------------------------------------------------------------------------------

TEST_F(WeatherTest, RainComesWithItsCloudAndThinsTheFartherHeIs) {
  Set(R"({"name": "cloud", "position": [100, 0], "RainCloud": {"fullScreenRainPrefab": "rain"}})");
  Ref<Rain> rain = Find<Rain>();
  // The drops to be seen are those that aren't masked.
  auto falls = [&] { return rain->count - rain->masked; };
  Play(0.9f);
  EXPECT_EQ(falls(), 0);
  // After 1.5 seconds about half of the 500 drops fall, so the rain thickens gradually.
  Play(0.6f);
  EXPECT_NEAR(falls(), 250, 50);
  World::hero->transform().SetPosition(vec2(-500, 0));
  Play(0.3f);
  EXPECT_GT(falls(), 250) << "until it has begun it doesn't matter where he is";
  Play(0.5f);
  struct Row {
    float hero;
    int falls;
  };
  // The cloud is at 100. At 70 he is 30 away and still gets all 500 drops, at 140 he is 40 away
  // and gets 100, and at 150, 50 away, none. One frame is enough for each change.
  for (Row row : {Row{85, 500}, {90, 500}, {70, 500}, {140, 100}, {150, 0}, {20, 0}}) {
    World::hero->transform().SetPosition(vec2(row.hero, 0));
    Play(kFrame);
    EXPECT_NEAR(falls(), row.falls, 1) << "at " << row.hero;
  }
  Destroy(rain->object());  // a new segment takes it away
  // With both the rain and the hero gone, the cloud has to run on for a second without a fault.
  World::hero = nullptr;
  Play(1);
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(WeatherTest, ACloudGlidesToItsPlaceAndTheNextOneRises) {
  Set(R"({"name": "place", "tag": "rain_cloud_position", "position": [20, 9, 1]},
         {"name": "first", "RainCloud": {}})");
  // The cloud waits a little over a second before it sets out, so it is still where it began.
  Play(1.1f);
  EXPECT_EQ(Place("first"), vec2(0, 0));
  Play(10);
  EXPECT_EQ(Place("first"), vec2(20, 9));
  Give("templates/cloud.json", R"({"name": "second", "RainCloud": {}})");
  Ref<Transform> second = Instantiate(Load<Template>("cloud"), vec3(3, 1, 0))->transform();
  // The same wait of about a second comes first, then two seconds of rising.
  Play(1.2f + 2);
  EXPECT_GT(second->position().y, 5);
  Play(10);
  // The second cloud keeps its x and rises from 1 to about 15, although the place that drew the
  // first is still there.
  EXPECT_EQ(second->position().x, 3);
  EXPECT_NEAR(second->position().y, 1 + 14, 0.6f)
      << "it needs as long to stop as it took to get there";
}

// ---- fire ----------------------------------------------------------------------------------

constexpr const char* kFire =
    R"({"name": "fire", "tag": "fire_death", "BoxCollider": {"trigger": true},
  "Fire": {"width": 4, "floorCollider": "floor", "smoke": "smoke"}, "children": [
    {"name": "smoke", "active": false, "ParticleSystem": {"rate": 10}},
    {"name": "floor", "position": [0, -0.5], "BoxCollider": {"trigger": true}}]})";

TEST_F(WeatherTest, RainPutsAFireOutAndLeavesFirmGround) {
  Set(std::string(kFire) + R"(, {"name": "letter", "tag": "letter", "position": [9, 0],
    "Body": {"kinematic": true}, "BoxCollider": {"trigger": true}},
    {"name": "wet", "tag": "rain", "position": [9, 0], "Body": {"kinematic": true},
     "BoxCollider": {"trigger": true}})");
  Ref<Object> floor = FindNamed("floor"), smoke = FindNamed("fire")->Child("smoke");
  // The floor is firm when its collider is no longer a trigger and it bears the tag of ground.
  // Whether the fire burns is told by its own collider.
  auto firm = [&] { return !floor->Get<BoxCollider>()->trigger && floor->tag() == "ground"; };
  auto burns = [] { return FindNamed("fire")->Get<BoxCollider>()->enabled(); };
  FindNamed("letter")->transform().SetPosition(vec2(0));
  Play(3);
  EXPECT_TRUE(burns()) << "it minds nothing but rain";

  Ref<Object> fire = FindNamed("fire");
  FindNamed("wet")->transform().SetPosition(vec2(0));
  Play(0.5f);
  // The rain has begun to work when the fire is switched off. The three seconds away don't put it
  // out, and it still burns 1.8 seconds after its return.
  fire->SetActive(false);  // he has gone elsewhere, and comes back
  Play(3);
  fire->SetActive(true);
  Play(1.8f);
  EXPECT_TRUE(burns() && !firm()) << "it takes a while";
  // Rain that leaves and comes back must not start the wait again: 0.3 seconds later the fire is
  // out.
  FindNamed("wet")->transform().SetPosition(vec2(9, 0));
  Play(0.1f);
  FindNamed("wet")->transform().SetPosition(vec2(0));  // once more changes nothing
  Play(0.2f);
  EXPECT_TRUE(!burns() && firm());
  EXPECT_EQ(floor->layer(), World::ground);
  ASSERT_TRUE(smoke->active());
  // The smoke goes on for about five seconds after the fire: it still plays here and has stopped
  // 0.4 seconds later.
  Play(4.7f);
  EXPECT_TRUE(smoke->Get<ParticleSystem>()->playing());
  Play(0.4f);
  EXPECT_FALSE(smoke->Get<ParticleSystem>()->playing());
}

TEST_F(WeatherTest, AFireIsHeardTheLouderTheNearerHeComesAndNeverJumps) {
  for (const char* clip : {"low", "high"}) MakeClip(clip);
  Set(R"({"name": "from", "position": [0, 0]}, {"name": "to", "position": [10, 0]},
    {"name": "fire", "AudioSource": [{}, {}], "Audio": {"audioClips": ["low", "high"]},
     "FireAmbient": {"audioScript": ".", "distanceIndexPositions": ["from", "to"]}})");
  std::vector<Ref<AudioSource>> sources = FindNamed("fire")->GetAll<AudioSource>();
  // Two sources share the sound, so the loudness is their sum. It is 0 in front of "from" and 0.5
  // halfway to "to".
  auto loudness = [&] { return sources[0]->volume + sources[1]->volume; };
  World::hero->transform().SetPosition(vec2(-5, 0));
  Play(0.2f);
  EXPECT_EQ(loudness(), 0);
  World::hero->transform().SetPosition(vec2(5, 0));
  Play(0.2f);
  EXPECT_NEAR(loudness(), 0.5f, 0.01f);
  EXPECT_NE(sources[0]->clip, sources[1]->clip);
  float before = sources[0]->volume, second = 0, leap = 0;
  // In 90 seconds, or 1800 frames, one clip gives way to the other. The greatest step from frame
  // to frame shows that it fades, and the second source must reach the whole 0.5 by itself.
  for (int i = 0; i < 90 / kFrame; ++i) {
    Frames(1, kFrame);
    leap = std::max(leap, std::abs(sources[0]->volume - before));
    before = sources[0]->volume;
    second = std::max(second, sources[1]->volume);
  }
  EXPECT_LT(leap, 0.01f);
  EXPECT_NEAR(second, 0.5f, 0.01f) << "after a minute at the latest it sounds otherwise";
}

// ---- lightning -----------------------------------------------------------------------------

TEST_F(WeatherTest, LettersAreReadInAFlashWhileHeIsNear) {
  for (const char* clip : {"thunder", "gather"}) MakeClip(clip);
  Set(R"({"name": "mask", "tag": "lightning_mask", "SpriteRenderer": {}},
    {"name": "storm", "AudioSource": {}, "Audio": {"audioClips": ["thunder", "gather"]}, "Lightning": {}})");
  Ref<SpriteRenderer> mask = FindNamed("mask")->Get<SpriteRenderer>();
  Ref<AudioSource> thunder = Find<AudioSource>();
  // How bright it gets within so many seconds, and at which pitch it thunders.
  auto strike = [&](float seconds) {
    float bright = 0;
    for (int i = 0; i < seconds / kFrame; ++i) {
      Frames(1, kFrame);
      // What one sees is the product of both alphas, so either of them at 0 hides the flash.
      bright = std::max(bright, mask->materialColor.a * mask->color.a);
    }
    return bright;
  };
  // Nothing shows for half a second, a glimmer comes within the next 0.95, and the full flash
  // within the second after that.
  EXPECT_EQ(strike(0.5f), 0);
  EXPECT_GT(strike(0.95f), 0.05f) << "one sees it coming";
  EXPECT_GT(strike(1), 0.17f);
  EXPECT_EQ(mask->materialColor.a, 0) << "and it is dark again";
  EXPECT_TRUE(thunder->playing());

  float pitch = thunder->pitch;
  mask->color.a = 0;  // as a death leaves it
  // The flash can be seen again only if the lightning has restored the sheet's own alpha, as the
  // product would stay 0 otherwise.
  EXPECT_GT(strike(20), 0.17f);
  EXPECT_NE(thunder->pitch, pitch);
  Ref<Object> storm = FindNamed("storm");
  while (mask->materialColor.a == 0) Frames(1, kFrame);
  // The loop above has stopped in the middle of a flash. No frame runs before the check, so
  // switching off has to darken the mask at once.
  storm->SetActive(false);
  EXPECT_EQ(mask->materialColor.a, 0) << "no flash outlives it";
  EXPECT_EQ(strike(25), 0);
  storm->SetActive(true);
  EXPECT_GT(strike(2.5f), 0.17f) << "it comes back";
  World::hero->transform().SetPosition(vec2(75, 0));
  // A flash that has already begun may end here, so its brightness isn't looked at.
  strike(1);
  EXPECT_EQ(strike(20), 0);
  // Without a hero there is nobody to be near, and the lightning has to bear that.
  World::hero = nullptr;
  EXPECT_EQ(strike(20), 0);
}

// ---- gas -----------------------------------------------------------------------------------

TEST_F(WeatherTest, GasComesAndGoesUnevenlyWithAllThatBelongsToIt) {
  Set(R"({"name": "hall", "GasClouds": {"gasTriggers": ["full", "left", "right"], "GasCloudBackground": "page"},
    "children": [{"name": "gas", "ParticleSystem": {"colors": {"0": "#ffffff00", "0.3": "#ffffff80", "1": "#ffffff40"}}},
      {"name": "full", "BoxCollider": {"trigger": true}}, {"name": "left", "BoxCollider": {"trigger": true}},
      {"name": "right", "BoxCollider": {"trigger": true}}, {"name": "page"}]})");
  Ref<Object> hall = FindNamed("hall");
  Ref<ParticleSystem> gas = Find<ParticleSystem>();
  // The alphas at the three colour keys, which begin as 0, about 0.5 and about 0.25.
  auto keys = [&] {
    return std::array{gas->colors.keys[0].color.a, gas->colors.keys[1].color.a,
                      gas->colors.keys[2].color.a};
  };
  // One digit for each trigger, in the order full, left, right: "100 page" is the hall full of gas
  // with its page, "011" has just the two sides and no page.
  auto shown = [&] {
    std::string all;
    for (const char* part : {"full", "left", "right"})
      all += hall->Child(part)->Get<BoxCollider>()->enabled() ? "1" : "0";
    return all + (hall->Child("page")->active() ? " page" : "");
  };
  Play(0.1f);
  auto full = keys();
  EXPECT_EQ(shown(), "100 page");
  hall->Send("GasActive", false);
  Play(0.3f);
  EXPECT_EQ(shown(), "011");
  EXPECT_TRUE(keys()[1] > 0 && keys()[1] < full[1]);
  // It turns round while the alphas are still between two states. The full ones must come back
  // exactly, not those it had on the way.
  hall->Send("GasActive", true);  // in the middle
  Play(5);
  EXPECT_EQ(keys(), full);
  hall->Send("GasActive", false);
  Play(3);
  EXPECT_EQ(keys(), (std::array{0.0f, 0.0f, 0.0f}));
  // Once the gas has faded, no new particles come either.
  EXPECT_FALSE(gas->emission);
}

}  // namespace
