// The hero grips the letter beside him, leans on it, pushes and pulls it.
#include "engine/time/time.h"
#include "game/foundation/rays.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_moods.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/machines/display.h"
#include "game/machines/lever.h"
#include "game/play/how_he_moves.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kUpwardReach = 1.1f;  // of the ray that finds what is higher than his hands
constexpr float kKnee = 0.5f;         // above his soles: there he feels for one that lies
constexpr float kStepsAfter = 0.3f;   // further, for the one that he held last,
constexpr float kStepsInSign = 0.9f;  // if carved ones hold it: he may stand among them
constexpr float kLies = 0.7f;         // the sine of its angle
constexpr float kBounce = -0.5f;      // of his speed, for a word that he pushes against a wall
constexpr float kGap = 0.2f;          // between letters that touch
constexpr float kGapBesideO = 0.05f;  // which is round
constexpr float kPullFollows = 20;    // how fast a pulled letter closes up
constexpr float kBehind = 0.8f;       // from his middle: there he feels for the ground,
constexpr float kStepDown = 1.2f;     // and goes down so far without looking
constexpr float kStepsUp = 0.5f;      // of his speed: to what he takes hold of
constexpr float kGivesUp = 0.5f;      // seconds, who wants to lift what he can't have
constexpr float kRightBehind = 2;     // units to the middle of a letter, and no higher than that
constexpr float kGasPose = 0.5f;      // of the way to that pose, in a second

Ref<LetterBehaviour> BehaviourOf(const Ref<Transform>& letter) {
  return letter ? letter->object().Get<LetterBehaviour>() : nullptr;
}
Ref<Lever> LeverOf(const Ref<Transform>& thing) {
  return thing ? thing->object().Get<Lever>() : nullptr;
}

bool IsInSign(const Ref<Transform>& letter) {
  Ref<LetterBehaviour> body = BehaviourOf(letter);
  if (body && body->carrier) return true;  // its gap
  std::optional<int> word =
      body && body->letterScript ? WordCraft::WordOf(*body->letterScript) : std::nullopt;
  return word && std::ranges::any_of(WordCraft::horizontalWordsLetters[*word],
                                     [](const Ref<Letter>& one) { return one && one->carved(); });
}

// The next letter of the word could be pushed through the first one's gap.
bool Touch(const Letter& left, const Letter& right) {
  float gap = left.thisLetter == "o" || right.thisLetter == "o" ? kGapBesideO : kGap;
  float overlap = left.TriggerBounds().max.x - right.TriggerBounds().min.x;
  return std::abs(overlap) >= Letter::triggerNewSizeIncrement - gap;
}

bool AllLettersTouching(const WordCraft::Letters& row) {
  for (size_t i = 1; i < row.size(); ++i)
    if (!Touch(*row[i - 1], *row[i])) return false;
  return true;
}

}  // namespace

// ---- what is in his reach ------------------------------------------------------------------

// He stops at what is near, and takes hold of what is a step further away.
bool HeroController::Hands::CheckLetterHits(const BodyRay& ray) {
  float near = letterHitDistance(), reach = std::max(near, letterHitPushDistance);
  BodyRay upward{ray.from, ray.direction + vec2(0, 1)};
  RayHit hit = Feelers::Feel(hero.letterLayer, ray, reach);
  if (!hit) hit = Feelers::Feel(hero.letterLayer, upward, near * kUpwardReach);
  if (!hit) hit = FindFallenLetter(ray, reach);
  if (!hit) hit = FindLastHeld(ray, reach + (IsInSign(lastHeld) ? kStepsInSign : kStepsAfter));
  bool beside = hit && std::abs(hit.point.x - ray.from.x) <= near;
  bool wall_between = !beside && hit && Feelers::Feel(hero.environmentLayer, ray, hit.distance);
  GripLetter(wall_between ? RayHit() : hit);
  ShowWhetherHeCanAct();
  return beside;
}

// A narrow one lies lower than his hands, and a round one is widest there.
RayHit HeroController::Hands::FindFallenLetter(const BodyRay& ray, float hitDistance) {
  BodyRay low{{ray.from.x, hero.transform().position().y + kKnee}, ray.direction};
  RayHit hit = Feelers::Feel(hero.letterLayer, low, hitDistance);
  if (!hit) return hit;
  Ref<LetterBehaviour> letter = BehaviourOf(hit.collider->transform());
  if (letter && letter->letterScript && letter->letterScript->thisLetter == "o") return hit;
  bool lies = std::abs(std::sin(Radians(hit.collider->transform().angle()))) > kLies;
  return lies ? hit : RayHit();
}

