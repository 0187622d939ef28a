// Whatever runs when he leaves a segment is over in the next one, as if he had begun there. Only
// what he stands on waits for him.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/graphics/effects.h"
#include "engine/graphics/renderer.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/physics/physics.h"
#include "game/camera/main_camera.h"
#include "game/hero/hero_controller.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/world/chapter.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kTick = 1.0f / 30;
constexpr float kHeard = 0.02f;

// A remainder costs a whole tick more, and Pass(kTick) is exactly one frame.
void Pass(float seconds) {
  for (float left = seconds; left > 0; left -= kTick) Engine::Frame(kTick);
}

// On a shelf of its own, wherever that is.
void Spell(const char* word, vec2 place) {
  Ref<Object> shelf = MakeObject("shelf");
  shelf->SetTag(World::groundTag);
  shelf->SetLayer(World::ground);
  shelf->transform().SetPosition(place);
  shelf->Add<BoxCollider>().SetSize({12, 0.4f});
  place.y += 1;
  for (; *word; ++word) {
    Ref<Object> letter = Instantiate(World::LetterPrefab({*word}), vec3(place, 0));
    // Half the body's width plus 0.1 is added before the letter is set and once more after it,
    // which leaves 0.2 between neighbours. The parameter place is a copy and serves as the cursor.
    float half = letter->Child("letter_body")->Get<Collider>()->bounds().size().x / 2 + 0.1f;
    letter->transform().SetPosition(place += vec2(half, 0));
    place.x += half;
    World::additionalGameObjects.push_back(letter);
  }
}

// The effect may be missing or merely switched off, and both mean that no film runs.
bool OldFilm() {
  Ref<FilmNoise> noise = Find<FilmNoise>();
  return noise && noise->enabled();
}

// Names everything that is still going on, so a failed comparison with an empty text prints what
// was left over. A sound counts if it plays in a loop, is louder than kHeard and has one of the
// clips in question. One that has almost faded out is passed over, and a source without a clip
// matches none of them.
std::string WhatRuns() {
  std::string all;
  if (OldFilm()) all += "an old film, ";
  if (MainCamera::FearEffectActive() || World::heroIsIntoxicated) all += "fear, ";
  if (Stage::hushed) all += "no music, ";
  for (const Ref<AudioSource>& source : FindAll<AudioSource>())
    if (std::string clip = source->clip ? source->clip->path() : "";
        source->playing() && source->loop && source->volume > kHeard &&
        (clip.starts_with("hidden/") || clip == "chapter2/sting"))
      all += clip + ", ";
  return all;
}

// The parameter is the scene. Begin can be called several times in a test, as long as Engine::End
// comes in between.
class BordersTest : public testing::TestWithParam<const char*> {
 protected:
  void Begin(const std::string& segment) {
    World::startSegment = segment;
    ASSERT_TRUE(Engine::Begin({.scene = GetParam(), .headless = true}));
    // The hero may not be there at once, so up to 300 frames, or ten seconds, are spent waiting
    // for him.
    for (int i = 0; i < 300 && !World::hero; ++i) Engine::Frame(kTick);
    Pass(1.5f);
  }
  // Puts him the given way to the left of the exit. The ray starts 6 above the exit's height and
  // is 60 long, so it finds ground down to 54 below it; without any he is put at the exit's own
  // height.
  static void PutBeforeExit(float way) {
    vec2 place = vec2(World::segment->exit_position()) - vec2(way, 0);
    RayHit ground = Physics::Ray(place + vec2(0, 6), {0, -1}, 60, World::staticJustGround);
    World::hero->transform().SetPosition(vec3(ground ? ground.point : place, 0));
  }
};

