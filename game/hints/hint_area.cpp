/*
 * Tells the hint system when the hero steps into a place, and answers which hint helps there. An
 * area registers at Start if there is a system, then compares each frame with the one before, so
 * that Enter is called once a visit.
 */
#include "game/hints/hint_area.h"

#include "engine/log.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/intervall.h"
#include "game/hints/hint_system.h"
#include "game/hints/hint_table.h"
#include "game/play/hero.h"
#include "game/play/world.h"

COMPONENTS(HintArea);

namespace {
constexpr double kNewHero = 1;  // seconds of play until he is noticed
}

void HintArea::Start() {
  intervall = object().Get<Intervall>();
  if (Ref<HintSystem> hints = HintSystem::Instance()) hints->AddHintArea(*this);
}

Ref<HintArea> HintArea::Around(const Object& thing) {
  Ref<HintArea> hint;
  // The search starts at the parent and stops at the first ancestor with an area below it. If that
  // area's id is negative the result is null, even if one further up has a hint.
  for (Ref<Object> around = thing.parent(); around && !hint; around = around->parent())
    hint = around->GetBelow<HintArea>();
  return hint && hint->id >= 0 ? hint : nullptr;
}

int HintArea::helps() const {
  int other = instead.wish();
  // A wish of 0 means no replacement, so the area's own id counts.
  return other ? other : id;
}

void HintArea::Check(Proof& proof) {
  Ref<Intervall> place = object().Get<Intervall>();
  proof.Expect(
      place && place->min && place->max && place->min->position().x < place->max->position().x,
      "id", "an Intervall beside it that says where, from its lower left to its upper right");
  for (int hint : {id, next})
    if (hint >= 0 && proof.Expect(Hint::Find(hint), "id",
                                  Log::Join("a line of text/HintSystem/hints, found ", hint)))
      proof.ExpectOnly(Log::Join("the hint ", hint), "id");
}

bool HintArea::ContainsHero() const {
  Ref<Hero> hero = World::myHeroController;
  return hero && Time::now() >= closed_until_ && intervall->Contains(hero->transform().position());
}

// While closed the place counts as empty, so a hero who is still inside afterwards enters anew.
void HintArea::ForgetHero() { closed_until_ = Time::now() + kNewHero; }

void HintArea::Frame() {
  bool was_inside = std::exchange(heroIsInside, ContainsHero());
  if (heroIsInside && !was_inside) HintSystem::Enter(*this);
}
