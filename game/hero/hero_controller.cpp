#include "game/hero/hero_controller.h"

#include "engine/time/time.h"
#include "game/camera/camera_follow.h"
#include "game/camera/main_camera.h"
#include "game/hero/hero_board.h"
#include "game/hero/hero_death.h"
#include "game/hero/hero_easter_eggs.h"
#include "game/hero/hero_events.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_moods.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/how_he_moves.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"

COMPONENTS(Hero, HeroController);

namespace {

constexpr float kSlim = 3.1f;          // such a part of his scale is half his width
constexpr float kRespawnLasts = 0.1f;  // seconds in which he counts as having just come back
constexpr float kWaterBrake = 3;       // leaves a third of his speed after a third of a second
constexpr float kStops = 0.1f;         // units a second: slower he slips off what sheds him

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
  heroHalfWidth = heroSize.x / kSlim;
  heroHalfHeight = heroSize.y * 0.5f;
  normalBodyColliderSize = {bodyCollider->size, bodyCollider->offset};
  Weigh();
  originalDrag = thisRigidBody->drag;

  heroAssembling = true;
  form = World::form;
  GetGroundCheckPosition();
  ConfigureHero();

  moods_->GetAmbientMusicVolumes();
  ground_->PrepareFootprints();
  respawn = respawn || heroDied;
  animator->SetInt("easter_egg_reaction_index", -1);
}

void HeroController::Start() {
  if (!heroSprites) return;
  heroDied = spikesDeath = heroHitByTrap = waterToLow = false;
  heroIsScrambling = heroIsUsingDisplay = false;
  inScrambleTutorialCinematic = false;
  fearAndHateFightStarted = m_TouchButtonDown = false;
  hateAndFearKillCount = std::min<int>(hateAndFearKillCount, 1);
  WordCraft::usingScrambler = false;
  MeetRopeLetters();
  hands_->SetActionKeyActive(true);
  SwitchFeetColliders(false, true);
  Run(ResetRespawn());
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
  ShowXramblerHelper(false);
  if (World::Instance()) DropLetter();
  else Hands::ShowHands(false);  // his letters go with all the rest
  for (ParticleSpawner& prints : ground_->footprints) prints.Dispose();
}

// ---- one frame -----------------------------------------------------------------------------

void HeroController::Frame() {
  moods_->PulseWhileIntoxicated();
  if (!MenuIsOpen()) {
    ground_->CountDownFootprints();
    board_->ShowPromptOfDevice();
    ground_->FindGround();
    heroAssembling = heroAssembling && FindsTogether();
    animator->SetBool("heroIsGrounded", heroIsgrounded || heroAssembling);
    if (heroIsScrambling || heroIsUsingDisplay) board_->UseBoard();
    else Act();
    hands_->CarryLetter();
  }
  moods_->UpdateIntoxicationEnd();
  dying_->DieOutsideTheLevel();
}

// A blow may cut his first clip short.
bool HeroController::FindsTogether() const {
  const std::string& state = animator->state();
  return state.empty() || state == "assemble";
}

void HeroController::Act() {
  inCover = !distanceTrigger || WordCraft::WhiteBubblesIntersectWithCollider(*distanceTrigger);
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  if (MyInput::ActionKeyDown() || (finger && finger->ThrowButtonDown())) {
    hands_->SetActionKeyActive(true);
    hands_->Tug();
  }
  ground_->RememberJump();

  if (Is(Way::Rope)) {
    if (!blockMovent && MyInput::LayDownKeyPressed()) Take(Way::OnFoot);
    else if (!blockMovent) Jump(vec2(0), false);
  } else {
    ground_->CheckIfGroundMoves();
    if (Is(Way::Leap)) leap_->LeapOfFaith();
    else GoAndTravel();
  }
  SettleBody();

  if (MyInput::ActionKeyUp()) hands_->SetActionKeyActive(true);
  motion_->ResetJumpHorizontalSpeedIndex();
  moods_->CheckGas();
}

