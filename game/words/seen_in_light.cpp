#include "engine/object/object.h"
#include "game/words/word_craft.h"

namespace {

// What hangs below it is there only while a golden word shines on it: in the dark nobody finds it.
class SeenInLight : public Component {
 public:
  void Create() override { Show(false); }
  void Frame() override {
    bool lit = WordCraft::GoldenLightIntersectsWithPoint(transform().position());
    if (lit != shown_) Show(lit);
  }

 private:
  void Show(bool lit) {
    shown_ = lit;
    for (Object* child : object().children()) child->SetActive(lit);
  }
  bool shown_ = false;

  BOOST_DESCRIBE_CLASS(SeenInLight, (Component), (), (), ())
};

COMPONENTS(SeenInLight);

}  // namespace
