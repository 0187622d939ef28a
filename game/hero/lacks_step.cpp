// Who jumps at a wall that is a letter too high, and jumps at it again, sees the nearest letter
// offer itself as a step.
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/hero/hero_controller.h"
#include "game/play/how_he_moves.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

class LacksStep : public Component {
 public:
  void Start() override { hero_ = object().Get<HeroController>(); }

  // He is at the top of his jump.
  void Frame() override {
    const bool rises = hero_->thisRigidBody->velocity.y > kRises;
    if (hero_->heroIsgrounded && !rises) from_ = hero_->transform().position().y;
    if (std::exchange(rises_, rises) && !rises && !hero_->heroIsgrounded && IsWallTooHigh()) Miss();
  }

 private:
  static constexpr float kLetter = 1.65f;  // units that it is high
  static constexpr float kRises = 0.5f;    // units a second
  static constexpr float kBeforeHim = 1;   // units to the wall
  static constexpr float kOnTop = 0.3f;    // units behind its edge
  static constexpr float kSees = 45;       // units to the letter
  static constexpr double kForgets = 12;   // seconds

  // But not for whoever has a letter to stand on.
  bool IsWallTooHigh() const {
    const float way = hero_->facingRight ? 1 : -1;
    const vec2 highest(hero_->transform().position().x, from_ + HowHeMoves::Get().jumpHeight);
    const RayHit wall = Physics::Ray(highest, {way, 0}, kBeforeHim, World::staticJustGround);
    if (!wall) return false;
    const RayHit edge = Physics::Ray(wall.point + vec2(way * kOnTop, kLetter), {0, -1}, kLetter,
                                     World::staticJustGround);
    return edge && edge.distance > 0;
  }

  void Miss() {
    const bool again = Time::now() - missed_ < kForgets;
    missed_ = again ? -kForgets : Time::now();
    const Ref<Letter> step = again ? NearestLetter() : nullptr;
    if (step) step->letterBehaviour->myAnimator->SetTrigger("fidget");
  }

  Ref<Letter> NearestLetter() const {
    Ref<Letter> nearest;
    float away = kSees;
    for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
      if (!letter || !letter->is_within_his_reach()) continue;
      const float distance =
          glm::distance(letter->masterTransform->position(), hero_->transform().position());
      if (distance >= away) continue;
      away = distance;
      nearest = letter;
    }
    return nearest;
  }

  Ref<HeroController> hero_;
  float from_ = 0;  // the height at which he has jumped off
  bool rises_ = false;
  double missed_ = -kForgets;

  BOOST_DESCRIBE_CLASS(LacksStep, (Component), (), (), ())
};

COMPONENTS(LacksStep);

}  // namespace
