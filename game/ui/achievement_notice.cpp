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

constexpr float kArrives = 15;    // seconds of play in a chapter before the first slip comes,
constexpr float kCalm = 2.5f;     // and since he read, watched or died
constexpr float kLooksAgain = 1;  // second: reading what is kept costs more than a frame's share

// A slip of paper comes down over the play: what the player has achieved. One comes after the
// other, and none while he reads or watches something else. Whoever stops before it has hung there
// finds it when he plays on.
class AchievementNotice : public Component {
 public:
  Ref<Text> title, about;

  void Frame() override {
    bool plays = IsPlayed();
    played_ += plays ? Time::delta() : 0;
    calm_ = plays ? calm_ + Time::delta() : 0;
    if (!shown_.empty() || played_ < kArrives || calm_ < kCalm) return;
    shown_ = AchievementWrapper::getInstance().GetUntold();
    if (shown_.empty()) {
      calm_ -= kLooksAgain;
      return;
    }
    title->text = LanguageManager::TRANS("achievement." + shown_);
    about->text = LanguageManager::TRANS("achievement." + shown_ + ".description");
    object().Get<Animator>()->SetTrigger("achieved");
  }

  void Gone() { AchievementWrapper::getInstance().Tell(std::exchange(shown_, "")); }

 private:
  // What opens or ends a chapter belongs to him alone.
  static bool IsPlayed() {
    Ref<Hero> he = World::myHeroController;
    return he && !he->blockMovent && !World::playingIntro && !Hero::heroDied &&
           !Menu::menuIsLoading && !Menu::IsOpen() && !HudPage::any_open();
  }

  std::string shown_;
  float played_ = 0;  // seconds in this chapter,
  float calm_ = 0;    // and without a break

  BOOST_DESCRIBE_CLASS(AchievementNotice, (Component), (title, about, Gone), (), ())
};

COMPONENTS(AchievementNotice);

}  // namespace
