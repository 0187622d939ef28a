/*
 * Steers a hunter on the ground through a set of states. Step notes golden light and the ground;
 * Frame first serves what outranks the states, drawing the hero in and being repelled, then looks
 * ahead, picks a state and moves by it, so FindState and Act build on what LookAhead found in the
 * same frame. Its clips hold mOneTimeAnimationRunning by name, and as long as one does, only a
 * forced GoToState changes the state. Crush and GoToInkularity set flags that stop Frame at its
 * first line.
 */
#include "game/monsters/hate_monster.h"

#include "engine/physics/physics.h"
#include "engine/random.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/camera/camera_manager.h"
#include "game/foundation/object_switches.h"
#include "game/foundation/rays.h"
#include "game/hero/hero_controller.h"
#include "game/machines/lever.h"
#include "game/play/menu.h"
#include "game/play/rules.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/sound/ambient_trigger.h"
#include "game/sound/audio.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/words/word_monster.h"

COMPONENTS(HateMonster);

static const Register<WordMonster> word{
    {"hate", {.figure = "monsters/hate_build_up", .letter = 2, .above = -1}}};

namespace {

constexpr float kTopSpeed = 5;       // units a second: he gets away from it
constexpr float kLong = 6;           // units: beyond the picture nobody likes to wait for it,
constexpr float kCatchesUp = 3;      // and all that it does is so many times as fast
// From rest to full speed takes half a second with this, and an eighth of a second with the quick
// one.
constexpr float kAcceleration = 10;  // units a second, each second
constexpr float kQuickAcceleration = 40;
constexpr float kRepellSpeed = 7;     // units a second, out of golden light
constexpr vec2 kLeap{85, 450};        // for each unit of its mass, for one step
constexpr float kSees = 2;            // units ahead: letters, walls, light
constexpr float kEye = 0.8f;          // units above its soles
constexpr float kHalfWidth = 0.25f;   // units, of its feet
constexpr float kFoot = 0.75f;        // units above its soles: from there it feels the ground
// Starting 0.75 above its soles, the feeler ends 0.75 below them; ground no deeper than that still
// carries it.
constexpr float kGroundReach = 1.5f;  // units down from there
constexpr float kRepellLasts = 0.8f;  // seconds

constexpr float kBelowHim = 1;       // units from side to side, where its leap reaches him;
constexpr float kRightBelow = 0.3f;  // and where it waits for him
constexpr float kAbove = 1;          // units above its soles: lower he stands before it,
constexpr float kOutOfReach = 4;     // and higher it waits for him
constexpr float kHangsLow = 2;       // units: whom its leap reaches at an edge

constexpr float kBreaks = 0.8f;          // seconds until a letter falls to pieces,
constexpr float kLettersReturn = 2;      // and until it falls in again
constexpr float kThroughLetter = 0.65f;  // seconds that a lever lets it pass
constexpr float kThroughLever = 0.75f;   // seconds, if that is a part of the ground
constexpr int kRoarsAfter = 4;           // seconds, at least
constexpr int kRoarsAtLatest = 6;
constexpr float kDraws = 10;        // ways to its claws, a second
constexpr float kSwallowed = 1.3f;  // seconds

bool IsInGold(const Ref<Hero>& hero) {
  return hero && WordCraft::GoldenLightIntersectsWithPoint(hero->transform().position());
}

Routine Break(Ref<LetterBehaviour> letter) {
  co_await Seconds(kBreaks);
  // The letter may have gone during the wait, so it is looked at again.
  if (letter) letter->DestroyLetter(kLettersReturn, "smash");
}

}  // namespace

void HateMonster::Create() {
  body_ = object().Get<Body>();
  animator_ = object().GetBelow<Animator>(Include::Everything);
  audio_ = object().GetBelow<Audio>(Include::Everything);
  acceleration = kAcceleration;
}

void HateMonster::Start() {
  if (!activate) Show("idle");
}

