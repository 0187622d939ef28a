// How letters die and come back.

#include "engine/physics/hinge_joint.h"
#include "engine/physics/physics.h"
#include "game/environment/danger.h"
#include "game/environment/rope.h"
#include "game/machines/use_machine.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/words/word_craft.h"
#include "game/world/world_triggers.h"

namespace {

constexpr vec3 kParkingPlace{-200, 230, 0};
constexpr float kParkedAfter = 1.5f;  // its destruction is over by then
constexpr float kRespawnAfter = 2;    // seconds
constexpr float kRespawnAfterTear = 5;
constexpr float kRespawnAfterWater = 3;
constexpr float kReplacedAfterParking = 0.1f;
constexpr float kDropHeight = 2;  // new letters begin so far above their place
constexpr float kRopeFallsAfter = 0.25f;
constexpr float kAside = 8;        // so far from its place it looks for a free one,
constexpr float kNext = 0.5f;      // step by step
constexpr float kApart = 0.8f;     // from others there: they spell nothing together
constexpr float kOnBoard = 1.8f;   // units to his left or right
constexpr float kNear = 4;         // what lies higher or lower isn't in its way
constexpr float kFalls = 10;       // at most, from there to the ground
constexpr float kShoulder = 0.5f;  // units to each side of him

template <class... Tags>
bool IsAny(const std::string& tag, const Tags&... tags) {
  return ((tag == tags) || ...);
}

// What hangs on a thing comes back with that.
bool IsMadeAnewWithItsThing(const Object& letter) {
  // Climbs from the letter's parent, and the first object that the segment knows as a thing
  // decides by its reset flag. Outside a segment the answer is false.
  Ref<WorldTriggers> segment = letter.GetAbove<WorldTriggers>();
  for (Ref<Object> above = letter.parent(); segment && above; above = above->parent())
    if (const SegmentThing* thing = segment->Thing(*above)) return thing->reset;
  return false;
}

// Measures from body to body: with half widths of 0.5 each and 0.8 for apart, another letter must
// be at least 1.8 away sideways. Carved letters and the letter itself don't count.
bool HasRoom(const LetterBehaviour& letter, vec2 place, float apart) {
  return std::ranges::none_of(WordCraft::segmentLetters, [&](const Ref<Letter>& other) {
    if (!other || other->carved() || other == letter.letterScript) return false;
    const LetterBehaviour& body = *other->letterBehaviour;
    vec2 way = glm::abs(vec2(body.transform().position()) - place);
    return way.y < kNear && way.x < body.halfscale.x + letter.halfscale.x + apart;
  });
}

}  // namespace

// ---- what kills

void LetterBehaviour::TriggerEnter(Collider& other) {
  const Death* danger = Danger::Of(other.object());
  if (danger && danger->letters == Death::Smash) {
    if (!buildingMonster) Die(kRespawnAfter, "smash");
  } else if (danger && danger->letters == Death::Destroy) {
    Die(DynamicRespawnTime(), "destroy");
    FallWithRope();
  } else if (other.object().tag() == "container_platform" && !letterDestroyed) {
    // Set only for a letter that isn't dying yet, so that one already on its way back keeps its
    // next life.
    doNotRespawn = true;
    Die(kRespawnAfter, "destroy");
  }
}

// This one lets a letter fall first.
void LetterBehaviour::TriggerStay(Collider& other) {
  if (letterIsGrounded && other.object().tag() == "platform_death") Die(kRespawnAfter, "destroy");
}

float LetterBehaviour::DynamicRespawnTime() {
  return WordScrambler::tearAnimationRunning ? kRespawnAfterTear : kRespawnAfter;
}

void LetterBehaviour::Die(float waitTime, const std::string& destroyType) {
  // TriggerStay may call again while the letter lies there, and DestroyLetter has no such check
  // itself: without this one, more routines and sounds would start.
  if (letterDestroyed) return;
  DestroyLetter(waitTime, destroyType);
  PlayDeathSound();
}

void LetterBehaviour::PressDestroy() {
  doNotRespawn = true;
  letterScript->RemoveFromWCForEver();
  letterScript->ResetWcIndexes();
  DestroyLetter(kRespawnAfter, "press");
}

void LetterBehaviour::Disolve() {
  // PlaceOnBoard reads this when the replacement is made, and ChangePhysicsAccordingToGround
  // leaves the drag alone from now on.
  letterInWater = true;
  DestroyLetter(kRespawnAfterWater, "disolve");
}

void LetterBehaviour::FallWithRope() {
  Ref<Rope> rope = GetRopeIfLetterIsAttachedToOne();
  if (!rope) return;
  Run(DropRope(rope));
  Run(rope->ShrinkRope());
}
Routine LetterBehaviour::DropRope(Ref<Rope> rope) {
  co_await Seconds(kRopeFallsAfter);
  // Gives up the hold that BeginDestruction took in this letter's own name. The rope may have gone
  // during the wait, so it is checked again.
  taken.LetGo(*this);
  if (rope) rope->SpikesDeath();
}

// ---- destruction

