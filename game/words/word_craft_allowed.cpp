// What the words of a check do, and above all: which of them drive the things of the segment.
#include "game/flow/menu.h"
#include "game/hero/hero_controller.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/sonar.h"
#include "game/words/word_craft.h"
#include "game/words/word_switches.h"
#include "game/world/assets.h"
#include "game/world/world.h"

namespace {

constexpr float kReach = 25;  // how far from its word a thing may stand
constexpr float kDestroyCopyIn = 2;
constexpr const char* kWarmUpWord = "bb";  // the menu's; it is meant for nothing

enum { kWorksSound = 0, kHeavySound = 2, kTooFarSound = 3 };  // of the mixer's table

// Heavy words have a sound of their own and no mark above them.
bool IsHeavy(const std::vector<std::string>& words) {
  auto heavy = [](const std::string& word) {
    return word == "solid" || word == "steel" || word == "heavy";
  };
  return std::any_of(words.begin(), words.end(), heavy);
}

bool HeroCarriesLetter() {
  Ref<HeroController> hero = World::myHeroController;
  return hero && hero->liftedLetter && World::letterLifted &&
         hero->liftedLetter->object().Child(0) == &World::letterLifted->object();
}

Ref<Transform> CenterLetter(const WordCraft::Letters& letters) {
  return letters[letters.size() / 2]->masterTransform;
}

}  // namespace

std::vector<std::string> WordCraft::Alternatives(const std::string& entry) {
  std::vector<std::string_view> words = Split(entry, "-");
  return {words.begin(), words.end()};
}

void WordCraft::CompareWords() {
  CompareSpecialWords();
  OfferFoundWords();
  entries_.resize(allowedWords.size());
  for (int i = 0; i < allowedWords.size(); ++i) CompareAllowedWord(i);
  just_words_lit_.resize(justWords.size());
  for (int i = 0; i < justWords.size(); ++i) CompareJustWord(i);
}

void WordCraft::CompareSpecialWords() {
  Ref<HeroController> hero = World::myHeroController;
  for (int i = 0; DoesIndexStillExist(i); ++i) {
    const std::string& word = horizontalWordCrafts[i];
    if (TransformerWordcraft(word) && !HeroCarriesLetter()) SwitchSpecialWordCrafts(word, i);
    CheckLightWord(i);
    CheckWorldEasterEggs(i);
    if (hero && hero->heroIsgrounded) CheckHeroEasterEggs(i);
  }
  DarkenBrokenLightWords();
  ResetBrokenEasterEggs();
}

void WordCraft::SwitchSpecialWordCrafts(const std::string& word, int hWcI) {
  bool escape = word == "escape", rain = word == "rain";
  if ((escape && !Menu::IsIn(1, 8)) || (rain && !Menu::IsIn(2, 10))) return;
  FixLetters(horizontalWordsLetters[hWcI]);
  if (escape) {
    FloatingLoopHole(hWcI);
  } else if (rain) {
    Ref<Object> cloud = AnimationContainer(hWcI, "Rain_Cloud_CH_2");
    AvoidResetOnDeath(hWcI);
    WordCraftAndParentToAnimationContainers(cloud, hWcI, 0.3f, true, true, true);
  } else {
    BuildMonster(word, hWcI);
  }
}

void WordCraft::CompareAllowedWord(int entry) {
  const std::string words = allowedWords[entry];  // the thing may change the list while it acts
  Ref<Object> thing = entry < staticWCAssets.size() ? staticWCAssets[entry] : nullptr;
  Ref<Assets> asset = AssetScript(thing);
  bool crafted = false;
  if (asset && words != kWarmUpWord) {
    if (asset->wordCraftWords.empty()) asset->wordCraftWords = Alternatives(words);
    FollowWord(*asset);
    for (int i = 0; DoesIndexStillExist(i); ++i) {
      if (!DrivesThing(entry, *asset, i)) continue;
      crafted = true;
      ResetEasterEggsIndexes(i);
      if (words != "ongine") allowedWordsList.push_back(horizontalWordsLetters[i]);

      const Letter& first = *horizontalWordsLetters[i][0];
      bool near = IsInReach(*thing, i);
      if (!entries_[entry].activated ||
          (near ? first.horizontalWCToFarIndex : first.horizontalWCIndex) != -1)
        ShowReach(entry, i, near);
      Ref<Sonar> mark = entries_[entry].mark;
      if (mark && mark->hWcI >= 0) mark->PassHWcI(asset->hWcI);
    }
  }
  if (!crafted) ResetWordCraft(entry);
}

// Words have new numbers in every check.
void WordCraft::FollowWord(Assets& asset) {
  Ref<Letter> first = asset.firstWCLetter;
  int word = first ? first->horizontalListIndex : -1;
  bool stands = word >= 0 && horizontalWordCrafts[word] == asset.usedWcWord &&
                horizontalWordsLetters[word][0] == first;
  asset.hWcI = stands ? word : -1;
}

