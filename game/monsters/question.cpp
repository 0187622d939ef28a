#include "engine/graphics/batch.h"
#include "engine/graphics/font.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "engine/utf8.h"
#include "game/monsters/fear_tail.h"
#include "game/words/word_craft.h"

namespace {

// What hangs from a ceiling in the dark: a question. It is written on one line, from the root of a
// tail to the neck of its nib. That line is longer than its way, so it curls and feels about in the
// dark, more so when a light has gone out. It draws itself up before the tail strikes, is a
// straight whip then, and hangs limp once gold has calmed it, or shines below it. Meanwhile its tip
// doesn't glow: what is dark stings nobody.
//
//   "Question": {"text": "what if what if fear", "neck": "neck", "tip": "tip"}   below a FearTail
class Question : public Renderer {
 public:
  std::string text;
  Ref<Transform> neck;      // of the nib: turned to the side from which the line comes
  Ref<SpriteRenderer> tip;  // glows while it may strike
  Range size{0.9f, 1.25f};  // of its letters, from the root to the neck
  float length = 11.5f;
  Color color{0.106f, 0.102f, 0.082f, 1};

  void Create() override;
  void Late() override;
  Bounds bounds() const override;
  void Draw(Batch& batch) override;
  void Check(Proof& proof) override;

 private:
  struct Letter {
    std::string sign;
    float middle, width, size;  // on the line, as long as that is natural
  };
  void Write();
  void MindLight();
  bool IsCalm() const;
  void Hang();
  vec2 At(float way, vec2& along) const;  // `way`: of the line's length, from 0 to 1

  static constexpr int kPoints = 33;
  Ref<FearTail> tail_;
  Loaded<Font> font_;
  std::vector<Letter> letters_;
  float written_ = 0;                    // how long it is by nature
  std::array<vec2, kPoints> line_{};     // from its root to its neck
  std::array<float, kPoints> passed_{};  // how long it is up to there
  float side_ = -1, drawn_up_ = 0, limp_ = 0;
  float light_ = 0, alarm_ = 0, stirred_ = 0;  // below it; since some went out; and how it shows
  bool over_light_ = false;

