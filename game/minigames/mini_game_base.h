// What both mini games share. The player orders letters from a machine, and each word that the game
// waited for floats away in front of an audience of lights.
#pragma once
#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/resources/resources.h"

class Letter;
class Lightshow;
class Template;
class UseMachine;
class WordCraft;

class MiniGameBase : public Component {
 public:
  // ---- set by the template
  Ref<UseMachine> mUsemachine;
  Loaded<Template> mFloatAnimationPrefab;
  Ref<Lightshow> mLightShow;

  // So many different letters of an alphabet, by chance, none of them among those left out.
  static std::string getRandomLettersFromString(std::string abc, int numberOfLetters,
                                                const std::string& exclude);
  static std::string getStringOfRandomVowels(int numberOfLetters);
  static std::string getStringOfRandomConsonants(int numberOfLetters, const std::string& exclude);
  static std::string getStringOfRandomLetters(int numberOfLetters, const std::string& exclude);
  static constexpr const char* kRareLetters = "qkjx";  // they come only where they are needed

  void Create() override;
  void Start() override;
  void Frame() override { ChildUpdate(); }
  void Check(Proof& proof) override;

 protected:
  static constexpr int kOffered = 12;  // letters

  virtual int number() const = 0;  // in the menu
  virtual void ChildStart() = 0;
  virtual void ChildUpdate() = 0;

  static void Shuffle(std::string& letters);
  void Offer(const std::string& letters);  // the machine's sign folds up, and unfolds with these

  // The word's letters float away. Those that stand there go a moment later.
  void findLettersPlayFloatAnimation(const std::string& word, float destroyLettertime,
                                     float floatingSpeed);
  static void wipeAllLetters(float stands_on = 1.5f);  // seconds
  void StartLightShow();

  Ref<WordCraft> mWordCraftScript;

 private:
  Routine FadeAfter(std::vector<Ref<Letter>> letters, float seconds);
  static bool IsThere(const Ref<Letter>& letter);

  BOOST_DESCRIBE_CLASS(MiniGameBase, (Component), (mUsemachine, mFloatAnimationPrefab, mLightShow),
                       (), ())
};
