// The word hunt ("minigames/word_hunt"): a printer's case with twelve letters, and sixty seconds
// for as many words as possible. Each word is thrown onto the line, and counts once, by its length.
// What is no word is swept away. At the end all of them are printed, and the player goes on or goes
// home.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/text.h"
#include "game/minigames/mini_game_base.h"

class StopsClock;
class TextMesh;

class MiniGame02 : public MiniGameBase {
 public:
  // ---- set by the template
  float mTimeInSec = 60;
  Ref<TextMesh> mSearchTextLabel;    // how many words there are
  Ref<Animator> mCountDownAnimator;  // "action": three, two, one
  Ref<StopsClock> clock;
  Ref<Object> mTimesUpObject;       // the sheet with the result
  Ref<Text> mFoundWordLabel, poem;  // on it: the numbers, and all the words

  static std::string genAllowedLetters();
  static int PointsFor(const std::string& word);

  bool mGameStarted = false;
  int mScore = 0;
  const std::vector<std::string>& words() const { return mCreatedWords; }

  // ---- on the sheet
  void Again();
  void GoHome();

  void Check(Proof& proof) override;

 protected:
  int number() const override { return 1; }
  void ChildStart() override;
  void ChildUpdate() override;

 private:
  Routine startGameWithDelay(float time);
  void startGame();
  void endOfGame();
  Routine ShowResult();
  bool Counts(const std::string& word) const;
  void newWordSpawned(const std::string& word);
  void checkIfNewWordHasBeenCreated(const std::string& word, bool is_new);
  void FoundNewWord(const std::string& word);
  Routine SweepAwayAfter(float time, std::string word);
  std::string Poem() const;
  void updateGUI();
  static void HoldHero();  // he watches

  float mTimePassed = 0;
  std::vector<std::string> mCreatedWords;  // in the order in which they were found
  std::string mCurrentSpawnedWord;
  bool mShowingRetryDialog = false;

  BOOST_DESCRIBE_CLASS(MiniGame02, (MiniGameBase),
                       (mTimeInSec, mSearchTextLabel, mCountDownAnimator, clock, mTimesUpObject,
                        mFoundWordLabel, poem, Again, GoHome),
                       (), ())
};
