#include "engine/object/object.h"
#include "game/camera/dynamic_zoom_trigger.h"
#include "game/cinematics/camera_focus.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/sound/audio.h"
#include "game/world/additional_objects_to_trigger.h"
#include "game/world/trigger.h"

namespace {

constexpr float kOpens = 5.1f;  // seconds until it has said so

// The gate to the first word scrambler.
void OpenTutorialGate(Trigger& gate) {
  AdditionalObjectsToTrigger::TriggerAnimation(AdditionalObjectsToTrigger::TUTORIAL_GATE);
  if (Menu::wordScramblerTutButtonTextShownDone) return gate.PlayClip();
  if (Ref<Audio> voice = gate.object().Get<Audio>()) voice->Sound("open");
  Hero::inScrambleTutorialCinematic = true;
  gate.CallIn(kOpens, &Trigger::PlayClip);
}
const Register<TriggerKind> kind{{"craft_platform", {.act = OpenTutorialGate}}};

// Where the first word scrambler is shown: whoever has used it already, and died there, sees less
// of that. What comes after the scene waits until its clip says "ActivateTriggersAfterCinematic".
//
//   "CraftPlatformTriggerSetup": {"changeCameraFocusScripts": ["glance", "long look"]}
class CraftPlatformTriggerSetup : public Component {
 public:
  Ref<Object> triggerAfterCinematic;
  std::vector<Ref<ChangeCameraFocus>> changeCameraFocusScripts;  // who knows it; who doesn't
  Ref<DynamicZoomTrigger> dynamicZoomTriggerScript;              // for who doesn't

  void ActivateTriggersAfterCinematic() {
    if (triggerAfterCinematic) triggerAfterCinematic->SetActive(true);
  }

  void Start() override {
    if (!Menu::wordScramblerTutButtonTextShownDone) return;
    for (size_t i = 0; i < changeCameraFocusScripts.size(); ++i)
      changeCameraFocusScripts[i]->SetEnabled(i == 0);
    if (dynamicZoomTriggerScript) dynamicZoomTriggerScript->SetEnabled(false);
  }

 private:
  BOOST_DESCRIBE_CLASS(CraftPlatformTriggerSetup, (Component),
                       (triggerAfterCinematic, changeCameraFocusScripts, dynamicZoomTriggerScript,
                        ActivateTriggersAfterCinematic),
                       (), ())
};

COMPONENTS(CraftPlatformTriggerSetup);

}  // namespace
