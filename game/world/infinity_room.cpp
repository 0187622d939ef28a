// A room without an end: whoever leaves it on one side comes back on the other, until somebody
// spells his way out.
#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/physics/collider.h"
#include "game/camera/aspect.h"
#include "game/hero/hero_controller.h"
#include "game/world/assets.h"
#include "game/world/world.h"

namespace {

constexpr float kHeight = 4.39f;       // of the portals above the room
constexpr float kLetterHeight = 1.5f;  // above the portal out of which a letter comes
constexpr float kLetterSpeed = 10;
constexpr float kSeenWhenBeamed = 24;  // half the height of what the camera shows there
constexpr float kNarrowWalls = 1.55f, kWideWalls = 1.9f;  // shapes of the screen

// All portals and catchers, which are switched on and off together.
class PortalTriggers : public Component {
 public:
  std::vector<Ref<Object>> triggerList;
  Ref<Object> left, right;               // the two portals
  Ref<Transform> left_wall, right_wall;  // of light, behind them

  void SwitchAll(bool on) {
    for (const Ref<Object>& trigger : triggerList) trigger->SetActive(on);
    left->SetActive(on);
    right->SetActive(on);
  }

 private:
  BOOST_DESCRIBE_CLASS(PortalTriggers, (Component),
                       (triggerList, left, right, left_wall, right_wall), (), ())
};

class InfinityRoomTriggers : public Component {
 public:
  enum Kind { enable_loop, run_left, run_right, fall };
  BOOST_DESCRIBE_NESTED_ENUM(Kind, enable_loop, run_left, run_right, fall)

  Kind triggerType = fall;
  Ref<PortalTriggers> portalTriggers;
  Ref<Transform> cameraLerpToPosition;  // the middle of the room
  Ref<Transform> respawnPoint;          // of what falls
  bool hero_beside_point = false;       // he comes back one step beside it, and lands softly
  Ref<Animator> infinityAnimator, ikarusAnimator;
  Ref<Assets> infinityAsset;

  void EnableWordCraft() {
    infinityAnimator->SetBool("camera_centered", true);
    infinityAsset->ActivateAsset(true, "loop", nullptr);
    ActivateTriggers();
    triggerActivated = true;
  }

  void TriggerEnter(Collider& other) override {
    if (triggerType == fall) return CatchFalling(other);
    if (triggerType == enable_loop && !triggerActivated) {
      EnableWordCraft();
      if (ikarusAnimator) ikarusAnimator->SetTrigger("activate");
      return;
    }
    Ref<HeroController> hero = World::myHeroController;
    if (hero && hero->pullLetter) hero->ResetPushLetter();
    if (triggerType == enable_loop) return;
    if (other.object().tag() == World::letterTag && !TakeLetter(other, hero)) return;
    if (hero && !willBeam && !justBeamed && IsInside(hero->transform())) ForceRun(*hero);
  }

  void Frame() override {
    if (!willBeam && !justBeamed) return;
    Ref<HeroController> hero = World::myHeroController;
    if (!hero || HeroController::heroDied) return EndCycle();
    if (willBeam && IsBeyond(hero->transform(), *portal(), margin(*hero))) Beam(*hero);
    else if (justBeamed && IsBeyond(hero->transform(), *opposite(), margin(*hero))) {
      hero->forceRunning = hero->blockMovent = false;
      EndCycle();
    }
  }

 private:
  // ---- everything is told for the right side; on the left it is mirrored
  float side() const { return triggerType == run_right ? 1.0f : -1.0f; }
  Ref<Object> portal() const {
    return triggerType == run_right ? portalTriggers->right : portalTriggers->left;
  }
  Ref<Object> opposite() const {
    return triggerType == run_right ? portalTriggers->left : portalTriggers->right;
  }
  static float margin(const HeroController& hero) { return hero.normalBodyColliderSize.offset.y; }
  bool IsBeyond(const Transform& who, const Object& door, float by) const {
    return (who.position().x - door.transform().position().x) * side() > by;
  }
  bool IsInside(const Transform& who) const { return !IsBeyond(who, *portal(), 0); }

