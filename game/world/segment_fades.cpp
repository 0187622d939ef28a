// Nothing of a segment comes into the picture, or goes out of it, from one moment to the next.
#include "engine/graphics/renderer.h"
#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/environment/danger.h"
#include "game/environment/rider.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/world/chapter.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kFades = 0.6f;  // seconds

void AddPictures(const Object& thing, std::vector<Ref<Renderer>>& pictures) {
  for (const Ref<Renderer>& picture : thing.GetAllBelow<Renderer>(Include::Everything))
    pictures.push_back(picture);
}
bool IsPartOf(const Ref<Object>& whole, Ref<Object> part) {
  while (part && part != whole) part = part->parent();
  return bool(part);
}
void Show(const std::vector<Ref<Renderer>>& pictures, float shown) {
  for (const Ref<Renderer>& picture : pictures)
    if (picture) picture->shown = shown;
}

// ---- when he has left it for good

struct Leaving {
  Ref<Object> thing;
  std::vector<Ref<Object>> parts;  // itself and its letters, wherever they hang
  std::vector<Ref<Renderer>> pictures;
  float shown;
};

// All of them at once are out of play: if they went one after the other, those letters that are
// left would spell something.
Leaving TakeLeave(Ref<Object> thing, float shown) {
  Leaving leaving{thing, {thing}, {}, shown};
  for (const Ref<LetterBehaviour>& letter : Chapter::LettersOf(*thing)) {
    letter->doNotRespawn = true;
    letter->ResetSonars();
    if (letter->letterScript) letter->letterScript->RemoveFromWCForEver();
    leaving.parts.emplace_back(letter->object());
  }
  for (const Ref<Object>& part : leaving.parts) {
    // He may ride on it, and doesn't go with it.
    if (Ref<Hero> hero = part->GetBelow<Hero>()) hero->object().Get<Rider>()->GetOff();
    AddPictures(*part, leaving.pictures);
    for (const Ref<Collider>& touch : part->GetAllBelow<Collider>())
      if (touch->trigger && Danger::Of(touch->object())) touch->SetEnabled(false);
  }
  return leaving;
}

// A set that was made in play goes with the light of its segment, which takes longer.
bool IsUnseen(const Leaving& leaving) {
  if (!leaving.thing) return true;
  return leaving.shown == 0 &&
         std::ranges::none_of(leaving.pictures, [&](const Ref<Renderer>& picture) {
           return picture && picture->shown > 0 && IsPartOf(leaving.thing, &picture->object());
         });
}

// Whether he stands on it, or hangs at it.
bool Bears(const Leaving& leaving) {
  Ref<Hero> hero = World::myHeroController;
  if (!hero) return false;
  const char* hold = hero->Is(Hero::Way::Ladder) ? "ladder"
                     : hero->Is(Hero::Way::Rope) ? "rope"
                                                 : nullptr;
  Ref<Transform> below = hero->HeroIsCliffHanging() ? hero->cliffHanger : hero->groundTransform;
  return std::ranges::any_of(leaving.parts, [&](const Ref<Object>& part) {
    if (part && below && IsPartOf(part, &below->object())) return true;
    return part && hold &&
           std::ranges::any_of(part->GetAllBelow<Collider>(), [&](const Ref<Collider>& held) {
             return held->object().tag() == hold &&
                    held->bounds().Overlaps(hero->bodyCollider->bounds());
           });
  });
}

// One in each frame goes that nobody sees any more. What he has come back to stays until he is off.
Routine ClearOverTime(std::vector<Leaving> gone) {
  while (!gone.empty()) {
    for (Leaving& one : gone) {
      one.shown = MoveTowards(one.shown, Bears(one) ? 1 : 0, Time::delta() / kFades);
      Show(one.pictures, one.shown);
    }
    co_await NextFrame();
    if (Hero::heroDied) continue;  // of one of them, perhaps, which has to go through with it
    auto unseen = std::ranges::find_if(gone, IsUnseen);
    if (unseen == gone.end()) continue;
    Chapter::CheckChildrenLettersAndDestroy(unseen->thing);
    gone.erase(unseen);
  }
}

}  // namespace

Routine WorldTriggers::Appear() {
  std::vector<Ref<Renderer>> pictures;
  for (const SegmentThing& thing : things)
    if (thing.object) AddPictures(*thing.object, pictures);
  for (shown_ = 0; shown_ < 1; shown_ += Time::delta() / kFades) {
    Show(pictures, shown_);
    co_await NextFrame();
  }
  Show(pictures, shown_ = 1);
}

void WorldTriggers::TakeLeftovers() {
  for (auto* made : {&World::additionalGameObjects, &World::destroyOnDeathAdditionalGameObjects}) {
    left_behind_.insert(left_behind_.end(), made->begin(), made->end());
    *made = {};
  }
}

void WorldTriggers::Clear() {
  if (std::exchange(cleared_, true)) return;
  Finish();
  appearing_.Stop();
  std::vector<Leaving> gone;
  for (const SegmentThing& thing : things)
    if (thing.object && !thing.remains) gone.push_back(TakeLeave(thing.object, shown_));
  for (const Ref<Object>& thing : std::exchange(left_behind_, {}))
    if (thing) gone.push_back(TakeLeave(thing, shown_));
  Run(ClearOverTime(std::move(gone)));
}
