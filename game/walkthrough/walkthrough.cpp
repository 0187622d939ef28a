/*
 * Plays a text line by line: each line is split into a verb and its parts, and the verb is handed
 * to the method that performs it, which lets frames go by until it is done. Names are looked up in
 * the running world when they are needed, as an object, an extent or a yes or no. What he can't do
 * is thrown as Stuck; Play catches it and returns the reason with a report. Each line gets its own
 * time before it begins, and LetGoOfAll ends it.
 */
#include "game/walkthrough/walkthrough.h"

#include <filesystem>
#include <sstream>

#include "engine/animation/animator.h"
#include "engine/engine.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/number.h"
#include "engine/physics/collider.h"
#include "game/hero/hero_controller.h"
#include "game/hero/just_head.h"
#include "game/machines/lever_platform.h"
#include "game/play/world.h"
#include "game/ui/mobile_manager.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kPatience = 40, kOpening = 40;  // seconds, for a line, and until he can be played
constexpr float kClose = 0.25f;
constexpr float kAway = 1.5f;  // from an exit, so that the next segment has seen him

}  // namespace

bool Walkthrough::Tick() {
  Engine::Frame(kTick);
  return true;
}

Walkthrough::Device Walkthrough::AtHand() { return MobileManager::Instance() ? Thumbs : Keys; }

std::string Walkthrough::Play(const std::string& file) {
  std::string text;
  if (!Resources::ReadFile(file, text)) return file + ": can't be read";
  std::istringstream lines(text);
  int number = 0;
  // Reads the number and the line as they are when it fails. The buttons are let go before the
  // report, which runs one more frame.
  auto fails = [&](const std::string& why) {
    LetGoOfAll();
    return Log::Join(file, ":", number, ": ", line_, ": ", why, ". ", Report(file));
  };
  try {
    Begin();
    while (std::getline(lines, line_)) {
      // Counted before empty lines are skipped, so that the number in a message is that in the
      // file.
      ++number;
      line_ = line_.substr(0, line_.find('#'));
      // In a line of nothing but spaces find_last_not_of gives npos, and npos + 1 is 0, so all of
      // it is erased and the line is skipped.
      line_.erase(line_.find_last_not_of(' ') + 1);
      if (line_.empty()) continue;
      Log::Note(number, ": ", line_);
      left_ = kPatience;
      Sentence sentence = Understand(line_);
      if (sentence.verb != "die") Revive();  // who has died already needn't do it again
      Do(sentence);
      LetGoOfAll();
    }
  } catch (const Stuck& stuck) {
    return fails(stuck.why);
  } catch (const Missing& gone) {  // with him, or with whoever else had it
    return fails(gone.what());
  } catch (const Over&) {
  }
  return "";
}

void Walkthrough::Begin() {
  // Coming into play has a time of its own, since no line has set one yet.
  left_ = kOpening;
  died_.clear();
  if (device_ == Pad) Input::Play("0 pad connect Some Pad");
  while (!IsHis()) Frame();
  Wait(0.5f);
}

// Whoever died in the last line goes on in his next life.
void Walkthrough::Revive() {
  // The end of heroDied is not enough: he must also be free to move, or the line's first steps
  // would be lost.
  if (!HeroController::heroDied) return;
  while (HeroController::heroDied || !IsHis()) Frame();
}

std::string Walkthrough::Report(const std::string& file) {
  // In the order of Device, which is the index: "a.txt" played with the pad gives
  // build/stuck/a_pad.png.
  constexpr const char* kDevices[] = {"_keys", "_pad", "_thumbs"};
  std::string picture =
      "build/stuck/" + std::filesystem::path(file).stem().string() + kDevices[device_] + ".png";
  std::filesystem::create_directories("build/stuck");
  Screen::SavePicture(picture);
  next_();
  std::string spelled;
  for (const std::string& word : WordCraft::horizontalWordCrafts) spelled += " " + word;
  return Log::Join(died_, "He stands at ", stood_.x, ", ", stood_.y, "; spelled:", spelled,
                   ". See ", picture);
}

// "carry the o to 21 when the step is 30" gives what "o", how "to", where "21", when "step" and
// state "30". Since "until" is dropped, "push the e until the room is open" gives what "e room"
// and where "open", and it is left to the verb to part the two names.
Walkthrough::Sentence Walkthrough::Understand(const std::string& line) {
  Sentence sentence;
  std::istringstream words(line);
  std::string* part = &sentence.what;
  words >> sentence.verb;
  std::string article;  // an "a" that no name follows is a letter
  auto say = [&part](const std::string& word) { *part += (part->empty() ? "" : " ") + word; };
  for (std::string word; words >> word;) {
    if (word == "the" || word == "at" || word == "until") continue;
    if (word == "when") {
      std::getline(words, word);
      // The rest of the line still has its leading space, so this reads "wait the step is 30", and
      // the condition is split like any line.
      Sentence condition = Understand("wait" + word);
      sentence.when = condition.what;
      sentence.state = condition.where;
      break;
    }
    bool how =
        word == "to" || word == "is" || word == "before" || word == "behind" || word == "onto";
    // Must come before part moves on: in "carry a before p" the "a" is the letter, and belongs to
    // what.
    if (how && !article.empty()) say(article);
    article = word == "a" ? word : "";
    if (how) {
      sentence.how = word;
      part = &sentence.where;
    } else if (article.empty()) {
      say(word);
    }
  }
  if (!article.empty()) say(article);
  return sentence;
}

