#include "game/play/menu.h"

bool Menu::Exists() {
  static Ref<Object> menu;
  if (!menu) menu = FindTagged("menu");
  return bool(menu);
}

bool Menu::ScrambleTutSegmentReached() {
  return mMiniGame || place() >= story::Place{0, wSTutorialSegmentNumber};
}
bool Menu::InScrambleTutSegment() {
  return !mMiniGame && place() == story::Place{0, wSTutorialSegmentNumber};
}
bool Menu::ScrambleTutSegmentPassed() {
  return ScrambleTutSegmentReached() && !InScrambleTutSegment();
}
