/*
 * Shows a board's sheet over the play: it fades in and out, fits the screen, and carries the
 * selection's light and the clock. The static calls go to the instance in shown, which Create()
 * and Show() set to the latest, and do nothing while it is null. Much of what they do is to leave
 * a state behind that Frame() turns into what is seen.
 */
#include "game/machines/display_camera.h"

#include "engine/time/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "game/foundation/switches.h"
#include "game/machines/display.h"

COMPONENTS(DisplayCamera);

namespace {
constexpr float kWidth = 1250;      // of a sheet on which the board has all its size
constexpr float kHeight = 720;      // the same, where it has a part of the screen
constexpr float kComes = 0.12f;     // seconds
constexpr float kGlide = 20;        // of the way that the light has left, a second
constexpr float kCalls = 0.7f;      // of the light on the sign that deals, when it calls
constexpr float kCallsEach = 0.9f;  // seconds
}  // namespace

void DisplayCamera::Create() {
  Show();
  // Taken before Frame() shortens the clock.
  full_ = clock ? clock->size.x : 0;
}

void DisplayCamera::EnableCamera(bool condition, int displayTypeIndex, bool usingTimer) {
  if (!shown) return;
  shown->on_ = condition;
  // Switched on at once, but off by Frame(), when the fade has come to 0.
  if (condition) shown->sheet->object().SetActive(true);
  for (int i = 0; i < std::ssize(shown->backGroundSprites); ++i)
    if (condition) Switch(shown->backGroundSprites[i], i == displayTypeIndex);
  if (usingTimer) EnableUITimer(condition);
}

void DisplayCamera::EnableUITimer(bool condition) {
  if (shown && shown->clock) shown->clock->object().SetActive(condition);
}

void DisplayCamera::SetUITimer(std::string_view state) {
  if (!shown) return;
  // Any other state than "activate" stops the clock; both ways it is full again.
  shown->runs_ = state == "activate";
  shown->left_ = shown->seconds_;
}

void DisplayCamera::SetUITimerSeconds(float seconds) {
  if (shown) shown->seconds_ = shown->left_ = seconds;
}

void DisplayCamera::setViewPort(const Rect& part) {
  if (!shown) return;
  // A part with x 0.5 and width 0.5 has its middle at 0.75, so the board moves by 0.25 of the
  // width.
  shown->middle_ = {part.x + part.width / 2 - 0.5f, part.y + part.height / 2 - 0.5f};
  shown->size_ = part.height;
  shown->fits_height_ = true;
}

void DisplayCamera::Commit() { object().GetAbove<Display>()->TouchOnCommit(); }
void DisplayCamera::Abort() { object().GetAbove<Display>()->TouchOnAbort(); }

void DisplayCamera::ShowSelection(bool by_keys, std::optional<vec2> letter, bool full) const {
  Switch(buttonInstructions, by_keys);
  // Makes the glide the same at any frame rate; at 60 frames a second the share is about 0.28.
  float share = 1 - std::exp(-kGlide * Time::real_delta());
  float calls =
      1 - kCalls * std::abs(static_cast<float>(std::sin(Time::real_now() * M_PI / kCallsEach)));
  commit->color.a = Lerp(commit->color.a, full ? calls : by_keys && !letter, share);
  light->color.a = Lerp(light->color.a, by_keys && letter, share);
  Ref<RectTransform> place = light->object().Get<RectTransform>();
  if (letter) place->SetPosition(Lerp(place->position, *letter * kUnit, share));
}

void DisplayCamera::ShowPlaces(int taken, int all) const {
  int count = static_cast<int>(places.size());
  // With 2 of 5 taken, places 2, 3 and 4 are shown.
  for (int i = 0; i < count; ++i) Switch(places[i], taken <= i && i < all && all <= count);
}

void DisplayCamera::Frame() {
  if (runs_) left_ = std::max(left_ - Time::delta(), 0.0f);
  if (!sheet->object().active()) return;  // it may be closed before it was ever seen
  visible_ = MoveTowards(visible_, on_ ? 1 : 0, Time::real_delta() / kComes);
  sheet->alpha = visible_;
  Rect all = letters->rect();
  letters->SetPosition(middle_ * vec2(all.width, all.height));
  // A sheet 1000 wide gives 0.8; from 1250 on it stays at 1.
  float fits = std::min(1.0f, all.width / kWidth);  // a narrow screen
  if (fits_height_) fits = std::min(all.width / kWidth, all.height / kHeight);
  letters->transform().SetLocalScale(vec2(size_ * fits));
  if (clock) clock->SetSize({runs_ ? full_ * left_ / seconds_ : 0, clock->size.y});
  if (visible_ == 0) sheet->object().SetActive(false);
}