void HateMonster::Activate() {
  activate = true;
  if (World::hero) Flip(World::hero->transform().position().x < transform().position().x ? -1 : 1);
  StartHateMusic();
  // Forced, because otherwise nothing happens if walk is already the state, and the clip wouldn't
  // be shown.
  GoToState(walk, true);
}

void HateMonster::Hear(vec2 place, bool lasts) {
  // A passing noise never takes the place of a lasting one.
  if (heard_ && heard_lasts_ && !lasts) return;
  const bool is_new = heard_ != place;
  heard_ = place;
  heard_lasts_ = lasts;
  // Only a new place ends its waiting; the same noise again from the same spot doesn't.
  if (is_new && hateState == searching) GoToState(walk);
}

void HateMonster::LoseInterest() {
  // A lasting noise stays in its mind here; Walk drops even that once it can reach him.
  if (!heard_lasts_) heard_.reset();
}

// ---- one frame -----------------------------------------------------------------------------

void HateMonster::Step() {
  if (activate && !inkularity) {
    // The light isn't tested again until the 0.8 seconds are over; if it still stands in it then,
    // the next step repels it anew.
    if (repelling) repelling = (cancelRepellTimer += Time::kStep) <= kRepellLasts;
    else if (WordCraft::GoldenLightIntersectsWithCollider(*object().Get<Collider>()))
      repelling = true, cancelRepellTimer = 0;
  }
  if (!Menu::IsOpen())
    hateIsGrounded =
        bool(myClasses::Rays::GroundCheck(vec2(transform().position()) + vec2(0, kFoot), kHalfWidth,
                                          kGroundReach, World::staticGroundLayer));
}

void HateMonster::Frame() {
  if (Menu::IsOpen() || !activate || inkularity || hateCrushed) return;
  // This comes before repelling, so golden light doesn't break off a catch.
  if (lerpHeroToKillPosition) return DrawHero();
  if (repelling) return Repell();
  if (animator_->GetBool("repell")) animator_->SetBool("repell", false);
  // The clips run faster by the same factor as its walk.
  animator_->speed = Haste();
  LookAhead();
  FindState();
  Act();
}

// It can only be thrown to the right while it is in the air.
void HateMonster::Repell() {
  animator_->SetBool("repell", true);
  movingSpeed = 0;
  float x = 0;
  // This is the light it saw last, for LookAhead doesn't run while it is repelled. If it has seen
  // none, it stands still.
  if (goldenSonarTransform) {
    bool light_on_right = goldenSonarTransform->position().x > transform().position().x;
    // A light on its right gives -7; one on its left gives 7, or 0 while repellgroundTouch is set.
    x = light_on_right ? -kRepellSpeed : repellgroundTouch ? 0 : kRepellSpeed;
  }
  body_->velocity.x = x;
}

void HateMonster::LookAhead() {
  vec2 eye = vec2(transform().position()) + vec2(0, kEye), way{forward(), 0};
  ahead_ = nullptr;
  rage_ahead_ = false;
  // The first fitting hit becomes ahead_ and later ones don't replace it, but "hate_rage" is noted
  // wherever it turns up among the hits.
  for (const RayHit& hit : Physics::RayAll(eye, way, kSees)) {
    const Object& thing = hit.collider->object();
    if (hit.collider->body() == body_) continue;
    if (thing.tag() == "golden_sonar" && !ahead_) {
      // The light counts only if it covers the point 2 units ahead; otherwise the hit is passed
      // over, and what comes after it can still be ahead_.
      if (!WordCraft::GoldenLightIntersectsWithPoint(eye + way * kSees)) continue;  // it is out
      goldenSonarTransform = &thing.transform();
      ahead_ = hit.collider;
    } else if (thing.tag() == "hate_rage") {
      rage_ahead_ = true;
    } else if (!ahead_ && !hit.collider->trigger &&
               (thing.layer() == World::ground || thing.layer() == World::letter)) {
      ahead_ = hit.collider;
    }
  }
}

