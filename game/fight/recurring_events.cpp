/*
 * Runs the last fight as chains of timed calls: an event does its work in OnTriggerEvent, and its
 * successor gets its turn after a delay. Handing over is a step that each event must take itself,
 * so one that returns before it leaves the chain at rest until something else triggers it. All of
 * them ask and change the one FenrirFight, which Create fetches and which must exist by then.
 * Strikes turn the place where he stands into triggers and bools for the Maw's animator, while
 * words depend on deadlines and on a routine that waits for quiet.
 */
#include "game/fight/recurring_events.h"

#include "engine/resources/proof.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/garmr.h"
#include "game/fight/monster_spawner.h"
#include "game/fight/tubes.h"
#include "game/foundation/intervall.h"
#include "game/foundation/random_tools.h"
#include "game/hero/hero_controller.h"
#include "game/machines/display_camera.h"
#include "game/machines/use_machine.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"
#include "game/words/made_letter.h"

COMPONENTS(RecurringEvent, FenrirStrike, FenrirAttacks, FenrirSmashOrUndergroundAttack,
           FenrirPlatformLightningAttack, TriggerFenrirAnimationAndNextEvent, PlayerCreatesWord,
           LettersFall, MonsterAttacks);

namespace {

constexpr float kFindsHisFeet = 1;   // seconds after he has got up
constexpr int kInVain = 3;           // words: then he may use some help
constexpr float kDawdles = 30;       // seconds beside his lit board: then a nudge
constexpr float kStrays = 10;        // units: a letter that lies so far from its place is lost
constexpr float kFallsAgain = 0.5f;  // seconds after one is gone

// In the same order as the places in HitHeroWithHand, which uses one index for both.
constexpr const char* kPlaces[] = {"hero_is_left", "hero_is_middle_left", "hero_is_middle",
                                   "hero_is_middle_right", "hero_is_right"};

// The hero is taken by value, so the routine keeps its own Ref while it waits.
Routine FallOver(Ref<HeroController> hero, float lies) {
  hero->animator->SetTrigger("knockOut");
  co_await Seconds(lies);
  hero->animator->SetTrigger("stand_up");
  co_await Seconds(kFindsHisFeet);
}

}  // namespace

// ---- chains --------------------------------------------------------------------------------

void RecurringEvent::Create() { fenrirFight = FenrirFight::PreviouslyCreatedInstance(); }

// Only an event marked as first sets itself off; the others lie still until somebody triggers
// them.
void RecurringEvent::Start() {
  if (first) CallIn(initialDelay, &RecurringEvent::OnTriggerEvent);
}

// A turn of its own that is still to come is cancelled too, or Start would leave two of them
// waiting. An event that isn't first stays still afterwards. A call set by
// TriggerAfterNextRecurringEventIn isn't cancelled here.
void RecurringEvent::Reset() {
  CancelSuccessor();
  CancelCalls(&RecurringEvent::OnTriggerEvent);
  Start();
}

// TriggerSuccessor looks at the successor again when the time is up, so the one that is set by
// then gets the turn.
void RecurringEvent::TriggerNextRecurringEventIn(float time) {
  if (successor) CallIn(time, &RecurringEvent::TriggerSuccessor);
}

// Goes three links on: from the first of four events it gives the fourth. An event that is its own
// successor gives itself, and a chain that ends sooner gives null.
Ref<RecurringEvent> RecurringEvent::ThirdFromHere() const {
  Ref<RecurringEvent> next = successor;
  for (int i = 0; next && i < 2; ++i) next = next->successor;
  return next;
}
void RecurringEvent::TriggerAfterNextRecurringEventIn(float seconds) {
  if (ThirdFromHere()) CallIn(seconds, &RecurringEvent::TriggerAfterNextSuccessor);
}
void RecurringEvent::TriggerAfterNextSuccessor() { ThirdFromHere()->OnTriggerEvent(); }

// ---- what strikes at him -------------------------------------------------------------------

void FenrirStrike::AttackHero() {
  // The old answers are wiped before anything can return, so that no trigger left from an earlier
  // strike plays later, even if this one is called off.
  Animator& maw = *fenrirFight->fenrirAnimator;
  for (const char* place : kPlaces) maw.SetBool(place, false);
  for (const char* old : {"attackLeft", "attackMiddle", "attackRight"}) maw.ResetTrigger(old);
  Ref<HeroController> hero = HeroController::Instance();
  if (!hero || fenrirFight->IsBusy()) return;
  float x = hero->transform().position().x;
  auto in = [x](const Ref<Intervall>& place) { return place && place->ContainsHorizontally(x); };
  // A place that isn't set is passed over. If he stands in none of them, no trigger is set and the
  // Maw doesn't strike.
  if (in(left) || in(middleLeft)) maw.SetTrigger("attackLeft");
  if (in(middle)) maw.SetTrigger("attackMiddle");
  if (in(middleRight) || in(right)) maw.SetTrigger("attackRight");
}

