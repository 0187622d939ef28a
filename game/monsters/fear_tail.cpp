#include "game/monsters/fear_tail.h"

#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/camera/camera_manager.h"
#include "game/camera/main_camera.h"
#include "game/hero/hero_controller.h"
#include "game/hints/hint_system.h"
#include "game/input/my_input.h"
#include "game/monsters/fear.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/sound/audio.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

COMPONENTS(FearTail, FearTailAttackAtOnce);

namespace {

constexpr float kSlowly = 0.05f;    // of its speed, once it has killed, and limp
constexpr float kGrows = 0.08f;     // of its speed, while it comes out of its word
constexpr float kHovers = 0.5f;     // of the way there, a second
constexpr float kHolds = 0.5f;      // seconds that it holds him: then it lets go, or he hangs on it
constexpr double kLastWord = 0.5;   // seconds in which what he has just laid down may shine yet
constexpr float kSwallowed = 2;     // seconds
constexpr vec2 kHisHeart{0, 1.2f};  // seen from his soles: there it stings
constexpr vec3 kBack{-6, 6, 0};     // what he carried goes the way he came: no sting helps it on
constexpr float kSoon = 7;          // seconds: whoever comes back within them
constexpr float kAnotherPause = 0.5f;  // gives it a pause after so many

bool HasJustSpelled() {
  return std::ranges::any_of(WordCraft::segmentLetters, [](const Ref<Letter>& letter) {
    return letter && letter->letterBehaviour &&
           Time::now() - letter->letterBehaviour->landed < kLastWord;
  });
}

bool IsReading() {
  Ref<HintSystem> hints = HintSystem::Instance();
  return hints && hints->IsBeingRead();
}

}  // namespace

void FearTail::Start() {
  audio_ = object().Get<Audio>();
  initialPeriod = period;
  initialAmplitude = amplitude;
  fearSting->SetPosition(
      (hasBuildup && buildupNeedlePosition ? buildupNeedlePosition : idleNeedlePosition)
          ->position());
  Rest(initialTimeout);
  if (hasBuildup) GoTo(BUILDUP);
}

void FearTail::GoTo(StingState state) {
  if (state == state_) return;
  if (state_ == KILLING_HERO && state != KILLING_COMPLETE) SpareHero();
  state_ = state;
  if (state != ATTACK) prey_ = nullptr;
  if (state == GOLDENLIGHT_HIT) EmitGoldenLightSparks();
  if (state == IDLE) period = initialPeriod, amplitude = initialAmplitude;
  from_ = fearSting->position();
  speed_ = way_ = so_for_ = 0;
  arrived_ = false;
}

// What hangs where nobody sees it stands still. With a body it comes from anywhere.
bool FearTail::IsSeen() const {
  return !tailFromCeiling || myClasses::CameraManager::ShowsAt(transform().position().x, length);
}

void FearTail::StrikeAt(Transform& prey) {
  GoTo(ATTACK);
  prey_ = prey;
  if (audio_) audio_->Sound("whip");
}

void FearTail::Step() {
  Ref<HeroController> hero = HeroController::Instance();
  if (!hero || !IsSeen() || (state_ <= ATTACK && WordScrambler::mScramblerActive)) return;
  MoveSting();
  ActOnState(*hero);
}

// ---- the way of its nib --------------------------------------------------------------------

vec2 FearTail::Needle() const {
  Bounds nib = fearSting->object().GetBelow<Collider>()->bounds();
  return nib.center() - vec2(fearSting->position());
}

vec2 FearTail::Target() const {
  Ref<HeroController> hero = HeroController::Instance();
  auto mark = [this](const Ref<Transform>& place) {
    return vec2((place ? place : idleNeedlePosition)->position());
  };
  vec2 target;
  switch (state_) {
    case PREPARE_ATTACK: target = mark(prepareAttackNeedlePosition); break;
    case KILLING_COMPLETE: target = mark(killingHeroNeedlePosition); break;
    case GOLDENLIGHT_HIT: target = mark(goldenlightHitNeedlePosition); break;
    case GOLDENLIGHT_EXPELLED: target = mark(goldenLightExpelledNeedlePosition); break;
    case RETURN_TO_IDLE: target = mark(returnToIdleNeedlePosition); break;
    case INKULARITY: target = mark(inkularityNeedlePosition); break;
    case ATTACK:
    case INTOXICATE_HERO:
    case KILLING_HERO:
      if (prey_) return vec2(prey_->position()) - Needle();
      if (hero) return vec2(hero->transform().position()) + kHisHeart - Needle();
      [[fallthrough]];
    default: target = mark(idleNeedlePosition);
  }
  return target;
}

