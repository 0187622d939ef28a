/*
 * Makes a letter from its prefab, gives it to the segment and sets it up, or returns null if none
 * was made.
 */
#include "game/words/made_letter.h"

#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"

Ref<LetterBehaviour> MakeLetter(char letter, vec3 place, bool takes_part) {
  Ref<Object> made = World::MakeForThisLife(World::LetterPrefab(std::string(1, letter)), place);
  if (!made) return nullptr;
  World::GiveToSegment(*made);
  auto behaviour = made->Get<LetterChilds>()->masterLetter->object().Get<LetterBehaviour>();
  made->GetBelow<Letter>()->addLetterToWc = takes_part;
  // Set before Setup, so that it already finds both flags.
  behaviour->doNotRespawn = behaviour->origin.thisLifeOnly = true;
  behaviour->Setup();
  return behaviour;
}
