#include "game/quotations/quote_text.h"

#include "engine/graphics/camera.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/camera/moods.h"
#include "game/cinematics/full_stop.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/text_tools.h"
#include "game/input/my_input.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/words/words_found_notice.h"

COMPONENTS(QuoteTextManager, QuoteTextManager_Prologue);

namespace {

constexpr float kTenLetters = 0.1f;  // seconds for each of them, at a speed of 1
constexpr vec2 kFog{1.7f, 2.6f};     // as large as the text, so many times
constexpr float kBehind = 0.1f;
constexpr float kGoneOn = 1;     // second that all of it stands there when he has left its place
constexpr float kEdge = 0.8f;    // of the picture, as far as from what it takes along
constexpr float kGivesWay = 14;  // units a second, to those
constexpr float kRises = 4;      // units a second, out of the way of him and his letters
constexpr float kBar = 0.1f;     // of the picture, that a scene covers above it
constexpr float kPale = 0.7f;    // its fog: so much of the way from the air to the sun's glow
constexpr float kClear = 0.88f;  // so bright it is at least: black is to be read on it
constexpr float kDark = 0.3f;    // paper that is darker has no light to lend
constexpr int kNoticed = 3;      // letters that have to stand there before a key ends anything

vec2 RoomOf(const TextMesh& mesh, const std::string& text) {
  return Measure(text, mesh.style(), mesh.width);
}

// Ends its lines once for all, so that no word jumps to the next one while it is being written.
std::string InLines(const std::string& text, const TextMesh& mesh) {
  std::string all;
  for (std::string_view line : mesh.style().face().Lines(text, mesh.size, mesh.width))
    all.append(all.empty() ? "" : "\n").append(line);
  return all;
}

int LettersIn(const std::string& text) {
  return static_cast<int>(myClasses::StringManager::GetWordLetters(text).size());
}

}  // namespace

void QuoteTextManager::Start() {
  myTextMesh = object().Get<TextMesh>();
  myTextMesh->font = LanguageManager::GetInstance().FontLike(myTextMesh->font);
  myTextMesh->text.clear();
  meshtext = InLines(meshtext, *myTextMesh);
  room_ = RoomOf(*myTextMesh, meshtext);
  Run(WriteText());
  if (fog) SpreadFog();
  if (whiteLine) SetupWhiteLine();
}

void QuoteTextManager::Frame() {
  TakeLight();
  if (fadeAllOut) FadeAllOut();
  else if (line_alpha_ < 1) FadeWhiteLineIn();
}

// The picture's edge takes it along, in the upper half, where he isn't.
void QuoteTextManager::Late() {
  Ref<Camera> camera = Camera::Main();
  if (!camera || room_.x == 0) return;
  Bounds view = camera->view();
  vec2 place = transform().position();
  float slips = WordsFoundManager::IsSeen() ? WordsFoundManager::kCovers * view.size().x : 0;
  slips_ = MoveTowards(slips_, slips, kGivesWay * Time::delta());
  vec2 least(view.min.x + std::max(kEdge, slips_) + whiteLineDistanceToText,
             view.min.y + kEdge + room_.y);
  bar_ = MoveTowards(bar_, Stage::bars ? kBar * view.size().y : 0, kRises * Time::delta());
  vec2 most = view.max - kEdge - vec2(room_.x, bar_);
  vec2 seen = glm::max(glm::min(place, most), least);
  taken_along_ |= seen != place;
  if (!taken_along_) return;
  float above = std::min(view.center().y + room_.y, most.y);
  seen.y = std::max(seen.y, MoveTowards(seen.y, above, kRises * Time::delta()));
  transform().SetPosition(seen);
}

Routine QuoteTextManager::WriteText() {
  myTextMesh->color = textAndLineColor;
  const Ref<WorldTriggers> here = World::segment;
  co_await Seconds(whiteLineFadeInSeconds);
  for (const std::string& letter : myClasses::StringManager::GetWordLetters(meshtext)) {
    myTextMesh->text += letter;
    co_await Seconds(kTenLetters / textWriteSpeed);
  }
  // Over the next place it would lie before what is to be seen there.
  for (float stands = 0; stands < (World::segment == here ? allFadeOutTime : kGoneOn);
       stands += Time::delta())
    co_await NextFrame();
  fadeAllOut = true;
}

