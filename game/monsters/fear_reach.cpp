// The brackets at both ends of what a fear reaches: whoever steps between them is stung. They stand
// there for as long as it waits for that, and flare up when it draws back.
#include "engine/graphics/text_mesh.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/monsters/fear_tail.h"

namespace {

constexpr float kWaits = 0.5f;  // how red they are, at most 1
constexpr float kFlares = 6;    // of the way there, a second

class FearReach : public Component {
 public:
  Ref<FearTail> tail;

  void Frame() override {
    shows_ = Lerp(shows_, Shows(), 1 - std::exp(-kFlares * Time::delta()));
    for (const Ref<TextMesh>& bracket : object().GetAllBelow<TextMesh>()) bracket->color.a = shows_;
  }
  void Check(Proof& proof) override { proof.Expect(bool(tail), "tail", "the tail that strikes"); }

 private:
  float Shows() const {
    switch (tail->stingState()) {
      case FearTail::IDLE: return kWaits;
      case FearTail::PREPARE_ATTACK:
      case FearTail::ATTACK: return 1;
      default: return 0;
    }
  }

  float shows_ = 0;

  BOOST_DESCRIBE_CLASS(FearReach, (Component), (tail), (), ())
};

COMPONENTS(FearReach);

}  // namespace
