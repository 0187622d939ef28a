// A line of writing that he walks on. It lacks its full stop: once it loses its hold its words
// fall, from where he stands outwards, and what is below his feet takes him down softly.
//
//   "WrittenLine": {"text": "and he went on", "word": "chapter1/written_word", "width": 56}
#include "engine/graphics/text_mesh.h"
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "engine/resources/limits.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/play/world.h"

namespace {

// ---- units
constexpr float kMargin = 0.17f;   // beside each word
constexpr float kOverlap = 0.02f;  // of their bars, so that no gap shows
constexpr float kFoot = 0.5f;      // from him to a word that he stands on: there may be two

// ---- how it falls
constexpr float kSpreads = 24;  // units a second, along the line
struct Fall {
  float gravity, fastest;
};
constexpr Fall kLoose{14, 19};
constexpr Fall kCarrying{4, 6.5f};  // he survives it
constexpr float kTurns = 40;        // degrees a second
constexpr float kGround = 16;       // units below the line
constexpr float kLetsGo = 0.62f;    // so far above the ground it carries nobody any more,
constexpr float kSinks = 3;         // and so deep in the ground it is gone

class WrittenLine : public Component {
 public:
  std::string text;  // written again and again,
  float width = 40;  // until it is so long
  Loaded<Template> word;

  void Create() override {
    if (!word || text.empty()) return;
    size_t from = 0;
    for (float left = 0; left < width;) {
      size_t end = std::min(text.find(' ', from), text.size());
      left += Write(text.substr(from, end - from), left);
      from = end < text.size() ? end + 1 : 0;
    }
    LayFloor();
  }

  // It hears this from its room, as bridges do.
  void ReleaseRigidBodys() {
    if (!whole_ || !whole_->enabled()) return;
    whole_->SetEnabled(false);
    Ref<Object> hero = World::hero;
    float he = (hero ? *hero : object()).transform().position().x;
    for (Word& word : words_) {
      float away = std::abs(word.floor->transform().position().x - he) - word.floor->size.x / 2;
      bool carries = away < kFoot;
      word.fall = carries ? kCarrying : kLoose;
      word.waits = carries ? 0 : away / kSpreads;
      word.turns = carries ? 0 : Random::Real(-kTurns, kTurns);
      word.floor->SetEnabled(true);
    }
    falls_ = true;
  }

  void Frame() override {
    if (!falls_) return;
    for (Word& word : words_) Drop(word);
  }

  void Check(Proof& proof) override {
    proof.Expect(!text.empty(), "text", "something to write");
    proof.Expect(bool(word), "word", "the template of a word, such as \"chapter1/written_word\"");
  }

 private:
  struct Word {
    Ref<BoxCollider> floor;
    Fall fall{};
    float waits = 0, turns = 0, speed = 0;
  };

  // Gives the room that it takes.
  float Write(const std::string& says, float left) {
    Ref<Object> board = Instantiate(word);
    Ref<TextMesh> writing = board->GetBelow<TextMesh>();
    writing->text = says;
    float wide = Font::House().Width(says, writing->size) + 2 * kMargin;
    board->SetParent(&object(), Keep::LocalPose);
    board->transform().SetLocalPosition(vec2(left + wide / 2, 0));
    board->Child("bar")->transform().SetLocalScale(vec2(wide + kOverlap, 1));
    Ref<BoxCollider> floor = board->Get<BoxCollider>();
    floor->SetSize({wide, floor->size.y});
    words_.push_back({floor});
    return wide;
  }

  // In one piece, or what is pushed along would catch at every word.
  void LayFloor() {
    const BoxCollider& like = *words_.front().floor;
    Ref<Object> floor = MakeObject("floor", &object());
    floor->transform().SetLocalPosition(vec3(0));
    floor->SetLayer(World::ground);
    whole_ = &floor->Add<BoxCollider>();
    whole_->SetOffset({width / 2, like.offset.y});
    whole_->SetSize({width, like.size.y});
    whole_->SetFriction(like.friction);
  }

  void Drop(Word& word) const {
    Object& board = word.floor->object();
    if (!board.active() || (word.waits -= Time::delta()) > 0) return;
    word.speed = std::min(word.speed + word.fall.gravity * Time::delta(), word.fall.fastest);
    Transform& place = board.transform();
    place.Translate({0, -word.speed * Time::delta()});
    place.SetLocalAngle(place.local_angle() + word.turns * Time::delta());
    float above = place.local_position().y + kGround;
    if (above < kLetsGo) word.floor->SetEnabled(false);
    if (above < -kSinks) board.SetActive(false);
  }

  std::vector<Word> words_;
  Ref<BoxCollider> whole_;
  bool falls_ = false;

  BOOST_DESCRIBE_CLASS(WrittenLine, (Component), (text, width, word, ReleaseRigidBodys), (), ())
};

COMPONENTS(WrittenLine);
const Limits<WrittenLine> limits{{"width", 1, 1000}};

}  // namespace
