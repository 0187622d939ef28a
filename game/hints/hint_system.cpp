#include "game/hints/hint_system.h"

#include <algorithm>

#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/hints/hint_area.h"
#include "game/hints/hint_table.h"
#include "game/input/my_input.h"
#include "game/sound/audio.h"

COMPONENTS(HintSystem);

namespace {

constexpr float kNextHint = 3;  // seconds of play, until it can be asked for
constexpr float kFadeStep = 0.05f;

Color Blend(const Color& from, const Color& to, float t) {
  return {Lerp(from.r, to.r, t), Lerp(from.g, to.g, t), Lerp(from.b, to.b, t),
          Lerp(from.a, to.a, t)};
}

}  // namespace

void HintSystem::Create() {
  if (DeveloperCfg::IsMobile()) return Destroy(object());
  instance = this;
  animator_ = object().Get<Animator>();
  audioScript = object().Get<Audio>();
  const LanguageManager& language = LanguageManager::GetInstance();
  for (const Ref<Text>& text : {wordsOfWisdom, wordsOfWisdomShadow})
    text->font = language.FontLike(text->font);
  SetHintButtonInteractable(false);
  OfferDefinition(false);
  EnableHintSystem();
}

void HintSystem::Frame() {
  if (!MyInput::HintKeyDown()) return;
  if (definitionButton->interactable) definitionButton->Click();
  else hintButton->Click();
}

// ---- the regions

void HintSystem::Step() {
  bool was_outside = std::exchange(
      heroIsOutsideAllHintAreas,
      std::none_of(allHintAreas.begin(), allHintAreas.end(),
                   [](const Ref<HintArea>& area) { return area && area->ContainsHero(); }));
  if (!heroIsOutsideAllHintAreas || was_outside) return;
  DiscardHint();
  SetHintButtonInteractable(false);
}

void HintSystem::AddHintArea(HintArea& area) { allHintAreas.push_back(area); }

void HintSystem::OnEnterHint(HintArea& area) {
  if (area.id == -1) return;
  hintArea = area;
  OfferHint();
}

void HintSystem::OnInstantiateHero() {
  if (hintArea) hintArea->ForgetHero();
}

bool HintSystem::HeroIsInHintArea() const { return hintArea && hintArea->heroIsInside; }
int HintSystem::IdOfCurrentHintArea() const { return hintArea ? hintArea->id : -1; }

void HintSystem::SetIdOfCurrentHintArea(int id) {
  if (!hintArea) return;
  DiscardHint();
  SetHintButtonInteractable(false);
  hintArea->id = id;
  next_hint_.Stop();
  if (id != -1) next_hint_ = Run(OfferNextHint());
}

Routine HintSystem::OfferNextHint() {
  co_await Seconds(kNextHint);
  OfferHint();
}

void HintSystem::OfferHint() {
  hintPhase = HintPhase::ASK_FOR_HINT;
  SetHintButtonInteractable(true);
}

// ---- asking

const Hint* HintSystem::CurrentHint() const { return Hint::Find(IdOfCurrentHintArea()); }

void HintSystem::OnHintButtonClicked() {
  if (!paused_) SwitchHintPhases(true);
}

void HintSystem::SwitchHintPhases(bool transitiontoSolution) {
  const Hint* hint = CurrentHint();
  if (hintPhase == HintPhase::ALL_VISIBLE) return;
  if (!hint) return SetHintButtonInteractable(false);
  if (hintPhase == HintPhase::ASK_FOR_HINT) {
    hintPhase = HintPhase::ASK_FOR_SOLUTION;
    SetText(hint->wordsOfWisdom);
    SetHintButtonInteractable(hint->HasSolution());
    audioScript->Sound("ask");
    return;
  }
  hintPhase = HintPhase::ALL_VISIBLE;
  SetHintButtonInteractable(false);
  audioScript->Sound("solve");
  if (!hint->HasSolution()) return;
  OfferDefinition(!hint->definition.empty());
  if (!hint->answer.empty()) wordsOfWisdomShadow->text += "\n" + hint->answer;
  if (transitiontoSolution) fading_ = Run(TransitionToSolution(*hint));
  else wordsOfWisdom->text = hint->Highlighted(glowColor, fadeOutColor);
}

void HintSystem::AskForDefinitionOrTranslation() {
  const Hint* hint = CurrentHint();
  if (paused_ || !hint || hint->definition.empty()) return;
  hintPhase = HintPhase::ALL_VISIBLE;
  SetHintButtonInteractable(false);
  SetText(hint->wordsOfWisdom + "\n" + hint->definition);
  wordsOfWisdom->text = hint->Highlighted(glowColor, fadeOutColor) + "\n" + hint->definition;
}

Routine HintSystem::TransitionToSolution(Hint hint) {
  const Color plain = wordsOfWisdom->color;
  for (float t = 0; t < 1; t += kFadeStep) {
    wordsOfWisdom->text =
        hint.Highlighted(Blend(plain, glowColor, t), Blend(plain, fadeOutColor, t));
    co_await PhysicsStep();
  }
}

void HintSystem::DiscardHint() {
  hintPhase = HintPhase::ASK_FOR_HINT;
  SetText("");
}

// ---- what is shown

void HintSystem::SetText(const std::string& text) {
  fading_.Stop();  // or it would bring the old one back
  OfferDefinition(false);
  wordsOfWisdom->text = wordsOfWisdomShadow->text = text;
  animator_->SetBool("displayed", !text.empty());
}

void HintSystem::SetHintButtonInteractable(bool isInteractable) {
  hintButton->interactable = isInteractable;
  animator_->SetBool("interactable", isInteractable);
}

void HintSystem::OfferDefinition(bool offered) {
  definitionButton->interactable = offered;
  animator_->SetBool("explainable", offered);
}

void HintSystem::EnableHintSystem() {
  animator_->SetBool("visible", true);
  if (hintButton->interactable) audioScript->Sound("again");
}
void HintSystem::DisableHintSystem() { animator_->SetBool("visible", false); }
