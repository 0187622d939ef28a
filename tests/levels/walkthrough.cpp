/*
 * Plays a segment by the orders in a text file, through keys, pad or touches. Play hands an order
 * to Understand, which splits it into a Sentence, and to Do, which picks the verb. The verbs watch
 * the hero, press through Set, which keeps in down_ what is held, and let time pass through Frame.
 * Frame also takes the time from left_, which Play fills up before each order. An order that runs
 * out of it, or finds nothing by a name, throws Stuck, and Play turns that into a report with a
 * picture.
 */
#include "tests/levels/walkthrough.h"

#include <filesystem>
#include <sstream>

#include "engine/animation/animator.h"
#include "engine/engine.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/number.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/ui/rect_transform.h"
#include "game/hero/hero_controller.h"
#include "game/hero/just_head.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/quotations/quote_panel.h"
#include "game/ui/mobile_manager.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/world.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kTick = 1.0f / 30, kPatience = 20;  // seconds, for a line
constexpr float kOpening = 40;
constexpr float kClose = 0.25f, kBraking = 0.06f;  // seconds of his speed
constexpr float kRunUp = 1.8f, kEdge = 0.4f;       // before a wall, before a gap
constexpr float kStepDown = 3.2f;                  // from his knees: he may stand on a letter
constexpr int kGivesUp = 60;                       // frames
constexpr float kReach = 1.1f;                     // from him to what he takes hold of
constexpr float kLaidDown = 1.6f;                  // from him to where a letter then lies
constexpr float kThrown = 4.5f;
constexpr float kAway = 1.5f;  // from an exit, so that the next segment has seen him
constexpr float kSpeed = 7.7f, kHighest = 3.2f, kRise = 0.41f, kFall = 39.2f;  // of his jump
constexpr float kTriesOn = 1, kTurnsRound = 0.8f;  // seconds, of a head that gets no further

int Towards(float to, float from) { return to > from ? 1 : -1; }

}  // namespace

std::string Walkthrough::Play(const std::string& file) {
  std::string text;
  if (!Resources::ReadFile(file, text)) return file + ": can't be read";
  std::istringstream lines(text);
  int number = 0;
  left_ = kOpening;
  if (device_ == Pad) Input::Play("0 pad connect Some Pad");
  while (!IsHis()) Frame();
  Wait(0.5f);
  for (std::string line; std::getline(lines, line);) {
    // Empty lines and remarks are counted too, so the number in the report is that of the line in
    // the file.
    ++number;
    line = line.substr(0, line.find('#'));
    if (line.find_first_not_of(' ') == line.npos) continue;
    left_ = kPatience;
    std::string why;
    try {
      Do(Understand(line));
    } catch (const Stuck& stuck) {
      why = stuck.why;
    }
    for (int button = 0; button < kButtons; ++button) Set(static_cast<Button>(button), false);
    if (!why.empty()) {
      std::filesystem::create_directories("build/stuck");
      std::string name = std::filesystem::path(file).stem();
      Screen::SavePicture("build/stuck/" + name + ".png");
      // Not Frame: when the time has run out that would throw Stuck once more, here outside the
      // try.
      Engine::Frame(kTick);
      std::string spelled;
      for (const std::string& word : WordCraft::horizontalWordCrafts) spelled += " " + word;
      return Log::Join(file, ":", number, ": ", line, ": ", why, ". He stands at ", place().x, ", ",
                       place().y, "; spelled:", spelled, ". See build/stuck/", name, ".png");
    }
  }
  return "";
}

// What comes before the little word (to, is, before, behind, onto) goes to what, the rest to
// where. In "carry a to exit" the article is followed by "to", so it is the letter a; in "carry a
// lamp to exit" it is dropped.
Walkthrough::Sentence Walkthrough::Understand(const std::string& line) {
  Sentence sentence;
  std::istringstream words(line);
  std::string* part = &sentence.what;
  words >> sentence.verb;
  std::string article;  // an "a" that no name follows is a letter
  auto say = [&part](const std::string& word) { *part += (part->empty() ? "" : " ") + word; };
  for (std::string word; words >> word;) {
    if (word == "the" || word == "at" || word == "until") continue;
    if (word == "when") {
      // The rest of the line is read as an order of its own: "when e is here" becomes "wait e is
      // here", whose e and here are kept as the condition.
      std::getline(words, word);
      Sentence condition = Understand("wait" + word);
      sentence.when = condition.what;
      sentence.state = condition.where;
      break;
    }
    bool how =
        word == "to" || word == "is" || word == "before" || word == "behind" || word == "onto";
    if (how && !article.empty()) say(article);
    article = word == "a" ? word : "";
    if (how) {
      sentence.how = word;
      part = &sentence.where;
    } else if (article.empty()) {
      say(word);
    }
  }
  if (!article.empty()) say(article);
  return sentence;
}

