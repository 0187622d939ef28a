/*
 * Runs a row of doors that spell inputName, and keeps one letter at a time active behind the
 * first. Start sets the plates, holds the letters and picks one before a door opens. A new word
 * takes a longer way: ChangeInputName stores it and triggers the doors, and each door's clip comes
 * back through PressMachineTrigger to ChangeLetter, where plate and letter change. Frame waits for
 * theLetterIsOutOfPress and then shuts the first door.
 */
#include "game/machines/press_machine.h"

#include "engine/animation/animator.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "game/foundation/part_of.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"

namespace {

constexpr int kBehindTheFront = -6;  // the order in which it is drawn

// Its picture, and right behind that the light on its edge.
void Layer(const LetterChilds& letter, int order) {
  Ref<Object> picture = letter.masterLetter->object().Child("letter_sprite");
  if (!picture) return;
  picture->Get<SpriteRenderer>()->order = order;
  // At order -6 the rim gets -7, and at 0 it gets -1, so it keeps its place behind the picture
  // when the letter comes to the front.
  if (Ref<Object> rim = picture->Child("rim")) rim->Get<SpriteRenderer>()->order = order - 1;
}

// A word feeds it: it opens, and lets out dust.
void Open(Assets& press, bool on, const std::string&) {
  press.SetFlag("activate", on);
  if (!on || press.triggerObjects.empty() || !press.triggerObjects[0]) return;
  if (press.activateTriggerObjectsJustOnce && std::exchange(press.alreadyDone, true)) return;
  Ref<Object> door = press.triggerObjects[0];
  Ref<Object> dust = Instantiate(Load<Template>("particles/press_machine_door_particles"),
                                 door->transform().position());
  if (dust) dust->SetParent(door);
}

// Its clip takes the letters of its word in for good, past whoever stands there.
void Eat(Assets& eater, bool on, const std::string&) {
  if (!on) return;
  // Without an entry for this object there are no letters to make passable, but TakeLettersIn
  // still runs.
  if (const WordCraft::Entry* word = WordCraft::EntryOf(eater.object()))
    for (const Ref<Letter>& letter : word->letters) letter->letterBehaviour->passable.By(eater);
  eater.TakeLettersIn(true);
}

const Register<ThingKind> kinds{{"feed_mashine", {.act = Open, .flag = "activate"}},
                                {"eater", {.act = Eat, .flag = "activate"}}};

// On a door: its clip says when nobody sees the plate.
class PressMachineTrigger : public PartOf<PressMachine> {
 public:
  // The Animator on this very object has to be one of the press's doors, since ChangeLetter and
  // ShowLetter find the door by it.
  void ChangeDoorLetters() { whole().ChangeLetter(object().Get<Animator>()); }

 private:
  BOOST_DESCRIBE_CLASS(PressMachineTrigger, (Component), (ChangeDoorLetters), (), ())
};

}  // namespace

COMPONENTS(PressMachine, PressMachineTrigger);

void PressMachine::Start() {
  for (const Ref<Animator>& door : doors) ShowLetter(door);
  // This has to come before SwitchLetters: it fills place_, where a letter that wakes is laid. The
  // other way round that letter would land at zero.
  HoldLetters();
  SwitchLetters();
  // It leaves machineActive alone, so a later ActivatePressMachine still triggers all the doors.
  if (machineType == feed_machine) OpenDoors(0, 1);
}

void PressMachine::Frame() {
  // stayClosed is touched only when the letter is out, and then lets the trigger go once instead
  // of in each frame.
  if (theLetterIsOutOfPress && !std::exchange(stayClosed, true)) CloseLetterDoor();
}

// ---- what waits behind the first door

std::vector<Ref<LetterChilds>> PressMachine::Letters() const {
  std::vector<Ref<LetterChilds>> all;
  // The inactive letters have to be in the list too, or SwitchLetters could never wake one. Names
  // that lead to nothing are left out.
  for (const ThingRef& name : letters)
    if (auto letter = name.In<LetterChilds>(*this, Include::Everything)) all.push_back(letter);
  return all;
}

