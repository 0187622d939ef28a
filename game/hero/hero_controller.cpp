#include "game/hero/hero_controller.h"

#include "engine/time/time.h"
#include "game/camera/camera_follow.h"
#include "game/camera/main_camera.h"
#include "game/hero/hero_easter_eggs.h"
#include "game/hero/hero_events.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/hud.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"

COMPONENTS(Hero, HeroController);

namespace {

constexpr float kRespawnLasts = 0.1f;  // seconds in which he counts as having just come back
constexpr float kWaterBrake = 3;

bool MenuIsOpen() { return Menu::Exists() && (Menu::menuActive || Menu::menuWasActive); }

}  // namespace

Ref<HeroController> HeroController::Instance() {
  Ref<Hero> hero = World::myHeroController;
  return hero ? hero->object().Get<HeroController>() : nullptr;
}

// ---- creation ------------------------------------------------------------------------------

void HeroController::Create() {
  thisTransform = transform();
  Ref<Object> sprites = object().Child("hero_sprites");
  if (!sprites) return SetEnabled(false);  // a mere stand-in

  heroSprites = sprites->transform();
  animator = sprites->Get<Animator>();
  heroEvents = sprites->Get<HeroEvents>();
  thisRigidBody = object().Get<Body>();
  feetCollider = object().Get<CircleCollider>();
  bodyCollider = object().Get<BoxCollider>();
  audioSources = object().GetAll<AudioSource>();
  mainCameraScript = MainCamera::Instance();

  vec3 scale = transform().scale();
  heroSize = {scale.x, heroTop->position().y - heroBottom->position().y, scale.z};
  heroHalfWidth = heroSize.x / 3.1f;
  heroHalfHeight = heroSize.y * 0.5f;
  normalBodyColliderSize = {bodyCollider->size, bodyCollider->offset};
  originalGravityScale = thisRigidBody->gravityScale;
  originalDrag = thisRigidBody->drag;

  heroAssembling = true;
  bodyAndHead = World::bodyAndHead;
  bodyHeadAndFeet = World::headBodyAndFeet;
  heroComplete = World::completeHero;
  GetGroundCheckPosition();
  ConfigureHero();

  GetAmbientMusicVolumes();
  PrepareFootprints();
  respawn = respawn || heroDied;
  animator->SetInt("easter_egg_reaction_index", -1);
  motion_->m_LastJumpAddForce = -1;  // his first jump is free
}

void HeroController::Start() {
  if (!heroSprites) return;
  heroDied = spikesDeath = heroHitByTrap = waterToLow = false;
  heroIsScrambling = heroIsUsingDisplay = scrambleIsPossible = false;
  inScrambleTutorialCinematic = false;
  fearAndHateFightStarted = m_TouchButtonDown = false;
  hateAndFearKillCount = std::min<int>(hateAndFearKillCount, 1);
  WordCraft::usingScrambler = false;
  MeetRopeLetters();
  SetActionKeyActive(true);
  SwitchFeetColliders(false, true);
  Run(ResetRespawn());
  if (!heroComplete && Hud::visible) Hud::SetUIVisible(true, 0);
  if (!World::hero) TakePart();
}

// He stood in the scene from the beginning: nobody else has made him.
void HeroController::TakePart() {
  World::hero = object();
  World::myHeroController = this;
  World::myHeroEasterEggs = object().Get<HeroEasterEggs>();
  CameraFollow::hero = thisTransform;
}

Routine HeroController::ResetRespawn() {
  co_await Seconds(kRespawnLasts);
  respawn = false;
}

void HeroController::Destroyed() {
  if (!heroSprites) return;
  MeetRopeLetters();
  if (heroIsScrambling) ActivateScrambler(false, false);
  if (World::Instance()) DropLetter();  // else all goes
  for (ParticleSpawner& prints : motion_->footprints) prints.Dispose();
}

// ---- one frame -----------------------------------------------------------------------------