// What he has just laid down may have been drawn into a gap, or have come down past him.
RayHit HeroController::Hands::FindLastHeld(const BodyRay& ray, float distance) {
  if (!lastHeld) return {};
  Ref<LetterBehaviour> letter = BehaviourOf(lastHeld);
  const bool stands_in_it = letter && letter->letterIsGrounded &&
                            letter->object().layer() == World::fallen_letter &&
                            letter->HeStandsThere();
  if (stands_in_it && MyInput::ActionKeyPressed())
    return {.collider = letter->object().Get<Collider>(), .point = ray.from};
  RayHit hit = Feelers::Feel(hero.letterLayer, ray, distance);
  return hit && lastHeld == &hit.collider->transform() ? hit : RayHit();
}

// He can take hold of what is before him, or open the board of a machine. A lever that is over
// takes no pull, but whoever holds it isn't told to let go.
void HeroController::Hands::ShowWhetherHeCanAct() {
  Ref<Hud> hud = Hud::Instance;
  if (!hud || !hud->actionButtonfadeAllowed) return;
  Ref<Lever> lever = LeverOf(hero.letterHit);
  bool takes = hero.letterHit && (!lever || lever->IsPullingAllowed() || hero.pullLetter);
  if (hud->actionButtonfaded == (takes || Display::here)) hud->FadetoggleActionButton();
}

void HeroController::Hands::GripLetter(const RayHit& hit) {
  if (!hit || hero.stinging) return hero.ClearLetter();
  hero.letterHit = hit.collider->transform();
  letterHitPoint = hit.point;
  Ref<LetterBehaviour> letter = BehaviourOf(hero.letterHit);
  if (!hero.pushLetter() || (letter && letter->taken)) return ClearTouchedLetter();
  if (hero.pullLetter != hero.letterHit) LetGoOfLetter();  // another one has come between
  World::letterBeingTouched = hero.pullLetter = hero.letterHit;
  if (letter) PushLetterBeside(*letter);
  FixedAngle(MyInput::GetRawHorizontalAxisValue() == 0);
  if (MyInput::ActionKeyPressed() || wanted == Deed::Lift) return;
  Begin(Deed::None);
  hero.CeroOutHorizontalMovement(false);  // or he bumps into it, and it slides away
}

void HeroController::Hands::Tug() {
  Ref<LetterBehaviour> letter = hero.letterLifted() ? nullptr : BehaviourOf(hero.letterHit);
  Ref<Animator> clips = letter ? letter->GetAnimator() : nullptr;
  if (clips && clips->state() == "lying") clips->SetTrigger("tugged");
}

void HeroController::Hands::PushLetterBeside(LetterBehaviour& letter) {
  if (letter.letterScript &&
      letter.letterScript->specialDescription == LetterPart::kinematik_rope_letter)
    hero.swing_->LoosenRopeLetterAndKillInputs();
  letter.physcisLerpIndex = 1;
  letter.letterGripped = true;
  if (heroIsScrambling || hero.deathStarted || letter.still) return;
  PassHeroVelocityToLetter(letter);
  BrakeWord(letter, hero.heroVelocity.x);
}

// The letters ahead would slide on, and their word would break where he slows down.
void HeroController::Hands::BrakeWord(const LetterBehaviour& letter, float speed) {
  if (letter.letterScript) WordCraft::BrakeWord(*letter.letterScript, speed);
}

// However he lets go of it, it stays within his reach, and its word where it is.
void HeroController::Hands::Release(LetterBehaviour& letter) {
  GiveLetterItsValues(letter);
  Ref<Body> body = letter.thisRigisbody2D;
  if (body && letter.letterIsGrounded) body->velocity.x = body->spin = 0;  // or an "o" rolls on
  BrakeWord(letter, 0);
  letter.letterGripped = false;
}

void HeroController::Hands::LetGoOfLetter() {
  if (Ref<LetterBehaviour> letter = BehaviourOf(hero.pullLetter)) {
    Release(*letter);
    lastHeld = hero.pullLetter;
  }
  // Whoever has held a lever means that, and not the letter behind him.
  if (LeverOf(hero.pullLetter) && MyInput::ActionKeyPressed()) SetActionKeyActive(false);
  hero.pullLetter = nullptr;
}

void HeroController::Hands::ClearTouchedLetter() {
  FixedAngle(false);
  LetGoOfLetter();
  World::letterBeingTouched = nullptr;
}

