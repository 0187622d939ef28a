// A staff in the water that counts how high it stands. Its marks are its children, from the lowest
// on: each rings and shines when the water comes over it, or leaves it.
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/environment/water.h"

namespace {

constexpr float kShines = 1.6f;  // seconds

class Gauge : public Component {
 public:
  Ref<Water2D> water;
  std::vector<Loaded<AudioClip>> notes;  // one for each mark; those above them are silent
  Color shine;

  void Start() override {
    for (Object* child : object().children())
      if (Ref<SpriteRenderer> picture = child->Get<SpriteRenderer>())
        marks_.push_back({picture, picture->color});
    level_ = water->RestHeight();
  }

  void Frame() override {
    float before = std::exchange(level_, water->RestHeight());
    for (size_t i = 0; i < marks_.size(); ++i) {
      Mark& mark = marks_[i];
      float height = mark.picture->transform().position().y;
      if ((before < height) != (level_ < height)) {
        mark.light = 1;
        if (i < notes.size()) object().Get<AudioSource>()->PlayOver(notes[i]);
      }
      if (mark.light == 0) continue;
      mark.light = MoveTowards(mark.light, 0, Time::delta() / kShines);
      mark.picture->color = Lerp(mark.ink, shine, mark.light * mark.light);
    }
  }

  void Check(Proof& proof) override {
    proof.Expect(notes.empty() || object().Get<AudioSource>(), "notes", "an AudioSource beside it");
  }

 private:
  struct Mark {
    Ref<SpriteRenderer> picture;
    Color ink;
    float light = 0;
  };
  std::vector<Mark> marks_;
  float level_ = 0;

  BOOST_DESCRIBE_CLASS(Gauge, (Component), (water, notes, shine), (), ())
};

COMPONENTS(Gauge);

}  // namespace