void Walkthrough::Do(const Sentence& s) {
  if (s.verb == "go") return Go(Where(s.where).center().x);
  if (s.verb == "roll") return Roll(Where(s.where).center().x);
  // The order of these tests counts: a push or pull with "is" goes on until a state is reached, a
  // pull without a goal is for a lever, and what remains has a place to go to.
  if ((s.verb == "push" || s.verb == "pull") && s.how == "is") return MoveUntil(s);
  if (s.verb == "pull" && s.where.empty()) return PullOver(s.what, s.what, "over");
  if (s.verb == "push" || s.verb == "pull")
    return Push(s.what, Where(s.where).center().x, s.verb == "pull");
  if (s.verb == "hold") {
    // From "lever lift" come "lever" and "lift", so the name of what he holds must be a single
    // word.
    size_t space = s.what.find(' ');
    return PullOver(s.what.substr(0, space), s.what.substr(space + 1), s.where);
  }
  if (s.verb == "carry") return Carry(s);
  if (s.verb == "lift") return Lift(s);
  if (s.verb == "throw") return Throw(s.what, Where(s.where).center().x);
  if (s.verb == "climb" && s.what.starts_with("down ")) return ClimbDown(s.what.substr(5));
  if (s.verb == "climb") return Climb(s);
  if (s.verb == "leap") return s.what.empty() ? Leap() : LeapAt(s.what);
  if (s.verb == "swing") return Swing(s.what);
  if (s.verb == "lure") return Lure(s.what);
  // From "lie open" this takes "open", the word to be lit. Without a space npos + 1 is 0, and the
  // whole is taken.
  if (s.verb == "drive") return Drive(s.what.substr(s.what.find(' ') + 1));
  if (s.verb == "spell") return Spell(s.what);
  if (s.verb == "deal") return Deal(s.what);
  if (s.verb == "touch") return TouchThing(s.what);
  if (s.verb == "win") return Fight(s.what == "fight");
  if (s.verb == "die") return Die(s.what.starts_with("of ") ? s.what.substr(3) : "");
  if (s.verb == "jump") return s.where.empty() ? Tap(Jump) : JumpOnto(s.where);
  if (s.verb == "wait") {
    float seconds = 0;
    if (ReadNumber(s.what, seconds)) return Wait(seconds);
    while (!Is(s.what, s.where)) Frame();
    return;
  }
  if (s.verb == "print") {
    // Looked up even if nobody listens, so a wrong name gets stuck in every run.
    vec2 middle = s.what.empty() ? place() : Where(s.what).center();
    return print ? print(middle), Frame() : void();
  }
  if (s.verb == "look") {
    std::filesystem::create_directories("build/pictures");
    Screen::SavePicture("build/pictures/" + s.what + ".png");
    return Frame();
  }
  throw Stuck{"that is nothing he can do"};
}

// ---- what there is

Ref<HeroController> Walkthrough::hero() { return HeroController::Instance(); }
vec2 Walkthrough::place() {
  if (!World::hero) throw Stuck{"there is no hero"};
  return World::hero->transform().position();
}

// Without a HeroController he may be a head alone, which is his once it no longer falls. With
// neither the answer is no, and whoever waits goes on waiting.
bool Walkthrough::IsHis() {
  if (hero()) return !hero()->heroAssembling && !hero()->blockMovent;
  Ref<JustHead> head = World::hero ? World::hero->Get<JustHead>() : nullptr;
  return head && !head->fallingOfDump;
}

static Ref<WorldTriggers> Segment() { return World::segment; }

// Seen from so far left the nearest is the leftmost: letters at 10 and 30 are 100010 and 100030
// away.
constexpr float kFarLeft = -1e5f;

// Of those that a machine or a monster has made.
static Ref<Object> NearestLetter(float x) {
  Ref<Object> nearest;
  float away = INFINITY;
  for (const Ref<Letter>& letter : FindAll<Letter>()) {
    if (!letter->letterBehaviour->doNotRespawn || letter->letterBehaviour->letterDestroyed)
      continue;
    float distance = std::abs(letter->letterBehaviour->transform().position().x - x);
    if (distance < away) nearest = letter->masterTransform->object(), away = distance;
  }
  return nearest;
}