// He has jumped over it, or it has slipped past him into its place in a word: he wants that, not
// the air before him.
void HeroController::Hands::TurnToWhatLiesBehind() {
  if (!hero.heroIsgrounded || Display::here) return;
  vec2 feet = hero.transform().position();
  vec2 way = lastHeld ? vec2(lastHeld->position()) - feet : vec2(kRightBehind);
  if (std::abs(way.x) < kRightBehind && std::abs(way.y) < kRightBehind) return hero.Flip(way.x);
  BodyRay back{feet + vec2(0, kKnee), {hero.facingRight ? -1 : 1, 0}};
  RayHit hit = Feelers::Feel(hero.letterLayer, back, letterHitPushDistance);
  Ref<LetterBehaviour> letter = hit ? BehaviourOf(hit.collider->transform()) : nullptr;
  if (letter && letter->letterIsGrounded) hero.Flip(back.direction.x);
}

void HeroController::ClearLetter() {
  if (!letterHit) return;
  ShowXramblerHelper(false);
  letterHit = nullptr;
  hands_->ClearTouchedLetter();
}

// ---- one deed at a time --------------------------------------------------------------------

void HeroController::Hands::Begin(Deed next) {
  using enum Deed;
  bool carried = hero.letterLifted();
  Deed last = std::exchange(hero.deed, next);
  bool carries = hero.letterLifted();
  hero.animator->SetBool("pushBegin", next == Lean);
  hero.animator->SetBool("pushLetter", next == Push);
  hero.animator->SetBool("lift", carries);
  hero.animator->SetBool("throw", next == Throw || next == LayDown);
  if (next != Push) LetGoOfLetter();
  if (next == None) wanted = None;
  if (next == last) return;

  deedTime = 0;
  if (carries != carried) {
    hero.feelers_->collisionDistance =
        carries ? Feelers::liftedLetterCollisionDistance : Feelers::normalCollisionDistance;
    ShowHands(carries);
  } else if (next == None) {
    Hud::FadeJumpButton(false);
  } else if (next == Lean && !LeverOf(hero.letterHit)) {
    Hud::SetUpArrorActive(true);
    Hud::FadeJumpButton(true);
  }
}

void HeroController::Hands::Stop() { Begin(hero.letterLifted() ? Deed::Carry : Deed::None); }
void HeroController::ResetPushLetter() { hands_->Stop(); }

void HeroController::Hands::LetGo() {
  hero.ClearLetter();
  PullingBools(false);
  Stop();
}

void HeroController::LetGoOfLetter() {
  hands_->LetGo();
  hands_->SetActionKeyActive(false);
}
void HeroController::LetGoAndJump() {
  hands_->LetGo();
  ground_->jumpAsked = Time::now();
}

float HeroController::Hands::letterHitDistance() const {
  if (hero.letterLifted()) return Feelers::liftedLetterCollisionDistance;
  return hero.pushLetter() ? letterHitPushDistance : HowHeMoves::Get().letterHitNormalDistance;
}

void HeroController::Hands::HandsInput() {
  using enum Deed;
  if (hero.letterLifted()) return ThrowIfAsked();
  if (hero.Does(Recover)) return;
  bool reaches = hero.letterHit && !hero.stinging;
  // One press is enough to lift: he leans on it until he can.
  if (MyInput::GamePadLiftKeyDown() || (hero.Does(Lean) && LiftIsAsked())) wanted = Lift;
  bool holds = wanted == Lift || (actionKeyActive && MyInput::ActionKeyPressed());
  if (!hero.letterHit && MyInput::ActionKeyDown()) TurnToWhatLiesBehind();
  if (!reaches || !holds) return Begin(None);
  if (hero.Does(None)) {
    if (!hero.ground_->Stands()) return;  // in the air he would sweep it along
    Begin(Lean);
  }
  if (hero.Does(Lean) && !IsBesideLetter())
    hero.motion_->horizontalInput = hero.facingRight ? kStepsUp : -kStepsUp;
  if (hero.liftLetter() && (wanted == Lift || LiftIsAsked())) LiftIfPossible();
  else if (wanted == Lift && deedTime > kGivesUp) wanted = None;
}

void HeroController::Hands::SetActionKeyActive(bool value) { actionKeyActive = value; }

void HeroController::Hands::LerpPushGasPushIndexSwitch() {
  constexpr const char* kPose = "push_gasPush_index_switch";
  float change = (hero.moods_->inGas && !hero.gasp ? kGasPose : -kGasPose) * Time::delta();
  hero.animator->SetFloat(kPose, Clamp01(hero.animator->GetFloat(kPose) + change));
}

// ---- push ----------------------------------------------------------------------------------

// The others of its word are kept beside it by the word-crafting engine.
void HeroController::Hands::PassHeroVelocityToLetter(LetterBehaviour& letter) {
  Body& body = *letter.thisRigisbody2D;
  float speed = hero.heroVelocity.x;
  std::optional<int> row =
      letter.letterScript ? WordCraft::WordOf(*letter.letterScript) : std::nullopt;
  if (!row || !LastLetterHitsWall(*row)) body.velocity.x = speed;
  else if (AllLettersTouching(WordCraft::horizontalWordsLetters[*row]))
    body.velocity = {speed * kBounce, 0};
}

