#include "game/fight/showdown.h"

#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/resources/proof.h"
#include "game/camera/camera_follow.h"
#include "game/camera/camera_manager.h"
#include "game/cinematics/cinematic_trigger.h"
#include "game/cinematics/hero_cinematics.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/tubes.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/wait.h"
#include "game/hero/hero_controller.h"
#include "game/play/stage.h"
#include "game/play/world.h"

COMPONENTS(PlayShowdownCinematic);

namespace {

constexpr int kGlides = 25;       // per cent of the way, each frame
constexpr float kZoomBegins = 1;  // seconds
constexpr float kZooms = 3;       // seconds

// ---- how close it stays to him where the picture lies in his hands
constexpr float kClose = 14;                // half of the picture's height, on the ground
constexpr float kBelow = 9.5f;              // and in the tunnel
constexpr float kTowardsTheMiddle = 0.48f;  // of the way there: the Maw is what he looks at
constexpr float kAheadBelow = 0.3f;         // the same in the tunnel, where it sees less
constexpr vec2 kAbove{4.5f, 2.2f};          // him on the floor and in the tunnel: there lie thumbs
constexpr float kGoesWithHim = 2.5f;        // of the way, a second
constexpr float kDrawsBack = 1;             // seconds

// Half of the picture's height: the whole width of the arena is in it, on every screen.
constexpr float kArenaInView = 20;

}  // namespace

void PlayShowdownCinematic::ExecuteBeforeFight() {
  Run(myClasses::MyCoroutines::LerpToPosition(heroCinematicReactionsLerpDestination->position(),
                                              startCinematicHeroReaction->object(), kGlides));
  Execute(*startCinematicTrigger);
}

void PlayShowdownCinematic::ExecuteAfterFight() {
  fenrirFight->teleporterConfiguratorFenrirScript->EnableTeleporters(false);
  endCinematicHeroReaction->SetEnabled(true);
  Execute(*endCinematicTrigger);
}

void PlayShowdownCinematic::Execute(CinematicTrigger& trigger) {
  fenrirFight->DeactivateRecurringEvents();
  fenrirFight->teleporterConfiguratorFenrirScript->object().SetActive(false);
  if (Ref<HeroController> hero = HeroController::Instance()) {
    int direction = hero->transform().position().x < transform().position().x ? 1 : -1;
    if (hero->facingRight != (direction > 0)) hero->Flip(static_cast<float>(direction));
    trigger.runningDirection = direction;
    trigger.forceRunning = true;
    trigger.Execute(hero->object());
  }
  if (!fenrirFight->IsWon()) showdownCinematic->SetActive(true);
}

void PlayShowdownCinematic::FinishIntro() {
  Log::Game("Finish intro");
  myClasses::CameraManager::ResetCinematicCamera();
  startCinematicHeroReaction->ResetIntroCinematics();
  startCinematicHeroReaction->object().SetActive(false);
  if (Ref<HeroController> hero = HeroController::Instance()) hero->AllowMovement();
  AdjustIntimeZoomToAspectRatio();
}

bool PlayShowdownCinematic::StaysCloseToHim() const {
  return DeveloperCfg::IsMobile() && fenrirFight->IsOn() && !fenrirFight->IsEatingTheLastWord();
}

void PlayShowdownCinematic::AdjustIntimeZoomToAspectRatio() {
  Log::Game("ADJUSTING ZOOM to Aspect Ratio");
  films_ = true;
  CallIn(kZoomBegins, &PlayShowdownCinematic::ZoomToArena);
}

// While it has a word of his it strikes nobody, so he may look up from his own feet.
bool PlayShowdownCinematic::WatchesTheMeal() const {
  return fenrirFight->IsEatingAKindWord() || fenrirFight->HisWordIsOnItsWay();
}

float PlayShowdownCinematic::HeightInView() const {
  if (!StaysCloseToHim() || WatchesTheMeal()) return kArenaInView;
  Ref<HeroController> hero = HeroController::Instance();
  return hero && fenrirFight->IsUnderground(hero->transform().position()) ? kBelow : kClose;
}

void PlayShowdownCinematic::ZoomToArena() { Zoom(kZooms); }

void PlayShowdownCinematic::Zoom(float seconds) {
  height_ = HeightInView();
  if (Ref<CameraFollow> camera = CameraFollow::GetInstance())
    camera->ZoomToInTime(height_, seconds);
}

// Testers needn't walk there.
void PlayShowdownCinematic::Frame() {
  if (!DeveloperCfg::mPlayerbuild || !Input::Pressed(Key::J)) return;
  Log::Game("DEBUG Hero Positionining");
  if (World::hero)
    World::hero->transform().SetPosition(vec2(heroCinematicReactionsLerpDestination->position()));
}

void PlayShowdownCinematic::Late() {
  Ref<HeroController> hero = HeroController::Instance();
  if (fenrirFight->IsWon()) return Stage::shot.LetGo(*this);  // from then on the Maw's clips film
  if (!films_) return;
  bool close = hero && StaysCloseToHim();
  if (close && height_ > 0 && height_ != HeightInView()) Zoom(kDrawsBack);
  vec2 to = cinematicCamera->position();
  if (close && !WatchesTheMeal()) {
    vec2 he = hero->transform().position();
    bool below = fenrirFight->IsUnderground(he);
    to = {Lerp(he.x, to.x, below ? kAheadBelow : kTowardsTheMiddle),
          he.y + (below ? kAbove.y : kAbove.x)};
  }
  Stage::shot.By(*this, {.place = to, .follows = kGoesWithHim});
}

void PlayShowdownCinematic::Check(Proof& proof) {
  proof.Expect(bool(cinematicCamera), "cinematicCamera", "a place from where all can be seen");
}