// The weightiest case first. Whatever a clip has begun has to end before that.
void HateMonster::FindState() {
  bool busy = mOneTimeAnimationRunning;
  if ((Hero::heroDied || mKillingHero) && !busy) return GoToState(idle, true);
  Ref<Lever> lever;
  Ref<LetterBehaviour> letter;
  bool gold = ahead_ && ahead_->object().tag() == "golden_sonar";
  // This stands before the look at busy, so a lever lets it pass even in the middle of a clip.
  if (ahead_ && !gold) {
    const Object& thing = ahead_->object();
    lever = thing.GetAbove<Lever>();
    const float passes = thing.layer() == World::ground ? kThroughLever : kThroughLetter;
    if (lever) lever->passable.By(Seconds(passes));
    else letter = thing.GetAbove<LetterBehaviour>();
  }
  if (busy) return;
  if (gold && hateState != goldReached) return GoToState(goldReached);
  // Rage marks its letter as destroyed at once, so the same one isn't attacked twice while it
  // takes its time to break.
  if (letter && !letter->letterDestroyed && hateState != raging) return GoToState(raging);
  if (!hateIsGrounded) return GoToState(falling);
  // Having reached the gold, it neither rages nor walks off from here; what it does then is up to
  // Act.
  if (gold) return;
  if (rage_ahead_) return GoToState(agroRage);
  if (hateState == steppedOnHero) return GoToState(idle);
  bool waits = hateState == idle || hateState == searching;  // and a lever doesn't wake it
  // With nothing ahead, idle and searching are left as they are: Walk and Search find their own
  // way back to walking.
  if ((ahead_ && !lever) || !waits) GoToState(walk);
}

void HateMonster::Act() {
  // States that set no speed of their own thereby stand still.
  body_->velocity.x = 0;
  switch (hateState) {
    case walk:
    case idle:
    case raging: return Walk();
    // It stands before the light only while he is in it; once he is out, it goes after him again.
    case goldReached: return IsInGold(World::myHeroController) ? void() : Walk();
    case searching: return Search();
    // In the air it keeps its full speed in the last direction, whatever movingSpeed and Haste
    // say.
    case falling: body_->velocity.x = kTopSpeed * mDirection; return;
    case headBump: return KillAbove();
    case steppedOnHero:
    case agroRage: return;
  }
}

void HateMonster::Walk() {
  Ref<Hero> hero = World::myHeroController;
  if (mOneTimeAnimationRunning || mKillingHero || Hero::heroDied || (!teleporter_ && !hero)) return;
  if (CanReach(hero)) heard_.reset();
  // A noise comes before the teleporter, and that before him. He may be missing only if there is a
  // teleporter, as the first line makes sure.
  float target = heard_ ? heard_->x : (teleporter_ ? *teleporter_ : hero->transform()).position().x;
  if (target != transform().position().x)
    SpeedDirection(target < transform().position().x ? -1 : 1);
  // SpeedDirection may have changed the state just now; walking on would undo its waiting or its
  // leap.
  if (hateState == searching || hateState == headBump) return;
  // A letter is no wall, as FindState deals with it. Nor does a wall stop it while it still slides
  // away from that: facing right at a speed of -2, the product is negative.
  bool wall = ahead_ && ahead_->object().tag() != World::letterTag && movingSpeed * forward() >= 0;
  if (wall) return GoToState(idle);
  // Far out of the picture this makes 15 units a second out of 5.
  body_->velocity.x = movingSpeed * Haste();
  GoToState(walk);
}

float HateMonster::Haste() const {
  const bool seen = myClasses::CameraManager::ShowsAt(transform().position().x, kLong);
  return seen || teleporter_ ? 1 : kCatchesUp;
}

