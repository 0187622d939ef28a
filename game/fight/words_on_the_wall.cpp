// All good words of four letters, worn by hands. Those that his board has letters for glow, in each
// phase of the fight at other times.
#include "engine/graphics/axes.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/font.h"
#include "engine/graphics/renderer.h"
#include "engine/time/time.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/recurring_events.h"
#include "game/machines/use_machine.h"

namespace {

constexpr Color kWorn{0.106f, 0.05f, 0.04f, 0.34f};
constexpr Color kGlows{1, 0.745f, 0.27f, 1};
constexpr float kFades = 1.5f;  // of their light, a second
constexpr int kColumns = 5;
constexpr vec2 kApart{5.7f, 1.9f};  // units
constexpr float kSize = 1.9f;
constexpr int kPixels = 64;  // of a letter's size

class WordsOnTheWall : public Renderer {
 public:
  void Start() override {
    font_ = Load<Font>("vollkorn-black");
    for (const std::string& word : FenrirFight::GoldenWords()) words_.push_back({word});
  }

  void Frame() override {
    Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
    const std::string& letters = fight->useMachine->allowedLetterStrings();
    bool all = fight->wallIsLit || fight->IsWon();
    bool reads = fight->useMachine->IsActivated() && CanBeRead(*fight);
    for (Word& word : words_) {
      bool glows = all || (reads && word.text.find_first_not_of(letters) == word.text.npos);
      word.light = MoveTowards(word.light, glows, kFades * Time::delta());
    }
  }

  Bounds bounds() const override {
    vec2 corner = transform().position();
    int rows = (static_cast<int>(words_.size()) + kColumns - 1) / kColumns;
    vec2 room = kApart * vec2(kColumns, rows);
    return {corner - vec2(0, room.y), corner + vec2(room.x, kSize)};
  }

  void Draw(Batch& batch) override {
    Axes axes(transform().pose());
    for (size_t i = 0; i < words_.size(); ++i) {
      int number = static_cast<int>(i);
      vec2 place = kApart * vec2(number % kColumns, -(number / kColumns));
      Color color = Lerp(kWorn, kGlows, words_[i].light);
      for (const Font::Glyph& glyph : font_->Set(words_[i].text, kPixels)) {
        if (!glyph.patch.page) continue;
        vec2 half = glyph.box.size() * (kSize / kPixels / 2);
        vec2 middle = place + vec2(glyph.pen * kSize, 0) + glyph.box.center() * (kSize / kPixels);
        batch.Quad(glyph.patch, axes.At(middle), axes.x * half.x, axes.y * half.y, color);
      }
    }
  }

 private:
  struct Word {
    std::string text;
    float light = 0;
  };

  static bool CanBeRead(const FenrirFight& fight) {
    if (!fight.IsOn()) return false;
    switch (fight.CurrentPhase().wall) {
      case FenrirFightPhase::Always: return true;
      case FenrirFightPhase::WhileItEats: return fight.IsEating();
      case FenrirFightPhase::OnceHeFoundNone: return fight.playerCreatesWord->foundNone;
    }
    return false;
  }

  Loaded<Font> font_;
  std::vector<Word> words_;

  BOOST_DESCRIBE_CLASS(WordsOnTheWall, (Renderer), (), (), ())
};

COMPONENTS(WordsOnTheWall);

}  // namespace
