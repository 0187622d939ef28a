// The hero as he is delivered, on ground and among letters, in the hands of whoever presses keys.
#pragma once
#include "engine/input/input.h"
#include "game/hero/hero_controller.h"
#include "game/input/my_input.h"
#include "tests/game/words/letter_stage.h"

struct HeroStage : LetterStage {
  explicit HeroStage(float frames_per_second = 50) : frame_(1 / frames_per_second) {
    Input::Open("", true);
    MakeObject("player")->Add<MyInput>();
    MakeHero({0, 0});
  }
  ~HeroStage() override {
    World::hero = nullptr;
    HeroController::heroDied = false;
    Input::Close();
  }

  // One walks at its origin.
  static Ref<Object> MakeFloor(const char* tag, vec2 middle, vec2 size) {
    Ref<Object> floor = MakeGround(tag, middle, size);
    floor->Get<BoxCollider>()->SetOffset({0, -size.y / 2});
    return floor;
  }

  void MakeHero(vec2 place) {
    hero = Instantiate(Load<Template>("hero"), vec3(place, 0))->Get<HeroController>();
    Pass(1.2f);  // his letters find together
    ASSERT_FALSE(hero->heroAssembling);
  }

  void Pass(float seconds) { Frames(static_cast<int>(std::lround(seconds / frame_)), frame_); }
  // Keys go down or up in the next frame.
  void Press(const std::string& key) { Input::Play("0 key " + key + " down"); }
  void LetGo(const std::string& key) { Input::Play("0 key " + key + " up"); }
  void Hold(const std::string& key, float seconds) {
    Press(key);
    Pass(seconds);
    LetGo(key);
  }
  // Whatever letter is before him.
  void Lift() {
    Press("Space");
    Pass(0.3f);
    Press("W");
    Pass(0.1f);
    LetGo("W");
    LetGo("Space");
    Pass(0.6f);
  }

  vec2 place() const { return hero->transform().position(); }
  vec2 velocity() const { return hero->thisRigidBody->velocity; }

  const float frame_;
  Ref<HeroController> hero;
};
