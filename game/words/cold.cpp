#include <algorithm>
#include <cmath>
#include <functional>
#include <optional>

#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr Color kInk{0.106f, 0.102f, 0.082f, 1}, kRime{0.76f, 0.87f, 0.91f, 1};
constexpr float kThaws = 3;     // a second
constexpr float kHeard = 3;     // seconds in the same state: what only blinks is silent
constexpr float kStirs = 0.5f;  // units that wake a word which the cold has blown on
constexpr float kFaint = 0.4f;  // how far a word thaws there: it isn't the place for it

// All land to its right is cold, and sometimes a breath goes over it.
class Cold : public Component {
 public:
  bool blows = false;  // no word stands up to that

  bool Reaches(const Transform& who) const { return who.position().x > transform().position().x; }

  BOOST_DESCRIBE_CLASS(Cold, (Component), (blows), (), ())
};

// On a letter's body: in the cold it is white with rime, and stiff while it is alone. Only its word
// thaws it there a little, until the cold blows; then it lies stiff until somebody moves it.
class FreezesOver : public Component {
 public:
  std::vector<Loaded<AudioClip>> sounds;  // as it thaws, and as it freezes
  std::string whole;  // a word that he draws by either end, also while it is stiff

  void Start() override {
    body_ = object().Get<LetterBehaviour>();
    if (!body_->letterScript) body_->Setup();
    picture_ = body_->letterSprite->Get<SpriteRenderer>();
    if (std::vector<Ref<Cold>> all = FindAll<Cold>(); !all.empty()) cold_ = all[0];
    frozen_ = IsCold();
    ink_ = frozen_ ? 0 : 1;
    Show();
  }

  void Frame() override {
    Letter& letter = *body_->letterScript;
    bool cold = IsCold();
    float x = transform().position().x;
    if (cold && cold_->blows) blown_on_at_ = x;
    else if (!cold || (blown_on_at_ && std::abs(x - *blown_on_at_) > kStirs)) blown_on_at_.reset();
    letter.letterActive = !body_->letterDestroyed && (!cold || (!blown_on_at_ && TouchesAnother()));
    letter.frail = cold;
    KeepWhole();
    bool frozen = cold && !(letter.letterActive && letter.is_in_shown_word());
    double now = Time::now();
    if (frozen != std::exchange(frozen_, frozen)) {
      if (now - std::exchange(changed_, now) > kHeard && sounds.size() == 2)
        body_->audiosources[1]->PlayOver(sounds[frozen ? 1 : 0]);
    }
    float goal = frozen ? 0 : cold ? kFaint : 1;
    float before = std::exchange(ink_, MoveTowards(ink_, goal, kThaws * Time::delta()));
    if (ink_ != before) Show();
  }

 private:
  void Show() {
    picture_->materialColor = Lerp(kRime, kInk, ink_);
    for (const char* name : {"light", "halo"})
      picture_->object().Child(name)->Get<SpriteRenderer>()->materialColor.a = ink_;
  }
  bool IsCold() const { return cold_ && cold_->Reaches(transform()); }
  bool TouchesAnother() const {
    return std::ranges::any_of(WordCraft::segmentLetters, [&](const Ref<Letter>& other) {
      return other && other != body_->letterScript && Touch(other, body_->letterScript);
    });
  }
  static bool Touch(const Ref<Letter>& one, const Ref<Letter>& other) {
    return one && other && one->TriggerBounds().Overlaps(other->TriggerBounds());
  }

  // Its first letter minds the word, until somebody takes one out of it.
  void KeepWhole() {
    std::optional<int> word = WordCraft::WordOf(*body_->letterScript);
    if (word && WordCraft::horizontalWordCrafts[*word] == whole &&
        WordCraft::horizontalWordsLetters[*word][0] == body_->letterScript)
      word_ = WordCraft::horizontalWordsLetters[*word];
    if (std::ranges::adjacent_find(word_, std::not_fn(Touch)) != word_.end()) word_.clear();
    if (!word_.empty()) WordCraft::DrawAlong(word_);
  }

  Ref<LetterBehaviour> body_;
  Ref<SpriteRenderer> picture_;
  Ref<Cold> cold_;
  bool frozen_ = false;
  double changed_ = 0;
  std::optional<float> blown_on_at_;
  float ink_ = 0;
  WordCraft::Letters word_;

  BOOST_DESCRIBE_CLASS(FreezesOver, (Component), (sounds, whole), (), ())
};

COMPONENTS(Cold, FreezesOver);

}  // namespace
