// Where letters would be lost, they leap out, and fall in again where the segment says.
#include "game/words/recall.h"

#include <map>

#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/foundation/intervall.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"

namespace {

void CallBack(LetterBehaviour& letter) {
  constexpr float kReturnAfter = 2;  // seconds
  if (!letter.taken) letter.DestroyLetter(kReturnAfter, "recall");
}

// Not one that flies by, or slips off an edge.
bool Lies(const LetterBehaviour& letter) {
  constexpr float kFlies = 0.5f;  // units a second, up or down
  Ref<Body> body = letter.thisRigisbody2D;
  return letter.letterIsGrounded && letter.slips == 0 &&
         (!body || std::abs(body->velocity.y) < kFlies);
}

// Takes whatever letter lies on it, or is wedged there: what falls is through before that.
class LetterTrap : public Component {
 public:
  bool onlyAboveHim = false;  // on his own floor he still needs them

  void TriggerStay(Collider& who) override {
    Ref<LetterBehaviour> letter = who.object().Get<LetterBehaviour>();
    if (letter && (Lies(*letter) || IsWedged(who, *letter)) && TakesLetters()) CallBack(*letter);
  }
  bool TakesLetters() const { return !onlyAboveHim || IsAboveHim(); }

 private:
  bool IsWedged(const Collider& who, const LetterBehaviour& letter) {
    constexpr float kFallsThrough = 1;  // seconds
    const Body* body = letter.thisRigisbody2D.get();
    Stay& stay = stays_[&who];
    if (letter.letterIsGrounded || letter.letterGripped || !body || body->kinematic ||
        Time::now() - stay.until > kFallsThrough)
      stay.since = Time::now();
    stay.until = Time::now();
    return stay.until - stay.since > kFallsThrough;
  }

  bool IsAboveHim() const {
    constexpr float kOutOfReach = 3;  // units
    Ref<Hero> hero = World::myHeroController;
    return hero && hero->transform().position().y < transform().position().y - kOutOfReach;
  }

  struct Stay {
    double since = 0, until = -1e9;
  };
  std::map<const Collider*, Stay> stays_;  // in the air

  BOOST_DESCRIBE_CLASS(LetterTrap, (Component), (onlyAboveHim), (), ())
};

// At the left end of where a letter belongs: it falls off the head of whoever would carry it away.
class StaysHere : public Component {
 public:
  void Frame() override {
    Ref<Hero> hero = World::myHeroController;
    if (!hero || !LetterBehaviour::HeldUpInto(object().Get<Collider>()->bounds())) return;
    bool leaves = hero->thisRigidBody->velocity.x < 0;  // or he has just taken it up there
    if (leaves) hero->DropLetter();
  }

  BOOST_DESCRIBE_CLASS(StaysHere, (Component), (), (), ())
};

// Who comes here can't reach the letters in its Intervall any more.
class Recall : public Component {
 public:
  void TriggerEnter(Collider&) override { CallAll(); }
  void TriggerExit(Collider&) override { CallAll(); }  // by now all has come to rest

 private:
  void CallAll() {
    const Intervall& lost = *object().Get<Intervall>();
    for (const Ref<LetterBehaviour>& letter : FindAll<LetterBehaviour>())
      if (lost.Contains(letter->transform().position())) CallBack(*letter);
  }

  BOOST_DESCRIBE_CLASS(Recall, (Component), (), (), ())
};

COMPONENTS(LetterTrap, StaysHere, Recall);

}  // namespace

std::vector<Bounds> LetterTraps() {
  std::vector<Bounds> places;
  for (const Ref<LetterTrap>& trap : FindAll<LetterTrap>()) {
    const Ref<Collider> place = trap->object().Get<Collider>();
    if (place && place->enabled() && trap->TakesLetters()) places.push_back(place->bounds());
  }
  return places;
}
