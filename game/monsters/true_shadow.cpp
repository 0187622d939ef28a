/*
 * Shows a word on a wall and lets it fade by one clock, seen_for_: below 0 there is nothing, then
 * it comes, stays and goes. Cast sets the clock from outside; a monster or a word sets it through
 * Announce, which Frame calls anew as long as there is cause. Once that ends the clock runs out by
 * itself.
 */
#include "game/monsters/true_shadow.h"

#include <algorithm>
#include <cmath>

#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/monsters/lie.h"
#include "game/monsters/monster.h"
#include "game/words/lexicon.h"
#include "game/words/word_craft.h"

COMPONENTS(TrueShadow);

namespace {

constexpr float kWall = 35;           // to each side; what is said beyond throws none here
constexpr float kComes = 0.7f;        // seconds
constexpr float kStays = 3.2f;        // seconds
constexpr float kGoes = 0.9f;         // seconds
constexpr float kGrowsFrom = 0.55f;   // as if the letters left the wall for the light
constexpr float kSways = 0.05f;       // of its size, to each side
constexpr float kSwaysEach = 1.7f;    // seconds
constexpr float kFartherBack = 0.5f;  // of the monster's way, that its shadow goes along,
constexpr float kFollows = 3;         // and of what is left of that in a second

}  // namespace

void TrueShadow::Cast(const std::string& truth, float x) {
  if (truth.empty()) return;
  for (const Ref<TrueShadow>& shadow : FindAll<TrueShadow>()) {
    // Shadows bound to a monster or a letter keep their own text. Distance counts from wall_,
    // since the shadow itself moves.
    if (shadow->monster || shadow->letter || std::abs(x - shadow->wall_) > kWall) continue;
    // The same word again doesn't fade in twice: at 2 s the clock goes back to 0.7, fully seen.
    // Another word starts from 0.
    float seen_for = std::clamp(shadow->seen_for_, 0.0f, kComes);
    for (const Pane& pane : shadow->panes_) {
      if (pane.text->text != truth) seen_for = 0;
      pane.text->text = truth;
    }
    vec3 place = shadow->transform().position();
    place.x = std::clamp(x, shadow->wall_ - shadow->room, shadow->wall_ + shadow->room);
    shadow->transform().SetPosition(place);
    shadow->seen_for_ = seen_for;
  }
}

void TrueShadow::Start() {
  wall_ = transform().position().x;
  for (const Ref<TextMesh>& text : object().GetAllBelow<TextMesh>(Include::Everything)) {
    // The alpha is kept before color overwrites it, because Show scales each pane by its own.
    panes_.push_back({text, text->color.a});
    text->color = color;
    text->transform().SetLocalPosition(vec2(text->transform().local_position()) * blur);
  }
  Show(0);
}

// It has come, and doesn't go.
void TrueShadow::Await() {
  Ref<Monster> there = monster.In<Monster>(*this);
  bool lie = !FindAll<Lie>().empty();
  // Without an Announce the clock isn't held back, so a shadow already there stays its time and
  // goes.
  if (!there || (!lie && before == 0)) return;
  if (seen_for_ < 0) clear_ = before;
  // With before at 0.2 it takes 0.8 * 0.7 = 0.56 s to become full.
  clear_ = MoveTowards(clear_, lie ? 1 : before, Time::delta() / kComes);
  Announce(there->word());
  vec3 place = transform().position();
  float x = Lerp(wall_, there->transform().position().x, kFartherBack);
  place.x = Lerp(place.x, x, Clamp01(kFollows * Time::delta()));
  transform().SetPosition(place);
}

void TrueShadow::AwaitWord() {
  if (!letter) return Announce(word);
  const vec2 place(letter->transform().position());
  auto is_after_it = [place](const Ref<Lie>& lie) { return lie->IsAfter(place); };
  if (letter->active() && std::ranges::any_of(FindAll<Lie>(), is_after_it)) Announce(word);
}

void TrueShadow::Announce(const std::string& lie) {
  // The antonym is looked up only when a shadow begins; one already seen keeps its text.
  if (seen_for_ < 0) {
    const std::string truth = WordCraft::Instance()->mLexicon->GetAntonym(lie);
    for (const Pane& pane : panes_) pane.text->text = truth;
  }
  // Called each frame, this holds the clock at kComes, so the fading can't begin.
  seen_for_ = std::clamp(seen_for_, 0.0f, kComes);
}

void TrueShadow::Frame() {
  // Both come before the return below, since only Announce lifts the clock from -1 here.
  if (monster) Await();
  if (!word.empty()) AwaitWord();
  if (seen_for_ < 0) return;
  seen_for_ += Time::delta();
  // Going begins at 0.7 + 3.2 = 3.9 s and ends at 4.8 s.
  float come = Clamp01(seen_for_ / kComes), goes = Clamp01((seen_for_ - kComes - kStays) / kGoes);
  float grown = 1 - (1 - come) * (1 - come);
  float sway = kSways * std::sin(static_cast<float>(Time::now() * 2 * M_PI / kSwaysEach));
  transform().SetLocalScale(vec2(Lerp(kGrowsFrom, 1, grown) + sway * 0.4f));
  transform().SetLocalAngle(sway * 30);
  Show(come * (1 - goes) * clear_);
  if (goes == 1) seen_for_ = -1;
}

void TrueShadow::Show(float strength) {
  for (const Pane& pane : panes_) {
    pane.text->color.a = pane.alpha * strength;
    pane.text->SetEnabled(strength > 0);
  }
}

void TrueShadow::Check(Proof& proof) {
  if (monster)
    proof.Expect(bool(monster.In<Monster>(*this)), "monster", "the name of one of its segment");
  // Without a word Frame doesn't ask for the letter, and Cast passes such a shadow by.
  if (letter) proof.Expect(!word.empty(), "word", "the one that begins with its letter");
}
