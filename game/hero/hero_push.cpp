// The hero grips the letter beside him, leans on it, pushes and pulls it.
#include "engine/time/time.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/input/my_input.h"
#include "game/machines/display.h"
#include "game/machines/lever.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kUpwardReach = 1.1f;         // of the ray that finds what is higher than his hands
constexpr float kKnee = 0.5f, kLies = 0.7f;  // the height, and the sine of an angle
constexpr float kBounce = -0.5f;  // of his speed, for a word that he pushes against a wall
constexpr float kGap = 0.2f, kGapBesideO = 0.05f;  // between letters that touch
constexpr float kPullFollows = 20;                 // how fast a pulled letter closes up
constexpr float kDirectLift = 0.4f;                // seconds until one press lifts
constexpr float kGasPose = 0.5f;                   // of the way to that pose, in a second

Ref<LetterBehaviour> BehaviourOf(const Ref<Transform>& letter) {
  return letter ? letter->object().Get<LetterBehaviour>() : nullptr;
}
Ref<Lever> LeverOf(const Ref<Transform>& thing) {
  return thing ? thing->object().Get<Lever>() : nullptr;
}

// The next letter of the word could be pushed through the first one's gap.
bool Touch(const Letter& left, const Letter& right) {
  float gap = left.thisLetter == "o" || right.thisLetter == "o" ? kGapBesideO : kGap;
  float overlap = left.TriggerBound(0, "right") - right.TriggerBound(0, "left");
  return std::abs(overlap) >= Letter::triggerNewSizeIncrement - gap;
}

bool AllLettersTouching(const WordCraft::Letters& row) {
  for (size_t i = 1; i < row.size(); ++i)
    if (!Touch(*row[i - 1], *row[i])) return false;
  return true;
}

}  // namespace

// ---- what is in his reach ------------------------------------------------------------------

bool HeroController::CheckLetterHits(const BodyRay& ray, float hitDistance) {
  BodyRay upward{ray.from, ray.direction + vec2(0, 1)};
  RayHit hit = Feel(letterLayer, ray, hitDistance);
  if (!hit) hit = Feel(letterLayer, upward, hitDistance * kUpwardReach);
  if (!hit) hit = FindFallenLetter(ray, hitDistance);
  GripLetter(hit);
  ShowWhetherHeCanAct(bool(hit));
  return bool(hit);
}

// A narrow one lies lower than his hands, and a round one is widest there.
RayHit HeroController::FindFallenLetter(const BodyRay& ray, float hitDistance) {
  BodyRay low{{ray.from.x, transform().position().y + kKnee}, ray.direction};
  RayHit hit = Feel(letterLayer, low, hitDistance);
  if (!hit) return hit;
  Ref<LetterBehaviour> letter = BehaviourOf(hit.collider->transform());
  if (letter && letter->letterScript && letter->letterScript->thisLetter == "o") return hit;
  bool lies = std::abs(std::sin(Radians(hit.collider->transform().angle()))) > kLies;
  return lies ? hit : RayHit();
}

// He can take hold of what is before him, or open the board of a machine.
void HeroController::ShowWhetherHeCanAct(bool reaches) {
  Ref<Hud> hud = Hud::Instance;
  Ref<Lever> lever = reaches ? LeverOf(letterHit) : nullptr;
  if (!hud || !hud->actionButtonfadeAllowed || (lever && !lever->IsPullingAllowed())) return;
  bool acts = reaches || Display::here;
  if (hud->actionButtonfaded == acts && (!reaches || letterHit)) hud->FadetoggleActionButton();
}

void HeroController::GripLetter(const RayHit& hit) {
  if (!hit || stinging) {
    ClearLetter();
    if (!std::exchange(hands_->directLiftStarted, false)) liftLetter = false;
    return;
  }
  letterHit = hit.collider->transform();
  hands_->letterHitPoint = hit.point;
  Ref<LetterBehaviour> letter = BehaviourOf(letterHit);
  if (pushLetter && !liftedLetter && !(letter && letter->absoluteFixed)) {
    World::letterBeingTouched = pullLetter = letterHit;
    if (letter) PushLetterBeside(*letter);
    FixedAngle(MyInput::GetRawHorizontalAxisValue() == 0);
    hands_->letterConfigured = true;
  } else {
    FixedAngle(false);
    World::letterBeingTouched = nullptr;
  }
  if (pullLetter && !MyInput::ActionKeyPressed() && !hands_->directLiftStarted) LetGoOfLetter();
}

