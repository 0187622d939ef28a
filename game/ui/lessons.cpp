// Tells the player what his hands can do, in a line in the soil: at the moment when he could do it,
// in terms of the device in use, and only if he doesn't find out by himself. What he has done once
// is never told again.
#include <array>
#include <optional>
#include <set>

#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/renewed.h"
#include "game/hero/just_head.h"
#include "game/hints/hint_system.h"
#include "game/input/hud_page.h"
#include "game/input/my_input.h"
#include "game/machines/display.h"
#include "game/machines/lever.h"
#include "game/machines/press_walls_check.h"
#include "game/play/hero.h"
#include "game/play/how_he_moves.h"
#include "game/play/menu.h"
#include "game/play/rules.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/ui/mobile_tutorial.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kFade = 0.3f;       // seconds
constexpr float kJustTold = 2;      // seconds
constexpr float kHeight = 46;       // of the picture, in units of the canvas
constexpr float kGap = 16;          // between it and the words
constexpr float kShade = 0.94f;     // alpha of the stroke below both,
constexpr float kAround = 70;       // which reaches so far beyond them
constexpr float kBesideFist = 50;   // so far to the left it stands clear of what points at a button
constexpr float kPushes = 0.7f;     // of the stick
constexpr float kStands = 0.1f;     // units a second at most
constexpr float kKnee = 0.8f;       // units above his soles
constexpr float kTouches = 1.5f;    // units before his middle
constexpr float kGrips = 0.1f;      // behind a wall's face, its edge
constexpr float kAtHisFeet = 2;     // units: what he carries is higher
constexpr float kBeside = 4.5f;     // from him to the middle of the other letter, at most
constexpr float kBelowHim = -0.5f;  // the middle of one that he stands on, from his feet up,
constexpr float kStandsOn = 2;      // and to its side
constexpr float kMoved = 0.6f;      // so far he has moved a letter on purpose
constexpr int kSwings = 3;          // pushes to and fro: now he knows how a rope swings
constexpr float kInGap = 0.3f;      // units: so near to the place that a carved word has for it

struct Moment {
  Ref<Hero> hero;                      // none while he is but a head, or busy at a board
  bool held = false, carried = false;  // a letter, in the frame before
  bool lays = false;                   // he knows how to lay a letter down
  bool bumped = false;                 // into a wall, and hasn't moved since
  float moved = 0;                     // what he holds, since he took it
  int swung = 0;                       // to and fro, since he took the rope
};

Ref<Letter> SignOf(const Ref<Transform>& thing) {
  Ref<LetterBehaviour> body = thing ? thing->object().Get<LetterBehaviour>() : nullptr;
  return body ? body->letterScript : nullptr;
}
Ref<Lever> LeverOf(const Ref<Transform>& thing) {
  return thing ? thing->object().Get<Lever>() : nullptr;
}

bool Walks() { return std::abs(MyInput::GetHorizontalAxisValue()) > kPushes; }
bool Stands(const Hero& hero) {
  return !hero.blockMovent && std::abs(hero.thisRigidBody->velocity.x) < kStands;
}

bool CanWalk(const Moment& now) {
  if (now.hero) return !now.hero->blockMovent && !now.hero->heroAssembling;
  Ref<JustHead> head = Find<JustHead>();
  return head && !head->blockMovement && !head->plays_intro();
}
bool HasWalked(const Moment& now) { return CanWalk(now) && Walks(); }
// Where a fist moves the stick for a thumb, nothing is left to be said; and who stands before the
// desk of a machine is where he should be.
bool HesitatesToWalk(const Moment& now) {
  Ref<Tutorial_Mobile> thumbs = Tutorial_Mobile::Instance;
  return CanWalk(now) && !Display::here &&
         !(thumbs && thumbs->teaches_walking() && MyInput::IsTouchInUse());
}

