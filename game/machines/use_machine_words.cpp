// How a machine makes a whole word at once: into the air, or into the teleporters.
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/foundation/curve_positions.h"
#include "game/machines/display.h"
#include "game/machines/machine_letter.h"
#include "game/machines/use_machine.h"
#include "game/words/letter.h"
#include "game/words/letter_addons.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

// ---- into the air
constexpr vec3 kAbove{0, 2, 0};  // the machine
constexpr float kSmall = 0.1f, kNearlyGrown = 0.95f;
constexpr float kGrowth = 3.5f, kSlide = 4.2f;  // shares of the rest, a second
constexpr float kForceTime = 0.15f;             // seconds
constexpr int kLeastForce = 400, kMostForce = 530, kForceOfO = 2000;
constexpr float kSlidesAfter = 0.2f;  // seconds
constexpr float kFirstLetter = -3;    // from where it is made to where it comes down
constexpr float kOverlap = 0.1f;      // of two letters' boxes
constexpr float kRest = 1;            // seconds until the next word

// ---- into the teleporters
constexpr float kOpens = 0.03f, kBetween = 0.2f;  // seconds

constexpr const char* kKeptCollider = "wc_Collider";

Routine SwitchColliders(Ref<LetterBehaviour> letter, bool on) {
  co_await EndOfFrame();
  if (!letter) co_return;
  letter->enableColliders = on;
  for (const Ref<Collider>& collider : letter->object().GetAllBelow<Collider>(Include::Everything))
    if (collider->object().name() != kKeptCollider) collider->SetEnabled(on);
}

}  // namespace

void UseMachine::SpawnWord() {
  if (!queue_.empty() && !spawnWholeWordRoutine) spawnWholeWordRoutine = Run(StartSpawnWholeWord());
}

void UseMachine::StopWholeWordSpawn() {
  if (machineType != Spawnsor && machineType != MiniGame02) return;
  spawnWholeWordRoutine.Stop();
  mMiniGameStartSpawn = false;
}

Routine UseMachine::StartSpawnWholeWord() {
  co_await Seconds(mSpawnDelayTime);
  if (queue_.empty()) co_return;
  mSpawnWordDelegate(std::string(queue_.rbegin(), queue_.rend()));
  PutLettersInStartCondition();
  CallIn(kSlidesAfter, "CorrectletterPositions");
  co_await Seconds(kRest);
  mMiniGameStartSpawn = false;
}

void UseMachine::PutLettersInStartCondition() {
  for (const Thrown& late : spawnLetters)  // of the word before
    if (late.letter) FullyGrown(*late.letter);
  spawnLetters.clear();
  spawnForceTimer = 0;
  correctWcLetterPositions = false;
  if (animator_) animator_->SetTrigger("spawn");
  Sound("throw");

  for (char character : queue_) {
    Ref<LetterBehaviour> letter =
        MakeMachineLetter(character, transform().position() + kAbove, false);
    if (!letter) continue;
    instantiatedLetterBehaviourScripts.push_back(letter);
    letter->useMachineScript = this;
    letter->GoToSpawnsor();
    letter->EnableAnimator(false);
    letter->transform().SetLocalScale(vec2(kSmall));
    letter->thisRigisbody2D->velocity = vec2(0);
    letter->Run(SwitchColliders(letter, false));
    int force = character == 'o' ? kForceOfO : Random::Int(kLeastForce, kMostForce);
    spawnLetters.push_back({letter, static_cast<float>(force)});
  }
  LayOut();
  display_->RemoveAllLettersFromCue();
}

// From the first letter, which is the last of the queue, to the right.
void UseMachine::LayOut() {
  auto half = [](const Thrown& thrown) {
    const Letter& letter = *thrown.letter->letterScript;
    return letter.triggersHalfSize[0].x - letter.wcTriggers[0]->offset.x;
  };
  float x = 0;
  for (int i = static_cast<int>(spawnLetters.size()) - 1; i >= 0; --i) {
    Thrown& thrown = spawnLetters[i];
    if (i == std::ssize(spawnLetters) - 1)
      x = thrown.letter->transform().position().x + (i == 0 ? 0 : kFirstLetter);
    else
      x += half(thrown) + half(spawnLetters[i + 1]) - kOverlap -
           WordCraft::letterWcTriggerSizeDiferenceHalfDistance;
    thrown.target = x;
  }
}

void UseMachine::CorrectletterPositions() { correctWcLetterPositions = true; }

void UseMachine::Step() {
  if (!spawnLetters.empty()) Grow();
}

// All of them begin at the same size, and are grown up in the same step.
void UseMachine::Grow() {
  spawnForceTimer += Time::kStep;
  bool grown = true;
  for (const Thrown& thrown : spawnLetters) {
    if (!thrown.letter || thrown.letter->letterDestroyed) continue;
    LetterBehaviour& letter = *thrown.letter;
    float size = Lerp(letter.transform().local_scale().x, 1, kGrowth * Time::kStep);
    letter.transform().SetLocalScale(vec2(size));
    if (correctWcLetterPositions) {
      letter.MakeDynamic();
      float left = thrown.target - letter.transform().position().x;
      letter.transform().Translate({left * kSlide * Time::kStep, 0});
    }
    if (spawnForceTimer < kForceTime) letter.thisRigisbody2D->AddForce({0, thrown.force});
    if (size > kNearlyGrown) FullyGrown(letter);
    else grown = false;
  }
  if (!grown) return;
  spawnLetters.clear();
  instantiatedLetterBehaviourScripts = {};
}

void UseMachine::FullyGrown(LetterBehaviour& letter) {
  letter.transform().SetLocalScale(vec2(1));
  letter.EnableAnimator(true);
  letter.Run(SwitchColliders(letter, true));
  Release(letter);
}

// ---- the boss fight

void UseMachine::SendWord() {
  if (!machineActive || queue_.size() != teleportPositions.size()) return;
  WordCraft::Instance()->AddToCreatedWords(std::string(queue_.rbegin(), queue_.rend()));
  Run(StartLettersMovementToTeleporters(queue_));
  display_->RemoveAllLettersFromCue();
  ActivateSpawnsor(false, true);
  mWordSentDelegate(*this);
}

Routine UseMachine::StartLettersMovementToTeleporters(std::string letters) {
  bossFightSpawningLetters = true;
  for (size_t i = std::min(letters.size(), teleportPositions.size()); i-- > 0;) {
    if (teleporterSpawnsor) teleporterSpawnsor->SetTrigger("spawn_letter");
    co_await Seconds(kOpens);
    Transform& place = *teleportPositions[i];
    if (Ref<LetterBehaviour> letter = MakeMachineLetter(letters[i], place.position(), true)) {
      letter->absoluteFixed = true;
      letter->enableColliders = false;
      letter->IgnoreHero();
      if (letters[i] == 'o') letter->ReconfigureLetterO();
      LetterCurveLerp& flight = letter->object().Add<LetterCurveLerp>();
      if (Ref<CurvePositions> way = place.object().Get<CurvePositions>())
        flight.SetCurvePositions(way->curvePositions);
      flight.lerpThroughCurve = true;
    }
    co_await Seconds(kBetween);
  }
}
