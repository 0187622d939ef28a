// A room without an end: whoever leaves the picture on one side comes back on the other, until
// somebody spells his way out. The template "infinity_room" has all that it needs.
#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/camera/camera_manager.h"
#include "game/foundation/object_tree.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/world/assets.h"

namespace {

constexpr float kOutOfSight = 2;       // units behind a portal whoever comes back appears
constexpr float kLetterHeight = 1.5f;  // units above the portal out of which a loose letter comes
constexpr float kLetterSpeed = 10;     // units a second, to the side
constexpr float kLongestWord = 14;     // units that he can push

// What is there only while the room has no end: its portals, at the edges of the picture, and
// whatever catches those who fall.
class PortalTriggers : public Component {
 public:
  Ref<Object> left, right;
  std::vector<Ref<Object>> triggerList;
  Ref<Transform> middle;  // of the picture

  void ActivateTriggers() {
    endless_ = true;
    float half = Camera::Main()->reach().x;
    for (auto [portal, way] : {std::pair(left, -half), {right, half}}) {
      portal->SetActive(true);
      portal->transform().SetPosition(
          vec2(middle->position().x + way, portal->transform().position().y));
    }
    Switch(true);
    Log::Game("Triggers Activated!!");
  }
  // The light of the portals stays, and what else stands at the edges.
  void Switch(bool on) {
    on = on && endless_;  // its end may have come while he was passing a portal
    for (const Ref<Object>& portal : {left, right}) portal->Get<Collider>()->SetEnabled(on);
    for (const Ref<Object>& trigger : triggerList) trigger->Get<Collider>()->SetEnabled(on);
  }
  void End() {
    endless_ = false;
    Switch(false);
  }
  void Check(Proof& proof) override {
    proof.Expect(left && right && middle, "left", "two portals, and the middle between them");
  }

 private:
  bool endless_ = false;

  BOOST_DESCRIBE_CLASS(PortalTriggers, (Component),
                       (left, right, triggerList, middle, ActivateTriggers), (), ())
};

// Tells the room and its gates "loop", and "escape" when it is over.
class InfinityRoomManager : public Component {
 public:
  std::vector<Ref<Assets>> gates;

  void EnableWordCraft() {
    if (std::exchange(loops_, true)) return;
    object().Get<PortalTriggers>()->ActivateTriggers();
    Tell(true, "loop");
  }
  void DeactivateInfinityRoom() {
    if (!std::exchange(loops_, false)) return;
    object().Get<PortalTriggers>()->End();
    Tell(false, "escape");
    myClasses::CameraManager::ChangeFocusToHero();
  }
  void Check(Proof& proof) override {
    proof.Expect(bool(object().Get<PortalTriggers>()), "gates", "PortalTriggers beside it");
  }

 private:
  void Tell(bool on, const char* word) {
    if (Ref<Animator> picture = object().Get<Animator>()) picture->SetBool("camera_centered", on);
    for (const Ref<Assets>& gate : gates) gate->ActivateAsset(on, word, nullptr);
  }
  bool loops_ = false;

  BOOST_DESCRIBE_CLASS(InfinityRoomManager, (Component),
                       (gates, EnableWordCraft, DeactivateInfinityRoom), (), ())
};

class InfinityRoomTriggers : public Component {
 public:
  enum Kind { enable_loop, run_left, run_right, fall };
  BOOST_DESCRIBE_NESTED_ENUM(Kind, enable_loop, run_left, run_right, fall)

  Kind triggerType = fall;
  Ref<Transform> respawnPoint;   // of what falls; none: the middle
  Ref<Animator> ikarusAnimator;  // is told "activate" when the loop begins

  void Start() override { room_ = object().GetAbove<PortalTriggers>(); }

  void EnableWordCraft() {
    room_->object().Get<InfinityRoomManager>()->EnableWordCraft();
    if (ikarusAnimator) ikarusAnimator->SetTrigger("activate");
  }

  void TriggerEnter(Collider& other) override {
    if (triggerType == enable_loop) return EnableWordCraft();
    if (triggerType == fall) return CatchFalling(other);
    Ref<Hero> hero = World::myHeroController;
    if (!hero || willBeam || justBeamed) return;
    if (other.object().tag() == World::letterTag) {
      sliding_.push_back(other.transform());
      if (hero->pushLetter()) pushed_.push_back({other.transform()});
    } else if (other.object().tag() == "Player" && !IsBeyond(hero->transform(), *portal(), 0)) {
      ForceRun(*hero);
    }
  }

  void TriggerStay(Collider& other) override {
    if (triggerType != run_left && triggerType != run_right) return;
    if (other.object().tag() == World::letterTag && !willBeam && !justBeamed)
      SlideIn(other.transform());
  }