bool IsStopped(const Moment& now) {
  return now.hero && now.hero->form >= Form::Legs && now.hero->heroIsgrounded &&
         !now.hero->blockJump && !now.hero->blockHorizontalMovement &&
         now.hero->Is(Hero::Way::OnFoot) && (Walks() || now.bumped) && Stands(*now.hero);
}
// Over a wall that closes on him he doesn't get.
bool IsInPress(const Hero& hero) {
  Ref<PressWallsCheck> check = hero.object().Get<PressWallsCheck>();
  return check && check->transformIsInWallPress;
}
// By what lets all letters pass, and can't be seen: he would jump against it again and again.
bool IsKeptBack(const Hero& hero) {
  vec2 highest = vec2(hero.transform().position()) + vec2(0, HowHeMoves::Get().jumpHeight);
  return std::ranges::any_of(
      Physics::RayAll(highest, {hero.facingRight ? 1 : -1, 0}, kTouches), [&](const RayHit& hit) {
        int layer = hit.collider->object().layer();
        return !hit.collider->trigger && Physics::LayersMeet(hero.object().layer(), layer) &&
               !Physics::LayersMeet(World::letter, layer);
      });
}
// Onto what is lower than he jumps, or up to an edge at which he hangs.
bool GetsUp(const Hero& hero, vec2 wall) {
  vec2 feet = hero.transform().position(), ahead{hero.facingRight ? 1 : -1, 0};
  float highest = HowHeMoves::Get().jumpHeight;
  if (!Physics::Ray(feet + vec2(0, highest), ahead, kTouches, World::staticGroundLayer))
    return true;
  vec2 below_edge{wall.x + kGrips * ahead.x, feet.y};
  return std::ranges::any_of(
      Physics::RayAll(below_edge, {0, 1}, highest + hero.heroHalfHeight),
      [](const RayHit& hit) { return hit.collider->object().tag() == "cliff_hanger"; });
}
// Letters stop him, too, that he can't take any more: those of a word that comes to life.
bool StandsBeforeWall(const Moment& now) {
  if (!IsStopped(now) || now.hero->letterHit || IsInPress(*now.hero) || IsKeptBack(*now.hero))
    return false;
  RayHit before =
      Physics::Ray(vec2(now.hero->transform().position()) + vec2(0, kKnee),
                   {now.hero->facingRight ? 1 : -1, 0}, kTouches, World::staticGroundLayer);
  bool letter = before && before.collider->object().Get<LetterBehaviour>();
  // What he bumped into may have gone since.
  return !letter && (before ? GetsUp(*now.hero, before.point) : Walks());
}
bool HangsOnLadder(const Moment& now) { return now.hero && now.hero->Is(Hero::Way::Ladder); }
bool Climbs(const Moment& now) {
  return HangsOnLadder(now) && std::abs(MyInput::GetVerticalAxisValue()) > kPushes;
}
bool HangsOnRope(const Moment& now) { return now.hero && now.hero->Is(Hero::Way::Rope); }
bool Swings(const Moment& now) { return now.swung >= kSwings; }
bool Jumps(const Moment& now) { return now.hero && now.hero->jump; }

bool Carries(const Moment& now) { return now.hero && now.hero->letterLifted(); }

// ---- does it fit there?

enum class Goal { None, Wrong, Right };

// A part of a word that drives something here.
bool IsAwaited(const std::string& letters) {
  return std::ranges::any_of(WordCraft::allowedWords, [&letters](const std::string& words) {
    return words.find(letters) != words.npos;
  });
}

// What he carries goes beside any loose letter. Those of a carved word stay where they are, so it
// is wrong before the D of DOWN, whichever it is.
Goal GoalBefore(const Moment& now) {
  const Ref<Letter> carried = SignOf(World::letterLifted);
  if (!Carries(now) || !carried) return Goal::None;
  const std::string& own = carried->thisLetter;
  vec2 him = now.hero->transform().position();
  bool right = now.hero->facingRight;
  Goal goal = Goal::None;
  for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
    if (!letter || letter == carried) continue;
    vec2 way = vec2(letter->transform().position()) - him;
    float ahead = right ? way.x : -way.x;
    bool below = letter->carved() && way.y < kBelowHim && std::abs(way.x) < kStandsOn;
    if (!below && (ahead <= 0 || ahead >= kBeside || std::abs(way.y) >= kAtHisFeet)) continue;
    std::optional<int> number = WordCraft::WordOf(*letter);
    std::string word = number ? WordCraft::horizontalWordCrafts[*number] : letter->thisLetter;
    bool goes_on = below == right;  // or it comes before that
    if (!letter->carved() || IsAwaited(goes_on ? word + own : own + word)) return Goal::Right;
    goal = Goal::Wrong;
  }
  return goal;
}
bool CanLayBeside(const Moment& now) {
  return Carries(now) && now.hero->CanLayDown() && GoalBefore(now) == Goal::Right;
}
// Who never got rid of one by himself is told that anywhere, after a while.
bool CouldLay(const Moment& now) {
  return Carries(now) && now.hero->CanLayDown() && GoalBefore(now) != Goal::Wrong;
}
// Beside another letter he had better lay it down, and before a lever he would take it for advice.
bool CanThrow(const Moment& now) {
  return now.lays && Carries(now) && !now.hero->letterHit && GoalBefore(now) == Goal::None;
}

