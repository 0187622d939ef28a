/*
 * Moves the properties of an object's tree as the state machines of its controller say, one
 * machine for each layer. Prepare builds parameters, layers and tracks for the present controller,
 * and Begin finds the owners of the properties and starts the layers. After that each MoveOn
 * advances the layers, puts their events on the animators' list and has TakePose mix the layers'
 * values and write them. Parameters and tracks go by the controller's own numbering, so Prepare
 * has to come before they are changed.
 */
#include "engine/animation/animator.h"

#include <algorithm>

#include "engine/animation/animators.h"
#include "engine/animation/state_machine.h"
#include "engine/log.h"
#include "engine/object/object.h"

// ---- parameters ----------------------------------------------------------------------------

void Animator::Set(std::string_view parameter, float value) {
  if (!AreNumbers("an animator's parameter", {value})) return;
  Prepare();
  int found = controller ? controller->ParameterNamed(parameter) : -1;
  if (found >= 0) parameters_[found] = value;
}

float Animator::Get(std::string_view parameter) const {
  int found = controller ? controller->ParameterNamed(parameter) : -1;
  if (found < 0) return 0;
  // Being const, this can't prepare. After a change of controller parameters_ still follows the
  // old numbering, so the new controller's starting value is read instead.
  return prepared_ == controller ? parameters_[found] : controller->parameters[found].value;
}

void Animator::SetTrigger(std::string_view parameter) {
  // Disabled clears the triggers, and one set on an inactive object would outlast that and fire at
  // the next activation. Other parameters may be set at any time.
  if (object().active()) Set(parameter, 1);
}

// ---- states --------------------------------------------------------------------------------

const StateMachine* Animator::Layer(int layer) const {
  return layer >= 0 && layer < static_cast<int>(layers_.size()) ? &layers_[layer] : nullptr;
}

void Animator::Play(std::string_view state, float time, int layer) {
  Prepare();
  if (!Layer(layer) || !AreNumbers("an animator's time", {time})) return;
  const auto& states = layers_[layer].plan().states;
  for (size_t i = 0; i < states.size(); ++i)
    if (states[i].name == state) return layers_[layer].Play(static_cast<int>(i), time);
  Log::Note(object().path(), ": its animator has no state ", state);
}

const std::string& Animator::state(int layer) const {
  // The function returns a reference, so the empty name has to outlive the call.
  static const std::string none;
  return Layer(layer) ? Layer(layer)->state().name : none;
}
bool Animator::CanBeIn(std::string_view state) const {
  // Asks the controller and not layers_, so the answer is right even before the first Prepare.
  auto knows = [state](const Controller::Layer& layer) {
    return std::ranges::find(layer.states, state, &Controller::State::name) != layer.states.end();
  };
  return controller && std::ranges::any_of(controller->layers, knows);
}
float Animator::time(int layer) const {
  return Layer(layer) ? static_cast<float>(Layer(layer)->time()) : 0;
}
float Animator::length(int layer) const { return Layer(layer) ? Layer(layer)->length() : 0; }
float Animator::weight(int layer) const { return Layer(layer) ? Layer(layer)->weight : 0; }
void Animator::SetWeight(int layer, float weight) {
  Prepare();
  if (Layer(layer)) layers_[layer].weight = weight;
}

// ---- life ----------------------------------------------------------------------------------

Animator::Animator() = default;
// Defined here because the header only declares StateMachine, and a vector of them can't be
// destroyed without its definition.
Animator::~Animator() = default;

// Others may speak to it before its own creation.
void Animator::Prepare() {
  // Costs one comparison while the controller stays the same. After a change everything built for
  // the old one goes, and anew_ makes the next Start or MoveOn begin again.
  if (prepared_ == controller) return;
  prepared_ = controller;
  parameters_.clear();
  layers_.clear();
  tracks_.clear();
  anew_ = true;
  if (!controller) return;
  for (const Controller::Parameter& parameter : controller->parameters)
    parameters_.push_back(parameter.value);
  for (const Controller::Layer& plan : controller->layers)
    layers_.emplace_back(*controller, plan, parameters_);
  tracks_.resize(controller->properties.size());
}

// Takes the first states' pose at once, so that nobody sees the object without it.
void Animator::Begin() {
  Prepare();
  begun_ = true;
  anew_ = false;
  for (StateMachine& layer : layers_) layer.Restart(parameters_);
  for (size_t i = 0; i < tracks_.size(); ++i) {
    tracks_[i].owner = controller->properties[i].Owner(object());
    // Makes TakePose read the property afresh, so the value to return to is the one the object has
    // now.
    tracks_[i].moving = false;
  }
  TakePose();
}

