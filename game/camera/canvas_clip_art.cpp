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

COMPONENTS(CanvasClipArt);

}  // namespace
