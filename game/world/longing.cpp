// A carved word feels the letter that it lacks: it leans over to it when it comes nearer to the gap
// than it was at first, and away from it when it is pushed against the wrong end. From any other
// that he holds up to it, it shrinks back.
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/world/thing.h"

namespace {

struct Feeling {
  float reach, degrees;
};
constexpr Feeling kLongs{11, 24};
constexpr Feeling kMinds{4.5f, 26};
constexpr float kShrinks = 30;   // degrees
constexpr float kSupple = 11;    // how quickly it bends
constexpr float kStill = 0.05f;  // degrees

class Longing : public Component {
 public:
  ThingRef letter;  // a thing of its segment

  void Start() override { leans_.resize(object().Get<CarvedWord>()->letters.size()); }

  void Late() override {
    if (!lacking_ && (lacking_ = Lacking())) first_ = lacking_->transform().position().x;
    float share = 1 - std::exp(-kSupple * Time::delta());
    shrinks_ = IsHeldAnother();
    for (size_t i = 0; i < leans_.size(); ++i) {
      const Ref<Letter>& carved = object().Get<CarvedWord>()->letters[i];
      if (!carved || !carved->carved()) continue;
      float& lean = leans_[i] = Lerp(leans_[i], Lean(*carved), share);
      if (std::abs(lean) > kStill) carved->letterBehaviour->Lean(lean);
    }
  }

  void Check(Proof& proof) override {
    Ref<CarvedWord> word = object().Get<CarvedWord>();
    proof.Expect(word && word->gap, "letter", "a CarvedWord beside it that lacks one");
    proof.Expect(bool(Lacking()), "letter", "a letter of its segment");
  }

 private:
  Ref<LetterBehaviour> Lacking() const {
    return letter.In<LetterBehaviour>(*this, Include::Everything);
  }

  bool IsHeldAnother() const {
    Ref<Collider> place = object().Get<Collider>();
    Ref<LetterBehaviour> held = place ? LetterBehaviour::HeldUpInto(place->bounds()) : nullptr;
    return held && held->letterScript &&
           held->letterScript->thisLetter != object().Get<CarvedWord>()->word.missing;
  }

  // Against the clock, as all angles: so to the left it is positive.
  float Lean(const Letter& carved) const {
    const Transform& gap = *object().Get<CarvedWord>()->gap;
    bool has_come = !gap.object().children().empty();
    if (!lacking_ || lacking_->taken || has_come) return 0;
    float here = carved.transform().position().x;
    float to_letter = lacking_->transform().position().x - here;
    float to_gap = gap.position().x - here;
    if (shrinks_) return to_gap < 0 ? -kShrinks : kShrinks;
    const Feeling& feels = to_letter * to_gap > 0 ? kLongs : kMinds;
    // Where it hangs and waits it leaves the word in peace, or that would seem to have been pushed.
    float reach = std::min(feels.reach, std::abs(first_ - here));
    float lean = feels.degrees * Clamp01(1 - std::abs(to_letter) / reach);
    return to_gap < 0 ? lean : -lean;
  }

  Ref<LetterBehaviour> lacking_;
  float first_ = 0;  // where that was
  bool shrinks_ = false;
  std::vector<float> leans_;  // of its letters, as they are now

  BOOST_DESCRIBE_CLASS(Longing, (Component), (letter), (), ())
};

COMPONENTS(Longing);

}  // namespace
