/*
 * Builds a row of teleporters, pairs each with a place to come out, and runs them as one. Create
 * makes slots and places and hands the slots to ConfigureTeleporters, which numbers them; a row
 * without a slot template gets them through Configure instead. Switching, asking and starting all
 * work on the list filled there, so before that they find an empty row. teleportIsBusy holds off a
 * start and can be lifted again, while shutDownForever also blocks the methods that would lift it.
 */
#include "game/machines/teleporter_configurator.h"

#include "engine/physics/collider.h"
#include "engine/resources/limits.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "game/machines/teleporter.h"
#include "game/sound/audio.h"
#include "game/words/letter_behaviour.h"

COMPONENTS(TeleporterConfigurator);
const Limits<TeleporterConfigurator> limits{{"count", 1, 20}};

// From the left, the middle of the row at its place.
void TeleporterConfigurator::Create() {
  if (!slot) return;  // its trigger has them
  std::vector<Ref<Object>> slots;
  // Half the row's length to the left: 4 slots 2.25 apart stand at -3.375, -1.125, 1.125 and
  // 3.375.
  float left = -apart * static_cast<float>(count - 1) / 2;
  for (int i = 0; i < count; ++i) {
    Ref<Object> made = Instantiate(slot);
    made->SetParent(object(), Keep::LocalPose);
    made->transform().SetLocalPosition(vec2(left + apart * static_cast<float>(i), 0));
    // Extra width on the left (x) and right (y), for the end slots only; with apart below 0 the
    // first slot is the rightmost, hence the swap.
    vec2 more{i == 0 ? beyond : 0, i == count - 1 ? beyond : 0};
    if (apart < 0) std::swap(more.x, more.y);
    made->Get<Teleporter>()->teleporterRadius = std::abs(apart) / 2;
    made->Get<Teleporter>()->beyond = more;
    BoxCollider& box = *made->Get<BoxCollider>();
    // Shifting by half the difference keeps the inner edge in place: 2 apart with 1 beyond, the
    // first box is 3 wide and moves 0.5 to the left.
    box.SetSize({std::abs(apart) + more.x + more.y, box.size.y});
    box.SetOffset(box.offset + vec2((more.y - more.x) / 2, 0));
    slots.push_back(made);
    // Places that were set beforehand are kept, and a list that is too short is filled up from
    // here.
    if (std::ssize(teleportPositions) > i) continue;
    Ref<Object> place = MakeObject("exit", object());
    // With 4 slots and crossing, slot 0 comes out in column 3 and slot 3 in column 0.
    int column = crossing ? count - 1 - i : i;
    place->transform().SetLocalPosition(
        exit + vec2(left + apart * static_cast<float>(column), Teleporter::kLetterAboveFloor));
    teleportPositions.emplace_back(place->transform());
  }
  ConfigureTeleporters(slots);
}

void TeleporterConfigurator::GetTeleportPositions() {
  teleportPositions.clear();
  for (Object* place : object().children()) teleportPositions.emplace_back(place->transform());
}

void TeleporterConfigurator::ConfigureTeleporters(const std::vector<Ref<Object>>& slots) {
  // Must stay a fallback: Create has hung the slots themselves among the children, and they would
  // be taken for places.
  if (teleportPositions.empty()) GetTeleportPositions();
  teleporters.clear();
  for (const Ref<Object>& object : slots) {
    Ref<Teleporter> teleporter = object->Get<Teleporter>();
    if (!teleporter) continue;
    // Counts only what has a Teleporter, so an object without one uses up no place.
    size_t number = teleporters.size();
    teleporter->teleportWatcher = this;
    if (number < teleportPositions.size()) teleporter->teleportPosition = teleportPositions[number];
    if (Ref<Audio_Teleporter> voice = object->GetBelow<Audio_Teleporter>(Include::Everything))
      voice->teleporterIndex = static_cast<int>(number);
    // The row can only add this; a slot that has it set by itself keeps it.
    teleporter->reconfigureLetterO |= reconfigureLetterO;
    teleporters.push_back(teleporter);
  }
  EnableTeleporters(!deactivatedAtStart);
}

