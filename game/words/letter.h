// What a letter says: its character, and the box by which others find it beside them.
//
// A letter consists of three objects: the letter itself, which segments spawn and count, and below
// it a body that falls and is pushed (see LetterBehaviour), and this one, which follows the body.
// The word-crafting engine joins letters whose boxes touch, and leaves a mark for each kind of word
// that a letter is part of. While there is such a mark, the letter stands upright.
#pragma once
#include <boost/describe/enum.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "game/play/hold.h"  // it has one

class LetterBehaviour;
class OriginalValues;
class WordCraft;

// What a letter is besides what it says.
enum class LetterPart {
  none,
  absolute_fixed,         // carved into the scenery
  ongine,                 // carved, with a gap for an "o"
  falling_s,              // the hook of a trap, and lost with that
  kinematik_rope_letter,  // hangs still on its rope, until he leans on it
  no_lift                 // too heavy for him
};
BOOST_DESCRIBE_ENUM(LetterPart, none, absolute_fixed, ongine, falling_s, kinematik_rope_letter,
                    no_lift)

class Letter : public Component {
 public:
  // ---- set by the template
  std::string thisLetter;  // "a" to "z"
  LetterPart specialDescription = LetterPart::none;
  Ref<Transform> masterTransform;   // the body
  Ref<Animator> animator;           // of the body
  bool addLetterToWc = true;        // it takes part in words
  bool activationRequired = false;  // but only on ice
  bool reconfigureTrigger = false;  // its collider is the letter's own box and has to be widened
  bool letterIsHanging = false;     // words don't turn it upright
  float lerpSpeed = 1;              // of turning upright, and of an "o" on its way into a gap
  Ref<Transform> lerpPosition;      // the gap
  std::vector<Ref<BoxCollider>> wcTriggers;  // the first is the one that finds words
  std::vector<vec2> triggersHalfSize;

  // A widened box reaches further to both sides than the letter, and is this high.
  static constexpr float triggerNewSizeIncrement = 0.6f, halftriggerIncrement = 0.3f;
  vec2 originalTriggerSize{0}, originalTriggerOffset{0};  // the letter's own box

  bool carved() const {
    return specialDescription == LetterPart::absolute_fixed ||
           specialDescription == LetterPart::ongine;
  }

  Ref<LetterBehaviour> letterBehaviour;
  bool letterActive = true;  // it can be joined to words now
  bool settled = false;      // its word is part of the scenery, and no other letter joins it
  bool frail = false;        // no word lasts where it lies, so none is found there
  bool inTrigger = false;    // an "o" on its way into a gap, or there
  bool pulledOut = false;    // of its gap, so that one sees it: it joins no word there

  Hold keptDown;  // nobody lifts it, for as long as somebody asks
  bool heavy() const { return keptDown || specialDescription == LetterPart::no_lift; }
  bool can_be_lifted() const;

  // ---- marks; -1: none
  int horizontalListIndex = -1;       // its word in the last check
  int horizontalWCIndex = -1;         // the allowed word that works, or one of SpecialWcEnum
  int horizontalWCToFarIndex = -1;    // the allowed word that stands too far from its thing
  int justWordsHorizontalIndex = -1;  // the plain word; below -1: a hidden word that fades
  int goldenIndex = -1, goldenSonarIndex = -1;      // the golden word, and its light
  int whiteBubbleIndex = -1, whiteSonarIndex = -1;  // the same for white bubbles
  int easterEggIndex = -1;                          // the hidden word
  Ref<Transform> goldenSonar, whiteBubbleSonar;
  void ResetWcIndexes();             // all but lights and hidden words
  bool is_within_his_reach() const;  // neither scenery, nor on a rope, nor in the next place
  bool is_in_shown_word() const;     // in one that means something here, if only farther on
  bool is_in_known_word() const;     // or in a plain one

  // Prepares it for words. Whoever makes a letter and can't wait for its start calls this at once.
  void MyStart();
  bool is_set_up() const { return set_up_; }

  void AddLetterToWC();        // it takes part from the next check on
  void RemoveFromWCForEver();  // and never again

  void WcTriggerEnabled(bool condition);
  Bounds TriggerBounds() const;  // in the world, of the one that finds words: it never turns

  // Shows a state ("activate" or "justWord") after some seconds, if it still has a mark for it.
  void LightLetter(float seconds, std::string stateName, float colorIndex);
  void Glimmer(float seconds);                     // after so many, unless it has a light by then
  bool Applies(std::string_view stateName) const;  // whether any mark calls for it
  Routine CheckWordCrafts();                       // at the end of the frame

  void Start() override;
  void Frame() override;
  void TriggerEnter(Collider& other) override;
  void TriggerExit(Collider& other) override;

 private:
  bool is_o() const { return thisLetter == "o"; }
  bool IsGap(const Collider& other) const;

  void SetUpTrigger();
  void Straighten();
  void LerpToN();
  void FeelGap();
  void TurnTrigger();
  Routine LightLetterIn(float seconds, std::string stateName, float colorIndex);
  Routine GlimmerIn(float seconds);

  Ref<WordCraft> word_craft_;
  Ref<OriginalValues> original_values_;
  Ref<Body> body_;  // of this object
  bool set_up_ = false;
  bool registered_ = false;
  bool lerp_to_gap_ = false;  // an "o" that wants into its gap
  bool was_in_gap_ = false;   // and is still beside it
  float lerp_index_ = 0;      // how far it has turned or come, 0 to 1
  float lerp_speed_ = 0;      // right now

  BOOST_DESCRIBE_CLASS(Letter, (Component),
                       (thisLetter, specialDescription, masterTransform, animator, addLetterToWc,
                        activationRequired, reconfigureTrigger, letterIsHanging, lerpSpeed,
                        lerpPosition, wcTriggers, triggersHalfSize, CheckWordCrafts),
                       (), ())
};
