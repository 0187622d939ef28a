// How a water looks: a plane of ink, a band behind and one before it, and a line along its top. All
// of them are nets whose columns are those that swing.
#include <span>

#include "engine/graphics/line_renderer.h"
#include "engine/graphics/mesh_renderer.h"
#include "engine/time/time.h"
#include "game/environment/water.h"

namespace {

constexpr int kLineOrder = 3, kBackOrder = 4, kPlaneOrder = 6, kFrontOrder = 9;
constexpr float kShallow = 1.4f;       // so far down it gets dark quickly, and from there slowly
constexpr float kDarkensThere = 0.7f;  // of all that it does
// What hangs from the surface sways below, and the far side glitters.
constexpr float kSwayTime = 0.5f, kSway = 0.08f;
constexpr float kGlitterTime = 0.25f, kGlitter = 0.03f;

struct Row {
  float depth;
  Color color;
};

void SetNet(MeshRenderer& mesh, int columns, float width, std::span<const Row> rows) {
  vec2 tile = mesh.sprite ? mesh.sprite->size() : vec2(1);
  mesh.corners.clear();
  mesh.triangles.clear();
  for (const Row& row : rows)
    for (int k = 0; k < columns; ++k) {
      float x = width * static_cast<float>(k) / static_cast<float>(columns - 1) - width / 2;
      mesh.corners.push_back({{x, -row.depth, 0}, {x / tile.x, -row.depth / tile.y}, row.color});
    }
  for (int row = 1; row < static_cast<int>(rows.size()); ++row)
    for (int k = 1; k < columns; ++k) {
      int upper = (row - 1) * columns + k, lower = row * columns + k;
      for (int corner : {lower - 1, upper - 1, lower, upper - 1, upper, lower})
        mesh.triangles.push_back(corner);
    }
}

}  // namespace

void Water2D::CreateWaterPlanes() {
  plane_ = object().Get<MeshRenderer>();
  if (plane_) {
    float shallow = std::min(kShallow, height / 2);
    const Row rows[] = {{0, surfaceColor},
                        {shallow, Lerp(surfaceColor, deepColor, kDarkensThere)},
                        {height, deepColor}};
    SetNet(*plane_, columns(), width, rows);
    plane_->sortingLayer = "Water";
    plane_->order = kPlaneOrder;
  }
  for (size_t i = 0; i < surfaceObjects.size(); ++i) {
    Ref<WaterPrecedualValues> band = surfaceObjects[i];
    Ref<MeshRenderer> mesh = band ? band->object().Get<MeshRenderer>() : nullptr;
    if (!mesh) continue;
    const Row rows[] = {{0, band->surfaceColor},
                        {band->height > 0 ? band->height : height, band->deepColor}};
    SetNet(*mesh, columns(), width, rows);
    mesh->sortingLayer = "Water";
    mesh->order = i == 0 ? kBackOrder : kFrontOrder;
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
  const int count = columns();
  const auto now = static_cast<float>(std::fmod(Time::now(), 100 * M_PI));
  auto flow = [](MeshRenderer& mesh, vec2 speed) {
    if (!mesh.sprite) return;
    auto seconds = static_cast<float>(std::fmod(Time::scene_now(), 3600));
    mesh.offset = glm::fract(speed * seconds / mesh.sprite->size());
  };

  if (plane_) {
    std::vector<Batch::Corner>& corners = plane_->corners;
    float shallow = corners[count].position.y - corners[0].position.y;
    for (int k = 0; k < count; ++k) {
      float top = SeenHeight(kFront, k);
      corners[k].position.y = top;
      corners[count + k].position.y = top + shallow;
      corners[2 * count + k].position.y = -height / 2;
    }
    flow(*plane_, uvAnimationSpeed);
  }
  for (size_t i = 0; i < surfaceObjects.size(); ++i) {
    Ref<WaterPrecedualValues> band = surfaceObjects[i];
    Ref<MeshRenderer> mesh = band ? band->object().Get<MeshRenderer>() : nullptr;
    if (!mesh) continue;
    bool back = i == 0;
    float high = band->height > 0 ? band->height : height;
    for (int k = 0; k < count; ++k) {
      float top = SeenHeight(back ? kBack : kFront, k) + band->heightCorrection;
      float place = static_cast<float>(k);
      float glitter = back ? std::sin(place + now / kGlitterTime) * kGlitter : 0;
      mesh->corners[k].position.y = top + glitter;
      mesh->corners[count + k].position.y =
          top - high + std::sin(place / 2 + now / kSwayTime) * kSway;
    }
    flow(*mesh, {band->flows, 0});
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
