// Words that come home: once he is near they fly in like birds, alight side by side, and say who
// made what. Letters come home, too: to a word that has lacked them since he first came by.
//
//   "WordsAlight": {"title": "credits.letters", "words": ["Vollkorn", "Noto Serif"]}
//   "WordsAlight": {"words": ["F", "L"], "rest": "OWER"}
#include <cmath>
#include <random>

#include "engine/graphics/axes.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/font.h"
#include "engine/graphics/renderer.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/epilogue/reads.h"
#include "game/foundation/language_manager.h"
#include "game/sound/audio.h"

namespace {

constexpr vec2 kFrom{-9, 9};  // where they come from, seen from their places
constexpr vec2 kStray{3, 2};
constexpr float kRim = 0.022f;        // of the words' size
constexpr float kFlies = 1.9f;        // seconds
constexpr float kNext = 0.32f;        // seconds until the next one comes
constexpr float kBeats = 3.2f;        // a second
constexpr float kWing = 0.34f;        // of the words' size: how far its ends go up and down
constexpr float kSettles = 5;         // how quickly it comes to rest
constexpr float kDip = 0.16f;         // of the words' size: so much its perch gives
constexpr float kTitleAbove = 0.62f;  // of the words' size
constexpr float kTitle = 0.6f;        // of the words' size
constexpr Color kTitleColor{0.106f, 0.102f, 0.082f, 0.7f};
constexpr float kTitleShows = 1.2f;  // seconds
constexpr float kShines = 0.7f;      // seconds

class WordsAlight : public Renderer {
 public:
  TextKey title;
  std::vector<std::string> words;
  std::string rest;  // stands there already; the others come before it
  float reach = 16;  // he is so near when they come
  float size = 1.5f, gap = 0.45f;
  Color color{0.106f, 0.102f, 0.082f};
  Color whole{1, 0.745f, 0.27f};  // once a word lacks nothing
  Ref<Object> answer;             // wakes then: a word does what it says

  void Create() override {
    font_ = Load<Font>("vollkorn-black");
    titleFont_ = LanguageManager::GetInstance().FontLike(Load<Font>("vollkorn-bold"));
    std::minstd_rand random(static_cast<unsigned>(words.size() + title.size()));
    std::uniform_real_distribution<float> any(-1, 1);
    float apart = rest.empty() ? gap : 0, width = font_->Width(rest, size) - apart;
    for (const std::string& word : words) width += font_->Width(word, size) + apart;
    width_ = width;
    float left = -width / 2;
    for (const std::string& word : words) {
      float wide = font_->Width(word, size);
      flock_.push_back(
          {word, left + wide / 2, wide, kFrom + kStray * vec2(any(random), any(random))});
      left += wide + apart;
    }
    rest_ = left;
  }

  void Start() override {
    if (Ref<Object> he = FindNamed("ruziz_cinematic_animation")) him_ = he->GetBelow<Reads>();
  }

  void Frame() override {
    if (come_ < 0 && him_ && IsNear()) {
      come_ = 0;
      him_->Look(transform(), width_);
      if (!flock_.empty()) Sound("flaps");
    }
    if (come_ < 0) return;
    float before = std::exchange(come_, come_ + Time::delta());
    for (size_t i = 0; i < flock_.size(); ++i)
      if (float lands = Leaves(i) + kFlies; before < lands && come_ >= lands) Sound("alights");
    if (answer && Shines() > 0) answer->SetActive(true);
  }

  Bounds bounds() const override {
    vec2 place = transform().position(), reaches(come_ < 0 && rest.empty() ? 0 : 16);
    return {place - reaches, place + reaches};
  }

  void Draw(Batch& batch) override {
    float shines = Shines();
    if (shines > 0)  // gold stands within a rim of ink
      for (vec2 side : {vec2(-1, 0), vec2(1, 0), vec2(0, -1), vec2(0, 1)})
        DrawAll(batch, side * kRim * size, {color.r, color.g, color.b, shines});
    DrawAll(batch, vec2(0), Lerp(color, whole, shines));
    if (come_ >= 0 && !title.empty()) DrawTitle(batch);
  }

