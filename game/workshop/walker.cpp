#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/foundation/random_tools.h"
#include "game/input/my_input.h"
#include "game/ui/mobile_manager.h"

namespace {

constexpr float kFeet = 0.4f, kSole = 0.1f;    // half their width; how deep they feel the ground
constexpr float kHands = 0.7f, kReach = 1.1f;  // how high and how far they are
constexpr float kBurdened = 0.5f;              // of its speed, when it holds on to something
constexpr float kPull = 1.4f;                  // of that one: the thing rubs on the ground

// Goes, jumps and holds on to things when the player says so, on whatever device.
class Walker : public Component {
 public:
  float speed = 5, jump = 1600;
  Layers ground;                         // what it stands on and can hold
  std::vector<Loaded<AudioClip>> steps;  // one of them at each step

  void PlayStep() {
    object().Get<AudioSource>()->PlayOver(myClasses::MyRandom::RandomElement(steps));
  }

  void Start() override {
    body_ = object().Get<Body>();
    animator_ = object().Get<Animator>();
    MobileManager* hud = MobileManager::Instance.get();
    if (hud && hud->actionButtonfaded) hud->FadetoggleActionButton();
  }

  void Frame() override {
    if (Time::scale() == 0) return;  // or the jumps of a pause would add up
    float way = MyInput::GetHorizontalAxisValue();
    bool stands = Stands();
    Ref<Body> burden = stands && MyInput::ActionKeyPressed() ? InReach() : nullptr;
    if (stands && MyInput::JumpKeyDown()) body_->AddForce({0, jump});
    if (way != 0 && !burden) transform().SetLocalScale(vec2(way < 0 ? -1 : 1, 1));
    body_->velocity.x = way * speed * (burden ? kBurdened : 1);
    if (burden && way * transform().local_scale().x < 0)
      burden->velocity.x = body_->velocity.x * kPull;
    animator_->SetBool("stands", stands);
    animator_->SetBool("walks", way != 0);
    animator_->SetBool("holds", bool(burden));
  }

 private:
  bool Stands() const {
    for (float side : {-kFeet, kFeet}) {
      vec2 foot = vec2(transform().position()) + vec2(side, kSole);
      if (Physics::Ray(foot, {0, -1}, 2 * kSole, ground)) return true;
    }
    return false;
  }

  // What stands before it and can be moved.
  Ref<Body> InReach() const {
    vec2 hands = vec2(transform().position()) + vec2(0, kHands);
    RayHit hit = Physics::Ray(hands, {transform().local_scale().x, 0}, kReach, ground);
    Ref<Body> body = hit ? hit.collider->body() : nullptr;
    return body && !body->kinematic ? body : nullptr;
  }

  Ref<Body> body_;
  Ref<Animator> animator_;

  BOOST_DESCRIBE_CLASS(Walker, (Component), (speed, jump, ground, steps, PlayStep), (), ())
};

COMPONENTS(Walker);

}  // namespace
