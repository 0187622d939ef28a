/*
 * Offers the hints of the place where the player is. A Hint_Trigger named Hint_In hands its
 * parent's Hint_Controller to SetPlace; from then on Frame compares what helps there with what it
 * saw last, and on a change has the texts translated, drops the empty ones and shows the first.
 * NextHint then leafs through them. The button and the sheet belong to MobileManager, so that has
 * to exist once a place is set.
 */
#include "game/ui/hint_menu.h"

#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/switches.h"
#include "game/hints/hint_area.h"
#include "game/ui/mobile_manager.h"

COMPONENTS(Hint_Menu, Hint_Controller, Hint_Trigger);

void Hint_Menu::Create() {
  if (Instance) Destroy(object());
  else Instance = this;
}

void Hint_Menu::SetHintText(const std::vector<std::string>& texts) {
  hintTexts = texts;
  hintCounter = 0;
  Log::Game("HintNumber:  ", hintTexts.size());
  NextHint();
}

void Hint_Menu::SetPlace(Hint_Controller& place) {
  place_ = place;
  // With -1 the next Frame takes any index from 0 up as a change, even the one that the last place
  // had.
  helps_ = -1;
  MobileManager::Instance()->HideHintButtonAnim();
}

// Its button is there for as long as something helps.
void Hint_Menu::Frame() {
  if (!place_ || place_->helps() == helps_) return;
  // helps_ is new from here on and before is old: from 2 to 3 only the texts change, from -1 to 3
  // the button comes in, too.
  const int before = std::exchange(helps_, place_->helps());
  if (helps_ < 0) return MobileManager::Instance()->HideHintButtonAnim();
  place_->SetHintTranslations();
  // A copy, since the number of slots in the controller decides how many keys SetHintTranslations
  // tries the next time.
  std::vector<std::string> texts = place_->hintTexts;
  std::erase(texts, "");
  SetHintText(texts);
  if (before < 0) MobileManager::Instance()->ShowHintButtonAnim();
}

void Hint_Menu::NextHint() {
  int count = static_cast<int>(hintTexts.size());
  if (count == 0) return;
  // With three texts the counter goes 0, 1, 2, 3, 1, so the 0 from SetHintText leads to the first.
  hintCounter = hintCounter % count + 1;
  hintCounterText->text = Log::Join(hintCounter, "/", count);
  hintText->text = hintTexts[hintCounter - 1];
  Log::Game("HintNumber after necthint:  ", count);
}

void Hint_Menu::SetHintMenu(HintState state) {
  Log::Game("SetHintMenu: ", state == hint ? "hint" : "tutorial");
  if (state == hint) Log::Game("HintNumber at hint:  ", hintTexts.size());
  bool several = state == hint && hintTexts.size() > 1;
  Switch(tutorialScreen, state == tutorial);
  Switch(hintScreen, state == hint);
  Switch(exitButton, state == hint);
  Switch(showNextButton, several);
  Switch(retryButton, state == hint && !retries_.empty());
  hintCounterText->SetEnabled(several);
}

void Hint_Menu::SetRetryButtonDelegate(ButtonDelegate del) { retries_.push_back(std::move(del)); }
void Hint_Menu::PressRetry() {
  // Walks over a copy, as a delegate may add another one and so move the elements.
  for (const ButtonDelegate& retry : std::vector(retries_)) retry();
}

void Hint_Menu::ShowMenu() { Switch(MobileManager::Instance()->hintMenu, true); }

void Hint_Menu::HideMenu() { Switch(MobileManager::Instance()->hintMenu, false); }

int Hint_Controller::helps() const {
  return hintIndex >= 0 ? hintIndex : object().Get<HintArea>()->helps();
}

void Hint_Controller::SetHintTranslations() {
  for (size_t i = 0; i < hintTexts.size(); ++i) {
    // Where helps() is 4, the second slot asks for "hints.hint4.2".
    std::string key = Log::Join("hints.hint", helps(), ".", i + 1);
    Log::Game(key);
    bool says_more = i == 0 || LanguageManager::GetInstance().Has(key);  // some have no answer
    hintTexts[i] = says_more ? LanguageManager::TRANS(key) : "";
  }
}

void Hint_Trigger::Check(Proof& proof) {
  const std::string& name = object().name();
  proof.Expect(name == "Hint_In" || name == "Hint_Out" || name == "Hint_Tutorial", "name",
               "Hint_In, Hint_Out or Hint_Tutorial");
}

void Hint_Trigger::TriggerEnter(Collider& other) {
  MobileManager* hud = MobileManager::Instance().get();
  // Without a HUD the trigger isn't used up.
  if (done_ || !hud || other.object().tag() != "Player") return;
  done_ = true;
  Log::Game("Collision with Hint Trigger");
  if (object().name() == "Hint_In") {
    Hint_Menu::Instance->SetPlace(*object().parent()->Get<Hint_Controller>());
  } else if (object().name() == "Hint_Tutorial") {
    Hint_Menu::Instance->SetHintMenu(Hint_Menu::tutorial);
    hud->ShowHintButtonAnim();
    hud->ShowHintTutorialAnim();
  } else {
    Log::Game("Exitr trigger triggered");
    hud->HideHintButtonAnim();
  }
  Destroy(object());
}
