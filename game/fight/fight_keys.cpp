// Keys for whoever tunes the last fight: "FenrirFight": {"testing": true}
//
//   Y, X         a phase on, or back
//   L, B, W, M   it is given a good word, a bad one, any, or a monster
//   V            a good word is used up, and his board offers others
#include "engine/input/input.h"
#include "engine/ui/gui.h"
#include "game/fight/fenrir_fight.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/random_tools.h"
#include "game/play/world.h"

void FenrirFight::MindTestKeys() {
  if (Input::Pressed(Key::Y)) SetPhase(phase_ + 1);
  if (Input::Pressed(Key::X)) SetPhase(phase_ - 1);
  if (Input::Pressed(Key::L)) EnqueueWordType({"love", WordType::GOLDEN});
  if (Input::Pressed(Key::B)) EnqueueWordType({"dark", WordType::BAD});
  if (Input::Pressed(Key::W)) EnqueueWordType({"fart", WordType::WRONG});
  if (Input::Pressed(Key::M)) EnqueueWordType({"doom", WordType::MONSTER});
  auto& left = World::bossFightGoldenWords;
  if (Input::Pressed(Key::V) && !left.empty()) {
    std::string used = myClasses::MyRandom::RandomElement(left);
    left.Remove(used);
    World::bossFightUsedGoldenWords.push_back(used);
    ReconfigureUseMachine();
  }
}

void FenrirFight::DrawGui() {
  if (testing && DeveloperCfg::mPlayerbuild)
    Gui::Label({10, 10, 100, 100}, "Phase: " + std::to_string(phase_));
}
