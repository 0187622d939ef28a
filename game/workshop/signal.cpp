#include "engine/animation/animator.h"
#include "engine/object/object.h"

namespace {

// Lets a clip of one thing set off another one.
class Signal : public Component {
 public:
  Ref<Animator> receiver;
  std::string trigger;

  void Send() { receiver->SetTrigger(trigger); }

 private:
  BOOST_DESCRIBE_CLASS(Signal, (Component), (receiver, trigger, Send), (), ())
};

COMPONENTS(Signal);

}  // namespace
