// What stands in scenes to lead out of them, or to hold the time while the menu is open.
#include "game/flow/scene_doors.h"
#include "engine/graphics/camera.h"
#include "engine/resources/scenes.h"
#include "game/play/game_flow.h"
#include "game/play/hero.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/world/world_triggers.h"

// Stands in the empty scene between two others, and goes on at once.
class EmptySceneManager : public Component {
 public:
  void Start() override {
    if (Ref<Camera> eye = Camera::Main()) eye->background = GameFlow::page;
    if (Ref<GameFlow> menu = GameFlow::Instance()) menu->LoadSceneFromEmptyManager();
  }

 private:
  BOOST_DESCRIBE_CLASS(EmptySceneManager, (Component), (), (), ())
};

// Plays the segment again when anything touches it, be it a letter.
class RestartScene : public Component {
 public:
  bool forClimbers = false;  // only when he climbs up to it: then he may run past below

  void TriggerStay(Collider&) override {
    Ref<Hero> hero = World::myHeroController;
    bool climbs = hero && hero->Is(Hero::Way::Ladder) && !hero->getOutOfLadder;
    if (forClimbers && !climbs) return;
    if (std::exchange(touched_, true)) return;
    if (Ref<GameFlow> menu = GameFlow::Instance()) return menu->RestartScene();
    // Play has begun right here, without a menu.
    if (Ref<WorldTriggers> segment = World::segment) World::startSegment = segment->object().name();
    Scenes::Load(Scenes::name());
  }

 private:
  bool touched_ = false;

  BOOST_DESCRIBE_CLASS(RestartScene, (Component), (forClimbers), (), ())
};

// Holds the time while the in-game menu is open.
class PauseGame : public Component {
 public:
  void Frame() override {
    Ref<GameFlow> menu = GameFlow::Instance();
    if (menu && menu->MenuIsGameMenu() && Menu::menuActive) Stage::still.By(*this);
    else Stage::still.LetGo(*this);
  }

 private:
  BOOST_DESCRIBE_CLASS(PauseGame, (Component), (), (), ())
};

void PreLoadMainMenu::Load() { Scenes::Load("return"); }
void PreLoadMainMenu::Start() { Scenes::LoadLater("title"); }

COMPONENTS(EmptySceneManager, RestartScene, PauseGame, PreLoadMainMenu);
