// Where letters would be lost, they leap out, and fall in again where the segment says.
#include "game/words/recall.h"

#include <map>

#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/foundation/intervall.h"
#include "game/play/hero.h"
#include "game/play/how_he_moves.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr vec2 kBumpsBack{-5, 2};  // units a second,
constexpr float kBehind = 0.8f;    // from so far behind his head

void CallBack(LetterBehaviour& letter) {
  constexpr float kReturnAfter = 2;  // seconds
  if (!letter.taken) letter.DestroyLetter(kReturnAfter, "recall");
}

// Not one that flies by, slips off an edge, or is drawn to where it belongs.
bool Lies(const LetterBehaviour& letter) {
  constexpr float kFlies = 0.5f;  // units a second, up or down
  Ref<Body> body = letter.thisRigisbody2D;
  const Ref<WordCraft> words = WordCraft::Instance();
  const bool joins = words && words->Draws(letter);
  return letter.letterIsGrounded && letter.slips == 0 && !joins &&
         (!body || std::abs(body->velocity.y) < kFlies);
}

// He is about to come down there, or a few steps away.
bool HeIsNear(const LetterBehaviour& letter) {
  constexpr float kNear = 4;    // units: he is there within half a second
  constexpr float kFalls = -1;  // units a second
  Ref<Hero> hero = World::myHeroController;
  if (!hero) return false;
  vec2 middle = hero->bodyCollider->bounds().center();
  vec2 way = middle - vec2(letter.transform().position());
  bool level = std::abs(way.y) < kNear || (way.y > 0 && hero->thisRigidBody->velocity.y < kFalls);
  return level && std::abs(way.x) < kNear &&
         !Physics::Ray(middle, -way, glm::length(way), World::staticJustGround);
}

// So deep that nobody gets out over the letters that lie there.
bool IsInPit(const LetterBehaviour& letter) {
  constexpr float kDeep = 7;   // units: he jumps as high off two of them
  constexpr float kWide = 20;  // to either side
  vec2 above = vec2(letter.transform().position()) + vec2(0, kDeep);
  return Physics::Ray(above, {-1, 0}, kWide, World::staticJustGround) &&
         Physics::Ray(above, {1, 0}, kWide, World::staticJustGround);
}

// Takes whatever letter lies on it, or is wedged there: what falls is through before that.
// But what falls into a pit with him doesn't slip through his fingers there, nor what he pushes up
// to a wall, before he lets go of it.
class LetterTrap : public Component {
 public:
  bool onlyAboveHim = false;  // on his own floor he still needs them
  bool onlySteps = false;     // what lies before a wall isn't lost, unless he would get up there

  void TriggerStay(Collider& who) override {
    Ref<LetterBehaviour> letter = who.object().Get<LetterBehaviour>();
    if (!letter || (onlySteps && !(Lies(*letter) && LeadsUp(*letter)))) return;
    bool held = letter->letterGripped && EndsAtWall(letter->transform().position());
    bool lost = Lies(*letter) ? !held && !WaitsForHim(letter) : IsWedged(who, *letter);
    if (lost && TakesLetters() && !SlidesBack(letter)) CallBack(*letter);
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

  // What he has thrown up onto the edge of a wall comes down to him again.
  bool SlidesBack(const Ref<LetterBehaviour>& letter) {
    constexpr float kFromEdge = 3;    // units to its middle, at most
    constexpr float kBelow = 2;       // so much lower he stands
    constexpr float kSlides = 4;      // units a second,
    constexpr float kHops = 9;        // and up first, as if it had bounced off
    constexpr double kBlocked = 1.5;  // seconds after which something is in its way
    const Ref<Hero> hero = World::myHeroController;
    const vec2 place = letter->transform().position();
    if (!hero || !letter->thisRigisbody2D || hero->transform().position().y > place.y - kBelow)
      return false;
    const float way = hero->transform().position().x < place.x ? -1 : 1;
    const vec2 edge = place + vec2(way * kFromEdge, 0);
    if (Physics::Ray(edge, {0, -1}, kBelow, World::staticJustGround)) return false;
    double& since = slides_.try_emplace(letter.get(), -2 * kBlocked).first->second;
    const double slides_for = Time::now() - since;
    const bool has_come = slides_for > 2 * kBlocked;  // or he has thrown it once more
    if (has_come) since = Time::now();
    else if (slides_for > kBlocked) return false;
    letter->thisRigisbody2D->velocity = {way * kSlides,
                                         has_come ? kHops : letter->thisRigisbody2D->velocity.y};
    return true;
  }

  // From the top of it he gets over every wall beside here.
  bool LeadsUp(const LetterBehaviour& letter) const {
    constexpr float kStepsUp = 0.7f;  // units, at the end of a leap
    const float leaps = letter.halfscale.y + HowHeMoves::Get().jumpHeight + kStepsUp;
    return !EndsAtWall(vec2(letter.transform().position()) + vec2(0, leaps));
  }

  // So nobody takes the letter further than here.
  bool EndsAtWall(vec2 from) const {
    constexpr float kSlit = 1;  // units between them: no letter gets through
    const Bounds here = object().Get<Collider>()->bounds();
    return Physics::Ray(from, {-1, 0}, from.x - here.min.x + kSlit, World::staticJustGround) ||
           Physics::Ray(from, {1, 0}, here.max.x - from.x + kSlit, World::staticJustGround);
  }

  // Until he goes away, or puts it down himself.
  bool WaitsForHim(const Ref<LetterBehaviour>& letter) {
    constexpr double kComesDown = 0.3;  // seconds until it lies still
    if (Time::now() - letter->landed < kComesDown) {
      std::erase(fallen_, letter);
      bool thrown = letter->physcisLerpIndex < 1;
      if (!thrown && IsInPit(*letter)) fallen_.push_back(letter);
    }
    return std::ranges::find(fallen_, letter) != fallen_.end() && HeIsNear(*letter);
  }

  bool IsAboveHim() const {
    constexpr float kOutOfReach = 3;  // units
    Ref<Hero> hero = World::myHeroController;
    return hero && hero->transform().position().y < transform().position().y - kOutOfReach;
  }

  struct Stay {
    double since = 0, until = -1e9;
  };
  std::map<const Collider*, Stay> stays_;            // in the air
  std::map<const LetterBehaviour*, double> slides_;  // since when
  std::vector<Ref<LetterBehaviour>> fallen_;

  BOOST_DESCRIBE_CLASS(LetterTrap, (Component), (onlyAboveHim, onlySteps), (), ())
};

// At the left end of where a letter belongs: it falls off the head of whoever would carry it away.
// Or "toTheRight", below what hangs there: it bumps against that, and falls back.
class StaysHere : public Component {
 public:
  bool toTheRight = false;

  void Frame() override {
    Ref<Hero> hero = World::myHeroController;
    Ref<LetterBehaviour> held = LetterBehaviour::HeldUpInto(object().Get<Collider>()->bounds());
    const float speed = hero ? hero->thisRigidBody->velocity.x : 0;  // none: he has just taken it
    if (!held || speed == 0 || (speed > 0) != toTheRight) return;
    const vec2 place = held->transform().position();
    hero->DropLetter();
    if (!toTheRight || !held->thisRigisbody2D) return;
    held->transform().SetPosition(place - vec2(kBehind, 0));
    held->thisRigisbody2D->velocity = kBumpsBack;
    object().SendToAny("TriggerAnimation_AnimationIndex", 0);  // whoever knocks it off
  }

  BOOST_DESCRIBE_CLASS(StaysHere, (Component), (toTheRight), (), ())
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
