// Writes a text into the world, letter by letter beside a line of light, and lets it fade. Whoever
// walks on meanwhile takes it along: it stays in the picture.
#pragma once
#include <string>

#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/graphics/text_mesh.h"

class FullStop;
class Moods;

class QuoteTextManager : public Component {
 public:
  static constexpr int kLateOrder = Camera::kIsThere;

  std::string meshtext;      // what it writes
  float textWriteSpeed = 2;  // tens of letters a second
  Color textAndLineColor{0.106f, 0.102f, 0.082f};
  float allFadeOutTime = 4;     // seconds that all of it stands there
  float allFadeOutSeconds = 1;  // and those in which it fades

  // ---- the line, which the first letter waits for
  Ref<LineRenderer> whiteLine;
  float whiteLineFadeInSeconds = 0.6f;
  float whiteLineWidth = 0.05f;
  float whiteLineDistanceToText = 0.5f;
  Ref<SpriteRenderer> fog;  // behind all of it: far away there may be writing, too

  void Start() override;
  void Frame() override;
  void Late() override;

 protected:
  Routine WriteText();
  void FadeAllOut();

  Ref<TextMesh> myTextMesh;
  bool fadeAllOut = false;

 private:
  void SetupWhiteLine();
  void SpreadFog();
  void TakeLight();
  void FadeWhiteLineIn();
  void ShowLine(float alpha);

  float line_alpha_ = 1, fog_alpha_ = 0;
  vec2 room_{0};  // that all of it takes
  Ref<Moods> moods_;
  bool taken_along_ = false;
  float bar_ = 0;    // units that a scene's bar covers above it,
  float slips_ = 0;  // and new words to its left

  BOOST_DESCRIBE_CLASS(QuoteTextManager, (Component),
                       (meshtext, textWriteSpeed, textAndLineColor, allFadeOutTime,
                        allFadeOutSeconds, whiteLine, whiteLineFadeInSeconds, whiteLineWidth,
                        whiteLineDistanceToText, fog),
                       (), ())
};

// The first words of the game, in the middle of an empty page. A key shows all of them, the next
// one ends them; as they fade, the play begins.
class QuoteTextManager_Prologue : public QuoteTextManager {
 public:
  Ref<Animator> introGroupAnimator;  // both sleep until then
  Ref<Object> oblivionMachine;
  Ref<FullStop> fullStop;  // stands for the last letter, and has things to do

  void Start() override;
  void Frame() override;

 private:
  void TakeFullStop();
  void Skiptext();
  Routine Stay();
  void StartPrologue();

  Running writeText;
  bool prologueStarted = false;

  BOOST_DESCRIBE_CLASS(QuoteTextManager_Prologue, (QuoteTextManager),
                       (introGroupAnimator, oblivionMachine, fullStop), (), ())
};
