// Rain over the whole picture, wherever the camera is: strokes of a pen that fall until they hit
// ground, a letter or him, and open there like a v. Told to stand, they stay in the air as what
// they are: quotations that were opened and never closed. Those that he runs against fall down.
#pragma once
#include <array>
#include <vector>

#include "engine/graphics/batch.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/sound/audio_clip.h"

class Water2D;

class Rain : public Renderer {
 public:
  static constexpr int kLateOrder = Camera::kIsThere;

  int count = 420;  // strokes at once
  int masked = 0;   // so many of them can't be seen
  vec2 velocity{-3.3f, -21};
  float length = 0.8f, width = 0.045f;  // of a middling stroke
  Color color;
  bool lands = true;                      // or else it falls behind the play, or before it
  bool stands = false;                    // in the air
  Loaded<Sprite> mark;                    // what its strokes are then
  float trembles = 1;                     // how much
  std::vector<Loaded<AudioClip>> chimes;  // of those that he touches, on an AudioSource beside it

  Bounds bounds() const override { return seen_; }
  void Draw(Batch& batch) override;
  void Late() override;
  void Check(Proof& proof) override;

 private:
  struct Drop {
    vec2 place;
    float size;            // of a middling one
    float landed = -1.0f;  // seconds since it hit something; below 0: it falls
    bool touched = false;  // by him, while the others stand
  };
  // How far rain gets in one place. They are looked at in turn, for something may have moved.
  struct Column {
    int number = 1 << 30;
    float floor = 0;
    Ref<Water2D> water;  // if that is what it falls into
  };

  void Look();
  Column& ColumnOf(float lane);
  void LookDown(Column& column) const;
  void LookAgain();
  void LetFallAround(vec2 him);
  void Chime();
  void Fall(Drop& drop, float seconds);
  float PaceOf(const Drop& drop) const { return drop.touched ? 1 : pace_; }
  void Scatter(Drop& drop);  // anywhere in the picture
  void BeginAbove(Drop& drop);
  float LaneOf(vec2 place) const { return place.x - place.y * velocity.x / velocity.y; }
  void Splash(const Drop& drop);
  void Hang(Batch& batch, const Drop& drop);
  void Stroke(vec2 tail, vec2 head, float width, float strength);

  std::vector<Drop> drops_;
  std::array<Column, 256> columns_;
  float looked_ = 0;  // how far from its left end
  Bounds seen_ = Bounds::Empty();
  float pace_ = 1;  // 0: it stands
  double chimed_ = 0;

  std::vector<Batch::Corner> corners_;
  std::vector<int> triangles_;

  BOOST_DESCRIBE_CLASS(Rain, (Renderer),
                       (count, masked, velocity, length, width, color, lands, stands, mark,
                        trembles, chimes),
                       (), ())
};
