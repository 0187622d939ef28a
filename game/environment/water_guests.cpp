// What happens to whoever falls into a water, or gets out of it.
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/body_3d.h"
#include "engine/physics/collider.h"
#include "game/environment/buoyancy.h"
#include "game/environment/water.h"
#include "game/environment/water_rings.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter_behaviour.h"

namespace {

constexpr int kSunk = -2;            // behind all of the water's pictures
constexpr float kBreaksFall = 0.1f;  // seconds until the water has whoever falls into it

// ---- the splash. Speeds are units a second.
constexpr float kThrownUp = 1.45f;  // its speed, for the root of that of the fall
constexpr float kSplashes = 1;      // who is slower only opens a ring
constexpr float kLetter = 0.75f;    // units: half a letter, whose ring has the size 1
constexpr float kLeastRing = 0.6f;

// ---- letters
constexpr float kLightest = 0.75f;     // how quickly the narrowest go down, in times of an "o"
constexpr float kHeaviest = 1.4f;      // and the widest
constexpr float kLetterDips = -5;      // as fast as it comes in, at most
constexpr float kLetterDrifts = 0.3f;  // of its speed to the side is left then
constexpr float kLetterSinks = -0.5f;  // as fast as it goes on
constexpr float kLetterDrag = 4.5f;

// ---- the hero
constexpr float kHeroSinks = -4.3f;   // as fast as he goes down at first
constexpr float kHeroSlows = -0.09f;  // of gravity: it brakes him
constexpr float kHeroFalls = -0.5f;   // if he falls faster than this into water that rises
constexpr float kHeroDips = -1;       // he goes on as fast as this
constexpr float kLifted = 1;          // an impulse, off a floor that it floods

// Its tag doesn't tell: on a raft, and until it has come down from there, it has another one.
Ref<LetterBehaviour> LetterIn(const Collider& who) { return who.object().Get<LetterBehaviour>(); }

// Nothing holds it any more, but it goes on falling until the water brakes it.
void Dissolve(LetterBehaviour& letter) {
  Ref<Body> body = letter.thisRigisbody2D;
  vec2 fall = body ? body->velocity : vec2(0);
  letter.Disolve();
  // An m goes down faster than an i.
  if (letter.myAnimator)
    letter.myAnimator->speed = std::clamp(letter.halfscale.x / kLetter, kLightest, kHeaviest);
  if (body) body->velocity = {fall.x * kLetterDrifts, std::max(fall.y, kLetterDips)};
}

void Sink(LetterBehaviour& letter, Body& body) {
  letter.letterInWater = true;  // or it would weigh again what it does on land
  letter.physcisLerpIndex = 1;
  body.gravityScale = 1;
  body.drag = kLetterDrag;
  body.velocity.y = kLetterSinks;
}

}  // namespace

// With depth or without, as its guests are; what floats in it needs both.
void Water2D::CreateTrigger() {
  if (!createCollider) return;
  if (use2DPhysics && !object().Get<BoxCollider>()) {
    BoxCollider& box = object().Add<BoxCollider>();
    box.SetTrigger(true);
    box.SetSize({width, height});
  }
  if ((!use2DPhysics || object().Get<Buoyancy2D>()) && !object().Get<BoxCollider3D>()) {
    BoxCollider3D& box = object().Add<BoxCollider3D>();
    box.trigger = true;
    box.size = {width, height, colliderZsize};
  }
  if (Ref<BoxCollider3D> box = object().Get<BoxCollider3D>()) {
    box->entered.Add(this, &Water2D::Splash3D);
    box->left.Add(this, &Water2D::Splash3D);
  }
}

// ---- who comes and goes --------------------------------------------------------------------

void Water2D::TriggerEnter(Collider& other) {
  if (!Welcome(other)) return;
  Ref<LetterBehaviour> letter = LetterIn(other);
  if (!letter) return ObJectEnteredWater(other);
  if (letter->letterInWater) return;
  ObJectEnteredWater(other);
  if (!Hero::waterToLow && !letter->letterDestroyed) Dissolve(*letter);
  if (letter->audiosources.size() > 1)
    AudioMixer::Play(letter->audiosources[1], AudioMixer::staticLetterAudio, "splash");
}

void Water2D::TriggerExit(Collider& other) {
  // What was switched off in here didn't get out, nor did anybody if the water was.
  Ref<BoxCollider> box = object().Get<BoxCollider>();
  if (!SeeOff(other) || !other.active() || !box || !box->enabled()) return;
  if (Ref<LetterBehaviour> letter = LetterIn(other)) {
    letter->EnableAnimator(true);
    letter->letterInWater = false;
    letter->physcisLerpIndex = 0;  // it is as heavy as ever
  }
  Splash(other.body()->transform().position(), other.body()->velocity.y,
         other.bounds().size().x / 2);
}

