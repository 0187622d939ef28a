/*
 * Runs the last fight from its opening to its end. Create finds out how far he has come, Start
 * connects his board and takes up a fight that has already begun, and SetPhase moves it on, with
 * saves, levers, health bar and music following phase_. Words wait in a queue: Frame takes one at
 * a time while teleportBlocked is false and colours the tubes, and a second later the Maw opens.
 * GoToLetterAnimation then chooses by the word's type what it brings. FenrirEvents calls much of
 * this from clips, among them the step to the next phase.
 */
#include "game/fight/fenrir_fight.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/camera/camera_follow.h"
#include "game/camera/main_camera.h"
#include "game/fight/garmr.h"
#include "game/fight/recurring_events.h"
#include "game/fight/showdown.h"
#include "game/fight/tubes.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/hero/hero_controller.h"
#include "game/hints/hint_system.h"
#include "game/machines/display.h"
#include "game/machines/lever.h"
#include "game/machines/use_machine.h"
#include "game/machines/use_machine_configuration.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/game_flow.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/world/world_triggers.h"

COMPONENTS(FenrirFight, HealthBarController);

namespace {

// The key of the phase in the saved game. Under another name, progress already saved would not be
// found, and reading it would give -1.
constexpr const char* kReached = "mawPhase";

constexpr float kBoardBegins = 0.05f;         // seconds
constexpr float kSwallows = 1;                // seconds until it opens for a word
constexpr float kBombsAfterABadWord = 4;      // seconds
constexpr float kConsoledAfterAGoodWord = 7;  // seconds until the hound brings it a bad one
constexpr float kConsoledAfterAnyWord = 3;    // seconds

constexpr float kFlies = 8;      // seconds at most, until his word is in the tubes
constexpr float kTooQuiet = 25;  // seconds in which nothing has happened

constexpr float kMusicGoes = 10;    // volume a second
constexpr float kCrossFades = 1;    // seconds
constexpr float kEndBegins = 0.5f;  // seconds after it is won

constexpr float kQuake = 0.05f;  // how strongly the picture shakes

}  // namespace

// ---- its course ----------------------------------------------------------------------------

void FenrirFight::Create() {
  // FenrirEvents reaches the fight through this pointer, so it is set before anything else.
  previouslyCreatedInstance = this;
  Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
  bool begins_here = segment && Menu::startSegment == segment->triggerNumber;
  // Below 0 nothing is known yet, and only then is the save read. The number is capped at one past
  // the last phase: with three phases a saved 9 counts as 4, while a missing entry stays -1.
  if (reached_ < 0 && GameFlow::KeepsProgress())
    reached_ = std::min(SaveGameWrapper::getInstance().GetInt(kReached, -1), kPhases + 1);
  // ComeBack memorizes the phase he has reached, so this has to be settled before the memorized
  // phase is asked for below.
  if (!begins_here) Leave();
  else if (reached_ > 0) ComeBack(*segment);
  if (World::GetMemorizedPhase() <= 0) {
    OpenGates();
    Freeze();
  } else {
    fenrirCinematicAnimator->SetTrigger("skip_intro");
  }
}

// It is progress, so without a menu that keeps such it lasts only as long as the game runs.
void FenrirFight::Reach(int phase) {
  // Compared before reached_ is overwritten. SetPhase comes here with the same number after a
  // death, and then nothing needs to be written to the storage.
  bool keeps = reached_ != phase && GameFlow::KeepsProgress();
  reached_ = phase;
  if (!keeps) return;
  SaveGameWrapper& saves = SaveGameWrapper::getInstance();
  saves.SetInt(kReached, phase);
  saves.SaveGameStorage();
}

// He gets up beside his board, and has said the Maw's name.
void FenrirFight::ComeBack(WorldTriggers& segment) {
  World::MemorizePhase(reached_);
  // Gives a place as seen from the segment, because the start point and the letter's position
  // below are set in the segment's own coordinates.
  auto in_segment = [&](const Transform& place) {
    return segment.transform().ToLocal(place.position());
  };
  segment.newStartPoint = in_segment(*playShowdownCinematic->heroCinematicReactionsLerpDestination);
  segment.Thing(lastLetter.name())->position = in_segment(*gap);
  ongineGate->SetTrigger("closed");
  CameraFollow::resetCamera = false;
}

