// The Maw, who eats all words (Fenrir), and the last fight with it. So it goes:
//
//   before it    His letter completes the Maw's name, and he steps over its threshold: opening.cpp.
//                It comes up, and he sees what it eats, and what it can't bear: fight_scenes.cpp.
//   phase 1      He pulls a lever, and its spark lights his board. There he says a word of four
//                letters, which four tubes bring to the Maw: tubes.h. It eats one after the other:
//                  GOLDEN    it chokes, and the next phase begins
//                  BAD       it licks its lips, and its hound throws bombs: garmr.h
//                  MONSTER   one that came by itself: the hound adds a bad word
//                  WRONG     any other: the same
//   phase 2, 3   The same, but the lever is elsewhere, and monsters come: monster_spawner.h.
//   after it     What is left of it is a word that lacks its dot. He throws that, and goes home:
//                last_dot.cpp, fight_scenes.cpp.
//
// What is different in a phase is a row of content/templates/fight/arena.json. What strikes at him
// are recurring_events.h; while the Maw has a word of his, and while bombs fall, nothing else does.
// The Maw's clips hold all of it together: they call FenrirEvents.
#pragma once
#include <queue>
#include <string>
#include <vector>

#include "game/cinematics/hero_cinematics.h"  // ReactToCinematic
#include "game/foundation/renewed.h"
#include "game/monsters/arena.h"  // its base
#include "game/world/thing.h"     // levers are some

class FenrirAttacks;
class FenrirPlatformLightningAttack;
class FenrirSmashOrUndergroundAttack;
class GarmrController;
class HealthBarController;
class LettersFall;
class MonsterAttacks;
class PlayerCreatesWord;
class PlayShowdownCinematic;
class TeleporterConfiguratorFenrir;
class TriggerFenrirAnimationAndNextEvent;
class UseMachine;
class UseMachineConfiguration;
class WorldTriggers;

// What is different in it: a row of the arena.
struct FenrirFightPhase {
  // When one reads on the slate what he can say. In the last case it is bare until then.
  enum Wall { Always, OnceHeFalters, OnceHeFoundNone };

  bool firstLeverEnabled = false, secondLeverEnabled = false, thirdLeverEnabled = false;
  bool hateEnabled = false, doomEnabled = false, fearEnabled = false;  // who comes for his letters
  Wall wall = Always;
  int volleys = 3;        // of bombs, after a bad word
  float apart = 14;       // units between the bombs of one
  bool dudIsLast = true;  // or it falls among the others
  std::string music;      // a clip of the chapter's Audio
  std::string turns;  // a cruel word: his board offers its letters alone, which say a kind one, too

  BOOST_DESCRIBE_NESTED_ENUM(Wall, Always, OnceHeFalters, OnceHeFoundNone)
};
BOOST_DESCRIBE_STRUCT(FenrirFightPhase, (),
                      (firstLeverEnabled, secondLeverEnabled, thirdLeverEnabled, hateEnabled,
                       doomEnabled, fearEnabled, wall, volleys, apart, dudIsLast, music, turns))

class FenrirFight : public Arena, public ReactToCinematic {
 public:
  enum class WordType { GOLDEN, BAD, MONSTER, WRONG };
  struct CraftedTeleportWord {
    std::string text;
    WordType type;
    bool his = false;  // he said it
  };
  enum activeSpawnsorTypes { HERO, GARMR };  // who sent the letters that are in the tubes

  static Ref<FenrirFight> PreviouslyCreatedInstance() { return previouslyCreatedInstance; }

  // ---- of the scene
  Ref<Animator> fenrirAnimator, ongineGate;
  Ref<Animator> fenrirCinematicAnimator;  // of the opening
  Ref<HeroCinematicReactions> startCinematicReactions;
  Ref<PlayShowdownCinematic> playShowdownCinematic;
  Ref<Object> recurringEvents;  // all events hang below it
  Ref<FenrirPlatformLightningAttack> fenrirPlatformLightningAttack;
  Ref<FenrirSmashOrUndergroundAttack> fenrirSmashOrUndergroundAttack;
  Ref<TriggerFenrirAnimationAndNextEvent> fenrirAgroAttack, fenrirDeactivateSpawnsorAttack;
  Ref<MonsterAttacks> monsterAttacks;
  Ref<PlayerCreatesWord> playerCreatesWord;
  Ref<LettersFall> lettersFall;
  Ref<TeleporterConfiguratorFenrir> teleporterConfiguratorFenrirScript;
  Ref<GarmrController> myGarmrController;
  Ref<UseMachine> useMachine;  // his board
  Ref<UseMachineConfiguration> useMachineConfigurator;
  Ref<HealthBarController> healthBar;
  std::vector<ThingRef> levers;
  ThingRef lastLetter;         // that has let him in,
  Ref<Transform> gap;          // and where it stands then
  Ref<Object> whileHeIsBelow;  // what is on only then
  FenrirFightPhase phase1, phase2, phase3;
  bool testing = false;  // developers have keys for it: fight_keys.cpp

  // ---- its course: -1 before it, 1 to 3, and one more when it is won. A death changes nothing.
  // Whoever leaves in the middle of it and comes back right here goes on in the same phase, and a
  // good word counts as soon as it is eaten; whoever walks in once more begins anew.
  static constexpr int kPhases = 3;
  int phase() const { return phase_; }
  bool IsOn() const { return phase_ > 0 && !IsWon(); }
  bool IsWon() const { return phase_ > kPhases; }
  void SetPhase(int phase);           // 0 begins it
  static void Leave() { Reach(-1); }  // for good
  const FenrirFightPhase& CurrentPhase() const {
    return phase_ <= 1 ? phase1 : phase_ == 2 ? phase2 : phase3;
  }
  bool LeverIsPulled() const;  // the one that this phase waits for
  void ActivateStartCinematicInSeconds(float seconds);
  void ActivateRecurringEvents() const { recurringEvents->SetActive(true); }
  void DeactivateRecurringEvents() const { recurringEvents->SetActive(false); }
  Ref<FenrirAttacks> Attacks() const;  // of its recurring events, if they have any
  void OnStartCinematic() override;

