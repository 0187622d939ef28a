// Random rooms, letters, moves and ends of the scrambler: nothing gets lost, and he is free.
// VELLIX_FUZZ_SECONDS and VELLIX_FUZZ_SEED choose how long and which.
#include <chrono>
#include <cstdlib>
#include <random>

#include "engine/graphics/camera.h"
#include "tests/game/scrambler/scrambler_stage.h"

namespace {

class ScramblerFuzzTest : public ScramblerStage {
 protected:
  // end must be above zero, as it is the divisor; the result runs from 0 to end - 1.
  int Below(int end) { return static_cast<int>(dice_() % static_cast<unsigned>(end)); }
  bool Chance(int in) { return Below(in) == 0; }
  float Between(float least, float most) {
    // 1001 steps make both ends reachable: Between(1, 3) with a draw of 500 gives 2.
    return least + (most - least) * static_cast<float>(Below(1001)) / 1000;
  }

  std::string RandomWord(int letters) {
    std::string word;
    while (letters-- > 0) word += static_cast<char>('a' + Below(26));
    return word;
  }

  // A floor between two ends, each a wall, an edge or another step; letters on one side or on both.
  void BuildRoom() {
    Begin(0);
    // There are at least two letters in all: with none on the left a draw of 0 still gives two on
    // the right, with three on the left it gives none.
    int on_left = Chance(3) ? 1 + Below(4) : 0, on_right = std::max(2 - on_left, Below(9));
    float right = on_right ? Lay(RandomWord(on_right), 0.9f) : 1;
    float left = -1;
    if (on_left) {
      std::string word = RandomWord(on_left);
      size_t first = letters_.size();
      // Laid from 0 on and then shifted as a whole, since the length is known only afterwards. It
      // includes the gap of 0.2 behind the last letter, so the word ends 1 to the left of the
      // hero.
      float length = Lay(word, 0);
      for (size_t i = first; i < letters_.size(); ++i)
        letters_[i]->transform().Translate({-length - 0.8f, 0});
      left = -length - 0.8f;
    }
    if (Chance(5)) Lay(RandomWord(1), Between(1, 3), 2.6f);
    left -= Between(0.2f, Chance(2) ? 2 : 14);
    right += Between(0.2f, Chance(2) ? 2 : 14);
    floor_ = Block({left, -3}, {right, 0});
    // One room in four is a slope and 3 in 16 are lifts; the other 9 in 16 go on to the ends and
    // the ceiling below.
    ground_ = Chance(4) ? Slope : Chance(4) ? Lift : Flat;
    if (ground_ == Slope) {  // with a wall at its foot
      Block({left - 1, -15}, {left, 15});
      Block({right, -15}, {right + 1, 15});
      float angle = Between(-20, 20), middle = floor_->transform().position().x;
      floor_->transform().SetAngle(angle);
      // The hero joins the list for the loop, so he is raised with the letters. At 20 degrees,
      // whatever is 5 to the right of the middle rises by 1.82, and by 0.3 to spare. He must leave
      // the list again, or the next Begin would destroy him.
      letters_.push_back(hero().object());
      for (const Ref<Object>& thing : letters_)
        thing->transform().Translate(
            {0, std::tan(Radians(angle)) * (thing->transform().position().x - middle) + 0.3f});
      return letters_.pop_back();
    }
    if (ground_ == Lift) {
      floor_->SetTag(World::movingGroundTag);
      Body& body = floor_->Add<Body>();
      body.kinematic = true;
      body.velocity = {Between(-1, 1), Between(-1.5f, 1.5f)};
      return;
    }
    for (int side : {-1, 1}) {
      float end = side < 0 ? left : right;
      // The block reaches 20 outwards on either side; min and max keep its corners in order, since
      // Block takes high - low as the size.
      auto beyond = [&](float low, float high) {
        float far = end + static_cast<float>(side) * 20;
        Block({std::min(end, far), low}, {std::max(end, far), high});
      };
      // A wall, a step up of 0.3, a step down of 2, or nothing but the edge.
      switch (Below(4)) {
        case 0: beyond(-3, 8); break;
        case 1: beyond(-3, 0.3f); break;
        case 2: beyond(-6, -2); break;
        default: break;
      }
    }
    if (Chance(4)) Block({-40, 4}, {40, 5});
    if (Chance(4)) std::reverse(blocks_.begin(), blocks_.end());
  }

  void MoveLetters() {
    static constexpr const char* kKeys[] = {"A", "D", "D", "S", "W"};
    bool holds = false;
    for (int moves = Below(14); moves > 0; --moves) {
      if (Chance(3)) {
        holds = !holds;
        // Played without frames of its own, so the change of Space and the key after it are both
        // given before the next frame runs.
        Input::Play(holds ? "0 key Space down" : "0 key Space up");
      }
      Do(Log::Join("key ", kKeys[Below(5)], " tap"));
    }
    if (holds) Do("key Space up");
  }