void FearTail::MoveSting() {
  vec2 target = Target();
  if (way_ < 1) {
    float slow = state_ == KILLING_COMPLETE || state_ == GOLDENLIGHT_EXPELLED ? kSlowly
                 : state_ == BUILDUP                                          ? kGrows
                                                                              : 1;
    speed_ += attackSpeed * slow * Time::kStep;
    way_ = Clamp01(way_ + speed_ * Time::kStep);
    fearSting->SetPosition(vec3(Lerp(from_, target, way_), fearSting->position().z));
    arrived_ = way_ == 1;
  } else if (state_ == IDLE || state_ == RETURN_TO_IDLE) {
    hover_ += mTimeFactor * Time::kStep;
    vec2 place(fearSting->position()), around(std::sin(hover_), std::cos(hover_));
    place = Lerp(place, target + around * mRadius, kHovers * Time::kStep);
    fearSting->SetPosition(vec3(place, fearSting->position().z));
  } else if (state_ == INTOXICATE_HERO || state_ == KILLING_HERO || state_ == INKULARITY) {
    fearSting->SetPosition(vec3(target, fearSting->position().z));
  }
}

// ---- what it does --------------------------------------------------------------------------

// In each state the weightiest case comes first, and one step leads to one state at most.
void FearTail::ActOnState(HeroController& hero) {
  bool in_gold = StingTouchesGoldenLight();
  rests_ -= Time::kStep;
  so_for_ += Time::kStep;
  switch (state_) {
    case BUILDUP:
      if (arrived_) GoTo(IDLE);
      return;
    case IDLE:
      // Who reads, or looks on as a Lie turns something over, isn't stung meanwhile.
      if (!Stage::beside && !IsReading() && IsNear(dangerZone, hero)) {
        if (fear) fear->GoToAttack(hero.isIntoxicated ? 1 : 0);
        return Prepare();
      }
      if (in_gold) GoTo(GOLDENLIGHT_HIT);
      return;
    case PREPARE_ATTACK:
      if (fear ? !fear->drawsBack : AnotherAttacks()) return GoToRest();
      if (fear ? so_for_ > prepareAttackTimeout : arrived_) GoTo(ATTACK);  // or its clip says when
      return;
    case ATTACK:
      if (inkularityStarted) return;
      if (in_gold) return GoTo(GOLDENLIGHT_HIT);
      if (!arrived_) return;
      // It leaves the dead alone, or their poison would shine on into his next life.
      if (prey_ || Hero::heroDied) return GoToRest();
      // Its tip may still be out of the light when he is back in it.
      if (hero.InsideGoldenSonar()) return GoTo(GOLDENLIGHT_HIT);
      return Sting(hero);
    case INTOXICATE_HERO:
      // Whoever else kills him meanwhile has him.
      if ((so_for_ <= kHolds && !Hero::heroDied) || inkularityStarted) return;
      RecoverHero();
      if (fear) fear->GoToScream();
      SendNeighborsToRest();
      return GoToRest();
    case KILLING_HERO:
      if (hero.InsideGoldenSonar()) {  // the word was there in time
        RecoverHero();
        return GoTo(GOLDENLIGHT_HIT);
      }
      if (so_for_ <= kHolds || inkularityStarted || HasJustSpelled()) return;
      KillHero(hero);
      return GoTo(KILLING_COMPLETE);
    case KILLING_COMPLETE:
      return hero.transform().SetPosition(
          vec3(vec2(fearSting->position()) + Needle() - kHisHeart, hero.transform().position().z));
    case GOLDENLIGHT_EXPELLED:
      if (rests_ >= 0) return;
      [[fallthrough]];
    case RETURN_TO_IDLE:
      if (fear && IsNear(deathZone, hero)) {  // it doesn't rest right above him
        fear->GoToImmediateDeath();
        return Prepare();
      }
      if (in_gold) return GoTo(GOLDENLIGHT_HIT);
      if (rests_ < 0) GoTo(IDLE);
      return;
    case GOLDENLIGHT_HIT:
      if (in_gold && !arrived_) return;
      if (fear) fear->GoToScream();
      if (!tailFromCeiling) return GoToRest();
      Rest(afterGoldenSonarHitTimeout);
      return GoTo(GOLDENLIGHT_EXPELLED);
    case INKULARITY:
      if (heroIsKnockedOut) RecoverHero();
      if (so_for_ > kSwallowed && fear) fear->OnInkularityOver();
      return;
  }
}

void FearTail::GoToRest() {
  Rest(afterAttackTimeout);
  GoTo(RETURN_TO_IDLE);
}

bool FearTail::IsNear(const Ref<Collider>& zone, const HeroController& hero) const {
  return zone && !Hero::heroDied && !World::bossFightWon && !hero.InsideGoldenSonar() &&
         zone->bounds().Overlaps(hero.bodyCollider->bounds());
}

bool FearTail::StingTouchesGoldenLight() const {
  const vec2 tip = vec2(fearSting->position()) + Needle();
  return WordCraft::GoldenLightIntersectsWithPoint(tip) ||
         WordCraft::OtherGoldenLightIntersects(tip);
}

void FearTail::EmitGoldenLightSparks() const {
  Instantiate(Load<Template>("particles/golden_sparks"),
              vec3(vec2(fearSting->position()) + Needle(), 0));
}

void FearTail::Prepare() {
  GoTo(PREPARE_ATTACK);
  if (audio_) audio_->Sound("draws");
}

// ---- the hero ------------------------------------------------------------------------------

