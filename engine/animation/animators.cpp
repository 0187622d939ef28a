/*
 * Advances the animators that play, once a frame, and sends the events of their clips. Each
 * animator writes its pose and adds its events to one shared list, which is paid after the last of
 * them has moved, so a called method finds the whole scene in its new pose. An animator knows its
 * place in the list of players and can leave it without a search, even in the middle of a frame.
 * Check compares controllers with the objects they are to move and reports what doesn't fit.
 */
#include "engine/animation/animators.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/animation/state_machine.h"
#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/time/time.h"

namespace {

struct Due {
  // A Ref and not a pointer, since a method called for an earlier event may destroy the animator.
  Ref<Animator> animator;
  ClipEvent* event;
};

// By activation. One that left is none until the next frame sweeps the list.
std::vector<Animator*> playing;
std::vector<Due> owed;

}  // namespace

void Animators::Add(Animator& animator) {
  animator.place_ = playing.size();
  playing.push_back(&animator);
}
// Only empties the place. Erasing it would shift the others, whose place_ would then be wrong, and
// upset a loop under way in Advance.
void Animators::Remove(Animator& animator) { playing[animator.place_] = nullptr; }

void Animators::Advance() {
  std::erase(playing, nullptr);
  // Sweeping moves the rest up: in a list of A, none, B the last goes from place 2 to 1. The
  // places have to be right again before anybody leaves.
  for (size_t i = 0; i < playing.size(); ++i) playing[i]->place_ = i;
  // Those that a clip activates on the way have taken their first pose, and begin in the next
  // frame.
  for (size_t i = 0, count = playing.size(); i < count; ++i) {
    Animator* animator = playing[i];
    // An animator earlier in this loop may have switched this one off.
    if (!animator) continue;
    float seconds = animator->realTime ? Time::real_delta() : Time::delta();
    // While its time stands still not even transitions happen, unlike at speed 0, where MoveOn
    // still runs.
    if (seconds > 0) animator->MoveOn(seconds);
  }
  SendEvents(0);
}

// ---- events --------------------------------------------------------------------------------

void Animators::Owe(Animator& animator, ClipEvent& event) { owed.push_back({animator, &event}); }
size_t Animators::due() { return owed.size(); }

void Animators::SendEvents(size_t since) {
  for (size_t i = since, count = owed.size(); i < count; ++i) {
    // A copy, because a called method may advance another animator by hand. That adds events to
    // the list, which may move it in memory, then sends and erases them, so this loop's own
    // entries stay where they are.
    Due due = owed[i];
    if (!due.animator || due.animator->object().dying()) continue;
    Object& object = due.animator->object();
    object.Answered(due.event->method, due.event->Send(object));
  }
  owed.erase(owed.begin() + since, owed.end());
}

// ---- checking ------------------------------------------------------------------------------

namespace {
// Made at the first call, so that a check can be added while static objects of other files are
// still being set up.
std::vector<Animators::EventCheck>& event_checks() {
  static std::vector<Animators::EventCheck> checks;
  return checks;
}
}  // namespace

// Gives true so that the call can initialise a static variable.
bool Animators::CheckEvents(EventCheck check) { return event_checks().push_back(check), true; }

void Animators::Check(Object& root, DataSource& source) {
  object_search::Walk(root, Include::Everything, [&source](const Object& found) {
    Object& object = const_cast<Object&>(found);
    Ref<Animator> animator = object.Get<Animator>();
    if (!animator || !animator->controller) return false;
    Controller& controller = *animator->controller;
    auto report = [&](const std::string& place, const auto&... fault) {
      source.Report(object.path(), Log::Join(Controller::kFolder, "/", controller.path(), ".json",
                                             place.empty() ? "" : ": ", place, ": ", fault...));
    };
    for (const Property& property : controller.properties)
      if (!property.Owner(object)) report(property.place, "there is no such thing to move");
    for (Clip& clip : controller.clips)
      for (ClipEvent& event : clip.events) {
        // The values count as well as the name, since a method that can't take them isn't found.
        auto answers = [&](Component* c) { return event.AnsweredBy(c->type()); };
        if (std::none_of(object.components().begin(), object.components().end(), answers))
          report(event.place, "no component here has a method ", event.method,
                 " that takes these values");
        for (EventCheck check : event_checks())
          if (std::string fault = check(object, event); !fault.empty()) report(event.place, fault);
      }
    // The other way round: what a component waits for must be sent by at least one of the
    // controller's clips. Only names are compared here.
    for (Component* component : object.components())
      for (const char* needed : component->type().clip_events) {
        auto sends = [&](const Clip& clip) {
          return std::any_of(clip.events.begin(), clip.events.end(),
                             [&](const ClipEvent& event) { return event.method == needed; });
        };
        if (std::none_of(controller.clips.begin(), controller.clips.end(), sends))
          report("", component->type().name, " waits for ", needed, ", but no clip sends it");
      }
    return false;
  });
}
