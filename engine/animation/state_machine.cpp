/*
 * Each MoveOn carries the playing state forward by some seconds, takes the ways that open within
 * them, and gathers the events passed. Sample turns a state and the parameters into a Playing: one
 * clip, or two mixed. Enter switches states and keeps the left one fading out beside the new one.
 * Mix then blends a property from playing_ and fading_, so it shows the moment the last MoveOn or
 * Restart reached. Times count in lengths of the state, not seconds: 1.5 is halfway through the
 * second round.
 */
#include "engine/animation/state_machine.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kMostRounds = 100;      // of a loop whose events are sent in one go
constexpr int kMostWays = 8;          // in one go, should states lead round in a circle
constexpr double kSameMoment = 1e-5;  // in lengths: an event this close to the end is still sent

bool Holds(const Controller::Condition& condition, float value) {
  using Test = Controller::Condition::Test;
  switch (condition.test) {
    case Test::Set: return value != 0;
    case Test::Unset: return value == 0;
    case Test::Less: return value < condition.value;
    case Test::More: return value > condition.value;
    case Test::AtMost: return value <= condition.value;
    case Test::AtLeast: return value >= condition.value;
    case Test::Equal: return value == condition.value;
    case Test::Unequal: return value != condition.value;
  }
  return false;
}

}  // namespace

// Keeps pointers to the controller and the plan, so both must outlive it. Restart samples at once,
// because length() and Moves() need a clip before the first MoveOn.
StateMachine::StateMachine(Controller& controller, const Controller::Layer& plan,
                           const std::vector<float>& parameters)
    : weight(plan.weight), controller_(&controller), plan_(&plan) {
  Restart(parameters);
}

// A state asked for by Play stays asked for; only ForgetPlay or the next MoveOn clears it.
void StateMachine::Restart(const std::vector<float>& parameters) {
  state_ = 0;
  time_ = 0;
  before_ = -1;
  playing_ = Sample(0, 0, parameters);
}

void StateMachine::MoveOn(float seconds, std::vector<float>& parameters,
                          std::vector<ClipEvent*>& due) {
  if (asked_ >= 0) Enter(asked_, asked_time_);
  asked_ = -1;
  for (int ways = 0;; ++ways) {
    playing_ = Sample(state_, time_, parameters);
    // With a length of 2 s and speed 1 the pace is 0.5. From time 0.75, one second leads to 1.25.
    // A way that opens at 1 uses up 0.5 s, and the next state gets the other 0.5 s.
    double pace = state().speed / playing_.length(), until = time_ + seconds * pace;
    const Controller::Way* way = ways < kMostWays ? NextWay(parameters, until) : nullptr;
    if (!way) {
      // Reads time_ as the start of the stretch, so time_ may only change afterwards.
      CollectEvents(until, false, due);
      playing_.time = time_ = until;
      break;
    }
    double when = std::max(time_, Opening(*way));
    CollectEvents(when, true, due);
    // A state at speed 0 can still be left at its present moment, but then no time has passed and
    // the division would be 0 by 0.
    if (pace > 0) seconds -= static_cast<float>((when - time_) / pace);
    time_ = when;
    // A spent trigger must be gone before the next turn, or it could open a second way.
    for (const Controller::Condition& condition : way->conditions)
      if (controller_->parameters[condition.parameter].trigger) parameters[condition.parameter] = 0;
    Enter(way->state, 0);
  }
  // What is left of the seconds belongs to the time since the last change, and the old state moves
  // on by just that, at its own speed.
  if (before_ < 0) return;
  fading_ = Sample(before_, time_before_, parameters);
  time_before_ += seconds * plan_->states[before_].speed / fading_.length();
  fading_.time = time_before_;
  faded_ += seconds;
  if (faded_ >= state().fade) before_ = -1;
}

void StateMachine::Enter(int state, double time) {
  // Only one state fades at a time: a change during a fade drops the older one. A fade of 0 leaves
  // none, so Mix never divides by it.
  before_ = plan_->states[state].fade > 0 ? state_ : -1;
  time_before_ = time_;
  faded_ = 0;
  state_ = state;
  time_ = time;
}

