#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "game/world/thing.h"

namespace {

// On what only stands there: it is active for as long as a thing of its segment has that flag. Once
// he has left and the thing is gone, all stays as he saw it.
class Echo : public Component {
 public:
  ThingRef thing;
  std::string flag = "activate";
  std::string parameter = "activate";  // of its own animator

  void Frame() override {
    if (Ref<Animator> animator = thing.In<Animator>(*this))
      object().Get<Animator>()->SetBool(parameter, animator->GetBool(flag));
  }

  void Check(Proof& proof) override {
    Ref<Object> there = thing.In(*this);
    if (proof.Expect(bool(there), "thing", "the name of a thing of its segment"))
      proof.ExpectParameter(there->GetBelow<Animator>(Include::Everything), flag, "flag");
    proof.ExpectParameter(object().Get<Animator>(), parameter, "thing");
  }

 private:
  BOOST_DESCRIBE_CLASS(Echo, (Component), (thing, flag, parameter), (), ())
};

COMPONENTS(Echo);

}  // namespace
