/*
 * Keeps the menu's object once it is found, and compares the player's place with the lesson's.
 */
#include "game/play/menu.h"

bool Menu::Exists() {
  static Ref<Object> menu;
  if (!menu) menu = FindTagged("menu");
  return bool(menu);
}

int Menu::wSTutorialSegmentNumber() {
  std::optional<story::Place> place = story::Find(lesson);
  return place ? place->segment : -1;
}
bool Menu::ScrambleTutSegmentReached() {
  return mMiniGame || place() >= story::Find(lesson);  // true when nobody teaches it
}
// Without such a segment Find gives an empty optional, which equals no place: false here, so it
// counts as passed.
bool Menu::InScrambleTutSegment() { return !mMiniGame && place() == story::Find(lesson); }
bool Menu::ScrambleTutSegmentPassed() {
  return ScrambleTutSegmentReached() && !InScrambleTutSegment();
}