void FearTail::Sting(HeroController& hero) {
  KnockOut(hero);
  if (!hero.isIntoxicated) {
    hero.InitiateIntoxicationByFear(tailFromCeiling);
    if (Ref<MainCamera> eye = MainCamera::Instance()) eye->StartStingEffect();
    GoTo(INTOXICATE_HERO);
  } else if (hero.BeginDeath(object().path())) {
    GoTo(KILLING_HERO);
  }
}

void FearTail::KnockOut(HeroController& hero) {
  if (audio_) audio_->Sound("whip");
  hero.ClearLetter();
  if (hero.letterLifted()) hero.DropLetter(kBack, false);
  hero.ExitLadder();
  bool from_front = (fearSting->position().x > hero.transform().position().x) == hero.facingRight;
  hero.animator->SetTrigger(from_front ? "hero_fear_sting_front" : "hero_fear_sting_back");
  hero.HoldLegs(*this);
  heroIsKnockedOut = true;
}

void FearTail::RecoverHero() {
  heroIsKnockedOut = false;
  Ref<HeroController> hero = HeroController::Instance();
  if (!hero) return;
  hero->LetGo(*this);  // the dead, too: something may spare him
  hero->stinging = false;
  if (Hero::heroDied) return;
  if (MyInput::AnyHorizontalInputPressed()) hero->animator->SetFloat("WalkRunIndex", 0.2f);
  else hero->animator->SetTrigger("idle");
}

// He hangs on the nib.
void FearTail::KillHero(HeroController& hero) {
  if (hero.letterLifted()) hero.DropLetter(vec3(0), true);
  hero.DeactivateAllPhysics();
  hero.blockMovent.By(*this);
  hero.heroSwallowed = hero.keepParentHood = true;
  hero.Run(hero.KillHero({.deathType = "fear_death", .sound = "frightened", .forceKill = true}));
}

void FearTail::DisconnectHero() {
  Ref<HeroController> hero = HeroController::Instance();
  if (state_ != KILLING_COMPLETE || !hero) return;
  hero->heroSwallowed = hero->keepParentHood = false;
  hero->ActivateAllPhysics();
  GoToRest();
}

// It was about to kill him.
void FearTail::SpareHero() {
  Ref<HeroController> hero = HeroController::Instance();
  if (hero && !hero->dying() && !hero->deathStarted) Hero::heroDied = false;
}

// Whoever is held by what goes is free.
void FearTail::Destroyed() {
  if (state_ == KILLING_HERO) SpareHero();
  if (heroIsKnockedOut) RecoverHero();
}

// ---- those that hang beside it -------------------------------------------------------------

// The nearer half of all that hang from the ceiling.
std::vector<Ref<FearTail>> FearTail::Neighbors() const {
  std::vector<Ref<FearTail>> tails;
  for (const Ref<Object>& tail : FindAllTagged("fearCeiling"))
    if (Ref<FearTail> other = tail->Get<FearTail>()) tails.push_back(other);
  float x = fearSting->position().x;
  auto away = [x](const Ref<FearTail>& tail) {
    return std::abs(tail->fearSting->position().x - x);
  };
  std::sort(tails.begin(), tails.end(),
            [&](const Ref<FearTail>& a, const Ref<FearTail>& b) { return away(a) < away(b); });
  tails.resize(tails.size() / 2);
  return tails;
}

bool FearTail::AnotherAttacks() const {
  return std::ranges::any_of(Neighbors(), [this](const Ref<FearTail>& tail) {
    return tail.get() != this && std::ranges::count(attackingStates, tail->stingState()) > 0;
  });
}

// But for the one that is killing him: nobody else would end it.
void FearTail::SendNeighborsToRest() const {
  if (!tailFromCeiling) return;
  for (const Ref<FearTail>& tail : Neighbors()) {
    if (tail->state_ == KILLING_HERO || tail->state_ == KILLING_COMPLETE) continue;
    tail->GoToRest();
  }
}

void FearTail::Check(Proof& proof) {
  proof.Expect(bool(fearSting) && fearSting->object().GetBelow<Collider>(Include::Everything),
               "fearSting", "a nib with a Collider at its tip");
  proof.Expect(bool(root), "root", "where it grows");
  proof.Expect(bool(idleNeedlePosition), "idleNeedlePosition", "where its nib hovers");
  proof.Expect(joints.empty() || joints.size() > 2, "joints",
               "three or more, from its root to its nib");
}

// ---- places that wake one ------------------------------------------------------------------

void FearTailAttackAtOnce::TriggerEnter(Collider& other) {
  if (other.object().tag() != "Player" || !myFearTail) return;
  if (triggerActivation) return CallIn(kAnotherPause, &FearTailAttackAtOnce::ResetTimeOut);
  triggerActivation = true;
  myFearTail->StopTimeoutCounter();
  CallIn(kSoon, &FearTailAttackAtOnce::ResetTriggerActivation);
}

void FearTailAttackAtOnce::ResetTimeOut() {
  if (myFearTail) myFearTail->Rest(myFearTail->afterAttackTimeout);
}

void FearTailAttackAtOnce::Check(Proof& proof) {
  proof.Expect(bool(myFearTail), "myFearTail", "the tail that it wakes");
}
