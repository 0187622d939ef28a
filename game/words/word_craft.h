// The word-crafting engine of a chapter: it finds the words that the letters spell, and lets them
// work.
//
// Letters register themselves. Three times a second of play, a check (word_craft.cpp) puts those
// that touch into words, and asks of them in this order:
//
//   does it come alive?                                   word_craft_monsters.cpp
//   does it give light?                                   word_craft_lights.cpp
//   do the world or he react, since it is a hidden one?   word_craft_eggs.cpp
//   is it in the dictionary, and found from now on?       word_craft_found.cpp
//   does a thing of the segment wait for it, near by?     word_craft_allowed.cpp
//   is it a plain one, which only lights up?              word_craft_found.cpp
//
// A word that has a way of its own in any of this enters it itself: own_word.h.
//
// A word is known by its number, its place in the two lists of words. Numbers hold until the next
// check only.
//
// The engine stands on the object tagged "world" and goes with the chapter's scene. Its static
// fields outlive it: the next engine and the next segment put new values there.
#pragma once
#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/event.h"
#include "engine/object/list.h"
#include "engine/object/object.h"
#include "engine/physics/collider.h"
#include "engine/resources/template.h"
#include "game/foundation/renewed.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/words/word_list.h"

class Assets;
class Letter;
class LetterBehaviour;
class Lexicon;
class Sonar;
class WorldEasterEggs;

class WordCraft : public Component {
 public:
  using Letters = std::vector<Ref<Letter>>;  // of a word: from left to right

  // Marks that letters carry where the number of an allowed word would stand: they belong to a
  // monster or to a thing that took them in, or to a heavy word.
  enum SpecialWcEnum { specialWcIndex = 100, heavyIndex = 101 };

  // The trigger of a letter reaches so much further than the letter, to each side.
  static constexpr float letterWcTriggerSizeDiference = 0.35f;
  static constexpr float allowedWordsLetterDistance = 0.475f;  // within a word that holds together

  static Ref<WordCraft> Instance();  // letters can't do without it

  Loaded<Template> wordcraftSonarPrefab;                 // the mark over an allowed word
  Loaded<Template> goldenSonarPrefab, whiteSonarPrefab;  // the lights over words that give some

  // ---- the letters, and the words of the last check
  static inline Letters segmentLetters;  // that take part now; see Letter::AddLetterToWC
  static inline Letters letterScripts;   // that took part in the last check, row by row
  static inline std::vector<std::string> horizontalWordCrafts;
  static inline std::vector<Letters> horizontalWordsLetters;
  static inline bool wordcraftCached = false;  // the first check of this engine is done
  static inline bool usingScrambler = false;   // words are not held together meanwhile,
  static inline PerChapter<bool> keepTogetherAllowed = true;  // nor while somebody forbids it

  void CheckWordCrafts();                                  // one check, at once
  static int GetHWCI(const std::string& word);             // its number, -1: not spelled
  static std::optional<int> WordOf(const Letter& letter);  // the number of the one it stands in
  // Without a carved letter that it happens to lie behind, unless the two mean something together.
  static std::pair<std::string, Letters> LooseWord(int index);
  static bool DoesIndexStillExist(int index) { return index < std::ssize(horizontalWordCrafts); }
  static void ResetHorizontalListIndexes(int hwci);  // its letters belong to no word any more
  static WordList GetWordsFromTxt(const std::string& path);

  // ---- what the segment waits for. Entry i of the allowed words drives thing i; "up-down" means
  // either word.
  static inline List<std::string> allowedWords;
  static inline List<Ref<Object>> staticWCAssets;
  static inline std::vector<std::string> allowedWordsBackup;  // as the segment began
  static inline std::vector<std::string> savedAllowedWords;   // as they will be after a death
  static inline List<std::string> justWords;                  // plain ones: they only light up

  // What the engine knows of an entry.
  enum class Reach { None, TooFar, Near };
  struct Entry {
    Ref<Object> thing;
    Reach reach = Reach::None;  // of its word, as the thing was last told
    std::string word;           // by which the thing goes, or went last
    Letters letters;            // of that word
    float distance = 10000;     // how far to the side it was spelled
    int copies = 0;             // of it, as of the last check
    Ref<Sonar> mark;            // over it
    int number() const;         // of that word in the last check; -1: it stands no more
  };
  static const Entry* EntryOf(const Object& thing);  // with its Assets; none: words don't drive it

