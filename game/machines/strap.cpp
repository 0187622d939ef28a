#include "game/machines/strap.h"

#include "game/environment/danger.h"
#include "game/play/hero.h"

COMPONENTS(Strap);

namespace {

void SnapShut(Hero& hero, Object& trap) {
  Hero::heroHitByTrap = true;
  Ref<Object> jaws = trap.parent() ? trap.parent()->parent() : nullptr;
  if (Ref<Strap> strap = jaws ? jaws->Get<Strap>() : nullptr) strap->HeroDied();
  hero.Flip(1);
}

const Register<Death> death{{"trap_death",
                             {.animation = "trap_death",
                              .sound = "caught",
                              .body = Death::Rests,
                              .deadToo = true,
                              .holds = true,
                              .breaksLift = true,
                              .letters = Death::Smash,
                              .also = SnapShut}}};

}  // namespace
