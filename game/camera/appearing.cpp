// How pictures come and change by themselves.
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "engine/time/time.h"

namespace {

// A flip-book: shows its children one after the other, also while the play stands still.
class CanvasClipArt : public Component {
 public:
  float mToogleTime = 0.5f;  // seconds that each is shown

  void Start() override {
    for (Object* page : object().children()) page->SetActive(page == object().children()[0]);
  }
  void Frame() override {
    int pages = static_cast<int>(object().children().size());
    shown_for_ += Time::real_delta();
    if (shown_for_ < mToogleTime || pages == 0) return;
    shown_for_ = 0;
    object().Child(page_ % pages)->SetActive(false);
    page_ = (page_ + 1) % pages;
    object().Child(page_)->SetActive(true);
  }

 private:
  int page_ = 0;
  float shown_for_ = 0;

  BOOST_DESCRIBE_CLASS(CanvasClipArt, (Component), (mToogleTime), (), ())
};

// Lets all sprites of a thing appear when it comes.
class FadeVisibilityIn : public Component {
 public:
  float fadeinSpeed = 1;  // of all, in a second

  void Start() override { sprites_ = object().GetAllBelow<SpriteRenderer>(); }
  void Frame() override {
    if (visible_ == 1) return;
    visible_ = Clamp01(visible_ + fadeinSpeed * Time::delta());
    for (const Ref<SpriteRenderer>& sprite : sprites_)
      if (sprite) sprite->color.a = visible_;
  }

 private:
  std::vector<Ref<SpriteRenderer>> sprites_;
  float visible_ = 0;

  BOOST_DESCRIBE_CLASS(FadeVisibilityIn, (Component), (fadeinSpeed), (), ())
};

COMPONENTS(CanvasClipArt, FadeVisibilityIn);

}  // namespace