 private:
  struct Word {
    std::string text;
    float at, width;
    vec2 from;
  };

  bool IsNear() const {
    return std::abs(him_->transform().position().x - transform().position().x) < reach;
  }
  static float Leaves(size_t word) { return kNext * static_cast<float>(word); }

  // A word that lacks nothing any more.
  float Shines() const {
    if (rest.empty() || come_ < 0) return 0;
    return Clamp01((come_ - Leaves(flock_.size()) - kFlies) / kShines);
  }

  void Sound(const char* name) {
    if (Ref<Audio> voice = object().Get<Audio>()) voice->Sound(name);
  }

  void DrawTitle(Batch& batch) const {
    const std::string& text = LanguageManager::TRANS(title);
    float high = size * kTitle;
    Color shade = kTitleColor;
    shade.a *= Clamp01(come_ / kTitleShows);
    vec2 at(-titleFont_->Width(text, high) / 2, size * (1 + kTitleAbove) - 0.25f * size);
    Letters(batch, *titleFont_, text, high, at, 0, 0, shade);
  }

  void DrawAll(Batch& batch, vec2 aside, const Color& ink) const {
    if (!rest.empty()) Letters(batch, *font_, rest, size, aside + vec2(rest_, 0), 0, 0, ink);
    for (size_t i = 0; come_ >= 0 && i < flock_.size(); ++i)
      if (float time = come_ - Leaves(i); time > 0) DrawWord(batch, flock_[i], time, aside, ink);
  }

  // It comes down in a bow, its ends beat like wings, and the perch gives a little.
  void DrawWord(Batch& batch, const Word& word, float time, vec2 aside, const Color& ink) const {
    float way = std::min(time / kFlies, 1.0f), rest = 1 - way * way * (3 - 2 * way);
    vec2 at = aside + word.from * vec2(rest, rest * rest);
    float after = std::max(time - kFlies, 0.0f);
    at.y -= kDip * size * std::exp(-kSettles * after) * std::sin(9 * after);
    float beat = rest * kWing * std::sin(2 * static_cast<float>(M_PI) * kBeats * time);
    Color shade = ink;
    shade.a *= Clamp01(time * 4);
    Letters(batch, *font_, word.text, size, at + vec2(word.at - word.width / 2, 0), beat,
            -12 * rest, shade);
  }

  void Letters(Batch& batch, Font& font, const std::string& text, float high, vec2 at, float beat,
               float lean, const Color& shade) const {
    Axes axes(transform().pose());
    int pixels = Font::PixelsFor(high * glm::length(axes.y) * batch.sharpness());
    float pixel = high / static_cast<float>(pixels), width = font.Width(text, high);
    vec2 right = Rotate({1, 0}, lean), up{-right.y, right.x}, middle = at + vec2(width / 2, 0);
    for (const Font::Glyph& glyph : font.Set(text, pixels)) {
      if (!glyph.patch.page) continue;
      vec2 pen = glyph.box.center() * pixel + vec2(glyph.pen * high - width / 2, 0);
      pen.y += beat * 2 * std::abs(pen.x) / std::max(width, 0.1f) * high;
      vec2 half = glyph.box.size() * 0.5f * pixel;
      batch.Quad(glyph.patch, axes.At(middle + right * pen.x + up * pen.y),
                 axes.Turn(right * half.x), axes.Turn(up * half.y), shade);
    }
  }

  Loaded<Font> font_, titleFont_;
  std::vector<Word> flock_;
  Ref<Reads> him_;
  float width_ = 0;  // of all of them
  float rest_ = 0;   // where the rest begins
  float come_ = -1;  // seconds since he was near

  BOOST_DESCRIBE_CLASS(WordsAlight, (Renderer),
                       (title, words, rest, reach, size, gap, color, whole, answer), (), ())
};

COMPONENTS(WordsAlight);

}  // namespace
