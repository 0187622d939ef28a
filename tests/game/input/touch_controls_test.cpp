/*
 * Touches the controls on the screen and checks what comes of it: arrow flags on the hud, clicks
 * noted in the playground's log, static flags of the hero, and the pictures and objects that are
 * shown. The deeds go through Do of PlayerTest, so their effect is read after one frame. Tests
 * that need a scene write it as JSON, move the resource root to that folder and keep the hud alive
 * while the scene is opened. Two tests switch DeveloperCfg::mobile off to see the same things on a
 * desktop.
 */
#include "engine/graphics/camera.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/foundation/developer_cfg.h"
#include "game/hero/hero_controller.h"
#include "game/input/fixed_joystick.h"
#include "game/input/input_image_switcher.h"
#include "game/input/on_tap_button_scaler.h"
#include "game/input/touch_button.h"
#include "game/machines/display.h"
#include "game/play/world.h"
#include "tests/game/input/player.h"

namespace {

using TouchControlsTest = PlayerTest;

// Notes each call in the log that Take hands out and empties.
class ButtonOwner : public Component {
 public:
  void Clicked() { Happens("clicked"); }

 private:
  // Clicked is described here so that it can be found by its name, as m_OnClickEvent asks for it.
  BOOST_DESCRIBE_CLASS(ButtonOwner, (Component), (Clicked), (), ())
};
COMPONENTS(ButtonOwner);

TEST_F(TouchControlsTest, TheFixedJoystickPressesTheArrows) {
  // The stick's middle is at 200, 200 and it is 160 wide, so it reaches from 120 to 280. The
  // touches below are inside or outside by these numbers.
  Give("scenes/controls.json", R"({"objects": [
    {"name": "controls", "Canvas": {"referenceSize": [0, 0]}, "children": [
      {"name": "stick", "RectTransform": {"anchor": [0, 0], "position": [200, 200], "size": [160, 160]},
       "Image": {"touchTarget": true}, "Fixed_Joystick": {"joystickImage": "knob"},
       "Button": {"down": [{"target": "stick", "method": "TouchStart"}]},
       "children": [{"name": "knob", "Image": {}}]}]}]})");
  // The fixture made the hud before this scene is opened, and the arrows are read from it
  // afterwards.
  hud_->object().KeepAcrossScenes();
  Resources::SetRoot(folder_);
  ASSERT_TRUE(Open("controls"));
  Ref<RectTransform> knob = FindNamed("knob")->Get<RectTransform>();
  HeroController& hero = MakeObject("hero")->Add<HeroController>();
  World::myHeroController = hero;
  // Names the arrows that are set, without anything between them, so two at once would show up as
  // one odd word.
  auto arrows = [&] {
    return Log::Join(hud_->leftArrow ? "left" : "", hud_->rightArrow ? "right" : "",
                     hud_->upArrow ? "up" : "", hud_->downArrow ? "down" : "");
  };

  // Finger and knob are measured from the stick's middle. On foot the knob is stopped at 50
  // sideways and 15 upwards, and it lies flat once an arrow is pressed: 80, 5 becomes 50, 0 and
  // right. On a ladder the knob keeps to one direction: 5, 20 becomes 0, 20 and up, but an even
  // 30, 30 goes sideways and presses nothing.
  struct {
    bool ladder;
    vec2 finger, knob;
    const char* arrows;
  } cases[] = {
      {false, {10, -12}, {10, -12}, ""},   {false, {80, 5}, {50, 0}, "right"},
      {false, {-20, 0}, {-20, 0}, "left"}, {false, {3, 90}, {3, 15}, ""},
      {true, {5, 20}, {0, 20}, "up"},      {true, {-5, -60}, {0, -50}, "down"},
      {true, {30, 30}, {30, 0}, ""},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(Log::Join(c.finger.x, " ", c.finger.y));
    hero.way = c.ladder ? HeroController::Way::Ladder : HeroController::Way::OnFoot;
    Do("touch 0 down 200 200");
    Do(Log::Join("touch 0 move ", 200 + c.finger.x, " ", 200 + c.finger.y));
    EXPECT_EQ(arrows(), c.arrows);
    EXPECT_EQ(knob->position, c.knob);
    Do("touch 0 up");
    EXPECT_EQ(arrows(), "");
    EXPECT_EQ(knob->position, vec2(0));
  }

  // Another finger is none of its business, and one that the system takes away lets go.
  Do("touch 0 down 600 300; touch 1 down 200 200");
  // Finger 0 began outside the stick and ends at its left, where it would press left if it were
  // heard.
  Do("touch 1 move 250 200; touch 0 move 100 300");
  EXPECT_EQ(arrows(), "right");
  Do("touch 1 cancel");
  EXPECT_EQ(arrows(), "");
  Do("touch 0 up");

  // The newest thumb leads; when it goes, the one that has stayed does so again.
  const struct {
    const char *deeds, *arrows;
  } thumbs[] = {
      {"touch 0 down 200 200", ""},     {"touch 0 move 275 200", "right"},
      {"touch 1 down 125 200", "left"}, {"touch 1 up", "right"},
      {"touch 1 down 200 200", ""},     {"touch 0 up", ""},
      {"touch 1 move 150 200", "left"}, {"touch 2 down 250 200", "right"},
      {"touch 2 cancel", "left"},       {"touch 1 up", ""},
      {"touch 0 down 310 200", ""},     {"touch 0 move 260 200", "right"},  // it slides in
  };
  // The thumbs stay down from one step to the next. When thumb 1 lands in the middle, the arrow of
  // thumb 0 goes out although that one is still at 275; the newest decides even if it presses
  // nothing.
  for (const auto& thumb : thumbs) {
    Do(thumb.deeds);
    EXPECT_EQ(arrows(), thumb.arrows) << thumb.deeds;
  }

  // A stick that is hidden has been let go, whatever touches it when it comes back.
  knob->object().parent()->SetActive(false);
  // Read before another frame has passed: hiding the stick lets the arrow go at once, though thumb
  // 0 still lies at 260.
  EXPECT_EQ(arrows(), "");
  Do("touch 0 up");
  knob->object().parent()->SetActive(true);
  Do("touch 2 down 600 300");
  EXPECT_EQ(arrows(), "");
  Do("touch 2 up");

  // But thumbs that have stayed there hold it again.
  Do("touch 0 down 200 200; touch 1 down 150 200");
  Do("touch 1 move 250 200");
  knob->object().parent()->SetActive(false);
  Do("");
  knob->object().parent()->SetActive(true);
  Do("");
  // Thumb 0 rests in the middle and would press nothing, so right shows that the newer thumb leads
  // again after the pause.
  EXPECT_EQ(arrows(), "right");
}

