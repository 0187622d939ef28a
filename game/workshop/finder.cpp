#include "game/platform/quotation_manager.h"
#include "game/quotations/quote_panel.h"
#include "game/ui/hint_menu.h"
#include "game/ui/mobile_manager.h"
#include "game/ui/result_panel.h"

namespace {

// Has things happen to the HUD that otherwise need a whole level.
class Finder : public Component {
 public:
  void FindSaying(int number) {
    QuotationManager::SetQuoteFound(number);
    MobileManager::Instance()->quotePanelManager->ActivateQuotePanel(
        QuotationManager::GetQuotation(number), number);
  }
  void FindHint(int number) {
    Hint_Controller set;
    set.hintIndex = std::max(number, 0);  // below that it would ask its object
    set.hintTexts.resize(2);
    set.SetHintTranslations();
    Hint_Menu::Instance->SetHintText(set.hintTexts);
    MobileManager::Instance()->ShowHintButtonAnim();
  }
  void EndChapter() { MobileManager::Instance()->chapterresult->ShowResultPanel(true); }

 private:
  BOOST_DESCRIBE_CLASS(Finder, (Component), (FindSaying, FindHint, EndChapter), (), ())
};

COMPONENTS(Finder);

}  // namespace
