#include "game/ui/mobile_tutorial.h"

#include "engine/animation/animator.h"
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/input/fixed_joystick.h"
#include "game/input/my_input.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/ui/mobile_manager.h"

COMPONENTS(Tutorial_Mobile);

namespace {

constexpr const char* kFinished = "Tutorial_Finished";
constexpr float kWithoutHelp = 3;  // seconds in which he may find out by himself
constexpr float kWalks = 0.7f;     // of the stick

struct Step {
  const char *begins, *ends;  // told to the HUD's animator
};
constexpr Step kSteps[] = {{},
                           {"Start_ActionButton_Blinking", "Stop_ActionButton_Blinking"},
                           {"Start_Finger_SwipeUp", "Stop_Finger_SwipeUp"},
                           {"Start_Finger_SwipeDown", "Stop_Finger_SwipeDown"}};

}  // namespace

void Tutorial_Mobile::Create() {
  if (Instance) Destroy(object());
  else Instance = this;
}

void Tutorial_Mobile::Start() {
  tutorialFinished = SaveGameWrapper::getInstance().GetInt(kFinished) == 1;
}

void Tutorial_Mobile::BreakOff() {
  walking_lesson_.Stop();
  teaches_walking_ = points_at_laying_ = false;
  tutorialStep = -1;
}

void Tutorial_Mobile::Tell(const char* trigger) const {
  object().Get<Animator>()->SetTrigger(trigger);
}

void Tutorial_Mobile::ActivateTutorialStep(int step) {
  if (step < 1 || step > 4) return;
  tutorialStep = step == 4 ? kAllDone : step;
  holds_ = true;
  if (step == 4) return;
  object().Get<Animator>()->ResetTrigger(kSteps[step].ends);  // of an earlier life
  if (step != 3) Tell(kSteps[step].begins);  // that one waits until he gets to another letter
}

void Tutorial_Mobile::PointAtLaying() {
  if (tutorialStep == 3 && !std::exchange(points_at_laying_, true)) Tell(kSteps[3].begins);
}

void Tutorial_Mobile::StopActiveAnimation() {
  if (tutorialStep >= 1 && tutorialStep <= 3) Tell(kSteps[tutorialStep].ends);
  if (tutorialStep == 3) tutorialStep = 4;
  if (tutorialStep != kAllDone || tutorialFinished) return;
  tutorialFinished = true;
  SaveGameWrapper::getInstance().SetInt(kFinished, 1);
  SaveGameWrapper::getInstance().SaveGameStorage();
}

// Who has lifted a letter knows how to hold one, whatever he was told.
void Tutorial_Mobile::Frame() {
  if (teaches_walking_ && std::abs(MyInput::GetHorizontalAxisValue()) > kWalks)
    StopSwipeRightAnimation();
  Ref<Hero> hero = World::myHeroController;
  if (!hero) return;
  if (hero->letterLifted() && (tutorialStep == 1 || tutorialStep == 2)) {
    StopActiveAnimation();
    ActivateTutorialStep(3);
  } else if (!hero->letterLifted() && tutorialStep == 3) {
    StopActiveAnimation();
    ActivateTutorialStep(4);
    StopActiveAnimation();
  } else if (tutorialStep == 2 && holds_ != bool(hero->pullLetter)) {
    holds_ = !holds_;  // whoever has let go of it takes hold again before he lifts it
    const auto &next = kSteps[holds_ ? 2 : 1], &before = kSteps[holds_ ? 1 : 2];
    object().Get<Animator>()->ResetTrigger(next.ends);
    Tell(before.ends);
    Tell(next.begins);
  }
}

// ---- walking

void Tutorial_Mobile::ActivateSwipeRightAnimation() {
  teaches_walking_ = true;
  walking_lesson_ = Run(StartSwipeRightAnimLater());
}

Routine Tutorial_Mobile::StartSwipeRightAnimLater() {
  co_await Seconds(kWithoutHelp);
  object().Get<Animator>()->ResetTrigger("Stop_Finger_SwipeRight");
  Tell("Start_Finger_SwipeRight");
}

void Tutorial_Mobile::StopSwipeRightAnimation() {
  teaches_walking_ = false;
  walking_lesson_.Stop();
  Tell("Stop_Finger_SwipeRight");
}

void Tutorial_Mobile::ActivateScrambleHighlightAnimation() {
  Tell("Start_ScrambleButton_Highlight");
}

// ---- in the level

namespace {

// Marks what belongs to a lesson.
class Tutorial_Steps : public Component {
  BOOST_DESCRIBE_CLASS(Tutorial_Steps, (Component), (), (), ())
};

class TutorialTrigger : public Component {
 public:
  // 1: he comes to his first letter, 2: and takes it along; 3: he should walk, 4: he does.
  int triggerIndex = 0;
  bool dPadEnabler = false;  // a little later he gets the stick, where he had none

  void TriggerEnter(Collider& other) override {
    Ref<Tutorial_Mobile> tutorial = Tutorial_Mobile::Instance;
    if (!tutorial || done_ || other.object().tag() != "Player") return;
    if (std::exchange(dPadEnabler, false)) Run(EnableStick());
    if (triggerIndex == 3) tutorial->ActivateSwipeRightAnimation();
    else if (triggerIndex == 4) tutorial->StopSwipeRightAnimation();
    else if (!ShowLetterLesson(*tutorial)) return;
    done_ = true;
  }

  void Check(Proof& proof) override {
    proof.Expect(triggerIndex >= 1 && triggerIndex <= 4, "triggerIndex",
                 Log::Join("a lesson from 1 to 4, found ", triggerIndex));
  }

 private:
  bool ShowLetterLesson(Tutorial_Mobile& tutorial) {
    if (tutorial.tutorialFinished || !MyInput::IsTouchInUse()) return false;
    Ref<Hero> hero = World::myHeroController;
    if (triggerIndex == 1) Run(WaitForHisHand());
    else if (hero && hero->liftLetter()) tutorial.ActivateTutorialStep(2);
    else return false;
    return true;
  }
  static Routine EnableStick() {
    co_await Seconds(kWithoutHelp);
    Ref<Fixed_Joystick> stick =
        Tutorial_Mobile::Instance->object().GetBelow<Fixed_Joystick>(Include::Everything);
    if (stick) stick->object().parent()->SetActive(true);
  }
  // As soon as he stands and could take hold, the play stands still until he does.
  static Routine WaitForHisHand() {
    auto reaches = [] {
      const Hero* hero = World::myHeroController.get();
      return hero && hero->letterHit && hero->heroIsgrounded && !hero->jump;
    };
    co_await Until(reaches);
    Tutorial_Mobile::Instance->ActivateTutorialStep(1);
    Log::Game("Activate action button frim machine");
    co_await EndOfFrame();
    Log::Game("delayed pause");
    MobileManager& hud = *MobileManager::Instance();
    hud.PauseGame();
    if (hud.actionButtonfaded) hud.FadetoggleActionButton();
  }

  bool done_ = false;

  BOOST_DESCRIBE_CLASS(TutorialTrigger, (Component), (triggerIndex, dPadEnabler), (), ())
};

COMPONENTS(Tutorial_Steps, TutorialTrigger);

}  // namespace
