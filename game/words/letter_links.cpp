/*
 * Checks where a letter was placed, removes its body along with it, and sets and records how that
 * body falls. The two components share no state: LetterChilds links the halves, while
 * OriginalValues keeps the numbers that other code can put back.
 */
#include "game/words/letter_links.h"

#include "engine/object/object.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/resources/proof.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/world/footing.h"
#include "game/world/world_triggers.h"

COMPONENTS(LetterChilds, OriginalValues);

namespace {
constexpr float kFalls = 30;  // from where it begins
}  // namespace

void LetterChilds::Check(Proof& proof) {
  Ref<Body> body = masterLetter ? masterLetter->object().Get<Body>() : nullptr;
  Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
  // Only a loose body directly under a segment is checked; a kinematic one does not fall, so it
  // needs no ground below.
  if (!body || body->kinematic || !segment || object().parent() != segment->object()) return;
  vec2 place(masterLetter->position());
  std::string found = triggerLetter ? triggerLetter->object().Get<Letter>()->thisLetter : "";
  found = ", found the " + found + " at " + segment->NameOf(masterLetter->position());
  float below = footing::Below(place, kFalls);
  // A failure here ends the check, so a misplaced letter is not also reported for lying on
  // another.
  if (!proof.Expect(segment->Holds(place) && below > 0 && below < kFalls, "masterLetter",
                    "a place in the segment, above its ground" + found))
    return;
  std::vector<Ref<Collider>> here = Physics::AllAt(place, Layers::Only(World::letter));
  proof.Expect(here.empty() || &here[0]->object() == &masterLetter->object(), "masterLetter",
               "a place where no other letter lies" + found);
}

void LetterChilds::Destroyed() {
  if (masterLetter) Destroy(masterLetter->object());
}

void GiveLetterValues(Body& body) {
  body.mass = 2;
  body.drag = 1.5f;
  body.gravityScale = 4;
  body.angularDrag = 0.05f;
}

void OriginalValues::ApplyRigidBodyValues() {
  Ref<Body> body = object().Get<Body>();
  // Must come before the record below, which otherwise would keep the template's values instead of
  // those of all letters.
  if (aplyRigidBodyValues) GiveLetterValues(*body);
  letterMass = body->mass;
  letterLinearDrag = body->drag;
  letterGravityScale = body->gravityScale;
  letterAngularDrag = body->angularDrag;
  fixedAngle = body->fixedAngle;
}
