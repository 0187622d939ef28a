// The notice of a new word: a heading, and the word itself. The words before it move up, a line for
// each new one, until their label is needed again. A chapter that has the notice shows the words
// that are found there for the first time, and what they mean, where the player's language tells
// that. One that does nothing there comes in silence and without a heading, for it is no progress,
// and only if he leaves it standing.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/ui/text.h"

// One of its labels, right below it. Its animator knows "found_word" and "hide_word".
class WordsFound_Text : public Component {
 public:
  Ref<Text> myText;

  // Places are the notice's own, since it moves with the camera.
  void ShowWord(const std::string& newWord, vec3 startPosition, const std::string& meaning = "");
  void SetLerp(vec3 lerpPosition);  // slides there, if it shows a word
  void hideWordAfter(float time);   // in real time; counts from the latest call
  void hide_word();
  void ShowingWord_BitCondition(int bitCondition) { showing_word_ = bitCondition == 1; }
  bool shows_word() const { return showing_word_; }

  void Create() override;
  void Frame() override;

 private:
  Routine HideAfter(float time);

  Ref<Animator> animator_;
  Running hiding_;
  vec3 from_{0}, to_{0};
  float slid_ = 1;  // how far it has come, 0 to 1
  bool showing_word_ = false;

  BOOST_DESCRIBE_CLASS(WordsFound_Text, (Component), (myText, hide_word, ShowingWord_BitCondition),
                       (), ())
};

class WordsFoundManager : public Component {
 public:
  Ref<Transform> startPosition, startPosition_FoundWords;  // of a word, and of the heading
  Ref<WordsFound_Text> mFoundWordLabel;                    // the heading

  static void ShowNewWord(const std::string& newWord);  // where there is a notice
  static bool IsSeen();                                 // a word is told just now
  static constexpr float kCovers = 0.24f;               // of the picture's width, on the left

  void Create() override;
  void Start() override;

 private:
  void Show(const std::string& newWord, bool praised = true);
  void HearOf(const std::string& word, bool isNew);
  Routine ShowBehindItsScene(std::string word);
  static bool CoversMonster();
  static bool IsPartOfAnother(const std::string& word);  // that stands by now
  vec3 LineAbove(Ref<Transform> place, int lines) const;
  static std::string MeaningOf(const std::string& word);

  std::vector<Ref<WordsFound_Text>> labels_;
  int next_ = 0;  // that shows the next word

  BOOST_DESCRIBE_CLASS(WordsFoundManager, (Component),
                       (startPosition, startPosition_FoundWords, mFoundWordLabel), (), ())
};
