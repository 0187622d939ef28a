// Questions to the physics: what a ray meets, what lies at a point, who can meet whom. The answers
// hold for the transforms and enabled flags as they are right now, and include triggers.
#pragma once
#include <vector>

#include "engine/math.h"
#include "engine/object/ref.h"
#include "engine/physics/layers.h"

class Collider;
class Object;

struct RayHit {
  Ref<Collider> collider;  // none when nothing was hit; the numbers are 0 then
  vec2 point{0}, normal{0};
  float distance = 0;  // from the start
  explicit operator bool() const { return static_cast<bool>(collider); }
};

class Physics {
 public:
  static constexpr float kGravity = -9.81f;

  // Of `direction` only the direction counts. A ray that starts inside a collider hits it at
  // distance 0; one without a direction or length meets what lies at its start. It passes through
  // the colliders of `except`: whoever looks out from within himself.
  static RayHit Ray(vec2 from, vec2 direction, float length, Layers layers = Layers::All(),
                    const Object* except = nullptr);
  static std::vector<RayHit> RayAll(vec2 from, vec2 direction, float length,
                                    Layers layers = Layers::All());  // nearest first
  // The same, for who looks in each frame and keeps the room for it.
  static void RayAll(vec2 from, vec2 direction, float length, Layers layers,
                     std::vector<RayHit>& all);
  static std::vector<Ref<Collider>> AllAt(vec2 point, Layers layers = Layers::All());

  // Which layers meet is up to the project; a pair can be switched in play. Rays don't care.
  static bool LayersMeet(int a, int b);
  static void SetLayersMeet(int a, int b, bool meet);

  // ---- for the engine's frame
  static void Open();  // takes the layers from the project
  static void Step();  // one step of simulation, then its trigger and contact events
  // What the simulation moves is drawn between its last two steps.
  static void ShowBetweenSteps(float share);
  static void ShowTruth();
};
