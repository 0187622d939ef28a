// Good words of four letters, on a slate that hands have worn. At first those glow that his board
// has letters for; then he finds them himself, and only their first letters glow if he falters. In
// the last phase all have gone, word by word, and come back once he has found none.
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
constexpr int kLetters = 4;   // of a word
constexpr float kFades = 6;   // letters a second
constexpr float kWipes = 5;   // words a second
constexpr float kAtOnce = 3;  // words that are going, or coming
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
    int glow = fight->useMachine->IsActivated() ? fight->LettersThatGlow() : 0;
    float all_of_them = static_cast<float>(words_.size()) + kAtOnce;
    written_ = MoveTowards(written_, IsBare(*fight) ? 0 : all_of_them, kWipes * Time::delta());
    for (Word& word : words_) {
      bool can_be_said = word.text.find_first_not_of(letters) == word.text.npos;
      int lit = all ? kLetters : can_be_said ? glow : 0;
      word.lit = MoveTowards(word.lit, static_cast<float>(lit), kFades * Time::delta());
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
      float shown = Clamp01(follows-- / kAtOnce), lit = word.lit;
      if (shown <= 0) return;  // and none after it is there
      for (const Font::Glyph& glyph : font_->Set(word.text, kPixels)) {
        Color color = Lerp(kWorn, kGlows, Clamp01(lit--));
        color.a *= shown;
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
    float lit = 0;  // letters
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

int FenrirFight::LettersThatGlow() const {
  if (!IsOn()) return 0;
  if (CurrentPhase().wall == FenrirFightPhase::Always || playerCreatesWord->foundNone)
    return kLetters;
  return playerCreatesWord->falters;
}
