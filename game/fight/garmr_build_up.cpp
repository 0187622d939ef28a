// What the hound (Garmr) lets fall turns into hate, while he can only watch:
//
//   {"template": "fight/hound_letters", "name": "grudge", "position": [46, 0]},
//   {"template": "wake", "position": [38, 0],
//    "ActivationTrigger": {"activationObjects": ["grudge"]}}
#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/foundation/object_tree.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kFall = 8.5f;    // seconds
constexpr float kGrows = 10.5f;  // seconds

class GarmrBuildUp : public Component {
 public:
  std::vector<Ref<Object>> letters;  // until something comes out of them
  Loaded<Template> hateBuildUpPrefab, hatePrefab;

  void Activate() {
    if (Ref<Animator> fall = myClasses::AnimationManager::GetMainAnimator(object()))
      fall->SetTrigger("activate");
    CallIn(kFall, &GarmrBuildUp::SwitchHateLetter);
    if (Ref<HeroController> hero = HeroController::Instance())
      hero->blockMovent.By(*this, {.rests = true});
    CinematicOverlayCamera::Show();
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(hateBuildUpPrefab), "hateBuildUpPrefab", "what its letters become first");
    proof.Expect(bool(hatePrefab), "hatePrefab", "a hate, such as monsters/hate");
  }

 private:
  void SwitchHateLetter() {
    Ref<Object> figure = World::MakeForThisLife(hateBuildUpPrefab, transform().position());
    for (const Ref<Object>& letter : letters) letter->SetActive(false);
    Run(LetItOut(figure));
  }

  Routine LetItOut(Ref<Object> figure) {
    co_await Seconds(kGrows);
    vec3 place = figure ? MarkOf(*figure) : transform().position();
    if (figure) figure->SetActive(false);
    Ref<Object> hate = World::MakeForThisLife(hatePrefab, place);
    ComeBackAsHate(place);
    CinematicOverlayCamera::Hide();
    co_await EndOfFrame();
    if (hate) hate->Send("Activate");
    if (Ref<HeroController> hero = HeroController::Instance()) hero->LetGo(*this);
  }

  // A figure may mark where the hate gets up.
  static vec3 MarkOf(const Object& figure) {
    Ref<Object> first = figure.Child(0), mark = first ? first->Child(4) : nullptr;
    return (mark ? *mark : figure).transform().position();
  }

  // After a death he needn't see all of it again.
  void ComeBackAsHate(vec3 place) const {
    Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
    SegmentThing* thing = segment ? segment->Thing(object()) : nullptr;
    if (!thing) return;
    thing->prefab = hatePrefab;
    thing->position = segment->transform().ToLocal(place);
  }

  BOOST_DESCRIBE_CLASS(GarmrBuildUp, (Component),
                       (letters, hateBuildUpPrefab, hatePrefab, Activate), (), ())
};

COMPONENTS(GarmrBuildUp);

}  // namespace
