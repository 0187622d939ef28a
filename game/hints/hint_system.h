// Hints on a large screen are footnotes: asked for, a sentence about the place appears in the
// soil, and asked again, the words that solve it begin to shine. Then one can ask what they mean,
// and put it away. A telephone has a page for them instead: see game/ui/hint_menu.h.
//
// The regions of a level say which hint helps there (hint_area.h), and which one is next. Whatever
// solves the first says so, and the next one helps for as long as that is there:
//
//   HintSystem::Solved(*this);
#pragma once
#include <functional>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/button.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "game/hints/asset_hint_trigger.h"
#include "game/play/hold.h"  // others hide them

class Audio;
class FearAndHateHintArea;
class HintArea;
struct Hint;

class HintSystem : public Component {
 public:
  // What the next press of the button does; in the end, it puts the hint away.
  enum class HintPhase { ASK_FOR_HINT, ASK_FOR_SOLUTION, ALL_VISIBLE };

  static Ref<HintSystem> Instance() { return instance; }  // none on a telephone

  // ---- set by the scene
  Ref<Text> wordsOfWisdom, wordsOfWisdomShadow;
  Ref<RectTransform> footnote;  // both, and the shade below them
  Ref<Button> hintButton;
  Ref<Text> hintMark;             // on it: there is more to ask, or no more
  Ref<Button> definitionButton;   // takes its place once the solution shines
  Color glowColor, fadeOutColor;  // of the solution, and of the rest of the sentence then

  // ---- the regions
  static int IdOfCurrentHintArea();                                   // -1: none
  static void SetIdOfCurrentHintArea(int id, const Asker& solution);  // while that is there
  static void Solved(const Asker& solution);                          // the same with its next one
  bool HeroIsInHintArea() const;
  void AddHintArea(HintArea& area);
  static void Enter(HintArea& area);
  void OnEnterHint();        // the current one can be asked for, from its first sentence on
  void OnExitHint();         // nothing can
  void OnInstantiateHero();  // he is where the last one came back

  // ---- what words do to the hint
  static inline std::vector<AssetHintTrigger> primaryAssetHintTriggers, secondaryAssetHintTriggers;
  // One has worked; whoever it worked for knows its own kind.
  static void HearOf(const std::string& word, const Asker& solution,
                     const std::function<bool(const std::string& kind)>& acts);

  // ---- a Lie tells which monsters it has swallowed: a FearAndHateHintArea is over with both
  void InformThatHateWasAbsorbed();
  void InformThatFearWasAbsorbed();
  bool BothMonstersAbsorbed() const;

  // ---- asking
  HintPhase hintPhase = HintPhase::ASK_FOR_HINT;
  void SwitchHintPhases(bool transitiontoSolution);  // or it shines at once
  void OnHintButtonClicked();
  void AskForDefinitionOrTranslation();  // of the solution
  void DiscardHint();                    // the next press asks anew
  void HintPhaseAsAskForHint();          // and can do so at once
  const Hint* CurrentHint() const;

  // ---- what is shown
  void SetWordsOfWisdom(const std::string& text);  // and how it looks with its colours:
  void SetWordsOfWisdomRichTextMarkup(const std::string& text) { wordsOfWisdom->text = text; }
  void ShowWordsOfWisdom(bool shown);  // or somebody else says them meanwhile
  void SetHintButtonInteractable(bool isInteractable);
  bool IsDisplayed() const { return !wordsOfWisdom->text.empty(); }
  bool IsBeingRead() const;  // afterwards it gives way to whatever else is told there
  Hold hidden;               // nor can they be asked for
  void EnableHintSystem() { hidden = false; }  // scenes do it with these
  void DisableHintSystem() { hidden = true; }

  void Create() override;
  void Step() override;
  void Frame() override;

 private:
  Routine OfferNextHint();
  void OfferDefinition(bool offered);
  Ref<FearAndHateHintArea> PlaceOfBoth() const;  // if the current one is that
  Routine TransitionToSolution(Hint hint);

  static inline Ref<HintSystem> instance;
  static inline Ref<HintArea> hintArea;  // the current one, also on a telephone

  std::vector<Ref<HintArea>> allHintAreas;
  int helps_ = -1;  // in the current one
  bool heroIsOutsideAllHintAreas = false;
  Running fading_, next_hint_;
  double written_at_ = 0, asked_at_ = -1e9;  // in real time
  Ref<Animator> animator_;
  Ref<Audio> audioScript;

  BOOST_DESCRIBE_CLASS(HintSystem, (Component),
                       (wordsOfWisdom, wordsOfWisdomShadow, footnote, hintButton, hintMark,
                        definitionButton, glowColor, fadeOutColor, OnHintButtonClicked,
                        AskForDefinitionOrTranslation, OnEnterHint, OnExitHint, SetWordsOfWisdom,
                        SetHintButtonInteractable, EnableHintSystem, DisableHintSystem),
                       (), ())
};