// The waiting letter is known by being active, not by a stored number. With none active this is
// null, and callers have to test for it.
Ref<LetterChilds> PressMachine::Stamped() const {
  for (const Ref<LetterChilds>& letter : Letters())
    if (letter->object().active()) return letter;
  return nullptr;
}

void PressMachine::HoldLetters() {
  for (const Ref<LetterChilds>& letter : Letters()) {
    // Each turn overwrites place_, so the last letter's position stays. It suits them all only
    // because they lie in one place.
    place_ = letter->masterLetter->position();
    letter->triggerLetter->object().Get<Letter>()->keptDown.By(*this);
    Layer(*letter, kBehindTheFront);
  }
}

// For a word that begins with none of them, what is there stays.
void PressMachine::SwitchLetters() const {
  const std::vector<Ref<LetterChilds>> all = Letters();
  // For "tea" and the letters "a" and "t" this finds "t"; "a" is then switched off.
  auto next = std::ranges::find_if(all, [this](const Ref<LetterChilds>& letter) {
    return inputName.starts_with(letter->triggerLetter->object().Get<Letter>()->thisLetter);
  });
  if (next == all.end()) return;
  // Only a letter that wakes is laid in place. One that is active already stays where it is, even
  // if it has been pulled a little.
  if (!(*next)->object().active()) (*next)->masterLetter->SetPosition(place_);
  for (const Ref<LetterChilds>& letter : all) letter->object().SetActive(letter == *next);
}

void PressMachine::ActivatePressMachine() {
  if (!std::exchange(machineActive, true)) OpenDoors(0, doors.size());
}
void PressMachine::OpenRead() { OpenDoors(1, doors.size()); }

void PressMachine::CloseLetterDoor() {
  if (!doors.empty()) doors[0]->SetTrigger("close");
}

void PressMachine::ChangeInputName(const std::string& word) {
  inputName = word;
  for (const Ref<Animator>& door : doors) door->SetTrigger("change");
}

void PressMachine::ChangeLetter(const Ref<Animator>& door) {
  ShowLetter(door);
  Ref<LetterChilds> letter = Stamped();
  // With no active letter this is false, so a new word can still bring one.
  bool held = letter && letter->masterLetter == World::letterBeingTouched;
  if (door == doors[0] && !theLetterIsOutOfPress && !held) SwitchLetters();
}

// A word may be shorter than the press.
void PressMachine::ShowLetter(const Ref<Animator>& door) const {
  auto number = std::find(doors.begin(), doors.end(), door) - doors.begin();
  SpriteRenderer& plate = *door->object().Child("plate")->Get<SpriteRenderer>();
  // For "cat" on five doors, plates 0 to 2 show and 3 and 4 are off. The test also keeps the next
  // line from reading past the end of the word.
  plate.SetEnabled(number < std::ssize(inputName));
  if (plate.enabled()) plate.sprite = Load<Sprite>(std::string("letters/") + inputName[number]);
}

void PressMachine::OpenDoors(size_t first, size_t last) const {
  // The bound is cut to the doors there are, so a press without doors can be told to open the
  // first one and nothing happens.
  for (size_t door = first; door < std::min(last, doors.size()); ++door)
    doors[door]->SetTrigger("open");
}

void PressMachine::ChangeLettersLayerOrder() {
  if (Ref<LetterChilds> letter = Stamped()) Layer(*letter, 0);
}

void PressMachine::Check(Proof& proof) {
  proof.Expect(doors.size() >= inputName.size() || doors.empty(), "doors",
               "one for each letter of its word");
  for (const Ref<Animator>& door : doors) {
    proof.ExpectParameter(door, "open", "doors");
    proof.ExpectParameter(door, "close", "doors");
    proof.Expect(door && door->object().Child("plate"), "doors", "a \"plate\" on each");
  }
}
