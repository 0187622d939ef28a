// How a water looks: a plane of ink, a band behind and one before it, and a line along its top. All
// of them are nets whose columns are those that swing.
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/mesh_renderer.h"
#include "engine/time/time.h"
#include "game/environment/water.h"
#include "game/foundation/debug_lines.h"

namespace {

// ---- orders in "Water"; who sinks is behind all of them
constexpr int kLineOrder = 3;
constexpr int kBackOrder = 4;
constexpr int kPlaneOrder = 6;
constexpr int kFrontOrder = 9;

// ---- it gets dark quickly, and below that slowly
constexpr float kShallow = 1.6f;        // units from the surface
constexpr float kDarkensThere = 0.75f;  // of all its darkness

// ---- what hangs from the surface sways below, and the far side glitters
constexpr float kSway = 0.08f;         // units
constexpr float kSwayTime = 0.5f;      // seconds for a radian
constexpr float kGlitter = 0.03f;      // units
constexpr float kGlitterTime = 0.25f;  // seconds for a radian

constexpr Color kOutline{0, 0, 1, 1};  // for developers

constexpr int kRows = 3;  // of corners: along the surface, where it gets dark, and along the ground

void MakeNet(MeshRenderer& mesh, int columns, float width, float height, const Color& surface,
             const Color& deep, int order) {
  const float depths[kRows] = {0, std::min(kShallow, height / 2), height};
  const Color colors[kRows] = {surface, Lerp(surface, deep, kDarkensThere), deep};
  vec2 tile = mesh.sprite ? mesh.sprite->size() : vec2(1);
  mesh.corners.clear();
  mesh.triangles.clear();
  for (int row = 0; row < kRows; ++row)
    for (int k = 0; k < columns; ++k) {
      float x = width * (static_cast<float>(k) / static_cast<float>(columns - 1) - 0.5f);
      mesh.corners.push_back(
          {{x, -depths[row], 0}, {x / tile.x, -depths[row] / tile.y}, colors[row]});
      if (row == 0 || k == 0) continue;
      int lower = row * columns + k, upper = lower - columns;
      for (int corner : {lower - 1, upper - 1, lower, upper - 1, upper, lower})
        mesh.triangles.push_back(corner);
    }
  mesh.sortingLayer = "Water";
  mesh.order = order;
}

void Flow(MeshRenderer& mesh, vec2 speed) {
  if (!mesh.sprite) return;
  vec2 tiles = speed * static_cast<float>(std::fmod(Time::scene_now(), 3600)) / mesh.sprite->size();
  mesh.offset = glm::fract(tiles);
}

}  // namespace

void Water2D::CreateWaterPlanes() {
  plane_ = object().Get<MeshRenderer>();
  if (plane_) MakeNet(*plane_, columns(), width, height, surfaceColor, deepColor, kPlaneOrder);
  for (size_t i = 0; i < surfaceObjects.size() && i < bands_.size(); ++i) {
    Ref<WaterPrecedualValues> band = surfaceObjects[i];
    bands_[i] = band ? band->object().Get<MeshRenderer>() : nullptr;
    if (bands_[i])
      MakeNet(*bands_[i], columns(), width, band->height > 0 ? band->height : height,
              band->surfaceColor, band->deepColor, i == 0 ? kBackOrder : kFrontOrder);
  }
  line_ = surfaceLineWidth > 0 ? object().Get<LineRenderer>() : nullptr;
  if (line_) {
    line_->inWorld = false;
    line_->points.assign(columns(), vec3(0));
    line_->startWidth = line_->endWidth = surfaceLineWidth;
    line_->startColor = line_->endColor = surfaceLineColor;
    line_->sortingLayer = "Water";
    line_->order = kLineOrder;
  }
  ShapePlanes();
  UpdateSurfaceLinePosition();
}

// Between two swings it is on its way.
float Water2D::SeenHeight(Layer layer, int column) const {
  return layers_[layer].seen(column, Clamp01(late_));
}

void Water2D::ShapePlanes() {
  if (plane_) {
    Hang(*plane_, kFront, 0, 0);
    Flow(*plane_, uvAnimationSpeed);
  }
  for (size_t i = 0; i < bands_.size(); ++i) {
    if (!bands_[i] || !surfaceObjects[i]) continue;
    const WaterPrecedualValues& band = *surfaceObjects[i];
    Hang(*bands_[i], i == 0 ? kBack : kFront, band.heightCorrection, band.height);
    Flow(*bands_[i], {band.flows, 0});
  }
}

// From the surface, so far down; 0: to the water's ground.
void Water2D::Hang(MeshRenderer& mesh, Layer layer, float raised, float down) const {
  const int count = columns();
  const auto now = static_cast<float>(std::fmod(Time::now(), 100 * M_PI));
  Batch::Corner* upper = mesh.corners.data();
  Batch::Corner *middle = upper + count, *lower = middle + count;
  const float shallow = std::min(kShallow, (down > 0 ? down : height) / 2);
  for (int k = 0; k < count; ++k) {
    float top = SeenHeight(layer, k) + raised, place = static_cast<float>(k);
    if (layer == kBack) top += std::sin(place + now / kGlitterTime) * kGlitter;
    float sway = std::sin(place / 2 + now / kSwayTime) * kSway;
    upper[k].position.y = top;
    middle[k].position.y = top - shallow + sway;
    lower[k].position.y = down > 0 ? top - down + sway : -height / 2;
  }
}

void Water2D::UpdateSurfaceLinePosition() {
  if (!line_) return;
  for (int k = 0; k < columns(); ++k) {
    float x = width * static_cast<float>(k) / static_cast<float>(columns() - 1) - width / 2;
    line_->points[k] = {
        x, SeenHeight(kFront, k) + surfaceLineWidth / 2 + linePositionCorrectionIndex, 0};
  }
}

vec3 Water2D::TopOf(int column) const {
  float x = width * static_cast<float>(column) / static_cast<float>(columns() - 1) - width / 2;
  return transform().ToWorld({x, SeenHeight(kFront, column), 0});
}

void Water2D::DrawDebugInfo() const {
  vec2 middle(transform().position()), half = vec2(width, height) / 2.0f;
  DebugLines::ShowBox({middle - half, middle + half}, kOutline);
  for (int k = 0; k < columns(); ++k) {
    vec2 top(TopOf(k)), edge(surfaceLineWidth / 2);
    DebugLines::ShowBox({top - edge, top + edge}, kOutline);
  }
}
