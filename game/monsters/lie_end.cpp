// How a Lie ends that has swallowed nothing.
#include "engine/time/time.h"
#include "game/monsters/lie.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kForgotten = 6;     // seconds that it lives where nobody gets at it
constexpr float kLettersAfter = 1;  // seconds until they fall in again

}  // namespace

// ---- where nobody gets at it

void Lie::MindWhoHears() {
  if (lieDetected) return;
  unheard_for_ = IsOutOfReach() ? unheard_for_ + Time::delta() : 0;
  if (unheard_for_ > kForgotten) FallApart();
}

// Beyond its segment, in an abyss, or behind a wall that it can't get over, such as that of a pit.
bool Lie::IsOutOfReach() const {
  if (!World::hero) return false;  // he will be back
  if (!lieIsGrounded || (segment_ && !segment_->Holds(transform().position()))) return true;
  return IsWallWithin(World::hero->transform().position().x - transform().position().x);
}

// ---- how it goes

void Lie::CheckGoldenLights() {
  if (WordCraft::GoldenLightIntersectsWithCollider(*wordCraftDistanceTrigger)) FallApart();
}

void Lie::FallApart() {
  if (lieDied || lieDetected) return;
  lieDied = true;
  object().SetTag("Untagged");  // nobody reckons with it any more
  enableColliders = false;
  MakeKinematic();
  for (const char* start : {"shocked", "bounce"}) animator_->ResetTrigger(start);
  animator_->SetTrigger("golden_death");
}

void Lie::Vanish() {
  if (spikeDeathParticlesPrefab) Instantiate(spikeDeathParticlesPrefab, transform().position());
  GiveLettersBack();
  Destroy(object());
}

void Lie::GiveLettersBack() {
  for (const Ref<Letter>& letter : madeOf)
    if (letter) letter->letterBehaviour->DestroyLetter(kLettersAfter, "");
}
