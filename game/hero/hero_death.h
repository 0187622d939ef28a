// What kills the hero, and how a death goes. Whoever kills him from elsewhere calls BeginDeath and
// runs KillHero. The log tells where he died and of what.
#pragma once
#include "game/hero/hero_controller.h"

struct Death;

struct HeroController::Dying {
  HeroController& hero;

  bool deathTriggered = false;
  bool waterTriggerEntered = false;  // he sinks
  bool reported = false;

  void DieOf(const Death& death, Object& danger);  // what he has touched
  void DieOutsideTheLevel();
  void Die(const Death& death);
  void LeaveBody(int body);
  Ref<Object> LetGoOfEverything();
  Ref<Transform> DeathFollowTransform();
  void PlayDeathSound(std::string_view sound, std::string_view chord);
};