TEST_P(BordersTest, NothingGoesAlongWithHim) {
  // This first start only collects the names. They are kept as strings because the segments
  // themselves end with the engine.
  Begin("");
  std::vector<std::string> segments;
  for (const Ref<WorldTriggers>& one : Chapter::Instance()->worldTriggers)
    segments.push_back(one->object().name());
  Engine::End();
  // The last segment has no next one to walk into.
  segments.pop_back();
  std::erase(segments, "go");  // a bare head

  int spelled = 0;
  for (const std::string& segment : segments) {
    SCOPED_TRACE(segment);
    Begin(segment);
    PutBeforeExit(6);
    Pass(0.5f);
    Spell("old", vec2(World::hero->transform().position()) + vec2(-6, 16));
    HeroController::Instance()->InitiateIntoxicationByFear(true);
    MainCamera::Instance()->StartStingEffect();
    Pass(3);
    // Adds one if the word brought the film, so that the end of the test can tell whether there
    // was anything to carry over. Up to two segments of a chapter may fail in this.
    spelled += OldFilm();
    PutBeforeExit(1);
    Input::Play("0 key D down");
    // Stops at the first frame in another segment, or after three seconds if he never gets there.
    for (int i = 0; i < 90 && World::segment->object().name() == segment; ++i) Engine::Frame(kTick);
    Input::Play("0 key D up");
    EXPECT_NE(World::segment->object().name(), segment);
    Pass(5);
    EXPECT_EQ(WhatRuns(), "");
    Engine::End();
  }
  EXPECT_GE(spelled, std::ssize(segments) - 2) << "there is hardly room for it everywhere";
}
INSTANTIATE_TEST_SUITE_P(, BordersTest,
                         testing::Values("prologue", "chapter1", "chapter2", "chapter3"),
                         [](const auto& info) { return std::string(info.param); });

TEST(BorderTest, WhatCarriesHimAcrossGoesOnceHeIsOff) {
  World::startSegment = "up";
  ASSERT_TRUE(Engine::Begin({.scene = "prologue", .headless = true}));
  Pass(2);
  Ref<Object> raft = MakeObject("raft");
  raft->SetTag(World::movingGroundTag);
  raft->SetLayer(World::ground);
  raft->Add<BoxCollider>().SetSize({8, 0.4f});
  // The raft is 8 wide and its middle starts 5 before the exit. At 0.1 a frame, the middle is at
  // the exit after 50 frames, and the 100 frames allowed take it at most 5 beyond.
  raft->transform().SetPosition(World::segment->exit_position() + vec3(-5, 8, 0));
  World::additionalGameObjects.push_back(raft);
  World::hero->transform().SetPosition(raft->transform().position() + vec3(0, 0.5f, 0));
  Pass(0.5f);
  for (int i = 0; i < 100 && World::segment->object().name() == "up"; ++i) {
    raft->transform().Translate({0.1f, 0});
    Pass(kTick);
  }
  ASSERT_EQ(World::segment->object().name(), "down");
  Pass(2);
  ASSERT_TRUE(raft);
  // He is a child of the raft while he rides, so moving the raft moves him.
  EXPECT_EQ(World::hero->parent(), raft);
  for (const Ref<Renderer>& picture : World::hero->GetAllBelow<Renderer>())
    EXPECT_EQ(picture->shown, 1) << picture->object().path();
  // The raft reaches only 4 to either side of its middle, so 12 units take him well off it.
  World::hero->transform().Translate({12, 0});
  Pass(1.5f);
  EXPECT_FALSE(raft);
  EXPECT_TRUE(World::hero);
  Engine::End();
}

// Some monsters take their time, and nobody else would bring his next life.
TEST(BorderTest, WhoeverKillsHimThereGoesThroughWithIt) {
  World::startSegment = "up";
  ASSERT_TRUE(Engine::Begin({.scene = "prologue", .headless = true}));
  Pass(2);
  Ref<Object> killer = MakeObject("killer");
  World::additionalGameObjects.push_back(killer);
  World::hero->transform().SetPosition(World::segment->exit_position() + vec3(2, 1, 0));
  Pass(0.1f);
  ASSERT_EQ(World::segment->object().name(), "down");
  Ref<HeroController> hero = HeroController::Instance();
  // The death is announced two seconds before KillHero is run. In between, the killer has to
  // outlast the border, and only after the death is it expected to be gone.
  hero->BeginDeath("the killer");
  Pass(2);
  ASSERT_TRUE(killer);
  hero->Run(hero->KillHero({.deathType = "idle", .forceKill = true}));
  Pass(8);
  EXPECT_FALSE(killer);
  EXPECT_TRUE(World::hero && !Hero::heroDied);
  Engine::End();
}

}  // namespace