void HateMonster::SpeedDirection(float direction) {
  mDirection = direction;
  // While it brakes it aims at 0, but keeps its direction.
  float most = smoothStop ? 0 : kTopSpeed * direction;
  // Turning round from 5 to -5 takes a whole second at the usual acceleration.
  movingSpeed = MoveTowards(movingSpeed, most, acceleration * Time::delta());

  Ref<Hero> hero = World::myHeroController;
  // With neither a noise nor a hero this stands for something far off on its own level, so it only
  // turns.
  vec2 way{10, 0};
  if (heard_) way = *heard_ - vec2(transform().position());
  else if (hero) way = vec2(hero->transform().position() - transform().position());
  bool holds_on =
      hero && (hero->HeroIsCliffHanging() || (hero->Is(Hero::Way::Rope) && std::abs(way.x) > 0.5f));
  // While he jumps or falls it neither turns nor leaps. On a rope he counts as held only if he is
  // more than half a unit aside.
  if (!heard_ && hero && !hero->heroIsgrounded && !holds_on) return;
  const float near = way.y < kOutOfReach ? kBelowHim : kRightBelow;
  // If he is 3 above and 0.5 aside, it goes on to leap. If he is 5 above, 0.5 aside is too far and
  // it only turns, while at 0.2 it stops and waits.
  if (way.y <= kAbove || std::abs(way.x) >= near) return Flip(direction);
  movingSpeed = 0;
  if (way.y >= kOutOfReach) return GoToState(searching);
  mKillAbove = true;
  GoToState(headBump, true);
}

bool HateMonster::CanReach(const Ref<Hero>& hero) const {
  // Only the height counts; how far off he is to the side doesn't matter.
  return hero && hero->heroIsgrounded &&
         std::abs(hero->transform().position().y - transform().position().y) < kOutOfReach;
}

// It stays below whoever walks on above it, or where it heard him.
void HateMonster::Search() {
  Ref<Hero> hero = World::myHeroController;
  // It starts to wait when he is less than 0.3 aside, but leaves only from 1 on, so his small
  // steps don't set it going each time.
  bool walks_on = !heard_ && hero && hero->heroIsgrounded &&
                  std::abs(hero->transform().position().x - transform().position().x) >= kBelowHim;
  if (walks_on || CanReach(hero)) GoToState(walk);
}

// ---- states --------------------------------------------------------------------------------

void HateMonster::GoToState(HateStates state, bool force) {
  // Nothing is entered twice without force, so triggers and routines in Enter start once for each
  // change.
  if (!force && (state == hateState || mOneTimeAnimationRunning)) return;
  hateState = state;
  Enter(state);
}

void HateMonster::Enter(HateStates state) {
  switch (state) {
    case walk: smoothStop = false; return Show("walk");
    case searching: Flip(1); [[fallthrough]];  // who only waits can be read
    case idle: return Show("idle");
    case falling: return Show("fall");
    case goldReached:
      movingSpeed = 0;
      // This holds the state until a clip calls ResetOneTimeAnimation. Plain agroRage has no such
      // hold and can be left in any frame.
      mOneTimeAnimationRunning.By({*animator_, "roaring"});
      [[fallthrough]];
    case agroRage:
      Show("idle");
      // The old loop has to end first: coming from one roaring state into the other, it would go
      // on beside the new one.
      agroRoutine.Stop();
      agroRoutine = Run(Agro());
      return;
    // This needs a letter in ahead_, as FindState has just found it; it isn't checked again here.
    case raging: Show(""); return Rage(*ahead_->object().GetAbove<LetterBehaviour>());
    case headBump:
      // It brakes until walk is entered again.
      smoothStop = true;
      mOneTimeAnimationRunning.By({*animator_, "leaping"});
      acceleration = kQuickAcceleration;
      Show("");
      animator_->SetTrigger("jumped_on");
      return;
    case steppedOnHero: return;
  }
}

// The names are flags of the animator as well, at most one of them on; an empty name turns all
// three off.
void HateMonster::Show(const char* clip) {
  for (const char* state : {"idle", "walk", "fall"}) {
    bool on = std::string_view(state) == clip;
    if (animator_->GetBool(state) != on) animator_->SetBool(state, on);
  }
}

