// Who takes part in the play: creations, starts, the steps of each phase, and the ends.
// The engine's frame and the loader use this; game code has no need of it.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/object/object.h"

class Play {
 public:
  // ---- the phases of a frame
  static void StartPending();  // drained until nobody is waiting
  static void Step();
  static void Frame();
  static void Late();
  static void DrawGui(void (*draw)(Component&));
  static void Bury();  // what was destroyed goes; until here it could be read
  static void Tell(Hook hook, const char* call, void (*tell)(Component&));

  // ---- trees
  // Makes an object that takes no part yet: nothing in its tree is created before Enter.
  static Object& Make(std::string name, Object* parent = nullptr,
                      std::shared_ptr<const std::string> file = nullptr);
  // All of them can be found before the first creation call; creation runs here, for what is
  // active.
  static void Enter(const std::vector<Object*>& roots);
  static void Discard(Object& root);  // a tree that never entered
  static void LeaveScene();           // all that is not kept goes at once
  static void End();                  // and here that, too: it outlives scenes, but not the play

  static const std::vector<Object*>& roots();
  static const std::vector<Object*>& tagged(std::string_view tag);
  // Another number whenever the tree was rearranged: for those who keep its order.
  static uint64_t arrangement() { return arrangement_; }

 private:
  friend class Object;
  friend class Component;

  static void Update(Object& object);  // after a change of an active flag here or above
  static void Activate(std::span<Object* const> trees);
  static void Deactivate(Object& object);
  static void Create(Component& component);
  static void Begin(Component& component, const char* call, void (Component::*begin)());
  static void Join(Component& component);
  static void Leave(Component& component);
  static void List(Component& component);
  static void Run(int phase, const char* call, void (*step)(Component&));
  static void Sweep();
  static void BuryComponents();
  static void BuryObjects();
  static void TellEnd(Object& object);
  static void TellEnd(Component& component);
  static void Free(const std::vector<Object*>& trees);
  static void Unlink(Object& object);
  static void PutAtRoot(Object& object);
  static void Retag(Object& object, std::string tag);

  static inline uint64_t arrangement_ = 0;
};
