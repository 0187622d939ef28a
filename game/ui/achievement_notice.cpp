#include <deque>

#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "engine/ui/text.h"
#include "game/foundation/language_manager.h"
#include "game/input/hud_page.h"
#include "game/platform/achievement_engine.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"

namespace {

constexpr float kCalm = 15;  // seconds of play before a slip comes

// A slip of paper comes down over the play: what the player has just achieved. One comes after the
// other, and none while he reads or watches something else.
class AchievementNotice : public Component {
 public:
  Ref<Text> title, about;

  void Create() override { AchievementWrapper::OnAchieved.Add(this, &AchievementNotice::HearOf); }

  void Frame() override {
    played_ = IsPlayed() ? played_ + Time::delta() : 0;
    if (shown_ || played_ < kCalm || waiting_.empty()) return;
    const Slip& slip = waiting_.front();
    title->text = slip.title;
    about->text = slip.about;
    object().Get<Animator>()->SetTrigger("achieved");
    shown_ = true;
    waiting_.pop_front();
  }

  void Gone() { shown_ = false; }

 private:
  struct Slip {
    std::string title, about;
  };

  // What opens or ends a chapter belongs to him alone.
  static bool IsPlayed() {
    Ref<Hero> he = World::myHeroController;
    return he && !he->blockMovent && !World::playingIntro && !Hero::heroDied &&
           !Menu::menuIsLoading && !Menu::IsOpen() && !HudPage::any_open();
  }

  void HearOf(std::string achievement) {
    waiting_.push_back({LanguageManager::TRANS("achievement." + achievement),
                        LanguageManager::TRANS("achievement." + achievement + ".description")});
  }

  std::deque<Slip> waiting_;
  bool shown_ = false;
  float played_ = 0;  // seconds, without a break

  BOOST_DESCRIBE_CLASS(AchievementNotice, (Component), (title, about, Gone), (), ())
};

COMPONENTS(AchievementNotice);

}  // namespace
