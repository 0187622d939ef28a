#include "game/machines/display.h"
#include "game/machines/use_machine.h"

namespace {

// Orders one word after another at a letter machine, where no hero does.
class Orders : public Component {
 public:
  Ref<UseMachine> machine;
  std::vector<std::string> words;
  float first = 1, every = 10;  // seconds

  void Start() override { CallEvery(first, every, &Orders::Order); }

 private:
  void Order() {
    if (words.empty()) return;
    Display& board = *machine->object().GetBelow<Display>();
    for (char letter : words[next_++ % words.size()]) board.AddLetterToQueue(letter);
  }

  size_t next_ = 0;

  BOOST_DESCRIBE_CLASS(Orders, (Component), (machine, words, first, every), (), ())
};

COMPONENTS(Orders);

}  // namespace