  // ---- words on their way into the Maw
  void EnqueueWordType(CraftedTeleportWord word);
  void GoToLetterAnimation();                    // it answers the one that it has
  void OpenTubes() { teleportBlocked = false; }  // and is ready for the next
  bool IsEating() const { return teleportBlocked; }
  bool IsBusy() const;  // so it strikes nobody
  bool IsEatingAKindWord() const {
    return IsEating() && currentCraftedTeleportWord.type == WordType::GOLDEN;
  }
  bool IsEatingTheLastWord() const { return IsEatingAKindWord() && phase_ == kPhases; }
  bool HisWordIsOnItsWay() const;  // from his board until it is swallowed
  bool HoundHasAWord() const;
  bool wallIsLit = false;       // all good words can be read
  int LettersThatGlow() const;  // on the slate, of each word that he can say
  activeSpawnsorTypes activeSpawnsorType = HERO;

  // ---- what the Maw's clips go by
  void SetFightPhase(int phaseNumber) { fenrirAnimator->SetInt("fightPhase", phaseNumber); }
  void SetFenrirPower(int power) { fenrirAnimator->SetInt("fenrirPower", power); }  // swallowed
  void SetFenrirSpawnsorActive(bool active) { fenrirAnimator->SetBool("spawnsor_active", active); }
  void SetFenrirTrigger(const std::string& trigger) { fenrirAnimator->SetTrigger(trigger); }
  void SetFenrirBoolTrue(const std::string& name) { fenrirAnimator->SetBool(name, true); }
  void SetFenrirBoolFalse(const std::string& name) { fenrirAnimator->SetBool(name, false); }
  Routine SetFenrirTriggerInSeconds(float seconds, std::string trigger);

  // ---- for clips that want more of it
  static void Quake();    // under each of its blows
  void StartDeathWave();  // who stands on the ground dies
  void CloseGatesForever();
  void ActivateRightHandForLightAttack() { fenrirAnimator->SetBool("attackLight", true); }
  void DeactivateRightHandForLightAttack() { fenrirAnimator->SetBool("attackLight", false); }

  // ---- his board
  void ReconfigureUseMachine();  // it offers the letters of three more good words
  void ActivateHeroSpawnsor();
  void DeactivateSpawnsor();
  static std::vector<std::string> GoldenWords();      // those of four letters
  static std::vector<std::string> WordsOnTheSlate();  // the first of them; others he thinks of
  std::vector<std::string> WordsForLater() const;     // he finds them in another phase
  static std::vector<std::string> BadWords();         // for its hound
  static bool Tastes(const std::string& word);        // those, and whatever turns into a monster

  void Create() override;
  void Start() override;
  void Frame() override;
  void DrawGui() override;
  void Check(Proof& proof) override;

 private:
  void MindTestKeys();
  static void Reach(int phase);
  void ComeBack(WorldTriggers& segment);
  void Freeze();
  void Begin();
  void ShowTheWay();
  void LayOverWonLevers();
  void PlayMusic() const;
  Routine EnableTubes();
  void Win();
  void TakeNextWord();
  void LightHisBoardInTheEnd();
  void WatchHisLife();
  void WatchTheTunnel();
  void OnWordSent(UseMachine& board);
  void ShowWhereCurrentIs();
  void SetUpBoard();

  static inline PerChapter<Ref<FenrirFight>> previouslyCreatedInstance;

  static inline PerStory<int> reached_ = -1;  // phase that he left it in, if he did

  int phase_ = -1;
  std::queue<CraftedTeleportWord> detectedWordsQueue;
  CraftedTeleportWord currentCraftedTeleportWord;
  bool teleportBlocked = false;
  bool heroWasAlive = true;
  double flies_until_ = 0;  // his word, at most
  float quiet_ = 0;         // seconds in which nothing has happened

  BOOST_DESCRIBE_CLASS(FenrirFight, (Arena),
                       (fenrirAnimator, ongineGate, fenrirCinematicAnimator,
                        startCinematicReactions, playShowdownCinematic, recurringEvents,
                        fenrirPlatformLightningAttack, fenrirSmashOrUndergroundAttack,
                        fenrirAgroAttack, fenrirDeactivateSpawnsorAttack, monsterAttacks,
                        playerCreatesWord, lettersFall, teleporterConfiguratorFenrirScript,
                        myGarmrController, useMachine, useMachineConfigurator, healthBar, levers,
                        lastLetter, gap, whileHeIsBelow, phase1, phase2, phase3, testing,
                        ActivateStartCinematicInSeconds, StartDeathWave, CloseGatesForever,
                        SetFenrirTrigger, SetFenrirBoolTrue, SetFenrirBoolFalse),
                       (), ())
};

// Shows how much of it he has won.
class HealthBarController : public Component {
 public:
  Ref<Animator> myAnimator;

  void EnableHealthBar(bool condition);
  void SetHealth(int damage) { myAnimator->SetInt("damage", damage); }

 private:
  BOOST_DESCRIBE_CLASS(HealthBarController, (Component), (myAnimator), (), ())
};
