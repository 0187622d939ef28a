#include "game/machines/teleporter_glass.h"

#include "engine/graphics/line_renderer.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/machines/teleporter.h"

COMPONENTS(TeleporterGlass);

namespace {

constexpr float kHigh = 3;        // units: what is higher is a floor above
constexpr float kFloor = 0.55f;   // units that such a floor is thick
constexpr float kSlot = 1.65f;    // units that a slot is high
constexpr float kDeepest = 3.4f;  // units that it runs below the ground
constexpr float kArch = 0.45f;    // of the way to the side, where it leads over something
constexpr int kPoints = 33;       // of each line
constexpr float kAhead = 0.01f;   // of the whole way: so it sees where it leads next

}  // namespace

void TeleporterGlass::Start() {
  Ref<Teleporter> slot = object().GetAbove<Teleporter>();
  if (!slot || !slot->teleportPosition) return SetEnabled(false);
  vec2 exit(transform().ToLocal(slot->teleportPosition->position()));
  exit.y -= Teleporter::kLetterAboveFloor;
  bool over = exit.y > kHigh && std::abs(exit.x) > exit.y;  // and down into something
  bool rises = exit.y > kHigh && !over;
  vec2 end = exit - vec2(0, rises ? kFloor : 0);
  if (!over) {
    const Ref<Object>& other = rises ? above : below;
    other->SetActive(true);
    other->transform().SetLocalPosition(end);
  }
  from_ = exit.y > kHigh ? vec2(0) : vec2(0, -kSlot);
  to_ = over ? end : end - vec2(0, kSlot);
  leaves_ = rises ? (to_.y - from_.y) / 2 : over ? std::abs(exit.x) * kArch : -kDeepest;
  arrives_ = rises ? -leaves_ : leaves_;

  // Each line keeps the distance from the middle that it has in the template.
  for (const Ref<LineRenderer>& line : object().GetAllBelow<LineRenderer>()) {
    float beside = line->transform().local_position().x;
    line->transform().SetLocalPosition(vec2(0));
    line->points.clear();
    for (int i = 0; i < kPoints; ++i) {
      float share = static_cast<float>(i) / (kPoints - 1);
      vec2 ahead = glm::normalize(On(share + kAhead) - On(share - kAhead));
      line->points.emplace_back(On(share) + beside * vec2(ahead.y, -ahead.x), 0);
    }
  }
}

// Both ends stand upright.
vec2 TeleporterGlass::On(float share) const {
  vec2 near = from_ + vec2(0, leaves_), far = to_ + vec2(0, arrives_);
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
  vec2 place = On(eased), ahead = On(eased + kAhead) - place;
  bulge->SetLocalPosition(place);
  if (ahead != vec2(0)) bulge->SetLocalAngle(glm::degrees(std::atan2(-ahead.x, ahead.y)));
  if (share_ == 1) bulge->object().SetActive(false);
}
