// The walker in the last fight: he looks where it glows, pulls the lever of each phase, and says
// what he finds at his board.

#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/environment/danger.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/garmr.h"
#include "game/fight/recurring_events.h"
#include "game/hero/hero_controller.h"
#include "game/machines/use_machine.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"

namespace {

constexpr float kClose = 0.9f;      // beside it
constexpr float kMargin = 1;        // that he keeps from what glows
constexpr float kJumpsAt = 2.6f;    // a wave
constexpr float kFloor = -0.02f;    // below it he is in the tunnel, or on the ladder out of it
constexpr float kClimbsBefore = 8;  // units that a wave may be away
constexpr float kBelow = 1;         // units
constexpr int kLives = 20;
constexpr float kRound = 300, kBombs = 26;  // seconds
constexpr float kEats = 30;                 // seconds, at most, until it has a word

bool IsBelowFloor(vec2 place) {
  return place.y < FenrirFight::PreviouslyCreatedInstance()->transform().position().y + kFloor;
}

bool IsFloor(vec2 place) {
  return bool(Physics::Ray(place + vec2(0, 0.5f), {0, -1}, 1, World::staticGroundLayer));
}

// What glows at his height: it will be struck.
std::vector<Bounds> Glowing(vec2 he) {
  std::vector<Bounds> places;
  for (const Ref<FenrirFight>& fight : FindAll<FenrirFight>())
    for (const Ref<Danger>& danger : fight->object().GetAllBelow<Danger>(Include::Everything)) {
      Ref<Object> warning = danger->object().parent();
      Ref<BoxCollider> box = danger->object().Get<BoxCollider>();
      if (!box || !warning->active()) continue;
      vec2 middle = danger->transform().position(), half = box->size * 0.5f + vec2(kMargin, 0);
      if (std::abs(he.y + 1 - middle.y) < half.y + 1)
        places.push_back({middle - half, middle + half});
    }
  return places;
}

}  // namespace

// He waits before it, gets out of it, and jumps over what comes along the ground.
void Walkthrough::Dodge(const std::string& where) {
  bool climbs = Find(where)->tag() == "ladder";
  for (;;) {
    Bounds thing = Where(where);
    float to = thing.center().x, x = place().x;
    int way = to > x ? 1 : -1;
    bool there = std::abs(to - x) < thing.size().x / 2 + kClose;
    std::vector<Bounds> places = Glowing(place());
    bool hangs = hero()->Is(HeroController::Way::Ladder);  // only a new push leads off it
    if (climbs)  // he is out of reach before a wave is there
      std::erase_if(places, [x](const Bounds& glow) {
        return std::abs(glow.center().x - x) > glow.size().x / 2 + kClimbsBefore;
      });
    if (there && (hangs || (places.empty() && hero()->heroIsgrounded))) break;
    bool bombs = static_cast<bool>(::Find<Bomb>());
    if (bombs) there = false;
    int goes = there || bombs ? 0 : way;  // they never fall on who stands still
    for (const Bounds& glow : places) {
      bool wave = glow.size().x < 2 * kMargin + 2;
      float away = glow.center().x - x;
      if (wave) {
        if (std::abs(away) < kJumpsAt && hero()->heroIsgrounded) Tap(Jump);
      } else if (glow.min.x < x && x < glow.max.x) {
        bool right = glow.max.x - x < x - glow.min.x;
        if (!IsFloor({right ? glow.max.x : glow.min.x, place().y})) right = !right;
        goes = right ? 1 : -1;
      } else if ((glow.center().x - x) * static_cast<float>(goes) > 0 &&
                 std::abs(away) < glow.size().x / 2 + 1) {
        goes = 0;
      }
    }
    if (hangs) Walk(0), Wait(0.1f);
    Walk(goes);
    Wait(hangs ? 0.4f : kTick);
  }
  Walk(0);
}

// To the lever of this phase, from wherever he has got up.
void Walkthrough::BringCurrent(int phase) {
  static constexpr const char* kLevers[] = {"first lever", "second lever", "third lever"};
  const std::string lever = kLevers[phase - 1];
  if (phase != 2 && IsBelowFloor(place())) Climb({.what = "ladder", .where = "desk"});
  if (phase == 2 && !FenrirFight::PreviouslyCreatedInstance()->IsUnderground(place()))
    ClimbDown("ladder");
  if (phase == 3 && place().y < Where("landing").min.y - kBelow) {
    Dodge("platform ladder");
    Climb({.what = "platform ladder", .where = "landing"});
  }
  Dodge(lever);
  PullOver(lever, lever, "over");
}

void Walkthrough::GoToHisBoard() {
  if (FenrirFight::PreviouslyCreatedInstance()->IsUnderground(place())) {
    Dodge("ladder");
    Climb({.what = "ladder", .where = "desk"});
  }
  Dodge("desk");
}

// He says a good word, or waits for the one that falls when he finds none.
void Walkthrough::Answer(bool finds_words) {
  const Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
  if (finds_words) {
    Deal(GoodWord());
  } else {
    while (!fight->lettersFall->LetterObjects()) Frame();
    Wait(1);
    if (IsBelowFloor(place())) Climb({.what = "ladder", .where = "desk"});
    Dodge("leftmost letter");
    Push("leftmost letter", Where("tubes").center().x);
  }
  auto chokes = [&fight] { return fight->fenrirAnimator->state().starts_with("choking"); };
  for (float left = kEats; !chokes(); left -= kTick) {
    if (left < 0) return;  // a letter was struck on its way: he says another one
    Frame();
  }
  while (chokes()) Frame();
  if (World::bossFightWon) return;
  Dodge("desk");
  Wait(kBombs);
}

// Whatever he dies of, he gets up beside his board or a lever, and goes on where he was.
void Walkthrough::Fight(bool finds_words) {
  const Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
  while (fight->phase() < 1 || !IsHis()) Frame();
  Wait(1);  // until his thumbs have their buttons back
  for (int life = 0; !World::bossFightWon; ++life) {
    if (life == kLives) throw Stuck{Log::Join("he can't win phase ", fight->phase())};
    left_ = kRound;
    fights_ = true;
    try {
      if (hero()->liftedLetter) Tap(Down), Wait(1);
      if (!fight->LeverIsPulled()) BringCurrent(fight->phase());
      GoToHisBoard();
      Answer(finds_words);
    } catch (const Died&) {
    }
    fights_ = false;
    LetGoOfAll();
    while (!World::bossFightWon && !IsHis()) Frame();
  }
}

std::string Walkthrough::GoodWord() {
  const Ref<UseMachine> board = FenrirFight::PreviouslyCreatedInstance()->useMachine;
  while (!board->machineActive) Frame();
  const std::string letters = board->allowedLetterStrings();
  for (const std::string& word : FenrirFight::GoldenWords())
    if (word.find_first_not_of(letters) == word.npos) return word;
  throw Stuck{"his letters make no good word"};
}
