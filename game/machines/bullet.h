// A bullet ("machines/bullet") kills the hero, unless something was in its way: it springs off
// walls and off the light of shelter words, and bursts on letters and on him, where everybody sees
// it. What has sprung off hurts nobody, falls and fades.
#pragma once
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/physics/physics.h"

class Animator;
class Hero;

class Bullet : public Component {
 public:
  // ---- set by its template
  Ref<SpriteRenderer> picture;
  float collisionRayLength = 0.5f;  // so far ahead it feels what is in its way:
  Layers stoppedBy;                 // him, walls and letters, and the layer of lights
  bool smallBullet = false;         // it springs off more softly

  bool shoot = false;     // it flies
  bool firsthit = false;  // something has stopped it

  void Fly(const Transform& muzzle, float speed, Ref<Transform> at);  // none: straight on
  void ResetBullet();  // out of sight, until it is fired again

  void Create() override;
  void Step() override;
  void TriggerStay(Collider& other) override;

 private:
  void FollowTarget();
  void CheckWalls();
  void BounceBack(const RayHit& hit);
  void Burst();
  void Hit(Hero& hero);
  bool IsAbove(const Hero& hero) const;
  bool OnlyGrazes(const Collider& there) const;
  void Fade();

  Ref<Body> body_;
  Ref<Collider> shape_;
  Ref<Animator> animator_;
  Ref<Transform> target_;
  std::vector<RayHit> ahead_;
  float speed_ = 0;
  bool waits_ = false;         // while a board is open,
  vec2 flight_{0};             // and then it goes on like this
  float age_ = 0, spent_ = 0;  // seconds since it was fired, and since it sprang off

  BOOST_DESCRIBE_CLASS(Bullet, (Component),
                       (picture, collisionRayLength, stoppedBy, smallBullet, ResetBullet), (), ())
};
