// The hands on the keys, the pad or the screen.
#include "game/walkthrough/walkthrough.h"

#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/ui/rect_transform.h"
#include "game/hero/hero_controller.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/quotations/quote_panel.h"
#include "game/words/letter_links.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kComesUpTo = 1.1f;  // before he takes hold of something
constexpr float kHands = 1.1f;      // above his soles: what begins higher is out of his reach
constexpr float kThinks = 0.2f;     // seconds, before he takes hold of the next thing
constexpr float kMakesRoom = 1.2f;  // seconds
constexpr int kSignsReturn = 10;    // frames, once a saying is laid away

}  // namespace

vec2 Walkthrough::OnScreen(const std::string& sign, vec2 beside) {
  Ref<Object> there = FindNamed(sign);
  return there ? OnScreen(*there, beside) : vec2(0);
}
vec2 Walkthrough::OnScreen(const Object& sign, vec2 beside) {
  Rect place = sign.Get<RectTransform>()->rect();
  vec2 middle(place.x + place.width / 2, place.y + place.height / 2);
  return sign.transform().ToWorld(vec3(middle + beside, 0));  // which a canvas counts in pixels
}

void Walkthrough::Set(Button button, bool down) {
  if (down_[button] == down) return;
  down_[button] = down;
  static constexpr const char* kKeys[] = {"A", "D", "W", "S", "W", "Space", "W", "S"};
  static constexpr const char* kPads[] = {"axis LeftX -1", "axis LeftX 1", "pad Right",
                                          "pad Right",     "pad Lower",    "axis RightTrigger 1",
                                          "axis LeftY 1",  "axis LeftY -1"};
  if (device_ == Keys)
    return Input::Play(Log::Join("0 key ", kKeys[button], down ? " down" : " up"));
  if (device_ == Thumbs) return Touch(button, down);
  std::string deed = kPads[button];
  if (deed.starts_with("axis")) {
    if (!down) deed = deed.substr(0, deed.rfind(' ')) + " 0";
    return Input::Play("0 " + deed);
  }
  Input::Play("0 " + deed + (down ? " down" : " up"));
}

// The left thumb holds the stick, the right one taps what the HUD offers him just now.
void Walkthrough::Touch(Button button, bool down) {
  bool carries = hero() && hero()->letterLifted(), holds_on = hero() && hero()->pullLetter;
  if (button == Jump) return down ? Tap("jump") : void();
  if (button == Hold && carries) return down ? Tap("action 2") : void();
  if (button == Hold) {
    bool holds = MyInput::m_TouchJoyStick->GetActionButtonState();
    bool dim = Hud::Instance->actionButtonfaded;
    return holds == down || (down && dim) ? void() : Tap("action");
  }
  if (button == Up && holds_on) return down ? Tap("action 2") : void();
  if (button == Down && carries) return down ? Tap("action") : void();

  constexpr float kStroke = 50;
  vec2 way(down_[Right] - down_[Left], down_[Up] + down_[Rise] - down_[Down] - down_[Sink]);
  vec2 middle = OnScreen("Joystick_Touchspace"),
       to = OnScreen("Joystick_Touchspace", kStroke * way);
  if (to == middle) {
    thumb_down_ = false;
    return Input::Play("0 touch 0 up");
  }
  if (!std::exchange(thumb_down_, true))
    Input::Play(Log::Join("0 touch 0 down ", middle.x, " ", middle.y));
  Input::Play(Log::Join("0 touch 0 move ", to.x, " ", to.y));
}

void Walkthrough::Tap(const char* sign) {
  vec2 at = OnScreen(sign);
  Input::Play(Log::Join("0 touch 1 tap ", at.x, " ", at.y));
}

void Walkthrough::Tap(Button button) {
  Set(button, true);
  Frame();
  Frame();
  Set(button, false);
  Frame();
}

void Walkthrough::Walk(int way) {
  Set(way > 0 ? Left : Right, false);
  Set(Left, way < 0);
  Set(Right, way > 0);
}

void Walkthrough::Face(int way) {
  if (hero()->facingRight == (way > 0)) return;
  while (hero()->facingRight != (way > 0)) {
    Walk(way);
    Frame();
  }
  Walk(0);
  Wait(0.1f);
}

