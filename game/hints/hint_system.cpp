/*
 * Offers the hint of the region the hero has entered and shows its sentence, then the solution,
 * then the definition. One region is current, and stays so after he has left it. Step notices when
 * he is outside them all, and Frame compares the region's hint with helps_ to notice when another
 * one helps. Each press moves hintPhase on, until the last one puts the sentence away. The region
 * and the trigger tables are static, so they also work where there is no instance.
 */
#include "game/hints/hint_system.h"

#include <algorithm>

#include "engine/graphics/camera.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/hints/fear_and_hate_hint_area.h"
#include "game/hints/hint_table.h"
#include "game/input/my_input.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/sound/audio.h"

COMPONENTS(HintSystem);

namespace {

constexpr float kNextHint = 1;   // seconds of play, until it can be asked for
constexpr float kRead = 6;       // seconds
constexpr float kIsPatient = 2;  // seconds that whoever asks waits for an answer
constexpr float kFadeStep = 0.05f;
constexpr float kFootnote = 0.15f;  // of the picture's height, which it covers

// Where the picture is full of what lies above him, his letters would lie below it.
bool FootnoteCoversHisFloor() {
  Ref<Camera> camera = Camera::Main();
  if (!camera || !World::hero) return false;
  const Bounds view = camera->view();
  RayHit floor = Physics::Ray(vec2(World::hero->transform().position()) + vec2(0, 1), {0, -1},
                              view.size().y, World::staticJustGround);
  // In a view from y = 0 to 20 the lowest 3 units are covered: a floor at 2.5 counts, one at 4
  // doesn't.
  return floor && floor.point.y < view.min.y + kFootnote * view.size().y;
}

}  // namespace

void HintSystem::Create() {
  // Read before the way out for telephones, as HearOf needs the tables there too.
  primaryAssetHintTriggers = AssetHintTrigger::ReadTable("first_hint_triggers");
  secondaryAssetHintTriggers = AssetHintTrigger::ReadTable("second_hint_triggers");
  if (DeveloperCfg::IsMobile()) return Destroy(object());
  instance = this;
  animator_ = object().Get<Animator>();
  audioScript = object().Get<Audio>();
  const LanguageManager& language = LanguageManager::GetInstance();
  for (const Ref<Text>& text : {wordsOfWisdom, wordsOfWisdomShadow})
    text->font = language.FontLike(text->font);
  SetHintButtonInteractable(false);
  OfferDefinition(false);
}

void HintSystem::Frame() {
  // Enter sets helps_ itself, so a difference here has another cause, such as a solution. If 14
  // turns into 15, the old sentence goes at once and the button comes back after kNextHint; with
  // -1 it stays off.
  if (int now = IdOfCurrentHintArea(); std::exchange(helps_, now) != now) {
    OnExitHint();
    next_hint_.Stop();
    if (now != -1) next_hint_ = Run(OfferNextHint());
  }
  hintMark->text = hintPhase == HintPhase::ALL_VISIBLE ? "×" : "?";
  bool unseen = hidden || Stage::covered || Stage::bars;
  // Only a change is passed on, so the sound comes once when the button returns, not in every
  // frame.
  if (animator_->GetBool("visible") == unseen) {
    animator_->SetBool("visible", !unseen);
    if (!unseen && hintButton->interactable) audioScript->Sound("again");
  }
  // The press is remembered, since the button may be off just then: made half a second before the
  // next hint is offered, it still opens that one.
  if (MyInput::HintKeyDown() && !Stage::covered) asked_at_ = Time::real_now();
  const Ref<Button>& answer = definitionButton->interactable ? definitionButton : hintButton;
  if (unseen || !answer->interactable || Time::real_now() - asked_at_ > kIsPatient) return;
  // One press gives one click.
  asked_at_ = -1e9;
  answer->Click();
}

// ---- the regions

void HintSystem::Step() {
  // The exchange returns the old value, so leaving counts once, in the step in which no region
  // contains him any more. Passing between two that overlap keeps the hint.
  bool was_outside = std::exchange(
      heroIsOutsideAllHintAreas,
      std::none_of(allHintAreas.begin(), allHintAreas.end(),
                   [](const Ref<HintArea>& area) { return area && area->ContainsHero(); }));
  if (heroIsOutsideAllHintAreas && !was_outside) OnExitHint();
}

