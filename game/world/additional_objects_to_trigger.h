// Clips that wait for one special moment of the game, by its name: see trigger_animation.cpp.
#pragma once
#include <map>

#include "engine/object/object.h"

class AdditionalObjectsToTrigger {
 public:
  enum dictionaryTypes { TUTORIAL_GATE, FEAR_HATE_GLAS_DOME, SIMPLE, TRIGGER_AT_START };
  BOOST_DESCRIBE_NESTED_ENUM(dictionaryTypes, TUTORIAL_GATE, FEAR_HATE_GLAS_DOME, SIMPLE,
                             TRIGGER_AT_START)

  // The last one that asked for it; it is told "SetAnimationState", and nothing beside it is.
  static void AddAnimationTriggerToDictionary(Component& clip, dictionaryTypes type) {
    animationTriggers[type] = clip;
  }
  static void TriggerAnimation(dictionaryTypes type) {
    if (Ref<Component> clip = animationTriggers[type]) Call(*clip, "SetAnimationState", nullptr, 0);
  }

 private:
  static inline std::map<dictionaryTypes, Ref<Component>> animationTriggers;
};
