#include "game/words/word_craft.h"

namespace {

// Tells a showroom's words what they drive: the first one the first thing, and so on.
class Segment : public Component {
 public:
  List<std::string> words, plainWords;
  List<Ref<Object>> things;

  void Start() override { WordCraft::ConfigureSegment(words, things, plainWords); }

 private:
  BOOST_DESCRIBE_CLASS(Segment, (Component), (words, plainWords, things), (), ())
};

COMPONENTS(Segment);

}  // namespace