void FenrirStrike::HitHeroWithHand() {
  Ref<HeroController> hero = HeroController::Instance();
  if (!hero) return;
  float x = hero->transform().position().x;
  const Ref<Intervall> places[] = {left, middleLeft, middle, middleRight, right};
  // The middle has no bool set here, as its blow needs no side. In middleRight, for example, i is
  // 3 and "hero_is_middle_right" becomes true; it stays so until the next AttackHero clears it.
  for (size_t i = 0; i < std::size(places); ++i)
    if (places[i] != middle && places[i] && places[i]->ContainsHorizontally(x))
      fenrirFight->SetFenrirBoolTrue(kPlaces[i]);
}

// Hands over even if AttackHero found the Maw busy, so a strike that is called off doesn't end the
// chain.
void FenrirAttacks::OnTriggerEvent() {
  AttackHero();
  TriggerNextRecurringEvent();
}

void FenrirAttacks::StartShockWave() {
  FenrirFight::Quake();
  if (ladderAnimator) ladderAnimator->SetBool("down", true);
  if (fenrirFight->IsWon()) return;
  // Start then counts initialDelay from this moment. By default he is down for 1.2 seconds and
  // needs 1 more to find his feet, so initialDelay has to be longer than 2.2 for him to be up in
  // time.
  Reset();  // he gets up before it strikes again
  Ref<HeroController> hero = HeroController::Instance();
  if (hero && hero->heroIsgrounded && !HeroController::heroDied)
    hero->HoldLegs(hero->Run(FallOver(hero, paralizeTime)));
}

void FenrirAttacks::PullUpLadder() {
  if (ladderAnimator) ladderAnimator->SetBool("down", false);
}

void FenrirAttacks::OnBadWordWasDetected() { fenrirFight->SetFenrirTrigger("attackLightLeft"); }
void FenrirAttacks::ExecuteLightAttack() { fenrirFight->SetFenrirTrigger("attackLightRight"); }
void FenrirAttacks::ExecuteSpawnsorDeactivationAttack() {
  fenrirFight->SetFenrirTrigger("playerNeededTooLongToCraftWord");
}

void FenrirSmashOrUndergroundAttack::AttackHero() {
  Ref<HeroController> hero = HeroController::Instance();
  if (!hero) return;
  vec2 place = hero->transform().position();
  bool below = fenrirFight->IsUnderground(place);
  // This is the time the successor waits before it hands over in its turn, not the time until the
  // successor itself begins.
  if (successor)
    successor->delay = below ? delayForSuccessorIfUndergroundAttack : delayForSuccessorIfSmash;
  // The gates close even if the Maw is busy and the strike comes to nothing. The call names
  // FenrirStrike because a plain AttackHero would come back here.
  if (!below) {
    fenrirFight->CloseGates();
    return FenrirStrike::AttackHero();
  }
  Animator& maw = *fenrirFight->fenrirAnimator;
  if (undergroundLeft->ContainsHorizontally(place.x)) maw.SetTrigger("tunnelshockLeft");
  else if (undergroundRight->ContainsHorizontally(place.x)) maw.SetTrigger("tunnelshockRight");
}

// Who is in the tunnel has a blow of his own to heed.
void FenrirPlatformLightningAttack::OnTriggerEvent() {
  // Without a hero he counts as not below, so the lightning still comes. ExecuteLightAttack only
  // sets a trigger and leaves the chain of the other attacks as it is.
  Ref<HeroController> hero = HeroController::Instance();
  bool below = hero && fenrirFight->IsUnderground(hero->transform().position());
  if (below || fenrirFight->IsBusy()) return;
  fenrirFight->SetFenrirTrigger("attackLightning");
  fenrirFight->OpenGates();
  if (Ref<FenrirAttacks> attacks = fenrirFight->Attacks()) attacks->ExecuteLightAttack();
}

void TriggerFenrirAnimationAndNextEvent::OnTriggerEvent() {
  if (!fenrirFight->IsWon() && !triggerName.empty()) fenrirFight->SetFenrirTrigger(triggerName);
}