void HeroController::PushLetterBeside(LetterBehaviour& letter) {
  letter.physcisLerpIndex = 1;
  letter.letterGripped = true;
  if (heroIsScrambling || deathStarted || letter.forceKinematic) return;
  PassHeroVelocityToLetter(letter);
  // Or the letters ahead would slide on, and the word that works would break where he stops.
  bool works = letter.letterScript && letter.letterScript->horizontalWCIndex >= 0;
  if (works && !MyInput::HorizontalInput()) WordCraft::BrakePushedWord();
}

void HeroController::LetGoOfLetter() {
  if (Ref<LetterBehaviour> letter = BehaviourOf(pullLetter)) {
    GiveLetterItsValues(*letter);
    letter->letterGripped = false;
    pushLetter = false;
  }
  pullLetter = nullptr;
  hands_->letterConfigured = false;
  motion_->horizontalInput = 0;
}

void HeroController::ClearLetter() {
  if (!letterHit) return;
  ShowXramblerHelper(false);
  letterHit = nullptr;
  scrambleIsPossible = false;
  if (pushBegin || pullLetter) Hud::ShowWalkingButtons();  // it has slipped out of his grip
  if (!pullLetter) return;
  if (Ref<LetterBehaviour> letter = BehaviourOf(pullLetter)) {
    letter->letterGripped = false;
    FixedAngle(false);
    GiveLetterItsValues(*letter);
  }
  World::letterBeingTouched = pullLetter = nullptr;
  liftLetter = hands_->letterConfigured = false;
}

// ---- the pose ------------------------------------------------------------------------------

void HeroController::HandsInput() {
  if (letterLifted) return ThrowIfAsked();
  LiftIfAsked();
  Hands& hands = *hands_;
  bool reaches = facingRight ? hands.rightGripDistance : hands.leftGripDistance;
  bool lifts = MyInput::GamePadLiftKeyDown() || (pushBegin && LiftIsAsked());
  bool grips = reaches && !letterLifted && !hands.directLiftStarted && !throwingAnimationRunning &&
               (actionKeyActive || lifts) && !stinging;

  if (grips && lifts) {
    PushBegin();
    hands.directLiftStarted = true;
    Run(SetLiftLetterinSeconds(kDirectLift));
  } else if (grips && MyInput::ActionKeyPressed()) {
    PushBegin();
  } else if (!hands.directLiftStarted) {
    if (pushBegin || animator->GetBool("pushLetter")) Hud::ShowWalkingButtons();
    pushBegin = liftLetter = false;
    animator->SetBool("pushBegin", false);
    ResetPushLetter();
  }
}

bool HeroController::PushBegin() {
  pushBegin = !pushLetter && !liftedLetter;
  animator->SetBool("pushBegin", pushBegin);
  if (pushBegin && letterHit && !LeverOf(letterHit)) {
    Hud::SetUpArrorActive(true);
    Hud::FadeJumpButton(true);
  }
  return pushBegin;
}

void HeroController::pushLetterBools(bool condition) {
  pushLetter = condition;
  animator->SetBool("pushLetter", condition);
}

void HeroController::ResetPushLetter() {
  if (!pushLetter && !animator->GetBool("pushLetter") && letterHitDistance != letterHitPushDistance)
    return;
  pushLetterBools(false);
  BodyColliderSize(normalBodyColliderSize);
  if (!letterLifted) letterHitDistance = Hands::letterHitNormalDistance;
}

void HeroController::LerpPushGasPushIndexSwitch() {
  constexpr const char* kPose = "push_gasPush_index_switch";
  float change = (inGas && !gasp ? kGasPose : -kGasPose) * Time::delta();
  animator->SetFloat(kPose, Clamp01(animator->GetFloat(kPose) + change));
}

// ---- push ----------------------------------------------------------------------------------

