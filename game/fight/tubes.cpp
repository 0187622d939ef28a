/*
 * Reads the letters in the tubes as one word, judges it and queues it for the fight.
 * StartAllLettersTelePort takes the letters from left to right, and OnWordWasDetected passes the
 * word on with its kind. A golden word is then struck from the list in World, together with its
 * twin. What the tubes show is separate from this: SetWordText and SetWordColor change only the
 * sprites in tubeLetters.
 */
#include "game/fight/tubes.h"

#include <algorithm>

#include "engine/time/time.h"
#include "game/foundation/random_tools.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"

COMPONENTS(TeleporterFenrir, TeleporterConfiguratorFenrir);

namespace {

constexpr float kOnItsWay = 8;  // seconds at most

// For it they are the same word.
constexpr const char* kTwins[][2] = {{"life", "live"}, {"save", "safe"}};

constexpr Color kGold{1, 0.745f, 0.27f};
constexpr Color kRed{1, 0.416f, 0.235f};
constexpr Color kInk{0.106f, 0.102f, 0.082f};
// The index is the number of the WordType, so the order here must follow that enum.
constexpr Color kColors[] = {kGold, kRed, kRed, kInk};  // by the kind of word

}  // namespace

// ---- one word at a time --------------------------------------------------------------------

void TeleporterConfiguratorFenrir::Expect() {
  // Called at 100 seconds, it makes IsExpecting true until just before 108; another call counts
  // the 8 seconds anew. Letters already in the tubes are destroyed, so they can't mix with the
  // word to come.
  expects_until_ = Time::now() + kOnItsWay;
  for (const Ref<Teleporter>& tube : teleporters) tube->DestroyLetters();
}
bool TeleporterConfiguratorFenrir::IsExpecting() const { return Time::now() < expects_until_; }

void TeleporterConfiguratorFenrir::StartAllLettersTelePort() {
  TeleporterConfigurator::StartAllLettersTelePort();
  // Sorted as a copy, so teleporters keeps its own order. Tubes at 3, 1, 4 and 2 that hold v, s, e
  // and a are read as "save".
  std::vector<Ref<Teleporter>> tubes = teleporters;
  std::sort(tubes.begin(), tubes.end(), [](const Ref<Teleporter>& a, const Ref<Teleporter>& b) {
    return a->transform().position().x < b->transform().position().x;
  });
  std::string word;
  for (const Ref<Teleporter>& tube : tubes) word += tube->GetLetterCharacter();
  // Kept in a variable because the search and the comparison with end() must use the same list.
  const std::vector<std::string> golden = FenrirFight::GoldenWords();
  if (std::ranges::find(golden, word) != golden.end()) {
    OnWordWasDetected(word, FenrirFight::WordType::GOLDEN);
    Use(word);
  } else {
    OnWordWasDetected(word, FenrirFight::Tastes(word) ? FenrirFight::WordType::BAD
                                                      : FenrirFight::WordType::WRONG);
  }
}

void TeleporterConfiguratorFenrir::OnWordWasDetected(const std::string& word,
                                                     FenrirFight::WordType type) {
  // A golden word is marked like one from his own board, whichever spawnsor is active.
  bool his = fenrirFight->activeSpawnsorType == FenrirFight::HERO;
  fenrirFight->EnqueueWordType({word, type, his || type == FenrirFight::WordType::GOLDEN});
}

// His board won't offer it again.
void TeleporterConfiguratorFenrir::Use(const std::string& word) {
  // The twin goes as well, in either direction: after "life", "live" is also removed and noted as
  // used, though nobody has said it.
  auto use = [](const std::string& said) {
    World::bossFightGoldenWords.Remove(said);
    World::bossFightUsedGoldenWords.push_back(said);
  };
  use(word);
  for (const auto& [one, other] : kTwins) {
    if (word == one) use(other);
    if (word == other) use(one);
  }
}

// The tube lets go of the letter before destroying it, so a second call finds nothing to do.
void TeleporterFenrir::AfterTeleportation() {
  if (Ref<LetterBehaviour> letter = std::exchange(thisLetterBehaviour, nullptr))
    letter->DestroyLetter(0, "destroy");
}

// ---- what is seen in them ------------------------------------------------------------------

void TeleporterConfiguratorFenrir::SetWordText(const std::string& wordText) {
  // Needs a letter for each sprite: substr throws when i is past the end of the text. Letters
  // beyond the last sprite aren't shown.
  for (size_t i = 0; i < tubeLetters.size(); ++i)
    tubeLetters[i]->sprite = Load<Sprite>("lights/" + wordText.substr(i, 1));
}

void TeleporterConfiguratorFenrir::SetWordColor(FenrirFight::WordType type) {
  for (const Ref<SpriteRenderer>& letter : tubeLetters)
    letter->color = kColors[static_cast<int>(type)];
}

void TeleporterConfiguratorFenrir::AllTeleportersGoToNotBusy() const {
  for (const Ref<Teleporter>& tube : teleporters) tube->GoToNotBusy();
}

// Doesn't ask whether the tube is busy.
Ref<Teleporter> TeleporterConfiguratorFenrir::AnyTube() const {
  return myClasses::MyRandom::RandomElement(teleporters);
}
