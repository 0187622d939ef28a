/*
 * Turns script lines into deeds with a time, and hands them over when that time has come. Play
 * splits each line into words, Understand and its helpers add the deeds, and a line that adds none
 * is logged as an error. What is still to come is kept sorted by Play, and Poll takes it from the
 * front.
 */
#include "engine/input/script.h"

#include <algorithm>
#include <sstream>

#include "engine/log.h"
#include "engine/number.h"
#include "engine/resources/resources.h"
#include "engine/time/time.h"

namespace {

using Words = std::vector<std::string>;
using Deeds = std::vector<Deed>;

struct Timed {
  double time;
  Deed deed;
};
std::vector<Timed> to_come;  // the next one first

bool Place(const Words& words, size_t at, vec2& place) {
  return words.size() == at + 2 && ReadNumber(words[at], place.x) &&
         ReadNumber(words[at + 1], place.y);
}
// Names may hold blanks.
std::string Join(const Words& words, size_t from, size_t to) {
  std::string all;
  for (size_t i = from; i < to; ++i) all += (i > from ? " " : "") + words[i];
  return all;
}

// Each of these adds what the words ask for; nothing when they make no sense.

void Press(Key key, const std::string& how, Deeds& deeds) {
  // Adding nothing is how a helper tells Play that the line is wrong.
  if (key == Key::None) return;
  if (how == "down" || how == "tap") deeds.emplace_back(KeyDeed{key, true});
  // The up of a tap has the same time as its down; Input holds it back until the next frame.
  if (how == "up" || how == "tap") deeds.emplace_back(KeyDeed{key, false});
}

void PressPad(const Words& words, Deeds& deeds) {
  bool connect = words[1] == "connect";
  if (connect || words[1] == "disconnect")
    deeds.emplace_back(PadDeed{Join(words, 2, words.size()), connect});
  else Press(KeyNamed("Pad" + words[1]), words[2], deeds);
}

void PutFinger(const Words& words, Deeds& deeds) {
  // Kept between lines, since up and cancel name no place: after a move to 700 360 the finger goes
  // up there.
  static vec2 last[10];
  size_t finger = 0;
  if (!ReadNumber(words[1], finger) || finger >= std::size(last)) return;
  const std::string& how = words[2];
  vec2& place = last[finger];
  auto add = [&](Touch::Phase phase) {
    deeds.emplace_back(TouchDeed{static_cast<int64_t>(finger), phase, place});
  };
  if (words.size() == 3) {
    if (how == "up") add(Touch::Phase::Ended);
    if (how == "cancel") add(Touch::Phase::Cancelled);
  } else if (Place(words, 3, place)) {
    if (how == "down" || how == "tap") add(Touch::Phase::Began);
    if (how == "move") add(Touch::Phase::Moved);
    if (how == "tap") add(Touch::Phase::Ended);
  }
}

// The helpers called after the check for three words read words[1] and words[2] without asking
// again. A key's name is all that stands between the verb and the last word: "key Left Shift down"
// asks for "Left Shift".
void Understand(const Words& words, Deeds& deeds) {
  const std::string& verb = words[0];
  vec2 place;
  PadAxis axis;
  float value;
  if (verb == "pause") deeds.emplace_back(AppDeed::Pause);
  else if (verb == "resume") deeds.emplace_back(AppDeed::Resume);
  else if (verb == "quit") deeds.emplace_back(AppDeed::Quit);
  else if (verb == "wheel" && words.size() == 2 && ReadNumber(words[1], value))
    deeds.emplace_back(WheelDeed{value});
  else if (words.size() < 3) return;
  else if (verb == "key") Press(KeyNamed(Join(words, 1, words.size() - 1)), words.back(), deeds);
  else if (verb == "pad") PressPad(words, deeds);
  else if (verb == "touch") PutFinger(words, deeds);
  else if (verb == "mouse" && Place(words, 1, place)) deeds.emplace_back(MouseDeed{place});
  else if (verb == "axis" && boost::describe::enum_from_string(words[1].c_str(), axis) &&
           ReadNumber(words[2], value))
    deeds.emplace_back(AxisDeed{axis, std::clamp(value, -1.0f, 1.0f)});
}

}  // namespace

void Input::Play(std::string_view script, const std::string& name) {
  std::istringstream lines{std::string(script)};
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    ++number;
    // Without a # find gives npos, and substr takes the whole line.
    std::istringstream stream(line.substr(0, line.find('#')));
    Words words;
    for (std::string word; stream >> word;) words.push_back(word);
    if (words.empty()) continue;
    double time = 0;
    Deeds deeds;
    if (ReadNumber(words[0], time) && words.size() > 1)
      Understand({words.begin() + 1, words.end()}, deeds);
    if (deeds.empty()) Log::Error(name, ": line ", number, " makes no sense: ", line);
    // Counted from now: a script played at 12 seconds does its 0.5 at 12.5.
    for (Deed& deed : deeds) to_come.push_back({Time::real_now() + time, std::move(deed)});
  }
  // Stable, so deeds of the same time keep their order and a tap's down stays before its up.
  std::stable_sort(to_come.begin(), to_come.end(),
                   [](const Timed& a, const Timed& b) { return a.time < b.time; });
}

void Script::Open(const std::string& file) {
  to_come.clear();
  std::string text;
  if (file.empty()) return;
  if (Resources::ReadFile(file, text)) Input::Play(text, file);
  else Log::Error(file, ": the script can't be read");
}

void Script::Poll(double now, std::vector<Deed>& deeds) {
  auto due = to_come.begin();
  // Stops at the first deed that isn't due, which is enough because they are sorted.
  for (; due != to_come.end() && due->time <= now; ++due) deeds.emplace_back(std::move(due->deed));
  to_come.erase(to_come.begin(), due);
}
