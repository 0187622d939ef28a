#include "engine/animation/clip.h"
#include "engine/graphics/batch.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/language_manager.h"

namespace {

constexpr int kPixels = 64;         // height of its letters, as they are kept
constexpr float kPiece = 0.1f;      // units: the band is drawn in such pieces,
constexpr float kOverlap = 0.6f;    // of a piece, to both sides of its middle
constexpr float kBaseline = 0.25f;  // of the writing's size, below the band's middle
constexpr float kEdge = 0.012f;     // units: half the line on either edge
constexpr float kFades = 4;         // units in which it comes out of the mist
constexpr float kStep = 0.002f;     // of the way from one place to the next, measured

// A band of paper with writing on it ("prologue/opening"), which runs along a curve and into
// whatever stands at its end.
class LineOfWriting : public Renderer {
 public:
  std::vector<vec2> line;  // that it runs along, seen from the object
  TextKey text;            // again and again
  float size = 1, width = 1.5f, speed = 1;
  Color ink, paper;

  void Create() override {
    const LanguageManager& language = LanguageManager::GetInstance();
    font_ = language.FontLike(Load<Font>("vollkorn"));
    writing_ = language.Translate(text) + "  ";
    std::replace(writing_.begin(), writing_.end(), '\n', ' ');
    LayOut();
  }

  void Check(Proof& proof) override {
    proof.Expect(line.size() > 1, "line", "places that it runs along: [[-4, 0], [0, 1], [4, 0]]");
  }

  void Frame() override { drawn_in_ += speed * Time::delta(); }

  Bounds bounds() const override {
    Bounds area = Bounds::Empty();
    for (const vec2& place : line) area.Include(vec2(transform().ToWorld(vec3(place, 0))));
    return {area.min - width, area.max + width};
  }

  void Draw(Batch& batch) override {
    if (path_.size() < 2) return;
    float length = kPiece * static_cast<float>(path_.size() - 1);
    for (float at = kPiece / 2; at < length; at += kPiece) {
      Put(batch, nullptr, at, 0, {kPiece * kOverlap, width / 2}, paper);
      for (float edge : {-0.5f, 0.5f})
        Put(batch, nullptr, at, width * edge, {kPiece * kOverlap, kEdge}, ink);
    }
    float turn = font_->Width(writing_, size), pixel = size / kPixels;
    const std::vector<Font::Glyph>& glyphs = font_->Set(writing_, kPixels);
    for (float begin = std::fmod(drawn_in_, turn) - turn; begin < length; begin += turn)
      for (const Font::Glyph& glyph : glyphs) {
        vec2 middle = glyph.box.center() * pixel;
        float at = begin + glyph.pen * size + middle.x;
        if (glyph.patch.page && at > 0 && at < length)
          Put(batch, &glyph.patch, at, middle.y - size * kBaseline, glyph.box.size() * pixel * 0.5f,
              ink);
      }
  }

 private:
  // Places on the curve, each a piece further on.
  void LayOut() {
    if (line.empty()) return;
    Curve x{}, y{};
    for (size_t i = 0; i < line.size(); ++i) {
      x.keys.push_back({static_cast<float>(i), line[i].x});
      y.keys.push_back({static_cast<float>(i), line[i].y});
    }
    x.Smooth(false);
    y.Smooth(false);
    path_ = {line.front()};
    for (float t = 0; t < static_cast<float>(line.size() - 1); t += kStep)
      if (vec2 place{x.At(t), y.At(t)}; glm::distance(place, path_.back()) >= kPiece)
        path_.push_back(place);
  }

  void Put(Batch& batch, const Patch* picture, float at, float above, vec2 half,
           Color color) const {
    size_t i = std::min(static_cast<size_t>(at / kPiece), path_.size() - 2);
    vec2 way = glm::normalize(path_[i + 1] - path_[i]), up(-way.y, way.x);
    vec2 place = path_[i] + way * (at - kPiece * static_cast<float>(i)) + up * above;
    color.a *= Clamp01(at / kFades);
    batch.Quad(picture ? *picture : batch.Plain(), transform().ToWorld(vec3(place, 0)),
               way * half.x, up * half.y, color);
  }

  Loaded<Font> font_;
  std::string writing_;
  std::vector<vec2> path_;
  float drawn_in_ = 0;

  BOOST_DESCRIBE_CLASS(LineOfWriting, (Renderer), (line, text, size, width, speed, ink, paper), (),
                       ())
};

COMPONENTS(LineOfWriting);

}  // namespace
