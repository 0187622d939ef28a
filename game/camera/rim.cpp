// Before a dark sky nobody would see where ink ends: there its edge catches a little light, and
// some more lies behind it, so that it is found on a small screen in the sun, too. By day paper
// shows around it instead, which is seen only before other ink.
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "game/camera/moods.h"

namespace {

// Lies behind a picture, as its child. It is all there where the paper is as bright as `full`, and
// gone where it is as bright as `gone`.
class BehindInk : public Component {
 public:
  BehindInk(float full, float gone) : full_(full), gone_(gone) {}

  void Start() override {
    picture_ = object().parent()->Get<SpriteRenderer>();
    light_ = object().Get<SpriteRenderer>();
    moods_ = Find<Moods>();
  }

  void Frame() override {
    if (!moods_ || !picture_ || !light_) return;
    float there = Clamp01((gone_ - moods_->PaperBrightness()) / (gone_ - full_));
    float shown = there * picture_->color.a;
    light_->SetEnabled(shown > 0 && picture_->enabled());
    if (shown > 0) Shine(*picture_, *light_, shown);
  }

 protected:
  virtual void Shine(const SpriteRenderer& picture, SpriteRenderer& light, float shown) = 0;
  const SegmentMood& mood() const { return moods_->light(); }

 private:
  const float full_, gone_;
  Ref<SpriteRenderer> picture_, light_;
  Ref<Moods> moods_;
};

// Takes the picture's shape.
class Rim : public BehindInk {
 public:
  Rim() : BehindInk(0.25f, 0.5f) {}

 private:
  void Shine(const SpriteRenderer& picture, SpriteRenderer& light, float shown) override {
    light.sprite = picture.sprite;
    light.color = {1, 0.86f, 0.6f, shown};
  }

  BOOST_DESCRIBE_CLASS(Rim, (Component), (), (), ())
};

// Only caves are so dark that they need it. It has the colour of the place.
class Backlight : public BehindInk {
 public:
  float strength = 0.8f;
  Color tint;

  Backlight() : BehindInk(0.15f, 0.21f) {}

 private:
  static constexpr float kPale = 0.45f;

  void Shine(const SpriteRenderer&, SpriteRenderer& light, float shown) override {
    const Color& haze = mood().haze;
    float brightest = std::max({haze.r, haze.g, haze.b, 0.01f});
    auto pale = [&](float part) { return kPale + (1 - kPale) * part / brightest; };
    light.color = tint * Color{pale(haze.r), pale(haze.g), pale(haze.b), shown * strength};
  }

  BOOST_DESCRIBE_CLASS(Backlight, (Component), (strength, tint), (), ())
};

// As bright as the sky behind him, so that he ends where other ink begins.
class PaperEdge : public BehindInk {
 public:
  PaperEdge() : BehindInk(0.5f, 0.25f) {}

 private:
  void Shine(const SpriteRenderer&, SpriteRenderer& light, float shown) override {
    light.color = Lerp(mood().paper, mood().haze, 0.3f);
    light.color.a = shown;
  }

  BOOST_DESCRIBE_CLASS(PaperEdge, (Component), (), (), ())
};

COMPONENTS(Rim, Backlight, PaperEdge);

}  // namespace