  BOOST_DESCRIBE_CLASS(Question, (Renderer), (text, neck, tip, size, length, color), (), ())
};

COMPONENTS(Question);

// ---- how its line hangs
constexpr vec2 kNeck{0.6f, -0.06f};  // where it ends, seen from the nib's back
constexpr float kMinds = 0.25f;      // he has to be so far aside before it changes sides
constexpr float kTurns = 4;          // of the way there, a second
constexpr float kShortens = 0.2f;    // of its length, before it strikes
constexpr float kDrawsUp = 5;        // of the way to that, a second
constexpr float kLetsGo = 3;         // of the way to that, when it hangs limp
constexpr float kHangsLoose = 7;     // units: so far even a limp one sways

// ---- how it feels about
constexpr float kFeels = 0.2f;                 // of its curl
constexpr float kStirs = 2.5f;                 // how much more while it is alarmed
constexpr float kCalmsDown = 0.4f;             // of its alarm, a second
constexpr float kFloor = 12;                   // units below its root: there it looks for light,
constexpr float kLooks[] = {-9, -5, 0, 5, 9};  // and so far aside

// ---- its letters
constexpr float kMiddle = 0.24f;     // of their size: how high the line goes through them
constexpr float kSqueezed = 0.55f;   // of their size: what they bear,
constexpr float kStretched = 1.15f;  // and no more than that
constexpr Color kRimColor{0.91f, 0.74f, 0.48f, 0.6f};
constexpr float kRim = 0.045f;  // units

void Question::Create() {
  tail_ = object().GetAbove<FearTail>();
  font_ = Load<Font>("vollkorn-bold");
  Write();
}

void Question::Write() {
  letters_.clear();
  written_ = 0;
  size_t bytes = text.size();
  for (std::string_view rest = text; !rest.empty();) {
    std::string sign = TakeSign(rest);
    float part = 1 - static_cast<float>(rest.size()) / static_cast<float>(bytes);
    float high = Lerp(size.least, size.most, part * part), width = font_->Width(sign, high);
    if (sign != " ") letters_.push_back({sign, written_ + width / 2, width, high});
    written_ += width;
  }
}

void Question::Late() {
  if (!tail_ || !neck) return;
  float he = tail_->fearSting->up().x;
  float side = std::abs(he) > kMinds ? (he > 0 ? -1.0f : 1.0f) : (side_ < 0 ? -1.0f : 1.0f);
  side_ = MoveTowards(side_, side, kTurns * Time::delta());
  neck->SetLocalScale(vec2(-side_, 1));
  auto toward = [](float& value, bool so, float speed) {
    value = Lerp(value, so ? 1.0f : 0.0f, std::min(1.0f, speed * Time::delta()));
  };
  toward(drawn_up_, tail_->stingState() == FearTail::PREPARE_ATTACK, kDrawsUp);
  toward(limp_, IsCalm(), kLetsGo);
  if (tip) tip->color.a = 1 - limp_;
  MindLight();
}

// Whoever stands beside the light is stung nonetheless, so it wakes for him.
bool Question::IsCalm() const {
  FearTail::StingState state = tail_->stingState();
  return state == FearTail::GOLDENLIGHT_EXPELLED ||
         (over_light_ && (state == FearTail::IDLE || state == FearTail::RETURN_TO_IDLE));
}

Bounds Question::bounds() const {
  vec2 root(tail_ ? tail_->root->position() : transform().position());
  return {root - length, root + length};
}

// Where there was light a moment ago, and is none any more, it has a question.
void Question::MindLight() {
  vec2 below = vec2(tail_->root->position()) - vec2(0, kFloor);
  float light = 0;
  for (float aside : kLooks)
    if (WordCraft::GoldenLightIntersectsWithPoint(below + vec2(aside, 0))) light += 0.5f;
  over_light_ = WordCraft::GoldenLightIntersectsWithPoint(below);
  alarm_ = std::min(alarm_ + std::max(light_ - light, 0.0f), 1.0f);
  alarm_ -= alarm_ * kCalmsDown * Time::delta();
  light_ = light;
  stirred_ = Lerp(stirred_, alarm_, std::min(1.0f, kTurns * Time::delta()));
}

// It curls as far as it is too long.
void Question::Hang() {
  vec2 root(tail_->root->position()), end(neck->ToWorld(vec3(kNeck, 0)));
  vec2 aside(side_, 0);
  float away = glm::distance(root, end), whole = length * (1 - kShortens * drawn_up_);
  float curl = std::sqrt(std::max(0.0f, whole * whole - away * away)) * (1 - 0.9f * limp_);
  float loose = std::max(curl, kHangsLoose * stirred_);
  auto feels = [&](float seconds) {
    return kFeels * (1 + kStirs * stirred_) *
           static_cast<float>(std::sin(2 * M_PI * Time::now() / seconds + root.x));
  };
  vec2 first = root + vec2(0, -0.3f * away) + aside * (0.45f * curl + loose * feels(4.3f));
  vec2 last = end - vec2(0, 0.5f + 0.25f * curl) + aside * (0.6f * curl + loose * feels(3.1f));
  for (int i = 0; i < kPoints; ++i) {
    line_[i] = Bezier(root, first, last, end, static_cast<float>(i) / (kPoints - 1));
    passed_[i] = i ? passed_[i - 1] + glm::distance(line_[i - 1], line_[i]) : 0;
  }
}

vec2 Question::At(float way, vec2& along) const {
  float passed = way * passed_.back();
  auto next = std::lower_bound(passed_.begin() + 1, passed_.end() - 1, passed) - passed_.begin();
  vec2 step = line_[next] - line_[next - 1];
  float long_ = std::max(glm::length(step), 1e-4f);
  along = step / long_;
  return line_[next - 1] + along * (passed - passed_[next - 1]);
}

void Question::Draw(Batch& batch) {
  if (!tail_ || !neck || letters_.empty()) return;
  Hang();
  float stretched = passed_.back() / written_;
  float grown = std::clamp(stretched, kSqueezed, kStretched);
  int pixels = Font::PixelsFor(size.most * batch.sharpness());
  auto write = [&](vec2 aside, const Color& ink) {
    for (const Letter& letter : letters_) {
      const Font::Glyph& glyph = font_->Set(letter.sign, pixels).front();
      if (!glyph.patch.page) continue;
      vec2 along, place = At(letter.middle / written_, along), up(-along.y, along.x);
      float high = letter.size * grown, unit = high / static_cast<float>(pixels);
      vec2 middle = glyph.box.center() * unit - vec2(letter.width * grown / 2, kMiddle * high);
      vec2 half = glyph.box.size() * unit / 2.0f;
      batch.Quad(glyph.patch, vec3(place + aside + along * middle.x + up * middle.y, 0),
                 along * half.x, up * half.y, ink);
    }
  };
  for (vec2 aside : {vec2(kRim, kRim), vec2(-kRim, kRim), vec2(kRim, -kRim), vec2(-kRim, -kRim)})
    write(aside, kRimColor);
  write(vec2(0), color);
}

void Question::Check(Proof& proof) {
  proof.Expect(!text.empty(), "text", "what it asks");
  proof.Expect(bool(object().GetAbove<FearTail>()), "tail", "a FearTail above it");
  proof.Expect(bool(neck), "neck", "where the line ends, behind the nib");
}

}  // namespace
