// What the clips of platforms say to machines.
#include "engine/physics/collider.h"
#include "engine/physics/hinge_joint.h"
#include "engine/resources/proof.h"
#include "game/environment/lerp_move.h"
#include "game/machines/use_machine.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/thing.h"

namespace {

constexpr float kHeight = 80;              // units: letters hang and lie above each other
constexpr const char* kStaysBehind = "t";  // that letter is left below

// Lets the clip of a platform stop the dispenser that stands on it.
class PlatformEvents : public Component {
 public:
  void Create() override {
    if (auto machines = FindAll<UseMachine>(); !machines.empty()) myUseMachine = machines.front();
  }
  void StopUseMachine_BitCondition(int bitCondition) {
    if (myUseMachine) myUseMachine->StopMachine(bitCondition == 1);
  }

 private:
  Ref<UseMachine> myUseMachine;

  BOOST_DESCRIBE_CLASS(PlatformEvents, (Component), (StopUseMachine_BitCondition), (), ())
};

// On a platform that moves below a censor ("machines/watched_platform"). Whoever rides on without
// all the letters that lay there sets the censor going.
class MovingPlatformEvents : public Component {
 public:
  Ref<BoxCollider> detectionRectangle;
  ThingRef movingCensor;  // it moves on a LerpMove

  void Start() override { detectionBounds = detectionRectangle->bounds(); }

  // ---- for its clip: who belongs to the ride, and from when on it counts
  void GetSegmentLetters() {
    Bounds column = detectionBounds;
    column.min.y = detectionBounds.center().y - kHeight / 2;
    column.max.y = detectionBounds.center().y + kHeight / 2;
    segmentLetters.clear();
    for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
      Ref<LetterBehaviour> body = letter ? letter->letterBehaviour : nullptr;
      if (body && letter->thisLetter != kStaysBehind && !body->object().Get<HingeJoint>() &&
          column.Contains(body->transform().position()))
        segmentLetters.push_back(body);
    }
  }
  void StartCensorMovingIsPossible_Binar(int binarIndex) {
    startMovingCensorIsPossible = binarIndex == 1;
  }

  void Frame() override {
    if (!startMovingCensorIsPossible || !World::myHeroController) return;
    vec2 hero(World::myHeroController->transform().position());
    if (!detectionBounds.Contains(hero) || AllLettersAreInBounds()) return;
    Ref<LerpMove> censor = movingCensor.In<LerpMove>(*this);
    if (!censor || censor->MovingForward()) return;
    startMovingCensorIsPossible = false;
    censor->StartForwardMove();
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(detectionRectangle), "detectionRectangle", "the box in which he rides");
    proof.Expect(bool(movingCensor.In<LerpMove>(*this)), "movingCensor", "a thing with a LerpMove");
  }

 private:
  // One that is being destroyed is no reason.
  bool AllLettersAreInBounds() const {
    for (const Ref<LetterBehaviour>& letter : segmentLetters)
      if (letter && !detectionBounds.Contains(letter->transform().position()))
        return letter->letterDestroyed;
    return true;
  }

  std::vector<Ref<LetterBehaviour>> segmentLetters;
  Bounds detectionBounds;
  bool startMovingCensorIsPossible = false;

  BOOST_DESCRIBE_CLASS(MovingPlatformEvents, (Component),
                       (detectionRectangle, movingCensor, GetSegmentLetters,
                        StartCensorMovingIsPossible_Binar),
                       (), ())
};

COMPONENTS(PlatformEvents, MovingPlatformEvents);

}  // namespace
