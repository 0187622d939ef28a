// The doom in the last fight: it goes into a tube like a letter. Whoever is in the tunnel it howls
// at, or leaps away and falls in above him when he has come up.
#include "game/camera/main_camera.h"
#include "game/foundation/object_switches.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/doom_monster.h"
#include "game/sound/audio.h"

namespace {

constexpr float kGatesOpenAfter = 4;     // seconds
constexpr float kFallsFrom = 30;         // units above the place where it stood
constexpr float kComesBackAfter = 1.2f;  // seconds
constexpr float kKillsAfter = 1;         // seconds: he gets away from where it lands
constexpr float kRoarsFar = 50;          // units: he can't jump over it any more
constexpr float kHowls = 1.9f;           // seconds, and anew
constexpr float kHowlShake = 0.012f;     // how strongly the picture shakes
constexpr int kFallsShort = 2;           // the landing after which it doesn't look about

Routine OpenGates(Ref<Arena> fight) {
  co_await Seconds(kGatesOpenAfter);
  if (fight && !HeroController::heroDied) fight->OpenGates();
}

}  // namespace

void DoomMonster::OnSpawned(Arena& fight) {
  myFenrirFight = &fight;
  Run(OpenGates(myFenrirFight));
  ActivateInstantly();
  direction = -1;
  Flip(1);
  ForceWalk();
  body_->kinematic = false;
  body_->gravityScale = kNormalGravity;
}

// He has gone into the tunnel, where it can't follow.
void DoomMonster::MeetHeroInTheFight() {
  bool meant = direction > 0 ? told_->TriggerIsOnRight() : told_->TriggerIsOnLeft();
  Ref<HeroController> hero = HeroController::Instance();
  if (!meant || !myFenrirFight || !hero) return;
  Hold();
  if (!myFenrirFight->IsUnderground(hero->transform().position())) roarDistance = kRoarsFar;
  else if (jumpAwayAllowed) JumpAway();
  else Run(Howl());
}

// As long as he stays there.
Routine DoomMonster::Howl() {
  animator->SetBool("scream", true);
  for (;;) {
    Ref<HeroController> hero = HeroController::Instance();
    if (hero && !myFenrirFight->IsUnderground(hero->transform().position())) break;
    if (Ref<Audio> voice = animator->object().Get<Audio>()) voice->Sound("roar");
    MainCamera::ShakeCamera(kHowlShake);
    co_await Seconds(kHowls);
  }
  animator->SetBool("scream", false);
  stopWalking = false;
  lookAtHero = true;
  ForceWalk();
}

// It has somewhere to go, and leaps nowhere else.
void DoomMonster::GoToTeleporter(Transform& target) {
  DefineDirection(target);
  JumpAwayNotAllowed();
}

void DoomMonster::ComeBackWhenHeIsAbove(const HeroController& hero) {
  if (myFenrirFight->IsOnPlatform(hero.transform().position()))
    ResetDoomAtPosition(hero.transform());
}

void DoomMonster::ResetDoomAtPosition(const Transform& target) {
  jumpAway = false;
  transform().SetPosition({target.position().x, transform().position().y + kFallsFrom, 0});
  Run(FallInAgain(target.object().Get<Transform>()));
}

Routine DoomMonster::FallInAgain(Ref<Transform> target) {
  co_await Seconds(kComesBackAfter);
  myClasses::ColliderManager::EnableAll2DColliders(object(), true);
  if (animator->GetBool("normal")) {
    animator->SetBool("normal", false);
    animator->SetInt("doom_landing_index", kFallsShort);
  }
  animator->SetTrigger("reset");
  stopWalking = doomTouchedGround = activateInstantly = false;
  doomFallingIn = doomIsFalling = true;
  if (target) DefineDirection(*target);
  body_->gravityScale = kFallingGravity;
  CallIn(kKillsAfter, &DoomMonster::DoomMonsterActive);
}
