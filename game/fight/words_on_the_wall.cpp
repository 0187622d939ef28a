// Good words of four letters, on a slate that hands have worn. Those that his board has letters for
// glow, in each phase of the fight at other times. In the last one they have gone, word by word,
// and come back only once he has found none himself.
#include <algorithm>
#include <functional>

#include "engine/graphics/axes.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/font.h"
#include "engine/graphics/renderer.h"
#include "engine/time/time.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/recurring_events.h"
#include "game/machines/use_machine.h"

namespace {

constexpr Color kWorn{0.878f, 0.573f, 0.42f, 0.4f};  // chalk
constexpr Color kGlows{1, 0.745f, 0.27f, 1};
constexpr float kFades = 1.5f;  // of their light, a second
constexpr float kWipes = 5;     // words a second
constexpr float kAtOnce = 3;    // words that are going, or coming
constexpr int kRows = 5;
constexpr float kRow = 1.6f;     // units
constexpr float kApart = 0.55f;  // units between two columns
constexpr float kSize = 1.64f;
constexpr int kPixels = 64;  // of a letter's size

class WordsOnTheWall : public Renderer {
 public:
  void Start() override {
    font_ = Load<Font>("vollkorn-black");
    for (const std::string& word : FenrirFight::WordsOnTheSlate())
      words_.push_back({word, font_->Width(word, kSize)});
    Arrange();
  }

  void Frame() override {
    Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
    const std::string& letters = fight->useMachine->allowedLetterStrings();
    bool all = fight->wallIsLit || fight->IsWon();
    bool reads = fight->useMachine->IsActivated() && CanBeRead(*fight);
    float all_of_them = static_cast<float>(words_.size()) + kAtOnce;
    written_ = MoveTowards(written_, IsBare(*fight) ? 0 : all_of_them, kWipes * Time::delta());
    for (Word& word : words_) {
      bool glows = all || (reads && word.text.find_first_not_of(letters) == word.text.npos);
      word.light = MoveTowards(word.light, glows, kFades * Time::delta());
    }
  }

  Bounds bounds() const override {
    vec2 corner = transform().position();
    return {corner - vec2(0, kRows * kRow), corner + vec2(width_, kSize)};
  }

  void Draw(Batch& batch) override {
    Axes axes(transform().pose());
    float follows = written_;
    for (const Word& word : words_) {
      Color color = Lerp(kWorn, kGlows, word.light);
      color.a *= std::clamp(follows-- / kAtOnce, 0.0f, 1.0f);
      if (color.a <= 0) return;  // and none after it is there
      for (const Font::Glyph& glyph : font_->Set(word.text, kPixels)) {
        if (!glyph.patch.page) continue;
        vec2 half = glyph.box.size() * (kSize / kPixels / 2);
        vec2 middle =
            word.place + vec2(glyph.pen * kSize, 0) + glyph.box.center() * (kSize / kPixels);
        batch.Quad(glyph.patch, axes.At(middle), axes.x * half.x, axes.y * half.y, color);
      }
    }
  }

 private:
  struct Word {
    std::string text;
    float width;
    vec2 place{0};
    float light = 0;
  };

  // The widest ones below each other, so that a column is no wider than it has to be.
  void Arrange() {
    std::ranges::stable_sort(words_, std::greater(), &Word::width);
    float column = 0;
    for (size_t i = 0; i < words_.size(); ++i) {
      size_t row = i % kRows;
      if (row == 0) {
        if (i > 0) column = width_ + kApart;
        width_ = column + words_[i].width;
      }
      words_[i].place = {column, -kRow * static_cast<float>(row)};
    }
  }

  static bool CanBeRead(const FenrirFight& fight) {
    if (!fight.IsOn()) return false;
    switch (fight.CurrentPhase().wall) {
      case FenrirFightPhase::Always: return true;
      case FenrirFightPhase::WhileItEats: return fight.IsEating();
      case FenrirFightPhase::OnceHeFoundNone: return fight.playerCreatesWord->foundNone;
    }
    return false;
  }

  static bool IsBare(const FenrirFight& fight) {
    return fight.IsOn() && fight.CurrentPhase().wall == FenrirFightPhase::OnceHeFoundNone &&
           !fight.playerCreatesWord->foundNone;
  }

  Loaded<Font> font_;
  std::vector<Word> words_;
  float width_ = 0;
  float written_ = 0;  // words

  BOOST_DESCRIBE_CLASS(WordsOnTheWall, (Renderer), (), (), ())
};

COMPONENTS(WordsOnTheWall);

}  // namespace
