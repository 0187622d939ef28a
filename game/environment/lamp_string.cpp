// Paper lamps on a string. Shut, each is an l, and now and then a glint runs along them; a clip
// opens them, and one after the other unfolds to an O.
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "engine/resources/limits.h"
#include "engine/time/time.h"
#include "game/foundation/spring.h"
#include "game/play/world.h"

namespace {

constexpr int kBends = 16;      // of the string
constexpr float kTall = 1.62f;  // units, as the pictures of a lamp are
constexpr Color kInk{0.09f, 0.06f, 0.03f, 1};
constexpr Color kPaper{1, 0.95f, 0.78f, 1};
constexpr float kFolded = 0.13f;    // how wide an O is before it unfolds, as a share
constexpr float kStretches = 0.2f;  // how much wider than an O it gets on its way
constexpr float kSwings = 9;        // degrees, as it opens
constexpr float kSways = 2.4f;      // degrees, all the time

// ---- seconds
constexpr float kGlints = 5.2f;      // from one glint to the next
constexpr float kGlintRuns = 0.16f;  // from lamp to lamp
constexpr float kGlintLasts = 0.5f;  // on each of them

// ---- in the draught that he makes
constexpr float kFelt = 2.2f;     // units to both sides of him
constexpr float kStiffness = 26;  // how hard a lamp is pulled back,
constexpr float kDamping = 1.6f;  // and how soon it hangs still

class LampString : public Component {
 public:
  int count = 5;
  float width = 10, sag = 1;
  float size = 1;
  float draught = 0;  // how much they swing as he runs by below them
  Color shut{0.42f, 0.35f, 0.24f, 1}, glint{1, 0.86f, 0.6f, 1}, shine{1, 0.71f, 0.18f, 0.75f};
  SortingLayer sortingLayer = "Asstes_behind_floor";
  int order = 0;

  // ---- for clips
  float open = 0;   // so many of them are; 1.5: the second is half unfolded
  float peeps = 0;  // how far the first one opens a slit
  float looks = 0;  // which way, from -1 to 1

  void Create() override {
    auto height = [this](float way) { return -4 * sag * way * (1 - way); };
    LineRenderer& string = MakeObject("string", &object())->Add<LineRenderer>();
    string.inWorld = false;
    string.startWidth = string.endWidth = 0.045f * size;
    string.startColor = string.endColor = shut;
    string.sortingLayer = sortingLayer;
    string.order = order;
    for (int i = 0; i <= kBends; ++i) {
      float way = static_cast<float>(i) / kBends;
      string.points.emplace_back((way - 0.5f) * width, height(way), 0);
    }
    for (int i = 0; i < count; ++i) {
      float way = (static_cast<float>(i) + 0.5f) / static_cast<float>(count);
      Hang({(way - 0.5f) * width, height(way)});
    }
  }

  void Frame() override {
    if (draught > 0) FeelHim();
    auto now = static_cast<float>(std::fmod(Time::now(), 1000 * kGlints));
    for (size_t i = 0; i < lamps_.size(); ++i) Show(lamps_[i], static_cast<float>(i), now);
  }

 private:
  struct Lamp {
    Ref<Object> all;
    Ref<SpriteRenderer> folded, ring, paper, glow, pupil;
    Spring turned;  // by his draught, in degrees
  };

  Ref<SpriteRenderer> Paint(const char* sprite, Object& lamp, int above) const {
    Ref<Object> part = MakeObject(sprite, &lamp);
    part->transform().SetLocalPosition({0, -kTall / 2, 0});
    SpriteRenderer& picture = part->Add<SpriteRenderer>();
    picture.sprite = Load<Sprite>(sprite);
    picture.sortingLayer = sortingLayer;
    picture.order = order + above;
    return picture;
  }

  void Hang(vec2 place) {
    Ref<Object> lamp = MakeObject("lamp", &object());
    lamp->transform().SetLocalPosition(vec3(place, 0));
    lamp->transform().SetLocalScale(vec2(size));
    lamps_.push_back({.all = lamp,
                      .folded = Paint("lanterns/l", *lamp, 1),
                      .ring = Paint("lanterns/ring", *lamp, 4),
                      .paper = Paint("lanterns/paper", *lamp, 2),
                      .glow = Paint("sky/glow", *lamp, 0),
                      .pupil = Paint("hero/pupil", *lamp, 3)});
    lamps_.back().glow->transform().SetLocalScale(vec2(3.4f));
  }

  void FeelHim() {
    if (Time::delta() <= 0 || !World::hero) return;
    float he = World::hero->transform().position().x, way = he - std::exchange(he_was_, he);
    for (Lamp& lamp : lamps_) {
      float away = std::abs(lamp.all->transform().position().x - he) / kFelt;
      if (away < 1 && std::abs(way) < 1) lamp.turned.speed += draught * way * (1 - away);
      lamp.turned.Swing(Time::delta(), kStiffness, kDamping);
    }
  }

  void Show(Lamp& lamp, float number, float now) const {
    float opens = Clamp01(open - number), peep = number == 0 ? peeps * (1 - opens) : 0;
    // It stretches beyond its shape, and comes back.
    float wide = std::max(opens + kStretches * std::sin(opens * glm::pi<float>()), peep * 0.6f);
    bool unfolds = wide > 0;
    float swing = kSwings * std::sin(opens * 2 * glm::pi<float>());
    lamp.all->transform().SetLocalAngle(lamp.turned.at + swing +
                                        kSways * std::sin(0.9f * now + 1.7f * number));

    lamp.folded->SetEnabled(!unfolds);
    for (const Ref<SpriteRenderer>& part : {lamp.ring, lamp.paper}) {
      part->SetEnabled(unfolds);
      part->transform().SetLocalScale({Lerp(kFolded, 1, wide) + std::max(wide - 1, 0.0f), 1});
    }
    float since = std::fmod(now - kGlintRuns * number + kGlints, kGlints);
    lamp.folded->color = Lerp(glint, shut, since / kGlintLasts);
    lamp.ring->color = Lerp(shut, kInk, opens);
    lamp.paper->color = Lerp(glint, kPaper, opens);
    float glows = std::max(opens, peep);
    lamp.glow->SetEnabled(glows > 0);
    lamp.glow->color = {shine.r, shine.g, shine.b,
                        shine.a * glows * (0.9f + 0.1f * std::sin(2.1f * now + number))};
    lamp.pupil->SetEnabled(peep > 0);
    lamp.pupil->transform().SetLocalPosition({0.16f * looks, -kTall / 2, 0});
  }

  std::vector<Lamp> lamps_;
  float he_was_ = 0;

  BOOST_DESCRIBE_CLASS(LampString, (Component),
                       (count, width, sag, size, draught, shut, glint, shine, sortingLayer, order,
                        open, peeps, looks),
                       (), ())
};

COMPONENTS(LampString);
const Limits<LampString> limits{{"count", 1, 200}};

}  // namespace
