#include "game/monsters/monster.h"

#include "game/play/hero.h"
#include "game/play/world.h"

COMPONENTS(Monster);

namespace {
constexpr float kTakesKeysAfter = 1;  // seconds: then any key brings the next life
}

bool Monster::Kill(Hero& hero, const char* death, float seconds) {
  if (Hero::heroDied || World::bossFightWon) return false;
  Hero::heroDied = true;
  Hero::respawn = false;
  hero.Run(hero.KillHero(death, seconds, kTakesKeysAfter, 0, 0, 0, true));
  return true;
}

void Monster::Freeze(Body& body) {
  body.kinematic = true;
  body.velocity = vec2(0);
  body.spin = 0;
}
