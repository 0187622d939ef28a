/*
 * Draws the hero to the middle of a dome and then hides him. The first touch while there is a hero
 * blocks his movement and notes where he stood; Frame then moves him as far as lerpToCenterIndex
 * says. Once that has reached 1, the next touch hides him.
 */
#include "game/machines/glas_dome_trap.h"

#include "game/play/hero.h"
#include "game/play/world.h"

COMPONENTS(GlasDomeTrap);

namespace {
constexpr float kBesideIt = 0.25f;  // units to the right of its place: there he stands
}

void GlasDomeTrap::Create() { thisCenter = transform().position().x + kBesideIt; }

void GlasDomeTrap::TriggerEnter(Collider&) {
  Ref<Hero> him = World::myHeroController;
  if (centerReached) return MakeHerokinematic();
  if (triggerEntered || !him) return;
  triggerEntered = lerpHeroToCenter = true;
  hero = him->transform();
  startPosition = hero->position().x;
  him->blockMovent.By(*this, {.rests = true});  // or he runs on, out of the glass
  him->GoToCinematicIdle();
}

void GlasDomeTrap::Frame() {
  if (!lerpHeroToCenter || !hero || Hero::spikesDeath) return;
  float way = Clamp01(lerpToCenterIndex);
  vec3 place = hero->position();
  // Only x changes, so his height is kept: from 9 to 10 with an index of 0.5 he is at 9.5.
  place.x = Lerp(startPosition, thisCenter, way);
  hero->SetPosition(place);
  centerReached = way == 1;
  lerpHeroToCenter = !centerReached;
}

void GlasDomeTrap::MakeHerokinematic() {
  if (World::myHeroController) World::myHeroController->HideHeroSprites(true);
}