// The next place has letters, too, and is there before he comes in.
static Ref<Letter> LooseLetter(const std::string& name) {
  for (const Ref<Letter>& letter : FindAll<Letter>())
    if (letter->thisLetter == name &&
        letter->letterBehaviour &&  // what is unsaid goes piece by piece
        !letter->letterBehaviour->letterDestroyed && !letter->letterBehaviour->buildingMonster &&
        !letter->carved() && !WorldTriggers::LiesAhead(letter->object()))
      return letter;
  return nullptr;
}

// The first match wins: a made letter, a loose letter, a thing the segment lists, then the nearest
// active object of that name below the segment. With no made letter, "fallen letter" is looked up
// like any other name.
Ref<Object> Walkthrough::Find(const std::string& name) {
  if (name == "fallen letter")
    if (Ref<Object> letter = NearestLetter(place().x)) return letter;
  if (name == "leftmost letter")
    if (Ref<Object> letter = NearestLetter(kFarLeft)) return letter;
  if (Ref<Letter> letter = LooseLetter(name)) return letter->masterTransform->object();
  if (Ref<WorldTriggers> segment = Segment()) {
    for (const SegmentThing& thing : segment->things)
      if (thing.name == name && thing.object) return thing.object;
    Ref<Object> found;  // the nearest of that name
    vec2 here = World::hero ? World::hero->transform().position() : vec3(0);
    float away = INFINITY;
    // Answers false even for a match, so that the walk goes on and all of that name are compared.
    object_search::Walk(segment->object(), Include::Active, [&](const Object& object) {
      if (object.name() != name) return false;
      float distance = glm::distance(here, vec2(object.transform().position()));
      if (distance < away) found = const_cast<Object*>(&object), away = distance;
      return false;
    });
    if (found) return found;
  }
  throw Stuck{"there is no \"" + name + "\""};
}

// In world coordinates. A mere point comes back as bounds without size, so that callers can ask
// for the center in every case.
Bounds Walkthrough::Where(const std::string& name) {
  float x = 0;
  if (name.empty()) throw Stuck{"it doesn't say where to"};
  if (name == "exit") {
    vec2 beyond = vec2(Segment()->exit_position()) + vec2(kAway, 0);
    return {beyond, beyond};
  }
  if (ReadNumber(name, x)) {
    // A number counts from the segment's own origin: in one that stands unturned and unscaled at
    // 100, "31" is 131.
    vec2 there = Segment()->transform().ToWorld({x, 0, 0});
    return {there, there};
  }
  if (std::isupper(name[0])) {
    std::string word = name;
    for (char& letter : word) letter = static_cast<char>(std::tolower(letter));
    int number = WordCraft::GetHWCI(word);
    if (number < 0) throw Stuck{name + " isn't spelled"};
    const auto& letters = WordCraft::horizontalWordsLetters[number];
    // From the first letter's lower corner to the last one's upper: letters that reach from 10 to
    // 14 have their center at 12, the middle of the word.
    Bounds all = letters.front()->masterTransform->object().GetBelow<Collider>()->bounds();
    all.max = letters.back()->masterTransform->object().GetBelow<Collider>()->bounds().max;
    return all;
  }
  Ref<Object> found = Find(name);
  Ref<Collider> shape = found->GetBelow<Collider>();
  vec2 there(found->transform().position());
  return shape ? shape->bounds() : Bounds{there, there};
}

bool Walkthrough::Is(const std::string& name, const std::string& state) {
  // A letter that isn't there yet is a plain no, not an error, so one can wait for it to be made.
  if (state == "here") {
    const Ref<Letter> letter = LooseLetter(name);
    return letter && letter->letterBehaviour->letterIsGrounded && letter->addLetterToWc;
  }
  // Both sides go through Where and so are compared in the world; 29.8 passes for 30, 29.7
  // doesn't.
  if (float x = 0; ReadNumber(state, x))
    return std::abs(Where(name).center().x - Where(state).center().x) < kClose;
  // Any word but "stung" asks for the opposite, so "well" is true when he is not intoxicated.
  if (name == "he") return hero() && hero()->isIntoxicated == (state == "stung");
  if (state == "lit") return WordCraft::GetHWCI(name) >= 0;
  if (Ref<LeverPlarform> platform = Find(name)->Get<LeverPlarform>()) return platform->IsUp();
  Ref<Animator> animator = Find(name)->GetBelow<Animator>();
  // A state the animator doesn't know would never come, so this fails at once instead of waiting
  // in vain.
  if (!animator || !animator->CanBeIn(state))
    throw Stuck{"\"" + name + "\" is never \"" + state + "\": that is no state of its animator"};
  // Either of the animator's first two layers may be the one that shows the state.
  return animator->state() == state || animator->state(1) == state;
}