void LetterBehaviour::DestroyLetter(float waitTime, const std::string& destroyType,
                                    float animationAfter) {
  // The links are cut at once, while parking and replacement wait side by side. A short wait, such
  // as the 0.1 s used outside the level, replaces the letter before it would be parked at 1.5 s.
  BeginDestruction(destroyType, animationAfter);
  Run(Park(kParkedAfter));
  Run(Respawn(waitTime));
}

void LetterBehaviour::DestroyLetterAfter(float waitTime, const std::string& destroyType,
                                         float animationAfter) {
  // Here the wait is for parking, and the replacement follows it: with 3 s the letter is parked at
  // 3 and replaced at 3.1.
  BeginDestruction(destroyType, animationAfter);
  Run(Park(waitTime));
  Run(Respawn(waitTime + kReplacedAfterParking));
}

void LetterBehaviour::BeginDestruction(const std::string& destroyType, float animationAfter) {
  if (myAnimator) myAnimator->SetEnabled(true);
  if (on_arm_) LeaveArm();
  // Must be set before the letter goes back to its original parent: ParentTo and
  // ParentToMovingGround refuse a destroyed letter, so no ground picks it up again.
  letterDestroyed = true;
  letterLifted = letterThrownNoColliders = false;
  LetGoOfRiders(object());
  ResetMovingGroundParenting();
  if (myAnimator && !destroyType.empty()) {
    if (animationAfter == 0) myAnimator->SetTrigger(destroyType);
    else Run(FireTrigger(destroyType, animationAfter));
  }
  if (IsAny(destroyType, "smash", "destroy", "press")) PlayDestructionSound();
  if (destroyType == "recall") PlayRespawnSound();
  ResetConnectedScripts();
  taken.By(*this);
  Settle();
}

// The trigger is passed by value because the routine outlives the call: a reference could point to
// a string that is gone after the wait.
Routine LetterBehaviour::FireTrigger(std::string trigger, float seconds) {
  co_await Seconds(seconds);
  myAnimator->SetTrigger(trigger);
}

void LetterBehaviour::ResetConnectedScripts() {
  if (letterScript && letterScript->addLetterToWc) {
    // Goes before the removal, since it finds the word through the letter's place in it.
    SwitchOffWord();
    letterScript->RemoveFromWCForEver();
  }
  if (useMachineScript) useMachineScript->instantiatedLetterBehaviourScripts.Remove(this);
}

// The things that the letter's word drives stop at once, not only with the next check.
void LetterBehaviour::SwitchOffWord() {
  // The index is fetched before the word is broken, because it is still needed afterwards to reach
  // the letters and reset what they activate.
  std::optional<int> word = WordCraft::WordOf(*letterScript);
  if (!word || letterScript->horizontalWCIndex == -1) return;
  WordCraft::BreakWordsWith(*letterScript);
  for (const Ref<Letter>& letter : WordCraft::Letters(WordCraft::horizontalWordsLetters[*word]))
    if (letter) word_craft_->ResetLetter(*letter, "activate");
}

Routine LetterBehaviour::Park(float seconds) {
  co_await Seconds(seconds);
  // The joint goes first, or it would still tie the letter to its rope when it is moved far away.
  // The object itself lives on, because Respawn still has to run on it.
  if (Ref<HingeJoint> rope = object().Get<HingeJoint>()) Destroy(rope);
  transform().SetPosition(kParkingPlace);
  ignoreAllUpdates = true;
}

// ---- the next life

vec3 LetterBehaviour::PlaceBesideOthers(vec3 home) const {
  // A free home needs no extra distance. Otherwise places are tried at 0.5, 1 and so on up to 7.5
  // units, right before left at each distance. If none will do, home is used although it is
  // crowded.
  if (HasRoom(*this, home, 0)) return home;
  auto ground = [](vec2 place) {
    return Physics::Ray(place, {0, -1}, kFalls, World::staticJustGround).point.y;
  };
  for (float aside = kNext; aside < kAside; aside += kNext)
    for (vec2 way : {vec2(1, 0), vec2(-1, 0)}) {
      vec2 place = vec2(home) + way * aside;
      // The ground must be as high as at home, within 0.1, and no wall may stand between: for 2
      // units aside and a half width of 0.5 the ray is 2.5 long.
      bool level = std::abs(ground(place) - ground(home)) < 0.1f &&
                   !Physics::Ray(home, way, aside + halfscale.x, World::staticJustGround);
      if (level && HasRoom(*this, place, kApart)) return vec3(place, home.z);
    }
  return home;
}

// What has fallen overboard comes back to whoever is still there.
std::optional<vec3> LetterBehaviour::PlaceOnBoard() const {
  const Ref<Hero> hero = World::myHeroController;
  const Object* deck = letterInWater && hero ? World::VehicleOf(hero->groundTransform) : nullptr;
  if (!deck) return std::nullopt;
  for (float aside : {-kOnBoard, kOnBoard}) {
    const vec2 place = vec2(hero->transform().position()) + vec2(aside, 1);
    // The floor must belong to the same vehicle that he stands on, so a place beyond the rail is
    // refused. The left side is tried first.
    const RayHit floor = Physics::Ray(place, {0, -1}, kDropHeight, World::staticGroundLayer);
    if (floor && World::VehicleOf(floor.collider->transform()) == deck) return vec3(place, 0);
  }
  return std::nullopt;
}

