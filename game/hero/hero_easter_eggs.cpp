#include "game/hero/hero_easter_eggs.h"

#include "engine/animation/animator.h"

COMPONENTS(HeroEasterEggs);

void HeroEasterEggs::PlayReaction(int reactionIndex) {
  Animator& animator = *object().Get<Animator>();
  animator.SetTrigger("easter_egg_reaction");
  animator.SetBool("easter_egg_play_first_reaction",
                   reactionIndex == NOPE || reactionIndex == SLIT);
  animator.SetInt("easter_egg_reaction_index", reactionIndex);
}

void HeroEasterEggs::TransformHero(int transformIndex) {
  wordPosition.try_emplace(transformIndex, 0);
  object().Get<Animator>()->SetInt("transform_index", transformIndex);
  heroTransformsIndex = transformIndex;
}