void HintSystem::AddHintArea(HintArea& area) { allHintAreas.push_back(area); }

void HintSystem::Enter(HintArea& area) {
  // A region without a hint doesn't take over: the one before stays current.
  if (area.helps() == -1) return;
  hintArea = area;
  if (!instance) return;
  // Otherwise Frame would see a change and put away what is offered here.
  instance->helps_ = area.helps();
  instance->next_hint_.Stop();  // who reads it by then isn't offered it once more
  instance->OnEnterHint();
}

void HintSystem::OnEnterHint() {
  hintPhase = HintPhase::ASK_FOR_HINT;
  SetHintButtonInteractable(true);
}

void HintSystem::OnExitHint() {
  DiscardHint();
  SetHintButtonInteractable(false);
}

void HintSystem::OnInstantiateHero() {
  if (hintArea) hintArea->ForgetHero();
}

bool HintSystem::HeroIsInHintArea() const { return hintArea && hintArea->heroIsInside; }
int HintSystem::IdOfCurrentHintArea() { return hintArea ? hintArea->helps() : -1; }

void HintSystem::SetIdOfCurrentHintArea(int id, const Asker& solution) {
  if (hintArea) hintArea->instead.By(solution, id);
}

void HintSystem::Solved(const Asker& solution) {
  // Where next is -1, no hint helps while the solution is there.
  if (hintArea) SetIdOfCurrentHintArea(hintArea->next, solution);
}

void HintSystem::HearOf(const std::string& word, const Asker& solution,
                        const std::function<bool(const std::string& kind)>& acts) {
  if (!hintArea) return;
  for (const auto* table : {&primaryAssetHintTriggers, &secondaryAssetHintTriggers})
    for (const AssetHintTrigger& trigger : *table) {
      // One that is solved can be solved again: each solution counts for as long as it is there.
      bool solves = trigger.switchBehaviour == AssetHintTrigger::inc;
      // What solves is compared with the region's own number, the rest with the hint that helps
      // now. So a second solution of 14 still counts when 15 has taken over.
      int asked = solves ? hintArea->id : IdOfCurrentHintArea();
      if (trigger.hint != asked || trigger.wordCraft != word || !acts(trigger.assetType)) continue;
      if (solves) Solved(solution);
      else SetIdOfCurrentHintArea(-1, solution);
    }
}

Routine HintSystem::OfferNextHint() {
  co_await Seconds(kNextHint);
  OnEnterHint();
}

// ---- two monsters

Ref<FearAndHateHintArea> HintSystem::PlaceOfBoth() const {
  // None in any other region, and then the reports below change nothing.
  return hintArea ? hintArea->object().Get<FearAndHateHintArea>() : nullptr;
}

void HintSystem::InformThatHateWasAbsorbed() {
  if (Ref<FearAndHateHintArea> area = PlaceOfBoth()) area->lieAbsorbedHate = true;
}
void HintSystem::InformThatFearWasAbsorbed() {
  if (Ref<FearAndHateHintArea> area = PlaceOfBoth()) area->lieAbsorbedFear = true;
}
bool HintSystem::BothMonstersAbsorbed() const {
  Ref<FearAndHateHintArea> area = PlaceOfBoth();
  return area && area->lieAbsorbedHate && area->lieAbsorbedFear;
}

// ---- asking

const Hint* HintSystem::CurrentHint() const { return Hint::Find(IdOfCurrentHintArea()); }

void HintSystem::OnHintButtonClicked() {
  if (Stage::still) return;
  if (hintPhase == HintPhase::ALL_VISIBLE) HintPhaseAsAskForHint();
  else SwitchHintPhases(true);
}

