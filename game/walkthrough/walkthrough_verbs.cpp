// What he can be told to do.
#include "game/walkthrough/walkthrough.h"

#include "engine/physics/physics.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/fear_tail.h"
#include "game/monsters/lie.h"
#include "game/play/how_he_moves.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/lexicon.h"
#include "game/words/word_craft.h"
#include "game/world/footing.h"

namespace {

constexpr float kNoticed = 2.9f;                // by a tail
constexpr float kBehindIt = 1, kLeapsOver = 4;  // of a Lie

constexpr float kClose = 0.25f, kBraking = 0.06f;  // seconds of his speed
constexpr float kRunUp = 1.8f, kEdge = 0.4f;       // before a wall, before a gap
constexpr float kStepDown = 3.2f;                  // from his knees: he may stand on a letter
constexpr float kDeep = 1, kBeyondStep = 1;        // below it the ground may end at once
constexpr int kGivesUp = 60;                       // frames
constexpr float kLastMoment = 1;    // seconds of a line, in which it can still say why it failed
constexpr float kLaidDown = 1.6f;   // from him to where a letter then lies
constexpr float kBeside = 0.05f;    // from it to the one beside
constexpr float kGetsIn = 1.2f;     // between two letters, wherever they are so far apart
constexpr float kLeadsTo = 1.5f;    // below its top lies the ground to which a ladder leads,
constexpr float kBesideEnd = 2.5f;  // no further from its middle
constexpr float kTriesOn = 1, kTurnsRound = 0.8f;  // seconds, of a head that gets no further

int Towards(float to, float from) { return to > from ? 1 : -1; }

}  // namespace

// He jumps over what is in the way, as high and as far as he can.
void Walkthrough::Go(float x) {
  auto far = [x] {
    return std::abs(x - place().x) >
           kClose + kBraking * std::abs(hero()->thisRigidBody->velocity.x);
  };
  int stands = 0;  // so many frames before a letter that wasn't there when he set out
  while (stands < kGivesUp && (far() || !hero()->heroIsgrounded)) {
    bool letter = hero()->rightLetterHit || hero()->leftLetterHit;
    stands = letter && std::abs(hero()->thisRigidBody->velocity.x) < 0.1f ? stands + 1 : 0;
    if (far()) Stride(Towards(x, place().x), std::abs(x - place().x));
    else Walk(0), Frame();
  }
  Walk(0);
  Wait(0.2f);
}

// He runs up, or jumps from the edge, so that he comes down on the middle of it.
void Walkthrough::JumpOnto(const std::string& what) {
  for (;;) {
    Bounds there = Where(what);
    bool above = there.min.x < place().x && place().x < there.max.x;
    bool on_letter = hero()->groundTag == World::letterTag;  // that lies there
    float higher = place().y - there.max.y;
    if (hero()->heroIsgrounded && above && higher > -kClose && (higher < kClose || on_letter))
      break;
    int way = Towards(there.center().x, place().x);
    float left = std::abs(there.center().x - place().x), rise = there.max.y - place().y;
    float flight = HowHeMoves::Get().JumpWidth(rise);
    vec2 edge = place() + vec2(static_cast<float>(way) * kEdge, 0.5f);
    Walk(left < kClose + kBraking * std::abs(hero()->thisRigidBody->velocity.x) ? 0 : way);
    bool stopped = hero()->rightLetterHit || hero()->leftLetterHit;
    bool goes =
        hero()->heroIsgrounded &&
        (left < flight || stopped || !Physics::Ray(edge, {0, -1}, 1, World::staticGroundLayer));
    if (goes) Tap(Jump);
    else Frame();
  }
  Walk(0);
}

void Walkthrough::Stride(int way, float so_far) {
  Walk(way);
  auto ahead = static_cast<float>(way);
  vec2 knee = place() + vec2(0, 0.4f);
  bool wall(Physics::Ray(knee, {ahead, 0}, std::min(kRunUp, so_far), World::staticGroundLayer));
  auto below = [&](float away) {
    return Physics::Ray(place() + vec2(ahead * away, 0.5f), {0, -1}, kStepDown,
                        World::staticGroundLayer);
  };
  RayHit ground = below(kEdge);
  bool gap = !ground || (ground.distance > kDeep && !below(kBeyondStep));
  if (hero()->heroIsgrounded && (wall || gap)) Tap(Jump);
  else Frame();
}

