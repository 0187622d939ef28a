#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/resources/proof.h"

namespace {

// Lets a clip of one thing set off another one.
class Signal : public Component {
 public:
  Ref<Animator> receiver;
  std::string trigger;

  void Send() { receiver->SetTrigger(trigger); }
  void Check(Proof& proof) override { proof.ExpectParameter(receiver, trigger, "trigger"); }

 private:
  BOOST_DESCRIBE_CLASS(Signal, (Component), (receiver, trigger, Send), (), ())
};

COMPONENTS(Signal);

}  // namespace
