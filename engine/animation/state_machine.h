// One layer of a controller at work: which of its states plays, and how far it is.
#pragma once
#include <vector>

#include "engine/animation/controller.h"

class StateMachine {
 public:
  StateMachine(Controller& controller, const Controller::Layer& plan,
               const std::vector<float>& parameters);

  void Restart(const std::vector<float>& parameters);
  void Play(int state, float time) { asked_ = state, asked_time_ = time; }  // when it moves on next
  void ForgetPlay() { asked_ = -1; }
  // Goes on by so many seconds, through as many states as they take. Triggers that opened a way are
  // reset, and the events that came due are added to the list.
  void MoveOn(float seconds, std::vector<float>& parameters, std::vector<ClipEvent*>& due);
  bool Moves(int property) const {
    return weight > 0 && (playing_.Moves(property) || (before_ >= 0 && fading_.Moves(property)));
  }
  void Mix(int property, float& value) const;  // what it makes of one that it moves

  const Controller::Layer& plan() const { return *plan_; }
  const Controller::State& state() const { return plan_->states[state_]; }
  double time() const { return time_; }  // in lengths of the state
  float length() const { return playing_.length(); }

  float weight;

 private:
  // What a state plays: a clip, and perhaps a second one mixed in.
  struct Playing {
    Clip* clip = nullptr;
    Clip* other = nullptr;
    float weight = 0;  // of the other
    double time = 0;

    float length() const;
    bool Moves(int property) const {
      return clip->CurveOf(property) || (other && other->CurveOf(property));
    }
    void Mix(int property, const Property& mixer, float& value) const;
  };

  Playing Sample(int state, double time, const std::vector<float>& parameters) const;
  double Opening(const Controller::Way& way) const;
  const Controller::Way* NextWay(const std::vector<float>& parameters, double until) const;
  void CollectEvents(double until, bool leaving, std::vector<ClipEvent*>& due) const;
  void Enter(int state, double time);

  Controller* controller_;
  const Controller::Layer* plan_;
  int state_ = 0;
  double time_ = 0;
  int asked_ = -1;
  float asked_time_ = 0;
  int before_ = -1;  // the state that still fades out
  double time_before_ = 0;
  float faded_ = 0;  // seconds
  Playing playing_, fading_;
};