void Walkthrough::TakeHold(const std::string& what, int way) {
  auto ahead = static_cast<float>(way);
  auto near_side = [&] { return way > 0 ? Where(what).min.x : Where(what).max.x; };
  auto beside = [&] {  // not on top of it
    Bounds thing = Where(what);
    return (thing.center().x - place().x) * ahead >= kComesUpTo && place().y < thing.center().y;
  };
  bool there = beside() && (near_side() - place().x) * ahead <= kComesUpTo;
  // Whoever jumps over a letter may take it along.
  for (float away = kComesUpTo; !there; there = beside(), away += 0.5f)
    Go(near_side() - ahead * away);
  Wait(kThinks);
  Face(way);
  Set(Hold, true);
  while (!hero()->pullLetter) {
    if ((Where(what).center().x - place().x) * ahead < 0) {  // it has rolled away below him
      Set(Hold, false);
      return TakeHold(what, way);
    }
    Walk(way);
    if (device_ == Thumbs) Touch(Hold, true);  // the sign only wakes when he is close
    Frame();
    if (what == "o" && device_ != Thumbs) Walk(0);  // it rolls away from who comes running
    Frame();
  }
  Walk(0);
  if (std::isupper(what[0])) return;
  Ref<Object> meant = Find(what);
  Ref<LetterChilds> letter = meant->Get<LetterChilds>();  // one that has a name of its own
  if (letter ? hero()->pullLetter == letter->masterLetter
             : what.size() > 1 || hero()->pullLetter == &meant->transform())
    return;
  if (Where(what).min.y > place().y + kHands) return;  // that one is out of his reach
  DrawBack(way);  // another letter lay in between: it is leapt over
  TakeHold(what, way);
}

// What he stands before, so that there is room behind it.
void Walkthrough::DrawBack(int way) {
  Set(Hold, true);
  Walk(-way);
  Wait(kMakesRoom);
  LetGo();
}

void Walkthrough::LetGo() {
  Walk(0);
  Set(Hold, false);
  Wait(0.3f);
  if (device_ != Thumbs || !hero() || !hero()->pullLetter) return;
  Touch(Hold, false);  // the thumb was too quick
  Wait(0.3f);
}

void Walkthrough::LetGoOfAll() {
  for (int button = 0; button < kButtons; ++button) Set(static_cast<Button>(button), false);
}

void Walkthrough::Wait(float seconds) {
  for (; seconds > 0; seconds -= kTick) Frame();
}

// A saying that he comes by is read, and laid away.
void Walkthrough::Read() {
  Ref<QuotePanelManager> sayings = ::Find<QuotePanelManager>();
  if (!sayings || !sayings->quotePanel || !sayings->quotePanel->active()) return;
  std::array<bool, kButtons> held;
  std::copy(std::begin(down_), std::end(down_), held.begin());
  LetGoOfAll();
  for (int frame = 0; sayings->quotePanel->active(); ++frame) {
    if (frame % 60 == 59 && device_ == Keys) Input::Play("0 key Return tap");
    if (frame % 60 == 59 && device_ == Pad) Input::Play("0 pad Lower tap");
    if (frame % 60 == 59 && device_ == Thumbs) {
      vec2 corner = OnScreen(*sayings->quotePanel->Child("glass")->Child("on"));
      Input::Play(Log::Join("0 touch 1 tap ", corner.x, " ", corner.y));
    }
    if (!next_()) throw Over();
  }
  for (int i = 0; i < kSignsReturn; ++i)  // else the thumb comes down where nothing is yet
    if (!next_()) throw Over();
  for (int button = 0; button < kButtons; ++button) Set(static_cast<Button>(button), held[button]);
}

void Walkthrough::Frame() {
  if (!next_()) throw Over();
  if (fights_ && (HeroController::heroDied || World::bossFightWon)) throw Died();
  Watch();
  Read();
  if ((left_ -= kTick) < 0) throw Stuck{"it takes too long"};
}

void Walkthrough::Watch() {
  if (!World::hero || !World::segment) return;
  stood_ = World::segment->transform().ToLocal(World::hero->transform().position());
  if (HeroController::heroDied && died_.empty() && hero())
    died_ = Log::Join("He died at ", stood_.x, ", ", stood_.y, " of ", hero()->killed_by, ". ");
}