void HintSystem::SwitchHintPhases(bool transitiontoSolution) {
  const Hint* hint = CurrentHint();
  if (hintPhase == HintPhase::ALL_VISIBLE) return;
  if (!hint) return SetHintButtonInteractable(false);
  if (hintPhase == HintPhase::ASK_FOR_HINT) {
    // Without a solution the sentence is already the end, and the next press puts it away.
    hintPhase = hint->HasSolution() ? HintPhase::ASK_FOR_SOLUTION : HintPhase::ALL_VISIBLE;
    animator_->SetTrigger("hint_click");
    SetWordsOfWisdom(hint->wordsOfWisdom);
    audioScript->Sound("ask");
    return;
  }
  hintPhase = HintPhase::ALL_VISIBLE;
  animator_->SetTrigger("solution_click");
  // Only one of the two buttons answers: definitionButton if there is a definition, otherwise this
  // one, to put the hint away.
  SetHintButtonInteractable(hint->definition.empty());
  written_at_ = Time::real_now();
  audioScript->Sound("solve");
  OfferDefinition(!hint->definition.empty());
  // The shadow is plain text. Highlighted adds the same line to the coloured one, so both keep the
  // same lines.
  if (!hint->answer.empty()) wordsOfWisdomShadow->text += "\n" + hint->answer;
  if (!transitiontoSolution)
    SetWordsOfWisdomRichTextMarkup(hint->Highlighted(glowColor, fadeOutColor));
  else if (hint->HidesSolution()) fading_ = Run(TransitionToSolution(*hint));
  else AskForDefinitionOrTranslation();
}

void HintSystem::AskForDefinitionOrTranslation() {
  const Hint* hint = CurrentHint();
  if (Stage::still || !hint || hint->definition.empty()) return;
  hintPhase = HintPhase::ALL_VISIBLE;
  animator_->SetTrigger("definition_or_translation_click");
  SetHintButtonInteractable(true);
  // This comes first: it stops the fading and writes both texts plain. The coloured version then
  // replaces the front one only.
  SetWordsOfWisdom(hint->wordsOfWisdom + "\n" + hint->definition);
  SetWordsOfWisdomRichTextMarkup(hint->Highlighted(glowColor, fadeOutColor) + "\n" +
                                 hint->definition);
}

// It keeps a copy, because Find may read its table anew during the fading, and a pointer into the
// old one would dangle.
Routine HintSystem::TransitionToSolution(Hint hint) {
  const Color plain = wordsOfWisdom->color;
  // About 20 steps. At t = 0 both colours are the plain one, so the change begins from what was
  // there.
  for (float t = 0; t < 1; t += kFadeStep) {
    SetWordsOfWisdomRichTextMarkup(
        hint.Highlighted(Lerp(plain, glowColor, t), Lerp(plain, fadeOutColor, t)));
    co_await PhysicsStep();
  }
}

// The button is left as it is; OnExitHint turns it off itself.
void HintSystem::DiscardHint() {
  hintPhase = HintPhase::ASK_FOR_HINT;
  SetWordsOfWisdom("");
}

void HintSystem::HintPhaseAsAskForHint() {
  DiscardHint();
  if (HeroIsInHintArea()) OnEnterHint();
}

// ---- what is shown

void HintSystem::SetWordsOfWisdom(const std::string& text) {
  fading_.Stop();  // or it would bring the old one back
  OfferDefinition(false);
  wordsOfWisdom->text = wordsOfWisdomShadow->text = text;
  written_at_ = Time::real_now();
  // 1 is the top, 0 the bottom. The side is chosen when a text is written, so the footnote doesn't
  // jump while he moves.
  float side = (hintArea && hintArea->above) || FootnoteCoversHisFloor() ? 1 : 0;
  footnote->SetPivot({0.5f, side});
  footnote->SetAnchor({0, side}, {1, 0});
  animator_->SetBool("displayed", !text.empty());
}

bool HintSystem::IsBeingRead() const {
  // The solution restarts the clock: with the sentence at 10 seconds and the solution at 14, it is
  // being read until 20.
  return IsDisplayed() && Time::real_now() - written_at_ < kRead;
}

// The text itself stays, so IsDisplayed still holds while it is switched off.
void HintSystem::ShowWordsOfWisdom(bool shown) {
  wordsOfWisdom->SetEnabled(shown);
  wordsOfWisdomShadow->SetEnabled(shown);
}

void HintSystem::SetHintButtonInteractable(bool isInteractable) {
  hintButton->interactable = isInteractable;
  animator_->SetBool("interactable", isInteractable);
}

void HintSystem::OfferDefinition(bool offered) {
  definitionButton->interactable = offered;
  animator_->SetBool("explainable", offered);
}