// When a way opens next, be its conditions as they may.
double StateMachine::Opening(const Controller::Way& way) const {
  // A negative moment means at once. In a loop, a moment already past comes again next round: at
  // 0.25 with time 2.5 gives 0.25 + 3 = 3.25. Without a loop it counts as open from then on.
  if (way.at < 0 || way.at >= time_) return std::max<double>(way.at, time_);
  return playing_.clip->loop ? way.at + std::ceil(time_ - way.at) : time_;
}

const Controller::Way* StateMachine::NextWay(const std::vector<float>& parameters,
                                             double until) const {
  const Controller::Way* next = nullptr;
  double when = until;
  auto open = [&](const Controller::Way& way) {
    return std::all_of(way.conditions.begin(), way.conditions.end(), [&](const auto& condition) {
      return Holds(condition, parameters[condition.parameter]);
    });
  };
  auto look = [&](const Controller::Way& way) {
    double opening = Opening(way);
    // The earliest opening wins. On a tie the first one looked at stays, so ways from any state go
    // before the state's own.
    if ((next ? opening < when : opening <= until) && open(way)) next = &way, when = opening;
  };
  // Only a trigger leads from a state back to itself: a condition that lasts would hold it there.
  for (const Controller::Way& way : plan_->any)
    if (way.state != state_ || way.by_trigger) look(way);
  for (const Controller::Way& way : state().ways) look(way);
  return next;
}

// Events from now until then: those of that very moment too when the state is left.
void StateMachine::CollectEvents(double until, bool leaving, std::vector<ClipEvent*>& due) const {
  Clip* clip = playing_.weight < 0.5f ? playing_.clip : playing_.other;
  if (clip->events.empty()) return;
  double last = clip->loop ? std::floor(until) : 0;
  // Starts a round early, since an event at time 1 of one round falls on the start of the next.
  double first = clip->loop ? std::max({std::floor(time_) - 1, last - kMostRounds, 0.0}) : 0;
  for (int i = 0, rounds = static_cast<int>(last - first); i <= rounds; ++i)
    for (ClipEvent& event : clip->events) {
      double round = first + i, at = round + event.time;
      bool begins_again = event.time == 0 && round > 0;
      // An event exactly at the end waits for the next call, which starts there, so it isn't sent
      // twice. On leaving there is no such call, so it goes out now, unless it belongs to a new
      // round's start.
      if (at >= time_ && (at < until || (leaving && !begins_again && at <= until + kSameMoment)))
        due.push_back(&event);
    }
}

// ---- what plays ----------------------------------------------------------------------------

StateMachine::Playing StateMachine::Sample(int number, double time,
                                           const std::vector<float>& parameters) const {
  const Controller::State& state = plan_->states[number];
  Playing playing;
  playing.time = time;
  float value = state.parameter < 0 ? 0 : parameters[state.parameter];
  size_t i = 0;
  while (i + 1 < state.clips.size() && state.clips[i + 1].value <= value) ++i;
  playing.clip = &controller_->clips[state.clips[i].clip];
  if (value <= state.clips[i].value || i + 1 == state.clips.size()) return playing;
  playing.other = &controller_->clips[state.clips[i + 1].clip];
  // With clips at 0, 2 and 6, a value of 3 mixes the second and third by (3 - 2) / (6 - 2) = 0.25.
  // Below the first, above the last or right on one, a single clip plays.
  playing.weight =
      (value - state.clips[i].value) / (state.clips[i + 1].value - state.clips[i].value);
  return playing;
}

float StateMachine::Playing::length() const {
  return other ? Lerp(clip->length, other->length, weight) : clip->length;
}

void StateMachine::Playing::Mix(int property, const Property& mixer, float& value) const {
  auto sample = [&](const Clip* clip, float value) {
    const Curve* curve = clip->CurveOf(property);
    return curve ? curve->At((clip->loop ? time - std::floor(time) : time) * clip->length) : value;
  };
  // A clip without a curve for the property contributes the value that came in.
  float first = sample(clip, value);
  value = other ? mixer.Mix(first, sample(other, value), weight) : first;
}

void StateMachine::Mix(int property, float& value) const {
  const Property& mixer = controller_->properties[property];
  float now = value, before = value;
  playing_.Mix(property, mixer, now);
  if (before_ >= 0) {
    fading_.Mix(property, mixer, before);
    now = mixer.Mix(before, now, faded_ / state().fade);
  }
  value = mixer.Mix(value, now, weight);
}
