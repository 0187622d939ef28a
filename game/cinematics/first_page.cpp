#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "game/hero/hero_controller.h"
#include "game/input/my_input.h"
#include "game/play/stage.h"

namespace {

// How a chapter comes out of the full stop that ended the one before it: the page is still empty,
// and the full stop is he. Its clip lets his letters come up and his eye open, and the land appears
// around him. Whoever begins elsewhere doesn't see it, and whoever presses a key has seen it.
class FirstPage : public Component {
 public:
  // ---- for its clip
  void Surface(int letter) { Letter(letter)->SetActive(true); }
  void OpenEye() {
    if (!he_ || !std::exchange(shut_, false)) return;
    for (int letter = 0; letter < kLetters; ++letter) Surface(letter);
    he_->animator->speed = 1;
    Stage::bars.LetGo(*this);
  }
  void TurnOver() { Destroy(object()); }

  void Frame() override {
    if (!he_) return Find();
    if (shut_ && MyInput::PlayerGoesOn()) object().Get<Animator>()->SetTrigger("skip");
  }

 private:
  static constexpr int kLetters = 3;
  static constexpr float kHere = 1;  // from the full stop

  void Find() {
    he_ = HeroController::Instance();
    if (!he_) return;  // the night is about to bring him
    float away = std::abs(he_->transform().position().x - transform().position().x);
    if (!shut_ || !he_->heroAssembling || away > kHere) return TurnOver();
    he_->animator->speed = 0;
    Stage::bars.By(*this);
    for (int letter = 0; letter < kLetters; ++letter) Letter(letter)->SetActive(false);
    object().Get<Animator>()->SetTrigger("begin");
  }

  // All but the last one, which is the full stop.
  Ref<Object> Letter(int number) const {
    static constexpr const char* kParts[kLetters] = {"h", "e/letter", "e/r"};
    return he_->heroSprites->object().Child(kParts[number]);
  }

  Ref<HeroController> he_;
  bool shut_ = true;

  BOOST_DESCRIBE_CLASS(FirstPage, (Component), (Surface, OpenEye, TurnOver), (), ())
};

COMPONENTS(FirstPage);

}  // namespace
