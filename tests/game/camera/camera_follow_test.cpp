/*
 * Checks where CameraFollow puts the rig and how large a part of the world the camera shows: whom
 * it follows, which floors and bounds it keeps to, zoom, shots, resets and weather. Tests place
 * the hero and then either run Frames() or call Late() directly, which moves the camera alone,
 * often hundreds of times until it has settled. Late() uses the length of the last frame, so a
 * Frames(1, kFrame) has to come before it. Much of the state is static, such as the bounds, the
 * zoom and whom the camera follows, and outlives the object that uses it.
 */
#include "game/camera/camera_follow.h"

#include "engine/physics/collider.h"
#include "engine/storage/preferences.h"
#include "game/hero/hero_controller.h"
#include "game/hero/just_head.h"
#include "game/play/menu.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/ui/mobile_manager.h"
#include "game/world/camera_bounds.h"
#include "tests/playground.h"

namespace {

constexpr float kFrame = 1 / 30.0f;

// The camera is a child of the rig that carries the follower, so tests read the place from the rig
// and the size from the camera.
class CameraFollowTest : public Playground {
 protected:
  CameraFollowTest() {
    Preferences::Open(folder_);
    rig = MakeObject("rig");
    rig->transform().SetPosition(vec2(0, 110));
    camera = MakeObject("camera", rig)->Add<Camera>();
    camera->main = true;
    camera->size = 7;
    follow = rig->Add<CameraFollow>();
    follow->xMargin = 2;
    hero = MakeObject("hero");
    hero->transform().SetPosition(vec2(0, 110));
    controller = hero->Add<HeroController>();
    body = hero->Add<Body>();
    body->kinematic = true;
    // World::hero is who he is, CameraFollow::hero whom the camera follows. Some tests turn only
    // the second to something else.
    World::hero = hero;
    CameraFollow::hero = hero->transform();
    Frames(1, 0);
  }
  // Where the camera goes in one frame with the hero standing there.
  float Follow(float hero_x, float speed) {
    // The rig goes back to 0 first, so the x that comes out is the step of this one call.
    rig->transform().SetPosition(vec2(0, 110));
    hero->transform().SetPosition(vec2(hero_x, 110));
    body->velocity = {speed, 0};
    follow->Late();
    return rig->transform().position().x;
  }