// A head goes no other way. Where he gets no further he turns round: a wall may throw him on.
void Walkthrough::Roll(float x) {
  float nearest = INFINITY, held_up = 0;
  while (!hero() && std::abs(x - place().x) > kClose) {
    int way = Towards(x, place().x);
    float left = std::abs(x - place().x);
    held_up = left < nearest ? 0 : held_up + kTick;
    nearest = std::min(nearest, left);
    Walk(held_up < kTriesOn ? way : -way);
    Frame();
    if (held_up > kTriesOn + kTurnsRound) held_up = 0;
  }
  Walk(0);
  while (!IsHis()) Frame();
}

// Or pulled there: he goes backwards.
void Walkthrough::Push(const std::string& what, float x, bool pulls) {
  int way = Towards(x, Where(what).center().x);
  TakeHold(what, pulls ? -way : way);
  while ((x - Where(what).center().x) * static_cast<float>(way) > 0) {
    Walk(way);
    Frame();
  }
  LetGo();
}

// On to the right, or back to the left, until something else has that state: "e road", "open".
void Walkthrough::MoveUntil(const Sentence& s) {
  size_t space = s.what.find(' ');
  std::string thing = s.what.substr(space + 1);
  TakeHold(s.what.substr(0, space), 1);
  while (!s.when.empty() && !Is(s.when, s.state)) Frame();
  while (!Is(thing, s.where)) {
    Walk(s.verb == "push" ? 1 : -1);
    Frame();
  }
  LetGo();
}

// A lever, from the side on which he stands, until something has that state.
void Walkthrough::PullOver(const std::string& lever, const std::string& what,
                           const std::string& state) {
  int way = Towards(Where(lever).center().x, place().x);
  TakeHold(lever, way);
  while (!Is(what, state)) {
    Walk(-way);
    Frame();
  }
  LetGo();
}

// Over his head, and laid down one letter's width before the place: he faces it.
void Walkthrough::Carry(const Sentence& s) {
  float half = Where(s.what).size().x / 2;
  int way = Towards(Where(s.where).center().x, Where(s.what).center().x);
  int side = s.how == "before" ? -1 : s.how == "behind" ? 1 : 0;  // as one reads
  if (side != 0) way = -side;
  if (!hero()->letterLifted()) Lift(s);
  // Who comes down from a jump may be carried too far, and take along what he leapt over.
  for (int i = 0; i < 2; ++i) {
    Bounds there = Where(s.where);
    float to = side == 0 ? there.center().x
                         : (side < 0 ? there.min.x - half - kBeside : there.max.x + half + kBeside);
    Go(to - static_cast<float>(way) * kLaidDown);
  }
  Face(way);
  Tap(Down);
  while (hero()->liftedLetter) Frame();
  Wait(0.8f);
}

// Something stands so near on that side that he hardly gets in between.
static bool IsCrowded(const Bounds& thing, int side) {
  vec2 edge((side > 0 ? thing.max.x : thing.min.x) + static_cast<float>(side) * kBeside,
            thing.center().y);
  return bool(Physics::Ray(edge, {side, 0}, kGetsIn, World::staticGroundLayer));
}

// He keeps it; "carry" goes on with it. He takes it where he stands, or from its free side.
void Walkthrough::Lift(const Sentence& s) {
  Bounds thing = Where(s.what);
  int way = Towards(thing.center().x, place().x);
  if (IsCrowded(thing, -way) && !IsCrowded(thing, way)) way = -way;
  TakeHold(s.what, way);
  while (!s.when.empty() && !Is(s.when, s.state)) Frame();
  Tap(Up);
  while (!hero()->letterLifted()) Frame();
  LetGo();
}

void Walkthrough::Throw(const std::string& what, float x) {
  Lift({.what = what});
  int way = Towards(x, place().x);
  Go(x - static_cast<float>(way) * HowHeMoves::Get().ThrowWidth());
  Face(way);
  Tap(Hold);
  while (hero()->liftedLetter) Frame();
  Wait(1);
}

