#include "game/words/sonar.h"

#include "engine/time/time.h"
#include "game/words/word_craft.h"

COMPONENTS(Sonar);

namespace {
constexpr float kFar = 10;      // units: it jumps a long way,
constexpr float kThere = 0.2f;  // and the last bit
constexpr float kGlide = 10;    // share of the way, a second
}  // namespace

void Sonar::Create() { animator = object().Get<Animator>(); }

void Sonar::ShowReach(bool near) {
  if (animator) animator->SetBool("to_far", !near);
}

void Sonar::Frame() {
  bool outshone = thisisWcSonar && (hWcI == -1 || WordCraft::IsGoldenSonarAssigned(hWcI));
  if (outshone || !WordCraft::DoesIndexStillExist(hWcI)) {
    ResetHWcI();
    if (animator) animator->SetBool("no_wc", true);
  }
  if (hWcI == -1) return;
  vec3 center = WordCraft::WordCenter(hWcI), own = transform().position();
  if (center == vec3(0)) return;  // its letters are gone, as the next check will find out
  float away = std::abs(center.x - own.x);
  bool jumps = away >= kFar || away <= kThere;
  transform().SetPosition(jumps ? center : Lerp(own, center, kGlide * Time::delta()));
}

void Sonar::DestroySonar() { Destroy(&object()); }
