// The doom in the last fight: it goes into a tube like a letter. Whoever is in the tunnel it howls
// at. If that doesn't bring him up it leaps away, and falls onto the platform above him when he has
// come.
#include "engine/physics/physics.h"
#include "game/camera/main_camera.h"
#include "game/foundation/intervall.h"
#include "game/foundation/object_switches.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/doom_monster.h"
#include "game/play/world.h"
#include "game/sound/audio.h"

namespace {

constexpr float kGatesOpenAfter = 4;     // seconds
constexpr float kFallsFrom = 30;         // units above the place where it stood
constexpr float kComesBackAfter = 1.5f;  // seconds: so long one sees and hears where
constexpr float kOnItsFeet = 6;          // units from the platform's ends
constexpr float kKillsAfter = 1;         // seconds: he gets away from where it lands
constexpr float kRoarsFar = 50;          // units: he can't jump over it any more
constexpr float kHowls = 1.9f;           // seconds, and anew
constexpr int kBreaths = 3;              // for so many howls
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

Routine DoomMonster::Howl() {
  animator->SetBool("scream", true);
  int howls = 0;
  for (; HeIsBelow() && howls < kBreaths; ++howls) {
    if (Ref<Audio> voice = animator->object().Get<Audio>()) voice->Sound("roar");
    MainCamera::ShakeCamera(kHowlShake);
    co_await Seconds(kHowls);
  }
  animator->SetBool("scream", false);
  if (HeIsBelow()) {
    JumpAway();
    co_return;
  }
  stopWalking = false;
  lookAtHero = true;
  ForceWalk();
}

bool DoomMonster::HeIsBelow() const {
  Ref<HeroController> hero = HeroController::Instance();
  return !hero || myFenrirFight->IsUnderground(hero->transform().position());
}

// It has somewhere to go, and howls before it leaps anywhere else.
void DoomMonster::GoToTeleporter(Transform& target) {
  tube_ = &target;
  DefineDirection(target);
  JumpAwayNotAllowed();
}

void DoomMonster::ComeBackWhenHeIsAbove(const HeroController& hero) {
  bool has_gone = animator->state() == "leaping away" && animator->time() >= 1;
  if (has_gone && !HeIsBelow()) ResetDoomAtPosition(hero.transform());
}

void DoomMonster::ResetDoomAtPosition(const Transform& target) {
  jumpAway = false;
  const Intervall& platform = *myFenrirFight->platformIntervall;
  float x = std::clamp(target.position().x, platform.min->position().x + kOnItsFeet,
                       platform.max->position().x - kOnItsFeet);
  transform().SetPosition({x, transform().position().y + kFallsFrom, 0});
  if (RayHit ground =
          Physics::Ray(transform().position(), {0, -1}, 2 * kFallsFrom, World::staticGroundLayer))
    World::MakeForThisLife(myFenrirFight->omen, {ground.point, 0});
  Run(FallInAgain(tube_ ? tube_ : target.object().Get<Transform>()));
}

Routine DoomMonster::FallInAgain(Ref<Transform> target) {
  co_await Seconds(kComesBackAfter);
  myClasses::ColliderManager::EnableAll2DColliders(object(), true);
  if (animator->GetBool("normal")) {
    animator->SetBool("normal", false);
    animator->SetInt("doom_landing_index", kFallsShort);
  }
  animator->SetBool("walking", false);
  animator->ResetTrigger("walk");
  animator->SetTrigger("reset");
  stopWalking = doomTouchedGround = activateInstantly = false;
  doomFallingIn = doomIsFalling = walkAfterLanding = true;
  if (target) DefineDirection(*target);
  body_->gravityScale = kFallingGravity;
  CallIn(kKillsAfter, &DoomMonster::DoomMonsterActive);
}
