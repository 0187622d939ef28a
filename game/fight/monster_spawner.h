// Lets monsters come for the letters of the last fight. The hound calls one after the other; each
// grows out of its word at the door, and walks into a tube like a letter. When enough of them have
// got in, the next event has its turn.
#pragma once
#include <list>

#include "engine/graphics/sprite_renderer.h"
#include "game/fight/recurring_events.h"

class Teleporter;

class SpawnMonstersBossFight : public RecurringEvent {
 public:
  std::vector<Ref<SpriteRenderer>> monsterLetters;  // over the hound: whom it has called
  Ref<Transform> spawnPositionRight;
  float timeBetweenSpawns = 20;  // seconds
  int numberOfMonstersRequiredForAttack = 3;

  static void LetTheNextOneOut();  // the hound has called it
  static bool AnyOnItsWay();

  void OnTriggerEvent() override;
  void TriggerMonsterCreation() { triggerMonsterCreation = true; }
  void Stop();
  void GoldenLightCleanup();  // those on their way turn to light

  void Frame() override;
  void Check(Proof& proof) override;

 private:
  struct EndFightMonster {
    std::string name;        // the word that it is
    Ref<Object> figure;      // which that becomes first
    Ref<Object> gameObject;  // the monster, once it has got up
    Ref<Teleporter> destination;
    double expected = 0;  // there, by then
    bool destroyThisSoon = false;
  };

  Routine SpawnMonsters();
  std::vector<std::string> EnabledMonsters() const;
  void ChangeMonsterWordsVisibility(const std::string& word);
  void Spawn(const std::string& word);
  void OnGotUp(Object& monster);
  bool IsGone(const EndFightMonster& monster) const;
  void Lead(EndFightMonster& monster);
  void Swallow(EndFightMonster& monster);
  Routine Absorb(Ref<Object> monster, Ref<Teleporter> tube);

  std::list<EndFightMonster> monsters;
  bool triggerMonsterCreation = false;
  int numberOfAbsorbedMonsters = 0;
  bool running = false;
  Running spawning_;

  BOOST_DESCRIBE_CLASS(SpawnMonstersBossFight, (RecurringEvent),
                       (monsterLetters, spawnPositionRight, timeBetweenSpawns,
                        numberOfMonstersRequiredForAttack, TriggerMonsterCreation, Stop,
                        GoldenLightCleanup),
                       (), ())
};
