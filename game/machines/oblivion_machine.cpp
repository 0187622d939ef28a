// The machine on the hill ("prologue/opening") that shreds every word of the world into letters.
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/play/menu.h"
#include "game/play/world.h"

namespace {

constexpr float shiverSpeed = 30;  // radians a second
constexpr float shiverAmount = 0.002f;
constexpr vec2 kSwing{300, 200};  // times that: units a second
constexpr vec2 kKick{-100, 0};    // a force, for letters that fall again

// It shakes as long as it is there. Letters lie in it, which its clip can let float and fall.
class OblivionMachine : public Component {
 public:
  Ref<Transform> letterDump, bodyWork;
  Ref<Object> headDummy;  // stands for the hero until there is one

  void Create() override {
    World::hero = headDummy;
    if (letterDump) lettersDumpOgGravity.resize(letterDump->object().children().size());
  }

  void Frame() override {
    if (!Menu::menuActive) Shiver();
  }

  // ---- for clips
  void StopLitterShiverAnimationEvent() { mStopLetterShiver = true; }

  void AiryLetters(bool condition) {
    if (!letterDump) return;
    std::vector<Object*> letters(letterDump->object().children().begin(),
                                 letterDump->object().children().end());
    for (size_t i = 0; i < std::min(letters.size(), lettersDumpOgGravity.size()); ++i) {
      Ref<Body> body = letters[i]->Get<Body>();
      if (condition) {
        lettersDumpOgGravity[i] = body->gravityScale;
        body->gravityScale = 1;
      } else {
        body->gravityScale = lettersDumpOgGravity[i];
        body->drag = 1;
        body->AddForce(kKick);
      }
      EnableLetterFriction(*letters[i], condition);
    }
  }

 private:
  void Shiver() {
    float turn = static_cast<float>(Time::now()) * shiverSpeed;
    vec2 by = vec2(std::sin(turn) * Random::Real(shiverAmount / 2, shiverAmount),
                   std::sin(turn + 1.5f) * Random::Real(shiverAmount, shiverAmount * 3)) *
              kSwing * Time::delta();
    bodyWork->Translate(by);
    if (mStopLetterShiver && letterDump) letterDump->Translate(-by);
  }

  // Each letter has two shapes: one that slides, and one that holds.
  static void EnableLetterFriction(const Object& letter, bool condition) {
    std::vector<Ref<Collider>> shapes = letter.GetAll<Collider>();
    if (shapes.size() < 2) return;
    shapes[0]->SetEnabled(!condition);
    shapes[1]->SetEnabled(condition);
  }

  std::vector<float> lettersDumpOgGravity;
  bool mStopLetterShiver = false;  // they lie still while all else shakes

  BOOST_DESCRIBE_CLASS(OblivionMachine, (Component),
                       (letterDump, bodyWork, headDummy, StopLitterShiverAnimationEvent,
                        AiryLetters),
                       (), ())
};

COMPONENTS(OblivionMachine);

}  // namespace
