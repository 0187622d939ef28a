// A rope that is cut by its word: what hangs on it falls, and its end swings.
#include "engine/physics/body.h"
#include "engine/physics/hinge_joint.h"
#include "game/foundation/object_tree.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"
#include "game/world/assets.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kLetterFallsAfter = 0.3f;  // seconds
constexpr vec2 kSwings{200, 100};          // the force on it when it is cut
constexpr int kEnd = 5;                    // what is left of it: its place below the thing

// It stays for as long as the rope stays cut.
void LeaveEnd(const Assets& rope, Ref<Object> end, Object& segment) {
  end->SetParent(segment);
  const SegmentThing* thing = World::segment ? World::segment->Thing(rope.object()) : nullptr;
  bool comes_back = thing && thing->reset;
  (comes_back ? World::destroyOnDeathAdditionalGameObjects : World::additionalGameObjects)
      .push_back(end);
}

Routine Unhinge(Ref<HingeJoint> joint) {
  co_await Seconds(kLetterFallsAfter);
  if (joint) Destroy(joint);
}

void LetFall(Assets& rope, LetterBehaviour& letter) {
  letter.origin.thisLifeOnly = true;
  World::destroyOnDeathAdditionalGameObjects.push_back(letter.originalParent->object());
  Ref<HingeJoint> joint = letter.object().Get<HingeJoint>();
  if (!joint) return;
  if (joint->connected) joint->connected->AddForce(kSwings);
  rope.Run(Unhinge(joint));
}

void Cut(Assets& rope, bool on, const std::string&) {
  if (!on || std::exchange(rope.alreadyDone, true)) return;
  Object& object = rope.object();
  myClasses::TellFirst(object, "ChangeResetsInWorldArray");
  Ref<World> world = World::Instance();
  if (std::ssize(object.children()) > kEnd && world && world->spawnParent)
    LeaveEnd(rope, object.Child(kEnd), world->spawnParent->object());
  rope.SwitchObject(0, true);
  if (Ref<LetterBehaviour> letter = object.GetBelow<LetterBehaviour>()) LetFall(rope, *letter);
  rope.MakeWordPlain();
  object.SendToAny("ReplaceAsset");
}

const Register<ThingKind> kind{{"CutRope", {.act = Cut}}};

}  // namespace