// The arrow lasts more than 8 frames and at most 11 from the latest press. After the second press
// it is still up 16 frames after the first, so a new press starts the time afresh.
TEST_F(TouchControlsTest, TheUpArrowLetsGoByItself) {
  hud_->UpArrowDown();
  Frames(8);
  EXPECT_TRUE(hud_->upArrow);
  hud_->UpArrowDown();
  Frames(8);
  EXPECT_TRUE(hud_->upArrow) << "it was pressed again";
  Frames(3);
  EXPECT_FALSE(hud_->upArrow);
}

TEST_F(TouchControlsTest, ATouchButtonIsClickedWhereItLies) {
  // The joystick's sheet and the button's own have other units.
  Ref<Object> sheet = MakeObject("sheet");
  // Two pixels make one unit here. The group's 100 units put the button 200 pixels right of the
  // middle, at 840, and its 40 units make it 80 pixels wide. It therefore begins at 800, and a tap
  // at 790 misses it.
  sheet->Add<Canvas>().SetReferenceSize({640, 360});
  Ref<Object> group = MakeObject("group", sheet), object = MakeObject("button", group);
  group->Add<RectTransform>().SetPosition({100, 0});
  object->Add<RectTransform>().SetSize({40, 20});
  TouchButton& button = object->Add<TouchButton>();
  ButtonOwner& owner = object->Add<ButtonOwner>();
  // The owner is told in both ways, through the delegate and through the event that goes by name,
  // so one tap leaves two lines in the log.
  button.m_ClickDelegate.Add(&owner, &ButtonOwner::Clicked);
  button.m_OnClickEvent = {{object, "Clicked"}};
  HeroController::heroIsUsingDisplay = true;
  Do("touch 0 tap 840 360");
  // A tap goes down in one frame and up in the next, so the click can only be looked for after
  // this one.
  Do("");
  EXPECT_EQ(Take(), "clicked\nclicked\n");
  Do("touch 0 tap 790 360");
  Do("");
  EXPECT_EQ(Take(), "");
}

