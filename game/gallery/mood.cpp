#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/animation/controller.h"
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/camera/moods.h"

namespace {

// In a showroom whoever comes in finds another light, which falls on him too.
class Mood : public Component {
 public:
  std::string mood;   // a state of the air
  Ref<Animator> air;  // it knows each by its place among them, and so does who comes in

  // Where nobody has come in yet, the first one holds.
  void Create() override {
    if (Find<Mood>().get() == this) Moods::now = mood;
  }

  void TriggerEnter(Collider& other) override {
    Moods::now = mood;
    air->SetInt("mood", Number());
    if (Ref<Animator> guest = other.object().Get<Animator>()) guest->SetInt("mood", Number());
  }

  void Check(Proof& proof) override {
    proof.ExpectState(air, mood, "mood");
    if (air && air->CanBeIn(mood))
      proof.Expect(air->controller->LeadsSomewhere("mood", Number()), "mood",
                   Log::Join("a way to \"", mood, "\" when \"mood\" is ", Number()));
  }

 private:
  int Number() const {
    const auto& moods = air->controller->layers[0].states;
    auto state = std::ranges::find(moods, mood, &Controller::State::name);
    return static_cast<int>(state - moods.begin());
  }

  BOOST_DESCRIBE_CLASS(Mood, (Component), (mood, air), (), ())
};

COMPONENTS(Mood);

}  // namespace
