// Two lines for developers over the picture, wherever in the game something is worth watching:
//
//   DebugText::SetDebugText(Log::Join("speed ", speed));
//
// They are there when the game was started with --debug.
#pragma once
#include <array>
#include <string>

#include "engine/object/object.h"
#include "engine/ui/text.h"

class DebugText : public Component {
 public:
  Ref<Text> text, text2;

  // What was shown last, or right before that, is not worth another look: so two values that take
  // turns leave the log readable.
  static void SetDebugText(const std::string& line) { Show(0, line); }
  static void SetDebugText2(const std::string& line) { Show(1, line); }

  void Create() override;

 private:
  struct Line {
    Ref<Text> text;
    std::string last, before_last;
  };
  static void Show(int number, const std::string& line);

  static inline std::array<Line, 2> lines_;

  BOOST_DESCRIBE_CLASS(DebugText, (Component), (text, text2), (), ())
};

// For a button that shows and hides the console.
class Debug_Functions : public Component {
 public:
  Ref<Object> debugConsole;

  void ToggleDebugConsole() { debugConsole->SetActive(!debugConsole->active()); }

 private:
  BOOST_DESCRIBE_CLASS(Debug_Functions, (Component), (debugConsole, ToggleDebugConsole), (), ())
};
