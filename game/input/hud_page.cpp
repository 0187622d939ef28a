#include "game/input/hud_page.h"

#include "engine/input/input.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "engine/ui/rect_transform.h"
#include "game/input/my_input.h"
#include "game/play/stage.h"

COMPONENTS(HudPage);

namespace {

constexpr Color kInk{0.106f, 0.102f, 0.082f}, kLight{1, 0.996f, 0.965f},
    kWet{0.478f, 0.373f, 0.188f};
constexpr float kGlide = 0.1f;                 // seconds that the light takes to another word
constexpr float kDries = 0.2f, kRow = 0.033f;  // seconds of a row, and after the one above it
constexpr float kWord = 70;                    // half of what most words measure
constexpr float kScroll = 300;                 // units a second
constexpr float kShut = 0.3f;                  // alpha of a word that can't be pressed

std::vector<HudPage*> open;  // the topmost last
int heard = -1;              // the frame of the last key: it means one page only

// A word is the text or sign on its button.
Ref<Graphic> Writing(const Button& button) {
  for (const Object* child : button.object().children())
    if (auto writing = child->Get<Graphic>()) return writing;
  return nullptr;
}

}  // namespace

bool HudPage::any_open() { return !open.empty() || heard == Time::frame(); }

bool HudPage::GoBack() {
  if (open.empty() || !open.back()->back || !open.back()->back->active()) return false;
  Press(open.back()->back);
  return true;
}

void HudPage::Leave() {
  if (!GoBack() && !open.empty() && !open.back()->back && !open.back()->words.empty())
    Press(open.back()->words[0]);
}

void HudPage::Enabled() {
  open.push_back(this);
  Stage::covered.By(*this);
  if (holdsTime) Stage::still.By(*this);
  if (faint) Stage::faint.By(*this);
  else if (holdsTime && holdsSound) Stage::silent.By(*this);
  Stage::Settle();
  heard = Time::frame();  // whatever opened it
  opened_ = Time::real_now();
  chosen_ = 0;
}
void HudPage::Disabled() {
  std::erase(open, this);
  Stage::Settle();
}

void HudPage::LetTimeGoOn() {
  Stage::still.LetGo(*this);
  Stage::silent.LetGo(*this);
  Stage::faint.LetGo(*this);
  Stage::Settle();
}

void HudPage::Press(const Ref<Button>& button) {
  if (!button->active()) return;
  heard = Time::frame();
  button->Click();
}

void HudPage::Choose(int step) {
  int count = static_cast<int>(words.size());
  for (int i = 0; i < count; ++i) {
    chosen_ = (chosen_ + step + count) % count;
    if (words[chosen_]->object().active() && words[chosen_]->interactable) return;
  }
}

void HudPage::Frame() {
  Light();
  if (unasked > 0 && on) on->interactable = Time::real_now() - opened_ > unasked;
  if (open.back() != this || heard == Time::frame()) return;
  if (!words.empty()) {
    if (MyInput::DiferentialDownKeyDown() || MyInput::DiferentialRightKeyDown()) Choose(1);
    else if (MyInput::DiferentialUpKeyDown() || MyInput::DiferentialLeftKeyDown()) Choose(-1);
  }
  // Not by the touch joystick: the finger drags the text itself.
  float push = Input::Axis(MyInput::verticalAxe) + Input::Axis(MyInput::m_DPadAxis_Y);
  if (reading && push != 0) reading->Scroll(-push * kScroll * Time::real_delta());
  const Ref<Button> chosen = words.empty() ? on : words[chosen_];
  if (MyInput::MenuActionKeyDown() && chosen && chosen->interactable) Press(chosen);
  else if (MyInput::MenuBackKeyDown()) Leave();
}

void HudPage::Light() {
  for (int i = 0; i < std::ssize(words); ++i) {
    Ref<Graphic> writing = Writing(*words[i]);
    if (!writing) continue;
    float dry = static_cast<float>(Time::real_now() - opened_ - i * kRow) / kDries;
    writing->color = i == chosen_ ? kLight : Lerp(kWet, kInk, dry);
    if (!words[i]->interactable) writing->color.a = kShut;
  }
  if (!light || words.empty()) return;
  Ref<Graphic> writing = Writing(*words[chosen_]);
  if (!writing) return;
  Rect row = writing->object().Get<RectTransform>()->rect();
  float begin = std::max(row.width / 2 - kWord, 0.0f);  // words stand on the left
  vec3 goal = writing->transform().ToWorld({-begin, 0, 0});
  Transform& place = light->transform();
  place.SetPosition(Lerp(place.position(), goal, Time::real_delta() / kGlide));
}