// What it breaks comes back, and loose: also what was carved.
void HateMonster::Rage(LetterBehaviour& letter) {
  mOneTimeAnimationRunning.By({*animator_, "breaking"});
  movingSpeed = 0;
  animator_->SetBool("letterHit", true);
  animator_->SetTrigger("aggro");
  letter.letterDestroyed = true;
  letter.taken.By(letter);  // between its teeth, even one that was falling
  // The routine runs on the letter, not on the monster.
  letter.Run(Break(&letter));
}

Routine HateMonster::Agro() {
  // It roars at once and then every 4 to 6 seconds. After a change of state the loop ends by
  // itself at its next turn, if nobody stops it sooner.
  while (hateState == goldReached || hateState == agroRage) {
    animator_->SetBool("letterHit", false);
    animator_->SetTrigger("aggro");
    co_await Seconds(Random::Real(kRoarsAfter, kRoarsAtLatest));
  }
}

// Whoever looks into a Lie's mouth can't look away.
void HateMonster::Flip(float direction) {
  if (!inkularityStarted && direction * forward() < 0)
    transform().SetLocalScale(vec3(-direction, 1, 1));
}

void HateMonster::StopHate(float brakeSpeed) {
  // Entering walk ends the braking, but GoToState(walk) enters nothing while it is walking
  // already.
  smoothStop = true;
  acceleration = brakeSpeed;
}

// ---- his deaths ----------------------------------------------------------------------------

void HateMonster::KillHero(HeroController& hero, const HowHeDies& death) {
  // From now on Walk, KillAbove and LetGoOfHero do nothing, so he isn't killed twice or let go too
  // late.
  mKillingHero = true;
  hero.BeginDeath(object().path());
  hero.thisRigidBody->StandStill();
  hero.Run(hero.KillHero(death));
}

// Whoever hangs too low.
void HateMonster::KillAbove() {
  Ref<HeroController> hero = HeroController::Instance();
  if (!mKillAbove || mKillingHero || !hero || !hero->HeroIsCliffHanging()) return;
  vec2 way(hero->transform().position() - transform().position());
  // He has to hang between 1 and 2 units above its soles and less than 1 aside.
  if (std::abs(way.x) >= kBelowHim || way.y <= kAbove || way.y >= kHangsLow) return;
  // One leap kills once.
  mKillAbove = false;
  KillHero(*hero, {.deathType = "gillotine_death", .sound = "cut", .forceKill = true});
}

void HateMonster::RippHerosHead(HeroController& hero) {
  rippingHerosHead = lerpHeroToKillPosition = smoothStop = true;
  acceleration = kQuickAcceleration;
  body_->velocity.x = movingSpeed = 0;
  // His death begins before he is at its claws. LetGoOfHero can take that back until KillHero is
  // called.
  hero.BeginDeath(object().path());
  hero.blockMovent.By(*this, {.rests = true});
  heroLerpStartPosition = hero.transform().position();
  lerpIndex = 0;
}

void HateMonster::DrawHero() {
  body_->velocity.x = 0;
  Ref<HeroController> hero = HeroController::Instance();
  // Without him the drawing ends, and Frame goes back to its states.
  if (!hero) return void(lerpHeroToKillPosition = false);
  lerpIndex = Clamp01(lerpIndex + kDraws * Time::delta());
  // The claws may move with the clip, so their place is read anew in each frame; the way takes a
  // tenth of a second.
  hero->transform().SetPosition(Lerp(heroLerpStartPosition, animationHero->position(), lerpIndex));
  if (lerpIndex < 1) return;
  lerpHeroToKillPosition = false;
  animator_->SetTrigger("kill_hero");
  // ResetOneTimeAnimation doesn't release this name, so it stays busy with him when other clips
  // end.
  mOneTimeAnimationRunning.By({*animator_, "crossing him out"});
  KillHero(*hero, {.deathType = "idle", .forceKill = true});
}

// ---- what happens to it --------------------------------------------------------------------

void HateMonster::Bump() {
  // This leap is only a bump: without the flag KillAbove does nothing, even if he hangs within
  // reach.
  mKillAbove = false;
  GoToState(headBump, true);
}

