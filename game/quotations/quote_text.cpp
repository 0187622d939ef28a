#include "game/quotations/quote_text.h"

#include "engine/input/input.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/flow/menu.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/text_tools.h"
#include "game/input/my_input.h"

COMPONENTS(QuoteTextManager, QuoteTextManager_Prologue);

namespace {

constexpr float kTenLetters = 0.1f;  // seconds for each of them, at a speed of 1
constexpr int kNoticed = 3;          // letters that have to stand there before a key ends anything

vec2 RoomOf(const TextMesh& mesh, const std::string& text) {
  return Measure(text, {mesh.font, mesh.size, mesh.color, mesh.align, mesh.width > 0}, mesh.width);
}

}  // namespace

void QuoteTextManager::Start() {
  myTextMesh = object().Get<TextMesh>();
  myTextMesh->font = LanguageManager::GetInstance().FontLike(myTextMesh->font);
  myTextMesh->text.clear();
  Run(WriteText());
  if (whiteLine) SetupWhiteLine();
}

void QuoteTextManager::Frame() {
  if (fadeAllOut) FadeAllOut();
  else if (line_alpha_ < 1) FadeWhiteLineIn();
}

Routine QuoteTextManager::WriteText() {
  myTextMesh->color = textAndLineColor;
  co_await Seconds(whiteLineFadeInSeconds);
  for (const std::string& letter : myClasses::StringManager::GetWordLetters(meshtext)) {
    myTextMesh->text += letter;
    co_await Seconds(kTenLetters / textWriteSpeed);
  }
  co_await Seconds(allFadeOutTime);
  fadeAllOut = true;
}

// ---- the line

void QuoteTextManager::SetupWhiteLine() {
  float x = -whiteLineDistanceToText, height = RoomOf(*myTextMesh, meshtext).y;
  whiteLine->points = {{x, 0, 0}, {x, -height, 0}};
  whiteLine->startWidth = whiteLine->endWidth = whiteLineWidth;
  ShowLine(0);
}

void QuoteTextManager::FadeWhiteLineIn() {
  ShowLine(Clamp01(line_alpha_ + Time::delta() / whiteLineFadeInSeconds));
}

void QuoteTextManager::ShowLine(float alpha) {
  line_alpha_ = alpha;
  Color color = textAndLineColor;
  color.a = alpha;
  whiteLine->startColor = whiteLine->endColor = color;
}

// ---- the end

void QuoteTextManager::FadeAllOut() {
  float& alpha = myTextMesh->color.a;
  alpha = Clamp01(alpha - Time::delta() / allFadeOutSeconds);
  if (whiteLine) ShowLine(alpha);
  if (alpha == 0) Destroy(object());
}

// ---- the first words

void QuoteTextManager_Prologue::Start() {
  myTextMesh = object().Get<TextMesh>();
  myTextMesh->font = LanguageManager::GetInstance().FontLike(myTextMesh->font);
  myTextMesh->text.clear();
  meshtext = LanguageManager::TRANS(
      MyTextManager::MyXmlManager::GetTextByElement("Prologue_Start", Load<TextFile>("Quotes/Quotes"))
          .at(0));
  // It grows to the right, and stands in the middle in the end.
  transform().Translate({-RoomOf(*myTextMesh, meshtext).x / 2, 0});
  writeText = Run(WriteText());
}

void QuoteTextManager_Prologue::Frame() {
  bool noticed = std::ssize(myClasses::StringManager::GetWordLetters(myTextMesh->text)) > kNoticed;
  if (!Menu::menuWasActive && !MyInput::MenuActivationKeyDown() && Input::any_pressed() && noticed)
    Skiptext();
  if (!fadeAllOut) return;
  FadeAllOut();
  if (!std::exchange(prologueStarted, true)) StartPrologue();
}

void QuoteTextManager_Prologue::Skiptext() {
  if (myTextMesh->text == meshtext) {
    fadeAllOut = true;
    return;
  }
  writeText.Stop();
  myTextMesh->text = meshtext;
}

void QuoteTextManager_Prologue::StartPrologue() {
  if (introGroupAnimator) introGroupAnimator->SetEnabled(true);
  if (oblivionMachine) oblivionMachine->SetActive(true);
}
