/*
 * Small components that act on letters when something enters a trigger, touches a collider or
 * calls them, and one that moves its letter in each frame. They share no state with each other;
 * what concerns a letter's body they mostly ask of its LetterBehaviour.
 */
#include "game/words/letter_addons.h"

#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/world/world_triggers.h"

COMPONENTS(LetterActivation, LetterCurveLerp, SplitLetterFParenting, ConstrainLetterAxes,
           LetterRopeConnection, HangingLetter);

namespace {

constexpr float kSpeed = 35, kDownhill = 50;  // units a second, and what a second downhill adds
constexpr vec2 kHeroAway{1.4f, 1.5f};

constexpr float kLetThrough = 0.5f;  // seconds

}  // namespace

// Whatever comes in sets this off. myLetter is the outer object, so the body is reached through
// its LetterChilds.
void LetterActivation::TriggerEnter(Collider&) {
  myLetter->object()
      .Get<LetterChilds>()
      ->masterLetter->object()
      .Get<LetterBehaviour>()
      ->MakeDynamic();
  if (Ref<Body> body = object().Get<Body>()) Destroy(body);
}

// ---- along a path

void LetterCurveLerp::Start() {
  letter_ = object().Get<LetterBehaviour>();
  speed_ = kSpeed;
  last_height_ = transform().position().y;
}

void LetterCurveLerp::Frame() {
  if (lerpThroughCurve) FollowCurve();
  else BecomeGround();
}

void LetterCurveLerp::FollowCurve() {
  // A path needs two points; until it has them the letter waits where it is.
  if (curve_.size() < 2) return;
  float height = transform().position().y;
  // Half a second downhill raises 35 to 60. Nothing takes that away again uphill.
  if (height < last_height_) speed_ += kDownhill * Time::delta();
  last_height_ = height;

  vec2 start = curve_[from_], end = curve_[from_ + 1];
  float length = glm::distance(start, end);
  // On a stretch of 7 units, a speed of 35 adds 0.1 in 0.02 seconds. Two equal points count as
  // passed at once, which avoids a division by zero.
  share_ = length > 0 ? Clamp01(share_ + speed_ * Time::delta() / length) : 1;
  transform().SetPosition(vec3(Lerp(start, end, share_), 0));
  if (share_ < 1) return;
  share_ = 0;
  // With three points from_ may be 0 or 1, as curve_[from_ + 1] must exist; at 2 the path is over.
  if (++from_ < std::ssize(curve_) - 1) return;
  lerpThroughCurve = false;
  letter_->enableColliders = letter_->letterIsGrounded = letter_->ignoreAllUpdates = true;
  letter_->MakeKinematic();
  letter_->thisRigisbody2D->gravityScale = 0;
}

void LetterCurveLerp::BecomeGround() {
  if (object().layer() == World::ground || !World::hero) return;
  vec2 away = World::hero->transform().position() - transform().position();
  // Height counts only upwards: a hero 1.6 above it is out of the way, one 1.6 straight below is
  // not.
  if (std::abs(away.x) > kHeroAway.x || away.y > kHeroAway.y) object().SetLayer(World::ground);
}

// ---- the others

void SplitLetterFParenting::ParentLetterF() {
  if (!World::segment) return;
  for (Ref<Object> thing : World::segment->object().children()) {
    Ref<LetterChilds> halves = thing->Get<LetterChilds>();
    if (!halves || halves->triggerLetter->object().Get<Letter>()->thisLetter != "f") continue;
    // The search ends with the first "f", so the children aren't walked any further after one has
    // changed its parent.
    thing->SetParent(tempParent->object());
    return thing->SetActive(false);
  }
}

void ConstrainLetterAxes::TriggerEnter(Collider& other) {
  Ref<LetterBehaviour> letter = other.object().Get<LetterBehaviour>();
  if (!letter) return;
  letter->SetupHorizontalConstrain();
  letter->SwitchToOneCollider();
}

void LetterRopeConnection::ActivateRopeTriggers(bool condition) {
  for (const Ref<Collider>& trigger : ropeTriggers) trigger->SetEnabled(condition);
}

void HangingLetter::ContactBegin(const Contact& contact) {
  // While it is open, no further contact starts the routine again.
  if (!collider_->enabled() || contact.other.object().tag() != World::letterTag) return;
  Ref<LetterBehaviour> letter = contact.other.object().Get<LetterBehaviour>();
  if (letter && !letter->letterIsGrounded) Run(LetThrough());
}
Routine HangingLetter::LetThrough() {
  co_await NextFrame();
  collider_->SetEnabled(false);
  co_await Seconds(kLetThrough);
  collider_->SetEnabled(true);
}
