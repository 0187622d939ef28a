#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/world/thing.h"

namespace {

constexpr float kNods = 1.6f;                      // seconds
constexpr float kTwice = 2 * 2 * 3.1416f / kNods;  // radians a second: it nods twice in them
constexpr float kDegrees = 20;
constexpr float kFalls = 0.7f;  // seconds from where a letter stands until it does again
constexpr float kNext = 0.14f;  // after which it has struck the next one
constexpr float kTouches = 0.1f, kCovers = 0.9f;  // units of a letter that another one is before

// Behind a carved word that lacks its first letter: whoever brings one too far is shown by its last
// letter where he has to go, for as long as the thing that waits for the word hasn't heard it.
//
//   {"layer": "word", "BoxCollider": {"trigger": true}, "Nod": {"word": "ope", "thing": "tails",
//   "waits": "asking"}}
//
// Once that is said, its letters duck below one that he pushes on through them.
//
// Before the word, one that "topples" at a letter takes no notice of any other: it falls over like
// a row of dominoes, and gets up again.
class Nod : public Component {
 public:
  ThingRef word, thing;
  std::string waits;    // the state of that thing until then
  std::string topples;  // at this letter

  void TriggerEnter(Collider& other) override {
    Ref<LetterBehaviour> comes = other.object().Get<LetterBehaviour>();
    if (!comes || comes->taken) return;
    if (!Waits()) {
      if (topples.empty()) passes_ = comes->letterScript;
      return;
    }
    if (!topples.empty() && comes->letterScript->thisLetter != topples) return;
    left_ = kNods;
    if (Ref<AudioSource> voice = object().Get<AudioSource>()) voice->Play();
  }

  void Late() override {
    if (left_ <= 0 && !passes_) return;
    Ref<CarvedWord> there = word.In<CarvedWord>(*this);
    if (!there) return;
    if (passes_) MakeWay(*there);
    if (left_ <= 0) return;
    left_ = std::max(left_ - Time::delta(), 0.0f);
    float now = kNods - left_;
    if (topples.empty())
      return Lean(*there->letters.back(), std::max(std::sin(kTwice * now), 0.0f));
    for (const Ref<Letter>& letter : there->letters) {
      Lean(*letter, -std::sin(Clamp01(now / kFalls) * glm::pi<float>()));
      now -= kNext;
    }
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(word.In<CarvedWord>(*this)), "word",
                 "the name of a carved word of its segment, or of what it stands on");
    Ref<Object> asks = thing.In(*this);
    if (proof.Expect(bool(asks), "thing", "the name of what waits for that word"))
      proof.ExpectState(asks->Get<Animator>(), waits, "waits");
  }

 private:
  bool Waits() const {
    Ref<Object> there = thing.In(*this);
    return there && there->Get<Animator>()->state() == waits;
  }

  void MakeWay(const CarvedWord& there) {
    const Bounds place = Body(*passes_);
    const bool has_passed = !object().Get<Collider>()->bounds().Overlaps(place);
    const bool covers = !has_passed && !passes_->is_in_shown_word();
    for (const Ref<Letter>& letter : there.letters)
      Duck(*letter, covers ? place : Bounds::Empty());  // or one would stay down
    if (has_passed) passes_ = nullptr;
  }
  static Bounds Body(const Letter& letter) {
    vec2 middle = letter.letterBehaviour->transform().position();
    return {middle - letter.letterBehaviour->halfscale, middle + letter.letterBehaviour->halfscale};
  }
  static void Lean(const Letter& letter, float share) {
    letter.letterBehaviour->Lean(kDegrees * share);
  }
  static void Duck(const Letter& letter, const Bounds& below) {
    Bounds own = Body(letter);
    float covered = std::min(own.max.x, below.max.x) - std::max(own.min.x, below.min.x);
    float tall = own.Overlaps(below) ? 1 - Clamp01((covered - kTouches) / (kCovers - kTouches)) : 1;
    letter.letterBehaviour->letterSprite->transform().SetLocalScale(vec2(1, tall));
  }

  float left_ = 0;
  Ref<Letter> passes_;

  BOOST_DESCRIBE_CLASS(Nod, (Component), (word, thing, waits, topples), (), ())
};

COMPONENTS(Nod);

}  // namespace
