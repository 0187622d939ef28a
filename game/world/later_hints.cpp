#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/animation/controller.h"
#include "engine/log.h"
#include "engine/resources/proof.h"
#include "game/hints/hint_area.h"
#include "game/hints/hint_table.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/word_craft.h"
#include "game/world/thing.h"

namespace {

// On a segment whose puzzle takes several steps: its hint speaks of the next one, in whichever
// order he comes to them. The last line that is true counts; one without a hint says that all is
// done:
//
//   "LaterHints": {"steps": [
//     {"thing": "cat", "state": "fed", "hint": 74},
//     {"letters": "no", "hint": 73},
//     {"tag": "lie_monster", "hint": 106},
//     {"thing": "gate", "state": "open"}
//   ]}
//
// What a thing has come to counts until it is back where it began, and letters for as long as all
// of them are there. A line that is "afterAll" counts once those before it do, but for a "detour":
// there he can do the last thing first.
class LaterHints : public Component {
 public:
  struct Progress {
    ThingRef thing;
    std::string state;
    std::string letters;
    std::string tag;   // of somebody who is there
    float beyond = 0;  // in the segment, he or those letters; 0: anywhere
    int hint = -1;
    bool afterAll = false, detour = false;

    Ref<Animator> come_so_far;
    BOOST_DESCRIBE_CLASS(Progress, (), (thing, state, letters, tag, beyond, hint, afterAll, detour),
                         (), ())
  };
  std::vector<Progress> steps;

  void Frame() override {
    Ref<HintArea> area = object().GetBelow<HintArea>();
    if (!area) return;
    const Progress* last = nullptr;
    bool all = true;
    for (Progress& step : steps) {
      const bool counts = Counts(step);
      if (counts && (all || !step.afterAll)) last = &step;
      all &= counts || step.detour;
    }
    if (last) area->instead.By(*this, last->hint);
    else area->instead.LetGo(*this);
  }

  void Check(Proof& proof) override {
    for (const Progress& step : steps) {
      if (step.hint >= 0)
        proof.Expect(Hint::Find(step.hint), "steps",
                     Log::Join("a line of text/HintSystem/hints, found ", step.hint));
      if (!step.letters.empty() || !step.tag.empty() || (step.beyond != 0 && step.state.empty()))
        continue;
      Ref<Object> there = step.thing.In(*this);
      if (proof.Expect(bool(there), "steps", "the name of a thing of its segment"))
        proof.ExpectState(there->GetBelow<Animator>(Include::Everything), step.state, "steps");
    }
  }

 private:
  bool Counts(Progress& step) const {
    if (!step.letters.empty()) return Has(step.letters, step.beyond);
    if (!step.tag.empty()) return static_cast<bool>(FindTagged(step.tag));
    if (step.beyond != 0 && !(World::hero && IsBeyond(*World::hero, step.beyond))) return false;
    return step.state.empty() || HasCome(step);
  }

  bool IsBeyond(const Object& who, float place) const {
    return place == 0 || who.transform().position().x > transform().position().x + place;
  }

  bool HasCome(Progress& step) const {
    Ref<Animator> animator = step.thing.In<Animator>(*this);
    if (!animator || !animator->controller) return false;
    const std::vector<Controller::Layer>& layers = animator->controller->layers;
    for (size_t i = 0; i < layers.size(); ++i) {
      if (std::ranges::find(layers[i].states, step.state, &Controller::State::name) ==
          layers[i].states.end())
        continue;
      const std::string& now = animator->state(static_cast<int>(i));
      if (now == step.state) step.come_so_far = animator;
      else if (now == layers[i].states.front().name) step.come_so_far = nullptr;
    }
    return step.come_so_far == animator;
  }

  bool Has(std::string letters, float beyond) const {
    for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
      if (!letter || !letter->is_within_his_reach() || !IsBeyond(letter->object(), beyond))
        continue;
      size_t at = letters.find(letter->thisLetter);
      if (at != letters.npos) letters.erase(at, 1);
    }
    return letters.empty();
  }

  BOOST_DESCRIBE_CLASS(LaterHints, (Component), (steps), (), ())
};

COMPONENTS(LaterHints);

}  // namespace