// The deeper the fall, the higher the splash.
void Water2D::Splash(vec3 place, float speed, float half_width) {
  if (splash_) splash_->velocity.y = kThrownUp * std::sqrt(std::abs(speed));
  AplyForceToSprings(place, std::clamp(speed, -maxWaterForceApplied, maxWaterForceApplied),
                     half_width, std::abs(speed) >= kSplashes);
  if (rings_) rings_->Open(place.x, std::max(half_width / kLetter, kLeastRing));
}

// Who stood in it while it was low is in deep water now.
Routine Water2D::NoticeGuestsAnew() {
  Ref<BoxCollider> box = object().Get<BoxCollider>();
  if (!box || !box->enabled()) co_return;
  for (const Guest& guest : guests_)
    if (auto letter = guest.body ? guest.body->object().Get<LetterBehaviour>() : nullptr)
      letter->letterInWater = letter->letterDestroyed;  // those already dissolve
  box->SetEnabled(false);
  co_await PhysicsStep();
  if (box) box->SetEnabled(true);
}

// A body has many colliders, and falls in once. What moves by itself, such as a raft, doesn't fall.
bool Water2D::Welcome(Collider& other) {
  Ref<Body> body = other.body();
  if (!body || (body->kinematic && !LetterIn(other))) return false;
  std::erase_if(guests_, [](const Guest& guest) { return !guest.body; });
  if (Guest* guest = Find(body)) {
    ++guest->colliders;
    return false;
  }
  guests_.push_back({body, 1, {}});
  return true;
}

bool Water2D::SeeOff(Collider& other) {
  Guest* guest = Find(other.body());
  if (!guest || --guest->colliders > 0) return false;
  if (other.active())
    for (const Look& look : guest->looks)
      if (look.sprite) look.sprite->sortingLayer = look.layer, look.sprite->order = look.order;
  guests_.erase(guests_.begin() + (guest - guests_.data()));
  return true;
}

Water2D::Guest* Water2D::Find(const Ref<Body>& body) {
  for (Guest& guest : guests_)
    if (guest.body && guest.body == body) return &guest;
  return nullptr;
}

void Water2D::ObJectEnteredWater(Collider& _collider2D) {
  Ref<Body> body = _collider2D.body();
  colliderSpeed = body->velocity;
  if (!Hero::waterToLow) {
    Splash(body->transform().position(), body->velocity.y, _collider2D.bounds().size().x / 2);
    Find(body)->looks = ChangeSpritesSortinglayer(body->object(), "Water");
  }
  Run(BreakColliderFall(&_collider2D, kBreaksFall));
}

// Its parts stay in their order among themselves. Returns how they looked before.
std::vector<Water2D::Look> Water2D::ChangeSpritesSortinglayer(const Object& gameObject,
                                                              const SortingLayer& sortingLayer) {
  std::vector<Look> before;
  int front = INT_MIN;
  for (const Ref<SpriteRenderer>& sprite :
       gameObject.GetAllBelow<SpriteRenderer>(Include::Everything)) {
    before.push_back({sprite, sprite->sortingLayer, sprite->order});
    front = std::max(front, sprite->order);
  }
  for (const Look& look : before) {
    look.sprite->sortingLayer = sortingLayer;
    look.sprite->order += kSunk - front;
  }
  return before;
}

// ---- how they go on in it ------------------------------------------------------------------

Routine Water2D::BreakColliderFall(Ref<Collider> collider, float waitTime) {
  co_await Seconds(waitTime);
  Ref<Body> body = collider ? collider->body() : nullptr;
  if (!body) co_return;
  Ref<LetterBehaviour> letter = LetterIn(*collider);
  if (letter && (letter->letterDestroyed || Find(body))) Sink(*letter, *body);
  if (collider->object().tag() == "Player" && !Hero::waterToLow) SinkHero(*body);
}

void Water2D::SinkHero(Body& body) const {
  if (!drainingWater && !watterFillingUp) {
    body.velocity.y = kHeroSinks;
    body.gravityScale = kHeroSlows;
    return;
  }
  Ref<Hero> hero = World::myHeroController;
  body.gravityScale = 0;
  const bool rises = !drainingWater;
  if (rises && body.velocity.y < kHeroFalls) body.velocity.y = kHeroDips;
  else if (rises && hero && hero->heroIsgrounded) body.AddImpulse({0, kLifted});
  else body.velocity.y = 0;
}

void Water2D::Splash3D(BoxCollider3D& box) {
  Ref<Body3D> body = box.object().Get<Body3D>();
  Ref<Buoyancy2D> buoyancy = object().Get<Buoyancy2D>();
  if (!body || !box.active() || (buoyancy && buoyancy->Carries(*body))) return;
  BoxCollider3D::Box bounds = box.bounds();
  Splash(box.ClosestPoint(box.transform().position()), body->velocity.y,
         (bounds.max.x - bounds.min.x) / 2);
}