void TeleporterConfigurator::Check(Proof& proof) {
  proof.Expect(!slot || count > 0, "count", "at least one");
  // An exit left at 0 passes only if the first place was given and not made by Create.
  proof.Expect(!slot || exit != vec2(0) || teleportPositions.at(0)->object().name() != "exit",
               "exit", "a place where letters come out");
}

// ---- on, off and busy

void TeleporterConfigurator::EnableTeleporters(bool on) {
  for (const Ref<Teleporter>& teleporter : teleporters)
    if (teleporter->teleporterActive != on) teleporter->EnableTeleporter(on);
}
Routine TeleporterConfigurator::EnableTeleportersIn(float waitTime, bool on) {
  co_await Seconds(waitTime);
  EnableTeleporters(on);
}

void TeleporterConfigurator::SetTeleporterBusy() {
  teleportIsBusy = true;
  for (const Ref<Teleporter>& teleporter : teleporters) teleporter->SetTeleporterBusy(true);
}
void TeleporterConfigurator::SetTeleporterNotBusy() {
  if (shutDownForever) return;
  teleportIsBusy = false;
  AllTeleportersGoToNotBusy();
}
// Changes the row's own flag alone; the slots are not told.
void TeleporterConfigurator::TeleporterBusy(bool busy) {
  if (!shutDownForever) teleportIsBusy = busy;
}

Routine TeleporterConfigurator::AllTeleportersGoToBusy(float waitTime) {
  co_await Seconds(waitTime);
  for (const Ref<Teleporter>& teleporter : teleporters) teleporter->GoToBusy();
}
void TeleporterConfigurator::AllTeleportersGoToNotBusy() {
  if (shutDownForever) return;
  for (const Ref<Teleporter>& teleporter : teleporters) teleporter->GoToNotBusy();
}

// ---- what its slots ask

void TeleporterConfigurator::CheckAllSlots() {
  // A snapshot, good until the next call; it is true for an empty row.
  allSlotsWithLetters =
      std::all_of(teleporters.begin(), teleporters.end(),
                  [](const Ref<Teleporter>& one) { return one->onTeleportingPosition; });
}
bool TeleporterConfigurator::AnyLetterTouchedFromAllTeleporters() const {
  return std::any_of(teleporters.begin(), teleporters.end(),
                     [](const Ref<Teleporter>& one) { return one->AnyLetterTouched(); });
}
bool TeleporterConfigurator::AllTeleportersAreFree() const {
  return std::any_of(teleporters.begin(), teleporters.end(),
                     [](const Ref<Teleporter>& one) { return one->IsFree(); });
}

bool TeleporterConfigurator::AnyHoldsLetter() const {
  return std::any_of(teleporters.begin(), teleporters.end(),
                     [](const Ref<Teleporter>& one) { return !one->IsFree(); });
}

Ref<LetterBehaviour> TeleporterConfigurator::ShareOf(const Teleporter& slot) const {
  auto x = [](const auto& thing) { return thing->transform().position().x; };
  std::vector<Ref<LetterBehaviour>> letters;
  for (const Ref<Teleporter>& one : teleporters)
    letters.insert(letters.end(), one->letters().begin(), one->letters().end());
  if (letters.size() < teleporters.size()) return nullptr;
  std::ranges::sort(letters, {}, x);
  // A slot of this row has at most size - 1 others to its left, so the index stays within the
  // letters. With slots at -2, 0, 2 and letters at -1.5, -0.8, 0.3, the middle slot gets the one
  // at -0.8.
  auto before = std::ranges::count_if(
      teleporters, [&](const Ref<Teleporter>& one) { return x(one) < x(&slot); });
  return letters[before];
}

void TeleporterConfigurator::StartAllLettersTelePort() {
  // The test for an empty row also guards teleporters[0] below, whose duration stands for the
  // whole row.
  if (teleportIsBusy || shutDownForever || teleporters.empty()) return;
  for (const Ref<Teleporter>& teleporter : teleporters) teleporter->StartLetterTelePort();
  // After their letters, which wait as long and were sent first.
  CallIn(teleporters[0]->teleportDuration, &TeleporterConfigurator::TeleportFinished);
}
