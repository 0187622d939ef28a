/*
 * Feeds a tank from a row of slots. After a teleport, TeleportFinished reads the letters, tests
 * the word they make and hands the letters and the verdict to the tank. Then it starts
 * MoveDestroyLetters, which empties the slots and draws the letters into the tank over several
 * frames. A golden word also shuts the row.
 */
#include "game/machines/doom_tube.h"

#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/hints/hint_system.h"
#include "game/machines/absorption_tank.h"
#include "game/machines/teleporter.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

COMPONENTS(TeleporterConfiguratorDoomTube);

namespace {
constexpr float kSlotsShut = 1.5f;  // seconds after a golden word
}

// Its slots are counted from the right.
void TeleporterConfiguratorDoomTube::TeleportFinished() {
  std::vector<std::string> letters;
  std::string word;
  for (const Ref<Teleporter>& slot : teleporters) {
    Ref<LetterBehaviour> letter = slot->thisLetterBehaviour;
    letters.push_back(letter ? letter->letterScript->thisLetter : "");
    // The first slot is the rightmost, so each letter goes in front: slots with C, B, A give the
    // word ABC, while the tank's list stays C, B, A.
    word = letters.back() + word;
  }
  bool golden = WordCraft::isGoldenWord(word);
  if (golden) {
    shutDownForever = teleportIsBusy = true;
    Run(EnableTeleportersIn(kSlotsShut, false));
    HintSystem::Solved(*this);
  }
  tank->Eat(letters, golden);
  Run(MoveDestroyLetters());
}

// They sink into the tank, and those that can come back do.
Routine TeleporterConfiguratorDoomTube::MoveDestroyLetters() {
  struct Sinking {
    Ref<LetterBehaviour> letter;
    vec3 from;
  };
  std::vector<Sinking> letters;
  for (const Ref<Teleporter>& slot : teleporters) {
    Ref<LetterBehaviour> letter = std::exchange(slot->thisLetterBehaviour, nullptr);
    if (!letter) continue;
    letter->passable = true;
    letter->MakeKinematic();
    letters.push_back({letter, letter->transform().position()});
  }
  for (float share = 0; share < 1;) {
    co_await NextFrame();
    // Cut off at 1, so the last step ends exactly at the goal: with 1 second to go and frames of
    // 0.4, the shares are 0.4, 0.8 and 1.
    share = std::min(share + Time::delta() / mTimeToEndPosition, 1.0f);
    for (const Sinking& one : letters)
      if (one.letter)
        one.letter->transform().SetPosition(Lerp(one.from, LettersEndPosition->position(), share));
  }
  for (const Sinking& one : letters)
    if (one.letter) one.letter->DestroyLetter(0, "digest");
}

void TeleporterConfiguratorDoomTube::Check(Proof& proof) {
  proof.Expect(bool(tank), "tank", "who is fed");
  proof.Expect(bool(LettersEndPosition), "LettersEndPosition", "a place in the tank");
  TeleporterConfigurator::Check(proof);
}