// Until the opening is over.
void FenrirFight::Freeze() {
  // Begin undoes these four things one by one. Whatever else is stopped here has to be started
  // again there, or it stays still for the whole fight.
  DeactivateRecurringEvents();
  teleporterConfiguratorFenrirScript->object().SetActive(false);
  myGarmrController->GarmrActive(false);
  useMachine->noInput = true;
}

void FenrirFight::Start() {
  useMachine->mWordSentDelegate.Add(this, &FenrirFight::OnWordSent);
  useMachine->object()
      .GetBelow<Display>(Include::Everything)
      ->mPressedInVain.Add(this, &FenrirFight::ShowWhereCurrentIs);
  // Comes a moment after Start, so phase_ is already set for one who returns, and SetUpBoard can
  // tell him from one who is here for the first time.
  CallIn(kBoardBegins, &FenrirFight::SetUpBoard);
  // Deals the letters on the first visit. Once the flag is set this is left to SetPhase, which
  // deals when a phase after the first is entered.
  if (!World::bossFightReached) {
    ReconfigureUseMachine();
    World::bossFightReached = true;
  }
  if (int phase = World::GetMemorizedPhase(); phase > 0) {
    // Called here because SetPhase calls Begin itself only for phase 0, and this phase is above
    // it.
    Begin();
    SetPhase(phase);
    if (IsWon()) myGarmrController->Hush();
    playShowdownCinematic->AdjustIntimeZoomToAspectRatio();
  }
}

void FenrirFight::SetUpBoard() {
  if (phase_ > 0) {  // he has come back
    LayOverWonLevers();
    ShowTheWay();
    return DeactivateSpawnsor();
  }
  useMachine->ActivateSpawnsor(true, false);
  SetFenrirSpawnsorActive(true);
}

void FenrirFight::ActivateStartCinematicInSeconds(float seconds) {
  startCinematicReactions->CallIn(seconds, &HeroCinematicReactions::Execute);
}
void FenrirFight::OnStartCinematic() { myGarmrController->GarmrActive(false); }

void FenrirFight::SetPhase(int phase) {
  // A fight that is won stays won: a late call, such as a BeginNextPhase that had to wait, can't
  // set it back.
  if (IsWon()) return;
  // From 2 to 3 this is true and new letters are dealt. If he dies in 3, SetPhase(3) comes again,
  // this is false, and he keeps his letters while the rest is set up once more.
  bool is_new = std::exchange(phase_, phase) != phase;  // or he has only died
  // 0 means that the opening has just ended. The fight begins, and from here on it is phase 1 that
  // is memorized, saved and shown.
  if (phase_ == 0) {
    Begin();
    phase_ = 1;
  }
  World::MemorizePhase(phase_);
  Reach(phase_);
  if (phase_ > 0) SetFightPhase(phase_);
  if (IsWon()) Win();
  else if (phase_ > 0) playerCreatesWord->SetPhase(phase_);
  // The first phase is left out, as its letters were dealt in Start.
  if (is_new && IsOn() && phase_ > 1) ReconfigureUseMachine();
  healthBar->SetHealth(phase_);
  ShowTheWay();
  PlayMusic();
}

// A spark waits at the lever of this phase, and at no other.
void FenrirFight::ShowTheWay() {
  // Lever i belongs to phase i + 1: in phase 2 the spark waits at levers[1]. One past the last
  // phase matches none, so every spark is told to stop waiting.
  for (size_t i = 0; i < levers.size(); ++i) {
    Ref<Object> lever = levers[i].In(*this);
    if (!lever) continue;
    for (const ThingRef& spark : lever->Get<Lever>()->listLeverAssets)
      if (Ref<Object> it = spark.In(*this))
        it->Get<Animator>()->SetBool("waits", phase_ == static_cast<int>(i) + 1);
  }
}

