// Tells a thing something, again and again, so that a stage plays by itself:
//
//   "Cue": {"whom": "lever", "call": "PullFor", "seconds": 0.4, "first": 1, "every": 9}
#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/resources/proof.h"

namespace {

class Cue : public Component {
 public:
  Ref<Object> whom;
  std::string call;
  float seconds = 0;  // that it is told as well, unless there are none
  float first = 1, every = 10;

  void Start() override { CallEvery(first, every, "Give"); }
  void Check(Proof& proof) override {
    const Value told = seconds;
    auto answers = [&](Component* part) {
      return part->type().FindMethod(call, &told, seconds > 0 ? 1 : 0);
    };
    if (proof.Expect(bool(whom), "whom", "a thing to tell it to"))
      proof.Expect(std::ranges::any_of(whom->components(), answers), "call",
                   Log::Join("a call that \"", whom->name(), "\" answers, found \"", call, "\""));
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
