/*
 * Keeps a letter ready for words and moves it as they ask. MyStart prepares the box and puts the
 * letter on WordCraft's list; from then on each frame follows the body, turns it upright while a
 * mark stands, and draws an "o" towards its gap. The trigger events set the gap's flags, and
 * lerp_index_ serves both the turning and the way, so Straighten has to advance it before LerpToN
 * reads it. Lights wait in routines and look at the marks again when their time has come.
 */
#include "game/words/letter.h"

#include "engine/time/time.h"
#include "game/input/my_input.h"
#include "game/play/hud.h"
#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/words/own_word.h"
#include "game/words/word_craft.h"
#include "game/world/letter_easter_egg.h"
#include "game/world/world_triggers.h"

COMPONENTS(Letter);

namespace {

constexpr float kRollingSpeed = 3;      // an "o" turns upright and into its gap this fast
constexpr float kPulledOutSpeedUp = 3;  // and so much faster again after it was pulled out
constexpr float kLightingSpeed = 0.5f;  // of the animator, from the first light on

}  // namespace

// Whoever made the letter may have called MyStart already; a second run would wipe the marks it
// has got since.
void Letter::Start() {
  if (!set_up_) MyStart();
}

void Letter::MyStart() {
  word_craft_ = WordCraft::Instance();
  letterBehaviour = object().parent()->GetBelow<LetterBehaviour>(Include::Everything);
  if (addLetterToWc) AddLetterToWC();
  body_ = object().Get<Body>();
  // Once only: a second SetUpTrigger would take the widened box for the letter's own size and
  // widen it again.
  if (!set_up_) {
    SetUpTrigger();
    object().Add<LetterEasterEgg>().letterScript = this;
  }
  letterActive = !activationRequired;
  original_values_ = masterTransform ? masterTransform->object().Get<OriginalValues>() : nullptr;

  ResetWcIndexes();
  // ResetWcIndexes leaves the lights and the hidden word alone, so they are cleared here.
  goldenSonarIndex = whiteSonarIndex = easterEggIndex = -1;
  goldenSonar = whiteBubbleSonar = nullptr;
  inTrigger = lerp_to_gap_ = false;
  lerp_index_ = 0;
  lerp_speed_ = lerpSpeed;
  // Frame sets its position from the body, so gravity must not pull at it as well.
  if (body_) body_->kinematic = true;
  set_up_ = true;
}

// Without reconfigureTrigger the template's own wcTriggers and triggersHalfSize stay in use.
// Otherwise the box grows to both sides: 0.5 wide with a difference of 0.1 gives 0.7, while the
// height becomes 0.6 whatever it was.
void Letter::SetUpTrigger() {
  Ref<BoxCollider> box = object().Get<BoxCollider>();
  originalTriggerSize = box->size;
  originalTriggerOffset = box->offset;
  if (!reconfigureTrigger) return;
  box->SetTrigger(true);
  box->SetSize({originalTriggerSize.x + WordCraft::letterWcTriggerSizeDiference * 2,
                triggerNewSizeIncrement});
  wcTriggers = {box};
  triggersHalfSize = {box->size / 2.0f};
}

void Letter::AddLetterToWC() {
  addLetterToWc = true;
  // No letter gets on the list twice. One that lies ahead stays off it, but keeps addLetterToWc,
  // so that a later call can still add it.
  if (registered_ || WorldTriggers::LiesAhead(object())) return;
  registered_ = true;
  WordCraft::segmentLetters.push_back(this);
}

void Letter::RemoveFromWCForEver() {
  // Otherwise the next MyStart would put it on the list again.
  addLetterToWc = false;
  if (registered_) std::erase(WordCraft::segmentLetters, Ref<Letter>(this));
  registered_ = false;
  horizontalListIndex = -1;  // the next check won't give it a new one
  // The lights are given back by their indexes, so this comes before those are cleared.
  if (goldenSonar) WordCraft::ResetGoldenSonar(goldenSonarIndex);
  if (whiteBubbleSonar) WordCraft::ResetWhiteBubbleSonar(whiteSonarIndex);
  goldenSonar = whiteBubbleSonar = nullptr;
  goldenSonarIndex = whiteSonarIndex = -1;
}

void Letter::ResetWcIndexes() {
  horizontalListIndex = horizontalWCIndex = horizontalWCToFarIndex = justWordsHorizontalIndex =
      goldenIndex = whiteBubbleIndex = -1;
}

