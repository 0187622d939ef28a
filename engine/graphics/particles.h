// Dust, rain, sparks, ink: many small pictures that come, drift and go.
//
// A preset is a template with one of these, such as content/templates/particles/dust.json; it is
// made like every other:  Instantiate(Load<Template>("particles/dust"), place).
#pragma once
#include <span>
#include <vector>

#include "engine/graphics/renderer.h"

// What a value may lie between; data says [least, most], or one number.
struct Range {
  float least = 0, most = 0;
  Range() = default;
  Range(float value) : least(value), most(value) {}
  Range(float from, float to) : least(from), most(to) {}
  friend bool operator==(const Range&, const Range&) = default;
};
void Read(Range& out, const Data& data);

// Colours through a life from 0 to 1: their tints and how opaque they are go by keys of their own.
struct Gradient {
  struct Tint {
    float time = 0;
    Color color;  // its alpha has no meaning
    BOOST_DESCRIBE_CLASS(Tint, (), (time, color), (), ())
  };
  struct Alpha {
    float time = 0, alpha = 1;
    BOOST_DESCRIBE_CLASS(Alpha, (), (time, alpha), (), ())
  };
  std::vector<Tint> tints;    // in the order of their times; none: white
  std::vector<Alpha> alphas;  // none: opaque
  Color At(float time) const;
  BOOST_DESCRIBE_CLASS(Gradient, (), (tints, alphas), (), ())
};

struct Particle {
  vec2 position{0}, velocity{0};  // in the world, or seen from the object: see `attached`
  float angle = 0, spin = 0;      // degrees, and degrees per second
  float size = 1;
  float age = 0, lifetime = 1;  // seconds
  int number = 0;               // its place among `count`
};

class ParticleSystem : public Renderer {
 public:
  struct Burst {
    float time = 0;  // since play began, again in every round of a loop
    int count = 0;
    BOOST_DESCRIBE_CLASS(Burst, (), (time, count), (), ())
  };

  Asset<Sprite> sprite;  // none: small squares

  // ---- how many
  int count = 100;  // the most that live at once
  int masked = 0;   // so many of those can't be seen
  float rate = 10;  // how many come in a second
  std::vector<Burst> bursts;
  float duration = 5;    // seconds of play until it begins anew, or ends
  bool loop = true;      // begins anew
  bool emission = true;  // off: none come by themselves, those that live go on
  bool autoplay = true;
  bool prewarmed = false;      // begins as if it had played for a whole life
  bool removesItself = false;  // destroys its object after the last one

  // ---- how they begin
  vec2 area{0};  // size of the box in which they come, about the object
  Range lifetime{1}, size{0.1f}, angle{0}, spin{0};
  vec2 velocity{0};
  float scatter = 0;  // speed added in any direction

  // ---- how they go on
  vec2 gravity{0};
  float drag = 0;     // part of the velocity that is lost in a second
  float wander = 0;   // how strongly the air pushes them about
  float growth = 0;   // units per second
  float stretch = 0;  // seconds of their flight that they are drawn along
  Gradient colors;
  bool attached = false;  // they move along with the object

  void Play();
  void Stop();  // none come any more, those that live go on
  bool playing() const { return playing_; }
  void Emit(int number);  // at once, whether it plays or not
  void Clear();
  void Simulate(float seconds);                           // moves on by so much at once
  std::span<Particle> particles() { return particles_; }  // those that live

  Bounds bounds() const override;
  void Draw(Batch& batch) override;
  void Start() override;
  void Late() override;

 private:
  std::vector<Particle> particles_;
  bool playing_ = false;

  BOOST_DESCRIBE_CLASS(ParticleSystem, (Renderer),
                       (sprite, count, masked, rate, bursts, duration, loop, emission, autoplay,
                        prewarmed, removesItself, area, lifetime, size, angle, spin, velocity,
                        scatter, gravity, drag, wander, growth, stretch, colors, attached, Play,
                        Stop, Emit, Clear, Simulate),
                       (), ())
};