  void ActivateTriggers() {
    portalTriggers->SwitchAll(true);
    Ref<Camera> camera = Camera::Main();
    float half =
        camera->size * static_cast<float>(Screen::width()) / static_cast<float>(Screen::height());
    for (auto [door, way] :
         {std::pair(portalTriggers->left, -half), {portalTriggers->right, half}}) {
      door->transform().SetPosition(cameraLerpToPosition->position() + vec3(way, 0, 0));
      vec3 place = door->transform().local_position();
      door->transform().SetLocalPosition({place.x, kHeight, place.z});
    }
    float shape = AspectUtility::wantedAspectRatio;
    if (AspectUtility::Is2to1Aspect()) PlaceWalls(-81.8f, 67.8f);
    else if (shape > kNarrowWalls && shape <= kWideWalls) PlaceWalls(-77.3f, 66.1f);
  }
  void PlaceWalls(float left, float right) {
    if (portalTriggers->left_wall)
      portalTriggers->left_wall->SetLocalPosition(vec3(left, kHeight, 0));
    if (portalTriggers->right_wall)
      portalTriggers->right_wall->SetLocalPosition(vec3(right, kHeight, 0));
  }

  void CatchFalling(Collider& other) {
    vec3 place = respawnPoint->position();
    if (hero_beside_point && other.object().tag() == "Player") {
      place.x += 1;
      if (Ref<Body> body = other.body()) body->velocity.y = 0;
    }
    other.transform().SetPosition(place);
  }

  // Those that the hero pushes travel with him; a loose one slides in on the other side. Says
  // whether he has to run.
  bool TakeLetter(Collider& other, Ref<HeroController> hero) {
    Ref<Object> letter = other.object();
    if (hero && hero->pushLetter) {
      if (std::find(pushed_.begin(), pushed_.end(), letter) != pushed_.end()) return false;
      pushed_.push_back(letter);
      return true;
    }
    if (!IsBeyond(other.transform(), *portal(), 0)) return false;
    vec3 place = opposite()->transform().position();
    other.transform().SetPosition({place.x, place.y + kLetterHeight, 0});
    if (Ref<Body> body = other.body()) body->velocity = {side() * kLetterSpeed, 0};
    return false;
  }

  void ForceRun(HeroController& hero) {
    hero.blockMovent = hero.forceRunning = true;
    hero.forceRunningDirection = static_cast<int>(side());
    bool burdened = hero.letterLifted || hero.pushLetter;
    hero.forceRunningSpeed = burdened ? hero.pushingSpeed : hero.runningSpeed;
    if (hero.letterLifted) hero.animator->SetFloat("walkIdleIndex", 1);
    if (hero.pushLetter) {
      hero.pushLetterBools(true);
      hero.animator->SetFloat("pushWalkIndex", 1);
    }
    willBeam = true;
    portalTriggers->SwitchAll(false);
    object().SetActive(true);  // this one goes on with him
  }

  void Beam(HeroController& hero) {
    float half = kSeenWhenBeamed * static_cast<float>(Screen::width()) /
                 static_cast<float>(Screen::height());
    float x = Camera::Main()->transform().position().x - side() * (half + 2 * margin(hero));
    float way = x - hero.transform().position().x;
    hero.transform().Translate({way, 0});
    for (const Ref<Object>& letter : pushed_)
      if (letter) letter->transform().Translate({way, 0});
    pushed_.clear();
    justBeamed = true;
    willBeam = false;
  }

  void EndCycle() {
    justBeamed = willBeam = false;
    pushed_.clear();
    portalTriggers->SwitchAll(true);
  }

  bool triggerActivated = false;
  bool willBeam = false;    // he runs out
  bool justBeamed = false;  // he runs back into sight
  std::vector<Ref<Object>> pushed_;

  BOOST_DESCRIBE_CLASS(InfinityRoomTriggers, (Component),
                       (triggerType, portalTriggers, cameraLerpToPosition, respawnPoint,
                        hero_beside_point, infinityAnimator, ikarusAnimator, infinityAsset,
                        EnableWordCraft),
                       (), ())
};

// The way out: the word "escape" ends the room.
class InfinityRoomManager : public Component {
 public:
  Ref<Assets> infinityRoom;
  std::vector<Ref<Assets>> gates;

  void DeactivateInfinityRoom() {
    infinityRoom->ActivateAsset(false, "escape", nullptr);
    for (const Ref<Assets>& gate : gates)
      if (Ref<Animator> animator = gate->object().GetBelow<Animator>())
        animator->SetBool("activate", false);
  }

 private:
  BOOST_DESCRIBE_CLASS(InfinityRoomManager, (Component),
                       (infinityRoom, gates, DeactivateInfinityRoom), (), ())
};

COMPONENTS(PortalTriggers, InfinityRoomTriggers, InfinityRoomManager);

}  // namespace