void HeroController::Frame() {
  PulseWhileIntoxicated();
  if (!MenuIsOpen()) {
    CountDownFootprints();
    ShowPromptOfDevice();
    FindGround();
    animator->SetBool("heroIsGrounded", heroIsgrounded || heroAssembling);
    if (heroIsScrambling || heroIsUsingDisplay) UseBoard();
    else Act();
    CarryLetter();
  }
  UpdateIntoxicationEnd();
  DieOutsideTheLevel();
}

void HeroController::Act() {
  inCover = !distanceTrigger || WordCraft::WhiteBubblesIntersectWithCollider(*distanceTrigger);
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  if (MyInput::ActionKeyDown() || (finger && finger->ThrowButtonDown())) SetActionKeyActive(true);
  RememberJump();

  if (Is(Way::Rope)) {
    Jump(vec2(0), false);
  } else {
    CheckIfGroundMoves();
    if (Is(Way::Leap)) LeapOfFaith();
    else GoAndTravel();
  }
  SettleBody();

  if (MyInput::ActionKeyUp()) SetActionKeyActive(true);
  RestartEarly();
  ResetJumpHorizontalSpeedIndex();
  CheckGas();
}

void HeroController::Take(Way next) {
  if (Is(Way::Ladder)) LetGoOfLadder();
  else if (Is(Way::Rope)) LetGoOffRope();
  else if (HeroIsCliffHanging() && next != Way::ClimbOver) ResetCliffHanger();
  way = next;
}

void HeroController::GoAndTravel() {
  if (heroIsgrounded) {
    motion_->marioJump = false;
    ForgetRope();
    OfferScrambler();
    OfferDisplay();
  } else {
    touchedGround = false;
  }

  if (heroDied || heroAssembling || blockMovent) {
    if (blockMovent) MoveAsTold();
  } else {
    StartLedge();
    if (!blockMovent && !WordCraft::usingScrambler && Time::scale() != 0) {
      MoveCharacter(HorizontalInput());
      if (!travel_->onEdge) cliffHanger = nullptr;
    }
  }
  TravelLedge();
}

void HeroController::MoveAsTold() {
  if (forceRunning) ForceRunning();
  else if (brakeHeroSpeed) BrakeHeroSpeed(groundbrakeSpeed, airBrakeSpeed);
  else if (lerpHero) LerpHero();
}

// A hero who is held or dies comes to rest where he lands; a free one is moved by the physics.
void HeroController::SettleBody() {
  Body& body = *thisRigidBody;
  if (blockMovent || heroDied || heroIsScrambling) {
    if (!waterTriggerEntered && !forceRunning && !IsOnLedge()) SwitchFeetColliders(false, true);
    if (touchedGround && !body.kinematic && (makeKinematic || heroDied)) RestBody();
    if (forceIdle) ForceIdle();
  } else if (!Is(Way::Rope) && !Is(Way::ClimbDown) && !heroSwallowed && !Is(Way::Leap)) {
    body.kinematic = false;
  }
  if (waterTriggerEntered) BrakeHorizontalSpeed(kWaterBrake);
}

void HeroController::RestBody() {
  thisRigidBody->kinematic = true;
  thisRigidBody->velocity = vec2(0);
  thisRigidBody->spin = 0;
}

void HeroController::Step() {
  if (Is(Way::Rope)) ApplyForceAtRope();
  if (MenuIsOpen() || heroIsScrambling || heroIsUsingDisplay) return;
  if (Is(Way::Rope) || Is(Way::Leap) || heroDied) return;
  // A slope takes from his speed in every step, however many there are to a frame.
  if (blockMovent && forceRunning) ForceRunning();
  if (heroAssembling || blockMovent) return;
  if (heroIsgrounded && !jump) thisRigidBody->velocity.x = motion_->heroVelocity.x;
  StepOverKerb();
  SlipByCorner();
  BodyRays();
}

void HeroController::Late() {
  m_TouchButtonDown = false;
  if (Is(Way::Rope)) RepositionheroAtRope();
}
