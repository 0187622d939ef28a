// Plays the states of a controller on its object and on what hangs below it.
//
//   animator->SetBool("lit", true);
//   animator->SetTrigger("smash");
//
// Each frame the animators move on after the frame steps and before the late ones: first their
// transitions, then all that their clips move, then the events of their clips. A property that
// clips move is theirs for as long as they move it; then it returns to the value that it had
// before.
//
// Disabled, an animator stands still and keeps all that it was told. Activating its object again
// starts it anew from the pose in which the object stands: parameters keep their values, triggers
// are gone.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/component.h"
#include "engine/resources/resources.h"

class Controller;
class StateMachine;
struct Property;

class Animator : public Component {
 public:
  Loaded<Controller> controller;
  float speed = 1;        // at 0 it holds its pose, but goes from state to state
  bool realTime = false;  // goes on while game time stands still

  Animator();
  ~Animator() override;

  // ---- parameters: one that the controller lacks is ignored, and reads as 0
  void SetBool(std::string_view parameter, bool value) { Set(parameter, value); }
  void SetInt(std::string_view parameter, int value) { Set(parameter, static_cast<float>(value)); }
  void SetFloat(std::string_view parameter, float value) { Set(parameter, value); }
  void SetTrigger(std::string_view parameter);  // until a transition uses it
  void ResetTrigger(std::string_view parameter) { Set(parameter, 0); }
  bool GetBool(std::string_view parameter) const { return Get(parameter) != 0; }
  int GetInt(std::string_view parameter) const { return static_cast<int>(Get(parameter)); }
  float GetFloat(std::string_view parameter) const { return Get(parameter); }

  // ---- states, as they are since the last time it moved on
  // Goes to a state when it moves on next; `time` is counted in lengths of that state.
  void Play(std::string_view state, float time = 0, int layer = 0);
  const std::string& state(int layer = 0) const;
  bool CanBeIn(std::string_view state) const;
  float time(int layer = 0) const;    // in lengths of the state: 1 is its end, and it runs on
  float length(int layer = 0) const;  // in seconds at speed 1
  float weight(int layer) const;
  void SetWeight(int layer, float weight);

  // Moves it on by hand, events included, also while time stands still.
  void Advance(float seconds);

  void Start() override;
  void Enabled() override;
  void Disabled() override;

 private:
  friend class Animators;
  // A property on this very tree.
  struct Track {
    Ref<Component> owner;
    bool moving = false;
    float before = 0;  // what it was when clips began to move it
    // For what is no number: the thing that is shown, and the one that was there before.
    float shown = 0;
    std::shared_ptr<void> thing_before;
  };

  void Set(std::string_view parameter, float value);
  float Get(std::string_view parameter) const;
  const StateMachine* Layer(int layer) const;

  void Prepare();
  void Begin();
  void MoveOn(float seconds);  // all but the events, which are put on the animators' list
  void TakePose();
  static void Remember(const Property& property, Track& track, float value);
  static bool Write(const Property& property, Track& track, float value);

  Loaded<Controller> prepared_;
  std::vector<float> parameters_;
  std::vector<StateMachine> layers_;
  std::vector<Track> tracks_;  // by the controller's properties
  bool begun_ = false;
  bool anew_ = true;  // it begins with its first state
  size_t place_ = 0;  // among the animators

  BOOST_DESCRIBE_CLASS(Animator, (Component), (controller, speed, realTime), (), ())
};
