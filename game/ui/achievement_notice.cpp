#include <deque>

#include "engine/animation/animator.h"
#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/camera/camera_follow.h"
#include "game/foundation/language_manager.h"
#include "game/input/hud_page.h"
#include "game/platform/achievement_engine.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"

namespace {

constexpr float kCalm = 2;  // seconds of play before a slip comes
constexpr Color kGold{1, 0.745f, 0.271f, 1}, kStillHollow{0.106f, 0.102f, 0.082f, 0.25f};

// A slip of paper comes down over the play: what the player has just achieved, or how far he has
// got with it. One comes after the other, and none while he reads or watches something else.
class AchievementNotice : public Component {
 public:
  Ref<Text> title, about;
  Ref<Image> seal;

  void Create() override {
    AchievementWrapper::OnAchieved.Add(this, &AchievementNotice::HearOf);
    AchievementWrapper::OnProgress.Add(this, &AchievementNotice::HearOfProgress);
  }

  void Frame() override {
    played_ = IsPlayed() ? played_ + Time::delta() : 0;
    if (shown_ || played_ < kCalm || waiting_.empty()) return;
    const Slip& slip = waiting_.front();
    title->text = slip.title;
    about->text = slip.about;
    seal->color = slip.achieved ? kGold : kStillHollow;
    object().Get<Animator>()->SetTrigger(slip.achieved ? "achieved" : "step");
    shown_ = true;
    waiting_.pop_front();
  }

  void Gone() { shown_ = false; }

 private:
  struct Slip {
    std::string title, about;
    bool achieved;
  };

  // What opens or ends a chapter belongs to him alone.
  static bool IsPlayed() {
    Ref<Hero> he = World::myHeroController;
    return he && !he->blockMovent && !World::playingIntro && !Hero::heroDied &&
           !CameraFollow::cinematicCamera && !Menu::menuIsLoading && !Menu::IsOpen() &&
           !HudPage::any_open();
  }

  void HearOf(std::string achievement) {
    waiting_.push_back({LanguageManager::TRANS("achievement." + achievement),
                        LanguageManager::TRANS("achievement." + achievement + ".description"),
                        true});
  }
  void HearOfProgress(std::string achievement, int value, int needed) {
    waiting_.push_back({LanguageManager::TRANS("achievement." + achievement),
                        Log::Join(value, " / ", needed), false});
  }

  std::deque<Slip> waiting_;
  bool shown_ = false;
  float played_ = 0;  // seconds, without a break

  BOOST_DESCRIBE_CLASS(AchievementNotice, (Component), (title, about, seal, Gone), (), ())
};

COMPONENTS(AchievementNotice);

}  // namespace
