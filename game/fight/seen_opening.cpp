// Whoever has seen once how the Maw comes up, and what it can't bear, only has to press a key: then
// it is there at once. That is kept with his progress.
#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/input/my_input.h"

namespace {

constexpr const char* kSeen = "mawSeen";

class SeenOpening : public Component {
 public:
  void HasSeenIt() {  // its last frame
    SaveGameWrapper& saves = SaveGameWrapper::getInstance();
    if (saves.GetInt(kSeen)) return;
    saves.SetInt(kSeen, 1);
    saves.SaveGameStorage();
  }

  void Frame() override {
    Animator& maw = *object().Get<Animator>();
    if (maw.state() != "opening" || !MyInput::PlayerGoesOn()) return;
    if (SaveGameWrapper::getInstance().GetInt(kSeen)) maw.SetTrigger("skip");
  }

  void Check(Proof& proof) override {
    proof.ExpectParameter(object().Get<Animator>(), "skip", "Animator");
  }

 private:
  BOOST_DESCRIBE_CLASS(SeenOpening, (Component), (HasSeenIt), (), ())
};

COMPONENTS(SeenOpening);

}  // namespace