// ---- the line

void QuoteTextManager::SetupWhiteLine() {
  float x = -whiteLineDistanceToText;
  whiteLine->points = {{x, 0, 0}, {x, -room_.y, 0}};
  whiteLine->startWidth = whiteLine->endWidth = whiteLineWidth;
  ShowLine(0);
}

void QuoteTextManager::SpreadFog() {
  moods_ = Find<Moods>();
  fog->transform().SetLocalPosition(vec3(room_.x / 2, -room_.y / 2, kBehind));
  fog->transform().SetLocalScale(room_ * kFog / fog->bounds().size());
  fog_alpha_ = fog->color.a;
}

// The air clears around it, in the light that there is. In the dark it has a lamp's.
void QuoteTextManager::TakeLight() {
  if (!fog || !moods_ || moods_->PaperBrightness() < kDark) return;
  Color air = Lerp(moods_->light().veil, moods_->light().haze, kPale);
  float more = std::max(kClear / std::max({air.r, air.g, air.b}), 1.0f);
  fog->color = {air.r * more, air.g * more, air.b * more, fog->color.a};
}

void QuoteTextManager::FadeWhiteLineIn() {
  ShowLine(Clamp01(line_alpha_ + Time::delta() / whiteLineFadeInSeconds));
}

void QuoteTextManager::ShowLine(float alpha) {
  line_alpha_ = alpha;
  Color color = textAndLineColor;
  color.a = alpha;
  whiteLine->startColor = whiteLine->endColor = color;
  if (fog) fog->color.a = fog_alpha_ * alpha;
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
  meshtext = LanguageManager::TRANS(MyTextManager::MyXmlManager::GetTextByElement(
                                        "Prologue_Start", Load<TextFile>("Quotes/Quotes"))
                                        .at(0));
  // It grows to the right, and stands in the middle in the end.
  transform().Translate({-RoomOf(*myTextMesh, meshtext).x / 2, 0});
  TakeFullStop();
  writeText = Run(WriteText());
}

void QuoteTextManager_Prologue::Frame() {
  if (!fadeAllOut && LettersIn(myTextMesh->text) > kNoticed && MyInput::PlayerGoesOn()) Skiptext();
  if (myTextMesh->text == meshtext) fullStop->Appear();
  if (!fadeAllOut) return;
  FadeAllOut();
  if (!std::exchange(prologueStarted, true)) StartPrologue();
}

// Where its last character stands, in whichever script, is where the full stop hangs.
void QuoteTextManager_Prologue::TakeFullStop() {
  constexpr int kPixels = 100;
  TextStyle style{myTextMesh->font, myTextMesh->size, myTextMesh->color, myTextMesh->align};
  vec2 place{0};
  SetLines(meshtext, {}, style, [&](std::string_view line, vec2 at) {
    const std::vector<Font::Glyph>& glyphs = style.face().Set(line, kPixels);
    if (glyphs.empty()) return;
    const Font::Glyph& last = glyphs.back();
    place = at + (vec2(last.pen, 0) + last.box.center() / float{kPixels}) * style.size;
  });
  fullStop->transform().SetPosition(transform().ToWorld(vec3(place, 0)));
  meshtext.resize(meshtext.size() -
                  myClasses::StringManager::GetWordLetters(meshtext).back().size());
}

void QuoteTextManager_Prologue::Skiptext() {
  writeText.Stop();
  if (myTextMesh->text == meshtext) {
    fadeAllOut = true;
  } else {
    myTextMesh->text = meshtext;
    writeText = Run(Stay());
  }
}

Routine QuoteTextManager_Prologue::Stay() {
  co_await Seconds(allFadeOutTime);
  fadeAllOut = true;
}

void QuoteTextManager_Prologue::StartPrologue() {
  introGroupAnimator->SetEnabled(true);
  oblivionMachine->SetActive(true);
}
