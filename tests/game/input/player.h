// A player whose deeds are written down frame by frame, and what the game gets to hear of them.
#pragma once
#include <string>
#include <vector>

#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/stage.h"
#include "game/ui/mobile_manager.h"
#include "tests/playground.h"

struct Question {
  const char* name;
  bool (*ask)();
};
inline std::vector<Question> questions;

// Asks in the middle of a frame, as the game does.
class AskingPage : public Component {
 public:
  std::string answers;  // the names of those that are true

  void Frame() override {
    answers.clear();
    for (const Question& question : questions)
      if (question.ask()) answers += (answers.empty() ? "" : ", ") + std::string(question.name);
  }

 private:
  BOOST_DESCRIBE_CLASS(AskingPage, (Component), (), (), ())
};

class PlayerTest : public Playground {
 protected:
  struct Moment {
    std::string deeds;  // as scripts write them, without the time; joined by "; "
    std::string answers;
  };

  PlayerTest() {
    Resources::SetRoot("content");  // the game's own axes
    Input::Open("", true);
    first_ = MakeObject("first")->Add<AskingPage>();
    MakeObject("input")->Add<MyInput>();
    // One unit of this sheet is one pixel, and fingers are heard wherever they are.
    Ref<Object> sheet = MakeObject("sheet");
    sheet->Add<Canvas>();
    touch_ = MakeObject("touch", sheet)->Add<TouchJoystick>();
    hud_ = MakeObject("hud")->Add<MobileManager>();
    Stage::bars = true;
    last_ = MakeObject("last")->Add<AskingPage>();
    Frames(1);
  }
  ~PlayerTest() override {
    Stage::EndScenes();
    Input::Close();
    EXPECT_EQ(faults, std::vector<std::string>());
  }

  void Do(std::string deeds) {
    for (size_t at = 0; (at = deeds.find("; ", at)) != deeds.npos;) deeds.replace(at, 2, "\n0 ");
    if (!deeds.empty()) Input::Play("0 " + deeds);
    Frames(1);
  }
  void Play(const std::vector<Moment>& moments) {
    int number = 0;
    for (const Moment& moment : moments) {
      SCOPED_TRACE(Log::Join("moment ", ++number, ": ", moment.deeds));
      Do(moment.deeds);
      EXPECT_EQ(last_->answers, moment.answers);
      EXPECT_EQ(first_->answers, last_->answers) << "all askers get the same answer";
    }
  }

  Ref<TouchJoystick> touch_;
  Ref<MobileManager> hud_;
  Ref<AskingPage> first_, last_;
};