// Where he gets off a ladder, if the line doesn't say it: the nearest ground, or that ahead.
static float GroundBesideEnd(const Bounds& ladder) {
  for (float away = 1; away <= kBesideEnd; away += 0.5f)
    for (float side : {away, -away}) {
      vec2 above(ladder.center().x + side, ladder.max.y);
      float below = footing::Below(above, kLeadsTo);
      if (below > 0 && below <= kLeadsTo) return above.x;
    }
  return NAN;
}

// Up a ladder, and off at its top to the side of that place; or over a ledge.
void Walkthrough::Climb(const Sentence& s) {
  Bounds thing = Where(s.what);
  Ref<HeroController> he = hero();
  if (!s.where.empty() && he->heroIsgrounded && place().y > thing.max.y - kLeadsTo) {
    float to = Where(s.where).center().x, middle = thing.center().x;
    if (Towards(to, middle) == Towards(place().x, middle))
      return Go(to);  // a swing threw him there
  }
  // A high jump may take him onto a ledge at once.
  auto stands_on_it = [&] {
    return hero()->heroIsgrounded && place().y > thing.center().y &&
           Find(s.what)->tag() != "ladder";
  };
  while (!hero()->Is(HeroController::Way::Ladder) && !hero()->HeroIsCliffHanging()) {
    if (stands_on_it()) return Walk(0);
    float left = thing.center().x - place().x;
    float brakes = kBraking * std::abs(hero()->thisRigidBody->velocity.x);
    Walk(std::abs(left) > kClose + brakes ? Towards(left, 0) : 0);
    if (hero()->heroIsgrounded) Tap(Jump);
    Frame();
    if (!hero()) return Walk(0);  // he has jumped right up to what begins all anew
  }
  Walk(0);
  Set(Rise, true);
  while (hero()->HeroIsCliffHanging()) Frame();
  // Up there may hang what begins all anew, without him at first.
  auto climbs = [] { return hero() && hero()->Is(HeroController::Way::Ladder); };
  for (float height = -1000; climbs() && place().y > height; Wait(0.3f)) height = place().y + 0.1f;
  Set(Rise, false);
  const bool leads_on = climbs() || !s.where.empty();
  if (climbs()) {
    float to = s.where.empty() ? GroundBesideEnd(thing) : Where(s.where).center().x;
    if (std::isnan(to)) throw Stuck{"no ground lies beside its end, so it has to say where to"};
    Walk(Towards(to, place().x));
    for (Wait(0.2f); hero()->Is(HeroController::Way::Ladder); Wait(0.2f)) Tap(Jump);
    Go(to);
  } else if (hero() == he && !s.where.empty()) {
    Go(Where(s.where).center().x);  // he has climbed on, onto the ledge
  }
  Wait(0.5f);
  // Who jumps at its very top may slip off and fall.
  bool fell = climbs() || (leads_on && place().y < thing.max.y - kLeadsTo);
  if (fell && hero() == he) Climb(s);
}

// From the top of a ledge, until he hangs there; or down the hole of a ladder, to its foot.
void Walkthrough::ClimbDown(const std::string& what) {
  if (Find(what)->tag() == "ladder") {
    float x = Where(what).center().x, middle = Where(what).center().y;
    for (Set(Sink, true); !hero()->heroIsgrounded || place().y > middle; Frame())
      Walk(hero()->heroIsgrounded ? Towards(x, place().x) : 0);
  } else {
    Go(Where(what).center().x);
    Set(Sink, true);
    while (!hero()->Is(HeroController::Way::Hang)) Frame();
  }
  Walk(0);
  Set(Sink, false);
  Wait(0.5f);
}

// At a rope; he comes down with whatever hangs there.
void Walkthrough::LeapAt(const std::string& what) {
  int way = Towards(Where(what).center().x, place().x);
  while (!hero()->Is(HeroController::Way::Rope)) Stride(way);
  Walk(0);
  while (hero()->Is(HeroController::Way::Rope) || !hero()->heroIsgrounded) Frame();
}

// He jumps at it and leans with it, ever higher, until something throws him off.
void Walkthrough::Swing(const std::string& what) {
  while (!hero()->Is(HeroController::Way::Rope)) {
    float there = Where(what).center().x;
    if (hero()->heroIsgrounded && std::abs(there - place().x) < kRunUp) Tap(Jump);
    else Stride(Towards(there, place().x));
  }
  while (hero()->Is(HeroController::Way::Rope)) {
    float before = place().x;
    Frame();
    Walk(Towards(place().x, before));
  }
  Walk(0);
  while (!hero()->heroIsgrounded) Frame();
}