// The others of its word are kept beside it by the word-crafting engine.
void HeroController::PassHeroVelocityToLetter(LetterBehaviour& letter) {
  Body& body = *letter.thisRigisbody2D;
  float speed = motion_->heroVelocity.x;
  int row = letter.letterScript ? letter.letterScript->horizontalListIndex : -1;
  if (row < 0 || !LastLetterHitsWall(row)) body.velocity.x = speed;
  else if (AllLettersTouching(WordCraft::horizontalWordsLetters[static_cast<size_t>(row)]))
    body.velocity = {speed * kBounce, 0};
}

bool HeroController::LastLetterHitsWall(int rowIndex) const {
  if (rowIndex >= std::ssize(WordCraft::horizontalWordsLetters)) return false;
  const WordCraft::Letters& row = WordCraft::horizontalWordsLetters[static_cast<size_t>(rowIndex)];
  if (row.empty()) return false;
  const Ref<Letter>& leading = facingRight ? row.back() : row.front();
  return leading && leading->letterBehaviour &&
         leading->letterBehaviour->WallHit(facingRight ? "right" : "left");
}

// ---- pull ----------------------------------------------------------------------------------

void HeroController::AllowPullLetter() {
  if (!pullLetter || letterLifted) return PullingBools(false);
  float input = motion_->horizontalInput;
  bool pulls = (rightLetterHit && input < 0) || (leftLetterHit && input > 0);
  Ref<LetterBehaviour> letter = BehaviourOf(pullLetter);
  if (pulls) {
    ShowXramblerHelper(false);
    scrambleIsPossible = false;
    if (letter) Pull(*letter);
    else if (Ref<Lever> lever = LeverOf(pullLetter)) lever->PullLeverIfPossible();
  } else if (letter) {
    GiveLetterItsValues(*letter);
  }
  PullingBools(pulls);
  if (letter && !heroIsgrounded) ForceLetterOverEdge(*letter);
}

void HeroController::Pull(LetterBehaviour& letter) {
  ConfigureLetter(pullLetter, 1, 0, 1, 50, letter.originalValues->fixedAngle);
  if (!MyInput::HorizontalInput()) return;
  float way = heroSprites->local_scale().x;
  float letter_x = pullLetter->position().x, x = transform().position().x;
  float distance = letter_x - hands_->letterHitPoint.x + Hands::pullDistance * way;
  if (std::abs(letter_x - x) < std::abs(distance) - Hands::pullDistance) return;
  float follows = 1 - std::exp(-kPullFollows * Time::delta());
  pullLetter->SetPosition(vec2(Lerp(letter_x, x + distance, follows), pullLetter->position().y));
}

void HeroController::PullingBools(bool pulling) {
  if (pulling == hands_->pullingLetter) return;
  hands_->pullingLetter = pulling;
  animator->SetBool("pulling", pulling);
}

void HeroController::ForceLetterOverEdge(LetterBehaviour& letter) {
  letter.pushDirection = heroTop->position().x < pullLetter->position().x ? -1 : 1;
  letter.push = true;
}

// ---- how letters fall ----------------------------------------------------------------------

void HeroController::ConfigureLetter(Ref<Transform> letter, float mass, float linearDrag,
                                     float gravityScale, float angularDrag, bool fixedAngle) {
  Ref<Body> body = letter ? letter->object().Get<Body>() : nullptr;
  if (!body) return;
  body->mass = mass;
  body->drag = linearDrag;
  body->angularDrag = angularDrag;
  body->fixedAngle = fixedAngle;
  if (!heroIsScrambling) body->gravityScale = gravityScale;
}

void HeroController::GiveLetterItsValues(LetterBehaviour& letter) {
  const OriginalValues& own = *letter.originalValues;
  ConfigureLetter(letter.transform(), own.letterMass, own.letterLinearDrag, own.letterGravityScale,
                  own.letterAngularDrag, own.fixedAngle);
}

// An "o" rolls while he pushes it, and not when he only leans on it.
void HeroController::FixedAngle(bool condition) {
  Ref<LetterBehaviour> letter = BehaviourOf(World::letterBeingTouched);
  if (!letter || letter->letterIsPartOfGoo || !letter->letterScript) return;
  Ref<Body> body = letter->thisRigisbody2D;
  const Letter& says = *letter->letterScript;
  if (!body || says.thisLetter != "o" || says.horizontalWCIndex != -1) return;
  body->fixedAngle = letter->originalValues->fixedAngle = condition;
}
