// What kills the hero when he comes into it, and how he dies of it. A template says so itself:
//
//   "BoxCollider": {"trigger": true, "size": [4, 1]},
//   "Danger": {"death": {"animation": "crush_death", "sound": "crushed", "carries": true}}
//
// or names a death that many share, such as {"death": "spikes_death"}. Those stand in danger.cpp.
// An object that has the name of one as its tag needs no more.
//
// A danger to which more happens enters its death from its own file:
//
//   const Register<Death> death{{"trap_death", {.animation = "trap_death", .also = SnapShut}}};
#pragma once
#include <string>

#include "engine/object/object.h"
#include "game/foundation/register.h"

class Hero;

struct Death {
  static constexpr const char* kWhat = "death";
  enum Body {
    Falls,    // where it likes
    Rests,    // where he died
    Freezes,  // at once, even in the air
    Sinks,    // through the ground
    Drowns    // slowly, and his hands let go
  };

  enum Letters { Stay, Smash, Destroy };
  BOOST_DESCRIBE_NESTED_ENUM(Body, Falls, Rests, Freezes, Sinks, Drowns)
  BOOST_DESCRIBE_NESTED_ENUM(Letters, Stay, Smash, Destroy)

  std::string animation;  // the trigger of his clip, and the reason that is reported
  std::string sound;      // of the mixer's heroDeathAudio; none: it is heard elsewhere
  std::string chord = "chord_low";
  Body body = Falls;
  float arms = 0.15f;       // seconds until they are gone; below 0: they stay
  bool coverHelps = false;  // a white bubble keeps him alive
  bool deadToo = false;     // it gets hold of him even if he has died of something else
  bool carries = false;     // it takes him along if he was in the air,
  bool holds = false;       // or whatever he did
  bool breaksLift = false;  // the letter that he carries breaks, too
  bool unseen = false;      // there is nothing to look at, so the next life comes at once
  Letters letters = Stay;   // how letters end on it

  // ---- for dangers with a file of their own
  bool (*kills)(const Object& danger) = nullptr;       // none: always
  void (*also)(Hero& hero, Object& danger) = nullptr;  // as he dies
};
BOOST_DESCRIBE_STRUCT(Death, (),
                      (animation, sound, chord, body, arms, coverHelps, deadToo, carries, holds,
                       breaksLift, unseen, letters))

void Read(Death& out, const Data& data);

class Danger : public Component {
 public:
  Death death;

  static const Death* Of(const Object& thing);  // none: it is harmless

  void Check(Proof& proof) override;

 private:
  BOOST_DESCRIBE_CLASS(Danger, (Component), (death), (), ())
};