// ---- may he lift it?

bool Holds(const Moment& now) {
  return now.hero && now.hero->pullLetter && !LeverOf(now.hero->pullLetter);
}
// A word that is partly carved, and was found: it need not drive anything.
bool CompletesCarving(const Letter& letter) {
  const std::optional<int> number = WordCraft::WordOf(letter);
  if (!number) return false;
  const std::string& word = WordCraft::horizontalWordCrafts[*number];
  return WordCraft::Instance()->HasFound(word) && WordCraft::LooseWord(*number).first != word;
}
// Some are too heavy, those that sleep wake only where they are pushed, out of a word that works it
// would put that out, and where no word lasts he would take it for advice.
bool MayLift(const Letter& letter) {
  return !letter.heavy() && letter.letterActive && !letter.frail && !letter.is_in_shown_word() &&
         !CompletesCarving(letter);
}
// So he would in a row that the board can order.
bool HoldsStill(const Moment& now) {
  if (!Holds(now) || !Stands(*now.hero) || now.hero->CanScramble()) return false;
  const Ref<Letter> letter = SignOf(now.hero->pullLetter);
  return !letter || MayLift(*letter);
}
// Backwards he goes down no edge, but he can carry it there.
bool PullsInVain(const Moment& now) { return HoldsStill(now) && Walks(); }

// ---- what he stands before

// Who only taps sees that it can be moved, and not how: he is told until he has done it. Who lifts
// one had to take hold of it, too.
bool HasTakenLetter(const Moment& now) { return now.moved > kMoved || Carries(now); }
// Out of a row that the board can order he would push it to where it is lost.
bool StandsBeforeLetter(const Moment& now) {
  if (!now.hero || !now.hero->heroComplete || Carries(now) || now.hero->CanScramble()) return false;
  const Ref<Letter> letter = SignOf(Holds(now) ? now.hero->pullLetter : now.hero->letterHit);
  bool works = letter && letter->horizontalWCIndex != -1;
  return letter && !letter->letterBehaviour->taken && !works;
}
bool ReachesWord(const Moment& now) {
  const Ref<Letter> letter = now.hero ? SignOf(now.hero->letterHit) : nullptr;
  return letter && letter->is_in_shown_word();
}
// A carved word lets him through, but not the letter that he has given it.
bool ReachesCarvedWord(const Moment& now) {
  if (!ReachesWord(now)) return false;
  float x = now.hero->letterHit->position().x;
  return std::ranges::any_of(FindAll<CarvedWord>(), [x](const Ref<CarvedWord>& word) {
    return word->gap && std::abs(word->gap->position().x - x) < kInGap;
  });
}
bool LeansOnCarvedWord(const Moment& now) {
  return IsStopped(now) && Walks() && ReachesCarvedWord(now);
}
bool JumpsOverCarvedWord(const Moment& now) { return Jumps(now) && ReachesCarvedWord(now); }
bool StandsBeforeWordThatTravels(const Moment& now) {
  return ::Holds(Rule::word_travels) && ReachesWord(now) && !Holds(now) && !now.hero->blockMovent;
}
// Or he has pushed its letters together, and goes on with the word.
bool TakesHoldOfWord(const Moment& now) {
  return ::Holds(Rule::word_travels) && ReachesWord(now) && Holds(now) &&
         (!now.held || now.moved > kMoved);
}
bool StandsBeforeLever(const Moment& now) {
  const Ref<Lever> lever = now.hero ? LeverOf(now.hero->letterHit) : nullptr;
  return lever && lever->IsPullingAllowed() && !lever->leverMadeKontakt && !now.hero->blockMovent;
}
// Who pushes it sees that it gives, and not what it wants: he is told until it is over.
bool PullsLeverOver(const Moment& now) {
  const Ref<Lever> lever = now.hero ? LeverOf(now.hero->pullLetter) : nullptr;
  return lever && lever->leverMadeKontakt;
}
// Another one may have to go the other way.
bool PushesLeverInVain(const Moment& now) {
  return StandsBeforeLever(now) && now.hero->pullLetter && Walks();
}
// With full hands he only hops beside it.
bool ReachesForLadder(const Moment& now) {
  if (!Carries(now) || MyInput::GetVerticalAxisValue() < kPushes) return false;
  const vec2 chest = vec2(now.hero->transform().position()) + vec2(0, now.hero->heroHalfHeight);
  return std::ranges::any_of(
      Physics::RayAll(chest - vec2(kTouches, 0), {1, 0}, 2 * kTouches),
      [](const RayHit& hit) { return hit.collider->object().tag() == "ladder"; });
}
bool HasLaidDown(const Moment& now) { return now.carried && !Carries(now); }
bool Throws(const Moment& now) { return Carries(now) && MyInput::ThrowKeyDown(); }

