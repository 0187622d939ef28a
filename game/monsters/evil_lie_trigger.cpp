// Lies between the teeth of an evil trap. The first Lie that backs into them sets the trap off and
// disarms it, for it swallows what the trap says, but for its first letter. That word comes off,
// can be read above them both, and is eaten letter by letter.
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/foundation/part_of.h"
#include "game/hints/hint_system.h"
#include "game/machines/strap.h"
#include "game/monsters/lie.h"
#include "game/play/stage.h"

namespace {

constexpr float kHolds = 0.9f;          // seconds that the teeth hold it
constexpr float kOpensItsMouth = 0.3f;  // seconds
constexpr float kRises = 0.5f;          // seconds that the word takes to come off,
constexpr float kHangs = 0.6f;          // and to be read
constexpr float kEach = 0.3f;           // seconds that a letter takes into its mouth
constexpr float kAbove = 5.2f;          // units: so high over the ground it hangs,
constexpr float kGrows = 1.4f;          // so many times as large,
constexpr float kApart = 1.8f;          // and its letters so many times as far apart
constexpr float kSmall = 0.3f;          // of that, when it is swallowed
constexpr vec2 kMouth{0.5f, 1.3f};      // units before it, and above its soles
constexpr float kFallsApart = 3.2f;     // seconds: until what it says lies there

}  // namespace

class EvilLieTrigger : public PartOf<Strap> {
 public:
  std::vector<Ref<Transform>> letters;  // that say "evil"
  Ref<Transform> jaws;                  // crumple without it
  Ref<Collider> bars;                   // his way, while they are shut; goes down with them
  Ref<Object> remains;                  // its first letter, in which the Lie makes itself at home

  void TriggerEnter(Collider& other) override {
    Ref<Lie> lie = other.object().Get<Lie>();
    if (!triggerActive || other.object().tag() != "lie_monster" || !lie || lie->lieDetected) return;
    triggerActive = false;
    Strap& strap = whole();
    strap.Run(strap.ActivateIdle(0, true));
    strap.ActivateTrap(true);
    strap.lieTriggered = true;
    strap.HeroDied();
    Stage::beside.By(*lie, vec2(transform().position()));
    SwitchEvilToDocile(strap.object());
    if (bars) bars->SetEnabled(true);
    strap.Run(ActivateTruth(&strap, lie));
  }

  void Check(Proof& proof) override {
    PartOf::Check(proof);
    proof.Expect(letters.size() == 4 && jaws, "letters", "four pictures that say \"evil\"");
  }

 private:
  static void SwitchEvilToDocile(const Object& trap) {
    for (const Ref<Collider>& part : trap.GetAllBelow<Collider>(Include::Everything)) {
      part->SetEnabled(false);
      part->object().SetTag("Untagged");
    }
  }

  Routine ActivateTruth(Ref<Strap> strap, Ref<Lie> lie) {
    HintSystem::Solved(*this);
    lie->lieDetected = true;
    co_await Seconds(kHolds);
    strap->object().Get<Animator>()->SetEnabled(false);
    if (lie) lie->GoToInkularity();
    co_await Seconds(kOpensItsMouth);
    std::vector<Pose> worn;
    for (const Ref<Transform>& letter : letters) worn.push_back(letter->pose());
    const float all = kRises + kHangs + kEach * static_cast<float>(letters.size());
    for (float time = 0; lie && time < all; time += Time::delta()) {
      for (size_t i = 0; i < letters.size(); ++i) Serve(i, time, worn, *lie);
      co_await NextFrame();
    }
    if (lie) lie->Swallow({letters.at(letters.size() - 1)}, "evil");
    vec3 whole = jaws->local_scale();
    for (float left = kFallsApart; left > 0; left -= Time::delta()) {
      jaws->SetLocalScale(vec3(whole.x, whole.y * left / kFallsApart, 1));
      co_await NextFrame();
    }
    jaws->object().SetActive(false);
    if (remains) remains->SetActive(true);
  }

  // It comes off, hangs there beside the others, and goes into its mouth when its turn has come.
  void Serve(size_t i, float time, const std::vector<Pose>& worn, const Lie& lie) const {
    const float risen = Eased(time / kRises);
    const float eaten = Eased((time - kRises - kHangs) / kEach - static_cast<float>(i));
    const float middle = (worn.front().position.x + worn.back().position.x) / 2;
    const vec2 there(middle + (worn[i].position.x - middle) * kApart,
                     transform().position().y + kAbove);
    const float side = lie.justMonsterSprites->transform().local_scale().x;
    const vec2 mouth = vec2(lie.transform().position()) + kMouth * vec2(side, 1);
    Pose pose = worn[i];
    pose.position = vec3(Lerp(Lerp(vec2(pose.position), there, risen), mouth, eaten), 0);
    pose.angle = std::remainder(pose.angle, 360.0f) * (1 - risen);
    pose.scale *= Lerp(1, kGrows, risen) * Lerp(1, kSmall, eaten);
    letters[i]->SetPose(pose);
    if (eaten == 1 && i + 1 < letters.size()) letters[i]->object().SetActive(false);
  }
  static float Eased(float part) {
    part = Clamp01(part);
    return part * part * (3 - 2 * part);
  }

  bool triggerActive = true;

  BOOST_DESCRIBE_CLASS(EvilLieTrigger, (Component), (letters, jaws, bars, remains), (), ())
};
COMPONENTS(EvilLieTrigger);
