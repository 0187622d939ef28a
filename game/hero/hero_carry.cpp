// The hero lifts a letter over his head and walks about with it.
#include "engine/time/time.h"
#include "engine/ui/image.h"
#include "game/hero/hero_events.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/machines/lever.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"

namespace {

constexpr float kLiftSpeed = 5;          // of the way up, in a second
constexpr float kStandsStill = 0.4f;     // seconds
constexpr float kLongestLift = 0.5f;     // even if something cuts his clip short
constexpr float kGivesWay = 20;          // units a second: he jumps no faster
constexpr float kTouches = 0.2f;         // units below the top of his head
constexpr float kQuarterTurn = 1.5708f;  // in radians

// The letter goes up before him and then over his head, and comes down the same way.
vec2 Arc(vec2 low, vec2 high, float up) {
  float turn = up * kQuarterTurn;
  return {Lerp(low.x, high.x, 1 - std::cos(turn)), Lerp(low.y, high.y, std::sin(turn))};
}

}  // namespace

// ---- up ------------------------------------------------------------------------------------

bool HeroController::Hands::LiftIsAsked() {
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  Ref<Hud> hud = Hud::Instance;
  return MyInput::LiftKeyPressed() || (finger && finger->SwipeUpRecognized()) ||
         (hud && hud->upArrow);
}

void HeroController::Hands::LiftIfPossible() {
  wanted = Deed::None;
  if (LetterCanBeLifted()) return LiftLetter();
  Ref<LetterBehaviour> letter = hero.pullLetter->object().Get<LetterBehaviour>();
  Ref<Animator> clips = letter && letter->letterScript ? letter->letterScript->animator : nullptr;
  if (!clips || clips->state() == "staying down") return;
  clips->SetTrigger("too_heavy");
  AudioMixer::Play(hero.Source(2), AudioMixer::staticLetterLandAudio, "land");
}

bool HeroController::Hands::LetterCanBeLifted() const {
  Ref<LetterBehaviour> letter = hero.pullLetter->object().Get<LetterBehaviour>();
  if (!letter || !letter->letterScript || hero.pullLetter->object().Get<Lever>()) return false;
  return letter->letterScript->can_be_lifted();
}

void HeroController::Hands::LiftLetter() {
  Ref<LetterBehaviour> letter = hero.pullLetter->object().Get<LetterBehaviour>();
  FixedAngle(true);  // an "o" stays where he lays it, even on a slope
  if (!letter->Lift(hero.heroArm, hero.facingRight ? 1 : -1)) return;
  hero.liftedLetter = letter->originalParent;
  hero.pullLetter = World::letterBeingTouched = nullptr;
  const std::string& character = letter->letterScript->thisLetter;
  liftedLetterposition = hero.liftedLetterpositions.at(character == "i" || character == "y");
  positionAtStartLift = hero.liftedLetter->position();
  Begin(Deed::Lift);
  hero.BlockHorizontalMovementForSeconds(kStandsStill, true, true);
}

// The buttons outlive him and his scene.
void HeroController::Hands::ShowHands(bool carry) {
  if (carry) Hud::SetUpArrorActive(false);
  Hud::SetDownArrorActive(carry);
  Hud::FadeJumpButton(false);
  if (Ref<Hud> hud = Hud::Instance) {
    hud->actionButtonfadeAllowed = !carry;
    if (hud->actionButton2) hud->actionButton2->sprite = carry ? hud->throwSprite : hud->liftSprite;
  }
  if (Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick) finger->HoldingLetter(carry);
}

// ---- along ---------------------------------------------------------------------------------

void HeroController::Hands::CarryLetter() {
  if (hero.letterLifted() && !HoldsLetter()) hero.ResetLiftedLetter();
  deedTime += Time::delta();
  if (hero.Does(Deed::Lift) && deedTime > kLongestLift) Begin(Deed::Carry);
  if (hero.throwing()) LerpOutOfWall();
  if (!hero.letterLifted()) return;

  hero.liftedLetter->SetLocalScale(vec2(hero.facingRight ? 1 : -1, 1));  // so that it can be read
  bool comes_down = hero.Does(Deed::LayDown);
  float height = comes_down              ? 1 - hero.heroEvents->throwLerpIndex
                 : hero.Does(Deed::Lift) ? Clamp01(kLiftSpeed * deedTime)
                                         : 1;
  vec2 place = Arc(comes_down ? goal.place : vec2(positionAtStartLift),
                   liftedLetterposition->position(), height);
  const float step = kGivesWay * Time::delta();
  place.y -= ducks = MoveTowards(ducks, DepthInCeiling(place), step);
  place.x -= leans = MoveTowards(leans, DepthInWall(place), step);
  hero.liftedLetter->SetPosition(place);
  hero.liftedLetter->SetAngle(std::remainder(hero.heroArm->angle(), 360.0f) * height);
}

// So far a letter there would stick in what stops his head.
float HeroController::Hands::DepthInCeiling(vec2 place) const {
  vec2 half = BodyInHands()->halfscale;
  float head = hero.bodyCollider->bounds().max.y - kTouches;  // it may be up there already
  float rise = place.y + half.y - head, depth = 0;
  for (float side : {-half.x, 0.0f, half.x}) {
    RayHit ceiling = Physics::Ray({place.x + side, head}, {0, 1}, rise, World::staticJustGround);
    if (ceiling.distance > 0) depth = std::max(depth, rise - ceiling.distance);
  }
  return depth;
}

// To his left that is less than 0.
float HeroController::Hands::DepthInWall(vec2 place) const {
  const float him = hero.transform().position().x;
  float depth = 0;
  for (float way : {-1.0f, 1.0f}) {
    float reach = (place.x - him) * way + BodyInHands()->halfscale.x;
    if (reach <= 0) continue;
    RayHit wall = Physics::Ray({him, place.y}, {way, 0}, reach, World::staticJustGround);
    if (wall.distance > 0) depth += (reach - wall.distance) * way;
  }
  return depth;
}

// Somebody may have destroyed it or taken it away. When he himself goes, it is still his.
bool HeroController::Hands::HoldsLetter() const {
  return hero.liftedLetter && hero.liftedLetter->object().parent() == &hero.heroArm->object() &&
         (hero.object().dying() || !hero.liftedLetter->object().dying());
}

Ref<LetterBehaviour> HeroController::Hands::BodyInHands() const {
  return hero.liftedLetter->object()
      .Get<LetterChilds>()
      ->masterLetter->object()
      .Get<LetterBehaviour>();
}

bool HeroController::IsLetterLifted(const LetterBehaviour& letter) const {
  return liftedLetter && letter.object().parent() == &liftedLetter->object();
}