bool StandsBeforeBoard(const Moment& now) {
  return Display::here && now.hero && !Carries(now) && Stands(*now.hero);
}
bool UsesBoard(const Moment&) { return bool(Display::open); }

// Below a word that works it would read as if that were wrong.
bool CanScramble(const Moment& now) {
  return now.hero && now.hero->CanScramble() && !WordScrambler::mInstanceMe->StandsBesideWord();
}
// Who has only tried it still has it all before him.
bool SolvesWithBoard(const Moment&) {
  bool writes = WordCraft::usingScrambler && !WordScrambler::mScramblerActive;
  return writes && WordScrambler::mInstanceMe->WritesWhatActs();
}

struct Lesson {
  const char* text;
  const char *touch, *keys, *pad;  // pictures of what to press
  float patience;                  // seconds that he is given
  bool (*now)(const Moment&);
  bool (*done)(const Moment&);
  const char* by_keys = nullptr;           // is said there: a button goes on holding, a key doesn't
  bool (*again)(const Moment&) = nullptr;  // though he has done it before
};
// clang-format off
constexpr Lesson
    kWalking{"tutorial.walk", "prompts/walk_pad", "prompts/walk_keys", "prompts/walk_pad", 3, HesitatesToWalk, HasWalked},
    kJumping{"controls.jump", "ui/faces/jump", "prompts/jump_keys", "prompts/jump_pad", 0.8f, StandsBeforeWall, Jumps},
    kTakingAlong{"tutorial.hold", "ui/faces/hold", "prompts/hold_keys", "prompts/hold_pad", 2.5f, StandsBeforeWordThatTravels, TakesHoldOfWord, "tutorial.keep"},
    kOrdering{"tutorial.order", "ui/faces/scramble", "prompts/drop_keys", "prompts/drop_pad", 1, CanScramble, SolvesWithBoard},
    kHolding{"tutorial.hold", "ui/faces/hold", "prompts/hold_keys", "prompts/hold_pad", 0.8f, StandsBeforeLetter, HasTakenLetter, "tutorial.keep"},
    kPulling{"tutorial.pull", "ui/faces/hold", "prompts/hold_keys", "prompts/hold_pad", 0.8f, StandsBeforeLever, PullsLeverOver, nullptr, PushesLeverInVain},
    kLifting{"controls.lift", "ui/faces/lift", "prompts/jump_keys", "prompts/back_pad", 1, HoldsStill, Carries, nullptr, PullsInVain},
    kLaying{"controls.lay", "ui/faces/hold", "prompts/lay_keys", "prompts/back_pad", 0.3f, CanLayBeside, HasLaidDown},
    kFreeingHands{"controls.lay", "ui/faces/hold", "prompts/lay_keys", "prompts/back_pad", 0, ReachesForLadder, HasLaidDown, nullptr, ReachesForLadder},
    kLayingAnywhere{"controls.lay", "ui/faces/hold", "prompts/lay_keys", "prompts/back_pad", 4, CouldLay, HasLaidDown},
    kThrowing{"controls.throw", "ui/faces/throw", "prompts/hold_keys", "prompts/hold_pad", 2, CanThrow, Throws},
    kChoosing{"display.open", "ui/faces/hold", "prompts/hold_keys", "prompts/hold_pad", 2, StandsBeforeBoard, UsesBoard},
    kClimbing{"controls.climb", "prompts/walk_pad", "prompts/climb_keys", "prompts/walk_pad", 0.8f, HangsOnLadder, Climbs},
    kSwinging{"controls.swing", "prompts/walk_pad", "prompts/walk_keys", "prompts/walk_pad", 1.5f, HangsOnRope, Swings},
    kJumpingOver{"controls.jump", "ui/faces/jump", "prompts/jump_keys", "prompts/jump_pad", 0.8f, LeansOnCarvedWord, JumpsOverCarvedWord};
// clang-format on

// The first one that he needs is told.
constexpr std::array kLessons{&kWalking,      &kJumping,        &kTakingAlong, &kOrdering,
                              &kHolding,      &kPulling,        &kLifting,     &kLaying,
                              &kFreeingHands, &kLayingAnywhere, &kThrowing,    &kChoosing,
                              &kClimbing,     &kSwinging,       &kJumpingOver};

PerStory<std::set<const Lesson*>> learned;

class Lessons : public Component {
 public:
  Ref<Image> shade, picture;  // the first one lies below both
  Ref<Text> line;

