// Beside a carved word: a letter comes that it doesn't lack, and yet something answers. It may lie
// there, fly by, or be held up to it.
//
//   {"template": "carved_word", "CarvedWord": {"word": "d[rain]"},
//    "OtherLetter": {"letter": "t", "answer": "train"}}
//
// With "bends" the word itself gives way by so many degrees, for as long as that letter is there,
// and is heard. Then nothing else has to answer.
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/foundation/spring.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/world/thing.h"

namespace {

// ---- how it springs back
constexpr float kStiff = 260;
constexpr float kDamped = 11;
constexpr float kStill = 0.05f;  // degrees

class OtherLetter : public Component {
 public:
  std::string letter;
  ThingRef answer;  // its animator is told "answer"
  float bends = 0;

  void TriggerStay(Collider& other) override { Read(other.object().Get<LetterBehaviour>()); }
  void TriggerExit(Collider&) override { heard_ = false; }

  void Frame() override {
    if (!object().Get<CarvedWord>()) return;
    auto held = LetterBehaviour::HeldUpInto(object().Get<Collider>()->bounds());
    if (held) Read(held);
    else if (held_up_) heard_ = false;
    held_up_ = bool(held);
  }

  void Late() override {
    Ref<CarvedWord> word = object().Get<CarvedWord>();
    if (!word || bends == 0) return;
    float away = word->word.missing_first ? -bends : bends;
    lean_.Swing(Time::delta(), kStiff, kDamped, heard_ ? away : 0);
    for (const Ref<Letter>& carved : word->letters)
      if (carved && carved->carved() && std::abs(lean_.at) > kStill)
        carved->letterBehaviour->Lean(lean_.at);
  }

  void Check(Proof& proof) override {
    proof.Expect(letter.size() == 1, "letter", "one letter, found \"" + letter + "\"");
    Ref<Object> there = answer.In(*this);
    if (!there && bends != 0) return;
    if (proof.Expect(bool(there), "answer", "the name of something in its segment"))
      proof.ExpectParameter(there->Get<Animator>(), "answer", "answer");
  }

 private:
  bool IsWhole() const {  // and hears nothing else
    Ref<CarvedWord> word = object().Get<CarvedWord>();
    return word && word->gap && !word->gap->object().children().empty();
  }

  // It has to be up there, in line with the word: one that lies below may touch the place.
  void Read(Ref<LetterBehaviour> comes) {
    if (heard_ || IsWhole() || !comes || !comes->letterScript ||
        comes->letterScript->thisLetter != letter)
      return;
    heard_ = comes->transform().position().y > object().Get<Collider>()->bounds().min.y;
    if (!heard_) return;
    if (Ref<Object> there = answer.In(*this)) there->Get<Animator>()->SetTrigger("answer");
    Ref<AudioSource> voice = object().Get<AudioSource>();
    if (bends != 0 && voice) voice->Play();
  }

  bool heard_ = false, held_up_ = false;
  Spring lean_;  // in degrees

  BOOST_DESCRIBE_CLASS(OtherLetter, (Component), (letter, answer, bends), (), ())
};

COMPONENTS(OtherLetter);

}  // namespace
