// Whoever only runs, jumps and climbs gets through no segment that waits for a word: not by a
// run-up, not from the other side, not with patience, and not over the letters that lie about.
#include <gtest/gtest.h>

#include <map>
#include <random>
#include <set>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/physics/physics.h"
#include "game/hero/hero_controller.h"
#include "game/input/hud_page.h"
#include "game/play/story.h"
#include "game/play/world.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/chapter.h"
#include "game/world/gap.h"
#include "game/world/world_triggers.h"

namespace {

struct Place {
  std::string chapter, segment;
  float x = 0;  // he begins there
};
void PrintTo(const Place& place, std::ostream* out) { *out << place.segment << "@" << place.x; }

// Behind other puzzles of its segment, where he doesn't get by chance.
const Place kFurtherOn{"chapter2", "niches", 59};

// Here letters may help whoever is bold: over a chasm, through a river, or as a bait.
const std::set<std::string> kRewardLetters{"span", "tide", "gorge"};

std::vector<Place> AllSegments() {
  std::vector<Place> all;
  for (const story::Scene& scene : story::ScenesWithSegments())
    for (const std::string& segment : scene.segments) all.push_back({scene.name, segment});
  all.push_back(kFurtherOn);
  return all;
}

// Runs on, and jumps at whatever stops him, or waits until it gives way. What he does about it is
// left to chance. In the end he piles up all letters that lie about, and tries it from there.
//
// Nobody reads what he pushes together on his way. Words that stand as he comes go on, and no other
// one works: whatever he gets past, he has passed without its word.
class Stubborn {
 public:
  explicit Stubborn(unsigned seed) : random_(seed) {}
  ~Stubborn() {
    for (const auto& [key, down] : down_) Input::Play("0 key " + key + " up");
    Engine::Frame(kTick);
  }

  // How he got through; empty when he gave up.
  std::string Try(bool piles_letters) {
    while (!IsHis() && now_ < kBareHands) Frame();
    const int number = World::segment->triggerNumber;
    const float piles = now_ + kBareHands * Patience(),
                end = piles + (piles_letters ? kPiles * Patience() : 0);
    while (now_ < end) {
      Frame();
      if (!World::Instance() || !World::hero || !IsHis()) {  // dead, or begins anew
        if (Hero::heroDied) Learn();
        else if (World::hero) LetRead();
        continue;
      }
      if (now_ < reads_until_) continue;
      const WorldTriggers& segment = *Chapter::Instance()->worldTriggers[number];
      ReadNoMore(segment);
      vec2 place(World::hero->transform().position());
      if (place.x > segment.exit_position().x) return from_;
      Choose(place);
      Act(place, segment);
      if (now_ > piles && now_ > piles_again_) Pile(place, segment);
    }
    return "";
  }

 private:
  enum Way { Runs, Bounces, Slips, GoesBack, Waits, kWays };  // he slips through: without a jump
  static constexpr float kTick = 1.0f / 30;
  static constexpr float kBareHands = 60, kPiles = 60, kPilesAgain = 14;  // seconds
  static constexpr float kReads = 1;    // seconds, for the words that stand as he comes
  static constexpr float kSlips = 3;    // seconds
  static constexpr float kMachine = 9;  // as wide as what kills him at most
  static constexpr float kBeside = 0.1f, kReach = 3, kOutOfHisWay = 10;
  static constexpr float kNowhere = 1e6f;

  // For longer tries than every build has time for.
  static float Patience() {
    const char* minutes = getenv("VELLIX_RANDOM_MINUTES");
    return minutes ? static_cast<float>(std::atof(minutes)) : 1;
  }
  static bool IsHis() {
    Ref<HeroController> hero = HeroController::Instance();
    return hero && !hero->heroAssembling && !hero->blockMovent;
  }

  // ---- words
  void LetRead() {
    reads_until_ = now_ + kReads;
    if (!std::exchange(reads_, true))
      WordCraft::Instance()->CallEvery(0, kReads / 3, &WordCraft::CheckWordCrafts);
  }
  void ReadNoMore(const WorldTriggers& segment) {
    if (!std::exchange(reads_, false)) return;
    WordCraft::Instance()->CancelCalls(&WordCraft::CheckWordCrafts);
    for (const Ref<Gap>& gap : segment.object().GetAllBelow<Gap>()) gap->triggerActive = false;
  }

  // ---- what he does
  void Choose(vec2 place) {
    if (place.x > halts_ && place.x < kills_) {
      Go(Waits, static_cast<float>(Any(25)) * 0.1f);
      halts_ = kNowhere;
    } else if (now_ > next_ && way_ == Waits) {
      Go(Slips, kSlips);
    } else if (now_ > next_) {
      auto way = static_cast<Way>(Any(kWays + 2) % kWays);  // most of all he goes on
      Go(way, 1 + static_cast<float>(Any(way == Runs ? 8 : 4)));
    }
  }
  void Go(Way way, float seconds) {
    way_ = way;
    next_ = now_ + seconds;
  }