// ---- words ---------------------------------------------------------------------------------

void PlayerCreatesWord::SetPhase(int phase) {
  // Phases count from 1, so phase 1 reads entry 0; at() throws for a phase without an entry.
  timeToCreateWord = timeToCraftWordInPhase.at(phase - 1);
  // When the same phase begins again, his nudge, his help and his count of vain words are kept.
  // phase_ starts at 0, so phase 1 is new the first time.
  if (std::exchange(phase_, phase) == phase) return;  // he has only died
  CancelCalls(&PlayerCreatesWord::Falter);
  falters = foundNone = false;
  said_in_vain_ = 0;
}

// Whoever tries one word after the other never runs out of time, and may use some help as well.
void PlayerCreatesWord::SaidInVain() {
  // The first word in vain already earns the nudge; the third brings the count to kInVain and
  // earns the help. Because of |= help once given isn't taken back here.
  Falter();
  foundNone |= ++said_in_vain_ >= kInVain;
}

void PlayerCreatesWord::OnTriggerEvent() {
  if (fenrirFight->IsWon() || !fenrirFight->LeverIsPulled()) return;
  // The old deadline has to go before a new one is set, or it would cut the new time short.
  CancelGoToNextPhaseAutomatically();
  DisplayCamera::SetUITimerSeconds(timeToCreateWord);
  fenrirFight->ActivateHeroSpawnsor();
  CallIn(kDawdles, &PlayerCreatesWord::Falter);
  CallIn(timeToCreateWord, &PlayerCreatesWord::AutomaticallyGoToNextPhaseIfPlayerNeededTooLong);
}

void PlayerCreatesWord::CancelGoToNextPhaseAutomatically() {
  CancelCalls(&PlayerCreatesWord::AutomaticallyGoToNextPhaseIfPlayerNeededTooLong);
}

// The only place in this class that hands over to the successor: the chain rests for as long as he
// still has time, and goes on when he has run out of it.
void PlayerCreatesWord::AutomaticallyGoToNextPhaseIfPlayerNeededTooLong() {
  if (fenrirFight->IsWon()) return;
  foundNone = true;
  fenrirFight->fenrirDeactivateSpawnsorAttack->OnTriggerEvent();
  fenrirFight->DeactivateSpawnsor();
  TriggerNextRecurringEvent();
}

void PlayerCreatesWord::Check(Proof& proof) {
  proof.Expect(timeToCraftWordInPhase.size() == FenrirFight::kPhases, "timeToCraftWordInPhase",
               "seconds for each of three phases");
}

// An empty slot counts as gone, too. That is how LetFall comes to make all the letters of a new
// word.
static bool IsGone(const Ref<LetterBehaviour>& letter) {
  return !letter || letter->letterDestroyed;
}

// If he hasn't pushed in the last one yet, he needs no other. He may have left a letter where he
// can't get at it.
void LettersFall::OnTriggerEvent() {
  if (!LetterObjects()) {
    // An older routine may still be waiting for quiet; two of them would fill the same slots.
    fall_.Stop();
    fall_ = Run(Fall());
    return;
  }
  // Only destroys them. The routine in fall_ sees that they are gone and lets them fall again into
  // their regions.
  for (size_t i = 0; i < letterObjects.size(); ++i)
    if (HasStrayed(i)) letterObjects[i]->DestroyLetter(0, "destroy");
  TriggerNextRecurringEvent();
}

bool LettersFall::HasStrayed(size_t letter) const {
  if (IsGone(letterObjects[letter])) return false;
  Transform* it = &letterObjects[letter]->transform();
  // What he is lifting or touching isn't taken out of his hands.
  if (World::letterLifted == it || World::letterBeingTouched == it) return false;
  // The distance is measured sideways from a random point of its region, so near the limit the
  // answer may vary. With a region from 0 to 4 and a letter at 12, the point 1 gives 11 and it has
  // strayed, while the point 3 gives 9 and it hasn't.
  vec2 place(it->position()), fell = letterFallIntervalls[letter]->GetRandomPosition();
  return std::abs(place.x - fell.x) > kStrays || fenrirFight->IsUnderground(place) ||
         fenrirFight->IsOnPlatform(place);
}

// He has found a word himself.
void LettersFall::TakeBack() {
  // Stopped first, or the routine would take the letters for lost and drop them again. With the
  // list empty, the next turn begins a new word.
  fall_.Stop();
  for (const Ref<LetterBehaviour>& letter : letterObjects)
    if (!IsGone(letter)) letter->DestroyLetter(0, "destroy");
  letterObjects.clear();
}