// Into nothing, until something carries him. He is impatient.
void Walkthrough::Leap() {
  while (!hero()->Is(HeroController::Way::Leap)) Stride(1, kRunUp);
  Walk(0);
  while (hero()->thisRigidBody->kinematic) Tap(Jump);
  while (hero()->Is(HeroController::Way::Leap) && !hero()->thisRigidBody->kinematic) Frame();
}

void Walkthrough::Die(const std::string& danger) {
  Ref<HeroController> dead = hero();
  if (!danger.empty()) RunInto(danger);
  else if (dead->BeginDeath("a walkthrough")) dead->Run(dead->KillHero({"idle"}));
  while (!hero() || hero() == dead || hero()->heroAssembling || hero()->blockMovent) Frame();
  died_.clear();
  Wait(1.5f);
}

// Without a jump, and into whatever lies there. Some dangers stand nowhere, or come to him.
void Walkthrough::RunInto(const std::string& danger) {
  Ref<Object> there;
  std::string nowhere;
  try {
    there = Find(danger);
  } catch (const Stuck& stuck) {
    nowhere = ": " + stuck.why;
  }
  while (!HeroController::heroDied) {
    if (left_ < kLastMoment) throw Stuck{"he lives" + nowhere};
    float left = there ? Where(danger).center().x - place().x : 0;
    Walk(std::abs(left) > kClose ? Towards(left, 0) : 0);
    Frame();
  }
  Walk(0);
  // An object's path, or words: "ridge/thorns(Clone)", "a fall out of the level".
  std::string killer = " " + hero()->killed_by + " ";
  std::ranges::replace_if(
      killer, [](char c) { return c == '/' || c == '('; }, ' ');
  if (killer.find(" " + danger + " ") == killer.npos)
    throw Stuck{"it was " + hero()->killed_by + " that killed him"};
}

// What a Lie could swallow, nearest to it: a word, a monster, or a trap that says one.
static float NearestMeal(float x) {
  float nearest = INFINITY;
  auto consider = [&](float meal) {
    if (std::abs(meal - x) < std::abs(nearest - x)) nearest = meal;
  };
  for (int word = 0; word < std::ssize(WordCraft::horizontalWordCrafts); ++word)
    if (WordCraft::DoesIndexStillExist(word) &&
        Menu::mLexicon->ContainsAntonym(WordCraft::LooseWord(word).first))
      consider(WordCraft::WordCenter(word).x);
  for (const char* tag : {"monster", "trap_trigger"})
    for (const Ref<Object>& meal : FindAllTagged(tag)) consider(meal->transform().position().x);
  return nearest;
}

// Over the Lie, and at it from the other side. While it chews he stands back.
void Walkthrough::Drive(const std::string& word) {
  while (!Is(word, "lit")) {
    Ref<Object> lie = FindTagged("lie_monster");
    float x = lie ? lie->transform().position().x : 0, meal = NearestMeal(x);
    if (!lie || lie->Get<Lie>()->lieDetected || std::isinf(meal)) {
      Walk(0);
      Frame();
      continue;
    }
    int way = Towards(meal, x);
    float behind = (x - place().x) * static_cast<float>(way);
    if (behind > kBehindIt) {
      Walk(way);
      Frame();
    } else if (behind > -kLeapsOver && hero()->heroIsgrounded) {
      Walk(-way);
      Tap(Jump);
    } else {
      Stride(-way);
    }
  }
  Walk(0);
}

// A step out of the light, and back as soon as it draws itself up.
void Walkthrough::Lure(const std::string& name) {
  Ref<FearTail> tail = Find(name)->Get<FearTail>();
  int away = Towards(place().x, tail->transform().position().x);
  while (tail && tail->stingState() != FearTail::GOLDENLIGHT_EXPELLED) {
    bool strikes = tail->stingState() == FearTail::PREPARE_ATTACK ||
                   tail->stingState() == FearTail::ATTACK || hero()->isIntoxicated;
    float left = std::abs(place().x - tail->transform().position().x);
    bool goes = strikes ? !hero()->InsideGoldenSonar() : left > kNoticed;
    if (goes) Stride(strikes ? away : -away);
    else Walk(0), Frame();
  }
  Walk(0);
}