// Only the levers of earlier phases: in phase 3 those at 0 and 1, in phase 1 none. The list must
// hold at least phase_ - 1 of them, which Check covers by asking for one a phase.
void FenrirFight::LayOverWonLevers() {
  for (int i = 0; i < phase_ - 1; ++i)
    if (Ref<Object> lever = levers[static_cast<size_t>(i)].In(*this))
      lever->Get<Lever>()->BeginOver();
}

void FenrirFight::PlayMusic() const {
  Ref<Audio> music = Audio::OfChapter();
  if (!music || !IsOn()) return;
  int clip = music->Find(CurrentPhase().music);
  // SetPhase comes here again after a death, and a clip that is already playing must not start
  // anew. A name that isn't found leaves the music as it is, and is caught before the number
  // serves as an index.
  if (clip < 0 || Menu::MusicIsPlaying(music->audioClips[static_cast<size_t>(clip)].clip)) return;
  music->CrossFadeMusicClips(clip, kCrossFades);
}

void FenrirFight::Begin() {
  useMachine->noInput = false;
  if (Ref<HeroController> hero = HeroController::Instance())
    hero->BlockHorizontalMovement(false, false, false);
  // After the opening nothing above 0 has been memorized yet, so this counts as the first phase.
  // From the second on the gates are not opened here, the gate behind him is shut and the hound
  // may throw at once.
  if (World::GetMemorizedPhase() < 2) {
    SetFenrirTrigger("start");
    OpenGates();
  } else {
    SetFenrirTrigger("start_inactive");
    ongineGate->SetTrigger("closed");
    myGarmrController->ThrowBombs(0);
  }
  healthBar->EnableHealthBar(true);
  myGarmrController->GarmrActive(true);
  ActivateRecurringEvents();
  teleporterConfiguratorFenrirScript->object().SetActive(true);
  // The tubes' object was made active only in the line above, so its teleporters are enabled at
  // the end of the frame.
  Run(EnableTubes());
}

Routine FenrirFight::EnableTubes() {
  co_await EndOfFrame();
  teleporterConfiguratorFenrirScript->EnableTeleporters(true);
}

// The phase says which levers count. If it asks for the first and second, the third is ignored,
// and if it asks for none the answer is true. A lever that can't be found counts as not pulled.
bool FenrirFight::LeverIsPulled() const {
  const FenrirFightPhase& now = CurrentPhase();
  const bool waits[] = {now.firstLeverEnabled, now.secondLeverEnabled, now.thirdLeverEnabled};
  for (size_t i = 0; i < std::size(waits) && i < levers.size(); ++i)
    if (waits[i]) {
      Ref<Object> lever = levers[i].In(*this);
      if (!lever || !lever->Get<Lever>()->leverAssetActivated) return false;
    }
  return true;
}

void FenrirFight::Win() {
  // StartDeathWave looks at this flag, so no wave kills him in the half second before the closing
  // scene begins.
  World::bossFightWon = true;
  if (Ref<HintSystem> hints = HintSystem::Instance()) hints->SetIdOfCurrentHintArea(-1, *this);
  // At 10 a second a volume of 1 is gone in a tenth of a second.
  Menu::MusicVolumeUp(false, kMusicGoes);
  if (Ref<GameFlow> menu = GameFlow::Instance()) menu->unlockMiniGames();
  VellixAchievement::UnlockChapter3();
  Log::Game("Adjusting final Camera Zoom to aspect ratio");
  playShowdownCinematic->AdjustIntimeZoomToAspectRatio();
  playShowdownCinematic->CallIn(kEndBegins, &PlayShowdownCinematic::ExecuteAfterFight);
}

Ref<FenrirAttacks> FenrirFight::Attacks() const {
  return recurringEvents->GetBelow<FenrirAttacks>(Include::Everything);
}

void FenrirFight::Frame() {
  if (testing && DeveloperCfg::mPlayerbuild) MindTestKeys();
  // One word at a time: the next one waits until the tubes are empty.
  useMachine->StopMachine(teleporterConfiguratorFenrirScript->IsExpecting());
  TakeNextWord();
  LightHisBoardInTheEnd();
  WatchHisLife();
  WatchTheTunnel();
}