  // Begins a segment. The lists are shared: a thing that is spawned later finds its word. Words
  // that worked until now go dark; their things stay as they are.
  static void ConfigureSegment(List<std::string> allowed, List<Ref<Object>> things,
                               List<std::string> just);
  static inline std::string strays;  // letters that may touch a word here without belonging to it
  // For the world after a death: with each thing that it made anew, with all of them, and at last.
  static void ResetWCForObject(int index);
  static void PassRespawnedAssets(List<Ref<Object>> things);
  static void ResetAllowedWords();
  void ResetAllWcSonars();

  // An entry gives way to another one, and the words that it loses or gains become plain ones or
  // cease to be so.
  static void SwitchAllowedToJustWord(const std::string& word, const std::string& toWord,
                                      bool keepSwitchAfterDeath);
  static void SwitchJustWordToAllowed(const std::string& word, const std::string& toWord,
                                      bool keepSwitchAfterDeath);
  static void RemoveFromJustWords(const std::string& word);
  void RemoveWcWordFromWc(const std::string& word);  // for clips: it drives its thing no more

  // ---- found words
  static inline bool WORLD_BUILDING_UP = false;  // nothing counts while a segment is being built
  // At every check in which a word of the dictionary stands, and whether it is found just now.
  Event<const std::string&, bool> mWordFoundDelegate;
  std::shared_ptr<Lexicon> mLexicon;  // the menu's own, if there is a menu

  void AddToCreatedWords(const std::string& name);
  static void SetWordsAlreadyCraftedInScene(const std::vector<std::string>& words);
  bool IsWordCrafted(const std::string& word) const;  // in a way that counts as found
  bool IsWord(const std::string& word) const;  // of the dictionary, or it drives a thing here
  bool HasFound(const std::string& word) const { return mCreatedWords.contains(word); }  // ever
  static bool ActsAnywhere(const std::string& word);  // it shines, comes alive, or is a hidden one
  static bool ActsHere(const std::string& word);      // or it drives a thing
  static bool IsBackwards(const std::string& word);   // PU, where UP drives a thing
  // By its place among both: the one letter that keeps a row from driving a thing here, since it
  // stands in the wrong place, or was left aside. -1: there is more to it.
  static int OutOfPlace(const std::string& row, const std::string& aside);
  // Carved letters near him that wait for an end of that row.
  struct Incomplete {
    Bounds place = Bounds::Empty();
    int side = 0;  // of them that lacks it: 1 is the right one; 0: there are none
    // 1: they are on his right, and he could push it there; 0: he stands elsewhere.
    int SideOf(vec2 feet) const;
  };
  static Incomplete WhatLacks(const std::string& row, vec2 feet);
  // Where a letter belongs that he would lay down there, if carved ones lack it, by its middle.
  static std::optional<float> GapFor(const Letter& letter, vec2 feet, float there);
  // What is laid down there slips to the carved letters that it completes, as from his hands.
  void JoinCarved(const Ref<Transform>& letter) { near_.touched = letter; }
  bool Draws(const LetterBehaviour& letter) const;  // it is on its way there

  // ---- how words show. A state is the parameter of a letter's animator: "activate" or "justWord".
  // Lights the letters one after the other. Whoever calls this marks them first: a letter whose
  // mark is gone when its turn comes stays dark.
  void AnimateLetters(const Letters& wordLetters, const std::string& stateName, float wcColorIndex,
                      bool letterToFar);
  void PlayWordCraftSound(std::string_view sound, vec2 wcPosition);
  double last_lit() const { return lit_.when; }  // the play's time when one lit up that acts here
  static bool HasWaitedForHim();  // what stood there before he came, or came back, makes no noise
  static void ResetLetter(Letter& letter, const std::string& stateName);
  static void Darken(const Letter& letter);    // puts out what no mark calls for
  static void BreakWordsWith(Letter& letter);  // things that they drive stop at once
  Routine ResetAllAnimations(Ref<Letter> letter, float waitTime);
  static void DefineSpecialLetterWordCraftIndex(const Letters& letters, int index,
                                                bool buildingMonster);
  void HideLetters(const Letters& letters);  // a monster has taken their place
  static vec3 WordCenter(int hWcI);          // at the height of its first letter; 0 when it is gone
  static bool IsInReach(const Object& thing, vec3 word);  // spelled there, it drives the thing