  void Act(vec2 place, const WorldTriggers& segment) {
    HeroController& hero = *HeroController::Instance();
    bool climbs =
        hero.Is(Hero::Way::Ladder) || hero.HeroIsCliffHanging() || hero.Is(Hero::Way::Rope);
    int to = way_ == GoesBack ? -1 : way_ == Waits ? 0 : 1;
    Hold("D", to > 0 && !(climbs && Any(30) > 0));
    Hold("A", to < 0 && !climbs);
    auto ahead = static_cast<float>(to);
    bool wall(Physics::Ray(place + vec2(0, 0.4f), {ahead, 0}, 1.8f, World::staticGroundLayer));
    bool gap =
        !Physics::Ray(place + vec2(ahead * 0.4f, 0.5f), {0, -1}, 3.2f, World::staticGroundLayer);
    bool leaps = way_ == Bounces || (wall && way_ != Slips) || gap;
    Hold("W", climbs ? Any(20) > 0 : hero.heroIsgrounded && to != 0 && leaps && !down_["W"]);
    if (!hero.heroIsgrounded) return;
    stood_ = place.x;
    if (place.x > farthest_.x) farthest_ = place;
    if (piles_again_ == 0) from_ = "from " + PlaceIn(segment, place);
  }

  // Before what has killed him he halts in his next life, and goes on at some other moment.
  void Learn() {
    if (stood_ == kNowhere) return;
    kills_ = std::abs(stood_ - kills_) < kMachine ? std::min(stood_, kills_) : stood_;
    halts_ = kills_ - static_cast<float>(Any(4));
    stood_ = kNowhere;
  }

  // As stairs that end where he has got to, with steps of one letter or two. What is left over
  // comes on top.
  void Pile(vec2 place, const WorldTriggers& segment) {
    Go(GoesBack, 1);
    if (place.x > farthest_.x - kOutOfHisWay) return;
    piles_again_ = now_ + kPilesAgain;
    from_ = "over letters at " + PlaceIn(segment, farthest_);
    std::vector<Ref<LetterBehaviour>> letters = LettersAtHand(segment);
    const int step = 1 + Any(2);
    int height = 0, left = static_cast<int>(letters.size());
    for (; left >= height + step; left -= height) height += step;
    RayHit wall = Physics::Ray(farthest_ + vec2(0, 0.4f), {1, 0}, kReach, World::staticJustGround);
    vec2 foot{wall ? wall.point.x : farthest_.x, farthest_.y};
    for (; height > 0; height -= step) {
      float top = foot.y, width = 0;
      for (int i = std::exchange(left, 0) + height; i > 0; --i, letters.pop_back()) {
        const vec2 half = letters.back()->halfscale;
        letters.back()->transform().SetPosition(vec2(foot.x - half.x - kBeside, top + half.y));
        letters.back()->thisRigisbody2D->velocity = vec2(0);
        width = std::max(width, 2 * half.x);
        top += 2 * half.y + kBeside;
      }
      foot.x -= width + kBeside;
    }
  }
  std::vector<Ref<LetterBehaviour>> LettersAtHand(const WorldTriggers& segment) {
    std::vector<Ref<LetterBehaviour>> letters = FindAll<LetterBehaviour>();
    std::erase_if(letters, [&](const Ref<LetterBehaviour>& letter) {
      vec2 place = letter->transform().position();
      return !letter->letterScript || !letter->letterScript->can_be_lifted() || letter->taken ||
             !letter->letterIsGrounded || !segment.Holds(place) || place.x > farthest_.x + kReach;
    });
    std::ranges::shuffle(letters, random_);
    return letters;
  }

  static std::string PlaceIn(const WorldTriggers& segment, vec2 place) {
    vec2 start(segment.transform().position());
    return Log::Join(place.x - start.x, ", ", place.y - start.y);
  }
  void Hold(const char* key, bool down) {
    if (std::exchange(down_[key], down) != down)
      Input::Play(Log::Join("0 key ", key, down ? " down" : " up"));
  }
  void Frame() {
    if (HudPage::any_open() && Any(30) == 0) HudPage::Leave();  // a hint, or a saying
    Engine::Frame(kTick);
    now_ += kTick;
  }
  int Any(int count) { return static_cast<int>(random_() / 7 % count); }

  std::minstd_rand random_;
  std::map<std::string, bool> down_;
  std::string from_;
  Way way_ = Runs;
  vec2 farthest_{-kNowhere, 0};
  float stood_ = kNowhere, kills_ = kNowhere, halts_ = kNowhere;  // from left to right
  float now_ = 0, next_ = 0, piles_again_ = 0, reads_until_ = kReads;
  bool reads_ = true;
};

bool HasWords(const WorldTriggers& segment) {
  return segment.object().GetBelow<CarvedWord>() ||
         std::any_of(segment.things.begin(), segment.things.end(),
                     [](const SegmentThing& thing) { return !thing.words.empty(); });
}

class NoWayRoundTest : public testing::TestWithParam<Place> {};

TEST_P(NoWayRoundTest, LeadsToTheExit) {
  for (unsigned seed : {1, 2, 3, 4}) {
    World::startSegment = GetParam().segment;
    if (GetParam().x > 0) World::startPlace = GetParam().x;
    Time::SetScale(1);
    Engine::Begin({.scene = GetParam().chapter, .headless = true});
    Engine::Frame(0);
    bool tries = World::segment->needsWords && HasWords(*World::segment);
    std::string through =
        tries ? Stubborn(seed).Try(!kRewardLetters.contains(GetParam().segment)) : "";
    EXPECT_EQ(through, "") << "he got through without a word, try " << seed;
    Engine::End();
    if (!tries || !through.empty()) break;
  }
}

INSTANTIATE_TEST_SUITE_P(, NoWayRoundTest, testing::ValuesIn(AllSegments()), [](const auto& info) {
  const Place& place = info.param;
  return place.segment + (place.x > 0 ? "_further_on" : "");
});

}  // namespace