// While it feels nothing, no gap draws it: whoever lifts it takes it out of there.
void Letter::WcTriggerEnabled(bool condition) {
  wcTriggers.at(0)->SetEnabled(condition);
  if (condition) return;
  // lerp_to_gap_ has to go too, or Straighten would set inTrigger again in the next frame.
  inTrigger = lerp_to_gap_ = was_in_gap_ = pulledOut = false;
  letterBehaviour->still.LetGo(*this);
}

// Goes by position and offset alone, without the angle. The half size is kept apart from the
// collider, so whoever resizes the box must update both.
Bounds Letter::TriggerBounds() const {
  vec2 center = vec2(transform().position()) + wcTriggers.at(0)->offset;
  vec2 half = triggersHalfSize.at(0);
  return {center - half, center + half};
}

void Letter::Frame() {
  if (masterTransform && body_) transform().SetPosition(masterTransform->position());
  if (is_o() && lerpPosition) FeelGap();
  if (masterTransform && original_values_ && !letterIsHanging && is_in_shown_word()) {
    Straighten();
  } else {
    // Without a word the turning starts from 0 next time. lerp_to_gap_ survives this, and so an
    // "o" resumes its way once it has a mark again.
    lerp_index_ = 0;
    inTrigger = false;
  }
  // An "o" that still wants into its gap but has lost its word is no longer held still.
  if (inTrigger) LerpToN();
  else if (lerp_to_gap_) letterBehaviour->still.LetGo(*this);
  if (is_o() && reconfigureTrigger && !wcTriggers.empty()) TurnTrigger();
}

bool Letter::can_be_lifted() const { return !letterBehaviour->taken && !heavy(); }

// Plain words may lie as they like.
bool Letter::is_within_his_reach() const {
  return !carved() && letterBehaviour && !letterBehaviour->hangingLetter &&
         !letterBehaviour->letterDestroyed && !WorldTriggers::LiesAhead(object());
}

bool Letter::is_in_shown_word() const {
  return horizontalWCIndex != -1 || horizontalWCToFarIndex != -1 || goldenIndex != -1 ||
         whiteBubbleIndex != -1 || easterEggIndex != -1;
}

bool Letter::is_in_known_word() const {
  // A hidden word that fades counts as well, since its index lies below -1 and only -1 itself
  // means none.
  return horizontalListIndex != -1 && (is_in_shown_word() || justWordsHorizontalIndex != -1);
}

void Letter::Straighten() {
  if (is_o()) {
    // At 3 a second, lerp_index_ gets from 0 to 1 in a third of a second.
    lerp_speed_ = kRollingSpeed;
    if (lerp_to_gap_) inTrigger = true;
  }
  lerp_index_ = Clamp01(lerp_index_ + lerp_speed_ * Time::delta());
  float angle = masterTransform->local_angle();
  // Angles above 180 become negative, so that it turns the short way: 350 counts as -10, and at an
  // index of 0.5 becomes -5. As each frame starts from the angle reached so far, the turn ends
  // sooner than an even one.
  masterTransform->SetLocalAngle(Lerp(angle > 180 ? angle - 360 : angle, 0, lerp_index_));
  if (Ref<Body> body = masterTransform->object().Get<Body>())
    body->fixedAngle = original_values_->fixedAngle = true;
}

// ---- an "o" and its gap

const Register<OwnWord> own_words{
    // It is an "on" with an engine behind it. In the fight nothing hangs over the picture.
    {"ongine",
     {.counts_as = "on",
      .holds_together = false,
      .shines = 2,
      .marked = [] { return World::GetMemorizedPhase() < 0; }}},
    {"engine", {.light = -0.5f}},       // only a name, and dull
    {"hopae", {.counts_as = "hope"}}};  // an a amid its letters does it no harm

// Both trigger events ask this first, so they change nothing for letters other than an active "o"
// at a carved "ongine".
bool Letter::IsGap(const Collider& other) const {
  if (!is_o() || !letterActive || other.object().tag() == "letter_activation") return false;
  Ref<Letter> letter = other.object().Get<Letter>();
  return letter && letter->specialDescription == LetterPart::ongine;
}

void Letter::TriggerEnter(Collider& other) {
  if (!word_craft_ || !IsGap(other)) return;
  // The carved letter knows where its gap is; the "o" borrows that place.
  lerpPosition = other.object().Get<Letter>()->lerpPosition;
  inTrigger = lerp_to_gap_ = true;
  // It counts as pulled out only after FeelGap has seen it inside.
  was_in_gap_ = false;
  if (World::hero && Hud::Instance && !Holds(Rule::first_gap)) Hud::Instance->ToggleActionButton();
}