Routine LettersFall::Fall() {
  auto quiet = [this] {
    return !fenrirFight->IsEating() && !fenrirFight->HoundHasAWord() &&
           !SpawnMonstersBossFight::AnyOnItsWay();
  };
  co_await Until(quiet);
  std::vector<std::string> words = FenrirFight::WordsOnTheSlate();
  for (const std::string& later : fenrirFight->WordsForLater()) std::erase(words, later);
  // Ends without handing over, so the chain rests here.
  if (words.empty()) co_return;
  fenrirFight->playerCreatesWord->foundNone = true;
  // Each pair is swapped or left by the toss of a coin, one after the other. With the pairs 0,1
  // and 2,3, "save" becomes "asve" if only the first is swapped and "asev" if both are.
  std::string word = myClasses::MyRandom::RandomElement(words);
  for (vec2 pair : shuffleParameters)
    if (myClasses::MyRandom::TossACoin())
      std::swap(word.at(static_cast<size_t>(pair.x)), word.at(static_cast<size_t>(pair.y)));
  // All slots start empty, so LetFall fills each of them. The word may have no more letters than
  // there are regions.
  letterObjects.assign(word.size(), nullptr);
  LetFall(word);
  TriggerNextRecurringEvent();
  auto some_are_gone = [this] { return std::ranges::any_of(letterObjects, IsGone); };
  for (;;) {  // what he loses to a blow falls once more
    co_await Until(some_are_gone);
    // Without this pause the first letter to go up would be replaced before the others had
    // followed. If one of four is gone after it, that one falls again; if all four are, the
    // routine ends.
    co_await Seconds(kFallsAgain);  // all of them may just have gone up
    if (!LetterObjects()) co_return;
    LetFall(word);
  }
}

void LettersFall::LetFall(const std::string& word) {
  for (size_t i = 0; i < word.size(); ++i) {
    if (!IsGone(letterObjects[i])) continue;
    vec3 place(letterFallIntervalls[i]->GetRandomPosition(), 0);
    letterObjects[i] = MakeLetter(word[i], place, true);
    if (word[i] == 'o') letterObjects[i]->ReconfigureLetterO();  // it would roll away
  }
}

void LettersFall::Frame() {
  if (!light) return;
  // Follows the first slot only: when that letter is gone the light goes out, even if others still
  // lie there.
  bool lies = !letterObjects.empty() && !IsGone(letterObjects.front());
  light->SetActive(lies);
  if (lies) light->transform().SetPosition(letterObjects.front()->transform().position());
}

// An empty list counts as all gone, so before the first word and after TakeBack this is false.
bool LettersFall::LetterObjects() const { return !std::ranges::all_of(letterObjects, IsGone); }

void LettersFall::Check(Proof& proof) {
  proof.Expect(letterFallIntervalls.size() == 4, "letterFallIntervalls", "one for each letter");
  for (vec2 pair : shuffleParameters)
    proof.Expect(std::min(pair.x, pair.y) >= 0 && std::max(pair.x, pair.y) < 4, "shuffleParameters",
                 "places of letters, from 0 to 3");
}

void MonsterAttacks::OnTriggerEvent() {
  if (!fenrirFight->useMachine->bossFightSpawningLetters) ThrowLettersInSeconds(0);
}

// HasAWord answers from word_, so the routine must be kept there. After the fight is won no new
// one begins, but one that runs isn't stopped here.
void MonsterAttacks::ThrowLettersInSeconds(float seconds) {
  if (!fenrirFight->IsWon())
    word_ = Run(fenrirFight->myGarmrController->ThrowLettersInSeconds(seconds));
}

void MonsterAttacks::TriggerMonsterCreation() { SpawnMonstersBossFight::LetTheNextOneOut(); }

// The spawners are stopped before they are cleaned up, and the tubes are freed only after the last
// of them.
void MonsterAttacks::GoldenLightCleanup() {
  for (const Ref<SpawnMonstersBossFight>& spawner : FindAll<SpawnMonstersBossFight>()) {
    spawner->Stop();
    spawner->GoldenLightCleanup();
  }
  AllTeleportersGoToNotBusy();
}

void MonsterAttacks::SetWordText(const std::string& wordText) {
  fenrirFight->teleporterConfiguratorFenrirScript->SetWordText(wordText);
}

void MonsterAttacks::AllTeleportersGoToNotBusy() {
  fenrirFight->teleporterConfiguratorFenrirScript->AllTeleportersGoToNotBusy();
}
