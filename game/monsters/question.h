// What hangs from a ceiling in the dark: a question. It is written on one line, from the root of a
// tail to the neck of its nib. That line is longer than its way, so it curls and feels about in the
// dark, more so when a light has gone out. It draws itself up before the tail strikes, is a
// straight whip then, and hangs limp once gold has calmed it.
//
//   "Question": {"text": "what if what if fear", "neck": "neck"}      below a FearTail
#pragma once
#include "engine/graphics/font.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/renderer.h"

class FearTail;

class Question : public Renderer {
 public:
  std::string text;
  Ref<Transform> neck;      // of the nib: turned to the side from which the line comes
  Range size{0.9f, 1.25f};  // of its letters, from the root to the neck
  float length = 11.5f;
  Color color{0.106f, 0.102f, 0.082f, 1};

  void Create() override;
  void Late() override;
  Bounds bounds() const override;
  void Draw(Batch& batch) override;
  void Check(Proof& proof) override;

 private:
  struct Letter {
    std::string sign;
    float middle, width, size;  // on the line, as long as that is natural
  };
  void Write();
  void MindLight();
  void Hang();
  vec2 At(float way, vec2& along) const;  // `way`: of the line's length, from 0 to 1

  static constexpr int kPoints = 33;
  Ref<FearTail> tail_;
  Loaded<Font> font_;
  std::vector<Letter> letters_;
  float written_ = 0;                    // how long it is by nature
  std::array<vec2, kPoints> line_{};     // from its root to its neck
  std::array<float, kPoints> passed_{};  // how long it is up to there
  float side_ = -1, drawn_up_ = 0, limp_ = 0;
  float light_ = 0, alarm_ = 0, stirred_ = 0;  // below it; since some went out; and how it shows

  BOOST_DESCRIBE_CLASS(Question, (Renderer), (text, neck, size, length, color), (), ())
};
