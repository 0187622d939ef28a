/*
 * Places the corners by the object's pose, for the bounds as for drawing, where sprite offset and
 * colour are added too.
 */
#include "engine/graphics/mesh_renderer.h"

#include "engine/object/object.h"

Bounds MeshRenderer::bounds() const {
  const Pose& pose = transform().pose();
  Bounds bounds = Bounds::Empty();
  for (const Batch::Corner& corner : corners) bounds.Include(pose.ToWorld(corner.position));
  return bounds;
}

void MeshRenderer::Draw(Batch& batch) {
  static std::vector<Batch::Corner> placed;
  // A copy, so that corners stay as seen from the object; being static, it keeps its memory
  // between calls.
  placed = corners;
  const Pose& pose = transform().pose();
  for (Batch::Corner& corner : placed) {
    corner.position = pose.ToWorld(corner.position);
    corner.uv += offset;
    corner.color = corner.color * color;
  }
  batch.Triangles(sprite.get(), placed.data(), static_cast<int>(placed.size()), triangles.data(),
                  static_cast<int>(triangles.size()));
}

COMPONENTS(MeshRenderer);
