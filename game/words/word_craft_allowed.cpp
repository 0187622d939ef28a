// Allowed words: which of them drive the things of the segment.
#include "game/foundation/text_tools.h"
#include "game/play/rules.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/own_word.h"
#include "game/words/sonar.h"
#include "game/words/word_craft.h"
#include "game/words/word_switches.h"
#include "game/world/assets.h"

namespace {

constexpr float kReach = 25;  // how far from its word a thing may stand
constexpr float kDestroyCopyIn = 2;

template <class T>
bool IsOneOf(const T& one, const std::vector<T>& all) {
  return std::find(all.begin(), all.end(), one) != all.end();
}

// "up-down" means either word.
bool Means(std::string_view entry, std::string_view word) {
  // For "up-down" the first pass cuts out "up" (begin 0, end 2) and the second "down" (begin 3,
  // end npos), which also ends the loop. Whole words alone match, so "own" isn't found in it.
  for (size_t begin = 0, end = 0; end != entry.npos; begin = end + 1) {
    end = entry.find('-', begin);
    if (entry.substr(begin, end - begin) == word) return true;
  }
  return false;
}

bool IsCarved(const Ref<Letter>& letter) { return letter && letter->carved(); }

float Aside(const Assets& thing, int word) {
  return std::abs(thing.transform().position().x - WordCraft::WordCenter(word).x);
}

// Of two middle letters it takes the later one: index 2 for four letters as for five. The list
// must not be empty.
Ref<Transform> CenterLetter(const WordCraft::Letters& letters) {
  return letters[letters.size() / 2]->masterTransform;
}

}  // namespace

std::vector<std::string> WordCraft::Alternatives(const std::string& entry) {
  std::vector<std::string_view> words = Split(entry, "-");
  return {words.begin(), words.end()};
}

// Here, or did so until it was done.
bool WordCraft::DrivesAThing(const std::string& word) {
  return std::ranges::any_of(allowedWordsBackup,
                             [&word](const std::string& entry) { return Means(entry, word); });
}

bool WordCraft::IsScenery(const Letters& letters) { return std::ranges::all_of(letters, IsCarved); }

// A word is refused when things go by it and none of them is in reach. With one such thing 10 away
// and another 80 away it passes; with the far one alone it is refused. A word without a thing
// isn't refused.
bool WordCraft::IsRefused(int hWcI) const {
  if (ActsAnywhere(horizontalWordCrafts[hWcI])) return false;
  bool drives = false;
  for (int entry = 0; entry < std::min(allowedWords.size(), staticWCAssets.size()); ++entry) {
    Ref<Object> thing = staticWCAssets[entry];
    if (!thing || !Means(allowedWords[entry], horizontalWordCrafts[hWcI])) continue;
    if (IsInReach(*thing, WordCenter(hWcI))) return false;
    drives = true;
  }
  return drives;
}

// Brings one entry up to date with the words of this check: it collects those that could drive the
// thing, chooses one, ends the old state if the choice has changed, and calls ShowReach when the
// reach differs from the last one. What is known between checks lives in entries_[entry].
void WordCraft::CompareAllowedWord(int entry) {
  const std::string& words = allowedWords[entry];
  Ref<Object> thing = entry < staticWCAssets.size() ? staticWCAssets[entry] : nullptr;
  Ref<Assets> asset = AssetScript(thing);
  if (!asset) return ResetWordCraft(entry);
  if (!asset->ready()) return;  // a thing that was made anew hears of its word in the next check
  // ChooseWord reads the thing from the entry, so it is set before that call.
  entries_[entry].thing = thing;

  static std::vector<int> spelled;  // keeps its memory
  spelled.clear();
  for (int i = 0; DoesIndexStillExist(i); ++i)
    if (Means(words, horizontalWordCrafts[i]) && !IsScenery(horizontalWordsLetters[i]))
      spelled.push_back(i);
  int word = ChooseWord(entries_[entry], spelled);
  // number() still tells of the word from the last check. A copy that has gone since DestroyCopies
  // counted ends the state too, and the thing then starts anew below with the chosen word.
  if (word != entries_[entry].number() || CountCopies(entry) < entries_[entry].copies)
    ResetWordCraft(entry);
  // When the word has broken, number() and the choice are both -1, so comparing them above shows
  // no difference.
  if (word < 0) return ResetWordCraft(entry);

  for (int i : spelled) {
    if (i != word && horizontalWordCrafts[i] == horizontalWordCrafts[word] &&
        !Holds(Rule::heavy_words))
      continue;
    ResetEasterEggsIndexes(i);
    if (OwnWord::Of(horizontalWordCrafts[i]).holds_together)
      HoldTogether(horizontalWordsLetters[i]);
  }
  // Measured at the start alone: ChooseWord holds later words against this distance, even if the
  // thing has moved since.
  if (entries_[entry].reach == Reach::None) entries_[entry].distance = Aside(*asset, word);
  Reach reach = IsInReach(*thing, WordCenter(word)) ? Reach::Near : Reach::TooFar;
  if (entries_[entry].reach != reach) ShowReach(entry, word, reach == Reach::Near);
  Ref<Sonar> mark = entries_.at(entry).mark;
  if (mark && mark->hWcI >= 0) mark->PassHWcI(word);
}

