// Which letters his board offers in the last fight: those of three good words, or of a bad one that
// he can turn round, and none that would let him say again what he has said.
#include <algorithm>

#include "engine/random.h"
#include "game/fight/fenrir_fight.h"
#include "game/foundation/text_tools.h"
#include "game/machines/use_machine.h"
#include "game/machines/use_machine_configuration.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"
#include "game/words/word_monster.h"

namespace {

using Words = std::vector<std::string>;
constexpr size_t kTubes = 4;  // and as many letters has a word
constexpr size_t kDealt = 3;  // words at a time, so that he has a choice
constexpr size_t kOnTheSlate = 20;
constexpr int kTooFew = 7;  // good words: he begins anew with all of them

Words OfFourLetters(const WordList& list) {
  Words words;
  for (const std::string& word : list)
    if (word.size() == kTubes) words.push_back(word);
  return words;
}

Words WordsLeft() {
  auto& left = World::bossFightGoldenWords;
  if (left.size() <= kTooFew) {
    World::bossFightUsedGoldenWords = {};
    left = {};
    for (const std::string& word : FenrirFight::WordsOnTheSlate()) left.push_back(word);
  }
  return {left.begin(), left.end()};
}

bool CanBeSpelled(const std::string& word, const std::string& letters) {
  return std::all_of(word.begin(), word.end(),
                     [&](char letter) { return letters.find(letter) != letters.npos; });
}

template <class List>
bool CanSayOneOf(const List& words, const std::string& letters) {
  return std::any_of(words.begin(), words.end(),
                     [&](const std::string& word) { return CanBeSpelled(word, letters); });
}
bool CanSayAgain(const std::string& letters) {
  return CanSayOneOf(World::bossFightUsedGoldenWords, letters);
}

// The last word that is left always stands, so it ends.
std::string Draw(Words left, const Words& kept) {
  std::string letters;
  for (size_t dealt = 0; dealt < kDealt && !left.empty();) {
    size_t i = static_cast<size_t>(Random::Int(0, static_cast<int>(left.size())));
    std::string with_it = letters + left[i];
    bool last = left.size() == 1;
    if (!last) left.erase(left.begin() + static_cast<std::ptrdiff_t>(i));
    if ((CanSayAgain(with_it) || CanSayOneOf(kept, with_it)) && !last) continue;
    letters = with_it;
    ++dealt;
  }
  return myClasses::StringManager::GetUniqueLettersFromWords(letters);
}

}  // namespace

std::vector<std::string> FenrirFight::GoldenWords() {
  return OfFourLetters(WordCraft::goldenWords);
}
std::vector<std::string> FenrirFight::WordsOnTheSlate() {
  Words words = GoldenWords();
  words.resize(std::min(words.size(), kOnTheSlate));
  return words;
}
std::vector<std::string> FenrirFight::BadWords() { return OfFourLetters(WordCraft::badWords); }
bool FenrirFight::Tastes(const std::string& word) {
  return WordCraft::badWords.IndexOf(word) >= 0 || Register<WordMonster>::Find(word);
}

Words FenrirFight::WordsForLater() const {
  Words words;
  for (const FenrirFightPhase* phase : {&phase1, &phase2, &phase3})
    for (const std::string& word : GoldenWords())
      if (phase != &CurrentPhase() && CanBeSpelled(word, phase->turns)) words.push_back(word);
  return words;
}

void FenrirFight::ReconfigureUseMachine() {
  useMachine->bossFightSpawningLetters = false;
  const std::string& turns = CurrentPhase().turns;
  bool is_new = !turns.empty() && !CanSayAgain(turns);
  useMachineConfigurator->allowedWords = is_new ? turns : Draw(WordsLeft(), WordsForLater());
  useMachineConfigurator->Run(useMachineConfigurator->ReconfigureUseMachine(useMachine));
}
