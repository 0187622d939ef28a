#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/graphics/text_mesh.h"
#include "engine/input/input.h"
#include "engine/physics/physics.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "engine/ui/canvas.h"
#include "game/cinematics/opening.h"
#include "game/flow/menu.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/text_tools.h"
#include "game/input/my_input.h"
#include "game/world/earth.h"
#include "game/world/world.h"
#include "game/world/world_triggers.h"

bool opening::PlayerGoesOn() {
  if (!Input::any_pressed() || Menu::menuWasActive || MyInput::MenuActivationKeyDown() ||
      Time::scale() == 0)
    return false;
  return std::none_of(Input::touches().begin(), Input::touches().end(), [](const Touch& touch) {
    return touch.phase == Touch::Phase::Began && Canvas::ElementAt(touch.position);
  });
}

// ---- the text

namespace {

// Writes it letter by letter. One press shows all of it, the next lets it go.
class QuoteTextManager_Prologue : public Component {
 public:
  float whiteLineFadeInSeconds = 0;  // before the first letter, as if a line came first
  float textWriteSpeed = 1;                         // tenths of a second for each letter, inverted
  float allFadeOutTime = 0, allFadeOutSeconds = 1;  // it stays, and then fades
  Ref<FullStop> fullStop;
  Ref<Animator> introGroupAnimator;  // both wait until it fades
  Ref<Object> oblivionMachine;

  void Start() override {
    mesh_ = object().Get<TextMesh>();
    color_ = mesh_->color;
    auto found = MyTextManager::MyXmlManager::GetTextByElement("Prologue_Start",
                                                               Load<TextFile>("Quotes/Quotes"));
    if (!found.empty()) text_ = LanguageManager::TRANS(found.front());
    PlaceFullStop();
    writing_ = Run(WriteText());
  }

  void Frame() override {
    if (!fades_ && written_ > kSeen && opening::PlayerGoesOn()) SkipText();
    if (!fades_) return;
    mesh_->color.a = std::max(mesh_->color.a - color_.a * Time::delta() / allFadeOutSeconds, 0.0f);
    if (mesh_->color.a == 0) Destroy(object());
  }

 private:
  static constexpr size_t kSeen = 3;  // letters, before a press can mean the text

  // The block of lines stands in the middle, and its last character is no text: it has things to
  // do.
  void PlaceFullStop() {
    TextStyle style{mesh_->font, mesh_->size, mesh_->color, mesh_->align};
    float width = Measure(text_, style).x;
    transform().Translate({-width / 2, 0});
    size_t last = text_.size();
    while (last > 0 && (text_[--last] & 0xc0) == 0x80) {
    }
    std::string_view whole = text_;
    vec2 place{0};
    SetLines(whole, {}, style, [&](std::string_view line, vec2 at) {
      const auto& glyphs = style.face().Set(line, kPixels);
      if (glyphs.empty()) return;
      vec2 middle = glyphs.back().box.center() / static_cast<float>(kPixels);
      place = at + (vec2(glyphs.back().pen, 0) + middle) * style.size;
    });
    text_.resize(last);
    fullStop->transform().SetPosition(transform().ToWorld(vec3(place, 0)));
  }

  Routine WriteText() {
    mesh_->text.clear();
    co_await Seconds(whiteLineFadeInSeconds);
    while (written_ < text_.size()) {
      while ((text_[++written_] & 0xc0) == 0x80) {
      }
      mesh_->text = text_.substr(0, written_);
      co_await Seconds(0.1 / textWriteSpeed);
    }
    ShowAll();
  }

  void SkipText() {
    writing_.Stop();
    if (written_ < text_.size()) ShowAll();
    else FadeOut();
  }

  void ShowAll() {
    written_ = text_.size();
    mesh_->text = text_;
    fullStop->Appear();
    writing_ = Run(Rest());
  }
  Routine Rest() {
    co_await Seconds(allFadeOutTime);
    FadeOut();
  }

  void FadeOut() {
    fades_ = true;
    introGroupAnimator->SetEnabled(true);
    oblivionMachine->SetActive(true);
  }

  static constexpr int kPixels = 100;

  Ref<TextMesh> mesh_;
  Color color_;
  std::string text_;
  size_t written_ = 0;  // bytes of it
  Running writing_;
  bool fades_ = false;

  BOOST_DESCRIBE_CLASS(QuoteTextManager_Prologue, (Component),
                       (whiteLineFadeInSeconds, textWriteSpeed, allFadeOutTime, allFadeOutSeconds, fullStop,
                        introGroupAnimator, oblivionMachine),
                       (), ())
};

COMPONENTS(QuoteTextManager_Prologue, FullStop);

// ---- the full stop

constexpr float kWeight = 26;                        // by which it falls faster, a second
constexpr float kLineBegins = 6, kLineHurries = 16;  // how fast the ground is written
constexpr float kFarEnough = 90;                     // then all of it is there

}  // namespace

// Until it falls there is no ground to be seen.
void FullStop::Start() {
  ground_ = World::segment->object().GetAllBelow<Earth>();
  WriteGround(-1);
}

void FullStop::Appear() { object().Get<Animator>()->SetTrigger("appear"); }

void FullStop::Fall() {
  vec2 place = transform().position();
  if (RayHit ground = Physics::Ray(place, {0, -1}, 100, World::staticJustGround))
    height_ = ground.point.y;
  falls_ = true;
}

void FullStop::Frame() {
  if (falls_) {
    speed_ += kWeight * Time::delta();
    transform().Translate({0, -speed_ * Time::delta()});
    if (transform().position().y <= height_) Land();
  } else if (lies_ && way_ < kFarEnough) {
    speed_ += kLineHurries * Time::delta();
    way_ += speed_ * Time::delta();
    WriteGround(way_ < kFarEnough ? way_ : INFINITY);
  }
}

void FullStop::Land() {
  falls_ = false;
  lies_ = true;
  speed_ = kLineBegins;
  transform().SetPosition(vec2(transform().position().x, height_));
  object().Get<Animator>()->SetTrigger("land");
}

void FullStop::BecomeGround() {
  falls_ = false;
  way_ = kFarEnough;
  WriteGround(INFINITY);
  object().SetActive(false);
}

void FullStop::WriteGround(float way) {
  for (const Ref<Earth>& earth : ground_)
    if (earth) earth->Write(transform().position().x, way);
}
