#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "engine/object/object.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/camera/camera_follow.h"
#include "game/hero/hero_controller.h"
#include "game/input/my_input.h"
#include "game/play/stage.h"

namespace {

// How the red land begins: once more with a full stop on an empty page, but this one isn't he. He
// comes walking from the left, stands still below it, and looks up. Then the picture widens, and it
// is as far away as the sky. Whoever begins elsewhere doesn't see it, and whoever presses a key has
// seen it.
class NotHim : public Component {
 public:
  static constexpr int kLateOrder = Camera::kIsThere;  // and his gaze is over

  float size = 7;          // half the height that the picture shows; its clip widens it
  Ref<Transform> picture;  // what is as large in it as before
  Ref<Transform> feet;     // where his are: what shows that the page carries him

  // ---- for its clip
  void ComeIn() {
    comes_ = true;
    BeHeard(true);
  }
  void LetGo() {
    if (!std::exchange(shut_, false) || !he_) return;
    BeHeard(true);
    if (!Arrived()) he_->transform().SetPosition(vec2(transform().position()));
    he_->LetGo(*this);
    Stage::shot.LetGo(*this);
    Stage::bars.LetGo(*this);
  }
  void TurnOver() { Destroy(object()); }

  void Frame() override {
    if (!he_) return Find();
    if (!shut_) return;
    Film();
    if (MyInput::PlayerGoesOn()) object().Get<Animator>()->SetTrigger("skip");
    if (!he_->heroAssembling) Walk();
  }

  void Late() override {
    if (!he_) return;
    if (shut_ && Arrived()) LookUp();
    feet->SetPosition(vec2(he_->transform().position()));
    picture->SetPosition(vec2(CameraFollow::thisTransform->position()));
    picture->SetLocalScale(vec2(Camera::Main()->size / kPicture));
  }

 private:
  static constexpr float kHere = 1;    // units; farther from the full stop he began elsewhere
  static constexpr float kBeyond = 2;  // units outside of the picture, however wide, he waits
  static constexpr float kNarrowest = 16 / 9.0f;  // a picture that is narrower is higher instead
  static constexpr float kWay = 4;                // seconds from there to the full stop
  static constexpr float kFloor = 0.56f;          // so much of the lower half lies above his feet
  static constexpr float kPicture = 7;            // half the height that it is drawn for
  static constexpr vec2 kPupil{0.07f, 0.7f};      // where it is when he looks up
  static constexpr float kTurns = 4;              // of its way there, a second
  static constexpr float kNods = 16;              // degrees, by which he lifts his head

  void Find() {
    he_ = HeroController::Instance();
    if (!he_) return;
    float away = std::abs(he_->transform().position().x - transform().position().x);
    if (std::exchange(begun_, true)) Stage::bars.LetGo(*this);  // he died in the middle of it
    else if (he_->heroAssembling && away <= kHere) return Begin();
    TurnOver();
  }

  void Begin() {
    way_ = size * std::max(Camera::Main()->aspect(), kNarrowest) + kBeyond;
    he_->transform().SetPosition(vec2(transform().position()) - vec2(way_, 0));
    he_->blockMovent.By(*this);
    BeHeard(false);
    Film();
    Stage::bars.By(*this);
    object().Get<Animator>()->SetTrigger("begin");
  }

  // He comes together where nobody sees it.
  void BeHeard(bool heard) {
    if (!he_) return;
    for (const Ref<AudioSource>& voice : he_->object().GetAll<AudioSource>()) voice->mute = !heard;
  }

  void Film() {
    Stage::shot.By(*this, {vec2(transform().position()) + vec2(0, kFloor * size), size});
  }

  bool Arrived() const { return he_->transform().position().x >= transform().position().x - 0.05f; }

  void Walk() {
    bool walks = comes_ && !Arrived();
    float speed = way_ / kWay;
    he_->blockMovent.By(*this, {.runs = walks ? speed : 0, .rests = true});
    he_->SwitchFeetColliders(walks, !walks);
    he_->animator->SetFloat("walkRawInput", walks ? 1 : 0);
    he_->animator->SetFloat("WalkRunIndex", walks ? speed / he_->runningSpeed() : 0);
  }

  void LookUp() {
    looks_ = MoveTowards(looks_, 1, kTurns * Time::delta());
    Transform& head = he_->heroSprites->object().Child("e/o")->transform();
    Transform& pupil = head.object().Child("pupil")->transform();
    pupil.SetLocalPosition(Lerp(vec2(pupil.local_position()), kPupil, looks_));
    head.SetLocalAngle(head.local_angle() + kNods * looks_);
  }

  Ref<HeroController> he_;
  bool begun_ = false, comes_ = false, shut_ = true;
  float way_ = 0, looks_ = 0;

  BOOST_DESCRIBE_CLASS(NotHim, (Component), (size, picture, feet, ComeIn, LetGo, TurnOver), (), ())
};

COMPONENTS(NotHim);

}  // namespace
