/*
 * Draws each bend of a rope as a quadratic Bézier curve: the joint is its control point, and
 * neighbouring pieces share the point halfway between two joints, so they meet without a kink.
 */
#include "game/environment/curves.h"

#include "engine/physics/drawn_place.h"

void Curves::DrawCurve(LineRenderer& lineRenderer, const std::vector<Ref<Transform>>& ropeJoints,
                       int curveSamplePoints, float depth) {
  int last = static_cast<int>(ropeJoints.size()) - 3, samples = curveSamplePoints;
  for (int segment = 0; segment <= last; ++segment) {
    const Ref<Transform>* joints = &ropeJoints[segment];
    if (!joints[0] || !joints[1] || !joints[2]) return;
    vec2 bend = DrawnPosition(*joints[1]), next = DrawnPosition(*joints[2]);
    vec2 from = (DrawnPosition(*joints[0]) + bend) * 0.5f;
    vec2 to = segment == last ? next : (bend + next) * 0.5f;
    // With 4 samples the last piece steps by 1/3, so t runs from 0 to 1; the others step by 1/5
    // and stop at 0.6, since 1 is where the next piece begins.
    float step = 1 / static_cast<float>(segment == last ? samples - 1 : samples + 1);
    for (int i = 0; i < samples; ++i) {
      float t = static_cast<float>(i) * step, u = 1 - t;
      vec2 point = from * (u * u) + bend * (2 * t * u) + to * (t * t);
      lineRenderer.points[segment * samples + i] = vec3(point, depth);
    }
  }
}
