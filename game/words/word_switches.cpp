/*
 * Passes changes of a word's standing on to WordCraft, and lights chosen letters without any word
 * being found. The switcher's word is shared state: the way back rewrites it, so a later timed
 * switch starts from the new entry. Forced letters carry a mark other than -1 until the reset
 * takes it away.
 */
#include "game/words/word_switches.h"

#include "engine/resources/proof.h"
#include "game/words/letter.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"
#include "game/world/world_triggers.h"

COMPONENTS(WcToJustWordsSwitcher, ForceWCLetters, WCDistanceTrigger);

void WcToJustWordsSwitcher::Create() {
  Ref<Object> parent = object().parent();
  if (!assetsScript && parent) assetsScript = parent->Get<Assets>();
}

void WcToJustWordsSwitcher::Check(Proof& proof) {
  Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
  const SegmentThing* thing = segment ? segment->Thing(object()) : nullptr;
  if (thing && !word.empty())
    proof.Expect(thing->words == word, "word",
                 "the words of its thing, \"" + thing->words + "\", found \"" + word + "\"");
}

Routine WcToJustWordsSwitcher::KeepActivatedAndSwitchtoJustWordsAfterTime(float time) {
  // The speed is read only after the wait, so a thing slowed or stopped meanwhile keeps its word
  // as it is.
  co_await Seconds(time);
  // One that holds still or moves slowly hasn't done its work yet.
  if (assetsScript->myAnimator && assetsScript->myAnimator->speed != 1) co_return;
  assetsScript->keepActivated = true;
  WordCraft::SwitchAllowedToJustWord(word, toWord, keepSwitchAfterDeath);
}

void WcToJustWordsSwitcher::SwitchJustWordsToAllowedAndKeepSwitch_justWord_allowed(
    const std::string& justWord_allowed) {
  // Without an underscore, npos + 1 wraps to 0, and both halves are the whole text.
  size_t middle = justWord_allowed.find('_');
  std::string now = justWord_allowed.substr(0, middle);
  word = justWord_allowed.substr(middle + 1);
  WordCraft::SwitchJustWordToAllowed(now, word, true);
}

void WcToJustWordsSwitcher::RemoveFromJustWords(const std::string& justWord) {
  WordCraft::RemoveFromJustWords(justWord);
}

void ForceWCLetters::Start() {
  if (forceWCOnStart) ForceWordcraft(false);
}

void ForceWCLetters::ForceWordcraft(bool playWordCraftSound) {
  Ref<WordCraft> engine = WordCraft::Instance();
  vec2 place = transform().position();
  int mark = static_cast<int>(place.x);  // any will do
  // The cast cuts toward zero: an x of -1.5 gives -1, which becomes -2.
  if (mark == -1) mark = -2;             // but that would be none
  for (const Ref<Letter>& letter : letters)
    if (letter) letter->horizontalWCIndex = mark;
  engine->AnimateLetters(letters, "activate", 0, false);
  if (playWordCraftSound) engine->PlayWordCraftSound("light", place);
}

void ForceWCLetters::ResetWordCraftLetters() {
  for (const Ref<Letter>& letter : letters) {
    if (!letter) continue;
    // The mark goes first, since Darken leaves on any light that a mark still calls for.
    letter->horizontalWCIndex = -1;
    WordCraft::Darken(*letter);
  }
}
