/*
 * Hangs one thing at a time on a letter, and takes it off again at once, with its trail, or after
 * its last particles. easterEggTransform is what hangs there now, and emitters_ are its particle
 * systems. ParentToLetter clears emitters_ by way of DestroyAttachment, so LetterMovementEmision
 * has to come after it; from then on Frame turns the particles on and off with the speed of the
 * letter's body.
 */
#include "game/world/letter_easter_egg.h"

#include "engine/graphics/particles.h"
#include "engine/graphics/trail_renderer.h"
#include "engine/physics/body.h"
#include "game/words/letter.h"

COMPONENTS(LetterEasterEgg);

namespace {
constexpr float kMoves = 0.5f;  // to the side, a second
}

void LetterEasterEgg::ParentToLetter(Transform& thing, vec2 positionCorrection) {
  DestroyAttachment();
  easterEggTransform = &thing;
  thing.object().SetParent(object());
  thing.SetLocalPosition(vec3(positionCorrection, 0));
}

void LetterEasterEgg::DestroyTrailRenderer() {
  if (!easterEggTransform) return;
  Object& thing = easterEggTransform->object();
  thing.SetParent(nullptr);
  Ref<TrailRenderer> trail = thing.Get<TrailRenderer>();
  Destroy(thing, trail ? trail->seconds : 0);
  easterEggTransform = nullptr;
}

void LetterEasterEgg::DestroyParticlesIn(float seconds) {
  if (!easterEggTransform) return;
  Object& thing = easterEggTransform->object();
  for (const Ref<ParticleSystem>& particles : thing.GetAllBelow<ParticleSystem>())
    particles->emission = false;
  Destroy(thing, seconds);
  easterEggTransform = nullptr;
}

void LetterEasterEgg::DestroyAttachment() {
  ResetLetterMovementEmision();
  if (easterEggTransform) Destroy(easterEggTransform->object());
  easterEggTransform = nullptr;
}

void LetterEasterEgg::DeparentAllEasterEggs() {
  // Goes over a copy, since SetParent changes the list of children meanwhile.
  for (Object* thing : std::vector<Object*>(object().children())) thing->SetParent(nullptr);
}

void LetterEasterEgg::ResetActiveEasterEgg() {
  ResetLetterMovementEmision();
  // What has no trail stays on the letter, but Frame no longer switches its particles.
  if (easterEggTransform && easterEggTransform->object().Get<TrailRenderer>())
    DestroyTrailRenderer();
}

void LetterEasterEgg::LetterMovementEmision() {
  emitters_.clear();
  if (!easterEggTransform) return;
  for (const Ref<ParticleSystem>& particles :
       easterEggTransform->object().GetAllBelow<ParticleSystem>())
    emitters_.push_back({particles, particles->velocity.x});
}

void LetterEasterEgg::Frame() {
  if (emitters_.empty() || !letterScript || !letterScript->masterTransform) return;
  Ref<Body> body = letterScript->masterTransform->object().Get<Body>();
  bool moves = body && std::abs(body->velocity.x) > kMoves;
  for (Emitter& emitter : emitters_) {
    // Goes on only when emission changes, or the side would flip in every frame.
    if (!emitter.particles || emitter.particles->emission == moves) continue;
    emitter.particles->emission = moves;
    vec2& velocity = emitter.particles->velocity;
    // A zero vector can't be normalized. With aside 3, a velocity of (3, 0) becomes (-3, 0), and
    // (3, 0) again at the next start.
    if (moves && velocity != vec2(0))
      velocity.x = -glm::normalize(velocity).x * std::abs(emitter.aside);
  }
}
