#include "game/machines/display_letter.h"

#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/machines/display.h"
#include "game/machines/display_camera.h"

COMPONENTS(DisplayLetter);

namespace {

constexpr float kOnOffer = 36;  // units of the sheet, for one of the world
constexpr float kOrdered = 44;  // the same
constexpr float kWidest = 92;   // units of the sheet, on its dot
constexpr float kFoot = -44;    // where the line is on which ordered ones stand
constexpr float kLift = 12;     // so far above it is one that is held

constexpr float kGlide = 16;   // of the way that is left, a second
constexpr float kNods = 5;     // a second, when it is chosen
constexpr float kNod = 0.25f;  // of its size, that it loses as it nods

constexpr float kSelected = 1.24f;  // times its size
constexpr float kGrabbed = 1.3f;
constexpr float kFaint = 0.5f;  // of its dot's colour, when no more can be ordered
constexpr float kPale = 0.5f;   // of its own, when keys have chosen something else

}  // namespace

void DisplayLetter::Write(Display& board, Ref<RectTransform> hangers, char character,
                          bool ordered) {
  board_ = board;
  character_ = character;
  ordered_ = ordered;
  picture->sprite = Load<Sprite>(std::string("letters/") + character);
  RectTransform& shape = *picture->object().Get<RectTransform>();
  if (ordered) shape.SetPivot({0.5f, 0});
  if (picture->sprite) {
    vec2 size = picture->sprite->size();
    shape.SetSize(size * (ordered ? kOrdered : std::min(kOnOffer, kWidest / size.x)));
  }
  // All hangers are drawn before all letters: that takes two strokes for the whole board.
  hanger->object().SetActive(!ordered);
  if (!ordered && hangers) hanger->object().SetParent(hangers->object(), Keep::LocalPose);
}

void DisplayLetter::Show(const Look& look) {
  look_ = look;
  object().Get<RectTransform>()->SetPosition(look.place * DisplayCamera::kUnit);
  if (hanger->object().parent() != object()) hanger->SetPosition(look.place * DisplayCamera::kUnit);
  if (!std::exchange(placed_, true) && shown_ == vec2(0)) shown_ = look.place;
}

void DisplayLetter::Frame() {
  float share = 1 - std::exp(-kGlide * Time::real_delta());
  shown_ = Lerp(shown_, look_.place, share);
  size_ = Lerp(size_, look_.grabbed ? kGrabbed : look_.selected ? kSelected : 1, share);
  used_ = std::max(used_ - kNods * Time::real_delta(), 0.0f);

  // It can be touched where it will be, while its picture is still on the way.
  vec2 behind = (shown_ - look_.place) * DisplayCamera::kUnit + vec2(0, look_.grabbed ? kLift : 0);
  if (ordered_) behind.y += kFoot;
  picture->object().Get<RectTransform>()->SetPosition(behind);
  picture->transform().SetLocalScale(vec2(size_ * (1 - kNod * std::sin(used_ * 3.14159f))));
  plate->transform().SetLocalScale(vec2(size_));
  plate->color.a = look_.faint ? kFaint : 1;
  picture->color.a = Lerp(picture->color.a, look_.pale ? kPale : 1, share);
}

void DisplayLetter::Destroyed() {
  if (hanger) Destroy(hanger->object());
}

void DisplayLetter::PointerDown() {
  if (ordered_) board_->TouchOnRemove(*this);
  else board_->TouchOnCreate(look_.number);
}
