// He drowns: H, E and R go down one after the other. The O floats, looks around, and shuts: a full
// stop between brackets.
#include "engine/resources/template.h"
#include "game/environment/danger.h"
#include "game/environment/water.h"
#include "game/play/hero.h"
#include "game/play/world.h"

namespace {

constexpr float kLetsGo = 0.46f;    // seconds until the others have left it
constexpr float kHalfHead = 0.48f;  // it stands on its neck

Routine LetHeadFloat(Ref<Transform> head) {
  co_await Seconds(kLetsGo);
  if (!head) co_return;
  vec3 middle = head->ToWorld({0, kHalfHead, 0});
  if (World::MakeForThisLife(Load<Template>("water/head"), middle)) head->object().SetActive(false);
}

void Drown(Hero& hero, Object& danger) {
  if (Ref<Water2D> water = danger.Get<Water2D>()) water->Run(LetHeadFloat(hero.headSprite));
}

const Register<Death> death{{"water",
                             {.animation = "water",
                              .sound = "drowned",
                              .chord = "chord_high",
                              .body = Death::Drowns,
                              .arms = 0,
                              .deadToo = true,
                              .carries = true,
                              .kills = [](const Object&) { return !Hero::waterToLow; },
                              .also = Drown}}};

}  // namespace