// Only this writes `way`: what the last one began ends here. One that begins with a clip waits for
// its event, and is over when that clip is cut short.
void HeroController::Take(Way next, std::string_view clip) {
  bool hung = HeroIsCliffHanging();
  Way last = std::exchange(way, next);
  bool hangs = HeroIsCliffHanging();
  if (last == Way::Ladder) ladder_->Left();
  else if (last == Way::Rope) swing_->Left();
  else if (last == Way::Vault) ledge_->Vaulted();
  else if (hung && !hangs) ledge_->Left();
  if (next != Way::OnFoot) hands_->LetGo();  // with a letter in his grip he couldn't leave it
  if (next == Way::Vault || hangs) blockMovent.By(*this);
  else blockMovent.LetGo(*this);
  waits_ = clip.empty() ? Asker() : Asker(*animator, clip);
}

void HeroController::GoAndTravel() {
  if (heroIsgrounded) {
    Weigh();
    motion_->marioJump = false;
    if (ground_->physicsGrounding) swing_->ForgetRope();  // not while he only may still jump
    board_->OfferScrambler();
    board_->OfferDisplay();
  } else {
    touchedGround = false;
  }

  if (heroDied || heroAssembling || blockMovent || blowingHeroAway) {
    if (blockMovent) MoveAsTold();
  } else {
    ledge_->StartLedge();
    if (!blockMovent && !WordCraft::usingScrambler && Time::scale() != 0) {
      motion_->MoveCharacter(motion_->HorizontalInput());
      if (!ledge_->onEdge) cliffHanger = nullptr;
    }
  }
  ledge_->TravelLedge();
}

// What was edited meanwhile counts at once.
void HeroController::Weigh() {
  const float gravity = HowHeMoves::Get().gravity;
  if (originalGravityScale != gravity) thisRigidBody->gravityScale = originalGravityScale = gravity;
}

void HeroController::MoveAsTold() {
  if (Is(Way::Ladder) && !getOutOfLadder) thisRigidBody->velocity.y = 0;
  Errand told = errand();
  if (told.runs != 0) return RunErrand(told.runs);
  animator->SetFloat("walkRawInput", 0);  // or he leans against nothing
  if (!told.rests) return;
  if (heroIsgrounded) {
    if (pushLetter()) hands_->Stop();
    animator->SetFloat("walkIdleIndex", 0);
  }
  motion_->BrakeHeroSpeed(told.brakes.x, told.brakes.y);
}

// A hero who is held or dies comes to rest where he lands; a free one is moved by the physics.
void HeroController::SettleBody() {
  Body& body = *thisRigidBody;
  if (blockMovent || heroDied || heroIsScrambling) {
    if (!dying_->waterTriggerEntered && errand().runs == 0 && !ledge_->IsOnLedge())
      SwitchFeetColliders(false, true);
    if (touchedGround && !body.kinematic && heroDied) thisRigidBody->StandStill();
  } else if (!Is(Way::Rope) && !Is(Way::ClimbDown) && !heroSwallowed && !Is(Way::Leap)) {
    body.kinematic = false;
  }
  if (dying_->waterTriggerEntered) motion_->BrakeHorizontalSpeed(kWaterBrake);
}

void HeroController::Step() {
  ground_->fall = -thisRigidBody->velocity.y;
  ground_->rises = false;
  ground_->SpareLetters();
  if (Is(Way::Rope)) swing_->ApplyForceAtRope();
  if (MenuIsOpen() || heroIsScrambling || heroIsUsingDisplay) return;
  if (Is(Way::Rope) || Is(Way::Leap) || heroDied) return;
  // A slope takes from his speed in every step, however many there are to a frame.
  if (errand().runs != 0) RunErrand(errand().runs);
  if (heroAssembling || blockMovent || blowingHeroAway) return;
  if (heroIsgrounded && !jump) {
    bool slips = ground_->slips != 0 && std::abs(heroVelocity.x) < kStops;
    thisRigidBody->velocity.x = slips ? ground_->slips : heroVelocity.x;
  }
  ground_->StepOverKerb();
  ground_->SlipByCorner();
  ground_->ShedWhatHangsOver();
  feelers_->BodyRays();
}

void HeroController::Late() {
  m_TouchButtonDown = false;
  if (Is(Way::Rope)) swing_->RepositionheroAtRope();
}
