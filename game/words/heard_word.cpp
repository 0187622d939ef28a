// Whoever spells a word that means nothing here shall see that it was read: its letters glimmer
// once, one after the other, and a note is heard. It stands on the object tagged "world".
#include <utility>

#include "game/words/letter.h"
#include "game/words/other_word.h"
#include "game/words/word_craft.h"

namespace {

constexpr size_t kByChance = 2;       // letters: so few say something wherever they lie
constexpr float kNextLetter = 0.09f;  // seconds

class HeardWord : public OtherWord {
 public:
  void Check(Proof&) override {}

 private:
  bool Hears(int word) const override {
    return WordCraft::horizontalWordsLetters[word].size() > kByChance;
  }
  void Reply(int word) const override {
    float seconds = 0;
    for (const Ref<Letter>& letter : WordCraft::horizontalWordsLetters[word])
      letter->Glimmer(std::exchange(seconds, seconds + kNextLetter));
    WordCraft::Instance()->PlayWordCraftSound("plain", WordCraft::WordCenter(word));
  }

  BOOST_DESCRIBE_CLASS(HeardWord, (OtherWord), (), (), ())
};

COMPONENTS(HeardWord);

}  // namespace