void Letter::TriggerExit(Collider& other) {
  if (!IsGap(other)) return;
  Ref<Body> body = masterTransform->object().Get<Body>();
  // Outside it falls as before, with its original gravity and drag, unless it is being destroyed.
  if (body && !letterBehaviour->letterDestroyed) {
    body->gravityScale = original_values_->letterGravityScale;
    body->angularDrag = original_values_->letterAngularDrag;
  }
  lerp_index_ = 0;
  inTrigger = was_in_gap_ = pulledOut = false;
  lerp_speed_ = lerpSpeed;
}

// The hero can pull it out again.
void Letter::LerpToN() {
  if (lerp_to_gap_ && masterTransform == World::letterBeingTouched && MyInput::ActionKeyPressed()) {
    letterBehaviour->still.LetGo(*this);
    lerp_speed_ = lerpSpeed * kPulledOutSpeedUp;
    lerp_to_gap_ = false;
  } else if (MyInput::ActionKeyUp()) {
    // As soon as the key is released it is drawn in again, from the start.
    lerp_index_ = 0;
    lerp_to_gap_ = true;
  }
  if (!lerp_to_gap_ || !lerpPosition) return;
  masterTransform->SetPosition(
      Lerp(masterTransform->position(), lerpPosition->position(), lerp_index_));
  // Clamp01 ends at exactly 1, so this comparison is met. From then on the body is held still in
  // this letter's name, until LetGo.
  if (lerp_index_ == 1) letterBehaviour->still.By(*this);
}

// What he has moved out of its gap, so far that one sees it, stays there, and its word is broken.
void Letter::FeelGap() {
  float way = std::abs(masterTransform->position().x - lerpPosition->position().x);
  // Half its width is the limit: with a halfscale.x of 0.3, it is inside at 0.2 and outside at
  // 0.4.
  bool inside = way <= letterBehaviour->halfscale.x;
  was_in_gap_ |= inside;
  bool out = was_in_gap_ && !inside && !lerp_to_gap_;
  // Only a change goes on from here; otherwise the words would be checked in every frame.
  if (out == pulledOut) return;
  pulledOut = out;
  lerp_to_gap_ = !out;
  Run(CheckWordCrafts());
}

// Lying on its side, an "o" is for its neighbours as wide as it was high.
void Letter::TurnTrigger() {
  // 0 when it stands upright or on its head, 1 on its side. An own box of 0.4 by 0.6 with a
  // difference of 0.1 is 0.6 wide upright, and 0.6 * 1.5 = 0.9 lying.
  float lying = std::abs(std::sin(Radians(masterTransform->angle())));
  vec2 size = originalTriggerSize;
  float width = size.x + WordCraft::letterWcTriggerSizeDiference * 2;
  wcTriggers[0]->SetSize({width * Lerp(1, size.y / size.x, lying), triggerNewSizeIncrement});
  // TriggerBounds reads this and not the collider.
  triggersHalfSize[0] = wcTriggers[0]->size / 2.0f;
}

// ---- light

bool Letter::Applies(std::string_view stateName) const {
  if (stateName == "activate")
    return horizontalWCIndex != -1 || goldenIndex != -1 || whiteBubbleIndex != -1 ||
           easterEggIndex != -1;
  return stateName == "justWord" &&
         (horizontalWCToFarIndex != -1 || justWordsHorizontalIndex != -1);
}

void Letter::LightLetter(float seconds, std::string stateName, float colorIndex) {
  if (active()) Run(LightLetterIn(seconds, std::move(stateName), colorIndex));
}

Routine Letter::LightLetterIn(float seconds, std::string stateName, float colorIndex) {
  co_await Seconds(seconds);
  // The word may have been broken during the wait, so the marks are asked only now.
  if (!animator || !Applies(stateName)) co_return;
  animator->SetBool(stateName, true);
  animator->speed = kLightingSpeed;
  animator->SetFloat("wc_color_index", colorIndex);
}

void Letter::Glimmer(float seconds) {
  if (active()) Run(GlimmerIn(seconds));
}

Routine Letter::GlimmerIn(float seconds) {
  co_await Seconds(seconds);
  if (animator && !Applies("activate") && !Applies("justWord")) animator->SetTrigger("heard");
}

Routine Letter::CheckWordCrafts() {
  // What else changes in this frame is then part of the check.
  co_await EndOfFrame();
  word_craft_->CheckWordCrafts();
}
