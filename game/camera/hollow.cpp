// What is carved is hollow, and shows the paper that it was cut into: at night a little brighter
// than that is, so that it can still be read. What bars the way is cut into a block of type; what
// he walks through is only written there, and steps back from a letter that passes before it.
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/camera/moods.h"
#include "game/play/world.h"

namespace {

constexpr Color kByDay{0.85f, 0.76f, 0.58f, 1};
constexpr float kLeast = 0.5f;       // how bright it is on black paper
constexpr float kOfPaper = 0.36f;    // and how much of the paper's own brightness comes to that
constexpr float kStrongest = 0.9f;   // of its red, green and blue
constexpr float kBehind = 0.3f;      // of it is to be seen behind a letter,
constexpr float kStepsBack = 5;      // and so fast it gives way, a second
constexpr vec2 kEdge{0.18f, 0.14f};  // that a block has around its letter, though not below it

class Hollow : public Component {
 public:
  Ref<Transform> block;

  void Start() override {
    picture_ = object().Get<SpriteRenderer>();
    moods_ = Find<Moods>();
    if (picture_) picture_->materialColor = kByDay;
    Ref<BoxCollider> wall = object().parent()->Get<BoxCollider>();
    if (!block || !wall || wall->object().layer() == World::ignoreCollisions) return;
    block->SetPosition(vec2(wall->transform().position()) + wall->offset + vec2(0, kEdge.y / 2));
    block->SetLocalScale(wall->size + kEdge);
    block->object().SetActive(true);
  }

  void Frame() override {
    if (!picture_) return;
    if (moods_) TakePaper();
    there_ = MoveTowards(there_, IsCovered() ? kBehind : 1, kStepsBack * Time::delta());
    picture_->materialColor.a = there_;
  }

 private:
  void TakePaper() {
    const Color& paper = moods_->light().paper;
    float bright = moods_->PaperBrightness();
    if (bright <= 0) return;
    float read = kLeast + kOfPaper * bright, more = read / bright;
    float strongest = more * std::max({paper.r, paper.g, paper.b});
    // Red paper would make it glow like something that hurts.
    float pale = strongest > kStrongest ? (strongest - kStrongest) / (strongest - read) : 0;
    auto mix = [&](float part) { return Lerp(more * part, read, pale); };
    picture_->materialColor = {mix(paper.r), mix(paper.g), mix(paper.b), 1};
  }

  // By a loose letter whose middle is before it: one beside it belongs to its word.
  bool IsCovered() {
    Bounds own = picture_->bounds();
    vec2 left(own.min.x, own.center().y);
    Physics::RayAll(left, {1, 0}, own.size().x, Layers::Only(World::letter), before_);
    return std::ranges::any_of(before_, [&](const RayHit& hit) {
      Ref<Body> body = hit.collider->object().Get<Body>();
      float middle = hit.collider->bounds().center().x;
      return body && !body->kinematic && middle > own.min.x && middle < own.max.x;
    });
  }

  std::vector<RayHit> before_;
  float there_ = 1;
  Ref<SpriteRenderer> picture_;
  Ref<Moods> moods_;

  BOOST_DESCRIBE_CLASS(Hollow, (Component), (block), (), ())
};

COMPONENTS(Hollow);

}  // namespace
