// A thing in the level that acts when its word is spelled: a lift, a gate, a rain cloud.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/object/object.h"

class Letter;

class Assets : public Component {
 public:
  Ref<Animator> myAnimator;
  bool keepActivated = false;  // it goes on when its word breaks

  // ---- notes of the word-crafting engine
  std::vector<std::string> wordCraftWords;  // that drive it, the last one used first
  std::string usedWcWord;                   // the one that drives it now, if any
  std::string activationWordCraft;          // the same, kept for the call that stops it
  int hWcI = -1;                            // number of that word in the last check
  Ref<Letter> firstWCLetter;                // of that word
  float distanceToWcWord = 10000;           // how far to the side it was spelled
  int wordcraftedWordsCount = -1;           // copies of it, as of the last check

  // Begins or stops to act. The letter is the body in the middle of the word; none when the word
  // fell apart, or when something else than a word calls.
  virtual void ActivateAsset(bool condition, const std::string& wordCraft,
                             Ref<Transform> centerWcLetter);

 private:
  BOOST_DESCRIBE_CLASS(Assets, (Component), (myAnimator), (), ())
};
