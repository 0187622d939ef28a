#include "game/scrambler/ws_letter.h"

#include "engine/object/object.h"
#include "engine/time/time.h"
#include "engine/ui/ui.h"
#include "game/scrambler/word_scrambler_ui.h"

COMPONENTS(WsLetter);

namespace {

constexpr Color kInk{0.106f, 0.102f, 0.082f}, kBrown{0.459f, 0.349f, 0.153f};
constexpr Color kRed{0.69f, 0.2f, 0.114f};
constexpr float kHangingSize = 0.86f;
constexpr float kLerpSpeed = 8;   // ways a second
constexpr float kCarried = 1.5f;  // times its size, halfway to its new place
constexpr float kPassed = 0.7f;   // the same for those that it passes
constexpr float kChange = 14;     // of its looks: a share of the rest, a second
constexpr float kLifted = 0.14f;  // in a hand it is so much larger,
constexpr float kTilt = -7;       // and leans by so many degrees
constexpr float kLanding = 8;     // a second
constexpr float kSquash = 0.1f;
constexpr float kOverlap = 4;  // of a letter and its wire

float Towards(float value, float goal) {
  return Lerp(value, goal, 1 - std::exp(-kChange * Time::real_delta()));
}

}  // namespace

void WsLetter::Begin(char character, int number, vec2 place, float size) {
  number_ = number;
  picture->sprite = Load<Sprite>(std::string("letters/") + character);
  if (picture->sprite) size_ = picture->sprite->size() * kUnit;
  picture->object().Get<RectTransform>()->SetSize(size_);
  startPosition = place_ = look_.place = place;
  own_size_ = size;
}

void WsLetter::Show(const Look& look) {
  if (look.held || look.place != look_.place) {
    startPosition = place_;
    lerpIndex = look.held ? 1 : 0;
    scaleMagnitudeIndex = look.carried ? kCarried : look_.held || look_.hidden ? 1 : kPassed;
  }
  if ((look_.held && !look.held) || (look_.carried && !look.carried)) landing_ = 0;
  look_ = look;
}

void WsLetter::Frame() {
  LerpLetters();
  hanging_ = Towards(hanging_, look_.hangs);
  leaving_ = Towards(leaving_, look_.leaves);
  lifted_ = Towards(lifted_, look_.held || look_.carried);
  hidden_ = Towards(hidden_, look_.hidden);
  own_size_ = Towards(own_size_, look_.size);
  Hang();
}

void WsLetter::LerpLetters() {
  lerpIndex = Clamp01(lerpIndex + kLerpSpeed * Time::real_delta());
  float slowing = 1 - (1 - lerpIndex) * (1 - lerpIndex);
  place_ = Lerp(startPosition, look_.place, slowing);
  // It can be touched where it will be: who thinks quickly need not wait for the picture.
  object().Get<RectTransform>()->SetPosition(look_.place);
  picture->object().Get<RectTransform>()->SetPosition(place_ - look_.place);

  float half_way = std::min(lerpIndex, 1 - lerpIndex);
  float size = own_size_ * Lerp(1, scaleMagnitudeIndex, half_way) *
               Lerp(1, kHangingSize, hanging_) *
               (1 + kLifted * std::max(lifted_, look_.chosen ? 0.5f : 0));
  if (lerpIndex == 1) landing_ = Clamp01(landing_ + kLanding * Time::real_delta());
  float squash = kSquash * std::sin(landing_ * 3.14159f);
  Transform& shown = picture->transform();
  shown.SetLocalScale(size * vec2(1 + squash, 1 - squash));
  shown.SetLocalAngle(kTilt * lifted_);
}

void WsLetter::Hang() {
  float opacity = opacity_ * (1 - hidden_);
  picture->color = Lerp(Lerp(kInk, kBrown, hanging_), kRed, leaving_);
  picture->color.a = opacity;
  wire->color.a = knot->color.a = opacity * hanging_;
  vec2 moved = place_ - look_.place;
  float top = size_.y * kHangingSize - kOverlap, length = std::max(-place_.y - top, 0.0f);
  Ref<RectTransform> rope = wire->object().Get<RectTransform>();
  rope->SetPosition(moved + vec2(0, top));
  rope->SetSize({rope->size.x, length});
  knot->object().Get<RectTransform>()->SetPosition({moved.x, -look_.place.y});
}

void WsLetter::PointerDown() {
  if (!look_.hidden) object().GetAbove<WordScramblerUI>()->TouchDownOnLetter(number_, Ui::finger());
}
void WsLetter::PointerUp() { object().GetAbove<WordScramblerUI>()->TouchUpOnLetter(number_); }