// If it was destroyed twice, the first of these ends the other.
Routine LetterBehaviour::Respawn(float seconds) {
  co_await Seconds(seconds);
  // Replace reads the old letter's origin and parents, so that letter is destroyed only
  // afterwards. With doNotRespawn it just disappears.
  if (!doNotRespawn) Replace();
  Destroy(originalParent->object());
}

void LetterBehaviour::Replace() {
  if (is_falling_s() && !origin.home) return;  // its trap went with its segment
  // Its thing will bring a letter of its own, so this replacement goes on the list for destruction
  // on death. Otherwise there would be two.
  if (IsMadeAnewWithItsThing(originalParent->object())) origin.thisLifeOnly = true;
  Ref<Object> letter = Instantiate(
      origin.prefab ? origin.prefab : World::LetterPrefab(letterScript->thisLetter),
      PlaceBesideOthers(PlaceOnBoard().value_or(origin.place)) + vec3(0, kDropHeight, 0));
  Ref<LetterBehaviour> next =
      letter->Get<LetterChilds>()->masterLetter->object().Get<LetterBehaviour>();
  if (Ref<Transform> home = origin.home ? origin.home : world_->spawnParent)
    letter->SetParent(home->object());
  // Keeps StandOnGround from entering the new letter into words; ResetRespawn makes that call
  // itself.
  letter->GetBelow<Letter>()->addLetterToWc = false;
  // Both fields must be there before Setup. It would otherwise take the letter for a first one and
  // store the spot 2 units up, where it now hangs, as its place, so each life would begin higher.
  // Start then finds it set up and doesn't repeat this.
  next->respawned_ = true;
  next->origin = origin;
  next->Setup();
  if (World::heroIsIntoxicated) next->GoToFearEffect(true);
  next->ComeDownPastHim();

  Ref<WorldTriggers> segment = originalParent->object().GetAbove<WorldTriggers>();
  // The segment may give the new letter the old one's slot. If it doesn't, the letter is kept on
  // one of the two world lists.
  if (!segment || !segment->TakePlace(originalParent->object(), letter))
    (origin.thisLifeOnly ? World::destroyOnDeathAdditionalGameObjects
                         : World::additionalGameObjects)
        .push_back(letter);
  origin.comesBack(*next);
}

bool LetterBehaviour::HeStandsThere() const {
  const vec2 place = transform().position();
  // Without a hero the zero only fills in, and the result is false. With a half width of 0.6 he is
  // in the way when he is below and less than 1.1 to either side.
  const vec2 him = World::hero ? World::hero->transform().position() : vec3(0);
  return World::hero && him.y < place.y && std::abs(him.x - place.x) < halfscale.x + kShoulder;
}

void LetterBehaviour::ComeDownPastHim() {
  if (object().layer() == World::letter) Run(LetHimStepAside());
}

// He may come by while it falls, and stay where it has come down. Whoever else moves it to another
// layer has it from then on.
Routine LetterBehaviour::LetHimStepAside() {
  for (int layer = World::letter; object().layer() == layer; co_await NextFrame()) {
    layer = HeStandsThere() ? World::fallen_letter : World::letter;
    object().SetLayer(layer);
    // Landing alone doesn't end this: while he stands below, the letter stays on the other layer
    // and is looked at again next frame.
    if (layer == World::letter && letterIsGrounded) break;
  }
}

// Another one will hang there in his next life, unless he has carried it on into another segment.
void LetterBehaviour::LeaveItsThing() {
  // The first check also keeps the letter from being listed twice.
  if (origin.thisLifeOnly || !IsMadeAnewWithItsThing(originalParent->object())) return;
  origin.thisLifeOnly = true;
  World::destroyOnDeathAdditionalGameObjects.push_back(originalParent->object());
}

void LetterBehaviour::ResetRespawn() {
  // A letter that is being destroyed must not enter the words again.
  if (letterDestroyed) return;
  myAnimator->SetBool("respawn", false);
  respawned_ = false;
  letterScript->AddLetterToWC();
}

// ---- what hangs on a letter

void LetterBehaviour::ResetSonars() {
  if (!letterScript) return;
  if (letterScript->goldenSonar) word_craft_->ResetGoldenSonarWithLetter(*letterScript);
  if (letterScript->whiteBubbleSonar) word_craft_->ResetWhiteBubbleSonarWithLetter(*letterScript);
}

void LetterBehaviour::InstantiateStrapParticles() {
  vec3 top = transform().position() + vec3(0, halfscale.y, 0);
  // As children of the body the particles move along with it.
  if (Ref<Object> particles = Instantiate(strapParticles, top)) particles->SetParent(object());
}
void LetterBehaviour::InstantiateInkplosionParticles() {
  if (Ref<Object> particles = Instantiate(inkplosionParticles, transform().position()))
    particles->SetParent(object());
}