void FenrirFight::WatchTheTunnel() {
  Ref<HeroController> hero = HeroController::Instance();
  if (hero && whileHeIsBelow)
    whileHeIsBelow->SetActive(IsUnderground(hero->transform().position()));
}

// Whatever got lost on its way, he isn't left waiting for it.
void FenrirFight::LightHisBoardInTheEnd() {
  // The time counts only while the fight is on, the board is dark, no word is being eaten and the
  // levers are pulled. One frame without any of these sets it back to 0.
  bool waits = IsOn() && !useMachine->machineActive && !teleportBlocked && LeverIsPulled();
  quiet_ = waits ? quiet_ + Time::delta() : 0;
  if (quiet_ > kTooQuiet) playerCreatesWord->OnTriggerEvent();
}

// The next one gets up in the same phase, and sees all of it.
void FenrirFight::WatchHisLife() {
  bool alive = !HeroController::heroDied;
  // The exchange stands first so that heroWasAlive is kept up even when the fight isn't on. The
  // whole is true only in the frame in which he dies, so the phase is set up again once for each
  // death.
  if (std::exchange(heroWasAlive, alive) && !alive && IsOn()) {
    playShowdownCinematic->AdjustIntimeZoomToAspectRatio();
    SetPhase(World::GetMemorizedPhase());
  }
}

// ---- what it eats --------------------------------------------------------------------------

void FenrirFight::EnqueueWordType(CraftedTeleportWord word) {
  // His word has arrived, so the time allowed for its flight ends here. It has to be read before
  // the word is moved into the queue.
  if (word.his) flies_until_ = 0;
  detectedWordsQueue.push(std::move(word));
}

void FenrirFight::TakeNextWord() {
  if (detectedWordsQueue.empty() || teleportBlocked) return;
  // Holds back the rest of the queue until the flag is cleared. The word is kept in
  // currentCraftedTeleportWord, where GoToLetterAnimation finds it later.
  teleportBlocked = true;
  currentCraftedTeleportWord = std::move(detectedWordsQueue.front());
  detectedWordsQueue.pop();
  myGarmrController->HoldBombs();
  teleporterConfiguratorFenrirScript->SetWordColor(currentCraftedTeleportWord.type);
  Run(SetFenrirTriggerInSeconds(kSwallows, "teleportStarted"));
}

// The trigger is taken by value: the routine goes on after its caller has returned, and a
// reference to a temporary string would be dangling by then.
Routine FenrirFight::SetFenrirTriggerInSeconds(float seconds, std::string trigger) {
  co_await Seconds(seconds);
  SetFenrirTrigger(trigger);
}

// Follows his word through all its stages: being eaten, last in the queue, spelled in full after
// he has left the display, or in flight. If it is sent at second 100 the flight counts until 108,
// unless it arrives sooner.
bool FenrirFight::HisWordIsOnItsWay() const {
  if (IsEating() && currentCraftedTeleportWord.his) return true;
  if (!detectedWordsQueue.empty() && detectedWordsQueue.back().his) return true;
  bool said = useMachine->instantiationStrings().size() == useMachine->teleportPositions.size();
  return (said && !Hero::heroIsUsingDisplay) || Time::now() < flies_until_;
}

bool FenrirFight::IsBusy() const {
  return IsEating() || HisWordIsOnItsWay() || myGarmrController->ThrowsBombs();
}

bool FenrirFight::HoundHasAWord() const {
  return monsterAttacks->HasAWord() || teleporterConfiguratorFenrirScript->IsExpecting();
}

