// Dust, rain, sparks, ink: many small pictures that come, drift and go.
//
// A preset is a template that has one of these, such as
// content/templates/particles/debris_dust.json. It is made like every other:
// Instantiate(Load<Template>("particles/debris_dust"), place).
#pragma once
#include <span>
#include <vector>

#include "engine/graphics/renderer.h"
#include "engine/graphics/sprite.h"

// What a value may lie between; data says [least, most], or one number.
struct Range {
  float least, most;
  Range(float value = 0) : least(value), most(value) {}
  Range(float least, float most) : least(least), most(most) {}
  float Draw() const;  // by chance
  friend bool operator==(const Range&, const Range&) = default;
};
void Read(Range& out, const Data& data);

// Colours through a life that lasts from 0 to 1: {"0": "#1a140d00", "0.2": "#1a140d"}.
struct Gradient {
  struct Key {
    float time;
    Color color;
  };
  std::vector<Key> keys;  // by time; none: white
  Color At(float time) const;
};
void Read(Gradient& out, const Data& data);

struct Particle {
  vec2 position, velocity;  // in the world; seen from the object when they are attached to it
  float angle, spin;        // degrees, and degrees per second
  float size;
  float age, lifetime;  // seconds
  float rank;           // from 0 to 1; those of the lowest ranks are masked first
};

class ParticleSystem : public Renderer {
 public:
  struct Burst {
    float time = 0;  // seconds since play began, in every round of a loop
    int count = 0;
    BOOST_DESCRIBE_CLASS(Burst, (), (time, count), (), ())
  };

  Loaded<Sprite> sprite;  // none: little squares

  // ---- how many
  int count = 1000;  // that live at once, at the most
  int masked = 0;    // so many of them can't be seen
  float rate = 0;    // that come in a second
  std::vector<Burst> bursts;
  float duration = 5;          // seconds that it plays
  bool loop = true;            // then it begins anew
  bool emission = true;        // without it none come by themselves, and the others go on
  bool autoplay = true;        // whenever its object is activated
  bool prewarmed = false;      // begins as if it had played for a whole life
  bool removesItself = false;  // its object goes with the last one

  // ---- how they begin
  vec2 area{0};  // size of the box about the object in which they come
  Range lifetime = 1, size = 0.1f, angle, spin;
  vec2 velocity{0};  // turned and mirrored like the object
  Range scatter;     // speed that is added in any direction

  // ---- how they go on
  vec2 gravity{0};
  float drag = 0;     // share of the speed that is lost in a second, at first
  float wander = 0;   // how much the air sways them
  float growth = 0;   // share of the size that is added in a second
  float stretch = 0;  // seconds of flight along which they are drawn
  Gradient colors;
  bool attached = false;  // they move along with the object

  void Play();
  void Stop();  // none come any more, and those that live go on
  bool playing() const { return playing_; }
  void Emit(int number);  // at once, whether it plays or not
  void Clear();
  void Simulate(float seconds);                           // moves on by so much at once
  std::span<Particle> particles() { return particles_; }  // those that live

  Bounds bounds() const override;
  void Draw(Batch& batch) override;
  void Enabled() override;
  void Late() override;

 private:
  void MoveOn(float seconds);
  void Bear(float age);
  void Move(Particle& particle, float seconds) const;
  void LeaveAfterTheLast();

  std::vector<Particle> particles_;
  bool playing_ = false;
  double clock_ = 0;  // seconds since play began
  float owed_ = 0;    // the part of a particle that has not come yet
  uint32_t born_ = 0;

  BOOST_DESCRIBE_CLASS(ParticleSystem, (Renderer),
                       (sprite, count, masked, rate, bursts, duration, loop, emission, autoplay,
                        prewarmed, removesItself, area, lifetime, size, angle, spin, velocity,
                        scatter, gravity, drag, wander, growth, stretch, colors, attached, Play,
                        Stop, Emit),
                       (), ())
};
