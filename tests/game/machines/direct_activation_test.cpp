/*
 * Sends two visitors into one trigger, once for each of four trigger kinds, and reads from a log
 * what the machine did. The scene is built anew for each kind, as visits change the letter and the
 * press. The guest comes first, so the letter's results are those after him.
 */
#include "engine/physics/collider.h"
#include "game/machines/press_machine.h"
#include "game/words/letter.h"
#include "tests/playground.h"

namespace {

// Its one action writes a line to the log. The scene names both the class and "Move" as text, so
// both have to be described and registered.
class Press : public PressMachine {
 public:
  void Move() { Happens("moves"); }

 private:
  BOOST_DESCRIBE_CLASS(Press, (PressMachine), (Move), (), ())
};
COMPONENTS(Press);

using DirectActivationTest = Playground;

TEST_F(DirectActivationTest, TellsItsMachineWhoeverComes) {
  const struct {
    const char *kind, *of_others, *of_its_letter;  // what two visits of each make it do
    bool lifts, is_out;
  } kCases[] = {{"press_machine", "moves\nmoves\n", "moves\nmoves\n", false, false},
                {"top_door", "moves\nmoves\n", "moves\n", true, true},
                {"feed_machine", "moves\n", "", false, false},
                {"allow_lift", "", "", true, false}};
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.kind);
    Give("scenes/press.json", Log::Join(R"({"objects": [
      {"name": "press", "Press": {"letters": ["stamped"]}},
      {"name": "stamped", "LetterChilds": {"masterLetter": "body", "triggerLetter": "says"}, "children": [
        {"name": "body"},
        {"name": "says", "active": false, "BoxCollider": {}, "Letter": {"thisLetter": "a"}}]},
      {"name": "guest", "BoxCollider": {}},
      {"name": "door", "DirectActivationTrigger": {"triggerObject": "press", "message": "Move",
       "doorParticlesPosition": "press", "triggerObjectType": ")",
                                        c.kind, R"("}}]})"));
    ASSERT_TRUE(Open("press"));
    Ref<Object> says = FindNamed("stamped")->Child("says");
    // Enters twice without moving anything. Taking the log also empties it, or the letter's result
    // would begin with the guest's lines.
    auto visit = [](const Ref<Object>& who) {
      for (int i = 0; i < 2; ++i)
        FindNamed("door")->Tell(kTriggerEnter, "TriggerEnter", [&](Component& trigger) {
          trigger.TriggerEnter(*who->Get<BoxCollider>());
        });
      return Take();
    };
    Frames(1);
    EXPECT_EQ(visit(FindNamed("guest")), c.of_others);
    EXPECT_EQ(visit(says), c.of_its_letter);
    EXPECT_EQ(bool(says->Get<Letter>()->keptDown), !c.lifts);
    EXPECT_EQ(FindNamed("press")->Get<Press>()->theLetterIsOutOfPress, c.is_out);
  }
}

}  // namespace
