#include "engine/physics/physics.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/physics/numbers.h"
#include "engine/physics/simulation.h"
#include "engine/resources/project.h"

namespace {
// Keeps a walk going among colliders that hold the ray's start: a share of 0 would end it.
constexpr float kNextToNothing = 1e-6f;
constexpr float kFarthest = 1e6f;   // what a ray without an end reaches
constexpr float kShortest = 1e-6f;  // a shorter one is a point
}  // namespace

// A ray on its way through all colliders, solid ones and triggers.
struct RayWalk {
  vec2 from, way{0};
  float length = 0;
  Layers layers;
  const Object* except = nullptr;

  RayWalk(vec2 from, vec2 direction, float length, Layers layers) : from(from), layers(layers) {
    float size = glm::length(direction);
    if (!(size > 0) || !(length > kShortest)) return;
    this->length = std::min(length, kFarthest);
    way = direction * (this->length / size);
  }

  struct Hit {
    Collider* collider = nullptr;
    float share = 1;
    vec2 normal{0};
    bool operator<(const Hit& o) const {
      return share != o.share ? share < o.share : collider->number_ < o.collider->number_;
    }
  };
  RayHit Report(const Hit& hit) const {
    if (!hit.collider) return {};
    return {hit.collider, from + hit.share * way, hit.normal, hit.share * length};
  }

  // Whether the ray meets the collider on its way up to the hit's share.
  bool Meets(Collider& collider, Hit& hit) const {
    if (!layers.Has(collider.layer_) || !collider.active() || &collider.object() == except)
      return false;
    hit.collider = &collider;
    Shape shape = collider.standing_shape();
    if (length > 0) return shape.Cut(from, way, hit.share, hit.normal);
    hit.share = 0;
    return shape.Contains(from);
  }

  // Calls `visit(collider)` for all that may be met; it returns the share up to which to go on.
  template <class Visit>
  void Through(Visit visit) const {
    Simulation& simulation = Simulation::Get();
    simulation.Settle();
    Walk(simulation.solids(), visit,
         [&](int proxy) -> Collider& { return simulation.solid(proxy); });
    const Overlaps& overlaps = simulation.overlaps();
    if (!(layers.bits & overlaps.layers().bits)) return;
    Walk(overlaps.tree(), visit, [&](int proxy) -> Collider& { return overlaps.trigger(proxy); });
  }

 private:
  template <class Visit, class At>
  struct Callback {
    Visit& visit;
    At at;
    float RayCastCallback(const b2RayCastInput&, int proxy) { return visit(at(proxy)); }
    bool QueryCallback(int proxy) {
      visit(at(proxy));
      return true;
    }
  };
  template <class Tree, class Visit, class At>
  void Walk(const Tree& tree, Visit& visit, At at) const {
    Callback<Visit, At> callback{visit, at};
    b2Vec2 start = To(from), end = To(from + way);
    // Most rays go straight down or sideways. Their own box is all that there is to test, which
    // saves a quarter of a step with 400 letters.
    if (start.x == end.x || start.y == end.y)
      tree.Query(&callback, {b2Min(start, end), b2Max(start, end)});
    else tree.RayCast(&callback, {start, end, 1});
  }
};

static bool IsRay(vec2 from, vec2 direction, float length) {
  if (length == INFINITY) length = kFarthest;
  return AreNumbers("a ray", {from.x, from.y, direction.x, direction.y, length});
}

RayHit Physics::Ray(vec2 from, vec2 direction, float length, Layers layers, const Object* except) {
  if (!IsRay(from, direction, length)) return {};
  RayWalk walk(from, direction, length, layers);
  walk.except = except;
  RayWalk::Hit nearest;
  walk.Through([&](Collider& collider) {
    RayWalk::Hit hit{nullptr, nearest.share, {}};
    if (walk.Meets(collider, hit) && (!nearest.collider || hit < nearest)) nearest = hit;
    return std::max(nearest.share, kNextToNothing);
  });
  return walk.Report(nearest);
}

std::vector<RayHit> Physics::RayAll(vec2 from, vec2 direction, float length, Layers layers) {
  std::vector<RayHit> all;
  RayAll(from, direction, length, layers, all);
  return all;
}

void Physics::RayAll(vec2 from, vec2 direction, float length, Layers layers,
                     std::vector<RayHit>& all) {
  all.clear();
  if (!IsRay(from, direction, length)) return;
  RayWalk walk(from, direction, length, layers);
  static std::vector<RayWalk::Hit> hits;
  hits.clear();
  walk.Through([&](Collider& collider) {
    RayWalk::Hit hit;
    if (walk.Meets(collider, hit)) hits.push_back(hit);
    return 1.0f;
  });
  std::sort(hits.begin(), hits.end());
  for (const RayWalk::Hit& hit : hits) all.push_back(walk.Report(hit));
}

std::vector<Ref<Collider>> Physics::AllAt(vec2 point, Layers layers) {
  std::vector<Ref<Collider>> all;
  for (const RayHit& hit : RayAll(point, vec2(0), 0, layers)) all.push_back(hit.collider);
  return all;
}

// ---- layers --------------------------------------------------------------------------------

void Physics::Open() {
  Simulation::Get().BeginAnew();
  Simulation::Get().SetMeeting(Project::Get().collides);
}
bool Physics::LayersMeet(int a, int b) {
  return Layers::Exists(a) && Layers::Exists(b) && Simulation::Get().meeting(a, b);
}
void Physics::SetLayersMeet(int a, int b, bool meet) {
  if (Layers::Exists(a) && Layers::Exists(b)) Simulation::Get().SetMeeting(a, b, meet);
}

// ---- the frame -----------------------------------------------------------------------------

void Physics::Step() { Simulation::Get().Step(); }
void Physics::ShowBetweenSteps(float share) { Simulation::Get().ShowBetweenSteps(share); }
void Physics::ShowTruth() { Simulation::Get().ShowTruth(); }