// Whom it was about to catch is free.
void HateMonster::LetGoOfHero() {
  Ref<HeroController> hero = HeroController::Instance();
  // The flag is cleared in any case; the rest happens only if he was being drawn and his killing
  // hasn't begun.
  if (!std::exchange(lerpHeroToKillPosition, false) || mKillingHero || !hero) return;
  Hero::heroDied = false;
  hero->LetGo(*this);
}

void HateMonster::Crush() {
  // This comes before the flag that stops Frame, or he would stay held halfway.
  LetGoOfHero();
  hateCrushed = true;
  agroRoutine.Stop();
  body_->StandStill();
  myClasses::ColliderManager::EnableAll2DColliders(object(), false);
  animator_->SetTrigger("crush");
  StopHateMusic();
  Ref<AmbientAudioTrigger> after = object().Get<AmbientAudioTrigger>();
  if (after && Holds(Rule::hate_music)) after->PassNewMusicClipToMenu();
}

Routine HateMonster::GoToInkularity(float waitTime, float side) {
  co_await Seconds(waitTime);
  // Until the wait is over it hunts as usual; from here on Step no longer tests the light and
  // Frame does nothing.
  inkularity = true;
  animator_->SetFloat("inkularity_side", side);
  animator_->SetTrigger("inkularity");
  animator_->SetBool("is_eaten", true);
  body_->StandStill();
  myClasses::ColliderManager::EnableAll2DColliders(object(), false);
  co_await Seconds(kSwallowed);
  StopHateMusic();
  Ref<AmbientAudioTrigger> after = object().Get<AmbientAudioTrigger>();
  if (after && Holds(Rule::works_heart)) after->SelectiveFadeIn_Hate_Chapter2();
  transform().SetPosition(World::inactiveMonstersPosition);
  object().SetActive(false);
}

// ---- for its clips -------------------------------------------------------------------------

void HateMonster::Jump() { body_->AddForce(kLeap * vec2(forward(), 1) * body_->mass); }

void HateMonster::ResetJumpOnTrigger() {
  // Takes back both halves of a leap: the leave to kill and the trigger of its clip.
  mKillAbove = false;
  animator_->ResetTrigger("jumped_on");
}

void HateMonster::ResetOneTimeAnimation() {
  // Releasing a name that isn't held is expected here, for each clip that ends lets go of all
  // three.
  for (const char* clip : {"roaring", "leaping", "breaking"})
    mOneTimeAnimationRunning.LetGo({*animator_, clip});
}

void HateMonster::StartHateMusic() {
  if (!audio_) return;
  audio_->StartHateMusic();
  if (!Holds(Rule::hate_music)) return;
  // The music has to be started before this, since Drown ends as soon as no special music plays.
  Stage::hushed.By(Run(Drown()));
  Menu::MusicVolumeUp(true, Menu::normalFadeSpeed);  // the silence before it is over with it
}
// Whoever is rid of its music hears again what that had drowned.
Routine HateMonster::Drown() {
  while (Menu::SpecialMusicIsPlaying()) co_await NextFrame();
}
void HateMonster::StopHateMusic() { Menu::StopSpecialMusic(); }

// ---- the boss fight ------------------------------------------------------------------------

void HateMonster::OnSpawned(Arena& fight) {
  fight.CloseGates();
  // Unlike Activate, this neither turns it towards him nor starts its music.
  activate = true;
  GoToState(walk, true);
}

void HateMonster::OnTeleporting() {
  teleporting = true;
  // The child has to exist, which Check demands. Whole objects are switched off, not just their
  // colliders.
  for (const Ref<Collider>& part : object().Child("Reaction_Triggers")->GetAllBelow<Collider>())
    part->object().SetActive(false);
}

void HateMonster::Check(Proof& proof) {
  proof.Expect(bool(animationHero), "animationHero", "the place where it holds him");
  proof.Expect(bool(object().Child("Reaction_Triggers")), "animationHero",
               "a child \"Reaction_Triggers\" with what feels him");
}