// Words have new numbers in every check.
int WordCraft::Entry::number() const {
  // A word is known again by its first letter and its spelling. If "up" goes from number 3 to 2,
  // this gives 2; if another letter turns it into "cup" or "ups", it gives -1.
  Ref<Letter> first = letters.empty() ? nullptr : letters[0];
  std::optional<int> now = first ? WordOf(*first) : std::nullopt;
  bool stands =
      now && horizontalWordCrafts[*now] == word && horizontalWordsLetters[*now][0] == first;
  return stands ? *now : -1;
}

const WordCraft::Entry* WordCraft::EntryOf(const Object& thing) {
  auto is_its = [&thing](const Entry& entry) {
    Ref<Assets> asset = AssetScript(entry.thing);
    return asset && &asset->object() == &thing;
  };
  auto found = std::ranges::find_if(entries_, is_its);
  return found == entries_.end() ? nullptr : &*found;
}

// A thing goes by one word at a time. One in reach wins over one that is too far away; else it is
// the first that was spelled, until another of its words is spelled nearer by.
int WordCraft::ChooseWord(const Entry& entry, const std::vector<int>& spelled) {
  int chosen = IsOneOf(entry.number(), spelled) ? entry.number() : -1;
  float distance = entry.distance;
  for (int word : spelled) {
    float aside = Aside(*AssetScript(entry.thing), word);
    if (chosen >= 0) {
      bool near = IsInReach(*entry.thing, WordCenter(word)),
           chosen_near = IsInReach(*entry.thing, WordCenter(chosen)),
           other = horizontalWordCrafts[word] != horizontalWordCrafts[chosen];
      // If both are near or both too far, a different word with a smaller distance takes over:
      // against "up" at 10 a "down" at 6 wins, a second "up" at 6 doesn't. Otherwise the one in
      // reach wins, whatever the distances.
      if (near == chosen_near ? !other || aside >= distance : !near) continue;
    }
    chosen = word;
    distance = aside;
  }
  return chosen;
}

// Those that drive another thing alone don't count.
int WordCraft::CountCopies(int entry) {
  // Of three copies, one driving this entry, one driving another and one free, this counts two:
  // the entry's own word is included.
  const Entry& own = entries_[entry];
  int copies = 0;
  for (int i = 0; DoesIndexStillExist(i); ++i) {
    const Ref<Letter>& first = horizontalWordsLetters[i][0];
    auto goes_by = [&first](const Entry& other) {
      return !other.letters.empty() && other.letters[0] == first;
    };
    if (horizontalWordCrafts[i] == own.word && !IsScenery(horizontalWordsLetters[i]) &&
        (goes_by(own) || std::none_of(entries_.begin(), entries_.end(), goes_by)))
      ++copies;
  }
  return copies;
}

// A thing tolerates no second copy of its word, unless that is a sign which was made whole.
void WordCraft::DestroyCopies() {
  // The counts are stored before the early return, since CompareAllowedWord needs them in the next
  // check under heavy_words too.
  for (int entry = 0; entry < std::ssize(entries_); ++entry) {
    Entry& state = entries_[entry];
    state.copies = state.reach == Reach::None ? 0 : CountCopies(entry);
  }
  if (Holds(Rule::heavy_words)) return;
  for (int i = 0; DoesIndexStillExist(i); ++i) {
    const Letters& letters = horizontalWordsLetters[i];
    auto goes_by = [&letters](const Entry& entry) {
      return !entry.letters.empty() && entry.letters[0] == letters[0];
    };
    auto has_another = [i](const Entry& entry) {
      return entry.reach != Reach::None && entry.word == horizontalWordCrafts[i];
    };
    if (std::any_of(entries_.begin(), entries_.end(), goes_by) ||
        std::none_of(entries_.begin(), entries_.end(), has_another) ||
        std::ranges::any_of(letters, IsCarved))
      continue;
    // The loop walks a copy, which stays whole even if destroying a letter changes the word lists.
    for (const Ref<Letter>& letter : Letters(letters))
      if (letter) letter->letterBehaviour->DestroyLetter(kDestroyCopyIn, "destroy");
  }
}

