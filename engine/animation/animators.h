// All animators that play.
#pragma once
#include <cstddef>
#include <string>

class Animator;
class ClipEvent;
class DataSource;
class Object;

class Animators {
 public:
  static void Advance();  // transitions, then poses and animated fields, then events
  // Reports what would leave a tree of objects hanging: curves for what isn't there, events that
  // nobody answers, and events that a component waits for but no clip sends.
  static void Check(Object& root, DataSource& source);
  // Whoever knows more about what clips ask for tells what is wrong with an event on this object;
  // nothing, if it is well.
  using EventCheck = std::string (*)(const Object&, const ClipEvent&);
  static bool CheckEvents(EventCheck check);

 private:
  friend class Animator;
  static void Add(Animator& animator);
  static void Remove(Animator& animator);
  static void Owe(Animator& animator, ClipEvent& event);
  static size_t due();                   // events that are owed
  static void SendEvents(size_t since);  // pays all but the first so many
};
