// The antonymizer ("minigames/antonymizer"): one hidden word after the other is asked for on a
// stage. Its vowels are always on offer, and one letter more; what else it needs comes by chance,
// or out of a Lie. Whoever wants another word taps the one that is asked for.
//
// Words that were found are remembered for good, until all have been.
#pragma once
#include <string>
#include <vector>

#include "game/foundation/save_game_wrapper.h"
#include "game/minigames/mini_game_base.h"

class TextMesh;

class MiniGame01 : public MiniGameBase {
 public:
  Ref<TextMesh> mSearchTextLabel;  // asks for the word

  void Pass();  // to another word, unless one is on its way
  const std::string& searchWord() const { return mSearchWord; }
  static std::string genAllowedLetters(const std::string& word);

  void Check(Proof& proof) override;

 protected:
  int number() const override { return 0; }
  void ChildStart() override;
  void ChildUpdate() override;

 private:
  void CollectWords();
  Routine generateNewSearchWordAfter(float time);
  void generateNewSearchWord();
  void Ask();  // on the cloth
  void HearOf(const std::string& word, bool is_new);
  void solutionFound();
  void checkIfAllWordAreFound();

  std::string mSearchWord;
  bool mSolutionFound = false;
  int found_here_ = 0;  // in this visit
  SaveGameWrapper::Words mEasterEggsFound;
  std::vector<std::string> mEasterEggWords;  // that are still to be found
  Running mGenNewWord_CoRoutine;

  BOOST_DESCRIBE_CLASS(MiniGame01, (MiniGameBase), (mSearchTextLabel), (), ())
};
