// Small components that adjust what is shown.
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/flow/screen_manager.h"
#include "game/hero/just_head.h"

namespace {

// Shows the objects below it one after the other, also while the game is paused.
class CanvasClipArt : public Component {
 public:
  float mToogleTime = 0.5f;  // seconds that each is shown

  void Start() override {
    for (Object* child : object().children()) child->SetActive(child == object().children()[0]);
  }
  void Frame() override {
    mTimePassed += Time::real_delta();
    if (mTimePassed < mToogleTime || object().children().empty()) return;
    mTimePassed = 0;
    object().Child(mCurrentIndex)->SetActive(false);
    mCurrentIndex = (mCurrentIndex + 1) % static_cast<int>(object().children().size());
    object().Child(mCurrentIndex)->SetActive(true);
  }

 private:
  int mCurrentIndex = 0;
  float mTimePassed = 0;

  BOOST_DESCRIBE_CLASS(CanvasClipArt, (Component), (mToogleTime), (), ())
};

// Lets all its sprites appear.
class FadeVisibilityIn : public Component {
 public:
  float fadeinSpeed = 0;  // shares in a second

  void Start() override { spriterenderers = object().GetAllBelow<SpriteRenderer>(); }
  void Frame() override {
    if (visibility == 1) return;
    visibility = Clamp01(visibility + fadeinSpeed * Time::delta());
    for (const Ref<SpriteRenderer>& renderer : spriterenderers)
      if (renderer) renderer->color.a = visibility;
  }

 private:
  std::vector<Ref<SpriteRenderer>> spriterenderers;
  float visibility = 0;

  BOOST_DESCRIBE_CLASS(FadeVisibilityIn, (Component), (fadeinSpeed), (), ())
};

// Is there only with some of the graphics settings.
class AdaptableGraphicsQuality : public Component {
 public:
  bool mLow = true, mMid = true, mHigh = true;

  void Create() override {
    const bool wanted[] = {mLow, mMid, mHigh};
    int setting = ScreenManager::GetInstance()->GetGraphicsSettings();
    if (setting >= 0 && setting < 3 && !wanted[setting]) object().SetActive(false);
  }

 private:
  BOOST_DESCRIBE_CLASS(AdaptableGraphicsQuality, (Component), (mLow, mMid, mHigh), (), ())
};

// Marks what belongs to the foreground.
class ForegrounderPlugin : public Component {
 public:
  bool first = true;

 private:
  BOOST_DESCRIBE_CLASS(ForegrounderPlugin, (Component), (first), (), ())
};

// Takes the hero's rolling head to the place of its first child.
class RepositioningTrigger : public Component {
 public:
  void Start() override { lerpPosition = object().Child(0)->transform().position(); }
  void TriggerEnter(Collider& other) override {
    if (justHead || other.object().tag() != "Player") return;
    justHead = other.object().Get<JustHead>();
    if (!justHead) return;
    startPosition = justHead->transform().position();
    lerpIndex = 0;
    Hold(true);
  }
  void Frame() override {
    if (!justHead) return;
    lerpIndex = Clamp01(lerpIndex + Time::delta() * kSpeed);
    justHead->transform().SetPosition(Lerp(startPosition, lerpPosition, lerpIndex));
    if (lerpIndex < 1) return;
    Hold(false);
    justHead = nullptr;
  }

 private:
  static constexpr float kSpeed = 16;  // ways in a second

  void Hold(bool held) {
    Body& body = *justHead->thisRigidBody;
    body.kinematic = held;
    body.velocity = vec2(0);
    body.spin = 0;
    justHead->blockMovement = held;
  }

  Ref<JustHead> justHead;  // while it glides
  vec3 lerpPosition{0}, startPosition{0};
  float lerpIndex = 0;

  BOOST_DESCRIBE_CLASS(RepositioningTrigger, (Component), (), (), ())
};

COMPONENTS(CanvasClipArt, FadeVisibilityIn, AdaptableGraphicsQuality, ForegrounderPlugin,
           RepositioningTrigger);

}  // namespace