// For the verbs that take an x the place is looked up once, before they start, so they don't
// follow a thing that moves meanwhile.
void Walkthrough::Do(const Sentence& s) {
  if (s.verb == "go") return Go(Where(s.where).center().x);
  if (s.verb == "roll") return Roll(Where(s.where).center().x);
  if (s.verb == "push" && s.how == "is") return PushUntil(s.what, s.where);
  if (s.verb == "push") return Push(s.what, Where(s.where).center().x);
  if (s.verb == "pull") return Pull(s.what, Where(s.where).center().x);
  if (s.verb == "carry") return Carry(s);
  if (s.verb == "throw") return Throw(s.what, Where(s.where).center().x);
  if (s.verb == "climb") return Climb(s);
  if (s.verb == "leap") return s.what.empty() ? Leap() : LeapAt(s.what);
  if (s.verb == "swing") return Swing(s.what);
  if (s.verb == "spell") return Spell(s.what);
  if (s.verb == "die") return Die();
  if (s.verb == "jump") return s.where.empty() ? Tap(Jump) : JumpOnto(s.where);
  if (s.verb == "wait") {
    float seconds = 0;
    if (ReadNumber(s.what, seconds)) return Wait(seconds);
    while (!Is(s.what, s.where)) Frame();
    return;
  }
  if (s.verb == "look") {
    std::filesystem::create_directories("build/pictures");
    Screen::SavePicture("build/pictures/" + s.what + ".png");
    return Frame();
  }
  throw Stuck{"that is nothing he can do"};
}

// ---- verbs

// He jumps over what is in the way, as high and as far as he can.
void Walkthrough::Go(float x) {
  // The faster he is, the earlier he lets go: at 5 units a second he stops steering 0.55 before
  // the place, and slides the rest.
  auto far = [x] {
    return std::abs(x - place().x) >
           kClose + kBraking * std::abs(hero()->thisRigidBody->velocity.x);
  };
  int stands = 0;  // so many frames before a letter that wasn't there when he set out
  // He also has to come down before it ends. After 60 frames at a letter, two seconds, Go gives up
  // without Stuck, and the caller carries on from where he stands.
  while (stands < kGivesUp && (far() || !hero()->heroIsgrounded)) {
    bool letter = hero()->rightLetterHit || hero()->leftLetterHit;
    stands = letter && std::abs(hero()->thisRigidBody->velocity.x) < 0.1f ? stands + 1 : 0;
    if (far()) Stride(Towards(x, place().x), std::abs(x - place().x));
    else Walk(0), Frame();
  }
  Walk(0);
  Wait(0.2f);
}

// He runs up, or jumps from the edge, so that he comes down on the middle of it.
void Walkthrough::JumpOnto(const std::string& what) {
  for (;;) {
    Bounds there = Where(what);
    bool above = there.min.x < place().x && place().x < there.max.x;
    if (hero()->heroIsgrounded && above && std::abs(place().y - there.max.y) < kClose) break;
    int way = Towards(there.center().x, place().x);
    float left = std::abs(there.center().x - place().x), rise = there.max.y - place().y;
    // How far a jump carries him until he comes down at that height: level ground gives 7.7 *
    // (0.41 + 0.40), about 6.3; a top 2 higher gives 5.1. Above 3.2 the root stays 0, so it isn't
    // taken of a negative number.
    float flight = kSpeed * (kRise + std::sqrt(2 * std::max(0.0f, kHighest - rise) / kFall));
    vec2 edge = place() + vec2(static_cast<float>(way) * kEdge, 0.5f);
    Walk(left < kClose + kBraking * std::abs(hero()->thisRigidBody->velocity.x) ? 0 : way);
    bool goes = hero()->heroIsgrounded &&
                (left < flight || !Physics::Ray(edge, {0, -1}, 1, World::staticGroundLayer));
    if (goes) Tap(Jump);
    else Frame();
  }
  Walk(0);
}

