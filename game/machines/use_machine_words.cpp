// How a machine makes a whole word at once: into the air, or into the teleporters.
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "game/foundation/random_tools.h"
#include "game/machines/curve_positions.h"
#include "game/machines/use_machine.h"
#include "game/play/hero.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_curve_lerp.h"
#include "game/words/made_letter.h"
#include "game/words/word_craft.h"

namespace {

// ---- into the air
constexpr vec3 kAbove{0, 2, 0};     // units above the machine it is made
constexpr float kPush = 0.15f;      // seconds for which its letters are pushed upwards
constexpr float kFirstLetter = -3;  // units from there to where it comes down
constexpr float kRest = 1;          // seconds until the next word

// ---- by itself
constexpr size_t kMixedIn = 3;  // for so many letters of the word another one is hidden among them

// ---- into the teleporters
constexpr float kOpens = 0.03f;   // seconds until a letter leaves
constexpr float kBetween = 0.2f;  // seconds until the next one

}  // namespace

void UseMachine::SpawnWord() {
  if (!queue_.empty() && !spawnWholeWordRoutine) spawnWholeWordRoutine = Run(StartSpawnWholeWord());
}

void UseMachine::RandomizeAllowedLetters(const std::string& words) {
  std::string word = words.substr(0, words.find('-')), others;
  size_t most = word.size() + word.size() / kMixedIn;
  for (char letter : words)
    if (letter != '-' && (word + others).find(letter) == std::string::npos)
      (word.size() < most ? word : others) += letter;
  myClasses::MyRandom::RandomizeArray(word);
  myClasses::MyRandom::RandomizeArray(others);
  std::string ordered = queue_ + word + others;
  allowedWords = word + others;
  ReconfigureLetters();
  queue_ = ordered;
  ShowQueue();
}

void UseMachine::StopWholeWordSpawn() {
  if (machineType != Spawnsor && machineType != MiniGame02) return;
  spawnWholeWordRoutine.Stop();
  SetFlag("deal", false);
  mMiniGameStartSpawn = false;
}

Routine UseMachine::StartSpawnWholeWord() {
  SetFlag("deal", true);
  co_await Seconds(mSpawnDelayTime);
  auto nobody_spells = [] { return !Hero::heroIsScrambling; };
  co_await Until(nobody_spells);
  SetFlag("deal", false);
  if (queue_.empty()) co_return;
  mMiniGameStartSpawn = false;  // whoever asks for the next one now gets it after a rest
  mSpawnWordDelegate(std::string(queue_.rbegin(), queue_.rend()));
  ThrowWord();
  co_await Seconds(kRest);
}

// It comes down from left to right, as it was chosen.
void UseMachine::ThrowWord() {
  if (animator_) animator_->SetTrigger("spawn");
  Sound("throw");
  vec3 mouth = transform().position() + kAbove;
  thrown_.Throw(std::string(queue_.rbegin(), queue_.rend()), mouth, kPush, mouth.y);
  thrown_.LayToTheRight(mouth.x + (queue_.size() == 1 ? 0 : kFirstLetter));
  for (const ThrownWord::Thrown& thrown : thrown_.letters()) {
    thrown.letter->useMachineScript = this;
    instantiatedLetterBehaviourScripts.push_back(thrown.letter);
  }
  ClearInstantiation();
}

void UseMachine::Step() {
  if (!thrown_.growing()) return;
  thrown_.Grow();
  if (!thrown_.growing()) instantiatedLetterBehaviourScripts = {};
}

// ---- the boss fight

void UseMachine::SendWord() {
  if (!machineActive || queue_.size() != teleportPositions.size()) return;
  WordCraft::Instance()->AddToCreatedWords(std::string(queue_.rbegin(), queue_.rend()));
  Run(StartLettersMovementToTeleporters(queue_));
  ClearInstantiation();
  ActivateSpawnsor(false, true);
  mWordSentDelegate(*this);
}

Routine UseMachine::StartLettersMovementToTeleporters(std::string letters) {
  bossFightSpawningLetters = true;
  for (size_t i = std::min(letters.size(), teleportPositions.size()); i-- > 0;) {
    if (teleporterSpawnsor) teleporterSpawnsor->SetTrigger("spawn_letter");
    co_await Seconds(kOpens);
    Transform& place = *teleportPositions[i];
    if (Ref<LetterBehaviour> letter = MakeLetter(letters[i], place.position(), true)) {
      letter->taken = true;
      letter->IgnoreHero();
      if (letters[i] == 'o') letter->ReconfigureLetterO();
      LetterCurveLerp& flight = letter->object().Add<LetterCurveLerp>();
      if (Ref<CurvePositions> way = place.object().Get<CurvePositions>())
        flight.SetCurvePositions(way->InWorld());
      flight.lerpThroughCurve = true;
    }
    co_await Seconds(kBetween);
  }
}
