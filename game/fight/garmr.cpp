/*
 * Runs the hound's side of the last fight: volleys of bombs, bad words for the tubes, and the call
 * that lets a monster out. The controller's routines keep time and set triggers and bools on its
 * animator, while BombController schedules and places the volleys and each Bomb finds its own
 * ground. Both routines look up the current fight: bombs close its gates and open them again, and
 * a bad word waits until the tubes are free.
 */
#include "game/fight/garmr.h"

#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/random.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "game/environment/simple_movement.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/monster_spawner.h"
#include "game/fight/recurring_events.h"
#include "game/fight/tubes.h"
#include "game/machines/use_machine.h"
#include "game/play/world.h"
#include "game/sound/audio.h"

COMPONENTS(GarmrController, Bomb, BombController);

namespace {

constexpr float kTakesAim = 0.7f;        // seconds
constexpr float kBetweenVolleys = 1.5f;  // seconds
constexpr float kLooksOn = 0.5f;         // seconds after the last one
constexpr float kAreDown = 2.5f;         // seconds later: the last one has burst
constexpr float kOpensItsJaw = 1.2f;     // seconds

constexpr float kLeftOfHim = -3;  // units: whoever stands still is safe
constexpr vec2 kFalls{-19, -17};  // units a second
constexpr float kLooksDown = 80;  // units

}  // namespace

// A new call replaces the old one: its routine and its pending volleys go first, so two series
// never overlap.
void GarmrController::ThrowBombs(float seconds) {
  HoldBombs();
  bombs_ = Run(ThrowBombsIn(seconds));
}

// Stopping the routine isn't enough, since the volleys are calls pending on the BombController.
// Bombs that already fall go on falling.
void GarmrController::HoldBombs() {
  bombs_.Stop();
  myBombController->Hold();
  SetGarmrBoolFalse("throwing_bombs");
}

void GarmrController::Hush() {
  HoldBombs();
  SetGarmrTrigger("hushed");
}

Routine GarmrController::SetGarmrTriggerInSeconds(float seconds, std::string trigger) {
  co_await Seconds(seconds);
  SetGarmrTrigger(trigger);
}

Routine GarmrController::ThrowBombsIn(float seconds) {
  co_await Seconds(seconds);
  SetGarmrTrigger("throw_bombs");
  SetGarmrBoolFalse("badWord");
  SetGarmrBoolTrue("throwing_bombs");
  Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
  fight->CloseGates();
  int volleys = fight->CurrentPhase().volleys;
  myBombController->InstantiateBombMatrixInSeconds(kTakesAim, volleys, kBetweenVolleys);
  // With three volleys they drop at 0.7, 2.2 and 3.7 seconds. This wait ends at 4.2, and the gates
  // open at 6.7.
  co_await Seconds(kTakesAim + static_cast<float>(volleys - 1) * kBetweenVolleys + kLooksOn);
  SetGarmrBoolFalse("throwing_bombs");
  co_await Seconds(kAreDown);
  fight->OpenGates();
}

// Never the same word twice in a row, if it knows another.
Routine GarmrController::ThrowLettersInSeconds(float seconds) {
  co_await Seconds(seconds);
  Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
  const std::vector<std::string> words = FenrirFight::BadWords();
  if (!fight || words.empty()) co_return;
  TeleporterConfiguratorFenrir& tubes = *fight->teleporterConfiguratorFenrirScript;
  // Nothing may be expected in the tubes and no letters may be falling. Expect() follows without a
  // pause, so the tubes are claimed before anything else can run.
  auto free = [&] { return !tubes.IsExpecting() && !fight->lettersFall->LetterObjects(); };
  co_await Until(free);
  fight->activeSpawnsorType = FenrirFight::GARMR;
  tubes.Expect();
  SetGarmrTrigger("throw_letters");
  SetGarmrBoolTrue("badWord");
  co_await Seconds(kOpensItsJaw);
  size_t i = static_cast<size_t>(Random::Int(0, static_cast<int>(words.size())));
  // The next word steps in for a repeated one, and the last wraps round to the first. With a
  // single word, (0 + 1) % 1 is 0, so it is repeated.
  if (words[i] == lastWordCreated) i = (i + 1) % words.size();
  lastWordCreated = words[i];
  // The letters are handed over last first: "dark" goes in as "krad".
  garmrUseMachine->Run(garmrUseMachine->StartLettersMovementToTeleporters(
      std::string(words[i].rbegin(), words[i].rend())));
}

void GarmrController::Summon() {
  calls.By({*garmrAnimator, "calling"});
  SetGarmrTrigger("enter");
  SetGarmrBoolFalse("badWord");
  SetGarmrBoolTrue("summonMonster");
}

void GarmrController::TriggerMonsterCreation() {
  SetGarmrBoolFalse("summonMonster");
  SpawnMonstersBossFight::LetTheNextOneOut();
}

// ---- bombs ---------------------------------------------------------------------------------

void Bomb::Start() {
  // Without ground within reach, the mark stays where the bomb began.
  target_ = transform().position();
  if (RayHit ground = Physics::Ray(target_, {0, -1}, kLooksDown, World::staticJustGround))
    target_ = ground.point;
}

void Bomb::TriggerEnter(Collider& other) {
  if (other.object().layer() != World::ground) return;
  if (Ref<SimpleMovement> fall = object().Get<SimpleMovement>()) Destroy(fall);
  object().Get<Animator>()->SetTrigger("burst");
}

void BombController::InstantiateBombMatrixInSeconds(float seconds, int matrixCount,
                                                    float intervalDelay) {
  for (int i = 0; i < matrixCount; ++i)
    InstantiateBombsInSeconds(seconds + static_cast<float>(i) * intervalDelay);
}

void BombController::PlayBombAudio() {
  if (Ref<Audio> audio = object().Get<Audio>()) audio->Sound("fall");
}

// Runs once for each volley, so each aims at where he is by then. If he is at 100 and bombs are 14
// apart, they fall at 97, 111 and 125, and the dud at 139, or else at 104 or 118.
void BombController::InstantiateBombs() {
  if (!World::myHeroController || !World::hero) return;
  PlayBombAudio();
  const FenrirFightPhase& phase = FenrirFight::PreviouslyCreatedInstance()->CurrentPhase();
  float nearest = World::hero->transform().position().x + kLeftOfHim;
  for (float place : {0, 1, 2}) Drop(bombPrefab, nearest + place * phase.apart);
  float dud = phase.dudIsLast ? 3 : Random::Int(0, 2) ? 1.5f : 0.5f;
  Drop(dudPrefab, nearest + dud * phase.apart);
}

void BombController::Drop(const Loaded<Template>& prefab, float x) {
  Ref<Object> bomb =
      World::MakeForThisLife(prefab, {x, transform().position().y + Random::Real(-1, 1), 0});
  if (Ref<SimpleMovement> fall = bomb ? bomb->GetBelow<SimpleMovement>() : nullptr)
    fall->SetRandomVerticalSpeed(kFalls.x, kFalls.y);
}

void BombController::Check(Proof& proof) {
  proof.Expect(bool(bombPrefab), "bombPrefab", "what falls from here");
  proof.Expect(bool(dudPrefab), "dudPrefab", "the last of a volley, which never bursts");
}
