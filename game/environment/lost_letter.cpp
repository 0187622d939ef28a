// Shows what a danger does, before he can meet it: once he has come by, a bird loses a letter over
// it that nobody needs.
//
//   {"template": "lost_letter", "position": [9, 0], "reset": false, "LostLetter": {"letter": "n",
//   "from": [24, 12]}}
#include "engine/object/object.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/words/letter_behaviour.h"
#include "game/words/made_letter.h"

namespace {

constexpr float kLooksUp = 0.4f;          // seconds until he has seen where he is
constexpr vec2 kComes{8, -0.9f};          // units a second, with its load,
constexpr vec2 kGoes{10, 4.5f};           // and without it
constexpr float kBefore = 1.6f;           // seconds in which it is seen with it,
constexpr float kAfter = 3;               // and until nobody sees it any more
constexpr float kFlaps = 16;              // radians a second
constexpr float kOpens = 0.35f;           // of its width
constexpr vec3 kInItsClaws{0, -1.3f, 0};  // hangs what it carries

class LostLetter : public Component {
 public:
  std::string letter;
  Ref<Transform> from;  // there it lets go
  Ref<Transform> bird;

  void TriggerEnter(Collider& who) override {
    if (who.object().tag() == "Player" && !std::exchange(seen_, true)) Run(FlyBy());
  }

  void Check(Proof& proof) override {
    proof.Expect(letter.size() == 1, "letter", "one letter");
    proof.Expect(bool(from), "from", "a place above the danger");
    proof.Expect(bool(bird), "bird", "who loses it");
  }

 private:
  Routine FlyBy() {
    co_await Seconds(kLooksUp);
    bird->SetPosition(from->position() - vec3(kComes * kBefore, 0));
    bird->object().SetActive(true);
    const vec2 wings = bird->local_scale();
    Ref<LetterBehaviour> load = MakeLetter(letter[0], bird->position() + kInItsClaws, true);
    load->Take(*this);
    for (float time = -kBefore; time < kAfter; time += Time::delta()) {
      if (load && time >= 0) std::exchange(load, nullptr)->LetGo(*this);
      bird->Translate((load ? kComes : kGoes) * Time::delta());
      bird->SetLocalScale(wings * vec2(1 + kOpens * std::sin(kFlaps * time), 1));
      if (load) load->transform().SetPosition(bird->position() + kInItsClaws);
      co_await NextFrame();
    }
    bird->object().SetActive(false);
  }

  bool seen_ = false;

  BOOST_DESCRIBE_CLASS(LostLetter, (Component), (letter, from, bird), (), ())
};

COMPONENTS(LostLetter);

}  // namespace
