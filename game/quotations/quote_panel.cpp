/*
 * Lets the sheet with a saying down, has the text written once it hangs still, and draws it up
 * again. Showing and hiding both stop the waiting routine of the other, or a late
 * DelayedDeactivation would switch off a sheet that has just come back.
 */
#include "game/quotations/quote_panel.h"

#include <algorithm>

#include "engine/object/object.h"
#include "game/input/hud_page.h"

COMPONENTS(QuotePanelManager);

namespace {
constexpr float kSheetComes = 1.1f;   // real seconds until the sheet hangs still
constexpr float kSheetGoes = 0.417f;  // until it has been drawn up again
}  // namespace

std::string OneLine(std::string text) {
  std::erase(text, '\r');
  std::replace(text.begin(), text.end(), '\n', ' ');
  return text;
}

void QuotePanelManager::ActivateQuotePanel(std::string text, int quoteNumber) {
  StopRoutines();  // of the one before
  quoteTextObject->text.clear();
  // A number without a picture leaves the one before in place.
  if (quoteNumber >= 0 && quoteNumber < std::ssize(allQuotePictures))
    quotePicture->sprite = allQuotePictures[quoteNumber];
  quotePanel->SetActive(true);
  anim->SetTrigger("activate");
  Run(DelayedWordTyping(OneLine(std::move(text))));
}

Routine QuotePanelManager::DelayedWordTyping(std::string text) {
  co_await RealSeconds(kSheetComes);
  quoteTextObject->Type(std::move(text));
}

// Play goes on at once, while the sheet stays active for another 0.417 real seconds to be drawn
// up.
void QuotePanelManager::DeactivateQuotePanel() {
  StopRoutines();
  quotePanel->Get<HudPage>()->LetTimeGoOn();
  anim->SetTrigger("deactivate");
  Run(DelayedDeactivation());
}

Routine QuotePanelManager::DelayedDeactivation() {
  co_await RealSeconds(kSheetGoes);
  quotePanel->SetActive(false);
}

void QuotePanelManager::CompleteTextImmediately() {
  if (quoteTextObject) quoteTextObject->FinishTyping();
}
