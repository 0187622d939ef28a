// A nib that hurts nobody. It hangs on a rope from two anchors, and points at the hero wherever he
// goes: see monsters/watching_nib.
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/environment/rope.h"
#include "game/foundation/object_tree.h"
#include "game/play/world.h"

namespace {

constexpr float kNearest = 3;        // units from its root: there it curls most,
constexpr float kFarthest = 24;      // and there not at all
constexpr float kMostCurled = 9;     // units to each side
constexpr float kUncurls = 0.7937f;  // of the way there, for each unit of curl

float Curl(float distance) {
  if (distance > kFarthest) return 0;
  return distance < kNearest ? kMostCurled : std::log(distance / kFarthest) / std::log(kUncurls);
}

class FearSting : public Component {
 public:
  Ref<Transform> fearSting;                         // the nib
  Ref<Transform> tailStartPoint1, tailStartPoint2;  // its root, and where it goes on from there
  Ref<Rope> tailRope;                               // of the type "fearTail"
  float stingOffsetY = -0.5f;                       // of him that it points at
  float sineQuotient = 2, sineFactor = 2;           // how slowly it sways, and how far

  void Start() override {
    ropeJoints = myClasses::ArrayManager::GetChildrenTransforms(tailRope->object(), true, false);
  }

  void Step() override {
    if (World::hero) LookAt(vec2(World::hero->transform().position()) + vec2(0, stingOffsetY));
    Hang();
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(fearSting), "fearSting", "its nib");
    proof.Expect(tailStartPoint1 && tailStartPoint2, "tailStartPoint1", "two anchors");
    proof.Expect(tailRope && tailRope->object().children().size() > 4, "tailRope",
                 "a Rope with five joints or more");
  }

 private:
  void LookAt(vec2 place) {
    vec2 way = place - vec2(fearSting->position());
    if (way != vec2(0)) fearSting->SetAngle(glm::degrees(std::atan2(way.y, way.x)) - 90);
  }

  // The first two joints stay at the nib. What hangs from the others is pushed to both sides.
  void Hang() {
    vec2 root(tailStartPoint1->position()), way = root - vec2(fearSting->position());
    float distance = std::max(glm::length(way), 0.1f);
    auto sway = static_cast<float>(std::cos(Time::now() / sineQuotient)) * sineFactor / distance;
    float aside = Curl(distance) + sway;
    size_t count = ropeJoints.size();
    ropeJoints[count - 1]->SetPosition(root);
    ropeJoints[count - 2]->SetPosition(vec2(tailStartPoint2->position()));
    for (size_t i = 2; i + 2 < count; ++i) {
      Transform& joint = *ropeJoints[i];
      joint.SetPosition(root - way * (static_cast<float>(count - i) / static_cast<float>(count)));
      vec2 on(ropeJoints[i - 1]->position() - joint.position());
      joint.SetAngle(glm::degrees(std::atan2(on.y, on.x)));
      if (i % 2 == 0) aside = -aside;
      if (Ref<Object> bend = joint.object().Child(0))
        bend->transform().SetLocalPosition(vec2(bend->transform().local_position().x, aside));
    }
  }

  std::vector<Ref<Transform>> ropeJoints;

  BOOST_DESCRIBE_CLASS(FearSting, (Component),
                       (fearSting, tailStartPoint1, tailStartPoint2, tailRope, stingOffsetY,
                        sineQuotient, sineFactor),
                       (), ())
};

COMPONENTS(FearSting);

}  // namespace
