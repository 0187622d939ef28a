// A machine that makes letters to order. The hero chooses them at its board (display.h):
//
//   {"template": "machines/dispenser", "position": [14, 0],
//    "UseMachine": {"allowedWords": "split-tile", "letterSelectionCount": 4}}
//
// offers s, p, l, i, t and e, four of them at a time, and as often as he likes.
//
// A dispenser pushes them out one by one, the last one first, so that they can be read when all are
// there. As many as can be ordered at once are a new word, for which it sweeps away what lies
// there; fewer are put before that. A spawner ("machines/spawner") throws the whole word into the
// air, and it comes down in one row. The two of the boss fight send theirs to the teleporters.
//
// What is ordered is a queue, and entry 0 the letter that was chosen last. Each entry becomes one
// letter.
#pragma once
#include <string>
#include <vector>

#include "engine/object/event.h"
#include "engine/object/list.h"
#include "engine/object/object.h"
#include "game/words/letter_source.h"
#include "game/words/thrown_word.h"  // it throws one

class Animator;
class Audio;
class Collider;
class Display;
class LetterBehaviour;
class UseMachineQueuePlatesManager;

class UseMachine : public Component, public LetterSource {
 public:
  enum MachineType {
    useMachine,         // a dispenser: letter after letter, on its belt
    Spawnsor,           // a spawner
    BossfightSpawnsor,  // his in the fight: it sends his word as soon as that is long enough
    GarmrSpawnsor,      // the hound's, which has no board: it sends what the fight tells it
    MiniGame02,         // the word hunt's: a spawner whose board stays open
  };

  // ---- set by the template, the segment or a UseMachineConfiguration
  MachineType machineType = useMachine;
  std::string allowedWords;                    // it offers the letters of these: "sun-sea"
  int letterSelectionCount = 4;                // so many can be ordered at once
  bool activeAtStart = true;                   // a dispenser always is
  Ref<Transform> letterInstantiationPosition;  // its mouth
  Ref<Collider> pseudoWall;                    // keeps letters from being pushed into its mouth
  Ref<Transform> signLettersParent;            // they stand on its roof
  Loaded<Template> signLetter;
  Ref<Animator> timer;             // a dial that runs while its time does, if it has one
  Ref<Animator> tutorialAnimator;  // a finger that shows where to touch it, if it has one

  void StartConfiguration();  // from now on it deals these letters; what was ordered is forgotten
  void ReconfigureLetters();  // the same without switching it on or off
  std::string letters_to_come() const override;
  // What can be ordered, each letter once.
  const std::string& allowedLetterStrings() const { return allowed_; }

  // ---- on and off. Nobody can open the board of one that is off.
  bool machineActive = false;
  bool IsActivated() const;  // as its lamp shows it
  void ActivateSpawnsor(bool condition, bool setTimer);
  void ResetTimer();
  void FirstBossFightActivation();
  void StopMachine(bool condition) { stopMachine = condition; }  // it holds still meanwhile
  void StartReconfiguration();  // its sign folds up, and unfolds with its new letters
  bool noInput = false;         // the board can't be opened

  // ---- the queue: its board and its drawers show it
  const std::string& instantiationStrings() const { return queue_; }
  void AddToInstantiation(int index, char letter);
  void RemoveFromInstantiation(int queueIndex);
  void ClearInstantiation();
  bool IsBusy() const;  // something that was ordered is still on its way
  void ResetInstantiationTimer() { instantiationTimer = 0; }

  List<Ref<LetterBehaviour>> instantiatedLetterBehaviourScripts;  // the letters that still exist

  // ---- whole words: use_machine_words.cpp
  Event<const std::string&> mSpawnWordDelegate;  // before their letters are made
  float mSpawnDelayTime = 1;
  bool mMiniGameStartSpawn = false;  // the word hunter's player has chosen
  // For clips: it makes all letters of the first word, in any order, and others of "these-words".
  void RandomizeAllowedLetters(const std::string& words);
  void StopWholeWordSpawn();  // nothing is lost: it begins anew when the board is closed

  // ---- the boss fight. Each place has the way of its letter as CurvePositions; the first letter
  // goes to the first one.
  std::vector<Ref<Transform>> teleportPositions;
  Ref<Animator> teleporterSpawnsor;      // hears of each letter that leaves
  Event<UseMachine&> mWordSentDelegate;  // the hero's word is on its way
  Routine StartLettersMovementToTeleporters(std::string letters);
  bool bossFightSpawningLetters = false;  // until the fight clears it

  void SetHighlightColors(bool state);        // it wakes, while he stands before its board
  void ActivateDisplayLight(bool condition);  // ... which he can open
  void Refuse();                              // ... or can't: its keys jam
  bool tutorialIsOver = false;                // somebody has found out how to open it

  void Create() override;
  void Start() override;
  void Step() override;
  void Frame() override;
  void Destroyed() override;
  void TriggerEnter(Collider& other) override;
  void TriggerStay(Collider& other) override;
  void TriggerExit(Collider& other) override;
  void Check(Proof& proof) override;

 private:
  void ShowSign();
  void ShowQueue() const;
  void SetFlag(const char* name, bool on) const;
  void SetTimer(const char* state) const;
  void PointFinger(bool points);
  void Sound(const char* name) const;

  // ---- the dispenser
  bool LetterIsDue();
  void InstantiateLetter();
  void MoveLetterOut();
  void MakeRoom();
  void HoldStill();
  void Release(LetterBehaviour& letter);

  // ---- whole words
  void SpawnWord();
  Routine StartSpawnWholeWord();
  void ThrowWord();
  void SendWord();

  Ref<Animator> animator_;
  Ref<Audio> audio_;
  Ref<Display> display_;
  Ref<UseMachineQueuePlatesManager> plates_;

  std::string allowed_;  // the letters that it offers
  std::string queue_;
  bool configured_ = false;
  bool stopMachine = false;
  bool finger_points_ = false;

  Ref<LetterBehaviour> lastLetterBehaviour;
  bool machineIsMovingLetter = false;
  float instantiationTimer = 0;
  float stuck_for_ = 0;  // seconds, the letter on the belt

  ThrownWord thrown_;
  Running spawnWholeWordRoutine;

  BOOST_DESCRIBE_NESTED_ENUM(MachineType, useMachine, Spawnsor, BossfightSpawnsor, GarmrSpawnsor,
                             MiniGame02)
  BOOST_DESCRIBE_CLASS(UseMachine, (Component),
                       (machineType, allowedWords, letterSelectionCount, activeAtStart,
                        letterInstantiationPosition, pseudoWall, signLettersParent, signLetter,
                        timer, tutorialAnimator, teleportPositions, teleporterSpawnsor,
                        FirstBossFightActivation, ResetTimer, RandomizeAllowedLetters),
                       (), ())
};