void FenrirFight::GoToLetterAnimation() {
  const auto& [word, type, his] = currentCraftedTeleportWord;
  if (word.empty()) return;
  // A blow that was asked for but hasn't begun is dropped, so that it doesn't follow upon the
  // swallowing.
  fenrirAnimator->ResetTrigger("agroAttack");
  playerCreatesWord->CancelGoToNextPhaseAutomatically();
  if (his && type != WordType::GOLDEN) playerCreatesWord->SaidInVain();
  monsterAttacks->SetWordText(word);
  // A bad word brings bombs after 4 seconds. The others let the hound fetch a bad word instead,
  // after 7 seconds if the word was golden and after 3 if it was neither.
  if (type == WordType::BAD) {
    SetFenrirTrigger("letter_absorbtion_monster");
    myGarmrController->ThrowBombs(kBombsAfterABadWord);
    if (Ref<FenrirAttacks> attacks = Attacks()) attacks->OnBadWordWasDetected();
    if (his) VellixAchievement::UnlockHypocrite();
  } else if (type == WordType::GOLDEN) {
    // Saves the coming phase at once, 3 while he is still in 2, so it counts even if he leaves the
    // game during the clip. phase_ itself changes only when SetPhase is called.
    Reach(phase_ + 1);
    SetFenrirTrigger("letter_absorbtion_gold");
    monsterAttacks->ThrowLettersInSeconds(kConsoledAfterAGoodWord);
  } else {
    SetFenrirTrigger("letter_absorbtion_wrong");
    monsterAttacks->ThrowLettersInSeconds(kConsoledAfterAnyWord);
  }
}

// ---- his board -----------------------------------------------------------------------------

void FenrirFight::OnWordSent(UseMachine&) {
  // From here the word is on its way: the flight time starts, and the tubes expect it. As long as
  // they do, Frame keeps the board stopped, so he can't send a second one.
  activeSpawnsorType = HERO;
  flies_until_ = Time::now() + kFlies;
  lettersFall->TakeBack();
  teleporterConfiguratorFenrirScript->Expect();
}

// His board is dark, and he presses its keys: what is left in it runs to the lever.
void FenrirFight::ShowWhereCurrentIs() {
  if (IsOn() && !LeverIsPulled()) SetFenrirTrigger("askedForCurrent");
}

void FenrirFight::ActivateHeroSpawnsor() {
  useMachine->ActivateSpawnsor(true, true);
  SetFenrirSpawnsorActive(true);
}

void FenrirFight::DeactivateSpawnsor() {
  if (Ref<Display> board = useMachine->object().GetBelow<Display>(Include::Everything))
    board->Run(board->CancelDisplayUse(false));
  useMachine->ActivateSpawnsor(false, true);
  SetFenrirSpawnsorActive(false);
}

// ---- the arena -----------------------------------------------------------------------------

void FenrirFight::CloseGatesForever() {
  CloseGates();
  gatesAnimator->SetBool("keep_closed_forever", true);
}

void FenrirFight::Quake() { MainCamera::ShakeCamera(kQuake); }

// The picture shakes in any case, but the wave kills only a hero who is on the ground at this
// moment, so a jump carries him over it. KillHero runs only if BeginDeath agrees.
void FenrirFight::StartDeathWave() {
  Quake();
  Ref<HeroController> hero = HeroController::Instance();
  if (!hero || !hero->heroIsgrounded || World::bossFightWon) return;
  if (hero->BeginDeath("a wave of the Maw"))
    hero->Run(hero->KillHero({.deathType = "spikes_death", .forceKill = true}));
}

void FenrirFight::Check(Proof& proof) {
  Arena::Check(proof);
  proof.Expect(levers.size() == kPhases, "levers", "three of them, a phase each");
  proof.Expect(bool(gap), "gap", "the place of the letter that lets him in");
  // Trigger names are plain strings, so a wrong one still compiles. A new one for the Maw's
  // animator belongs in this list, so that the proof finds out when the animator lacks it.
  for (const char* call :
       {"letter_absorbtion_gold", "letter_absorbtion_monster", "letter_absorbtion_wrong",
        "teleportStarted", "fightPhase", "fenrirPower", "hearItsName"})
    proof.ExpectParameter(fenrirAnimator, call, "fenrirAnimator");
}

// ---- how much he has won -------------------------------------------------------------------

void HealthBarController::EnableHealthBar(bool condition) { object().SetActive(condition); }