// One step of running, or a jump. so_far keeps him from jumping at a wall behind his goal. The ray
// for the gap starts 0.5 above his place and is 3.2 long, so ground up to 2.7 below him is a step
// down and not a gap.
void Walkthrough::Stride(int way, float so_far) {
  Walk(way);
  auto ahead = static_cast<float>(way);
  vec2 knee = place() + vec2(0, 0.4f), edge = place() + vec2(ahead * kEdge, 0.5f);
  bool wall(Physics::Ray(knee, {ahead, 0}, std::min(kRunUp, so_far), World::staticGroundLayer));
  bool gap = !Physics::Ray(edge, {0, -1}, kStepDown, World::staticGroundLayer);
  if (hero()->heroIsgrounded && (wall || gap)) Tap(Jump);
  else Frame();
}

// A head goes no other way. Where he gets no further he turns round: a wall may throw him on.
void Walkthrough::Roll(float x) {
  // A hero controller means that he is a head no longer, which ends the rolling too. held_up grows
  // while he comes no nearer than he has been: after 1 second he rolls back, after 1.8 it starts
  // from 0 and he tries again.
  float nearest = INFINITY, held_up = 0;
  while (!hero() && std::abs(x - place().x) > kClose) {
    int way = Towards(x, place().x);
    float left = std::abs(x - place().x);
    held_up = left < nearest ? 0 : held_up + kTick;
    nearest = std::min(nearest, left);
    Walk(held_up < kTriesOn ? way : -way);
    Frame();
    if (held_up > kTriesOn + kTurnsRound) held_up = 0;
  }
  Walk(0);
  while (!IsHis()) Frame();
}

void Walkthrough::Push(const std::string& what, float x) {
  // The side is fixed at the beginning, so the loop ends as soon as the thing has passed x, even
  // if it went a little too far: pushed to the right, with x at 10 and the thing at 10.1, the
  // product is negative.
  int way = Towards(x, Where(what).center().x);
  TakeHold(what, way);
  while ((x - Where(what).center().x) * static_cast<float>(way) > 0) {
    Walk(way);
    Frame();
  }
  LetGo();
}

// On to the right, until something else has that state: "e road", "open".
void Walkthrough::PushUntil(const std::string& what, const std::string& state) {
  // Without a second name, as in "push e is 12", find gives npos, and npos + 1 is 0: both parts
  // are then the whole text, and e itself is watched.
  size_t space = what.find(' ');
  std::string thing = what.substr(space + 1);
  TakeHold(what.substr(0, space), 1);
  while (!Is(thing, state)) {
    Walk(1);
    Frame();
  }
  LetGo();
}

// He holds it and goes backwards.
void Walkthrough::Pull(const std::string& what, float x) {
  int way = Towards(x, Where(what).center().x);
  TakeHold(what, -way);
  while ((x - Where(what).center().x) * static_cast<float>(way) > 0) {
    Walk(way);
    Frame();
  }
  LetGo();
}

// Over his head, and laid down one letter's width before the place: he faces it.
void Walkthrough::Carry(const Sentence& s) {
  float to = Where(s.where).center().x;
  int way = Towards(to, Where(s.what).center().x);
  float half = Where(s.what).size().x / 2;
  if (s.how == "before" || s.how == "behind") {
    int side = s.how == "before" ? -1 : 1;  // as one reads
    Bounds beside = Where(s.where);
    // For a word from 10 to 14 and a letter 1 wide, "before" gives 9.45 and "behind" 14.55. He
    // stands 1.6 further out, at 7.85 or 16.15, and faces the word.
    to = (side < 0 ? beside.min.x : beside.max.x) + static_cast<float>(side) * (half + 0.05f);
    way = -side;
  }
  TakeHold(s.what, Towards(Where(s.what).center().x, place().x));
  while (!s.when.empty() && !Is(s.when, s.state)) Frame();
  Tap(Up);
  while (!hero()->letterLifted) Frame();
  LetGo();
  for (int i = 0; i < 2; ++i)  // who comes down from a jump may be carried too far
    Go(to - static_cast<float>(way) * kLaidDown);
  Face(way);
  Tap(Down);
  while (hero()->liftedLetter) Frame();
  Wait(0.8f);
}

