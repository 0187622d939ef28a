#include "game/words/word_craft.h"

namespace {

// What the words of a scene without segments drive: the first one the first thing, and so on.
class SceneWords : public Component {
 public:
  List<std::string> words;
  std::vector<std::string> alreadyCrafted;  // they stand there from the beginning
  List<Ref<Object>> things;

  void Start() override {
    WordCraft::ConfigureSegment(words, things, {});
    WordCraft::SetWordsAlreadyCraftedInScene(alreadyCrafted);
  }

 private:
  BOOST_DESCRIBE_CLASS(SceneWords, (Component), (words, alreadyCrafted, things), (), ())
};

COMPONENTS(SceneWords);

}  // namespace