  void Frame() override {
    bool busy = Hero::heroIsScrambling || Hero::heroIsUsingDisplay;
    Moment now{busy ? Ref<Hero>() : World::myHeroController, held_, carried_,
               learned.contains(&kLaying), next_ == &kJumping};
    now.moved = WayOfHeld(now);
    now.swung = PushesOnRope(now);
    const Lesson* next = Next(now);
    held_ = Holds(now);
    carried_ = Carries(now);
    if (next != next_) since_ = Time::real_now();
    next_ = next;
    Ref<Tutorial_Mobile> thumbs = Tutorial_Mobile::Instance;
    if (thumbs && next == &kLaying) thumbs->PointAtLaying();

    // A game that waits for him does so until he has read it; and he is told on when the letter has
    // only slipped from his hand. While something happens beside him he is to look there.
    double time = Time::real_now();
    bool waits = Time::scale() == 0, told = next == told_ && time - told_at_ < kJustTold;
    bool shown =
        next && !IsReading() && !Stage::beside && (waits || told || time - since_ > next->patience);
    if (shown) {
      // What has been read makes room: who leans on a lever in vain wouldn't learn from it how.
      if (Ref<HintSystem> hints = HintSystem::Instance(); hints && hints->IsDisplayed())
        hints->HintPhaseAsAskForHint();
      Show(*next);
      told_ = next;
      told_at_ = time;
    }
    float step = Time::real_delta() / kFade;
    // A board has keys of its own there, and hints stand there.
    line->color.a = picture->color.a =
        busy || IsReading() ? 0 : Clamp01(line->color.a + (shown ? step : -step));
    shade->color.a = line->color.a * kShade;
  }

 private:
  static bool IsReading() {
    Ref<HintSystem> hints = HintSystem::Instance();
    return HudPage::any_open() || Menu::menuWasActive || (hints && hints->IsBeingRead());
  }

  float WayOfHeld(const Moment& now) {
    if (!Holds(now)) taken_at_.reset();
    if (!Holds(now)) return 0;
    float x = now.hero->pullLetter->position().x;
    if (!taken_at_) taken_at_ = x;
    return std::abs(x - *taken_at_);
  }

  // A second one to the same side adds nothing that he hasn't found out.
  int PushesOnRope(const Moment& now) {
    if (!HangsOnRope(now)) return swung_ = swung_to_ = 0;
    int side = !Walks() ? swung_to_ : MyInput::GetHorizontalAxisValue() > 0 ? 1 : -1;
    if (std::exchange(swung_to_, side) != side) ++swung_;
    return swung_;
  }

  static const Lesson* Next(const Moment& now) {
    const Lesson* next = nullptr;
    for (const Lesson* lesson : kLessons) {
      if (lesson->done(now)) learned.insert(lesson);
      bool tells = !learned.contains(lesson) || (lesson->again && lesson->again(now));
      if (!next && tells && lesson->now(now)) next = lesson;
    }
    return next;
  }

  void Show(const Lesson& lesson) {
    bool touch = MyInput::IsTouchInUse();
    picture->sprite = Load<Sprite>(touch                        ? lesson.touch
                                   : MyInput::IsKeyboardInUse() ? lesson.keys
                                                                : lesson.pad);
    line->text = LanguageManager::TRANS(lesson.by_keys && !touch ? lesson.by_keys : lesson.text);
    // Both together stand in the middle.
    vec2 sign = picture->sprite->pixels() * (kHeight / picture->sprite->pixels().y);
    float text = kGap + Measure(line->text, {line->font, line->size}).x;
    float half = (sign.x + text) / 2, middle = touch ? -kBesideFist : 0;
    float left = middle - half;
    RectTransform &one = *picture->object().Get<RectTransform>(),
                  &other = *line->object().Get<RectTransform>();
    one.SetSize(sign);
    one.SetPosition({left + sign.x / 2, one.position.y});
    other.SetPosition({left + sign.x + kGap, other.position.y});
    RectTransform& below = *shade->object().Get<RectTransform>();
    below.SetSize({2 * (kAround + half), below.size.y});
    below.SetPosition({middle, below.position.y});
  }

  const Lesson* next_ = nullptr;
  double since_ = 0;
  const Lesson* told_ = nullptr;  // last
  double told_at_ = 0;
  bool held_ = false, carried_ = false;
  std::optional<float> taken_at_;
  int swung_ = 0, swung_to_ = 0;

  BOOST_DESCRIBE_CLASS(Lessons, (Component), (shade, picture, line), (), ())
};

COMPONENTS(Lessons);

}  // namespace
