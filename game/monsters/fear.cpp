/*
 * Steers a monster by setting its body's velocity anew each frame. The tail's state gives a first
 * choice between coming closer, standing still and backing off, then distance, golden light and
 * barriers may overrule it, and the choice becomes a speed. In a fight, a hero who is underground
 * or a teleporter to reach takes over from that. Once it is swallowed, the frame does nothing
 * more, so whatever ends its movement has to stop the body itself. Two small triggers at the end
 * poison the hero and turn the monster back.
 */
#include "game/monsters/fear.h"

#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/camera/main_camera.h"
#include "game/foundation/object_switches.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/fear_tail.h"
#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/words/word_craft.h"
#include "game/words/word_monster.h"

static const Register<WordMonster> word{{"fear",
                                         {.figure = "monsters/fear_build_up",
                                          .letter = 1,
                                          .aside = 1,
                                          .above = -1,
                                          .looks_at_hero = true}}};

namespace {

constexpr float kGrows = 0.5f;         // of its speed, while it comes out of its word
constexpr vec2 kFightSpeeds{4.5f, 5};  // units a second, towards him and away
constexpr float kToTeleporter = 6;     // units a second, to its tube
constexpr float kGivesUp = 2.5f;       // seconds until it goes back to where it came from
constexpr float kBehindSource = 2;     // units to the right of that

}  // namespace

void Fear::Create() {
  body_ = object().Get<Body>();
  animator_ = object().GetBelow<Animator>();
}

// Where a hate waits too, their fight begins with whoever wakes first, and its music with it.
void Fear::Start() {
  if (Holds(Rule::hate_and_fear)) Hero::fearAndHateFightStarted = true;
}

void Fear::BeginBuiltUp() {
  fearTail->hasBuildup = true;
  fearTail->GoTo(FearTail::BUILDUP);
}

// ---- one frame -----------------------------------------------------------------------------

void Fear::Frame() {
  if (!World::hero || swallowed_) return;
  // The body would drift on with its last velocity if this returned without clearing it.
  if (WordScrambler::mScramblerActive) return void(body_->velocity = vec2(0));
  vec2 hero(World::hero->transform().position());
  // WaitsForHim has set the velocity itself when it returns true, so nothing below may overwrite
  // it.
  if (fight_ && !teleporter_ && WaitsForHim(hero)) return;
  if (!teleporter_ && !inkularityStarted) Flip(hero.x < transform().position().x ? -1 : 1);
  body_->velocity = Velocity(ChooseMove(hero), hero);
}

// Later rules overrule earlier ones: tail, then distance, then gold, then repelling or a barrier.
// A teleporter comes before them all, so neither the tail nor the hero's nearness can keep it from
// its tube.
Fear::MoveState Fear::ChooseMove(vec2 hero) {
  if (teleporter_) return MOVE_TOWARDS_HERO;
  float away = std::abs(hero.x - transform().position().x);
  FearTail::StingState tail = fearTail->stingState();
  MoveState move = tail == FearTail::IDLE || tail == FearTail::BUILDUP ? MOVE_TOWARDS_HERO
                   : tail == FearTail::GOLDENLIGHT_HIT                 ? MOVE_AWAY_FROM_HERO
                                                                       : DONT_MOVE;
  // The move is DONT_MOVE here, and returning now keeps nearness, gold and barriers from pushing
  // it off its victim.
  if (tail == FearTail::KILLING_COMPLETE) return move;
  if (away < stopDistanceToHero) move = DONT_MOVE;
  // Tested second so that the shorter distance wins. If the limits were 4 and 2, a hero 3 units to
  // the side would stop it, and one 1 unit away would drive it back.
  if (away < backAwayDistanceToHero) move = MOVE_AWAY_FROM_HERO;
  if (TouchesGold()) {
    hasTouchedGoldenSonar = true;
    GoToRepell();
  }
  return isRepelling || enteredBarrier ? MOVE_AWAY_FROM_HERO : move;
}

vec2 Fear::Velocity(MoveState move, vec2 hero) {
  vec2 place(transform().position());
  if (move == DONT_MOVE) return vec2(0);
  if (move == MOVE_AWAY_FROM_HERO) {
    float speed = TouchesGold() ? moveOutOfGoldenSonarSpeed : moveAwayFromHeroSpeed;
    return {hero.x < place.x ? speed : -speed, 0};
  }
  // Having been in the light, it stands still until the way to the hero is dark. Without this
  // memory it would step out, turn and walk straight in again.
  if (hasTouchedGoldenSonar && GoldLiesBetween(hero)) return vec2(0);
  hasTouchedGoldenSonar = false;
  if (teleporter_) hero.x = teleporter_->position().x;
  vec2 way = hero - place;
  float distance = glm::length(way);
  // Guards the division below against a length of zero.
  if (distance < 0.01f) return vec2(0);
  vec2 velocity = way / distance * moveTowardsHeroSpeed;
  if (fearTail->stingState() == FearTail::BUILDUP) velocity *= kGrows;
  // Height is dropped only after scaling, so it still costs speed: with the hero 3 units aside and
  // 4 up, a speed of 4.5 leaves 2.7 sideways.
  if (fight_) velocity.y = 0;
  return velocity;
}

bool Fear::TouchesGold() const {
  // Only the four corners count, not light that falls between them. Check asks for the collider
  // that is used here without a test.
  Bounds body = object().Get<Collider>()->bounds();
  for (vec2 corner :
       {body.min, body.max, vec2(body.max.x, body.min.y), vec2(body.min.x, body.max.y)})
    if (WordCraft::GoldenLightIntersectsWithPoint(corner)) return true;
  return false;
}

