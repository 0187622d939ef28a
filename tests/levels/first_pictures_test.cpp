// Where play begins, thumbs lie on no letter: whoever comes there sees what he may need.
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/physics/collider.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "game/hero/hero_controller.h"
#include "game/play/hud.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/walkthrough/ways.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"

namespace {

// Starts each segment that has a walkthrough, waits until the hero is free to move, and compares
// the letters lying there with the touch buttons. Both are brought into screen pixels: the buttons
// from their own rectangles, the letters from their colliders through the main camera. Only then
// can their overlap be taken as a share.
constexpr float kTick = 1.0f / 30, kPatience = 60;  // seconds

bool Plays() {
  Ref<HeroController> hero = HeroController::Instance();
  return hero && hero->heroComplete && !hero->heroAssembling && !hero->blockMovent &&
         !Stage::bars && !Stage::covered;
}

// The pictures of the buttons that he finds on his right, in pixels.
std::map<std::string, Bounds> Buttons() {
  std::map<std::string, Bounds> all;
  for (const Ref<Image>& picture : {Hud::Instance->jumpButton, Hud::Instance->actionButton,
                                    Hud::Instance->actionButton2, Hud::Instance->scrambleButton}) {
    if (!picture || !picture->object().active() || !picture->enabled()) continue;
    Rect rect = picture->object().Get<RectTransform>()->rect();
    const Transform& place = picture->transform();
    all[picture->object().parent()->name()] = {
        vec2(place.ToWorld({rect.x, rect.y, 0})),
        vec2(place.ToWorld({rect.x + rect.width, rect.y + rect.height, 0}))};
  }
  return all;
}

// So much of a thing's picture lies below a button's.
float CoveredShare(const Bounds& thing, const Bounds& button) {
  // Each side is cut off at 0, or two negative sides, for boxes apart in both directions, would
  // multiply to a positive area. A letter of 100 by 50 pixels with 30 by 20 of it under a button
  // gives 600 of 5000, that is 0.12, which still passes the limit of 0.15.
  vec2 low = max(thing.min, button.min), high = min(thing.max, button.max);
  vec2 common = max(high - low, vec2(0)), size = thing.max - thing.min;
  return common.x * common.y / (size.x * size.y);
}

TEST(FirstPicturesTest, ShowEveryLetterBesideTheButtons) {
  std::set<std::string> seen;
  for (const Way& way : Way::All()) {
    // Several walkthroughs may start in the same segment, but its letters are looked at once.
    if (!seen.insert(way.segment).second) continue;
    World::startSegment = way.segment;
    Engine::Begin({.scene = way.chapter, .headless = true});
    for (float t = 0; t < kPatience && !Plays(); t += kTick) Engine::Frame(kTick);
    for (int i = 0; i < 30 && Plays(); ++i) Engine::Frame(kTick);  // the picture settles
    for (const Ref<Letter>& letter : FindAll<Letter>()) {
      const Ref<LetterBehaviour>& one = letter->letterBehaviour;
      Ref<Collider> shape = letter->masterTransform->object().GetBelow<Collider>();
      // A letter may have no behaviour, so that is asked before whether it is taken. What he
      // already holds doesn't lie in his way.
      if (!Plays() || !Hud::Instance || !one || one->taken || !shape) continue;
      const Camera& eye = *Camera::Main();
      Bounds place = shape->bounds();
      place = {eye.ToScreen(vec3(place.min, 0)), eye.ToScreen(vec3(place.max, 0))};
      for (const auto& [name, button] : Buttons())
        EXPECT_LT(CoveredShare(place, button), 0.15f)
            << way.segment << ": the " << letter->thisLetter << " lies below \"" << name << "\"";
    }
    Engine::End();
  }
}

}  // namespace
