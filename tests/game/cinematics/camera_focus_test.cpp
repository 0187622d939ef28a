#include "game/cinematics/camera_focus.h"

#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/resources/template.h"
#include "game/camera/camera_follow.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"
#include "tests/playground.h"

namespace {

class CameraFocusTest : public Playground {
 protected:
  // Sets by hand the statics that the focus works with, so no scene is needed. The frame at the
  // end lets the new components start before a test triggers them.
  CameraFocusTest() {
    hero = MakeObject("hero");
    World::hero = hero;
    CameraFollow::hero = hero->transform();
    rig = MakeObject("rig");
    CameraFollow::thisTransform = rig->transform();
    place = MakeObject("place");
    place->transform().SetPosition(vec2(10, 4));
    dummy = MakeObject("dummy");
    focus = MakeObject("focus")->Add<ChangeCameraFocus>();
    focus->dummyHero = dummy->transform();
    focus->lerpToPosition = place->transform();
    Frames(1, 0.1f);
  }
  Ref<Object> hero, rig, place, dummy;
  Ref<ChangeCameraFocus> focus;
};

TEST_F(CameraFocusTest, ADummyLeadsTheCameraToThePlaceAndTheHeroBack) {
  focus->lerpSpeed = 0.5f;
  focus->lerpSpeedLinear = true;
  focus->CCFTriggerEnter();
  EXPECT_EQ(CameraFollow::hero, Ref<Transform>(dummy->transform()));
  EXPECT_EQ(CameraFollow::cinematicSpeedFactor, 1);
  // Linear at 0.5 a second: one second covers half of the way to 10, and two cover all of it.
  Frames(10, 0.1f);
  EXPECT_NEAR(dummy->transform().position().x, 5, 0.01f);
  Frames(10, 0.1f);
  EXPECT_NEAR(dummy->transform().position().x, 10, 0.01f);
  // A wrong factor is set on purpose and the rig is put at the goal, to see that arriving brings
  // the factor back to 1.
  CameraFollow::cinematicSpeedFactor = 3;
  rig->transform().SetPosition(vec2(10, 4));
  Frames(1, 0.1f);
  EXPECT_EQ(CameraFollow::cinematicSpeedFactor, 1) << "the camera is there";

  focus->CCFTriggerEnter();
  EXPECT_EQ(CameraFollow::cinematicSpeedFactor, 1) << "it fires once";
  Ref<ChangeCameraFocus> back = MakeObject("back")->Add<ChangeCameraFocus>();
  back->changeFocusToHero = true;
  // The way back has to know the focus that it ends, whose dummy then returns to its local origin
  // for the next use.
  back->focusToSceneResetTrigger = focus;
  back->changeCameraFollowSpeed = true;
  back->CCFTriggerEnter();
  EXPECT_EQ(CameraFollow::cinematicSpeedFactor, 1) << "it goes on";
  EXPECT_EQ(CameraFollow::hero, Ref<Transform>(hero->transform()));
  EXPECT_EQ(dummy->transform().local_position(), vec3(0));
}

TEST_F(CameraFocusTest, OnlyAnAlwaysTriggerFiresAfterADeath) {
  for (bool always : {false, true}) {
    // Arms the trigger anew for each round.
    focus->CCFStart();
    focus->alwaysTrigger = always;
    focus->CCFTriggerEnter();
    // Back to the hero by hand, so that the last check depends on the second firing alone.
    CameraFollow::hero = hero->transform();
    focus->ResetTrigger();
    focus->CCFTriggerEnter();
    EXPECT_EQ(CameraFollow::hero == Ref<Transform>(dummy->transform()), always);
  }
}

// The zone entered last decides. On leaving it the view falls back to the zone he is still in,
// although that one does not fire again.
TEST_F(CameraFocusTest, WhoeverTurnsRoundWhereTwoMeetHasNeverLeftTheFirst) {
  hero->Add<Body>().kinematic = true;
  hero->Add<BoxCollider>();
  auto zone = [&](float from, float to, const Ref<Object>& shown) {
    Ref<Object> there = MakeObject("zone");
    there->transform().SetPosition(vec2((from + to) / 2, 0));
    BoxCollider& box = there->Add<BoxCollider>();
    box.SetSize({to - from, 4});
    box.SetTrigger(true);
    ChangeCameraFocus& look = there->Add<ChangeCameraFocus>();
    look.alwaysTrigger = true;
    // Without something to show, the zone gives the view to the hero himself.
    look.changeFocusToHero = !shown;
    if (shown) look.dummyHero = shown->transform();
  };
  zone(1, 3, nullptr);
  zone(3, 8.6f, place);
  zone(9, 15, dummy);
  // Walks in steps of 0.1, so that borders are crossed one after another as in play; the tolerance
  // of half a step lets the loop end.
  auto seen_from = [&](float x) {
    while (std::abs(hero->transform().position().x - x) > 0.05f) {
      hero->transform().Translate({x > hero->transform().position().x ? 0.1f : -0.1f, 0});
      Frames(1, 0.02f);
    }
    return CameraFollow::hero->object().name();
  };
  EXPECT_EQ(seen_from(2), "hero");
  EXPECT_EQ(seen_from(2.8f), "place");
  EXPECT_EQ(seen_from(2), "hero") << "he never left the way back";
  // Between 8.6 and 9 there is no zone, but at 8.8 his box touches both neighbours. So the answer
  // depends on the side he comes from: the dummy from the left, the place from the right.
  EXPECT_EQ(seen_from(8.8f), "dummy");
  EXPECT_EQ(seen_from(7), "place");
  EXPECT_EQ(seen_from(12), "dummy");
  EXPECT_EQ(seen_from(8.8f), "place");
  EXPECT_EQ(seen_from(12), "dummy");

  focus->dummyHero = rig->transform();
  focus->ChangeFocusToScene();
  // Shows the rig for 0.2 seconds: still there after 0.1, over after 0.4. He stands at 12, so the
  // zone's dummy is what he returns to.
  focus->ChangeCameraFocusToHero_Seconds(0.2f);
  Frames(1, 0.1f);
  EXPECT_EQ(CameraFollow::hero->object().name(), "rig") << "a word shows what it does,";
  Frames(3, 0.1f);
  EXPECT_EQ(CameraFollow::hero->object().name(), "dummy") << "and he has his view again";
}

TEST_F(CameraFocusTest, ComesBackToWhoeverGoesOnUnseen) {
  Camera& camera = MakeObject("camera")->Add<Camera>();
  camera.main = true;
  // He stays near 0, so the camera sees him in the first round and not in the second. Only then
  // may his moving end the look before its 3 seconds are over.
  for (float at : {0.0f, 60.0f}) {
    camera.transform().SetPosition(vec2(at, 0));
    focus->ChangeFocusToScene();
    focus->ChangeCameraFocusToHero_Seconds(3);
    Frames(15, 0.1f);
    EXPECT_EQ(CameraFollow::hero->object().name(), "dummy") << "he stands and looks";
    hero->transform().Translate({1, 0});
    Frames(2, 0.1f);
    EXPECT_EQ(CameraFollow::hero->object().name(), at == 0 ? "dummy" : "hero");
    // With this, 3.7 seconds have passed and the look is over before the next round.
    Frames(20, 0.1f);
  }

  focus->ChangeFocusToScene();
  focus->ChangeCameraFocusToHero_Seconds(3);
  Frames(5, 0.1f);
  EXPECT_EQ(CameraFollow::hero->object().name(), "dummy");
  // The first push interrupts the look, which returns when he rests; after that rest, the second
  // push ends it for good. Even at the end only 2.9 of the 3 seconds have passed, so it is not the
  // time that gives him his view back.
  for (const char* when : {"at once, though he pushes in vain", "whoever has rested has looked"}) {
    Input::Play("0 key D down\n0.1 key D up");
    Frames(2, 0.1f);
    EXPECT_EQ(CameraFollow::hero->object().name(), "hero") << when;
    Frames(10, 0.1f);
    // The round is told by the first letter of its message, so a new wording can change what is
    // expected.
    bool again = *when == 'a';
    EXPECT_EQ(CameraFollow::hero->object().name(), again ? "dummy" : "hero") << when;
  }
}

TEST_F(CameraFocusTest, WhoStopsThereIsShownSomethingAndNobodyWhoRunsBy) {
  Resources::SetRoot("content");
  Project::Open();
  hero->Add<BoxCollider>();
  Ref<Object> sight = Instantiate(Load<Template>("sight"), {6, 0, 0});
  sight->Get<ChangeCameraFocus>()->dummyHero = dummy->transform();
  // At 6 and 4 wide, it reaches from 4 to 8, and he starts outside it at 0.
  sight->Get<BoxCollider>()->SetSize({4, 16});
  auto seen = [&] { return CameraFollow::hero->object().name(); };
  Frames(20, 0.1f);
  EXPECT_EQ(seen(), "hero") << "he rests elsewhere";
  // 60 steps of 0.1 take him to the middle of the sight, but he never rests on the way.
  for (int i = 0; i < 60; ++i) {
    hero->transform().Translate({0.1f, 0});
    Frames(1, 0.02f);
    ASSERT_EQ(seen(), "hero") << "he runs";
  }
  // He is inside and stays in place, yet a held key means that he is not at rest. Only letting go
  // starts the wait.
  Input::Play("0 key D down");
  Frames(20, 0.1f);
  EXPECT_EQ(seen(), "hero") << "he pushes";
  Input::Play("0 key D up");
  Frames(12, 0.1f);
  EXPECT_EQ(seen(), "dummy");
  Frames(30, 0.1f);
  EXPECT_EQ(seen(), "hero") << "once is enough";
}

TEST_F(CameraFocusTest, BarsComeAndLeaveWithTheirCamera) {
  Resources::SetRoot("content");
  Project::Open();
  // A call without any bars has to pass without effect.
  CinematicOverlayCamera::Show();  // there are none yet
  Ref<Object> bars = Instantiate(Load<Template>("camera/bars"));
  Frames(1, 0.1f);
  Ref<Camera> camera = bars->Get<Camera>();
  // The height of the upper bar: 6.1 when shown and 7.2 when gone.
  auto lower_edge = [&] { return bars->Child("bars/above")->transform().local_position().y; };
  EXPECT_FALSE(camera->enabled());
  // Twice, as the bars must come again after they have left and after a Hide too many.
  for (int scene = 0; scene < 2; ++scene) {
    CinematicOverlayCamera::Show();
    Frames(20, 0.1f);
    EXPECT_TRUE(camera->enabled());
    EXPECT_NEAR(lower_edge(), 6.1f, 0.01f);
    CinematicOverlayCamera::Hide();
    Frames(20, 0.1f);
    EXPECT_TRUE(camera->enabled()) << "on their way out";
    EXPECT_NEAR(lower_edge(), 7.2f, 0.01f);
    // The camera stays on until the bars are out, and goes off a little later.
    Frames(10, 0.1f);
    EXPECT_FALSE(camera->enabled());
    CinematicOverlayCamera::Hide();  // nobody remembers it
    Frames(30, 0.1f);
  }
  CinematicOverlayCamera::Show();
  // With time at a stop the bars stay out in the first round and come in only in the second, when
  // the scrambler is in use.
  Time::SetScale(0);
  for (bool scrambles : {false, true}) {
    WordCraft::usingScrambler = scrambles;
    Frames(20, 0.1f);
    EXPECT_EQ(lower_edge() < 6.2f, scrambles) << "only beside the board they go on";
  }
  // A static would otherwise stay set for the tests that follow.
  WordCraft::usingScrambler = false;
}

}  // namespace