bool Fear::GoldLiesBetween(vec2 hero) const {
  vec2 place(transform().position());
  constexpr int kLooks = 12;
  // Takes 13 points, both ends included: over 6 units that is one every half unit.
  for (int i = 0; i <= kLooks; ++i)
    if (WordCraft::GoldenLightIntersectsWithPoint(
            Lerp(place, hero, static_cast<float>(i) / kLooks)))
      return true;
  return false;
}

void Fear::Flip(float direction) { figure->SetLocalScale(vec3(direction, 1, 1)); }

// ---- what it shows -------------------------------------------------------------------------

void Fear::GoToAttack(float attackIndex) {
  drawsBack.By({*animator_, "attacking"});
  animator_->SetFloat("attackIndex", attackIndex);
  animator_->SetTrigger("attack");
}
void Fear::GoToImmediateDeath() {
  drawsBack.By({*animator_, "attacking"});
  GoToAnimation("immediateDeath");
}
void Fear::GoToScream() { GoToAnimation("scream"); }
void Fear::GoToRepell() {
  // ChooseMove calls this each frame that gold touches it, and the trigger must not be set again
  // while it is still repelling.
  if (isRepelling) return;
  isRepelling.By({*animator_, "repelled"});
  GoToAnimation("repell");
}
void Fear::GoToAnimation(const std::string& trigger) { animator_->SetTrigger(trigger); }

void Fear::TurnBack(float speed, const std::string& animation) {
  enteredBarrier = true;
  // The new speed replaces the old one for good, so it also limits how fast WaitsForHim takes it
  // home.
  moveAwayFromHeroSpeed = speed;
  GoToAnimation(animation);
}

bool Fear::IsKillingHero() const {
  FearTail::StingState tail = fearTail->stingState();
  return tail == FearTail::ATTACK || tail == FearTail::INTOXICATE_HERO ||
         tail == FearTail::KILLING_HERO || tail == FearTail::KILLING_COMPLETE;
}

Routine Fear::GoToInkularity(float waitTime, float side) {
  fearTail->inkularityStarted = true;
  co_await Seconds(waitTime);
  // Set only after the wait, so until then Frame goes on moving it. From here Frame returns early,
  // which is why the velocity is cleared below.
  swallowed_ = true;
  animator_->SetFloat("inkularity_side", side);
  animator_->SetTrigger("inkularity");
  body_->velocity = vec2(0);
  myClasses::ColliderManager::EnableAll2DColliders(object(), false);
  fearTail->GoTo(FearTail::INKULARITY);
}

void Fear::OnInkularityOver() {
  transform().SetPosition(World::inactiveMonstersPosition);
  object().SetActive(false);
}

// ---- the boss fight ------------------------------------------------------------------------

void Fear::OnSpawned(Arena& fight) {
  fight.OpenGates();
  fight_ = &fight;
  moveTowardsHeroSpeed = kFightSpeeds.x;
  moveAwayFromHeroSpeed = kFightSpeeds.y;
  // Remembered as the place that WaitsForHim leads it back to.
  source = transform().position().x;
}

void Fear::OnTeleporting() { fearTail->SetEnabled(false); }

void Fear::GoToTeleporter(Transform& target) {
  teleporter_ = &target;
  moveTowardsHeroSpeed = kToTeleporter;
}

// It screams after him, and goes home.
bool Fear::WaitsForHim(vec2 hero) {
  // Coming up again clears the timer, so the next time he goes down it screams and waits afresh.
  if (!fight_->IsUnderground(hero)) return returnToSourceTimer = 0, false;
  body_->velocity = vec2(0);
  if (returnToSourceTimer == 0) GoToScream();
  returnToSourceTimer += Time::delta();
  if (returnToSourceTimer < kGivesUp) return true;
  float left = source + kBehindSource - transform().position().x;
  // The distance left serves as the speed, within limits: 8 units away at a limit of 5 gives 5,
  // and 0.4 away gives 0.4, so it slows down as it arrives. The limit must not be negative, or
  // clamp has no valid range.
  body_->velocity.x = std::clamp(left, -moveAwayFromHeroSpeed, moveAwayFromHeroSpeed);
  return true;
}

void Fear::Check(Proof& proof) {
  proof.Expect(bool(fearTail), "fearTail", "its tail");
  proof.Expect(bool(object().Get<BoxCollider>()), "fearTail",
               "a BoxCollider that golden light finds");
}

// ---- places that have to do with fear ------------------------------------------------------

// Poisons the hero, once.
class FearEffectTrigger : public Component {
 public:
  void TriggerEnter(Collider&) override {
    // The first touch uses it up, whoever it is and even if the test below then ends it without
    // poison.
    if (!std::exchange(triggerActive, false)) return;
    Ref<MainCamera> eye = MainCamera::Instance();
    Ref<HeroController> hero = HeroController::Instance();
    if (!eye || eye->stingEffect != -1 || !hero) return;
    hero->isIntoxicated = true;
    eye->StartStingEffect();
  }

 private:
  bool triggerActive = true;
  BOOST_DESCRIBE_CLASS(FearEffectTrigger, (Component), (), (), ())
};

// No fear comes past here.
class StopFearMonster : public Component {
 public:
  float backAwaySpeed = 5;
  std::string animationTrigger = "repell";

  void TriggerEnter(Collider& other) override {
    if (Ref<Fear> fear = other.object().GetAbove<Fear>())
      fear->TurnBack(backAwaySpeed, animationTrigger);
  }
  BOOST_DESCRIBE_CLASS(StopFearMonster, (Component), (backAwaySpeed, animationTrigger), (), ())
};

COMPONENTS(Fear, FearEffectTrigger, StopFearMonster);
