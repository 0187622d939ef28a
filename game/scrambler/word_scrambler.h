// The board on which the hero puts the letters beside him into another order.
//
// The world holds its breath meanwhile: he and the letters stand still. However it ends, every
// letter is there and can be lifted, and he stands free. Submitted letters change their places in a
// quarter of a second, and the next check of the words reads them as they lie then.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "game/scrambler/board.h"
#include "game/scrambler/probe.h"

class Hero;
class Letter;
class LetterBehaviour;
class WordScramblerUI;

class WordScrambler : public Component {
 public:
  static inline Ref<WordScrambler> mInstanceMe;
  static inline bool mScramblerActive = false;      // it is open
  static inline Ref<Animator> freezeAssetAnimator;  // a thing that holds still while it is open
  // The level shows a tear: letters come back late.
  static inline bool tearAnimationRunning = false;

  // ---- for the hero
  // Whether two letters or more stand beside him. To open it he needs them all.
  bool CheckIfScramblerIsPossible(const Hero& hero, bool justCheck);
  size_t CountLettersBeside(const Hero& hero);
  bool StandsBesideWord() const;  // some of those that were found mean something here
  void InitializeScramble();      // with those that were found
  bool IsUntouched() const;       // he has moved nothing there
  bool ScramblerContentNotChanged() const;
  bool IsWrittenAlready() const;  // the world reads as the board does
  bool WritesWhatActs() const;    // a word on it does something here
  void PassScramble();            // the letters go where the board has them
  void CancelScramble();          // ends it: those that aren't on their way stay where they are

  // ---- for the screen
  Board board;
  std::string characters;  // of the letters, by their numbers on the board
  // A letter has been put down. Two words stay two until he makes one of them, and the gap goes to
  // where they say most; if he has only carried a letter over it, it stays.
  void PartWords();
  std::optional<vec2> PlaceOf(int letter) const;  // of its twin in the world; none: it is lost

  Ref<WordScramblerUI> screen;
  void PlaySound(const std::string& sound);  // the one before rings out

  void Create() override;
  void Disabled() override;

 private:
  int CountFirstWord() const;
  std::string GetWord(const Board& board, Board::Row row) const;
  void HoldLetters();
  void RemoveDeleteLettersFromWorld();
  float PassScrambleToWc();  // so far the letters lift him
  Routine EndPassing(float lifted);
  void FidgetIfNearlyRight(const std::string& row);

  // ---- letters that are found beside him
  std::vector<Ref<Letter>> candidates_;
  std::vector<ProbedLetter> probed_;
  void LeaveWhatWorks(float from);
  ProbedLetters found_;

  std::vector<Ref<LetterBehaviour>> letters_;  // by their numbers on the board
  std::vector<Ref<LetterBehaviour>> held_;     // all that would move otherwise
  Board start_;
  std::string read_;  // on the board, when words were last looked for there
  bool is_passing_ = false;
  Ref<Object> vehicle_;  // on which they are laid down
  float asset_speed_ = 1;

  BOOST_DESCRIBE_CLASS(WordScrambler, (Component), (screen), (), ())
};