  Ref<Object> rig, hero;
  Ref<Camera> camera;
  Ref<CameraFollow> follow;
  Ref<HeroController> controller;
  Ref<Body> body;
};

TEST_F(CameraFollowTest, AHeroWhoWalksWithinTheMarginIsLetBe) {
  Frames(1, kFrame);  // whose time the following steps take
  // With a margin of 2, walking 1.5 ahead moves nothing and 2.5 does. Behind the middle he is left
  // to catch up, unless he is out of the picture, as at -30. Standing, going backwards, a rope or
  // a ladder make the camera follow even within the margin.
  struct {
    float x, speed;
    bool rope, ladder, followed;
    const char* who;
  } heroes[] = {
      {1.5f, 4, false, false, false, "walks ahead, within the margin"},
      {2.5f, 4, false, false, true, "walks ahead, beyond it"},
      {-2.5f, 4, false, false, false, "walks up from behind"},
      {-30, 4, false, false, true, "walks up from out of the picture"},
      {1.5f, 0, false, false, true, "stands"},
      {1.5f, -4, false, false, true, "moves backwards"},
      {-2.5f, 4, true, false, true, "swings on a rope"},
      {1.5f, 4, false, true, true, "is on a ladder"},
  };
  for (const auto& h : heroes) {
    controller->way = h.rope     ? HeroController::Way::Rope
                      : h.ladder ? HeroController::Way::Ladder
                                 : HeroController::Way::OnFoot;
    EXPECT_EQ(Follow(h.x, h.speed) != 0, h.followed) << h.who;
  }
  controller->way = HeroController::Way::OnFoot;
  Ref<Object> head = MakeObject("head");
  // The head is only 1 away, within the margin of 2. Follow() still places the hero, but the
  // camera goes for the head.
  CameraFollow::hero = head->transform();
  head->transform().SetPosition(vec2(1, 110));
  Follow(0, 4);
  EXPECT_GT(rig->transform().position().x, 0) << "whatever is not the hero is always followed";
}

TEST_F(CameraFollowTest, ComesBackToWhoeverPushesInVain) {
  Frames(1, kFrame);
  // This one step leaves the camera at 0. After it he stays at 1.5 with a speed of 4, as if
  // against a wall, since Late() moves only the camera.
  Follow(1.5f, 4);
  for (int i = 0; i < 20; ++i) follow->Late();
  EXPECT_GT(rig->transform().position().x, 0);
}

// What a word does is shown, and he walks on meanwhile.
TEST_F(CameraFollowTest, KeepsHimInThePictureBesideWhatIsShown) {
  Frames(1, kFrame);
  // Half the picture's width. He stands at 0, so he is in the picture as long as its middle is
  // nearer to him than this.
  const float edge = camera->reach().x;
  Ref<Object> shown = MakeObject("shown");
  CameraFollow::hero = shown->transform();
  for (float away : {1.2f, 5.0f}) {
    shown->transform().SetPosition(vec2(away * edge, 110));
    for (int i = 0; i < 500; ++i) follow->Late();
    float middle = rig->transform().position().x;
    if (away < 2) EXPECT_LT(middle, edge);
    else EXPECT_NEAR(middle, away * edge, 0.1f) << "there is no room for both";
  }
  // The same place, five edges away, is now the view as well, and the picture comes back to the
  // hero.
  CameraFollow::view = shown->transform();
  for (int i = 0; i < 500; ++i) follow->Late();
  EXPECT_LT(rig->transform().position().x, edge) << "he stands there for longer than a glance";
}

// He has gone on from a scene that isn't over.
TEST_F(CameraFollowTest, GoesAsideForWhatHappensBesideHimOnlyWhereThatIsSeen) {
  Frames(1, kFrame);
  const float edge = camera->reach().x;
  // To show a place 1.3 edges to the left, the middle has to go beyond -0.3 edges, and it does.
  // For 1.7 it would have to pass -0.7, and it stays at 0.
  for (float away : {1.3f, 1.7f}) {
    SCOPED_TRACE(away);
    Stage::beside.By(*follow, vec2(-away * edge, 110));
    for (int i = 0; i < 500; ++i) follow->Late();
    float middle = rig->transform().position().x;
    if (away < 1.5f) EXPECT_LT(middle - edge, -away * edge);
    else EXPECT_NEAR(middle, 0, 0.1f) << "it stays with him";
  }
  // The claim is static and would otherwise outlive this test.
  Stage::beside.LetGo(*follow);
}

TEST_F(CameraFollowTest, ThePictureStandsStillWithThePlay) {
  // Further off than the margin, so the camera is moving when time stops.
  hero->transform().SetPosition(vec2(9, 110));
  Frames(10, kFrame);
  float there = rig->transform().position().x;
  EXPECT_GT(there, 0) << "it was on its way";
  Frames(10, 0);
  EXPECT_EQ(rig->transform().position().x, there);
}

TEST_F(CameraFollowTest, ZoomGoesEvenlyFromMarkToMark) {
  // The marks are where the first and the second size apply. With marks at 100 and 0, an x of 25
  // is three quarters of the way: 10 + 0.75 * 10 = 17.5. Beyond the marks the nearer one's size
  // holds, and two equal marks, which leave no way to divide, give the first size.
  struct {
    vec2 marks;
    float x, size;
  } rows[] = {
      {{0, 100}, 50, 15},    {{0, 100}, -5, 10}, {{0, 100}, 150, 20},
      {{100, 0}, 25, 17.5f}, {{40, 40}, 60, 10},
  };
  CameraFollow::cameraZoom = {10, 20};
  for (const auto& row : rows) {
    CameraFollow::zoomPositions = row.marks;
    rig->transform().SetPosition(vec2(row.x, 110));
    hero->transform().SetPosition(vec2(row.x, 110));
    Frames(1, 0);
    EXPECT_EQ(camera->size, row.size) << "row " << &row - rows;
  }
}

TEST_F(CameraFollowTest, ARaisedFloorLiftsTheCameraAndALoweredOneLetsItGo) {
  Ref<Object> zone = MakeObject("zone");
  CameraBounds& bounds = zone->Add<CameraBounds>();
  auto& box = zone->Add<BoxCollider>();
  bounds.changeCameraBounds = true;
  // The lower bound of 110 lies above the camera, which is put at 107, so entering the zone lifts
  // it.
  bounds.camMinMaxY = {110, 120};
  Frames(1, 0);
  auto height = [&] { return rig->transform().position().y; };
  rig->transform().SetPosition(vec2(0, 107));
  hero->transform().SetPosition(vec2(0, 100));
  bounds.TriggerEnter(box);
  float last = 107;
  for (int i = 0; i < 30; ++i) {
    Frames(1, kFrame);
    EXPECT_GT(height(), last);
    last = height();
  }
  // The gap of 3 shrinks to 1 / e of itself in that second: 110 - 3 * 0.368 = 108.9.
  EXPECT_NEAR(last, 110 - 3 * std::exp(-1.0f), 0.05f) << "after a second at a speed of 1";

  bounds.camMinMaxY = {104, 120};
  // He hasn't left the zone, so this entry changes nothing. The new bound of 104 counts only after
  // the exit below.
  bounds.TriggerEnter(box);
  EXPECT_GT(CameraFollow::minXAndY.y, 108) << "it acts once for each entry";
  bounds.TriggerExit(box);
  bounds.TriggerEnter(box);
  Frames(1, kFrame);
  EXPECT_LT(height(), last);
  EXPECT_GT(height(), 104);
}

TEST_F(CameraFollowTest, HisFloorLiesLowInThePictureWhereverHeStands) {
  World::staticJustGround = Layers::Only(World::ground);
  // Lays a floor whose top is at the given height: the box is 1 thick, and its middle lies half a
  // unit lower.
  auto floor = [](float from, float to, float height) {
    Ref<Object> ground = MakeObject("ground");
    ground->SetLayer(World::ground);
    BoxCollider& box = ground->Add<BoxCollider>();
    box.SetSize({to - from, 1});
    box.SetOffset({(from + to) / 2, height - 0.5f});
  };
  floor(-100, 0, 0);
  floor(0, 100, 9);
  floor(100, 200, 3);
  CameraFollow::CameraBoundsYaxe(-100, 100);
  rig->transform().SetPosition(vec2(0, 8));
  Frames(1, kFrame);  // whose time all that follows takes
  // How far the camera's middle is above his floor when that lies low in a picture of this size.
  constexpr float kSize = 7, kLow = FloorInView::kLow * kSize;
  struct {
    float x, y;
    bool stands;
    float floor, most;  // how high above that floor the camera is, at most
    const char* where;
  } moments[] = {
      {-50, 0, true, 0, kLow, "on the road"},
      {-50, 3, false, 0, kLow, "a jump changes nothing"},
      {50, 9, true, 9, kLow, "on the road above"},
      {98, 9, true, 9, 3, "before an edge he sees what is below"},
      {150, 7, false, 3, kLow, "who falls has the next floor before he lands"},
  };
  for (const auto& moment : moments) {
    controller->heroIsgrounded = moment.stands;
    hero->transform().SetPosition(vec2(moment.x, moment.y));
    for (int i = 0; i < 600; ++i) follow->Late();
    float above = rig->transform().position().y - moment.floor;
    // Where most is kLow, the camera has to settle at just that height. Before the edge it has to
    // be below 3 but still above the floor.
    EXPECT_LT(above, moment.most + 0.1f) << moment.where;
    EXPECT_GT(above, moment.most == kLow ? kLow - 0.1f : 0) << moment.where;
  }

  // The lower bound of 20 is far above him. With the camera below 7.7 the picture's lower edge is
  // below 0.7, so the floor he stands on is about in view.
  CameraFollow::CameraBoundsYaxe(20, 100);
  controller->heroIsgrounded = true;
  hero->transform().SetPosition(vec2(-50, 0));
  for (int i = 0; i < 600; ++i) follow->Late();
  EXPECT_LT(rig->transform().position().y, 1.1f * kSize)
      << "the bounds of a higher land don't hide him";

  CameraFollow::CameraBoundsYaxe(-100, 100);
  // With the high bound gone and a quick pace, one step could carry the camera far down, yet it
  // must stay under 0.1. The pace is static, so the old one is put back.
  float pace = std::exchange(CameraFollow::ySmooth, 9), last = rig->transform().position().y;
  follow->Late();
  CameraFollow::ySmooth = pace;
  EXPECT_LT(rig->transform().position().y, last);
  EXPECT_GT(rig->transform().position().y, last - 0.1f)
      << "what gives way at once lets it go softly";
}

TEST_F(CameraFollowTest, WhatHeOnlyJumpsIntoDoesntMoveThePicture) {
  World::staticJustGround = Layers::Only(World::ground);
  World::myHeroController = controller;
  FloorInView::AsEver();
  for (float height : {0.0f, -9.0f}) {
    Ref<Object> ground = MakeObject("ground");
    ground->SetLayer(World::ground);
    // One floor runs from -50 to 50 with its top at 0, the next from 50 to 150 with its top at -9.
    ground->transform().SetPosition(vec2(height == 0 ? 0 : 100, height - 0.5f));
    ground->Add<BoxCollider>().SetSize({100, 1});
  }
  CameraFollow::CameraBoundsYaxe(-100, 100);
  Frames(1, kFrame);
  auto height_at = [&](vec2 place, bool stands) {
    controller->heroIsgrounded = stands;
    hero->transform().SetPosition(place);
    for (int i = 0; i < 900; ++i) follow->Late();
    return rig->transform().position().y;
  };
  const float usual = height_at({0, 0}, true);
  FloorInView::here.low = 0;  // the place above him shows him in the middle
  // In the air at 3 the place's own setting isn't used yet; once he is grounded the picture sinks
  // by more than 3.
  EXPECT_NEAR(height_at({0, 3}, false), usual, 0.01f);
  EXPECT_LT(height_at({0, 0}, true), usual - 3) << "he stands in it";
  FloorInView::AsEver();
  // The floor below him is 9 lower, and so is the picture, though he is still in the air.
  EXPECT_NEAR(height_at({100, -5}, false), usual - 9, 0.1f) << "who falls is seen as he falls";
}

TEST_F(CameraFollowTest, APlaceBeginsWithWholeWordsUntilHeHasGoneSomeSteps) {
  float edge = camera->reach().x;
  auto letter = [](float left) {
    Ref<Object> letter = MakeObject("letter");
    letter->SetLayer(World::letter);
    BoxCollider& box = letter->Add<BoxCollider>();
    box.SetSize({2, 2});
    box.SetOffset({left + 1, 110.5f});
    return letter;
  };
  // Letters are 2 wide, and the picture's right edge is 0 here. One from -0.5 to 1.5 is left out
  // by moving back at least 0.5; one from -0.8 to 1.2 is taken in by moving on 1.2; one from -1.5
  // to 0.5 needs 0.5, and the move must stop short of the next letter at 1.5.
  struct {
    float first, second;  // where two letters begin, seen from the picture's edge
    float least, most;    // so far the picture moves
    const char* what;
  } words[] = {
      {-5, 1, 0, 0, "nothing is cut"},
      {-0.5f, 9, -1.5f, -0.5f, "what hardly begins is left out"},
      {-3, -0.8f, 1.2f, 2.2f, "a word that is nearly there is shown"},
      {-1.5f, 1.5f, 0.5f, 1, "the next word stays where it is"},
  };
  Frames(1, kFrame);  // whose time the following steps take
  for (const auto& word : words) {
    Ref<Object> one = letter(edge + word.first), other = letter(edge + word.second);
    CameraFollow::ResetCamera();
    hero->transform().SetPosition(vec2(0, 110));
    for (int i = 0; i < 600; ++i) follow->Late();
    EXPECT_GE(rig->transform().position().x, word.least - 0.1f) << word.what;
    EXPECT_LE(rig->transform().position().x, word.most + 0.1f) << word.what;
    // The letters have to be gone before the next row lays its own.
    Destroy(one), Destroy(other);
    Frames(1, kFrame);
  }

  letter(edge - 1.5f);
  CameraFollow::ResetCamera();
  // Showing the whole letter would keep the camera at 0.5 or more. His walk to 5 and back ends
  // that, and the camera returns to him at 0.
  for (float x : {0, 5, 0}) {
    hero->transform().SetPosition(vec2(x, 110));
    for (int i = 0; i < 600; ++i) follow->Late();
  }
  EXPECT_NEAR(rig->transform().position().x, 0, 0.1f) << "now it follows him";
}

TEST_F(CameraFollowTest, ATimedZoomEndsExactlyThere) {
  follow->epilogueCamera = true;
  // From 7 to 11 in half a second makes 0.8 for each tenth. The seventh frame lies past the end,
  // and the size is still exactly 11.
  follow->ZoomToInTime(11, 0.5f);
  Frames(4, 0.1f);
  EXPECT_NEAR(camera->size, 7 + 4 * 0.8f, 0.01f);
  Frames(3, 0.1f);
  EXPECT_EQ(camera->size, 11);
  follow->ZoomToInTime(9, 0.5f);
  // A time of 0 sets the size at once, and the zoom to 9 that was under way doesn't go on.
  follow->ZoomToInTime(20, 0);
  EXPECT_EQ(camera->size, 20);
  Frames(8, 0.1f);
  EXPECT_EQ(camera->size, 20) << "the last call counts";
}

TEST_F(CameraFollowTest, AShotEndsWithWhoeverFilmsAndNothingJumps) {
  Frames(60, kFrame);
  Ref<Object> eye = MakeObject("eye");
  Component& films = eye->Add<Component>();
  Frames(1, kFrame);
  vec3 last(vec2(rig->transform().position()), camera->size);
  auto watch = [&] {
    Frames(1, kFrame);
    vec3 now(vec2(rig->transform().position()), camera->size);
    // Place and size are compared as one vector: in a frame it may change by less than 0.12 of the
    // size before, both on the way to the shot and on the way back.
    EXPECT_LT(glm::distance(now, last), 0.12f * last.z);
    last = now;
  };
  for (int i = 0; i < 150; ++i) {
    Stage::shot.By(films, {.place = {8, 98}, .size = 12, .hurries = 3});  // below the bounds
    watch();
  }
  EXPECT_LT(glm::distance(last, vec3(8, 98, 12)), 0.01f);
  // Nothing lets go of the shot here. It ends because the component that asked for it is gone, and
  // the camera returns to its bounds and its usual zoom.
  Destroy(eye);
  for (int i = 0; i < 150; ++i) watch();
  EXPECT_GT(last.y, 105.9f);
  EXPECT_NEAR(last.z, CameraFollow::cameraZoom.x, 0.1f);
}

TEST_F(CameraFollowTest, AResetGoesBackToTheStartUnlessItIsForbidden) {
  Ref<Object> start = MakeObject("start");
  start->transform().SetPosition(vec2(-30, 112));
  CameraFollow::startPoint = start->transform();
  CameraFollow::cameraStartZoom = 8;
  CameraFollow::SetRespawnBoundsYaxe(111, 115);
  // Forbidden, a reset leaves place and size alone. Allowed, it takes the start point, the start
  // zoom and the respawn bounds.
  CameraFollow::resetCamera = false;
  CameraFollow::ResetCamera();
  EXPECT_EQ(rig->transform().position().x, 0);
  EXPECT_EQ(camera->size, 7);
  CameraFollow::resetCamera = true;
  CameraFollow::ResetCamera();
  EXPECT_EQ(vec2(rig->transform().position()), vec2(-30, 112));
  EXPECT_EQ(camera->size, 8);
  EXPECT_EQ(CameraFollow::minXAndY.y, 111);
}

TEST_F(CameraFollowTest, TheWeatherFitsTheSegmentAndTheDevice) {
  if (MobileManager::IsWeakSystem()) GTEST_SKIP();
  for (const char* name : {"rain", "ash"})
    follow->mParticelSystems.push_back(MakeObject(name, rig)->Add<ParticleSystem>());
  Give("scenes/chapter1.json", R"({"objects": ["chapter", "chapter1/lamp", "chapter1/mend",
    "chapter1/tide", "chapter1/drain", "chapter1/trap"]})");
  // Segments are numbered by their order in the scene, with "lamp" as 0, so "tide" is 2, "drain" 3
  // and "trap" 4. Both ends of an entry count, which is why rain and ash play together in 3.
  follow->mParticelEntries = {{.system = 0, .from = "tide", .to = "drain"},
                              {.system = 1, .from = "drain", .to = "trap"}};
  auto weather = [&](int chapter, int segment) {
    Menu::chapterNumber = chapter;
    Menu::segmentNumber = segment;
    CameraFollow::CheckCameraParticels();
    std::string names;
    for (const auto& system : follow->mParticelSystems)
      if (system->playing() && system->object().active()) names += system->object().name() + " ";
    return names;
  };
  EXPECT_EQ(weather(1, 1), "");
  EXPECT_EQ(weather(1, 2), "rain ");
  EXPECT_EQ(weather(1, 3), "rain ash ");
  EXPECT_EQ(weather(1, 4), "ash ");
  EXPECT_EQ(weather(2, 3), "");
  CameraFollow::SetCameraParticel(0, false);
  CameraFollow::SetCameraParticel(2, false);  // there is none
  EXPECT_EQ(weather(1, 3), "ash ");
  // In the other quality no weather plays, not even the rain that is switched on meanwhile. That
  // switch still holds once the quality is back.
  Hud::ToggleQuality();
  CameraFollow::SetCameraParticel(0, true);
  EXPECT_EQ(weather(1, 3), "");
  Hud::ToggleQuality();
  EXPECT_EQ(weather(1, 3), "rain ash ");
}

TEST_F(CameraFollowTest, TheNextSceneKnowsNothingOfOldBoundsAndShots) {
  CameraFollow::oldminY = 106;
  CameraFollow::oldmaxY = 120;
  // A shot that no component claims, as an earlier scene could leave it. Start() has to drop it,
  // or the camera would head for (50, 50).
  Stage::shot.By({}, {.place = {50, 50}});
  rig->transform().SetPosition(vec2(0, 118));
  hero->transform().SetPosition(vec2(0, 118));
  follow->Start();
  for (int i = 0; i < 30; ++i) {
    Frames(1, kFrame);
    hero->transform().SetPosition(vec2(0, 118));
  }
  EXPECT_NEAR(rig->transform().position().y, 118, 0.1f);
}

}  // namespace
