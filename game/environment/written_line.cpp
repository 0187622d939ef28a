// A line of writing that he walks on. It lacks its full stop: once it loses its hold its words fall
// one after the other, from where he stands outwards, and the one below his feet takes him down
// softly.
#include "engine/graphics/sprite_renderer.h"
#include "engine/graphics/text_mesh.h"
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/play/world.h"

namespace {

// ---- units
constexpr float kThick = 0.62f, kSize = 0.78f;  // the bar, and its letters
constexpr float kMargin = 0.17f;                // beside each word
constexpr float kFriction = 0.05f;

// ---- how it falls
constexpr float kSpreads = 24;  // units a second, along the line
struct Fall {
  float gravity, fastest;
};
constexpr Fall kLoose{14, 19}, kCarrying{4, 6.5f};
constexpr float kTurns = 40;  // degrees a second
constexpr float kSinks = 3;   // into the ground, before it is gone

class WrittenLine : public Component {
 public:
  std::string text;  // written again and again,
  float width = 40;  // until it is so long
  float depth = 16;  // so far below it lies the ground
  Color ink{0.07f, 0.09f, 0.1f, 1}, letters{0.72f, 0.79f, 0.78f, 1};

  void Create() override {
    // In one piece, or what is pushed along would catch at every word.
    whole_ = &MakeFloor("floor", &object(), {width / 2, 0}, width);
    size_t from = 0;
    for (float left = 0; left < width;) {
      size_t end = std::min(text.find(' ', from), text.size());
      left += Write(text.substr(from, end - from), left);
      from = end < text.size() ? end + 1 : 0;
    }
  }

  // It hears this from its room, as bridges do.
  void ReleaseRigidBodys() {
    if (!whole_->enabled()) return;
    whole_->SetEnabled(false);
    Ref<Object> hero = World::hero;
    float he = (hero ? *hero : object()).transform().position().x;
    for (Word& word : words_) {
      float away = std::abs(word.board->transform().position().x - he) - word.half;
      word.fall = away < 0 ? kCarrying : kLoose;
      word.waits = std::max(away, 0.0f) / kSpreads;
      word.turns = away < 0 ? 0 : Random::Real(-kTurns, kTurns);
      word.floor->SetEnabled(true);
    }
    falls_ = true;
  }

  void Frame() override {
    if (!falls_) return;
    for (Word& word : words_) Drop(word);
  }

 private:
  struct Word {
    Ref<Object> board;
    Ref<Collider> floor;
    float half;
    Fall fall{};
    float waits = 0, turns = 0, speed = 0;
  };

  static BoxCollider& MakeFloor(std::string name, Ref<Object> parent, vec2 place, float wide) {
    Ref<Object> floor = MakeObject(std::move(name), parent);
    floor->transform().SetLocalPosition(vec3(place, 0));
    floor->SetLayer(World::ground);
    BoxCollider& box = floor->Add<BoxCollider>();
    box.SetOffset({0, -kThick / 2});
    box.SetSize({wide, kThick});
    box.SetFriction(kFriction);
    return box;
  }

  // Gives the room that the word takes.
  float Write(const std::string& word, float left) {
    float wide = Font::House().Width(word, kSize) + 2 * kMargin;
    BoxCollider& floor = MakeFloor(word, &object(), {left + wide / 2, 0}, wide);
    floor.SetEnabled(false);
    Ref<Object> board = &floor.object();
    board->SetTag(World::movingGroundTag);

    Ref<Object> bar = MakeObject("bar", board);
    bar->transform().SetLocalPosition(vec3(0, -kThick / 2, 0));
    SpriteRenderer& picture = bar->Add<SpriteRenderer>();
    picture.sprite = Load<Sprite>("things/block");
    picture.sortingLayer = "Floor";
    picture.order = -2;
    picture.color = ink;
    bar->transform().SetLocalScale(vec2(wide + 0.02f, kThick) / picture.sprite->size());

    Ref<Object> line = MakeObject("writing", board);
    line->transform().SetLocalPosition(vec3(0, -kThick / 2, 0));
    TextMesh& writing = line->Add<TextMesh>();
    writing.text = word;
    writing.size = kSize;
    writing.color = letters;
    writing.sortingLayer = "Floor";
    writing.order = -1;

    words_.push_back({board, &floor, wide / 2});
    return wide;
  }

  void Drop(Word& word) const {
    if (!word.board->active() || (word.waits -= Time::delta()) > 0) return;
    word.speed = std::min(word.speed + word.fall.gravity * Time::delta(), word.fall.fastest);
    Transform& place = word.board->transform();
    place.Translate({0, -word.speed * Time::delta()});
    place.SetLocalAngle(place.local_angle() + word.turns * Time::delta());
    float above = place.local_position().y + depth;
    if (above < kThick) word.floor->SetEnabled(false);
    if (above < -kSinks) word.board->SetActive(false);
  }

  std::vector<Word> words_;
  Ref<Collider> whole_;
  bool falls_ = false;

  BOOST_DESCRIBE_CLASS(WrittenLine, (Component),
                       (text, width, depth, ink, letters, ReleaseRigidBodys), (), ())
};

COMPONENTS(WrittenLine);

}  // namespace
