/*
 * Makes bodies float by pushing them anew in each Step. Enter lists whatever floats when it comes
 * into the box, and it stays listed until it is destroyed or too far away. Carry adds lift and
 * drag, HoldBack keeps it between the banks and above the bed, and LayOnWaves tilts and moves it
 * if there is a Water2D. Without a BoxCollider3D nothing is carried.
 */
#include "game/environment/buoyancy.h"

#include "engine/physics/body_3d.h"
#include "engine/physics/physics.h"
#include "engine/resources/proof.h"
#include "game/environment/water.h"
#include "game/foundation/debug_lines.h"

COMPONENTS(FloatingObject, Buoyancy2D);

namespace {
constexpr float kRights = 1.2f;     // how hard the waves turn what lies on them
constexpr float kDrifts = 1.5f;     // and push it downhill
constexpr float kBank = 0.6f;       // units at each edge of a water that land covers
constexpr float kPushedOff = 14;    // how hard that land pushes back, for each unit into it
constexpr float kThrownOut = 1.5f;  // units from its water that it has left it
constexpr Color kArea{0, 0, 1, 1};  // as developers see it
}  // namespace

void FloatingObject::Check(Proof& proof) {
  proof.Expect(floatingArea.x > 0 && floatingArea.y > 0, "floatingArea", "a width and a height");
}

void Buoyancy2D::Start() {
  water_ = object().Get<Water2D>();
  myBoxCollider = object().Get<BoxCollider3D>();
  if (!myBoxCollider) return;
  myBoxCollider->entered.Add(this, &Buoyancy2D::Enter);
}

void Buoyancy2D::Enter(BoxCollider3D& who) {
  Ref<FloatingObject> floats = who.object().Get<FloatingObject>();
  Ref<Body3D> body = who.object().Get<Body3D>();
  // Listed twice, it would get every push twice.
  if (floats && body && !Carries(*body)) floating_.push_back({body, floats});
}

bool Buoyancy2D::Carries(const Body3D& body) const {
  return std::any_of(floating_.begin(), floating_.end(),
                     [&body](const Floating& one) { return one.body.get() == &body; });
}

bool Buoyancy2D::IsGone(const Floating& one) const {
  if (!one.body || !one.object) return true;
  // Measured from the nearest point of the box: a body 1 unit above it is still carried, one at 2
  // units is dropped.
  return glm::distance(one.body->transform().position(),
                       myBoxCollider->ClosestPoint(one.body->transform().position())) > kThrownOut;
}

void Buoyancy2D::Step() {
  if (!myBoxCollider) return;
  // Must go before the loop, which follows both references without asking.
  std::erase_if(floating_, [this](const Floating& one) { return IsGone(one); });
  for (const Floating& one : floating_) Carry(*one.body, *one.object);
}

void Buoyancy2D::Carry(Body3D& body, const FloatingObject& floats) const {
  vec3 area = floats.floatingArea, place = body.transform().position();
  DebugLines::ShowBox({vec2(place - area * 0.5f), vec2(place + area * 0.5f)}, kArea);
  if (area.y <= 0) return;
  float surface = water_ ? water_->SurfaceAt(place.x) : myBoxCollider->bounds().max.y;
  // The share of its height under the surface, from 0 to 1. With its middle at 0, a height of 0.3
  // and the surface at 0.05, it is 0.2 / 0.3, or two thirds.
  float sunk = Clamp01((surface - (place.y - area.y / 2)) / area.y);
  float lift = sunk * buoyancyFactor * area.x * area.y / body.mass * -Physics::kGravity;
  body.AddForce(vec3(0, lift, 0) - body.velocity * dragCoefficent * body.mass);
  // This drag grows with the square of the spin: at the usual 0.4, a spin of 1 is braked by 0.4
  // and a spin of 2 by 1.6.
  if (float spin = glm::length(body.spin); spin > 0)
    body.AddTorque(-body.spin * spin * angularDragCoefficent);

  HoldBack(body, area);
  if (water_ && sunk > 0) LayOnWaves(body, area.x);
}

// Banks and bed do, for nothing else stops what floats.
void Buoyancy2D::HoldBack(Body3D& body, const vec3& area) const {
  vec3 place = body.transform().position();
  BoxCollider3D::Box bed = myBoxCollider->bounds();
  // Below 0 only if its left end is over the bank. In a box from 0 to 20, a body 2 wide at 1 gives
  // -0.6, and is pushed right by 0.6 * 14 = 8.4 for each unit of mass.
  float left = place.x - area.x / 2 - bed.min.x - kBank;
  float right = place.x + area.x / 2 - bed.max.x + kBank;
  float below = place.y - area.y / 2 - bed.min.y;
  vec3 beyond(std::min(left, 0.0f) + std::max(right, 0.0f), std::min(below, 0.0f), 0);
  if (beyond != vec3(0)) body.AddForce(-beyond * kPushedOff * body.mass);
}

// It leans as they do, and drifts downhill.
void Buoyancy2D::LayOnWaves(Body3D& body, float width) const {
  float x = body.transform().position().x;
  float rise = water_->SurfaceAt(x + width / 2) - water_->SurfaceAt(x - width / 2);
  float slope = std::atan2(rise, width);
  // Brought to between -180 and 180 degrees, so that 350 counts as -10 and it turns back the short
  // way.
  float lean = Radians(std::remainder(body.transform().angle(), 360.0f));
  float turn = (slope - lean) * kRights - body.spin.z * angularDragCoefficent;
  body.AddTorque({0, 0, turn * body.mass});
  // A surface that rises to the right has a slope above 0, hence the minus: it drifts left.
  body.AddForce({-slope * kDrifts * body.mass, 0, 0});
}