bool HeroController::Hands::LastLetterHitsWall(int rowIndex) const {
  const WordCraft::Letters& row = WordCraft::horizontalWordsLetters[rowIndex];
  if (row.empty()) return false;
  const Ref<Letter>& leading = hero.facingRight ? row.back() : row.front();
  return leading && leading->letterBehaviour &&
         leading->letterBehaviour->WallHit(hero.facingRight ? 1 : -1);
}

// ---- pull ----------------------------------------------------------------------------------

void HeroController::Hands::AllowPullLetter() {
  if (!hero.pullLetter || hero.letterLifted()) return PullingBools(false);
  float input = hero.motion_->horizontalInput;
  bool pulls = (hero.rightLetterHit && input < 0) || (hero.leftLetterHit && input > 0);
  Ref<LetterBehaviour> letter = BehaviourOf(hero.pullLetter);
  if (pulls) {
    hero.ShowXramblerHelper(false);
    if (letter) Pull(*letter);
    else if (Ref<Lever> lever = LeverOf(hero.pullLetter)) lever->PullLeverIfPossible();
  } else if (letter) {
    GiveLetterItsValues(*letter);
  }
  PullingBools(pulls);
  if (letter && !hero.heroIsgrounded) ForceLetterOverEdge(*letter);
}

void HeroController::Hands::Pull(LetterBehaviour& letter) {
  ConfigureLetter(hero.pullLetter, 1, 0, 1, 50, letter.originalValues->fixedAngle);
  if (!MyInput::HorizontalInput()) return;
  float way = hero.heroSprites->local_scale().x;
  float letter_x = hero.pullLetter->position().x, x = hero.transform().position().x;
  float distance = letter_x - letterHitPoint.x + pullDistance * way;
  if (std::abs(letter_x - x) < std::abs(distance) - pullDistance) return;
  float follows = 1 - std::exp(-kPullFollows * Time::delta());
  hero.pullLetter->SetPosition(
      vec2(Lerp(letter_x, x + distance, follows), hero.pullLetter->position().y));
}

// He doesn't see where he goes. A gap that is narrower than he is none.
bool HeroController::Hands::PullsOverEdge(float way) const {
  if (!hero.heroIsgrounded || way == 0 || (way > 0) == hero.facingRight) return false;
  if (!BehaviourOf(hero.pullLetter)) return false;
  vec2 behind = vec2(hero.transform().position()) + vec2(std::copysign(kBehind, way), kKnee);
  return !myClasses::Rays::GroundCheck(behind, hero.heroHalfWidth, kKnee + kStepDown,
                                       World::staticGroundLayer);
}

void HeroController::Hands::PullingBools(bool pulling) {
  if (pulling == pullingLetter()) return;
  hero.animator->SetBool("pulling", pulling);
  hero.animator->SetBool("pullingKeyDown", MyInput::ActionKeyPressed());
}

void HeroController::Hands::ForceLetterOverEdge(LetterBehaviour& letter) {
  letter.pushDirection = hero.heroTop->position().x < hero.pullLetter->position().x ? -1 : 1;
  letter.push = true;
}

// ---- how letters fall ----------------------------------------------------------------------

void HeroController::Hands::ConfigureLetter(Ref<Transform> letter, float mass, float linearDrag,
                                            float gravityScale, float angularDrag,
                                            bool fixedAngle) {
  Ref<Body> body = letter ? letter->object().Get<Body>() : nullptr;
  if (!body) return;
  body->mass = mass;
  body->drag = linearDrag;
  body->angularDrag = angularDrag;
  body->fixedAngle = fixedAngle;
  if (!heroIsScrambling) body->gravityScale = gravityScale;
}

void HeroController::Hands::GiveLetterItsValues(LetterBehaviour& letter) {
  const OriginalValues& own = *letter.originalValues;
  ConfigureLetter(letter.transform(), own.letterMass, own.letterLinearDrag, own.letterGravityScale,
                  own.letterAngularDrag, own.fixedAngle);
}

// An "o" rolls while he pushes it, and not when he only leans on it.
void HeroController::Hands::FixedAngle(bool condition) {
  Ref<LetterBehaviour> letter = BehaviourOf(World::letterBeingTouched);
  if (!letter || letter->letterIsPartOfGoo || !letter->letterScript) return;
  Ref<Body> body = letter->thisRigisbody2D;
  const Letter& says = *letter->letterScript;
  if (!body || says.thisLetter != "o" || says.horizontalWCIndex != -1) return;
  body->fixedAngle = letter->originalValues->fixedAngle = condition;
}
