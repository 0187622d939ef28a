// Sayings hang in the levels as “ ” until the player finds them.
//
//   {"template": "quotation", "position": [38, -5], "QuoteInstantiator": {"quoteIndex": 3}}
#include "engine/animation/animator.h"
#include "engine/graphics/text_mesh.h"
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/input/hud_page.h"
#include "game/platform/quotation_manager.h"
#include "game/play/hero.h"
#include "game/play/hud.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/quotations/quote_panel.h"
#include "game/quotations/quote_text.h"
#include "game/words/word_craft.h"
#include "game/world/footing.h"

namespace {

constexpr float kPlaceIsThere = 0.2f;  // seconds of play
constexpr float kNoticed = 1;          // real seconds until its sheet comes down,
constexpr float kWritten = 0.3f;       // and until it is written where he runs by
constexpr float kStands = 0.1f;        // units a second at most
constexpr float kRest = 0.7f;          // seconds of play: what he has let go of may become a word
constexpr float kWordShows = 4;        // seconds of play in which a new word is looked at

// Hangs one up where it stands, unless that one was found before.
class QuoteInstantiator : public Component {
 public:
  int quoteIndex = 0;
  // Where there is no sheet to show it on, it is written into the world: there, and below that
  // parent or, if it is a layer of the background, below the picture that this one carries.
  Ref<Transform> quotationTextPosition, quotationParent;
  bool parentIsParallax = false;
  SortingLayer layerName = "Background";
  int orderInLayer = 0;
  float width = 0;  // of its lines, where there is no room for the usual ones

  void Start() override { Run(InstantiateQuote()); }

  void Check(Proof& proof) override {
    int count = QuotationManager::GetQuotationsCount();
    if (proof.Expect(
            quoteIndex >= 0 && (count == 0 || quoteIndex < count), "quoteIndex",
            Log::Join("one of the ", count, " sayings, counted from 0, found ", quoteIndex)))
      proof.ExpectOnly(Log::Join("the saying ", quoteIndex), "quoteIndex");
    float below = footing::Below(vec2(transform().position()) + vec2(0, 0.2f), footing::Reach());
    proof.Expect(below > 0 && below < footing::Reach(), "quoteIndex",
                 "ground below it, from where he can reach it");
  }

  void Write() const {
    Ref<Object> quote =
        Instantiate(QuotationManager::quotePrefab, quotationTextPosition->position());
    if (Ref<Transform> parent = quotationParent)
      quote->SetParent(parentIsParallax ? parent->object().Child(0)
                                        : Ref<Object>(parent->object()));
    quote->Get<QuoteTextManager>()->meshtext = QuotationManager::GetQuotation(quoteIndex);
    if (width > 0) quote->Get<TextMesh>()->width = width;
    for (const Ref<Renderer>& part : quote->GetAllBelow<Renderer>()) {
      part->sortingLayer = layerName;
      part->order = orderInLayer;
    }
  }

 private:
  Routine InstantiateQuote() {
    co_await Seconds(kPlaceIsThere);
    if (QuotationManager::IsQuoteFound(quoteIndex)) co_return;
    Instantiate(Load<Template>("Quotes/Quote_Trigger"), transform().position())
        ->SetParent(&object());
  }

  BOOST_DESCRIBE_CLASS(QuoteInstantiator, (Component),
                       (quoteIndex, quotationTextPosition, quotationParent, parentIsParallax,
                        layerName, orderInLayer, width),
                       (), ())
};

// It counts as found at once, even if the player leaves before he can read it.
class QuotationTrigger : public Component {
 public:
  void TriggerEnter(Collider&) override {
    if (!std::exchange(triggerActive, false)) return;
    QuotationManager::SetQuoteFound(Place().quoteIndex);
    object().GetBelow<Animator>()->SetTrigger("activate");
    Run(DelayedShowQuotePanel());
  }
  void InstantiateQuotation() { Place().Write(); }  // into the world

 private:
  QuoteInstantiator& Place() const { return *object().GetAbove<QuoteInstantiator>(); }

  Routine DelayedShowQuotePanel() {
    co_await RealSeconds(Hud::Instance ? kNoticed : kWritten);
    // A sheet stops the play, so it waits until he does.
    const float rest = Hud::Instance ? kRest : 0;
    for (float rests = 0; rests <= rest; rests = IsBusy() ? 0 : rests + Time::delta())
      co_await NextFrame();
    int number = Place().quoteIndex;
    if (Ref<Hud> hud = Hud::Instance)
      hud->object().Get<QuotePanelManager>()->ActivateQuotePanel(
          QuotationManager::GetQuotation(number), number);
    else InstantiateQuotation();
  }
  static bool IsBusy() {
    return HudPage::any_open() || WordCraft::usingScrambler ||
           (Hud::Instance && (!Rests() || HasShow()));
  }
  // What a word does is seen first, and no scene is cut short.
  static bool HasShow() {
    Ref<WordCraft> words = WordCraft::Instance();
    return Stage::bars || (words && Time::now() - words->last_lit() < kWordShows);
  }
  static bool Rests() {
    Ref<Hero> hero = World::myHeroController;
    return hero && hero->heroIsgrounded && !hero->letterLifted() && !hero->pullLetter &&
           std::abs(hero->thisRigidBody->velocity.x) < kStands;
  }

  bool triggerActive = true;

  BOOST_DESCRIBE_CLASS(QuotationTrigger, (Component), (InstantiateQuotation), (), ())
};

COMPONENTS(QuoteInstantiator, QuotationTrigger);

}  // namespace
