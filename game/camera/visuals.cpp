// Small components that adjust what is shown.
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/platform/screen_manager.h"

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

COMPONENTS(CanvasClipArt, FadeVisibilityIn, AdaptableGraphicsQuality, ForegrounderPlugin);

}  // namespace
