// A rope that is thrown from board over a post, and holds what floats there.
#include "engine/graphics/line_renderer.h"
#include "engine/object/object.h"

namespace {

constexpr int kPoints = 17;         // of its line
constexpr float kLength = 4;        // units
constexpr float kFlies = 1.6f;      // units that it rises, half way
constexpr float kUncoils = 5;       // times as fast as it flies
constexpr float kSlack = 3 / 8.0f;  // how deep a rope hangs that is a little longer than its way

// ---- its coil on board, one turn on the other
constexpr float kTurns = 4;
constexpr float kCoil = 0.9f;    // units to the side
constexpr float kThick = 0.07f;  // units, each turn

class Mooring : public Component {
 public:
  Ref<Transform> ring, post;  // on board, on land
  float thrown = 0;           // by clips: 1, and its loop lies over the post

  void Start() override {
    line_ = object().Get<LineRenderer>();
    line_->points.assign(kPoints, vec3(0));
  }

  void Late() override {
    vec2 from(ring->position()), lies = from + vec2(kCoil, 0);
    vec2 loop = Lerp(lies, vec2(post->position()), thrown);
    loop.y += std::sin(thrown * static_cast<float>(M_PI)) * kFlies;
    float way = glm::distance(from, loop);
    float hangs = thrown * std::sqrt(std::max(kLength - way, 0.0f) * way * kSlack);
    for (int i = 0; i < kPoints; ++i) {
      float along = static_cast<float>(i) / (kPoints - 1);
      vec2 flying = Lerp(from, loop, along) - vec2(0, 4 * hangs * along * (1 - along));
      vec2 place = Lerp(from + Coiled(along), flying, thrown * kUncoils);
      line_->points[i] = vec3(place, transform().position().z);
    }
  }

 private:
  static vec2 Coiled(float along) {  // to and fro, and ever higher
    float turns = along * kTurns, there = std::fmod(turns, 2.0f);
    return {kCoil * (there < 1 ? there : 2 - there), kThick * turns};
  }

  Ref<LineRenderer> line_;

  BOOST_DESCRIBE_CLASS(Mooring, (Component), (ring, post, thrown), (), ())
};

COMPONENTS(Mooring);

}  // namespace