  // Hands a word over to a thing that has a slot for each letter below its first child. They glide
  // there, or hang from their slots where they are.
  void WordCraftAndParentToAnimationContainers(Ref<Object> animationContainer, int hWcI,
                                               float removeFromWCTimeOffset,
                                               bool lerpToAnimationContainers,
                                               bool disableColliders, bool removeFromWC);
  // Takes a word out of play for good: its letters stay as still things.
  void RemoveLettersFromWordCraft(int hwcI, bool disableColliders, float secondsUntilDisabled,
                                  bool changeLayerToGround);
  void RemoveLettersFromWordCraft(const Letters& letters, bool disableColliders,
                                  float secondsUntilDisabled, bool changeLayerToGround);
  static void DrawAlong(const Letters& letters);  // all of them come with the end that he draws
  static void BrakePushedWord();                  // the word that the hero pushes stops
  static void BrakeWord(const Letter& letter, float speed);  // its word is no faster than that

  // ---- light: golden words keep monsters away, white bubbles give cover
  static inline WordList goldenWords, whiteBubbleWords, badWords;
  static inline Ref<CircleCollider> otherGoldenCollider;  // the level's own light
  static inline Ref<Collider> healingFeather;             // that of the boss fight

  static bool isGoldenWord(const std::string& word) { return goldenWords.Contains(word); }
  static bool isWhiteBubbleWord(const std::string& word) { return whiteBubbleWords.Contains(word); }
  static bool GoldenLightIntersectsWithPoint(vec2 point);
  // These ask for the middle of the collider.
  static bool GoldenLightIntersectsWithCollider(const Collider& collider);
  static bool WhiteBubblesIntersectWithCollider(const Collider& collider);
  static bool OtherGoldenLightIntersects(vec2 point);
  static bool IsGoldenSonarAssigned(int hWcI);  // a golden light stands over this word

  void ResetGoldenSonarWithLetter(Letter& thisLetter);  // the light fades, then it is free
  void ResetWhiteBubbleSonarWithLetter(Letter& thisLetter);
  static void ResetGoldenSonar(int index);  // free at once
  static void ResetWhiteBubbleSonar(int index);
  void ResetGoldenSonars();  // the world calls these after a death
  void ResetWhiteBubbleSonars();
  void ResetBubbleIndexes();

  // ---- hidden words
  static inline WordList heroEasterEggReactionsWords, heroEasterEggTransformWords,
      worldEasterEggWords;
  static inline Ref<WorldEasterEggs> worldEasterEggsScript;
  static void ResetEasterEggsActivationBools();  // after a death

  void Create() override;
  void Frame() override;

 private:
  static inline std::vector<Entry> entries_;
  static inline std::vector<bool> just_words_lit_;
  static inline SaveGameWrapper::Words already_crafted_;  // they don't count in this segment
  static inline double began_ = 0;                        // when that was

  SaveGameWrapper::Words mCreatedWords;  // ever found
  // Words that hold together when they are pushed. Every check names them anew, so the list keeps
  // its memory: only the first ones count.
  std::vector<Letters> held_together_;
  size_t held_count_ = 0;
  void HoldTogether(const Letters& letters);
  Ref<Letter> carrying_;  // the first of the word on which the hero stands
  float carries_since_ = 0;
  std::vector<Ref<LetterBehaviour>> firm_;  // letters that stand, because they carry him

  // ---- word_craft.cpp
  void GetWords();
  static void DropStrays(std::string& word, Letters& letters);
  void ReadApart(std::string& word, Letters& letters) const;
  void CompareWords();
  void CompareSpecialWords();
  void SwitchSpecialWordCrafts(const std::string& word, int hWcI);

