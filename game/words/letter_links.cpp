#include "game/words/letter_links.h"

#include "engine/object/object.h"

COMPONENTS(LetterChilds, OriginalValues);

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
  if (aplyRigidBodyValues) GiveLetterValues(*body);
  letterMass = body->mass;
  letterLinearDrag = body->drag;
  letterGravityScale = body->gravityScale;
  letterAngularDrag = body->angularDrag;
  fixedAngle = body->fixedAngle;
}
