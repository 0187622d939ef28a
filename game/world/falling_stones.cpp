/*
 * Counts the strikes on a group of stones and drops them when enough have come, or already at
 * Start if fallAtOnce is set; a strike plays its animation and particles whether or not they fall.
 */
#include "game/world/falling_stones.h"

#include "game/foundation/instantiation.h"
#include "game/foundation/object_tree.h"
#include "game/machines/destroy_pillar.h"
#include "game/play/hero.h"
#include "game/play/world.h"

COMPONENTS(FallingStones);

namespace {
constexpr float kHeroFalls = 10;  // his gravity: he keeps up with them
}

void FallingStones::Start() {
  if (fallAtOnce) Fall();
}

bool FallingStones::StrikeRocks(int strikeCount, const std::string& heroReactionAtStrikes,
                                const std::string& heroReactionAtFinalStrike,
                                const std::vector<std::string>& particleNames,
                                const std::vector<vec3>& positions, SortingLayer sortingLayer,
                                int sortingOrder) {
  myClasses::AnimationManager::GetMainAnimator(object())->SetTrigger("activate_trigger");
  myClasses::ParticleManager::InstatiatePGParticles(particleNames, positions, sortingLayer,
                                                    sortingOrder);
  // Compared before this strike is counted: with a strikeCount of 2, two calls raise strikes_ to 2
  // and the third is the last. The count then stays, so a further call with that strikeCount makes
  // them fall again.
  bool last = strikes_ >= strikeCount;
  const std::string& reaction = last ? heroReactionAtFinalStrike : heroReactionAtStrikes;
  Ref<Hero> hero = World::myHeroController;
  if (hero && !reaction.empty()) {
    hero->animator->SetTrigger(reaction);
    if (last) hero->ChangePhysics(kHeroFalls, 0);
  }
  if (last) Fall();
  else ++strikes_;
  return last;
}

void FallingStones::Fall() {
  for (Ref<Object> stone : object().children())
    if (Ref<DestroyPillar> fall = stone->Get<DestroyPillar>()) fall->Fall();
}
