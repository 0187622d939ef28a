// What happens in the last fight. Each event does one thing when its turn comes, and may hand over
// to the next one after a while; one that is its own successor goes on for as long as the fight:
//
//   {"name": "strikes",
//    "FenrirAttacks": {"first": true, "initialDelay": 3, "successor": "strikes", "delay": 5}}
//
// All hang below the fight, which switches them on and off together. The Maw's clips call some of
// them, too: see fenrir_events.cpp.
#pragma once
#include <vector>

#include "engine/object/object.h"

class Animator;
class FenrirFight;
class Intervall;
class LetterBehaviour;

class RecurringEvent : public Component {
 public:
  Ref<RecurringEvent> successor;  // none: the chain ends here
  float delay = 0;                // seconds until then
  bool first = false;             // the chain begins here,
  float initialDelay = 0;         // so many seconds after the fight

  virtual void OnTriggerEvent() = 0;
  void TriggerNextRecurringEvent() { TriggerNextRecurringEventIn(delay); }
  void TriggerNextRecurringEventIn(float time);
  void TriggerAfterNextRecurringEventIn(float seconds);  // the third one from here
  void CancelSuccessor() { CancelCalls(&RecurringEvent::TriggerSuccessor); }
  void Reset();  // it begins anew

  void Create() override;
  void Start() override;

 protected:
  Ref<FenrirFight> fenrirFight;

 private:
  Ref<RecurringEvent> ThirdFromHere() const;
  void TriggerSuccessor() {
    if (successor) successor->OnTriggerEvent();
  }
  void TriggerAfterNextSuccessor();

  BOOST_DESCRIBE_CLASS(RecurringEvent, (Component),
                       (successor, delay, first, initialDelay, OnTriggerEvent,
                        TriggerNextRecurringEvent, TriggerNextRecurringEventIn,
                        TriggerAfterNextRecurringEventIn, CancelSuccessor, Reset),
                       (), (TriggerSuccessor, TriggerAfterNextSuccessor))
};

// ---- what strikes at him -------------------------------------------------------------------

// Where he is decides where the Maw strikes. It is told twice: when it begins, and when it is about
// to hit.
class FenrirStrike : public RecurringEvent {
 public:
  Ref<Intervall> left, middleLeft, middle, middleRight, right;  // of the ground

  virtual void AttackHero();
  void HitHeroWithHand();

 private:
  BOOST_DESCRIBE_CLASS(FenrirStrike, (RecurringEvent),
                       (left, middleLeft, middle, middleRight, right, AttackHero, HitHeroWithHand),
                       (), ())
};

class FenrirAttacks : public FenrirStrike {
 public:
  Ref<Animator> ladderAnimator;  // none: no ladder comes down
  float paralizeTime = 1.2f;     // seconds

  void OnTriggerEvent() override;
  void StartShockWave();  // the ladder comes down, and whoever stands on the ground falls over
  void PullUpLadder();

  // ---- what its stops show
  void OnBadWordWasDetected();  // bombs will follow
  void ExecuteLightAttack();    // lightning will
  void ExecuteSpawnsorDeactivationAttack();
  void DestroyLetter() { AttackHero(); }

 private:
  BOOST_DESCRIBE_CLASS(FenrirAttacks, (FenrirStrike),
                       (ladderAnimator, paralizeTime, StartShockWave, PullUpLadder,
                        OnBadWordWasDetected, ExecuteLightAttack, ExecuteSpawnsorDeactivationAttack,
                        DestroyLetter),
                       (), ())
};

// Knows the tunnel, too: there a shock runs through the half in which he is.
class FenrirSmashOrUndergroundAttack : public FenrirStrike {
 public:
  Ref<Intervall> undergroundLeft, undergroundRight;
  float delayForSuccessorIfSmash = 0, delayForSuccessorIfUndergroundAttack = 0;

  void AttackHero() override;
  void OnTriggerEvent() override { AttackHero(); }

 private:
  BOOST_DESCRIBE_CLASS(FenrirSmashOrUndergroundAttack, (FenrirStrike),
                       (undergroundLeft, undergroundRight, delayForSuccessorIfSmash,
                        delayForSuccessorIfUndergroundAttack),
                       (), ())
};

class FenrirPlatformLightningAttack : public RecurringEvent {
 public:
  void OnTriggerEvent() override;

 private:
  BOOST_DESCRIBE_CLASS(FenrirPlatformLightningAttack, (RecurringEvent), (), (), ())
};

class TriggerFenrirAnimationAndNextEvent : public RecurringEvent {
 public:
  std::string triggerName;  // of the Maw's clips

  void OnTriggerEvent() override;

 private:
  BOOST_DESCRIBE_CLASS(TriggerFenrirAnimationAndNextEvent, (RecurringEvent), (triggerName), (), ())
};

// ---- words ---------------------------------------------------------------------------------

// His board is lit for a while, once he has pulled the lever of the phase. When he finds no word in
// that time, the next event helps him.
class PlayerCreatesWord : public RecurringEvent {
 public:
  std::vector<float> timeToCraftWordInPhase;  // seconds

  void SetPhase(int phase);
  void OnTriggerEvent() override;
  void CancelGoToNextPhaseAutomatically();
  void SaidInVain();
  // In this phase:
  bool falters = false;    // he may use a nudge,
  bool foundNone = false;  // and some help

  void Check(Proof& proof) override;

 private:
  void AutomaticallyGoToNextPhaseIfPlayerNeededTooLong();
  void Falter() { falters = true; }

  float timeToCreateWord = 0;
  int phase_ = 0, said_in_vain_ = 0;

  BOOST_DESCRIBE_CLASS(PlayerCreatesWord, (RecurringEvent),
                       (timeToCraftWordInPhase, CancelGoToNextPhaseAutomatically), (), ())
};

// A good word falls from above, each letter into its region, once nothing else is on its way to the
// tubes. Until he has pushed it in nothing more comes; but what he has lost of it falls again.
class LettersFall : public RecurringEvent {
 public:
  std::vector<Ref<Intervall>> letterFallIntervalls;
  std::vector<vec2> shuffleParameters;  // pairs of letters that may change their places
  Ref<Object> light;                    // goes with the one that he has to push

  void OnTriggerEvent() override;
  void TakeBack();
  bool LetterObjects() const;  // some of them still lie there

  void Frame() override;

  void Check(Proof& proof) override;

 private:
  Routine Fall();
  bool HasStrayed(size_t letter) const;
  void LetFall(const std::string& word);  // those of its letters that aren't there

  Running fall_;
  std::vector<Ref<LetterBehaviour>> letterObjects;

  BOOST_DESCRIBE_CLASS(LettersFall, (RecurringEvent),
                       (letterFallIntervalls, shuffleParameters, light), (), ())
};

// The hound adds a bad word. It also answers for the monsters that come for his letters.
class MonsterAttacks : public RecurringEvent {
 public:
  void OnTriggerEvent() override;
  void ThrowLettersInSeconds(float seconds);
  bool HasAWord() const { return static_cast<bool>(word_); }

  void TriggerMonsterCreation();  // the next one may come out
  void GoldenLightCleanup();      // a good word drives away those that are on their way
  void AllTeleportersGoToNotBusy();
  void SetWordText(const std::string& wordText);  // that the tubes show

 private:
  Running word_;  // that it will throw, or throws

  BOOST_DESCRIBE_CLASS(MonsterAttacks, (RecurringEvent),
                       (ThrowLettersInSeconds, TriggerMonsterCreation, GoldenLightCleanup,
                        AllTeleportersGoToNotBusy, SetWordText),
                       (), ())
};
