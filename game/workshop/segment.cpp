#include "game/words/word_craft.h"

namespace {

// Tells a showroom's words what they drive: the first one the first thing, and so on.
class Segment : public Component {
 public:
  List<std::string> words, plainWords;
  std::vector<std::string> alreadyCrafted;  // they stand there from the beginning
  List<Ref<Object>> things;

  void Start() override {
    WordCraft::ConfigureSegment(words, things, plainWords);
    WordCraft::SetWordsAlreadyCraftedInScene(alreadyCrafted);
  }

 private:
  BOOST_DESCRIBE_CLASS(Segment, (Component), (words, plainWords, alreadyCrafted, things), (), ())
};

COMPONENTS(Segment);

}  // namespace
