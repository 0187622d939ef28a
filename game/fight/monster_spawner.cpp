/*
 * Sends monsters into the last fight until enough of them have been absorbed by the tubes. A
 * routine picks a random word that the current phase allows, shows it in letters, has the hound
 * summon it and puts its figure at the door. From there Frame takes over: it leads the monster
 * that has got up to a tube, and swallows it when it is near or late. Absorb then raises the
 * count, and once that reaches the required number Frame stops the spawning and starts the next
 * event. Both sides share the list of monsters and the count.
 */
#include "game/fight/monster_spawner.h"

#include "engine/animation/animator.h"
#include "engine/physics/body.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/garmr.h"
#include "game/fight/tubes.h"
#include "game/foundation/object_switches.h"
#include "game/foundation/random_tools.h"
#include "game/foundation/special_prefabs.h"
#include "game/machines/teleporter.h"
#include "game/monsters/monster.h"
#include "game/play/world.h"
#include "game/words/word_monster.h"
#include "game/world/simple_animation_events.h"

COMPONENTS(SpawnMonstersBossFight);

namespace {

// Pairs a word with the phase's flag that allows it. Check and Spawn dereference what the register
// finds for the word, so a new row needs a registered WordMonster too.
constexpr struct {
  const char* word;
  bool FenrirFightPhase::*enabled;
} kMonsters[] = {{"doom", &FenrirFightPhase::doomEnabled},
                 {"hate", &FenrirFightPhase::hateEnabled},
                 {"fear", &FenrirFightPhase::fearEnabled}};

constexpr float kCaught = 5;     // units: so near to its tube it is drawn in
constexpr float kPatience = 30;  // seconds: then the tube reaches it wherever it is held up
constexpr float kDrawnIn = 1;    // seconds
constexpr float kSlides = 9;     // of the way to the middle, a second

}  // namespace

// Starts the count anew, but leaves the list alone: a monster still walking from before counts
// towards the new total.
void SpawnMonstersBossFight::OnTriggerEvent() {
  fenrirFight->CloseGates();
  running = true;
  numberOfAbsorbedMonsters = 0;
  spawning_.Stop();
  spawning_ = Run(SpawnMonsters());
}

// Also who has been called but isn't there yet: he would come into the next phase, or the morning.
void SpawnMonstersBossFight::Stop() {
  running = false;
  spawning_.Stop();
  ChangeMonsterWordsVisibility("");
}

// Only sets a flag, which SpawnMonsters picks up while it waits.
void SpawnMonstersBossFight::LetTheNextOneOut() {
  for (const Ref<SpawnMonstersBossFight>& spawner : FindAll<SpawnMonstersBossFight>())
    spawner->TriggerMonsterCreation();
}

// A monster counts from the moment its figure stands at the door until Frame drops its record, so
// also while it is being drawn in.
bool SpawnMonstersBossFight::AnyOnItsWay() {
  const std::vector<Ref<SpawnMonstersBossFight>> spawners = FindAll<SpawnMonstersBossFight>();
  return std::any_of(spawners.begin(), spawners.end(),
                     [](const Ref<SpawnMonstersBossFight>& one) { return !one->monsters.empty(); });
}

// ---- who comes -----------------------------------------------------------------------------

Routine SpawnMonstersBossFight::SpawnMonsters() {
  while (running) {
    const std::vector<std::string> words = EnabledMonsters();
    // The routine ends here, but running stays true, so those on their way can still complete the
    // count.
    if (words.empty()) co_return;
    auto free = [this] { return !fenrirFight->lettersFall->LetterObjects(); };
    co_await Until(free);
    std::string word = myClasses::MyRandom::RandomElement(words);
    ChangeMonsterWordsVisibility(word);
    // Must be cleared before Summon: a flag left over from earlier would let this one out at once.
    triggerMonsterCreation = false;
    fenrirFight->myGarmrController->Summon();
    // The second condition keeps the routine from waiting for good when the hound ceases to call
    // without the flag being set.
    auto called = [this] {
      return triggerMonsterCreation || !fenrirFight->myGarmrController->calls;
    };
    co_await Until(called);
    Spawn(word);
    co_await Seconds(timeBetweenSpawns);
  }
}

std::vector<std::string> SpawnMonstersBossFight::EnabledMonsters() const {
  std::vector<std::string> words;
  for (const auto& [word, enabled] : kMonsters)
    if (fenrirFight->CurrentPhase().*enabled) words.push_back(word);
  return words;
}

// An empty word hides all letters. A word longer than monsterLetters is cut off.
void SpawnMonstersBossFight::ChangeMonsterWordsVisibility(const std::string& word) {
  float end = 0;  // an m takes more room than a t
  for (size_t i = 0; i < monsterLetters.size(); ++i) {
    SpriteRenderer& letter = *monsterLetters[i];
    letter.object().SetActive(i < word.size());
    if (i >= word.size()) continue;
    letter.sprite = Load<Sprite>("letters/" + word.substr(i, 1));
    const Bounds size = letter.sprite->bounds();
    // Puts the sprite's left edge at end, wherever its pivot is. With min.x at -0.4 and a width of
    // 1, the first letter goes to 0.4, and the next one's edge to 1.
    letter.transform().SetLocalPosition(vec2(end - size.min.x, 0));
    end += size.size().x;
  }
}

void SpawnMonstersBossFight::Spawn(const std::string& word) {
  const WordMonster& monster = *Register<WordMonster>::Find(word);
  Ref<Object> figure = World::MakeForThisLife(SpecialPrefabs::Listed(monster.figure),
                                              spawnPositionRight->position());
  if (!figure) return;
  Ref<SimpleAnimationEvents> events = figure->GetBelow<SimpleAnimationEvents>();
  events->doNotReplaceInstantiationAsset = true;
  if (monster.looks_at_hero) events->LookToTheLeft();
  events->mHasMade.Add(this, &SpawnMonstersBossFight::OnGotUp);
  monsters.push_back({.name = word, .figure = figure});
}