  static LetterBehaviour& BodyOf(const Ref<Object>& letter) {
    return *letter->GetBelow<Letter>()->letterBehaviour;
  }
  bool IsInWall(const LetterBehaviour& body) const {
    // The middle and four points 0.4 from it: a letter that overlaps a block just with its
    // outermost parts still passes.
    for (vec2 part : {vec2(0), vec2(0.4f, 0), vec2(-0.4f, 0), vec2(0, 0.4f), vec2(0, -0.4f)})
      for (const Ref<Object>& block : blocks_)
        if (block->Get<Collider>()->Contains(vec2(body.transform().position()) + part)) return true;
    return false;
  }
  // What is left of the floor, or gets stuck as the room is built, isn't the scrambler's fault.
  void ForgetMisplaced() {
    std::erase_if(letters_, [this](const Ref<Object>& letter) {
      LetterBehaviour& body = BodyOf(letter);
      bool falls = body.thisRigisbody2D->velocity.y < -2;
      // Stays if it has come to rest after the frames before this call, is no more than 6 below
      // kPlace and is in no wall.
      if (!falls && body.transform().position().y > kPlace.y - 6 && !IsInWall(body)) return false;
      LetGoOfRiders(body.object());
      Destroy(letter);
      return true;
    });
  }

  void ExpectAllThere(const std::string& what) {
    for (float height : {0.5f, 1.3f, 2.2f})
      for (const Ref<Object>& block : blocks_)
        EXPECT_FALSE(
            block->Get<Collider>()->Contains(vec2(hero().transform().position()) + vec2(0, height)))
            << what << ", he is in a wall";
    for (const Ref<Object>& letter : letters_) {
      ASSERT_TRUE(letter) << what;
      const LetterBehaviour& body = BodyOf(letter);
      // Measured from the middle of the floor, because a lift moves. That middle is 1.5 below the
      // top, so -6 means 7.5 below the top of a level floor.
      vec2 place = body.transform().position() - floor_->transform().position();
      const std::string name =
          Log::Join(what, ", ", body.letterScript->thisLetter, " at ", place.x, ", ", place.y);
      EXPECT_TRUE(!body.passable && body.thisRigisbody2D) << name;
      EXPECT_GT(place.y, -6) << name << " has fallen";
      EXPECT_FALSE(IsInWall(body)) << name << " is in a wall";
    }
  }

  std::mt19937 dice_;
  enum { Flat, Slope, Lift } ground_ = Flat;
  Ref<Object> floor_;
};

TEST_F(ScramblerFuzzTest, HoweverItEndsAllLettersAreThereAndHeIsFree) {
  const char* seconds = std::getenv("VELLIX_FUZZ_SECONDS");
  const char* seed = std::getenv("VELLIX_FUZZ_SEED");
  // A plain run starts at seed 1; when a time is set without a seed, the start is random.
  unsigned first = seed ? std::strtoul(seed, nullptr, 10) : seconds ? std::random_device()() : 1;
  using Clock = std::chrono::steady_clock;
  auto end = Clock::now() + std::chrono::seconds(seconds ? std::atoi(seconds) : 3);

  Camera::Main()->mask = {};  // nobody looks
  int written = 0, read = 0, round = 0;
  for (; Clock::now() < end && !HasFailure(); ++round) {
    // Each round has a seed of its own, so the number in a failure message can be passed as
    // VELLIX_FUZZ_SEED to draw that round first.
    dice_.seed(first + static_cast<unsigned>(round));
    BuildRoom();
    Frames(40);
    ForgetMisplaced();
    Do("key Return tap");
    if (!WordScrambler::mScramblerActive) continue;  // too few beside him
    MoveLetters();

    const WordScrambler& scrambler = *WordScrambler::mInstanceMe;
    std::string word, deed = "written";
    // Read while the board is open, before the deed below closes it.
    for (int letter : scrambler.board.row(Board::Word)) word += scrambler.characters[letter];
    bool changed = !scrambler.ScramblerContentNotChanged();
    switch (Below(30)) {
      case 0: Do(deed = "key Escape tap"); break;
      case 1: Do(deed = "key V tap"); break;
      case 2:
        deed = "a scene begins";
        hero().blockMovent = true;
        Frames(3);
        hero().blockMovent = false;
        break;
      default: Do("key Return tap");
    }
    Frames(50);
    std::string what =
        Log::Join("seed ", first + static_cast<unsigned>(round), ", ", deed, " ", word);
    EXPECT_TRUE(IsFree()) << what;
    ExpectAllThere(what);
    if (deed != "written" || !changed || word.size() < 2 || ground_ == Slope) continue;
    ++written;
    // Blanks on both sides make it a whole word: up isn't found in pup.
    if ((" " + Words()).find(" " + word + " ") != std::string::npos) ++read;
  }
  std::printf("%d rounds, %d words written, %d read\n", round, written, read);
  // Nine in ten, rounded down: of 5 words written 4 must be read, of none none.
  EXPECT_GE(read, written * 9 / 10);
}

}  // namespace