void Animator::Start() {
  // If MoveOn has already run, by way of Advance, it has begun, and a second Begin would throw its
  // progress away.
  if (anew_) Begin();
}

void Animator::Enabled() {
  Animators::Add(*this);
  // The first time it waits for its start: whoever makes the object may still place it.
  if (anew_ && begun_) Begin();
}

void Animator::Disabled() {
  Animators::Remove(*this);
  if (object().active()) return;  // only switched off: it keeps everything
  // The controller may have been changed meanwhile, and the loop below uses one index for
  // parameters_ and for the controller's parameters.
  Prepare();
  anew_ = true;
  for (StateMachine& layer : layers_) layer.ForgetPlay();
  for (size_t i = 0; i < parameters_.size(); ++i)
    if (controller->parameters[i].trigger) parameters_[i] = 0;
}

// ---- moving on -----------------------------------------------------------------------------

void Animator::Advance(float seconds) {
  // Events that other animators already owe lie before this mark and wait for their own turn. Only
  // those added by this call are sent.
  size_t since = Animators::due();
  MoveOn(seconds);
  Animators::SendEvents(since);
}

void Animator::MoveOn(float seconds) {
  if (!AreNumbers("an animator's speed", {speed, seconds})) return;
  // One buffer serves all animators. It is emptied into the list of owed events before TakePose,
  // whose Changed calls could lead back here.
  static std::vector<ClipEvent*> events;
  Prepare();
  if (anew_) Begin();
  events.clear();
  // A negative speed counts as 0: the layers still move on, by no time at all, so transitions can
  // happen.
  seconds *= std::max(speed, 0.0f);
  for (StateMachine& layer : layers_) layer.MoveOn(seconds, parameters_, events);
  for (ClipEvent* event : events) Animators::Owe(*this, *event);
  TakePose();
}

void Animator::TakePose() {
  Component* changed = nullptr;  // told once, after all of its fields are written
  // Tells the previous component once the owner changes. Two neighbouring tracks of one component
  // make one call, but if another component's track lies between them, it is told twice.
  auto tell = [&changed](Component* next) {
    if (changed && changed != next)
      Guarded(*changed, "Changed", [&changed] { changed->Changed(); });
    changed = next;
  };
  for (size_t i = 0; i < tracks_.size(); ++i) {
    Track& track = tracks_[i];
    auto number = static_cast<int>(i);
    bool moving = std::ranges::any_of(
        layers_, [number](const StateMachine& layer) { return layer.Moves(number); });
    // A track that no layer moves any more is handled once more if it was moving the last time.
    // Nothing is mixed in then, so the value from before is written back.
    Component* owner = moving || track.moving ? track.owner.get() : nullptr;
    if (!owner) continue;
    const Property& property = controller->properties[i];
    // Mixing starts from the remembered value and not from the one shown, or each frame would
    // build on the result of the last.
    float before = track.moving ? track.before : property.Get(*owner), value = before;
    for (const StateMachine& layer : layers_)
      if (layer.Moves(number)) layer.Mix(number, value);
    if (!track.moving) Remember(property, track, before);
    track.moving = moving;
    if (Write(property, track, value)) tell(owner);
  }
  tell(nullptr);
}

// Has to run before the first write, while the field still holds its own value. A thing is copied
// into storage that is made once and used again later.
void Animator::Remember(const Property& property, Track& track, float value) {
  track.before = track.shown = value;
  if (property.kind != Property::Kind::Thing) return;
  if (!track.thing_before) track.thing_before = property.field->Make();
  property.field->assign(track.thing_before.get(), property.field->at(*track.owner));
}

// Says whether a component has to be told of a field that changed.
bool Animator::Write(const Property& property, Track& track, float value) {
  Component& owner = *track.owner;
  if (property.kind == Property::Kind::Thing) {
    // Things are compared by number, not by content. A value of 2 shows things[2], and one below 0
    // puts back the copy kept by Remember.
    if (value == track.shown) return false;
    track.shown = value;
    const auto& thing = value < 0 ? track.thing_before : property.things[static_cast<int>(value)];
    property.field->assign(property.field->at(owner), thing.get());
    return true;
  }
  // A property without a field is set each time and never reported. One with a field is written
  // and reported only if its value differs.
  bool changes = property.field && property.Get(owner) != value;
  if (changes || !property.field) property.Set(owner, value);
  return changes;
}

COMPONENTS(Animator);