// The last record gets the monster, so a figure must have got up before the next one is spawned.
void SpawnMonstersBossFight::OnGotUp(Object& monster) {
  if (!monsters.empty()) monsters.back().gameObject = monster;
}

// ---- on their way --------------------------------------------------------------------------

void SpawnMonstersBossFight::Frame() {
  auto gone = [this](const EndFightMonster& monster) { return IsGone(monster); };
  // Has to come before the loop: Lead and Swallow dereference gameObject and rely on the dead
  // being out of the list.
  monsters.remove_if(gone);
  if (monsters.empty() && !fenrirFight->myGarmrController->calls) ChangeMonsterWordsVisibility("");
  for (EndFightMonster& monster : monsters) {
    if (!monster.destination) Lead(monster);
    else if (!monster.destroyThisSoon) Swallow(monster);
  }
  if (!running || numberOfAbsorbedMonsters < numberOfMonstersRequiredForAttack) return;
  // Stop clears running, so this happens once per start. It comes first because it would also end
  // a run that the next event had just begun here.
  Stop();
  TriggerNextRecurringEvent();
}

// It was absorbed, a word has ended it, or a death of the hero.
bool SpawnMonstersBossFight::IsGone(const EndFightMonster& monster) const {
  if (monster.gameObject || monster.figure) return false;
  if (monster.destination) monster.destination->GoToNotBusy();
  return true;
}

// Once it has got up and its figure is gone. Any of the tubes will do: it doesn't want him. Only a
// fear goes after him, and gets to its tube on the way there.
void SpawnMonstersBossFight::Lead(EndFightMonster& monster) {
  if (monster.figure) return;
  // Once destination is set, Frame passes this record to Swallow instead.
  monster.destination = fenrirFight->teleporterConfiguratorFenrirScript->AnyTube();
  monster.expected = Time::now() + kPatience;
  monster.destination->GoToBusy();
  Ref<EndFightMonsterInterface> it = monster.gameObject->Get<EndFightMonsterInterface>();
  it->OnSpawned(*fenrirFight);
  if (monster.name != "fear") it->GoToTeleporter(monster.destination->transform());
}

// From then on it is a word like any other: its clip sends up one letter after the other.
void SpawnMonstersBossFight::Swallow(EndFightMonster& monster) {
  Object& object = *monster.gameObject;
  float away = object.transform().position().x - monster.destination->transform().position().x;
  // Only the horizontal distance matters: 4 units away it is caught, 7 units away it walks on
  // until its time is up.
  if (std::abs(away) >= kCaught && Time::now() < monster.expected) return;
  monster.destroyThisSoon = true;
  monster.destination->GoToTeleport(true);
  monster.destination->GoToNotBusy();
  if (Ref<Animator> clips = object.GetBelow<Animator>()) clips->SetTrigger("teleport");
  object.Get<EndFightMonsterInterface>()->OnTeleporting();
  // From here on Absorb alone moves it, so its colliders, body and behaviour are switched off.
  myClasses::ColliderManager::EnableAll2DColliders(object, false);
  object.Get<Body>()->SetEnabled(false);
  object.Get<Monster>()->SetEnabled(false);
  fenrirFight->EnqueueWordType({monster.name, FenrirFight::WordType::MONSTER});
  // Absorb gets the two references, not the record, which Frame may remove while the routine still
  // runs.
  Run(Absorb(monster.gameObject, monster.destination));
}

Routine SpawnMonstersBossFight::Absorb(Ref<Object> monster, Ref<Teleporter> tube) {
  for (double there = Time::now() + kDrawnIn; monster && Time::now() < there;) {
    float away = tube->transform().position().x - monster->transform().position().x;
    // Covers a share of what is left: at 60 frames a second 9/60 = 0.15, so from 4 units away
    // first 0.6, then 0.51. The limit of 1 keeps a long frame from overshooting the middle.
    monster->transform().Translate({away * std::min(kSlides * Time::delta(), 1.0f), 0});
    co_await NextFrame();
  }
  // Comes before the check, so the tube is reset even if the monster is gone. Such a monster isn't
  // counted.
  tube->GoToTeleport(false);
  if (!monster) co_return;  // he died at the same time
  World::destroyOnDeathAdditionalGameObjects.Remove(monster);
  Destroy(monster);
  fenrirFight->SetFenrirPower(++numberOfAbsorbedMonsters);
}

// Empties the list and the count but doesn't touch the routine, so new monsters can still come.
void SpawnMonstersBossFight::GoldenLightCleanup() {
  for (const EndFightMonster& monster : monsters) {
    if (monster.destination) monster.destination->GoToNotBusy();
    for (const Ref<Object>& part : {monster.figure, monster.gameObject}) {
      World::destroyOnDeathAdditionalGameObjects.Remove(part);
      Destroy(part);
    }
  }
  monsters.clear();
  fenrirFight->SetFenrirPower(numberOfAbsorbedMonsters = 0);
}

void SpawnMonstersBossFight::Check(Proof& proof) {
  proof.Expect(bool(spawnPositionRight), "spawnPositionRight", "a door");
  for (const auto& [word, enabled] : kMonsters)
    proof.Expect(bool(SpecialPrefabs::Listed(Register<WordMonster>::Find(word)->figure)),
                 "timeBetweenSpawns",
                 std::string("the scene's SpecialPrefabs to know what \"") + word + "\" becomes");
}
