#include "game/camera/first_picture.h"

#include "engine/physics/collider.h"
#include "game/play/world.h"

namespace {

constexpr float kSteps = 3;    // from where he began; then it follows him
constexpr float kKnee = 0.6f;  // above his feet, where letters are looked for
constexpr float kGap = 0.7f;   // letters that are nearer to each other are one word
constexpr float kAir = 0.3f;   // between a word and the picture's edge
constexpr float kMost = 4;     // that it moves for that

}  // namespace

float FirstPicture::Middle(float place, bool is_he, float reach) {
  if (over_ || !World::hero) return place;
  vec2 feet = World::hero->transform().position();
  if (!began_) began_ = feet;
  over_ = std::abs(feet.x - began_->x) > kSteps;
  if (over_) return place;
  float middle = is_he ? began_->x : place;
  float aside = Aside({began_->x, feet.y}, middle + reach);
  return aside == 0 ? place : middle + aside;
}

float FirstPicture::Aside(vec2 feet, float edge) {
  float from = edge, to = -INFINITY;  // of the word that begins last before the edge
  Physics::RayAll(feet + vec2(0, kKnee), {1, 0}, edge + kMost - feet.x, Layers::Only(World::letter),
                  before_him_);
  for (const RayHit& hit : before_him_) {
    Bounds letter = hit.collider->bounds();
    if (letter.min.x > to + kGap) {
      if (letter.min.x > edge) break;
      from = letter.min.x;
    }
    to = letter.max.x;
  }
  if (to <= edge) return 0;
  float shows = to + kAir - edge, hides = edge - from + kAir;
  if (std::min(shows, hides) > kMost) return 0;
  return shows < hides ? shows : -hides;
}
