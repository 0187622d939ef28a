// What `./play --check` finds out about a scene as it stands there, before anything moves.
//
// Whoever needs something of its surroundings says so itself, in the place where it needs it:
//
//   void Lift::Check(Proof& proof) {
//     proof.Expect(top && top->position().y > transform().position().y, "top", "a place above it");
//   }
//
// is answered with "templates/prologue/up.json: up/lift: Lift.top: expected a place above it".
// Every object was created, but none has started. What is made meanwhile below the one that is
// asked is asked next.
#pragma once
#include <map>
#include <set>
#include <string>

#include "engine/object/ref.h"
#include "engine/object/type.h"

class Animator;
class Component;
class Object;

class Proof {
 public:
  // Reports the field of the component that is asked unless that is so; returns whether it is.
  bool Expect(bool so, const char* field, const std::string& expected);
  // Tells of what may well be meant so: it is no fault.
  void Mention(const char* field, const std::string& what) const;
  // Expects what there can be only one of in all scenes, such as "hint 12". All that stand
  // below the same root share it.
  bool ExpectOnly(const std::string& name, const char* field);
  // An animator that knows a parameter or state of that name.
  void ExpectParameter(const Ref<Animator>& animator, const std::string& name, const char* field);
  void ExpectState(const Ref<Animator>& animator, const std::string& name, const char* field);
  // Somebody who answers a call of that name, which may hand over a value.
  void ExpectAnswer(const Ref<Object>& whom, const std::string& call, const char* field,
                    const Value* value = nullptr);

  // What is asked makes no sense where it stands. All below it would only say so, too.
  void EndHere() { ended_ = true; }

  // Asks all that stands in the running scene, which was read from this file.
  void Read(const std::string& scene);

 private:
  struct Owner {
    std::string scene, file;
    size_t root;
  };
  void Ask(Object& object);
  void AskForSense(const Object& object);
  void Tell(const Object& object, std::string_view field, const std::string& expected) const;

  std::string scene_, file_;  // that are read just now
  size_t root_ = 0;           // and which of its objects
  Component* asked_ = nullptr;
  bool ended_ = false;                   // for this root
  std::map<std::string, Owner> owners_;  // of what there can be only one
  std::set<std::string> twice_;          // roots whose file stands elsewhere, too
};