// A thing goes by one word at a time: the first that was spelled, until another of its words is
// spelled nearer by. It tolerates no second copy.
bool WordCraft::DrivesThing(int entry, Assets& asset, int hWcI) {
  const std::string& word = horizontalWordCrafts[hWcI];
  std::vector<std::string>& words = asset.wordCraftWords;
  if (std::find(words.begin(), words.end(), word) == words.end()) return false;

  auto copies = [](const std::string& of) {
    return static_cast<int>(
        std::count(horizontalWordCrafts.begin(), horizontalWordCrafts.end(), of));
  };
  float distance = std::abs(asset.transform().position().x - WordCenter(hWcI).x);
  if (!asset.usedWcWord.empty()) {
    int count = copies(asset.usedWcWord);
    bool lost = asset.hWcI < 0 || count < asset.wordcraftedWordsCount;
    bool nearer = word != asset.usedWcWord && distance < asset.distanceToWcWord;
    if (lost || nearer) ResetWordCraft(entry);
    asset.wordcraftedWordsCount = count;
  }
  if (entries_[entry].activated) {
    if (Menu::IsIn(3, 3) || word != asset.usedWcWord || hWcI == asset.hWcI) return true;
    for (const Ref<Letter>& letter : horizontalWordsLetters[hWcI])
      letter->letterBehaviour->DestroyLetter(kDestroyCopyIn, "destroy");
    return false;
  }
  asset.usedWcWord = asset.activationWordCraft = word;
  asset.hWcI = hWcI;
  asset.firstWCLetter = horizontalWordsLetters[hWcI][0];
  asset.distanceToWcWord = distance;
  asset.wordcraftedWordsCount = copies(word);
  std::stable_partition(words.begin(), words.end(),
                        [&word](const std::string& other) { return other == word; });
  return true;
}

bool WordCraft::IsInReach(const Object& thing, int hWcI) {
  vec3 center = WordCenter(hWcI);
  Ref<WCDistanceTrigger> places = thing.Get<WCDistanceTrigger>();
  if (!places || places->volumeTriggers.empty())
    return glm::distance(center, thing.transform().position()) <= kReach;
  Bounds reach{vec2(center) - kReach, vec2(center) + kReach};
  return std::any_of(
      places->volumeTriggers.begin(), places->volumeTriggers.end(),
      [&reach](const Ref<Collider>& place) { return place && reach.Overlaps(place->bounds()); });
}

// The thing begins to act, or the word shows that it stands too far away for that.
void WordCraft::ShowReach(int entry, int hWcI, bool near) {
  const std::string words = allowedWords[entry];
  const Letters& letters = horizontalWordsLetters[hWcI];
  bool first = !entries_[entry].activated, heavy = IsHeavy(Alternatives(words));
  entries_[entry].activated = true;

  if (near || !first)
    ActivateAsset(staticWCAssets[entry], near, horizontalWordCrafts[hWcI], CenterLetter(letters));
  if (!first) SwitchReach(entry, near);
  else if (near) PassWcIndex(letters, entry);
  else PassWcToFarIndex(letters, entry);
  AnimateLetters(letters, near ? "activate" : "justWord", 0, !near);
  PlayWordCraftSound(!near ? kTooFarSound : heavy ? kHeavySound : kWorksSound, WordCenter(hWcI));

  bool bossFight = words == "ongine" && World::GetMemorizedPhase() >= 0;
  if ((first || !near) && !heavy && !bossFight && !IsGoldenSonarAssigned(hWcI))
    InstantiateWcSonar(entry, hWcI);
  if (entries_[entry].mark) entries_[entry].mark->ShowReach(near);

  if (words == "escape" && first && near) {
    SwitchSpecialWordCrafts(words, hWcI);
    RemoveLettersFromWordCraft(hWcI, true, 1, false);
  }
}

void WordCraft::ResetWordCraft(int entry) {
  if (!entries_[entry].activated) return;
  DarkenEntry(entry);

  Ref<Object> thing = entry < staticWCAssets.size() ? staticWCAssets[entry] : nullptr;
  Ref<Assets> asset = AssetScript(thing);
  if (!asset) return;
  ActivateAsset(thing, false, "", nullptr);
  asset->usedWcWord.clear();
  asset->hWcI = -1;
  asset->firstWCLetter = nullptr;
  asset->wordcraftedWordsCount = -1;
}

void WordCraft::DarkenEntry(int entry) {
  Entry& state = entries_.at(entry);
  if (!state.activated) return;
  state.activated = false;
  if (state.mark) state.mark->ResetHWcI();
  ResetLetters(&Letter::horizontalWCIndex, entry, "activate");
  ResetLetters(&Letter::horizontalWCToFarIndex, entry, "justWord");
}

void WordCraft::ResetWCForObject(int index) {
  if (index >= std::ssize(allowedWordsBackup) || allowedWords.Contains(allowedWordsBackup[index]))
    return;
  allowedWords[index] = allowedWordsBackup[index];
  for (const std::string& word : Alternatives(allowedWords[index])) RemoveFromJustWords(word);
}

void WordCraft::PassRespawnedAssets(List<Ref<Object>> things) {
  staticWCAssets = std::move(things);
  for (int i = 0; i < std::ssize(entries_); ++i) DarkenEntry(i);
}

void WordCraft::ResetAllowedWords() {
  allowedWords = List<std::string>(savedAllowedWords);
  for (const std::string& word : allowedWords) RemoveFromJustWords(word);
}

void WordCraft::ResetAllWcSonars() {
  for (Entry& entry : entries_)
    if (entry.mark) entry.mark->ResetHWcI();
}