void Walkthrough::Throw(const std::string& what, float x) {
  TakeHold(what, Towards(Where(what).center().x, place().x));
  Tap(Up);
  while (!hero()->letterLifted) Frame();
  LetGo();
  int way = Towards(x, place().x);
  Go(x - static_cast<float>(way) * kThrown);
  Face(way);
  Tap(Hold);
  while (hero()->liftedLetter) Frame();
  Wait(1);
}

// Up a ladder, and off at its top to the side of that place; or over a ledge.
void Walkthrough::Climb(const Sentence& s) {
  Bounds thing = Where(s.what);
  while (!hero()->climbLadder && !hero()->HeroIsCliffHanging()) {
    Walk(Towards(thing.center().x, place().x));
    if (hero()->heroIsgrounded) Tap(Jump);
    Frame();
  }
  Walk(0);
  Set(Rise, true);
  while (hero()->HeroIsCliffHanging()) Frame();
  // Looks every 0.3 seconds whether he has come more than 0.1 higher; if not, he is at the top.
  // The -1000 lets the first round through.
  for (float height = -1000; hero()->climbLadder && place().y > height; Wait(0.3f))
    height = place().y + 0.1f;
  Set(Rise, false);
  if (hero()->climbLadder) {
    float to = Where(s.where).center().x;
    Walk(Towards(to, place().x));
    for (Wait(0.2f); hero()->climbLadder; Wait(0.2f)) Tap(Jump);
    Go(to);
  }
  Wait(0.5f);
}

// At a rope; he comes down with whatever hangs there.
void Walkthrough::LeapAt(const std::string& what) {
  int way = Towards(Where(what).center().x, place().x);
  while (!hero()->ropeGrabbed) Stride(way);
  Walk(0);
  while (hero()->ropeGrabbed || !hero()->heroIsgrounded) Frame();
}

// He leans with it, ever higher, until something throws him off.
void Walkthrough::Swing(const std::string& what) {
  int way = Towards(Where(what).center().x, place().x);
  while (!hero()->ropeGrabbed) Stride(way);
  while (hero()->ropeGrabbed) {
    // The key follows the last frame's movement: if he went from 5.0 to 5.1 it is the right one,
    // and when he swings back it changes.
    float before = place().x;
    Frame();
    Walk(Towards(place().x, before));
  }
  Walk(0);
  while (!hero()->heroIsgrounded) Frame();
}

// Into nothing, until something carries him. He is impatient.
void Walkthrough::Leap() {
  while (!hero()->leapOfFaith) Stride(1, kRunUp);
  Walk(0);
  while (hero()->thisRigidBody->kinematic) Tap(Jump);
  while (hero()->leapOfFaith && !hero()->thisRigidBody->kinematic) Frame();
}

void Walkthrough::Die() {
  Ref<HeroController> dead = hero();
  // Starts his death only if it hasn't begun already. dead is kept so that the wait below can tell
  // a new hero from the old one.
  if (!std::exchange(HeroController::heroDied, true)) dead->Run(dead->KillHero("idle"));
  while (!hero() || hero() == dead || hero()->heroAssembling || hero()->blockMovent) Frame();
  Wait(1.5f);
}

// ---- what there is

Ref<HeroController> Walkthrough::hero() { return World::myHeroController; }
vec2 Walkthrough::place() {
  if (!World::hero) throw Stuck{"there is no hero"};
  return World::hero->transform().position();
}

bool Walkthrough::IsHis() {
  if (hero()) return !hero()->heroAssembling && !hero()->blockMovent;
  Ref<JustHead> head = World::hero ? World::hero->Get<JustHead>() : nullptr;
  return head && !head->fallingOfDump;
}

static Ref<WorldTriggers> Segment() { return World::segment; }

// A name of one character means a letter first; destroyed and "absolute_fixed" ones are passed
// over. After that come the segment's things, and last an active object below the segment.
Ref<Object> Walkthrough::Find(const std::string& name) {
  if (name.size() == 1)
    for (const Ref<Letter>& letter : FindAll<Letter>())
      if (letter->thisLetter == name && !letter->letterBehaviour->letterDestroyed &&
          letter->specialDescription != "absolute_fixed")
        return letter->masterTransform->object();
  if (Ref<WorldTriggers> segment = Segment()) {
    for (const SegmentThing& thing : segment->things)
      if (thing.name == name && thing.object) return thing.object;
    Ref<Object> found;
    object_search::Walk(segment->object(), Include::Active, [&](const Object& object) {
      if (object.name() == name) found = const_cast<Object*>(&object);
      return bool(found);
    });
    if (found) return found;
  }
  throw Stuck{"there is no \"" + name + "\""};
}

