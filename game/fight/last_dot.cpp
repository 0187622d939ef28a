// The last word lacks its dot. That lies at his feet, as large as he is; and wherever he throws it
// from, it finds its way.

#include "engine/animation/animator.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/play/game_flow.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"
#include "game/words/made_letter.h"

namespace {

constexpr float kThrown = 8;     // units a second: nobody lays it down like that
constexpr float kFlies = 1.8f;   // seconds
constexpr float kHighest = 15;   // units above the straight way
constexpr float kTurns = 540;    // degrees on its way
constexpr vec2 kHeart{0, 0.9f};  // of him, above his soles

class LastDot : public Component {
 public:
  Loaded<Sprite> picture;
  Ref<Transform> lies;   // where it has come to rest
  Ref<Transform> place;  // over its letter
  Ref<Animator> word;    // is told "dotted"
  Ref<Object> trail;     // of light, while it flies
  Ref<Transform> light;  // goes with him: he is as black as the letters that he walks before

  void BecomeHis() { waits_ = true; }  // once it has come to rest

  void Frame() override {
    if (waits_ && World::hero)
      light->SetPosition(vec2(World::hero->transform().position()) + kHeart);
    if (flies_ >= 0) Fly();
    else if (waits_ && !dot_) Lie();
    else if (waits_ && WasThrown()) TakeOff();
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(place), "place", "where it belongs");
    proof.Expect(bool(trail), "trail", "what it draws across the sky");
    proof.Expect(bool(light), "light", "one that shows him before black letters");
    proof.ExpectParameter(word, "dotted", "word");
  }

 private:
  // Whatever becomes of it, there is another one.
  void Lie() {
    dot_ = MakeLetter('o', lies->position(), false);
    dot_->ReconfigureLetterO();  // or it would roll away
    dot_->letterSprite->Get<SpriteRenderer>()->sprite = picture;
  }

  bool WasThrown() const {
    return dot_->letterThrownNoColliders && dot_->thisRigisbody2D &&
           glm::length(dot_->thisRigisbody2D->velocity) > kThrown;
  }

  void TakeOff() {
    from_ = dot_->transform().position();
    dot_->Take(*place);
    flies_ = 0;
    trail->transform().SetPosition(from_);
    trail->SetActive(true);
    word->SetTrigger("thrown");
    // Whoever stops here has won for good.
    if (Ref<GameFlow> menu = GameFlow::Instance()) menu->SaveNextChapter(story::kEpilogue);
  }

  void Fly() {
    flies_ = std::min(flies_ + Time::delta() / kFlies, 1.0f);
    float up = 4 * flies_ * (1 - flies_) * kHighest;
    trail->transform().SetPosition(Lerp(from_, vec2(place->position()), flies_) + vec2(0, up));
    if (dot_) {
      dot_->transform().SetPosition(trail->transform().position());
      dot_->transform().SetAngle(-kTurns * flies_);
    }
    if (flies_ < 1) return;
    word->SetTrigger("dotted");
    SetEnabled(false);
  }

  Ref<LetterBehaviour> dot_;
  bool waits_ = false;
  vec2 from_{0};
  float flies_ = -1;  // share of its way; below 0: it lies there, or he has it

  BOOST_DESCRIBE_CLASS(LastDot, (Component), (picture, lies, place, word, trail, light, BecomeHis),
                       (), ())
};

COMPONENTS(LastDot);

}  // namespace
