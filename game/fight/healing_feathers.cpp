// Feathers of golden light that drift into the last fight, one after the other, from either side.
// Who shuns a golden word shuns them, too.
#include "engine/animation/animator.h"
#include "engine/graphics/text_mesh.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "game/foundation/random_tools.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kLeaves = 0.5f;  // of a period
constexpr float kGone = 0.9f;    // of a period
constexpr const char* kLight =
    "healing_feather_animation/Wordcraft_Sonar_Gold/Wordcraft_Sonar_animation";

class HealingFeathers : public Component {
 public:
  float period = 4;  // seconds
  Loaded<Template> featherPrefab;
  Ref<Transform> spawnLeftPosition, spawnRightPosition;

  void Check(Proof& proof) override {
    proof.Expect(bool(featherPrefab), "featherPrefab", "a feather, such as fight/healing_feather");
    proof.Expect(bool(spawnLeftPosition), "spawnLeftPosition", "where they come in from the left");
    proof.Expect(bool(spawnRightPosition), "spawnRightPosition",
                 "where they come in from the right");
  }

  void SwitchOn() {
    SwitchOff();
    CallEvery(period, period, &HealingFeathers::TriggerNextFeather);
  }
  // The one that is there drifts on.
  void SwitchOff() { CancelCalls(&HealingFeathers::TriggerNextFeather); }

 private:
  void TriggerNextFeather() {
    EnterFeather();
    CallIn(kLeaves * period, &HealingFeathers::ExitFeather);
    CallIn(kGone * period, &HealingFeathers::DeleteFeather);
  }

  void EnterFeather() {
    bool from_left = myClasses::MyRandom::TossACoin();
    const Ref<Transform>& place = from_left ? spawnLeftPosition : spawnRightPosition;
    featherClone = World::MakeForThisLife(featherPrefab, place->position());
    if (!featherClone) return;
    if (from_left) {
      featherClone->transform().SetLocalScale(vec2(-1, 1));
      if (Ref<TextMesh> word = featherClone->GetBelow<TextMesh>())
        word->transform().SetLocalScale(vec2(-1, 1));  // so it is read as ever
    }
    if (Ref<Object> light = featherClone->Child(kLight))
      WordCraft::healingFeather = light->Get<CircleCollider>();
  }

  // A death may have taken it.
  void ExitFeather() {
    if (Ref<Animator> flight = featherClone ? featherClone->GetBelow<Animator>() : nullptr)
      flight->SetTrigger("exit");
  }
  void DeleteFeather() {
    if (!featherClone) return;
    World::destroyOnDeathAdditionalGameObjects.Remove(featherClone);
    Destroy(featherClone);
  }

  Ref<Object> featherClone;

  BOOST_DESCRIBE_CLASS(HealingFeathers, (Component),
                       (period, featherPrefab, spawnLeftPosition, spawnRightPosition, SwitchOn,
                        SwitchOff),
                       (), ())
};

COMPONENTS(HealingFeathers);

}  // namespace