  void Frame() override {
    if (!willBeam && !justBeamed) return;
    Ref<Hero> hero = World::myHeroController;
    if (!hero || Hero::heroDied) return EndCycle();
    for (const Companion& one : pushed_)
      if (one.letter) one.letter->Translate({one.distance - DistanceFrom(*hero, *one.letter), 0});
    if (willBeam && IsBeyond(hero->transform(), *portal(), kOutOfSight)) Beam(*hero);
    else if (justBeamed && IsBeyond(hero->transform(), *opposite(), kOutOfSight)) {
      hero->LetGo(*this);
      EndCycle();
    }
  }

 private:
  // ---- everything is told for the right side; on the left it is mirrored
  float side() const { return triggerType == run_right ? 1.0f : -1.0f; }
  Ref<Transform> portal() const {
    return (triggerType == run_right ? room_->right : room_->left)->transform();
  }
  Ref<Transform> opposite() const {
    return (triggerType == run_right ? room_->left : room_->right)->transform();
  }
  bool IsBeyond(const Transform& who, const Transform& door, float by) const {
    return (who.position().x - door.position().x) * side() > by;
  }

  static float DistanceFrom(const Hero& hero, const Transform& letter) {
    return letter.position().x - hero.transform().position().x;
  }

  // A loose letter that has slid out slides in on the other side.
  void SlideIn(Transform& letter) {
    if (!IsBeyond(letter, *portal(), 1)) return;
    letter.SetPosition(vec2(opposite()->position()) + vec2(0, kLetterHeight));
    if (Ref<Body> body = letter.object().Get<Body>()) body->velocity = {side() * kLetterSpeed, 0};
  }

  // He comes down beside it: what fell before him may lie there.
  void CatchFalling(Collider& other) {
    Ref<Body> body = other.body();
    bool is_he = other.object().tag() == "Player";
    if (!body || body->kinematic || (is_he && Hero::heroDied)) return;
    const Transform& place = respawnPoint ? *respawnPoint : *room_->middle;
    body->transform().SetPosition(vec2(place.position()) + vec2(is_he ? 1 : 0, 0));
    body->velocity.y = 0;
  }

  // He runs out, with what he pushes or carries.
  void ForceRun(Hero& hero) {
    if (hero.pullLetter && DistanceFrom(hero, *hero.pullLetter) * side() < 0)
      hero.ResetPushLetter();  // it is behind him
    bool burdened = hero.letterLifted() || hero.pushLetter();
    hero.blockMovent.By(*this,
                        {.runs = side() * (burdened ? hero.pushingSpeed() : hero.runningSpeed())});
    if (hero.letterLifted()) hero.animator->SetFloat("walkIdleIndex", 1);
    if (hero.pushLetter()) hero.animator->SetFloat("pushWalkIndex", 1);
    for (Companion& one : pushed_)
      if (one.letter) one.distance = DistanceFrom(hero, *one.letter);
    // Those that he has let go of stay behind.
    std::erase_if(pushed_, [&](const Companion& one) {
      float ahead = one.distance * side();
      return !one.letter || !hero.pushLetter() || ahead < 0 || ahead > kLongestWord;
    });
    willBeam = true;
    room_->Switch(false);
    object().Get<Collider>()->SetEnabled(true);  // this one goes on with him
  }

  void Beam(Hero& hero) {
    float way = opposite()->position().x - side() * kOutOfSight - hero.transform().position().x;
    hero.transform().Translate({way, 0});
    justBeamed = true;
    willBeam = false;
  }

  void EndCycle() {
    justBeamed = willBeam = false;
    pushed_.clear();
    for (const Ref<Transform>& letter : sliding_)  // he may have kicked it out as he ran
      if (letter) SlideIn(*letter);
    sliding_.clear();
    room_->Switch(true);
  }

  Ref<PortalTriggers> room_;
  bool willBeam = false;    // he runs out
  bool justBeamed = false;  // he runs back into sight
  struct Companion {
    Ref<Transform> letter;
    float distance = 0;  // from him
  };
  std::vector<Companion> pushed_;        // they travel with him
  std::vector<Ref<Transform>> sliding_;  // letters that came to the portal since he last went by

  BOOST_DESCRIBE_CLASS(InfinityRoomTriggers, (Component),
                       (triggerType, respawnPoint, ikarusAnimator, EnableWordCraft), (), ())
};

COMPONENTS(PortalTriggers, InfinityRoomManager, InfinityRoomTriggers);

void Escape(Assets& way_out, bool on, const std::string&) {
  if (!on || std::exchange(way_out.alreadyDone, true)) return;
  way_out.SetFlag("activate", true);
  myClasses::TellFirst(way_out.object(), "ReleaseRigidBodys");
  myClasses::TellFirst(way_out.object(), "InstantiateParticles");
  myClasses::TellFirstInScene("DeactivateInfinityRoom");
}

const Register<ThingKind> kind{{"escape", {.act = Escape, .flag = "activate"}}};

}  // namespace
