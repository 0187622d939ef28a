// The doom in the last fight: it follows him up and down, and goes into a tube like a letter.
#include "game/foundation/object_switches.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/doom_monster.h"

namespace {

constexpr float kGatesOpenAfter = 4;     // seconds
constexpr float kFallsFrom = 30;         // units above the place where it stood
constexpr float kComesBackAfter = 1.2f;  // seconds
constexpr float kKillsAfter = 1;         // seconds: he gets away from where it lands
constexpr float kRoarsFar = 50;          // units: he can't jump over it any more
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
  else animator->SetBool("scream", true);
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
