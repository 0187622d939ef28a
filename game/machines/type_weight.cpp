// Where things are weighed, weight is a matter of type: a word that says it is heavy gets fat, and
// a light one thin.
//
//   "TypeWeight": {"fat": ["heavy"], "thin": ["light"]}
#include <algorithm>
#include <string>
#include <vector>

#include "engine/time/time.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kFat = 0.17f;    // of its width, that a letter gains,
constexpr float kThin = -0.24f;  // or loses
constexpr float kTaller = 0.3f;  // of that, in height
constexpr float kPace = 0.6f;    // of its width, a second

class TypeWeight : public Component {
 public:
  static constexpr int kLateOrder = 10;  // after the letters' own clips

  std::vector<std::string> fat, thin;

  void Late() override {
    Weigh(fat, kFat);
    Weigh(thin, kThin);
    std::erase_if(letters_, [](Weighed& letter) {
      if (!letter.picture) return true;
      letter.weight = MoveTowards(letter.weight, letter.to, kPace * Time::delta());
      letter.to = 0;  // unless its word is still there in the next frame
      letter.picture->transform().SetLocalScale({1 + letter.weight, 1 + kTaller * letter.weight});
      return letter.weight == 0;
    });
  }

 private:
  struct Weighed {
    Ref<Object> picture;
    float weight = 0, to = 0;
  };

  void Weigh(const std::vector<std::string>& words, float weight) {
    for (const std::string& word : words) {
      int number = WordCraft::GetHWCI(word);
      if (number < 0) continue;
      for (const Ref<Letter>& letter : WordCraft::horizontalWordsLetters[number])
        if (letter && letter->letterBehaviour && !letter->letterBehaviour->letterDestroyed)
          Take(letter->letterBehaviour->letterSprite).to = weight;
    }
  }

  Weighed& Take(const Ref<Object>& picture) {
    auto there = std::ranges::find(letters_, picture, &Weighed::picture);
    return there == letters_.end() ? letters_.emplace_back(Weighed{picture}) : *there;
  }

  std::vector<Weighed> letters_;

  BOOST_DESCRIBE_CLASS(TypeWeight, (Component), (fat, thin), (), ())
};

COMPONENTS(TypeWeight);

}  // namespace
