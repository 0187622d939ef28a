#include "game/machines/teleporter_glass.h"

#include "engine/graphics/line_renderer.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/machines/teleporter.h"

COMPONENTS(TeleporterGlass);

namespace {

constexpr float kLetterAboveFloor = 0.85f;
constexpr float kHigh = 3;        // a floor above begins there
constexpr float kFloor = 0.55f;   // is so thick
constexpr float kSlot = 1.65f;    // and a slot so high
constexpr float kDeepest = 3.4f;  // it runs below the ground
constexpr int kPoints = 25;

}  // namespace

void TeleporterGlass::Start() {
  Ref<Teleporter> slot = object().GetAbove<Teleporter>();
  if (!slot || !slot->teleportPosition) return SetEnabled(false);
  vec2 exit(transform().ToLocal(slot->teleportPosition->position()));
  exit.y -= kLetterAboveFloor;
  bool rises = exit.y > kHigh;
  vec2 end = exit - vec2(0, rises ? kFloor : 0);
  (rises ? above : below)->SetActive(true);
  (rises ? above : below)->transform().SetLocalPosition(end);
  from_ = rises ? vec2(0) : vec2(0, -kSlot);
  to_ = end - vec2(0, kSlot);
  bend_ = rises ? (to_.y - from_.y) / 2 : -kDeepest;

  std::vector<vec3> points;
  for (int i = 0; i < kPoints; ++i)
    points.emplace_back(On(static_cast<float>(i) / (kPoints - 1)), 0);
  for (const Ref<LineRenderer>& line : object().GetAllBelow<LineRenderer>()) line->points = points;
}

// Both ends stand upright.
vec2 TeleporterGlass::On(float share) const {
  vec2 near = from_ + vec2(0, bend_), far = to_ + vec2(0, bend_ > 0 ? -bend_ : bend_);
  float rest = 1 - share;
  return rest * rest * rest * from_ + 3 * rest * rest * share * near +
         3 * rest * share * share * far + share * share * share * to_;
}

void TeleporterGlass::Carry(const std::string& character, float seconds) {
  letter->sprite = Load<Sprite>("letters/" + character);
  bulge->object().SetActive(true);
  share_ = 0;
  seconds_ = seconds;
}

void TeleporterGlass::Frame() {
  if (share_ == 1) return;
  share_ = Clamp01(share_ + Time::delta() / seconds_);
  float eased = share_ * share_ * (3 - 2 * share_);
  vec2 place = On(eased), ahead = On(std::min(eased + 0.02f, 1.0f)) - place;
  bulge->SetLocalPosition(place);
  if (ahead != vec2(0)) bulge->SetLocalAngle(glm::degrees(std::atan2(-ahead.x, ahead.y)));
  if (share_ == 1) bulge->object().SetActive(false);
}