  // ---- word_craft_allowed.cpp
  // Carved from end to end: it drives nothing, is nobody's copy, and he hasn't found it. With a
  // loose letter in it, it works like any other.
  static bool IsScenery(const Letters& letters);
  bool IsRefused(int hWcI) const;  // all that it does is too far away: it is found where it works
  void CompareAllowedWord(int entry);
  static int ChooseWord(const Entry& entry, const std::vector<int>& spelled);
  static int CountCopies(int entry);
  static void DestroyCopies();
  void ShowReach(int entry, int hWcI, bool near);
  static void ResetWordCraft(int entry);
  static void DarkenEntry(int entry);  // its thing doesn't hear of it
  static std::vector<std::string> Alternatives(const std::string& entry);
  static bool DrivesAThing(const std::string& word);

  // ---- word_craft_found.cpp
  void CompareJustWord(int index);
  static void ForgetJustWord(int index);
  void LightJustWord(int index, int hWcI);
  void LeaveOutScenery();
  void OfferFoundWords();
  bool CountsAsFound(const std::string& word) const;
  static int SwitchEntry(const std::string& word, const std::string& toWord,
                         bool keepSwitchAfterDeath);

  // ---- word_craft_show.cpp
  struct Lit {  // the last word that was heard
    double when = -INFINITY;
    vec2 where{0};
    float novelty = 1;
  } lit_;
  float Novelty(vec2 wcPosition);  // less for one that lights up there again and again
  static void MarkLetters(const Letters& letters);
  static Ref<Assets> AssetScript(Ref<Object> asset);
  static void ActivateAsset(Ref<Object> asset, bool condition, const std::string& wordCraft,
                            Ref<Transform> centerLetter);  // it starts or stops
  void InstantiateWcSonar(int entry, int hWcI);

  // ---- word_craft_containers.cpp
  Routine LetterIgnoreAllUpdates(Ref<LetterBehaviour> letter);
  void RemoveLetterFromWordCraft(Letter& letter, bool disableColliders, float secondsUntilDisabled,
                                 bool changeLayerToGround);
  Routine DisableLetterColliders(Ref<LetterBehaviour> letter, float waitTime);
  Routine PositionToZero(Ref<Letter> letter, float waitTime);

  // ---- word_craft_push.cpp
  void KeepWordsTogether();
  void CarryHimOn(const Letters* word);  // none: he stands elsewhere
  void StandFirm(std::vector<Ref<LetterBehaviour>>& letters);

  // ---- word_craft_near.cpp
  struct {
    Ref<Transform> touched;  // by him, last
    Letters letters;
    float way = 0;  // to the carved ones that it lacks; 0: it lies near none
  } near_;
  void FindNearWord();
  static float WayBeside(const Letters& carved, const Letters& loose);
  static bool CanComplete(const std::string& row, const std::string& carved, int side);
  void DrawNearWord();

  // ---- word_craft_lights.cpp: called with every word of a check in turn, then once at its end
  void GetLightCircles();
  void CheckLightWord(int hWcI);
  void DarkenBrokenLightWords();

  // ---- word_craft_monsters.cpp
  static bool TransformerWordcraft(const std::string& wordCraft);  // comes alive when it is spelled
  void BuildMonster(const std::string& wordCraft, int hWcI);
  void WordcraftMonsterLetters(const Letters& monsterLetters, int hWcI);
  static void ShowSleepers(const std::string& word, const Letters& letters);
  Routine ActivateBuildUp(Ref<Object> monsterBuildUp, Letters wsletters, bool hasMirrowedBuildUp);

  // ---- word_craft_eggs.cpp: the same way as the lights; the hero's only while he is grounded
  void InitializeEasterEggs();
  void CheckWorldEasterEggs(int hWcI);
  void CheckHeroEasterEggs(int hWcI);
  void ResetBrokenEasterEggs();
  void ResetEasterEggsIndexes(int hWcI);  // its letters lose the mark of a hidden word
  void ShowEasterEgg(int hWcI, int mark);
  Routine EasterEggToJustWords(Letters wordLetters, int easterEggIndex);

  BOOST_DESCRIBE_CLASS(WordCraft, (Component),
                       (wordcraftSonarPrefab, goldenSonarPrefab, whiteSonarPrefab, CheckWordCrafts,
                        RemoveWcWordFromWc),
                       (), ())
};
