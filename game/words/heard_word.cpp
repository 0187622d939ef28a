// Whoever spells a word that means nothing here shall see that it was read: its letters glimmer
// once, one after the other, and a note is heard. The word of a thing, written backwards, glimmers
// from its end; and NO shakes its head. It stands on the object tagged "world".
#include <algorithm>

#include "game/words/letter.h"
#include "game/words/other_word.h"
#include "game/words/word_craft.h"

namespace {

constexpr const char* kRefuses = "no";
constexpr float kNextLetter = 0.09f;  // seconds,
constexpr float kFromItsEnd = 0.3f;   // so that one sees which way it goes

class HeardWord : public OtherWord {
 public:
  void Check(Proof&) override {}

 private:
  bool Hears(int) const override { return true; }
  void Reply(int word) const override {
    const std::string& row = WordCraft::horizontalWordCrafts[word];
    WordCraft::Letters letters = WordCraft::horizontalWordsLetters[word];
    bool backwards = WordCraft::IsBackwards(row);
    if (backwards) std::ranges::reverse(letters);
    float seconds = 0;
    for (const Ref<Letter>& letter : letters) {
      letter->Glimmer(seconds);
      if (row == kRefuses && letter->animator) letter->animator->SetTrigger("refuses");
      seconds += backwards ? kFromItsEnd : kNextLetter;
    }
    WordCraft::Instance()->PlayWordCraftSound(row == kRefuses ? "fail" : "plain",
                                              WordCraft::WordCenter(word));
  }

  BOOST_DESCRIBE_CLASS(HeardWord, (OtherWord), (), (), ())
};

COMPONENTS(HeardWord);

}  // namespace
