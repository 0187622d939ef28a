/*
 * Shows the seconds left as a row of stops that go out from the left. Fill comes first: it makes
 * the stops it still lacks, lights the whole row and sets left_, the count of stops still lit.
 * Show then only lowers left_, so calling it each frame costs little.
 */
#include "game/minigames/stops_clock.h"

#include <cmath>

#include "engine/resources/proof.h"
#include "game/sound/audio.h"

COMPONENTS(StopsClock);

namespace {
constexpr int kLast = 10;  // seconds: they are red, and tick
}

void StopsClock::Fill(int seconds) {
  while (std::ssize(stops_) < seconds) {
    Ref<Object> made = Instantiate(stop);
    made->SetParent(object(), Keep::LocalPose);
    float share = (static_cast<float>(stops_.size()) + 0.5f) / static_cast<float>(seconds);
    // Each stop sits in the middle of its share: 4 seconds on a width of 28 give -10.5, -3.5, 3.5
    // and 10.5.
    made->transform().SetLocalPosition(vec2((share - 0.5f) * width, 0));
    stops_.push_back(made->Get<SpriteRenderer>());
  }
  left_ = seconds;
  for (size_t i = 0; i < stops_.size(); ++i)
    stops_[i]->materialColor = std::ssize(stops_) - static_cast<int>(i) <= kLast ? last : awake;
}

void StopsClock::Show(float left) {
  // Rounded up, a stop burns until its second is over: of 30, 28.5 leaves 29. Below zero the loop
  // would run past the last stop.
  int seconds = std::max(static_cast<int>(std::ceil(left)), 0);
  if (seconds >= left_) return;
  if (Ref<Audio> voice = object().Get<Audio>(); voice && seconds < kLast) voice->Sound("tick");
  while (left_ > seconds) stops_[stops_.size() - static_cast<size_t>(left_--)]->materialColor = out;
}

void StopsClock::Check(Proof& proof) {
  proof.Expect(bool(stop), "stop", "the template of a full stop, with a SpriteRenderer");
}
