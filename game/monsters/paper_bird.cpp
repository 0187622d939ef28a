// A bird of paper that knows how one gets past a tail: a hop out of the light, and back as soon as
// it strikes. Then the tail burns, and hangs limp for a while. Whoever looks on can do the same.
//
// It waits in the dark. Once a golden word has come there it sits on that.
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/fear_tail.h"
#include "game/sound/audio.h"
#include "game/words/word_craft.h"

namespace {

constexpr vec2 kLitFirst{-0.9f, 0.4f};  // seen from where it waits: then the word is near enough

constexpr float kRests = 2.2f;     // seconds in the light,
constexpr float kWaits = 0.6f;     // and out of it
constexpr float kHop = 0.45f;      // seconds
constexpr float kHigh = 1.1f;      // units
constexpr float kShowsFrom = 14;   // units: nobody who is farther away could learn from it
constexpr float kFlaps = 26;       // radians a second, while it flies,
constexpr float kOpens = 34;       // and so many degrees
constexpr float kBreathes = 2.4f;  // radians a second, while it sits,
constexpr float kStirs = 5;        // and so many degrees

class PaperBird : public Component {
 public:
  Ref<Transform> wing;
  // ---- places, seen from where it waits
  vec2 onTheWord{-2.6f, 1};
  vec2 outside{3.2f, -0.6f};  // below the tail

  void Start() override {
    audio_ = object().Get<Audio>();
    home_ = from_ = to_ = transform().local_position();
  }

  void Frame() override {
    since_ += Time::delta();
    if (since_ >= kHop) Decide();
    float way = Clamp01(since_ / kHop), high = kHigh * std::sin(way * glm::pi<float>());
    transform().SetLocalPosition(Lerp(from_, to_, way) + vec2(0, high));
    auto beat = [](float speed) { return static_cast<float>(std::sin(Time::now() * speed)); };
    wing->SetAngle(way < 1 ? kOpens * beat(kFlaps) : kStirs * beat(kBreathes));
  }

  void Check(Proof& proof) override { proof.Expect(bool(wing), "wing", "what it flaps with"); }

 private:
  void Decide() {
    vec2 word = home_ + onTheWord, below = home_ + outside;
    if (to_ == below) {
      if (since_ < kHop + kWaits) return;
      if (Ref<FearTail> tail = Waiting()) tail->StrikeAt(transform());
      Hop(word);
    } else if (!HasLight()) {
      if (to_ != home_) Hop(home_);
    } else if (to_ == home_) {
      Hop(word);
    } else if (since_ > kHop + kRests && IsWatched() && Waiting()) {
      Hop(below);
    }
  }

  void Hop(vec2 place) {
    from_ = to_;
    to_ = place;
    since_ = 0;
    transform().SetLocalScale(vec2(to_.x > from_.x ? 1 : -1, 1));
    if (audio_) audio_->Sound("hop");
  }

  vec2 InWorld(vec2 place) const {
    return vec2(transform().position()) + place - vec2(transform().local_position());
  }
  bool HasLight() const {
    return WordCraft::GoldenLightIntersectsWithPoint(InWorld(home_ + kLitFirst));
  }
  bool IsWatched() const {
    Ref<HeroController> hero = HeroController::Instance();
    return hero && std::abs(hero->transform().position().x - InWorld(home_).x) < kShowsFrom;
  }

  // The tail over the place out there, if it has nothing else to do.
  Ref<FearTail> Waiting() {
    if (!tail_) tail_ = Nearest(InWorld(home_ + outside).x);
    return tail_ && tail_->stingState() == FearTail::IDLE ? tail_ : nullptr;
  }
  static Ref<FearTail> Nearest(float x) {
    std::vector<Ref<FearTail>> tails = FindAll<FearTail>();
    auto nearest = std::ranges::min_element(tails, {}, [x](const Ref<FearTail>& tail) {
      return std::abs(tail->transform().position().x - x);
    });
    return nearest == tails.end() ? nullptr : *nearest;
  }

  Ref<FearTail> tail_;
  vec2 home_{0}, from_{0}, to_{0};
  float since_ = kHop;  // seconds since it began to hop
  Ref<Audio> audio_;

  BOOST_DESCRIBE_CLASS(PaperBird, (Component), (wing, onTheWord, outside), (), ())
};

COMPONENTS(PaperBird);

}  // namespace
