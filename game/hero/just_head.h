// The hero's first form: a head that rolls until it finds a body, and then becomes him.
#pragma once
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/template.h"

class JustHead : public Component {
 public:
  Loaded<Template> heroPrefab;  // what it becomes

  Ref<Transform> thisTransform;
  Ref<Body> thisRigidBody;
  bool headIsGrounded = false;
  bool wallCollision = false;  // it bounces off one
  bool blockMovement = false;
  bool fallingOfDump = true;  // it still falls into the game

  void Shine();                       // it has come to rest in a word, and wakes
  void PlayingIntro(bool condition);  // false: it is the player's
  bool plays_intro() const { return playing_intro_; }
  void PushOut(const Transform& wall);
  void ResetWallCollision() { wallCollision = false; }
  void Bounce();
  void BreakFall() { thisRigidBody->velocity.y = 0; }
  void GroundCollision(bool condition) { ground_collision_ = condition; }  // it has landed
  void RepositionOnGroundTouch();

  void Start() override;
  void Step() override;
  void Frame() override;
  void ContactBegin(const Contact& contact) override;
  void TriggerEnter(Collider& other) override;

 private:
  void MoveHead();
  void Freeze(float turn_speed);
  void InstantiateHero(Object& body);
  Routine DisableCollider(float waitTime, Ref<Collider> collider);

  bool ground_collision_ = false;
  bool rolling_ = true;  // nothing has slowed it yet
  bool playing_intro_ = true;
  bool body_found_ = false;
  float half_width_ = 0;
  float first_bump_ = 0;  // where a wall threw it, and how often since
  int bumps_ = 0;
  float over_ = 0;  // the way in which it flies on as soon as there is air ahead
  Ref<Animator> animator_;
  float start_rotation_ = 0, turned_ = 1, turn_speed_ = 0;  // on its way to upright, 0 to 1

  BOOST_DESCRIBE_CLASS(JustHead, (Component),
                       (heroPrefab, PlayingIntro, ResetWallCollision, Bounce, BreakFall,
                        GroundCollision, RepositionOnGroundTouch),
                       (), ())
};
