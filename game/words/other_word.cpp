#include <map>

#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/words/letter.h"
#include "game/words/word_craft.h"

namespace {

// Answers words that mean nothing here: near by one of the dictionary stands, and drives nothing,
// shines for nothing. Whoever spelled it shall see that he was heard.
//
//   {"name": "lamp", "OtherWord": {}, "Animator": {"controller": "lamp"}}
//
// The animator is told "answer", once for each time that the word is made. Words that have an
// answer of their own belong to a thing of kind "wcs_as_bools".
class OtherWord : public Component {
 public:
  void Start() override { WordCraft::Instance()->mWordFoundDelegate.Add(this, &OtherWord::HearOf); }

  void Check(Proof& proof) override {
    proof.ExpectParameter(object().Get<Animator>(), "answer", "Animator");
  }

 private:
  static constexpr float kSettles = 0.7f;  // seconds: letters on their way say many things
  static constexpr float kBroken = 0.7f;   // so long unheard, it isn't there any more

  // At every check, for as long as the word stands.
  void HearOf(const std::string& word, bool) {
    Standing& standing = standing_[word];
    double now = Time::now();
    if (now - standing.heard > kBroken) standing = {.since = now};
    standing.heard = now;
    if (!standing.answered) standing.answered = Answer(word, now - standing.since >= kSettles);
  }

  // Says whether that is done: what has driven or shone for a moment needs no other answer.
  bool Answer(const std::string& word, bool settled) const {
    auto shows = [](const Ref<Letter>& letter) { return letter->is_in_shown_word(); };
    for (int i = 0; WordCraft::DoesIndexStillExist(i); ++i) {
      if (WordCraft::horizontalWordCrafts[i] != word ||
          !WordCraft::IsInReach(object(), WordCraft::WordCenter(i)))
        continue;
      if (std::ranges::any_of(WordCraft::horizontalWordsLetters[i], shows)) return true;
      if (settled) object().Get<Animator>()->SetTrigger("answer");
      return settled;
    }
    return false;
  }

  struct Standing {
    double since = 0, heard = -1e9;
    bool answered = false;
  };
  std::map<std::string, Standing> standing_;

  BOOST_DESCRIBE_CLASS(OtherWord, (Component), (), (), ())
};

COMPONENTS(OtherWord);

}  // namespace