// A place is "exit", a number, a spelled word with a capital or the name of a thing, asked in this
// order. Numbers are x in the segment and, like the exit, give a point without size.
Bounds Walkthrough::Where(const std::string& name) {
  float x = 0;
  if (name == "exit") {
    vec2 beyond = vec2(Segment()->exit_position()) + vec2(kAway, 0);
    return {beyond, beyond};
  }
  if (ReadNumber(name, x)) {
    vec2 there = Segment()->transform().ToWorld({x, 0, 0});
    return {there, there};
  }
  if (std::isupper(name[0])) {
    std::string word = name;
    for (char& letter : word) letter = static_cast<char>(std::tolower(letter));
    int number = WordCraft::GetHWCI(word);
    if (number < 0) throw Stuck{name + " isn't spelled"};
    const auto& letters = WordCraft::horizontalWordsLetters[number];
    Bounds all = letters.front()->masterTransform->object().GetBelow<Collider>()->bounds();
    all.max = letters.back()->masterTransform->object().GetBelow<Collider>()->bounds().max;
    return all;
  }
  Ref<Object> found = Find(name);
  Ref<Collider> shape = found->GetBelow<Collider>();
  vec2 there(found->transform().position());
  return shape ? shape->bounds() : Bounds{there, there};
}

bool Walkthrough::Is(const std::string& name, const std::string& state) {
  if (state == "here") {
    for (const Ref<LetterBehaviour>& letter : FindAll<LetterBehaviour>())
      if (letter->letterScript->thisLetter == name && !letter->letterDestroyed)
        return letter->letterIsGrounded && letter->letterScript->addLetterToWc;
    return false;
  }
  if (float x = 0; ReadNumber(state, x))
    return std::abs(Where(name).center().x - Where(state).center().x) < kClose;
  if (state == "lit") return WordCraft::GetHWCI(name) >= 0;
  Ref<Animator> animator = Find(name)->GetBelow<Animator>();
  return animator->state() == state || animator->state(1) == state;
}

// ---- his hands

vec2 Walkthrough::OnScreen(const std::string& sign) {
  Ref<Object> there = FindNamed(sign);
  if (!there) return vec2(0);
  Rect place = there->Get<RectTransform>()->on_canvas();
  return {place.x + place.width / 2, place.y + place.height / 2};
}

void Walkthrough::Set(Button button, bool down) {
  // Only a change is sent, so the loops can call Walk in each frame without new input.
  if (down_[button] == down) return;
  down_[button] = down;
  // Both tables are read by the number of the Button, so they keep its order. Up, Jump and Rise
  // share the W: letting go of one lets go of the key for all three.
  static constexpr const char* kKeys[] = {"A", "D", "W", "S", "W", "Space", "W"};
  static constexpr const char* kPads[] = {"axis LeftX -1", "axis LeftX 1", "pad Right",
                                          "pad Right",     "pad Lower",    "axis RightTrigger 1",
                                          "axis LeftY 1"};
  if (device_ == Keys)
    return Input::Play(Log::Join("0 key ", kKeys[button], down ? " down" : " up"));
  if (device_ == Thumbs) return Touch(button, down);
  std::string deed = kPads[button];
  if (deed.starts_with("axis")) {
    // An axis has no up: "axis LeftX -1" is cut at its last space and becomes "axis LeftX 0".
    if (!down) deed = deed.substr(0, deed.rfind(' ')) + " 0";
    return Input::Play("0 " + deed);
  }
  Input::Play("0 " + deed + (down ? " down" : " up"));
}

