// How long objects live, as their scene decides it.
#pragma once
#include "engine/object/object.h"

// Keeps its object, and all below it, when another scene is loaded.
class DontDestroyOnLoad : public Component {
 public:
  Ref<Object> debugConsole;  // what comes along to be looked at only now and then

  void Create() override { object().KeepAcrossScenes(); }
  void ToggleDebugConsole() { debugConsole->SetActive(!debugConsole->active()); }

 private:
  BOOST_DESCRIBE_CLASS(DontDestroyOnLoad, (Component), (debugConsole, ToggleDebugConsole), (), ())
};

// Its object lasts so many seconds of play.
class AutoDestroy : public Component {
 public:
  float timer = 0;

  void Start() override { Destroy(object(), timer); }

 private:
  BOOST_DESCRIBE_CLASS(AutoDestroy, (Component), (timer), (), ())
};

// Destroys an object when it is told to, at once or so many seconds later.
class Destroy_Event : public Component {
 public:
  Ref<Object> destroyObject;
  float waitforDestroyInSeconds = 0;

  void DestroyTheObject();

 private:
  BOOST_DESCRIBE_CLASS(Destroy_Event, (Component),
                       (destroyObject, waitforDestroyInSeconds, DestroyTheObject), (), ())
};
