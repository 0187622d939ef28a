// A world with nothing in it but ground, for whoever measures what stands on it.
#pragma once
#include "engine/object/play.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/resources/project.h"
#include "engine/resources/template.h"
#include "game/play/world.h"

inline void MakeStage() {
  Resources::SetRoot("content");
  Project::Open();
  Physics::Open();
  Instantiate(Load<Template>("world"));
  Ref<Object> ground = MakeObject("ground");
  ground->SetLayer(World::ground);
  ground->transform().SetPosition(vec2(0, -1));
  ground->Add<BoxCollider>().SetSize({3000, 2});
}