bool WordCraft::IsInReach(const Object& thing, vec3 word) {
  Ref<WCDistanceTrigger> places = thing.Get<WCDistanceTrigger>();
  // Without volumes the thing's own position must lie within 25 in a straight line. With volumes,
  // one of them must overlap a square that reaches 25 to each side, so a small one 20 across and
  // 20 up counts, although it is about 28 away.
  if (!places || places->volumeTriggers.empty())
    return glm::distance(word, thing.transform().position()) <= kReach;
  Bounds reach{vec2(word) - kReach, vec2(word) + kReach};
  return std::any_of(
      places->volumeTriggers.begin(), places->volumeTriggers.end(),
      [&reach](const Ref<Collider>& place) { return place && reach.Overlaps(place->bounds()); });
}

// The thing begins to act, or the word shows that it stands too far away for that.
void WordCraft::ShowReach(int entry, int hWcI, bool near) {
  const std::string word = horizontalWordCrafts[hWcI];
  const Letters letters = horizontalWordsLetters[hWcI];
  const OwnWord& own = OwnWord::Of(word);
  bool first = entries_[entry].reach == Reach::None;
  entries_[entry].reach = near ? Reach::Near : Reach::TooFar;
  entries_[entry].word = word;
  entries_[entry].letters = letters;

  // The thing hears of a start in reach and of a later change, but not of a word that is too far
  // away from the start, since nothing has to be ended then.
  if (near || !first) ActivateAsset(staticWCAssets[entry], near, word, CenterLetter(letters));
  MarkLetters(letters);
  if (!near && letters[0]->horizontalWCIndex != -1) return;  // it works for another thing
  // With shines at 0 the whole word lights up; with 3 its first three letters do. The number must
  // not exceed the length of the word.
  Letters shining(letters.begin(), letters.begin() + (own.shines ? own.shines : letters.size()));
  AnimateLetters(shining, near ? "activate" : "justWord", own.light, !near);
  if (near) ShowSleepers(word, letters);
  bool golden = IsGoldenSonarAssigned(hWcI);  // and heard as such when it appears
  if (!first || !golden)
    PlayWordCraftSound(!near ? "fail" : own.heavy ? "heavy" : "light", WordCenter(hWcI));

  bool marked = !own.heavy && (!own.marked || own.marked());
  if ((first || !near) && marked && !golden) InstantiateWcSonar(entry, hWcI);
  if (entries_[entry].mark) entries_[entry].mark->ShowReach(near);
  // This runs on a start in reach; a change from TooFar to Near doesn't run it.
  if (own.works && first && near) own.works(*this, hWcI);
}

void WordCraft::ResetWordCraft(int entry) {
  // Repeated calls end here, and so would one made while the thing is being switched off, because
  // DarkenEntry has set None by then.
  if (entries_[entry].reach == Reach::None) return;
  bool worked = entries_[entry].reach == Reach::Near;
  DarkenEntry(entry);

  Ref<Object> thing = entry < staticWCAssets.size() ? staticWCAssets[entry] : nullptr;
  if (worked) ActivateAsset(thing, false, std::string(entries_[entry].word), nullptr);
}

void WordCraft::BreakWordsWith(Letter& letter) {
  for (int i = 0; i < std::ssize(entries_); ++i)
    if (IsOneOf(Ref<Letter>(letter), entries_[i].letters)) ResetWordCraft(i);
}

// Clears the entry without telling its thing; ResetWordCraft does both. The letters are taken out
// of the entry before MarkLetters runs, so the entry no longer claims them, and number() gives -1
// from then on.
void WordCraft::DarkenEntry(int entry) {
  Entry& state = entries_.at(entry);
  if (state.mark) state.mark->ResetHWcI();
  state.reach = Reach::None;
  MarkLetters(std::exchange(state.letters, {}));
}

void WordCraft::ResetWCForObject(int index) {
  if (index >= std::ssize(allowedWordsBackup) || allowedWords.Contains(allowedWordsBackup[index]))
    return;
  allowedWords[index] = allowedWordsBackup[index];
  for (const std::string& word : Alternatives(allowedWords[index])) RemoveFromJustWords(word);
}

void WordCraft::PassRespawnedAssets(List<Ref<Object>> things) {
  staticWCAssets = std::move(things);
  // A new thing in an old place starts dark, so a later check treats its word as a fresh start.
  // The same thing keeps its state and isn't activated a second time.
  for (int i = 0; i < std::ssize(entries_); ++i)  // those that are the same know how things are
    if (i >= staticWCAssets.size() || entries_[i].thing != staticWCAssets[i]) DarkenEntry(i);
}

void WordCraft::ResetAllowedWords() {
  // Switches made with keepSwitchAfterDeath were written to savedAllowedWords as well and survive
  // this; the others are undone.
  allowedWords = List<std::string>(savedAllowedWords);
  for (const std::string& word : allowedWords) RemoveFromJustWords(word);
}

void WordCraft::ResetAllWcSonars() {
  for (Entry& entry : entries_)
    if (entry.mark) entry.mark->ResetHWcI();
}
