// What the clips of the trumpets say, and a place of their own where he is blown away. It stands
// beside their animator.
#include "engine/physics/collider.h"
#include "engine/resources/template.h"
#include "game/foundation/part_of.h"
#include "game/machines/propaganda.h"
#include "game/monsters/lie.h"
#include "game/play/world.h"

namespace {

class PropagandaTrigger : public PartOf<Propaganda> {
 public:
  Ref<Object> propagandaAnker;         // stays where it stood, once its clip lets go of that
  Loaded<Template> liePrefab;          // what may be left of them,
  Ref<Transform> lieInstantiationPos;  // and where

  void Check(Proof& proof) override {
    PartOf::Check(proof);
    proof.Expect(!liePrefab || lieInstantiationPos, "lieInstantiationPos", "a place for the Lie");
  }

  void TriggerStay(Collider& other) override {
    if (other.object().tag() == "Player") whole().BlowAtOnce();
  }

  // ---- how they are put up
  void BuildUpReady() { whole().buildReady = true; }
  void AnkerDown() { whole().ankerDown = true; }
  void EnableAllTrumpetParticles() { whole().EnableAllTrumpetParticles(); }
  void PlayPropagandaMusic() { whole().PlayPropagandaMusic(); }

  // ---- what is left of them
  void DeparentPropagandaAnker() {
    if (!propagandaAnker) return;
    World::GiveToSegment(*propagandaAnker);
    World::additionalGameObjects.push_back(propagandaAnker);
  }

  // It runs ahead of him, and they are gone.
  void SwitchLieDummy() {
    Ref<Object> made = World::MakeForThisLife(liePrefab, lieInstantiationPos->position());
    if (!made) return;
    World::GiveToSegment(*made);
    Lie& lie = *made->Get<Lie>();
    lie.forceWalkWithHeroDistance = true;
    lie.heroDistanceToForceWalk = kRunsFrom;
    lie.forcedWalkDirection = 1;
    lie.actualSpeed = kSetsOut;
    lie.Run(lie.EnableAllColliders(true, 0, false));
    DisablePropaganda();
  }
  void DisablePropaganda() { whole().object().SetActive(false); }

  // From the next death on the place sounds as each ReplaceInstantiationAsset here says.
  void SwitchAmbientAudioSwitcher() { object().SendToAny("ReplaceAsset"); }

 private:
  static constexpr float kRunsFrom = 18;  // units before him
  static constexpr float kSetsOut = 2;    // units a second

  BOOST_DESCRIBE_CLASS(PropagandaTrigger, (Component),
                       (propagandaAnker, liePrefab, lieInstantiationPos, BuildUpReady, AnkerDown,
                        EnableAllTrumpetParticles, PlayPropagandaMusic, DeparentPropagandaAnker,
                        SwitchLieDummy, DisablePropaganda, SwitchAmbientAudioSwitcher),
                       (), ())
};

COMPONENTS(PropagandaTrigger);

}  // namespace
