// Feathers of golden light that drift into the last fight, one after the other, from either side.
// Who shuns a golden word shuns them, too; and where one lands something grows again.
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
  Loaded<Template> grows;  // there; none: nothing does
  Ref<Object> soil;        // on this, and goes with it

  void Check(Proof& proof) override {
    proof.Expect(bool(featherPrefab), "featherPrefab", "a feather, such as fight/healing_feather");
    proof.Expect(bool(spawnLeftPosition), "spawnLeftPosition", "where they come in from the left");
    proof.Expect(bool(spawnRightPosition), "spawnRightPosition",
                 "where they come in from the right");
    proof.Expect(!grows || soil, "soil", "the ground that is healed");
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
    if (!featherClone) return;
    if (Ref<Animator> flight = featherClone->GetBelow<Animator>()) flight->SetTrigger("exit");
  }
  // What grew there before may have lost its seeds by now.
  void Heal(vec3 place) {
    Ref<Object>& old = place.x < soil->transform().position().x ? left_ : right_;
    if (old) Destroy(old);
    old = Instantiate(grows, place);
    old->SetParent(soil);
  }
  void DeleteFeather() {
    if (!featherClone) return;
    if (grows) Heal(featherClone->transform().position());
    World::destroyOnDeathAdditionalGameObjects.Remove(featherClone);
    Destroy(featherClone);
  }

  Ref<Object> featherClone, left_, right_;

  BOOST_DESCRIBE_CLASS(HealingFeathers, (Component),
                       (period, featherPrefab, spawnLeftPosition, spawnRightPosition, grows, soil,
                        SwitchOn, SwitchOff),
                       (), ())
};

COMPONENTS(HealingFeathers);

}  // namespace