// The left thumb holds the stick, the right one taps what the HUD offers him just now.
void Walkthrough::Touch(Button button, bool down) {
  // The same sign does different things: with a lifted letter "action 2" throws it and "action"
  // lays it down, but while he pulls one "action 2" lifts it.
  bool carries = hero() && hero()->letterLifted, holds_on = hero() && hero()->pullLetter;
  if (button == Jump) return down ? Tap("jump") : void();
  if (button == Hold && carries) return down ? Tap("action 2") : void();
  if (button == Hold) {
    // A tap switches this sign over, so it is tapped only when its state isn't the wanted one, and
    // not to take hold while it is dim.
    bool holds = MyInput::m_TouchJoyStick->GetActionButtonState();
    bool dim = MobileManager::Instance->actionButtonfaded;
    return holds == down || (down && dim) ? void() : Tap("action");
  }
  if (button == Up && holds_on) return down ? Tap("action 2") : void();
  if (button == Down && carries) return down ? Tap("action") : void();

  constexpr float kStroke = 50;
  vec2 middle = OnScreen("Joystick_Touchspace");
  vec2 to =
      middle + kStroke * vec2(down_[Right] - down_[Left], down_[Up] + down_[Rise] - down_[Down]);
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

// Two frames down and one up, so that the game sees both and the next tap is a new one. It costs a
// tenth of a second.
void Walkthrough::Tap(Button button) {
  Set(button, true);
  Frame();
  Frame();
  Set(button, false);
  Frame();
}

void Walkthrough::Walk(int way) {
  // The opposite side is let go first: on a pad both share one axis, and a release after the press
  // would set it back to 0.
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
  auto beside = [&] {  // not on top of it
    Bounds thing = Where(what);
    return (thing.center().x - place().x) * ahead >= kReach && place().y < thing.center().y;
  };
  // The first round always runs; each further one takes 0.5 more room. For a letter whose left
  // edge is at 10 he goes to 8.9, then 8.4, then 7.9.
  for (float reach = kReach; reach == kReach || !beside(); reach += 0.5f) {
    Bounds thing = Where(what);  // whoever jumps over a letter may take it along
    Go((way > 0 ? thing.min.x : thing.max.x) - ahead * reach);
  }
  Face(way);
  Set(Hold, true);
  while (!hero()->pullLetter) {
    Walk(way);
    // Straight to Touch, as Set would ignore a button that is already down.
    if (device_ == Thumbs) Touch(Hold, true);  // the sign only wakes when he is close
    Frame();
    if (what == "o" && device_ != Thumbs) Walk(0);  // it rolls away from who comes running
    Frame();
  }
  Walk(0);
}

void Walkthrough::LetGo() {
  Walk(0);
  Set(Hold, false);
  Wait(0.3f);
}

// It uses up left_ like anything else, so an order to wait 25 seconds ends in Stuck.
void Walkthrough::Wait(float seconds) {
  for (; seconds > 0; seconds -= kTick) Frame();
}

// A saying that he comes by is read, and laid away.
void Walkthrough::Read() {
  Ref<QuotePanelManager> sayings = ::Find<QuotePanelManager>();
  if (!sayings || !sayings->quotePanel || !sayings->quotePanel->active()) return;
  // Set changes down_, so what he held is copied before it is let go, and pressed again when the
  // saying is gone.
  std::array<bool, kButtons> held;
  std::copy(std::begin(down_), std::end(down_), held.begin());
  for (int button = 0; button < kButtons; ++button) Set(static_cast<Button>(button), false);
  for (int frame = 0; sayings->quotePanel->active(); ++frame) {
    if (frame % 60 == 59 && device_ == Keys) Input::Play("0 key Return tap");
    if (frame % 60 == 59 && device_ == Pad) Input::Play("0 pad Lower tap");
    if (frame % 60 == 59 && device_ == Thumbs) {
      Ref<Object> corner = sayings->quotePanel->Child("glass")->Child("on");
      Rect at = corner->Get<RectTransform>()->on_canvas();
      Input::Play(Log::Join("0 touch 1 tap ", at.x + at.width / 2, " ", at.y + at.height / 2));
    }
    // Not Frame: that would call Read again, and reading isn't to cost the order its time.
    Engine::Frame(kTick);
  }
  for (int button = 0; button < kButtons; ++button) Set(static_cast<Button>(button), held[button]);
}

// The step that a waiting loop has to make: only here is left_ counted down, so without it the
// loop would have no end.
void Walkthrough::Frame() {
  Engine::Frame(kTick);
  Read();
  if ((left_ -= kTick) < 0) throw Stuck{"it takes too long"};
}
