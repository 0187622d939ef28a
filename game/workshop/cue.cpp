// Tells a thing something, again and again, so that a stage plays by itself:
//
//   "Cue": {"whom": "lever", "call": "PullFor", "seconds": 0.4, "first": 1, "every": 9}
#include "engine/object/object.h"
#include "engine/resources/proof.h"

namespace {

class Cue : public Component {
 public:
  Ref<Object> whom;
  std::string call;
  float seconds = 0;  // that it is told as well, unless there are none
  float first = 1, every = 10;

  void Start() override { CallEvery(first, every, &Cue::Give); }
  void Check(Proof& proof) override {
    const Value told = seconds;
    proof.ExpectAnswer(whom, call, "call", seconds > 0 ? &told : nullptr);
  }

 private:
  void Give() {
    if (!whom) return;
    if (seconds > 0) whom->Send(call, seconds);
    else whom->Send(call);
  }

  BOOST_DESCRIBE_CLASS(Cue, (Component), (whom, call, seconds, first, every), (), (Give))
};

COMPONENTS(Cue);

}  // namespace