TEST_F(TouchControlsTest, ADispenserHearsTheFingerOnItsCollider) {
  Give("scenes/desk.json", R"({"objects": [
    {"name": "camera", "Camera": {"main": true}},
    {"name": "machine", "Display": {"enabled": false},
     "children": [{"name": "TouchArea", "BoxCollider": {}, "TouchButtonWorld": {}}]}]})");
  hud_->object().KeepAcrossScenes();
  Resources::SetRoot(folder_);
  ASSERT_TRUE(Open("desk"));
  Display& display = *FindNamed("machine")->Get<Display>();  // nobody has to come up to it
  Do("");
  Stage::bars = false;  // buttons are on the screen, as in every play
  Do("touch 0 down 640 360");
  EXPECT_FALSE(HeroController::m_TouchButtonDown) << "nobody stands before the display";
  Do("touch 0 up");
  // The component is disabled in the scene, so the test says by hand that somebody stands before
  // the display.
  display.displayOn = true;
  Do("touch 0 down 640 360");
  EXPECT_TRUE(HeroController::m_TouchButtonDown);
  Do("touch 0 up");
  EXPECT_FALSE(HeroController::m_TouchButtonDown);

  DeveloperCfg::mobile = false;
  ASSERT_TRUE(Open("desk"));
  // Opening the scene again made new objects, so the display has to be looked up anew; the
  // reference above belongs to the old one.
  FindNamed("machine")->Get<Display>()->displayOn = true;
  Do("touch 0 down 640 360");
  EXPECT_FALSE(HeroController::m_TouchButtonDown) << "there it is a mouse";
}

TEST_F(TouchControlsTest, PromptsFollowTheDeviceInUse) {
  Resources::SetRoot("content");
  Ref<Object> prompt = MakeObject("prompt");
  SpriteRenderer& renderer = MakeObject("picture", prompt)->Add<SpriteRenderer>();
  InputImageSwitcher& switcher = prompt->Add<InputImageSwitcher>();
  Ref<Object> keys = MakeObject("keys"), pad = MakeObject("pad");
  switcher.spriteRenderers = {renderer};
  switcher.keyboardSprites = {Load<Sprite>("letters/k")};
  switcher.joyStickSprites = {Load<Sprite>("letters/p")};
  switcher.enabledKeyboardObjects = {keys};
  switcher.enabledJoystickObjects = {pad};
  // The path of the picture, followed by the objects that are active, so that one comparison
  // covers all that the switcher changes.
  auto shown = [&] {
    return renderer.sprite->path() + (keys->active() ? " keys" : "") +
           (pad->active() ? " pad" : "");
  };
  Do("");
  EXPECT_EQ(shown(), "letters/k") << "nobody has touched a key yet";
  Do("key Space tap");
  EXPECT_EQ(shown(), "letters/k keys");
  Do("pad Left tap");
  EXPECT_EQ(shown(), "letters/p pad");
  // A touch brings back the keyboard's picture but shows neither group of objects, just as before
  // the first key.
  Do("touch 0 tap 9 9");
  EXPECT_EQ(shown(), "letters/k");
}

TEST_F(TouchControlsTest, APressedButtonSwells) {
  Ref<Object> button = MakeObject("button");
  // The scaler is not handed this picture; it finds it beside itself, under the same parent.
  Image& picture = MakeObject("ButtonImage", button)->Add<Image>();
  OnTapButtonScaler& scaler = MakeObject("TouchArea", button)->Add<OnTapButtonScaler>();
  // The width in hundredths after each of four frames of 0.01 seconds, so a whole swelling fits
  // into one call.
  auto scales = [&] {
    std::string all;
    for (int i = 0; i < 4; ++i) {
      Frames(1, 0.01f);
      all += Log::Join(Round(picture.transform().local_scale().x * 100), " ");
    }
    return all;
  };
  // A picture that is not fully opaque does not swell, however little is lacking.
  picture.color.a = 0.99f;
  scaler.StartScale();
  EXPECT_EQ(scales(), "100 100 100 100 ");
  picture.color.a = 1;
  scaler.StartScale();
  EXPECT_EQ(scales(), "108 110 102 100 ");
  // The swelling has run its course and does not start again by itself.
  EXPECT_EQ(scales(), "100 100 100 100 ");
}

TEST_F(TouchControlsTest, ADesktopHasNone) {
  DeveloperCfg::mobile = false;
  // The fixture's own joystick has entered itself here. With the entry cleared, the last check can
  // tell whether the new one did the same.
  MyInput::m_TouchJoyStick = nullptr;
  Ref<Object> sheet = MakeObject("sheet"), stick = MakeObject("stick", sheet);
  sheet->Add<Canvas>();
  stick->Add<TouchJoystick>();
  Give("templates/lesson.json", R"({"DisableIfNotMobile": {}})");
  Resources::SetRoot(folder_);
  Ref<Object> lesson = Instantiate(Load<Template>("lesson"));
  Do("touch 0 down 100 100");
  EXPECT_FALSE(lesson->active());
  EXPECT_FALSE(stick->active());
  EXPECT_FALSE(MyInput::m_TouchJoyStick);
}

}  // namespace
