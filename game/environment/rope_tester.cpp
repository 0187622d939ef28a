// For whoever tunes a rope: the keys to walk with pull at the joint on which this is.
#include "engine/input/input.h"
#include "engine/physics/body.h"
#include "engine/resources/proof.h"

namespace {

constexpr float kPull = 0.5f;

class test_rope : public Component {
 public:
  float maxMass = 1;  // of the last joint; those above it weigh less and less

  void Start() override {
    body_ = object().Get<Body>();
    Ref<Object> rope = object().parent();
    if (!rope) return;
    std::vector<Ref<Body>> joints;
    for (Object* joint : rope->children())
      if (Ref<Body> body = joint->Get<Body>()) joints.push_back(body);
    for (size_t i = 1; i < joints.size(); ++i)
      joints[i]->mass = static_cast<float>(i) / static_cast<float>(joints.size() - 1) * maxMass;
  }
  void Frame() override {
    if (body_) body_->AddForce({Input::Axis("Horizontal") * kPull, 0});
  }

  void Check(Proof& proof) override {
    proof.Expect(object().Get<Body>() && object().parent(), "maxMass", "to be on a rope's joint");
  }

 private:
  Ref<Body> body_;

  BOOST_DESCRIBE_CLASS(test_rope, (Component), (maxMass), (), ())
};

COMPONENTS(test_rope);

}  // namespace
