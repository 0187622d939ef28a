/*
 * Gives each letter a place to come back to, by a number that NumberOf finds for it, and checks
 * that those places have ground below them.
 */
#include "game/world/respawn_container.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/resources/proof.h"
#include "game/world/footing.h"
#include "game/world/world_triggers.h"

COMPONENTS(RespawnContainer);

namespace {
constexpr float kFalls = 30;  // units, at most: letters come back in the air
}

void RespawnContainer::Check(Proof& proof) {
  Ref<WorldTriggers> segment = object().Get<WorldTriggers>();
  for (size_t i = 0; i < places.size(); ++i) {
    vec2 place(transform().ToWorld(places[i]));
    float below = footing::Below(place, kFalls);
    proof.Expect((!segment || segment->Holds(place)) && below > 0 && below <= kFalls, "places",
                 Log::Join("places of its segment with ground below them, found [", places[i].x,
                           ", ", places[i].y, "]"));
  }
}

vec3 RespawnContainer::FixedRespawnPosition(const Object& letter) {
  // Without places the remainder below would divide by zero.
  if (places.empty()) return transform().position();
  return transform().ToWorld(places[NumberOf(letter) % places.size()]);
}

// Looks upwards from the letter for a thing of the segment, whose index in owners_ stays the same.
// Any other letter takes the next number after them at each call: with two owners and three places
// the first gets 2, the second 3, which wraps to place 0.
size_t RespawnContainer::NumberOf(const Object& letter) {
  Ref<WorldTriggers> segment = object().Get<WorldTriggers>();
  const SegmentThing* thing = nullptr;
  for (const Object* part = &letter; part && segment && !thing; part = part->parent().get())
    thing = segment->Thing(*part);
  if (!thing) return owners_.size() + made_in_play_++;
  auto known = std::find(owners_.begin(), owners_.end(), thing);
  if (known == owners_.end()) known = owners_.insert(known, thing);
  return known - owners_.begin();
}
