// Where his eye goes while he stands and thinks.
#include "game/hero/hero_gaze.h"

#include "engine/graphics/camera.h"
#include "engine/time/time.h"
#include "game/hero/hero_controller.h"
#include "game/machines/display.h"
#include "game/machines/display_letter.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

// On his pupil. Once he has stood still for a moment it finds the letters that have a task: loose
// ones that a word here still needs, and the gap in a carved word. It goes from one to the next,
// and back to what his clip has in mind. Before an open board it follows what is ordered there.
class Gaze : public Component {
 public:
  static constexpr int kLateOrder = 20;  // after his head has swung

  void Start() override { hero_ = object().GetAbove<HeroController>(); }

  void Late() override {
    // Where his clip wants it: what stands there now, unless that is what was shown last.
    vec2 stands = transform().local_position();
    if (stands != shown_) clip_ = stands;
    still_ = Thinks() ? still_ + Time::delta() : 0;
    if (still_ == 0) next_look_ = kStandsFor;
    if (still_ >= next_look_) Look();
    Ref<Camera> camera = Camera::Main();
    Ref<DisplayLetter> ordered = camera && Display::open ? Display::open->newest() : nullptr;
    bool looks = ordered || (still_ > 0 && target_);
    turned_ = MoveTowards(turned_, looks ? 1 : 0, Time::delta() / kTurns);
    if (ordered)  // boards are measured in pixels
      toward_ = PupilTowards(transform(), camera->ToWorld(ordered->transform().position()));
    else if (looks) toward_ = PupilTowards(transform(), target_->position());
    shown_ = Lerp(clip_, toward_, turned_ * turned_ * (3 - 2 * turned_));
    if (shown_ != stands) transform().SetLocalPosition(shown_);
  }

 private:
  static constexpr float kStandsFor = 1.2f;  // seconds until he looks about
  static constexpr float kLooks = 1.6f;      // seconds, at each of them
  static constexpr float kTurns = 0.12f;     // seconds, for his eye
  static constexpr float kSees = 14;         // units

  bool Thinks() const {
    return hero_ && hero_->heroIsgrounded && hero_->Is(Hero::Way::OnFoot) && !hero_->blockMovent &&
           !hero_->Does(Hero::Deed::Lean) && glm::length(hero_->thisRigidBody->velocity) < 0.1f;
  }

  // The nearest one that he hasn't looked at in this round; none: what his clip says, and anew.
  void Look() {
    next_look_ = still_ + kLooks;
    target_ = nullptr;
    float nearest = kSees;
    if (still_ < kStandsFor + kLooks) tasks_ = Tasks();  // he remembers what he saw at first
    for (const Ref<Transform>& place : tasks_) {
      if (!place) continue;
      float distance = glm::distance(place->position(), hero_->transform().position());
      if (distance >= nearest || std::ranges::count(seen_, place)) continue;
      nearest = distance;
      target_ = place;
    }
    if (target_) seen_.push_back(target_);
    else seen_.clear();
  }

  static std::vector<Ref<Transform>> Tasks() {
    std::vector<Ref<Transform>> places;
    std::string needed;
    for (const std::string& words : WordCraft::allowedWords) needed += words;
    for (const Ref<CarvedWord>& word : FindAll<CarvedWord>()) {
      if (!word->gap || !word->gap->object().children().empty()) continue;
      needed += word->word.missing;
      places.push_back(word->gap);
    }
    for (const Ref<Letter>& letter : WordCraft::segmentLetters)
      if (letter && letter->letterBehaviour && !letter->letterBehaviour->taken &&
          !letter->is_in_shown_word() && needed.find(letter->thisLetter) != needed.npos)
        places.push_back(letter->masterTransform);
    return places;
  }

  Ref<HeroController> hero_;
  Ref<Transform> target_;
  std::vector<Ref<Transform>> tasks_, seen_;
  vec2 clip_{0}, shown_{-1000}, toward_{0};
  float still_ = 0, next_look_ = 0, turned_ = 0;

  BOOST_DESCRIBE_CLASS(Gaze, (Component), (), (), ())
};

COMPONENTS(Gaze);

}  // namespace

vec2 PupilTowards(const Transform& pupil, vec3 place) {
  constexpr vec2 kMiddle{0, 0.5f};
  constexpr vec2 kFromMiddle{0.11f, 0.2f};  // to the side, and up or down
  constexpr float kInTheEye = 0.1f;         // what is nearer turns it less
  vec2 way = vec2(pupil.object().parent()->transform().ToLocal(place)) - kMiddle;
  return kMiddle + way / std::max(glm::length(way), kInTheEye) * kFromMiddle;
}
