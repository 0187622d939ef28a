#include "game/hints/hint_area.h"

#include "engine/time/time.h"
#include "game/foundation/intervall.h"
#include "game/hero/hero_controller.h"
#include "game/hints/hint_system.h"
#include "game/world/world.h"

COMPONENTS(HintArea);

namespace {
constexpr double kNewHero = 1;  // seconds of play until he is noticed
}

void HintArea::Start() {
  intervall = object().Get<Intervall>();
  theHintSystem = HintSystem::Instance();
  if (theHintSystem) theHintSystem->AddHintArea(*this);
}

bool HintArea::ContainsHero() const {
  Ref<HeroController> hero = World::myHeroController;
  return hero && Time::now() >= closed_until_ && intervall->Contains(hero->transform().position());
}

void HintArea::ForgetHero() { closed_until_ = Time::now() + kNewHero; }

void HintArea::Frame() {
  bool was_inside = std::exchange(heroIsInside, ContainsHero());
  if (heroIsInside && !was_inside && theHintSystem) theHintSystem->OnEnterHint(*this);
}
