#include "engine/object/object.h"
#include "engine/physics/body.h"
#include "engine/time/time.h"

namespace {

constexpr float kGust = 2.3f;  // seconds from one gust to the next

// Keeps a hanging thing swinging: it is pushed now to one side, now to the other.
class Breeze : public Component {
 public:
  float force = 1;

  void Start() override { body_ = object().Get<Body>(); }
  void Step() override {
    auto phase = static_cast<float>(Time::scene_now() * 2 * M_PI / kGust);
    body_->AddForce({force * std::sin(phase), 0});
  }

 private:
  Ref<Body> body_;

  BOOST_DESCRIBE_CLASS(Breeze, (Component), (force), (), ())
};

COMPONENTS(Breeze);

}  // namespace
