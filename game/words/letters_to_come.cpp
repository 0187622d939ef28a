// Lets words link while letters have no sources. Whoever adds those takes this file away.
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"

// Each signature has to match its declaration in the headers, or it won't compile, and a second
// definition of the same method elsewhere breaks the link.
void Letter::Start() {}
void Letter::Frame() {}
void Letter::TriggerEnter(Collider&) {}
void Letter::TriggerExit(Collider&) {}
// Returns the same default Bounds for whatever index is asked, since this one can't have an empty
// body.
Bounds Letter::TriggerBounds(int) const { return {}; }
void Letter::RemoveFromWCForEver() {}
void Letter::LightLetter(float, std::string, float) {}

void LetterBehaviour::Create() {}
void LetterBehaviour::Start() {}
void LetterBehaviour::Step() {}
void LetterBehaviour::Frame() {}
void LetterBehaviour::Late() {}
void LetterBehaviour::TriggerEnter(Collider&) {}
void LetterBehaviour::ContactBegin(const Contact&) {}
void LetterBehaviour::MakeKinematic() {}
void LetterBehaviour::MakeDynamic() {}
void LetterBehaviour::ActivateWcCollider(bool) {}
void LetterBehaviour::DestroyLetter(float, const std::string&, float) {}
void LetterBehaviour::LerpToDefinedPosition(Ref<Transform>, float) {}
